using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class PopupElements
{
    public static void Build(Node sheet)
    {
        string Text(string key) => Phrasel.GetPhrasel(key);
        string title = Text("goToShopSoftCurrencyTitle");
        BasePopupModel[] popups =
        [
            BasePopupModel.CreateOkPopupModel(title, Phrasel.GetPhrasel("notEnough.coins", 120), PopupType.Info, "ok"),
            BasePopupModel.CreateOkPopupModel(
                Text("goToShopTitle"),
                Text("resource_shop_hc_description"),
                PopupType.Info,
                "ok"
            ),
            BasePopupModel.CreateOkCancelPopupModel(title, Text("goToShopSoftCurrencyDescription")),
            BasePopupModel.CreateOkPopupModel(
                Text("session.superseded.title"),
                Text("session.superseded.description"),
                PopupType.Critical,
                "session.superseded.restart"
            ),
            BasePopupModel.CreateSimplePricePopupModel(
                Text("buyWithHC"),
                Phrasel.GetPhrasel("buyWithHcDescription", 120),
                new PriceContentModel(new SinglePriceContentModel(ResourceType.HARD_CURRENCY, 40, "p")),
                false
            ),
            new()
            {
                Title = title,
                Description = Text("album.inPacks"),
                ShowCloseButton = true,
            },
        ];
        for (int i = 0; i < popups.Length; i++)
            sheet.ShowPopup(i, popups[i]);
    }
}
