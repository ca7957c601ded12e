using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

public sealed record ShopWindowModel(IReadOnlyList<ShopTabModel> Tabs) : IModel
{
    /// <summary>One thing that he has come for, by its own id or that of a thing in it.</summary>
    public string? Wanted { get; init; }
}

/// <summary>The shop: everything in one long list, with tabs that follow it.</summary>
public sealed class ShopWindowState
    : BaseWindowState<ShopWindowState, ShopWindowController, ShopWindow, ShopWindowModel, TarnhookContext>;

/// <inheritdoc cref="ShopWindowState"/>
public sealed class ShopWindowController : BaseMainController<ShopWindow, ShopWindowModel, TarnhookContext>
{
    readonly ShopElementPreviewController preview = new() { StaysForMore = true };

    ShopShelves? shelves;

    /// <summary>The player has been led to what he came for.</summary>
    bool isShown;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        Fill(Model.Tabs);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        if (isShown)
            return;
        isShown = true;
        if (Wanted is { } wanted && shelves?.PlaceOf(wanted) is >= 0 and var place)
            View.Point(place, shelves.TitleOf(place));
    }

    /// <summary>Who comes for nothing special is shown the best offer.</summary>
    string? Wanted => Model.Wanted ?? Context.Game.OfferedBundleManager.BestOfferModel.Value?.Id;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        // Also while a window of an offer covers it.
        LifeTimeDispatcher.RegisterEvent(Context.Game.ShopManager.ShopTabsUpdated, Fill);
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        Context.Game.LocalShopOffersManager.Synchronize();
        Context.Game.ContextualOffersManager.OnShopWindowStateStopped();
    }

    void Fill(IReadOnlyList<ShopTabModel> tabs)
    {
        shelves ??= new(this, Take);
        shelves.Clear();
        List<ListPart> parts = [];
        foreach (var tab in tabs)
        {
            var all = tab.ShopCategories.Where(each => each.Visible).SelectMany(each => each.ShopItems).ToList();
            foreach (var item in all.OfType<IInAppShopItem>().Where(each => !each.IsValid))
                // Before the store has opened, nothing in it has a price.
                if (
                    ShopHelper.IsOffer(item.ShopItemType)
                    && (!item.UseInAppPrice || Context.Game.PaymentManager.IsInitialized)
                )
                    Context.Game.ShopManager.NotifyInvalidBuyItem(item);
            var items = all.Where(ShopHelper.IsOnSale)
                // Large things first, so that no row has a hole; what is paid by the month comes last.
                .OrderBy(item =>
                    item switch
                    {
                        ChainOfferShopItemModel => 0,
                        SubscriptionShopItemModel => 3,
                        IOpensWindow => 1,
                        _ => 2,
                    }
                )
                .ToList();
            if (items.Count == 0)
                continue;
            parts.Add(new ShopListPart(tab, shelves.Count));
            shelves.Add(
                new(
                    tab.TranslationId,
                    // All else is there again tomorrow, or only goes.
                    items.TrueForAll(item => item is AdditionalShopItem)
                        ? items[0].EndTime
                        : null
                ),
                items
            );
        }
        // What has left the shop meanwhile can't be paid any more, but the last one may just have been sold.
        if (preview is { Held: { } held, IsBuying: false } && !shelves.Has(held))
            preview.Close();
        View.empty.Node.Active = shelves.Count == 0;
        View.items.Setup(shelves);
        View.tabs.Setup(parts, View.tabs.Selected);
    }

    void Take(IShopItem item, Node card)
    {
        SetupChild(preview, View.preview, item);
        View.preview.Rise(card);
    }
}

/// <inheritdoc cref="ShopWindowState"/>
public sealed class ShopWindow : TkMainView<ShopWindowModel>
{
    public required ViewContainer items;
    public required ListTabs tabs;
    public required ViewContainerAnchor anchor;
    public required PhraselText empty;
    public required ShopElementPreviewView preview;

    /// <summary>Goes to a card and lets it nod.</summary>
    /// <param name="title">Of its shelf, which stays in sight where there is room for both.</param>
    public void Point(int place, int title)
    {
        var height = items.GetRectForElement(place).YMax - items.GetRectForElement(title).Y;
        anchor.MoveToElementImmediately(height <= items.Above<ScrollArea>()!.Viewport.Size.Y ? title : place);
        if (!items.TryGetCreateElement(place, out var card))
            return;
        // The list places the card by its size, so only what is on it grows.
        var face = card.Element.Children[0];
        Sequence.Run(
            this,
            Step.Wait(.3f),
            Step.Scale(face, 1.08f, .2f, Curve.EaseOut),
            Step.Scale(face, 1, .3f, Curve.EaseOut)
        );
    }

    const float Width = 1848;

