using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.BossHunt;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Features.BossHunt
{
    /// <summary>Adds rewards to the milestones of a hunt.</summary>
    public sealed class BossHuntBossPassContentModel(BossHuntBossPassProto proto)
    {
        PriceContentModel? inGamePrice;
        InAppPriceModel? inAppPrice;

        public string Id => proto.id;
        public string TitleId => proto.titleId;
        public string DescriptionId => proto.descriptionId;

        /// <summary>What the pass itself brings.</summary>
        public string RewardsId => proto.rewardsId;
        public string FeaturedBossId => proto.featuredBossId;
        public string FeaturedDescription => proto.featuredDescription;
        public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
        public float ProgressionSpeedModifier => proto.progressionSpeedModifier;

        /// <summary>None where it is sold for money alone.</summary>
        public PriceContentModel? InGamePrice =>
            proto.inGamePrice is { } price ? inGamePrice ??= new(price, sortPricesViaType: true) : null;
        public InAppPriceModel? InAppPrice => proto.inAppPrice is { } price ? inAppPrice ??= new(price) : null;
    }
}

namespace Tarnhook.Content
{
    /// <summary>A boss pass, as rewards show it.</summary>
    public sealed class BossPassPackElementContentModel(BossHuntBossPassContentModel pass)
        : PackElementContentModel(pass.Id, pass.TitleId, pass.Icon, pass.Icon)
    {
        public override PackElementType Type => PackElementType.BOSS_PASS;
    }

    public static partial class LiveContent
    {
        static readonly LazyContentTable<
            string,
            BossHuntBossPassProto,
            BossHuntBossPassContentModel
        > bossHuntBossPasses = new(123, "bossHuntBossPasses", c => c.BossHuntBossPassTable, r => r.id, r => new(r));

        static readonly RewardKind bossPassElements = new(
            PackElementType.BOSS_PASS,
            id =>
                GetBossHuntBossPass(id, canBeNull: true) is { } pass ? new BossPassPackElementContentModel(pass) : null
        )
        {
            Title = "rewardKind.bossPass",
            Icon = "rewards/boss-pass",
            Read = static (part, from) =>
                from.Items(
                    part.bossPasses,
                    PackElementType.BOSS_PASS,
                    (id, amount, element) =>
                        GetBossHuntBossPass(id, canBeNull: true) is { } pass
                            ? new ClaimableRewardBossPassItemModel(pass, amount, element)
                            : null
                ),
        };

        public static BossHuntBossPassContentModel? GetBossHuntBossPass(string? id, bool canBeNull = false) =>
            bossHuntBossPasses.Get(id, canBeNull);
    }
}
