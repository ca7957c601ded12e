using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A tab and the page behind it. The page is made, and gets its controller, when it is first shown.</summary>
public abstract class TabPage(string id, string textKey)
{
    public string Id => id;
    public string TextKey => textKey;
    public LockFeatureType? Lock { get; init; }
    public IAmountNotification? Notification { get; init; }

    /// <summary>In place of that of its key, where it names something.</summary>
    public string? Text { get; set; }

    /// <summary>A picture on the tab.</summary>
    public ILoadEntry? Icon { get; set; }

    /// <summary>Until when the tab is there; it stands below its text.</summary>
    public TimeModel? Until { get; set; }

    /// <param name="from">-1 when it comes from the left, 1 from the right, 0 when it is there at once.</param>
    internal abstract void Show(IController window, Node room, int from);
    internal abstract void Hide();

    internal virtual TabButtonModel MakeTab(UpdatableModel<string> selected, UpdatableModel<string> pressed)
    {
        var text = Text ?? Phrasel.GetPhrasel(TextKey);
        return Icon is not null ? new IconTabButtonModel<string>(Icon, Id, selected, text, Lock)
            : Until is not null ? new TimerTabButtonModel<string>(Until, Id, selected, text, Lock)
            : new TabButtonModel<string>(Id, selected, text, Lock, pressed);
    }

    /// <summary>A tab without a page: it leads somewhere else, and the page that is shown stays.</summary>
    public static TabPage Link(string id, string textKey, Action open) => new Elsewhere(id, textKey, open);

    sealed class Elsewhere(string id, string textKey, Action open) : TabPage(id, textKey)
    {
        internal override TabButtonModel MakeTab(UpdatableModel<string> selected, UpdatableModel<string> pressed) =>
            new Door(Id, selected, Phrasel.GetPhrasel(TextKey), Lock, open);

        internal override void Show(IController window, Node room, int from) => open();

        internal override void Hide() { }

        sealed class Door(
            string id,
            UpdatableModel<string> selected,
            string text,
            LockFeatureType? lockFeature,
            Action open
        ) : TabButtonModel<string>(id, selected, text, lockFeature)
        {
            public override void Select() => open();
        }
    }

    /// <param name="controller">Paused while another page is shown.</param>
    public static TabPage Of<TView, TModel, TViewModel, TContext>(
        string id,
        string textKey,
        Template<TView> page,
        IController<TView, TModel, TViewModel, TContext> controller,
        TModel model,
        IAmountNotification? notification = null,
        LockFeatureType? feature = null
    )
        where TView : Component, IView<TViewModel>
        where TContext : class, IContext, new() =>
        new Page<TView, TModel, TViewModel, TContext>(id, textKey, page, controller, model)
        {
            Notification = notification,
            Lock = feature,
        };

    sealed class Page<TView, TModel, TViewModel, TContext>(
        string id,
        string textKey,
        Template<TView> page,
        IController<TView, TModel, TViewModel, TContext> controller,
        TModel model
    ) : TabPage(id, textKey)
        where TView : Component, IView<TViewModel>
        where TContext : class, IContext, new()
    {
        const float Slide = 60,
            Seconds = .16f;

        TView? view;

        internal override void Show(IController window, Node room, int from)
        {
            if (view is null)
            {
                view = page.Make(room, made => made.Node.Place(Fill));
                window.SetupChild(controller, view, model, window.ContextOf<TContext>());
            }
            view.Node.Active = true;
            controller.Unlock();
            if (from != 0)
                Sequence.Run(
                    view,
                    Step.Anchored(view, new(from * Slide, 0), 0),
                    Step.Fade(view, 0, 0),
                    Step.Anchored(view, default, Seconds, Curve.EaseOut),
                    Step.Join(Step.Fade(view, 1, Seconds))
                );
        }

        internal override void Hide()
        {
            if (view is null)
                return;
            controller.Lock();
            view.Node.Active = false;
        }
    }
}

/// <summary>
/// Tabs and their pages: <c>pages = frame.Room.TabPages(Fill)</c> in the layout,
/// <c>View.pages.Setup(this, [TabPage.Of(…), …])</c> in <c>SetupControllers</c>.
/// </summary>
public sealed class TabPages : Component
{
    public required ViewContainer Tabs { get; init; }
    public required Node Room { get; init; }

    /// <summary>The pages lie on sheets, and the tabs grow out of them.</summary>
    public bool AreOfPaper { get; init; }

