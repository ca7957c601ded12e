using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class ButtonElements
{
    public static void Build(Node sheet)
    {
        float down = 0;
        Colours(sheet.Strip(ref down, 96, "Every colour"));
        Looks(sheet.Strip(ref down, 96, "Normal, pressed, disabled, while something is under way; toggles"));
        PriceButtons(sheet.Strip(ref down, 96, "With prices; one of them asks the wallet first"));
        Prices(sheet.Strip(ref down, 60, "Prices: enough, too little, free"));
        Currencies(sheet.Strip(ref down, 70, "Currencies: with a way to more, and as one button"));
        Round(sheet.Strip(ref down, 150, "Round ones, the plus, and the two great ones"));
    }

    static void Colours(Node row)
    {
        string[] texts = ["claim", "cancel", "no", "forfree", "session.superseded.restart"];
        for (int i = 0; i < 5; i++)
            row.Put(Buttons.Text, Spot(0, .5f, 280, 92).Along(i * 304))
                .Setup(new ButtonModel { Title = Phrasel.GetPhrasel(texts[i]), Color = (ButtonColorType)i });
    }

    static void Looks(Node row)
    {
        for (int i = 0; i < 4; i++)
        {
            var button = row.Put(Buttons.Text, Spot(0, .5f, 250, 92).Along(i * 270));
            button.Setup(new ButtonModel { Title = Phrasel.GetPhrasel("upgrade.button") });
            if (i == 1)
                button.button.stateSwitch!.ChangeStateImmediately(button.button.pressedState);
            button.ButtonEnabled = i != 2;
            if (i == 3)
                button.button.OnClickDo(() => Frames.Seconds(3));
        }
        for (int i = 0; i < 4; i++)
        {
            var toggle = row.Toggle(Spot(0, .5f, 108, 56).Along(1090 + i % 2 * 130).Up(i < 2 ? 32 : -32));
            toggle.IsToggled = i % 2 == 1;
            toggle.Interactable = i < 2;
        }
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
            button.Setup(PriceButtonModel.GetPriceButton(Price(prices[i]), null));
            button.ButtonEnabled = i != 3;
        }
        row.Put(Ui.Shared.Prices.Button, Spot(0, .5f, 280, 92).Along(4 * 304)).Setup(Price(prices[0]));
    }

    static PriceElementUpdatableModel Price((ResourceType Type, int Amount) price) =>
        new(new SinglePriceContentModel(price.Type, price.Amount, "price"));

    static void Prices(Node row)
    {
        for (int i = 0; i < 3; i++)
        {
            var shown = new PriceViewModel();
            shown.Amount.Value = i == 2 ? Phrasel.GetPhrasel("forFree") : "12.5K";
            shown.Icon.Value = Icon(ResourceType.SOFT_CURRENCY);
            shown.EnoughResourcesState.Value = i == 1 ? "off" : "on";
            shown.IsFree.Value = i == 2;
            row.Put(Ui.Shared.Prices.OnPanel, Spot(0, .5f, 220, 60).Along(i * 240)).Setup(shown);
        }
    }

    static void Currencies(Node row)
    {
        string[] amounts = ["128K", "72", "0"];
        for (int i = 0; i < 3; i++)
        {
            var element = row.Put(Ui.Shared.Currencies.Element, Spot(0, .5f, 250, 56).Along(10 + i * 304));
            var shown = new Features.Village.WalletElementViewModel();
            shown.AmountText.Value = amounts[i];
            shown.Icon.Value = Icon(i == 0 ? ResourceType.SOFT_CURRENCY : ResourceType.HARD_CURRENCY);
            element.Setup(shown);
            int amount = 72;
            element.ActionClicked.Add(() =>
            {
                shown.AmountText.Value = TextFormatUtils.GetRoundedFormat(amount += 250, 3);
                shown.Amount.Value = amount;
            });
        }
        var wallet = Stage.Player.Resources;
        row.Put(Ui.Shared.Currencies.Display, Spot(0, .5f, 250, 56).Along(930)).Setup(new(wallet.SoftCurrency));
        row.Put(Ui.Shared.Currencies.Display, Spot(0, .5f, 180, 56).Along(1220)).Setup(new(wallet.HardCurrency));
    }

    static void Round(Node row)
    {
        row.RoundButton(Spot(0, 1, 88, 88).Along(20), "chat", Phrasel.GetPhrasel("claim"));
        var off = row.RoundButton(Spot(0, 1, 88, 88).Along(150), "sonar", Phrasel.GetPhrasel("ok"));
        off.Interactable = false;
        row.Plus(Spot(0, 1, 42, 42).Along(290).Up(-23));
        row.CastButton(Spot(0, 1, 284, 284).Turn(0, 1).Along(380), Phrasel.GetPhrasel("claim")).Node.Scale = new(.6f);
        row.ReelButton(Spot(0, 1, 300, 300).Turn(0, 1).Along(600), Phrasel.GetPhrasel("ok")).Node.Scale = new(.56f);
    }

    static Framework.Mvc.ILoadEntry? Icon(ResourceType type) =>
        LiveContent.GetResourcePackElement(type)?.SmallIcon?.ToDefaultEntry();
}
