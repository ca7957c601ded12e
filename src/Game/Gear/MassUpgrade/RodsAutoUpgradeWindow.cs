using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>
/// Makes better rods out of all spare ones of the levels that the player picks. It answers the best of what has come of it.
/// </summary>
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
    /// <summary>Rods from this level on are made of many others.</summary>
    const int Good = 3;

    bool isMerging;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // Most players want all of it; who doesn't, leaves some out.
        Model.SelectLevels(all: true);
    }

    static List<Player.RodModel> RodsThere(Game game, RodMassAutoUpgradeModel rods) =>
        [.. game.PlayerManager.Player.Backpack.GetRodsForExtendedGearId(rods.Fishery.ExtendedGearModel?.Id ?? "")];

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
        // This window has said what comes of them. Only before good ones are used up it is asked once more.
        if (
            Model.ChosenLevels.Sum(level => level.AmountTo) > 1
            && Model.ChosenLevels.Any(level => level.LevelFrom >= Good)
            && (
                !await Context
                    .ChangeState<RodsAutoUpgradeConfirmState, RodMassAutoUpgradeModel>(Model)
                    .WaitForResult<bool>()
                || Status == Status.Destroyed
            )
        )
            return;
        isMerging = true;
        // Who has pressed gets it, also when he leaves meanwhile: his choice ends with the window.
        var (game, rods) = (Context.Game, Model);
        var levels = rods.ChosenLevels.Select(level => level.LevelFrom).ToList();
        var kept = rods.AllLevels.Where(level => level is { IsSelected: false, EnoughRodsToUpgrade: true }).ToList();
        var before = RodsThere(game, rods).ToDictionary(rod => rod.InstanceId, rod => rod.Level);
        List<Player.LureModel> lures = [.. rods.Fishery.AvailableLures];
        var usedBefore = RodComparison.InUse(RodsThere(game, rods), lures);
        try
        {
            await Task.WhenAny(View.PlayConfirmAnimation(), Frames.Seconds(2));
            await game.GearManager.SendMassAutoUpgradeRequest(rods, levels);
        }
        finally
        {
            isMerging = false;
        }
        if (Status == Status.Destroyed)
            return;
        var made = RodsThere(game, rods).FindAll(rod => rod.Level > before.GetValueOrDefault(rod.InstanceId));
        if (made.Count > 0)
        {
            var merged = new MergedRodsModel(made, RodsThere(game, rods), lures, usedBefore);
            Result = merged.Best;
            await Context.ChangeState<MergedRodsState, MergedRodsModel>(merged).WaitForClose();
        }
        if (Status == Status.Destroyed)
            return;
        // What has just been made may go together again, but not what the player has left out.
        rods.SelectLevels(all: true);
        kept.ForEach(level => level.UpdateIsSelected(false));
        rods.OnLevelSelectionUpdated();
        if (rods.UpgradableRodCount == 0)
            Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="RodsAutoUpgradeState"/>
public sealed class RodsAutoUpgradeWindowView : TkMainUpdatableView<RodMassAutoUpgradeModel>
{
    const float Width = 1720,
        Highest = 960,
        AboveRows = 152,
        BelowRows = 152,
        Gap = 12;

    public required Node popup;
    public required Label availableRodsText;
    public required Label fisheryText;
    public required ViewContainer levelsContainer;
    public required TkButton confirmButton;
    public required Particles sparks;

