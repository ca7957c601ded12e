using System.Numerics;

namespace Tarnhook.Framework.Tests.Lists;

public class LayoutGeneratorTests
{
    sealed class Sizes(params Vector2[] sizes) : ViewContainerItemsSource
    {
        public int Count => sizes.Length;

        public Vector2 GetElementSize(int position) => sizes[position];

        public bool HasElementValue(int position, string key) => false;

        public object? GetElementValue(int position, string key) => null;
    }

    static string Places(RecycleViewLayoutGenerator generator, Vector2 room, params Vector2[] sizes)
    {
        var data = new RecycleViewLayoutGeneratorData();
        generator.Generate(room, new Sizes(sizes), data);
        return string.Join(" ", data.Elements.Select(e => $"{e.X},{e.Y}")) + $" = {data.Width}x{data.Height}";
    }

    [Fact]
    public void A_row()
    {
        var row = new HorizontalRecycleViewLayoutGenerator
        {
            Spacing = 5,
            Padding = new() { Left = 10, Right = 20 },
        };
        Assert.Equal("10,0 45,0 = 75x0", Places(row, new(200, 100), new(30, 10), new(10, 30)));
        Assert.Equal(" = 30x0", Places(row, new(200, 100)));
        row.ReverseArrangement = true;
        Assert.Equal("25,0 10,0 = 75x0", Places(row, new(200, 100), new(30, 10), new(10, 30)));
        row.AlignItems = row.JustifyContent = HorizontalRecycleViewLayoutGenerator.Alignment.Center;
        Assert.Equal("25,45 10,35 = 75x0", Places(row, new(200, 100), new(30, 10), new(10, 30)));
    }

    [Fact]
    public void A_column()
    {
        var column = new VerticalRecycleViewLayoutGenerator
        {
            Spacing = 5,
            Padding = new() { Top = 10, Left = 4 },
            JustifyContent = VerticalRecycleViewLayoutGenerator.Alignment.Right,
        };
        Assert.Equal("94,10 94,45 = 0x55", Places(column, new(100, 500), new(10, 30), new(10, 10)));
    }

    [Fact]
    public void Lines_that_wrap()
    {
        var flex = new FlexBoxLayoutGenerator { DistanceBetweenElements = 10, DistanceBetweenLines = 5 };
        Vector2 one = new(30, 20),
            tall = new(30, 30);
        string Lines() => Places(flex, new(100, 0), one, tall, one);
        Assert.Equal("10,0 50,0 10,35 = 0x60", Lines());
        flex.AlignItems = AlignItems.Center;
        flex.JustifyContent = JustifyContent.SpaceBetween;
        Assert.Equal("10,5 60,0 10,35 = 0x60", Lines());
        flex.JustifyContent = JustifyContent.FlexEnd;
        Assert.Equal("20,5 60,0 60,35 = 0x60", Lines());
        flex.JustifyContent = JustifyContent.SpaceEvenly;
        Assert.Equal("13.333333,5 56.666668,0 35,35 = 0x60", Lines());
        flex.FlexDirection = FlexBoxLayoutGenerator.SimpleFlexDirection.Column;
        flex.JustifyContent = JustifyContent.FlexStart;
        Assert.Equal("0,10 0,40 35,10 = 70x0", Places(flex, new(0, 90), one, tall, one));
    }

    [Fact]
    public void A_tight_grid()
    {
        var grid = new TightGridViewLayoutGenerator();
        Vector2 one = new(100, 100),
            wide = new(200, 100),
            tall = new(100, 200);
        Assert.Equal("0,0 0,100 100,100 200,0 = 300x0", Places(grid, new(0, 200), wide, one, one, one));
        Assert.Equal("0,0 100,0 200,0 = 300x0", Places(grid, new(0, 200), one, tall, one));
        grid.FillDirection = TightGridViewLayoutGenerator.Direction.Vertical;
        Assert.Equal("0,0 100,0 0,100 = 0x200", Places(grid, new(200, 0), one, one, one));
    }

    [Fact]
    public void Children_of_a_node_can_be_placed_as_a_list_places_its_elements()
    {
        using var engine = new Headless();
        var group = SceneTree.Top.Child(At.Spot(0, 1, 250, 400));
        group.Add(
            new TightGridGeneratorBasedLayoutGroupGroup
            {
                FillDirection = TightGridViewLayoutGenerator.Direction.Vertical,
                CellWidth = 100,
                CellHeight = 50,
            }
        );
        var children = Enumerable.Range(0, 4).Select(i => group.Child(At.Centre(i == 3 ? 200 : 100, 50))).ToArray();
        string Seen() =>
            string.Join(
                " ",
                children.Where(c => c.Active).Select(c => $"{c.RectIn(group).X},{200 - c.RectIn(group).YMax}")
            );
        engine.Run();
        Assert.Equal("-125,0 -25,0 -125,50 -125,100", Seen());
        children[1].Active = false;
        engine.Run();
        Assert.Equal("-125,0 -25,0 -125,50", Seen());
        var newLine = children[2].Add(new LayoutPutMeInNewLine());
        engine.Run();
        Assert.Equal("-125,0 -125,50 -125,100", Seen());
        newLine.Setup(false);
        group.SetSize(450, null);
        engine.Run();
        Assert.Equal("-225,0 -125,0 -25,0", Seen());
    }
}
