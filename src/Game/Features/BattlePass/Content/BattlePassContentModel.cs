using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.BattlePass;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Rewards;
using Tarnhook.Framework.Root;
using Tarnhook.Protocol;
using Tarnhook.Rules.Passes;

namespace Tarnhook.Features.BattlePass
{
    /// <summary>
    /// A pass: steps with rewards, one row for everybody and one for owners of the gold pass. One that counts stars is a
    /// fishing pass.
    /// </summary>
    public sealed class BattlePassContentModel(BattlePassProto proto)
    {
        public string BattlePassId { get; } = proto.id ?? "";
        public string TitlePhraselId { get; } = proto.titlePhrasel ?? "";
        public string? GoldPassTitlePhrasel { get; } = proto.goldPassTitlePhrasel;
        public string? GoldPassAdditionalTitlePhrasel { get; } = proto.goldPassAdditionalTitlePhrasel;
        public string GoldPassDescriptionPhrasel { get; } = proto.goldPassDescriptionPhrasel ?? "";
        public string FishingPassDescriptionPhrasel { get; } = proto.fishingPassDescriptionPhrasel ?? "";
        public string FishingPassInfoDescriptionPhrasel { get; } = proto.fishingPassInfoDescriptionPhrasel ?? "";
        public string FishingPassInfoFirstMessagePhrasel { get; } = proto.fishingPassInfoFirstMessagePhrasel ?? "";
        public string FishingPassInfoSecondMessagePhrasel { get; } = proto.fishingPassInfoSecondMessagePhrasel ?? "";
        public string FishingPassInfoThirdMessagePhrasel { get; } = proto.fishingPassInfoThirdMessagePhrasel ?? "";

        public AssetBundleEntryModel Background { get; } = AssetBundleEntryModel.Create(proto.backgroundImage);
        public AssetBundleEntryModel MainscreenIcon { get; } = AssetBundleEntryModel.Create(proto.mainscreenIcon);
        public AssetBundleEntryModel GoldPassIcon { get; } = AssetBundleEntryModel.Create(proto.goldPassIcon);
        public AssetBundleEntryModel EnergyIcon { get; } = AssetBundleEntryModel.Create(proto.energyIcon);
        public AssetBundleEntryModel DropdownIcon { get; } = AssetBundleEntryModel.Create(proto.dropdownIcon);
        public AssetBundleEntryModel FishingPassGoldPassFrame { get; } =
            AssetBundleEntryModel.Create(proto.fishingPassGoldPassFrame);
        public AssetBundleEntryModel FishingPassGoldPassImage { get; } =
            AssetBundleEntryModel.Create(proto.fishingPassGoldPassImage);
        public AssetBundleEntryModel? FishingPassFeaturedThresholdImage { get; } =
            proto.fishingPassFeaturedThresholdImage is { } image ? AssetBundleEntryModel.Create(image) : null;
        public bool FeaturedThresholdImageIsAnimated => proto.fishingPassFeaturedThresholdImageIsAnimated;

        public IReadOnlyList<BattlePassThresholdContentModel> FreeThresholds { get; } =
        [.. proto.freeThresholds.Select(each => new BattlePassThresholdContentModel(each, isPremium: false))];
        public IReadOnlyList<BattlePassThresholdContentModel> PremiumThresholds { get; } =
        [.. proto.premiumThresholds.Select(each => new BattlePassThresholdContentModel(each, isPremium: true))];

        /// <summary>Comes again and again behind the last step.</summary>
        public BattlePassThresholdContentModel? BonusReward { get; } =
            proto.bonusReward is { } bonus ? new(bonus, isPremium: false) : null;

        /// <summary>Set where the gold pass is sold in a store.</summary>
        public InAppPriceModel? GoldPassInAppPriceModel { get; } = proto.goldPassPrice is { } price ? new(price) : null;
        public IReadOnlyList<PriceContentModel>? GoldPassInGamePrices { get; } =
            proto.goldPassInGamePrice?.prices.ConvertAll(price => new PriceContentModel(price));
        public IReadOnlyList<PriceContentModel>? EnergyToBuyInGamePrices { get; } =
            proto.energyToBuyInGamePrice?.prices.ConvertAll(price => new PriceContentModel(price));
        public int EnergyAmountToBuy => proto.energyToBuyInGamePrice?.count ?? 0;

        public BattlePassMissionsContentModel DailyMissions { get; } = new(proto.dailyMissions);
        public BattlePassMissionsContentModel SeasonMissions { get; } = new(proto.seasonMissions);
        public BattlePassMissionsContentModel TimedMissions { get; } = new(proto.timedMissions);
        public BattlePassPremiumBoughtWindowContentModel BattlePassPremiumBoughtWindow { get; } =
            new(proto.premiumBoughtWindow, proto.id ?? "");
        public bool IsFishingPass => proto.progression is not null;
        public bool HasCapacity => proto.progression is { capacitySpecified: true };
        public string? FeaturedThresholdId => proto.featuredThresholdId;

