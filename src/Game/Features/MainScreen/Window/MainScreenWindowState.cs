using Tarnhook.Content;
using Tarnhook.Protocol;
using Tarnhook.States;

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
        Milestones.Log(StartingEvent.MainscreenLoaded);
        Context.ConnectionManager.SendData(
            new ReportLoadingTimeRequest { timeInMsc = (int)(Game.TimeSinceCreation * 1000) }
        );
        Context.WindowManager.PreloadCompleted.Add(Context.SplashScreenManager.RemoveSplashScreen);
        if (LiveContent.StarMeterSettings.Enabled && Context.FisheryManager.CurrentFisheryModel is { } fishery)
            Context.StarMeterManager.Refresh(fishery.Id, blockInput: false);
    }

    protected override void OnResumeState()
    {
        Context.DataContainer.CurrentLure = Context.LureManager.ValidateAndGetEquippedLure();
        base.OnResumeState();
        Context.MainScreenWindowManager.OpenWhatWaits();
    }

    public override void OnNativeBackButtonClicked() =>
        Context.PopupsManager.OpenOkCancelPopup(
            "quit_application_popup_title",
            "quit_application_popup_description",
            Desktop.Quit
        );

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        EventDispatcher.RegisterEvent(
            Context.MessagesManager.NewMessage,
            () => Context.MainScreenWindowManager.OpenWhatWaits()
        );
    }
}
