namespace Tarnhook.Engine.Tests;

public class TimeTests
{
    sealed class Probe(List<string> order) : Component
    {
        protected override void EachFrame() => order.Add("each frame");

        protected override void AfterFrames() => order.Add("after frames");
    }

    [Fact]
    public void Waits_come_back_at_their_points_of_the_frame()
    {
        using var host = new Headless();
        var order = new List<string>();
        foreach (var point in Enum.GetValues<FramePoint>().Reverse())
            MainThread.Forget(Wait(point));
        SceneTree.Top.Child().Add(new Probe(order));
        Sequence.Run(SceneTree.Top.Child(), Step.Wait(0.02f), Step.Call(() => order.Add("motion")));
        host.Run();
        order.Clear();
        host.Run();
        Assert.Equal(["Frame", "each frame", "motion", "BeforeLate", "after frames", "AfterLate", "End"], order);

        async Task Wait(FramePoint point)
        {
            for (int i = 0; i < 2; i++)
            {
                await Frames.Next(point);
                order.Add(point.ToString());
            }
        }
    }

    sealed class Laptop : TimeProvider
    {
        public TimeSpan Steady { get; set; }
        public DateTimeOffset Calendar { get; set; } = new(2030, 6, 1, 12, 0, 0, TimeSpan.Zero);

        public override long TimestampFrequency => TimeSpan.TicksPerSecond;

        public override long GetTimestamp() => Steady.Ticks;

        public override DateTimeOffset GetUtcNow() => Calendar;
    }

    /// <summary>On most systems its steady clock stands still meanwhile.</summary>
    [Theory]
    [InlineData(1, 1, 1)]
    [InlineData(1, 3600, 3600)]
    [InlineData(3600, 3600, 3600)]
    // The calendar was set right.
    [InlineData(1, 3, 1)]
    [InlineData(1, -3600, 1)]
    public void Time_goes_on_while_the_machine_sleeps(double steady, double calendar, double passed)
    {
        var laptop = new Laptop();
        var time = new WakingTime(laptop);
        double before = time.Seconds;
        laptop.Steady += TimeSpan.FromSeconds(steady);
        laptop.Calendar += TimeSpan.FromSeconds(calendar);
        Assert.Equal(passed, time.Seconds - before, .001);
        laptop.Steady += TimeSpan.FromSeconds(1);
        laptop.Calendar += TimeSpan.FromSeconds(1);
        Assert.Equal(passed + 1, time.Seconds - before, .001);
    }

    [Fact]
    public void No_frame_goes_by_while_an_answer_is_on_its_way()
    {
        using var host = new Headless();
        bool isAnswered = false;
        host.Awaits = () => !isAnswered;
        // Whoever answers needs the main thread for it.
        Task.Run(() => MainThread.Post(() => isAnswered = Clock.Frame == 0));
        host.Run();
        Assert.Equal((true, 1), (isAnswered, Clock.Frame));
    }

    [Fact]
    public void Waiting_for_the_next_frame_makes_no_garbage()
    {
        using var host = new Headless();
        int frames = 0;
        MainThread.Forget(Count());
        host.Run(10);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 50; i++)
            Frames.Run(FramePoint.Frame);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Equal(60, frames);

