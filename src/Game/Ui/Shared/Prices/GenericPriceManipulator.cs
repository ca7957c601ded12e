using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A stake: one of several multipliers, paid in one currency.</summary>
public sealed class GenericPriceManipulatorModel : UpdatableModel
{
    /// <summary>With what each of them means, from the smallest on.</summary>
    readonly IReadOnlyList<KeyValuePair<int, string>> allowedPriceMultipliers;

    /// <summary>Also those that the player cannot pay.</summary>
    readonly bool allowAllMultipliers;

    /// <summary>Waits for <see cref="Update"/> to learn what is paid with.</summary>
    public GenericPriceManipulatorModel(
        IEnumerable<KeyValuePair<int, string>> allowedPriceMultipliers,
        ShortcutContentModel? shortcut
    )
    {
        this.allowedPriceMultipliers = [.. allowedPriceMultipliers.OrderBy(each => each.Key)];
        Shortcut = shortcut;
        Choose(this.allowedPriceMultipliers.FirstOrDefault());
    }

    public GenericPriceManipulatorModel(
        IEnumerable<KeyValuePair<int, string>> allowedPriceMultipliers,
        ResourceModel currency,
        ShortcutContentModel? shortcut
    )
        : this(allowedPriceMultipliers, shortcut)
    {
        SetCurrency(currency);
        IsMultiplierTranslated = allowAllMultipliers = true;
    }

    public UpdatableModel<string> ElementName { get; } = new("");
    public UpdatableModel<int> PriceMultiplier { get; } = new(0);
    public UpdatableModel<string> MultiplierText { get; } = new("");
    public ResourceModel? Currency { get; private set; }
    public ILoadEntry? Icon { get; private set; }

    /// <summary>Where more of the currency can be had.</summary>
    public ShortcutContentModel? Shortcut { get; }

    /// <summary>The text of the multiplier is shown as it is; else it is a key.</summary>
    public bool IsMultiplierTranslated { get; }

    public int NextMultiplierValue => allowedPriceMultipliers.FirstOrDefault(each => each.Key > Chosen).Key;
    public bool IsAvailable => Currency?.Amount >= Chosen;
    public bool IncrementAvailable =>
        Currency is not null
        && NextMultiplierValue > 0
        && (allowAllMultipliers || Currency.Amount >= NextMultiplierValue);
    public bool DecrementAvailable => Currency is not null && allowedPriceMultipliers.Any(each => each.Key < Chosen);

    int Chosen => PriceMultiplier.Value;

    public void Update(ResourceModel currency)
    {
        SetCurrency(currency);
        Choose(allowedPriceMultipliers.FirstOrDefault());
        NotifyChanged();
    }

    public void SetupNextMultiplier() => Choose(allowedPriceMultipliers.FirstOrDefault(each => each.Key > Chosen));

    public void SetupPreviousMultiplier() => Choose(allowedPriceMultipliers.LastOrDefault(each => each.Key < Chosen));

    /// <summary>Lowers the stake to what can be paid.</summary>
    public void SetAvailableMultiplier(int owned)
    {
        // Who can't pay the smallest sees what he lacks for that.
        if (owned < Chosen && !allowAllMultipliers && DecrementAvailable)
            RestoreMultiplier(owned);
    }

    /// <summary>The highest one that is no more than this, or else the smallest: nothing is never a stake.</summary>
    public void RestoreMultiplier(int multiplier) =>
        Choose(
            allowedPriceMultipliers.LastOrDefault(
                each => each.Key <= multiplier,
                allowedPriceMultipliers.FirstOrDefault()
            )
        );

    void SetCurrency(ResourceModel currency) =>
        (Currency, Icon) = (currency, LiveContent.GetResourcePackElement(currency.Id)?.SmallIcon?.ToDefaultEntry());

    void Choose(KeyValuePair<int, string> entry) =>
        (MultiplierText.Value, PriceMultiplier.Value) = (entry.Value ?? "", entry.Key);
}

/// <inheritdoc cref="GenericPriceManipulatorModel"/>
public sealed class GenericPriceManipulatorView : BaseUpdatableView<GenericPriceManipulatorModel>
{
    public TkButton? shortcutButton;
    public required TkButton addButton;
    public required TkButton subtractsButton;
    public required LoadableImage resourceIcon;
    public required Label resourceAmount;
    public required Label multiplierDescriptionText;
    public required Label elementTextName;
    public required Sequence bumpAnimationController;

    [States("on", "off")]
    public required TarnhookStateSwitch showPanelStateSwitch;

    [States("bet_tier_0", "bet_tier_1", "bet_tier_2", "bet_tier_3")]
    public required TarnhookStateSwitch superBetStateSwitch;

    ResourceModel? currency;

    public OrderedDelegate Add { get; } = new();
    public OrderedDelegate Subtract { get; } = new();
    public OrderedDelegate OpenShortcut { get; } = new();

