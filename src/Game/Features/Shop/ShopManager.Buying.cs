using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Shop;

/// <summary>Buys for money of the game, and takes the player to where he can.</summary>
public partial class ShopManager
{
    TimerTask? refreshShopTimer;

    /// <summary>A purchase that the server has not answered yet: nothing else is bought meanwhile.</summary>
    bool isBuying;

    /// <summary>Raised whenever something has come to the shop or gone.</summary>
    public OrderedDelegate<IReadOnlyList<ShopTabModel>> ShopTabsUpdated { get; } = new();

    /// <summary>What has come since the player was last there.</summary>
    public ShopNewItemsModel NewItemsModel { get; } = new();

    public bool IsOpen => !Game.LockFeatureManager.IsLocked(LockFeatureType.SHOP);

    public override void OnGameStarted()
    {
        base.OnGameStarted();
        Register<ShopAdditionalItemsMessage>(HandleShopAdditionalItemsMessage);
        Game.ShortcutManager.AddOpener(ShortcutType.SHOP, Open);
        Game.MainScreenWindowManager.AddPlank(() =>
        {
            if (!LiveContent.AllShopCategories.Any())
                return null;
            var isFree =
                CheckIfFreeItemAvailable()
                && FreeLabelCanvasElement.CheckIfEnabledInLiveContent(FreeLabelPlacement.MAINSCREEN_SHOP_ICON);
            var door = LiveContent.Settings.NewShopIconPositionEnabled ? Door.Menu : Door.Harbour;
            return new(door, "shop.title", "shop", () => OpenShop(ShopEnterModel.FromMainscreenButton()))
            {
                Line =
                    isFree ? Phrasel.GetPhrasel("shop.free")
                    : NewItemsModel.NewItemsCount > 0
                        ? Phrasel.GetPhrasel("shop.newThings", NewItemsModel.NewItemsCount)
                    : "",
                Badge = isFree ? 1 : 0,
                Hops = LiveContent.Settings.EnableShopButtonAnimation,
                Lock = LockFeatureType.SHOP,
            };
        });
    }

    /// <summary>A shortcut may name what the player is to see there: the first of it that is sold now.</summary>
    bool Open(ShortcutContentModel shortcut)
    {
        var wanted = shortcut.FirstValue(
            ShortcutParameterType.SHOP_ITEM_ID,
            id => OnSale.Any(item => ShopHelper.IsOrHolds(item, id))
        );
        if (!IsOpen || (wanted is null && shortcut.HasParameter(ShortcutParameterType.SHOP_ITEM_ID)))
            return false;
        OpenShop(ShopEnterModel.FromEventGoal(), itemId: wanted);
        return true;
    }

    readonly HashSet<string> invalidItems = [];

    /// <summary>Something lies in the shop that nobody can buy: makers read of it, once.</summary>
    public void NotifyInvalidBuyItem(IShopItem item)
    {
        if (!invalidItems.Add(item.Id))
            return;
        Log.Error($"Invalid Shop Item with id {item.Id}.", "Store");
        if (item is IInAppShopItem { Fault: { } fault })
            Log.Error($"Shop Item with id {item.Id} {fault}", "InvalidShopPacks");
    }

    /// <summary>All that the player can see in the shop now.</summary>
    public IEnumerable<IShopItem> OnSale =>
        Game.ShopCategoriesManager.ShopCategories.SelectMany(each => each.ShopItems).Where(ShopHelper.IsOnSale);

    public void SignalCategoriesUpdated() => ShopTabsUpdated.Invoke(Game.ShopTabsManager.ShopTabs);

    /// <param name="category">The player has come for anything of such a category.</param>
    /// <param name="itemId">What he has come for, by its own id or that of a thing in it.</param>
    public void OpenShop(ShopEnterModel enterModel, ShopItemType? category = null, string? itemId = null)
    {
        NotifyShopEnter(enterModel);
        NewItemsModel.NewItemsCount = 0;
        Game.OfferedBundleManager.HasNewBundle = false;
        Game.GameStateMachine.ChangeState<ShopWindowState, ShopWindowModel>(
            new(Game.ShopTabsManager.ShopTabs)
            {
                Wanted =
                    itemId
                    ?? Game.ShopCategoriesManager.ShopCategories.Where(each => each.ShopItemType == category)
                        .SelectMany(each => each.ShopItems)
                        .FirstOrDefault(ShopHelper.IsOnSale)
                        ?.Id,
            }
        );
    }

    /// <summary>What belongs to a window is bought there, or in the shop, as the design has it.</summary>
    public async Task BuyBundle(ShopBundleModel bundle, bool isSoldHere, ShopEnterModel enterModel)
    {
        if (!isSoldHere)
            OpenShop(enterModel, itemId: bundle.InstanceId);
        else if (await Buy(new ShopBundleShopItemModel(bundle), PurchaseSourceType.SHOP_DIRECT) is { } reward)
            await Game.ClaimableRewardManager.ClaimRewardAsync(reward, autoClaim: false);
    }

