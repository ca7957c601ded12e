using Tarnhook.Features.Shop;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>Sells plain bait to those who would rather not wait for the workshop, and leads the others there.</summary>
public sealed class BuyPlainBaitState
    : BaseWindowState<BuyPlainBaitState, BuyPlainBaitController, BuyPlainBaitView, ResourceShopModel, VillageContext>;

/// <inheritdoc cref="BuyPlainBaitState"/>
public sealed class BuyPlainBaitController : BaseMainController<BuyPlainBaitView, ResourceShopModel, VillageContext>
{
    readonly SingleShopCategoryPanelController panelController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(panelController, View.panel, Model);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.GoToWorkshopClicked, GoToWorkshop);
    }

    void GoToWorkshop()
    {
        var (game, bait) = (Context.Game, Model.Type.Id);
        Context.GoBackToPreviousState();
        // Whoever has come from the bench is there again.
        if (game.GameStateMachine.States.Any(state => state is WorkshopState))
            return;
        if (game.WorkshopManager.WorkshopModel is { IsBuilt: false } workshop)
            game.VillageQuestManager.SetupTutorialForHouseLevel(workshop.Id);
        else
            game.VillageQuestManager.SetupTutorialForResource(bait);
    }
}

/// <inheritdoc cref="BuyPlainBaitState"/>
public sealed class BuyPlainBaitView : TkMainView<ResourceShopModel>
{
    public required SingleShopCategoryPanel panel;
    public required TkButton goToWorkshopButton;

    public OrderedDelegate GoToWorkshopClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(goToWorkshopButton.OnClick, GoToWorkshopClicked.Invoke);
    }

    [Window(typeof(BuyPlainBaitState), Size = WindowSize.POPUP)]
    public static readonly Template<BuyPlainBaitView> Window = new(
        "village/buy-bait",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1120, 824).Up(-52), "plain_bait", head: Ground.Wood, thing: "bait");
            popup.Phrase(Top(110).Inset(70, 70, 70, 0), Skin.Text.Body, "village.buy-bait.about");
            return new()
            {
                closeButton = popup.Close,
                goToWorkshopButton = popup.FootButton(Skin.Blue, "village.to-workshop"),
                panel = ui.Put(SingleShopCategoryPanel.Panel, Fill),
            };
        }
    )
    {
        Open = Examples.Window<BuyPlainBaitState, ResourceShopModel>(_ => new(Content.ResourceType.PLAIN_BAIT)),
    };
}
