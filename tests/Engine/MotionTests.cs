using System.Numerics;

namespace Tarnhook.Engine.Tests;

public class MotionTests
{
    [Fact]
    public void A_sequence_killed_in_its_own_callback_ends_once()
    {
        using var host = new Headless();
        var node = SceneTree.Top.Child();
        int later = 0,
            endings = 0;
        Sequence sequence = null!;
        sequence = node.Add(new Sequence(Step.Wait(0.1f), Step.Call(() => sequence.Kill()), Step.Call(() => later++)));
        var playing = sequence.PlayAsync();
        playing.ContinueWith(_ => endings++, TaskContinuationOptions.ExecuteSynchronously);
        host.Run(30);

        Assert.False(playing.Result);
        Assert.Equal((0, 1), (later, endings));
    }

    [Fact]
    public void Played_again_in_its_own_callback_it_ends_the_first_play_and_runs_the_second()
    {
        using var host = new Headless();
        var node = SceneTree.Top.Child();
        int calls = 0,
            done = 0;
        Sequence sequence = null!;
        sequence = node.Add(
            new Sequence(
                Step.Wait(0.1f),
                Step.Call(() =>
                {
                    if (++calls == 1)
                        sequence.Play(() => done++);
                })
            )
        );
        var first = sequence.PlayAsync();
        host.Run(30);
        Assert.False(first.Result);
        Assert.Equal((2, 1), (calls, done));
    }

    [Theory]
    [InlineData("end", true)]
    [InlineData("complete", true)]
    [InlineData("kill", false)]
    [InlineData("destroy", false)]
    [InlineData("remove", false)]
    [InlineData("cancel", false)]
    public void Every_play_ends(string how, bool reached)
    {
        using var host = new Headless();
        using var cancel = new CancellationTokenSource();
        var node = SceneTree.Top.Child();
        var sequence = node.Add(new Sequence(Step.Scale(node, 3, 0.5f)));
        var playing = sequence.PlayAsync(cancel.Token);
        host.Run(5);
        Assert.False(playing.IsCompleted);
        if (how == "complete")
            sequence.Complete();
        else if (how == "kill")
            sequence.Kill();
        else if (how == "destroy")
            node.Destroy();
        else if (how == "remove")
            node.Remove(sequence);
        else if (how == "cancel")
            cancel.Cancel();
        host.Await(playing, 1);
        Assert.Equal(reached, playing.Result);
        Assert.Equal(reached, node.Scale.X == 3);
    }

    [Fact]
    public void An_interrupted_movement_goes_on_from_where_it_is()
    {
        using var host = new Headless();
        var node = SceneTree.Top.Child(At.Centre(10, 10));
        var there = node.Add(new Sequence(Step.Anchored(node, new Vector2(100, 0), 1, Curve.Line)));
        var back = node.Add(new Sequence(Step.Anchored(node, Vector2.Zero, 1, Curve.Line)));
        there.Play();
        host.Run(31);
        float middle = node.AnchoredPosition.X;
        Assert.InRange(middle, 45, 55);
        there.Kill();
        back.Play();
        host.Run(2);
        Assert.InRange(node.AnchoredPosition.X, middle - 5, middle);
        back.Kill();

        // Backwards it turns round on its way, too.
        there.Play();
        host.Run(20);
        float reached = node.AnchoredPosition.X;
        there.Play(backwards: true);
        host.Run(3);
        Assert.InRange(node.AnchoredPosition.X, reached - 5, reached);
        there.Rewind();
        Assert.Equal(0, node.AnchoredPosition.X);
    }

    [Fact]
    public void Steps_follow_join_and_insert()
    {
        using var host = new Headless();
        var node = SceneTree.Top.Child();
        var order = new List<string>();
        Step Note(string name) => Step.Call(() => order.Add($"{name} {Math.Round(Clock.Now * 10) / 10}"));
        var inner = new Sequence(Step.Wait(0.2f), Note("inner"));
        Sequence.Run(
            node,
            Step.Wait(0.3f),
            Step.Join(Note("joined")),
            Note("after"),
            Step.Insert(0.1f, Note("inserted")),
            Step.Play(inner),
            Note("last")
        );
        host.Run(60);
        Assert.Equal(["joined 0", "inserted 0.1", "after 0.3", "inner 0.5", "last 0.5"], order);
        Assert.Null(node.Get<Sequence>());
    }

    [Fact]
    public void A_running_sequence_makes_no_garbage()
    {
        using var host = new Headless();
        var node = SceneTree.Top.Child(At.Centre(10, 10));
        node.Add(
                new Sequence(
                    Step.Anchored(node, new Vector2(100, 0), 0.1f),
                    Step.Join(Step.Scale(node, 2, 0.1f)),
                    Step.Fade(node, 0.5f, 0.1f),
                    Step.Turn(node, new Vector3(0, 0, 90), 0.1f)
                )
                {
                    Loops = -1,
                }
            )
            .Play();
        AssertNoGarbage(() =>
        {
            Clock.Advance(1.0 / 60);
            MotionLoop.Run();
        });
    }

    internal static void AssertNoGarbage(Action frame)
    {
        // Lists find their size first.
        for (int i = 0; i < 60; i++)
            frame();
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 60; i++)
            frame();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void An_animator_follows_triggers_values_and_the_end_of_clips()
    {
        using var host = new Headless();
        var node = SceneTree.Top.Child();
        var seen = new List<string>();
        var animator = node.Add(new Animator())
            .State("rest", [])
            .State("cast", [Step.Scale(node, 2, 0.2f)])
            .State("fight", [Step.Scale(node, 3, 0.1f), Step.Scale(node, 2, 0.1f)], loop: true)
            .Go("rest", "cast", "throw")
            .Go("cast", "fight")
            .Go("*", "rest", "!hooked");
        animator.Entered += seen.Add;
        animator.Set("hooked", true);
        host.Run(5);
        animator.Trigger("throw");
        host.Run(30);
        Assert.Equal(["rest", "cast", "fight"], seen);
        Assert.Equal("fight", animator.Current().Name);
        animator.Set("hooked", false);
        host.Run(10);
        Assert.Equal("rest", animator.Current().Name);
        Assert.Equal(4, seen.Count);
    }
}
