using Tarnhook.Engine;

namespace Tarnhook.Framework.Common;

/// <summary>What sets an animator in motion.</summary>
public sealed record AnimatorParameters(params IReadOnlyList<string> Triggers)
{
    public IReadOnlyDictionary<string, bool> Bools { get; init; } = new Dictionary<string, bool>();
    public IReadOnlyDictionary<string, int> Ints { get; init; } = new Dictionary<string, int>();
    public IReadOnlyDictionary<string, float> Floats { get; init; } = new Dictionary<string, float>();

    /// <summary>One that is inactive takes them when it wakes.</summary>
    public void Setup(Animator animator)
    {
        foreach (var trigger in Triggers)
            animator.Trigger(trigger);
        foreach (var (name, value) in Bools)
            animator.Set(name, value);
        foreach (var (name, value) in Ints)
            animator.Set(name, value);
        foreach (var (name, value) in Floats)
            animator.Set(name, value);
    }
}

/// <summary>When a run is over: whichever comes first.</summary>
public sealed record AnimatorFinishedCondition(
    float? TimeOut = null,
    string? OnStateEnter = null,
    string? OnStateExit = null
);

/// <summary>An animation that can be played again and again.</summary>
public sealed record SingleAnimatorAnimation(
    Animator? Animator,
    AnimatorParameters Parameters,
    AnimatorFinishedCondition Conditions
)
{
    public void Run(Action? onFinish = null) => Animator.RunAndWaitForFinish(Parameters, Conditions, onFinish);

    public Task RunAsync() => Animator.RunAsync(Parameters, Conditions);
}

/// <summary>Waiting for animators. Every wait ends, also when the animator is destroyed.</summary>
public static class AnimatorExtensions
{
    public static void RunAndWaitForFinish(
        this Animator? animator,
        AnimatorParameters parameters,
        AnimatorFinishedCondition condition,
        Action? onFinish = null
    )
    {
        MainThread.Forget(Run());

        async Task Run()
        {
            await animator.RunAsync(parameters, condition);
            onFinish?.Invoke();
        }
    }

    public static async Task RunAsync(
        this Animator? animator,
        AnimatorParameters parameters,
        AnimatorFinishedCondition condition
    )
    {
        if (animator is null or { IsDestroyed: true })
            return;
        var left = condition.TimeOut is > 0 and var seconds ? seconds : float.PositiveInfinity;
        // Nothing to wait for is no reason to wait for ever.
        var isOver = left == float.PositiveInfinity && (condition.OnStateEnter ?? condition.OnStateExit) is null;
        animator.Entered += OnEntered;
        animator.Left += OnLeft;
        parameters.Setup(animator);
        await Frames.Until(() => isOver || animator.IsDestroyed || (left -= Clock.Delta) <= 0);
        animator.Entered -= OnEntered;
        animator.Left -= OnLeft;

        void OnEntered(string state) => isOver |= state == condition.OnStateEnter;
        void OnLeft(string state) => isOver |= state == condition.OnStateExit;
    }

    /// <summary>Plays a state at once, until it is over or another one takes its place.</summary>
    public static async Task PlayAndWait(this Animator animator, string animationName, string layer = "")
    {
        animator.Play(animationName, layer);
        await Frames.Next();
        await Frames.Until(() =>
            animator.IsDestroyed
            || !animator.IsAnimatorInState(animationName, layer)
            || animator.IsCurrentStateProgressDone(layer)
        );
    }

    public static async Task DisableAnimationAtEnd(this Animator animator, string animationName, string layer = "")
    {
        await animator.PlayAndWait(animationName, layer);
        animator.On = false;
    }

    public static bool IsAnimatorInState(this Animator animator, string stateName, string layer = "") =>
        animator.Current(layer).Name == stateName;

    /// <param name="progressTreshold">1 is the end of the clip.</param>
    public static bool IsCurrentStateProgressDone(
        this Animator animator,
        string layer = "",
        float progressTreshold = 1
    ) => animator.Current(layer) is { Changing: false, Time: var time } && time >= progressTreshold;

    public static Task WaitForCurrentStateToProgress(
        this Animator animator,
        float progressTreshold = 1,
        string layer = ""
    ) => Frames.Until(() => animator.IsDestroyed || animator.IsCurrentStateProgressDone(layer, progressTreshold));

    public static async Task WaitForStateToProgress(
        this Animator animator,
        string stateName,
        float progressTreshold = 1,
        string layer = ""
    )
    {
        await Frames.Until(() => animator.IsDestroyed || animator.IsAnimatorInState(stateName, layer));
        await animator.WaitForCurrentStateToProgress(progressTreshold, layer);
    }
}

/// <summary>A way that an element goes in its time.</summary>
public interface IAnimatingElementData
{
    float AnimationTime { get; }
    void OnAnimationEvaluation(Node node, float time);
}
