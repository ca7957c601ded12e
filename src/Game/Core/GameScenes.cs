using Tarnhook.Loading;
using Tarnhook.States;
using Tarnhook.Ui.Shared;

namespace Tarnhook;

/// <summary>The two scenes: the first one shows that something happens and loads the second, which holds the root.</summary>
public static class GameScenes
{
    public const string Splash = "splash";
    public const string Game = "game";

    /// <summary>The game is played: it finds its way to the main screen, and has pictures behind its windows.</summary>
    public static bool IsPlayed { get; private set; }

    /// <summary>Starts the game in the host that runs, from the loading screen to the main screen.</summary>
    public static void Play() => Start(isPlayed: true);

    /// <summary>Starts the game's managers alone, and leaves it to the caller what they do.</summary>
    public static void Start() => Start(isPlayed: false);

    static void Start(bool isPlayed)
    {
        IsPlayed = isPlayed;
        Screen.Background = Skin.Ink;
        StartTrouble.Forget();
        Tarnhook.Game.ForgetPermanentManagers();
        PerformanceControlManager.SetAsyncLoadSettings(true);
        SceneTree.Define(Splash, BuildSplash);
        SceneTree.Define(Game, BuildGame);
        // While the window opens nobody sees the first scene, whose pictures are still being read.
        bool isFirst = !Screen.IsOpen;
        if (isFirst)
        {
            LoadGameController.Profile();
            SceneTree.Load(Game, additive: false);
        }
        SceneTree.Load(Splash, additive: isFirst);
    }

    static void BuildGame(Node scene)
    {
        scene.Child("Game").Add(new Game());
    }

    static void BuildSplash(Node scene)
    {
        if (IsPlayed)
            Faults.Run(scene, LoadingScreenLayout.Show);
        if (Screen.IsOpen)
            scene.Child("Loader").Add(new LoadGameController());
    }
}

/// <summary>Loads the game once the first picture has been shown, and goes.</summary>
sealed class LoadGameController : Component
{
    public static void Profile()
    {
        if (!TkProfiler.IsInitialized)
            TkProfiler.SetupNewProcessor(
                new HierarchicalProfilerProcessor(),
                "LoadGame",
                PerformanceControlManager.UseTransactionForLoading,
                IProfilerProcessor.CollectMode.Single
            );
        TkProfiler.RequestsProfilerProcessor.UseTransactions = PerformanceControlManager.UseTransactionForRequest;
        TkProfiler.RequestsProfilerProcessor.RequestsTransactionsSampleRate =
            PerformanceControlManager.RequestsTransactionsSampleRate;
        TkProfiler.OnActionStarted("LOAD_GAME", IProfilerProcessor.ProfileFlag.NewGroup);
    }

    protected override void WhenCreated() => Profile();

    protected override void WhenStarted() => MainThread.Forget(Load());

    async Task Load()
    {
        await Frames.Next(FramePoint.End);
        if (PerformanceControlManager.UseSyncLoadingForStartScene)
            SceneTree.Load(GameScenes.Game, additive: true);
        else
            await SceneTree.LoadAsync(GameScenes.Game, additive: true);
        Node.Destroy();
    }
}
