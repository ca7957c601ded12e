namespace Tarnhook.Debug;

/// <summary>The tabs of the makers' panel that features fill with rows.</summary>
public enum CheatTab
{
    /// <summary>What a player has: money, levels, gear, matches.</summary>
    DEBUG,

    /// <summary>What belongs to one feature.</summary>
    FEATURES,

    /// <summary>The machine: quality, speed, memory.</summary>
    MISC,
    MINIGAME,
}

/// <summary>
/// Gives a method of a manager a row in the makers' panel: F2, in a game with debug controls. Its parameters are the fields
/// of the row with their defaults, an enum or one with <see cref="FromAttribute"/> a chooser. A text that it answers is shown,
/// a bool makes it a switch; it may take its time and answer with a task.
/// </summary>
/// <param name="place">Rows of a tab stand in this order, those of one feature together.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CheatAttribute(CheatTab tab, int place, string title) : Attribute
{
    public CheatTab Tab => tab;
    public int Place => place;
    public string Title => title;
}

/// <summary>
/// The parameter is one of several texts, which a property or method of the same manager knows, or finds out: a sequence of
/// them, or a task with one. With a default it may be left empty; else the first counts until another is chosen.
/// </summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class FromAttribute(string member) : Attribute
{
    public string Member => member;
}