        /// <summary>How much more the gold pass is worth than it costs.</summary>
        public OfferValueMultiplier GoldPassValuePercent { get; } = new(0, proto.goldPassValuePercent);

        /// <summary>The highest comes first.</summary>
        public int Priority => proto.priority;

        /// <summary>All that the gold pass brings, as one reward.</summary>
        public RewardContentModel CombinedPremiumRewards =>
            RewardContentModel.Combine(PremiumThresholds.Select(each => each.Reward.Present));
    }

    /// <summary>A reward along a pass, for so much energy in all.</summary>
    public sealed class BattlePassThresholdContentModel(BattlePassThresholdProto proto, bool isPremium)
    {
        RewardContentModel? reward;

        public string Id { get; } = proto.id ?? "";
        public int RequiredPoints => proto.pointsRequired;
        public bool IsPremium => isPremium;
        public AssetBundleEntryModel IslandModel3D { get; } = AssetBundleEntryModel.Create(proto.icon);
        public RewardContentModel Reward => reward ??= new(proto.rewards, proto.rewardPriority);
    }

    /// <summary>Places that the server fills with missions.</summary>
    public sealed class BattlePassMissionsContentModel(BattlePassMissionsProto? proto)
    {
        public IReadOnlyList<BattlePassMissionSlotContentModel> MissionsSlots { get; } =
            proto?.slots.ConvertAll(slot => new BattlePassMissionSlotContentModel(slot)) ?? [];
    }

    /// <summary>Who can do a mission.</summary>
    public enum BattlePassMissionSlotType
    {
        FREE = 0,

        /// <summary>Owners of the gold pass.</summary>
        PREMIUM = 1,
    }

    /// <inheritdoc cref="BattlePassMissionsContentModel"/>
    public sealed class BattlePassMissionSlotContentModel(BattlePassMissionSlotProto proto)
    {
        public string Id { get; } = proto.id ?? "";
        public int Energy => proto.energy;
        public BattlePassMissionSlotType SlotType => (BattlePassMissionSlotType)proto.type;
    }

    /// <summary>What thanks the player for buying the gold pass.</summary>
    public sealed class BattlePassPremiumBoughtWindowContentModel(
        BattlePassPremiumBoughtWindowProto? proto,
        string battlePassId
    )
    {
        public bool Enabled => proto?.enabled == true;
        public string? TitleId => proto?.titleId;
        public string? SubTitleId => proto?.subTitleId;
        public string? DescriptionId => proto?.descriptionId;
        public string BattlePassId => battlePassId;
    }
}

namespace Tarnhook.Content
{
    /// <summary>The second row of a pass, as rewards show it.</summary>
    public sealed class GoldPassPackElementContentModel(BattlePassContentModel pass)
        : PackElementContentModel(pass.BattlePassId, pass.TitlePhraselId, pass.GoldPassIcon, pass.GoldPassIcon)
    {
        public override PackElementType Type => PackElementType.GOLD_PASS;
        public BattlePassContentModel BattlePass => pass;
    }

    /// <summary>Points towards the next step of a pass, as rewards show them.</summary>
    public sealed class BattlePassEnergyPackElementContentModel(BattlePassContentModel pass)
        : PackElementContentModel(pass.BattlePassId, pass.TitlePhraselId, pass.EnergyIcon, pass.EnergyIcon)
    {
        public override PackElementType Type => PackElementType.BATTLE_PASS_ENERGY;
    }

    public static partial class LiveContent
    {
        static readonly LazyContentTable<string, BattlePassProto, BattlePassContentModel> battlePass = new(
            95,
            "battlePass",
            c => c.BattlePassTable,
            r => r.id,
            r => new(r)
        );

        static readonly RewardKind goldPassElements = new(
            PackElementType.GOLD_PASS,
            id => GetBattlePass(id) is { } pass ? new GoldPassPackElementContentModel(pass) : null
        )
        {
            Title = "rewardKind.goldPass",
            Icon = "rewards/gold-pass",
            Read = static (part, from) =>
                from.Items(
                    part.goldPasses,
                    PackElementType.GOLD_PASS,
                    (id, _, element) =>
                        GetBattlePass(id) is { } pass ? new ClaimableRewardGoldPassContentModel(pass, element) : null
                ),
        };

        static readonly RewardKind battlePassEnergyElements = new(
            PackElementType.BATTLE_PASS_ENERGY,
            id => GetBattlePass(id) is { } pass ? new BattlePassEnergyPackElementContentModel(pass) : null
        )
        {
            Title = "rewardKind.passPoints",
            Icon = "rewards/pass-energy",
            Read = static (part, from) =>
                from.Items(
                    part.battlePassEnergy,
                    PackElementType.BATTLE_PASS_ENERGY,
                    (id, amount, element) =>
                        GetBattlePass(id) is { } pass
                            ? new ClaimableRewardBattlePassEnergyItemModel(pass, amount, element)
                            : null
                ),
        };

        /// <summary>None for an id that the design data does not have.</summary>
        public static BattlePassContentModel? GetBattlePass(string? id) => battlePass.Get(id, canBeNull: true);
    }
}
