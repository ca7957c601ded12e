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
        var (game, rods) = (Context.Game, Model);
        // The rows are seen until the window has gone.
        View.Rods = () => RodsThere(game, rods);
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
    public required Label availableRodsText;
    public required Label fisheryText;
    public required ViewContainer levelsContainer;
    public required TkButton confirmButton;

    /// <summary>Who merges loses these.</summary>
    public required Label usedUp;
    public required Particles sparks;

    List<RodMassAutoUpgradeRodLevelModel> shown = [];

    /// <summary>Those of that water that there are at the time, for their pictures.</summary>
    public Func<List<Player.RodModel>> Rods { get; set; } = () => [];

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
        var chosen = Model.ChosenLevels.ToList();
        fisheryText.Text =
            Phrasel.GetPhrasel(Model.Fishery.ContentItem.NoNumberTranslationId)
            + ": "
            + Phrasel.GetPhrasel("rods_auto_upgrade_rods_available", Model.UpgradableRodCount, Model.TotalRodCount);
        availableRodsText.Text = RodsAutoUpgradeLevelButton.Sum(chosen);
        usedUp.Text = UsedUp(chosen);
        confirmButton.Interactable = Model.AnyRodsSelectedForUpgrading;
        var now = Model.AllLevels.Where(level => level.EnoughRodsToUpgrade).ToList();
        if (now.SequenceEqual(shown))
            return;
        shown = now;
        levelsContainer.Setup(
            new TkUniformListAdapter<RodMassAutoUpgradeRodLevelModel>(RodsAutoUpgradeLevelButton.Row, now)
                .WithAction(row => ((RodsAutoUpgradeLevelButton)row).Clicked = LevelClicked.Invoke)
                .WithPreSetupAction(row => ((RodsAutoUpgradeLevelButton)row).Rods = Rods)
        );
    }

    /// <summary>By their names, or how many where these would be too many to read.</summary>
    string UsedUp(List<RodMassAutoUpgradeRodLevelModel> chosen)
    {
        const int MostNames = 3;
        var rods = Rods();
        var names = chosen
            .SelectMany(level =>
                RodsAutoUpgradeLevelButton.Spare(rods, level.LevelFrom).TakeLast(level.AmountFrom - level.AmountTo)
            )
            .CountBy(rod => Phrasel.GetPhrasel(rod.TranslationId))
            .Select(each => each.Value > 1 ? $"{each.Value} × {each.Key}" : each.Key)
            .ToList();
        return names.Count switch
        {
            0 => "",
            <= MostNames => Phrasel.GetPhrasel("rods_auto_upgrade_names", string.Join(" · ", names)),
            _ => Phrasel.GetPhrasel(
                "rods_auto_upgrade_used_up",
                chosen.Sum(level => level.AmountFrom - level.AmountTo)
            ),
        };
    }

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
            var popup = ui.PopupWindow(Centre(1720, 960), face: Ground.Wood);
            var small = Skin.Text.Value.Sized(30).ToLeft.Edged();
            popup.Phrase(Bottom(46).Inset(56, 0, 580, 0).Up(36), small, "rods_auto_upgrade_logic");
            return new()
            {
                closeButton = popup.Close,
                availableRodsText = popup.Title,
                fisheryText = popup.Text(Top(38).Inset(60, 104, 60, 0), Skin.Text.Value.Sized(30).Edged()),
                levelsContainer = popup.List(Fill.Inset(36, 152, 36, 152), Flow.Down(12, new(0, 4, 0, 4))),
                confirmButton = popup
                    .Button(Spot(1, 0, 480, 104).Inset(0, 0, 40, 30), Skin.Green, "rods_auto_upgrade_merge", "up")
                    .AsMain(),
                sparks = popup.Child(Centre(10, 10).Along(300), "Sparks").Add(CardUpgradeLayout.Sparks()),
                usedUp = popup.Text(Bottom(46).Inset(56, 0, 580, 0).Up(82), small),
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
    /// <summary>A bundle of some of the rods, in place of which there are as many better ones.</summary>
    public sealed record Bundle(Label Amount, List<Picture> Stars, LoadableImage[] Rods);

    public required Bundle from;
    public required Bundle to;
    public required TkButton button;

    [States("on", "off")]
    public required TarnhookStateSwitch isSelectedStateSwitch;

    /// <inheritdoc cref="RodsAutoUpgradeWindowView.Rods"/>
    public Func<List<Player.RodModel>> Rods { get; set; } = () => [];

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
        Show(from, Model.AmountFrom, Model.LevelFrom);
        Show(to, Model.AmountTo, Model.LevelTo);
        isSelectedStateSwitch.Show(Model.IsSelected);
    }

    void Show(Bundle bundle, int amount, int level)
    {
        bundle.Amount.Text = $"{amount}";
        foreach (var (i, star) in bundle.Stars.Index())
            star.Node.Active = i < level;
        var spare = Spare(Rods(), Model.LevelFrom);
        foreach (var (i, picture) in bundle.Rods.Index())
        {
            picture.Node.Active = i < amount && spare.Count > 0;
            if (picture.Node.Active)
                picture.Setup(spare[i % spare.Count].Picture?.ToDefaultEntry());
        }
    }

    /// <summary>The best of them live on: they lie first.</summary>
    public static List<Player.RodModel> Spare(List<Player.RodModel> rods, int level) =>
        [
            .. rods.Where(rod => rod.Level == level && GearManager.CanRodBeUsedAsMassAutoUpgradeResource(rod))
                .OrderByDescending(rod => rod.BestScore),
        ];

    public static readonly Template<RodsAutoUpgradeLevelButton> Row = new(
        "gear/merge-level",
        ui =>
        {
            ui.Place(Centre(1630, 196));
            ui.Panel(Fill, Skin.Groove);
            var tile = ui.Button(Fill, Colour.White with { A = 0 });
            var hollow = tile.Panel(Left(72).High(72).Along(26), Skin.Well with { Radius = 999 });
            var check = tile.Panel(Left(72).High(72).Along(26), Skin.Upgrade);
            check.Icon(Fill.Inset(16, 16, 16, 16), "check");
            tile.Text(Centre(150, 120).Along(58), Skin.Text.Title.Sized(100).In(Skin.Green.Light).Edged(), "→");
            return new()
            {
                from = BundleAt(tile, 122, Skin.Cream),
                to = BundleAt(tile, 950, Skin.Green.Light),
                button = tile,
                isSelectedStateSwitch = ui.Switch("on", "off").Show(check, "on").Show(hollow, "off"),
            };
        }
    );

    static Bundle BundleAt(INode ui, float along, Colour colour)
    {
        const int Most = 6;
        const float Length = 460,
            Width = 190;
        float next = along + Length + 24;
        return new(
            ui.Text(Left(Width).High(100).Along(next).Up(22), Skin.Text.Title.Sized(84).In(colour).Edged()),
            StarsBelow(ui, Left(Width).High(34).Along(next).Up(-46)),
            [
                .. Enumerable
                    .Range(0, Most)
                    .Select(i =>
                        ui.Image(
                            Left(Length).High(Length / RodAtLength.Shape).Along(along + i % 2 * 12).Up(42 - i * 17)
                        )
                    ),
            ]
        );
    }

    /// <summary>In the middle of their place.</summary>
    public static List<Picture> StarsBelow(INode ui, At at)
    {
        var line = ui.Child(at, "Stars");
        line.Add(
            new HorizontalGroup
            {
                Spacing = 2,
                Align = new(.5f, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        return RodAtLength.StarsIn(line, 30);
    }
}
