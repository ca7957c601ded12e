using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Framework.Root;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.App.Gallery;

/// <summary>The game's own content, for pages that show it without a game.</summary>
static class Stage
{
    static readonly GameModelProto content = ProtoMessage.Parse<GameModelProto>(
        File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"))
    );

    static PlayerModel? player;

    public static IEnumerable<string> RodPropertyIds => content.rodPropertyTable.Select(r => r.id);
    public static IEnumerable<string> RodIds => content.rodTable.Select(r => r.id);

    /// <summary>Texts, pictures and content can be had from now on.</summary>
    public static void Open()
    {
        // Content keeps the names that it has looked up, so another language needs it anew.
        LiveContent.Init(content);
        player = null;
        OpenPictures();
    }

    /// <summary>Enough for parts that bring their own content.</summary>
    public static void OpenPictures()
    {
        AssetFiles.AddRoot(Path.Combine(AppContext.BaseDirectory, "resources"));
        var assets = new GameAssetManager();
        assets.OnCreated();
        Asset.RegisterManager(assets);
    }

    /// <summary>A player who owns something of everything.</summary>
    public static PlayerModel Player => player ??= Create();

    static PlayerModel Create()
    {
        var player = new PlayerModel();
        player.Setup();
        player.Resources.SoftCurrency.Amount = 128450;
        player.Resources.HardCurrency.Amount = 72;
        return player;
    }
}
