using Tarnhook.Content;
using Tarnhook.Protocol;
using Tarnhook.States;

namespace Tarnhook.Features.MainScreen;

/// <summary>
/// The hub to which every window returns. Each time it does, what waits for the player is opened, one thing at a time.
/// </summary>
public sealed partial class MainScreenWindowState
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
    /// <summary>In this order; the first that opens something ends the round.</summary>
    readonly List<Func<bool>> blockingActions = [];

    /// <summary>Run when nothing has opened.</summary>
    readonly List<Action> nonBlockingActions = [];

    protected override void OnStartState()
    {
        base.OnStartState();
        Milestones.Log(StartingEvent.MainscreenLoaded);
        Context.ConnectionManager.SendData(
            new ReportLoadingTimeRequest { timeInMsc = (int)(Game.TimeSinceCreation * 1000) }
        );
        Context.WindowManager.PreloadCompleted.Add(Context.SplashScreenManager.RemoveSplashScreen);
        if (LiveContent.StarMeterSettings.Enabled && Context.FisheryManager.CurrentFisheryModel is { } fishery)
            Context.StarMeterManager.Refresh(fishery.Id, null);
    }

    protected override void OnResumeState()
    {
        Context.DataContainer.CurrentLure = Context.PlayerManager.Player.Equipment.LureModel;
        base.OnResumeState();
        Sound.AmbientVolumeChange(AmbientVolumeOption.FisheryView);
        Check();
    }

    protected override void OnStopState()
    {
        base.OnStopState();
        Sound.AmbientVolumeChange(AmbientVolumeOption.Menu);
    }

    /// <summary>Opens what waits for the player.</summary>
    void Check()
    {
        foreach (var action in blockingActions)
        {
            var acted = false;
            if (Faults.Run(() => acted = action()) && acted)
                return;
        }
        foreach (var action in nonBlockingActions)
            Faults.Run(action);
    }
}
