using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Offers;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;
using Tarnhook.Server.Vanity;

namespace Tarnhook.Server.Offers
{
    /// <summary>A shop that comes for a day and takes tokens. What is spent there fills a bar with presents.</summary>
    public sealed class LittleShop : RunPart<LittleShop.Visit>, IShelf
    {
        public sealed class Visit : RunState
        {
            public string Shop { get; set; } = "";
            public Dictionary<string, int> Bought { get; set; } = [];
            public HashSet<string> Seen { get; set; } = [];

            /// <summary>On the way to the next present.</summary>
            public int Points { get; set; }
            public int Group { get; set; }

            /// <summary>-1 when there are no more.</summary>
            public int Threshold { get; set; }
        }

        const string Calendar = "little-shop";

        protected override IEnumerable<Schedule> Schedules => Balance.Calendar.For(Player, Calendar);

        Visit? Now => Current(Calendar);

        StandaloneShopProto? Design(Visit visit) =>
            World.Content.Root.standaloneShopTable.Find(each => each.id == visit.Shop);

        protected override void Open(Visit visit)
        {
            if (visit.Run.Turn(World.Content.Root.standaloneShopTable.FindAll(each => each.enabled)) is { } shop)
                visit.Shop = shop.id!;
        }

        public ClaimableReward Buy(string? shop, string? id, string? priceId, uint amount)
        {
            RefusedException.Unless(Now is { } on && on.Shop == shop, $"no shop \"{shop}\" now");
            var ware = Take(id) ?? throw new RefusedException($"nobody sells \"{id}\"");
            return Player.Buy(id!, Player.Till.InGame(ware), priceId, (int)Math.Min(amount, int.MaxValue));
        }

        /// <summary>What the till sells for money. Tokens are taken nowhere but here.</summary>
        public Ware? Find(string id) => Take(id) is { Money: not null } ware ? ware : null;

        Ware? Take(string? id)
        {
            if (Now is not { } visit || Goods(visit).Find(each => each.id == id) is not { } offer)
                return null;
            int bought = BoughtOf(visit, offer);
            var price = PriceOf(offer, bought);
            // Each has its own price, so they are bought one by one.
            int left = offer.purchaseLimitSpecified ? Math.Min(1, offer.purchaseLimit - bought) : 1;
            return new(offer.packId!, price.inGamePrice ?? new(), left)
            {
                Money = price.inAppPrice,
                Kind = ShopItemTypeEnumProto.SHOP_ITEM_TYPE_STANDALONE_SHOP,
                Sold = _ =>
                {
                    visit.Bought[offer.id!] = bought + 1;
                    Fill(visit, offer.pointsForPurchase);
                    Greet();
                },
            };
        }

        /// <summary>Without a store nobody hears of what costs money.</summary>
        List<StandaloneShopOfferProto> Goods(Visit visit) =>
            Design(visit)
                ?.offers.FindAll(each =>
                    each.enabled && (World.Receipts != null || PriceOf(each, BoughtOf(visit, each)).inAppPrice == null)
                )
            ?? [];

        /// <summary>Looks that the player has from elsewhere, or from an earlier visit, are sold out.</summary>
        int BoughtOf(Visit visit, StandaloneShopOfferProto offer) =>
            offer.purchaseLimitSpecified
            && World.Content.Packs.Find(offer.packId) is { packElements: { Count: > 0 } things }
            && things.TrueForAll(thing => LookReward.IsOwned(Player, thing))
                ? offer.purchaseLimit
                : visit.Bought.GetValueOrDefault(offer.id!);

        static StandaloneShopIncreasingPriceProto PriceOf(StandaloneShopOfferProto offer, int bought) =>
            offer.prices[offer.purchaseLimitSpecified ? Math.Min(bought, offer.prices.Count - 1) : 0];

        void Fill(Visit visit, int points)
        {
            var design = Design(visit)!;
            var presents = new StandaloneShopThresholdRewardNotification();
            for (visit.Points += points; visit.Threshold >= 0 && design.rewardGroups.Count > 0; )
            {
                var group = design.rewardGroups[visit.Group].thresholds;
                if (visit.Points < group[visit.Threshold].points)
                    break;
                visit.Points -= group[visit.Threshold].points;
                presents.thresholdRewards.Add(Player.RewardBook.Make(group[visit.Threshold].rewardId, Calendar)!);
                if (++visit.Threshold < group.Count)
                    continue;
                if (visit.Group + 1 < design.rewardGroups.Count)
                    (visit.Group, visit.Threshold) = (visit.Group + 1, 0);
                else
                    visit.Threshold = design.repeatLastRewardGroup && group.Exists(each => each.points > 0) ? 0 : -1;
            }
            if (presents.thresholdRewards.Count > 0)
                Player.Send(presents);
        }

        public void See(IEnumerable<string> offers) => Now?.Seen.UnionWith(offers);

        public override void Greet()
        {
            var message = new StandaloneShopOffersStatusNotification();
            if (Now is { } visit && Design(visit) is { } design)
            {
                int left = Run.Seconds(visit.Run.End - World.Now);
                var shop = new StandaloneShop
                {
                    shopId = design.id,
                    status = FeatureCommons.Status.ACTIVE,
                    timeToRefresh = left,
                    thresholdRewardProgress = new() { groupIndex = visit.Group, points = visit.Points },
                };
                if (visit.Threshold >= 0)
                    shop.thresholdRewardProgress.thresholdIndex = visit.Threshold;
                shop.offers.AddRange(
                    Goods(visit)
                        .ConvertAll(offer => new StandaloneShopOfferStatus
                        {
                            offerId = offer.id,
                            purchaseCount = BoughtOf(visit, offer),
                            status = FeatureCommons.Status.ACTIVE,
                            timeToRefresh = left,
                            seen = visit.Seen.Contains(offer.id!),
                        })
                );
                message.shops.Add(shop);
            }
            Player.Send(message);
        }
    }

    /// <summary>The messages of little shops.</summary>
    public sealed class LittleShopHandler : Handler
    {
        public StandaloneShopOfferBuyReply Buy(Player player, StandaloneShopOfferBuyRequest request) =>
            new() { reward = player.LittleShop.Buy(request.shopId, request.offerId, request.priceId, request.amount) };

        public MarkStandaloneShopOffersAsSeenReply See(Player player, MarkStandaloneShopOffersAsSeenRequest request)
        {
            player.LittleShop.See(request.offerIds);
            return new();
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public LittleShop LittleShop => Part<LittleShop>();
    }
}
