using Tarnhook.Engine;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Looks;

/// <summary>The length and course of a transition.</summary>
public interface IStateAnimationParameters
{
    float Time { get; }
    Curve Curve { get; }
}

/// <summary>A transition between two named looks; without a name it serves any.</summary>
public sealed record StateAnimation(string? InitialState, string? TargetState, float Time, Curve Curve)
    : IStateAnimationParameters;

/// <summary>The named looks of an element, and the way from one to another.</summary>
public class StateSwitchPro(params string[] states) : Component, ICorrectnessChecker
{
    const float ShortestTransition = 0.01f;

    static readonly StateAnimation emptyAnimation = new(null, null, 0, Curve.Line);

    readonly List<Parameter> parameters = [];
    readonly List<StateAnimation> animations = [];
    int run;
    bool isRunning;
    string? stateAfterEnable;
    bool animationAfterEnable;

    /// <summary>A change of look has been fully applied.</summary>
    public event Action? OnFinished;

    /// <summary>Transitions go on while the game time stands still.</summary>
    public bool ignoreTimescale;

    /// <summary>No name is a mistake: for elements that nobody has drawn yet.</summary>
    public bool TakesAnyState { get; init; }

    public IReadOnlyList<string> AllStates { get; private set; } = states;

    public StateSwitchProModifier Modifier => new(this);

    /// <summary>The look last changed to; null before the first change.</summary>
    public string? CurrentState { get; private set; }

    /// <summary>The states that parameters have values for; a name that the switch does not have is a mistake.</summary>
    public IEnumerable<string> UsedStates =>
        parameters
            .SelectMany(p => p.States)
            .Concat(animations.SelectMany(a => (string?[])[a.InitialState, a.TargetState]).OfType<string>())
            .Distinct();

    /// <summary>
    /// The state is one of these. A query over the values would be compiled anew for each kind of them, while the player
    /// waits for the window.
    /// </summary>
    public bool Uses(string state)
    {
        foreach (var parameter in parameters)
            if (parameter.Has(state))
                return true;
        foreach (var animation in animations)
            if (animation.InitialState == state || animation.TargetState == state)
                return true;
        return false;
    }

    public virtual List<CorrectionError> CheckCorrectness()
    {
        List<string> faults =
        [
            .. UsedStates
                .Except(AllStates)
                .Select(state => $"a switch has values for '{state}', which is none of its states"),
        ];
        if (parameters.Exists(each => each.Hides(Node)))
            faults.Add("a switch hides itself, and could never show itself again");
        if (parameters.Exists(each => !each.HasTarget))
            faults.Add("a switch changes something that is gone");
        return faults.ConvertAll(fault => new CorrectionError { targetComponent = this, ErrorMessage = fault });
    }

    /// <summary>Values may go beyond their end on the way, and those that cannot blend change at once.</summary>
    protected internal virtual bool IsFree => false;

    internal List<Parameter> Parameters => parameters;
    internal List<StateAnimation> Animations => animations;

    public void Add(Parameter parameter) => parameters.Add(parameter);

    public void Add(StateAnimation animation) => animations.Add(animation);

    internal void SetStates(string[] all) => AllStates = all;

    internal void Rename(string oldName, string newName)
    {
        foreach (var parameter in parameters)
            parameter.Rename(oldName, newName);
        for (var i = 0; i < animations.Count; i++)
            animations[i] = animations[i] with
            {
                InitialState = animations[i].InitialState == oldName ? newName : animations[i].InitialState,
                TargetState = animations[i].TargetState == oldName ? newName : animations[i].TargetState,
            };
        if (CurrentState == oldName)
            CurrentState = newName;
        if (stateAfterEnable == oldName)
            stateAfterEnable = newName;
    }

    /// <summary>Changes the look, with a transition where there is one. While the element is inactive, it waits.</summary>
    public void ChangeState(string s)
    {
        if (!this.Running)
            Remember(s, true);
        else if (Knows(s) && s != CurrentState)
        {
            var animation = Find(CurrentState, s);
            if (string.IsNullOrEmpty(CurrentState) || animation is not { Time: > ShortestTransition })
                Apply(s);
            else
                Animate(s, animation);
        }
    }

    /// <summary>Changes the look without a transition.</summary>
    public void ChangeStateImmediately(string s)
    {
        if (!this.Running || s != CurrentState)
            Arrive(s);
    }

    /// <summary>Not this: like in layouts, it would make another switch beside this one.</summary>
    [Obsolete("ChangeState takes on a look", error: true)]
    public void Switch(string s) => ChangeState(s);

