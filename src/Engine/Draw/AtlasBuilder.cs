namespace Tarnhook.Engine;

/// <summary>Finds room for many small pictures on few large, square pages.</summary>
/// <param name="minSize">Side of a new page.</param>
/// <param name="maxSize">Side of the largest, and of the largest picture with its padding.</param>
public sealed class AtlasBuilder(int minSize = 256, int maxSize = 2048)
{
    /// <summary>A picture and, once built, its place.</summary>
    public sealed class Source(object owner, int width, int height, int padding)
    {
        public object Owner => owner;
        public int Width => width;
        public int Height => height;
        public int Padding => padding;
        public int Page { get; internal set; }
        public Node? Node { get; internal set; }
    }

    /// <summary>A part of a page. What lies on it leaves a strip below and all the room beside it.</summary>
    public sealed class Node(int x, int y, int width, int height, int padding = 0)
    {
        Node? left,
            right;

        public int X => x;
        public int Y => y;
        public int Width => width;
        public int Height => height;

        /// <summary>Where the pixels begin.</summary>
        public int XPadded => x + padding;

        /// <inheritdoc cref="XPadded"/>
        public int YPadded => y + padding;

        internal Node? Insert(Source source)
        {
            if (left is not null)
                return left.Insert(source) ?? right!.Insert(source);
            int border = source.Padding,
                wide = source.Width + 2 * border,
                high = source.Height + 2 * border;
            if (wide > width || high > height)
                return null;
            left = new(x, y + high, wide, height - high, border);
            right = new(x + wide, y, width - wide, height, border);
            return new(x, y, wide, high, border);
        }
    }

    readonly List<Source> sources = [];
    readonly List<int> pages = [];

    /// <summary>The side of each.</summary>
    public IReadOnlyList<int> Pages => pages;

    public void Init() => sources.Clear();

    public void AddSource(object owner, int width, int height, int padding) =>
        sources.Add(new(owner, width, height, padding));

    public Source? GetSource(object owner) => sources.Find(source => ReferenceEquals(source.Owner, owner));

    /// <summary>False if one of them is too large for any page.</summary>
    public bool Build()
    {
        pages.Clear();
        if (sources.Exists(source => Math.Max(source.Width, source.Height) + 2 * source.Padding > maxSize))
            return false;
        Source[] widestFirst = [.. sources.OrderByDescending(source => source.Width)];
        while (!Place(widestFirst))
        {
            int small = pages.FindIndex(side => side < maxSize);
            if (small < 0)
                pages.Add(minSize);
            else
                pages[small] *= 2;
        }
        return true;
    }

    bool Place(Source[] all)
    {
        var roots = pages.ConvertAll(side => new Node(0, 0, side, side));
        foreach (var source in all)
        {
            source.Node = null;
            for (int page = 0; page < roots.Count && source.Node is null; page++)
                (source.Page, source.Node) = (page, roots[page].Insert(source));
            if (source.Node is null)
                return false;
        }
        return true;
    }
}