    [Window(typeof(ShopWindowState))]
    public static readonly Template<ShopWindow> Window = new(
        "shop/window",
        ui =>
        {
            var frame = ui.FullWindow("shop.title", Ground.Wood);
            frame.Ground.Stall();
            // On a wide screen the stall stays in the middle.
            var stall = frame.Room.Child(Fill.Wide(Width), "Stall");
            var list = stall.List(Fill.Inset(0, 92, 0, 0), Flow.Wrap(14, 18));
            // A label stands out above its card.
            var anchor = list.Add(new ViewContainerAnchor { Pivot = new(.5f, 1.07f), Target = new(.5f, 1) });
            anchor.Container = list;
            list.Boards(place => list.Adapter is ShopShelves shelves && shelves.GetType(place) != 0);
            var preview = frame.Stage.Put(ShopElementPreviewView.Hand, Fill);
            preview.Node.Active = false;
            var tabs = stall.Put(TabButtons.Row, Spot(0, 1, 600, 76).Turn(0, .5f));
            // A lantern hangs behind them.
            var well = tabs.Node.Get<PanelFace>()!;
            well.Look = well.Look with { Top = well.Look.Top with { A = 1 }, Bottom = well.Look.Bottom with { A = 1 } };
            return new()
            {
                closeButton = frame.Close,
                items = list,
                anchor = anchor,
                tabs = tabs.Node.Add(
                    new ListTabs
                    {
                        Tabs = tabs,
                        List = anchor,
                        Buttons = ShopButtonWithFreeLabel.Row,
                    }
                ),
                empty = stall.Nothing("shop.empty"),
                preview = preview,
            };
        }
    )
    {
        Open = Examples.In(game =>
        {
            game.Command("Chains.Show", ("chain", "chain.tide"));
            game.ShopManager.OpenShop(ShopEnterModel.FromMainscreenButton());
        }),
    };
}

/// <summary>All shelves in one list, each below its title. Cards keep their controllers when goods come and go.</summary>
sealed class ShopShelves(IController window, Action<IShopItem, Node> taken) : BaseAdapter
{
    readonly TkUniformListAdapter<ShopShelfModel> titles = new(ShopShelfTitle.Row, []);
    readonly UniformListAdapter<IShopItem> cards = ShopItemSlotController.List(window, [], taken);
    readonly UniformListAdapter<IShopItem> offers = OfferSlotController.List(window);
    readonly UniformListAdapter<IShopItem> chains = ChainSlotController.List(window);
    readonly UniformListAdapter<IShopItem> subscriptions = SubscriptionSlotController.List(window);
    readonly List<(int Type, int Place)> places = [];
    readonly HashSet<int> ends = [];

    public override int Count => places.Count;

    public bool Has(IShopItem item) => cards.Models.Contains(item);

    /// <summary>Of the thing itself, or else of the first that holds it. Below zero when it does not lie here.</summary>
    public int PlaceOf(string id) =>
        Enumerable
            .Range(0, Count)
            .Where(i => GetModel(i) is IShopItem item && ShopHelper.IsOrHolds(item, id))
            .OrderByDescending(i => ((IShopItem)GetModel(i)!).Id == id)
            .FirstOrDefault(-1);

    /// <summary>Of the shelf on which it lies.</summary>
    public int TitleOf(int place)
    {
        while (places[place].Type != 0)
            place--;
        return place;
    }

    public void Clear()
    {
        titles.Models.Clear();
        cards.Models.Clear();
        offers.Models.Clear();
        chains.Models.Clear();
        subscriptions.Models.Clear();
        places.Clear();
        ends.Clear();
    }

    public void Add(ShopShelfModel title, IReadOnlyList<IShopItem> items)
    {
        ends.Add(places.Count);
        places.Add((0, titles.Count));
        titles.Models.Add(title);
        foreach (var item in items)
        {
            var (type, list) = item switch
            {
                SubscriptionShopItemModel => (4, subscriptions),
                ChainOfferShopItemModel => (3, chains),
                IOpensWindow => (2, offers),
                _ => (1, cards),
            };
            places.Add((type, list.Count));
            list.Models.Add(item);
        }
        ends.Add(places.Count - 1);
    }

    public override int GetType(int position) => places[position].Type;

    public override ITemplate GetPrefabForType(int type) => Of(type).GetPrefabForType(0);

    public override void Setup(Node element, int position) =>
        Of(places[position].Type).Setup(element, places[position].Place);

    // By now something else may stand at its place.
    public override void Release(Node element, int position) =>
        Of(
                element.Get<ShopItemSlotView>() is not null ? 1
                : element.Get<OfferSlot>() is not null ? 2
                : element.Get<ChainSlot>() is not null ? 3
                : element.Get<SubscriptionSlot>() is not null ? 4
                : 0
            )
            .Release(element, 0);

    public override bool HasElementValue(int position, string key) =>
        key == FlexBoxLayoutGenerator.NEW_LINE_AFTER && ends.Contains(position);

    public override object? GetElementValue(int position, string key) => HasElementValue(position, key);

    public override object? GetModel(int position) => Of(places[position].Type).GetModel(places[position].Place);

    Adapter Of(int type) =>
        type switch
        {
            0 => titles,
            1 => cards,
            2 => offers,
            3 => chains,
            _ => subscriptions,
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
