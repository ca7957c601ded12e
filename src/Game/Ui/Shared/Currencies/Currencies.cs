using Tarnhook.Features.Village;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>The player's money: <c>ui.Money(Spot(1, 1, 600, 56).Inset(0, 24, 36, 0))</c>.</summary>
public static class Currencies
{
    /// <summary>One currency, for a <see cref="WalletElementController"/>.</summary>
    public static readonly Template<WalletElementView> Element = new(
        "shared/currency",
        ui =>
        {
            ui.Place(Centre(250, 56));
            var pill = ui.Pill(Fill, "");
            var increase = ui.Text(Bottom(40).Up(-42), Skin.Text.Small.Sized(30).In(Skin.Sun).Edged());
            increase.Node.Active = false;
            return new()
            {
                amount = pill.Value,
                icon = pill.Icon.Node.Add(new LoadableImage()),
                actionButton = pill.Plus!,
                animationTarget = pill.Icon.Node.Add(new ResourceAnimationTarget()),
                animation = ui.Add(new WalletElementAnimation { amountText = pill.Value, increaseText = increase }),
            };
        }
    );

    /// <summary>Several side by side, from the right edge on, for a <see cref="CurrencyPanelController"/>.</summary>
    public static readonly Template<CurrencyPanelView> Panel = new(
        "shared/currency-panel",
        ui =>
        {
            ui.Place(Spot(1, 1, 800, 56));
            var row = ui.Child(Fill, "Currencies");
            row.Add(new HorizontalGroup { Spacing = 36, Align = new(1, .5f) });
            return new() { elementTemplate = Element, currencies = row.Add(new LayoutGroupViewContainer()) };
        }
    );

    /// <summary>What the player can pay with: the layout line is all it takes.</summary>
    public static void Money(this INode ui, At at) => ui.Put(Panel, at).Node.Add(new PlayersMoney());

    /// <summary>For a <see cref="GenericResourceDisplayController"/>: the whole of it can be tapped.</summary>
    public static readonly Template<GenericResourceDisplayView> Display = new(
        "shared/resource-display",
        ui =>
        {
            ui.Place(Centre(220, 56));
            var tile = ui.Tile(Fill, Skin.Small);
            return new()
            {
                button = tile,
                icon = tile.Image(Left(66).High(66).Along(-7)),
                resourceAmountText = tile.Text(Fill.Inset(62, 0, 24, 0), Skin.Text.Value.Sized(34).ToRight),
            };
        }
    );
}
