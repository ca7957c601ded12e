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

    /// <summary>A line that is shorter than its window stands in the middle of it.</summary>
    public Flow InMiddle() => With(line => line.AlignInWindow = .5f);

    /// <summary>Such a line takes the whole window, so that no bare ground is left on a high screen.</summary>
    public Flow Spread() => With(line => line.Spreads = true);

    Flow With(Action<LineLayoutGenerator> change) =>
        new()
        {
            Horizontal = Horizontal,
            Generator = () =>
            {
                var generator = Generator();
                if (generator is LineLayoutGenerator line)
                    change(line);
                return generator;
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

    /// <summary>In rows that break where the next element no longer fits, or at a title.</summary>
    public static Flow Wrap(
        float spacing = 0,
        float lineSpacing = 0,
        JustifyContent justify = JustifyContent.FlexStart,
        AlignItems align = AlignItems.FlexStart
    ) =>
        new()
        {
            Generator = () =>
                new FlexBoxLayoutGenerator
                {
                    DistanceBetweenElements = spacing,
                    DistanceBetweenLines = lineSpacing,
                    JustifyContent = justify,
                    AlignItems = align,
                },
        };

    /// <summary>Each element at the place that it carries as <see cref="ManualViewLayoutGenerator.RECT"/>.</summary>
    public static Flow Manual(bool toTheRight = false) =>
        new() { Horizontal = toTheRight, Generator = () => new ManualViewLayoutGenerator() };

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
    /// <summary>Dresses each list that goes down, with whatever says that there is more of it.</summary>
    public static Action<ScrollArea>? MoreSource { get; set; }

    static RecycleViewContainer Make(INode ui, At at, Flow flow)
    {
        var content = ui.Scroll(at, flow.Horizontal).Content;
        content.Add(flow.Generator());
        return content.Add(new RecycleViewContainer());
    }

    extension(INode ui)
    {
        /// <summary>A list that scrolls, of any length. It is filled with an adapter.</summary>
        public RecycleViewContainer List(At at, Flow flow)
        {
            var list = Make(ui, at, flow);
            if (!flow.Horizontal)
                MoreSource?.Invoke(list.Above<ScrollArea>()!);
            return list;
        }

        /// <summary>A list that begins again behind its last element: a reel, an endless carousel.</summary>
        public LoopedRecycleViewContainer LoopedList(At at, Flow flow)
        {
            var scroll = ui.Scroll(at, flow.Horizontal);
            scroll.Edge = ScrollEdge.Free;
            scroll.Content.Add(flow.Generator());
            return scroll.Content.Add(
                new LoopedRecycleViewContainer { LoopX = flow.Horizontal, LoopY = !flow.Horizontal }
            );
        }

        /// <summary>A list that grows at both ends, as a chat does: it begins at its end, stays there, and older messages push nothing away.</summary>
        public RecycleViewContainer Chat(At at, Flow flow)
        {
            var list = Make(ui, at, flow);
            list.FollowsEnd = list.HoldsAtStart = true;
            return list;
        }

        /// <summary>A list as large as its elements, which does not scroll.</summary>
        public RecycleViewContainer PlainList(At at, Flow flow)
        {
            var content = ui.Child(at, "List");
            content.Add(flow.Generator());
            return content.Add(new RecycleViewContainer { CreateAllElements = true });
        }
    }

    extension(ViewContainer list)
    {
        /// <summary>One chosen entry: by a tap, by code, or where the list rests.</summary>
        public VirtualElementScrollSelection<T> Selection<T>()
            where T : notnull => list.Extension(static () => new VirtualElementScrollSelection<T>());

        /// <summary>It rests only with an element in the middle.</summary>
        /// <param name="effect">Shows an element by its distance from there, such as <see cref="ScrollSnap.Grow"/>.</param>
        /// <param name="maxIndexDistance">So many elements at most in one throw: 1 for pages.</param>
        public ScrollSnap Snap(Action<Node, float>? effect = null, int? maxIndexDistance = null)
        {
            var snap = list.Extension(static () => new ScrollSnap());
            snap.Effect = effect;
            list.Get<ViewContainerAnchor>()!.MaxIndexDistance = maxIndexDistance;
            return snap;
        }

        T Extension<T>(Func<T> make)
            where T : ViewContainerExtension
        {
            if (list.Get<T>() is { } there)
                return there;
            var made = list.Add(make());
            made.Container = list;
            return made;
        }
    }

    extension(INode ui)
    {
        /// <summary>In the template of an entry: the part is there while the entry is chosen.</summary>
        public void WhenSelected(INode part) => ui.WhenSelected(isSelected => part.Node.Active = isSelected);

        public void WhenSelected(Action<bool> show) => ui.Add(new VirtualElementScrollSelectionHighlighter(show));
    }
}
