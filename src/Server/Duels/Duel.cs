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

/// <summary>A duel that is under way. Before it begins its fish are those that can be chosen.</summary>
public sealed class Duel : Match
{
    public DuelStage Stage { get; set; }

    /// <summary>Fish that the player has asked for: a task of his may want them.</summary>
    public List<string> Wanted { get; set; } = [];

    /// <summary>The clock waits for the first cast of somebody who has never fought a duel, however long.</summary>
    public bool IsPaused { get; set; }

    /// <summary>The player's choice.</summary>
    public string? Own { get; set; }

    public override bool IsFishing => Stage == DuelStage.Fishing;
}
