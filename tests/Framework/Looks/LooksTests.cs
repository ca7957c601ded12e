namespace Tarnhook.Framework.Tests.Looks;

public sealed class LooksTests : IDisposable
{
    readonly Headless engine = new();
    readonly Node element;
    readonly Node part;
    readonly TarnhookStateSwitch look;
    int finished;

    public LooksTests()
    {
        element = SceneTree.Top.Child("Button");
        part = element.Child("Part");
        look = element
            .Switch("on", "off", "far")
            .Show(part, "on", "far")
            .Place(part, default, ("off", new(10, 0)), ("far", new(110, 0)))
            .Blend(0.5f)
            .Blend("off", "on", 0);
        look.OnFinished += () => finished++;
    }

    public void Dispose() => engine.Dispose();

    [Fact]
    public void The_first_look_comes_at_once_and_the_next_one_in_its_time()
    {
        look.ChangeState("off");
        Assert.False(part.Active);
        Assert.Equal(1, finished);
        look.ChangeState("off");
        look.ChangeState("on");
        Assert.True(part.Active);
        Assert.Equal(2, finished);
        look.ChangeState("far");
        engine.Run(15);
        Assert.InRange(part.AnchoredPosition.X, 40, 70);
        var there = part.AnchoredPosition.X;
        look.ChangeState("off");
        Assert.Equal(there, part.AnchoredPosition.X, 1f);
        engine.Run(40);
        Assert.Equal(10, part.AnchoredPosition.X);
        Assert.Equal(3, finished);
    }

    [Theory]
    [InlineData("off")]
    [InlineData("far")]
    public void A_part_that_cannot_follow_keeps_no_other_from_it(string wish)
    {
        look.ChangeState("on");
        var (broken, whole) = (element.Child("Broken"), element.Child("Whole"));
        look.Change(broken, _ => 0, (_, _) => throw new NotSupportedException(), Blends.Whole, 0)
            .Place(whole, default, (wish, new(30, 0)));
        look.ChangeState(wish);
        engine.Run(40);
        Assert.Equal(30, whole.AnchoredPosition.X);
        Assert.Equal(2, finished);
        Assert.NotEmpty(engine.Faults);
        engine.Faults.Clear();
    }

    [Fact]
    public void Whatever_happens_on_the_way_the_last_wish_is_seen_in_the_end()
    {
        string[] names = ["on", "off", "far"];
        for (var seed = 1; seed <= 100; seed++)
        {
            var dice = new Dice(seed);
            string Wish() => names[dice.Range(0, 3)];
            var last = Wish();
            look.ChangeState(last);
            for (var i = 0; i < 30; i++)
                switch (dice.Range(0, 6))
                {
                    case 0 or 1:
                        look.ChangeState(last = Wish());
                        break;
                    case 2:
                        look.ChangeStateImmediately(last = Wish());
                        break;
                    case 3:
                        element.Active = !element.Active;
                        break;
                    default:
                        engine.Run(dice.Range(1, 20));
                        break;
                }
            element.Active = true;
            engine.Run(40);
            Assert.Equal(
                (
                    last,
                    last != "off",
                    last switch
                    {
                        "off" => 10,
                        "far" => 110,
                        _ => 0,
                    }
                ),
                (look.CurrentState, part.Active, part.AnchoredPosition.X)
            );
        }
    }

    [Fact]
    public void While_inactive_only_the_last_wish_is_kept()
    {
        element.Active = false;
        look.ChangeStateImmediately("on");
        look.ChangeState("off");
        Assert.Null(look.CurrentState);
        element.Active = true;
        Assert.Equal("off", look.CurrentState);
        look.ChangeState("far");
        engine.Run(5);
        element.Active = false;
        element.Active = true;
        Assert.Equal(110, part.AnchoredPosition.X);
        look.ChangeState("none");
        Assert.Equal("far", look.CurrentState);
    }

    sealed class HalfView : BaseView<int>
    {
        [States("on", "off", "locked")]
        public required TarnhookStateSwitch Light { get; init; }
    }

    [Fact]
    public void The_check_finds_looks_that_are_missing()
    {
        var template = new Template<HalfView>(
            "test/half",
            ui => new HalfView { Light = ui.Switch("on", "off").Show(ui.Child(), "on", "blue").Show(ui, "on") }
        );
        Assert.Equal(
            [
                "test/half: HalfView.Light: no state 'locked'",
                "test/half: half: a switch has values for 'blue', which is none of its states",
                "test/half: half: a switch hides itself, and could never show itself again",
            ],
            TemplateCheck.Faults(template).Select(fault => $"{fault}").Order()
        );
    }

