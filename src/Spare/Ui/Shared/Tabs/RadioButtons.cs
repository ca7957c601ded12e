namespace Tarnhook.Ui.Shared;

/// <summary>The same; from one part to the next there is a way, and who presses quickly sees each of them in turn.</summary>
public class TabLayoutWithTransition<T> : DynamicRadioButtons<T>
    where T : notnull
{
    public delegate void OnTransition(T? previous, T next, float percent);

    readonly Queue<T> commands = new();
    (bool HasValue, T? Value) previousTab;
    (bool HasValue, T? Value) currentTab;
    float transitionStart;
    bool transitionActive;

    public OnTransition? onStartTransition;
    public OnTransition? onContinueTransition;
    public OnTransition? onFinishTransition;

    /// <summary>Seconds.</summary>
    public float transitionDuration = .2f;
    public bool linearTransition = true;

    public T? CurrentTab => currentTab.Value;

    protected override void WhenCreated()
    {
        OnSelectionChanged.Add(item => AddTransition(item, isImmediate: false));
        OnImmediateSelection.Add(item => AddTransition(item, isImmediate: true));
    }

    protected override void EachFrame()
    {
        if (transitionActive)
        {
            var at = (Clock.Now - transitionStart) / transitionDuration;
            if (at >= 1)
                Finish();
            else
                onContinueTransition?.Invoke(
                    previousTab.Value,
                    currentTab.Value!,
                    100 * (linearTransition ? at : Ease(at))
                );
        }
        else if (commands.TryDequeue(out var next))
        {
            Turn(next);
            onStartTransition?.Invoke(previousTab.Value, next, 0);
            (transitionActive, transitionStart) = (true, Clock.Now);
        }
    }

    void AddTransition(T item, bool isImmediate)
    {
        if (currentTab.HasValue && currentTab.Value!.Equals(item))
            return;
        if (!isImmediate && (currentTab.HasValue || transitionActive || commands.Count > 0))
        {
            commands.Enqueue(item);
            return;
        }
        if (transitionActive)
            Finish();
        commands.Clear();
        Turn(item);
        onStartTransition?.Invoke(previousTab.Value, item, 100);
        onFinishTransition?.Invoke(previousTab.Value, item, 100);
    }

    void Turn(T next) => (previousTab, currentTab) = (currentTab, (true, next));

    void Finish()
    {
        transitionActive = false;
        onFinishTransition?.Invoke(previousTab.Value, currentTab.Value!, 100);
    }

    static float Ease(float at) => at < .5f ? 4 * at * at * at : 4 * MathF.Pow(at - 1, 3) + 1;
}
