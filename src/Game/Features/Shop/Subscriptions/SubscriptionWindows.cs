using Tarnhook.Content;
using Tarnhook.Features.Consent;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

/// <summary>What a subscription is, and what it is not.</summary>
public sealed class SubscriptionInfoPopupState
    : BaseWindowState<
        SubscriptionInfoPopupState,
        SubscriptionInfoPopupController,
        SubscriptionInfoPopupView,
        SubscriptionModel,
        TarnhookContext
    >,
        IOneAtATime;

/// <inheritdoc cref="SubscriptionInfoPopupState"/>
public sealed class SubscriptionInfoPopupController
    : BaseMainController<SubscriptionInfoPopupView, SubscriptionModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.CompareWindowButtonClicked,
            () => Context.Game.SubscriptionsManager.OpenSubscriptionCompareWindow(Model)
        );
        Dispatcher.RegisterEvent(View.termsOfServiceButton.OnClick, PublishedPage.Terms.Open);
        Dispatcher.RegisterEvent(View.readAdoButton.OnClick, PublishedPage.Privacy.Open);
        View.termsOfServiceButton.Node.Active = PublishedPage.Terms.IsThere;
        View.readAdoButton.Node.Active = PublishedPage.Privacy.IsThere;
    }
}

/// <inheritdoc cref="SubscriptionInfoPopupState"/>
public sealed class SubscriptionInfoPopupView : TkMainView<SubscriptionModel>
{
    public required Label titleText;
    public required PhraselText descriptionText;
    public required TkButton compareWindowButton;
    public required TkButton termsOfServiceButton;
    public required TkButton readAdoButton;

    public OrderedDelegate CompareWindowButtonClicked { get; } = new();

    [Window(typeof(SubscriptionInfoPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<SubscriptionInfoPopupView> Window = new(
        "subscriptions/info",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1080, 680), face: Ground.Wood);
            var card = popup.Picture(Spot(0, .5f, 250, 380).Inset(64, 0, 0, 0), "ui/card-silver");
            (card.Mode, card.Effect, card.Node.Euler) = (PictureMode.Contain, PaintEffect.Raised, new(0, 0, 5));
            return new()
            {
                closeButton = popup.Close,
                titleText = popup.Title,
                descriptionText = popup.Phrase(Fill.Inset(360, 130, 70, 250), Skin.Text.Body.Sized(36).Edged()),
                termsOfServiceButton = popup.Button(
                    Spot(1, 0, 320, 72).Inset(0, 0, 60, 130),
                    Skin.Blue,
                    "readTermsofUse"
                ),
                readAdoButton = popup.Button(Spot(1, 0, 320, 72).Inset(0, 0, 396, 130), Skin.Blue, "readAdo"),
                compareWindowButton = popup.FootButton(Skin.Blue, "subscription.compare"),
            };
        }
    )
    {
        Open = Examples.Window<SubscriptionInfoPopupState, SubscriptionModel>(_ => SubscriptionExamples.Club()),
    };

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(compareWindowButton.OnClick, CompareWindowButtonClicked.Invoke);
    }

    protected override void OnModelChanged(SubscriptionModel? oldModel, SubscriptionModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        titleText.Text = Phrasel.GetPhrasel(newModel.Group.StatuteTitleTranslationId);
        descriptionText.Setup(newModel.Group.StatuteDescriptionTranslationId);
    }
}

/// <summary>The tiers of a subscription side by side.</summary>
public sealed class SubscriptionCompareWindowState
    : BaseWindowState<
        SubscriptionCompareWindowState,
        SubscriptionCompareWindowController,
        SubscriptionCompareWindowView,
        SubscriptionModel,
        TarnhookContext
    >;

/// <inheritdoc cref="SubscriptionCompareWindowState"/>
public sealed class SubscriptionCompareWindowController
    : BaseMainController<SubscriptionCompareWindowView, SubscriptionModel, TarnhookContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.tiers.Setup(
            new TkUniformListAdapter<
                SubscriptionTierController,
                SubscriptionTierView,
                SubscriptionTierModel,
                TarnhookContext
            >(this, SubscriptionTierView.Column, Model.Tiers.Select(tier => new SubscriptionTierModel(Model, tier)))
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.infoButton.OnClick,
            () => Context.Game.SubscriptionsManager.OpenSubscriptionInfoPopup(Model)
        );
    }
}

/// <inheritdoc cref="SubscriptionCompareWindowState"/>
public sealed class SubscriptionCompareWindowView : TkMainView<SubscriptionModel>
{
    public required Label titleText;
    public required ViewContainer tiers;
    public required TkButton infoButton;

    protected override void OnModelChanged(SubscriptionModel? oldModel, SubscriptionModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        titleText.Text = Phrasel.GetPhrasel(newModel.Group.StatuteTitleTranslationId);
    }

    [Window(typeof(SubscriptionCompareWindowState))]
    public static readonly Template<SubscriptionCompareWindowView> Window = new(
        "subscriptions/compare",
        ui =>
        {
            var frame = ui.FullWindow("", Ground.Wood);
            return new()
            {
                closeButton = frame.Close,
                titleText = frame.Title,
                infoButton = frame.Stage.RoundButton(Spot(0, 1, 64, 64).Inset(610, 34, 0, 0), "info"),
                tiers = frame.Room.List(Fill, Flow.Right(40).InMiddle()),
            };
        }
    )
    {
        Open = Examples.Window<SubscriptionCompareWindowState, SubscriptionModel>(_ => SubscriptionExamples.Club()),
    };
}

/// <summary>For pictures.</summary>
static class SubscriptionExamples
{
    public static SubscriptionModel Club() =>
        new(
            LiveContent.GetSubscriptionGroup("club")!,
            new SubscriptionGroupStatus
            {
                id = "club",
                activeSubscriptionVariantId = "club.1",
                timeToEnd = 1_000_000,
                timeToNextDailyRewards = 10_000,
                timeToNextWeeklyRewards = 200_000,
            },
            static _ => { },
            static _ => { }
        );
}
