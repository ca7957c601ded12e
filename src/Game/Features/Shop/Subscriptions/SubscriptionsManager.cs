using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public SubscriptionsManager SubscriptionsManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Shop
{
    /// <summary>A group of tiers, and the one that the player has.</summary>
    public sealed class SubscriptionModel : UpdatableModel
    {
        readonly TimerTask[] timers;

        /// <param name="onRefreshNeeded">A gift is due.</param>
        /// <param name="onEnded">The tier is over.</param>
        public SubscriptionModel(
            SubscriptionGroupContentModel group,
            SubscriptionGroupStatus status,
            Action<SubscriptionModel> onRefreshNeeded,
            Action<SubscriptionModel> onEnded
        )
        {
            Group = group;
            Tiers =
            [
                .. InOrder(group)
                    .Take(group.Subscriptions.Count)
                    .Select(LiveContent.GetSubscription)
                    .OfType<SubscriptionContentModel>(),
            ];
            timers =
            [
                TimerTask.Create(() => End(onEnded), "sub-ended", this),
                TimerTask.Create(() => AskForGift(onRefreshNeeded), "sub-daily", this),
                TimerTask.Create(() => AskForGift(onRefreshNeeded), "sub-weekly", this),
            ];
            Update(status);
        }

        /// <summary>Each names the one that it makes better.</summary>
        static IEnumerable<string> InOrder(SubscriptionGroupContentModel group)
        {
            for (
                var next = group.Subscriptions.FirstOrDefault();
                next is not null;
                next = group.Subscriptions.FirstOrDefault(each => each.upgradeFrom == next.id)
            )
                yield return next.id;
        }

        public string Id => Group.Id;
        public SubscriptionGroupContentModel Group { get; }
        public IReadOnlyList<SubscriptionContentModel> Tiers { get; }
        public SubscriptionContentModel? DefaultTierToShow =>
            LiveContent.GetSubscription(Group.Subscriptions.FirstOrDefault(each => each.displayAsDefault)?.id)
            ?? Tiers.FirstOrDefault();

        /// <summary>None while the player has none.</summary>
        public SubscriptionContentModel? ActiveSubscription { get; private set; }
        const int SoonestGift = 60;

        public TimeModel EndTime { get; private set; } = new(0);
        public TimeModel TimeToNextDailyRewards { get; private set; } = new(0);
        public TimeModel TimeToNextWeeklyRewards { get; private set; } = new(0);
        public bool FreeTrialAvailable { get; private set; }
        public bool IsEnded => EndTime.IsFinished;

        public void Update(SubscriptionGroupStatus status)
        {
            ActiveSubscription = LiveContent.GetSubscription(status.activeSubscriptionVariantId);
            FreeTrialAvailable = status.freeTrialAvailable;
            EndTime = TimeModel.FromSecondsFromNow(status.timeToEnd);
            foreach (var timer in timers)
                timer.Cancel();
            if (ActiveSubscription is not null && !IsEnded)
            {
                TimeToNextDailyRewards = TimeModel.FromSecondsFromNow(status.timeToNextDailyRewards);
                TimeToNextWeeklyRewards = TimeModel.FromSecondsFromNow(status.timeToNextWeeklyRewards);
                timers[0].Schedule(status.timeToEnd);
                // A server that says "now" for long is not asked in every second.
                timers[1].Schedule(Math.Max(SoonestGift, status.timeToNextDailyRewards));
                timers[2].Schedule(Math.Max(SoonestGift, status.timeToNextWeeklyRewards));
            }
            NotifyChanged();
        }

        /// <summary>Of a tier that is over none is due.</summary>
        void AskForGift(Action<SubscriptionModel> onRefreshNeeded)
        {
            if (ActiveSubscription is null || IsEnded)
                return;
            NotifyChanged();
            onRefreshNeeded(this);
        }

        void End(Action<SubscriptionModel> onEnded)
        {
            ActiveSubscription = null;
            NotifyChanged();
            onEnded(this);
        }

        public SubscriptionContentModel GetTier(int tabId) => Tiers[tabId - 1];

        /// <summary>From 1 on.</summary>
        public int GetTierTabId(SubscriptionContentModel tier) =>
            Tiers.Index().First(each => each.Item == tier).Index + 1;

        public override void Dispose()
        {
            foreach (var timer in timers)
                TimerTask.DestroyTask(timer);
            base.Dispose();
        }
    }

    /// <summary>Knows the player's subscriptions and what they make better. There are none without a store.</summary>
    public sealed class SubscriptionsManager : AbstractRequestGameManager
    {
        const float RefreshRequestDelay = 1;

        readonly List<SubscriptionModel> subscriptions = [];
        readonly UpdatableModel<bool> hasLicenceUpgrades = new(false);
        SubscriptionContentModel? lastTierWithBaitsUpgrade;
        bool hadOpeningSpeedUp;

        public OrderedDelegate SubscriptionListChanged { get; } = new();
        public OrderedDelegate BaitsRequiredAmountToUpgradeUpdated { get; } = new();
        public OrderedDelegate<bool> TimedBoostersOpeningSpeedUpUpdated { get; } = new();
        public IReadOnlyList<SubscriptionModel> SubscriptionList => subscriptions;

        IEnumerable<SubscriptionContentModel> Active =>
            subscriptions.Select(each => each.ActiveSubscription).OfType<SubscriptionContentModel>();

        public bool HasTimedBoostersOpeningSpeedUp => Active.Any(each => each.HasTimedBoostersOpeningSpeedUp);
        public bool HasFishingRewardsFishCapIncrease => Active.Any(each => each.HasFishingRewardsFishCapIncrease);
        public bool HasLicenceUpgrades => hasLicenceUpgrades.Value;
        public bool HasSuperchargeTimeIncrease => SuperchargeTimeIncrease > 0;

        /// <summary>A share to add.</summary>
        public float SuperchargeTimeIncrease =>
            Active.Select(each => each.SuperchargeTimeIncrease).FirstOrDefault(share => share > 0);

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<SubscriptionsStatusNotification>(OnStatus);
            Register<SubscriptionPurchaseNotification>(OnPurchaseWanted);
            hasLicenceUpgrades.Register(
                this,
                Game.PlayerManager.Player.Backpack.UpdateExtendedGearSubscriptionSlotsStatus
            );
            Game.ShopCategoriesManager.Add(
                ShopItemType.SUBSCRIPTION,
                () =>
                    subscriptions
                        .Where(each => each.Tiers.Count > 0)
                        .Select(each => new SubscriptionShopItemModel(each))
            );
            SubscriptionListChanged.Add(() => Game.ShopCategoriesManager.Refresh(ShopItemType.SUBSCRIPTION));
        }

        void OnStatus(SubscriptionsStatusNotification notification)
        {
            var gone = subscriptions.FindAll(known => !notification.groups.Exists(each => each.id == known.Id));
            var hasChanged = gone.Count > 0;
            foreach (var old in gone)
            {
                subscriptions.Remove(old);
                old.Dispose();
            }
            foreach (var status in notification.groups)
                if (subscriptions.Find(each => each.Id == status.id) is { } known)
                    known.Update(status);
                else if (LiveContent.GetSubscriptionGroup(status.id) is { } group)
                {
                    subscriptions.Add(new(group, status, Refresh, OnEnded));
                    hasChanged = true;
                }
            RegenerateBenefits();
            if (hasChanged)
                SubscriptionListChanged.Invoke();
        }

        void RegenerateBenefits()
        {
            hasLicenceUpgrades.Value = Active.Any(each => each.HasLicenceUpgrades);
            var baits = Active.FirstOrDefault(each => each.BaitsUpgradeBenefit is not null);
            if (baits != lastTierWithBaitsUpgrade)
            {
                lastTierWithBaitsUpgrade = baits;
                BaitsRequiredAmountToUpgradeUpdated.Invoke();
            }
            if (HasTimedBoostersOpeningSpeedUp == hadOpeningSpeedUp)
                return;
            hadOpeningSpeedUp = HasTimedBoostersOpeningSpeedUp;
            TimedBoostersOpeningSpeedUpUpdated.Invoke(hadOpeningSpeedUp);
        }

        void OnEnded(SubscriptionModel subscription)
        {
            RegenerateBenefits();
            Refresh(subscription);
        }

        /// <summary>A little later: the server's clock may be behind.</summary>
        void Refresh(SubscriptionModel subscription) =>
            TimerTask.CreateAndSchedule(
                () => SendNotification(new SubscriptionRefreshRequest { groupId = subscription.Id }),
                RefreshRequestDelay,
                "SubscriptionRefresh",
                this
            );

        void OnPurchaseWanted(SubscriptionPurchaseNotification notification)
        {
            if (
                LiveContent.GetSubscription(notification.subscriptionId)?.GetVariant(notification.variantId) is
                { } variant
            )
                MainThread.Forget(Buy(variant));
        }

        public async Task Buy(SubscriptionVariantContentModel variant)
        {
            var price = variant.InAppPrice;
            if (await Game.PaymentManager.BuyItem(price, price.Id, PurchasePackTypeEnum.SUBSCRIPTION) is { } reward)
                await Game.ClaimableRewardManager.ClaimRewardAsync(reward, autoClaim: false);
        }

        /// <summary>None when nothing makes it cheaper.</summary>
        public int? TryGetBaitsRequiredAmountToUpgrade(int level) =>
            lastTierWithBaitsUpgrade
                ?.BaitsUpgradeBenefit?.Upgrades.LastOrDefault(each => each.value == level)
                ?.requiredAmountToUpgrade;

        /// <summary>Whose tiers open this slot for a perk.</summary>
        public SubscriptionModel? GetSubscriptionModelForLicenceSlotId(string slotId) =>
            subscriptions.Find(each => each.Tiers.Any(tier => tier.LicenceUpgrades.Contains(slotId)));

        /// <summary>Which tier lends the player this slot now; the highest while none does.</summary>
        public string GetLicenceSlotItemTierTabId(string slotId) =>
            subscriptions.Find(each => each.ActiveSubscription?.LicenceUpgrades.Contains(slotId) == true)
                is { ActiveSubscription: { } tier } lender
            && lender.Tiers.Contains(tier)
                ? $"{lender.GetTierTabId(tier)}"
                : "3";

        public void OpenSubscriptionInfoPopup(SubscriptionModel subscription) =>
            Game.GameStateMachine.ChangeState<SubscriptionInfoPopupState, SubscriptionModel>(subscription);

        public void OpenSubscriptionCompareWindow(SubscriptionModel subscription) =>
            Game.GameStateMachine.ChangeState<SubscriptionCompareWindowState, SubscriptionModel>(subscription);
    }

    /// <summary>A subscription on a shelf. It remembers the tier that the player looks at.</summary>
    public sealed class SubscriptionShopItemModel : UpdatableModel, IShopItem
    {
        SubscriptionContentModel? active;

        public SubscriptionShopItemModel(SubscriptionModel subscription)
        {
            Subscription = subscription;
            active = subscription.ActiveSubscription;
            Tier = new((active ?? subscription.DefaultTierToShow)!.Id);
            subscription.Register(OnSubscriptionUpdated);
        }

        public SubscriptionModel Subscription { get; }

        /// <summary>By its id.</summary>
        public UpdatableModel<string> Tier { get; }
        public string Id => Subscription.Id;
        public string TranslationId => Subscription.Group.StatuteTitleTranslationId;
        public ShopItemType ShopItemType => ShopItemType.SUBSCRIPTION;
        public PriceContentModel? Price => null;
        public RewardContentModel? Reward => null;
        public int PurchaseLeft => 1;

        /// <summary>A tier that begins comes to the front.</summary>
        void OnSubscriptionUpdated()
        {
            var before = active;
            active = Subscription.ActiveSubscription;
            if (active is not null && active != before)
                Tier.Value = active.Id;
            NotifyChanged();
        }

        public override void Dispose()
        {
            Subscription.Unregister(OnSubscriptionUpdated);
            base.Dispose();
        }
    }
}
