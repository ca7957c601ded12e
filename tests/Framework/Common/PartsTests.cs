using System.Numerics;

namespace Tarnhook.Framework.Tests.Common;

public sealed class PartsTests : IDisposable
{
    readonly Headless engine = new();

    public void Dispose() => engine.Dispose();

    sealed class Bite : Signal<int>;

    sealed class Module : IResolvable
    {
        [Inject]
        public Bite Bite { get; set; } = null!;
    }

    [Fact]
    public void Modules_share_signals_and_can_wait_for_them()
    {
        using var signals = new SignalLocator();
        var resolver = new SignalResolver(signals);
        Module one = new(),
            other = new();
        resolver.Resolve(one);
        resolver.Resolve(other);
        var heard = 0;
        void Listen(int v) => heard += v;
        one.Bite.AddListener(Listen).AddListener(Listen);
        var waited = other.Bite.WaitForSignal();
        one.Bite.Dispatch(3);
        other.Bite.Dispatch(7);
        engine.Await(waited);
        Assert.Equal(7, waited.Result);
        Assert.Equal(10, heard);
        signals.Clear();
        one.Bite.Dispatch(1);
        Assert.Equal(10, heard);
    }

    sealed class Dot : BaseElement<int>
    {
        public static readonly Template<Dot> Template = new(
            "test/dot",
            ui =>
            {
                ui.Place(At.Centre(100, 100));
                return new();
            }
        );
    }

    sealed class Caption : BaseUpdatable<string>
    {
        public string Key
        {
            set => Setup(value);
        }

        protected override void OnModelUpdated(string value) => this.Get<Label>()!.Text = value;
    }

    [Fact]
    public void A_value_named_in_a_layout_shows_once_its_label_is_there()
    {
        var label = SceneTree.Top.Child().Text(At.Fill, new(), "");
        var caption = label.Node.Add(new Caption { Key = "pike" });
        Assert.Equal("pike", label.Text);
        caption.Key = "perch";
        Assert.Equal("perch", label.Text);
    }

    [Fact]
    public void A_list_can_be_moved_to_an_element_and_held_at_one()
    {
        var canvas = SceneTree.Top.Child();
        canvas.Add(new Canvas());
        engine.Run();
        var list = canvas.List(At.Centre(300, 100), Flow.Right());
        var anchor = list.Node.Add(new ViewContainerAnchor { Container = list });
        list.Setup(new TkUniformListAdapter<int>(Dot.Template, Enumerable.Range(1, 50)));
        anchor.MoveToElementImmediately(20);
        engine.Run(3);
        Assert.Equal([19, 20, 21], list.CreatedElements.Select(e => e.Position).Where(p => p is > 18 and < 22));
        Assert.Equal(20, anchor.GetNearestElement());
        anchor.MoveToElement(30);
        engine.Run(200);
        Assert.Equal(30, anchor.GetNearestElement());
        anchor.ConstrainAnchoring = true;
        list.Node.AnchoredPosition -= new Vector2(130, 0);
        engine.Run(200);
        var box = list.CreatedElements.Single(e => e.Position == 31).Element.RectIn(list.Node.Parent!);
        Assert.Equal(0, box.At(0.5f, 0.5f).X - list.Node.Parent!.Rect.At(0.5f, 0.5f).X, 1f);
    }

    [Fact]
    public void A_list_that_is_flung_flies_on_and_rests_with_an_element_in_the_middle()
    {
        var canvas = SceneTree.Top.Child();
        canvas.Add(new Canvas());
        engine.Run();
        var list = canvas.List(At.Centre(300, 100), Flow.Right());
        var anchor = list.Node.Add(new ViewContainerAnchor { Container = list, ConstrainAnchoring = true });
        list.Setup(new TkUniformListAdapter<int>(Dot.Template, Enumerable.Range(1, 50)));
        engine.Run(3);
        anchor.MoveToElementImmediately(20);
        int Fling()
        {
            var middle = list.Node.Parent!.ToScreen(System.Numerics.Vector3.Zero);
            engine.Drag(middle, middle - new Vector2(120, 0), 0.1f);
            engine.Run(200);
            return anchor.GetNearestElement();
        }
        Assert.InRange(Fling(), 21, 22);
        list.Above<ScrollRectController>()!.EnableDynamicConstraintOnManualScroll = true;
        Assert.InRange(Fling(), 25, 35);
        var element = list.CreatedElements.Single(e => e.Position == anchor.GetNearestElement()).Element;
        Assert.Equal(0, element.RectIn(list.Node.Parent!).At(0.5f, 0.5f).X, 1f);
    }
}
