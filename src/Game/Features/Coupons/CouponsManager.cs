using Tarnhook.Content;
using Tarnhook.Features.Coupons;
using Tarnhook.Features.Inbox;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public CouponsManager CouponsManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Coupons
{
    /// <summary>The player's coupons. What they add to a purchase the server reckons.</summary>
    public sealed class CouponsManager : AbstractRequestGameManager
    {
        const string Tag = "Coupons";

        // The server may not have heard yet what was shown.
        readonly HashSet<ulong> seenCouponObtainmentPopupsIds = [];
        readonly HashSet<(ulong, CouponActivationStatus)> seenCouponReminderPopupsIds = [];

        List<CouponModel> allCoupons = [];

        /// <summary>In the order of the server.</summary>
        public IReadOnlyList<CouponModel> AllCoupons => allCoupons;
        public CouponModel? LastActivatedCoupon { get; private set; }

        /// <summary>Those that the player has not looked at.</summary>
        public AmountNotificationCounter Notifications { get; } = new();
        public OrderedDelegate<IReadOnlyList<CouponModel>> OnCouponsRefreshed { get; } = new();

        public bool HasActiveCoupon => allCoupons.Exists(each => each.IsActive);

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<CouponsNotification>(OnCouponsNotificationReceived);
            var screen = Game.MainScreenWindowManager;
            screen.AddCheck(MainScreenCheck.CouponObtainment, () => Open(TryGetCouponObtainmentPopup()));
            screen.AddCheck(MainScreenCheck.CouponExpiration, () => Open(TryGetCouponExpirationReminderPopup()));
            screen.AddCheck(MainScreenCheck.CouponActivation, () => Open(TryGetCouponActivationReminderPopup()));
            Game.TapAnswers.Add<CouponContentModel>("Event_CouponItemTapped", Open);
            Game.PlayerManager.InboxNotification.Add(Notifications);
            Game.InboxManager.AddPanel(
                InboxTabs.Coupons,
                player =>
                    allCoupons.Count > 0
                        ? TabPage.Of(
                            nameof(InboxTabs.Coupons),
                            "coupon.all",
                            InboxCouponsView.Page,
                            new InboxCouponsController(),
                            player,
                            Notifications
                        )
                        : null
            );
            OnCouponsRefreshed.Add(_ => Game.InboxManager.PanelsChanged.Invoke());
        }

        /// <summary>The first active one that adds something to it.</summary>
        public CouponModel? TryGetCouponForItem(IShopItem item) =>
            allCoupons.Find(each => each.IsActive && each.IsMatch(item));

        /// <summary>
        /// What remains to be paid, with the first coupon that makes it cheaper: the player reads what the server will take, and
        /// needs no more.
        /// </summary>
        /// <param name="full">For all the pieces that he has chosen.</param>
        public PriceContentModel? TakeOff(PriceContentModel? full, ShopItemType type, string id, int pieces)
        {
            var coupon = allCoupons
                .Where(each => each.IsActive)
                .Select(each => each.ContentModel)
                .FirstOrDefault(each =>
                    each.BonusType == CouponBonusType.PriceBonus
                    && each.ShopItemsMapping.IsTypeMatch(type)
                    && each.ShopItemsMapping.IsIdMatch(id)
                );
            return coupon is null || full is null || pieces < 1
                ? full
                : new(
                    full.Prices.Select(each => new SinglePriceContentModel(
                        each.ResourceType,
                        coupon.TakenOff(each.Price / pieces) * pieces,
                        each.Id
                    ))
                );
        }

        public CouponModel? GetCouponModel(string couponId) =>
            allCoupons.Find(each => each.ContentModel.Id == couponId);

        public CouponModel? TryGetCouponObtainmentPopup() =>
            allCoupons.Find(each =>
                each.ShowObtainmentPopup && !seenCouponObtainmentPopupsIds.Contains(each.InstanceId)
            );

        public CouponModel? TryGetCouponActivationReminderPopup() =>
            allCoupons.Find(each => each.ShowActivationReminderPopup && !WasReminded(each));

        public CouponModel? TryGetCouponExpirationReminderPopup() =>
            allCoupons.Find(each => each.ShowExpirationReminderPopup && !WasReminded(each));

        bool WasReminded(CouponModel coupon) =>
            seenCouponReminderPopupsIds.Contains((coupon.InstanceId, coupon.ActivationStatus));

        /// <summary>The player's own, or what it would be if he had one.</summary>
        public void Open(CouponContentModel coupon) => Open(GetCouponModel(coupon.Id) ?? new(coupon));

        bool Open(CouponModel? coupon)
        {
            if (coupon is null)
                return false;
            Sound.PlaySmall("coupon");
            Game.GameStateMachine.ChangeState<CouponPopupState, CouponModel>(coupon, ChangeStateFlag.Add);
            return true;
        }

        /// <summary>Where the coupon counts.</summary>
        public void GoToShop(CouponModel coupon)
        {
            var content = coupon.ContentModel;
            if (content.HasShortcut)
                Game.ShortcutManager.Open(content.Shortcut);
            else if (!content.HvnStoreInGameCoupon)
                Game.ShopManager.OpenShop(
                    ShopEnterModel.FromMainscreenButton(),
                    content.ShopItemsMapping.ShopItemType,
                    Game.ShopManager.OnSale.FirstOrDefault(coupon.IsMatch)?.Id
                );
        }

        /// <summary>The player looks at the list of them.</summary>
        public void NotifyCouponsSeen()
        {
            var message = new CouponsSeenNotification();
            foreach (var coupon in allCoupons.FindAll(each => !each.Seen))
            {
                coupon.MarkCouponAsSeen();
                message.instanceIds.Add(coupon.InstanceId);
            }
            if (message.instanceIds.Count > 0)
                SendNotification(message);
        }

        /// <summary>One that is over, or that the design does not know, hides no other.</summary>
        void OnCouponsNotificationReceived(CouponsNotification notification)
        {
            var before = allCoupons;
            allCoupons = [];
            foreach (var coupon in notification.allCoupons.Where(each => each.timeToExpire > 0))
            {
                if (before.Find(each => each.InstanceId == coupon.instanceId) is { } known)
                    known.Update(coupon);
                else if (LiveContent.GetCoupon(coupon.id, canBeNull: true) is { } content)
                    known = Create(content, coupon);
                else
                {
                    Log.Error($"Could not find Coupon of id: '{coupon.id}'", Tag);
                    continue;
                }
                allCoupons.Add(known);
                if (known.IsActive)
                    LastActivatedCoupon = known;
            }
            foreach (var gone in before.Except(allCoupons))
                gone.Dispose();
            Notifications.Set(allCoupons);
            OnCouponsRefreshed.Invoke(allCoupons);
        }

        CouponModel Create(CouponContentModel content, Coupon coupon)
        {
            var model = new CouponModel(content, coupon);
            model.OnCouponExpired.Add(_ => SendNotification(new RefreshCouponsNotification()));
            model.OnCouponActivated.Add(OnCouponActivated);
            model.OnCouponObtainmentPopupSeen.Add(OnCouponObtainmentPopupSeen);
            model.OnCouponReminderPopupSeen.Add(OnCouponReminderPopupSeen);
            return model;
        }

        void OnCouponActivated(CouponModel coupon)
        {
            LastActivatedCoupon = coupon;
            SendNotification(new CouponActivatedNotification { instanceId = coupon.InstanceId });
        }

        void OnCouponObtainmentPopupSeen(CouponModel coupon)
        {
            seenCouponObtainmentPopupsIds.Add(coupon.InstanceId);
            SendNotification(new CouponObtainmentPopupSeenNotification { instanceId = coupon.InstanceId });
        }

        void OnCouponReminderPopupSeen(CouponModel coupon)
        {
            seenCouponReminderPopupsIds.Add((coupon.InstanceId, coupon.ActivationStatus));
            SendNotification(new CouponReminderPopupSeenNotification { instanceId = coupon.InstanceId });
        }
    }
}
