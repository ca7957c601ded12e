namespace Tarnhook.Framework.Tests.Windows;

public sealed class StateMachineTests : IDisposable
{
    readonly Headless engine = new();

    public void Dispose() => engine.Dispose();

    static PlanState Open(
        TestGame game,
        string name,
        ChangeStateFlag flag = ChangeStateFlag.Add,
        Action<Plan>? prepare = null
    )
    {
        var plan = new Plan { Name = name };
        prepare?.Invoke(plan);
        return game.States.ChangeState<PlanState, Plan>(plan, flag);
    }

    string Settled(TestGame game)
    {
        Assert.True(
            engine.Until(
                () => !game.States.IsChanging && BaseWindow.ActiveWindow is not CanvasWindow { IsComing: true },
                30
            )
        );
        engine.Run(2);
        return string.Join(" ", game.States.States.Select(s => s.Name));
    }

    [Fact]
    public void A_window_opens_is_covered_comes_back_and_closes_in_order()
    {
        var game = TestGame.Start(TestWindows.Container());
        engine.Run();
        var first = Open(game, "a");
        Assert.False(first.IsActive);
        Assert.Equal("a", Settled(game));
        var second = Open(game, "b");
        Assert.Equal("a b", Settled(game));
        game.States.RemoveLastState();
        game.States.RemoveLastState();
        Assert.Equal("a", Settled(game));
        Assert.Equal("view first resume pause resume", string.Join(" ", first.Plan.Calls));
        Assert.Equal("view first resume pause stop release", string.Join(" ", second.Plan.Calls));
        Assert.True(second.WaitForClose().IsCompletedSuccessfully);
        Assert.True(second.WaitForOpen().IsCompletedSuccessfully);
        Assert.Single(game.Windows.OpenWindows(WindowLayer.WINDOW));
        Assert.Same(game.Windows.TopWindow, BaseWindow.ActiveWindow);
    }

    [Fact]
    public void A_window_closes_itself_once_and_not_what_lies_above()
    {
        var game = TestGame.Start(TestWindows.Container());
        engine.Run();
        Open(game, "a");
        var done = Open(game, "b");
        Open(game, "c");
        Settled(game);
        for (var i = 0; i < 3; i++)
            game.States.Close(done);
        Assert.Equal("a b c", Settled(game));
        game.States.RemoveLastState();
        Assert.Equal("a", Settled(game));
        game.States.Close(done);
        Open(game, "d");
        Assert.Equal("a d", Settled(game));
    }

    [Fact]
    public void The_result_of_a_popup_reaches_who_opened_it()
    {
        var game = TestGame.Start(TestWindows.Container());
        engine.Run();
        Open(game, "a");
        var popup = Open(game, "b", prepare: p => p.Hooks["resume"] = () => { });
        var result = popup.WaitForResult<int>();
        engine.Await(popup.WaitForOpen());
        popup.WaitForOpen().Result.Result = 7;
        popup.WaitForOpen().Result.Plan.Hooks["pause"] = () => throw new InvalidOperationException("planned");
        Settled(game);
        game.States.RemoveLastState();
        Settled(game);
        Assert.Equal(7, result.Result);
        engine.Faults.Clear();
    }

    sealed class Cross : Component, IPointerClick
    {
        public required Action Clicked { get; init; }

        public void PointerClick(PointerEvent e) => Clicked();
    }

    [Fact]
    public void A_double_click_closes_one_window()
    {
        var game = TestGame.Start(TestWindows.Container(), new StateAnimationProcessor());
        engine.Run();
        Open(game, "a");
        Open(game, "b");
        var top = Open(game, "c");
        Settled(game);
        var view = ((BaseWindow)game.Windows.TopWindow!).Get<PlanView>()!;
        // The model is still there for whoever hears of the click after the window was told to close.
        view.CloseButtonClicked.Add(OrderedDelegatePriority.After, () => Assert.False(top.IsDestroyed));
        var cross = view.Node.Child(At.Centre(80, 80));
        cross.Add(new HitBox());
        cross.Add(new Cross { Clicked = view.CloseButtonClicked.Invoke });
        engine.Run();
        engine.Tap(cross);
        engine.Tap(cross);
        Assert.Equal("a b", Settled(game));
    }

