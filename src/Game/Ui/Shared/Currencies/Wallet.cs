using Tarnhook.Content;
using Tarnhook.Features.Village;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Coins and pearls, and what else a window is about in a list that folds out.</summary>
public sealed class TopBarWalletView : BaseView<ResourcesModel>
{
    public required DropDownWalletView dropDownWalletView;
    public required WalletElementView scElementView;
    public required WalletElementView hcElementView;
    public WalletElementView? pricePointInGamePriceElementView;

    static readonly Template<WalletElementView> Label = new("shared/drop-down-label", ui => Entry(ui, isLabel: true));

    static readonly Template<WalletElementView> Item = new("shared/drop-down-item", ui => Entry(ui, isLabel: false));

    /// <summary>One resource; a press folds out the others below it.</summary>
    public static readonly Template<DropDownWalletView> DropDown = new(
        "shared/drop-down-wallet",
        ui =>
        {
            ui.Place(Centre(270, 56));
            var behind = ui.Blende();
            var list = ui.Panel(Spot(.5f, 0, 290, 100).Turn(.5f, 1).Up(-110), Skin.Panel).Node;
            list.Add(
                new VerticalGroup
                {
                    Padding = new(12, 14, 12, 14),
                    Spacing = 10,
                    Align = new(.5f, 1),
                }
            );
            list.Add(new FitContent { Height = true });
            var isOpen = ui.Switch("on", "off").Show(list, "on");
            return new()
            {
                dropDownLabel = ui.Put(Label, Fill),
                blendeButton = behind,
                viewContainer = list.Add(new LayoutGroupViewContainer()),
                dropDownItemTemplate = Item,
                showDropDownStateSwitch = isOpen,
                animation = ui.Add(new DropDownWalletAnimation { stateSwitch = isOpen }),
            };
        }
    );

    public static readonly Template<TopBarWalletView> Row = new(
        "shared/wallet",
        ui =>
        {
            ui.Place(Spot(1, 1, 1000, 56));
            ui.Add(new HorizontalGroup { Spacing = 36, Align = new(1, .5f) });
            return new()
            {
                dropDownWalletView = ui.Put(DropDown, Centre(270, 56)),
                pricePointInGamePriceElementView = ui.Put(Currencies.Element, Centre(210, 56)),
                scElementView = ui.Put(Currencies.Element, Centre(250, 56)),
                hcElementView = ui.Put(Currencies.Element, Centre(210, 56)),
            };
        }
    );

    static WalletElementView Entry(Node ui, bool isLabel)
    {
        ui.Place(Centre(266, 56));
        var tile = ui.Tile(Fill, Skin.Small).Once();
        var icon = tile.Image(Left(62).High(62).Along(-7));
        var amount = tile.Text(Fill.Inset(60, 0, 62, 0), Skin.Text.Value.Sized(34).ToRight);
        var increase = ui.Text(Bottom(40).Up(-42), Skin.Text.Small.Sized(30).In(Skin.Sun).Edged());
        increase.Node.Active = false;
        var more = tile.Plus(Right(42).High(42).Along(-8));
        var arrow = tile.Icon(Right(34).High(34).Along(-14), "down");
        more.Node.Active = !isLabel;
        arrow.Node.Active = isLabel;
        var face = tile.Get<TileFace>()!;
        return new()
        {
            amount = amount,
            icon = icon,
            elementButton = tile,
            actionButton = more,
            animationTarget = icon.Node.Add(new ResourceAnimationTarget()),
            animation = ui.Add(new WalletElementAnimation { amountText = amount, increaseText = increase }),
            selectedState = ui.Switch("on", "off")
                .Change(
                    face,
                    f => f.Look,
                    (f, look) => f.Look = look,
                    null,
                    Skin.Small,
                    ("on", Skin.Tile with { Radius = 999, Shadow = 0 })
                ),
        };
    }
}

/// <inheritdoc cref="TopBarWalletView"/>
public class TopBarWalletController(Func<Game, DropDownModel?> folded, DropDownWalletController dropDownController)
    : BaseController<TopBarWalletView, ResourcesModel, TarnhookContext>
{
    readonly SingleWalletElementController scElementController = new();
    readonly SingleWalletElementController hcElementController = new();
    readonly SingleWalletElementController pricePointInGamePriceElementController = new();

    public void SetupForcedResource(ResourceModel resource) => dropDownController.SetupForcedResource(resource);

    protected override void SetupControllers()
    {
        base.SetupControllers();
        var others = folded(Context.Game);
        View.dropDownWalletView.Node.Active = others is { Resources.Count: > 0 };
        if (others is { Resources.Count: > 0 })
            SetupChild(dropDownController, View.dropDownWalletView, others);
        SetupChild(scElementController, View.scElementView, Model.SoftCurrency);
        SetupChild(hcElementController, View.hcElementView, Model.HardCurrency);
        if (View.pricePointInGamePriceElementView.Live is not { } third)
            return;
        third.Node.Active = LiveContent.Settings.UsePricePointInGamePrices && Model.PricePointInGamePrice is not null;
        if (third.Node.Active && Model.PricePointInGamePrice is { } currency)
            SetupChild(pricePointInGamePriceElementController, third, currency);
    }
}
