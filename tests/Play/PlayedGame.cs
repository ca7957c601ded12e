using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using Tarnhook.Analytics;
using Tarnhook.App;
using Tarnhook.Engine;
using Tarnhook.Features.Calendar;
using Tarnhook.Features.Events;
using Tarnhook.Features.Homecoming;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Village;
using Tarnhook.Features.Vip;
using Tarnhook.Framework.Mvc;
using Tarnhook.Framework.Root;
using Tarnhook.Gear.Packs;
using Tarnhook.Loading;
using Tarnhook.Net;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Server;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Shop;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>The whole game on its own server, in a folder of its own, without a display.</summary>
public sealed class PlayedGame : IDisposable
{
    static readonly GameContent content = GameContent.Load(
        Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes")
    );

    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-play-").FullName;
    readonly Trial? trial;
    readonly IReceipts? receipts;
    int port;
    TimeSpan away;
    ulong starts;
    SynchronizationContext? frames;

    /// <summary>Since the log has told of something. It tells of every window, message and fight.</summary>
    int silentFrames;

    // Tests that share one game get it from here.
    public PlayedGame()
        : this(null) { }

    /// <param name="trial">For a player who has come some way already.</param>
    /// <param name="receipts">Of a store for money.</param>
    /// <param name="design">With later packs; else what came with the game.</param>
    internal PlayedGame(Trial? trial, IReceipts? receipts = null, GameContent? design = null)
    {
        (this.trial, this.receipts, Design) = (trial, receipts, design ?? content);
        Begin();
    }

    /// <summary>What the next server plays with.</summary>
    public GameContent Design { get; set; }

    /// <summary>What the server would not do, and why.</summary>
    public ConcurrentQueue<string> Refusals { get; } = [];

    /// <summary>From now on the server does nothing that is asked so.</summary>
    public void Refuse<T>() => Server.Trouble = request => RefusedException.Unless(request is not T, "not now");

    /// <summary>The same for the next time alone.</summary>
    public void RefuseOnce<T>()
    {
        bool wasRefused = false;
        Server.Trouble = request =>
        {
            if (request is not T || wasRefused)
                return;
            wasRefused = true;
            throw new RefusedException("not now");
        };
    }

    public Headless Engine { get; private set; }
    public LocalServer Server { get; private set; }
    public Game Game => Game.Instance;
    public IState? Window => Game.Instance?.GameStateMachine.CurrentState;

