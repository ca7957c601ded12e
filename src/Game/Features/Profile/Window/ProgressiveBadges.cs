using System.Globalization;
using Tarnhook.Features.Badges;
using Tarnhook.Features.Rewards;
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

    /// <summary>What several badges bring.</summary>
    public required TkButton claimAllButton;

    /// <summary>What is said only to whose badges they are.</summary>
    public required Node[] aboutOwn;

    /// <summary>Of the shelf: another player's card is not the own one.</summary>
    public required PhraselText shelfTitle;

    PinnedList<ProfileWindowProgressiveBadgeElementModel>? badges;

    public OrderedDelegate<ProfileWindowProgressiveBadgeElementModel> Clicked { get; } = new();

    public OrderedDelegate Sorted { get; } = new();

    /// <summary>Changed by the player, and not yet confirmed by the server.</summary>
    public bool OrderChanged { get; private set; }
    public IReadOnlyList<ProfileWindowProgressiveBadgeElementModel> Selected => badges?.Pinned ?? [];
    public IReadOnlyList<ProfileWindowProgressiveBadgeElementModel> Other => badges?.Others ?? [];

    public static readonly Template<ProgressiveBadgesView> Panel = new(
        "profile/badges",
        ui =>
        {
            ui.Place(Centre(690, 836));
            var cupboard = ui.Ground(Fill, Ground.Wood, radius: 28);
            cupboard.Node.PictureRim(28);
            var titles = Skin.Text.Heading.Sized(36).ToLeft.Edged();
            var (shelf, aboutShelf) = Title(cupboard, 16, titles, "badges.onCard", "medals_tooltip_3_highlighted");
            var hint = cupboard.Phrase(Top(44).Inset(440, 22, 34, 0), Skin.Text.Label.Sized(26).ToRight, "badges.drag");
            // What is on the card stands on a shelf, the others lie below it.
            var board = cupboard.Panel(Top(20).Inset(22, 388, 22, 0), Skin.Timber with { Radius = 8 });
            board.CatchesPointer = false;
            var (_, aboutOthers) = Title(cupboard, 417, titles.Sized(32), "badges.others", "medals_tooltip");
            var selected = cupboard.PlainList(Top(320).Inset(18, 72, 18, 0), Flow.Right(4));
            var others = cupboard.List(Fill.Inset(18, 476, 18, 12), Flow.Grid(216, 238));
            var claimAll = cupboard.Button(Spot(1, 1, 260, 46).Inset(0, 421, 26, 0), Skin.Gold);
            claimAll.Says(
                Fill.Inset(16, 0, 16, 2),
                Skin.Text.Button.Sized(33).Edged(Skin.Gold.Deep),
                "achievements.claimAll"
            );
            var drag = ui.Dragging();
            return new()
            {
                shelfTitle = shelf,
                selectedBadgesContainer = selected.CanBeSorted(drag),
                otherBadgesContainer = others.CanBeSorted(drag),
                claimAllButton = claimAll.Once(),
                aboutOwn = [hint.Node, aboutShelf, aboutOthers],
            };
        }
    );

    /// <summary>The explanation follows the words, however long these are.</summary>
    static (PhraselText Text, Node Hint) Title(INode on, float below, TextStyle style, string key, string hint)
    {
        var row = on.Child(Spot(0, 1, 480, 52).Inset(36, below, 0, 0), "Title");
        row.Add(
            new HorizontalGroup
            {
                Spacing = 14,
                Align = new(0, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        var text = row.Phrase(Fill, style, key);
        var about = row.Hint(Centre(42, 42), hint).Node;
        about.Add(new LayoutItem { Min = new(42, 42), Preferred = new(42, 42) });
        return (text, about);
    }

    public void ResetOrder() => OrderChanged = false;

    protected override void OnModelChanged(ProfileTabViewModel? oldModel, ProfileTabViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        foreach (var hint in aboutOwn)
            hint.Active = newModel.DragEnabled;
        shelfTitle.Setup(newModel.DragEnabled ? "badges.onCard" : "badges.onTheCard");
        badges ??= new(
            selectedBadgesContainer,
            otherBadgesContainer,
            () =>
            {
                OrderChanged = true;
                Sorted.Invoke();
            }
        );
        badges.Setup(
            List(newModel.Selected, ProgressiveBadgeElement.OnShelf),
            List(newModel.Other, ProgressiveBadgeElement.Tile),
            newModel.DragEnabled
        );
    }

    TkUniformListAdapter<ProfileWindowProgressiveBadgeElementModel> List(
        IEnumerable<ProfileWindowProgressiveBadgeElementModel> models,
        ITemplate element
    ) =>
        new TkUniformListAdapter<ProfileWindowProgressiveBadgeElementModel>(element, models).WithAction(badge =>
            ((ProgressiveBadgeElement)badge).Clicked = Clicked.Invoke
        );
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

    protected override void SetupObserver()
    {
        base.SetupObserver();
        View.claimAllButton.Node.Active = false;
        if (Model.IsCurrentPlayer)
            ModelObserver.Observe(Badges.NotificationCounter, OfferAll);
    }

    ProgressiveBadgesManager Badges => Context.Game.ProgressiveBadgesManager;

    void OfferAll() => View.claimAllButton.Node.Active = Badges.NotificationCounter.GetAmountNotification() > 1;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.claimAllButton.OnClick, ClaimAll);
        Dispatcher.RegisterEvent(View.Clicked, OnBadgeClicked);
        Dispatcher.RegisterEvent(View.Sorted, () => MainThread.Forget(SaveOrder()));
    }

    /// <summary>However many wait: one press, and one window for what they bring.</summary>
    async Task ClaimAll()
    {
        var (badges, rewards) = (Badges, new List<ClaimableRewardModel>());
        try
        {
            foreach (var badge in badges.Waiting)
                rewards.AddRange(await badges.ClaimAllRewardsSilently(badge.ProgressiveBadgeModel.Id));
        }
        finally
        {
            badges.ResumeProgressiveBadgesNotificationUpdate();
            if (Status == Status.Destroyed)
                badges.ShowLater(rewards);
            else if (rewards.Count > 0)
                Context.Game.ClaimableRewardManager.ClaimAtOnce(rewards, null);
        }
    }

    /// <summary>What the server has refused is sent once more.</summary>
    protected override void OnPauseState()
    {
        base.OnPauseState();
        if (View.OrderChanged && Model.IsCurrentPlayer)
            MainThread.Forget(SaveOrder());
    }

    async Task SaveOrder()
    {
        var view = View;
        var badges = view.Selected.Concat(view.Other).ToList();
        List<SelectedStatInfo> order = [];
        foreach (var badge in badges)
        {
            badge.VanityItemStatModel.UpdateOrder(order.Count);
            order.Add(new() { type = badge.StatType, order = order.Count });
        }
        Model.RefreshOrder(View.Selected, View.Other);
        Context.Game.VanityItemManager.PlayerCard.UpdateCardProgressiveBadges(View.Selected);
        await Context.Game.VanityItemManager.OrderStats(order);
        // What the player has moved since then is still to be saved.
        if (view.Selected.Concat(view.Other).SequenceEqual(badges))
            view.ResetOrder();
    }

    void OnBadgeClicked(ProfileWindowProgressiveBadgeElementModel badge)
    {
        var content = badge.ProgressiveBadgeModel.ContentModel;
        if (badge.IsProfileOfCurrentPlayer)
            Badges.OpenProgressiveBadgeLevelsWindow(badge);
        else
            Badges.OpenProgressiveBadgePreviewPopup(
                new(badge.ProgressiveBadgeElementModel, content.NameTranslationId, content.DescriptionTranslationId)
            );
    }
}

