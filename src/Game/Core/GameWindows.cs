namespace Tarnhook;

/// <summary>The windows of all states, found once for the process.</summary>
public static class GameWindows
{
    static readonly Lazy<StatesContainer> states = new(() =>
        new StatesContainer { Undrawn = PlainScreens.For }.Collect(typeof(GameWindows).Assembly)
    );

    public static StatesContainer States => states.Value;
}
