using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Vip;
using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Where a price stands: with what is paid, and how much.</summary>
public sealed record PriceTag(LoadableImage Icon, Label Amount)
{
    public void Show(SinglePriceContentModel price)
    {
        Icon.Node.Active = price.Price > 0;
        Icon.Setup(LiveContent.GetResourcePackElement(price.ResourceType.Id)?.SmallIcon?.ToDefaultEntry());
        Amount.Text =
            price.Price > 0 ? price.Price.ToString("N0", CultureInfo.CurrentCulture) : Phrasel.GetPhrasel("forFree");
    }
}

/// <summary>On each price, so that a button knows whether it costs something.</summary>
sealed class PriceMark : Component;

/// <summary>Prices, an icon and an amount in the middle of their place: <c>button.Put(Prices.OnButton, Fill)</c>.</summary>
public static class Prices
{
    internal static readonly Colour Lacking = Colour.Hex("#FF8A70");

    /// <summary>For a <see cref="PriceController"/>. The amount turns red when the player has less.</summary>
    public static readonly Template<PriceView> OnButton = new(
        "shared/price",
        ui => View(ui, Skin.Text.Button.Edged(Skin.Green.Deep))
    );

    /// <summary>The same for panels.</summary>
    public static readonly Template<PriceView> OnPanel = new("shared/price-on-panel", ui => View(ui, Skin.Text.Value));

    /// <summary>For a price that nobody compares with the wallet.</summary>
    public static readonly Template<GenericPriceElement> Tag = new(
        "shared/price-tag",
        ui =>
        {
            ui.Place(Centre(300, 60));
            var (icon, amount) = Row(ui, Skin.Text.Button.Edged(Skin.Green.Deep));
            return new()
            {
                amountText = amount,
                resourceIcon = icon,
                pulseAnimation = Pulse(amount),
            };
        }
    );

    /// <summary>For a <see cref="GenericPriceButtonController"/>.</summary>
    public static readonly Template<GenericPriceButtonView> Button = new(
        "shared/generic-price-button",
        ui =>
        {
            ui.Place(Centre(300, 92));
            var button = ui.Button(Fill, Skin.Green);
            return new() { button = button, priceElement = button.Put(Tag, Fill.Inset(14, 0, 14, 0)) };
        }
    );

    /// <summary>What is paid for, with what, and how much: one group in the middle of a button.</summary>
    public static (LoadableImage Icon, Label Amount) Row(INode button, string key, TextStyle style)
    {
        var row = button.Child(Fill.Inset(20, 0, 20, 8), "Price");
        if (key.Length > 0)
            row.Phrase(Fill, style, key);
        return Row(row, style);
    }

    /// <summary>The same for a price of the design, which chooses what is paid with.</summary>
    public static PriceTag Paid(INode button, string key = "")
    {
        var (icon, amount) = Row(button, key, Skin.Text.Button.Edged(Skin.Green.Deep));
        return new(icon, amount);
    }

    /// <summary>Room for what is paid for, before the price of a template.</summary>
    public static Label Word(INode price, TextStyle style)
    {
        var word = price.Text(Fill, style);
        word.Node.SiblingIndex = 0;
        return word;
    }

    /// <summary>What costs nothing swells now and then, where the design wants it.</summary>
    internal static void PulseIfFree(Sequence? pulse, bool isFree)
    {
        if (pulse.Live is not { } animation)
            return;
        animation.Rewind();
        animation.Auto =
            isFree && FreeLabelCanvasElement.CheckIfEnabledInLiveContent(FreeLabelPlacement.SHOP_PRICE_BUTTONS);
    }

    static Sequence Pulse(Label amount) =>
        amount.Node.Add(new Sequence(Step.Punch(amount, .1f, .8f), Step.Wait(1.6f)) { Loops = -1 });

    static PriceView View(Node ui, TextStyle style)
    {
        ui.Place(Centre(300, 60));
        var (icon, amount) = Row(ui, style);
        // They hang over the lower edge of the button, so that the price keeps its room.
        var plate = ui.Panel(Spot(1, 0, 128, 34).Inset(0, 0, -18, -20), Skin.Small);
        plate.Node.Add(new LayoutItem { Ignore = true });
        var points = plate.Put(VipPointsElement.Element, Centre(160, 44));
        points.Node.Scale = new(.72f, .72f, 1);
        plate.Node.Active = false;
        return new()
        {
            amountText = amount,
            icon = icon,
            pulseAnimation = Pulse(amount),
            vipPoints = points,
            enoughResourcesStateSwitch = ui.Switch("on", "off").Tint(amount, Colour.White, ("off", Lacking)),
        };
    }

    static (LoadableImage Icon, Label Amount) Row(Node ui, TextStyle style)
    {
        ui.Add(new PriceMark());
        ui.Add(
            new HorizontalGroup
            {
                Spacing = style.Size * .15f,
                Align = new(.5f, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        float side = style.Size * 1.2f;
        var icon = ui.Image(Centre(side, side));
        // In little room both give way, not the number alone.
        icon.Node.Add(new LayoutItem { Min = new(side * .5f, side * .5f), Preferred = new(side, side) });
        return (icon, ui.Text(Fill, style));
    }
}
