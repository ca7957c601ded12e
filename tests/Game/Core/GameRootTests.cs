using System.Runtime.CompilerServices;
using Tarnhook.Content;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Core;

public sealed class GameRootTests : IDisposable
{
    readonly Headless engine = new();

    public void Dispose()
    {
        engine.Dispose();
        LiveContent.Reset();
    }

    Game Started()
    {
        Assert.True(engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        return Game.Instance;
    }

    [Fact]
    public void Managers_are_made_in_order_and_found_by_the_resolver()
    {
        GameScenes.Start();
        var game = Started();
        var managers = game.Managers.ToList();
        IManager[] expected =
        [
            game.GameStateMachine,
            game.AssetManager,
            game.LegacyWindowManager,
            game.CrashManager,
            game.TimerManager,
        ];
        Assert.Equal(expected, managers.Where(expected.Contains));
        Assert.Contains(game.TimerManager, game.Managers);
        Assert.Same(game.TimerManager, Timer.GetTimerManager());
        var context = new BaseContext();
        context.Resolve(game.Resolver);
        Assert.Same(game.GameStateMachine, context.StateMachine);
    }

    [Fact]
    public void A_hundred_restarts_leave_nothing_behind()
    {
        GameScenes.Start();
        // What is read once for all is no leak.
        foreach (var file in SoundLibrary.ReadAhead)
            SoundLibrary.Get(file);
        var roots = new List<WeakReference>();
        RestartOften(roots, 10);
        var before = MemoryInUse();
        RestartOften(roots, 90);
        var grown = MemoryInUse() - before;
        Assert.InRange(roots.Count(r => r.IsAlive), 0, 2);
        Assert.True(grown < 200_000, $"90 restarts have left {grown} bytes");
        Assert.Equal(1, SceneTree.Top.Children.Count(c => c.Name == GameScenes.Game));
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    void RestartOften(List<WeakReference> roots, int times)
    {
        for (var i = 0; i < times; i++)
        {
            var game = Started();
            roots.Add(new(game));
            TimerTask.CreateAndSchedule(() => { }, 1000, "test", game);
            var window = game.GameStateMachine.ChangeState<GameWindowTests.NoteState, GameWindowTests.NoteModel>(new());
            game.GameStateMachine.AddState<GameWindowTests.NoteState>();
            Assert.True(engine.Until(() => window.WaitForOpen().IsCompleted));
            game.Restart("test");
            game.Restart("test again");
            Assert.True(engine.Until(() => game.IsDestroyed, 5));
        }
    }

    long MemoryInUse()
    {
        Started();
        engine.Run(5);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        return GC.GetTotalMemory(true);
    }

    sealed class BrokenPart : Component
    {
        public int Frames;

        protected override void EachFrame()
        {
            if (Frames-- > 0)
                throw new InvalidOperationException($"planned {Frames}");
        }
    }

    [Fact]
    public void A_failure_in_every_frame_ends_in_a_popup_that_starts_the_game_anew()
    {
        List<string> log = [];
        void Hear(LogKind kind, string line, string from) => log.Add(line);
        EngineLog.Line += Hear;
        GameScenes.Start();
        var game = Started();
        var broken = game.Node.Child().Add(new BrokenPart { Frames = 3 });
        engine.Run(20);
        Assert.False(game.CrashManager.IsCrashPopupActive);
        broken.Frames = 60;
        engine.Run(60);
        EngineLog.Line -= Hear;
        Assert.True(game.CrashManager.IsCrashPopupActive);
        var popup = SceneTree.Top.Below<CrashPopupView>()!;
        Assert.Contains("[Report] crash: " + popup.Issue.Text, log);
        engine.Tap(popup.Restart);
        Assert.True(engine.Until(() => game.IsDestroyed, 5));
        Assert.NotSame(game, Started());
        Assert.Null(SceneTree.Top.Below<CrashPopupView>());
        engine.Faults.Clear();
    }

    [Fact]
    public void An_error_of_the_server_is_a_crash_only_when_there_is_a_report_of_it()
    {
        GameScenes.Start();
        var crashes = Started().CrashManager;
        crashes.HandleServerCrash(new() { type = "Request", message = "failed" });
        Assert.False(crashes.IsCrashPopupActive);
        foreach (var report in (string[])["report 12", "report 13"])
            crashes.HandleServerCrash(
                new()
                {
                    type = "Session",
                    message = "lost",
                    sentryId = report,
                }
            );
        engine.Run();
        Assert.Equal("report 13", SceneTree.Top.Below<CrashPopupView>()?.Issue.Text);
    }

    [Fact]
    public void After_a_sleep_longer_than_the_design_allows_the_game_starts_anew()
    {
        GameScenes.Start();
        var game = Started();
        game.TimerManager.OnResumed(1_000_000);
        var design = ShippedContent.Read();
        design.settings!.appInactivityTimeoutSeconds = 600;
        LiveContent.Init(design);
        game.TimerManager.OnResumed(599);
        engine.Run(60);
        Assert.False(game.IsDestroyed);
        game.TimerManager.OnResumed(600);
        Assert.True(engine.Until(() => game.IsDestroyed, 5));
        Assert.NotSame(game, Started());
    }

    [Fact]
    public void Makers_see_which_timers_run_and_who_has_started_them()
    {
        var config = Config.File;
        Config.File = Config.Parse("debugControlsEnabled = true");
        GameScenes.Start();
        var timers = Started().TimerManager;
        var bell = TimerTask.Create(Ring, "bell", this);
        bell.Schedule(30, isRepeating: true);
        Assert.True(TimerManagerTracker.CheckAndResetDirty());
        Assert.False(TimerManagerTracker.CheckAndResetDirty());
        Assert.Matches(
            $@"(?m)^bell\(id:{bell.TaskId}\)\) TimerTask every 30 s, since \S+: "
                + $"GameRootTests.{nameof(Makers_see_which_timers_run_and_who_has_started_them)} → GameRootTests.{nameof(Ring)}$",
            timers.ShowTimers()
        );
        bell.Cancel();
        engine.Run();
        Assert.DoesNotContain("bell", timers.ShowTimers());
        Config.File = config;
    }

    static void Ring() { }

    [Fact]
    public void Timers_fire_once_again_and_not_for_the_dead()
    {
        GameScenes.Start();
        var game = Started();
        var heard = new List<string>();
        var again = TimerTask.Create(() => heard.Add("again"), "again", this);
        again.Schedule(0.1f, true, true);
        var owner = SceneTree.Top.Child();
        TimerTask.CreateAndSchedule(() => heard.Add("dead"), 0.1f, "dead", owner);
        owner.DestroyNow();
        TimerTask.CreateAndSchedule(() => throw new InvalidOperationException("planned"), 0.1f, "failing", this);
        TimerTask? self = null;
        self = TimerTask.Create(
            () =>
            {
                heard.Add("self");
                if (heard.Count(h => h == "self") < 2)
                    self!.Schedule(0.1f);
            },
            "self",
            this
        );
        self.Schedule(0.15f);
        var past = TimerTask.CreateAndSchedule(() => heard.Add("past"), 0, "past", this);
        TimerTask.CreateAndSchedule(() => heard.Add("now"), 0, "now", this, TimerTaskType.PastAndFuture);
        engine.Run(21);
        Assert.False(past.IsRunning);
        Assert.True(self.IsFinished);
        Assert.Equal(["now", "again", "self", "again", "self", "again"], heard);
        again.Cancel();
        engine.Run(20);
        Assert.Equal(6, heard.Count);
        Assert.Single(engine.Faults);
        engine.Faults.Clear();
    }

    [Fact]
    public void A_timer_that_another_one_calls_off_at_the_same_moment_stays_silent()
    {
        GameScenes.Start();
        Started();
        var heard = new List<string>();
        TimerTask? second = null;
        TimerTask.CreateAndSchedule(
            () =>
            {
                heard.Add("first");
                second!.Schedule(0.5f);
            },
            0.1f,
            "first",
            this
        );
        second = TimerTask.CreateAndSchedule(() => heard.Add("second"), 0.1f, "second", this);
        engine.Run(15);
        Assert.Equal(["first"], heard);
        engine.Run(30);
        Assert.Equal(["first", "second"], heard);
    }
}
