using Tarnhook.Fishing.Fisheries;

namespace Tarnhook.Ui.Shared;

/// <summary>A colour as light, body and shade. Buttons, bars and chips are painted in one.</summary>
public sealed record Tone(Colour Light, Colour Body, Colour Deep)
{
    internal Tone(string light, string body, string deep)
        : this(Colour.Hex(light), Colour.Hex(body), Colour.Hex(deep)) { }
}

/// <summary>How a rarity looks: its tone, and the scales by which it can be told without colour.</summary>
public sealed record RarityLook(string Name, Tone Tone, int Scales)
{
    /// <summary>Of its card, where that is not painted in its colour.</summary>
    public Colour Tint { get; init; } = Colour.White;

    /// <summary>The same in colours of the design: for frames and light, for the card, and for what lies behind a name.</summary>
    public RarityLook In(FishRarityColorsContentModel colours)
    {
        var tone = new Tone(colours.SkillFrameColor, colours.LureColor, colours.RarityBackgroundColor);
        return tone == Tone
            ? this
            : this with
            {
                Name = $"Own-{Scales}",
                Tone = tone,
                Tint = Colour.Mix(tone.Body, Colour.White, .25f),
            };
    }
}

/// <summary>How a panel looks. Panels are water behind glass: dark, with a trace of light nets in the upper left.</summary>
public sealed record PanelLook(Colour Top, Colour Bottom)
{
    public float Radius { get; init; } = 30;

    /// <summary>The lit edge, above and below.</summary>
    public Colour Rim { get; init; } = Colour.Hex("#CFF6F499");
    public Colour RimBelow { get; init; } = Colour.Hex("#6FC6D21A");

    /// <summary>Width of the ink line around it.</summary>
    public float Edge { get; init; } = 3;
    public Colour EdgeColour { get; init; } = Skin.Ink with { A = 0.9f };

    /// <summary>How far below the panel its shadow lies; 0: none.</summary>
    public float Shadow { get; init; } = 10;
    public bool Nets { get; init; } = true;

    /// <summary>It has fibres, as paper does.</summary>
    public bool Grain { get; init; }
}
