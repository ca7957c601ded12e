using System.Numerics;

namespace Tarnhook.Framework.Tests.Lists;

/// <summary>Groups that place the children of a node.</summary>
public sealed class LayoutGroupTests : IDisposable
{
    readonly Headless engine = new();

    public void Dispose() => engine.Dispose();

    /// <summary>Upper left corners: x to the right, y down.</summary>
    string Places(Node group)
    {
        engine.Run();
        return string.Join(
            ' ',
            group.Children.Select(c =>
            {
                var box = c.RectIn(group);
                return $"{box.X - group.Rect.X:0.#},{group.Rect.YMax - box.YMax:0.#}";
            })
        );
    }

    static Node Group(LayoutGroup layout, float width, float height, params Vector2[] children)
    {
        var group = SceneTree.Top.Child(At.Centre(width, height));
        group.Add(layout);
        foreach (var size in children)
            group.Child(At.Centre(size.X, size.Y));
        return group;
    }

    [Theory]
    [InlineData(FlexDirection.Row, FlexWrap.Wrap, JustifyContent.FlexStart, "0,0 50,0 0,25")]
    [InlineData(FlexDirection.Row, FlexWrap.NoWrap, JustifyContent.FlexEnd, "0,0 50,0 100,0")]
    [InlineData(FlexDirection.Row, FlexWrap.Wrap, JustifyContent.FlexEnd, "10,0 60,0 60,25")]
    [InlineData(FlexDirection.Row, FlexWrap.Wrap, JustifyContent.SpaceBetween, "0,0 60,0 0,25")]
    [InlineData(FlexDirection.Row, FlexWrap.Wrap, JustifyContent.SpaceAround, "2.5,0 57.5,0 30,25")]
    [InlineData(FlexDirection.RowReverse, FlexWrap.Wrap, JustifyContent.FlexStart, "60,0 10,0 60,25")]
    [InlineData(FlexDirection.Row, FlexWrap.WrapReverse, JustifyContent.FlexStart, "0,80 50,80 0,55")]
    [InlineData(FlexDirection.Column, FlexWrap.Wrap, JustifyContent.FlexStart, "0,0 0,30 0,60")]
    public void Lines_that_wrap(FlexDirection direction, FlexWrap wrap, JustifyContent justify, string expected)
    {
        var flex = new FlexBoxLayoutGroup
        {
            FlexDirection = direction,
            FlexWrap = wrap,
            JustifyContent = justify,
            DistanceBetweenElements = 10,
            DistanceBetweenLines = 5,
        };
        Assert.Equal(expected, Places(Group(flex, 100, 100, new(40, 20), new(40, 20), new(40, 20))));
    }

    [Fact]
    public void Children_say_where_they_want_to_stand_in_their_lines()
    {
        var group = Group(new FlexBoxLayoutGroup(), 100, 100, new(20, 20), new(20, 20), new(20, 20), new(20, 20));
        var children = group.Children.ToArray();
        children[0].Add(new LayoutOrder { Order = 5 });
        children[2].Add(new LayoutPutMeInNewLine());
        children[3].Add(new LayoutBreakLineAfterMe());
        Assert.Equal("0,40 0,0 0,20 20,20", Places(group));
    }

    [Theory]
    [InlineData(JustifyLines.SpaceBetween, 0, "0,0 0,40 0,80")]
    [InlineData(JustifyLines.SpaceAround, 0, "0,6.7 0,40 0,73.3")]
    [InlineData(JustifyLines.SpaceEvenly, 0, "0,10 0,40 0,70")]
    [InlineData(JustifyLines.SpaceBetween, 8, "0,0 0,28 0,56")]
    public void Lines_share_the_room_that_is_left(JustifyLines justify, float most, string expected) =>
        Assert.Equal(
            expected,
            Places(
                Group(
                    new FlexBoxLayoutGroup
                    {
                        JustifyLines = justify,
                        DistanceBetweenLines = 3,
                        LineDistanceLimits = new(0, most),
                    },
                    50,
                    100,
                    new(40, 20),
                    new(40, 20),
                    new(40, 20)
                )
            )
        );

    [Fact]
    public void Lines_hold_as_many_as_they_may_or_all_the_same()
    {
        Vector2[] seven = [.. Enumerable.Repeat(new Vector2(10, 10), 7)];
        Assert.Equal(
            "0,0 10,0 20,0 0,10 10,10 20,10 0,20",
            Places(Group(new FlexBoxLayoutGroup { MaxElementsInLine = 3 }, 100, 100, seven))
        );
        // Five and two would fit.
        Assert.Equal(
            "0,0 10,0 20,0 30,0 0,10 10,10 20,10",
            Places(Group(new FlexBoxLayoutGroup { SameItemCountInEachRow = true }, 50, 100, seven))
        );
        // Together a hair wider than the group.
        var sixths = Enumerable.Repeat(new Vector2(1000f / 6, 10), 6).ToArray();
        Assert.EndsWith(" 833.3,0", Places(Group(new FlexBoxLayoutGroup(), 1000, 100, sixths)));
    }

    [Fact]
    public void Pivots_stand_on_one_line_and_a_title_in_the_middle_of_its_own()
    {
        var group = Group(
            new FlexBoxLayoutGroup { AlignItems = AlignItems.Baseline },
            100,
            100,
            new(60, 10),
            new(20, 20),
            new(20, 40)
        );
        var children = group.Children.ToArray();
        children[0].Add(new LayoutCentreMeIfAlone());
        children[0].Add(new LayoutBreakLineAfterMe());
        children[2].Pivot = new(.5f, .25f);
        Assert.Equal("20,0 0,30 20,10", Places(group));
    }

    [Fact]
    public void Lines_take_their_distance_behind_them_too()
    {
        var group = Group(new FlexBoxLayoutGroup { DistanceBetweenLines = 5 }, 50, 100, new(40, 20), new(40, 20));
        engine.Run();
        Assert.Equal(50, Layouts.Wish(group, 1).Preferred);
        group.Children[1].Add(new LayoutBreakLineAfterMe());
        engine.Run();
        Assert.Equal(55, Layouts.Wish(group, 1).Preferred);
    }

    [Fact]
    public void A_group_hears_when_what_it_holds_grows()
    {
        var group = Group(new FlexBoxLayoutGroup(), 100, 100, new(20, 20), new(20, 20));
        group.Add(new TrackChildrenSize());
        Assert.Equal("0,0 20,0", Places(group));
        group.Children[0].SetSize(50, null);
        Assert.Equal("0,0 50,0", Places(group));
        group.Child(At.Centre(20, 20));
        engine.Run();
        group.Children[2].SetSize(40, null);
        Assert.Equal("0,0 50,0 0,20", Places(group));
    }

    [Fact]
    public void A_ring_that_is_turned()
    {
        var clock = new ClockLayoutGroup();
        var ring = Group(clock, 200, 200, new(20, 20), new(20, 20), new(20, 20), new(20, 20));
        Assert.Equal("190,90 90,190 -10,90 90,-10", Places(ring));
        clock.Rotation = 90;
        Assert.Equal("90,190 -10,90 90,-10 190,90", Places(ring));
    }
}