    [Fact]
    public void A_report_has_the_whole_way_to_a_fault_also_in_parts_that_are_made_later()
    {
        var error = new CorrectionError { Target = { "Image" }, ErrorMessage = "Shader is null" };
        error.AddBaseTargets("Switch", "", "3");
        Assert.Equal(
            "Switch  3       Image     Shader is null\n  lost\n",
            CorrectnessCheckerHelper.FormatErrors([error, new() { ErrorMessage = "lost" }], 8)
        );
        var later = new Template<HalfView>("test/later", ui => new HalfView { Light = ui.Switch("off") });
        var now = new Template<Label>(
            "test/now",
            ui =>
            {
                ui.Proxy(At.Fill, later);
                return new Label();
            }
        );
        Assert.Equal(2, TemplateCheck.Faults(now).Count);
    }

    sealed class Card : BaseElement<string>
    {
        public required Label Title { get; init; }
    }

    sealed class Undrawn : BaseMainView<Plan2>
    {
        public required Label Headline { get; init; }
        public Picture? Icon { get; init; }
        public required Card FirstCard { get; init; }
        public required Template<Card> CardTemplate { get; init; }

        [States("open", "closed")]
        public required StateSwitchPro Door { get; init; }
        public required RecycleViewContainer Rows { get; init; }

        protected override void OnModelChanged(Plan2? oldModel, Plan2 newModel)
        {
            Headline.Text = newModel.Title;
            FirstCard.Setup("first");
            FirstCard.Title.Text = "card";
            Door.ChangeState("anything");
            Rows.Setup(new TkUniformListAdapter<string>(CardTemplate, ["a", "b"]));
        }
    }

    sealed class Plan2 : UpdatableModel
    {
        public string Title => "It works";
    }

    [Fact]
    public void A_view_that_nobody_has_drawn_gets_all_its_parts()
    {
        var template = PlainScreens.ForView(typeof(Undrawn))!;
        Assert.Empty(TemplateCheck.Faults(template));
        var canvas = SceneTree.Top.Child();
        canvas.Add(new Canvas());
        var view = (Undrawn)template.Make(canvas);
        view.Node.Place(At.Fill);
        view.Setup(new Plan2());
        engine.Run(3);
        Assert.Equal("It works", view.Headline.Text);
        Assert.Equal(2, view.Rows.CreatedElements.Count);
        var closed = false;
        view.CloseButtonClicked.Add(() => closed = true);
        engine.Tap(view.Node.Find("Close")!);
        Assert.True(closed);
    }

    [Fact]
    public void Looks_can_be_added_and_renamed_when_the_switch_is_there()
    {
        using var engine = new Headless();
        var part = SceneTree.Top.Child();
        var look = SceneTree.Top.Child().Switch("on", "off").Scale(part, 1, ("on", 2));
        look.Modifier.AddState("huge");
        look.Modifier.RenameState("on", "large");
        Assert.Throws<ArgumentException>(() => look.Modifier.RenameState("off", "large"));
        look.ChangeState("large");
        Assert.Equal(2, part.Scale.X);
        look.ChangeState("huge");
        Assert.Equal(1, part.Scale.X);
        var copy = look.Modifier.ConvertToNewStateSwitch(part);
        copy.ChangeState("large");
        Assert.Equal(2, part.Scale.X);
        look.ChangeState("off");
        Assert.Equal(1, part.Scale.X);
        Assert.Empty(engine.Faults);
    }

    sealed class Louder : StateSwitchProConverter
    {
        public override string ConvertState(string state) => state.ToUpperInvariant();
    }

    sealed class Turned : StateSwitchProConverter
    {
        public override string ConvertState(string state) => state == "on" ? "off" : "on";
    }

    [Fact]
    public void Looks_can_be_copied_whole_or_in_part_and_taken_away()
    {
        using var engine = new Headless();
        var part = SceneTree.Top.Child();
        var look = SceneTree.Top.Child().Switch("on", "off").Scale(part, 1, ("on", 2)).Show(part, "on", "off");
        look.Add(new StateAnimation("on", "off", 1, Curve.Line));
        var loud = look.Modifier.Convert(new Louder());
        Assert.Equal(["ON", "OFF"], loud.AllStates);
        Assert.Equal(1, loud.GetAnimationParameters("ON", "OFF").Time);
        loud.ChangeState("ON");
        Assert.Equal(2, part.Scale.X);
        look.Modifier.Convert(new Turned()).ChangeState("on");
        Assert.Equal(1, part.Scale.X);

        // The size leaves the switch for one of its own; the rest stays.
        var size = look.Modifier.AllParameters[0];
        var sizes = look.Modifier.ExtractParameters(each => each == size, removeExtractedParameters: true);
        Assert.Equal((1, 1), (look.Modifier.AllParameters.Count, sizes.Modifier.AllParameters.Count));
        part.Scale = new(5);
        look.ChangeState("on");
        Assert.Equal(5, part.Scale.X);
        sizes.ChangeState("on");
        Assert.Equal(2, part.Scale.X);

        Assert.True(sizes.Modifier.DeleteState("on"));
        Assert.Empty(sizes.Modifier.GetAllAnimations);
        Assert.Empty(sizes.UsedStates);
        Assert.False(sizes.Modifier.DeleteState("on"));
        Assert.Single(look.Modifier.GetAllAnimations);
    }
}
