using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>What can be found out, and what builds on it.</summary>
public sealed class LibraryState
    : BaseWindowState<LibraryState, LibraryController, LibraryView, LibraryModel, VillageContext>;

/// <inheritdoc cref="LibraryState"/>
public sealed class LibraryController : BaseMainController<LibraryView, LibraryModel, VillageContext>
{
    readonly UpdatableModel<ResearchFieldModel?> selectedField = new(null);
    readonly ResearchFieldDetailsController detailsController = new();

    public override void Setup(LibraryModel model)
    {
        base.Setup(model);
        selectedField.Value = FirstToShow();
    }

    /// <summary>The one that a quest asks for, or the next one that can be begun.</summary>
    ResearchFieldModel? FirstToShow()
    {
        var arrows = Context.Game.ArrowManager;
        return
            arrows.GetString(ArrowVariables.VILLAGE_TUTORIAL_QUEST_TYPE, "")
                == VillageQuestTypeEnum.RESEARCH_FIELD.ToString()
            && Model.TryGetField(arrows.GetString(ArrowVariables.VILLAGE_TUTORIAL_QUEST_TARGET, ""), out var wanted)
            ? wanted
            : Model.GetFirstUnlocked().Field ?? Model.Fields.FirstOrDefault();
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Select, field => selectedField.Value = field);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(selectedField, OnFieldSelected);
        ModelObserver.Observe(Model, () => View.Show(Model, selectedField.Value));
    }

    void OnFieldSelected(ResearchFieldModel? field)
    {
        View.Show(Model, field);
        if (field is not null)
            SetupChild(detailsController, View.detailsView, field);
        Arrows.SetValue(ArrowVariables.VILLAGE_LIBRARY_UPGRADE_PANEL_IS_OPEN, field is not null);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Arrows.SetValue(ArrowVariables.VILLAGE_LIBRARY_IS_OPEN, true);
    }

    protected override void OnPauseState()
    {
        base.OnPauseState();
        Arrows.SetValue(ArrowVariables.VILLAGE_LIBRARY_IS_OPEN, false);
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        Arrows.SetValue(ArrowVariables.VILLAGE_LIBRARY_UPGRADE_PANEL_IS_OPEN, false);
    }
}

/// <summary>Reads about the chosen field.</summary>
public sealed class ResearchFieldDetailsController
    : BaseController<ResearchFieldDetailsView, ResearchFieldModel, VillageContext>
{
    readonly SpeedUpUpgradeController speedUpController = new();

    LibraryManager Library => Context.Game.LibraryManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(
            speedUpController,
            View.speedUpUpgradeView,
            new SpeedUpUpgradeModel(Model.SpeedUpResearchPrice, Model.TimeToResearch)
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Upgrade, () => Library.UpgradeField(Model.Id, Context));
        Dispatcher.RegisterEvent(View.speedUpUpgradeView.SpeedUp, () => Library.SpeedUpUpgrade(Model.Id, Context));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, () => View.Show(Model, Context.Game.VillageManager.Navigator.GoTo));
        ModelObserver.Observe(
            Model.UpgradeBonus,
            () =>
                View.bonuses.Setup(
                    CompoundAdapter.Concatenate(
                        new TkUniformListAdapter<VillagePowerScoreModel>(
                            VillagePowerScoreView.Row,
                            Model.PowerScoreModel is { PowerScoreForUpgrade: > 0 } power ? [power] : []
                        ),
                        new TkUniformListAdapter<UpgradeBonusModel>(
                            UpgradeBonusView.Row,
                            [.. Model.UpgradeBonus.CurrentBonuses]
                        )
                    )
                )
        );
    }
}

/// <inheritdoc cref="LibraryState"/>
public sealed class LibraryView : TkMainView<LibraryModel>
{
    public required Label nameText;
    public required Node tree;
    public required ResearchFieldDetailsView detailsView;

    readonly Dictionary<string, ResearchFieldView> fields = [];

    public OrderedDelegate<ResearchFieldModel> Select { get; } = new();

    void Plant(LibraryModel library)
    {
        foreach (var (column, level) in library.Tree.Index())
        foreach (var (row, field) in level.Fields.Index())
        {
            const float Wide = 262,
                High = 172;
            var at = Spot(0, .5f, ResearchFieldView.Wide, ResearchFieldView.High)
                .Along(10 + column * Wide)
                .Up(((level.Fields.Count - 1) / 2f - row) * High);
            var view = tree.Put(ResearchFieldView.Element, at);
            view.Select = Select.Invoke;
            fields[field.Id] = view;
            view.Setup(field);
            foreach (string parent in field.ParentIds)
                if (fields.TryGetValue(parent, out var from))
                    view.incoming.AddLine(from.outgoing.Position, view.incoming.Position);
        }
    }

