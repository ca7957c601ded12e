using Tarnhook.Content;
using Tarnhook.Features.Badges;
using Tarnhook.Features.Vanity;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

// What is counted about a player, and the badges that have grown from it.
public partial class PlayerProfileModel
{
    public const int CARD_PROGRESSIVE_BADGES_COUNT = 3;

    readonly Dictionary<VanityStatType, VanityItemStatModel> vanityItemStatModels = [];
    readonly Dictionary<VanityStatType, ProfileWindowProgressiveBadgeElementModel> progressiveBadges = [];

    /// <summary>Those on his card.</summary>
    public List<ProfileWindowProgressiveBadgeElementModel> CardProgressiveBadgeElementModels { get; private set; } = [];
    public List<ProfileWindowProgressiveBadgeElementModel> OtherProgressiveBadgeElementModels { get; private set; } =
    [];

    public void UpdateVanityStats(IEnumerable<VanityStatInfo> stats)
    {
        foreach (var info in stats)
            if (vanityItemStatModels.TryGetValue(info.type, out var known))
                known.Update(info);
            else if (LiveContent.GetVanityStat(info.type) is { } definition)
                vanityItemStatModels[info.type] = new(definition, info);
        if (!IsCurrentPlayer)
            UpdateOtherProfileProgressiveBadges();
    }

    /// <summary>The server tells only the player himself how his badges stand.</summary>
    /// <returns>Those that are new.</returns>
    public IReadOnlyList<ProfileWindowProgressiveBadgeElementModel> UpdateMyProfileProgressiveBadges(
        IReadOnlyDictionary<string, ProgressiveBadgeModel> badges
    )
    {
        var settings = LiveContent.ProgressiveBadgesSettings;
        return AddBadges(
            type => badges.GetValueOrDefault(type.ToString()),
            settings.LevelProgressionOnProfileEnabled,
            settings.LevelIndicatorOnProfileEnabled
        );
    }

    void UpdateOtherProfileProgressiveBadges() =>
        AddBadges(
            type => LiveContent.GetProgressiveBadge(type) is { } badge ? new(badge, null) : null,
            showProgress: false,
            showLevel: true
        );

    List<ProfileWindowProgressiveBadgeElementModel> AddBadges(
        Func<VanityStatType, ProgressiveBadgeModel?> find,
        bool showProgress,
        bool showLevel
    )
    {
        List<ProfileWindowProgressiveBadgeElementModel> added = [];
        foreach (var (type, stat) in vanityItemStatModels)
            // One without levels has nothing to show.
            if (!progressiveBadges.ContainsKey(type) && find(type) is { LevelModels.Count: > 0 } badge)
                added.Add(progressiveBadges[type] = new(badge, stat, IsCurrentPlayer, showProgress, showLevel));
        if (added.Count > 0)
            SortAndGetUpdatedCardProgressiveBadges(null);
        return added;
    }

    /// <param name="order">None leaves each where it is.</param>
    /// <returns>Those that stand on the card now.</returns>
    public List<ProfileWindowProgressiveBadgeElementModel> SortAndGetUpdatedCardProgressiveBadges(
        IReadOnlyList<SelectedStatInfo>? order
    )
    {
        for (int place = 0; place < order?.Count; place++)
            vanityItemStatModels.GetValueOrDefault(order[place].type)?.UpdateOrder(place);
        List<ProfileWindowProgressiveBadgeElementModel> all =
        [
            .. progressiveBadges.Values.OrderBy(badge => badge.VanityItemStatModel.Order),
        ];
        RefreshOrder(all, [.. all.Skip(CARD_PROGRESSIVE_BADGES_COUNT)]);
        return CardProgressiveBadgeElementModels;
    }

    /// <summary>The player has sorted them himself.</summary>
    public void RefreshOrder(
        IEnumerable<ProfileWindowProgressiveBadgeElementModel> selected,
        IEnumerable<ProfileWindowProgressiveBadgeElementModel> other
    )
    {
        CardProgressiveBadgeElementModels = [.. selected.Take(CARD_PROGRESSIVE_BADGES_COUNT)];
        OtherProgressiveBadgeElementModels = [.. other];
    }

    public override void Dispose()
    {
        foreach (var badge in progressiveBadges.Values)
            badge.Dispose();
        progressiveBadges.Clear();
        base.Dispose();
    }
}
