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

    internal abstract void Show(IController window, Node room);
    internal abstract void Hide();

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
        TView? view;

        internal override void Show(IController window, Node room)
        {
            if (view is null)
            {
                view = page.Make(room, made => made.Node.Place(Fill));
                window.SetupChild(controller, view, model, window.ContextOf<TContext>());
            }
            view.Node.Active = true;
            controller.Unlock();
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

    IReadOnlyList<TabPage> pages = [];
    TabPage? shown;

    /// <summary>The id of the page that is shown; setting it turns to another one.</summary>
    public UpdatableModel<string> Selected { get; } = new("");

    public void Setup(IController window, IReadOnlyList<TabPage> pages, string? first = null)
    {
        foreach (var child in Room.Children.ToArray())
            child.Destroy();
        (this.pages, shown) = (pages, null);
        Selected.Value = first ?? pages.FirstOrDefault()?.Id ?? "";
        Tabs.Setup(
            new TkUniformListAdapter<TabButtonModel>(
                TabButtons.Tab,
                pages.Select(page =>
                    new TabButtonModel<string>(
                        page.Id,
                        Selected,
                        Phrasel.GetPhrasel(page.TextKey),
                        page.Lock
                    ).WithNotification(page.Notification)
                )
            )
        );
        Selected.Register(this, id => Turn(window, id));
        Turn(window, Selected.Value);
    }

    void Turn(IController window, string id)
    {
        if (pages.FirstOrDefault(page => page.Id == id) is not { } next || next == shown)
            return;
        shown?.Hide();
        shown = next;
        next.Show(window, Room);
    }
}

/// <summary>Tabs with pages in layouts.</summary>
public static class TabPagesBuilder
{
    extension(INode ui)
    {
        /// <summary>A row of tabs with the page below it.</summary>
        public TabPages TabPages(At at)
        {
            var all = ui.Child(at, "Tabs");
            return all.Add(
                new TabPages
                {
                    Tabs = all.Put(TabButtons.Row, Spot(0, 1, 600, 76).Turn(0, .5f)),
                    Room = all.Child(Fill.Inset(0, 92, 0, 0), "Page"),
                }
            );
        }
    }
}
