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
        manager = SceneTree.Top.Child("Tweens").Add(new TweenManager { AutoTick = false });
        box = SceneTree.Top.Child("Screen").Box(At.Centre(10, 10), Colour.White);
    }

    public void Dispose() => engine.Dispose();

    void Listen(TweenEvent e) => told.Add($"{e}");

    [Fact]
    public void Tweens_follow_one_another_a_step_each()
    {
        var id = manager.Add(
            box,
            Listen,
            () => told.Add("done"),
            new ActionTween(() => told.Add("first")),
            new ActionTween(() => told.Add("second"))
        );
        Assert.Equal(1, id);
        Assert.Empty(told);
        manager.Tick(1);
        Assert.Equal(
            [
                "[ListStarted, Id=1]",
                "[TweenStarted, Id=1, Number=0, Tween=ActionTween]",
                "first",
                "[TweenFinished, Id=1, Number=0, Tween=ActionTween, Reason=Standard]",
                "[TweenStarted, Id=1, Number=1, Tween=ActionTween]",
            ],
            told
        );
        told.Clear();
        manager.Tick(1);
        Assert.Equal(
            [
                "second",
                "[TweenFinished, Id=1, Number=1, Tween=ActionTween, Reason=Standard]",
                "[ListFinished, Id=1, Reason=Standard]",
                "done",
            ],
            told
        );
    }

    [Fact]
    public void A_cancelled_sequence_reports_what_was_left_of_it_once()
    {
        Tween[] tweens = [new ActionTween(null), new WaitTween(9), new WaitTween(9)];
        var id = manager.Add(box, Listen, () => told.Add("done"), tweens);
        manager.Tick(1);
        told.Clear();
        manager.Cancel(id);
        manager.Cancel(id);
        manager.Cancel(0);
        manager.Tick(20);
        Assert.Equal(
            [
                "[TweenFinished, Id=1, Number=1, Tween=WaitTween, Reason=Canceled]",
                "[TweenFinished, Id=1, Number=2, Tween=WaitTween, Reason=Canceled]",
                "[ListFinished, Id=1, Reason=Canceled]",
            ],
            told
        );
        Assert.Equal(TweenFinishReason.Standard, tweens[0].Reason);
    }

    [Fact]
    public void What_is_destroyed_takes_its_tweens_with_it()
    {
        manager.Add(box, Listen, () => told.Add("done"), new WaitTween(9), new WaitTween(1));
        manager.Tick(1);
        told.Clear();
        box.Node.DestroyNow();
        manager.Tick(20);
        manager.Tick(20);
        Assert.Equal(
            [
                "[TweenFinished, Id=1, Number=0, Tween=WaitTween, Reason=OwnerDestroyed]",
                "[TweenFinished, Id=1, Number=1, Tween=WaitTween, Reason=OwnerDestroyed]",
                "[ListFinished, Id=1, Reason=OwnerDestroyed]",
            ],
            told
        );
    }

    [Fact]
    public void An_owner_is_cancelled_with_all_that_it_owns()
    {
        var panel = box.Node.Parent!;
        manager.AddWithOwner(panel, box, null, () => told.Add("owned"), new WaitTween(1));
        manager.Add(box, () => told.Add("its own"), new WaitTween(1));
        manager.Cancel(panel);
        manager.Tick(2);
        Assert.Equal(["its own"], told);
    }

    [Fact]
    public void What_a_callback_adds_starts_with_the_next_step_and_one_that_fails_stops_no_other()
    {
        manager.Add(box, new ActionTween(() => throw new InvalidOperationException("broken")));
        manager.Add(
            box,
            () => manager.Add(box, () => told.Add("inner"), new ActionTween(null)),
            new ActionTween(() => manager.Cancel(box.Node.Parent!))
        );
        manager.Tick(1);
        Assert.Empty(told);
        manager.Tick(1);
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
            new WaitTween(1),
            new AlphaTween(TweenColorMode.Content, null, 1, .5f, tweenDynamic: t => t * 1.5f),
            new PositionTween(TweenPositionMode.Local, new(0, 0, 0), new(5, 0, 0), 1).WithAvarageSpeed(10),
            new PositionTween(TweenPositionMode.Local, null, new(5, 0, 0), 1).WithAvarageSpeed(10)
        );
        manager.Tick(1);
        Assert.Equal(.5f, box.Tint.A);
        manager.Tick(.25f);
        Assert.Equal(.875f, box.Tint.A, 3);
        manager.Tick(.25f);
        Assert.Equal(new Colour(1, 0, 0, 1), box.Tint);
        manager.Tick(.25f);
        Assert.Equal(2.5f, box.Node.Position.X, 3);
        manager.Tick(.25f);
        // No way to go takes no time, and is no fault.
        manager.Tick(0);
        Assert.Equal(5, box.Node.Position.X);
        manager.Add(box, () => told.Add("free"), new WaitTween(0));
        manager.Tick(0);
        Assert.Equal(["free"], told);
    }

    [Fact]
    public void A_shaken_node_is_put_back_also_when_it_is_stopped()
    {
        var before = box.Node.Position;
        var id = manager.Add(box, new ShakeTween(TweenPositionMode.Local, new(10, 0, 0), 1));
        manager.Tick(.1f);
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
                [new WaitTween(1)],
                [new WaitTween(1), new WaitTween(1), new WaitTween(1)],
            ],
            onFinish: () => told.Add("all")
        );
        manager.Tick(1);
        manager.Tick(1);
        Assert.Empty(told);
        manager.Tick(1);
        cancel();
        Assert.Equal(["all"], told);
    }

    [Fact]
    public void A_number_is_told_at_once_and_to_its_end()
    {
        var seen = new List<float>();
        TweenHelper.AnimateFloat(2, 4, 1, seen.Add);
        manager.Tick(.5f);
        manager.Tick(.6f);
        Assert.Equal([2, 3, 4], seen);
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
