namespace Tarnhook.Features.MainScreen;

/// <summary>How much a tip matters now: those that stand first are said before the others.</summary>
public enum Pull
{
    /// <summary>He has just come to a water, and knows nobody there.</summary>
    Arrived,

    /// <summary>
    /// Today or never: a hunt that ends, a match in which the others are ahead. What ends sooner goes first, and then it is
    /// the turn of prizes. Until its last hours it counts as <see cref="New"/>.
    /// </summary>
    Ending,

    /// <summary>It lies there and costs nothing: a prize, a house that is ready, bait that has been made.</summary>
    Ready,

    /// <summary>One press from a new level, and all that it opens: of things to do it stays the first until it is done.</summary>
    Level,

    /// <summary>He has never tried it, and it is open to him.</summary>
    New,

    /// <summary>It makes the very next fish easier to catch, or worth more.</summary>
    Stronger,

    /// <summary>A few fish more, and he has it.</summary>
    Near,

    /// <summary>Something to be proud of one day.</summary>
    Someday,
}

/// <summary>
/// What the player could do next, and why. The main screen says one of them at a time; a press leads there. See
/// <see cref="MainScreenWindowManager.AddTip"/>.
/// </summary>
/// <param name="Icon">Of the thing that it is about.</param>
/// <param name="What">Four or five words: "Your worms are ready".</param>
/// <param name="Why">What he has of it, in as many: "A golden tench bites on them".</param>
public sealed record Tip(Pull Pull, string Icon, string What, string Why, Action Open)
{
    /// <summary>In place of the icon.</summary>
    public ILoadEntry? Picture { get; init; }

    /// <summary>How many prizes lie there.</summary>
    public int Count { get; init; } = 1;

    /// <summary>When it is too late for it.</summary>
    public TimeModel? Until { get; init; }

    /// <summary>Whoever plays in the evening is not back before it is over.</summary>
    internal static bool IsSoon(TimeModel? end) => end is { IsFinished: false, TimeToEnd: < 8 * Timer.HOUR };

    /// <summary>In place of the reason: how far he is.</summary>
    public Goal? Goal { get; init; }

    internal ILoadEntry Thing => Plank.Hang(Picture, Icon);
}
