using System.Numerics;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Tests.Ui;

/// <summary>What flies, is carried, or makes room for something else.</summary>
public sealed class MovingPartsTests : IDisposable
{
    sealed class Badge : BaseElement<string>
    {
        public static readonly Template<Badge> Template = new(
            "test/badge",
            ui =>
            {
                ui.Place(Centre(100, 100));
                ui.Box(Fill, Colour.White);
                ui.Add(new DragAndDropElement { dragTime = .2f });
                return new();
            }
        );
    }

    readonly Headless engine = new();
    readonly Node window;

    public MovingPartsTests()
    {
        window = SceneTree.Top.Child("Window");
        window.Add(new Canvas());
        window.Add(new CanvasWindow()).ControlAccess.SetupOverlay(Tooltips.Overlay.Make(window));
        engine.Run(2);
    }

    public void Dispose() => engine.Dispose();

    [Theory]
    [InlineData(-1, 10)]
    [InlineData(.15f, 1)]
    [InlineData(.5f, 5)]
    public void As_many_arrive_as_set_off(float share, int expected)
    {
        var flights = window.Flights();
        var wave = flights
            .GetBuilder(default, new(300, 100), flights.GetParticlesAmount(share))
            .SetSpawningRadius(0)
            .Build();
        var (left, arrived) = (0, 0);
        wave.onParticleCreate = _ => left++;
        wave.onParticleReachedTarget = _ => arrived++;
        wave.Start();
        engine.Run(20);
        Assert.InRange(arrived, 0, expected - 1);
        var others = flights.GetBuilder(default, new(0, 200), 10).Build().Start();
        engine.Await(wave.WaitForComplete());
        Assert.Equal((expected, expected), (left, arrived));
        engine.Await(others.WaitForComplete());
        Assert.DoesNotContain(flights.Node.Children, particle => particle.Active);
    }

    [Fact]
    public void Whoever_waits_for_what_jumps_over_hears_of_it_however_many_there_are()
    {
        var (from, to) = (window.Child(Spot(0, 0, 10, 10), "From"), window.Child(Spot(1, 1, 10, 10), "To"));
        var arrived = new List<int>();
        for (var count = 1; count <= 12; count++)
        {
            var all = count;
            window
                .Add(
                    new OutcomeWindowObjectTransitionElement
                    {
                        objectPrefab = UITargetParticle.Icon,
                        count = count,
                        startTransform = from,
                        endTransform = to,
                    }
                )
                .Animate(() => arrived.Add(all));
        }
        engine.Run(60 * 3);
        Assert.Equal(Enumerable.Range(1, 12), arrived);
    }

    /// <summary>Else nobody can put on a hat or look at his badges without a mouse.</summary>
    [Fact]
    public void What_can_be_carried_can_be_pressed_by_keys()
    {
        var thing = window.Child(Centre(100, 100), "Thing");
        var button = thing.Button(Fill, Colour.White);
        thing.Add(new DragAndDropElement { overrideButton = button });
        int pressed = 0;
        button.OnClick.AddListener(() => pressed++);
        engine.Run(2);
        engine.Tap(KeyCode.Tab);
        engine.Tap(KeyCode.Return);
        Assert.Equal(1, pressed);
    }

    /// <summary>Badges tell their count to whoever rests on them.</summary>
    [Fact]
    public void What_can_be_carried_hears_that_the_pointer_rests_on_it()
    {
        var thing = window.Child(Centre(100, 100), "Thing");
        var button = thing.Button(Fill, Colour.White);
        thing.Add(new DragAndDropElement { overrideButton = button });
        foreach (var (place, isInside) in new[] { (.5f, true), (.1f, false) })
        {
            engine.MoveTo(new Vector2(Screen.Width, Screen.Height) * place);
            engine.Run(2);
            Assert.Equal(isInside, button.isPointerInside);
        }
    }

