namespace Tarnhook.Framework.Tests.Mvc;

public sealed class ControllerTests : IDisposable
{
    readonly Headless engine = new();

    public void Dispose() => engine.Dispose();

    sealed class Fish(string name) : UpdatableModel
    {
        int weight;

        public string Name => name;
        public OrderedDelegate Caught { get; } = new();
        public int Weight
        {
            get => weight;
            set => UpdateValue(ref weight, value);
        }
    }

    sealed class FishView : BaseMainView<Fish>
    {
        public string Shown = "";

        protected override void OnModelChanged(Fish? oldModel, Fish newModel) => Shown += newModel.Name + " ";
    }

    sealed class FishController : BaseMainController<FishView, Fish, BaseContext>
    {
        public string Heard = "";
        public FishController? Inner;
        public Fish? InnerModel;

        public CancellationToken Token => GetCancellationTokenOnRelease();

        protected override void SetupControllers()
        {
            if (Inner is not null)
                SetupChild(Inner, View, InnerModel!, Context);
        }

        protected override void SetupObserver() => ModelObserver.Observe(Model, () => Heard += Model.Weight + " ");

        protected override void CreateModelDispatcher() =>
            ModelDispatcher.RegisterEvent(Model.Caught, () => Heard += "caught ");

        // The close button of a main view needs a state machine.
        protected override void CreateDispatcher()
        {
            Dispatcher.RegisterEvent(View.CloseButtonClicked, () => Heard += "click ");
            LifeTimeDispatcher.RegisterEvent(View.CloseButtonClicked, () => Heard += "always ");
        }

        protected override void OnFirstResumeState() => Heard += "first ";

        protected override void OnResumeState() => Heard += "resume ";

        protected override void OnPauseState() => Heard += "pause ";
    }

    static string Take(FishController from)
    {
        var heard = from.Heard.TrimEnd();
        from.Heard = "";
        return heard;
    }

    [Fact]
    public void A_controller_follows_its_model_and_view_while_it_is_active()
    {
        var view = SceneTree.Top.Child().Add(new FishView());
        var controller = new FishController();
        Fish pike = new("pike"),
            perch = new("perch") { Weight = 2 };
        controller.Initialize(new());
        controller.Setup(view, pike);
        Assert.Equal("0", Take(controller));
        Assert.Equal("", view.Shown);
        pike.Weight = 5;
        controller.ResumeState();
        Assert.Equal("5 first resume", Take(controller));

        // Another model is shown at once, and the old one is no longer heard.
        controller.Setup(perch);
        pike.Weight = 6;
        pike.Caught.Invoke();
        perch.Weight = 3;
        perch.Caught.Invoke();
        view.CloseButtonClicked.Invoke();
        Assert.Equal("2 3 caught click always", Take(controller));
        Assert.Equal("pike perch ", view.Shown);

        // Paused, it only remembers that something has changed.
        controller.PauseState();
        perch.Weight = 4;
        perch.Weight = 5;
        perch.Caught.Invoke();
        view.CloseButtonClicked.Invoke();
        controller.Setup(pike);
        Assert.Equal("pike perch ", view.Shown);
        controller.ResumeState();
        Assert.Equal("pause always 6 resume", Take(controller));
        Assert.Equal("pike perch pike ", view.Shown);

        var token = controller.Token;
        controller.ReleaseState();
        pike.Weight = 7;
        view.CloseButtonClicked.Invoke();
        Assert.Equal("", Take(controller));
        Assert.True(token.IsCancellationRequested);
    }

    [Fact]
    public void A_controller_at_work_hears_another_view_at_once()
    {
        FishView first = SceneTree.Top.Child().Add(new FishView()),
            second = SceneTree.Top.Child().Add(new FishView());
        var controller = new FishController();
        controller.Initialize(new());
        controller.Setup(first, new("pike"));
        controller.ResumeState();
        controller.Setup(second, new("perch"));
        Take(controller);
        first.CloseButtonClicked.Invoke();
        second.CloseButtonClicked.Invoke();
        Assert.Equal("click always", Take(controller));
        Assert.Equal("perch ", second.Shown);
    }

    [Fact]
    public void A_locked_child_waits_until_it_is_unlocked()
    {
        var view = SceneTree.Top.Child().Add(new FishView());
        var child = new FishController();
        var parent = new FishController { Inner = child, InnerModel = new("roach") };
        parent.Initialize(new());
        parent.Setup(view, new("pike"));
        child.Lock();
        parent.ResumeState();
        Assert.Equal((Status.Active, Status.Pending), (parent.Status, child.Status));
        Take(child);
        child.Unlock();
        Assert.Equal("first resume", Take(child));
        child.Lock();
        parent.PauseState();
        parent.ResumeState();
        Assert.Equal("pause pause", Take(child));
        child.Unlock();
        Assert.Equal("resume", Take(child));
        parent.RemoveChild(child);
        parent.PauseState();
        Assert.Equal(Status.Destroyed, child.Status);
        Assert.Equal("", Take(child));
    }
}
