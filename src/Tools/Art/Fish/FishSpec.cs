using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>Everything the painter needs to know about one species. Lengths are fractions of the
/// body length (snout to tail base); u runs 0..1 along it, v runs -1 (back) .. +1 (belly).</summary>
public record FishSpec(string Id)
{
    /// <summary>Heights above / below the body axis at <see cref="Stations"/>: read them off any reference drawing.</summary>
    public required float[] Top { get; init; }
    public required float[] Bottom { get; init; }
    public static readonly float[] Stations = [0, .05f, .12f, .22f, .38f, .58f, .80f, 1f];

    public required string Back { get; init; }
    public required string Flank { get; init; }
    public required string Belly { get; init; }

    /// <summary>Colour of the metallic reflection.</summary>
    public string Sheen { get; init; } = "#CFE9F0";

    /// <summary>V where the back colour ends.</summary>
    public float BackLine { get; init; } = -.45f;

    /// <summary>V where the belly colour begins.</summary>
    public float BellyLine { get; init; } = .45f;

    /// <summary>Softness of both borders.</summary>
    public float Soft { get; init; } = .35f;

    /// <summary>0 leather .. 1 mirror.</summary>
    public float Gloss { get; init; } = .6f;

    /// <summary>Scales along the body, 0 = naked skin.</summary>
    public float Scales { get; init; } = 46;

    /// <summary>How strongly each scale is modelled.</summary>
    public float ScaleDepth { get; init; } = .5f;

    /// <summary>At most three, painted in order.</summary>
    public Pattern[] Patterns { get; init; } = [];
    public Fin[] Fins { get; init; } = [];
    public PairedFin[] Paired { get; init; } = [];
    public required Tail Tail { get; init; }

    /// <summary>U of the gill cover's edge.</summary>
    public float Gill { get; init; } = .23f;

    /// <summary>Sharks: number of slits instead of a cover.</summary>
    public int GillSlits { get; init; }
    public float EyeU { get; init; } = .085f;
    public float EyeV { get; init; } = -.25f;

    /// <summary>Radius.</summary>
    public float Eye { get; init; } = .016f;
    public string Iris { get; init; } = "#D9B24A";

    /// <summary>Length of the mouth's cut, 0 = none.</summary>
    public float Mouth { get; init; } = .07f;

    /// <summary>Downwards to the corner (+) or upwards (-).</summary>
    public float MouthTilt { get; init; } = .1f;

    /// <summary>Where the cut starts, in v at u = .03.</summary>
    public float MouthV { get; init; } = .15f;

    /// <summary>Sharks and sturgeons: a mouth below the snout instead of the cut.</summary>
    public LowMouth? Under { get; init; }

    /// <summary>How thick the lips are beside the cut.</summary>
    public float Lips { get; init; }

    /// <summary>Bony shields on the skin.</summary>
    public Plates[] Armour { get; init; } = [];

    /// <summary>Marlin, swordfish: length before the snout.</summary>
    public float Bill { get; init; }
    public Barbel[] Barbels { get; init; } = [];
    public bool Finlets { get; init; }
    public bool Teeth { get; init; }

    /// <summary>Length of the two fangs of the lower jaw.</summary>
    public float Fang { get; init; }

    /// <summary>Flatfish look up with both: u and v of the second one.</summary>
    public float[]? OtherEye { get; init; }

    /// <summary>Seen from above: Top = half width of the disc.</summary>
    public bool Ray { get; init; }

    /// <summary>Eels: how far the body winds up and down.</summary>
    public float Curl { get; init; }

    /// <summary>Width of the outline.</summary>
    public float Ink { get; init; } = .007f;

    /// <summary>A lure: the body does not melt into a tail.</summary>
    public bool Solid { get; init; }
}

public enum Mark
{
    Bars = 1,
    Spots,
    Mottle,
    Lines,
    Bands,
    Waves,
    Rings,

    /// <summary>One round mark at (U0, V0).</summary>
    Blotch,
}

/// <summary>One layer of markings. Count: marks along the body; Size 0..1; U0..U1, V0..V1: where it lives.</summary>
public record Pattern(
    Mark Kind,
    string Colour,
    float Alpha = 1,
    float Count = 8,
    float Size = .4f,
    float U0 = 0,
    float U1 = 1,
    float V0 = -1,
    float V1 = 1,
    float Stretch = 1,
    float Wobble = .3f
);

/// <summary>A fin on the back (Up) or belly. Profile: heights at equal steps along the base, lean: how far tips point to the tail.</summary>
public record Fin(
    bool Up,
    float U0,
    float U1,
    float Height,
    float[] Profile,
    float Lean = .5f,
    string? Colour = null,
    string? Edge = null,
    float Spiny = 0,
    int Rays = 14,
    string? Spots = null,
    bool Fleshy = false
);

/// <summary>Fork: 0 straight, + forked, - rounded. Upper/Lower: lobe lengths. Sharp: crescent (1) or fan (0).</summary>
public record Tail(
    float Length,
    float Upper,
    float Lower,
    float Fork,
    float Sharp = .3f,
    string? Colour = null,
    string? Edge = null,
    string? Spots = null,
    int Rays = 18
);

/// <summary>From: where the lips meet below the snout. To and Up: u and v of the corner. Open: how far the jaw hangs.</summary>
public record LowMouth(float From, float To, float Up, float Open, float Teeth = 0);

/// <summary>Bony shields in a row along the body, at the height V.</summary>
public record Plates(float V, float U0, float U1, int Count, float Size, string Colour);

/// <summary>A whisker. Length: how far back it reaches, or forward (-); Droop: how far down, or up (-).</summary>
public record Barbel(float U, float V, float Length, float Droop);

/// <summary>Paired fins that lie on the flank: pectoral and pelvic.</summary>
public record PairedFin(
    float U,
    float V,
    float Length,
    float Width,
    float Angle,
    string? Colour = null,
    string? Edge = null
);
