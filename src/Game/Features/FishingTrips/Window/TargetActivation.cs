/*
 * Puts one button on a fishing trip task and decides what a click on it does. The view picks its
 * caption from the range, way and price in the model, while the controller picks the button's
 * state from the same flags and from what the player owns. A click out of range tries to send the
 * boat, one in range begins the task on the server, and one the player cannot pay for opens the
 * shop's popup. While a task begins its target stays locked, and it is unlocked however the
 * attempt ends.
 */
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.FishingTrips;

/// <summary>Where a task is, and what it costs to begin it.</summary>
/// <param name="IsInRange">The boat lies beside it, or will when it has arrived.</param>
/// <param name="HasWay">The boat is elsewhere, and nothing bars its way.</param>
public sealed record FishingTripActivation(
    FishingTripTargetModel Target,
    FieldPosition Field,
    PriceModel Price,
    bool IsInRange,
    bool HasWay = false
) : IModel;

/// <summary>The button that begins a task.</summary>
public sealed class FishingTripActivationView : BaseView<FishingTripActivation>
{
    /// <summary>
    /// These names tie three places together: the States attribute, the switch built in Button, and
    /// ShowState, which passes one of them on. A new state has to be added in all three.
    /// </summary>
    public const string NOT_IN_RANGE_BUTTON_STATE = "notInRange";
    public const string SAIL_BUTTON_STATE = "sail";
    public const string NOT_ENOUGH_CURRENCY_BUTTON_STATE = "notEnoughCurrency";
    public const string ACTIVE_BUTTON_STATE = "active";

    public required TkButton activateButton;
    public required PriceView priceView;
    public required Node forFree;
    public required Node farAway;
    public required Node sail;

    [States(NOT_IN_RANGE_BUTTON_STATE, SAIL_BUTTON_STATE, NOT_ENOUGH_CURRENCY_BUTTON_STATE, ACTIVE_BUTTON_STATE)]
    public required TarnhookStateSwitch activationButtonStateSwitch;

    protected override void OnModelChanged(FishingTripActivation? oldModel, FishingTripActivation newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // The four conditions exclude one another, so the captions, which lie over each other on
        // the button, do not overlap. HasWay counts only out of range and the price only in range:
        // a task with a price that lies elsewhere shows "trip.go", and its price appears once
        // IsInRange is true.
        farAway.Active = newModel is { IsInRange: false, HasWay: false };
        sail.Active = newModel is { IsInRange: false, HasWay: true };
        priceView.Node.Active = newModel is { IsInRange: true, Price.IsValid: true };
        forFree.Active = newModel is { IsInRange: true, Price.IsValid: false };
    }

    /// <summary>
    /// The key is a phrase to be looked up, not finished text. Without control access or an overlay
    /// nothing is shown and no error is raised.
    /// </summary>
    public void Say(string key) =>
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(activateButton, key, isPhraselText: true),
            nonBlocking: true
        );

    public static readonly Template<FishingTripActivationView> Button = new(
        "trips/begin",
        ui =>
        {
            ui.Place(Centre(260, 86));
            var button = ui.Button(Fill, Skin.Green);
            // The four captions share the button, and OnModelChanged decides which is active. The
            // switch changes only the tone of the face: grey and blue are named for the two states
            // out of range, and the other two rest on the green given before them, so a lack of
            // currency does not grey the button.
            return new()
            {
                activateButton = button,
                priceView = button.Put(Prices.OnButton, Fill.Inset(18, 0, 18, 4)).For("trip.begin"),
                forFree = button.Says(Fill.Inset(18, 0, 18, 4), Skin.Text.Button.Edged(Skin.Green.Deep), "trip.begin"),
                farAway = button.Says(
                    Fill.Inset(14, 0, 14, 4),
                    Skin.Text.Button.Sized(32).Edged(Skin.Grey.Deep),
                    "trip.far"
                ),
                sail = button.Says(
                    Fill.Inset(14, 0, 14, 4),
                    Skin.Text.Button.Sized(32).Edged(Skin.Blue.Deep),
                    "trip.go"
                ),
                activationButtonStateSwitch = ui.Switch(
                        NOT_IN_RANGE_BUTTON_STATE,
                        SAIL_BUTTON_STATE,
                        NOT_ENOUGH_CURRENCY_BUTTON_STATE,
                        ACTIVE_BUTTON_STATE
                    )
                    .Change(
                        button.Get<ButtonFace>()!,
                        face => face.Tone,
                        (face, tone) => face.Tone = tone,
                        null,
                        Skin.Green,
                        (NOT_IN_RANGE_BUTTON_STATE, Skin.Grey),
                        (SAIL_BUTTON_STATE, Skin.Blue)
                    ),
            };
        }
    )
    {
        Example = view => view.Setup(new(Example.Target(), default, new(0, ""), IsInRange: true)),
    };
}