    public void Show(LibraryModel library, ResearchFieldModel? selected)
    {
        if (fields.Count == 0)
            Plant(library);
        nameText.Text = library.GetNameWithLevel();
        foreach (var (id, view) in fields)
            view.IsSelected = id == selected?.Id;
    }

    [Window(typeof(LibraryState))]
    public static readonly Template<LibraryView> Window = new(
        "village/library",
        ui =>
        {
            var frame = ui.FullWindow(
                "library",
                Ground.Wood,
                game => new VillageDropDownModel(game.VillageManager.Model)
            );
            return new()
            {
                closeButton = frame.Close,
                nameText = frame.Title,
                tree = frame.Room.Child(Left(1080), "Tree"),
                detailsView = frame.Room.Put(ResearchFieldDetailsView.Panel, Right(680)),
            };
        }
    )
    {
        Open = Examples.Window<LibraryState, LibraryModel>(game => game.LibraryManager.Model!),
    };
}

/// <summary>A field on the tree.</summary>
public sealed class ResearchFieldView : BaseElement<ResearchFieldModel>
{
    public const float Wide = 226,
        High = 150;
    const string LOCKED_STATE = "locked",
        UNLOCKED_STATE = "unlocked",
        RESEARCHED_STATE = "researched";

    public required LoadableImage icon;
    public required Label titleText;
    public required Label levelText;
    public required TkButton selectButton;
    public required Node frame;
    public required TimeCounterProgressBarView researchProgress;
    public required ArrowView arrow;

    /// <summary>Where lines from the fields before it end, and those to the fields behind it begin.</summary>
    public required FieldConnector incoming,
        outgoing;

    [States(LOCKED_STATE, UNLOCKED_STATE, RESEARCHED_STATE)]
    public required TarnhookStateSwitch stateSwitch;

    public Action<ResearchFieldModel>? Select { get; set; }

