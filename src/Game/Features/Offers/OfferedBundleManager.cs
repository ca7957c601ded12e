using Tarnhook.Content;
using Tarnhook.Features.ChainOffers;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Offers;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public OfferedBundleManager OfferedBundleManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Offers
{
    /// <summary>Knows what the server offers the player, and which of it is to be put forward.</summary>
    public sealed class OfferedBundleManager : AbstractRequestGameManager
    {
        readonly List<OfferPackModel> offerPacks = [];
        readonly List<ShopBundleModel> shopBundles = [];
        readonly List<ShopBundleModel> vipShopBundles = [];
        readonly List<CustomShopBundleModel> customShopBundles = [];
        readonly List<CustomOfferModel> customOfferPacks = [];

        /// <summary>None while nothing is on offer.</summary>
        public UpdatableModel<IBaseBundleUpdatableOfferedModel?> BestOfferModel { get; } = new(null);
        public OrderedDelegate OfferPacksChanged { get; } = new();
        public OrderedDelegate ShopBundlesChanged { get; } = new();
        public OrderedDelegate VipShopBundlesChanged { get; } = new();

        // Also those whose time is over.
        public IReadOnlyList<OfferPackModel> OfferPacks => offerPacks;
        public IReadOnlyList<ShopBundleModel> ShopBundles => shopBundles;
        public IReadOnlyList<ShopBundleModel> VipShopBundles => vipShopBundles;
        public IReadOnlyList<CustomShopBundleModel> CustomShopBundles => customShopBundles;
        public IReadOnlyList<CustomOfferModel> CustomOfferPacks => customOfferPacks;

        /// <summary>As the server has last told them.</summary>
        public IReadOnlyList<OfferedBundle> OfferedBundles { get; private set; } = [];

        /// <summary>Ids of offers, the best first.</summary>
        public IReadOnlyList<string> OfferPacksInfos { get; private set; } = [];

        /// <summary>Something can be bought that the player has not looked at.</summary>
        public bool HasNewBundle { get; set; }

        /// <summary>The best offer has been put before the player in this run of the game.</summary>
        public bool OfferPackShown { get; set; }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.PlayerManager.initialized.Add(OnModelUpdated);
            Game.ChainOfferManager.OffersChanged.Add(RefreshBestOffer);
            Game.PaymentManager.ProductsChanged.Add(RefreshBestOffer);
            Game.MainScreenWindowManager.AddCheck(MainScreenCheck.OfferPack, ShowBestOffer);
            Game.MainScreenWindowManager.AddTip(TipOfGift);
            Game.MainScreenWindowManager.AddPlank(
                () =>
                    BestOfferModel.Value is { } best && !LiveContent.Settings.DisableOfferpackOnMainscreen
                        ? PlankOf(best)
                        : null,
                isPassing: true
            );
        }

        Tip? TipOfGift() =>
            BestOfferModel.Value is ChainOfferModel chain
            && chain.IsNextOfferFree()
            && !LiveContent.Settings.DisableOfferpackOnMainscreen
                ? new(
                    Pull.Ready,
                    "gift",
                    Phrasel.GetPhrasel("offers.tip"),
                    Phrasel.GetPhrasel("offers.tipWhy"),
                    () => Open(chain)
                )
                : null;

        Plank PlankOf(IBaseBundleUpdatableOfferedModel offer)
        {
            var isFree = offer is ChainOfferModel chain && chain.IsNextOfferFree();
            var mode = OfferPackMsElementViewModel.GetOfferPackMsElementMode(offer);
            var shown = new OfferPackMsElementViewModel { Offer = offer, Mode = mode };
            // The view behind its things says nothing without them.
            var thing = shown.Things.FirstOrDefault()?.Pack?.SmallIcon;
            return new(Door.Harbour, "offers.button", "gift", () => Open(offer))
            {
                Name = offer.ShopTitle,
                Picture = thing?.ToDefaultEntry() ?? shown.OfferBackgroundLoadEntry,
                IsView = thing is null,
                Line = isFree ? Phrasel.GetPhrasel("forFree") : OfferPackMsElementViewModel.AdvantageOf(offer),
                Until = offer.ExpireTime,
                Badge = isFree ? 1 : 0,
            };
        }

        void Open(IBaseBundleUpdatableOfferedModel offer)
        {
            if (offer is OfferPackModel pack)
                Game.OpenOffer(pack, ChangeStateFlag.Add, PurchaseSourceType.MAIN_SCREEN);
            else if (offer is ChainOfferModel chain)
            {
                Game.ChainOfferManager.SetChainOfferState(chain);
                Game.ChainOfferManager.SendChainOfferWindowOpened(
                    ChainOfferWindowOpenedNotification.Source.MAIN_SCREEN,
                    chain
                );
            }
        }

        /// <summary>The player is shown each time he comes what he could have; after that the board tells of it.</summary>
        internal bool ShowBestOffer()
        {
            var settings = LiveContent.Settings;
            if (
                OfferPackShown
                || settings.DisableOfferpackOnMainscreen
                || settings.DisableOfferpackPopupOnMainscreen
                || BestOfferPack is not { } best
            )
                return false;
            OfferPackShown = true;
            Log.Info("[MainscreenWindowState] Showing best offer pack " + best.Id);
            switch (best)
            {
                case OfferPackModel pack:
                    Game.OpenOffer(pack, ChangeStateFlag.Add, PurchaseSourceType.MAIN_SCREEN);
                    return true;
                case ChainOfferModel chain when settings.ChainOfferPopupEnabled:
                    Game.ChainOfferManager.SetChainOfferState(chain);
                    return true;
                default:
                    return false;
            }
        }

        protected override void OnPlayerInfo(PlayerInfo playerInfo)
        {
            base.OnPlayerInfo(playerInfo);
            // Who says nothing of offers has not taken the best one back.
            if (UpdateData(playerInfo) || OfferPacksInfos.Count > 0)
                RefreshBestOffer();
            OnModelUpdated();
        }

        /// <summary>The first that can be had, in the order that the server prefers.</summary>
        public IBaseBundleUpdatableOfferedModel? BestOfferPack
        {
            get
            {
                TryGetValidOffer(OfferPacksInfos, out var best);
                Log.Info($"[OfferedBundleManager] Get BestOfferPack {best?.Id}", "Store");
                return best;
            }
        }

        public bool TryGetValidOffer(IEnumerable<string> ids, out IBaseBundleUpdatableOfferedModel? offer)
        {
            foreach (var id in ids)
            {
                offer = FindPack(id);
                // A pack that is over does not make room for a chain of the same name, nor one that only a store sells.
                if (offer is { CanBeBought: true } && HasPrice(offer))
                    return true;
                if (offer is null && Game.ChainOfferManager.TryGetValidChainOffer(id, out offer))
                    return true;
            }
            offer = null;
            return false;
        }

        static bool HasPrice(IBaseBundleUpdatableOfferedModel offer) =>
            !offer.UseInAppPrice || offer.InAppPrice is { IsLocalizedPriceValid: true } or { UseAltInGamePrice: true };

        public ShopBundleModel? GetShopBundle(string id) =>
            shopBundles.Find(each => each.Id == id) ?? vipShopBundles.Find(each => each.Id == id);

        /// <summary>Made for everybody, or for this player alone.</summary>
        public OfferPackModel? FindPack(string id) =>
            offerPacks.Find(each => each.Id == id) ?? customOfferPacks.Find(each => each.Id == id);

        /// <summary>What the server does not name stays as it was; its own time ends it.</summary>
        /// <returns>True when something has come, was bought, or is over.</returns>
        public bool UpdateData(PlayerInfo playerInfo)
        {
            OfferPacksInfos = playerInfo.offerPacksInfos;
            OfferedBundles = playerInfo.offeredBundles;
            bool bundles = false,
                packs = false,
                vip = false;
            foreach (var offered in playerInfo.offeredBundles)
                switch (offered.type)
                {
                    case OfferedBundle.Type.CYCLED_SEGMENTED
                    or OfferedBundle.Type.CHALLENGE_OFFER
                    or OfferedBundle.Type.SURVIVAL_OFFER
                        when LiveContent.GetShopBundle(offered.bundleId) is { IsVipOffer: true }:
                        vip |= UpdateBundle(vipShopBundles, offered, VipShopBundlesChanged);
                        break;
                    case OfferedBundle.Type.CYCLED_SEGMENTED
                    or OfferedBundle.Type.CHALLENGE_OFFER
                    or OfferedBundle.Type.SURVIVAL_OFFER
                    or OfferedBundle.Type.SHOP_BUNDLE:
                        bundles |= UpdateBundle(shopBundles, offered, ShopBundlesChanged);
                        break;
                    case OfferedBundle.Type.CUSTOM_OFFER_PACK:
                        bundles |= Update(
                            customShopBundles,
                            offered,
                            each => each.InstanceId == offered.id,
                            () => LiveContent.GetShopBundle(offered.bundleId) is { } content ? new(content) : null,
                            ShopBundlesChanged
                        );
                        break;
                    case OfferedBundle.Type.OFFER_PACK:
                        packs |= UpdateOfferPack(offered);
                        break;
                    case OfferedBundle.Type.CUSTOM_OFFER:
                        packs |= UpdateCustomOfferPack(offered);
                        break;
                }
            if (bundles)
                ShopBundlesChanged.Invoke();
            if (packs)
                OfferPacksChanged.Invoke();
            if (vip)
                VipShopBundlesChanged.Invoke();
            return bundles || packs || vip;
        }

        static bool UpdateBundle(List<ShopBundleModel> family, OfferedBundle offered, OrderedDelegate changed) =>
            Update(
                family,
                offered,
                each => each.Id == offered.bundleId,
                () => LiveContent.GetShopBundle(offered.bundleId) is { } content ? new(content) : null,
                changed
            );

        /// <summary>Something new is a change, whatever it says; a design that nobody knows is none.</summary>
        /// <param name="changed">Also told when its time is over, whatever the server says then.</param>
        static bool Update<T>(
            List<T> family,
            OfferedBundle offered,
            Predicate<T> isIt,
            Func<T?> create,
            OrderedDelegate changed
        )
            where T : ShopBundleModel
        {
            if (family.Find(isIt) is { } known)
                return known.Update(offered);
            if (create() is not { } bundle)
                return false;
            bundle.Update(offered);
            bundle.Register(() =>
            {
                if (bundle.ExpireTime.IsFinished)
                    changed.Invoke();
            });
            family.Add(bundle);
            return true;
        }

        bool UpdateOfferPack(OfferedBundle offered)
        {
            if (offerPacks.Find(each => each.Id == offered.id) is { } known)
            {
                known.CalculatePotentialLevel(Game.PlayerManager.Player.Backpack);
                return known.Update(offered);
            }
            return LiveContent.GetOfferPack(offered.bundleId) is { } content
                && Add(offerPacks, new(content, offered.id!, Game.PlayerManager.Player.Profile), offered);
        }

        bool UpdateCustomOfferPack(OfferedBundle offered)
        {
            if (customOfferPacks.Find(each => each.Id == offered.id) is { } known)
                return known.Update(offered);
            return LiveContent.GetOfferPack(offered.offerpackTemplateId) is { } content
                && Add(
                    customOfferPacks,
                    new(
                        content,
                        LiveContent.GetShopBundle(offered.shopBundleTemplateId),
                        LiveContent.GetInAppPurchasePrice(offered.customPriceId),
                        offered.id!,
                        Game.PlayerManager.Player.Profile
                    ),
                    offered
                );
        }

        bool Add<T>(List<T> family, T pack, OfferedBundle offered)
            where T : OfferPackModel
        {
            pack.Update(offered);
            pack.CalculatePotentialLevel(Game.PlayerManager.Player.Backpack);
            pack.Register(OfferPackExpired);
            family.Add(pack);
            return true;
        }

        /// <summary>Also when it was bought, or has another price.</summary>
        void OfferPackExpired()
        {
            OfferPacksChanged.Invoke();
            RefreshBestOffer();
        }

        void RefreshBestOffer() => BestOfferModel.Value = BestOfferPack;

        void OnModelUpdated() => HasNewBundle |= shopBundles.Exists(each => each.CanBeBought);
    }
}
