using System.Numerics;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Offers;

/// <summary>An offer that is put together from its things: large ones above, small ones in two rows.</summary>
public sealed class OfferpackModernStyle
{
    /// <summary>How many things of which size, and whether a hero stands beside them.</summary>
    public enum OfferpackModernLayoutType
    {
        SMALL8 = 0,
        HERO_SMALL6 = 1,
        BIG1_SMALL6 = 2,
        BIG2_SMALL4 = 3,
        BIG3 = 4,
        HERO_BIG1_SMALL4 = 5,
        HERO_BIG2 = 6,
        AUTO = 7,
        BIG1_SMALL3 = 8,
        BIG1_SMALL4 = 9,
        BIG1_SMALL4_BIGCLAN1 = 10,
    }

    static readonly Dictionary<string, OfferpackModernLayoutType> layouts = new()
    {
        ["8SMALL"] = OfferpackModernLayoutType.SMALL8,
        ["HERO_6SMALL"] = OfferpackModernLayoutType.HERO_SMALL6,
        ["1BIG_6SMALL"] = OfferpackModernLayoutType.BIG1_SMALL6,
        ["2BIG_4SMALL"] = OfferpackModernLayoutType.BIG2_SMALL4,
        ["3BIG"] = OfferpackModernLayoutType.BIG3,
        ["HERO_1BIG_4SMALL"] = OfferpackModernLayoutType.HERO_BIG1_SMALL4,
        ["HERO_2BIG"] = OfferpackModernLayoutType.HERO_BIG2,
        ["1BIG_3SMALL"] = OfferpackModernLayoutType.BIG1_SMALL3,
        ["1BIG_4SMALL"] = OfferpackModernLayoutType.BIG1_SMALL4,
        ["1BIG_4SMALL_1BIGCLAN"] = OfferpackModernLayoutType.BIG1_SMALL4_BIGCLAN1,
    };

    public OfferpackModernStyle(OfferPackStyleProto proto)
    {
        var layout = proto.modernLayout!;
        ModernLayout = LayoutTypeStringToEnum(layout.type);
        EnableHeroShine = layout.enableHeroShine;
        HeroOffsetPosition = layout.heroOffsetPosition.Convert();
        HeroScale = layout.heroScale.Convert();
        BackgroundScale = layout.backgroundScale.Convert();
        UseModernLayoutAbsolutePositioning = layout.useModernLayoutAbsolutePositioning;
        IgnoreLayoutRestrictions = layout.ignoreLayoutRestrictions;
        slotModels =
            layout.modernLayoutSlots.Count > 0
                ? layout.modernLayoutSlots.ConvertAll(each => new ModernLayoutSlotModel(each))
                : null;
        ClanWallLabelContentModels = layout.clanWallLabels.FromProto();
        CustomTexts = layout.customTexts.FromProto();
    }

    public OfferpackModernLayoutType ModernLayout { get; }
    public bool EnableHeroShine { get; }
    public Vector2? HeroOffsetPosition { get; }
    public Vector2? HeroScale { get; }
    public Vector2? BackgroundScale { get; }
    public bool UseModernLayoutAbsolutePositioning { get; }
    public bool IgnoreLayoutRestrictions { get; }
    public readonly List<ModernLayoutSlotModel>? slotModels;
    public List<OfferPackClanWallLabelContentModel> ClanWallLabelContentModels { get; }
    public List<OfferPackStyleTextModel> CustomTexts { get; }

    /// <summary>Whatever names no layout lets the number of things decide.</summary>
    public static OfferpackModernLayoutType LayoutTypeStringToEnum(string? text) =>
        layouts.GetValueOrDefault(text?.ToUpperInvariant() ?? "", OfferpackModernLayoutType.AUTO);

