namespace Tarnhook;

/// <summary>The two scenes: the first one shows that something happens and loads the second, which holds the root.</summary>
public static class GameScenes
{
    public const string Splash = "splash";
    public const string Game = "game";

    /// <summary>What the first scene shows; the loading screen adds itself here.</summary>
    public static readonly List<Action<Node>> SplashParts = [];

    /// <summary>Starts the game, in the host that runs.</summary>
    public static void Start()
    {
        SceneTree.Define(Splash, BuildSplash);
        SceneTree.Define(Game, scene => scene.Child("Game").Add(new Game()));
        SceneTree.Load(Splash, additive: false);
    }

    static void BuildSplash(Node scene)
    {
        foreach (var part in SplashParts)
            Faults.Run(scene, part);
        scene.Child("Loader").Add(new LoadGameController());
    }
}

/// <summary>Loads the game once the first picture has been shown, and goes.</summary>
sealed class LoadGameController : Component
{
    protected override void WhenStarted() => MainThread.Forget(Load());

    async Task Load()
    {
        await Frames.Next(FramePoint.End);
        await SceneTree.LoadAsync(GameScenes.Game, additive: true);
        Node.Destroy();
    }
}
