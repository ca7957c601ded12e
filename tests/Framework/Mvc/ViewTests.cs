namespace Tarnhook.Framework.Tests.Mvc;

public sealed class ViewTests : IDisposable
{
    readonly Headless engine = new();

    public void Dispose() => engine.Dispose();

    sealed class Score : UpdatableModel
    {
        int points;

        public int Points
        {
            get => points;
            set => UpdateValue(ref points, value);
        }
    }

    sealed class ScoreElement : BaseElement<Score>
    {
        public string Heard = "";

        protected override void Initialize() => Heard += "init ";

        protected override void InitFeatureLock() => Heard += "lock ";

        protected override void SetupObserver() => ModelObserver.Observe(Model, () => Heard += Model.Points + " ");

        protected override void OnModelChanged(Score? oldModel, Score newModel) => Heard += "new ";
    }

    sealed class ScoreView : BaseUpdatableView<Score>
    {
        public string Heard = "";

        public override void OnModelUpdated() => Heard += Model!.Points + " ";
    }

    [Fact]
    public void An_element_follows_its_model_while_it_is_enabled()
    {
        var score = new Score();
        var element = new ScoreElement();
        var node = new Node();
        node.Add(element);
        element.Setup(score);
        element.Setup(score);
        score.Points = 1;
        node.SetParent(SceneTree.Top);
        score.Points = 2;
        node.Active = false;
        score.Points = 3;
        score.Points = 4;
        node.Active = true;
        element.ForceSetup(score);
        Assert.Equal("init new 0 1 2 4 new 4 ", element.Heard);
    }

    [Fact]
    public void A_cleared_element_follows_the_same_model_again_from_its_next_set_up_on()
    {
        var score = new Score();
        var element = new ScoreElement();
        SceneTree.Top.Child().Add(element);
        element.Setup(score);
        element.Clear();
        score.Points = 1;
        element.Setup(score);
        score.Points = 2;
        Assert.Equal("init new 0 1 2 ", element.Heard);
    }

    [Fact]
    public void A_model_forgets_an_element_that_was_destroyed_before_anybody_saw_it()
    {
        var score = new Score();
        var hidden = SceneTree.Top.Child();
        hidden.Active = false;
        hidden.Add(new ScoreElement()).Setup(score);
        Assert.Equal(1, ((OrderedDelegate)score.ModelUpdated).Count);
        hidden.DestroyNow();
        Assert.Equal(0, ((OrderedDelegate)score.ModelUpdated).Count);
    }

    sealed class Bell(OrderedDelegate rung, OrderedDelegate? missing) : BaseElement<Score>
    {
        public int Heard;

        protected override void RegisterEvents()
        {
            Listen(rung, () => Heard++);
            Listen(missing, () => Heard += 100);
        }
    }

    [Fact]
    public void An_element_listens_while_it_is_enabled_and_never_twice()
    {
        var rung = new OrderedDelegate();
        var node = SceneTree.Top.Child();
        var bell = node.Add(new Bell(rung, null));
        rung.Invoke();
        node.Active = false;
        rung.Invoke();
        node.Active = true;
        rung.Invoke();
        Assert.Equal(2, bell.Heard);
        node.Destroy();
        engine.Run(1);
        rung.Invoke();
        Assert.Equal(2, bell.Heard);
    }

    [Fact]
    public void An_element_writes_anew_after_the_units_have_changed()
    {
        var score = new Score();
        var element = new ScoreElement();
        new Node().Add(element);
        element.Setup(score);
        element.Setup(score);
        Texts.BeginEdition();
        element.Setup(score);
        element.Setup(score);
        Assert.Equal("init new 0 new 0 ", element.Heard);
    }

    [Fact]
    public void A_view_that_redraws_itself_does_so_while_it_is_disabled_too()
    {
        var score = new Score();
        var view = new ScoreView();
        var node = new Node();
        node.Add(view);
        view.Setup(score);
        score.Points = 1;
        node.SetParent(SceneTree.Top);
        node.Active = false;
        score.Points = 2;
        Score other = new() { Points = 7 };
        view.Setup(other);
        score.Points = 3;
        other.Points = 8;
        node.DestroyNow();
        other.Points = 9;
        Assert.Equal("0 1 2 7 8 ", view.Heard);
    }
}
