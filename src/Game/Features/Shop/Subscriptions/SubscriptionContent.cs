using System.Globalization;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Features.Vanity;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using VanityItemType = Tarnhook.Features.Vanity.VanityItemType;

namespace Tarnhook.Features.Shop
{
    public enum SubscriptionChangeType
    {
        UPGRADE = 0,
        DOWNGRADE = 1,
        CROSSGRADE = 2,
        NONE = 3,
    }

    /// <summary>Three tiers, each better than the one before.</summary>
    public sealed class SubscriptionGroupContentModel(SubscriptionGroupProto proto)
    {
        public string Id => proto.id;

        /// <summary>It can be begun now.</summary>
        public bool SoftEnabled => proto.softEnabled;
        public string StatuteTitleTranslationId => proto.statuteTitleTranslationId;
        public string StatuteDescriptionTranslationId => proto.statuteDescriptionTranslationId;
        public IReadOnlyList<SubscriptionGroupSubscriptionProto> Subscriptions => proto.subscriptions;

        public SubscriptionChangeType GetChangeType(string from, string to)
        {
            if (
                proto.subscriptions.Find(each => each.id == from) is not { } old
                || proto.subscriptions.Find(each => each.id == to) is not { } next
            )
                return SubscriptionChangeType.NONE;
            return next.order.CompareTo(old.order) switch
            {
                > 0 => SubscriptionChangeType.UPGRADE,
                < 0 => SubscriptionChangeType.DOWNGRADE,
                _ => SubscriptionChangeType.CROSSGRADE,
            };
        }
    }

    /// <summary>What a tier makes better as long as it lasts.</summary>
    /// <param name="text">In it "{x}" stands for the value.</param>
    public partial class BenefitContentModel(
        AssetBundleEntryProto? icon,
        int order,
        ParametrizedTranslationProto? text,
        string value
    )
    {
        public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(icon);
        public int Order => order;
        public string TranslationId => text?.translationId ?? "";
        public string Description => Phrasel.GetPhrasel(TranslationId).Replace("{x}", value, StringComparison.Ordinal);

        /// <summary>The value by itself, such as "5%", and what else the description says.</summary>
        public (string Figure, string Words) Parts
        {
            get
            {
                var text = Phrasel.GetPhrasel(TranslationId);
                var figure = Figure().Match(text);
                return (
                    figure.Value.Replace("{x}", value, StringComparison.Ordinal),
                    Gap().Replace(text.Remove(figure.Index, figure.Length), " ").Trim(' ', ':')
                );
            }
        }

        [System.Text.RegularExpressions.GeneratedRegex(@"\+?\{x\}(\s?%)?")]
        private static partial System.Text.RegularExpressions.Regex Figure();

        [System.Text.RegularExpressions.GeneratedRegex(@"\s+")]
        private static partial System.Text.RegularExpressions.Regex Gap();

        /// <summary>None where the description says it all.</summary>
        public virtual string? GetTooltipText() => null;
    }

    /// <summary>Baits of these levels need fewer of them for the next.</summary>
    public sealed class BaitsUpgradeBenefitContentModel(SubscriptionBaitsUpgradeBenefitProto proto)
        : BenefitContentModel(
            proto.icon,
            proto.order,
            proto.translationId,
            string.Join(
                "->",
                proto.upgrades.Take(1).Select(each => each.value).Concat(proto.upgrades.Select(each => each.value + 1))
            )
        )
    {
        public IReadOnlyList<SubscriptionBaitUpgradeBenefitProto> Upgrades => proto.upgrades;

        public override string GetTooltipText() =>
            string.Join(
                '\n',
                proto.upgrades.Select(each =>
                    Phrasel
                        .GetPhrasel("subscription_baits_upgrade_universal_tooltip")
                        .Replace("{amount}", $"{each.requiredAmountToUpgrade}", StringComparison.Ordinal)
                        .Replace("{level1}", $"{each.value}", StringComparison.Ordinal)
                        .Replace("{level2}", $"{each.value + 1}", StringComparison.Ordinal)
                )
            );
    }

    /// <summary>One tier, with what it brings and what it costs.</summary>
    public sealed class SubscriptionContentModel
    {
        readonly SubscriptionProto proto;

        public SubscriptionContentModel(SubscriptionProto proto)
        {
            this.proto = proto;
            var benefits = proto.benefits ?? new();
            BaitsUpgradeBenefit = benefits.baitsUpgrades is { } baits ? new(baits) : null;
            List<BenefitContentModel> shown = [];
            if (benefits.baitsUpgrades is { showcase: true })
                shown.Add(BaitsUpgradeBenefit!);
            if (benefits.timedBoostersQueueLimit is { showcase: true } queue)
                shown.Add(new(queue.icon, queue.order, queue.translationId, $"{queue.increase}"));
            if (benefits.timedBoostersOpeningSpeedUp is { showcase: true } speed)
                shown.Add(new(speed.icon, speed.order, speed.translationId, Percent(speed.percentage)));
            if (benefits.fishingRewardsSoftCurrencyIncrease is { showcase: true } coins)
                shown.Add(new(coins.icon, coins.order, coins.translationId, Percent(coins.percentage)));
            if (benefits.fishingRewardsFishCapIncrease is { showcase: true } cap)
                shown.Add(new(cap.icon, cap.order, cap.translationId, Percent(cap.percentage)));
            if (benefits.licenceUpgrades is { showcase: true } licence)
                shown.Add(
                    new(licence.icon, licence.order, licence.translationId, $"{licence.numberOfLicencePerFishery}")
                );
            if (benefits.superchargeTimeIncrease is { showcase: true } charge)
                shown.Add(new(charge.icon, charge.order, charge.translationId, Percent(charge.percentage)));
            VisibleBenefitRewards = [.. shown.OrderBy(each => each.Order)];
            Variants = proto.variants.ConvertAll(each => new SubscriptionVariantContentModel(each));
        }

