using Tarnhook.Features.Vanity;
using Tarnhook.Protocol;
using VanityItemType = Tarnhook.Features.Vanity.VanityItemType;

namespace Tarnhook.Content;

// What players wear and show, and what is counted about them.
public static partial class LiveContent
{
    static readonly ContentTable<int, VanityTypeDescriptionProto, VanityItemTypeDescriptionContentModel> vanityTypes =
        new(64, "vanityItemTypeDescriptions", c => c.vanityTypeDescriptions, r => (int)r.id, r => new(r));

    static readonly ContentTable<string, VanityAvatarProto, VanityItemAvatarContentModel> avatars = new(
        65,
        "vanityItemsAvatar",
        c => c.vanityAvatarTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, VanityAvatarFrameProto, VanityItemAvatarFrameContentModel> avatarFrames = new(
        66,
        "vanityItemsAvatarFrame",
        c => c.vanityAvatarFrameTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, VanityEmoteProto, VanityItemEmoteContentModel> emotes = new(
        67,
        "vanityItemsEmote",
        c => c.vanityEmoteTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, VanityGearSkinProto, VanityItemGearSkinContentModel> gearSkins = new(
        68,
        "vanityItemsGearSkin",
        c => c.vanityGearSkinTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, VanityCardBackgroundProto, VanityItemCardBackgroundContentModel> cardGrounds =
        new(69, "vanityItemsCardBackground", c => c.vanityCardBackgroundTable, r => r.id, r => new(r));

    static readonly ContentTable<string, VanityCardFrameProto, VanityItemCardFrameContentModel> cardFrames = new(
        70,
        "vanityItemsCardFrame",
        c => c.vanityCardFrameTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, VanityBadgeRankProto, VanityItemBadgeRankContentModel> badgeRanks = new(
        71,
        "vanityItemsBadgeRank",
        c => c.vanityBadgeRankTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<
        string,
        VanityStatTypePhraselProto,
        VanityItemStatTypePhraselContentModel
    > vanityStatNames = new(
        72,
        "vanityItemsStatTypePhrasel",
        c => c.vanityStatTypePhraselTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, VanityStatProto, VanityStatContentModel> vanityStats = new(
        73,
        "vanityStatItems",
        c => c.vanityStats,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<int, VanityFreeItemProto, VanityItemDefaultVanityContentModel> vanityDefaults = new(
        74,
        "vanityItemsDefaultItems",
        c => c.vanityFreeItems,
        r => (int)r.id,
        r => new(r)
    );

    static readonly ContentTable<string, VanityBoatSkinProto, VanityItemBoatSkinContentModel> boatSkins = new(
        203,
        "vanityItemsBoatSkin",
        c => c.vanityBoatSkinTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, VanityBoatStickerProto, VanityItemBoatStickerContentModel> boatStickers = new(
        204,
        "vanityItemsBoatSticker",
        c => c.vanityBoatStickerTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, VanityBoatMonsterTrophyProto, VanityItemMonsterTrophyContentModel> trophies =
        new(211, "vanityBoatMonsterTrophies", c => c.vanityBoatMonsterTrophyTable, r => r.id, r => new(r));

    public static IReadOnlyCollection<VanityItemTypeDescriptionContentModel> AllVanityItemsDescriptions =>
        vanityTypes.All;

    /// <summary>In the order of the design data.</summary>
    public static IReadOnlyCollection<VanityItemContentModel> GetVanityItems(VanityItemType type) =>
        type switch
        {
            VanityItemType.Avatar => avatars.All,
            VanityItemType.AvatarFrame => avatarFrames.All,
            VanityItemType.Emote => emotes.All,
            VanityItemType.GearSkin => gearSkins.All,
            VanityItemType.CardBackground => cardGrounds.All,
            VanityItemType.CardFrame => cardFrames.All,
            VanityItemType.Badge => badgeRanks.All,
            VanityItemType.BoatSkin => boatSkins.All,
            VanityItemType.BoatSticker => boatStickers.All,
            VanityItemType.BoatMonsterTrophy => trophies.All,
            _ => throw new ArgumentException($"Unknown vanity item type: {type}"),
        };

    /// <summary>None for an id that this kind does not have.</summary>
    public static VanityItemContentModel? GetVanityItem(VanityItemType type, string? id) =>
        type switch
        {
            VanityItemType.Avatar => avatars.Get(id, canBeNull: true),
            VanityItemType.AvatarFrame => avatarFrames.Get(id, canBeNull: true),
            VanityItemType.Emote => emotes.Get(id, canBeNull: true),
            VanityItemType.GearSkin => gearSkins.Get(id, canBeNull: true),
            VanityItemType.CardBackground => cardGrounds.Get(id, canBeNull: true),
            VanityItemType.CardFrame => cardFrames.Get(id, canBeNull: true),
            VanityItemType.Badge => badgeRanks.Get(id, canBeNull: true),
            VanityItemType.BoatSkin => boatSkins.Get(id, canBeNull: true),
            VanityItemType.BoatSticker => boatStickers.Get(id, canBeNull: true),
            VanityItemType.BoatMonsterTrophy => trophies.Get(id, canBeNull: true),
            _ => throw new ArgumentException($"Unknown vanity item type: {type}"),
        };

    /// <summary>What everybody has of this kind, if there is such a thing.</summary>
    public static string? GetDefaultVanityItemId(VanityItemType type) =>
        vanityDefaults.Get((int)type, canBeNull: true)?.DefaultVanityId;

    public static VanityItemAvatarContentModel? GetVanityItemAvatar(string? id) => avatars.Get(id, canBeNull: true);

    /// <summary>The face of whoever has no other; none where the design has no faces.</summary>
    public static VanityItemAvatarContentModel? DefaultAvatar =>
        GetVanityItemAvatar(GetDefaultVanityItemId(VanityItemType.Avatar));

    public static VanityItemAvatarFrameContentModel? GetVanityItemAvatarFrame(string? id) =>
        avatarFrames.Get(id, canBeNull: true);

    /// <summary>The default one for an unknown id: every card has a background. An empty one where the design has none.</summary>
    public static VanityItemCardBackgroundContentModel GetVanityItemCardBackground(string? id) =>
        cardGrounds.Get(id, canBeNull: true)
        ?? cardGrounds.Get(GetDefaultVanityItemId(VanityItemType.CardBackground), canBeNull: true)
        ?? cardGrounds.All.FirstOrDefault()
        ?? new(entry: null, isAnimated: false);

    public static VanityItemCardFrameContentModel? GetVanityItemCardFrame(string? id) =>
        cardFrames.Get(id, canBeNull: true);

    public static VanityItemBadgeRankContentModel? GetVanityItemBadgeRank(string? id) =>
        badgeRanks.Get(id, canBeNull: true);

    public static VanityStatContentModel? GetVanityStat(VanityStatType type) =>
        vanityStats.Get(type.ToString(), canBeNull: true);

    public static string GetVanityItemStatTypePhraselId(VanityStatType type) =>
        vanityStatNames.Get(type.ToString()).PhraselId;
}
