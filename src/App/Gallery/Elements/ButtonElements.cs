using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class ButtonElements
{
    public static void Build(Node area)
    {
        TextButtons(area.Child(Top(110)));
        PriceButtons(area.Child(Top(110).Up(-130)));
        Prices(area.Child(Top(70).Up(-270)));
        Currencies(area.Child(Top(100).Up(-370)));
        Sizes(area.Child(Top(300).Up(-500)));
    }

    static void TextButtons(Node row)
    {
        string[] texts = ["claim", "cancel", "ok", "forfree", "session.superseded.restart"];
        for (int i = 0; i < 5; i++)
            row.Put(Buttons.Text, Spot(0, .5f, 280, 92).Along(i * 304))
                .Setup(new ButtonModel { Title = Phrasel.GetPhrasel(texts[i]), Color = (ButtonColorType)i });
    }

    static void PriceButtons(Node row)
    {
        (ResourceType Type, int Amount)[] prices =
        [
            (ResourceType.SOFT_CURRENCY, 1500),
            (ResourceType.HARD_CURRENCY, 40),
            (ResourceType.HARD_CURRENCY, 0),
            (ResourceType.SOFT_CURRENCY, 1250000),
        ];
        for (int i = 0; i < prices.Length; i++)
        {
            var button = row.Put(Buttons.Price, Spot(0, .5f, 280, 92).Along(i * 304));
            button.Setup(
                PriceButtonModel.GetPriceButton(
                    new PriceElementUpdatableModel(
                        new SinglePriceContentModel(prices[i].Type, prices[i].Amount, "price")
                    ),
                    null
                )
            );
            button.ButtonEnabled = i != 3;
        }
    }

    static void Prices(Node row)
    {
        for (int i = 0; i < 3; i++)
        {
            var shown = new PriceViewModel();
            shown.Amount.Value = i == 2 ? Phrasel.GetPhrasel("forFree") : "12.5K";
            shown.Icon.Value = LiveContent
                .GetResourcePackElement(ResourceType.SOFT_CURRENCY)
                ?.SmallIcon?.ToDefaultEntry();
            shown.EnoughResourcesState.Value = i == 1 ? "off" : "on";
            shown.IsFree.Value = i == 2;
            row.Put(Ui.Shared.Prices.OnPanel, Spot(0, .5f, 280, 60).Along(i * 304)).Setup(shown);
        }
    }

    static void Currencies(Node row)
    {
        string[] amounts = ["128K", "72", "0"];
        for (int i = 0; i < 3; i++)
        {
            var element = row.Put(Ui.Shared.Currencies.Element, Spot(0, .5f, 250, 56).Along(i * 304));
            var shown = new Features.Village.WalletElementViewModel();
            shown.AmountText.Value = amounts[i];
            shown.Icon.Value = LiveContent
                .GetResourcePackElement(i == 0 ? ResourceType.SOFT_CURRENCY : ResourceType.HARD_CURRENCY)
                ?.SmallIcon?.ToDefaultEntry();
            element.Setup(shown);
            int amount = 72;
            element.ActionClicked.Add(() => shown.Amount.Value = amount += 250);
        }
    }

    static void Sizes(Node area)
    {
        float[] widths = [180, 280, 460];
        float x = 0;
        foreach (float width in widths)
        {
            area.Put(Buttons.Text, Spot(0, 1, width, width == 180 ? 80 : 92).Along(x))
                .Setup(
                    new ButtonModel
                    {
                        Title = Phrasel.GetPhrasel("session.superseded.restart"),
                        Color = ButtonColorType.Red,
                    }
                );
            x += width + 24;
        }
    }
}