    static readonly Dictionary<int, ITemplate> templates = new()
    {
        [0] = TabButtons.Tab,
        [1] = TabButtons.IconTab,
        [2] = TabButtons.TimerTab,
    };
    static readonly Dictionary<int, ITemplate> paperTemplates = new()
    {
        [0] = TabButtons.PaperTab,
        [1] = TabButtons.PaperIconTab,
        [2] = TabButtons.PaperTimerTab,
    };

    IController? window;
    IReadOnlyList<TabPage> pages = [];
    TabPage? shown;

    /// <summary>The id of the page that is shown; setting it turns to another one.</summary>
    public UpdatableModel<string> Selected { get; } = new("");

    /// <summary>Tells of each press on a tab that is a word, also when its page is shown already.</summary>
    public UpdatableModel<string> Pressed { get; } = new("");

    /// <param name="first">Without such a page it is the first one of them.</param>
    public void Setup(IController window, IReadOnlyList<TabPage> pages, string? first = null)
    {
        // Those from before rest from now on.
        shown?.Hide();
        shown = null;
        foreach (var child in Room.Children.ToArray())
            child.Destroy();
        Take(window, pages, first);
    }

    /// <summary>Some come or go while the player looks. The others stay as they are: he may be writing in one.</summary>
    /// <inheritdoc cref="Setup"/>
    public void Change(IController window, IReadOnlyList<TabPage> pages, string? first = null)
    {
        List<TabPage> all = [.. pages.Select(page => this.pages.FirstOrDefault(old => old.Id == page.Id) ?? page)];
        if (shown is not null && !all.Contains(shown))
        {
            shown.Hide();
            shown = null;
        }
        Take(window, all, first);
    }

    void Take(IController window, IReadOnlyList<TabPage> pages, string? first)
    {
        Selected.Unregister(Turn);
        (this.window, this.pages) = (window, pages);
        Selected.Value = (pages.FirstOrDefault(page => page.Id == first) ?? pages.FirstOrDefault())?.Id ?? "";
        Tabs.Setup(
            new DifferentPrefabsListAdapter<TabButtonModel>(
                AreOfPaper ? paperTemplates : templates,
                pages.Select(page => page.MakeTab(Selected, Pressed).WithNotification(page.Notification)),
                Show,
                tab =>
                    tab switch
                    {
                        IconTabButtonModel<string> => 1,
                        TimerTabButtonModel<string> => 2,
                        _ => 0,
                    }
            )
        );
        Selected.Register(this, Turn);
        Turn(Selected.Value);
    }

    void Turn(string id)
    {
        if (pages.FirstOrDefault(page => page.Id == id) is not { } next || next == shown)
            return;
        var from =
            shown is null ? 0
            : Place(next) < Place(shown) != Room.IsMirrored ? -1
            : 1;
        shown?.Hide();
        shown = next;
        next.Show(window!, Room, from);
    }

    int Place(TabPage page) => pages.ToList().IndexOf(page);

    static void Show(Node element, TabButtonModel tab)
    {
        if (tab is IconTabButtonModel<string> icon)
            element.Get<IconTabButtonElement>()!.Setup(icon);
        else if (tab is TimerTabButtonModel<string> timer)
            element.Get<TimerTabButtonElement>()!.Setup(timer);
        else
            element.Get<NotificationTabButtonElement>()!.Setup(tab);
    }
}

/// <summary>Tabs with pages in layouts.</summary>
public static class TabPagesBuilder
{
    extension(INode ui)
    {
        /// <summary>A row of tabs with the page below it.</summary>
        /// <param name="areOfPaper">For pages that begin with a <see cref="Skin.Sheet"/> at their upper left.</param>
        public TabPages TabPages(At at, bool areOfPaper = false)
        {
            var all = ui.Child(at, "Tabs");
            return all.Add(
                new TabPages
                {
                    AreOfPaper = areOfPaper,
                    Tabs = areOfPaper
                        ? all.Put(TabButtons.PaperRow, Spot(0, 1, 600, 76).Turn(0, .5f).Along(24))
                        : all.Put(TabButtons.Row, Spot(0, 1, 600, 76).Turn(0, .5f)),
                    Room = all.Child(Fill.Inset(0, areOfPaper ? 74 : 92, 0, 0), "Page"),
                }
            );
        }
    }
}
