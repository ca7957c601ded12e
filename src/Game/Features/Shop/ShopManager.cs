using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public ShopManager ShopManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Shop
{
    /// <summary>Buys things, and finds out first whether the player can pay.</summary>
    public partial class ShopManager : AbstractRequestGameManager
    {
        /// <summary>The check that is under way; a new one takes its place.</summary>
        ResourceCheck? pending;

        sealed record ResourceCheck(
            Action<SinglePriceContentModel>? Ok,
            Action? Fail,
            Action<ShopEnterModel?>? GoToInAppPurchase,
            ShopEnterModel? Enter
        );

        public bool HasResources(ResourceType type, int amount) =>
            Game.PlayerManager.Player.Resources.GetResource(type) is { } owned && owned.Amount >= amount;

        public bool HasResources(SinglePriceContentModel price) => HasResources(price.ResourceType, price.Price);

        public void CheckResources(
            PriceContentModel price,
            Action<SinglePriceContentModel>? onOk,
            ShopEnterModel? enterModel
        ) => CheckResources(price, onOk, null, enterModel);

        public void CheckResources(
            PriceContentModel price,
            Action<SinglePriceContentModel>? onOk,
            Action? onFail,
            ShopEnterModel? enterModel
        ) => CheckResources(price, onOk, onFail, null, enterModel);

        /// <summary>
        /// Tells which single price is to be paid when the player has enough. When not, the player is offered the other
        /// price, or told how to get more; one of the three actions is called at the end.
        /// </summary>
        /// <param name="onGoToInAppPurchase">Leads to where more can be had; without one, to what the shop has of it.</param>
        public virtual void CheckResources(
            PriceContentModel price,
            Action<SinglePriceContentModel>? onOk,
            Action? onFail,
            Action<ShopEnterModel?>? onGoToInAppPurchase,
            ShopEnterModel? enterModel
        )
        {
            // Whoever asked before gets an answer, too.
            Take()?.Fail?.Invoke();
            pending = new(onOk, onFail, onGoToInAppPurchase, enterModel);
            Check(price, price.DefaultPrice, ChangeStateFlag.Add);
        }

        /// <summary>
        /// Leads to more of what is missing, which need not be what the default price asks for. Whoever waits for the
        /// purchase would wait for ever: the player comes back and presses again.
        /// </summary>
        Action<ShopEnterModel?>? Shopping(ResourceCheck check, SinglePriceContentModel missing) =>
            WayToMore(missing) is { } way
                ? enter =>
                {
                    check.Fail?.Invoke();
                    way(enter);
                }
                : null;

        /// <summary>The button of a price popup was pressed: what comes of it takes the popup's place.</summary>
        internal void CheckResourcesFromPopup(PriceContentModel price, bool useAlternativePrice) =>
            Check(price, useAlternativePrice ? price.AlternativePrice : price.DefaultPrice, ChangeStateFlag.Replace);

        void Check(PriceContentModel price, SinglePriceContentModel? single, ChangeStateFlag flag)
        {
            var popups = Game.PopupsManager;
            if (single is null)
                Take()?.Fail?.Invoke();
            else if (HasResources(single))
            {
                if (flag == ChangeStateFlag.Replace)
                    Game.GameStateMachine.RemoveLastState();
                Take()?.Ok?.Invoke(single);
            }
            else if (price.AlternativePrice is { Price: > 0 } other && other != single)
                EndWith(
                    Game.PopupsManager.OpenPopup(
                        BasePopupModel.CreateSimplePricePopupModel(
                            Phrasel.GetPhrasel("buyWithHC"),
                            Phrasel.GetPhrasel("buyWithHcDescription", Missing(single)),
                            price,
                            useAlternativePrice: true
                        ),
                        flag
                    ),
                    (check, button) =>
                    {
                        // Its price button goes on with the check.
                        if (button == PopupButtonType.None)
                            Fail(check, button);
                    }
                );
            else if (single.ResourceType == ResourceType.HARD_CURRENCY)
                TellMissing(single, "goToShopTitle", "goToShopDescription", "notEnough.pearls", flag);
            else if (single.ResourceType == ResourceType.SOFT_CURRENCY)
                TellMissing(
                    single,
                    "goToShopSoftCurrencyTitle",
                    "goToShopSoftCurrencyDescription",
                    "notEnough.coins",
                    flag
                );
            else if (TellWhereToWin(single.ResourceType.Id, flag))
                Take()?.Fail?.Invoke();
            else
                EndWith(OpenEventCurrencyPopup(single.ResourceType.Id, flag), Fail);
        }

        /// <summary>Some events have a popup with the ways to their currency; false for the others.</summary>
        internal bool TellWhereToWin(string currencyId, ChangeStateFlag flag)
        {
            if (LiveContent.GetEventCurrency(currencyId) is not { IsNavigationPopupEnabled: true } currency)
                return false;
            Game.GameStateMachine.ChangeState<CurrencyNavigationPopupState, CurrencyNavigationPopupModel>(
                new(currency),
                flag
            );
            return true;
        }

        SimplePopupState OpenEventCurrencyPopup(string currencyId, ChangeStateFlag flag) =>
            Game.PopupsManager.OpenOkPopup(
                OwnText(LiveContent.GetEventCurrency(currencyId)?.EcShopPopupTitle)
                    ?? "event_currency_default_popup_title",
                OwnText(LiveContent.GetEventCurrency(currencyId)?.EcShopPopupDescription)
                    ?? "event_currency_default_popup_desc",
                flag
            );

        /// <summary>None where the design leaves it to the usual one.</summary>
        static string? OwnText(string? key) => string.IsNullOrEmpty(key) ? null : key;

        /// <summary>Without a shop the player reads how much is missing, and how to win it.</summary>
        void TellMissing(
            SinglePriceContentModel price,
            string title,
            string withShop,
            string withoutShop,
            ChangeStateFlag flag
        )
        {
            if (pending is { } asked && (asked.GoToInAppPurchase ?? Shopping(asked, price)) is { } go)
                EndWith(
                    Game.PopupsManager.OpenOkCancelPopup(title, withShop, changeStateFlag: flag),
                    (check, button) =>
                    {
                        if (button != PopupButtonType.Ok)
                            Fail(check, button);
                        else if (Take(check))
                            go(check.Enter);
                    }
                );
            else
                EndWith(
                    Game.PopupsManager.OpenPopup(
                        BasePopupModel.CreateOkPopupModel(
                            Phrasel.GetPhrasel(title),
                            Phrasel.GetPhrasel(withoutShop, Missing(price)),
                            PopupType.Info,
                            "ok"
                        ),
                        flag
                    ),
                    Fail
                );
        }

        int Missing(SinglePriceContentModel price) =>
            price.Price - (Game.PlayerManager.Player.Resources.GetResource(price.ResourceType)?.Amount ?? 0);

        /// <summary>The check that is under way ends when the popup has closed.</summary>
        void EndWith(SimplePopupState popup, Action<ResourceCheck, PopupButtonType> end)
        {
            if (pending is { } check)
                popup.WaitForResultAsync(button => end(check, button));
        }

        void Fail(ResourceCheck check, PopupButtonType _)
        {
            if (Take(check))
                check.Fail?.Invoke();
        }

        /// <summary>False when another one has taken its place.</summary>
        bool Take(ResourceCheck check) => ReferenceEquals(check, pending) && Take() is not null;

        ResourceCheck? Take()
        {
            var check = pending;
            pending = null;
            return check;
        }
    }
}
