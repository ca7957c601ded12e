using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Player;

namespace Tarnhook.Ui.Shared;

/// <summary>Colours, tones and panels of the interface.</summary>
public static partial class Skin
{
    /// <summary>Outlines and text edges.</summary>
    public static readonly Colour Ink = Colour.Hex("#061A23");
    public static readonly Colour Cream = Colour.Hex("#FFF6E0");

    /// <summary>Secondary text.</summary>
    public static readonly Colour Quiet = Colour.Hex("#A9CBD0");
    public static readonly Colour OnPaper = Colour.Hex("#12394A");

    /// <summary>Lesser words on paper.</summary>
    public static readonly Colour Pencil = Colour.Hex("#5B6F72");

    /// <summary>Selection and records.</summary>
    public static readonly Colour Sun = Colour.Hex("#FFC23C");

    /// <summary>Light on what can be taken.</summary>
    public static readonly Colour Warm = Colour.Hex("#FFE9AEA6");

    /// <summary>The line is slack.</summary>
    public static readonly Colour Cold = Colour.Hex("#3FC6EE");

    /// <summary>The line is too tight.</summary>
    public static readonly Colour Hot = Colour.Hex("#FF4A1E");

    /// <summary>Over what lies behind a popup.</summary>
    public static readonly Colour Shade = Colour.Hex("#04141CB3");

    /// <summary>The same where no panel lies between: nobody is to read what is behind.</summary>
    public static readonly Colour Night = Colour.Hex("#04141CF2");

    /// <summary>Over what is locked.</summary>
    public static readonly Colour Locked = Colour.Hex("#04141C8C");

    /// <summary>The one main action of a screen.</summary>
    public static readonly Tone Red = new("#FF9A68", "#EC4A24", "#8E1F0C");

    /// <summary>Buy, upgrade, on.</summary>
    public static readonly Tone Green = new("#C0E66C", "#62AC2E", "#2A6014");

    /// <summary>Everything else.</summary>
    public static readonly Tone Blue = new("#86DDEA", "#2596BA", "#0C4A66");

    /// <summary>Claim.</summary>
    public static readonly Tone Gold = new("#FFEB94", "#F5A91E", "#94540A");

    /// <summary>Disabled.</summary>
    public static readonly Tone Grey = new("#B9C7C9", "#7F9499", "#44585E");

    public static readonly PanelLook Panel = new(Colour.Hex("#1B5468F5"), Colour.Hex("#082632F5"));
    public static readonly PanelLook Popup = new(Colour.Hex("#236A80F5"), Colour.Hex("#08262FF5")) { Radius = 34 };

    /// <summary>Status bars and pills.</summary>
    public static readonly PanelLook Small = new(Colour.Hex("#123E4EEB"), Colour.Hex("#061E28EB"))
    {
        Radius = 999,
        Nets = false,
        Shadow = 0,
    };

    /// <summary>Round buttons and tiles.</summary>
    public static readonly PanelLook Tile = new(Colour.Hex("#2A7084F5"), Colour.Hex("#0C3242F5"))
    {
        Radius = 28,
        Nets = false,
    };

    /// <summary>What lies in the dark below a wall or a bench.</summary>
    public static readonly PanelLook Cabin = Popup with
    {
        Top = Colour.Hex("#4A3024"),
        Bottom = Colour.Hex("#140C0A"),
        Rim = Colour.Hex("#E8B98880"),
        Nets = false,
    };

    /// <summary>A cupboard, a frame or a beam: build what is in it some 20 inside its edges.</summary>
    public static readonly PanelLook Timber = new(Colour.Hex("#A86F40"), Colour.Hex("#553420"))
    {
        Radius = 24,
        Rim = Colour.Hex("#F2C08A99"),
        RimBelow = Colour.Hex("#2A160C80"),
        Nets = false,
    };

    /// <summary>A sunk area in a panel.</summary>
    public static readonly PanelLook Well = new(Colour.Hex("#0418219E"), Colour.Hex("#0A2A369E"))
    {
        Radius = 24,
        Rim = Colour.Hex("#01090DCC"),
        RimBelow = Colour.Hex("#8FDCE438"),
        Edge = 0,
        Shadow = 0,
        Nets = false,
    };

    /// <summary>The same in wood, which shines through.</summary>
    public static readonly PanelLook Groove = Well with
    {
        Top = Colour.Hex("#FFDCA826"),
        Bottom = Colour.Hex("#FFDCA814"),
        RimBelow = Colour.Hex("#FFDCA833"),
    };