    public bool IsSelected
    {
        set => frame.Active = value;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(selectButton.OnClick, () => Select?.Invoke(Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        icon.Setup(Model.Icon);
        titleText.Text = Phrasel.GetPhrasel(Model.TitleId);
        levelText.Text = $"{Model.Level}/{Model.Levels.Count}";
        stateSwitch.ChangeState(
            !Model.IsUnlocked ? LOCKED_STATE
            : Model.Level > 0 ? RESEARCHED_STATE
            : UNLOCKED_STATE
        );
        researchProgress.Node.Active = Model.DuringResearch;
        if (Model.DuringResearch)
            researchProgress.Setup(Model.TimeToResearch);
        arrow.ModifyAndCommitParameter("research_field_id", Model.Id);
    }

    static FieldConnector Connector(UILines lines, At at, string name)
    {
        var place = lines.Node.Child(at, name);
        return place.Add(new FieldConnector { Connector = place, Lines = lines });
    }

    public static readonly Template<ResearchFieldView> Element = new(
        "village/field",
        ui =>
        {
            ui.Place(Centre(Wide, High));
            // The first, so that it lies below the field.
            var lines = ui.Child(Fill, "Lines")
                .Add(
                    new UILines
                    {
                        Shape = UILines.Mode.Bezier,
                        Thickness = 8,
                        Tint = Skin.Quiet with { A = .5f },
                        CatchesPointer = false,
                    }
                );
            var frame = ui.Panel(
                Fill.Inset(-6, -6, -6, -6),
                Skin.Label with
                {
                    Top = Skin.Sun,
                    Bottom = Skin.Sun,
                    Radius = 28,
                }
            );
            var tile = ui.Tile(Fill, Skin.Tile with { Radius = 22, Shadow = 4 });
            var done = tile.Panel(Spot(1, 1, 40, 40).Inset(0, -8, -8, 0), Skin.Upgrade with { Radius = 999 });
            done.Icon(Fill.Inset(7, 7, 7, 7), "check");
            var bar = tile.Bar(Bottom(20).Inset(16, 0, 16, 0).Up(10), Skin.Blue);
            var icon = tile.Image(Top(74).Wide(74).Up(-8));
            var closed = tile.Box(Fill, Skin.Locked);
            closed.Radius = 22;
            closed.Icon(Top(64).Wide(64).Up(-14), "lock");
            return new()
            {
                incoming = Connector(lines, Left(0), "In"),
                outgoing = Connector(lines, Right(0), "Out"),
                frame = frame,
                selectButton = tile,
                icon = icon,
                titleText = tile.Text(Bottom(34).Inset(10, 0, 10, 0).Up(32), Skin.Text.Small.Sized(25)),
                levelText = tile.Text(Spot(0, 1, 70, 34).Inset(10, 8, 0, 0), Skin.Text.Small.ToLeft),
                researchProgress = bar.Node.Add(
                    new TimeCounterProgressBarView { progressBar = bar.Node.Add(new SkinProgressBar(bar)) }
                ),
                arrow = ui.HintArrow("village-field", Top(60).Wide(60).Up(54), tile),
                stateSwitch = ui.Switch(LOCKED_STATE, UNLOCKED_STATE, RESEARCHED_STATE)
                    .Show(closed, LOCKED_STATE)
                    .Show(done, RESEARCHED_STATE),
            };
        }
    );
}

/// <summary>What a field needs and brings.</summary>
public sealed class ResearchFieldDetailsView : BaseView<ResearchFieldModel>
{
    const string LOCKED_STATE = "locked",
        UPGRADABLE_STATE = "upgradable",
        DURING_UPGRADE_STATE = "during_upgrade",
        MAX_STATE = "max";

    public required Label titleText;
    public required PhraselText description;
    public required LoadableImage icon;
    public required TkButton upgradeButton;
    public required Label upgradeDuration;
    public required SpeedUpUpgradeView speedUpUpgradeView;
    public required ViewContainer requirements;
    public required ViewContainer bonuses;

    [States(LOCKED_STATE, UPGRADABLE_STATE, DURING_UPGRADE_STATE, MAX_STATE)]
    public required TarnhookStateSwitch stateSwitch;

    public OrderedDelegate Upgrade { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(upgradeButton.OnClick, Upgrade.Invoke);
    }

    public void Show(ResearchFieldModel field, Action<RequirementModel> goTo)
    {
        titleText.Text = Phrasel.GetPhrasel(field.TitleId);
        description.Setup(field.DescriptionId);
        icon.Setup(field.Icon);
        upgradeDuration.Text = Timer.RemainingTimeToString(field.FullResearchTimeInSeconds, true, true);
        requirements.Setup(RequirementView.List(field.CurrentRequirements, goTo));
        stateSwitch.ChangeState(
            !field.IsUnlocked ? LOCKED_STATE
            : field.DuringResearch ? DURING_UPGRADE_STATE
            : field.MaxLevel ? MAX_STATE
            : UPGRADABLE_STATE
        );
    }

    public static readonly Template<ResearchFieldDetailsView> Panel = new(
        "village/field-details",
        ui =>
        {
            ui.Place(Centre(680, 900));
            var panel = ui.Panel(Fill, Skin.Panel);
            var needs = panel.List(Fill.Inset(40, 258, 40, 400), Flow.Down(6));
            var foot = panel.Child(Bottom(170).Inset(40, 0, 40, 0), "Foot");
            var time = foot.Child(Left(190).High(60).Up(10), "Time");
            time.Icon(Left(44).High(44), "timer");
            var read = foot.Button(Right(330).High(92).Up(10), Skin.Green, "village.research");
            var speed = foot.Put(SpeedUpUpgradeView.Element, Centre(520, 150).Up(10));
            var done = foot.Phrase(Centre(560, 60), Skin.Text.Value, "village.known");
            var closed = foot.Phrase(Centre(560, 90), Skin.Text.Body, "village.first-others");
            return new()
            {
                icon = panel.Image(Spot(0, 1, 110, 110).Inset(40, 54, 0, 0)),
                titleText = panel.Text(Top(56).Inset(170, 36, 30, 0), Skin.Text.Heading.ToLeft),
                description = panel.Phrase(Top(90).Inset(170, 92, 30, 0), Skin.Text.Label.ToLeft with { Wrap = true }),
                requirements = needs,
                bonuses = panel.List(Bottom(150).Inset(40, 0, 40, 0).Up(200), Flow.Down(4)),
                upgradeButton = read,
                upgradeDuration = time.Text(Fill.Inset(54, 0, 0, 0), Skin.Text.Value.Sized(30).ToLeft),
                speedUpUpgradeView = speed,
                stateSwitch = ui.Switch(LOCKED_STATE, UPGRADABLE_STATE, DURING_UPGRADE_STATE, MAX_STATE)
                    .Show(closed, LOCKED_STATE)
                    .Show(time, UPGRADABLE_STATE)
                    .Show(read, UPGRADABLE_STATE)
                    .Show(speed, DURING_UPGRADE_STATE)
                    .Show(done, MAX_STATE)
                    .Show(needs.Above<ScrollArea>()!, LOCKED_STATE, UPGRADABLE_STATE),
            };
        }
    );
}
