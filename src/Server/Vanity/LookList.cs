/*
 * Reads the looks out of the design, which keeps a table for each kind. Dated brings those tables
 * into one shape, and both Of and IsInSeason build on it. Free and Standard come from another
 * table, through Record. IsInSeason takes a look without dates as in season, and a missing end as
 * open; it throws for an id that the design does not have, so ask it only about ids from Of.
 */
using Tarnhook.Protocol;
using Tarnhook.Rules.Time;

namespace Tarnhook.Server.Vanity;

/// <summary>The looks of the design, whatever their kind.</summary>
static class LookList
{
    public static IEnumerable<string> Of(GameModelProto design, VanityItemType kind) =>
        Dated(design, kind).Select(each => each.Id);

    /// <summary>Whether it can be won now.</summary>
    public static bool IsInSeason(GameModelProto design, VanityItemType kind, string id, DateTimeOffset now) =>
        Dated(design, kind).First(each => each.Id == id).When is not { } when
        || when.min.SecondsFrom(now) == 0 && (when.max.Moment is null || when.max.SecondsFrom(now) > 0);

    /// <summary>
    /// A new kind needs a line here: without one it has no looks, and Looks.Add ignores its ids.
    /// </summary>
    static IEnumerable<(string Id, VisibilityDateProto? When)> Dated(GameModelProto design, VanityItemType kind) =>
        kind switch
        {
            VanityItemType.AVATAR => design.vanityAvatarTable.Select(each => (each.id, each.visibilityDate)),
            VanityItemType.AVATAR_FRAME => design.vanityAvatarFrameTable.Select(each => (each.id, each.visibilityDate)),
            VanityItemType.EMOTE => design.vanityEmoteTable.Select(each => (each.id, each.visibilityDate)),
            VanityItemType.GEAR_SKIN => design.vanityGearSkinTable.Select(each => (each.id, each.visibilityDate)),
            VanityItemType.CARD_BACKGROUND => design.vanityCardBackgroundTable.Select(each =>
                (each.id, each.visibilityDate)
            ),
            VanityItemType.CARD_FRAME => design.vanityCardFrameTable.Select(each => (each.id, each.visibilityDate)),
            VanityItemType.BADGE => design.vanityBadgeRankTable.Select(each => (each.id, each.visibilityDate)),
            VanityItemType.BOAT_SKIN => design.vanityBoatSkinTable.Select(each => (each.id, each.visibilityDate)),
            VanityItemType.BOAT_STICKER => design.vanityBoatStickerTable.Select(each => (each.id, each.visibilityDate)),
            VanityItemType.BOAT_MONSTER_TROPHY => design.vanityBoatMonsterTrophyTable.Select(each =>
                (each.id, each.visibilityDate)
            ),
            _ => [],
        };

    /// <summary>Everybody has these.</summary>
    public static IReadOnlyList<string> Free(GameModelProto design, VanityItemType kind) =>
        Record(design, kind)?.items ?? [];

    public static string Standard(GameModelProto design, VanityItemType kind) =>
        Record(design, kind)?.defaultItem ?? "";

    /// <summary>
    /// The two enums are matched by their printed names, so both must spell a kind alike. Without a
    /// record Free is empty and Standard is an empty string.
    /// </summary>
    static VanityFreeItemProto? Record(GameModelProto design, VanityItemType kind) =>
        design.vanityFreeItems.Find(each => each.id.ToString() == kind.ToString());
}