        /// <summary>0.125 is "12.5".</summary>
        static string Percent(float share) => (share * 100).ToString("0.##", CultureInfo.InvariantCulture);

        public string Id => proto.id;
        public string NameTranslationId => proto.nameTranslationId;
        public BaitsUpgradeBenefitContentModel? BaitsUpgradeBenefit { get; }
        public bool HasTimedBoostersOpeningSpeedUp => proto.benefits?.timedBoostersOpeningSpeedUp is not null;
        public bool HasFishingRewardsFishCapIncrease => proto.benefits?.fishingRewardsFishCapIncrease is not null;
        public bool HasLicenceUpgrades => proto.benefits?.licenceUpgrades is not null;

        /// <summary>Slots for perks that only this tier opens.</summary>
        public IReadOnlyList<string> LicenceUpgrades => proto.benefits?.licenceUpgrades?.upgrades ?? [];

        /// <summary>By how much longer rods stay supercharged; 0 for no longer.</summary>
        public float SuperchargeTimeIncrease => proto.benefits?.superchargeTimeIncrease?.percentage ?? 0;

        /// <summary>Those that are worth telling, in their order.</summary>
        public IReadOnlyList<BenefitContentModel> VisibleBenefitRewards { get; }
        public IReadOnlyList<PackAmountElementContentModel> DailyRewards =>
            LiveContent.GetReward(proto.benefits?.dailyRewards?.rewardId)?.UnsortedPackElementModels ?? [];
        public IReadOnlyList<PackAmountElementContentModel> WeeklyRewards =>
            LiveContent.GetReward(proto.benefits?.weeklyRewards?.rewardId)?.UnsortedPackElementModels ?? [];

        /// <summary>What one may wear for as long as the tier lasts.</summary>
        public IEnumerable<VanityItemContentModel> Looks =>
            from look in proto.benefits?.vanities?.vanities ?? []
            select LiveContent.GetVanityItem(look.type.Named<VanityItemType>(), look.id) into known
            where known is not null
            select known;

        /// <summary>The same for different times, or in different stores.</summary>
        public IReadOnlyList<SubscriptionVariantContentModel> Variants { get; }
        public SubscriptionVariantContentModel? Variant => Variants.FirstOrDefault(each => each.IsForSale);

        public SubscriptionVariantContentModel? GetVariant(string? id) =>
            Variants.FirstOrDefault(each => each.Id == id);

        public SubscriptionVariantContentModel? GetVariantByProductId(string id) =>
            Variants.FirstOrDefault(each => each.InAppPrice.Id == id);
    }

    /// <summary>How a tier is paid.</summary>
    public sealed class SubscriptionVariantContentModel(SubscriptionVariantProto proto)
    {
        public string Id => proto.id;
        public bool IsForSale => proto.enabled;
        public InAppPriceModel InAppPrice { get; } = new(proto.inAppPrice ?? new());
        public string FreeTrialTranslationId => proto.freeTrialTranslationId?.translationId ?? "";
        public string WithFreeTrialPriceTranslationId => proto.withFreeTrialPriceTranslationId?.translationId ?? "";
        public string PriceTranslationId => proto.priceTranslationId?.translationId ?? "";
        public int FreeTrialPeriod => proto.freeTrialPeriod;

        /// <summary>It costs nothing at first.</summary>
        public bool HasFreeTrial =>
            FreeTrialPeriod > 0 && FreeTrialTranslationId.Length > 0 && WithFreeTrialPriceTranslationId.Length > 0;
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly ContentTable<string, SubscriptionProto, SubscriptionContentModel> subscriptions = new(
            50,
            "subscriptions",
            c => c.subscriptionTable,
            r => r.id,
            r => new(r)
        );

        static readonly ContentTable<string, SubscriptionGroupProto, SubscriptionGroupContentModel> subscriptionGroups =
            new(51, "subscriptionGroups", c => c.subscriptionGroupTable, r => r.id, r => new(r));

        public static SubscriptionContentModel? GetSubscription(string? id) => subscriptions.Get(id, canBeNull: true);

        public static SubscriptionGroupContentModel? GetSubscriptionGroup(string? id) =>
            subscriptionGroups.Get(id, canBeNull: true);

        /// <summary>By the id that the store knows; none for a product that is no subscription.</summary>
        public static SubscriptionContentModel? GetSubscriptionForProduct(string productId) =>
            subscriptions.All.FirstOrDefault(each => each.GetVariantByProductId(productId) is not null);

        /// <summary>The subscriptions among which the player can change.</summary>
        public static SubscriptionGroupContentModel? GetGroupForSubscription(string productId) =>
            GetSubscriptionForProduct(productId) is { Id: var id }
                ? subscriptionGroups.All.FirstOrDefault(group => group.Subscriptions.Any(each => each.id == id))
                : null;
    }
}
