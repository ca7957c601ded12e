using Tarnhook.Features.Tutorials;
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
