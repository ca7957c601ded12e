using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Vanity;

/// <summary>A look as the design has it. Whether the player owns it, <see cref="VanityItemModel"/> knows.</summary>
public abstract class VanityItemContentModel(
    string id,
    RarityEnumProto rarity,
    AssetBundleEntryProto? graphic,
    AssetBundleEntryProto? icon,
    string title,
    bool isAnimated
)
{
    public string Id => id;
    public RarityEnum Rarity { get; } = ToRarity(rarity);
    public bool IsAnimated => isAnimated;

    /// <summary>The text key of its name.</summary>
    public string Title => title;

    public abstract VanityItemType Type { get; }
    public virtual AssetBundleEntryModel? Graphic { get; } = Entry(graphic);
    public virtual AssetBundleEntryModel? Icon { get; } = Entry(icon);

    /// <summary>A text that is part of the item itself.</summary>
    public virtual string? TranslationId => null;

    static AssetBundleEntryModel? Entry(AssetBundleEntryProto? entry) =>
        entry is null ? null : AssetBundleEntryModel.Create(entry);

    static RarityEnum ToRarity(RarityEnumProto rarity) =>
        Enum.IsDefined(rarity)
            ? rarity.Named<RarityEnum>()
            : throw new InvalidCastException($"Wrong RarityEnumProto {rarity}");
}

/// <summary>A player's face.</summary>
public sealed class VanityItemAvatarContentModel(VanityAvatarProto proto)
    : VanityItemContentModel(proto.id, proto.rarity, proto.graphic, proto.icon, proto.title, proto.isAnimated)
{
    public override VanityItemType Type => VanityItemType.Avatar;
}

/// <summary>What surrounds his face.</summary>
public sealed class VanityItemAvatarFrameContentModel(VanityAvatarFrameProto proto)
    : VanityItemContentModel(proto.id, proto.rarity, proto.graphic, proto.icon, proto.title, proto.isAnimated)
{
    public override VanityItemType Type => VanityItemType.AvatarFrame;
}

/// <summary>What he says in a match: a picture, or without one a text.</summary>
public sealed class VanityItemEmoteContentModel(VanityEmoteProto proto)
    : VanityItemContentModel(
        proto.id,
        proto.rarity,
        proto.iconAssetBundleEntry,
        proto.iconAssetBundleEntry,
        proto.title,
        proto.isAnimated
    )
{
    public override VanityItemType Type => VanityItemType.Emote;
    public override string TranslationId => proto.translationId;
}

/// <summary>Another look for the gear of a water.</summary>
public sealed class VanityItemGearSkinContentModel(VanityGearSkinProto proto)
    : VanityItemContentModel(proto.id, proto.rarity, null, null, "", false)
{
    FisheryContentModel? fishery;

    public override VanityItemType Type => VanityItemType.GearSkin;
    public FisheryContentModel? Fishery =>
        fishery ??= proto.fisheryId.Length > 0 ? LiveContent.GetFishery(proto.fisheryId) : null;
}

/// <summary>What lies behind a player on his card.</summary>
public sealed class VanityItemCardBackgroundContentModel : VanityItemContentModel
{
    public VanityItemCardBackgroundContentModel(VanityCardBackgroundProto proto)
        : base(proto.id, proto.rarity, proto.graphic, proto.icon, proto.title, proto.isAnimated) { }

    /// <summary>One that only an opponent's card has.</summary>
    public VanityItemCardBackgroundContentModel(AssetBundleEntryProto? entry, bool isAnimated)
        : base("", RarityEnumProto.SPECIAL, entry, entry, "", isAnimated) { }

    public override VanityItemType Type => VanityItemType.CardBackground;
}

/// <summary>What surrounds his card.</summary>
public sealed class VanityItemCardFrameContentModel(VanityCardFrameProto proto)
    : VanityItemContentModel(proto.id, proto.rarity, proto.graphic, proto.icon, proto.title, proto.isAnimated)
{
    public override VanityItemType Type => VanityItemType.CardFrame;
}

/// <summary>A badge that was won once and stays as it is.</summary>
public sealed class VanityItemBadgeRankContentModel(VanityBadgeRankProto proto)
    : VanityItemContentModel(
        proto.id,
        proto.rarity,
        proto.iconAssetBundleEntry,
        proto.iconAssetBundleEntry,
        proto.title,
        proto.isAnimated
    )
{
    public override VanityItemType Type => VanityItemType.Badge;
    public string Name => proto.name;
    public TextWithParameters Description { get; } =
        DynamicTextBuilder.CreateFromTranslationProto(proto.parametrizedDescription, proto.description);
}

/// <summary>The paint of a boat.</summary>
public sealed class VanityItemBoatSkinContentModel(VanityBoatSkinProto proto)
    : VanityItemContentModel(proto.id, RarityEnumProto.COMMON, proto.graphic, proto.icon, proto.title, false)
{
    public override VanityItemType Type => VanityItemType.BoatSkin;
    public override string TranslationId => proto.description;
    public string FisheryId => proto.fisheryId;
}

/// <summary>A picture on a boat.</summary>
public sealed class VanityItemBoatStickerContentModel(VanityBoatStickerProto proto)
    : VanityItemContentModel(proto.id, RarityEnumProto.COMMON, proto.graphic, proto.icon, proto.title, false)
{
    public override VanityItemType Type => VanityItemType.BoatSticker;
    public override string TranslationId => proto.description;
    public string FisheryId => proto.fisheryId;
}

/// <summary>What a boat carries home of a monster.</summary>
public sealed class VanityItemMonsterTrophyContentModel(VanityBoatMonsterTrophyProto proto)
    : VanityItemContentModel(proto.id, RarityEnumProto.COMMON, proto.graphic, proto.icon, proto.title, false)
{
    public override VanityItemType Type => VanityItemType.BoatMonsterTrophy;
    public override string TranslationId => proto.description;
    public string FisheryId => proto.fisheryId;
}

/// <summary>What everybody wears of a kind who has chosen nothing else.</summary>
public sealed class VanityItemDefaultVanityContentModel(VanityFreeItemProto proto)
{
    public VanityItemType Type { get; } = proto.id.Named<VanityItemType>();
    public string? DefaultVanityId => proto.defaultItemSpecified ? proto.defaultItem : null;
}

/// <summary>How a kind is called among the player's looks.</summary>
public sealed class VanityItemTypeDescriptionContentModel(VanityTypeDescriptionProto proto)
{
    public VanityItemType Type { get; } = proto.id.Named<VanityItemType>();
    public string TranslationId => proto.translation;
    public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
    public VanityItemTypeVisibility VisibilityInVanityWindow { get; } =
        proto.visibilityInVanityWindow.Named(VanityItemTypeVisibility.Invisible);
}

/// <summary>Something that is counted about every player.</summary>
public sealed class VanityStatContentModel(VanityStatProto proto)
{
    public string Id => proto.id;
    public VanityStatType Type { get; } = proto.type.Named<VanityStatType>();
    public bool Enabled => proto.enabled;

    /// <summary>A lower value is the better one, as with places in a ranking.</summary>
    public bool Descending => proto.descending;
}

/// <summary>The name of a statistic.</summary>
public sealed class VanityItemStatTypePhraselContentModel(VanityStatTypePhraselProto proto)
{
    public string Id => proto.id;
    public string PhraselId => proto.phraselId;
}
