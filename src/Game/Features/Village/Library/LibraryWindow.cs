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
        ModelObserver.Observe(Model.UpgradeBonus, () => View.ShowBonus(Model, HouseOf(Model)?.Levels[^1].Preview));
    }

    /// <summary>The house that will be better for it.</summary>
    HouseModel? HouseOf(ResearchFieldModel field)
    {
        var houses = Context.Game.VillageManager.Model.AllHouses;
        var type = field.Type.Split('_')[0] switch
        {
            "RESOURCE" => "FARM",
            "WORKSHOP" => "WORKSHOP",
            "FIELD" => "LIBRARY",
            _ => field.Type == "PARALLEL_FIELD_RESEARCH" ? "LIBRARY" : "MAIN_HOUSE",
        };
        return houses.FirstOrDefault(house =>
            house.Type == type
            && (
                house is not FarmModel farm
                || string.IsNullOrEmpty(field.ResourceId)
                || farm.ProducedResourceType.Id == field.ResourceId
            )
        );
    }
}

/// <inheritdoc cref="LibraryState"/>
public sealed class LibraryView : TkMainView<LibraryModel>
{
    public required Label nameText;
    public required ScrollArea tree;
    public required ResearchFieldDetailsView detailsView;
    public required Sequence turnPage;

    readonly Dictionary<string, ResearchFieldView> fields = [];
    ResearchFieldModel? shown;

    public OrderedDelegate<ResearchFieldModel> Select { get; } = new();

    /// <summary>
    /// What builds on each other stands in one row, as far as it goes: a field lies in the middle of those that it opens, or
    /// above them where one stands in its own column.
    /// </summary>
    static Dictionary<string, float> RowsOf(LibraryModel library)
    {
        Dictionary<string, float> rows = [];
        var free = 0;
        foreach (var root in library.Fields.Where(field => field.FirstParent is null))
            Place(root);
        return rows;

        float Place(ResearchFieldModel field)
        {
            var column = library.Tree.FirstOrDefault(level => level.Fields.Contains(field));
            if (column is not null && column.Fields.Any(each => each.FirstParent == field))
                rows[field.Id] = free++;
            var opened = library
                .Fields.Where(each => each.FirstParent == field && !rows.ContainsKey(each.Id))
                .Select(Place)
                .ToList();
            if (!rows.ContainsKey(field.Id))
                rows[field.Id] = opened.Count == 0 ? free++ : (opened[0] + opened[^1]) / 2;
            return rows[field.Id];
        }
    }

    void Plant(LibraryModel library)
    {
        const float Wide = 211,
            High = 244,
            Edge = 8;
        var rows = RowsOf(library);
        var height = (rows.Values.DefaultIfEmpty().Max() + 1) * High;
        tree.Vertical = height > tree.Viewport.Size.Y;
        tree.Content.SetSize(Edge * 2 + library.Tree.Count * Wide, Math.Max(height, tree.Viewport.Size.Y));
        foreach (var (column, level) in library.Tree.Index())
        foreach (var field in level.Fields)
        {
            var at = Spot(0, .5f, ResearchFieldView.Wide, ResearchFieldView.High)
                .Along(Edge + column * Wide)
                .Up((height - High) / 2 - rows.GetValueOrDefault(field.Id) * High);
            var view = tree.Content.Put(ResearchFieldView.Element, at);
            view.Select = Select.Invoke;
            fields[field.Id] = view;
            view.Setup(field);
        }
        foreach (var view in fields.Values)
        foreach (string parent in view.Model.ParentIds)
            if (fields.TryGetValue(parent, out var from))
                view.Join(from);
    }

    /// <summary>The tree may be larger than its page.</summary>
    async Task ScrollTo(ResearchFieldView field)
    {
        await Frames.Next();
        if (IsDestroyed)
            return;
        var at = field.Node.RectIn(tree.Content).At(.5f, .5f) - tree.Content.Rect.Min - tree.Viewport.Size / 2;
        var place = tree.Normalized;
        for (int axis = 0; axis < 2; axis++)
            if (tree.Room[axis] > 0)
                place[axis] = Math.Clamp(at[axis] / tree.Room[axis], 0, 1);
        tree.Normalized = place;
    }

