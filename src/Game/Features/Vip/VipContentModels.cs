using Tarnhook.Content;
using Tarnhook.Features.Vip;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Vip
{
    /// <summary>Where the status of a guest of honour is shown.</summary>
    public enum VipStatusType
    {
        Profile = 1,
        TopBar = 2,
        Mainscreen = 3,
    }

    /// <summary>What a purchase pack is worth to a guest of honour.</summary>
    public sealed class VipPurchasePackContentModel(VipPurchasePackProto proto)
    {
        public int Points => proto.points;
    }

    /// <summary>What any purchase of this value is worth.</summary>
    public sealed class VipPricePointContentModel(VipPricePointProto proto)
    {
        public int Points => proto.points;
    }

    /// <summary>How far spending leads: what a tier gives at once, and what it gives from then on.</summary>
    /// <param name="number">From 1 on, the lowest first.</param>
    public sealed class VipTierContentModel(VipTierProto proto, int number)
        : TranslatableItemContentModel(proto.id!, proto.translationId!)
    {
        public int Number => number;
        public long MinPoints => proto.minPoints;
        public float PointsMultiplier => proto.pointsMultiplier;

        /// <summary>None for a tier that lasts for ever.</summary>
        public TimestampModel? Duration { get; } = proto.duration is { } duration ? new(duration) : null;
        public bool IsPermanent => Duration is null;
        public RewardContentModel? Reward => LiveContent.GetReward(proto.reward);
        public VipTierLifetimeRewardContentModel LifetimeRewards { get; } =
            proto.lifetimeRewards is { } rewards ? new(rewards) : VipTierLifetimeRewardContentModel.EMPTY;

        /// <summary>Text keys.</summary>
        public List<string> LifetimeRewardsTranslations { get; } = [.. proto.lifetimeRewardsTranslations];
    }

    /// <summary>The bonuses of a tier, as shares.</summary>
    public sealed class VipTierLifetimeRewardContentModel(VipTierLifetimeRewardsProto proto)
    {
        public static readonly VipTierLifetimeRewardContentModel EMPTY = new(new());

        public float BonusLures => proto.bonusLures;
        public float BonusBuffs => proto.bonusBuffs;
        public float BonusSC => proto.bonusSC;
        public float BonusHC => proto.bonusHC;

        /// <summary>How many fish may be hooked at once.</summary>
        public List<int> MultiFishingMultipliers { get; } =
        [
            .. (proto.multiFishingMultipliers ?? "")
                .Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                .Select(each =>
                    int.TryParse(each, System.Globalization.CultureInfo.InvariantCulture, out int times) ? times : 0
                )
                .Where(times => times > 0),
        ];
    }

    /// <summary>Where the status is shown, and from when on.</summary>
    public sealed class VipTierSettingsContentModel(VipTierSettingsProto? proto)
    {
        public bool VipStatusOnProfile => proto?.vipStatusOnProfile ?? false;
        public bool VipStatusOnTopBar => proto?.vipStatusOnTopBar ?? false;
        public bool VipStatusOnMainscreen => proto?.vipStatusOnMainscreen ?? false;
        public int MinPointsToShowVipStatus => proto?.minPointsToShowVipStatus ?? 0;
        public VipTierContentModel? MinTierToShowVipStatus => LiveContent.GetVipTier(proto?.minTierToShowVipStatus);

        public bool IsVipStatusEnabledByType(VipStatusType type) =>
            type switch
            {
                VipStatusType.Profile => VipStatusOnProfile,
                VipStatusType.TopBar => VipStatusOnTopBar,
                VipStatusType.Mainscreen => VipStatusOnMainscreen,
                _ => throw new ArgumentException($"Wrong type of panel: {type}", nameof(type)),
            };
    }
}

namespace Tarnhook.Content
{
    // Guests of honour.
    public static partial class LiveContent
    {
        static readonly ContentTable<string, (VipTierProto Row, int Number), VipTierContentModel> vipTiers = new(
            76,
            "vipTiers",
            c => [.. c.vipTierTable.OrderBy(tier => tier.minPoints).Select((tier, index) => (tier, index + 1))],
            r => r.Row.id!,
            r => new(r.Row, r.Number)
        );

        static readonly ContentTable<string, VipPricePointProto, VipPricePointContentModel> vipPricePoints = new(
            77,
            "vipPricePoints",
            c => c.vipPricePoints,
            r => r.storeValue!,
            r => new(r)
        );

        static readonly LazyContentTable<string, VipPurchasePackProto, VipPurchasePackContentModel> vipPurchasePacks =
            new(78, "vipPurchasePacks", c => c.VipPurchasePacks, r => r.id!, r => new(r));

        static readonly ContentRecord<VipTierSettingsProto, VipTierSettingsContentModel> vipTierSettings = new(
            94,
            "vipTierSettings",
            c => c.vipTierSettings,
            r => new(r)
        );

        /// <summary>The lowest first.</summary>
        public static IReadOnlyCollection<VipTierContentModel> AllVipTiers => vipTiers.All;

        public static VipTierSettingsContentModel VipTierSettings => vipTierSettings.Value;

        public static VipTierContentModel? GetVipTier(string? id) => vipTiers.Get(id, canBeNull: true);

        public static VipTierContentModel? GetVipTier(int number) =>
            vipTiers.All.FirstOrDefault(tier => tier.Number == number);

        public static VipPurchasePackContentModel? GetVipPurchasePack(string id) =>
            vipPurchasePacks.Get(id, canBeNull: true);

        public static VipPricePointContentModel? GetVipPricePoint(string storeValue) =>
            vipPricePoints.Get(storeValue, canBeNull: true);
    }
}
