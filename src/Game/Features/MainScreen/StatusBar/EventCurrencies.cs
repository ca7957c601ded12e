using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

public enum EventCurrencyDisplayMode
{
    Deactivated = 0,
    Dropdown = 1,
    Separate = 2,
}

/// <summary>How the currencies of events are shown.</summary>
public sealed record EventCurrencyGroupViewModel(EventCurrencyDisplayMode Mode, Adapter? Entries) : IModel;

/// <summary>What events count beside coins and pearls: a few side by side, more of them folded into a list.</summary>
public sealed class EventCurrencyGroupView : BaseView<EventCurrencyGroupViewModel>
{
    public int MaxSeparateEcDisplayCount { get; init; } = 3;
    public required DropdownCurrencyView DropdownCurrencyView { get; init; }
    public required ViewContainer SeparateEcContainer { get; init; }

    protected override void OnModelChanged(EventCurrencyGroupViewModel? oldModel, EventCurrencyGroupViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Node.Active = newModel.Mode != EventCurrencyDisplayMode.Deactivated;
        DropdownCurrencyView.Node.Active = newModel.Mode == EventCurrencyDisplayMode.Dropdown;
        SeparateEcContainer.Node.Active = newModel.Mode == EventCurrencyDisplayMode.Separate;
        if (newModel.Mode == EventCurrencyDisplayMode.Separate)
            SeparateEcContainer.Setup(newModel.Entries);
    }
}

/// <inheritdoc cref="EventCurrencyGroupView"/>
public sealed class EventCurrencyGroupController
    : BaseController<EventCurrencyGroupView, ResourcesModel, EventCurrencyGroupViewModel, StatusBarContext>
{
    readonly DropdownCurrencyController dropdown = new();

    /// <summary>Without the one that prices are paid in: that has a place of its own.</summary>
    static bool IsUsedAsPricePointInGame(ResourceModel resource) =>
        LiveContent.Settings.UsePricePointInGamePrices
        && LiveContent.GetEventCurrency(resource.Id) is { UseAsPricePointInGamePrices: true };

    List<ResourceModel> Currencies => Model.TopBarEventCurrencies.FindAll(each => !IsUsedAsPricePointInGame(each));

    EventCurrencyDisplayMode Mode
    {
        get
        {
            int shown = Currencies.Count,
                // The price point takes one of the places.
                room = View.MaxSeparateEcDisplayCount - (Model.TopBarEventCurrencies.Count > shown ? 1 : 0);
            return shown == 0 ? EventCurrencyDisplayMode.Deactivated
                : shown > room ? EventCurrencyDisplayMode.Dropdown
                : EventCurrencyDisplayMode.Separate;
        }
    }

    protected override EventCurrencyGroupViewModel CreateViewModel() =>
        new(
            Mode,
            StatusBarEntries.List(
                this,
                Currencies,
                () =>
                    new(
                        SingleResourceStatusController.ButtonMode.None,
                        SingleResourceStatusController.ButtonMode.Tooltip,
                        new EventCurrencyTooltipSource(),
                        false
                    )
            )
        );

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (ViewModel.Mode == EventCurrencyDisplayMode.Dropdown)
            SetupChild(dropdown, View.DropdownCurrencyView, new ResourceListModel(Currencies));
    }
}

/// <summary>The currencies in a list that unfolds.</summary>
public sealed record ResourceListModel(IReadOnlyList<ResourceModel> Resources) : IModel;

/// <summary>The chosen currency, and below it the others while it is open.</summary>
public sealed class DropdownCurrencyView : BaseView<ResourceListModel>
{
    public required SingleResourceView DropDownSelectionControl { get; init; }
    public required Node Unfolded { get; init; }
    public required ViewContainer ViewContainer { get; init; }
}

/// <inheritdoc cref="DropdownCurrencyView"/>
public sealed class DropdownCurrencyController
    : BaseController<DropdownCurrencyView, ResourceListModel, StatusBarContext>
{
    readonly UpdatableModel<ResourceModel?> selectedResource = new(null);
    readonly UpdatableModel<bool> isOpen = new(false);
    readonly SingleResourceStatusController selection;

    public DropdownCurrencyController() =>
        selection = new(
            null,
            _ => isOpen.Value = !isOpen.Value,
            SingleResourceStatusController.ButtonMode.Tooltip,
            SingleResourceStatusController.ButtonMode.Dropdown,
            new EventCurrencyTooltipSource(),
            false
        );

    protected override void SetupControllers()
    {
        base.SetupControllers();
        selectedResource.Value = Model.Resources[0];
        SetupChild(selection, View.DropDownSelectionControl, Model.Resources[0]);
        View.ViewContainer.Setup(
            StatusBarEntries.List(
                this,
                Model.Resources,
                () =>
                    new(
                        selectedResource,
                        SetSelectedResource,
                        SingleResourceStatusController.ButtonMode.Selection,
                        SingleResourceStatusController.ButtonMode.None,
                        null,
                        false
                    )
            )
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(isOpen, SetDropdownShowStatus);
    }

    void SetSelectedResource(ResourceModel resource)
    {
        selectedResource.Value = resource;
        SetupChild(selection, View.DropDownSelectionControl, resource);
        isOpen.Value = false;
    }

    /// <summary>A press beside the open list folds it, too.</summary>
    void SetDropdownShowStatus(bool isShown)
    {
        if (View.Unfolded.Active == isShown)
            return;
        View.Unfolded.Active = isShown;
        if (View.ControlAccess?.Overlay is not OverlayView overlay)
            return;
        if (isShown)
        {
            overlay.ListenForOverlayHiddenOnce(
                () => isOpen.Value = false,
                IOverlay.OverlayDisplayType.DynamicCustomBlocker
            );
            overlay.ShowDynamicBlocker(new());
            overlay.MoveObjectOverOverlay(View, interactable: true, blockRaycasts: true);
        }
        else
        {
            overlay.MoveObjectBackToOriginalLayer(View);
            overlay.HideDynamicBlocker(false);
        }
    }
}

/// <summary>Says what a currency of events is for, and how long it can be had.</summary>
public sealed class EventCurrencyTooltipSource : ISingleResourceTooltipSource
{
    public TooltipModel GetTooltipModel(ResourceModel resource, INode target)
    {
        var currency = LiveContent.GetEventCurrency(resource.Id);
        var title = Phrasel
            .GetPhrasel(currency?.DescriptionTranslationId ?? "")
            .Replace("{X}", Phrasel.GetPhrasel(currency?.TranslationId ?? resource.Id));
        // What lasts has no dates.
        var text = currency is { IsTimeRestricted: true }
            ? $"{Left("gather_text", currency.GatherDate)}\n{Left("until_text", currency.EndDate)}"
            : "";
        return TooltipModel.CreateWithTitleAndText(target, text, false, title, false, TooltipPosition.BelowMiddle);
    }

    static string Left(string key, TimeModel until) =>
        $"{Phrasel.GetPhrasel(key)} {Timer.RemainingTimeToString(Math.Max(0, (float)until.TimeToEnd), true)}";
}