    public void Show(LibraryModel library, ResearchFieldModel? selected)
    {
        if (fields.Count == 0)
            Plant(library);
        nameText.Text = library.GetNameWithLevel();
        foreach (var (id, view) in fields)
            view.IsSelected = id == selected?.Id;
        if (shown is null && fields.TryGetValue(selected?.Id ?? "", out var first))
            MainThread.Forget(ScrollTo(first));
        else if (shown is not null && shown != selected)
            turnPage.Play();
        shown = selected;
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
            var book = frame.Room.Child(Fill, "Book");
            frame.Room.Add(
                new BookRoom
                {
                    Book = book,
                    Highest = 960,
                    Beside = -8,
                    Above = 22,
                    Below = -10,
                }
            );
            book.Add(new BookFace());
            var left = book.Child(Fill, "Left");
            left.AnchorBetween(0, .5f);
            var right = book.Child(Fill, "Right");
            right.AnchorBetween(.5f, 1);
            var old = left.Picture(Spot(.5f, 0, 760, 760).Along(90).Up(60), "village/library-3");
            (old.Mode, old.CatchesPointer, old.Effect) = (PictureMode.Contain, false, BookFace.Sepia);
            old.Tint = Colour.White with { A = .13f };
            var page = right.Put(ResearchFieldDetailsView.Page, Fill.Inset(40, 40, 60, 52));
            return new()
            {
                closeButton = frame.Close,
                nameText = frame.Title,
                tree = left.Scroll(Fill.Inset(44, 40, 16, 52), horizontal: true),
                detailsView = page,
                turnPage = ui.Sequence(Step.Fade(page, .2f, 0), Step.Fade(page, 1, .22f)),
            };
        }
    )
    {
        Open = Examples.Window<LibraryState, LibraryModel>(game => game.LibraryManager.Model!),
    };
}

/// <summary>A field on the plan of all that can be learned.</summary>
public sealed class ResearchFieldView : BaseElement<ResearchFieldModel>
{
    public const float Wide = 208,
        High = 206;
    const string LOCKED_STATE = "locked",
        UNLOCKED_STATE = "unlocked",
        RESEARCHED_STATE = "researched";

    public required LoadableImage icon;
    public required Label titleText;
    public required Label levelText;
    public required TkButton selectButton;
    public required Node frame;
    public required RingBar researchProgress;
    public required ArrowView arrow;
    public required UILines lines;

    /// <summary>Where lines from the fields before it end, and those to the fields behind it begin.</summary>
    public required FieldConnector incoming,
        outgoing;

    /// <summary>The same for fields that stand below each other.</summary>
    public required FieldConnector above,
        below;

    [States(LOCKED_STATE, UNLOCKED_STATE, RESEARCHED_STATE)]
    public required TarnhookStateSwitch stateSwitch;

    public Action<ResearchFieldModel>? Select { get; set; }

    public bool IsSelected
    {
        set => frame.Active = value;
    }

