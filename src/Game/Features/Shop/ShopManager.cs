using Tarnhook.Content;
using Tarnhook.Features.Shop;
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
    /// <summary>Why the player comes to the shop.</summary>
    public sealed record ShopEnterModel(string Source, string? ItemId = null);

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
        ) => CheckResources(price, onOk, onFail, GoToShopAndShowInAppPurchase, enterModel);

        /// <summary>
        /// Tells which single price is to be paid when the player has enough. When not, the player is offered the other
        /// price, or the way to get more; one of the three actions is called at the end.
        /// </summary>
        public virtual void CheckResources(
            PriceContentModel price,
            Action<SinglePriceContentModel>? onOk,
            Action? onFail,
            Action<ShopEnterModel?>? onGoToInAppPurchase,
            ShopEnterModel? enterModel
        )
        {
            pending = new(onOk, onFail, onGoToInAppPurchase, enterModel);
            Check(price, price.DefaultPrice, ChangeStateFlag.Add);
        }

        /// <summary>The button of a price popup was pressed: what comes of it takes the popup's place.</summary>
        internal void CheckResourcesFromPopup(PriceContentModel price, bool useAlternativePrice) =>
            Check(price, useAlternativePrice ? price.AlternativePrice : price.DefaultPrice, ChangeStateFlag.Replace);

        /// <summary>Tells where more of a resource can be had.</summary>
        public virtual void OpenResourcePopup(string resourceId) =>
            Game.PopupsManager.OpenOkPopup(
                LiveContent.GetResourcePackElement(resourceId)?.TranslationId ?? "event_currency_default_popup_title",
                resourceId switch
                {
                    ResourceTypes.SOFT_CURRENCY => "resource_shop_sc_description",
                    ResourceTypes.HARD_CURRENCY => "resource_shop_hc_description",
                    _ => "event_currency_default_popup_desc",
                }
            );

        /// <summary>The shop window takes the player there as soon as there is one.</summary>
        public virtual void GoToShopAndShowInAppPurchase(ShopEnterModel? enterModel) { }

        void Check(PriceContentModel price, SinglePriceContentModel? single, ChangeStateFlag flag)
        {
            if (single is null)
                return;
            if (HasResources(single))
            {
                if (flag == ChangeStateFlag.Replace)
                    Game.GameStateMachine.RemoveLastState();
                Take()?.Ok?.Invoke(single);
            }
            else if (price.AlternativePrice is { Price: > 0 } other && other != single)
                Game.PopupsManager.OpenPricePopup("buyWithHC", "buyWithHcDescription", price, true, flag);
            else if (single.ResourceType == ResourceType.HARD_CURRENCY)
                OfferShop("goToShopTitle", "goToShopDescription", flag);
            else if (single.ResourceType == ResourceType.SOFT_CURRENCY)
                OfferShop("goToShopSoftCurrencyTitle", "goToShopSoftCurrencyDescription", flag);
            else
                Game.PopupsManager.OpenOkPopup(
                    "event_currency_default_popup_title",
                    "event_currency_default_popup_desc",
                    flag
                );
        }

        void OfferShop(string title, string description, ChangeStateFlag flag) =>
            Game
                .PopupsManager.OpenOkCancelPopup(title, description, changeStateFlag: flag)
                .WaitForResultAsync(button =>
                {
                    var check = Take();
                    if (button == PopupButtonType.Ok)
                        check?.GoToInAppPurchase?.Invoke(check.Enter);
                    else
                        check?.Fail?.Invoke();
                });

        ResourceCheck? Take()
        {
            var check = pending;
            pending = null;
            return check;
        }
    }
}
