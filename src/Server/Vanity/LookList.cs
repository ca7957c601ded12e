using Tarnhook.Protocol;

namespace Tarnhook.Server.Vanity;

/// <summary>The looks of the design, whatever their kind.</summary>
static class LookList
{
    public static IEnumerable<string> Of(GameModelProto design, VanityItemType kind) =>
        kind switch
        {
            VanityItemType.AVATAR => design.vanityAvatarTable.Select(each => each.id),
            VanityItemType.AVATAR_FRAME => design.vanityAvatarFrameTable.Select(each => each.id),
            VanityItemType.EMOTE => design.vanityEmoteTable.Select(each => each.id),
            VanityItemType.GEAR_SKIN => design.vanityGearSkinTable.Select(each => each.id),
            VanityItemType.CARD_BACKGROUND => design.vanityCardBackgroundTable.Select(each => each.id),
            VanityItemType.CARD_FRAME => design.vanityCardFrameTable.Select(each => each.id),
            VanityItemType.BADGE => design.vanityBadgeRankTable.Select(each => each.id),
            VanityItemType.BOAT_SKIN => design.vanityBoatSkinTable.Select(each => each.id),
            VanityItemType.BOAT_STICKER => design.vanityBoatStickerTable.Select(each => each.id),
            VanityItemType.BOAT_MONSTER_TROPHY => design.vanityBoatMonsterTrophyTable.Select(each => each.id),
            _ => [],
        };

    /// <summary>Everybody has these.</summary>
    public static IReadOnlyList<string> Free(GameModelProto design, VanityItemType kind) =>
        Record(design, kind)?.items ?? [];

    public static string Standard(GameModelProto design, VanityItemType kind) =>
        Record(design, kind)?.defaultItem ?? "";

    static VanityFreeItemProto? Record(GameModelProto design, VanityItemType kind) =>
        design.vanityFreeItems.Find(each => each.id.ToString() == kind.ToString());
}