    List<RodMerge> shown = [];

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
        fisheryText.Text =
            Phrasel.GetPhrasel(Model.Fishery.ContentItem.NoNumberTranslationId)
            + ": "
            + Phrasel.GetPhrasel("rods_auto_upgrade_rods_available", Model.UpgradableRodCount, Model.TotalRodCount);
        availableRodsText.Text = RodsAutoUpgradeLevelButton.Sum([.. Model.ChosenLevels]);
        confirmButton.Interactable = Model.AnyRodsSelectedForUpgrading;
        // Those with most stars are missed most.
        var levels = Model
            .AllLevels.Where(level => level.EnoughRodsToUpgrade)
            .OrderByDescending(level => level.LevelFrom)
            .ToList();
        var now = levels.SelectMany(level => level.Merges).ToList();
        if (now.SequenceEqual(shown))
            return;
        shown = now;
        levelsContainer.Setup(CompoundAdapter.Concatenate([.. levels.SelectMany(RowsOf)]));
        // It is as high as what it has to say.
        float rows =
            levels.Count * (RodsAutoUpgradeLevelButton.Height + Gap)
            + now.Sum(merge => RodMergeElement.HeightOf(merge) + Gap);
        if (rows > 0)
            popup.SetSize(Width, Math.Min(AboveRows + rows + BelowRows, Highest));
    }

    IEnumerable<Adapter> RowsOf(RodMassAutoUpgradeRodLevelModel level) =>
        [
            new TkUniformListAdapter<RodMassAutoUpgradeRodLevelModel>(
                RodsAutoUpgradeLevelButton.Row,
                [level]
            ).WithAction(row => ((RodsAutoUpgradeLevelButton)row).Clicked = LevelClicked.Invoke),
            new TkUniformListAdapter<RodMerge>(RodMergeElement.Row, level.Merges, SizeCacheType.Custom)
                .WithElementSizeSource(i => new(RodMergeElement.Width, RodMergeElement.HeightOf(level.Merges[i])))
                .WithAction(row => ((RodMergeElement)row).Clicked = LevelClicked.Invoke),
        ];

    public Task PlayConfirmAnimation()
    {
        Sound.PlaySoundEffect(SoundName.FUSION);
        sparks.Play();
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
            var popup = ui.PopupWindow(Centre(Width, Highest), face: Ground.Wood);
            popup.Phrase(
                Bottom(46).Inset(56, 0, 580, 0).Up(60),
                Skin.Text.Value.Sized(30).ToLeft.Edged(),
                "rods_auto_upgrade_logic"
            );
            return new()
            {
                popup = popup.Node,
                closeButton = popup.Close,
                availableRodsText = popup.Title,
                fisheryText = popup.Text(Top(38).Inset(60, 104, 60, 0), Skin.Text.Value.Sized(30).Edged()),
                levelsContainer = popup.List(
                    Fill.Inset(36, AboveRows, 36, BelowRows),
                    Flow.Down(Gap, new(0, Gap / 2, 0, Gap / 2))
                ),
                confirmButton = popup
                    .Button(Spot(1, 0, 480, 104).Inset(0, 0, 40, 30), Skin.Green, "rods_auto_upgrade_merge", "up")
                    .AsMain(),
                sparks = popup.Child(Centre(10, 10).Along(300), "Sparks").Add(CardUpgradeLayout.Sparks()),
            };
        }
    )
    {
        Open = Examples.In(game => MainThread.Forget(ShowSpareRods(game))),
    };
}

/// <summary>How many rods of one level go, and how many get better by it; the player may leave all of them out.</summary>
public sealed class RodsAutoUpgradeLevelButton : BaseElement<RodMassAutoUpgradeRodLevelModel>
{
    public const float Height = 60;

    public required Label gone;
    public required Label better;
    public required TkButton button;

    [States("on", "off")]
    public required TarnhookStateSwitch isSelectedStateSwitch;

    public Action<RodMassAutoUpgradeRodLevelModel>? Clicked { get; set; }

    /// <summary>What all of them come to.</summary>
    public static string Sum(IReadOnlyCollection<RodMassAutoUpgradeRodLevelModel> levels) =>
        Phrasel.GetPhrasel(
            "rods_auto_upgrade_sum",
            levels.Sum(level => level.AmountFrom),
            levels.Sum(level => level.AmountTo)
        );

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
        gone.Text = Phrasel.GetPhrasel("rods_auto_upgrade_used_up", Model.AmountFrom - Model.AmountTo);
        better.Text = Phrasel.GetPhrasel("rods_auto_upgrade_better", Model.AmountTo);
        isSelectedStateSwitch.Show(Model.IsSelected);
    }

    public static readonly Template<RodsAutoUpgradeLevelButton> Row = new(
        "gear/merge-level",
        ui =>
        {
            ui.Place(Centre(RodMergeElement.Width, Height));
            var line = ui.Button(Fill, Colour.White with { A = 0 });
            var hollow = line.Panel(Left(56).High(56).Along(8), Skin.Well with { Radius = 999 });
            var check = line.Panel(Left(56).High(56).Along(8), Skin.Upgrade);
            check.Icon(Fill.Inset(12, 12, 12, 12), "check");
            var text = Skin.Text.Heading.Sized(36).ToLeft.Edged();
            return new()
            {
                gone = line.Text(Left(700).Along(84), text),
                better = line.Text(Left(700).Along(RodMergeElement.Better), text.In(Skin.Green.Light)),
                button = line,
                isSelectedStateSwitch = ui.Switch("on", "off").Show(check, "on").Show(hollow, "off"),
            };
        }
    );
}