    /// <summary>For a <see cref="GenericPriceManipulatorController"/>.</summary>
    public static readonly Template<GenericPriceManipulatorView> Panel = new(
        "shared/stake",
        ui =>
        {
            ui.Place(Centre(560, 190));
            var panel = ui.Panel(Fill, Skin.Small with { Radius = 30 });
            var amount = panel.Text(Centre(150, 70).Along(34), Skin.Text.Heading.Sized(54));
            return new()
            {
                elementTextName = panel.Text(Top(40).Inset(30, 12, 30, 0), Skin.Text.Label),
                multiplierDescriptionText = panel.Text(Bottom(40).Inset(30, 0, 30, 0).Up(12), Skin.Text.Small),
                subtractsButton = panel.RoundButton(Spot(0, .5f, 80, 80).Along(24), "minus"),
                addButton = panel.RoundButton(Spot(1, .5f, 80, 80).Along(-24), "plus"),
                resourceIcon = panel.Image(Centre(70, 70).Along(-70)),
                resourceAmount = amount,
                bumpAnimationController = ui.Sequence(
                    Step.Scale(amount, 1.25f, .1f, Curve.EaseOut),
                    Step.Scale(amount, 1, .2f, Curve.OutBack)
                ),
                showPanelStateSwitch = ui.Switch("on", "off").Tint(amount, Colour.White, ("off", Prices.Lacking)),
                superBetStateSwitch = ui.Child(Fill, "Tier")
                    .Switch("bet_tier_0", "bet_tier_1", "bet_tier_2", "bet_tier_3")
                    .Change(
                        panel,
                        p => p.Look,
                        (p, look) => p.Look = look,
                        null,
                        Skin.Small with
                        {
                            Radius = 30,
                        },
                        ("bet_tier_1", Tier(Skin.Blue)),
                        ("bet_tier_2", Tier(Skin.Gold)),
                        ("bet_tier_3", Tier(Skin.Red))
                    ),
            };
        }
    )
    {
        Example = view =>
        {
            view.Setup(new([new(1, "shop.title"), new(3, "shop.title")], null));
            view.elementTextName.Text = "Tickets";
        },
    };

    static PanelLook Tier(Tone tone) => Skin.Small with { Radius = 30, Top = tone.Body, Bottom = tone.Deep };

    public override void OnModelUpdated()
    {
        resourceIcon.Setup(Model.Icon);
        ShowMultiplier();
        // The owner may have chosen another one to pay with.
        ModelObserver.DetachFrom(currency);
        ModelObserver.Observe(currency = Model.Currency, ShowMultiplier);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(addButton.OnClick, Add.Invoke);
        Listen(subtractsButton.OnClick, Subtract.Invoke);
        Listen(shortcutButton.Live?.OnClick, OpenShortcut.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.PriceMultiplier, _ => ShowMultiplier());
        ModelObserver.Observe(Model.ElementName, name => elementTextName.Text = name);
    }

    void ShowMultiplier()
    {
        var chosen = Model.PriceMultiplier.Value;
        resourceAmount.Text = Phrasel.Values.AmountConverter.Convert(chosen);
        multiplierDescriptionText.Text = Model.IsMultiplierTranslated
            ? Model.MultiplierText.Value
            : Phrasel.GetPhrasel(Model.MultiplierText.Value);
        superBetStateSwitch.ChangeState(
            chosen switch
            {
                3 => "bet_tier_1",
                4 or 5 => "bet_tier_2",
                >= 7 => "bet_tier_3",
                _ => "bet_tier_0",
            }
        );
        if (Model.Currency is not null)
            showPanelStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.IsAvailable));
        addButton.Interactable = Model.IncrementAvailable;
        subtractsButton.Interactable = Model.DecrementAvailable;
    }
}

/// <inheritdoc cref="GenericPriceManipulatorModel"/>
public sealed class GenericPriceManipulatorController
    : BaseController<GenericPriceManipulatorView, GenericPriceManipulatorModel, ShortcutContext>
{
    /// <summary>Whether the player has any of the currency.</summary>
    public OrderedDelegate<bool> ResourceAvailable { get; } = new();

    public (ResourceModel? Currency, int Multiplier) GetPriceData() => (Model.Currency, Model.PriceMultiplier.Value);

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Add, IncrementPrice);
        Dispatcher.RegisterEvent(View.Subtract, DecrementPrice);
        Dispatcher.RegisterEvent(View.OpenShortcut, () => Context.Game.ShortcutManager.Open(Model.Shortcut));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, CheckCurrencyAmount);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        CheckCurrencyAmount();
    }

    void CheckCurrencyAmount()
    {
        if (Model.Currency is not { } currency)
            return;
        Model.SetAvailableMultiplier(currency.Amount);
        ResourceAvailable.Invoke(currency.Amount > 0);
    }

    void IncrementPrice()
    {
        if (!Model.IncrementAvailable)
            return;
        View.bumpAnimationController.Rewind();
        View.bumpAnimationController.Play();
        Model.SetupNextMultiplier();
    }

    void DecrementPrice()
    {
        if (Model.DecrementAvailable)
            Model.SetupPreviousMultiplier();
    }
}
