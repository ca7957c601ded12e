using System.Numerics;
using static Tarnhook.Engine.At;

namespace Tarnhook.Engine.Tests;

public class BoxTests
{
    /// <summary>A parent of 200 × 100 whose lower left corner is the origin.</summary>
    static Node Parent(float width = 200, float height = 100)
    {
        var parent = new Node();
        parent.Pivot = Vector2.Zero;
        parent.SetSize(width, height);
        return parent;
    }

    public static TheoryData<string, At, Rect> Places =>
        new()
        {
            { "fill", Fill, new(0, 0, 200, 100) },
            { "fill, inset", Fill.Inset(10, 20, 30, 40), new(10, 40, 160, 40) },
            { "centre", Centre(60, 20), new(70, 40, 60, 20) },
            { "strip above", Top(30), new(0, 70, 200, 30) },
            { "strip below, narrow, raised", Bottom(30).Wide(60).Up(5), new(70, 5, 60, 30) },
            { "strip left moves inwards", Left(40).Inset(10, 5, 0, 15), new(10, 15, 40, 80) },
            { "strip right moves inwards", Right(40).Inset(0, 0, 10, 0), new(150, 0, 40, 100) },
            { "lower right corner", Spot(1, 0, 50, 20), new(150, 0, 50, 20) },
            { "upper left corner, moved", Spot(0, 1, 50, 20).Along(5).Up(-7), new(5, 73, 50, 20) },
            { "corner with another size", Spot(1, 1, 50, 20).Wide(10).High(10), new(190, 90, 10, 10) },
            { "turned around its corner", Centre(60, 20).Turn(0, 1), new(70, 40, 60, 20) },
        };

    [Theory]
    [MemberData(nameof(Places))]
    public void A_place_gives_the_box(string name, At at, Rect expected)
    {
        var parent = Parent();
        Assert.Equal(expected, parent.Child(at, name).RectIn(parent));
    }

    [Fact]
    public void Anchors_offsets_and_sizes_describe_the_same_box()
    {
        var parent = Parent();
        var node = parent.Child(Fill);
        node.Pivot = new(0.25f, 0.5f);
        node.AnchorMin = new(0.5f, 0);
        Assert.Equal(new Rect(100, 0, 100, 100), node.RectIn(parent));
        node.OffsetMin = new(10, 5);
        node.OffsetMax = new(-20, -15);
        Assert.Equal(new Rect(110, 5, 70, 80), node.RectIn(parent));
        Assert.Equal(new Vector2(-30, -20), node.SizeDelta);

        // Grows around the pivot, a quarter to the left.
        node.SetSize(110, null);
        Assert.Equal(new Rect(100, 5, 110, 80), node.RectIn(parent));
        parent.SetSize(400, null);
        Assert.Equal(new Rect(200, 5, 210, 80), node.RectIn(parent));
        node.Position += new Vector3(1, 2, 3);
        Assert.Equal(new Rect(201, 7, 210, 80), node.RectIn(parent));
    }

    [Fact]
    public void A_box_placed_in_the_parents_space_stays_until_it_is_placed_again()
    {
        var parent = new Node();
        parent.SetSize(200, 100);
        var node = parent.Child();
        node.Place(new Rect(-10, -20, 30, 40));
        parent.SetSize(1000, 500);
        Assert.Equal(new Rect(-10, -20, 30, 40), node.RectIn(parent));
        node.SetSize(50, null);
        Assert.Equal(new Rect(-20, -20, 50, 40), node.RectIn(parent));
        node.Place(Fill);
        Assert.Equal(new Vector2(1000, 500), node.Size);
    }

    [Theory]
    [InlineData(80, 100, 1, -20)]
    [InlineData(76, 100, 1, -24)]
    [InlineData(75, 100, 0.5f, 25)]
    [InlineData(25, 100, 0, 25)]
    [InlineData(-5, 100, 0, -5)]
    public void An_edge_is_tied_to_the_nearest_part_of_its_reference(
        float edge,
        float size,
        float fraction,
        float offset
    ) => Assert.Equal(new BoxEdge(fraction, offset), BoxSolver.Nearest(edge + 7, 7, size));