        async Task Count()
        {
            while (true)
            {
                await Frames.Next();
                frames++;
            }
        }
    }

    [Fact]
    public void Seconds_follow_the_time_scale_unless_they_are_real()
    {
        using var host = new Headless();
        Clock.Scale = 0.5f;
        Task game = Frames.Seconds(0.5f),
            real = Frames.Seconds(0.5f, real: true);
        host.Run(32);
        Assert.True(real.IsCompleted && !game.IsCompleted);
        host.Run(32);
        Assert.True(game.IsCompleted);

        // The machine sleeps for a minute: the game has lost a moment, the world a minute.
        (game, real) = (Frames.Seconds(5), Frames.Seconds(50, real: true));
        Clock.Advance(60);
        Frames.Run(FramePoint.Frame);
        Assert.True(real.IsCompleted && !game.IsCompleted);
    }

    [Theory]
    [InlineData("destroyed")]
    [InlineData("removed")]
    [InlineData("stopped")]
    public void A_routine_ends_with_its_component(string how)
    {
        using var host = new Headless();
        var node = SceneTree.Top.Child();
        var component = node.Add(new Probe([]));
        int frames = 0;
        CancellationToken token = default;
        var routine = component.Run(async ct =>
        {
            token = ct;
            while (true)
            {
                frames++;
                await Frames.Next();
            }
        });
        Assert.Equal(1, frames);
        host.Run(3);
        if (how == "destroyed")
            node.DestroyNow();
        else if (how == "removed")
            node.Remove(component);
        else
            routine.Stop();
        host.Run(3);
        Assert.Equal(4, frames);
        Assert.True(token.IsCancellationRequested && !routine.IsRunning);
    }

    [Fact]
    public void What_a_stopped_routine_awaits_from_others_comes_to_its_end()
    {
        using var host = new Headless();
        var component = SceneTree.Top.Child().Add(new Probe([]));
        bool bought = false,
            shown = false,
            tidied = false;
        component.Run(async _ =>
        {
            try
            {
                await Buy();
                await Frames.Next();
                shown = true;
            }
            finally
            {
                tidied = true;
            }
        });
        component.Node.DestroyNow();
        host.Run(5);
        Assert.Equal((true, false, true), (bought, shown, tidied));

        async Task Buy()
        {
            await Frames.Next();
            await Frames.Next();
            bought = true;
        }
    }

    [Fact]
    public void Work_done_elsewhere_comes_back_to_the_main_thread()
    {
        using var host = new Headless();
        host.Await(Work());

        static async Task Work()
        {
            int other = await Task.Run(static () => Environment.CurrentManagedThreadId);
            Assert.True(MainThread.IsCurrent);
            Assert.NotEqual(other, Environment.CurrentManagedThreadId);
        }
    }

    [Fact]
    public void What_a_frame_begins_stays_on_the_main_thread_whoever_drives_the_frames()
    {
        using var host = new Headless();
        var mine = new SynchronizationContext();
        SynchronizationContext.SetSynchronizationContext(mine);
        Task<bool>? work = null;
        MainThread.Post(() => work = Work());
        Assert.True(host.Until(() => work is { IsCompleted: true }));
        Assert.True(work!.Result);
        Assert.Same(mine, SynchronizationContext.Current);

        static async Task<bool> Work()
        {
            await Task.Run(static () => Thread.Sleep(5));
            return MainThread.IsCurrent;
        }
    }

    [Fact]
    public void A_failure_in_any_callback_is_logged_and_the_rest_goes_on()
    {
        using var host = new Headless();
        int fine = 0;
        void Fail() => throw new InvalidOperationException("on purpose");
        var node = SceneTree.Top.Child();

        MainThread.Post(Fail);
        MainThread.Post(() => fine++);
        MainThread.Now(Fail);
        MainThread.Forget(Awaiting());
        Sequence.Run(node, Step.Call(Fail), Step.Wait(0.01f), Step.Call(() => fine++));
        Sequence.Run(node, Step.Value(0, 1, 0.1f, _ => Fail()), Step.Call(() => fine++));
        node.Add(new Sequence(Step.Wait(0.01f))).Play(Fail);
        node.Add(new Probe([]))
            .Run(async _ =>
            {
                await Frames.Next();
                Fail();
            });
        node.Add(new Animator()).State("only", []).Entered += _ => Fail();
        host.Run(20);

        Assert.Equal(3, fine);
        Assert.Equal(8, host.Faults.Count);
        Assert.All(host.Faults, f => Assert.Contains("on purpose", f));
        host.Faults.Clear();

        async Task Awaiting()
        {
            await Frames.Next(FramePoint.End);
            Fail();
        }
    }
}
