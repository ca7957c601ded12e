using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Account;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.People;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Shop
{
    /// <summary>What the shop has only today, and only so many of: cards, a pack, purses, and for the rich some looks.</summary>
    public sealed class ShopDay : RunPart<ShopDay.Day>, IShelf
    {
        public sealed class Day : RunState
        {
            /// <summary>Lures whose cards are for sale.</summary>
            public List<string> Lures { get; set; } = [];

            /// <summary>The one of them that comes in a smaller pack, for who has just found the shop.</summary>
            public string? Few { get; set; }

            /// <summary>Ids of bundles.</summary>
            public List<string> Bundles { get; set; } = [];

            /// <summary>How many the player has had of each.</summary>
            public Dictionary<string, int> Bought { get; set; } = [];

            /// <summary>He has been to the shop today.</summary>
            public bool IsSeen { get; set; }
        }

        const string Daily = "shop";
        const string Chest = "shop.chest";
        const string CardsOf = "cards.";
        const string FewCardsOf = "few-cards.";
        const string LooksShelf = "looks";
        const int LuresADay = 3;
        const int LooksADay = 3;
        const int CardsLimit = 3;
        const int ChestLimit = 1;

        /// <summary>Before, its cards would bring more levels at once than anybody can follow.</summary>
        const int ChestLevel = 10;

        /// <summary>From here on fishing brings more coins than lures can take.</summary>
        const int RichLevel = 54;

        /// <summary>Minutes of fishing that the cards of a lure cost, by the rarity of its fish.</summary>
        static readonly int[] cardMinutes = [3, 5, 8, 12, 20];

        static readonly PriceModelProto chestPrice = Price(Wallet.Pearls, 12);

        /// <summary>Looks that he has paid for: whoever has not unpacked one yet must not buy it again tomorrow.</summary>
        public HashSet<string> Looks { get; set; } = [];

        protected override IEnumerable<Schedule> Schedules =>
            Player.Has(LockedFeatureType.SHOP) ? [Schedule.Daily(Daily)] : [];

        Day? Today => Current(Daily);

        protected override void Open(Day day)
        {
            day.Lures = [.. LackingCards(day.Run.Id).Take(LuresADay)];
            if (Player.Profile.Level == FeatureLocks.LevelOf(World, LockedFeatureType.SHOP))
                day.Few = day
                    .Lures.Where(lure => World.Content.Packs.Find(FewCardsOf + lure) != null)
                    .MinBy(CoinsForCards);
            bool isRich = Player.Profile.Level >= RichLevel;
            // Those of chains have their own counter.
            var bundles = World.Content.Root.shopBundleTable.FindAll(bundle =>
                !bundle.hideInShop && !bundle.IsForMoney
            );
            day.Bundles =
            [
                .. bundles
                    .Where(bundle => bundle.shopCategoryId != LooksShelf && (isRich || !AsksCoins(bundle)))
                    .Concat(
                        bundles
                            .Where(bundle =>
                                isRich && bundle.shopCategoryId == LooksShelf && !Looks.Contains(bundle.id)
                            )
                            .Take(LooksADay)
                    )
                    .Select(bundle => bundle.id),
            ];
        }

        /// <summary>Lures whose cards the player can use, in an order that a run keeps.</summary>
        public IEnumerable<string> LackingCards(string run)
        {
            var dice = new SeededDice(Seeds.Of(run + Player.AuthId));
            return Wanted().OrderBy(_ => dice.Below(int.MaxValue));
        }

        /// <summary>Lures for one fish of an open water that lack cards for their next step; when there are none, any that can still learn.</summary>
        IEnumerable<string> Wanted()
        {
            var learning = Player
                .LureBox.Lures.Where(each => each.Value.Amount > 0)
                .Select(each => (Lure: World.Content.Lures.Find(each.Key), Owned: each.Value))
                .Where(each =>
                    each.Lure?.fisheryId is { } water
                    // These are seldom, and their fish bring pearls.
                    && !GameContent.IsMystery(each.Lure.rank)
                    && Player.Travels.Fisheries.ContainsKey(water)
                    // As long as there are stars to catch, they bring the water's own lure.
                    && (
                        World.Content.Fisheries.Find(water)?.defaultLure != each.Lure.id
                        || Player.Stars.HasTakenAll(water)
                    )
                    && Step(each) != null
                )
                .ToList();
            var lacking = learning.FindAll(each => each.Owned.Amount <= Step(each)!.fusionQuantity);
            return (lacking.Count >= LuresADay ? lacking : learning).Select(each => each.Lure!.id);

            LureUpgradeProto? Step((LureProto? Lure, Gear.OwnedLure Owned) each) =>
                World.Content.StepOf(each.Lure!, each.Owned.Level + 1);
        }

        static bool AsksCoins(ShopBundleProto bundle) =>
            bundle.inGamePrice?.prices.Exists(price => price.resource == Wallet.Coins) == true;

        bool HasChest => Player.Profile.Level >= ChestLevel;

        public Ware? Find(string id)
        {
            if (Today is not { } day)
                return null;
            if (id == Chest && HasChest)
                return Limited(
                    new(id, chestPrice, ChestLimit) { Kind = ShopItemTypeEnumProto.SHOP_ITEM_TYPE_PREMIUM_BOOSTER }
                );
            if (day.Lures.Find(lure => PackOf(day, lure) == id) is { } sold)
                return Limited(
                    new(id, PriceOfCards(day, sold), CardsLimit) { Kind = ShopItemTypeEnumProto.SHOP_ITEM_TYPE_LURE }
                );
            return
                day.Bundles.Contains(id)
                && World.Content.Root.shopBundleTable.Find(each => each.id == id) is { IsForMoney: false } bundle
                ? Limited(bundle.For(bundle.purchaseLimit))
                : null;

            Ware Limited(Ware ware) =>
                ware with
                {
                    Left = ware.Left - day.Bought.GetValueOrDefault(id),
                    Sold = amount =>
                    {
                        day.Bought[id] = day.Bought.GetValueOrDefault(id) + amount;
                        if (
                            World.Content.Root.shopBundleTable.Exists(each =>
                                each.id == id && each.shopCategoryId == LooksShelf
                            )
                        )
                            Looks.Add(id);
                        Greet();
                    },
                };
        }

        static string PackOf(Day day, string lure) => (lure == day.Few ? FewCardsOf : CardsOf) + lure;

        /// <summary>A card costs the same in either pack.</summary>
        PriceModelProto PriceOfCards(Day day, string lure) =>
            Price(Wallet.Coins, CoinsForCards(lure) * CardsIn(PackOf(day, lure)) / CardsIn(CardsOf + lure));

        int CardsIn(string pack) => World.Content.Packs[pack].packElements[0].amount;

        int CoinsForCards(string lure)
        {
            var design = World.Content.Lures[lure];
            var water = World.Content.Fisheries.Find(design.fisheryId);
            int rarity = Enum.TryParse<RarityEnumProto>(World.Content.Fish.Find(design.fishId)?.rank, out var rank)
                ? Math.Min((int)rank, cardMinutes.Length - 1)
                : 0;
            // Clan mates thank for them with half of that.
            return Math.Max(
                Stage.Purse(Player.Profile.Level),
                cardMinutes[rarity] * Stage.Purse(water?.minimalLevel?.level ?? 1)
            );
        }

        static PriceModelProto Price(string resource, int amount) =>
            new()
            {
                prices =
                {
                    new SinglePriceModelProto
                    {
                        id = "price",
                        resource = resource,
                        price = amount,
                    },
                },
            };

        /// <summary>At a higher level and in a new water things cost something else: he reads what he will pay.</summary>
        public override void Hear(Deed deed)
        {
            if (deed.Kind is DeedKind.LevelReached or DeedKind.WaterOpened)
                Greet();
        }

        /// <summary>The player has come in: nothing is new to him any more.</summary>
        public void Look()
        {
            if (Today is { } day)
                day.IsSeen = true;
        }

        public override void Greet()
        {
            if (Today is not { } day)
                return;
            int left = Run.Seconds(day.Run.End - World.Now);
            var cards = new ShopAdditionalItemsGroupMessage
            {
                lifetime = left,
                newItemsCount = day.IsSeen ? 0 : day.Lures.Count,
            };
            foreach (var (order, lure) in day.Lures.Index())
                cards.items.Add(Describe(day, lure, PackOf(day, lure), PriceOfCards(day, lure), CardsLimit, order));
            var packs = new ShopAdditionalItemsGroupMessage { lifetime = left };
            if (HasChest)
                packs.items.Add(Describe(day, "pack.chest", Chest, chestPrice, ChestLimit, 0));
            var all = new ShopAdditionalItemsMessage { lures = { cards }, premiumBoosters = { packs } };
            all.boosters.AddRange(Player.Part<UsualGoods>().Packs);
            Player.Send(all);
        }

        ShopItem Describe(Day day, string item, string id, PriceModelProto price, int limit, int order)
        {
            var shown = new ShopItem
            {
                itemId = item,
                packId = id,
                purchasedLimit = limit,
                alreadyBoughtAmount = day.Bought.GetValueOrDefault(id),
                order = order,
                contentAmount = CardsIn(id),
                price = new(),
            };
            foreach (var way in price.prices)
                shown.price.prices.Add(
                    new()
                    {
                        id = way.id!,
                        resource = new() { id = way.resource! },
                        price = way.price,
                    }
                );
            return shown;
        }

        public override void Tell(PlayerInfo info)
        {
            if (Today is not { } day)
                return;
            foreach (var bundle in World.Content.Root.shopBundleTable.Where(each => day.Bundles.Contains(each.id)))
                info.offeredBundles.Add(
                    new()
                    {
                        id = bundle.id,
                        bundleId = bundle.id,
                        purchaseCount = day.Bought.GetValueOrDefault(bundle.id),
                        purchaseLimit = bundle.purchaseLimit,
                        timeToExpire = Run.Seconds(day.Run.End - World.Now),
                        type = OfferedBundle.Type.SHOP_BUNDLE,
                    }
                );
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public ShopDay ShopDay => Part<ShopDay>();
    }
}
