using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Arena;

/// <summary>The fish that are locked, or have been, with what opens them.</summary>
public sealed class ArenaLockedFishModel : UpdatableModel
{
    public UpdatableModel<IReadOnlyList<ArenaFishPreviewModel>> LockedFishes { get; } = new([]);

    /// <summary>The one that the player has pressed.</summary>
    public ArenaFishPreviewModel? FocusFish { get; private set; }
    public bool IsEmpty => LockedFishes.Value.Count == 0;

    public void Update(ArenaFishPreviewModel? focus)
    {
        FocusFish = focus;
        NotifyChanged();
    }
}

/// <inheritdoc cref="ArenaLockedFishModel"/>
public sealed class ArenaLockedFishWindowState
    : BaseWindowState<
        ArenaLockedFishWindowState,
        ArenaLockedFishController,
        ArenaLockedFishMainView,
        ArenaLockedFishModel,
        ArenaContext
    >;

/// <inheritdoc cref="ArenaLockedFishModel"/>
public sealed class ArenaLockedFishController
    : BaseMainController<ArenaLockedFishMainView, ArenaLockedFishModel, ArenaContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model.LockedFishes,
            fishes =>
                View.fishContainer.Setup(
                    new TkUniformListAdapter<
                        ArenaLockedFishSingleFishController,
                        ArenaLockedFishSingleFishView,
                        ArenaFishPreviewModel,
                        ArenaContext
                    >(this, ArenaLockedFishSingleFishView.Element, fishes).WithContext(Context)
                )
        );
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        if (Model.FocusFish is { } focus)
            View.anchor.MoveToElementImmediately(
                Math.Max(0, Model.LockedFishes.Value.ToList().FindIndex(fish => fish.Id == focus.Id))
            );
    }
}

/// <inheritdoc cref="ArenaLockedFishModel"/>
public sealed class ArenaLockedFishMainView : TkMainView<ArenaLockedFishModel>
{
    public required GroundFace background;
    public required ViewContainer fishContainer;
    public required ViewContainerAnchor anchor;

    protected override void OnModelChanged(ArenaLockedFishModel? oldModel, ArenaLockedFishModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        background.Show(Content.LiveContent.ArenaGlobalSettings.DashboardBackground);
    }

    [Window(typeof(ArenaLockedFishWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ArenaLockedFishMainView> Window = new(
        "arena/goals",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1240, 800), "arena.goals", closesOutside: true, face: Ground.CutWater);
            popup.Face!.Line = .16f;
            var list = popup.List(Fill.Inset(40, 120, 40, 40), Flow.Down(18));
            return new()
            {
                closeButton = popup.Close,
                background = popup.Face,
                fishContainer = list,
                anchor = list.Node.Add(new ViewContainerAnchor { Container = list }),
            };
        }
    )
    {
        Open = ArenaExamples.Goals,
    };
}

/// <summary>One of them.</summary>
public sealed class ArenaLockedFishSingleFishController
    : BaseController<ArenaLockedFishSingleFishView, ArenaFishPreviewModel, ArenaContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.goalsContainer.Setup(
            new TkUniformListAdapter<
                ArenaLockedFishSingleGoalController,
                ArenaLockedFishSingleGoalView,
                ArenaFishRequirementModel,
                ArenaContext
            >(this, ArenaLockedFishSingleGoalView.Element, Model.FishLockModel.Requirements).WithContext(Context)
        );
    }
}

/// <inheritdoc cref="ArenaLockedFishSingleFishController"/>
public sealed class ArenaLockedFishSingleFishView : BaseView<ArenaFishPreviewModel>
{
    public required LoadableImage fish;
    public required PhraselText fishName;
    public required Label worth;
    public required ViewContainer goalsContainer;

    [States("on", "off")]
    public required TarnhookStateSwitch isUnlockedStateSwitch;

    protected override void OnModelChanged(ArenaFishPreviewModel? oldModel, ArenaFishPreviewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var isLocked = newModel.FishLockModel.IsLocked;
        fish.Setup(isLocked ? newModel.FishAssets.Shape : newModel.FishAssets.SmallIcon.ToDefaultEntry());
        fishName.Setup(newModel.FishNamePhrasel);
        fishName.SetTextColor(newModel.Rarity.RarityColor);
        worth.Text = ArenaFishPreviewView.WorthOf(newModel);
        isUnlockedStateSwitch.Show(!isLocked);
    }

    public static readonly Template<ArenaLockedFishSingleFishView> Element = new(
        "arena/goal-fish",
        ui =>
        {
            ui.Place(Centre(1140, 300));
            var fish = ui.Image(Spot(0, .5f, 440, 220).Up(26));
            var locked = fish.Node.Icon(Centre(74, 74), "lock");
            var open = ui.Chip(Spot(0, 1, 260, 46).Along(90), Skin.Green, "arena.goal.open");
            return new()
            {
                fish = fish,
                fishName = ui.Phrase(Spot(0, 0, 440, 54).Up(58), Skin.Text.Heading.Sized(42).Edged()),
                worth = ui.Text(Spot(0, 0, 440, 40).Up(16), Skin.Text.Value.Sized(30).Edged()),
                goalsContainer = ui.List(Fill.Inset(460, 24, 0, 24), Flow.Down(12)),
                isUnlockedStateSwitch = ui.Switch("on", "off").Show(locked, "off").Show(open.Node.Parent!, "on"),
            };
        }
    );
}

/// <summary>One goal, and the way to where something can be done for it.</summary>
public sealed class ArenaLockedFishSingleGoalController
    : BaseController<ArenaLockedFishSingleGoalView, ArenaFishRequirementModel, ArenaContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.goButton.OnClick, () => Context.Game.ShortcutManager.Open(Model.Shortcut));
    }
}

/// <inheritdoc cref="ArenaLockedFishSingleGoalController"/>
public sealed class ArenaLockedFishSingleGoalView : BaseView<ArenaFishRequirementModel>
{
    public required Label goalDescription;
    public required Label pointsText;
    public required Bar pointsProgressBar;
    public required TkButton goButton;

    [States("on", "off")]
    public required TarnhookStateSwitch isFinishedStateSwitch;

    protected override void OnModelChanged(ArenaFishRequirementModel? oldModel, ArenaFishRequirementModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        goalDescription.Text = newModel.TextWithParameters.Text;
        pointsProgressBar.Value = newModel.Progress;
        pointsText.Text = $"{newModel.Current}/{newModel.Required}";
        isFinishedStateSwitch.Show(newModel.IsFinished);
    }

    public static readonly Template<ArenaLockedFishSingleGoalView> Element = new(
        "arena/goal",
        ui =>
        {
            ui.Place(Centre(680, 116));
            ui.Panel(Fill, Skin.Well);
            var bar = ui.Bar(Bottom(34).Inset(26, 0, 200, 0).Up(18), Skin.Blue);
            var go = ui.Button(Right(150).High(80).Along(-20), Skin.Blue, "arena.goal.go");
            var done = ui.Icon(Right(72).High(72).Along(-58), "check");
            return new()
            {
                goalDescription = ui.Text(Top(44).Inset(26, 12, 200, 0), Skin.Text.Value.Sized(32).ToLeft),
                pointsProgressBar = bar,
                pointsText = bar.Text(Fill, Skin.Text.Small.Sized(26).Edged()),
                goButton = go,
                isFinishedStateSwitch = ui.Switch("on", "off").Show(done, "on").Show(go, "off"),
            };
        }
    );
}
