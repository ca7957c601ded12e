using Tarnhook.Content;
using Tarnhook.Features.Profile;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Vanity;

/// <summary>What somebody can wear: his card above, the kinds of things beside it, and all things of one kind.</summary>
public sealed class VanityTabView : BaseView<VanityTabViewModel>
{
    public required PlayerCardView playerCardView;
    public required ViewContainer categoriesContainer;
    public required VanityItemsView vanityItemsView;
    public required VanityBadgesView badgesView;

    public static readonly Template<VanityTabView> Page = new(
        "looks/tab",
        ui =>
        {
            ui.Place(Centre(1848, 836));
            var card = ui.Child(Spot(0, 1, 820, 342), "Card").Put(PlayerCardView.Card, Centre(940, 392));
            card.Node.Scale = new(.872f, .872f, 1);
            var room = ui.Panel(Fill.Inset(850, 0, 0, 0), Skin.Panel);
            return new()
            {
                playerCardView = card,
                categoriesContainer = ui.PlainList(Spot(0, 1, 820, 470).Inset(0, 366, 0, 0), Flow.Grid(272, 158)),
                vanityItemsView = room.Put(VanityItemsView.Panel, Fill),
                badgesView = room.Put(VanityBadgesView.Panel, Fill),
            };
        }
    );

    protected override void OnModelChanged(VanityTabViewModel? oldModel, VanityTabViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        categoriesContainer.Setup(newModel.CategoryAdapter);
    }
}

public sealed record VanityTabViewModel(Adapter CategoryAdapter) : IModel;

/// <inheritdoc cref="VanityTabView"/>
public sealed class VanityTabController
    : BaseController<VanityTabView, PlayerProfileModel, VanityTabViewModel, ProfileContext>
{
    readonly UpdatableModel<VanityItemType> selectedTab = new(VanityItemType.Avatar);
    readonly PlayerCardController cardController = new();
    readonly VanityItemsController itemsController = new();
    readonly VanityBadgesController badgesController = new();
    VanityItemsModel? itemsModel;

    protected override VanityTabViewModel CreateViewModel() =>
        new(
            new TkUniformListAdapter<VanityCategoryModel>(
                VanityCategoryElement.Tile,
                LiveContent
                    .AllVanityItemsDescriptions.Where(kind =>
                        kind.VisibilityInVanityWindow != VanityItemTypeVisibility.Invisible
                    )
                    .Select(kind => new VanityCategoryModel(kind, selectedTab, NewsOf(kind.Type)))
            )
        );

    protected override void SetupControllers()
    {
        base.SetupControllers();
        itemsModel = new(selectedTab, Model);
        SetupChild(itemsController, View.vanityItemsView, itemsModel);
        MainThread.Forget(SetupPlayerCard());
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(selectedTab, UpdateCategory);
    }

    void UpdateCategory(VanityItemType category)
    {
        var isBadges = category == VanityItemType.Badge && Model.IsCurrentPlayer;
        View.vanityItemsView.Node.Active = !isBadges;
        View.badgesView.Node.Active = isBadges;
        if (isBadges)
        {
            itemsController.Lock();
            MainThread.Forget(SetupBadgesController());
        }
        else
        {
            badgesController.Lock();
            itemsController.Unlock();
        }
    }

    async Task SetupBadgesController()
    {
        if (badgesController.Status == Status.Invalid)
        {
            await Context.Game.VanityItemManager.RefreshByType(VanityItemType.Badge);
            if (Status == Status.Destroyed)
                return;
            SetupChild(badgesController, View.badgesView, itemsModel!);
        }
        if (selectedTab.Value == VanityItemType.Badge)
            badgesController.Unlock();
    }

    async Task SetupPlayerCard()
    {
        var card = Model.IsCurrentPlayer
            ? Context.Game.VanityItemManager.PlayerCard
            : await Context.Game.VanityItemManager.GetPlayerCard(Model.Id);
        if (Status != Status.Destroyed)
            SetupChild(cardController, View.playerCardView, card);
    }

    IAmountNotification? NewsOf(VanityItemType type) =>
        Model.IsCurrentPlayer
            ? new AmountNotificationCounter(Context.Game.VanityItemManager.AllVanityItemsOfType(type))
            : null;
}

/// <summary>One kind of things to wear.</summary>
public sealed class VanityCategoryModel : TabButtonModel<VanityItemType>
{
    public VanityCategoryModel(
        VanityItemTypeDescriptionContentModel content,
        UpdatableModel<VanityItemType> selected,
        IAmountNotification? news
    )
        : base(content.Type, selected, Phrasel.GetPhrasel(content.TranslationId))
    {
        ContentModel = content;
        WithNotification(news);
    }

