using System.Globalization;
using System.Numerics;
using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>How many things wait behind a button.</summary>
public sealed class NotificationElement : BaseUpdatableView<IAmountNotification>
{
    public required Label notificationText;
    public required Node graphicRoot;

    /// <summary>More than that are shown as "+99".</summary>
    public int maxValue = int.MaxValue;

    /// <summary>Only a dot: something is there.</summary>
    public bool hideAmount;

    /// <summary>Hears when the badge comes and goes.</summary>
    public Action? Shown { get; set; }

    public override void OnModelUpdated()
    {
        var amount = Model?.GetAmountNotification() ?? 0;
        graphicRoot.Active = amount > 0;
        notificationText.Text =
            hideAmount ? ""
            : amount > maxValue ? Phrasel.Values.BiggerAmountConverter.Convert(maxValue)
            : amount.ToString(CultureInfo.CurrentCulture);
        Shown?.Invoke();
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
        // A window may be seen before the server has told it what its tabs are for.
        Model?.Select();
        Model?.PureSelect();
    }
}

/// <summary>A tab that is only chosen or not: its look is all its own.</summary>
public class SimpleTabButtonElement<T> : BaseTabButtonElement<T>
    where T : TabButtonModel
{
    public required ToggleButton button;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        button.IsLocked = true;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, Select);
    }

    protected override void OnSelectionChanged() => button.IsToggled = Model.IsSelected;
}

/// <summary>A tab with its text, a badge, and a lock while its feature is not open.</summary>
public class NotificationTabButtonElement<T> : SimpleTabButtonElement<T>
    where T : TabButtonModel
{
    const float LockWidth = 62;
    const float BadgeWidth = 34;

    public Label? text;
    public NotificationElement? notification;

    ISetupableElement<ILockFeatureModel>? lockElement;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.NotificationCounter, _ => ShowNews());
        // It may open while the window does.
        ModelObserver.Observe(Model.LockFeatureModel, ShowNews);
    }

    void ShowNews()
    {
        if (notification.Live is { } badge)
        {
            var source = Model.NotificationCounter.Value;
            // Nothing is new behind a lock.
            badge.Node.Active = source is not null && Model.LockFeatureModel is not { Locked: true };
            if (source is not null)
                badge.Setup(source);
        }
        MakeRoom();
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (notification.Live is { } badge)
            badge.Shown = MakeRoom;
    }

    /// <summary>Lock and badge stand at the right, and nothing of the text lies under them.</summary>
    void MakeRoom()
    {
        if (text.Live is not { } label)
            return;
        var room =
            Model?.LockFeatureModel is { Locked: true } ? LockWidth
            : notification.Live is { graphicRoot.ActiveInTree: true } ? BadgeWidth
            : 14;
        label.Node.RoomBehind = room;
    }

    protected override void OnModelChanged(T? oldModel, T newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        text.Live?.Text = newModel.Text ?? "";
        MakeRoom();
        // A tab that had a lock keeps it, open, when its next model has none.
        // Another window is still the active one while this one is made.
        if (newModel.LockFeatureModel is not null || lockElement is not null)
            (this.Above<BaseWindow>()?.ControlAccess ?? ControlAccess)?.Overlay?.InitOrResetupFeatureLock(
                ref lockElement,
                newModel.LockFeatureModel ?? LockFeature.GetLockModel(LockFeatureType.NONE),
                this,
                button,
                TooltipPosition.BelowMiddle
            );
        if (lockElement is not LockFeatureCanvas mark)
            return;
        // What a window will hold one day is to be seen from the first.
        mark.lockOverride = LockOverrideType.ALWAYS_SHOW_WHEN_LOCKED;
        this.Node.Active = true;
        // A tab is too low for a lock that hangs at its corner.
        mark.lockIcon?.Node.Place(Spot(1, .5f, 56, 56).Along(-6));
    }
}

/// <inheritdoc/>
public sealed class NotificationTabButtonElement : NotificationTabButtonElement<TabButtonModel>;

/// <inheritdoc cref="IconTabButtonModel{T}"/>
public sealed class IconTabButtonElement : NotificationTabButtonElement<IconTabButtonModel<string>>
{
    public required LoadableImage icon;

    protected override void OnModelChanged(IconTabButtonModel<string>? oldModel, IconTabButtonModel<string> newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.IconLoadEntry);
    }
}

/// <inheritdoc cref="TimerTabButtonModel{T}"/>
public sealed class TimerTabButtonElement : NotificationTabButtonElement<TimerTabButtonModel<string>>
{
    public required TimerTextCanvas timer;

    [States("on", "off")]
    public required StateSwitchPro isActiveStateSwitch;

    [States("on", "off")]
    public required StateSwitchPro isLockedByTimeStateSwitch;

    protected override void OnModelChanged(TimerTabButtonModel<string>? oldModel, TimerTabButtonModel<string> newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (newModel.TimeModel is { } time)
            timer.Setup(time);
        isActiveStateSwitch.ChangeState(TarnhookStateSwitch.Get(newModel.HasTimer));
        isLockedByTimeStateSwitch.ChangeState(TarnhookStateSwitch.Get(newModel.IsLockedByTime));
    }
}

