using Tarnhook.Assets;
using Tarnhook.Features.Duels;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels
{
    /// <summary>A battle royale, as designed: its rounds, and what each place brings.</summary>
    public sealed class BattleRoyaleContentModel(BattleRoyaleProto proto)
    {
        public AssetBundleEntryModel MainscreenButtonIcon { get; } =
            AssetBundleEntryModel.Create(proto.mainscreenButtonIcon);

        /// <summary>None where it takes place wherever the player is.</summary>
        public FisheryContentModel? Fishery =>
            string.IsNullOrEmpty(proto.fishery) ? null : Content.LiveContent.GetFishery(proto.fishery);
        public IReadOnlyList<BattleRoyaleRoundContentModel> Rounds { get; } =
        [
            .. proto.rounds.Select(
                (round, i) => new BattleRoyaleRoundContentModel(i, round.alivePlayers, round.duration)
            ),
        ];
        public IReadOnlyList<BattleRoyalePlaceRewardsContentModel> RewardsForPlaces { get; } =
        [.. proto.rewards.Select(each => new BattleRoyalePlaceRewardsContentModel(each))];

        /// <summary>Those who are left after so many rounds; 0 for the full room.</summary>
        public int GetPlayersInRound(int roundNumber) =>
            roundNumber < Rounds.Count ? Rounds[roundNumber].AlivePlayers : 1;
    }

    /// <param name="Number">From 0 on.</param>
    /// <param name="Duration">In seconds.</param>
    public sealed record BattleRoyaleRoundContentModel(int Number, int AlivePlayers, float Duration);

    /// <summary>What a place brings.</summary>
    public sealed class BattleRoyalePlaceRewardsContentModel(BattleRoyaleRewardProto proto)
    {
        public int Place => proto.place;
        public IReadOnlyList<BattleRoyaleRewardContentModel> Rewards { get; } =
        [
            .. proto.packElements.Select(each => new BattleRoyaleRewardContentModel(each.id ?? "", each, -1)),
            .. proto.packElementsWithLimits.Select(each => new BattleRoyaleRewardContentModel(
                each.rewardId ?? "",
                each.packElement!,
                each.limit
            )),
        ];
    }

    /// <param name="Limit">It comes only so often; without one always.</param>
    public sealed record BattleRoyaleRewardContentModel(string RewardId, PackElementProto PackElement, int Limit)
    {
        public bool HasLimit => Limit > 0;
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly LazyContentTable<string, BattleRoyaleProto, BattleRoyaleContentModel> battleRoyales = new(
            79,
            "battleRoyales",
            c => c.BattleRoyaleTable,
            r => r.id!,
            r => new(r)
        );

        public static BattleRoyaleContentModel? GetBattleRoyale(string? id, bool canBeNull = false) =>
            battleRoyales.Get(id, canBeNull);
    }
}
