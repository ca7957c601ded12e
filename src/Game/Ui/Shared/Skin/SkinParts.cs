namespace Tarnhook.Ui.Shared;

/// <summary>A panel with a title and a button to close it.</summary>
public sealed class PopupPanel : Component
{
    /// <summary>So far a head rises over the panel.</summary>
    public const float Above = 62;

    /// <summary>The place that is seen in its upper part, where it has one.</summary>
    public GroundFace? Face { get; init; }

    /// <summary>The one above its upper edge, where it has no face.</summary>
    public GroundFace? Head { get; init; }

    /// <summary>What it is about, at its corner.</summary>
    public Picture? Thing { get; init; }
    public required Label Title { get; init; }
    public required TkButton Close { get; init; }
}

/// <summary>An amount with its icon, and a button for more of it.</summary>
public sealed class Pill : Component
{
    public required Picture Icon { get; init; }
    public required Label Value { get; init; }
    public TkButton? Plus { get; init; }
}

/// <summary>A row of stars, of which some are lit.</summary>
public sealed class StarRow : Component
{
    static readonly PaintEffect Dark = PaintEffect.Silhouette(Colour.Hex("#0A2A38"));

    /// <summary>Few fish grow beyond that: each further star is red.</summary>
    internal const int Usual = 10;
    internal static readonly Colour Last = Colour.Hex("#FF7A5C");

    /// <summary>From one to the next, in stars.</summary>
    internal const float Spacing = 1.02f;

    public required IReadOnlyList<Picture> Stars { get; init; }

    public int Lit
    {
        get;
        set
        {
            field = value;
            Paint();
        }
    }

    /// <summary>So many were won before: those that are not lit now glow faintly, and behind them lies the next one to win.</summary>
    public int Known
    {
        get;
        set
        {
            field = value;
            Paint();
        }
    }

    void Paint()
    {
        for (int i = 0; i < Stars.Count; i++)
        {
            var colour = i >= Usual ? Last : Colour.White;
            (Stars[i].Effect, Stars[i].Tint) =
                i < Lit ? (null, colour)
                : i < Known ? (null, colour with { A = .4f })
                : (Dark, Colour.White with { A = .75f });
        }
    }

    /// <summary>So many can be reached. A row that grows around its middle stays there.</summary>
    public int Most
    {
        set
        {
            for (int i = 0; i < Stars.Count; i++)
                Stars[i].Node.Active = i < value;
            Node.SetSize(Stars[0].Node.Size.X * Spacing * Math.Min(value, Stars.Count), null);
        }
    }

    /// <summary>The last one that is lit is about to be won, and stands out.</summary>
    public bool IsLastNew
    {
        set
        {
            for (int i = 0; i < Stars.Count; i++)
                Stars[i].Node.Scale = new(value && i == Lit - 1 ? 1.4f : 1);
        }
    }
}

/// <summary>A medal on its ribbon. The further its owner has come, the nobler its metal.</summary>
public sealed class Award : Component
{
    static readonly string[] metals = ["tin", "copper", "silver", "gold", "pearl"];

    public required Picture Metal { get; init; }

    /// <summary>What it is given for.</summary>
    public required LoadableImage Icon { get; init; }

    /// <summary>From 0 on.</summary>
    public int Step
    {
        get;
        set
        {
            field = value;
            Release();
            Metal.Art = AssetFiles.Load<Art>($"ui/medal-{metals[Math.Clamp(value, 0, metals.Length - 1)]}");
        }
    }

    protected override void WhenFreed() => Release();

    void Release()
    {
        if (Metal.Art is { } art)
            AssetFiles.Release(art);
    }
}

/// <summary>A lure card: its ground tells the rarity, the rest is set by whoever shows it.</summary>
public sealed class CardParts : Component
{
    /// <summary>Its size in the layouts; shown larger or smaller by the scale of its node.</summary>
    public const float Width = 260,
        Height = 372;

    public required Picture Ground { get; init; }
    public required Picture Image { get; init; }
    public required Label Title { get; init; }
    public required Bar Copies { get; init; }
    public required Label CopiesText { get; init; }
    public required Label Level { get; init; }

    /// <summary>The green arrow of a card that can be upgraded.</summary>
    public required Node Ready { get; init; }

    /// <summary>Shade and lock over a card that cannot be had yet.</summary>
    public required Node Lock { get; init; }
    public required Node New { get; init; }

    /// <summary>Shows the ground and the text edges of a rarity.</summary>
    public void Show(RarityLook rarity)
    {
        var old = Ground.Art;
        Ground.Art = AssetFiles.Load<Art>($"cards/{rarity.Name.ToLowerInvariant()}");
        if (old is not null)
            AssetFiles.Release(old);
        Ground.Tint = rarity.Tint;
        Title.Style = Title.Style.Edged(rarity.Tone.Deep);
        Level.Style = Level.Style.In(rarity.Tone.Deep);
    }

    protected override void WhenFreed()
    {
        if (Ground.Art is { } art)
            AssetFiles.Release(art);
    }
}