    /// <summary>The same with the transition, whatever the element looks like now.</summary>
    protected void Replay(string s)
    {
        if (CurrentState == s && this.Running && GetAnimationParameters(s).Time > ShortestTransition)
            Animate(s, GetAnimationParameters(s));
        else if (CurrentState == s)
            Arrive(s);
        else
            ChangeState(s);
    }

    /// <summary>The same without a transition.</summary>
    protected void Arrive(string s)
    {
        if (!this.Running)
            Remember(s, false);
        else if (Knows(s))
            Apply(s);
    }

    public IStateAnimationParameters GetAnimationParameters(string target) =>
        GetAnimationParameters(CurrentState, target);

    public IStateAnimationParameters GetAnimationParameters(string? start, string target) =>
        Find(start, target) ?? emptyAnimation;

    protected override void WhenEnabled()
    {
        if (stateAfterEnable is not { } s)
            return;
        stateAfterEnable = null;
        // A look that was on its way when the element was switched off is not there yet.
        if (animationAfterEnable && !(isRunning && s == CurrentState))
            ChangeState(s);
        else if (Knows(s))
            Apply(s);
    }

    protected override void WhenDisabled()
    {
        if (isRunning)
            Remember(CurrentState!, false);
    }

    protected override void WhenDestroyed() => OnFinished = null;

    void Remember(string s, bool withAnimation) => (stateAfterEnable, animationAfterEnable) = (s, withAnimation);

    bool Knows(string s)
    {
        for (var i = 0; i < AllStates.Count; i++)
            if (AllStates[i] == s)
                return true;
        if (TakesAnyState)
            return true;
        EngineLog.Write(LogKind.Error, $"State switch {Node.Name} has no state {s}", this);
        return false;
    }

    StateAnimation? Find(string? from, string to) =>
        animations.Find(a => a.InitialState == from && from is not null && a.TargetState == to)
        ?? animations.Find(a => a.InitialState is null && a.TargetState == to)
        ?? animations.Find(a => a.InitialState == from && from is not null && a.TargetState is null)
        ?? animations.Find(a => a.InitialState is null && a.TargetState is null);

    void Apply(string s)
    {
        Stop();
        CurrentState = s;
        foreach (var parameter in parameters)
            if (parameter.HasTarget)
                Faults.Run(parameter, s, static (each, state) => each.ChangeState(state));
        OnFinished?.Invoke();
    }

    void Animate(string s, IStateAnimationParameters animation)
    {
        Stop();
        CurrentState = s;
        foreach (var parameter in parameters)
            if (parameter.HasTarget)
                Faults.Run(parameter, s, static (each, state) => each.InitAnimation(state));
        isRunning = true;
        MainThread.Forget(DoAnimate(run, animation));
    }

    void Stop()
    {
        run++;
        isRunning = false;
    }

    async Task DoAnimate(int mine, IStateAnimationParameters animation)
    {
        for (var elapsed = 0f; elapsed < animation.Time; elapsed += ignoreTimescale ? Clock.RealDelta : Clock.Delta)
        {
            if (!Perform(animation.Curve.At(elapsed / animation.Time)))
                break;
            await Frames.Next();
            if (mine != run || !this.Running)
                return;
        }
        Perform(1);
        isRunning = false;
        OnFinished?.Invoke();
    }

    /// <summary>What one part cannot take on keeps no other from it.</summary>
    /// <returns>False when there was such a part: then the way is cut short.</returns>
    bool Perform(float progress)
    {
        var isWhole = true;
        foreach (var parameter in parameters)
            if (parameter.HasTarget)
                isWhole &= Faults.Run(
                    parameter,
                    (progress, IsFree),
                    static (each, at) => each.PerformAnimation(at.progress, at.IsFree)
                );
        return isWhole;
    }
}

/// <summary>The switch of the game's screens: most have the looks "on" and "off".</summary>
public class TarnhookStateSwitch(params string[] states) : StateSwitchPro(states)
{
    public new const string On = "on";
    public const string Off = "off";

    public static string Get(bool on) => on ? On : Off;

    /// <summary>For switches of "on" and "off".</summary>
    public void Show(bool isOn) => ChangeState(Get(isOn));

    /// <summary>"on" for "off", and "off" for everything else.</summary>
    public static string ToggleState(string? state) => state == Off ? On : Off;
}

/// <summary>On a switch field of a view: the looks that the code behind it asks for.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class StatesAttribute(params string[] names) : Attribute
{
    public IReadOnlyList<string> Names { get; } = names;
}
