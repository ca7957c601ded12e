using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.TimedBoosters;
using Tarnhook.Protocol;
using Tarnhook.Rules.Progress;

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
        readonly SinglePriceContentModel updatedUnlockPrice = new(proto.unlockInstantCost ?? new());
        BoosterParamsPack? paramsPack;

        public BoosterParamsPack ParamsPack => paramsPack ??= new(proto.paramsPack ?? new());
        public bool SpecifiedForLeagues => ParamsPack.SpecifiedForLeagues;

        /// <summary>To open it before its time has begun.</summary>
        public SinglePriceContentModel BaseUnlockPrice { get; } = new(proto.unlockInstantCost ?? new());

        /// <summary>These packs are no mystery boxes.</summary>
        public AssetBundleEntryModel MysteryBoxBackground { get; } = AssetBundleEntryModel.Create();
        public string MysteryBoxDescriptionId => "";

        /// <summary>To open it now. It is always the same price, with another amount.</summary>
        public SinglePriceContentModel GetPrice(int unlockTime, int priceDropTime, int timeLeft)
        {
            updatedUnlockPrice.UpdatePrice(
                EarlyOpening.Price(BaseUnlockPrice.Price, unlockTime, priceDropTime, timeLeft)
            );
            return updatedUnlockPrice;
        }

        /// <summary>Seconds since the price has fallen last.</summary>
        public static float GetNextPriceUpdateTime(int unlockTime, int priceDropTime, int timeLeft) =>
            EarlyOpening.SinceStep(unlockTime, priceDropTime, timeLeft);

        public BoosterParamsContentModel? GetParams(string? leagueId, string? fisheryId, int level) =>
            ParamsPack.GetParams(leagueId, fisheryId, level);

        public BoosterParamsContentModel? GetParamsForLeague(string? leagueId) =>
            ParamsPack.GetParamsForLeague(leagueId);
    }
}

namespace Tarnhook.Features.TimedBoosters
{
    /// <summary>How packs that take their time are opened.</summary>
    public sealed class TimedBoosterSettingsContentModel(TimedBoosterSettingsProto proto)
    {
        /// <summary>Seconds after which it costs less to open one at once.</summary>
        public int PriceDropTime => proto.priceDropTime;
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

        static readonly ContentRecord<
            TimedBoosterSettingsProto,
            TimedBoosterSettingsContentModel
        > timedBoosterSettings = Record(
            194,
            "timedBoosterSettings",
            c => c.timedBoosterSettings,
            r => new TimedBoosterSettingsContentModel(r)
        );

        public static TimedBoosterSettingsContentModel TimedBoosterSettings => timedBoosterSettings.Value;

        public static IReadOnlyCollection<TimedBoosterContentModel> AllTimedBoosters => timedBoosters.All;

        /// <summary>None for an id that the design data does not have.</summary>
        public static TimedBoosterContentModel? GetTimedBooster(string? id) => timedBoosters.Get(id, canBeNull: true);
    }
}