    /// <summary>Tooltips and letters.</summary>
    public static readonly PanelLook Paper = new(Colour.Hex("#FFFBEC"), Colour.Hex("#EFE4C6"))
    {
        Radius = 18,
        Rim = Colour.White,
        RimBelow = Colour.Hex("#FFFFFF00"),
        EdgeColour = Ink,
        Shadow = 8,
        Nets = false,
    };

    /// <summary>Of paper, too: letters, posters, notes. It lies or hangs, see <see cref="Sheets"/>.</summary>
    public static readonly PanelLook Sheet = Paper with
    {
        Radius = 8,
        Edge = 1.5f,
        EdgeColour = Colour.Hex("#5A4526"),
        Rim = Colour.Hex("#FFFFFFC0"),
        Grain = true,
    };

    /// <summary>The small green button of something that can be made better.</summary>
    public static readonly PanelLook Upgrade = new(Colour.Hex("#C6EC74"), Colour.Hex("#4F9A28"))
    {
        Radius = 999,
        Rim = Colour.White with { A = .8f },
        Shadow = 3,
        Nets = false,
    };

    /// <summary>A small plate with a word on it.</summary>
    public static readonly PanelLook Label = new(Colour.Hex("#FF7A4A"), Colour.Hex("#D62E12"))
    {
        Radius = 12,
        Rim = Colour.White with { A = .4f },
        Shadow = 3,
        Nets = false,
    };

    /// <summary>The title plate of a popup that warns.</summary>
    public static readonly PanelLook Alarm = new(Colour.Hex("#FF8A5C"), Colour.Hex("#B83415"))
    {
        Radius = 24,
        Edge = 4,
        EdgeColour = Ink,
        Rim = Colour.White with { A = .8f },
        Shadow = 8,
        Nets = false,
    };

    public static readonly IReadOnlyList<RarityLook> Rarities =
    [
        new("Basic", new("#C3D0CE", "#82989B", "#3A4E54"), 1),
        new("Common", new("#B4E072", "#5FA838", "#1F5426"), 2),
        new("Rare", new("#84D4FF", "#2B8FE0", "#0E3F7E"), 3),
        new("Epic", new("#C9A0FF", "#8A4CE8", "#3C1C80"), 4),
        new("Mythical", new("#FFA6C8", "#E83E86", "#7E1448"), 5),
        new("Legendary", new("#FFEC9A", "#F7A51A", "#8A4306"), 6),
        new("Special", new("#8CF4DC", "#14B89C", "#06564E"), 3),
        new("Mysterious", new("#8C98DC", "#3A4488", "#141A44"), 0),
        new("Unique", new("#FFB48A", "#E8481E", "#6E1408"), 7),
    ];

    /// <summary>From level to level a rod shines more; beyond the sixth all look alike.</summary>
    public static RarityLook RodLevel(int level) => level is >= 1 and <= 6 ? Rarities[level - 1] : Rarities[^1];

    /// <summary>
    /// By the name that every rarity enum has for it, such as "EPIC", in the colours that the design has for it; an unknown
    /// one looks basic.
    /// </summary>
    public static RarityLook Rarity(string name) => Rarity(name, null);

    /// <summary>A species can have a rarity of its own, and its lure with it.</summary>
    public static RarityLook Rarity(FishContentModel fish) =>
        Rarity(fish.Rarity.ToRarityId(), fish.CustomRarityColorsId);

    /// <inheritdoc cref="Rarity(FishContentModel)"/>
    public static RarityLook Rarity(LureContentModel lure) =>
        Rarity(lure.Rarity.ToString(), lure.Fish?.CustomRarityColorsId);

    /// <summary>A rod can have one, too.</summary>
    public static RarityLook Rarity(RodModel rod) =>
        Rarity(rod.RodRarity.ToString(), rod.ContentItem.CustomRarityColorsId);

    static RarityLook Rarity(string name, string? ownColours)
    {
        var known =
            Rarities.FirstOrDefault(r => r.Name.Equals(name, StringComparison.OrdinalIgnoreCase)) ?? Rarities[0];
        var colours = ownColours is null
            ? LiveContent.FindRarityColors(name.ToUpperInvariant())
            : LiveContent.GetFishRarityColors(ownColours);
        return colours is null ? known : known.In(colours);
    }
}
