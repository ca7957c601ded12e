namespace Tarnhook.Framework.Tests.Windows;

/// <summary>A game of windows and nothing else.</summary>
sealed class TestGame : BaseGame
{
    sealed class Sink : BaseEventSink
    {
        protected override IEventSinkDelegate CreateDelegate() => new OrderedDelegate();

        protected override IEventSinkDelegate<T> CreateDelegate<T>() => new OrderedDelegate<T>();

        protected override IEventSinkDelegate<T1, T2> CreateDelegate<T1, T2>() => new OrderedDelegate<T1, T2>();

        protected override IEventSinkDelegate<T1, T2, T3> CreateDelegate<T1, T2, T3>() =>
            new OrderedDelegate<T1, T2, T3>();
    }

    public sealed class Machine : StateMachine<TestGame>;

    public sealed class Manager : BaseWindowManger<TestGame>
    {
        public void Setup(StatesContainer container, ICanvasControl canvas)
        {
            StatesContainer = container;
            CanvasControl = canvas;
            foreach (var entry in container.GetPreloadEntries())
                Preload(entry);
        }
    }

    readonly StatesContainer windows;
    readonly IStateAnimationProcessor? animations;

    public TestGame(StatesContainer windows, IStateAnimationProcessor? animations = null)
    {
        this.windows = windows;
        this.animations = animations;
        EventSink = new Sink();
    }

    public Machine States { get; } = new();
    public Manager Windows { get; } = new();
    public override IStateMachine StateMachine => States;
    public override IWindowManager WindowManager => Windows;

    protected override void CreateManagers()
    {
        States.SetupWithGame(this);
        Windows.SetupWithGame(this);
        AddManager(States);
        AddManager(Windows);
        States.Setup(new(windows, animations));
        Windows.Setup(windows, CanvasControl.Make(this));
    }

    protected override void WhenDestroyed() => ForEachManager(static m => m.OnGameStopped());

    public static TestGame Start(StatesContainer windows, IStateAnimationProcessor? animations = null) =>
        SceneTree.Top.Child("Game").Add(new TestGame(windows, animations));
}