    [Theory]
    [InlineData(2, "b c a d e")]
    [InlineData(0, "a b c d e")]
    [InlineData(3, "a b c d e")]
    public void What_is_carried_to_another_slot_of_its_kind_stays_there(int to, string expected)
    {
        var list = window.PlainList(Centre(500, 100), Flow.Right());
        var drag = window.Dragging();
        var adapter = new TkUniformListAdapter<string>(Badge.Template, ["a", "b", "c", "d", "e"]);
        adapter.SetElementValue(3, DragAndDropContainerExtension.REORDER_GROUP_ID, "others");
        var slots = list.Node.Add(new DragAndDropContainerExtension { dragSystem = drag, Container = list });
        slots.Setup(0, adapter, drop => DragAndDropContainerExtension.UpdatePosition(adapter, adapter, drop));
        engine.Run(5);

        Vector2 Slot(int at) => list.CreatedElements.First(e => e.Position == at).Element.ToScreen(Vector3.Zero);
        string Others() =>
            string.Join(
                ' ',
                from element in list.CreatedElements
                let model = adapter.Models[element.Position]
                where model != "a"
                let x = element.Element.ToScreen(Vector3.Zero).X
                orderby model
                select $"{model} {x:0}"
            );
        var (from, target) = (Slot(0), Slot(to));
        engine.Press(from);
        engine.Run(20);
        Assert.True(slots.IsDragging);
        engine.MoveTo(from + new Vector2(40, 20));
        engine.Run(2);
        engine.MoveTo(target + new Vector2(5, 5));
        engine.Run(60);
        // The others make way while it is still held, so that none moves any more when it is dropped.
        var held = Others();
        engine.Release();
        engine.Run(1);
        Assert.Equal(held, Others());
        engine.Run(60);
        Assert.False(slots.IsDragging);
        Assert.Equal(expected, string.Join(' ', adapter.Models));
        Assert.Equal(target, Slot(to), new Near());
    }

    [Fact]
    public void Only_the_button_that_holds_a_thing_can_drop_it()
    {
        var list = window.PlainList(Centre(500, 100), Flow.Right());
        var slots = list.CanBeSorted(window.Dragging());
        slots.Setup(0, new TkUniformListAdapter<string>(Badge.Template, ["a", "b", "c"]), null);
        engine.Run(5);
        var thing = list.CreatedElements[1].Element.ToScreen(Vector3.Zero);
        engine.Press(thing, button: 1);
        engine.Run(20);
        Assert.False(slots.IsDragging);
        engine.Release(button: 1);
        engine.Press(thing);
        engine.Run(20);
        engine.MoveTo(thing + new Vector2(0, 40));
        engine.Press(thing + new Vector2(0, 40), button: 1);
        engine.Release(button: 1);
        Assert.True(slots.IsDragging);
        engine.Release();
        Assert.False(slots.IsDragging);
    }