/// <inheritdoc cref="FishingTripActivationView"/>
public sealed class FishingTripActivationController
    : BaseController<FishingTripActivationView, FishingTripActivation, FishingTripContext>
{
    const string NOT_IN_RANGE_TOOLTIP = "fishing_trip_target_not_in_range";

    /// <summary>Nobody has to wait longer for something that is only seen.</summary>
    const float LongestAnimation = 5;

    readonly PriceController priceController = new();

    /// <summary>What is to be seen when the task has begun.</summary>
    public Func<Task>? Animation { get; init; }

    /// <summary>
    /// A price that is not valid means the task is free, so the player's resources are not asked at
    /// all.
    /// </summary>
    bool IsAffordable =>
        !Model.Price.IsValid || Model.Price.IsPriceAffordable(Context.Game.PlayerManager.Player.Resources);

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // A free task has no price to show, and its price view is inactive, so the child
        // controller is left out.
        if (Model is { Price.IsValid: true })
            SetupChild(priceController, View.priceView, Model.Price);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        // Resources can change while the model stays the same, for instance after a purchase, and
        // the button then has to move between the active state and the one for too little
        // currency.
        ModelObserver.Observe(Context.Game.PlayerManager.Player.Resources, ShowState);
    }

    /// <summary>
    /// Range is tested before price, in the same order as in OnActivateButtonClicked, so that the
    /// look of the button and the effect of a click agree.
    /// </summary>
    void ShowState() =>
        View.activationButtonStateSwitch.ChangeState(
            !Model.IsInRange
                ? Model.HasWay
                    ? FishingTripActivationView.SAIL_BUTTON_STATE
                    : FishingTripActivationView.NOT_IN_RANGE_BUTTON_STATE
                : IsAffordable
                    ? FishingTripActivationView.ACTIVE_BUTTON_STATE
                    : FishingTripActivationView.NOT_ENOUGH_CURRENCY_BUTTON_STATE
        );

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.activateButton.OnClick, OnActivateButtonClicked);
    }

    async Task OnActivateButtonClicked()
    {
        if (!Model.IsInRange)
        {
            // As the boat sets off it begins the task, and may cost something.
            View.activateButton.BeginAnew();
            // A missing map or scene gives null, which is not true either, so the player gets the
            // same tooltip as when LeadTo returns false.
            if (Context.Map?.Scene?.LeadTo(Model.Field) != true)
                View.Say(NOT_IN_RANGE_TOOLTIP);
        }
        else if (IsAffordable)
            await ActivateTarget(Model);
        else
            Context.Game.ShopManager.OpenResourcePopup(Model.Price.ResourceId!);
    }

    /// <summary>What the server tells meanwhile shows at the end, all at once.</summary>
    async Task ActivateTarget(FishingTripActivation begun)
    {
        // The parameter holds the model as it was at the click. Model may be another by the time
        // the server answers, and Unlock must reach the very target that was locked here.
        begun.Target.Lock();
        try
        {
            // The request is bound to the life of the view's node, so closing the window cancels
            // the token.
            var token = View.Node.Lifetime;
            await Context.Game.FishingTripTargetManager.ActivateTarget(
                Context.FishingTripId,
                begun.Field.WithoutOffset(),
                token
            );
            // The view may have gone during the wait. Then neither the event, the sound nor the
            // animation follows, but the finally block still unlocks the target.
            if (token.IsCancellationRequested)
                return;
            await View.ControlAccess.BlockWhile(async () =>
            {
                Context.Map?.Protocol.ActivateTarget.Invoke(begun.Target.Id);
                Sound.PlaySoundEffect(SoundName.PRICE_FANFARE_2);
                // WhenAny stops waiting but does not stop the animation: one of 8 seconds frees
                // the player after 5 and runs on for 3 more. An error inside the animation does
                // not surface here either, because the finished task is not awaited itself.
                if (Animation is not null)
                    await Task.WhenAny(Animation(), Frames.Seconds(LongestAnimation));
            });
        }
        finally
        {
            begun.Target.Unlock();
        }
    }
}
