using System.Collections;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Rewards;

/// <summary>Something that a fish can bring besides its price.</summary>
/// <param name="amountLeft">So many may still be given; only counts for a limited one.</param>
public sealed class FishRewardModel(FishRewardContentModel content, int amountLeft)
{
    public string Id => content.Id;
    public PackAmountElementContentModel PackElement => content.PackElement;
    public int? Limit { get; } = content.Limit >= 1 ? content.Limit : null;
    public int? AmountLeft { get; internal set; } = content.Limit >= 1 ? amountLeft : null;

    /// <summary>For the player: with the last one a server names it no more.</summary>
    public int Left => Math.Max(0, AmountLeft ?? 0);
    public string TooltipPhrasel => content.TooltipPhrasel;

    /// <summary>How many this catch has brought.</summary>
    public int CountGiven { get; private set; }

    public void AddGiven(int count) => CountGiven += count;
}

/// <summary>What a catch has brought, and what such a fish can still bring.</summary>
public sealed class FishRewardsModel : IEnumerable<FishRewardModel>
{
    readonly OrderedDictionary<string, FishRewardModel> rewards;

    public FishRewardsModel(IEnumerable<AvailableFishReward> availableRewards, IEnumerable<string> givenRewards)
    {
        rewards = [];
        // One that the design does not know must not cost the player his catch.
        foreach (var available in availableRewards)
            if (
                Find(available.fishRewardId, available.amountAvailable) is { } known
                && known.AmountLeft > available.amountAvailable
            )
                known.AmountLeft = available.amountAvailable;
        foreach (var id in givenRewards)
            Find(id, -1)?.AddGiven(1);
    }

    public FishRewardsModel(FishRewardsModel other)
        : this(other.rewards) { }

    public FishRewardsModel(IEnumerable<KeyValuePair<string, FishRewardModel>> rewards) => this.rewards = new(rewards);

    public bool IsEmpty => rewards.Count == 0;

    public FishRewardModel? this[string id] => rewards.GetValueOrDefault(id);

    /// <summary>None for one that the design does not know: the catch is shown without it.</summary>
    FishRewardModel? Find(string? id, int amountLeft)
    {
        if (id is null)
            return null;
        if (rewards.TryGetValue(id, out var known) || LiveContent.GetFishReward(id) is not { } content)
            return known;
        rewards.Add(id, known = new(content, amountLeft));
        return known;
    }

    public FishRewardsModel Filter(Func<FishRewardModel, bool> predicate)
    {
        var found = new FishRewardsModel([], []);
        foreach (var (id, reward) in rewards)
            if (predicate(reward))
                found.rewards.Add(id, reward);
        return found;
    }

    public IEnumerator<FishRewardModel> GetEnumerator() => rewards.Values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
