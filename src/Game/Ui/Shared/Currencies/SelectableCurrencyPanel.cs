using Tarnhook.Features.Village;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>
/// Currencies of which the player chooses one to pay with; the owner may refuse. What runs out gives its place to the
/// next that there is some of.
/// </summary>
/// <param name="suggested">The currency that suits what the player has before him; none when all do.</param>
public sealed class SelectableCurrencyPanelController(UpdatableModel<string?> suggested)
    : BaseController<CurrencyPanelView, CurrencyPanelModel, CurrencyPanelViewModel, CurrencyPanelContext>
{
    public UpdatableModel<ResourceModel?> SelectedResource { get; } = new(null);
    public UpdatableModel<ResourceModel?> HighlightedResource { get; } = new(null);

    /// <summary>The player wants this one, or has none left. The answer says whether he gets it, and if not, why.</summary>
    public OrderedDelegate<(ResourceModel? Resource, Action<bool, string> Answer)> OnSelectedCurrencyChanged { get; } =
        new();

    protected override CurrencyPanelViewModel CreateViewModel() =>
        View is null || Model is null
            ? new()
            : new()
            {
                AllCurrencies = CompoundAdapter.Concatenate(
                    List(Model.ActiveResources, isLocked: false),
                    List(Model.LockedResources ?? [], isLocked: true)
                ),
            };

    Adapter List(IEnumerable<ResourceModel> resources, bool isLocked) =>
        new CurrenciesAdapter(this, View.ElementTemplate, resources)
            .WithControllerGenerator(() =>
                new SelectableWalletItemController(TrySelectResource, SelectedResource, HighlightedResource, isLocked)
            )
            .WithContext(Context.Of<DynamicWalletContext>());

    protected override void SetupObserver()
    {
        base.SetupObserver();
        foreach (var resource in Model.ActiveResources)
            ModelObserver.Observe(resource, SelectFirstAvailableResource);
        ModelObserver.Observe(suggested, UpdateHighlightedResource);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CloseClicked, Model?.OnClose ?? Context.GoBackToPreviousState);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        SelectFirstAvailableResource();
    }

    void SelectFirstAvailableResource()
    {
        if (HighlightedResource.Value is not null || SelectedResource.Value is { Amount: > 0 })
            return;
        SelectedResource.Value = null;
        var first = Model.ActiveResources.Find(each => each.Amount > 0);
        TrySelectResource(
            first,
            (isTaken, _) =>
            {
                if (isTaken)
                    SelectedResource.Value = first;
            }
        );
    }

    void TrySelectResource(ResourceModel? resource, Action<bool, string> answer)
    {
        if (resource is null or { Amount: > 0 })
            OnSelectedCurrencyChanged.Invoke((resource, answer));
    }

    void UpdateHighlightedResource(string? id)
    {
        if (id is null)
        {
            HighlightedResource.Value = null;
            SelectFirstAvailableResource();
        }
        else if (Model.ActiveResources.Find(each => each.Id == id) is { } suits)
            HighlightedResource.Value = SelectedResource.Value = suits;
    }
}

/// <summary>One of the currencies to choose from.</summary>
/// <param name="isElementLocked">It is for something that the player has not met yet.</param>
public sealed class SelectableWalletItemController(
    Action<ResourceModel?, Action<bool, string>> selectResource,
    UpdatableModel<ResourceModel?> selectedResource,
    UpdatableModel<ResourceModel?> highlightedResource,
    bool isElementLocked
) : WalletElementController
{
    bool IsSelected => selectedResource.Value?.Id == Model.Id;

    protected override WalletElementViewModel CreateViewModel() =>
        new()
        {
            ElementTypeState = { Value = WalletElementViewModel.SELECTABLE_ELEMENT },
            LockedState = { Value = TarnhookStateSwitch.Get(isElementLocked) },
        };

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            selectedResource,
            _ => ViewModel.SelectedState.Value = TarnhookStateSwitch.Get(IsSelected)
        );
        ModelObserver.Observe(
            highlightedResource,
            each => ViewModel.HighlightedState.Value = TarnhookStateSwitch.Get(each?.Id == Model.Id)
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ElementClicked, OnElementSelected);
        Dispatcher.RegisterEvent(View.ActionClicked, OpenResourcePopup);
    }

    void OnElementSelected()
    {
        if (isElementLocked)
        {
            Explain("monster_rarity_not_found");
            return;
        }
        // Whoever presses it again wants more of it.
        if (Model.Amount < 1 || IsSelected)
            OpenResourcePopup();
        selectResource(
            Model,
            (isTaken, why) =>
            {
                if (isTaken)
                    selectedResource.Value = Model;
                else
                    Explain(why);
            }
        );
    }

    void Explain(string key) =>
        View.ShowTooltip(TooltipModel.CreateWithText(View, key, true, TooltipPosition.BelowMiddle));
}

/// <summary>A currency that can be chosen, suggested or locked.</summary>
public sealed class SelectableWalletElementView : WalletElementView
{
    [States("on", "off")]
    public required TarnhookStateSwitch elementLockedStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch elementHighlightedStateSwitch;

    static readonly Template<WalletElementView> Element = new(
        "shared/currency-option",
        ui =>
        {
            ui.Place(Centre(190, 64));
            var tile = ui.Tile(Fill, Skin.Small);
            var icon = tile.Image(Left(60).High(60).Along(-4));
            var amount = tile.Text(Fill.Inset(54, 0, 54, 0), Skin.Text.Value.Sized(32));
            var increase = ui.Text(Bottom(40).Up(-42), Skin.Text.Small.Sized(30).In(Skin.Sun).Edged());
            increase.Node.Active = false;
            var more = tile.Plus(Right(40).High(40).Along(-8));
            var padlock = tile.Icon(Right(40).High(40).Along(-8), "lock");
            Node Ring(string name, Colour colour) =>
                ui.Child(Fill, name)
                    .Add(
                        new Box
                        {
                            Tint = Colour.White with { A = 0 },
                            Radius = 999,
                            Border = 5,
                            BorderColour = colour,
                            CatchesPointer = false,
                        }
                    )
                    .Node;
            var chosen = Ring("Chosen", Skin.Sun);
            var suits = Ring("Suits", Skin.Green.Light);
            return new SelectableWalletElementView
            {
                amount = amount,
                icon = icon,
                elementButton = tile,
                actionButton = more,
                animationTarget = icon.Node.Add(new ResourceAnimationTarget()),
                animation = ui.Add(new WalletElementAnimation { amountText = amount, increaseText = increase }),
                selectedState = ui.Child("Selection").Switch("on", "off").Show(chosen, "on"),
                elementHighlightedStateSwitch = ui.Child("Suggestion").Switch("on", "off").Show(suits, "on"),
                elementLockedStateSwitch = ui.Child("Lock").Switch("on", "off").Show(padlock, "on").Show(more, "off"),
            };
        }
    );

    /// <summary>Several side by side, for a <see cref="SelectableCurrencyPanelController"/>.</summary>
    public static readonly Template<CurrencyPanelView> Panel = new(
        "shared/currency-choice",
        ui =>
        {
            ui.Place(Spot(1, 1, 800, 64));
            var row = ui.Child(Fill, "Currencies");
            row.Add(new HorizontalGroup { Spacing = 20, Align = new(1, .5f) });
            return new() { elementTemplate = Element, currencies = row.Add(new LayoutGroupViewContainer()) };
        }
    );

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.LockedState, elementLockedStateSwitch.ChangeState);
        ModelObserver.Observe(Model.HighlightedState, elementHighlightedStateSwitch.ChangeState);
    }
}
