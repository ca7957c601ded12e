using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.TimedBoosters;
using Tarnhook.Protocol;

namespace Tarnhook.Features.TimedBoosters
{
    /// <summary>A pack that opens after some hours, or at once for a price.</summary>
    public sealed class TimedBoosterContentModel(TimedBoosterProto proto)
        : ModelItemContentModel(
            proto.id,
            proto.translationId,
            proto.smallIconAssetBundleEntry,
            proto.smallIconAssetBundleEntry,
            proto.modelAssetBundleEntry
        ),
            AbstractBoosterContentModel
    {
        BoosterParamsPack? paramsPack;

        public BoosterParamsPack ParamsPack => paramsPack ??= new(proto.paramsPack ?? new());
        public bool SpecifiedForLeagues => ParamsPack.SpecifiedForLeagues;

        /// <summary>To open it before its time has begun.</summary>
        public SinglePriceContentModel BaseUnlockPrice { get; } = new(proto.unlockInstantCost ?? new());

        /// <summary>These packs are no mystery boxes.</summary>
        public AssetBundleEntryModel MysteryBoxBackground { get; } = AssetBundleEntryModel.Create();
        public string MysteryBoxDescriptionId => "";

        public BoosterParamsContentModel? GetParams(string? leagueId, string? fisheryId, int level) =>
            ParamsPack.GetParams(leagueId, fisheryId, level);

        public BoosterParamsContentModel? GetParamsForLeague(string? leagueId) =>
            ParamsPack.GetParamsForLeague(leagueId);
    }
}

namespace Tarnhook.Content
{
    /// <summary>A pack that takes time, as rewards show it.</summary>
    public sealed class TimedBoosterPackElementContentModel(TimedBoosterContentModel booster)
        : PackElementContentModel(booster)
    {
        public override PackElementType Type => PackElementType.TIMED_BOOSTER;
        public TimedBoosterContentModel Booster => booster;
    }

    public static partial class LiveContent
    {
        static readonly ContentTable<string, TimedBoosterProto, TimedBoosterContentModel> timedBoosters = new(
            34,
            "timedBoosters",
            c => c.timedBoosterTable,
            r => r.id,
            r => new(r)
        );

        static readonly RewardKind timedBoosterElements = new(
            PackElementType.TIMED_BOOSTER,
            id => GetTimedBooster(id) is { } booster ? new TimedBoosterPackElementContentModel(booster) : null
        )
        {
            Title = "rewardKind.timedPack",
            Icon = "rewards/timed-pack",
            Read = static (part, from) =>
                from.Items(
                    part.timedBoosters,
                    PackElementType.TIMED_BOOSTER,
                    (id, amount, element) =>
                        GetTimedBooster(id) is { } booster
                            ? new ClaimableRewardTimedBoosterContentModel(booster, amount, element)
                            : null
                ),
        };

        /// <summary>None for an id that the design data does not have.</summary>
        public static TimedBoosterContentModel? GetTimedBooster(string? id) => timedBoosters.Get(id, canBeNull: true);
    }
}
