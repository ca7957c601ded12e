/*
 * Holds what a player's card shows, and keeps it up to date from server data or from his own
 * choices. Avatar, frame and background are kept as ids, and the background and card frame are
 * looked up in the content when read. Badges and statistics are resolved during an update instead,
 * and cut to three. Each update runs between Lock and Unlock, which have to stay paired.
 */
using Tarnhook.Content;
using Tarnhook.Features.Badges;
using Tarnhook.Features.Boats;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Vanity;

/// <summary>The public face of a player: who he is, what he wears, what he is proud of.</summary>
public class PlayerCardModel : UpdatableModel
{
    /// <summary>
    /// Limits the badges, the statistics and, through these, the progressive badges.
    /// </summary>
    public const int CARD_BADGES_COUNT = 3;

    string avatarId = "";
    string avatarFrameId = "";
    string cardBackgroundId = "";
    string cardFrameId = "";

    /// <summary>An empty card.</summary>
    public PlayerCardModel() { }

    public PlayerCardModel(CardPlayerInfo info)
    {
        Profile = new();
        // The profile belongs to this card, so a change in it is passed on as a change of the
        // card.
        Profile.Register(NotifyChanged);
        // Must come before Update, which passes boat data only to a BoatModel that already exists.
        AddBoatIfExists(info.boatInfo);
        Update(info);
    }

    /// <summary>Around a profile that lives elsewhere; its changes are not this card's.</summary>
    public PlayerCardModel(PlayerProfileModel profile) => Profile = profile;

    /// <summary>
    /// Null on an empty card, which is why the updates reach it with a null check.
    /// </summary>
    public PlayerProfileModel? Profile { get; }

    /// <summary>None for who has no boat yet.</summary>
    public BoatModel? BoatModel { get; set; }
    public virtual VanityItemCardBackgroundContentModel CardBackground =>
        LiveContent.GetVanityItemCardBackground(cardBackgroundId);
    public VanityItemCardFrameContentModel? CardFrame => LiveContent.GetVanityItemCardFrame(cardFrameId);
    public string AvatarId => avatarId;
    public string AvatarFrameId => avatarFrameId;

    /// <summary>Badges that were won once, at most three.</summary>
    public List<VanityItemBadgeRankContentModel> VanityItemBadges { get; private set; } = [];

    /// <summary>The statistics that he shows, at most three.</summary>
    public List<VanityItemStatModel> OrderedRecordStats { get; private set; } = [];

    /// <summary>Their badges.</summary>
    public List<ProfileCardProgressiveBadgeElementModel> OrderedProgressiveBadges { get; private set; } = [];

    /// <summary>
    /// Without a boat for the fishery, BoatModel keeps its value; otherwise it is replaced by a new
    /// model that Update still has to fill.
    /// </summary>
    public void AddBoatIfExists(BoatGeneralInfo? boatInfo)
    {
        if (LiveContent.TryGetBoatForFishery(boatInfo?.fisheryId, out var boat))
            BoatModel = new(boat);
    }

    /// <summary>
    /// Each part is optional: one that is null leaves its values as they were. The looks are
    /// updated under a second, nested Lock.
    /// </summary>
    public void Update(CardPlayerInfo info)
    {
        Lock();
        if (info.generalInfo is { } general)
            Profile?.Update(general);
        if (info.boatInfo is { } boat)
            BoatModel?.Update(boat);
        if (info.vanityItemsPublicInfo is { } looks)
            Update(looks);
        Unlock();
    }

    public void Update(VanityItemsPublicInfo info)
    {
        Lock();
        UpdateValue(ref avatarId, info.avatarId ?? "");
        UpdateValue(ref avatarFrameId, info.avatarFrameId ?? "");
        UpdateValue(ref cardBackgroundId, info.cardBackgroundId ?? "");
        UpdateValue(ref cardFrameId, info.cardFrameId ?? "");
        // Statistics of an unknown type are dropped before the cut to three, so they take no place
        // from known ones.
        TakeStatistics(
            info.stats.Select(stat =>
                    LiveContent.GetVanityStat(stat.type) is { } definition
                        ? new VanityItemStatModel(definition, stat)
                        : null
                )
                .OfType<VanityItemStatModel>()
        );
        // Here the cut comes before the lookup: if the second of four badges is unknown, two are
        // shown and the fourth does not move up.
        VanityItemBadges =
        [
            .. info
                .badges.OrderBy(badge => badge.order)
                .Take(CARD_BADGES_COUNT)
                .Select(badge => FindBadge(badge.id))
                .OfType<VanityItemBadgeRankContentModel>(),
        ];
        Unlock();
    }

    /// <summary>The player has chosen others.</summary>
    public void UpdateBadges(IEnumerable<VanityItemModel> badges)
    {
        Lock();
        // The order of the player's choice is kept; nothing is sorted here.
        VanityItemBadges =
        [
            .. badges
                .Take(CARD_BADGES_COUNT)
                .Select(badge => FindBadge(badge.Id))
                .OfType<VanityItemBadgeRankContentModel>(),
        ];
        Unlock();
    }

    /// <summary>The player has sorted his badges.</summary>
    public void UpdateCardProgressiveBadges(IEnumerable<ProfileWindowProgressiveBadgeElementModel> badges)
    {
        Lock();
        TakeStatistics(badges.Select(badge => badge.VanityItemStatModel));
        Unlock();
    }

    /// <summary>
    /// Rebuilds both lists from the same statistics, so that they belong together. The callers hold
    /// the Lock.
    /// </summary>
    void TakeStatistics(IEnumerable<VanityItemStatModel> statistics)
    {
        // Takes the first three as they come and sorts only those: with the orders 5, 1, 4, 2 the
        // result is 1, 4, 5.
        OrderedRecordStats = [.. statistics.Take(CARD_BADGES_COUNT).OrderBy(stat => stat.Order)];
        OrderedProgressiveBadges = [];
        foreach (var stat in OrderedRecordStats)
        {
            // The statistic stays in OrderedRecordStats without a badge, so the two lists can
            // differ in length and must not be matched by index.
            if (LiveContent.GetProgressiveBadge(stat.Type) is not { } badge)
            {
                Log.Error($"Null progressiveBadgeContentModel {stat.Id}", "ProgressiveBadges");
                continue;
            }
            // A level that the badge does not have is passed over without a log entry.
            if (badge.Levels.Find(level => level.Id == stat.ProgressiveBadgeLevelId) is { } level)
                OrderedProgressiveBadges.Add(
                    new(
                        new(level, stat, useLargeImages: true, Profile is { IsCurrentPlayer: true }, isCurrent: true),
                        badge.NameTranslationId,
                        badge.DescriptionTranslationId
                    )
                );
        }
    }

    /// <summary>
    /// Logs an unknown id and returns null, which the callers filter out with OfType.
    /// </summary>
    static VanityItemBadgeRankContentModel? FindBadge(string? id)
    {
        var badge = LiveContent.GetVanityItemBadgeRank(id);
        if (badge is null)
            Log.Error($"Badge '{id}' does not exist in Content!", "Vanities");
        return badge;
    }
}
