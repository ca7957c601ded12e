using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Clans
{
    /// <summary>What somebody's deed or purchase brings to his whole clan.</summary>
    public sealed class ClanWallRewardContentModel(ClanWallRewardProto proto)
    {
        public string Id => proto.id;
        public string TitleId => proto.titleId;
        public string LayoutId => proto.layoutId;
        public string RewardId => proto.rewardId;
        public ClanWallRewardProto.ClanWallRewardSourceProto Source => proto.source;
        public bool IsFromClanOffer => Source == ClanWallRewardProto.ClanWallRewardSourceProto.BUNDLE;
        public bool IsFromFisheryPowerReward =>
            Source == ClanWallRewardProto.ClanWallRewardSourceProto.FISHERY_POWER_REWARD;
        public bool IsFromFishingTrip => Source == ClanWallRewardProto.ClanWallRewardSourceProto.FISHING_TRIP;
        public bool IsFromMonsterContract => Source == ClanWallRewardProto.ClanWallRewardSourceProto.MONSTER_CONTRACT;
        public RewardContentModel? Reward => LiveContent.GetReward(RewardId);
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly LazyContentTable<string, ClanWallRewardProto, ClanWallRewardContentModel> clanWallRewards = new(
            127,
            "clanWallRewards",
            c => c.ClanWallRewardsTable,
            r => r.id,
            r => new(r)
        );

        /// <summary>None without an id, and none for one that this version does not know.</summary>
        public static ClanWallRewardContentModel? GetClanWallReward(string? id) =>
            clanWallRewards.Get(id, canBeNull: true);
    }
}
