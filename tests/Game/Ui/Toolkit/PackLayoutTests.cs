using System.Numerics;
using Tarnhook.Ui.Toolkit;

namespace Tarnhook.Tests.Ui.Toolkit;

/// <summary>Rows of elements in a room of 100 × 100.</summary>
public sealed class PackLayoutTests : IDisposable
{
    readonly Headless engine = new();
    readonly Node room = SceneTree.Top.Child(At.Centre(100, 100));

    public void Dispose() => engine.Dispose();

    /// <summary>From the upper left corner.</summary>
    string Places() =>
        string.Join(
            " ",
            room.Children.Where(c => c.Active)
                .Select(c => c.RectIn(room))
                .Select(r => $"{r.X - room.Rect.X:0.##},{room.Rect.YMax - r.YMax:0.##}")
        );

    void Fill(params (float Width, float Height)[] elements)
    {
        foreach (var (width, height) in elements)
            room.Child(At.Centre(width, height));
    }

    [Theory]
    [InlineData(0, 1, "0,0 45,0 0,25 45,25")]
    [InlineData(1, 0, "15,45 60,45 15,70 60,70")]
    [InlineData(.5f, .5f, "7.5,22.5 52.5,22.5 7.5,47.5 52.5,47.5")]
    public void Rows_are_as_long_as_there_is_room_and_stand_together(float x, float y, string places)
    {
        Fill((40, 20), (40, 10), (40, 30), (40, 30));
        room.Add(
            new PackLayout
            {
                Align = new(x, y),
                elementSeparation = 5,
                lineSeparation = 5,
            }
        );
        engine.Run();
        Assert.Equal(places, Places());
    }

    [Fact]
    public void What_is_a_little_too_long_stays_and_what_is_longer_than_the_room_has_a_row_of_its_own()
    {
        Fill((60, 10), (40.05f, 10), (120, 10), (20, 10), (80.2f, 10));
        room.Add(new PackLayout());
        engine.Run();
        Assert.Equal("0,0 60,0 0,10 0,20 0,30", Places());
    }

    [Fact]
    public void It_follows_what_comes_and_goes_and_can_be_as_large_as_its_contents()
    {
        Fill((40, 20), (50, 20), (40, 20));
        room.Children[0].Add(new LayoutItem { Preferred = new(30, 20) });
        room.Children[1].Active = false;
        room.Add(new PackLayout { Padding = new(5, 6, 7, 8) });
        room.Add(new FitContent { Width = true, Height = true });
        engine.Run();
        Assert.Equal(("5,6 35,6", new Vector2(82, 34)), (Places(), room.Size));
        room.Children[1].Active = true;
        room.Children[2].Add(new LayoutItem { Ignore = true });
        engine.Run();
        Assert.Equal(new Vector2(92, 34), room.Size);
    }

    [Fact]
    public void A_line_stands_between_each_two_that_are_seen()
    {
        Fill((20, 10), (20, 10), (20, 10));
        var elements = room.Children.ToArray();
        var line = new Template<HitBox>(
            "test/line",
            ui =>
            {
                ui.Place(At.Centre(2, 10));
                return new();
            }
        );
        room.Add(new AdvancedHorizontalLayout { separator = line, Spacing = 10 });
        engine.Run(2);
        Assert.Equal("0,0 30,0 60,0 24,45 54,45", Places());
        elements[1].Active = false;
        engine.Run(2);
        Assert.Equal("0,0 30,0 24,45", Places());
    }

    [Fact]
    public void Elements_are_made_once_and_kept_for_later()
    {
        var template = new Template<HitBox>("test/element", _ => new());
        var elements = new List<HitBox>();
        elements.EnsureElementsCount(template, room, 3);
        elements.EnsureElementsCount(template, room, 1);
        Assert.Equal([true, false, false], elements.Select(e => e.Node.Active));
        elements.EnsureElementsCount(template, room, 4);
        Assert.Equal((4, 4), (room.Children.Count, elements.Count(e => e.Node.Active)));
    }
}
