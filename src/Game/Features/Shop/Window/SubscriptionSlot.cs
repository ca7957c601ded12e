using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

/// <summary>A tier among the others; a tick marks the one that the player has.</summary>
public sealed class SubscriptionTabModel(
    SubscriptionModel subscription,
    SubscriptionContentModel tier,
    UpdatableModel<string> selected
) : TabButtonModel<string>(tier.Id, selected, Phrasel.GetPhrasel(tier.NameTranslationId))
{
    public bool IsActive => subscription.ActiveSubscription == tier;
}

/// <inheritdoc cref="SubscriptionTabModel"/>
public sealed class SubscriptionTab : NotificationTabButtonElement<SubscriptionTabModel>
{
    public required Node activeSubscriptionIndicator;

    public static readonly Template<SubscriptionTab> Tab = new(
        "subscriptions/tab",
        ui =>
        {
            ui.Place(Centre(210, 66));
            var button = ui.Tab(Fill);
            return new()
            {
                button = button,
                text = button.Node.Below<Label>(),
                activeSubscriptionIndicator = ui.Icon(Spot(1, 1, 40, 40).Inset(0, -10, -4, 0), "check").Node,
            };
        }
    );

    protected override void OnModelChanged(SubscriptionTabModel? oldModel, SubscriptionTabModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        activeSubscriptionIndicator.Active = newModel.IsActive;
    }
}

/// <summary>A subscription on a shelf, over its full width: the player looks at one tier after the other, and begins one.</summary>
public sealed class SubscriptionSlot : BaseUpdatableView<SubscriptionModel>
{
    public required PhraselText title;
    public required Label hint;
    public required TkButton openCompareWindowButton;
    public required TkButton infoButton;
    public required ViewContainer tiers;
    public required SubscriptionTierView tierView;

    public OrderedDelegate CompareClicked { get; } = new();
    public OrderedDelegate InfoClicked { get; } = new();

    public static readonly Template<SubscriptionSlot> Row = new(
        "shop/subscription",
        ui =>
        {
            ui.Place(Centre(1798, 420));
            var tile = ui.Panel(Fill, Skin.Tile);
            tile.ShopPicture(.42f).Setup(LoadEntry.CreateFromResource("fishery-lake/card"));
            var text = tile.Child(Left(420).Inset(36, 30, 0, 30), "Text");
            var right = tile.Child(Right(1300).Inset(0, 24, 24, 16), "Tier");
            return new()
            {
                title = text.Phrase(Top(64), Skin.Text.Heading.Sized(46).ToLeft.Edged()),
                hint = text.Text(Top(190).Up(-66), Skin.Text.Body.Sized(29).Edged() with { Align = new(0, 1) }),
                openCompareWindowButton = text.Button(Spot(0, 0, 250, 76), Skin.Blue, "subscription.compare"),
                infoButton = text.RoundButton(Spot(0, 0, 72, 72).Inset(270, 0, 0, 2), "info"),
                tiers = right.Put(TabButtons.Row, Spot(0, 1, 600, 76).Turn(0, .5f)),
                tierView = right.Put(SubscriptionTierView.Wide, Bottom(286)),
            };
        }
    );

    public override void OnModelUpdated()
    {
        title.Setup(Model.Group.StatuteTitleTranslationId);
        hint.Text = Phrasel.GetPhrasel(Model.Group.StatuteDescriptionTranslationId);
        if (LiveContent.GetAbOption("showSubscriptionCancelDescription", false))
            hint.Text += " " + Phrasel.GetPhrasel("subscription.cancel");
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(openCompareWindowButton.OnClick, CompareClicked.Invoke);
        Listen(infoButton.OnClick, InfoClicked.Invoke);
    }
}

/// <inheritdoc cref="SubscriptionSlot"/>
public sealed class SubscriptionSlotController
    : BaseController<SubscriptionSlot, IShopItem, SubscriptionModel, TarnhookContext>
{
    readonly SubscriptionTierController tier = new();

    SubscriptionShopItemModel Item => (SubscriptionShopItemModel)Model;

    protected override SubscriptionModel CreateViewModel() => Item.Subscription;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowTiers);
        ModelObserver.Observe(Item.Tier, ShowTier);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        var subscriptions = Context.Game.SubscriptionsManager;
        Dispatcher.RegisterEvent(
            View.CompareClicked,
            () => subscriptions.OpenSubscriptionCompareWindow(Item.Subscription)
        );
        Dispatcher.RegisterEvent(View.InfoClicked, () => subscriptions.OpenSubscriptionInfoPopup(Item.Subscription));
    }

    void ShowTiers() =>
        View.tiers.Setup(
            new TkUniformListAdapter<SubscriptionTabModel>(
                SubscriptionTab.Tab,
                Item.Subscription.Tiers.Select(each => new SubscriptionTabModel(Item.Subscription, each, Item.Tier))
            )
        );

    /// <summary>The player may have one that is no longer sold, and stands in no row.</summary>
    void ShowTier(string id) =>
        SetupChild(
            tier,
            View.tierView,
            new(
                Item.Subscription,
                Item.Subscription.Tiers.FirstOrDefault(each => each.Id == id) ?? Item.Subscription.Tiers[0]
            )
        );

    /// <summary>For a list: the rows of these subscriptions.</summary>
    public static UniformListAdapter<IShopItem> List(IController window) =>
        new TkUniformListAdapter<
            SubscriptionSlotController,
            SubscriptionSlot,
            IShopItem,
            SubscriptionModel,
            TarnhookContext
        >(window, SubscriptionSlot.Row, []);
}