    /// <summary>How the slot of a thing looks; none for the usual look.</summary>
    /// <param name="index">Its place among the things of the player, or among those of the clan.</param>
    public ModernLayoutSlotModel? TryGetStyleForSlot(int index, bool isClanWallReward) =>
        slotModels?.Find(each =>
            isClanWallReward
                ? each.IndexType == SlotIndexType.CLAN_WALL_REWARDS && each.ClanSlotIndex == index + 1
                : each.IndexType == SlotIndexType.PLAYER_REWARDS && each.SlotNumber == index + 1
        );
}

/// <summary>Whose things a slot shows.</summary>
public enum SlotIndexType
{
    PLAYER_REWARDS = 0,
    CLAN_WALL_REWARDS = 1,
}

/// <summary>The look of one slot.</summary>
public sealed class ModernLayoutSlotModel(OfferPackStyleSlotProto proto)
{
    public SlotIndexType IndexType { get; } =
        proto.numberSpecified ? SlotIndexType.PLAYER_REWARDS : SlotIndexType.CLAN_WALL_REWARDS;

    /// <summary>Counted from 1, as is the other.</summary>
    public int SlotNumber { get; } = proto.numberSpecified ? proto.number : 0;
    public int ClanSlotIndex { get; } = proto.numberSpecified ? 0 : proto.clanWallRewardElementIndex;
    public Vector2? Position { get; } = proto.position.Convert();
    public Vector2? Scale { get; } = proto.scale.Convert();
    public float? Rotation => proto.rotationZ;
    public bool RotationSpecified => proto.rotationZSpecified;
    public Vector2? IconPositionOffset { get; } = proto.iconPositionOffset.Convert();
    public Vector2? IconScale { get; } = proto.iconScale.Convert();
    public float IconRotationZ => proto.iconRotationZ;
    public bool ShowBackground => proto.showSlotBackground;
    public bool ShowBackgroundSpecified => proto.showSlotBackgroundSpecified;
    public AssetBundleEntryModel? BackgroundImage { get; } =
        OfferPackLabelParamsExtensions.ValidOrNone(proto.backgroundImage);
    public AssetBundleEntryModel? IconImage { get; } = OfferPackLabelParamsExtensions.ValidOrNone(proto.iconImage);
    public bool ShowClanWallLabel => proto.showClanWallLabel;
    public bool IsPlaceholder => proto.isPlaceholder;
}

/// <summary>Who gets what is marked with the label.</summary>
public enum OfferPackClanWallLabelType
{
    ForPlayer = 1,
    ForClan = 2,
}

public sealed class OfferPackClanWallLabelContentModel(OfferPackClanWallLabelProto proto)
{
    public OfferPackClanWallLabelType ClanWallLabelType { get; } = proto.labelType.FromProto();
    public Vector2 Position { get; } = proto.labelPosition.Convert() ?? default;
    public Vector2 Scale { get; } = proto.labelScale.Convert() ?? Vector2.One;
}

public static class OfferPackClanWallLabelExtensions
{
    public static OfferPackClanWallLabelType FromProto(this OfferPackClanWallLabelProto.ClanWallLabelTypeProto type) =>
        (OfferPackClanWallLabelType)type;

    public static List<OfferPackClanWallLabelContentModel> FromProto(this List<OfferPackClanWallLabelProto> labels) =>
        labels.ConvertAll(each => new OfferPackClanWallLabelContentModel(each));
}

/// <summary>A text of its own on an offer.</summary>
public sealed class OfferPackStyleTextModel(OfferPackStyleTextProto proto)
{
    public TextParamsContentModel TextParams { get; } = new(proto.textParams ?? new());
    public Vector2 ContainerSize { get; } = proto.containerSize.Convert() ?? default;
    public Vector2 ContainerPosition { get; } = proto.containerPosition.Convert() ?? default;
}

public static class OfferPackStyleTextExtensions
{
    public static List<OfferPackStyleTextModel> FromProto(this List<OfferPackStyleTextProto> texts) =>
        texts.ConvertAll(each => new OfferPackStyleTextModel(each));
}