    /// <summary>Lets the player buy one thing where he is.</summary>
    /// <param name="inDuel">Before a fight: it is taken along at once.</param>
    public void OpenItem(IShopItem item, ShopEnterModel enterModel, bool inDuel = false)
    {
        NotifyShopEnter(enterModel);
        Game.GameStateMachine.ChangeState<ShopItemPopupState, ShopItemPopupModel>(
            new(item, inDuel),
            ChangeStateFlag.Add
        );
    }

    public void NotifyShopEnter(ShopEnterModel model) => SendNotification(model.ToProto());

    /// <summary>Tells where more of a resource can be had: in the shop, if that has any.</summary>
    public virtual void OpenResourcePopup(string resourceId)
    {
        // The village makes its goods itself, and knows where.
        if (LiveContent.VillageSettings.ResourceIds.Contains(resourceId) && Game.VillageManager.IsAvailable)
        {
            MainThread.Forget(Game.VillageManager.Navigator.OpenPricePopup(new(1, resourceId)));
            return;
        }
        var type = new ResourceType(resourceId);
        if (IsOpen && GoodsWith(type).Any())
        {
            NotifyShopEnter(type == ResourceType.HARD_CURRENCY ? ShopEnterModel.FromHC() : ShopEnterModel.FromSC());
            Game.GameStateMachine.ChangeState<SingleShopCategoryState, ResourceShopModel>(
                new(type),
                ChangeStateFlag.Add
            );
            return;
        }
        if (TellWhereToWin(resourceId, ChangeStateFlag.Add))
            return;
        var title =
            OwnText(LiveContent.GetEventCurrency(resourceId)?.EcShopPopupTitle)
            ?? LiveContent.GetResourcePackElement(resourceId)?.TranslationId
            ?? "event_currency_default_popup_title";
        if (IsOpen && type == ResourceType.HARD_CURRENCY && Game.GameStateMachine.CurrentState is not ShopWindowState)
            Game.PopupsManager.OpenPopup(
                    Ui.Shared.BasePopupModel.CreateOkPopupModel(
                        Localization.Phrasel.GetPhrasel(title),
                        Localization.Phrasel.GetPhrasel("shop.pearls.how"),
                        Ui.Shared.PopupType.Info,
                        "shop.toStars",
                        showCloseButton: true
                    )
                )
                .WaitForResultAsync(button =>
                {
                    if (button == Ui.Shared.PopupButtonType.Ok)
                        Game.StarMeterManager.OpenStarMeterWindow();
                });
        else
            Game.PopupsManager.OpenOkPopup(
                title,
                resourceId switch
                {
                    ResourceTypes.SOFT_CURRENCY => "resource_shop_sc_description",
                    ResourceTypes.HARD_CURRENCY => "resource_shop_hc_description",
                    _ => OwnText(LiveContent.GetEventCurrency(resourceId)?.EcShopPopupDescription)
                        ?? "event_currency_default_popup_desc",
                }
            );
    }

    /// <summary>What brings more of a resource and can be bought now.</summary>
    public IEnumerable<IShopItem> GoodsWith(ResourceType type)
    {
        var kind =
            type == ResourceType.SOFT_CURRENCY ? ShopItemType.SOFT_CURRENCY
            : type == ResourceType.HARD_CURRENCY ? ShopItemType.IN_APP_PURCHASE
            : type == ResourceType.PLAIN_BAIT ? ShopItemType.PLAIN_BAIT
            : ShopItemType.GENERIC;
        return Game.ShopCategoriesManager.GetCategory(kind)
                ?.ShopItems.Where(item =>
                    item.IsBuyable
                    && ShopHelper.IsOnSale(item)
                    && (kind != ShopItemType.GENERIC || item.Reward?.GetResourceAmount(type) > 0)
                )
            ?? [];
    }

    Action<ShopEnterModel?>? WayToMore(SinglePriceContentModel? price) =>
        price is not null && IsOpen && GoodsWith(price.ResourceType).Any()
            ? enter =>
            {
                if (enter is not null)
                    NotifyShopEnter(enter);
                Game.GameStateMachine.ChangeState<SingleShopCategoryState, ResourceShopModel>(
                    new(price.ResourceType),
                    ChangeStateFlag.Add
                );
            }
            : null;

