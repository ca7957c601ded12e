using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Account;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Offers;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Offers
{
    /// <summary>A pack for the weekend, another one each time. One of them is put together from what the player lacks.</summary>
    public sealed class WeekendOffer : RunPart<WeekendOffer.Weekend>, IShelf
    {
        public sealed class Weekend : RunState
        {
            /// <summary>Of the design.</summary>
            public string Pack { get; set; } = "";

            /// <summary>What was chosen for this player; empty when everybody gets the same.</summary>
            public List<Gift> Things { get; set; } = [];
            public int Bought { get; set; }
        }

        const string Calendar = "offer";

        /// <summary>Cards in the pack that is made for the player.</summary>
        const int Cards = 15;
        const int Purses = 5;

        protected override IEnumerable<Schedule> Schedules => Balance.Calendar.For(Player, Calendar);

        Weekend? Now => Current(Calendar);

        protected override void Open(Weekend weekend)
        {
            // What is made of the cards that he lacks is nothing for who lacks none.
            bool lacksCards = Player.ShopDay.LackingCards(weekend.Run.Id).Any();
            var packs = World.Content.Root.offerPackTable.FindAll(each =>
                each is { enabled: true, shopBundle: { } bundle }
                && World.Sells(bundle)
                && (lacksCards || !IsForEach(each))
            );
            if (weekend.Run.Turn(packs, 2) is { } pack)
                Fill(weekend, pack);
        }

        /// <summary>Whoever has it goes by the time that he was told, so he is told another one.</summary>
        [Command("Ends the offer in a second")]
        public void End()
        {
            if (Now is { } weekend)
                weekend.Run = weekend.Run with { End = World.Now.AddSeconds(1) };
        }

        [Command("Offers this pack from now on, for a day")]
        public void Show(string pack)
        {
            if (World.Content.Root.offerPackTable.Find(each => each.id == pack) is { } design)
                Fill(
                    Runs[Calendar] = new() { Run = new($"{Calendar}.{pack}", World.Now, World.Now.AddDays(1)) },
                    design
                );
        }

        void Fill(Weekend weekend, OfferPackProto pack)
        {
            weekend.Pack = pack.id!;
            if (IsForEach(pack))
                weekend.Things =
                [
                    .. Player.ShopDay.LackingCards(weekend.Run.Id).Take(2).Select(lure => new Gift(Lures, lure, Cards)),
                    new(Resources, Wallet.Coins, Purses * Stage.Purse(Player.Profile.Level)),
                    new(PackElementTypeEnumProto.BOOSTER_PE, "pack.chest", 1),
                ];
        }

        /// <summary>It has no things of its own: they are chosen for each player.</summary>
        static bool IsForEach(OfferPackProto pack) =>
            pack.shopBundle is { packElements.Count: 0 } bundle && !bundle.HasPack;

        const PackElementTypeEnumProto Lures = PackElementTypeEnumProto.LURE_PE;
        const PackElementTypeEnumProto Resources = PackElementTypeEnumProto.RESOURCE_PE;

        public Ware? Find(string id)
        {
            if (Now is not { } weekend || id != weekend.Run.Id || Design(weekend)?.shopBundle is not { } bundle)
                return null;
            var ware = bundle.For(bundle.purchaseLimit - weekend.Bought);
            return ware with
            {
                Holds = weekend.Things.Count > 0 ? weekend.Things.ConvertAll(thing => thing.Element) : ware.Holds,
                Kind = ShopItemTypeEnumProto.SHOP_ITEM_TYPE_OFFER_PACK,
                Sold = amount => weekend.Bought += amount,
            };
        }

        OfferPackProto? Design(Weekend weekend) =>
            World.Content.Root.offerPackTable.Find(each => each.id == weekend.Pack);

        /// <summary>Which pack is to be put forward.</summary>
        public override bool IsAlwaysTold => true;

        public override void Tell(PlayerInfo info)
        {
            if (Now is not { } weekend || Design(weekend) is not { shopBundle: { } bundle } pack)
                return;
            info.offerPacksInfos.Add(weekend.Run.Id);
            var offered = new OfferedBundle
            {
                id = weekend.Run.Id,
                bundleId = pack.id,
                purchaseCount = weekend.Bought,
                purchaseLimit = bundle.purchaseLimit,
                timeToExpire = Run.Seconds(weekend.Run.End - World.Now),
                type = OfferedBundle.Type.OFFER_PACK,
            };
            if (weekend.Things.Count > 0)
            {
                offered.type = OfferedBundle.Type.CUSTOM_OFFER;
                offered.offerpackTemplateId = pack.id;
                offered.customValueMultiplier = bundle.valueMultiplier;
                offered.customElements.AddRange(
                    weekend.Things.Select(thing => new OfferedBundleCustomElement
                    {
                        id = thing.Id,
                        type = thing.Kind.ToString(),
                        amount = (uint)thing.Amount,
                    })
                );
            }
            info.offeredBundles.Add(offered);
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public WeekendOffer WeekendOffer => Part<WeekendOffer>();
    }
}
