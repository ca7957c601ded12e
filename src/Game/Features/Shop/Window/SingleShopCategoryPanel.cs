using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

/// <summary>All that brings more of one resource, to be bought on the spot. Whoever has bought leaves the window.</summary>
public sealed class SingleShopCategoryPanelController
    : BaseController<SingleShopCategoryPanel, ResourceShopModel, TarnhookContext>
{
    readonly ShopElementPreviewController preview;

    public SingleShopCategoryPanelController() => preview = new() { Bought = Leave };

    IReadOnlyList<IShopItem> shown = [];

    protected override void SetupControllers()
    {
        base.SetupControllers();
        Fill();
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        LifeTimeDispatcher.RegisterEvent(Context.Game.ShopManager.ShopTabsUpdated, _ => Fill());
    }

    void Fill()
    {
        List<IShopItem> goods = [.. Context.Game.ShopManager.GoodsWith(Model.Type)];
        if (shown.SequenceEqual(goods))
            return;
        shown = goods;
        // What has gone meanwhile can't be paid any more.
        if (preview is { Held: { } held, IsBuying: false } && !goods.Contains(held))
            preview.Close();
        // Three have room side by side.
        View.shelf.Scale = new(goods.Count > 2 ? .9f : 1.2f);
        View.offersContainer.Setup(ShopItemSlotController.List(this, goods, Take));
    }

    void Take(IShopItem item, Node card)
    {
        SetupChild(preview, View.preview, item);
        View.preview.Rise(card);
    }

    /// <summary>The player has what he came for.</summary>
    void Leave()
    {
        if (Status != Status.Destroyed)
            Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="SingleShopCategoryPanelController"/>
public sealed class SingleShopCategoryPanel : BaseView<ResourceShopModel>
{
    public required Node shelf;
    public required ViewContainer offersContainer;
    public required ShopElementPreviewView preview;

    /// <summary>Fills the window: what is taken in hand lies over all of it.</summary>
    public static readonly Template<SingleShopCategoryPanel> Panel = new(
        "shop/currency-goods",
        ui =>
        {
            ui.Place(Fill);
            var stage = ui.Stage();
            var shelf = stage.Child(Centre(900, 424).Up(-100), "Shelf");
            var goods = shelf.List(Fill, Flow.Right(18).InMiddle());
            var preview = stage.Put(ShopElementPreviewView.Hand, Fill);
            preview.Node.Active = false;
            return new()
            {
                shelf = shelf,
                offersContainer = goods,
                preview = preview,
            };
        }
    );
}
