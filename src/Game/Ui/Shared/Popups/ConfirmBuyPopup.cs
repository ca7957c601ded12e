/*
 * Asks the player to confirm a purchase, with its price on the button and what he owns beside it,
 * and answers with a result; the paying is left to whoever opened it. The state ties the model,
 * the controller and the view together, and the controller fills the view and turns clicks into a
 * Result. Setup presets Cancel, so a yes needs a press on the price button. If the wallet covers
 * the price, that press sets Buy and leaves the state. If not, it opens a resource popup and this
 * question stays, ready for another press.
 */
using Tarnhook.Content;
using Tarnhook.Features.Village;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

public enum ConfirmBuyPopupResult
{
    /// <summary>
    /// As the value 0 this is also the enum's default, which is why Setup sets Cancel explicitly:
    /// an untouched popup must not report a failed try.
    /// </summary>
    NotEnoughResources = 0,
    Buy = 1,
    Cancel = 2,
}

/// <summary>Something that the player is about to buy. The texts are shown as they are.</summary>
public sealed class ConfirmBuyPopupModel(PriceModel price, string title, string description) : UpdatableModel
{
    public PriceModel Price => price;
    public string Title => title;
    public string Description => description;

    /// <summary>What is bought has to be used by then.</summary>
    public TimeModel? Until { get; init; }

    /// <summary>Who buys it loses something: no key says yes.</summary>
    public bool IsLoss { get; init; }

    /// <summary>Set when nobody sells it any more: the question goes by itself.</summary>
    public UpdatableModel<bool> IsOver { get; } = new(false);
}

/// <summary>
/// Carries the texts alone. The price, the wallet, the timer and the look of the button are set
/// straight on the view by the controller's SetupControllers.
/// </summary>
public sealed class ConfirmBuyPopupViewModel : UpdatableModel
{
    public string Title { get; init; } = "";
    public string Description { get; init; } = "";
}

public sealed class ConfirmBuyPopupContext : TarnhookContext;

/// <summary>Asks before the player pays. Whoever opens it buys the thing when the result is <c>Buy</c>.</summary>
public sealed class ConfirmBuyPopupState
    : BaseWindowState<
        ConfirmBuyPopupState,
        ConfirmBuyPopupController,
        ConfirmBuyPopup,
        ConfirmBuyPopupModel,
        ConfirmBuyPopupViewModel,
        ConfirmBuyPopupContext
    >,
        IPopup
{
    /// <summary>
    /// Goes through Cancel and does not merely leave the state, so that a NotEnoughResources from
    /// an earlier press is overwritten.
    /// </summary>
    public override void OnNativeBackButtonClicked() => Controller.Cancel();
}

