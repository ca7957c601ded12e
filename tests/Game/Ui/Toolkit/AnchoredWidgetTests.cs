using Tarnhook.Ui.Toolkit;

namespace Tarnhook.Tests.Ui.Toolkit;

/// <summary>Boxes in a window of 1000 × 500, some of them tied to a mark of 100 × 100 in its middle.</summary>
public sealed class AnchoredWidgetTests : IDisposable
{
    readonly Headless engine = new();
    readonly Node window = SceneTree.Top.Child(At.Centre(1000, 500));
    readonly Node mark;

    public AnchoredWidgetTests() => mark = window.Child("Group").Child(At.Centre(100, 100), "Mark");

    public void Dispose()
    {
        Layouts.RightToLeft = false;
        engine.Dispose();
    }

    AnchoredWidget Add(AnchoredWidget widget) => window.Child("Box").Add(widget);

    /// <summary>From the lower left corner of the window.</summary>
    string Box(AnchoredWidget widget)
    {
        var box = widget.Node.RectIn(window);
        return $"{box.X - window.Rect.X:0.#},{box.Y - window.Rect.Y:0.#} {box.Width:0.#}×{box.Height:0.#}";
    }

    [Fact]
    public void It_fills_its_parent_unless_an_edge_is_tied_to_another_element()
    {
        Assert.Equal("0,0 1000×500", Box(Add(new())));
        var beside = new AnchoredWidget
        {
            leftAnchor = new(mark, 1, 10),
            rightAnchor = new(null, 1, -10),
            bottomAnchor = new(mark, 0),
            topAnchor = new(mark, .5f),
        };
        Assert.Equal("560,200 430×50", Box(Add(beside)));
    }

    [Fact]
    public void It_stays_where_it_is_until_it_is_asked_or_follows_if_it_is_to()
    {
        Anchor left = new(mark, 0),
            right = new(mark, 1);
        var still = Add(new() { leftAnchor = left, rightAnchor = right });
        var live = Add(
            new()
            {
                leftAnchor = left,
                rightAnchor = right,
                isStatic = false,
            }
        );
        // Tied to one that is tied itself.
        var second = Add(new() { leftAnchor = new(still, 1), rightAnchor = new(still, 1, 50) });
        mark.AnchoredPosition = new(200, 0);
        engine.Run();
        Assert.Equal(("450,0 100×500", "650,0 100×500"), (Box(still), Box(live)));

        still.suppressRevalidate = true;
        still.Revalidate();
        Assert.Equal("450,0 100×500", Box(still));
        still.suppressRevalidate = false;
        second.Revalidate();
        Assert.Equal(("650,0 100×500", "750,0 50×500"), (Box(still), Box(second)));

        mark.AnchoredPosition = default;
        engine.Resize(1600, 900);
        engine.Run(2);
        Assert.Equal("450,0 100×500", Box(still));
    }

    [Theory]
    [InlineData(AnchorConstraint.Fill, 4, "-500,0 2000×500")]
    [InlineData(AnchorConstraint.Fit, 4, "0,125 1000×250")]
    [InlineData(AnchorConstraint.AdjustHeight, 10, "0,200 1000×100")]
    [InlineData(AnchorConstraint.AdjustWidth, 1, "250,0 500×500")]
    public void It_can_keep_its_aspect(AnchorConstraint constraint, float aspect, string box) =>
        Assert.Equal(box, Box(Add(new() { anchorConstraint = constraint, fixedAspect = aspect })));

    [Fact]
    public void Limits_leave_the_lower_left_corner_and_the_least_size_wins() =>
        Assert.Equal(
            "0,0 1200×90",
            Box(
                Add(
                    new()
                    {
                        minWidth = 1200,
                        maxWidth = 800,
                        maxHeight = 90,
                    }
                )
            )
        );

    [Theory]
    [InlineData(false, "480,0 100×520")]
    [InlineData(true, "530,0 100×520")]
    public void A_size_and_a_way_that_were_given_by_hand_outlast_the_next_layout(bool rightToLeft, string box)
    {
        Layouts.RightToLeft = rightToLeft;
        var widget = Add(new() { leftAnchor = new(mark, 0), rightAnchor = new(mark, .5f) });
        widget.Node.Pivot = new(0, 0);
        widget.Width = 100;
        widget.Height = 520;
        widget.Translate(new(30, 0));
        widget.Revalidate();
        Assert.Equal(box, Box(widget));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_stays_where_it_is_when_it_is_tied_to_something_else(bool rightToLeft)
    {
        Layouts.RightToLeft = rightToLeft;
        var widget = Add(new() { leftAnchor = new(null, .1f), rightAnchor = new(null, .3f) });
        var before = Box(widget);
        widget.SetTarget(AnchorType.Left, mark);
        widget.SetTarget(AnchorType.Top, mark);
        widget.Revalidate();
        Assert.Equal((before, mark), (Box(widget), widget[AnchorType.Left].target));
        widget.SetParent(mark);
        Assert.Equal((before, mark), (Box(widget), widget.Node.Parent));

        // With the edge that it is next to.
        mark.SetSize(300, null);
        widget.Revalidate();
        Assert.Equal(rightToLeft ? "800,0 200×500" : "0,0 200×500", Box(widget));
    }

    [Fact]
    public void It_can_have_other_edges_and_limits_where_the_language_runs_to_the_left()
    {
        var widget = Add(new() { rightAnchor = new(null, .3f), persianMaxWidth = 250 });
        widget.persianAnchors[AnchorType.Left] = new(null, .5f);
        Assert.Equal("0,0 300×500", Box(widget));
        Layouts.RightToLeft = true;
        widget.Revalidate();
        Assert.Equal("500,0 250×500", Box(widget));
    }

    [Fact]
    public void Two_that_are_tied_to_each_other_come_to_rest()
    {
        var one = Add(new() { isStatic = false });
        var other = Add(new() { leftAnchor = new(one, .5f), isStatic = false });
        one.rightAnchor = new(other, 1);
        engine.Run(3);
        Assert.Equal(("0,0 1000×500", "500,0 500×500"), (Box(one), Box(other)));
    }
}
