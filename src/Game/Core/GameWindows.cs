namespace Tarnhook;

/// <summary>The windows of all states, found once for the process.</summary>
public static class GameWindows
{
    static readonly Lazy<List<FoundWindow>> found = new(() => StatesContainer.Find(typeof(GameWindows).Assembly));
    static readonly Lazy<StatesContainer> states = new(() =>
        new StatesContainer { Undrawn = PlainScreens.For }.CollectLater(found)
    );

    public static StatesContainer States => states.Value;

    /// <summary>Looks for them on another core while the window opens.</summary>
    public static void ReadAhead() => Task.Run(() => found.Value);
}
