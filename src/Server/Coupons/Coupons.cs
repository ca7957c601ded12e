using System.Text.Json.Serialization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Shop;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Coupons;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Coupons
{
    /// <summary>Vouchers that lie ready for a while; once activated they add something to what is bought.</summary>
    public sealed class CouponBook : PlayerPart
    {
        public sealed class Coupon
        {
            /// <summary>Never used again.</summary>
            public long Number { get; set; }
            public string Id { get; set; } = "";

            /// <summary>Until it must be activated, and then until its bonus ends.</summary>
            public DateTimeOffset Until { get; set; }
            public bool IsActive { get; set; }
            public bool IsSeen { get; set; }
            public bool IsAnnounced { get; set; }
            public bool IsReminded { get; set; }
        }

        public List<Coupon> All { get; set; } = [];
        public long LastNumber { get; set; }

        CouponProto? Design(Coupon coupon) => World.Content.Root.couponTable.Find(each => each.id == coupon.Id);

        /// <summary>Coupons were won before anybody could use them.</summary>
        public override void Begin()
        {
            foreach (var (id, amount) in Player.Belongings.TakeAll(PackElementTypeEnumProto.COUPON_PE))
                for (int i = 0; i < amount; i++)
                    Add(id);
        }

        public override void Mend() => All.RemoveAll(coupon => Design(coupon) == null);

        [JsonIgnore]
        public override DateTimeOffset? Due => All.Count > 0 ? All.Min(coupon => coupon.Until) : null;

        public override void Beat() => All.RemoveAll(coupon => coupon.Until <= World.Now);

        [Command("Gives a coupon of the design")]
        public void Add(string id)
        {
            if (World.Content.Root.couponTable.Find(each => each.id == id) is not { } design)
                return;
            All.Add(
                new()
                {
                    Number = ++LastNumber,
                    Id = id,
                    Until = World.Now + design.couponActivationTimer.Duration,
                }
            );
            Greet();
        }

        /// <summary>One at a time: whichever was active ends. One that is active already keeps its time.</summary>
        public void Activate(ulong number)
        {
            if (Find(number) is { IsActive: false } coupon)
            {
                All.RemoveAll(other => other.IsActive);
                (coupon.IsActive, coupon.IsReminded) = (true, false);
                var design = Design(coupon)!;
                coupon.Until = World.Now + (design.bonusExpirationTimer ?? design.couponActivationTimer).Duration;
            }
            Greet();
        }

        public Coupon? Find(ulong number) => All.Find(each => (ulong)each.Number == number);

        /// <summary>What the first coupon that fits adds to each thing.</summary>
        public Func<Gift, Gift?>? Extras(string ware, ShopItemTypeEnumProto? kind)
        {
            var design = Find(CouponProto.BonusTypeProto.QUANTITY_BONUS, ware, kind);
            return design == null
                ? null
                : gift =>
                    design.BonusOn(gift.Amount) is > 0 and var more
                        ? gift with
                        {
                            Amount = more,
                            From = GiftFrom.Coupon,
                        }
                        : null;
        }

        /// <summary>What remains to be paid for each, with the first coupon that makes it cheaper.</summary>
        public PriceModelProto? Price(PriceModelProto? full, string ware, ShopItemTypeEnumProto? kind)
        {
            if (full == null || Find(CouponProto.BonusTypeProto.PRICE_BONUS, ware, kind) is not { } design)
                return full;
            var less = new PriceModelProto();
            less.prices.AddRange(
                full.prices.ConvertAll(each => new SinglePriceModelProto
                {
                    id = each.id,
                    resource = each.resource,
                    price = design.TakenOff(each.price),
                })
            );
            return less;
        }

        CouponProto? Find(CouponProto.BonusTypeProto type, string ware, ShopItemTypeEnumProto? kind) =>
            All.Where(coupon => coupon.IsActive && coupon.Until > World.Now)
                .Select(Design)
                .FirstOrDefault(coupon =>
                    coupon?.bonusType == type
                    && coupon.shopItemsMapping is { } fits
                    && fits.shopItemType == kind
                    && (fits.shopItemIds.Count == 0 || Names(fits.shopItemIds, ware))
                );

        /// <summary>A heap of pearls also by its own id, not only by its product in the store.</summary>
        bool Names(List<string> some, string ware) =>
            some.Contains(ware)
            || World.Content.Root.pearlPackTable.Exists(heap =>
                some.Contains(heap.id!) && World.ProductOf(heap.price) == ware
            );

        public override void Greet()
        {
            var message = new CouponsNotification();
            message.allCoupons.AddRange(
                All.ConvertAll(coupon => new Protocol.Coupon
                {
                    id = coupon.Id,
                    instanceId = (ulong)coupon.Number,
                    timeToExpire = Run.Seconds(coupon.Until - World.Now),
                    activationStatus = coupon.IsActive
                        ? Protocol.Coupon.Status.ACTIVATED
                        : Protocol.Coupon.Status.NOT_ACTIVATED,
                    seen = coupon.IsSeen,
                    obtainmentPopupStatus = Status(coupon.IsAnnounced),
                    reminderPopupStatus = Status(coupon.IsReminded),
                })
            );
            Player.Send(message);

            static Protocol.Coupon.PopupStatus Status(bool isSeen) =>
                isSeen ? Protocol.Coupon.PopupStatus.SEEN : Protocol.Coupon.PopupStatus.NOT_SEEN;
        }
    }

    /// <summary>Coupons in rewards.</summary>
    sealed class CouponReward : RewardKind
    {
        public override IEnumerable<PackElementTypeEnumProto> Types => [PackElementTypeEnumProto.COUPON_PE];

        public override void Give(Player player, Gift gift)
        {
            for (int i = 0; i < gift.Amount; i++)
                player.Coupons.Add(gift.Id);
        }

        public override void Describe(Gift gift, ClaimableRewardPart part) =>
            part.coupons.Add(new() { id = gift.Id, amount = gift.Amount });
    }

    /// <summary>What the player does with his coupons.</summary>
    public sealed class CouponHandler : Handler
    {
        public void Activate(Player player, CouponActivatedNotification message) =>
            player.Coupons.Activate(message.instanceId);

        public void Refresh(Player player, RefreshCouponsNotification _) => player.Coupons.Greet();

        public void See(Player player, CouponsSeenNotification message)
        {
            foreach (var number in message.instanceIds)
                if (player.Coupons.Find(number) is { } coupon)
                    (coupon.IsSeen, coupon.IsAnnounced) = (true, true);
        }

        public void Announced(Player player, CouponObtainmentPopupSeenNotification message)
        {
            if (player.Coupons.Find(message.instanceId) is { } coupon)
                coupon.IsAnnounced = true;
        }

        public void Reminded(Player player, CouponReminderPopupSeenNotification message)
        {
            if (player.Coupons.Find(message.instanceId) is { } coupon)
                coupon.IsReminded = true;
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public CouponBook Coupons => Part<CouponBook>();
    }
}