    public void Dispose()
    {
        End();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>The program ends, and starts again with what it has left on the disk.</summary>
    /// <param name="later">How long the player stays away.</param>
    public void Restart(TimeSpan later = default)
    {
        End();
        away += later;
        Begin();
    }

    public void StopServer() => Server.Dispose();

    /// <summary>The server goes, and another one takes over its players.</summary>
    public void ReplaceServer()
    {
        Server.Dispose();
        Server = StartServer();
    }

    [MemberNotNull(nameof(Engine), nameof(Server))]
    void Begin()
    {
        Files.Use(folder);
        EngineLog.Line += OnLogged;
        Engine = new()
        {
            // A fish whose picture is still read by then bites unseen, and is gone before anybody strikes.
            Awaits = static () => ShownGame.IsAwaited,
            IsComing = static () => BaseWindow.ActiveWindow is CanvasWindow { IsComing: true },
        };
        frames = SynchronizationContext.Current;
        Server = StartServer();
        ConfigManager.StartLocalServer = () => port;
        EventIntroductions.On = false;
        // On a full machine the server needs longer, and nobody minds.
        HomecomingManager.Patience = TimeSpan.FromMinutes(1);
        GameScenes.Play();
    }

    void End()
    {
        Engine.Dispose();
        Server.Dispose();
        EngineLog.Line -= OnLogged;
        TkProfiler.OnRestart();
        Diary.Close();
        // What the player chose last may still be on its way to the disk.
        Prefs.Flush();
    }

    void OnLogged(LogKind kind, string line, string from) => silentFrames = 0;

    LocalServer StartServer()
    {
        var time = new WorldClock(new PlayedTime());
        time.Pass(away);
        var server = LocalServer.Start(
            Path.Combine(folder, "server"),
            Design,
            time,
            // The same fish bite each time a test is run, and others after each new start.
            new SeededDice(++starts),
            log: line =>
            {
                if (line.Contains(" refused: "))
                    Refusals.Enqueue(line);
            },
            obeysDevelopers: trial is not null,
            trial: trial,
            receipts: receipts
        );
        port = server.Port;
        return server;
    }

    /// <summary>Takes the rewards that are offered on the way, and leaves the gift of the day for later.</summary>
    /// <returns>How many windows with rewards there were.</returns>
    public int ReachMainScreen()
    {
        const int BetweenPresses = 40;
        HashSet<IState> rewards = [];
        int frame = 0;
        Until(() =>
        {
            if (
                Window is BoosterCardsState or BoosterSummaryState
                && ++frame % BetweenPresses == 0
                && !Game.WindowManager.IsBlocking
            )
                Engine.Tap(KeyCode.Space);
            if (Window is SingleRewardWindowState { IsActive: true } && !Game.WindowManager.IsBlocking)
            {
                rewards.Add(Window);
                Engine.Tap(Find<MainSingleRewardsView>().claimButton);
            }
            if (Window is RetentionCalendarState { IsActive: true } && !Game.WindowManager.IsBlocking)
                Engine.Tap(Find<RetentionCalendarMainView>().closeButton!);
            if (Window is RewardsWindowState { IsActive: true } && !Game.WindowManager.IsBlocking)
                Engine.Tap(Find<RewardsInfoView>().claimButton);
            if (Window is BoosterCardsState or BoosterSummaryState && Game.WindowManager is { IsBlocking: false })
                Engine.Tap(KeyCode.Space);
            // Whoever has come far is welcomed as a guest of honour, and led to the page of that.
            if (Window is VipTierAchievedWindowState or ProfileWindowState && !Game.WindowManager.IsBlocking)
                Game.GameStateMachine.BackToMainscreen();
            return IsOpen<MainScreenWindowState>() && SceneTree.Top.Below<LoadingScreenView>() is null;
        });
        return rewards.Count;
    }

    /// <summary>
    /// Of the processor's time, since a busy machine may give little of it. Pictures take theirs, so whoever films a whole
    /// match gives it more.
    /// </summary>
    public int MostMinutes { get; set; } = 3;

    /// <summary>What a popup asks or tells.</summary>
    string Said =>
        Window is SimplePopupState ? ": " + SceneTree.Top.Below<SimpleMainPopupView>()?.Model.Description : "";

    /// <summary>
    /// Server and disk work in real time, so they get some of it now and then; some minutes at most, or ten of the game in
    /// which nothing happens.
    /// </summary>
    public void Until(Func<bool> test)
    {
        const int FramesBetweenRests = 8,
            LongestSilence = 10 * 60 * 60;
        var end = Environment.CpuUsage.TotalTime + TimeSpan.FromMinutes(MostMinutes);
        silentFrames = 0;
        // Test runners have a context of their own: what a test calls next would go on beside the frames, not in them.
        SynchronizationContext.SetSynchronizationContext(frames);
        for (int frame = 1; !test(); frame++)
        {
            // Long frames are seconds for the game and nothing for a server.
            if (frame % FramesBetweenRests == 0 || Clock.RealDelta > .05f)
                Thread.Sleep(1);
            if (Environment.CpuUsage.TotalTime > end || ++silentFrames > LongestSilence)
            {
                Shoot("still");
                Assert.Fail($"The game stands still at {Window?.Name}{Said}: see out/film/still.png");
            }
            Engine.Run();
            Assert.True(Engine.Faults.Count == 0, Engine.Faults.FirstOrDefault());
        }
    }

    /// <summary>So much time goes by for the game and its server alike, and whatever is open stays open.</summary>
    public void Pass(TimeSpan time)
    {
        const float Step = 5 * 60;
        float frame = Engine.FrameTime;
        for (float left = (float)time.TotalSeconds; left > 0; left -= Step)
        {
            Engine.FrameTime = Math.Min(Step, left);
            Engine.Run();
            // Minutes for the game, and nothing for a server.
            Thread.Sleep(1);
        }
        Engine.FrameTime = frame;
        Engine.Run(120);
    }

    /// <summary>A window of this state is on top and answers.</summary>
    public void UntilOpen<T>()
        where T : IState => Until(IsOpen<T>);

    bool IsOpen<T>()
        where T : IState =>
        Window is T { IsActive: true }
        && !Game.GameStateMachine.IsChanging
        && !Game.WindowManager.IsBlocking
        && !Engine.IsComing!();

    /// <summary>
    /// Presses it as somebody does who sees that nothing has happened yet: on a busy machine a window may not hear the
    /// first press.
    /// </summary>
    /// <param name="find">None while it isn't there.</param>
    public void Press(Func<Component?> find, Func<bool> hasWorked)
    {
        const int BetweenPresses = 60;
        int frame = 0;
        Until(() =>
        {
            if (hasWorked())
                return true;
            if (
                !Game.WindowManager.IsBlocking
                && frame++ % BetweenPresses == 0
                && find() is { Node.ActiveInTree: true } it
            )
                Engine.Tap(it);
            return false;
        });
    }

    /// <summary>Past the words that greet him there the first time.</summary>
    public VillageManager EnterVillage()
    {
        var village = Game.VillageManager;
        village.NotifyEntranceWindowShown();
        MainThread.Forget(village.Open());
        UntilOpen<VillageHubState>();
        return village;
    }

    /// <summary>Where he is asked whether he gives something up: no key says yes.</summary>
    public void AcceptLoss()
    {
        UntilOpen<SimplePopupState>();
        Engine.Run(30);
        List<TkButton> answers = [];
        Find<SimpleMainPopupView>().FooterView.All(answers);
        Engine.Tap(answers.Find(answer => !answer.IsMain)!);
    }

    /// <summary>Opens the door of the main screen that leads there, and presses its plank.</summary>
    /// <param name="key">Of the name on the plank.</param>
    public void Choose(string key)
    {
        Until(() => Game.MainScreenWindowManager.GetPlanks().Any(plank => plank.Key == key));
        var planks = Game.MainScreenWindowManager.GetPlanks();
        var behind = planks.First(plank => plank.Key == key).Door;
        var doors = Find<DoorsView>();
        var door = doors.doors[(int)behind];
        Until(() => door.Node.ActiveInTree);
        Engine.Tap(door.button);
        // What is alone there opens at once, unless it is a match.
        if (planks.Where(plank => plank.Door == behind).ToList() is [{ BeginsMatch: false }])
            return;
        Engine.Run(60);
        PlankView? Hanging(string name) =>
            doors.signpost.planks.FirstOrDefault(plank => plank.Node.ActiveInTree && plank.Shown?.Key == name);
        while (Hanging(key) is null)
        {
            Engine.Tap(Hanging("mainScreen.more")!.button);
            Engine.Run(60);
        }
        Engine.Tap(Hanging(key)!.button);
    }

    /// <summary>Keeps what the player sees as a picture below "out/film".</summary>
    public void Shoot(string name)
    {
        var root = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(root, "Tarnhook.slnx")))
            root = Path.GetDirectoryName(root)!;
        Engine.Png(Path.Combine(root, "out", "film", $"{name}.png"));
    }

    /// <summary>The first part of this kind that is seen.</summary>
    public T Find<T>()
        where T : Component
    {
        var found = SceneTree.Top.Below<T>();
        Assert.NotNull(found);
        return found;
    }
}
