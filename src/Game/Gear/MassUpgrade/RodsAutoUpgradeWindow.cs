using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>Makes better rods out of all spare ones of the levels that the player picks.</summary>
public sealed class RodsAutoUpgradeState
    : BaseWindowState<
        RodsAutoUpgradeState,
        RodsAutoUpgradeWindowController,
        RodsAutoUpgradeWindowView,
        RodMassAutoUpgradeModel,
        GearContext
    >,
        IPopup;

/// <inheritdoc cref="RodsAutoUpgradeState"/>
public sealed class RodsAutoUpgradeWindowController
    : BaseMainController<RodsAutoUpgradeWindowView, RodMassAutoUpgradeModel, GearContext>
{
    bool isMerging;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // Most players want all of it; who doesn't, leaves some out.
        Model.SelectLevels(all: true);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.LevelClicked, Pick);
        Dispatcher.RegisterEvent(View.ConfirmButtonClicked, Merge);
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        Model.SelectLevels(all: false);
    }

    void Pick(RodMassAutoUpgradeRodLevelModel level)
    {
        if (isMerging)
            return;
        level.UpdateIsSelected(!level.IsSelected);
        Model.OnLevelSelectionUpdated();
    }

    async Task Merge()
    {
        if (isMerging || !Model.AnyRodsSelectedForUpgrading)
            return;
        isMerging = true;
        // Who has pressed gets it, also when he leaves meanwhile.
        var (game, rods) = (Context.Game, Model);
        try
        {
            await View.PlayConfirmAnimation();
            await game.GearManager.SendMassAutoUpgradeRequest(rods);
        }
        finally
        {
            isMerging = false;
        }
        if (Status == Status.Destroyed)
            return;
        // What has just been made may go together again.
        rods.SelectLevels(all: true);
        if (rods.UpgradableRodCount == 0)
            Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="RodsAutoUpgradeState"/>
public sealed class RodsAutoUpgradeWindowView : TkMainUpdatableView<RodMassAutoUpgradeModel>
{
    public required Label availableRodsText;
    public required ViewContainer levelsContainer;
    public required TkButton confirmButton;

    List<RodMassAutoUpgradeRodLevelModel> shown = [];

    public OrderedDelegate ConfirmButtonClicked { get; } = new();
    public OrderedDelegate<RodMassAutoUpgradeRodLevelModel> LevelClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(confirmButton.OnClick, ConfirmButtonClicked.Invoke);
    }

    protected override void OnModelChanged(RodMassAutoUpgradeModel? oldModel, RodMassAutoUpgradeModel newModel)
    {
        shown = [];
        base.OnModelChanged(oldModel, newModel);
    }

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        availableRodsText.Text = Phrasel.GetPhrasel(
            "rods_auto_upgrade_rods_available",
            Model.UpgradableRodCount,
            Model.TotalRodCount
        );
        confirmButton.Interactable = Model.AnyRodsSelectedForUpgrading;
        var now = Model.AllLevels.Where(level => level.EnoughRodsToUpgrade).ToList();
        if (now.SequenceEqual(shown))
            return;
        shown = now;
        levelsContainer.Setup(
            new TkUniformListAdapter<RodMassAutoUpgradeRodLevelModel>(RodsAutoUpgradeLevelButton.Row, now).WithAction(
                row => ((RodsAutoUpgradeLevelButton)row).Clicked = LevelClicked.Invoke
            )
        );
    }

    public Task PlayConfirmAnimation()
    {
        Sound.PlaySoundEffect(SoundName.FUSION);
        var end = new TaskCompletionSource();
        Sequence.Run(
            levelsContainer,
            Step.Scale(levelsContainer, .94f, .2f, Curve.EaseIn),
            Step.Scale(levelsContainer, 1, .3f, Curve.OutBack),
            Step.Call(end.SetResult)
        );
        return end.Task.WaitAsync(Node.Lifetime);
    }

    static async Task ShowSpareRods(Game game)
    {
        var gears = game.GearManager;
        var lake = game.FisheryManager.GetFishery("lake")!;
        foreach (int level in (int[])[1, 2, 3])
            game.Command("RodRack.Give", ("water", lake.Id), ("level", level), ("amount", 12 - 2 * level));
        await Frames.Until(() => gears.BuildMassAutoUpgradeModelForFishery(lake).TotalRodCount >= 24);
        game.GameStateMachine.ChangeState<RodsAutoUpgradeState, RodMassAutoUpgradeModel>(
            gears.BuildMassAutoUpgradeModelForFishery(lake)
        );
    }

    [Window(typeof(RodsAutoUpgradeState), Size = WindowSize.POPUP)]
    public static readonly Template<RodsAutoUpgradeWindowView> Window = new(
        "gear/merge-rods",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1000, 860), "rods_auto_upgrade_mode");
            popup.Phrase(Top(84).Inset(60, 118, 60, 0), Skin.Text.Label.Sized(27), "rods_auto_upgrade_logic");
            return new()
            {
                closeButton = popup.Close,
                availableRodsText = popup.Text(Top(48).Inset(60, 72, 60, 0), Skin.Text.Value.Sized(34)),
                levelsContainer = popup.List(Fill.Inset(60, 214, 60, 156), Flow.Down(14, new(0, 8, 0, 8))),
                confirmButton = popup.FootButton(Skin.Green, "rods_auto_upgrade_merge", "up"),
            };
        }
    )
    {
        Open = Examples.In(game => MainThread.Forget(ShowSpareRods(game))),
    };
}

