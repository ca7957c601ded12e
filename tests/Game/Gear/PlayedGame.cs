using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Net;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Server;
using Tarnhook.Tests.Content;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Gear;

/// <summary>
/// The whole game against the server that comes with it, with a player who has enough to try everything: coins, copies
/// of every lure of the first water, rods, and a second water that is open.
/// </summary>
public sealed class PlayedGame : IDisposable
{
    public sealed class ShoreModel : UpdatableModel;

    public sealed class ShoreView : BaseMainView<ShoreModel>;

    public sealed class ShoreController : BaseMainController<ShoreView, ShoreModel, BaseContext>;

    /// <summary>Stands where the main screen is.</summary>
    public sealed class ShoreState
        : BaseWindowState<ShoreState, ShoreController, ShoreView, ShoreModel, BaseContext>,
            IHubState,
            IMainscreen;

    /// <summary>Stands where the water of a match is.</summary>
    public sealed class MatchState
        : BaseWindowState<MatchState, ShoreController, ShoreView, ShoreModel, BaseContext>,
            IContestMainscreen;

    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-gear-").FullName;
    readonly LocalServer server;

    /// <param name="change">Another design for this test.</param>
    public PlayedGame(
        int width = 1920,
        int height = 1080,
        string? language = null,
        Action<GameModelProto>? change = null
    )
    {
        var design = ShippedContent.Read();
        MakeRich(design);
        change?.Invoke(design);
        LiveContent.Init(design);
        AssetFiles.AddRoot(Path.Combine(AppContext.BaseDirectory, "resources"));
        Engine = new(width, height)
        {
            Awaits = () => Game.Instance?.ConnectionManager is { AwaitsReply: true },
            IsComing = static () => BaseWindow.ActiveWindow is CanvasWindow { IsComing: true },
        };
        server = LocalServer.Start(
            folder,
            new GameContent(design),
            ServerClock,
            dice: new SeededDice(7),
            log: ServerLog.Add,
            obeysDevelopers: Config.DebugControlsEnabled
        );
        ConfigManager.StartLocalServer = () => server.Port;
        GameScenes.Start();
        Assert.True(Engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        Game = Game.Instance;
        Game.ConfigManager.ChooseConfig(Game.ConfigManager.LoadConfig()!, null);
        Game.OnConfigConfirmed();
        Game.OnContentModelAvailable();
        if (language is not null)
            Until(() => LocalizationsService.Setup(language).IsCompleted);
        Game.LogInNewPlayer(condition => Until(condition));
        Shore = Game.GameStateMachine.ChangeState<ShoreState, ShoreModel>(new());
        Until(() => Shore.IsActive);
    }

    public Headless Engine { get; }
    public Game Game { get; }
    public ShoreState Shore { get; }
    public WorldClock ServerClock { get; } = new(new PlayedTime());
    public List<string> ServerLog { get; } = [];
    public PlayerModel Player => Game.PlayerManager.Player;
    public int Coins => Player.Resources.SoftCurrency.Amount;

    public LureModel Lure(string id) => Player.Backpack.GetLure(id);

    /// <summary>The view of the window on top.</summary>
    public T View<T>()
        where T : Component => ((BaseWindow)Game.LegacyWindowManager.TopWindow!).Get<T>()!;

    public void Until(Func<bool> condition, float seconds = 60)
    {
        const int FramesBetweenRests = 8,
            FramesPerSecond = 60;
        var end = DateTime.UtcNow.AddSeconds(seconds);
        // On a full machine a minute can go by in which hardly anything is played.
        for (int frame = 1; !condition() && (DateTime.UtcNow < end || frame < seconds * FramesPerSecond); frame++)
        {
            Engine.Run(1);
            // Messages travel in real time.
            if (frame % FramesBetweenRests == 0)
                Thread.Sleep(1);
        }
        Assert.True(condition());
    }

    /// <summary>As if the server had said it.</summary>
    public void Hear(ProtoMessage message) =>
        ((ConnectionManager)Game.ConnectionManager).OnResponse(
            new NetworkRequestProcessor(),
            ConnectionManager.ASYNCHRONOUS_MESSAGE_SERIAL_NUMBER,
            message
        );

    /// <summary>From now on the server does nothing that is asked so.</summary>
    /// <returns>How often it was asked.</returns>
    public Func<int> Refuse<T>()
    {
        int asked = 0;
        server.Trouble = request =>
        {
            if (request is not T)
                return;
            Interlocked.Increment(ref asked);
            throw new RefusedException("not now");
        };
        return () => asked;
    }

    /// <summary>Past every window.</summary>
    public T Ask<T>(ProtoMessage request)
        where T : ProtoMessage
    {
        var reply = Game.ConnectionManager.SendDataAndRegister<T>(request);
        Until(() => reply.IsCompleted);
        return reply.Result;
    }

    /// <summary>Nobody waits for the server any more, and nothing changes on the stack of windows.</summary>
    public void UntilCalm()
    {
        Until(() => !Game.LegacyWindowManager.IsBlocking && !Game.GameStateMachine.IsChanging && !Engine.IsComing!());
        // What has just come finds its place.
        Engine.Run(1);
    }

    /// <summary>The player has been told that something did not work, and goes on.</summary>
    public void UntilRefused()
    {
        Until(() => SceneTree.Top.Below<ToastElement>() is not null);
        UntilCalm();
    }

    /// <summary>Wallet, lures and rods as the windows show them.</summary>
    public IEnumerable<string> TellPlayer() =>
        [
            $"{Coins} coins",
            $"{Player.Resources.HardCurrency.Amount} pearls",
            .. Player
                .Backpack.Lures.Where(lure => lure.Amount > 0)
                .Select(lure => $"{lure.Id} {lure.Amount} {lure.Level}")
                .Order(),
            .. Player.Backpack.Rods.Select(rod => $"rod {rod.InstanceId} {rod.Level}").Order(),
        ];

    /// <summary>The same as the server has written it down.</summary>
    public IEnumerable<string> TellServerRecord()
    {
        var record = Ask<MyProfileReply>(new MyProfileRequest()).playerInfo!;
        long Amount(string resource) => (long)record.resources.Single(each => each.type!.id == resource).value;
        return
        [
            $"{Amount(ResourceTypes.SOFT_CURRENCY)} coins",
            $"{Amount(ResourceTypes.HARD_CURRENCY)} pearls",
            .. record
                .backpack!.lures.Where(lure => lure.amount > 0)
                .Select(lure => $"{lure.id} {lure.amount} {lure.level}")
                .Order(),
            .. record
                .backpack.rods.Select(rod => $"rod {rod.rodInstanceInfo!.instanceId} {rod.rodInstanceInfo.level}")
                .Order(),
        ];
    }

    public void Dispose()
    {
        Engine.Dispose();
        server.Dispose();
        LiveContent.Reset();
        Directory.Delete(folder, recursive: true);
    }

    static void MakeRich(GameModelProto design)
    {
        foreach (var start in design.startingPlayerTable)
        {
            start.lures.Clear();
            foreach (var lure in design.lureTable.Where(lure => lure.fisheryId is "lake" or "reef"))
                start.lures.Add(new() { id = lure.id, amount = lure.id == "lake.lure" ? 4 : 12 });
            start.wallet.Clear();
            start.wallet.Add(new() { resource = ResourceTypes.SOFT_CURRENCY, amount = 50_000 });
            start.wallet.Add(new() { resource = ResourceTypes.HARD_CURRENCY, amount = 500 });
        }
        design.fisheryTable.Find(fishery => fishery.id == "reef")!.minimalLevel = new() { level = 1 };
        foreach (var gear in design.extendedGearTable)
            gear.minLevelToUnlockRods = 1;
        foreach (var rod in design.rodTable.Where(rod => rod.fishery == "lake").ToList())
            for (var copy = 0; copy < 3; copy++)
            {
                var twin = ProtoMessage.Parse<RodProto>(rod.ToBytes());
                twin.id = $"{rod.id}.{copy}";
                twin.isDefault = true;
                design.rodTable.Add(twin);
            }
    }
}