    public VanityItemTypeDescriptionContentModel ContentModel { get; }
}

/// <inheritdoc cref="VanityCategoryModel"/>
public sealed class VanityCategoryElement : NotificationTabButtonElement<VanityCategoryModel>
{
    public required LoadableImage image;

    public static readonly Template<VanityCategoryElement> Tile = new(
        "looks/category",
        ui =>
        {
            ui.Place(Centre(260, 146));
            ui.Add(new PanelFace(Skin.Tile));
            var button = ui.Tab(Fill);
            return new()
            {
                button = button,
                image = button.Image(Top(84).Inset(20, 14, 20, 0)),
                text = ui.Text(Bottom(44).Inset(14, 0, 14, 0).Up(6), Skin.Text.Value.Sized(28)),
                notification = button.Put(TabButtons.Badge, Spot(1, 1, 36, 36).Inset(0, -4, 0, 0)),
            };
        }
    );

    protected override void OnModelChanged(VanityCategoryModel? oldModel, VanityCategoryModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        image.Setup(newModel.ContentModel.Icon.ToDefaultEntry());
    }
}

/// <param name="ItemType">The kind that is shown.</param>
/// <param name="Player">Whose things they are.</param>
public sealed record VanityItemsModel(UpdatableModel<VanityItemType> ItemType, PlayerProfileModel Player) : IModel;

public sealed class VanityItemsViewModel : UpdatableModel
{
    public VanityItemType Type { get; set; }
    public List<VanityItemModel> Owned { get; set; } = [];
    public List<VanityItemModel> Others { get; set; } = [];
    public bool DragEnabled { get; set; }

    /// <summary>They are the player's own.</summary>
    public bool IsMine { get; set; }
}

/// <summary>All things of a kind: first those that one has, then those that are still to be won.</summary>
public sealed class VanityItemsView : BaseUpdatableView<VanityItemsViewModel>
{
    public required ViewContainer itemsContainer;
    public required DragAndDropContainerExtension drag;

    TkUniformListAdapter<VanityItemModel>? owned;

    public OrderedDelegate<VanityItemModel> Clicked { get; } = new();
    public OrderedDelegate<List<VanityItemModel>> OrderChanged { get; } = new();

    public static readonly Template<VanityItemsView> Panel = new(
        "looks/items",
        ui =>
        {
            ui.Place(Centre(998, 836));
            var list = ui.List(Fill.Inset(26, 18, 16, 18), Flow.Wrap(12, 12));
            return new() { itemsContainer = list, drag = list.CanBeSorted(ui.Dragging()) };
        }
    );

    static readonly Template<VanityGroupTitle> Title = new(
        "looks/group",
        ui =>
        {
            ui.Place(Centre(930, 52));
            return new() { text = ui.Phrase(Fill, Skin.Text.Value.Sized(32).ToLeft) };
        }
    );

    public override void OnModelUpdated()
    {
        List<Adapter> groups = [];
        foreach (
            var (key, items) in new[] { ("vanityItemsInBackpack", Model.Owned), ("vanityItemsToCollect", Model.Others) }
        )
        {
            if (items.Count == 0)
                continue;
            if (Model.IsMine)
                groups.Add(
                    new TkUniformListAdapter<string>(Title, [key]).WithValueForEveryItem(
                        FlexBoxLayoutGenerator.NEW_LINE_AFTER,
                        true
                    )
                );
            var list = new TkUniformListAdapter<VanityItemModel>(VanityItemView.Tile, items).WithAction(element =>
                ((VanityItemView)element).Clicked = Clicked.Invoke
            );
            if (items == Model.Owned)
                owned = list;
            groups.Add(list);
        }
        drag.EnableDrag(Model.DragEnabled);
        drag.Setup(0, CompoundAdapter.Concatenate([.. groups]), OnDrop);
    }

    void OnDrop(DropData drop)
    {
        // Only what one has can be sorted: it stands first, below its title.
        if (owned is null || Math.Max(drop.FromPosition, drop.ToPosition) > owned.Count || drop.ToPosition < 1)
            return;
        DragAndDropContainerExtension.UpdatePosition(owned, owned, drop);
        OrderChanged.Invoke(owned.Models);
    }
}

/// <summary>A line above a group of things.</summary>
public sealed class VanityGroupTitle : BaseElement<string>
{
    public required PhraselText text;

