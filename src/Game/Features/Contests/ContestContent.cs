using Tarnhook.Protocol;

namespace Tarnhook.Content;

// What the best of contests win.
public static partial class LiveContent
{
    static readonly LazyContentTable<
        string,
        ChampionshipRewardsProto,
        ChampionshipRewardsContentModel
    > championshipRewards = new(19, "championshipRewards", c => c.ChampionshipRewardsTable, r => r.id, r => new(r));

    static readonly LazyContentTable<string, ChallengeRewardsProto, ChallengeRewardsContentModel> challengeRewards =
        new(17, "challengeRewards", c => c.ChallengeRewardsTable, r => r.id, r => new(r));

    public static ChampionshipRewardsContentModel? GetChampionshipRewards(string? id) =>
        championshipRewards.Get(id, canBeNull: true);

    public static ChallengeRewardsContentModel? GetChallengeRewards(string? id) =>
        challengeRewards.Get(id, canBeNull: true);
}

/// <summary>What the places of a championship win.</summary>
public sealed class ChampionshipRewardsContentModel(ChampionshipRewardsProto proto)
{
    public IReadOnlyList<RankingRewardContentModel> Rewards { get; } =
    [.. proto.rewards.Select(row => new RankingRewardContentModel(row.rewardId, row.minPlace, row.maxPlace))];
}

/// <summary>What the places of a challenge win.</summary>
public sealed class ChallengeRewardsContentModel(ChallengeRewardsProto proto)
{
    readonly List<RankingRewardContentModel> rewards =
    [
        .. proto.rewards.Select(row => new RankingRewardContentModel(row.rewardId, row.minPlace, row.maxPlace)),
    ];

    public IReadOnlyList<RankingRewardContentModel> GetRewards() => rewards;

    public RankingRewardContentModel? GetRewardForPlace(int place) =>
        rewards.Find(row => place >= row.MinPlace && place <= row.MaxPlace);

    public int GetLastRewardablePlace() => rewards.Count == 0 ? 0 : rewards[^1].MaxPlace;
}
