using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>Sells as many copies of one thing as the player likes.</summary>
public sealed class SellPopupState
    : BaseWindowState<
        SellPopupState,
        SellPopupController,
        SellPopupView,
        BasePackElementModel,
        SellPopupViewModel,
        GearContext
    >,
        IPopup;

/// <summary>How many are to go, and what they bring. There is always at least one.</summary>
public sealed class SellPopupViewModel : UpdatableModel
{
    public SellPopupViewModel() { }

    public SellPopupViewModel(BasePackElementModel element)
    {
        PackElement = element;
        Update(1);
    }

    public BasePackElementModel? PackElement { get; }
    public PriceElementUpdatableModel SellPrice { get; private set; } = new();
    public int Amount { get; private set; } = 1;

    ISellable? Sellable => PackElement as ISellable;
    public bool IsFree => SellPrice.SinglePriceContentModel is not { Price: > 0 };
    public bool IsSellable => Sellable is { IsSellable: true };
    public int SellableAmount => Sellable?.SellableAmount ?? 0;
    public int MaxAmount => Math.Max(SellableAmount, 1);

    public void Update(int amount)
    {
        Amount = amount;
        SellPrice = new(Sellable?.SellPrice?.Multiple(amount));
        NotifyChanged();
    }

    public void Increment() => Update(Math.Min(Amount + 1, MaxAmount));

    public void Decrement() => Update(Math.Max(Amount - 1, 1));

    public void Max() => Update(MaxAmount);

    public void ChangeFromInput(int amount) => Update(Math.Clamp(amount, 1, MaxAmount));

    /// <summary>There may be fewer now.</summary>
    public void Reset() => Update(Math.Min(Amount, MaxAmount));
}