    [Fact]
    public void A_press_that_was_meant_for_the_window_below_hits_nothing_in_the_one_that_comes()
    {
        var game = TestGame.Start(TestWindows.Container(), new StateAnimationProcessor());
        engine.Run();
        var presses = 0;
        var state = Open(
            game,
            "a",
            prepare: plan =>
                plan.Hooks["resume"] = () =>
                {
                    var buy = BaseWindow.ActiveWindow!.GetGameObject().Child(At.Centre(80, 80));
                    buy.Add(new HitBox());
                    buy.Add(new Cross { Clicked = () => presses++ });
                }
        );
        Assert.True(engine.Until(() => state.IsActive, 5));
        engine.Tap(new System.Numerics.Vector2(960, 540));
        Assert.Equal(0, presses);
        Settled(game);
        engine.Tap(new System.Numerics.Vector2(960, 540));
        Assert.Equal(1, presses);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_is_closed_to_the_pointer_while_it_comes_stays_closed(bool isCovered)
    {
        var game = TestGame.Start(TestWindows.Container(), new StateAnimationProcessor());
        engine.Run();
        var first = Open(game, "a");
        Assert.True(engine.Until(() => first.IsActive, 5));
        var window = (CanvasWindow)game.Windows.TopWindow!;
        if (isCovered)
            Open(game, "b");
        else
            window.LockInput();
        Settled(game);
        engine.Run(20);
        Assert.True(window.Node.Find("Input blocker")!.Active);
    }

    [Fact]
    public void A_window_whose_layout_cannot_be_read_does_not_come()
    {
        var windows = TestWindows.Container();
        windows.Collect(typeof(Unreadable).Assembly);
        var game = TestGame.Start(windows);
        engine.Run();
        var first = Open(game, "a");
        Settled(game);
        game.States.ChangeState<Unreadable, Plan>(new() { Name = "b" });
        Assert.Equal("a", Settled(game));
        Assert.True(first.IsActive);
        engine.Faults.Clear();
    }

    sealed class Unreadable : BaseWindowState<Unreadable, PlanController, PlanView, Plan, BaseContext>
    {
        [Window(typeof(Unreadable))]
        public static readonly Template<PlanView> Layout = Read();

        static Template<PlanView> Read() => throw new InvalidOperationException("planned: no layout");
    }

    [Fact]
    public void A_window_that_fails_to_load_leaves_the_one_below_running()
    {
        var game = TestGame.Start(TestWindows.Container());
        engine.Run();
        var first = Open(game, "a");
        var added = Open(game, "b", prepare: p => p.FailsToLoad = true);
        Assert.Equal("a", Settled(game));
        Assert.True(first.IsActive);
        Assert.True(added.WaitForClose().IsCompletedSuccessfully);
        Assert.True(added.WaitForOpen().IsCanceled);
        Open(
            game,
            "refused",
            prepare: p =>
            {
                p.LoadsFor = .2f;
                p.IsRefused = true;
            }
        );
        Assert.Equal("a", Settled(game));
        Assert.True(first.IsActive);
        Open(game, "c");
        Open(game, "d", ChangeStateFlag.Replace, p => p.FailsToLoad = true);
        Assert.Equal("a", Settled(game));
        Assert.True(first.IsActive);
        Assert.Single(game.Windows.OpenWindows(WindowLayer.WINDOW));
        engine.Faults.Clear();
    }

    [Fact]
    public void Each_window_that_loads_is_covered_meanwhile()
    {
        var game = TestGame.Start(TestWindows.Container());
        engine.Run();
        foreach (var name in "ab")
        {
            Open(game, $"{name}", ChangeStateFlag.Replace, p => p.LoadsFor = .5f);
            engine.Run(15);
            Assert.Single(game.Windows.OpenWindows(WindowLayer.LOADING));
            Settled(game);
            Assert.Empty(game.Windows.OpenWindows(WindowLayer.LOADING));
        }
    }

    /// <summary>Some of its transitions fail, never end, end late or twice.</summary>
    sealed class Unreliable(Dice dice) : StateAnimationProcessor, IStateAnimationProcessor
    {
        void IStateAnimationProcessor.AnimateReturn(IAnimated? oldState, IAnimated? newState, Action onFinish) =>
            AnimateReturn(oldState, newState, Spoil(onFinish));

        void IStateAnimationProcessor.Animate(IAnimated? old, IAnimated? now, string? o, string? n, Action onFinish) =>
            Animate(old, now, o, n, Spoil(onFinish));

        Action Spoil(Action onFinish) =>
            dice.Range(0, 12) switch
            {
                0 => throw new InvalidOperationException("planned"),
                1 => () => { },
                2 => onFinish + onFinish,
                3 => () => MainThread.Forget(Late(onFinish)),
                _ => onFinish,
            };

        static async Task Late(Action onFinish)
        {
            await Frames.Seconds(0.5f);
            onFinish();
        }
    }

    static readonly string[] hooks = ["view", "first", "resume", "pause", "stop", "release"];

    /// <summary>Any changes, also from inside hooks and with hooks, loads and transitions that fail, leave the stack that the changes ask for.</summary>
    [Theory]
    [InlineData(1, WindowLifetime.ON_DEMAND)]
    [InlineData(2, WindowLifetime.CACHE)]
    [InlineData(3, WindowLifetime.CACHE)]
    [InlineData(4, WindowLifetime.ON_DEMAND)]
    [InlineData(509, WindowLifetime.CACHE)]
    public void Random_changes_leave_the_right_stack(int seed, WindowLifetime lifetime)
    {
        var dice = new Dice(seed);
        var game = TestGame.Start(TestWindows.Container(lifetime), new Unreliable(new(seed)));
        engine.Run();
        var expected = new List<string>();
        var opened = new List<PlanState>();
        var count = 0;
        game.States.LongestLoad = 0.5f;
        game.States.LongestTransition = 0.3f;

        // What the queue will do, in the order in which the changes are asked for.
        void Change(int depth)
        {
            var what = dice.Range(0, 10);
            if (what < 7)
            {
                var name = "w" + count++;
                var isBroken = dice.Range(0, 5) == 0;
                var loadsFor = dice.Range(0, 12) switch
                {
                    0 => float.PositiveInfinity,
                    1 => 0.2f,
                    _ => 0,
                };
                var fails = isBroken || float.IsInfinity(loadsFor);
                var flag = what < 5 ? ChangeStateFlag.Add : ChangeStateFlag.Replace;
                pending.Enqueue(() =>
                {
                    if (flag == ChangeStateFlag.Replace && expected.Count > 0)
                        expected.RemoveAt(expected.Count - 1);
                    if (!fails)
                        expected.Add(name);
                });
                opened.Add(
                    Open(
                        game,
                        name,
                        flag,
                        p =>
                        {
                            p.FailsToLoad = isBroken;
                            p.LoadsFor = loadsFor;
                            if (depth < 3 && dice.Range(0, 3) == 0)
                                p.Hooks[hooks[dice.Range(0, hooks.Length)]] = () => Change(depth + 1);
                            if (dice.Range(0, 3) == 0)
                                p.Hooks.TryAdd(
                                    hooks[dice.Range(0, hooks.Length)],
                                    () => throw new InvalidOperationException("planned")
                                );
                        }
                    )
                );
            }
            else if (what < 9)
            {
                pending.Enqueue(() =>
                {
                    if (expected.Count > 1)
                        expected.RemoveAt(expected.Count - 1);
                });
                game.States.RemoveLastState();
            }
            else
            {
                var keep = dice.Range(1, 4);
                pending.Enqueue(() =>
                {
                    if (expected.Count > keep)
                        expected.RemoveRange(keep, expected.Count - keep);
                });
                game.States.PopManyStates(_ => game.States.States.Count() <= keep);
            }
        }

        for (var i = 0; i < 150; i++)
        {
            for (var n = dice.Range(1, 4); n > 0; n--)
                Change(0);
            engine.Run(dice.Range(0, 4));
            if (dice.Range(0, 3) != 0)
                continue;
            var stack = Settled(game);
            while (pending.TryDequeue(out var step))
                step();
            Assert.Equal(string.Join(" ", expected), stack);
            if (expected.Count > 0)
            {
                Assert.True(game.States.CurrentState!.IsActive);
                Assert.Same(game.Windows.TopWindow, BaseWindow.ActiveWindow);
            }
            var open = game.Windows.OpenWindows(WindowLayer.WINDOW);
            Assert.Equal(expected.Count, open.Count);
            engine.Run();
            // What was kept in front for a change has gone back to its place.
            Assert.Equal(
                Enumerable.Range(1, open.Count).Select(place => place * 100),
                open.Select(window => ((ICanvasWindow)window).WindowCanvas.Order)
            );
            Assert.All(opened, s => Assert.NotEqual(game.States.States.Contains(s), s.WaitForClose().IsCompleted));
        }
        // The game may end at any moment of a change.
        for (var i = 0; i < 5; i++)
            Change(0);
        engine.Run(dice.Range(0, 8));
        game.Node.Destroy();
        engine.Run(60);
        Assert.All(opened, s => Assert.True(s.WaitForClose().IsCompleted && s.WaitForOpen().IsCompleted));
        Assert.Empty(SceneTree.Top.Children);
        Assert.Null(BaseWindow.ActiveWindow);
        Assert.DoesNotContain(engine.Faults, f => !f.Contains("planned"));
        engine.Faults.Clear();
    }

    readonly Queue<Action> pending = new();
}
