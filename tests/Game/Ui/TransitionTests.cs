using System.Numerics;
using Tarnhook.Ui.Tweens;

namespace Tarnhook.Tests.Ui;

/// <summary>Ways for windows to come and go, and animations that stand in layouts.</summary>
public sealed class TransitionTests : IDisposable
{
    readonly Headless engine = new();
    readonly Node window;
    readonly Node part;

    public TransitionTests()
    {
        window = SceneTree.Top.Child(At.Centre(800, 600), "Window");
        part = window.Child(At.Centre(100, 100).Along(200), "Part");
        engine.Run();
    }

    public void Dispose() => engine.Dispose();

    sealed class State(Node window) : IAnimated
    {
        public Node? WindowRoot => window;
        public bool MarkedToDestroy => true;
        public bool IsForcedToBeOnTopDuringStateAnimation { get; set; }

        public string? GetDefaultAnimationName(AnimationType type) => null;

        public IStateAnimation? GetAnimation(string name) => null;

        public void BeforeAnimation(AnimationType type) { }

        public void AfterAnimation(AnimationType type) { }

        public void AfterFullClose() { }
    }

    [Fact]
    public void Every_transition_ends_once_and_leaves_its_window_as_it_was()
    {
        window.Add(new TransitionParts { ResizeRoot = part, MoveInElements = [new(part, new(-300, 0), .1f)] });
        var ways = WindowTransitions.All.ToDictionary(way => way.Name);
        var both = new ComplexWindowTransition("both", ways["popupIn"], ways["moveIn"]);
        foreach (var transition in WindowTransitions.All.Append(both))
        {
            var ended = 0;
            transition.Run(new State(window), true, () => ended++);
            engine.Run(10);
            Assert.Equal(0, ended);
            Assert.True(
                part.AnchoredPosition != new Vector2(200, 0)
                    || part.Scale != Vector3.One
                    || window.AnchoredPosition != default
                    || window.Get<CanvasGroup>() is { Alpha: < 1 },
                transition.Name
            );
            engine.Run(60);
            Assert.Equal(1, ended);
            window.Active = false;
            engine.Run(2);
            window.Active = true;
            Assert.Equal((new Vector2(200, 0), Vector3.One), (part.AnchoredPosition, part.Scale));
            Assert.Equal((default, 1), (window.AnchoredPosition, window.Get<CanvasGroup>()?.Alpha ?? 1));
        }
    }

    [Theory]
    [InlineData("frame/icon", "icon")]
    [InlineData("!icon", "icon")]
    [InlineData("icon", null)]
    [InlineData("#", "Part")]
    [InlineData("#Window", "Window")]
    [InlineData("!@Box", "icon")]
    [InlineData("!frame@Visual", null)]
    [InlineData("/", "Top")]
    public void Parts_are_found_by_their_path(string path, string? expected)
    {
        var root = part.Child("root");
        root.Child("frame").Child("icon").Add(new Box());
        Assert.Equal(expected, new ObjectPicker(path).Pick(root)?.Name);
    }

    [Fact]
    public void A_part_goes_through_its_places_on_the_axes_that_are_meant()
    {
        var animation = window.Add(
            new PositionAnimation(
                new("Part"),
                new PositionTweenData(new(new Vector3(50, 80, 0)), .2f) { AxisFilter = new(1, 0, 1) },
                new PositionTweenData(new(new Vector3(0, 40, 0)), .2f)
            )
        );
        var running = animation.Run();
        engine.Run(11);
        Assert.Equal(0, part.Position.Y, 5f);
        Assert.False(running.IsCompleted);
        engine.Run(20);
        Assert.True(running.IsCompleted);
        Assert.Equal(new Vector3(0, 40, 0), part.Position);
        Assert.True(animation.Run().IsCompleted);
    }
}