    /// <summary>A line from a field that it builds on.</summary>
    public void Join(ResearchFieldView parent)
    {
        var away = incoming.Position - parent.incoming.Position;
        var (start, end) =
            MathF.Abs(away.X) > 1 ? (parent.outgoing, incoming)
            : away.Y > 0 ? (parent.above, below)
            : (parent.below, above);
        incoming.AddLine(start.Position, end.Position);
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

    protected override void EachFrame()
    {
        if (Model is { DuringResearch: true })
            researchProgress.Value = Model.TimeToResearch.Progress;
    }

    void UpdateElement()
    {
        icon.Setup(Model.Icon);
        titleText.Text = Phrasel.GetPhrasel(Model.TitleId);
        levelText.Text = Phrasel.GetPhrasel("village.known-of", Model.Level, Model.Levels.Count);
        stateSwitch.ChangeState(
            !Model.IsUnlocked ? LOCKED_STATE
            : Model.Level > 0 ? RESEARCHED_STATE
            : UNLOCKED_STATE
        );
        // What can't be read yet stays readable, only pale.
        var strength = Model.IsUnlocked ? 1 : .5f;
        icon.Color = titleText.Tint = levelText.Tint = Colour.White with { A = strength };
        lines.IsDotted = !Model.IsUnlocked;
        lines.Tint = BookFace.Ink with { A = strength };
        researchProgress.Node.Active = Model.DuringResearch;
        arrow.ModifyAndCommitParameter("research_field_id", Model.Id);
    }

    static FieldConnector Connector(UILines lines, At at, string name)
    {
        var place = lines.Node.Child(at, name);
        return place.Add(new FieldConnector { Connector = place, Lines = lines });
    }

    static readonly PanelLook circle = Skin.Paper with
    {
        Radius = 999,
        Edge = 4,
        EdgeColour = BookFace.Ink,
        Shadow = 0,
    };

    public static readonly Template<ResearchFieldView> Element = new(
        "village/field",
        ui =>
        {
            const float Ring = 120;
            ui.Place(Centre(Wide, High));
            // The first, so that it lies below the field.
            var lines = ui.Child(Top(Ring).Wide(Ring).Up(-6), "Lines")
                .Add(
                    new UILines
                    {
                        Shape = UILines.Mode.Bezier,
                        Thickness = 4,
                        CatchesPointer = false,
                    }
                );
            ui.Add(new HitBox());
            var button = ui.Add(new TkButton());
            var face = ui.Child(Top(Ring).Wide(Ring).Up(-6), "Face");
            var pale = face.Panel(Fill, circle with { EdgeColour = BookFace.Pale with { A = .6f }, Edge = 3 });
            var strong = face.Panel(Fill, circle);
            var progress = face.Ring(Fill.Inset(-12, -12, -12, -12), Skin.Gold, thickness: 10);
            var frame = face.Child(Fill.Inset(-20, -16, -20, -16), "Chosen");
            frame.Add(new PencilRing());
            var done = face.Panel(Spot(1, 1, 50, 50).Inset(0, -8, -8, 0), Skin.Upgrade);
            pale.CatchesPointer = strong.CatchesPointer = progress.CatchesPointer = done.CatchesPointer = false;
            done.Icon(Fill.Inset(9, 9, 9, 9), "check");
            return new()
            {
                lines = lines,
                incoming = Connector(lines, Left(0), "In"),
                outgoing = Connector(lines, Right(0), "Out"),
                above = Connector(lines, Top(0), "Above"),
                below = Connector(lines, Bottom(0).Up(-80), "Below"),
                frame = frame,
                selectButton = button,
                icon = face.Image(Fill.Inset(26, 26, 26, 26)),
                titleText = ui.Text(Bottom(38).Inset(2, 0, 2, 0).Up(34), Skin.Text.Value.Sized(27).In(BookFace.Ink)),
                levelText = ui.Text(Bottom(32).Up(2), Skin.Text.Label.Sized(24).In(BookFace.Ink)),
                researchProgress = progress,
                arrow = ui.HintArrow("village-field", Top(60).Wide(60).Up(54), button),
                stateSwitch = ui.Switch(LOCKED_STATE, UNLOCKED_STATE, RESEARCHED_STATE)
                    .Show(pale, LOCKED_STATE)
                    .Show(strong, UNLOCKED_STATE, RESEARCHED_STATE)
                    .Show(done, RESEARCHED_STATE),
            };
        }
    );
}

/// <summary>What a field needs and brings: the right page.</summary>
public sealed class ResearchFieldDetailsView : BaseView<ResearchFieldModel>
{
    const string LOCKED_STATE = "locked",
        UPGRADABLE_STATE = "upgradable",
        DURING_UPGRADE_STATE = "during_upgrade",
        MAX_STATE = "max";

    public required Label titleText;
    public required PhraselText description;

    /// <summary>An old drawing of the house that it concerns.</summary>
    public required LoadableImage house;

    /// <summary>What it brings now.</summary>
    public required Node now;
    public required LoadableImage before;
    public required LoadableImage after;
    public required Label valueBefore;
    public required Label valueAfter;
    public required Label power;
    public required Node next;
    public required TkButton upgradeButton;
    public required Label upgradeDuration;
    public required SpeedUpUpgradeView speedUpUpgradeView;
    public required ViewContainer requirements;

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
        upgradeDuration.Text = Timer.RemainingTimeToString(field.FullResearchTimeInSeconds, true, true);
        requirements.Setup(RequirementView.List(field.CurrentRequirements, goTo));
        if (stateSwitch.CurrentState == DURING_UPGRADE_STATE != field.DuringResearch)
        {
            upgradeButton.BeginAnew();
            speedUpUpgradeView.speedUpButton.BeginAnew();
        }
        stateSwitch.ChangeState(
            !field.IsUnlocked ? LOCKED_STATE
            : field.DuringResearch ? DURING_UPGRADE_STATE
            : field.MaxLevel ? MAX_STATE
            : UPGRADABLE_STATE
        );
    }

