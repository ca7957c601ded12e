using Tarnhook.Content;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>The workshop can make more than before.</summary>
public sealed record NewWorkshopItemsPopupModel(IReadOnlyList<WorkshopItemModel> NewItems) : IModel;

/// <inheritdoc cref="NewWorkshopItemsPopupModel"/>
public sealed class NewWorkshopItemsPopupState
    : BaseWindowState<
        NewWorkshopItemsPopupState,
        NewWorkshopItemsPopupController,
        NewWorkshopItemsPopupView,
        NewWorkshopItemsPopupModel,
        VillageContext
    >;

/// <inheritdoc cref="NewWorkshopItemsPopupModel"/>
public sealed class NewWorkshopItemsPopupController
    : BaseMainController<NewWorkshopItemsPopupView, NewWorkshopItemsPopupModel, VillageContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OkClicked, Context.GoBackToPreviousState);
    }
}

/// <inheritdoc cref="NewWorkshopItemsPopupModel"/>
public sealed class NewWorkshopItemsPopupView : TkMainView<NewWorkshopItemsPopupModel>
{
    const float Width = 1020;
    const int Columns = 4;
    const float RowHeight = 306;

    public required Node frame;
    public required GroundFace background;
    public required ViewContainer itemsContainer;
    public required TkButton okButton;

    public OrderedDelegate OkClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(okButton.OnClick, OkClicked.Invoke);
    }

    protected override void OnModelChanged(NewWorkshopItemsPopupModel? oldModel, NewWorkshopItemsPopupModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        background.Show(LiveContent.Workshop.Background);
        // Who has long left his workshop alone finds two rows.
        var rows = Math.Clamp((newModel.NewItems.Count + Columns - 1) / Columns, 1, 2);
        frame.SetSize(Width, 334 + rows * RowHeight);
        itemsContainer.Setup(
            new TkUniformListAdapter<WorkshopItemModel>(WorkshopItemView.Cell, newModel.NewItems)
            // They are chosen on their shelf.
            .WithAction(cell => ((WorkshopItemView)cell).button.On = false)
        );
    }

    [Window(typeof(NewWorkshopItemsPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<NewWorkshopItemsPopupView> Window = new(
        "village/new-items",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(Width, 640), "village.new-items", face: Ground.Bench);
            popup.Rays(Centre(760, 760).Up(20));
            return new()
            {
                frame = popup.Node,
                closeButton = popup.Close,
                background = popup.Face!,
                itemsContainer = popup.CentredList(Fill.Inset(30, 116, 30, 110), 10),
                okButton = popup.FootButton(Skin.Blue, "ok").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<NewWorkshopItemsPopupState, NewWorkshopItemsPopupModel>(game =>
            new([.. game.WorkshopManager.WorkshopModel!.Items.Take(6)])
        ),
    };
}
