namespace Tarnhook.Server.Duels;

/// <summary>A match of many. What the others do follows from its id and the round.</summary>
public sealed class Royale
{
    public string Id { get; set; } = "";
    public string Design { get; set; } = "";

    /// <summary>The day that it belongs to, also when it ends on the next.</summary>
    public string? Run { get; set; }
    public string Water { get; set; } = "";
    public List<int> Rivals { get; set; } = [];

    /// <summary>From 1 on; 0 while seats are free.</summary>
    public int Round { get; set; }

    /// <summary>When the room is full, or the clock of this round begins.</summary>
    public DateTimeOffset Since { get; set; }

    /// <summary>One for each round so far.</summary>
    public List<string> Fish { get; set; } = [];
    public double Pace { get; set; }

    /// <summary>Of the player in this round: here each fish counts.</summary>
    public int Points { get; set; }

    /// <summary>How many fish of the others have been landed in this round.</summary>
    public int Told { get; set; }

    /// <summary>What makers have given others in this round, by number.</summary>
    public Dictionary<int, int> Presented { get; set; } = [];

    /// <summary>Who is out, by number, with his place and the round that was his last.</summary>
    public Dictionary<int, Fallen> Out { get; set; } = [];

    public bool IsOn => Round > 0;
}

public readonly record struct Fallen(int Place, int Round);
