using Tarnhook.Protocol;

namespace Tarnhook.Server.Duels;

/// <summary>A short match of two: a step of a survival run, or a meeting with a character of the design.</summary>
public sealed class Skirmish : Match
{
    /// <summary>None in a survival run.</summary>
    public string? Encounter { get; set; }

    /// <summary>The survival run that it is a step of.</summary>
    public string? Run { get; set; }
    public bool HasBegun { get; set; }

    /// <summary>None while it is on.</summary>
    public DuelResult? Result { get; set; }

    /// <summary>The rival's, when it is over.</summary>
    public List<int> RivalsPoints { get; set; } = [];

    public override bool IsFishing => HasBegun && Result == null;
}
