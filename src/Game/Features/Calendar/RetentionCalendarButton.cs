using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;

namespace Tarnhook.Features.Calendar;

/// <summary>Beginners see on the main screen that a gift waits; later the side menu tells it.</summary>
[MainScreenElement(ElementType.RetentionCalendarButton, Lock = LockFeatureType.RETENTION_CALENDAR)]
sealed class RetentionCalendarButton() : RoundButtonFacade<RetentionCalendarButtonController>("calendar")
{
    public override bool ShouldBeInited =>
        LiveContent.RetentionCalendarSettings is { Enabled: true, ButtonContentModel.IsEnabled: true };
}

/// <inheritdoc cref="RetentionCalendarButton"/>
sealed class RetentionCalendarButtonController : RoundButtonController
{
    RetentionCalendarManager Calendars => Context.Game.RetentionCalendarManager;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Calendars.NotificationCounter, Refresh);
    }

    protected override void Fill(RoundButtonViewModel viewModel)
    {
        var waits = Calendars.NotificationCounter.GetAmountNotification() > 0;
        SetActiveState(waits && Context.Game.MainScreenWindowManager.HasBeginnersButtons);
        viewModel.Text = Phrasel.GetPhrasel("calendar.button");
        viewModel.Notification = Calendars.NotificationCounter;
        viewModel.IsReady = waits;
    }

    protected override void OnClicked() => Calendars.SynchCalendarsAndOpen();
}
