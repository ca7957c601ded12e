using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Vanity;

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
            all.Phrase(Top(44).Inset(80, 20, 30, 0), Skin.Text.Value.Sized(32).ToLeft, "badges.onCard");
            all.Hint(Spot(0, 1, 44, 44).Inset(26, 20, 0, 0), "badges_hint");
            var card = all.Panel(Top(220).Inset(24, 70, 24, 0), Skin.Well);
            var selected = card.PlainList(Fill.Inset(14, 20, 14, 20), Flow.Right(14));
            all.Phrase(Top(44).Inset(80, 304, 30, 0), Skin.Text.Value.Sized(32).ToLeft, "badges.others");
            all.Hint(Spot(0, 1, 44, 44).Inset(26, 304, 0, 0), "regular_badges_tooltip_desc");
            var others = all.List(Fill.Inset(26, 356, 16, 18), Flow.Grid(188, 188));
            var none = ui.Nothing("badges.none");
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
        noBadgesStateSwitch.Show(newModel.Selected.Count + newModel.Other.Count == 0);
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
    VanityItemManager Manager => Context.Game.VanityItemManager;

    protected override VanityBadgesViewModel CreateViewModel() =>
        new() { Selected = Manager.GetSelectedBadges(), Other = Manager.GetOtherOrderedBadges() };

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Clicked, OnBadgeClicked);
        Dispatcher.RegisterEvent(View.OrderUpdated, OnSelectedBadgesUpdated);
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
        MainThread.Forget(
            Manager.OrderBadges([
                .. View.Selected.Select((badge, order) => new ActiveBadgeInfo { id = badge.Id, order = order }),
            ])
        );
    }
}
