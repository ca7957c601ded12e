using System.Numerics;
using Tarnhook.Engine;
using static Tarnhook.Engine.At;

namespace Tarnhook.Engine.Tests;

public class LayoutTests
{
    static string Boxes(Node group) =>
        string.Join(
            " ",
            group.Children.Select(c =>
            {
                var r = c.RectIn(group);
                // From the upper left corner, as groups count.
                return $"{r.X - group.Rect.X:0.#},{group.Rect.YMax - r.YMax:0.#},{r.Width:0.#},{r.Height:0.#}";
            })
        );

    static Node Group(LayoutGroup group, params (float Min, float Preferred, float Flexible)[] cells)
    {
        var node = SceneTree.Top.Child(Centre(200, 100));
        foreach (var (min, preferred, flexible) in cells)
            node.Child(Centre(30, 20))
                .Add(
                    new LayoutItem
                    {
                        Min = new(min),
                        Preferred = new(preferred),
                        Flexible = new(flexible),
                    }
                );
        node.Add(group);
        return node;
    }

    sealed class Multiplies : Component
    {
        protected override void WhenResized()
        {
            if (Node.Parent!.Children.Count < 4)
                Node.Parent.Child(Centre(30, 20));
        }
    }

    [Fact]
    public void Whoever_reads_from_right_to_left_has_the_whole_window_mirrored_but_no_picture()
    {
        using var host = new Headless();
        Layouts.RightToLeft = true;
        try
        {
            var window = SceneTree.Top.Child(Centre(200, 100));
            window.Child(Left(50).Inset(10, 0, 0, 0));
            window.Child(Spot(0, 1, 20, 20).InRightToLeft(Spot(0, 1, 40, 20)));
            Assert.Equal("140,0,50,100 0,0,40,20", Boxes(window));
            var group = Group(new HorizontalGroup { ControlWidth = true }, (10, 40, 0), (10, 60, 0));
            host.Run();
            Assert.Equal("160,0,40,20 100,0,60,20", Boxes(group));
            var label = window
                .Child(Fill)
                .Add(
                    new Label
                    {
                        Text = "7 → 8",
                        Style = new() { Align = new(0, .5f) },
                    }
                );
            Assert.Equal(200, label.Block.Lines[0].Box.XMax - label.Node.Rect.X, .5f);

            var scene = SceneTree.Top.Child();
            scene.KeepsSides = true;
            scene.Place(Centre(200, 100));
            scene.Child(Left(50));
            Assert.Equal("0,0,50,100", Boxes(scene));
        }
        finally
        {
            Layouts.RightToLeft = false;
        }
    }

    [Fact]
    public void Who_hears_of_a_new_size_may_add_to_what_is_being_placed()
    {
        using var host = new Headless();
        var group = Group(new HorizontalGroup { ControlWidth = true }, (10, 40, 0), (10, 40, 0));
        group.Children[0].Add(new Multiplies());
        host.Run();
        Assert.Equal("0,0,40,20 40,0,40,20 80,0,0,20", Boxes(group));
    }

    public static TheoryData<string, LineGroup, string> Lines =>
        new()
        {
            {
                "own sizes",
                new HorizontalGroup { Spacing = 5 },
                "0,0,30,20 35,0,30,20"
            },
            {
                "own sizes, in the middle",
                new HorizontalGroup { Align = new(0.5f, 0.5f) },
                "70,40,30,20 100,40,30,20"
            },
            {
                "own sizes, spread",
                new HorizontalGroup { ExpandWidth = true },
                "0,0,30,20 100,0,30,20"
            },
            {
                "wished sizes in padding, to the right",
                new HorizontalGroup
                {
                    Padding = new(10, 20, 30, 40),
                    ControlWidth = true,
                    Align = new(1, 0),
                },
                "70,40,40,20 110,40,60,20"
            },
            {
                "all room taken",
                new HorizontalGroup
                {
                    ControlWidth = true,
                    ControlHeight = true,
                    ExpandWidth = true,
                    ExpandHeight = true,
                },
                "0,0,90,100 90,0,110,100"
            },
            {
                "a column",
                new VerticalGroup { Spacing = 8, Align = new(1, 1) },
                "170,0,30,20 170,28,30,20"
            },
            {
                "too little room: between least and preferred",
                new VerticalGroup { ControlHeight = true, Padding = new(0, 0, 0, 40) },
                "0,0,30,25 0,25,30,35"
            },
        };

    [Theory]
    [MemberData(nameof(Lines))]
    public void A_line_gives_its_cells_their_places(string name, LineGroup group, string expected)
    {
        using var host = new Headless();
        var node = Group(group, (10, 40, -1), (10, 60, -1));
        node.Name = name;
        host.Run();
        Assert.Equal(expected, Boxes(node));
    }