/// <summary>Who has too little is shown the way to more, and can then try again.</summary>
public sealed class ConfirmBuyPopupController
    : BaseMainController<ConfirmBuyPopup, ConfirmBuyPopupModel, ConfirmBuyPopupViewModel, ConfirmBuyPopupContext>
{
    readonly PriceController priceController = new();
    readonly SingleWalletElementController scElementController = new();
    readonly SingleWalletElementController hcElementController = new();

    /// <summary>
    /// Looked up at each use and not kept, so that OnBuyEvent judges the price by what the player
    /// has at that press, perhaps after he got more.
    /// </summary>
    ResourcesModel Wallet => Context.Game.PlayerManager.Player.Resources;

    /// <summary>Whatever was tried before, nothing is bought.</summary>
    public void Cancel()
    {
        // Set before the state is left, as in OnBuyEvent, so that the answer is in place when the
        // popup goes.
        Result = ConfirmBuyPopupResult.Cancel;
        Context.GoBackToPreviousState();
    }

    public override void Setup(ConfirmBuyPopupModel model)
    {
        base.Setup(model);
        Result = ConfirmBuyPopupResult.Cancel;
    }

    /// <summary>
    /// Without a model the texts stay empty. Price and wallet are not covered here, as they have
    /// controllers of their own.
    /// </summary>
    protected override ConfirmBuyPopupViewModel CreateViewModel() =>
        Model is null ? new() : new() { Title = Model.Title, Description = Model.Description };

    /// <summary>
    /// Works out which balances to show. A price in soft or hard currency, or without a resource
    /// id, shows both currencies. A price in, say, tokens shows the tokens in the first element and
    /// hides the second.
    /// </summary>
    protected override void SetupControllers()
    {
        base.SetupControllers();
        // Whoever pays with something else wants to know how much of that he has.
        var other =
            Model.Price.ResourceId is { Length: > 0 } id
            && id is not (ResourceTypes.SOFT_CURRENCY or ResourceTypes.HARD_CURRENCY)
                ? Wallet.GetOrCreateResource(id)
                : null;
        SetupChild(scElementController, View.ScElementView, other ?? Wallet.SoftCurrency);
        SetupChild(hcElementController, View.HcElementView, Wallet.HardCurrency);
        // Set both ways, since the second balance belongs beside soft currency but would distract
        // from another resource.
        View.HcElementView.Node.Active = other is null;
        SetupChild(priceController, View.PriceView, Model.Price);
        // The template makes this button main and green, so a loss has to take back both: no key
        // may press it, and it turns red.
        View.priceButton.IsMain = !Model.IsLoss;
        View.priceButton.Node.Get<ButtonFace>()!.Tone = Model.IsLoss ? Skin.Red : Skin.Green;
        // Fails for a null Until as well as for a finished one, so the countdown shows just while
        // time is left.
        View.timer.Node.Active = Model.Until is { IsFinished: false };
        // The 0 stands in where there is no Until; the timer's node is inactive then, so it is not
        // seen.
        View.timer.Timestamp = Model.Until?.Timestamp ?? 0;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.IsOver, CancelWhenOver);
    }

    /// <summary>
    /// The corner button does not run Cancel, so it needs a handler that resets the Result;
    /// otherwise a press that lacked resources would still be the answer.
    /// </summary>
    protected override void CreateDispatcher()
    {
        // Before the window hears that it closes.
        Dispatcher.RegisterEvent(View.CloseButtonClicked, () => Result = ConfirmBuyPopupResult.Cancel);
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnBuyButtonClicked, OnBuyEvent);
    }

    /// <summary>
    /// Acts on true alone: the false that IsOver starts with must leave the question open.
    /// </summary>
    void CancelWhenOver(bool isOver)
    {
        if (isOver)
            Cancel();
    }

    void OnBuyEvent()
    {
        // Checked at the press and not when the popup opens, because the balance can change while
        // it is shown.
        if (Model.Price.IsPriceAffordable(Wallet))
        {
            Result = ConfirmBuyPopupResult.Buy;
            Context.GoBackToPreviousState();
            return;
        }
        // The state is not left here, so the player can press again. This result stands until a
        // later press sets Buy or some way of closing sets Cancel.
        Result = ConfirmBuyPopupResult.NotEnoughResources;
        Context.Game.ShopManager.OpenResourcePopup(Model.Price.ResourceId ?? "");
    }
}

/// <inheritdoc cref="ConfirmBuyPopupModel"/>
public sealed class ConfirmBuyPopup : TkMainUpdatableView<ConfirmBuyPopupViewModel>
{
    public required Label title;
    public required Label description;
    public required TkButton priceButton;
    public required PriceView priceView;
    public required WalletElementView scElementView;
    public required WalletElementView hcElementView;
    public required TimerTextCanvas timer;

    /// <summary>
    /// Raised by the price button through RegisterEvents, so that the controller can listen without
    /// knowing the button.
    /// </summary>
    public OrderedDelegate OnBuyButtonClicked { get; } = new();
    public WalletElementView ScElementView => scElementView;
    public WalletElementView HcElementView => hcElementView;
    public PriceView PriceView => priceView;

    [Window(typeof(ConfirmBuyPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<ConfirmBuyPopup> Window = new(
        "popups/confirm-buy",
        ui =>
        {
            ui.Place(Fill);
            var popup = ui.QuestionWindow(Centre(900, 520));
            var buy = popup.FootButton(Skin.Green).AsMain();
            var wallet = popup.ButtonRow(Top(56).Up(-84));
            return new()
            {
                closeButton = popup.Close,
                title = popup.Title,
                description = popup.Text(Fill.Inset(60, 156, 60, 156), Skin.Text.Body.Sized(36)),
                priceButton = buy,
                priceView = buy.Put(Prices.OnButton, Fill.Inset(14, 0, 14, 0)).For("popups.pay"),
                scElementView = wallet.Put(Currencies.Element, Centre(250, 56)),
                hcElementView = wallet.Put(Currencies.Element, Centre(250, 56)),
                timer = wallet.Put(Countdowns.Text, Centre(200, 56)),
            };
        }
    )
    {
        // Fills the elements by hand, because no controller runs here to do what SetupControllers
        // does, down to hiding the timer.
        Example = view =>
        {
            view.Setup(new() { Title = "Skill tokens", Description = "Five tokens for your rod's skills." });
            view.PriceView.Setup(Samples.Price(ResourceTypes.SOFT_CURRENCY, "1.5K"));
            view.ScElementView.Setup(Samples.Amount(ResourceTypes.SOFT_CURRENCY, "128K"));
            view.HcElementView.Setup(Samples.Amount(ResourceTypes.HARD_CURRENCY, "72"));
            view.timer.Node.Active = false;
        },
    };

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        title.Text = Model.Title;
        description.Text = Model.Description;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(priceButton.OnClick, OnBuyButtonClicked.Invoke);
    }
}
