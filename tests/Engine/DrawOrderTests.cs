using System.Numerics;
using static Tarnhook.Engine.At;

namespace Tarnhook.Engine.Tests;

public class DrawOrderTests
{
    static readonly Vector2 Middle = new(100, 50);

    static string Painted() =>
        string.Join(' ', FrameLoop.Shown.Items.ToArray().Select(i => i.Visual.Node.Name).Where(n => n.Length > 0));

    static string Hits(Vector2 at)
    {
        List<Hit> hits = [];
        Pointer.Hits(at, hits);
        return string.Join(' ', hits.Select(h => h.Node.Name));
    }

    static Canvas Root(string name, string layer = "", int order = 0, bool byDepth = false)
    {
        var node = SceneTree.Top.Child(name);
        node.Add(new Box());
        if (byDepth)
            node.Place(new Rect(0, 0, 200, 100));
        return node.Add(
            new Canvas
            {
                SortingLayer = layer,
                Order = order,
                ByDepth = byDepth,
            }
        );
    }

    [Fact]
    public void Canvases_are_sorted_by_layer_then_order_then_tree_and_the_pointer_finds_the_topmost()
    {
        using var host = new Headless(200, 100);
        Canvas.DefineLayers("", "window", "popup");
        Root("popup", "popup", -5);
        Root("window2", "window", 200);
        var window = Root("window1", "window", 100);
        Root("scene");
        window.Child("title").Add(new Box());
        host.Run();
        Assert.Equal("scene window1 title window2 popup", Painted());
        Assert.Equal("popup", Hits(Middle));

        SceneTree.Top.Find("popup")!.Active = false;
        window.Order = 300;
        host.Run();
        Assert.Equal("scene window2 window1 title", Painted());
        Assert.Equal("title", Hits(Middle));
        Canvas.DefineLayers("");
    }

    [Fact]
    public void A_nested_canvas_belongs_to_the_one_above_unless_it_sorts_on_its_own()
    {
        using var host = new Headless(200, 100);
        var root = Root("root");
        var clip = root.Clip(Left(10));
        var nested = clip.Child(Centre(50, 50).Along(60), "nested");
        nested.Add(new Box());
        var canvas = nested.Add(new Canvas { Order = 5 });
        root.Child("last").Add(new Box());
        host.Run();
        // Inside the clip area nothing of it is left.
        Assert.Equal("root last", Painted());

        canvas.Own = true;
        host.Run();
        Assert.Equal("root last nested", Painted());
        Assert.Equal("nested", Hits(new Vector2(60, 50)));
    }

    [Fact]
    public void Elements_of_the_toolkit_lie_by_depth_and_a_canvas_shields_them()
    {
        using var host = new Headless(200, 100);
        var toolkit = Root("toolkit", byDepth: true);
        foreach (
            var (name, z) in (ReadOnlySpan<(string, float)>)[("near", -5), ("far", 5), ("level", 0), ("beside", 0)]
        )
        {
            var node = toolkit.Child(name);
            node.Add(new Box());
            node.Position = node.Position with { Z = z };
        }
        host.Run();
        Assert.Equal("far toolkit level beside near", Painted());
        Assert.Equal("near beside level toolkit far", Hits(Middle));

        var popup = Root("popup", order: 1);
        host.Run();
        Assert.Equal("popup", Hits(Middle));
        popup.TakesPointer = false;
        host.Run();
        Assert.Equal("near beside level toolkit far", Hits(Middle));
    }

    [Theory]
    [InlineData(60, 30, "box")]
    [InlineData(41, 11, "root")]
    [InlineData(10, 50, "root")]
    [InlineData(150, 50, "turned")]
    [InlineData(150, 12, "root")]
    public void The_pointer_sees_round_clips_and_turned_boxes(float x, float y, string expected)
    {
        using var host = new Headless(200, 100);
        var root = Root("root");
        var clip = root.Clip(Spot(0, 0, 60, 80).Along(40).Up(10));
        clip.Radius = 20;
        clip.Child("box").Add(new Box());
        var turned = root.Child(Spot(0, 0, 40, 80).Along(130).Up(10), "turned");
        turned.Euler = new Vector3(0, 0, 90);
        turned.Add(new Box());
        host.Run();
        Assert.Equal(expected, Hits(new Vector2(x, y)));
    }