    [Theory]
    [InlineData(Aspect.None, 2, 100, 100)]
    [InlineData(Aspect.HeightFollows, 2, 100, 50)]
    [InlineData(Aspect.WidthFollows, 2, 200, 100)]
    [InlineData(Aspect.Cover, 2, 200, 100)]
    [InlineData(Aspect.Contain, 2, 100, 50)]
    [InlineData(Aspect.Cover, 0.5f, 100, 200)]
    [InlineData(Aspect.Contain, 0.5f, 50, 100)]
    public void A_kept_aspect_leaves_the_pivot_where_it_is(Aspect mode, float aspect, float width, float height)
    {
        var box = BoxSolver.Keep(new Rect(10, 10, 100, 100), new(0.5f, 1), aspect, mode);
        Assert.Equal(new Rect(60 - width / 2, 110 - height, width, height), box);
    }

    [Fact]
    public void Limits_hold_the_lower_left_corner_and_the_minimum_wins()
    {
        var box = new Rect(5, 6, 100, 100);
        Assert.Equal(new Rect(5, 6, 200, 50), BoxSolver.Limit(box, 200, 150, null, 50));
        Assert.Equal(box, BoxSolver.Limit(box, 10, 150, null, null));
    }

    /// <summary>As followers do it: a corner of another node, seen in one's own space, is added to both offsets.</summary>
    [Fact]
    public void A_node_can_be_pinned_to_a_corner_of_another_by_its_offsets()
    {
        var root = Parent(1000, 800);
        var followed = root.Child(Spot(0.5f, 0.5f, 100, 40)).Child(Spot(1, 1, 50, 20));
        var badge = root.Child(Left(30).High(30));
        for (int i = 0; i < 2; i++)
        {
            var corner = badge.FromWorld(followed.ToWorld(new Vector3(followed.Rect.At(1, 1), 0)));
            var shift = new Vector2(corner.X, corner.Y);
            badge.OffsetMax += shift;
            badge.OffsetMin += shift;
            Assert.Equal(new Rect(535, 405, 30, 30), badge.RectIn(root));
        }
    }

    [Fact]
    public void Sizes_below_are_current_before_anyone_is_told()
    {
        using var host = new Headless();
        var outer = SceneTree.Top.Child(Centre(100, 100));
        var inner = outer.Child(Fill.Inset(10, 10, 10, 10));
        Vector2 seen = default;
        int calls = 0;
        outer.Add(new Resized(() => (seen, calls) = (inner.Size, calls + 1)));
        outer.SetSize(300, 200);
        outer.SetSize(300, 200);
        outer.Position += Vector3.One;
        Assert.Equal(new Vector2(280, 180), seen);
        Assert.Equal(1, calls);
    }

    sealed class Resized(Action told) : Component
    {
        protected override void WhenResized() => told();
    }

    [Fact]
    public void A_new_parent_can_leave_everything_where_it_is()
    {
        var root = Parent();
        var turned = root.Child(Centre(50, 50));
        turned.Euler = new(0, 0, 90);
        turned.Scale = new(2);
        var node = root.Child(Spot(0, 0, 10, 20));
        var before = node.RectIn(root);
        node.SetParent(turned, keepWorld: true);
        var after = node.RectIn(root);
        Assert.Equal(before.X, after.X, 3);
        Assert.Equal(before.YMax, after.YMax, 3);
        Assert.Equal(270, node.Euler.Z, 2);
    }

    [Theory]
    [InlineData(10, 20, 30)]
    [InlineData(350, 200, 5)]
    [InlineData(0, 90, 0)]
    [InlineData(90, 45, 0)]
    public void Angles_survive_the_way_through_a_rotation(float x, float y, float z)
    {
        var back = Angles.Euler(Angles.Rotation(new(x, y, z)));
        Assert.Equal(x, back.X, 1);
        Assert.Equal(y, back.Y, 1);
        Assert.Equal(z, back.Z, 1);
    }

    [Fact]
    public void Looking_down_and_to_the_right()
    {
        var forward = Vector3.Transform(Vector3.UnitZ, Angles.Rotation(new(30, 0, 0)));
        Assert.True(forward.Y < 0);
        forward = Vector3.Transform(Vector3.UnitZ, Angles.Rotation(new(0, 30, 0)));
        Assert.True(forward.X > 0);
        var way = Vector3.Normalize(new Vector3(1, -2, 3));
        Assert.True(Vector3.Distance(way, Vector3.Transform(Vector3.UnitZ, Angles.Towards(way))) < 1e-5f);
    }
}
