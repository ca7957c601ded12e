using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Vanity;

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

    /// <summary>It is known that there are none: before they have come nothing is said about them.</summary>
    public bool IsEmpty { get; set; }
}

/// <summary>All things of a kind: first those that one has, then those that are still to be won.</summary>
public sealed class VanityItemsView : BaseUpdatableView<VanityItemsViewModel>
{
    public required ViewContainer itemsContainer;
    public required DragAndDropContainerExtension drag;
    public required PhraselText nothing;

    TkUniformListAdapter<VanityItemModel>? owned;

    public OrderedDelegate<VanityItemModel> Clicked { get; } = new();
    public OrderedDelegate<List<VanityItemModel>> OrderChanged { get; } = new();

    public static readonly Template<VanityItemsView> Panel = new(
        "looks/items",
        ui =>
        {
            ui.Place(Centre(998, 836));
            var list = ui.List(Fill.Inset(26, 18, 16, 18), Flow.Wrap(12, 12));
            return new()
            {
                itemsContainer = list,
                drag = list.CanBeSorted(ui.Dragging()),
                nothing = ui.Nothing("vanity.none"),
            };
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
        nothing.Node.Active = Model.IsEmpty;
        var own = Model.DragEnabled ? "vanity.emotes" : "vanityItemsInBackpack";
        foreach (var (key, items) in new[] { (own, Model.Owned), ("vanityItemsToCollect", Model.Others) })
        {
            if (items.Count == 0)
                continue;
            if (Model.IsMine)
            {
                var title = new TkUniformListAdapter<string>(Title, [key]).WithValueForEveryItem(
                    FlexBoxLayoutGenerator.NEW_LINE_AFTER,
                    true
                );
                // A wide screen has room for it beside the last one that he owns.
                if (groups.Count > 0)
                    title.WithValueForEveryItem(FlexBoxLayoutGenerator.NEW_LINE, true);
                groups.Add(title);
            }
            var list = new TkUniformListAdapter<VanityItemModel>(VanityItemView.Tile, items).WithAction(element =>
                ((VanityItemView)element).Clicked = Clicked.Invoke
            );
            if (items == Model.Owned)
                owned = list;
            groups.Add(list);
        }
        drag.EnableDrag(Model.DragEnabled);
        drag.Setup(0, CompoundAdapter.Concatenate([.. groups]), OnDrop);
        // Another kind is seen from its beginning.
        itemsContainer.Above<ScrollArea>()!.Normalized = new(0, 1);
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

    /// <summary>In a window above he can have won one.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        if (Model.Player.IsCurrentPlayer && ViewModel.Others.Exists(item => item.IsOwned))
            MainThread.Forget(Show(Model.ItemType.Value));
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
        ViewModel.IsEmpty = shown.Count == 0;
        ViewModel.DragEnabled = type == VanityItemType.Emote && Model.Player.IsCurrentPlayer;
        ViewModel.NotifyChanged();
    }

    /// <summary>On the profile of somebody else one only looks.</summary>
    void OnItemSelected(VanityItemModel item)
    {
        if (item.Content is VanityItemBadgeRankContentModel badge)
            Manager.OpenBadgePopup(badge, hideDuplicateLabel: true);
        else if (!Model.Player.IsCurrentPlayer)
            Context.ChangeState<VanityPopupWindowState, VanityPopupModel>(new(item.Content));
        else if (!item.IsOwned)
            Context.ChangeState<VanityPopupWindowState, VanityPopupModel>(
                new(item.Content, Phrasel.GetPhrasel("vanityLockedHint"))
            );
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

    /// <summary>It lies in a compartment of its cupboard.</summary>
    static readonly PanelLook wood = Skin.Cabin with { Radius = 28, Shadow = 4 };

    public static readonly Template<VanityItemView> Tile = new(
        "looks/thing",
        ui =>
        {
            ui.Place(Centre(176, 176));
            var tile = ui.Tile(Fill, wood);
            ui.Add(new DragAndDropElement { overrideButton = tile });
            var icon = tile.IconElement(Fill.Inset(14, 14, 14, 14));
            var shade = tile.Box(Fill.Inset(5, 5, 5, 5), Skin.Locked);
            shade.Radius = 22;
            shade.CatchesPointer = false;
            shade.Icon(Spot(1, 0, 56, 56).Inset(0, 0, 8, 8), "lock");
            var worn = tile.Icon(Spot(1, 0, 56, 56), "check");
            var fresh = tile.NewSign(Spot(1, 1, 78, 36).Inset(0, -8, -8, 0));
            return new()
            {
                button = tile,
                icon = icon,
                isNew = fresh.Node,
                isSelectedStateSwitch = ui.Switch("on", "off")
                    .Show(worn, "on")
                    .Change(
                        tile.Node.Get<TileFace>()!,
                        f => f.Look,
                        (f, look) => f.Look = look,
                        null,
                        wood,
                        ("on", wood with { Rim = Skin.Sun, RimBelow = Skin.Sun })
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
        // Its own: who plays against somebody that has this look sees it in its colours.
        var picture = new IconModel(Model.Icon?.ToDefaultEntry(), Model.Graphic?.ToDefaultEntry(), Model.IsAnimated);
        picture.SetOwned(Model.IsOwned);
        icon.Setup(picture);
        isNew.Active = Model.IsNew;
        isSelectedStateSwitch.Show(Model.IsEquipped);
        isLockedStateSwitch.Show(!Model.IsOwned);
    }
}