    [Fact]
    public void An_eye_draws_upright_pictures_smaller_with_distance()
    {
        using var host = new Headless(400, 200);
        var scene = SceneTree.Top.Child();
        var eye = scene.Child().Add(new Eye { FieldOfView = 90 });
        eye.Node.Position = new(0, 5, 0);
        scene.Add(new Canvas { Eye = eye });
        var boat = new Node("boat");
        boat.SetParent(scene);
        boat.Add(new Box());
        boat.SetSize(2, 1);
        boat.Position = new(10, 5, 20);
        boat.Euler = new(0, 70, 0);
        host.Run();

        // At depth 20 the view is 40 units high: 5 pixels to a unit, 10 units to the right.
        var item = FrameLoop.Shown.Items[0];
        Assert.Equal(new Rect(245, 97.5f, 10, 5), item.Area);
        Assert.Equal(new Vector2(250, 100), boat.ToScreen(default));
        Assert.Equal("boat", Hits(new(250, 100)));
        Assert.Equal(20, eye.ToScreen(boat.WorldPosition).Z, 3);
        Assert.True(Vector3.Distance(boat.WorldPosition, eye.ToWorld(new(250, 100), 20)) < 1e-3f);

        // Wherever it looks: what is slanting even by a rounding error takes several times as long to paint.
        for (float aside = -5; aside < 5; aside += .37f)
        {
            eye.Node.Euler = new(1.37f, aside, 0);
            host.Run();
            Assert.Equal((0, 0), (FrameLoop.Shown.Items[0].Paper.M12, FrameLoop.Shown.Items[0].Paper.M21));
        }

        eye.Node.Euler = new(0, 180, 0);
        host.Run();
        Assert.Equal("", Painted());
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(-1, 1)]
    [InlineData(1, -1)]
    [InlineData(-1, -1)]
    public void Turned_pictures_lie_right_in_worlds_that_lie_the_other_way_round(int outer, int inner)
    {
        using var host = new Headless(400, 200);
        var scene = SceneTree.Top.Child();
        scene.Add(new Canvas { Eye = scene.Child().Add(new Eye { FieldOfView = 90 }) });
        var world = scene.Child();
        (world.Position, world.Scale, world.Euler) = (new(0, 0, 100), new(outer, 1, 1), new(0, 0, 20));
        var wave = world.Child();
        (wave.Scale, wave.Euler) = (new(inner, 1, 1), new(0, 0, 40));
        var fish = wave.Child(Centre(60, 20));
        fish.Euler = new(0, 0, 25);

        // The line is tied to a point of the world, and the fish is painted around it.
        var mouth = new Vector2(30, 2);
        var painted = fish.FromScreen(fish.ToScreen(new(mouth, 0)));
        Assert.True(Vector2.Distance(mouth, painted) < 1e-2f, $"{painted}");
    }

    /// <summary>A design of 1536 × 2048 units, 4 world units wide: through either kind of eye it fills a window of its shape.</summary>
    [Theory]
    [InlineData(0, 60)]
    [InlineData(4f * 2048 / 1536, 0)]
    public void A_toolkit_tree_fills_the_window_through_its_eye(float height, float fieldOfView)
    {
        using var host = new Headless(600, 800);
        var root = SceneTree.Top.Child("toolkit");
        root.Place(new Rect(-768, -1024, 1536, 2048));
        root.Scale = new(4f / 1536);
        var eye = root.Child(Centre(0, 0)).Add(new Eye { Height = height, FieldOfView = fieldOfView });
        eye.Node.Position = new(0, 0, fieldOfView > 0 ? -2048 / (2 * MathF.Tan(MathF.PI / 6)) : -10);
        root.Add(new Canvas { Eye = eye, ByDepth = true });
        root.Add(new Box());
        root.Child(Spot(1, 0, 153.6f, 204.8f), "corner").Add(new Box());
        host.Run();
        Assert.Equal("toolkit corner", Painted());
        var (all, corner) = (FrameLoop.Shown.Items[0].Area, FrameLoop.Shown.Items[1].Area);
        Assert.True(Vector2.Distance(all.Size, new(600, 800)) < 0.1f, $"{all}");
        Assert.True(Vector2.Distance(corner.Min, new(540, 720)) < 0.1f, $"{corner}");
        Assert.Equal("corner toolkit", Hits(new(590, 10)));
    }

    [Fact]
    public void A_visual_can_be_cut_by_hand_in_the_space_of_its_canvas()
    {
        using var host = new Headless(400, 200);
        var root = Root("root");
        var tip = root.Clip(Left(10)).Box(Centre(400, 200).Along(195), Colour.White);
        tip.Node.Name = "tip";
        tip.IgnoreClip = true;
        tip.HandClip = new Rect(0, 0, 50, 100);
        host.Run();
        Assert.Equal(new Rect(200, 0, 50, 100), FrameLoop.Shown.Items[1].Area);
        Assert.Equal("tip", Hits(new(220, 150)));
        Assert.Equal("root", Hits(new(190, 150)));
    }

    [Fact]
    public void A_canvas_fills_the_window_in_units_of_its_reference()
    {
        using var host = new Headless(960, 600);
        var root = SceneTree.Top.Child();
        root.Add(new CanvasScaler { Reference = new(1920, 1080) });
        root.Add(new Canvas());
        var corner = root.Child(Spot(1, 1, 100, 100));
        Assert.Equal(new Vector2(1920, 1200), root.Size);
        Assert.Equal(new Vector2(960, 600), corner.ToScreen(new Vector3(50, 50, 0)));
        Assert.Equal(new Vector2(-50, -50), corner.FromScreen(new(910, 550)));
        host.Resize(1920, 1080);
        Assert.Equal(new Vector2(1920, 1080), root.Size);
    }
}
