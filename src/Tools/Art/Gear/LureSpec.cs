using Tarnhook.Tools.Art.Fish;

namespace Tarnhook.Tools.Art.Gear;

/// <summary>What a lure is built like.</summary>
public enum LureForm
{
    Minnow,
    Crank,
    Popper,
    Shad,
    Spoon,
    Fly,
}

/// <summary>
/// A lure by form and colours. Those with a body are small painted fish and take a fish's markings; on a spoon the
/// back is the metal and the flank what is painted on it, on a fly the back is the wing, the flank the tail and the belly the thread.
/// </summary>
public sealed record LureSpec(string Id, LureForm Form, string Back, string Flank, string Belly)
{
    public Pattern[] Marks { get; init; } = [];
    public float Gloss { get; init; } = .7f;
    public float Scales { get; init; }

    /// <summary>Of spoons.</summary>
    public SpoonCut Cut { get; init; }
    public SpoonMark Mark { get; init; }

    /// <summary>Of poppers, and of others that have some.</summary>
    public string Feather { get; init; } = "";
}
