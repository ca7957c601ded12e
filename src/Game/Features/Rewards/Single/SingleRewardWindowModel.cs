using Tarnhook.Assets;

namespace Tarnhook.Features.Rewards;

/// <summary>One entry of a list of rewards, with its title.</summary>
/// <param name="Rank">The place in a ranking; 0 or less for none.</param>
public sealed record SingleRewardWindowRewardModel(
    List<ClaimableRewardModel> Rewards,
    string Title,
    string? SubTitle,
    AssetBundleEntryModel? Icon,
    int Rank,
    bool IsClanRank
)
{
    /// <summary>Said below the title; entries that differ only in this still become one.</summary>
    public string? Ending { get; init; }

    public void MarkRewardsAsSubscriptionRewards()
    {
        foreach (var item in Rewards.SelectMany(reward => reward.Summary.Items))
            item.IsSubscriptionItem = true;
    }
}

/// <summary>The entries that one thing has brought.</summary>
public sealed class SingleRewardWindowRewardGroupModel(
    IEnumerable<SingleRewardWindowRewardModel> rewards,
    string source
)
{
    public List<SingleRewardWindowRewardModel> Rewards { get; set; } = [.. rewards];
    public string Source => source;

    public bool Has(long? reward) => Rewards.Exists(entry => entry.Rewards.Exists(each => each.Id == reward));

    /// <summary>Entries with the same titles become one, which keeps the look of the first.</summary>
    public void Group()
    {
        var kept = new OrderedDictionary<(string, string), SingleRewardWindowRewardModel>();
        foreach (var entry in Rewards)
            if (!kept.TryAdd((entry.Title, entry.SubTitle ?? ""), entry))
                kept[(entry.Title, entry.SubTitle ?? "")].Rewards.AddRange(entry.Rewards);
        Rewards = [.. kept.Values];
    }

    public void MarkRewardsAsSubscriptionRewards() =>
        Rewards.ForEach(entry => entry.MarkRewardsAsSubscriptionRewards());
}

/// <summary>All rewards that wait, listed in one window.</summary>
public sealed class SingleRewardWindowModel(
    IEnumerable<SingleRewardWindowRewardGroupModel> rewardGroups,
    Action? onStateClosed
) : IModel
{
    public List<SingleRewardWindowRewardGroupModel> RewardGroups { get; } = [.. rewardGroups];

    /// <summary>The greatest first: not all are seen at once.</summary>
    public IReadOnlyList<SingleRewardWindowRewardModel> AllRewards =>
        field ??= [
            .. RewardGroups
                .SelectMany(group => group.Rewards)
                .OrderByDescending(entry =>
                    entry
                        .Rewards.SelectMany(reward => reward.Summary.Items)
                        .Worth(Game.Instance.PlayerManager.Player.Profile.Level)
                ),
        ];
    public IReadOnlyList<ClaimableRewardModel> AllRewardsFlat =>
        field ??= [.. AllRewards.SelectMany(entry => entry.Rewards)];
    public Action? InvokeOnStateClosed => onStateClosed;

    /// <summary>For whoever comes back: what has become of his things.</summary>
    public Homecoming.Homecoming? Welcome { get; init; }
}
