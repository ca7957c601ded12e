using Tarnhook.Analytics;
using Tarnhook.Features.Consent;

namespace Tarnhook.States;

/// <summary>Waits until everything that the main screen shows is there.</summary>
public sealed class WaitForAssetsState : GameState
{
    protected override void OnStartState()
    {
        base.OnStartState();
        if (Game.AssetManager.IsInitialized)
            OnAssetBundleManifestLoaded();
        else
            Game.AssetManager.Initialized += OnAssetBundleManifestLoaded;
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Game.SplashScreenManager.RegisterOnLoadingComplete(OnAllAssetsLoaded);
    }

    protected override void OnDestroyState()
    {
        Game.AssetManager.Initialized -= OnAssetBundleManifestLoaded;
        base.OnDestroyState();
    }

    void OnAssetBundleManifestLoaded()
    {
        Game.AssetManager.Initialized -= OnAssetBundleManifestLoaded;
        TkProfiler.OnActionStarted("ASSET_LOAD");
        Game.GameStateMachine.OnWaitForAssetsStateStarted();
    }

    void OnAllAssetsLoaded()
    {
        Game.AnalyticsManager.LogStartingEvent(StartingEvent.AssetsLoaded);
        TkProfiler.OnActionFinished("ASSET_LOAD");
        TkProfiler.OnActionFinished("LOAD_GAME");
        TkProfiler.EndCurrentProcessor();
        PerformanceControlManager.SetAsyncLoadSettings(false);
        Game.ConfigManager.SaveLastConfiguration();
        MainThread.Forget(WaitForPreloadCompletion());
    }

    async Task WaitForPreloadCompletion()
    {
        await Game.WindowManager.WaitForPreloadCompletion();
        if (!IsDestroyed)
            ChangeStateAndRemoveMeFromHistory<CheckForGdprState>();
    }
}

/// <summary>The last step: consent where the server asks for it, what waits for the player, then the main screen.</summary>
public sealed class CheckForGdprState : GameState
{
    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        if (Game.RodoManager.NeedRodoClaim)
            StateMachine.ChangeState<GDPRState, GDPRModel>(new(), ChangeStateFlag.Replace);
        else
            MainThread.Forget(Greet());
    }

    /// <summary>Before the main screen, which would else be there for a moment.</summary>
    async Task Greet()
    {
        await Game.HomecomingManager.HearNews();
        if (IsDestroyed || !Game.ClaimableRewardManager.ClaimRewardsAfterLogin(Game.GameStateMachine.OpenMainscreen))
            return;
        Game.SplashScreenManager.RemoveSplashScreen();
        Game.MainScreenWindowManager.OnGreeted();
    }
}
