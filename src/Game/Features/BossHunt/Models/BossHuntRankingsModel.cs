using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.BossHunt;

/// <summary>The rankings of a hunt.</summary>
public sealed class BossHuntRankingsModel(bool isRankingsFeatureEnabled)
{
    readonly List<BossHuntRankingsEntryCollection> collections = [];

    public bool IsRankingsFeatureEnabled { get; set; } = isRankingsFeatureEnabled;
    public IReadOnlyList<BossHuntRankingsEntryCollection> RankingsEntryCollections => collections;
    public bool CanOpenRankingsWindow => IsRankingsFeatureEnabled && collections.Count > 0;

    public static BossHuntRankingsModel MakeNoRankingsModel() => new(false);

    public void AddCollectionIfNew(BossHuntRankingsContentModel content)
    {
        if (!TryGetRankingsEntryCollection(content.Id, out _))
            collections.Add(new(content));
    }

    public bool TryGetRankingsEntryCollection(string id, out BossHuntRankingsEntryCollection? collection) =>
        (collection = collections.Find(each => each.Id == id)) is not null;

    public void Clear() => collections.Clear();
}

/// <summary>One ranking.</summary>
public sealed class BossHuntRankingsEntryCollection(BossHuntRankingsContentModel content) : IModel
{
    public string Id => content.Id;
    public string RankingsId => content.Id;
    public string TabId => content.TabId;
    public string DescriptionId => content.DescriptionId;
    public string DescriptionTooltipId => content.DescriptionTooltipId;

    /// <summary>All that can be won, from the first place on.</summary>
    public IReadOnlyList<ShortEventRankingRewardModel> Prizes
    {
        get
        {
            var prizes = new List<ShortEventRankingRewardModel>();
            int place = 1;
            foreach (var each in content.Rewards)
                if (each is { RangeMax: { } last, Reward: { } reward })
                {
                    prizes.Add(new(place, last, reward));
                    place = last + 1;
                }
            return prizes;
        }
    }

    /// <summary>False for a place that wins nothing.</summary>
    public bool TryGetRewardContentForPlacement(int place, out RewardContentModel? reward)
    {
        var prize = content.Rewards.FirstOrDefault(each => each.RangeMax >= place);
        reward = prize?.Reward;
        return prize is not null;
    }
}

/// <summary>Somebody in a ranking.</summary>
/// <param name="reward">What his place wins, if anything.</param>
public sealed class BossHuntRankingsEntry(EventRankingEntry entry, RewardContentModel? reward)
{
    public int Ranking => entry.place;
    public int Points => entry.points;
    public PlayerProfileModel ProfileModel { get; } = new(entry.playerInfo);
    public RewardContentModel? RewardContent => reward;
}

/// <summary>What the page of a ranking shows.</summary>
public sealed class BossHuntRankingsEntriesPanelModel(
    BossHuntRankingsEntryCollection collection,
    IReadOnlyList<BossHuntRankingsEntry> entries,
    BossHuntRankingsEntry? localPlayerEntry,
    TimeModel? endTime
) : IModel
{
    public string DescriptionId { get; set; } = collection.DescriptionId;
    public string DescriptionTooltipId { get; set; } = collection.DescriptionTooltipId;
    public IReadOnlyList<BossHuntRankingsEntry> Entries => entries;
    public BossHuntRankingsEntry? LocalPlayerEntry => localPlayerEntry;
    public bool HasEntryForLocalPlayer => LocalPlayerEntry is not null;
    public TimeModel? EndTime => endTime;
}
