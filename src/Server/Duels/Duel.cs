namespace Tarnhook.Server.Duels;

public enum DuelStage
{
    /// <summary>Nobody has been found yet.</summary>
    Searching,

    /// <summary>Somebody has, and waits for the player's word.</summary>
    Found,
    Choosing,
    Fishing,
}

/// <summary>
/// A duel that is under way. All that the rival does follows from its id, so it goes on by itself whether or not anybody
/// looks.
/// </summary>
public sealed class Duel
{
    public string Id { get; set; } = "";
    public DuelStage Stage { get; set; }

    /// <summary>When this stage began, or will.</summary>
    public DateTimeOffset Since { get; set; }
    public int Rival { get; set; }
    public string Water { get; set; } = "";

    /// <summary>The fish that can be chosen; then the player's and the rival's.</summary>
    public List<string> Fish { get; set; } = [];
    public string? Own { get; set; }

    /// <summary>Of the rival's lures for the two fish.</summary>
    public List<int> Levels { get; set; } = [];

    /// <summary>Seconds between two casts of the player, as he has fished so far.</summary>
    public double Pace { get; set; }

    /// <summary>The first rivals are beginners.</summary>
    public bool IsFirst { get; set; }

    /// <summary>The player's best catch of each fish.</summary>
    public Dictionary<string, int> Points { get; set; } = [];

    /// <summary>How much of what the rival does has happened.</summary>
    public int Told { get; set; }

    /// <summary>He answers an emote then.</summary>
    public DateTimeOffset? AnswersAt { get; set; }

    public int PointsFor(string fish) => Points.GetValueOrDefault(fish);

    public void Count(string fish, int points) => Points[fish] = Math.Max(points, PointsFor(fish));
}