    protected override void OnModelChanged(string? oldModel, string newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        text.Setup(newModel);
    }
}

/// <inheritdoc cref="VanityItemsView"/>
public sealed class VanityItemsController
    : BaseViewModelController<VanityItemsView, VanityItemsModel, VanityItemsViewModel, PlayerProfileContext>
{
    readonly Dictionary<VanityItemType, IReadOnlyCollection<VanityItemModel>> known = [];

    VanityItemManager Manager => Context.Game.VanityItemManager;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.ItemType, type => MainThread.Forget(Show(type)));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Clicked, OnItemSelected);
        Dispatcher.RegisterEvent(View.OrderChanged, OnOrderChanged);
    }

    async Task Show(VanityItemType type)
    {
        if (type == VanityItemType.Badge && Model.Player.IsCurrentPlayer)
            return;
        if (!known.TryGetValue(type, out var items))
            known[type] = items = Model.Player.IsCurrentPlayer
                ? await Manager.RefreshByType(type)
                : await Manager.GetVanityItemsForPlayer(Model.Player.Id, type);
        // Meanwhile another kind may have been chosen.
        if (Status == Status.Destroyed || Model.ItemType.Value != type)
            return;
        var shown = items
            .Where(item => item.IsVisible && (type != VanityItemType.Emote || item.Graphic is not null))
            .OrderBy(item => item.Order)
            .ToLookup(item => item.IsOwned);
        ViewModel.Type = type;
        (ViewModel.Owned, ViewModel.Others) = ([.. shown[true]], [.. shown[false]]);
        ViewModel.IsMine = Model.Player.IsCurrentPlayer;
        ViewModel.DragEnabled = type == VanityItemType.Emote && Model.Player.IsCurrentPlayer;
        ViewModel.NotifyChanged();
    }

    /// <summary>On the profile of somebody else one only looks.</summary>
    void OnItemSelected(VanityItemModel item)
    {
        if (!Model.Player.IsCurrentPlayer || !item.IsOwned)
            Context.ChangeState<VanityPopupWindowState, VanityPopupModel>(new(item.Content));
        else if (item.Type == VanityItemType.Emote)
            Manager.MarkAsSeen(item);
        else if (!item.IsEquipped)
            MainThread.Forget(Manager.ActivateVanityItemOnCard(item));
    }

    void OnOrderChanged(List<VanityItemModel> emotes) => MainThread.Forget(Manager.OrderEmotes(emotes));
}

/// <summary>One thing to wear.</summary>
public sealed class VanityItemView : BaseElement<VanityItemModel>
{
    public required IconElementCanvas icon;
    public required TkButton button;
    public required Node isNew;

    [States("on", "off")]
    public required TarnhookStateSwitch isSelectedStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch isLockedStateSwitch;

    public Action<VanityItemModel>? Clicked { get; set; }

    public static readonly Template<VanityItemView> Tile = new(
        "looks/thing",
        ui =>
        {
            ui.Place(Centre(176, 176));
            var tile = ui.Tile(Fill, Skin.Tile);
            ui.Add(new DragAndDropElement { overrideButton = tile });
            var icon = tile.IconElement(Fill.Inset(14, 14, 14, 14));
            var shade = tile.Box(Fill.Inset(5, 5, 5, 5), Skin.Locked);
            shade.Radius = 22;
            shade.CatchesPointer = false;
            shade.Icon(Spot(1, 0, 56, 56).Inset(0, 0, 8, 8), "lock");
            var worn = tile.Icon(Spot(1, 0, 56, 56), "check");
            var fresh = tile.Badge(Spot(1, 1, 34, 34).Inset(0, -4, -4, 0));
            return new()
            {
                button = tile,
                icon = icon,
                isNew = fresh.Node.Parent!,
                isSelectedStateSwitch = ui.Switch("on", "off")
                    .Show(worn, "on")
                    .Change(
                        tile.Node.Get<TileFace>()!,
                        f => f.Look,
                        (f, look) => f.Look = look,
                        null,
                        Skin.Tile,
                        ("on", Skin.Tile with { Rim = Skin.Sun, RimBelow = Skin.Sun })
                    ),
                isLockedStateSwitch = ui.Child(Fill, "Lock").Switch("on", "off").Show(shade, "on"),
            };
        }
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
        icon.Setup(Model.IconModel.Value);
        isNew.Active = Model.IsNew;
        isSelectedStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.IsEquipped));
        isLockedStateSwitch.ChangeState(TarnhookStateSwitch.Get(!Model.IsOwned));
    }
}

