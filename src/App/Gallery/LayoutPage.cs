using Tarnhook.Engine;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class LayoutPage
{
    [GalleryPage("Layout", 30)]
    static void Build(Node page)
    {
        var grid = page.Grid(Fill, 450, 310);

        var places = grid.Cell("Places in a box");
        Tag(places, Left(90).Inset(0, 50, 0, 50), "Left");
        Tag(places, Top(44), "Top");
        Tag(places, Bottom(44).Wide(180), "Bottom, Wide");
        Tag(places, Spot(1, 0.5f, 90, 60), "Spot");
        Tag(places, Centre(110, 60).Along(20), "Centre");

        var row = grid.Cell("In a row, as wide as their texts");
        row.Add(
            new HorizontalGroup
            {
                Spacing = 10,
                Align = new(0.5f, 0.5f),
                ControlWidth = true,
            }
        );
        foreach (string name in (string[])["Perch", "Northern pike", "Eel"])
            Tag(row, Centre(0, 50), name);

        var shared = grid.Cell("Room shared 1 : 2");
        shared.Add(
            new HorizontalGroup
            {
                Spacing = 10,
                ControlWidth = true,
                ControlHeight = true,
                ExpandHeight = true,
            }
        );
        for (int i = 1; i < 3; i++)
            Tag(shared, Fill, i.ToString()).Add(new LayoutItem { Flexible = new(i, 1) });

        var column = grid.Cell("In a column that grows with its text").Child(Top(0).Turn(0.5f, 1));
        column.Add(new Box { Tint = Look.Panel, Radius = 14 });
        column.Add(new FitContent { Height = true });
        column.Add(
            new VerticalGroup
            {
                Padding = new(14, 10, 14, 10),
                Spacing = 6,
                ControlWidth = true,
                ControlHeight = true,
                ExpandWidth = true,
            }
        );
        column.Text(Fill, Look.Text, "Tench");
        column
            .Text(Fill, Look.Note, "")
            .Node.Add(
                new Teller { Words = "It likes warm, quiet water and takes the lure slowly. Wait for the second pull." }
            );

        var cells = grid.Cell("A grid");
        cells.Add(new GridGroup { CellSize = new(60), Spacing = new(8) });
        for (int i = 1; i <= 14; i++)
            Tag(cells, Fill, i.ToString());

        var mixed = grid.Cell("One left out, one turned off");
        mixed.Add(new VerticalGroup { Spacing = 8 });
        for (int i = 1; i <= 4; i++)
        {
            var tag = Tag(mixed, Centre(120, 44), i.ToString());
            tag.Active = i != 2;
            if (i == 3)
            {
                tag.Add(new LayoutItem { Ignore = true });
                tag.Place(Spot(1, 0.5f, 80, 80));
            }
        }
    }

    static Node Tag(INode into, At at, string text)
    {
        var box = into.Box(at, Look.Blue);
        box.Radius = 12;
        box.Node.Add(
            new HorizontalGroup
            {
                Padding = new(14, 0, 14, 0),
                ControlWidth = true,
                ControlHeight = true,
                ExpandWidth = true,
                ExpandHeight = true,
            }
        );
        box.Text(Fill, Look.Text with { Size = 24, Wrap = false }, text);
        return box;
    }

    /// <summary>Says its words one after another, and begins again.</summary>
    sealed class Teller : Component
    {
        public required string Words { get; init; }

        int said = -1;

        protected override void EachFrame()
        {
            var words = Words.Split(' ');
            int now = Math.Min(words.Length, (int)(Clock.Now * 4) % (words.Length + 8));
            if (now == said)
                return;
            said = now;
            this.Get<Label>()!.Text = string.Join(' ', words[..now]);
        }
    }
}
