using Tarnhook.Ui.Tweens;
using Semaphore = Tarnhook.Ui.Tweens.Semaphore;

namespace Tarnhook.Tests.Ui;

public sealed class TweenTests : IDisposable
{
    readonly Headless engine = new();
    readonly TweenManager manager;
    readonly Box box;
    readonly List<string> told = [];

    public TweenTests()
    {
        manager = SceneTree.Top.Child("Tweens").Add(new TweenManager());
        box = SceneTree.Top.Child("Screen").Box(At.Centre(10, 10), Colour.White);
        engine.Run();
    }

    public void Dispose() => engine.Dispose();

    void Listen(TweenEvent e) => told.Add($"{e}");

    [Fact]
    public void Tweens_follow_one_another_and_report_it()
    {
        var id = manager.Add(
            box,
            Listen,
            () => told.Add("done"),
            new ActionTween(() => told.Add("first")),
            new WaitTween(.1f)
        );
        Assert.Equal(1, id);
        Assert.Empty(told);
        engine.Run(10);
        Assert.Equal(
            [
                "[ListStarted, Id=1]",
                "[TweenStarted, Id=1, Number=0, Tween=ActionTween]",
                "first",
                "[TweenFinished, Id=1, Number=0, Tween=ActionTween, Reason=Standard]",
                "[TweenStarted, Id=1, Number=1, Tween=WaitTween]",
                "[TweenFinished, Id=1, Number=1, Tween=WaitTween, Reason=Standard]",
                "[ListFinished, Id=1, Reason=Standard]",
                "done",
            ],
            told
        );
    }

    [Theory]
    [InlineData(false, "Canceled")]
    [InlineData(true, "OwnerDestroyed")]
    public void What_is_stopped_reports_once_what_was_left_of_it(bool byDestroying, string reason)
    {
        Tween[] tweens = [new ActionTween(null), new WaitTween(9), new WaitTween(9)];
        var id = manager.Add(box, Listen, () => told.Add("done"), tweens);
        engine.Run(3);
        told.Clear();
        if (byDestroying)
            box.Node.DestroyNow();
        else
            manager.Cancel(id);
        manager.Cancel(0);
        engine.Run(3);
        manager.Cancel(id);
        Assert.Equal(
            [
                $"[TweenFinished, Id=1, Number=1, Tween=WaitTween, Reason={reason}]",
                $"[TweenFinished, Id=1, Number=2, Tween=WaitTween, Reason={reason}]",
                $"[ListFinished, Id=1, Reason={reason}]",
            ],
            told
        );
        Assert.Equal(TweenFinishReason.Standard, tweens[0].Reason);
    }

    [Theory]
    [InlineData(TweenEventType.ListStarted, "")]
    [InlineData(TweenEventType.TweenStarted, "")]
    [InlineData(TweenEventType.TweenFinished, "first")]
    public void Who_listens_may_call_it_off(TweenEventType at, string done)
    {
        void Stop(TweenEvent e)
        {
            if (e.Type == at)
                manager.Cancel(e.Id);
        }
        manager.Add(
            box,
            Stop,
            () => told.Add("done"),
            new ActionTween(() => told.Add("first")),
            new ActionTween(() => told.Add("second"))
        );
        engine.Run(5);
        Assert.Equal(done, string.Join(' ', told));
    }

    [Fact]
    public void An_owner_is_cancelled_with_all_that_it_owns()
    {
        var panel = box.Node.Parent!;
        manager.AddWithOwner(panel, box, null, () => told.Add("owned"), new WaitTween(.1f));
        manager.Add(box, () => told.Add("its own"), new WaitTween(.1f));
        manager.Cancel(panel);
        engine.Run(20);
        Assert.Equal(["its own"], told);
    }

    [Fact]
    public void One_that_fails_stops_no_other()
    {
        manager.Add(box, new ActionTween(() => throw new InvalidOperationException("broken")));
        manager.Add(box, () => manager.Add(box, () => told.Add("inner"), new ActionTween(null)), new WaitTween(0));
        engine.Run(4);
        Assert.Equal(["inner"], told);
        Assert.Single(engine.Faults);
        engine.Faults.Clear();
    }

    [Fact]
    public void Values_start_where_they_are_and_end_on_their_target()
    {
        box.Tint = new(1, 0, 0, .5f);
        manager.Add(
            box,
            new AlphaTween(TweenColorMode.Content, null, 1, .5f, tweenDynamic: t => t * 1.5f),
            new PositionTween(TweenPositionMode.Local, new(0, 0, 0), new(5, 0, 0), 1).WithAvarageSpeed(10),
            // No way to go takes no time, and is no fault.
            new PositionTween(TweenPositionMode.Local, null, new(5, 0, 0), 1).WithAvarageSpeed(10),
            new ActionTween(() => told.Add("there"))
        );
        engine.Run(16);
        Assert.Equal(.875f, box.Tint.A, .03f);
        engine.Run(16);
        Assert.Equal(new Colour(1, 0, 0, 1), box.Tint);
        engine.Run(15);
        Assert.InRange(box.Node.Position.X, 2, 3);
        engine.Run(20);
        Assert.Equal(5, box.Node.Position.X);
        Assert.Equal(["there"], told);
    }

    [Fact]
    public void A_shaken_node_is_put_back_also_when_it_is_stopped()
    {
        var before = box.Node.Position;
        var id = manager.Add(box, new ShakeTween(TweenPositionMode.Local, new(10, 0, 0), 1));
        engine.Run(6);
        Assert.InRange(box.Node.Position.X, before.X, before.X + 10);
        manager.Cancel(id);
        Assert.Equal(before, box.Node.Position);
    }

    [Fact]
    public void Lists_that_run_together_tell_once_when_the_last_has_ended()
    {
        var cancel = TweenHelper.RunConcurrent(
            box,
            [
                [new WaitTween(.1f)],
                [new WaitTween(.1f), new WaitTween(.1f), new WaitTween(.1f)],
            ],
            onFinish: () => told.Add("all")
        );
        engine.Run(14);
        Assert.Empty(told);
        engine.Run(14);
        cancel();
        Assert.Equal(["all"], told);
    }

    [Fact]
    public void A_number_is_told_at_once_and_to_its_end()
    {
        var seen = new List<float>();
        TweenHelper.AnimateFloat(2, 4, .5f, seen.Add);
        Assert.Equal([2], seen);
        engine.Run(40);
        Assert.Equal(4, seen[^1]);
        Assert.Contains(seen, value => value is > 2.9f and < 3.1f);
    }

    [Fact]
    public void A_semaphore_releases_whenever_its_last_job_reports_back()
    {
        var jobs = new Semaphore(2);
        int released = 0;
        jobs.OnRelease(true, () => released++);
        jobs.Decreament();
        Assert.Equal(0, released);
        jobs.Decreament();
        jobs.Decreament();
        Assert.Equal(1, released);
        jobs.OnRelease(true, () => released++);
        Assert.Equal(2, released);
        jobs.Increament(1);
        jobs.Decreament();
        Assert.Equal(3, released);
    }
}
