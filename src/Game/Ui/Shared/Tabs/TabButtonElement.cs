using System.Globalization;
using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>How many things wait behind a button.</summary>
public sealed class NotificationElement : BaseUpdatableView<IAmountNotification>
{
    public required Label notificationText;
    public required Node graphicRoot;

    /// <summary>More are shown as "99+".</summary>
    public int maxValue = int.MaxValue;
    public bool hideAmount;

    public override void OnModelUpdated()
    {
        var amount = Model?.GetAmountNotification() ?? 0;
        graphicRoot.Active = amount > 0;
        notificationText.Node.Active = !hideAmount;
        notificationText.Text =
            amount > maxValue
                ? Phrasel.Values.BiggerAmountConverter.Convert(maxValue)
                : amount.ToString(CultureInfo.CurrentCulture);
    }
}

/// <summary>Shows a tab and selects it. The model alone decides which one is selected.</summary>
public abstract class BaseTabButtonElement<T> : BaseElement<T>
    where T : TabButtonModel
{
    protected override void OnModelChanged(T? oldModel, T newModel)
    {
        oldModel?.Stop();
        base.OnModelChanged(oldModel, newModel);
        newModel.Run();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnSelectionChanged);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        Model?.Stop();
    }

    protected virtual void OnSelectionChanged() { }

    protected virtual void Select()
    {
        Model.Select();
        Model.PureSelect();
    }
}

/// <summary>A tab with its text, a badge, and a lock while its feature is not open.</summary>
public class NotificationTabButtonElement<T> : BaseTabButtonElement<T>
    where T : TabButtonModel
{
    public required ToggleButton button;
    public Label? text;
    public NotificationElement? notification;

    ISetupableElement<ILockFeatureModel>? lockElement;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        button.OnClick.AddListener(Select);
    }

    protected override void UnregisterEvents()
    {
        button.OnClick.RemoveListener(Select);
        base.UnregisterEvents();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        if (notification.Live is { } badge)
            ModelObserver.Observe(
                Model.NotificationCounter,
                source =>
                {
                    badge.Node.Active = source is not null;
                    if (source is not null)
                        badge.Setup(source);
                }
            );
    }

    protected override void OnModelChanged(T? oldModel, T newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (text.Live is { } label)
            label.Text = newModel.Text ?? "";
        if (newModel.LockFeatureModel is { } locked)
            ControlAccess?.Overlay?.InitOrResetupFeatureLock(
                ref lockElement,
                locked,
                this,
                button,
                TooltipPosition.BelowMiddle
            );
    }

    protected override void OnSelectionChanged() => button.IsToggled = Model.IsSelected;
}

/// <inheritdoc/>
public sealed class NotificationTabButtonElement : NotificationTabButtonElement<TabButtonModel>;

/// <summary>Tabs: put a <see cref="Row"/> into a panel and fill it with a list adapter of <see cref="Tab"/>.</summary>
public static class TabButtons
{
    public static readonly Template<NotificationElement> Badge = new(
        "shared/badge",
        ui =>
        {
            ui.Place(Centre(40, 40));
            var text = ui.Badge(Fill, "");
            return new()
            {
                notificationText = text,
                graphicRoot = text.Node.Parent!,
                maxValue = 99,
            };
        }
    );

    /// <summary>For a <see cref="TabButtonModel"/>.</summary>
    public static readonly Template<NotificationTabButtonElement> Tab = new(
        "shared/tab",
        ui =>
        {
            ui.Place(Centre(190, 66));
            var button = ui.Tab(Fill, "");
            return new()
            {
                button = button,
                text = button.Node.Below<Label>(),
                notification = ui.Put(Badge, Spot(1, 1, 34, 34).Inset(0, -6, 2, 0)),
            };
        }
    );

    /// <summary>A sunk row of tabs, as wide as they are.</summary>
    public static readonly Template<LayoutGroupViewContainer> Row = new(
        "shared/tabs",
        ui =>
        {
            ui.Place(Centre(600, 76));
            ui.Add(new PanelFace(Skin.Well));
            ui.Add(new HorizontalGroup { Padding = new(5, 5, 5, 5), Align = new(0, .5f) });
            ui.Add(new FitContent { Width = true });
            return new();
        }
    );
}