    /// <summary>Looks into the wallet first, and says what is missing.</summary>
    /// <returns>What was bought; none when it was too dear.</returns>
    public Task<ClaimableRewardModel?> Buy(IShopItem item, PurchaseSourceType source, bool inDuel = false)
    {
        if (item is IInAppShopItem { IsBuyable: true, Money: { UseAltInGamePrice: false } money } forMoney)
            return Game.PaymentManager.BuyItem(money, item.Id, forMoney.PackType, source);
        var end = new TaskCompletionSource<ClaimableRewardModel?>();
        if (isBuying || !item.IsBuyable || (item.Money is { } both ? both.AltInGamePrice : item.Price) is not { } price)
            end.SetResult(null);
        else
            CheckResources(
                price,
                single => MainThread.Forget(Send(single)),
                () => end.TrySetResult(null),
                ShopEnterModel.FromResourceDeficiency.ToBuyShopItem(item.Id, inDuel)
            );
        return end.Task;

        async Task Send(SinglePriceContentModel single)
        {
            try
            {
                end.TrySetResult(await SendBuyRequestAsync(item, single, source));
            }
            catch (Exception e)
            {
                end.TrySetException(e);
            }
        }
    }

    /// <summary>For whoever has looked into the wallet already.</summary>
    public Task<ClaimableRewardModel?> BuyWithoutCheckAsync(IShopItem item) =>
        item.DefaultPrice is { } price
            ? SendBuyRequestAsync(item, price, PurchaseSourceType.SHOP_DIRECT)
            : Task.FromResult<ClaimableRewardModel?>(null);

    /// <summary>One purchase at a time: a second press while the first is under way buys nothing.</summary>
    public async Task<ClaimableRewardModel?> SendBuyRequestAsync(
        IShopItem item,
        SinglePriceContentModel price,
        PurchaseSourceType source
    )
    {
        if (isBuying)
            return null;
        isBuying = true;
        try
        {
            var amount = item.MultiplePurchaseAmount;
            Log.Info($"Buy {item.Id} x{amount}", "Store");
            ClaimableReward? reward;
            if (item is InAppPurchaseShopItemModel)
                reward = (
                    await SendRequest<BuyPearlPackReply>(
                        new BuyPearlPackRequest { pearlPackId = item.Id, priceId = price.Id }
                    )
                ).reward;
            else if (ShopHelper.IsOffer(item.ShopItemType))
                reward = (
                    await SendRequest<PurchaseOfferedBundleReply>(
                        new PurchaseOfferedBundleRequest
                        {
                            id = item.Id,
                            priceId = price.Id,
                            amount = (uint)amount,
                            purchaseSource = source.Convert(),
                        }
                    )
                ).reward;
            else
                reward = (
                    await SendRequest<BuyReply>(
                        new BuyRequest
                        {
                            packId = item.Id,
                            priceId = price.Id,
                            amount = amount,
                        }
                    )
                ).reward;
            item.SignalBought();
            Sound.PlaySmall("bought");
            // Some servers give it at once: there is nothing to unpack.
            return ClaimableRewardModel.Create(reward);
        }
        finally
        {
            isBuying = false;
        }
    }

    /// <summary>Something in the shop costs nothing.</summary>
    public bool CheckIfFreeItemAvailable() => Game.ShopTabsManager.ShopTabs.Any(tab => tab.HasFreeOffer);

    void HandleShopAdditionalItemsMessage(ShopAdditionalItemsMessage message)
    {
        ShopAdditionalItemsGroupMessage[] groups = [.. message.lures, .. message.premiumBoosters];
        // The server counts anew each time.
        NewItemsModel.NewItemsCount = groups.Sum(group => group.newItemsCount);
        int[] ends =
        [
            .. groups.Select(group => group.lifetime),
            .. message.skillTokenPacks.Select(pack => (int)pack.timeToEnd).Where(left => left > 0),
        ];
        if (ends.Length > 0)
            ScheduleRefresh(ends.Min());
        var categories = Game.ShopCategoriesManager;
        var hasChanged =
            Update(categories.GetCategory(ShopItemType.LURE), message.lures)
            | Update(categories.GetCategory(ShopItemType.BOOSTER), message.premiumBoosters)
            | categories.UpdateBoosters(message.boosters)
            | categories.UpdateSkillTokens(message.skillTokenPacks);
        if (hasChanged)
            SignalCategoriesUpdated();

        static bool Update(ShopCategoryModel? category, List<ShopAdditionalItemsGroupMessage> groups) =>
            category is AdditionalItemShopCategoryModel known && known.UpdateAndCheckForNew(groups);
    }

    /// <summary>The goods of the day are over then. Never at once: that would ask without end.</summary>
    void ScheduleRefresh(int seconds)
    {
        refreshShopTimer?.Dispose();
        refreshShopTimer = TimerTask.CreateAndSchedule(
            () => SendNotification(new RefreshRequest()),
            Math.Max(30, seconds),
            "ShopManagerRefreshTimer",
            this
        );
    }
}

/// <summary>The badge of the shop.</summary>
public sealed class ShopNewItemsModel : UpdatableModel, IAmountNotification
{
    int newItemsCount;

    public int NewItemsCount
    {
        get => newItemsCount;
        set => UpdateValue(ref newItemsCount, value);
    }

    public int GetAmountNotification() => newItemsCount;
}
