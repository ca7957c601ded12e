using Tarnhook.Content;
using Tarnhook.Features.LittleShops;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public StandaloneShopManager StandaloneShopManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.LittleShops
{
    /// <summary>Knows which small shops are there, and buys in them.</summary>
    public sealed class StandaloneShopManager : AbstractRequestGameManager
    {
        readonly List<ClaimableRewardModel> rewardsToClaim = [];
        readonly List<ClaimableRewardModel> thresholdRewardsToClaim = [];

        public AvailableStandaloneShopsModel AvailableStandaloneShops { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<StandaloneShopOffersStatusNotification>(AvailableStandaloneShops.Update);
            Register<StandaloneShopThresholdRewardNotification>(ClaimThresholdReward);
            Game.ShopCategoriesManager.Add(
                ShopItemType.STANDALONE_SHOP,
                () =>
                    LiveContent.Settings.StandaloneShopEnabled
                        ? AvailableStandaloneShops
                            .ActiveShops.Where(each => each.ShowAsItemInShop)
                            .Select(each => new StandaloneShopItemSlotModel(each))
                        : []
            );
            Game.MainScreenWindowManager.AddTip(TipOfVisit);
            Game.MainScreenWindowManager.AddPlanks(() =>
                OnMainScreen.Select(each => new Plank(
                    Door.Harbour,
                    "shop.title",
                    "token",
                    () => OpenStandaloneShop(each)
                )
                {
                    Name = Localization.Phrasel.GetPhrasel(each.Style.TranslationId),
                    Until = each.Status.TimeToRefresh,
                })
            );
            AvailableStandaloneShops.Register(() => Game.ShopCategoriesManager.Refresh(ShopItemType.STANDALONE_SHOP));
            Game.ShortcutManager.AddOpener(
                ShortcutType.STANDALONE_SHOP,
                shortcut =>
                    shortcut.TryFind(
                        ShortcutParameterType.SHOP_ID,
                        wanted => TryGetShop(wanted) is { IsActive: true },
                        out var id
                    ) && OpenStandaloneShop(TryGetShop(id))
            );
        }

        IEnumerable<StandaloneShopModel> OnMainScreen =>
            LiveContent.Settings.StandaloneShopEnabled
                ? AvailableStandaloneShops.ActiveShops.Where(each => each.ShowOnMainscreen)
                : [];

        /// <summary>Once for each visit, and only to who can pay for something.</summary>
        Tip? TipOfVisit() =>
            OnMainScreen.FirstOrDefault(each => each.GetAmountNotification() > 0 && each.Offers.Any(IsInReach))
                is { } shop
                ? new(
                    Pull.Ending,
                    "token",
                    Localization.Phrasel.GetPhrasel(
                        "littleShop.tip",
                        Localization.Phrasel.GetPhrasel(shop.Style.TranslationId)
                    ),
                    Localization.Phrasel.GetPhrasel("littleShop.tipWhy"),
                    () => OpenStandaloneShop(shop)
                )
                {
                    Until = shop.Status.TimeToRefresh,
                }
                : null;

        bool IsInReach(StandaloneShopOfferModel offer) =>
            offer.CanBeBought && offer.PriceContent?.DefaultPrice is { } price && Game.ShopManager.HasResources(price);

        public StandaloneShopModel? TryGetShop(string? id) => AvailableStandaloneShops.TryGetShop(id);

        public void RefreshShop(string id) => AvailableStandaloneShops.RefreshShop(id);

        /// <param name="shopModel">None for the best of those that are there.</param>
        /// <returns>False when there is none.</returns>
        public bool OpenStandaloneShop(StandaloneShopModel? shopModel = null)
        {
            if (!LiveContent.Settings.StandaloneShopEnabled)
            {
                Log.Warning("Trying to open standalone shop when disabled", "StandaloneShop");
                return false;
            }
            if (
                (shopModel ?? AvailableStandaloneShops.ActiveShops.MaxBy(each => each.Priority))
                is not { IsActive: true } shop
            )
                return false;
            var windows = Game.GameStateMachine;
            if (windows.CurrentState is StandaloneShopState open)
                open.ForceSelectShop(shop);
            else
                windows.ChangeState<StandaloneShopState, StandaloneShopMainModel>(new(shop));
            return true;
        }

        /// <summary>Looks into the wallet first. What was bought waits for <see cref="ClaimRewards"/>.</summary>
        public void PurchaseStandaloneShopItem(
            StandaloneShopOfferModel offer,
            Action onBuyCompleted,
            Action onBuyFailed
        ) => Purchase(offer, offer.PriceContent, onBuyCompleted, onBuyFailed);

        /// <summary>The same for what a store would sell, and the game sells, too.</summary>
        public void PurchaseStandaloneShopItemForAltPrice(
            StandaloneShopOfferModel offer,
            Action onBuyCompleted,
            Action onBuyFailed
        ) => Purchase(offer, offer.InAppPrice?.AltInGamePrice, onBuyCompleted, onBuyFailed);

        void Purchase(
            StandaloneShopOfferModel offer,
            PriceContentModel? price,
            Action onBuyCompleted,
            Action onBuyFailed
        )
        {
            if (price is null)
                onBuyFailed();
            else
                Game.ShopManager.CheckResources(
                    price,
                    single => MainThread.Forget(Finish(BuyOffer(offer, single), onBuyCompleted, onBuyFailed)),
                    onBuyFailed,
                    ShopEnterModel.FromStandaloneShop()
                );
        }

        async Task<ClaimableRewardModel?> BuyOffer(StandaloneShopOfferModel offer, SinglePriceContentModel price)
        {
            var reply = await SendRequest<StandaloneShopOfferBuyReply>(
                new StandaloneShopOfferBuyRequest
                {
                    shopId = offer.Shop.Id,
                    offerId = offer.Id,
                    priceId = price.Id,
                    amount = 1,
                }
            );
            return Game.RewardManager.Create(reply.reward);
        }

        /// <summary>The same for money, in a store.</summary>
        public void PurchaseStandaloneShopItemInStore(
            StandaloneShopOfferModel offer,
            InAppPriceModel price,
            Action onBuyCompleted,
            Action onBuyFailed
        ) =>
            MainThread.Forget(
                Finish(
                    Game.PaymentManager.BuyItem(price, offer.Id, PurchasePackTypeEnum.STANDALONE_SHOP_OFFER),
                    onBuyCompleted,
                    onBuyFailed
                )
            );

        async Task Finish(Task<ClaimableRewardModel?> purchase, Action onBuyCompleted, Action onBuyFailed)
        {
            ClaimableRewardModel? reward = null;
            try
            {
                reward = await purchase;
            }
            finally
            {
                // Who refuses sends no reward, or nothing at all.
                if (reward is null)
                    onBuyFailed();
            }
            if (reward is null)
                return;
            OnInAppRewardReceived(reward);
            onBuyCompleted();
        }

        /// <summary>Something was paid while the shop was open.</summary>
        public void OnInAppRewardReceived(ClaimableRewardModel reward) => rewardsToClaim.Add(reward);

        void ClaimThresholdReward(StandaloneShopThresholdRewardNotification notification) =>
            thresholdRewardsToClaim.AddRange(
                notification.thresholdRewards.Select(each => Game.RewardManager.Create(each))
            );

        /// <summary>Shows what was bought.</summary>
        public Task ClaimRewards() => Claim(rewardsToClaim);

        /// <summary>Shows the presents that the purchases have brought.</summary>
        public Task ClaimThresholdsRewards() => Claim(thresholdRewardsToClaim);

        async Task Claim(List<ClaimableRewardModel> rewards)
        {
            ClaimableRewardModel[] now = [.. rewards];
            rewards.Clear();
            if (now.Length > 0)
                await Game.ClaimableRewardManager.ClaimRewardsAsync(now, autoClaim: false);
        }

        public void MarkOffersAsSeen(StandaloneShopModel shop)
        {
            var request = new MarkStandaloneShopOffersAsSeenRequest();
            request.offerIds.AddRange(shop.GetUnseenOffers().Select(each => each.Id));
            MainThread.Forget(AskUntilAnswered<MarkStandaloneShopOffersAsSeenReply>(request));
            shop.MarkOffersAsSeen();
        }
    }

    /// <summary>A small shop on a shelf of the large one.</summary>
    public sealed class StandaloneShopItemSlotModel(StandaloneShopModel shop) : UpdatableModel, IOpensWindow
    {
        public StandaloneShopModel ShopModel => shop;
        public string Id => shop.Id;
        public string TranslationId => shop.Style.TranslationId;
        public string Title => Localization.Phrasel.GetPhrasel(TranslationId);
        public PriceContentModel? Price => null;
        public ShopItemType ShopItemType => ShopItemType.STANDALONE_SHOP;
        public RewardContentModel? Reward => null;
        public int PurchaseLeft => 1;
        public TimeModel? EndTime => shop.Status.TimeToRefresh;
        public Assets.AssetBundleEntryModel Picture => shop.Style.IconInShop;

        /// <summary>The dearest first.</summary>
        public IEnumerable<PackAmountElementContentModel> Things =>
            shop
                .Offers.Where(each => each.CanBeBought)
                .OrderByDescending(each => each.PointsForPurchase)
                .Select(each => each.Reward?.FirstPackElement)
                .OfType<PackAmountElementContentModel>();

        public void OpenWindow(Game game) => game.StandaloneShopManager.OpenStandaloneShop(shop);
    }
}