/// <inheritdoc cref="CupTabButtonModel"/>
public sealed class CupTabButtonElement : NotificationTabButtonElement<CupTabButtonModel>
{
    TooltipModel? refusal;

    protected override void Select()
    {
        if (Model.IsAvailableCheck?.Invoke() != false && Model.HasActiveMatchCheck?.Invoke() != false)
            base.Select();
        else
            ControlAccess?.Overlay?.ShowTooltip(
                refusal ??= TooltipModel.CreateWithText(button, "cup_no_clan_match_tooltip", true),
                true
            );
    }
}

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
    public static readonly Template<NotificationTabButtonElement> Tab = new("shared/tab", ui => Plain(ui, false));

    /// <inheritdoc cref="Tab"/>
    public static readonly Template<NotificationTabButtonElement> PaperTab = new(
        "shared/paper-tab",
        ui => Plain(ui, true)
    );

    /// <summary>For an <see cref="IconTabButtonModel{T}"/>.</summary>
    public static readonly Template<IconTabButtonElement> IconTab = new("shared/icon-tab", ui => WithIcon(ui, false));

    /// <inheritdoc cref="IconTab"/>
    public static readonly Template<IconTabButtonElement> PaperIconTab = new(
        "shared/paper-icon-tab",
        ui => WithIcon(ui, true)
    );

    /// <summary>For a <see cref="TimerTabButtonModel{T}"/>: what is left of the time stands below the text.</summary>
    public static readonly Template<TimerTabButtonElement> TimerTab = new(
        "shared/timer-tab",
        ui => WithTimer(ui, false)
    );

    /// <inheritdoc cref="TimerTab"/>
    public static readonly Template<TimerTabButtonElement> PaperTimerTab = new(
        "shared/paper-timer-tab",
        ui => WithTimer(ui, true)
    );

    static NotificationTabButtonElement Plain(Node ui, bool isOnPaper)
    {
        var (button, text, badge) = Parts(ui, isOnPaper);
        return new()
        {
            button = button,
            text = text,
            notification = badge,
        };
    }

    static IconTabButtonElement WithIcon(Node ui, bool isOnPaper)
    {
        var (button, text, badge) = Parts(ui, isOnPaper);
        text.Node.Place(Fill.Inset(62, 0, 12, 0));
        return new()
        {
            button = button,
            text = text,
            notification = badge,
            icon = button.Image(Left(46).High(46).Along(14)),
        };
    }

    static TimerTabButtonElement WithTimer(Node ui, bool isOnPaper)
    {
        var (button, text, badge) = Parts(ui, isOnPaper);
        var small = Skin.Text.Small.Sized(21);
        var time = button.Text(Bottom(26).Inset(12, 0, 12, 5), isOnPaper ? small.In(Skin.OnPaper) : small);
        var locked = button.Icon(Spot(0, .5f, 26, 26).Along(10), "lock");
        return new()
        {
            button = button,
            text = text,
            notification = badge,
            timer = time.Node.Add(new TimerTextCanvas()),
            isActiveStateSwitch = ui.Switch("on", "off").Show(time, "on").Place(text, Vector2.Zero, ("on", new(0, 11))),
            isLockedByTimeStateSwitch = ui.Child(Fill, "Locked by time").Switch("on", "off").Show(locked, "on"),
        };
    }

    /// <summary>For a <see cref="CupTabButtonModel"/>.</summary>
    public static readonly Template<CupTabButtonElement> CupTab = new(
        "shared/cup-tab",
        ui =>
        {
            var (button, text, badge) = Parts(ui);
            return new()
            {
                button = button,
                text = text,
                notification = badge,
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

    /// <summary>The same without a ground, for tabs of paper.</summary>
    public static readonly Template<LayoutGroupViewContainer> PaperRow = new(
        "shared/paper-tabs",
        ui =>
        {
            ui.Place(Centre(600, 76));
            ui.Add(new HorizontalGroup { Spacing = 8, Align = new(0, 0) });
            ui.Add(new FitContent { Width = true });
            return new();
        }
    );

    /// <summary>The same for many: where one row is too short for them they stand in several.</summary>
    public static readonly Template<LayoutGroupViewContainer> PaperRows = new(
        "shared/paper-tab-rows",
        ui =>
        {
            ui.Place(Top(TabHeight));
            ui.Add(
                new GridGroup
                {
                    CellSize = new(TabWidth, TabHeight),
                    Spacing = new(8, 0),
                    IsEven = true,
                }
            );
            ui.Add(new FitContent { Height = true });
            return new();
        }
    );

    const float TabWidth = 190;
    internal const float TabHeight = 66;

    static (ToggleButton, Label, NotificationElement) Parts(Node ui, bool isOnPaper = false)
    {
        ui.Place(Centre(TabWidth, TabHeight));
        var button = isOnPaper ? ui.PaperTab(Fill) : ui.Tab(Fill);
        return (button, button.Node.Below<Label>()!, ui.Put(Badge, Spot(1, 1, 34, 34).Inset(0, -6, 2, 0)));
    }
}
