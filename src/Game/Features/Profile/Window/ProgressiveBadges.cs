using System.Globalization;
using Tarnhook.Features.Badges;
using Tarnhook.Features.Vanity;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Profile;

/// <summary>The badges of a profile: those on the card, and the others.</summary>
public sealed class ProfileTabViewModel : IModel
{
    public bool DragEnabled { get; init; }
    public List<ProfileWindowProgressiveBadgeElementModel> Selected { get; init; } = [];
    public List<ProfileWindowProgressiveBadgeElementModel> Other { get; init; } = [];
}

/// <inheritdoc cref="ProfileTabViewModel"/>
public sealed class ProgressiveBadgesView : BaseView<ProfileTabViewModel>
{
    public required DragAndDropContainerExtension selectedBadgesContainer;
    public required DragAndDropContainerExtension otherBadgesContainer;
    public required Node dragHint;

    PinnedList<ProfileWindowProgressiveBadgeElementModel>? badges;

    public OrderedDelegate<ProfileWindowProgressiveBadgeElementModel> Clicked { get; } = new();

    /// <summary>Changed by the player, and not yet confirmed by the server.</summary>
    public bool OrderChanged { get; private set; }
    public IReadOnlyList<ProfileWindowProgressiveBadgeElementModel> Selected => badges?.Pinned ?? [];
    public IReadOnlyList<ProfileWindowProgressiveBadgeElementModel> Other => badges?.Others ?? [];

    public static readonly Template<ProgressiveBadgesView> Panel = new(
        "profile/badges",
        ui =>
        {
            ui.Place(Centre(1174, 836));
            var panel = ui.Panel(Fill, Skin.Panel);
            var card = panel.Panel(Top(300).Inset(24, 70, 24, 0), Skin.Well);
            panel.Phrase(Top(44).Inset(84, 20, 40, 0), Skin.Text.Value.Sized(32).ToLeft, "badges.onCard");
            panel.Hint(Spot(0, 1, 44, 44).Inset(30, 20, 0, 0), "medals_tooltip_3_highlighted");
            var hint = panel.Phrase(Top(44).Inset(500, 20, 40, 0), Skin.Text.Label.ToRight, "badges.drag");
            panel.Phrase(Top(44).Inset(84, 382, 40, 0), Skin.Text.Value.Sized(32).ToLeft, "badges.others");
            panel.Hint(Spot(0, 1, 44, 44).Inset(30, 382, 0, 0), "medals_tooltip");
            var selected = card.PlainList(Fill.Inset(10, 14, 10, 14), Flow.Right(14));
            var others = panel.List(Fill.Inset(24, 432, 24, 20), Flow.Grid(278, 286));
            var drag = ui.Dragging();
            return new()
            {
                selectedBadgesContainer = selected.CanBeSorted(drag),
                otherBadgesContainer = others.CanBeSorted(drag),
                dragHint = hint.Node,
            };
        }
    );

    public void ResetOrder() => OrderChanged = false;

    protected override void OnModelChanged(ProfileTabViewModel? oldModel, ProfileTabViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        dragHint.Active = newModel.DragEnabled;
        badges ??= new(selectedBadgesContainer, otherBadgesContainer, () => OrderChanged = true);
        badges.Setup(List(newModel.Selected), List(newModel.Other), newModel.DragEnabled);
    }

    TkUniformListAdapter<ProfileWindowProgressiveBadgeElementModel> List(
        IEnumerable<ProfileWindowProgressiveBadgeElementModel> models
    ) =>
        new TkUniformListAdapter<ProfileWindowProgressiveBadgeElementModel>(
            ProgressiveBadgeElement.Tile,
            models
        ).WithAction(element => ((ProgressiveBadgeElement)element).Clicked = Clicked.Invoke);
}

/// <inheritdoc cref="ProfileTabViewModel"/>
public sealed class ProgressiveBadgesController
    : BaseController<ProgressiveBadgesView, PlayerProfileModel, ProfileTabViewModel, PlayerProfileContext>
{
    protected override ProfileTabViewModel CreateViewModel() =>
        new()
        {
            DragEnabled = Model.IsCurrentPlayer,
            Selected = [.. Model.CardProgressiveBadgeElementModels],
            Other = [.. Model.OtherProgressiveBadgeElementModels],
        };

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Clicked, OnBadgeClicked);
    }

    protected override void OnPauseState()
    {
        base.OnPauseState();
        if (View.OrderChanged && Model.IsCurrentPlayer)
            MainThread.Forget(SaveOrder());
    }

    async Task SaveOrder()
    {
        List<SelectedStatInfo> order = [];
        foreach (var badge in View.Selected.Concat(View.Other))
        {
            badge.VanityItemStatModel.UpdateOrder(order.Count);
            order.Add(new() { type = badge.StatType, order = order.Count });
        }
        Model.RefreshOrder(View.Selected, View.Other);
        Context.Game.VanityItemManager.PlayerCard.UpdateCardProgressiveBadges(View.Selected);
        var view = View;
        await Context.Game.VanityItemManager.OrderStats(order);
        view.ResetOrder();
    }

    void OnBadgeClicked(ProfileWindowProgressiveBadgeElementModel badge)
    {
        var content = badge.ProgressiveBadgeModel.ContentModel;
        if (badge.IsProfileOfCurrentPlayer)
            Context.Game.ProgressiveBadgesManager.OpenProgressiveBadgeLevelsWindow(badge);
        else
            Context.Game.ProgressiveBadgesManager.OpenProgressiveBadgePreviewPopup(
                new(badge.ProgressiveBadgeElementModel, content.NameTranslationId, content.DescriptionTranslationId)
            );
    }
}

/// <summary>A badge with its name and what it counts.</summary>
public sealed class ProgressiveBadgeElement : BaseElement<ProfileWindowProgressiveBadgeElementModel>
{
    public required ProgressiveBadgeIcon badgeIcon;
    public required PhraselText title;
    public required Label statisticText;
    public required NotificationElement notificationElement;
    public required TkButton button;

    public Action<ProfileWindowProgressiveBadgeElementModel>? Clicked { get; set; }

    public static readonly Template<ProgressiveBadgeElement> Tile = new(
        "profile/badge-tile",
        ui =>
        {
            ui.Place(Centre(266, 272));
            var tile = ui.Tile(Fill, Skin.Tile);
            ui.Add(new DragAndDropElement { overrideButton = tile });
            return new()
            {
                button = tile,
                badgeIcon = tile.Put(ProgressiveBadgeIcon.Element, Spot(.5f, 1, 132, 160).Inset(0, 14, 0, 0)),
                title = tile.Phrase(Bottom(40).Inset(14, 0, 14, 0).Up(48), Skin.Text.Value.Sized(28)),
                statisticText = tile.Text(Bottom(34).Inset(14, 0, 14, 0).Up(14), Skin.Text.Label),
                notificationElement = tile.Put(TabButtons.Badge, Spot(1, 1, 40, 40).Inset(0, 8, 8, 0)),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, OnClick);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        badgeIcon.Setup(Model.ProgressiveBadgeElementModel);
        title.Setup(Model.ProgressiveBadgeModel.ContentModel.NameTranslationId);
        statisticText.Text = Model.VanityItemStatModel.Value.ToString("N0", CultureInfo.CurrentCulture);
        notificationElement.Setup(Model);
    }

    void OnClick() => Clicked?.Invoke(Model);
}
