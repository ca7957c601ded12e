using Tarnhook.Features.Shop;
using Tarnhook.Features.Village;
using Tarnhook.Player;

namespace Tarnhook.Ui.Shared;

/// <summary>For the amounts of a wallet.</summary>
public class DynamicWalletContext : TarnhookContext;

/// <summary>The currencies that a window is about.</summary>
public sealed class CurrencyPanelModel : IModel
{
    public CurrencyPanelModel(IEnumerable<ResourceModel> activeResources, Action? onClose = null)
    {
        ActiveResources = [.. activeResources];
        OnClose = onClose;
    }

    public CurrencyPanelModel(
        IEnumerable<ResourceModel> activeResources,
        IEnumerable<ResourceModel> lockedResources,
        Action? onClose = null
    )
        : this(activeResources, onClose) => LockedResources = [.. lockedResources];

    /// <summary>All that the player can pay with: what events count, then coins and pearls.</summary>
    public CurrencyPanelModel(ResourcesModel wallet, Action? onClose = null)
        : this([.. wallet.ActiveEventCurrencies, wallet.SoftCurrency, wallet.HardCurrency], onClose) { }

    public List<ResourceModel> ActiveResources { get; }
    public List<ResourceModel>? LockedResources { get; }

    /// <summary>Null goes back to the window before.</summary>
    public Action? OnClose { get; }
}

/// <summary>What the panel shows.</summary>
public sealed class CurrencyPanelViewModel : IModel
{
    public Adapter? ActiveCurrencies { get; init; }

    /// <summary>Shown instead, where there are others too.</summary>
    public Adapter? AllCurrencies { get; init; }
}

/// <summary>Gives the currency panel its managers.</summary>
public sealed class CurrencyPanelContext : TarnhookContext;

/// <summary>A strip of currencies, each with its amount and a way to more.</summary>
public sealed class CurrencyPanelView : BaseView<CurrencyPanelViewModel>
{
    public required Template<WalletElementView> elementTemplate;
    public required ViewContainer currencies;
    public TkButton? closeButton;

    public OrderedDelegate CloseClicked { get; } = new();
    public Template<WalletElementView> ElementTemplate => elementTemplate;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(closeButton.Live?.OnClick, CloseClicked.Invoke);
    }

    protected override void OnModelChanged(CurrencyPanelViewModel? oldModel, CurrencyPanelViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        currencies.Setup(newModel.AllCurrencies ?? newModel.ActiveCurrencies);
    }
}

/// <summary>Currencies in a list.</summary>
public class CurrenciesAdapter(IController owner, ITemplate prefab, IEnumerable<ResourceModel> resources)
    : TkUniformListAdapter<
        WalletElementController,
        WalletElementView,
        ResourceModel,
        WalletElementViewModel,
        DynamicWalletContext
    >(owner, prefab, resources)
{
    public override void Setup(Node element, int position)
    {
        var view = element.Get<WalletElementView>()!;
        view.Reset();
        base.Setup(element, position);
        // What is won of the resource that it showed before flies elsewhere now.
        view.AnimationTarget?.Ids.Clear();
        view.AnimationTarget?.Ids.Add(Models[position].Id);
    }
}

/// <summary>Fills a currency panel: <c>SetupChild(panel, View.currencyPanel, new CurrencyPanelModel(wallet), Context.CurrencyPanel)</c>.</summary>
public sealed class CurrencyPanelController
    : BaseController<CurrencyPanelView, CurrencyPanelModel, CurrencyPanelViewModel, CurrencyPanelContext>
{
    protected override CurrencyPanelViewModel CreateViewModel() =>
        View is null || Model is null
            ? new()
            : new()
            {
                ActiveCurrencies = new CurrenciesAdapter(this, View.ElementTemplate, Model.ActiveResources)
                    .WithControllerGenerator(() => new SingleWalletElementController())
                    .WithContext(Context.Of<DynamicWalletContext>()),
            };

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CloseClicked, Model?.OnClose ?? Context.GoBackToPreviousState);
    }
}

/// <summary>A window that asks for some currencies only, and shows these.</summary>
public interface IHasCurrencies
{
    IEnumerable<ResourceModel> Currencies { get; }
}

/// <summary>Fills the panel on its node with all that the player can pay with, or with what the window asks for.</summary>
sealed class PlayersMoney : Component, IWindowPart
{
    public void Setup(IController window)
    {
        var context = window.ContextOf<CurrencyPanelContext>();
        window.SetupChild(
            new CurrencyPanelController(),
            this.Get<CurrencyPanelView>()!,
            window is IHasCurrencies own
                ? new CurrencyPanelModel(own.Currencies)
                : new CurrencyPanelModel(context.Game.PlayerManager.Player.Resources),
            context
        );
    }
}
