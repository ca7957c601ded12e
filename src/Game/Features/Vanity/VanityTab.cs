using Tarnhook.Content;
using Tarnhook.Features.Profile;
using Tarnhook.Localization;
using Tarnhook.Player;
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
            var room = ui.Panel(Fill.Inset(850, 0, 0, 0), Skin.Timber);
            return new()
            {
                playerCardView = card,
                categoriesContainer = ui.PlainList(Spot(0, 1, 820, 470).Inset(0, 366, 0, 0), Flow.Grid(272, 158)),
                vanityItemsView = room.Put(VanityItemsView.Panel, Fill),
                badgesView = room.Put(VanityBadgesView.Panel, Fill),
            };
        }
    )
    {
        Open = Examples.In(game => game.PlayerManager.OpenMyProfile(ProfileTabs.VanityItems)),
    };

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

    /// <summary>The kind that lies before the player.</summary>
    VanityItemType shown = VanityItemType.Avatar;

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

    /// <summary>What is new keeps its mark as long as he looks.</summary>
    void MarkAsSeen()
    {
        if (Model.IsCurrentPlayer)
            Context.Game.VanityItemManager.MarkAsSeen(shown);
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        MarkAsSeen();
    }

    void UpdateCategory(VanityItemType category)
    {
        if (category != shown)
            MarkAsSeen();
        shown = category;
        var isBadges = category == VanityItemType.Badge && Model.IsCurrentPlayer;
        View.vanityItemsView.Node.Active = !isBadges;
        // Before they have come there is nothing to say about them.
        View.badgesView.Node.Active = isBadges && badgesController.Status != Status.Invalid;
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
        if (selectedTab.Value != VanityItemType.Badge)
            return;
        View.badgesView.Node.Active = true;
        badgesController.Unlock();
    }

    async Task SetupPlayerCard()
    {
        View.playerCardView.Node.Active = false;
        var card = Model.IsCurrentPlayer
            ? Context.Game.VanityItemManager.PlayerCard
            : await Context.Game.VanityItemManager.GetPlayerCard(Model.Id);
        if (Status == Status.Destroyed)
            return;
        View.playerCardView.Node.Active = true;
        // Who he is was known before.
        SetupChild(cardController, View.playerCardView, card.Profile is null ? new(Model) : card);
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
            ui.Add(new PanelFace(Skin.Cabin with { Radius = 28 }));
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
