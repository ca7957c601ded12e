using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>What happens to text that does not fit.</summary>
public enum TextEnd
{
    Show,
    Dots,

    /// <summary>Dots in the middle, so that the end can be read.</summary>
    KeepEnding,
}

/// <summary>How a text looks.</summary>
public record TextStyle
{
    /// <summary>A name given to <see cref="Fonts"/>; empty for the usual one.</summary>
    public string Font { get; init; } = "";
    public float Size { get; init; } = 32;

    /// <summary>Below <see cref="Size"/>: the text shrinks to its box, down to this.</summary>
    public float MinSize { get; init; }
    public Colour Colour { get; init; } = Colour.White;

    /// <summary>The colour at the foot of the letters, when it is another one.</summary>
    public Colour? Bottom { get; init; }
    public bool Bold { get; init; }
    public bool Italic { get; init; }
    public bool Upper { get; init; }
    public bool Wrap { get; init; } = true;

    /// <summary>Where the text stands in its box, 0 to 1 from the lower left corner.</summary>
    public Vector2 Align { get; init; } = new(0.5f, 0.5f);
    public float Outline { get; init; }
    public Colour OutlineColour { get; init; } = new(0, 0, 0);

    /// <summary>How far the shadow lies from the text; y runs up.</summary>
    public Vector2 Shadow { get; init; }
    public Colour ShadowColour { get; init; } = new(0, 0, 0, 0.5f);

    /// <summary>By how much it is thicker than letters and outline.</summary>
    public float ShadowSpread { get; init; }
    public float LineHeight { get; init; } = 1.2f;

    /// <summary>Between letters, as a part of the size.</summary>
    public float Spacing { get; init; }

    /// <summary>For numbers that count: each digit takes as much room as a 0, so that the others stand still.</summary>
    public bool EvenDigits { get; init; }

    /// <summary>For what is copied or read out to others, such as a player's number: each language leaves its digits as they are.</summary>
    public bool KeepsDigits { get; init; }

    /// <summary>Degrees of the arc on which the text stands; above 0 its middle is highest.</summary>
    public float Bend { get; init; }
    public TextEnd End { get; init; }
}