/// <summary>How many rods of one level become how many of the next.</summary>
public sealed class RodsAutoUpgradeLevelButton : BaseElement<RodMassAutoUpgradeRodLevelModel>
{
    public required Label levelFromText;
    public required Label levelToText;
    public required Label amountFromText;
    public required Label amountToText;
    public required TkButton button;

    [States("on", "off")]
    public required TarnhookStateSwitch isSelectedStateSwitch;

    public Action<RodMassAutoUpgradeRodLevelModel>? Clicked { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        levelFromText.Text = $"{Model.LevelFrom}";
        levelToText.Text = $"{Model.LevelTo}";
        amountFromText.Text = $"×{Model.AmountFrom}";
        amountToText.Text = $"×{Model.AmountTo}";
        isSelectedStateSwitch.Show(Model.IsSelected);
    }

    public static readonly Template<RodsAutoUpgradeLevelButton> Row = new(
        "gear/merge-level",
        ui =>
        {
            ui.Place(Centre(860, 112));
            var tile = ui.Tile(Fill, Skin.Tile);
            var chosen = tile.ChosenRim();
            var box = tile.Panel(Left(64).High(64).Along(24), Skin.Well);
            var check = box.Icon(Fill.Inset(8, 8, 8, 8), "check");
            tile.Icon(Centre(60, 60).Along(44), "right");
            var (from, amountFrom) = Rods(tile, 130);
            var (to, amountTo) = Rods(tile, 530);
            return new()
            {
                levelFromText = from,
                levelToText = to,
                amountFromText = amountFrom,
                amountToText = amountTo,
                button = tile,
                isSelectedStateSwitch = ui.Switch("on", "off").Show(check, "on").Show(chosen, "on"),
            };
        }
    );

    static (Label Level, Label Amount) Rods(TkButton tile, float along)
    {
        tile.Icon(Left(84).High(84).Along(along), "rod");
        var stars = tile.Panel(Left(92).High(46).Along(along + 92), Skin.Small);
        stars.Icon(Left(36).High(36).Along(6), "star");
        return (
            stars.Text(Fill.Inset(44, 0, 10, 0), Skin.Text.Small.Sized(30)),
            tile.Text(Left(110).Along(along + 194), Skin.Text.Value.Sized(40).ToLeft)
        );
    }
}
