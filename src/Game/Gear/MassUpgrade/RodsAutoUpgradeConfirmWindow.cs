using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>The chosen levels once more, before any rod is used up. It answers true when they are to be merged.</summary>
public sealed class RodsAutoUpgradeConfirmState
    : BaseWindowState<
        RodsAutoUpgradeConfirmState,
        RodsAutoUpgradeConfirmController,
        RodsAutoUpgradeConfirmView,
        RodMassAutoUpgradeModel,
        GearContext
    >,
        IPopup;

/// <inheritdoc cref="RodsAutoUpgradeConfirmState"/>
public sealed class RodsAutoUpgradeConfirmController
    : BaseMainController<RodsAutoUpgradeConfirmView, RodMassAutoUpgradeModel, GearContext>
{
    public override void Setup(RodMassAutoUpgradeModel model)
    {
        Result = false;
        base.Setup(model);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.OnConfirmButtonClicked,
            () =>
            {
                Result = true;
                Context.GoBackToPreviousState();
            }
        );
    }
}

/// <inheritdoc cref="RodsAutoUpgradeConfirmState"/>
public sealed class RodsAutoUpgradeConfirmView : TkMainView<RodMassAutoUpgradeModel>
{
    public required Label sumText;
    public required ViewContainer buttonsViewContainer;
    public required TkButton confirmButton;

    public OrderedDelegate OnConfirmButtonClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(confirmButton.OnClick, OnConfirmButtonClicked.Invoke);
    }

    protected override void OnModelChanged(RodMassAutoUpgradeModel? oldModel, RodMassAutoUpgradeModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var chosen = newModel.ChosenLevels.ToList();
        sumText.Text = RodsAutoUpgradeLevelButton.Sum(chosen);
        buttonsViewContainer.Setup(
            new TkUniformListAdapter<RodMassAutoUpgradeRodLevelModel>(RodsAutoUpgradeLevelButton.Line, chosen)
        );
    }

    [Window(typeof(RodsAutoUpgradeConfirmState), Size = WindowSize.POPUP)]
    public static readonly Template<RodsAutoUpgradeConfirmView> Window = new(
        "gear/merge-confirm",
        ui =>
        {
            var popup = ui.QuestionWindow(Centre(820, 640), "rods_auto_upgrade_sure");
            return new()
            {
                closeButton = popup.Close,
                sumText = popup.Text(Top(50).Inset(50, 74, 50, 0), Skin.Text.Value.Sized(36)),
                buttonsViewContainer = popup.List(Fill.Inset(60, 140, 60, 158), Flow.Down(10).InMiddle()),
                confirmButton = popup.FootButton(Skin.Green, "rods_auto_upgrade_merge", "up").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<RodsAutoUpgradeConfirmState, RodMassAutoUpgradeModel>(game =>
        {
            var model = new RodMassAutoUpgradeModel(game.FisheryManager.GetFishery("lake")!, 3);
            model.UpdateLevel(1, 2, 10, 5);
            model.UpdateLevel(2, 3, 6, 3);
            model.SelectLevels(all: true);
            return model;
        }),
    };
}
