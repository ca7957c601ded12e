using Tarnhook.Assets;
using Tarnhook.Content;

namespace Tarnhook;

public partial class Game
{
    public GameStateMachine GameStateMachine { get; private set; } = null!;
    public WindowManager LegacyWindowManager { get; private set; } = null!;

    /// <summary>Loads from the game's own folder, whatever source an entry names.</summary>
    public new GameAssetManager AssetManager
    {
        get => (GameAssetManager)base.AssetManager;
        private set => base.AssetManager = value;
    }
    public TimerManager TimerManager { get; private set; } = null!;
    public CrashManager CrashManager { get; private set; } = null!;
    public LoggerManager LoggerManager { get; private set; } = null!;
}

/// <summary>The game's assets: files beside the program.</summary>
public sealed class GameAssetManager : AssetManager, IManager<Game>
{
    public void SetupWithGame(Game game) => base.SetupWithGame(game);

    public override void OnCreated()
    {
        base.OnCreated();
        SlowConnection.Configure(Config.File);
        AddLoader(
            LoadingSource.AssetBundle,
            new LocalLoader(static level => LiveContent.GetQualityLevel(level).AssetBundleVariant)
        );
        AddLoader(LoadingSource.Resources, new LocalLoader());
        AddLoader(LoadingSource.Addressable, new LocalLoader());
        SetPlaceholder(PlaceholderController.ForMakers);
    }
}
