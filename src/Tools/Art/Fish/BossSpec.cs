namespace Tarnhook.Tools.Art.Fish;

/// <summary>A fish that everybody has heard of: its body is painted like any other, and a long life has left its marks.</summary>
public sealed record BossSpec(string Id) : FishSpec(Id)
{
    /// <summary>The brow that hangs over the eye, from 0 to 1.</summary>
    public float Brow { get; init; } = 1;

    /// <summary>The eye shines in this colour.</summary>
    public string? Glow { get; init; }

    /// <summary>How far the mouth stands open, as a share of the head's height; 0 for closed.</summary>
    public float Gape { get; init; }

    /// <summary>Length of the teeth in an open mouth.</summary>
    public float Bite { get; init; } = .03f;
    public Horn[] Horns { get; init; } = [];
    public Scar[] Scars { get; init; } = [];

    /// <summary>A snout like a saw.</summary>
    public Saw? Saw { get; init; }
    public Growth[] Growths { get; init; } = [];

    /// <summary>Lures of those who have tried, in its lip.</summary>
    public Hook[] Hooks { get; init; } = [];
    public Lantern? Light { get; init; }

    /// <summary>Cracks or veins that shine through the skin.</summary>
    public Vein[] Veins { get; init; } = [];
}

/// <summary>Stands out from the edge of the back (Up) or of the belly; Lean as with fins.</summary>
public record Horn(bool Up, float U, float Length, float Width, float Lean, string Colour = "#D8CDB0");

/// <summary>Old claw marks: so many side by side.</summary>
public record Scar(float U, float V, float Length, float Angle, int Count = 1, string Colour = "#E8C8B8");

/// <summary>Before the snout, with so many teeth on each edge.</summary>
public record Saw(float Length, float Width, int Teeth, string Colour);

public enum Grown
{
    Moss,
    Coral,
    Ice,
    Barnacles,
}

/// <summary>What has settled on the back between U0 and U1.</summary>
public record Growth(Grown Kind, float U0, float U1, float Height, int Count, params string[] Colours);

public record Hook(float U, float V, string Colour);

/// <summary>Hangs before the mouth on a rod of its own.</summary>
public record Lantern(float U, float Forward, float Height, string Colour);

/// <summary>A line from point to point on the skin, u and v in turn.</summary>
public record Vein(string Colour, float Width, params float[] Points);