public sealed class VanityBadgesViewModel : IModel
{
    public List<VanityItemModel> Selected { get; init; } = [];
    public List<VanityItemModel> Other { get; init; } = [];
}

/// <summary>The badges that the player has won: three of them he pins on his card.</summary>
public sealed class VanityBadgesView : BaseView<VanityBadgesViewModel>
{
    public required DragAndDropContainerExtension selectedBadgesContainer;
    public required DragAndDropContainerExtension otherBadgesContainer;

    [States("on", "off")]
    public required TarnhookStateSwitch noBadgesStateSwitch;

    PinnedList<VanityItemModel>? badges;

    public OrderedDelegate OrderUpdated { get; } = new();
    public IReadOnlyList<VanityItemModel> Selected => badges?.Pinned ?? [];
    public IReadOnlyList<VanityItemModel> Other => badges?.Others ?? [];
    public OrderedDelegate<VanityItemModel> Clicked { get; } = new();

    public static readonly Template<VanityBadgesView> Panel = new(
        "looks/badges",
        ui =>
        {
            ui.Place(Centre(998, 836));
            var all = ui.Child(Fill, "All");
            all.Phrase(Top(44).Inset(30, 20, 30, 0), Skin.Text.Value.Sized(32).ToLeft, "badges.onCard");
            var card = all.Panel(Top(220).Inset(24, 70, 24, 0), Skin.Well);
            var selected = card.PlainList(Fill.Inset(14, 20, 14, 20), Flow.Right(14));
            all.Phrase(Top(44).Inset(30, 304, 30, 0), Skin.Text.Value.Sized(32).ToLeft, "badges.others");
            var others = all.List(Fill.Inset(26, 356, 16, 18), Flow.Grid(188, 188));
            var none = ui.Phrase(Fill.Inset(120, 0, 120, 0), Skin.Text.Body.Sized(36), "badges.none");
            var drag = all.Dragging();
            return new()
            {
                selectedBadgesContainer = selected.CanBeSorted(drag),
                otherBadgesContainer = others.CanBeSorted(drag),
                noBadgesStateSwitch = ui.Switch("on", "off").Show(none, "on").Show(all, "off"),
            };
        }
    );

    protected override void OnModelChanged(VanityBadgesViewModel? oldModel, VanityBadgesViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        noBadgesStateSwitch.ChangeState(TarnhookStateSwitch.Get(newModel.Selected.Count + newModel.Other.Count == 0));
        badges ??= new(selectedBadgesContainer, otherBadgesContainer, OrderUpdated.Invoke);
        badges.Setup(List(newModel.Selected), List(newModel.Other));
    }

    TkUniformListAdapter<VanityItemModel> List(IEnumerable<VanityItemModel> models) =>
        new TkUniformListAdapter<VanityItemModel>(VanityItemView.Tile, models).WithAction(element =>
            ((VanityItemView)element).Clicked = Clicked.Invoke
        );
}

/// <inheritdoc cref="VanityBadgesView"/>
public sealed class VanityBadgesController
    : BaseController<VanityBadgesView, VanityItemsModel, VanityBadgesViewModel, PlayerProfileContext>
{
    bool orderChanged;

    VanityItemManager Manager => Context.Game.VanityItemManager;

    protected override VanityBadgesViewModel CreateViewModel() =>
        new() { Selected = Manager.GetSelectedBadges(), Other = Manager.GetOtherOrderedBadges() };

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Clicked, OnBadgeClicked);
        Dispatcher.RegisterEvent(View.OrderUpdated, OnSelectedBadgesUpdated);
    }

    protected override void OnPauseState()
    {
        base.OnPauseState();
        if (!orderChanged)
            return;
        orderChanged = false;
        MainThread.Forget(
            Manager.OrderBadges([
                .. View.Selected.Select((badge, place) => new ActiveBadgeInfo { id = badge.Id, order = place }),
            ])
        );
    }

    void OnBadgeClicked(VanityItemModel badge)
    {
        Manager.MarkAsSeen(badge);
        if (badge.Content is VanityItemBadgeRankContentModel content)
            Manager.OpenBadgePopup(content, hideDuplicateLabel: true);
    }

    void OnSelectedBadgesUpdated()
    {
        var place = 0;
        foreach (var badge in View.Selected.Concat(View.Other))
            badge.UpdateOrder(place++);
        Manager.PlayerCard.UpdateBadges(View.Selected);
        orderChanged = true;
    }
}
