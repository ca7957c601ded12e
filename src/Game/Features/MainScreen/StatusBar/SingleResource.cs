using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.MainScreen;

public sealed class SingleResourceViewModel : UpdatableModel
{
    public int Amount { get; set; }
    public ILoadEntry? Icon { get; init; }

    /// <summary>There is a button for more beside the amount.</summary>
    public bool ActionButtonActive { get; init; }
    public UpdatableModel<bool> IsActionButtonClickable { get; } = new(true);
    public UpdatableModel<bool> DropdownStatus { get; } = new(false);

    /// <summary>A list hides the resource that stands above it already.</summary>
    public UpdatableModel<bool> IsShown { get; } = new(true);
}

/// <summary>One resource: its picture and how much there is. A change counts up or down before the player's eyes.</summary>
public sealed class SingleResourceView : BaseUpdatableView<SingleResourceViewModel>
{
    const float CountTime = .7f;

    public required Label resourceAmountText;
    public required LoadableImage icon;

    /// <summary>The whole of it.</summary>
    public TkButton? rootButton;
    public TkButton? actionButton;

    [States("on", "off")]
    public TarnhookStateSwitch? dropdownStateSwitch;

    Sequence? counting;
    int? shown;

    public OrderedDelegate rootClicked { get; } = new();
    public OrderedDelegate actionClicked { get; } = new();

    public override void OnModelUpdated()
    {
        icon.Setup(Model.Icon);
        if (actionButton.Live is { } action)
            action.Node.Active = Model.ActionButtonActive;
        if (shown == Model.Amount)
            return;
        var from = shown;
        shown = Model.Amount;
        counting.Live?.Kill();
        if (from is not { } before || !this.Running)
            Show(Model.Amount);
        else
            counting = Sequence.Run(
                Node,
                Step.Value(
                    0,
                    1,
                    CountTime,
                    t => Show(before + (int)MathF.Round((Model.Amount - before) * t)),
                    Curve.OutExpo
                )
            );
    }

    protected override void OnModelChanged(SingleResourceViewModel? oldModel, SingleResourceViewModel newModel)
    {
        // Another resource does not count up from the amount of the last one.
        shown = null;
        base.OnModelChanged(oldModel, newModel);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.IsShown, value => Node.Active = value);
        if (dropdownStateSwitch.Live is { } dropdown)
            ModelObserver.Observe(Model.DropdownStatus, value => dropdown.ChangeState(TarnhookStateSwitch.Get(value)));
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(rootButton.Live?.OnClick, rootClicked.Invoke);
        Listen(
            actionButton.Live?.OnClick,
            () =>
            {
                if (Model.IsActionButtonClickable.Value)
                    actionClicked.Invoke();
            }
        );
    }

    void Show(int amount) => resourceAmountText.Text = amount.ToString("N0", CultureInfo.CurrentCulture);
}

/// <summary>Explains a resource.</summary>
public interface ISingleResourceTooltipSource
{
    TooltipModel GetTooltipModel(ResourceModel resource, INode target);
}

/// <summary>Follows one entry of the wallet; a press leads to more of it, or explains it.</summary>
public sealed class SingleResourceStatusController(
    SingleResourceStatusController.ButtonMode actionButtonMode,
    SingleResourceStatusController.ButtonMode rootButtonMode,
    ISingleResourceTooltipSource? tooltipSource,
    bool forceActionButtonEnabled
) : BaseViewModelController<SingleResourceView, ResourceModel, SingleResourceViewModel, StatusBarContext>
{
    readonly UpdatableModel<ResourceModel?>? currentResourceChanged;
    readonly Action<ResourceModel>? onResourceClicked;
    bool isActionButtonClickable = true;
    bool dropdownEnabled;
    bool isActionForced = forceActionButtonEnabled;

    /// <summary>What a press does.</summary>
    public enum ButtonMode
    {
        /// <summary>Leads to where more of it can be had.</summary>
        Shop = 0,
        Selection = 1,

        /// <summary>Opens and closes the list below.</summary>
        Dropdown = 2,

        /// <summary>Explains the resource, or says where to get it.</summary>
        Tooltip = 3,
        None = 4,
    }

    /// <summary>Coins and pearls: the amount and the plus beside it lead to more.</summary>
    public SingleResourceStatusController()
        : this(ButtonMode.Shop, ButtonMode.Shop, null, false) { }

    /// <param name="currentResourceChanged">The one that is chosen from a list; its own row hides.</param>
    public SingleResourceStatusController(
        UpdatableModel<ResourceModel?>? currentResourceChanged,
        Action<ResourceModel>? onResourceClicked,
        ButtonMode rootButtonMode,
        ButtonMode actionButtonMode,
        ISingleResourceTooltipSource? tooltipSource,
        bool forceActionButtonEnabled
    )
        : this(actionButtonMode, rootButtonMode, tooltipSource, forceActionButtonEnabled) =>
        (this.currentResourceChanged, this.onResourceClicked) = (currentResourceChanged, onResourceClicked);

    public void SetActionButtonClickable(bool isClickable)
    {
        isActionButtonClickable = isClickable;
        if (ViewModel is { } viewModel)
            viewModel.IsActionButtonClickable.Value = isClickable;
    }

    /// <summary>Counts from the next resource on.</summary>
    public void SetForceActionButtonEnabled(bool isForced) => isActionForced = isForced;

    protected override SingleResourceViewModel CreateViewModel() =>
        new()
        {
            Amount = Model.Amount,
            Icon = LiveContent.GetResourcePackElement(Model.Id)?.SmallIcon?.ToDefaultEntry(),
            ActionButtonActive =
                actionButtonMode is ButtonMode.Shop or ButtonMode.Dropdown
                || rootButtonMode == ButtonMode.Shop
                || isActionForced,
            IsActionButtonClickable = { Value = isActionButtonClickable },
        };

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnAmountChanged);
        if (currentResourceChanged is not null)
            ModelObserver.Observe(currentResourceChanged, chosen => ViewModel.IsShown.Value = chosen?.Id != Model.Id);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.rootClicked, () => Handle(rootButtonMode));
        Dispatcher.RegisterEvent(View.actionClicked, () => Handle(actionButtonMode));
    }

    void OnAmountChanged()
    {
        ViewModel.Amount = Model.Amount;
        ViewModel.NotifyChanged();
    }

    void Handle(ButtonMode mode)
    {
        switch (mode)
        {
            case ButtonMode.Shop
                when Model.Id == ResourceTypes.HARD_CURRENCY && LiveContent.GetAbOption("accountLoginRedirect", false):
                Context.Game.ShortcutManager.Open(ShortcutContentModel.ToExternalLink("account_login_link"));
                break;
            case ButtonMode.Shop:
                Context.Game.ShopManager.OpenResourcePopup(Model.Id);
                break;
            case ButtonMode.Dropdown:
                ViewModel.DropdownStatus.Value = dropdownEnabled = !dropdownEnabled;
                onResourceClicked?.Invoke(Model);
                break;
            case ButtonMode.Selection:
                onResourceClicked?.Invoke(Model);
                break;
            case ButtonMode.Tooltip
                when LiveContent.GetEventCurrency(Model.Id) is { IsNavigationPopupEnabled: true } currency:
                Context.ChangeState<CurrencyNavigationPopupState, CurrencyNavigationPopupModel>(new(currency));
                break;
            case ButtonMode.Tooltip when tooltipSource is not null:
                View.ControlAccess?.Overlay?.ShowTooltip(tooltipSource.GetTooltipModel(Model, View), nonBlocking: true);
                break;
        }
    }
}