/// <summary>A badge with its name; what it counts is told while the pointer or the focus rests on it.</summary>
public sealed class ProgressiveBadgeElement : BaseElement<ProfileWindowProgressiveBadgeElementModel>
{
    public required ProgressiveBadgeIcon badgeIcon;
    public required PhraselText title;
    public required Label statisticText;

    /// <summary>It brings something: how much of it there is stands on the tab.</summary>
    public required Node gift;
    public required TkButton button;

    public Action<ProfileWindowProgressiveBadgeElementModel>? Clicked { get; set; }

    public static readonly Template<ProgressiveBadgeElement> Tile = new(
        "profile/badge-tile",
        ui => Build(ui, 232, 150)
    );

    /// <summary>One of those that stand on the card.</summary>
    public static readonly Template<ProgressiveBadgeElement> OnShelf = new(
        "profile/badge-on-shelf",
        ui => Build(ui, 320, 202)
    );

    static ProgressiveBadgeElement Build(Node ui, float height, float wide)
    {
        ui.Place(Centre(214, height));
        var tile = ui.Button(Fill, Colour.White with { A = 0 });
        ui.Add(new DragAndDropElement { overrideButton = tile });
        var icon = tile.Put(ProgressiveBadgeIcon.Element, Spot(.5f, 1, 132, 160).Turn(.5f, 1));
        icon.Node.Scale = new(wide / 132);
        var below = Bottom(44).Inset(6, 0, 6, 0).Up(height - wide * 1.22f - 50);
        var words = Skin.Text.Value.Sized(wide > 180 ? 32 : 27).Edged();
        return new()
        {
            button = tile,
            badgeIcon = icon,
            title = tile.Phrase(below, words),
            statisticText = tile.Text(below, words.In(Skin.Sun)),
            gift = tile.Icon(Spot(1, 1, 52, 52).Inset(0, 0, 20, 0), "gift").Node,
        };
    }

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
        gift.Active = Model.GetAmountNotification() > 0;
    }

    protected override void EachFrame()
    {
        statisticText.Node.Active = button.isPointerInside || Keyboard.Focus == Node;
        title.Node.Active = !statisticText.Node.Active;
    }

    void OnClick() => Clicked?.Invoke(Model);
}
