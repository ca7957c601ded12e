using Tarnhook.Analytics;
using Tarnhook.Content;
using Tarnhook.Protocol;
using Tarnhook.States;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.MainScreen;

/// <summary>
/// The hub to which every window returns. Each time it does, what waits for the player is opened, one thing at a time.
/// </summary>
public sealed class MainScreenWindowState
    : BaseWindowState<
        MainScreenWindowState,
        MainScreenController,
        MainScreenMainView,
        MainScreenModel,
        MainScreenContext
    >,
        IMainscreen,
        IHubState
{
    protected override void OnStartState()
    {
        base.OnStartState();
        Context.Game.AnalyticsManager.LogStartingEvent(StartingEvent.MainscreenLoaded);
        StartTrouble.OnPlaying();
        Context.Game.ConnectionManager.SendData(
            new ReportLoadingTimeRequest { timeInMsc = (int)(Game.TimeSinceCreation * 1000) }
        );
        Context.Game.LegacyWindowManager.PreloadCompleted.Add(Context.Game.SplashScreenManager.RemoveSplashScreen);
        // Not every server says by itself which wheel is there.
        Context.Game.WheelOfFortuneManager.SendScheduleRequest();
        if (LiveContent.StarMeterSettings.Enabled && Context.Game.FisheryManager.CurrentFisheryModel is { } fishery)
            Context.Game.StarMeterManager.Refresh(fishery.Id, blockInput: false);
    }

    /// <summary>Whoever has just closed something has not meant the water.</summary>
    const float Settled = .5f;

    float backSince;

    protected override void OnResumeState()
    {
        backSince = Clock.Now;
        Context.Game.LureManager.ValidateAndGetEquippedLure();
        base.OnResumeState();
        Context.Game.MainScreenWindowManager.OpenWhatWaits();
    }

    protected override void OnPauseState()
    {
        base.OnPauseState();
        Context.Game.MainScreenWindowManager.OnLeft();
    }

    /// <summary>Shows the baits to choose from.</summary>
    public void OpenBaitPanel() => Context.DataContainer.OnRequestOpenBaitPanel.Invoke();

    /// <summary>Shows what is behind it.</summary>
    public void OpenDoor(Door door) => Context.DataContainer.OnRequestOpenDoor.Invoke(door);

    public override void OnNativeBackButtonClicked()
    {
        if (Clock.Now >= backSince + Settled)
            Context.Game.PopupsManager.OpenLossPopup(
                "quit_application_popup_title",
                "quit_application_popup_description",
                Desktop.Quit
            );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        EventDispatcher.RegisterEvent(
            Context.Game.MessagesManager.NewMessage,
            Context.Game.MainScreenWindowManager.OpenSoon
        );
    }
}
