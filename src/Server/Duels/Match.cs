namespace Tarnhook.Server.Duels;

/// <summary>
/// Two who fish for the same species at the same time. All that the rival does follows from the id, so it goes on by itself
/// whether or not anybody looks.
/// </summary>
public abstract class Match
{
    public string Id { get; set; } = "";

    /// <summary>When this stage began, or will.</summary>
    public DateTimeOffset Since { get; set; }
    public int Rival { get; set; }
    public string Water { get; set; } = "";

    /// <summary>Those that count.</summary>
    public List<string> Fish { get; set; } = [];

    /// <summary>Of the rival's lures for them.</summary>
    public List<int> Levels { get; set; } = [];

    /// <summary>Seconds between two casts of the player, as he has fished so far.</summary>
    public double Pace { get; set; }

    /// <summary>The first rivals are beginners, and so is the next one of who has lost again and again.</summary>
    public bool IsFirst { get; set; }

    /// <summary>The player's best catch of each fish.</summary>
    public Dictionary<string, int> Points { get; set; } = [];

    /// <summary>How much of what the rival does has happened.</summary>
    public int Told { get; set; }

    /// <summary>One that the rival uses for a single cast; none when he has brought none.</summary>
    public string? Helper { get; set; }

    /// <summary>What the rival has been let land, by makers or to keep up, beyond what he lands by himself.</summary>
    public Dictionary<string, int> Presented { get; set; } = [];

    /// <summary>He answers an emote then.</summary>
    public DateTimeOffset? AnswersAt { get; set; }

    /// <summary>The clock runs, or is about to.</summary>
    public abstract bool IsFishing { get; }

    public int PointsFor(string fish) => Points.GetValueOrDefault(fish);

    public void Count(string fish, int points) => Points[fish] = Math.Max(points, PointsFor(fish));
}