    [Fact]
    public void A_list_that_is_filled_anew_takes_back_what_is_carried()
    {
        var list = window.PlainList(Centre(500, 100), Flow.Right());
        var drag = window.Dragging();
        var slots = list.CanBeSorted(drag);
        slots.Setup(0, new TkUniformListAdapter<string>(Badge.Template, ["a", "b", "c"]), null);
        engine.Run(5);
        engine.Press(list.CreatedElements[2].Element.ToScreen(Vector3.Zero));
        engine.Run(20);
        Assert.NotEmpty(drag.dragRoot.Children);
        slots.Setup(0, new TkUniformListAdapter<string>(Badge.Template, ["d"]), null);
        engine.Run(5);
        engine.Release();
        Assert.Empty(drag.dragRoot.Children);
        Assert.False(slots.IsDragging);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_is_carried_when_the_window_closes_is_back_when_it_opens(bool isInList)
    {
        var drag = window.Dragging();
        Node thing;
        if (isInList)
        {
            var list = window.PlainList(Centre(500, 100), Flow.Right());
            list.CanBeSorted(drag).Setup(0, new TkUniformListAdapter<string>(Badge.Template, ["a", "b", "c"]), null);
            engine.Run(5);
            thing = list.CreatedElements[1].Element;
        }
        else
        {
            var place = window.Child(Centre(100, 100));
            var slot = place.Add(new DragAndDropSlotContainer { dragSystem = drag });
            thing = Badge.Template.Make(place).Node;
            thing.Get<DragAndDropElement>()!.SetupContainer(slot);
            engine.Run(5);
        }
        var home = thing.ToScreen(Vector3.Zero);
        engine.Press(home);
        engine.Run(20);
        engine.MoveTo(home + new Vector2(60, 200));
        Assert.NotEmpty(drag.dragRoot.Children);
        engine.Run(2);
        window.Active = false;
        engine.Run(2);
        engine.Release();
        window.Active = true;
        engine.Run(60);
        Assert.Empty(drag.dragRoot.Children);
        Assert.Equal(home, thing.ToScreen(Vector3.Zero), new Near());
    }

    [Theory]
    [InlineData(-280, 0)]
    [InlineData(200, 1)]
    [InlineData(30, 0)]
    public void What_was_carried_from_a_list_to_a_slot_goes_on_scrolling_with_it(float up, int dropped)
    {
        var drag = window.Dragging();
        var around = window.Child(Centre(500, 200));
        var list = around.List(Fill, Flow.Grid(100, 100));
        var slot = around.Add(new DragAndDropSlotContainer { dragSystem = drag });
        var other = window.Child(Centre(100, 100).Up(200)).Add(new DragAndDropSlotContainer { dragSystem = drag });
        other.Setup(1);
        void Show(int count) =>
            list.Setup(
                new TkUniformListAdapter<string>(
                    Badge.Template,
                    Enumerable.Range(0, count).Select(i => "" + i)
                ).WithAction(badge => ((Badge)badge).Get<DragAndDropElement>()!.SetupContainer(slot))
            );
        slot.OnReturn += _ => Show(50);
        var drops = 0;
        other.AddAction += (_, _) => Show(50 - ++drops);
        Show(50);
        engine.Run(5);
        var first = list.CreatedElements[2].Element.ToScreen(Vector3.Zero);
        engine.Press(first);
        engine.Run(20);
        engine.MoveTo(around.ToScreen(Vector3.Zero) + new Vector2(0, up));
        engine.Run(2);
        engine.Release();
        engine.Run(30);
        Assert.Equal(dropped, drops);
        Assert.All(list.CreatedElements, each => Assert.Equal(list.Node, each.Element.Parent));
        Assert.Equal(first, list.CreatedElements[2].Element.ToScreen(Vector3.Zero), new Near());
    }

    [Fact]
    public void Who_scrolls_slowly_carries_nothing_unless_he_leaves_the_list()
    {
        var list = window.List(Centre(500, 300), Flow.Grid(100, 100));
        var drag = window.Dragging();
        var slots = list.CanBeSorted(drag);
        slots.Setup(
            0,
            new TkUniformListAdapter<string>(Badge.Template, Enumerable.Range(0, 50).Select(i => "" + i)),
            null
        );
        engine.Run(5);
        var middle = list.Above<ScrollArea>()!.Viewport.ToScreen(default);
        engine.Press(middle);
        void Pull(int from, int to)
        {
            for (int way = from; way <= to; way += 5)
            {
                engine.MoveTo(middle + new Vector2(0, way));
                engine.Run(1);
            }
            engine.Run(30);
        }
        Pull(5, 100);
        Assert.Empty(drag.dragRoot.Children);
        Pull(105, 170);
        Assert.NotEmpty(drag.dragRoot.Children);
        engine.Release();
    }

    [Fact]
    public void A_list_scrolls_on_under_what_is_held_at_its_edge()
    {
        var list = window.List(Centre(500, 300), Flow.Grid(100, 100));
        var around = list.Above<ScrollArea>()!;
        var adapter = new TkUniformListAdapter<string>(Badge.Template, Enumerable.Range(0, 50).Select(i => "" + i));
        list.CanBeSorted(window.Dragging())
            .Setup(0, adapter, drop => DragAndDropContainerExtension.UpdatePosition(adapter, adapter, drop));
        engine.Run(5);
        var middle = around.Viewport.ToScreen(default);
        engine.Press(list.CreatedElements.First(e => e.Position == 0).Element.ToScreen(Vector3.Zero));
        engine.Run(20);
        engine.MoveTo(middle - new Vector2(0, 120));
        engine.Run(120);
        Assert.Equal(0, around.Normalized.Y, .01f);
        engine.MoveTo(middle);
        engine.Run(30);
        engine.Release();
        engine.Run(30);
        Assert.Equal(0, around.Normalized.Y, .01f);
        Assert.InRange(adapter.Models.ToList().IndexOf("0"), 40, 44);
        Assert.Equal(50, adapter.Models.Distinct().Count());
    }

    [Fact]
    public void The_old_content_leaves_before_the_last_wanted_one_comes()
    {
        var (fish, lure) = (window.Child(Centre(100, 100), "Fish"), window.Child(Centre(100, 100), "Lure"));
        var swap = window.Add(
            new ContentStateAnimation { propertyGroups = [Group("fish", fish), Group("lure", lure)] }
        );
        List<string> prepared = [];
        swap.SetupInitDelegate<string>("fish", prepared.Add);
        swap.SetupInitDelegate<string>("lure", prepared.Add);
        swap.SetupComparasion<string>((a, b) => a == b);
        swap.Setup("fish", "perch");
        swap.Setup("fish", "perch");
        Assert.Equal(["perch"], prepared);

        swap.Setup("fish", "pike");
        engine.Run(3);
        swap.Setup("lure", "spoon");
        Assert.Equal(ContentStateAnimation.State.Hiding, swap.AnimationState);
        engine.Run(60);
        Assert.Equal(["perch", "spoon"], prepared);
        Assert.Equal((0, 1), (fish.Get<CanvasGroup>()!.Alpha, lure.Get<CanvasGroup>()!.Alpha));
    }

    [Fact]
    public void A_thing_is_dragged_along_its_axis_and_colours_another()
    {
        var lamp = window.Box(Top(50), Colour.White);
        var knob = window.Box(Centre(100, 100), Colour.White);
        knob.Node.Add(new HitBox());
        knob.Node.Add(new DragableElement { moveY = false });
        knob.Node.Add(
            new LerpColorMenuElementListener
            {
                eventName = DragableElement.DRAG,
                targetObject = lamp,
                value = Getter<float>.Parameter("localPosition.x"),
                points = [new(200, new Colour(0, 0, 1)), new(0, new Colour(1, 0, 0))],
            }
        );
        engine.Run(2);
        var from = knob.Node.ToScreen(Vector3.Zero);
        engine.Drag(from, from + new Vector2(50, 30), .2f);
        engine.Run(2);
        Assert.Equal((50, 0), (MathF.Round(knob.Node.Position.X), knob.Node.Position.Y));
        Assert.Equal(.75f, lamp.Tint.R, .01f);
    }

    [Fact]
    public void The_list_of_a_picker_comes_and_goes_below_it()
    {
        var picker = PickerView.Element.Make(window);
        var state = new UpdatableModel<string>(TarnhookStateSwitch.Off);
        PickerElementModel[] entries = [Entry("pike"), Entry("carp")];
        picker.Setup(
            new()
            {
                Elements = new TkUniformListAdapter<IPickerElementModel>(PickerElement.Entry, entries),
                SelectedName = { Value = "pike" },
            }
        );
        engine.Run(30);
        var list = picker.fold.moved;
        Assert.False(list.Active);

        picker.Model.ExpandedState.Value = TarnhookStateSwitch.On;
        engine.Run(3);
        Assert.InRange(list.AnchoredPosition.Y, 1, list.Size.Y);
        engine.Run(30);
        Assert.Equal((true, 0), (list.Active, list.AnchoredPosition.Y));

        picker.Model.ExpandedState.Value = TarnhookStateSwitch.Off;
        engine.Run(30);
        Assert.False(list.Active);

        PickerElementModel Entry(string id) => new(new TabButtonModel<string>(id, state, id));
    }

    [Fact]
    public void A_picker_folds_whichever_entry_is_pressed()
    {
        var view = PickerView.Element.Make(window);
        var picker = new Waters();
        var selected = new UpdatableModel<string>("lake");
        picker.Setup(view, new(["lake", "reef"], selected));
        picker.ResumeState();
        foreach (var (place, water) in picker.Known)
        {
            view.ExpandClicked.Invoke();
            engine.Run(30);
            Assert.Equal(TarnhookStateSwitch.On, view.Model.ExpandedState.Value);
            Assert.True(view.elements.TryGetCreateElement(place, out var entry));
            engine.Tap(entry.Element.Get<PickerElement>()!.tabButton.button);
            Assert.Equal((TarnhookStateSwitch.Off, water), (view.Model.ExpandedState.Value, selected.Value));
        }
    }

    sealed class Waters : BasePickerController<string>
    {
        /// <summary>The one that is selected already comes first.</summary>
        public IEnumerable<(int, string)> Known => Model.Models.Index();

        protected override PickerElementModel Describe(string model, UpdatableModel<string> selected) =>
            new(new TabButtonModel<string>(model, selected, model));
    }

    static ContentStateAnimation.PropertyGroup Group(string name, Node part) =>
        new(name, new ContentStateAnimation.AnimatedProperty(part));

    sealed class Near : IEqualityComparer<Vector2>
    {
        public bool Equals(Vector2 a, Vector2 b) => Vector2.Distance(a, b) < 1;

        public int GetHashCode(Vector2 point) => 0;
    }
}