    public void ShowBonus(ResearchFieldModel field, ILoadEntry? drawing)
    {
        house.Setup(drawing);
        // Who knows it all has the page for the drawing.
        house.Node.Place(
            field.MaxLevel ? Left(600).High(600).Along(-10).Up(90) : Spot(0, 1, 420, 420).Inset(-24, 8, 0, 0)
        );
        now.Place(field.MaxLevel ? Right(200).High(250).Along(-20) : Spot(0, 1, 170, 250).Inset(400, 160, 0, 0));
        before.Setup(field.Icon);
        after.Setup(field.Icon);
        var bonus = field.UpgradeBonus.CurrentBonuses.FirstOrDefault();
        next.Active = bonus is { IsChanged: true } && !field.MaxLevel;
        valueBefore.Text = bonus is null ? "" : UpgradeBonusView.Show(bonus, bonus.CurrentValue);
        valueAfter.Text = bonus is null ? "" : UpgradeBonusView.Show(bonus, bonus.NextValue);
        power.Text = field.PowerScoreModel.PowerScoreForUpgrade is > 0 and var more
            ? Phrasel.GetPhrasel("power.more", MathF.Round(more))
            : "";
    }

    public static readonly Template<ResearchFieldDetailsView> Page = new(
        "village/field-details",
        ui =>
        {
            ui.Place(Centre(830, 790));
            var house = ui.Image(Fill);
            (house.Get<Picture>()!.Mode, house.Get<Picture>()!.Effect) = (PictureMode.Contain, BookFace.Sepia);
            var now = ui.Child(Fill, "Now");
            var next = ui.Child(Spot(0, 1, 260, 270).Inset(570, 140, 0, 0), "Next");
            next.Icon(Spot(0, .5f, 54, 54).Up(34), "right").Tint = BookFace.Ink;
            var needs = ui.Child(Fill.Inset(20, 434, 0, 118), "Needs");
            needs.Phrase(Top(40), Skin.Text.Value.Sized(32).ToLeft.In(BookFace.Ink), "village.needs");
            var foot = ui.Child(Bottom(118).Inset(20, 0, 0, 0), "Foot");
            var time = foot.Child(Left(260).High(64), "Time");
            time.Icon(Left(54).High(54), "timer");
            var read = foot.Button(Right(420).High(108), Skin.Green, "village.research");
            read.Node.Add(new PriceMark());
            var speed = foot.Put(SpeedUpUpgradeView.Element, Centre(520, 150).Up(24));
            WorkshopView.OnPaper(speed.timeCounterView);
            var inInk = Skin.Text.Heading.In(BookFace.Ink);
            var done = foot.Phrase(Fill, inInk, "village.known");
            var closed = foot.Phrase(Fill, inInk.Sized(34), "village.first-others");
            var before = now.Image(Top(140).Wide(140));
            before.Get<Picture>()!.Effect = BookFace.Sepia;
            return new()
            {
                titleText = ui.Text(Top(78), Skin.Text.Title.Sized(64).In(BookFace.Ink)),
                description = ui.Phrase(Top(46).Up(-78), Skin.Text.Label.Sized(31).In(BookFace.Ink)),
                house = house,
                now = now,
                before = before,
                after = next.Image(Spot(1, 1, 180, 180)),
                valueBefore = now.Text(Bottom(70).Up(22), Skin.Text.Title.Sized(54).In(BookFace.Pale)),
                valueAfter = next.Text(
                    Spot(1, 0, 200, 76).Along(10).Up(18),
                    Skin.Text.Title.Sized(66).In(UpgradeBonusView.More)
                ),
                next = next,
                power = ui.Text(
                    Spot(1, 1, 340, 40).Inset(0, 440, 0, 0),
                    Skin.Text.Value.Sized(30).ToRight.In(BookFace.Ink)
                ),
                requirements = needs.List(Fill.Inset(0, 44, 250, 0), Flow.Down(0)),
                upgradeButton = read,
                upgradeDuration = time.Text(Fill.Inset(66, 0, 0, 0), Skin.Text.Value.Sized(38).ToLeft.In(BookFace.Ink)),
                speedUpUpgradeView = speed,
                stateSwitch = ui.Switch(LOCKED_STATE, UPGRADABLE_STATE, DURING_UPGRADE_STATE, MAX_STATE)
                    .Show(closed, LOCKED_STATE)
                    .Show(time, UPGRADABLE_STATE)
                    .Show(read, UPGRADABLE_STATE)
                    .Show(speed, DURING_UPGRADE_STATE)
                    .Show(done, MAX_STATE)
                    .Show(needs, LOCKED_STATE, UPGRADABLE_STATE),
            };
        }
    );
}