    [Fact]
    public void A_grid_breaks_its_rows_and_leaves_out_what_is_off_or_ignored()
    {
        using var host = new Headless();
        var node = Group(
            new GridGroup { CellSize = new(60, 30), Spacing = new(10, 5) },
            default,
            default,
            default,
            default,
            default
        );
        node.Children[1].Active = false;
        node.Children[3].Get<LayoutItem>()!.Ignore = true;
        host.Run();
        Assert.Equal("0,0,60,30 85,40,30,20 70,0,60,30 85,40,30,20 140,0,60,30", Boxes(node));
        // As lists read it back: from the upper left corner, by anchored position, size and pivot.
        var cell = node.Children[2];
        cell.Pivot = new(0.2f, 0.7f);
        node.SetSize(201, null);
        host.Run();
        Assert.Equal(70, cell.AnchoredPosition.X - cell.SizeDelta.X * cell.Pivot.X, 3);
        Assert.Equal(0, -cell.AnchoredPosition.Y - cell.SizeDelta.Y * (1 - cell.Pivot.Y), 3);

        node.SetSize(130, null);
        host.Run();
        Assert.Equal("0,35,60,30", Boxes(node).Split(' ')[4]);
    }

    /// <summary>Else seven where five fit are a row of five and a remnant of two.</summary>
    [Theory]
    [InlineData(7, false, "5 2")]
    [InlineData(7, true, "4 3")]
    [InlineData(5, true, "5")]
    [InlineData(11, true, "4 4 3")]
    public void A_grid_can_have_rows_of_equal_length(int cells, bool isEven, string rows)
    {
        using var host = new Headless();
        var node = Group(new GridGroup { CellSize = new(36, 10), IsEven = isEven }, new (float, float, float)[cells]);
        host.Run();
        Assert.Equal(
            rows,
            string.Join(' ', node.Children.GroupBy(cell => cell.AnchoredPosition.Y).Select(row => row.Count()))
        );
    }

    /// <summary>Unknown to the outer group: a plain node lies between.</summary>
    [Fact]
    public void A_group_inside_a_cell_follows_the_size_that_the_cell_is_given()
    {
        using var host = new Headless();
        var outer = SceneTree.Top.Child(Centre(200, 100));
        outer.Add(
            new HorizontalGroup
            {
                ControlWidth = true,
                ExpandWidth = true,
                ControlHeight = true,
                ExpandHeight = true,
            }
        );
        var inner = outer.Child("cell").Child("inner");
        inner.Add(new HorizontalGroup { Align = new(1, 1) });
        inner.Child(Centre(30, 20));
        host.Run();
        Assert.Equal("170,0,30,20", Boxes(inner));
        outer.SetSize(300, 100);
        host.Run();
        Assert.Equal("270,0,30,20", Boxes(inner));
    }

    [Fact]
    public void A_column_grows_with_its_text_within_the_frame()
    {
        using var host = new Headless();
        var column = SceneTree.Top.Child(Centre(200, 0).Turn(0.5f, 1));
        column.Add(new FitContent { Height = true });
        column.Add(
            new VerticalGroup
            {
                Padding = new(10, 10, 10, 10),
                ControlWidth = true,
                ControlHeight = true,
                ExpandWidth = true,
            }
        );
        var text = column.Text(Fill, new TextStyle { Size = 20, LineHeight = 1 }, "Perch");
        host.Run();
        Assert.Equal(new Vector2(200, 40), column.Size);
        text.Text = "Perch, pike, zander, eel, tench and carp";
        host.Run();
        Assert.Equal(new Vector2(200, 60), column.Size);
        Assert.Equal(new Vector2(180, 40), text.Node.Size);
    }

    sealed class Bad : LayoutGroup
    {
        protected override void Measure(int axis) => throw new InvalidOperationException("measure");

        protected override void Place(int axis) => throw new InvalidOperationException("place");
    }

    sealed class BadPicture : Visual
    {
        protected override void Paint(SkiaSharp.SKCanvas c, Vector2 size, SkiaSharp.SKPaint paint)
        {
            c.Save();
            c.Scale(100);
            throw new InvalidOperationException("paint");
        }
    }

    [Fact]
    public void An_exception_in_a_group_or_a_painting_leaves_the_rest_of_the_frame_whole()
    {
        using var host = new Headless(100, 100);
        using var shown = new MemoryPresenter(100, 100);
        var canvas = SceneTree.Top.Child();
        canvas.Add(new Canvas());
        canvas.Add(new BadPicture());
        canvas.Child().Add(new Bad());
        canvas.Box(Fill, new Colour(0, 0, 1));
        host.Run();
        shown.Next();
        Assert.Equal(
            ["measure", "place", "measure", "place", "paint"],
            host.Faults.Select(f => f.Split(": ")[1].Split('\n')[0])
        );
        Assert.Equal(0xFF0000FF, shown.Pixels[50 * 100 + 50]);
        host.Faults.Clear();
    }
}
