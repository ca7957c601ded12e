using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

public sealed record ShopWindowModel(IReadOnlyList<ShopTabModel> Tabs) : IModel
{
    /// <summary>What the player has come for; none shows all from the beginning.</summary>
    public ShopItemType? First { get; init; }
}

/// <summary>The shop: everything in one long list, with tabs that follow it.</summary>
public sealed class ShopWindowState
    : BaseWindowState<ShopWindowState, ShopWindowController, ShopWindow, ShopWindowModel, TarnhookContext>;

/// <inheritdoc cref="ShopWindowState"/>
public sealed class ShopWindowController : BaseMainController<ShopWindow, ShopWindowModel, TarnhookContext>
{
    readonly ShopElementPreviewController preview = new();
    readonly UpdatableModel<string> selected = new("");

    /// <summary>Where in the list each tab begins.</summary>
    readonly List<(string Tab, int Position)> beginnings = [];

    /// <summary>A tab was chosen: until the list has come there, it chooses none itself.</summary>
    float quietUntil;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        Fill(Model.Tabs);
        if (
            Model.First is { } type
            && Model.Tabs.FirstOrDefault(tab => tab.ShopCategories.Any(each => each.ShopItemType == type)) is { } tab
        )
            selected.Value = tab.Id;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(selected, Go);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Context.Game.ShopManager.ShopTabsUpdated, Fill);
        Dispatcher.RegisterEvent(View.Scrolled, Follow);
    }

    void Fill(IReadOnlyList<ShopTabModel> tabs)
    {
        beginnings.Clear();
        List<Adapter> parts = [];
        List<TabButtonModel> buttons = [];
        var position = 0;
        foreach (var tab in tabs)
        {
            var isFirst = true;
            foreach (var category in tab.ShopCategories.Where(each => each.Visible))
            {
                var items = category.ShopItems.Where(IsShown).ToList();
                if (items.Count == 0)
                    continue;
                if (isFirst)
                {
                    beginnings.Add((tab.Id, position));
                    buttons.Add(new TabButtonModel<string>(tab.Id, selected, Phrasel.GetPhrasel(tab.TranslationId)));
                }
                isFirst = false;
                parts.Add(
                    new TkUniformListAdapter<ShopShelfModel>(
                        ShopShelfTitle.Row,
                        [new(category.TranslationId, items[0].EndTime)]
                    ).WithValueForEveryItem(FlexBoxLayoutGenerator.NEW_LINE_AFTER, true)
                );
                var cards = ShopItemSlotController.List(this, items, Take);
                cards.SetElementValue(items.Count - 1, FlexBoxLayoutGenerator.NEW_LINE_AFTER, true);
                parts.Add(cards);
                position += items.Count + 1;
            }
        }
        View.empty.Node.Active = parts.Count == 0;
        View.items.Setup(CompoundAdapter.Concatenate([.. parts]));
        if (!beginnings.Exists(each => each.Tab == selected.Value))
            selected.Value = beginnings.FirstOrDefault().Tab ?? "";
        View.tabs.Setup(
            new DifferentPrefabsListAdapter<TabButtonModel>(
                new Dictionary<int, ITemplate> { [0] = TabButtons.Tab },
                buttons,
                static (element, tab) => element.Get<NotificationTabButtonElement>()!.Setup(tab),
                static _ => 0
            )
        );
    }

    bool IsShown(IShopItem item) =>
        item.IsValid
        && item.EndTime is not { IsFinished: true }
        && !(item.LockId is { Length: > 0 } id && Context.Game.LockFeatureManager.IsLocked(id));

    void Take(IShopItem item, Node card)
    {
        if (preview.Status == Status.Invalid)
            SetupChild(preview, View.preview, item);
        else
            preview.Setup(item);
        View.preview.Rise(card);
    }

    void Go(string tab)
    {
        if (beginnings.FindIndex(each => each.Tab == tab) is >= 0 and var place && quietUntil <= Timer.TimeFromStart)
        {
            quietUntil = Timer.TimeFromStart + .6f;
            View.anchor.MoveToElement(beginnings[place].Position);
        }
    }

    /// <summary>The tab of what lies at the top now.</summary>
    void Follow()
    {
        if (beginnings.Count == 0 || quietUntil > Timer.TimeFromStart)
            return;
        var first = View.anchor.GetNearestElement();
        var tab = beginnings.FindLast(each => each.Position <= first).Tab ?? beginnings[0].Tab;
        if (tab == selected.Value)
            return;
        quietUntil = float.MaxValue;
        selected.Value = tab;
        quietUntil = 0;
    }
}

/// <inheritdoc cref="ShopWindowState"/>
public sealed class ShopWindow : TkMainView<ShopWindowModel>
{
    public required ViewContainer items;
    public required ViewContainer tabs;
    public required ViewContainerAnchor anchor;
    public required PhraselText empty;
    public required ShopElementPreviewView preview;

    public OrderedDelegate Scrolled { get; } = new();

    protected override void WhenCreated()
    {
        base.WhenCreated();
        items.Above<ScrollArea>()!.Moved += _ => Scrolled.Invoke();
    }

    [Window(typeof(ShopWindowState))]
    public static readonly Template<ShopWindow> Window = new(
        "shop/window",
        ui =>
        {
            var frame = ui.FullWindow("shop.title");
            var list = frame.Room.List(Fill.Inset(0, 92, 0, 0), Flow.Wrap(14, 18));
            var anchor = list.Add(new ViewContainerAnchor { Pivot = new(.5f, 1), Target = new(.5f, 1) });
            anchor.Container = list;
            var preview = frame.Stage.Put(ShopElementPreviewView.Hand, Fill);
            preview.Node.Active = false;
            return new()
            {
                closeButton = frame.Close,
                items = list,
                anchor = anchor,
                tabs = frame.Room.Put(TabButtons.Row, Spot(0, 1, 600, 76).Turn(0, .5f)),
                empty = frame.Room.Phrase(Centre(900, 200), Skin.Text.Body, "shop.empty"),
                preview = preview,
            };
        }
    )
    {
        Open = Examples.In(game => game.ShopManager.OpenShop(ShopEnterModel.FromMainscreenButton())),
    };
}

/// <param name="Until">When something else lies there; none for a shelf that stays as it is.</param>
public sealed record ShopShelfModel(string TitleId, TimeModel? Until) : IModel;

/// <summary>The name of a shelf, over the whole width.</summary>
public sealed class ShopShelfTitle : BaseElement<ShopShelfModel>
{
    public required PhraselText title;
    public required Node time;
    public required TimerTextCanvas timer;

    public static readonly Template<ShopShelfTitle> Row = new(
        "shop/shelf",
        ui =>
        {
            ui.Place(Centre(1790, 56));
            var time = ui.Child(Right(560), "Time");
            time.Phrase(Fill.Inset(0, 0, 190, 0), Skin.Text.Label.ToRight, "shop.new");
            return new()
            {
                title = ui.Phrase(Fill.Inset(10, 0, 600, 0), Skin.Text.Heading.Sized(38).ToLeft.Edged()),
                time = time,
                timer = time.Put(Countdowns.Text, Right(180)),
            };
        }
    );

    protected override void OnModelChanged(ShopShelfModel? oldModel, ShopShelfModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        title.Setup(newModel.TitleId);
        time.Active = newModel.Until is not null;
        if (newModel.Until is { } until)
            timer.Setup(until);
    }
}
