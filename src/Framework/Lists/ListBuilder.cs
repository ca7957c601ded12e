using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>How the elements of a list follow each other.</summary>
public sealed class Flow
{
    Flow() { }

    internal Func<RecycleViewLayoutGenerator> Generator { get; private init; } = null!;
    internal bool Horizontal { get; init; }

    /// <summary>One below the other.</summary>
    public static Flow Down(
        float spacing = 0,
        Insets padding = default,
        VerticalRecycleViewLayoutGenerator.Alignment align = VerticalRecycleViewLayoutGenerator.Alignment.Center
    ) =>
        new()
        {
            Generator = () =>
                new VerticalRecycleViewLayoutGenerator
                {
                    Padding = Around(padding),
                    Spacing = spacing,
                    AlignItems = align,
                    JustifyContent = align,
                },
        };

    /// <summary>One beside the other.</summary>
    public static Flow Right(
        float spacing = 0,
        Insets padding = default,
        HorizontalRecycleViewLayoutGenerator.Alignment align = HorizontalRecycleViewLayoutGenerator.Alignment.Center
    ) =>
        new()
        {
            Horizontal = true,
            Generator = () =>
                new HorizontalRecycleViewLayoutGenerator
                {
                    Padding = Around(padding),
                    Spacing = spacing,
                    AlignItems = align,
                    JustifyContent = align,
                },
        };

    /// <summary>Rows of cells; an element may take several. The size of a cell includes the gap to the next one.</summary>
    public static Flow Grid(float cellWidth, float cellHeight, bool toTheRight = false) =>
        new()
        {
            Horizontal = toTheRight,
            Generator = () =>
                new TightGridViewLayoutGenerator
                {
                    FillDirection = toTheRight
                        ? TightGridViewLayoutGenerator.Direction.Horizontal
                        : TightGridViewLayoutGenerator.Direction.Vertical,
                    CellWidth = cellWidth,
                    CellHeight = cellHeight,
                },
        };

    static Padding Around(Insets insets) =>
        new()
        {
            Left = insets.Left,
            Top = insets.Top,
            Right = insets.Right,
            Bottom = insets.Bottom,
        };
}

/// <summary>Lists in layouts.</summary>
public static class ListBuilder
{
    extension(INode ui)
    {
        /// <summary>A list that scrolls, of any length. It is filled with an adapter.</summary>
        public RecycleViewContainer List(At at, Flow flow)
        {
            var content = ui.Scroll(at, flow.Horizontal).Content;
            content.Add(flow.Generator());
            return content.Add(new RecycleViewContainer());
        }

        /// <summary>A list as large as its elements, which does not scroll.</summary>
        public RecycleViewContainer PlainList(At at, Flow flow)
        {
            var content = ui.Child(at, "List");
            content.Add(flow.Generator());
            return content.Add(new RecycleViewContainer { CreateAllElements = true });
        }
    }
}
