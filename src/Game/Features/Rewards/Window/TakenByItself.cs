namespace Tarnhook.Features.Rewards;

/// <summary>
/// Takes rewards that leave nothing to decide as soon as they could be read, or with a press anywhere: whoever has
/// pressed for them once need not do it twice.
/// </summary>
sealed class TakenByItself : Component, IPointerClick
{
    /// <summary>Until the first thing has jumped into its place: a double click is no answer yet.</summary>
    const float Appearing = .6f;

    /// <summary>To count up and to read.</summary>
    const float Reading = 4;
    const float ReadingEach = .5f;

    /// <summary>To notice that it has gone.</summary>
    const float Noticing = 1.4f;

    Func<bool> isOnTop = static () => false;
    Action? take;
    float seen;
    float enough;

    /// <param name="isOnTop">Nobody is hurried while he looks at one of the things.</param>
    public void Begin(int things, Func<bool> isOnTop, Action take)
    {
        (this.isOnTop, this.take) = (isOnTop, take);
        (seen, enough) = (0, Reading + ReadingEach * things);
    }

    protected override void EachFrame()
    {
        if (take is null || !isOnTop())
            return;
        seen += Clock.Delta;
        if (seen <= enough)
            return;
        Game.Instance?.GameStateMachine.LeaveByItself(Noticing);
        Take();
    }

    void IPointerClick.PointerClick(PointerEvent e)
    {
        if (seen > Appearing)
            Take();
    }

    void Take()
    {
        var action = take;
        take = null;
        action?.Invoke();
    }
}
