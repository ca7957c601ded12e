using Tarnhook.Engine;

namespace Tarnhook.Engine.Tests;

public class HookTests
{
    static readonly string[] All =
    [
        "Built",
        "Created",
        "Enabled",
        "Started",
        "Step",
        "Frame",
        "After",
        "Disabled",
        "Destroyed",
        "Resized",
        "Reparented",
        "Children",
        "Canvas",
        "Group",
    ];

    /// <summary>Writes down each of its hooks, and throws in the one it is told to.</summary>
    class Scribe(string name, List<string> log, string faulty = "") : Component
    {
        protected override void WhenBuilt() => Write("Built");

        protected override void WhenCreated() => Write("Created");

        protected override void WhenEnabled() => Write("Enabled");

        protected override void WhenStarted() => Write("Started");

        protected override void EachStep() => Write("Step");

        protected override void EachFrame() => Write("Frame");

        protected override void AfterFrames() => Write("After");

        protected override void WhenDisabled() => Write("Disabled");

        protected override void WhenDestroyed() => Write("Destroyed");

        protected override void WhenResized() => Write("Resized");

        protected override void WhenReparented() => Write("Reparented");

        protected override void WhenChildrenChanged() => Write("Children");

        protected override void WhenCanvasChanged() => Write("Canvas");

        protected override void WhenGroupChanged() => Write("Group");

        void Write(string hook)
        {
            log.Add($"{name}{hook}");
            if (hook == faulty)
                throw new InvalidOperationException(hook);
        }
    }

    [Order(-50)]
    sealed class Early(string name, List<string> log) : Scribe(name, log);

    [Fact]
    public void A_template_is_built_then_set_up_then_created_enabled_and_started()
    {
        using var host = new Headless();
        List<string> log = [];
        var template = new Template<Scribe>(
            "test/tree",
            ui =>
            {
                ui.Child().Add(new Scribe("b.", log));
                return new Scribe("a.", log);
            }
        );
        var view = template.Make(SceneTree.Top, _ => log.Add("set up"));
        Assert.Equal(
            ["a.Built", "b.Built", "set up", "a.Created", "b.Created", "a.Enabled", "b.Enabled"],
            log.Where(l => !l.EndsWith("Reparented"))
        );

        log.Clear();
        host.Run();
        Assert.Equal(["a.Started", "b.Started", "a.Step", "b.Step", "a.Frame", "b.Frame", "a.After", "b.After"], log);

        log.Clear();
        view.Node.Destroy();
        Assert.False(view.IsDestroyed);
        host.Run();
        Assert.True(view.IsDestroyed);
        Assert.Equal(["a.Disabled", "b.Disabled", "a.Destroyed", "b.Destroyed"], log.Skip(6));
    }

    [Fact]
    public void A_pass_runs_by_place_then_by_time_of_enabling_and_newcomers_wait_for_the_next()
    {
        using var host = new Headless();
        List<string> log = [];
        var first = SceneTree.Top.Add(new Scribe("1.", log));
        SceneTree.Top.Add(new Scribe("2.", log));
        SceneTree.Top.Add(new Early("e.", log));
        first.On = false;
        first.On = true;
        host.Run();
        log.Clear();

        bool added = false;
        var adder = SceneTree.Top.Add(new Adder(() => added = SceneTree.Top.Add(new Early("new.", log))));
        host.Run();
        Assert.True(added);
        Assert.Equal(["e.Frame", "2.Frame", "1.Frame"], log.Where(l => l.EndsWith("Frame")));
        adder.On = false;
        log.Clear();
        host.Run();
        Assert.Equal(["e.Frame", "new.Frame", "2.Frame", "1.Frame"], log.Where(l => l.EndsWith("Frame")));
    }

    [Order(-100)]
    sealed class Adder(Action add) : Component
    {
        protected override void EachFrame() => add();
    }

    [Fact]
    public void An_exception_in_any_hook_is_logged_and_the_rest_goes_on()
    {
        foreach (string hook in All)
        {
            using var host = new Headless();
            List<string> log = [];
            var canvas = SceneTree.Top.Child();
            var node = canvas.Child();
            node.Add(new Scribe("bad.", log, hook));
            node.Add(new Scribe("good.", log));
            host.Run();
            node.SetSize(10, 20);
            canvas.Add(new Canvas()).Order = 3;
            canvas.Add(new CanvasGroup()).Alpha = 0.5f;
            node.Child();
            node.SetParent(SceneTree.Top);
            node.DestroyNow();
            host.Run();
            Assert.Contains($"good.{hook}", log);
            Assert.NotEmpty(host.Faults);
            Assert.All(host.Faults, f => Assert.StartsWith($"InvalidOperationException: {hook}", f));
            host.Faults.Clear();
        }
    }

    [Fact]
    public void What_is_destroyed_equals_null_and_does_nothing()
    {
        using var host = new Headless();
        List<string> log = [];
        var node = SceneTree.Top.Child("gone");
        var part = node.Add(new Scribe("a.", log));
        var ended = node.Lifetime;
        node.DestroyNow();
        log.Clear();

        Assert.True(node == null);
        Assert.True(part == null);
        Assert.Null(part.Live);
        Assert.True(((object)part!).IsGone);
        Assert.True(ended.IsCancellationRequested);
        Assert.True(node!.Lifetime.IsCancellationRequested);
        node.Active = false;
        node.SetParent(SceneTree.Top);
        node.SetSize(3, 4);
        node.Child().Add(new Scribe("b.", log));
        node.Destroy();
        part!.On = false;
        host.Run();
        Assert.Empty(log);
        Assert.Null(SceneTree.Top.Find("gone"));
    }

    [Fact]
    public void Switching_a_node_off_and_on_in_a_hook_ends_in_the_state_asked_for_last()
    {
        using var host = new Headless();
        List<string> log = [];
        var node = SceneTree.Top.Child();
        node.Active = false;
        node.Add(new Off());
        var other = node.Add(new Scribe("b.", log));
        node.Active = true;
        Assert.False(node.ActiveInTree);
        Assert.False(other.Running);
        Assert.DoesNotContain("b.Enabled", log);
    }

    sealed class Off : Component
    {
        protected override void WhenEnabled() => Node.Active = false;
    }

    [Fact]
    public void A_scene_replaces_the_old_ones_but_not_what_is_kept()
    {
        using var host = new Headless();
        SceneTree.Define(
            "harbour",
            s =>
            {
                s.Child("Boat");
                s.Child("Game").KeepAcrossScenes = true;
            }
        );
        SceneTree.Define("lake", s => s.Child("Reeds").Tag = "green");
        SceneTree.Load("harbour", false);
        var lake = SceneTree.LoadAsync("lake", false);
        host.Await(lake);
        Assert.Null(SceneTree.Top.Find("Boat"));
        Assert.NotNull(SceneTree.Top.Find("Game"));
        Assert.Equal("Reeds", SceneTree.Tagged("green")?.Name);
    }
}
