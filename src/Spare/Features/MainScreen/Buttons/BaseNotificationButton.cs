using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.MainScreen;

/// <summary>The looks of a <see cref="BaseNotificationButton{T}"/>.</summary>
public enum NotificationState
{
    Deactivated = 0,
    Hidden = 1,
    ReceivedMessages = 2,
}

/// <summary>A button with a badge that belongs to one model, in windows other than the main screen.</summary>
public abstract class BaseNotificationButton<T> : BaseUpdatableView<T>
    where T : IUpdatableModel
{
    public required TkButton button;
    public required NotificationElement notificationElement;

    [States("Deactivated", "Hidden", "ReceivedMessages")]
    public required TarnhookStateSwitch notificationStateSwitch;

    public OrderedDelegate clicked { get; } = new();

    /// <summary>Otherwise a press does nothing.</summary>
    protected abstract bool IsEnabled { get; }

    /// <summary>There is news.</summary>
    protected new abstract bool IsVisible { get; }

    public void SetupNotification(IAmountNotification notification) => notificationElement.Setup(notification);

    public override void OnModelUpdated() => SwitchState();

    public void SwitchState() =>
        notificationStateSwitch.ChangeState(
            (
                !IsEnabled ? NotificationState.Deactivated
                : IsVisible ? NotificationState.ReceivedMessages
                : NotificationState.Hidden
            ).ToString()
        );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            button.OnClick,
            () =>
            {
                if (IsEnabled)
                    clicked.Invoke();
            }
        );
    }
}