/// <inheritdoc cref="SellPopupState"/>
public sealed class SellPopupController
    : BaseMainController<SellPopupView, BasePackElementModel, SellPopupViewModel, GearContext>
{
    readonly CurrencyPanelController currencyPanelController = new();

    protected override SellPopupViewModel CreateViewModel() => Model is null ? new() : new(Model);

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if ((Model as ISellable)?.SellPrice is { } price)
            SetupChild(
                currencyPanelController,
                View.currencyPanelView,
                new CurrencyPanelModel([
                    Context.Game.PlayerManager.Player.Resources.GetOrCreateResource(price.ResourceType.Id),
                ])
            );
        View.othersButton.Node.Active =
            Model.Lure is { } lure
            && Context.Game.PlayerManager.Player.Backpack.Lures.Any(other =>
                other != lure && other.CanBeSoldCollectively
            );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe((IUpdatableModel?)Model.Lure ?? Model.SkillToken, ViewModel.Reset);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.LessClicked, () => ViewModel.Decrement());
        Dispatcher.RegisterEvent(View.MoreClicked, () => ViewModel.Increment());
        Dispatcher.RegisterEvent(View.MaxClicked, () => ViewModel.Max());
        Dispatcher.RegisterEvent(View.AmountValueChanged, text => Read(text, isDone: false));
        Dispatcher.RegisterEvent(View.AmountValueEditEnded, text => Read(text, isDone: true));
        Dispatcher.RegisterEvent(View.SellClicked, OnSellClicked);
        Dispatcher.RegisterEvent(View.OthersClicked, () => Context.Game.GearManager.OpenSale(ChangeStateFlag.Replace));
    }

    void Read(string text, bool isDone)
    {
        if (int.TryParse(text, CultureInfo.CurrentCulture, out int amount))
            ViewModel.ChangeFromInput(amount);
        else if (isDone)
            ViewModel.Reset();
    }

    /// <summary>One sale at a time. It stays open while there is more.</summary>
    async Task OnSellClicked()
    {
        if (!ViewModel.IsSellable)
            return;
        var coins = View.GetResourceAnimationData();
        if (Model.Lure is { } lure)
            await Context.Game.LureManager.SellLure(lure, ViewModel.Amount);
        else if (Model.SkillToken is { } token)
            await Context.Game.SkillTreeManager.SellSkillToken(token, ViewModel.Amount);
        Sound.PlaySoundEffect(SoundName.COLLECT_PRICE);
        MainThread.Forget(Celebrate(coins));
    }

    async Task Celebrate(ResourceAnimationData coins)
    {
        await View.PlayResourceParticles(coins);
        if (Status != Status.Destroyed && !ViewModel.IsSellable)
            Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="SellPopupState"/>
public sealed class SellPopupView : TkMainUpdatableView<SellPopupViewModel>
{
    public required CurrencyPanelView currencyPanelView;
    public required CompositeRewardElement rewardElement;
    public required TextField amountInputField;
    public required TkButton lessButton;
    public required TkButton moreButton;
    public required TkButton maxButton;
    public required TkButton sellButton;

    /// <summary>Other lures have copies to spare, too.</summary>
    public required TkButton othersButton;
    public required GenericPriceElement sellPriceElement;
    public required ResourceParticleAnimation resourceParticleAnimation;

    /// <summary>In place of the thing, where that is a lure.</summary>
    public required LureCardPreviewProxyElement lureCard;

    public OrderedDelegate LessClicked { get; } = new();
    public OrderedDelegate MoreClicked { get; } = new();
    public OrderedDelegate MaxClicked { get; } = new();
    public OrderedDelegate SellClicked { get; } = new();
    public OrderedDelegate OthersClicked { get; } = new();
    public OrderedDelegate<string> AmountValueChanged { get; } = new();
    public OrderedDelegate<string> AmountValueEditEnded { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(lessButton.OnClick, LessClicked.Invoke);
        Listen(moreButton.OnClick, MoreClicked.Invoke);
        Listen(maxButton.OnClick, MaxClicked.Invoke);
        Listen(sellButton.OnClick, SellClicked.Invoke);
        Listen(othersButton.OnClick, OthersClicked.Invoke);
        amountInputField.Changed += AmountValueChanged.Invoke;
        amountInputField.Ended += AmountValueEditEnded.Invoke;
    }

    protected override void UnregisterEvents()
    {
        amountInputField.Changed -= AmountValueChanged.Invoke;
        amountInputField.Ended -= AmountValueEditEnded.Invoke;
        base.UnregisterEvents();
    }

    protected override void OnModelChanged(SellPopupViewModel? oldModel, SellPopupViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (newModel.PackElement is not { } thing)
            return;
        rewardElement.Setup(thing);
        (rewardElement.Node.Active, lureCard.Node.Active) = (thing.Lure is null, thing.Lure is not null);
        if (thing.Lure is { } lure)
            lureCard.Setup(lure);
    }

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        amountInputField.Text = Model.Amount.ToString(CultureInfo.CurrentCulture);
        sellButton.Interactable = Model.IsSellable;
        lessButton.Interactable = Model.Amount > 1;
        moreButton.Interactable = maxButton.Interactable = Model.Amount < Model.MaxAmount;
        sellPriceElement.Setup(Model.SellPrice);
    }

    public ResourceAnimationData GetResourceAnimationData() =>
        ResourceAnimationDataHelper.GetResourceAnimationData(sellPriceElement);

    public Task PlayResourceParticles(ResourceAnimationData from) => resourceParticleAnimation.Run(from, Node.Lifetime);

    [Window(typeof(SellPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<SellPopupView> Window = new(
        "gear/sell",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(860, 820), "gear.sell", face: Ground.Bench);
            popup.Face!.Line = .4f;
            // It stands on the counter.
            var thing = popup.Put(RewardElements.Bare, Top(200).Wide(180).Up(-152));
            thing.Node.Scale = new(1.4f);
            var card = popup.Put(LureCardPreviewProxyElement.Card, Top(CardParts.Height).Wide(CardParts.Width).Up(-80));
            card.Node.Scale = new(.74f);
            card.lureCard.button.On = false;
            var row = popup.Child(Top(92).Wide(560).Up(-420), "Amount");
            var well = row.Panel(Centre(180, 84).Along(-60), Skin.Well);
            var typed = well.Child(Fill.Inset(16, 0, 16, 0), "Number");
            typed.Add(new HitBox());
            typed.Add(new Label { Style = Skin.Text.Value.Sized(46) });
            var sell = popup.Button(Bottom(96).Wide(400).Up(154), Skin.Gold);
            return new()
            {
                closeButton = popup.Close,
                currencyPanelView = popup.Put(Currencies.Panel, Spot(1, 1, 280, 56).Inset(0, 156, 32, 0)),
                rewardElement = thing,
                lureCard = card,
                amountInputField = typed.Add(new TextField { Kind = TypeKind.Number, Limit = 6 }),
                lessButton = row.RoundButton(Left(84).High(84), "minus"),
                moreButton = row.RoundButton(Spot(.5f, .5f, 84, 84).Along(90), "plus"),
                maxButton = row.Button(Right(130).High(84), Skin.Blue, "gear.all"),
                sellButton = sell,
                othersButton = popup.Button(Bottom(74).Wide(400).Up(38), Skin.Blue, "gear.sellOthers"),
                sellPriceElement = sell.Put(Prices.Tag, Fill.Inset(14, 0, 14, 0)),
                resourceParticleAnimation = ui.ResourceFlights(),
            };
        }
    )
    {
        Open = Examples.Window<SellPopupState, BasePackElementModel>(game =>
        {
            var lure = game.PlayerManager.Player.Backpack.Lures.MaxBy(each => each.SellableAmount)!;
            return new LurePackElementModel(lure);
        }),
    };
}
