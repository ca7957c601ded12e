using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Root;
using Tarnhook.Loading;
using Tarnhook.Net;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Server;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Shop;

namespace Tarnhook.App;

/// <summary>
/// The whole game without a display, on a server and in a folder of its own, with a player who has come some way: for
/// pictures of windows as players see them.
/// </summary>
sealed class ShownGame : IDisposable
{
    /// <summary>A fight is the longest way to a window.</summary>
    const int LongestWay = 120 * 60;

    /// <summary>A picture that has come may ask for others within so many frames.</summary>
    const int Asking = 10;

    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-shots-").FullName;
    readonly Headless engine;
    readonly LocalServer server;

    /// <param name="hasServerApart">
    /// The server has threads of its own, as for a player. Else it answers between two frames, however busy the machine is.
    /// </param>
    /// <param name="level">Of the player.</param>
    public ShownGame(int width, int height, bool hasServerApart = false, int level = 30)
    {
        Files.Use(folder);
        engine = new(width, height) { Awaits = static () => IsAwaited };
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        server = hasServerApart ? Task.Run(StartServer).GetAwaiter().GetResult() : StartServer();
        if (Config.HasTrialStore)
            PaymentManager.Configured = static () => new TrialStore();
        ConfigManager.StartLocalServer = () => server.Port;
        EventIntroductions.On = false;
        GameScenes.Play();
        Settle();

        LocalServer StartServer() =>
            LocalServer.Start(
                Path.Combine(folder, "server"),
                content,
                new PlayedTime(),
                new SeededDice(7),
                obeysDevelopers: true,
                trial: new Trial(level, null),
                receipts: Config.HasTrialStore ? new TrialReceipts() : null
            );
    }

    public static Game Game => Game.Instance;
    public Headless Engine => engine;
    public LocalServer Server => server;

    /// <summary>
    /// A server, the disk or another thread is at work for the game. In a window that goes on by itself no time may go by
    /// meanwhile: it would be over before its picture is taken.
    /// </summary>
    public static bool IsAwaited =>
        Game?.ConnectionManager is { AwaitsReply: true } || AssetFiles.IsReading || ThreadPool.PendingWorkItemCount > 0;

    static IState? Top => Game?.GameStateMachine.CurrentState;

    /// <summary>Something moves or loads; nothing can be pressed.</summary>
    static bool IsBusy => Game.GameStateMachine.IsChanging || Game.WindowManager.IsBlocking;

    /// <summary>Opens a window and waits until it stands still.</summary>
    /// <param name="afterFrame">Called until the window stands; true from the frame on in which it is the next to be made.</param>
    /// <exception cref="TimeoutException">It does not come.</exception>
    public void Open(ITemplate window, Action<bool>? afterFrame = null)
    {
        window.Open!();
        Until(() => Shows(window) && Top is { IsActive: true } && !IsBusy, () => afterFrame?.Invoke(Shows(window)));
        Run((int)(60 * window.PicturedAfter) - Asking);
        int calm = 0;
        Until(() => (calm = AssetFiles.IsReading || Game.ToastManager.IsShowing ? 0 : calm + 1) > Asking);
    }

    /// <summary>A part of a window is seen as soon as there is a window.</summary>
    static bool Shows(ITemplate shown) =>
        Top is IWindowState state
        && (
            IsWindow(shown)
                ? GameWindows.States.GetWindowEntry(state.GetType(), state.GetWindowIndex())?.Template == shown
                : state is not MainScreenWindowState
        );

    static bool IsWindow(ITemplate template) =>
        GameWindows.States.States.SelectMany(state => state.Windows.Values).Any(each => each.Template == template);

    /// <summary>Back to the main screen by keyboard alone, past everything that the game has to say.</summary>
    public void Settle()
    {
        KeyCode[] keys = [KeyCode.Escape, KeyCode.Return, KeyCode.Space, KeyCode.Tab];
        int calm = 0,
            pressed = 0;
        IState? before = null;
        Until(() =>
        {
            if (Top is MainScreenWindowState { IsActive: true } && SceneTree.Top.Below<LoadingScreenView>() is null)
                return ++calm > 40;
            calm = 0;
            if (Top is IWindowState { IsActive: true } window && !IsBusy)
            {
                // The other keys are for windows that one cannot leave like that: elsewhere they may lead further in.
                pressed = Top == before ? pressed + 1 : 0;
                before = Top;
                engine.Tap(keys[pressed % keys.Length]);
                Run(20);
                // The others may lead further in, so they are for windows that Escape does not leave.
                if (Top != window)
                    pressed = 0;
            }
            return false;
        });
    }

    public void Dispose()
    {
        engine.Dispose();
        server.Dispose();
        Prefs.Flush();
        Files.Abandon(folder);
    }

    void Run(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            engine.Run();
            Rest(i);
        }
    }

    void Until(Func<bool> test, Action? afterFrame = null)
    {
        for (int frame = 0; !test(); frame++)
        {
            if (frame > LongestWay)
                throw new TimeoutException($"the game stands still at {Top?.Name}");
            engine.Run();
            afterFrame?.Invoke();
            Rest(frame);
        }
    }

    /// <summary>Server and disk work in real time.</summary>
    static void Rest(int frame)
    {
        if (frame % 4 == 0)
            Thread.Sleep(1);
    }
}
