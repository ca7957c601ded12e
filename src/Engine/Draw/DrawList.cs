using System.Numerics;
using System.Runtime.InteropServices;

namespace Tarnhook.Engine;

/// <summary>One visual in a picture: where it lies, how it is coloured and cut.</summary>
struct DrawItem
{
    public Visual Visual;
    public Matrix3x2 Paper;
    public Vector2 Size;

    /// <summary>The pixels it may touch; y runs down.</summary>
    public Rect Area;

    /// <summary>See <see cref="Visual.Pieces"/>.</summary>
    public Rect[]? Pieces;
    public Colour Tint;
    public Colour GroupTint;
    public int Clip;

    /// <summary>Tells one way of being cut from another, also between two frames.</summary>
    public long ClipKey;
    public int Version;
    public PaintEffect? Effect;
    public int EffectVersion;
    public float Depth;
    public int Sequence;
    public bool IsSeen,
        Catches,
        Blocks;
}

/// <summary>A clip area, or a hand-made one, with those above it.</summary>
struct Clip
{
    public int Above;
    public Matrix3x2 Paper;
    public Rect Box;
    public float Radius;
    public Insets Fade;

    /// <summary>The pixels that can be left, of this and all above.</summary>
    public Rect Area;

    /// <summary>Those of them in which nothing fades.</summary>
    public Rect Solid;
    public long Key;

    /// <summary>An upright rectangle: the area says it all.</summary>
    public bool Plain;
}

/// <summary>What one canvas draws, in its own order.</summary>
sealed class CanvasSheet
{
    public readonly List<DrawItem> Items = [];
    public View View;
    public Canvas? Canvas;
    public int Layer,
        Order,
        Sequence;
    public bool ByDepth;
}

/// <summary>Everything that is seen in a frame, from the lowest to the topmost. Painted forwards, searched by the pointer backwards.</summary>
sealed class DrawList
{
    static readonly Comparison<CanvasSheet> BottomUp = static (a, b) =>
        a.Layer != b.Layer ? a.Layer.CompareTo(b.Layer)
        : a.Order != b.Order ? a.Order.CompareTo(b.Order)
        : a.Sequence.CompareTo(b.Sequence);

    static readonly Comparison<DrawItem> FarToNear = static (a, b) =>
        a.Depth != b.Depth ? b.Depth.CompareTo(a.Depth) : a.Sequence.CompareTo(b.Sequence);

    readonly List<DrawItem> items = [];
    readonly List<Clip> clips = [];
    readonly List<CanvasSheet> sheets = [];
    readonly CanvasSheet single = new();
    Rect surface;
    float height;
    bool live;
    int sequence;

    public Rect Surface => surface;
    public ReadOnlySpan<DrawItem> Items => CollectionsMarshal.AsSpan(items);
    public ReadOnlySpan<Clip> Clips => CollectionsMarshal.AsSpan(clips);

    /// <summary>Lists all canvases of the running tree.</summary>
    public void Build(Node top, int width, int high)
    {
        Begin(width, high, true);
        Walk(top, new Way(null, Colour.White, -1, true, true));
        End();
    }

    /// <summary>Lists one tree, running or not, as a sheet of its own.</summary>
    public void Build(Node tree, int width, int high, View view)
    {
        Begin(width, high, tree.ActiveInTree);
        single.View = view;
        single.ByDepth = tree.Get<Canvas>()?.ByDepth ?? false;
        sheets.Add(single);
        Walk(tree, new Way(single, Colour.White, -1, true, true));
        End();
    }

    public void Clear() => items.Clear();

    /// <summary>Whether two lists give the same picture.</summary>
    public static bool Same(DrawList a, DrawList b)
    {
        if (a.items.Count != b.items.Count)
            return false;
        for (int i = 0; i < a.items.Count; i++)
            if (!ReferenceEquals(a.Items[i].Visual, b.Items[i].Visual) || Changes.Differ(a.Items[i], b.Items[i]))
                return false;
        return true;
    }

    void Begin(int width, int high, bool running)
    {
        items.Clear();
        clips.Clear();
        sheets.Clear();
        surface = new Rect(0, 0, width, high);
        height = high;
        live = running;
        sequence = 0;
    }

    void End()
    {
        sheets.Sort(BottomUp);
        foreach (var sheet in sheets)
        {
            if (sheet.ByDepth)
                sheet.Items.Sort(FarToNear);
            items.AddRange(sheet.Items);
            sheet.Items.Clear();
        }
    }

    void Walk(Node node, Way way)
    {
        ClipArea? cut = null;
        bool seen = false;
        // What holds for the whole node comes first, wherever it stands among the components.
        foreach (var c in node.Components)
        {
            if (!(live ? c.Enabled : c.On))
                continue;
            switch (c)
            {
                case Visual:
                    seen = true;
                    break;
                case Canvas canvas:
                    way = Enter(canvas, way);
                    break;
                case CanvasGroup group:
                    way = group.IgnoreParents
                        ? way with
                        {
                            GroupTint = group.GroupTint,
                            Blocks = group.BlocksPointer,
                        }
                        : way with
                        {
                            GroupTint = way.GroupTint * group.GroupTint,
                            Blocks = way.Blocks && group.BlocksPointer,
                        };
                    break;
                case ClipArea area:
                    cut = area;
                    break;
            }
        }
        if (seen && way.Sheet is not null)
            foreach (var c in node.Components)
                if (c is Visual visual && (live ? c.Enabled : c.On))
                    List(node, visual, way);
        if (cut is not null && way.Sheet is not null)
            way = way with
            {
                Clip = Cut(
                    way.Sheet.View.Paper(node),
                    Within(new(0, 0, node.Size.X, node.Size.Y), cut.Padding),
                    cut.Radius,
                    way.Clip,
                    cut.Fade
                ),
            };
        foreach (var child in node.Below)
            if (child.Active)
                Walk(child, way);
    }

    Way Enter(Canvas canvas, Way way)
    {
        var above = way.Sheet;
        if (above is not null && !canvas.Own)
            return canvas.TakesPointer ? way : way with { TakesPointer = false };
        var sheet = canvas.Sheet;
        sheet.Items.Clear();
        sheet.Canvas = canvas;
        sheet.Layer = canvas.LayerIndex;
        sheet.Order = canvas.Order;
        sheet.Sequence = ++sequence;
        sheet.ByDepth = canvas.ByDepth || canvas.Eye is { IsDestroyed: false, Height: <= 0 };
        int clip = canvas.Clipped ? way.Clip : -1;
        if (canvas.Eye is { IsDestroyed: false } eye)
        {
            sheet.View = new View(eye, surface.Width, surface.Height);
            var seen = eye.Pixels(surface.Width, surface.Height);
            if (seen != surface)
                clip = Cut(Matrix3x2.Identity, seen with { Y = height - seen.YMax }, 0, -1);
        }
        else
            sheet.View = above?.View ?? new View(height);
        sheets.Add(sheet);
        return way with { Sheet = sheet, Clip = clip, TakesPointer = canvas.TakesPointer };
    }

    void List(Node node, Visual visual, in Way way)
    {
        var sheet = way.Sheet!;
        var paper = sheet.View.Paper(node);
        var size = node.Size;
        var area = visual.Reach(size).Through(paper);
        int clip = visual.IgnoreClip && way.Clip >= 0 ? clips[way.Clip].Above : way.Clip;
        if (visual.HandClip is { } hand)
            clip = Cut(HandPaper(visual, sheet, hand), new Rect(0, 0, hand.Width, hand.Height), 0, clip);
        area = area.Common(clip < 0 ? surface : clips[clip].Area);
        if (area.Width <= 0 || area.Height <= 0)
            return;
        visual.Look(size);
        var tint = visual.Tint * way.GroupTint;

        sheet.Items.Add(
            new DrawItem
            {
                Visual = visual,
                Paper = paper,
                Size = size,
                Area = area,
                Pieces = visual.Pieces,
                Tint = tint,
                IsSeen = visual.Shows(tint, way.GroupTint.A),
                GroupTint = way.GroupTint,
                Clip = clip,
                ClipKey = clip < 0 ? 0 : clips[clip].Key,
                Version = visual.Version,
                Effect = visual.Effect,
                EffectVersion = visual.Effect?.Version ?? 0,
                Depth = sheet.ByDepth ? sheet.View.Depth(node.WorldPosition) : 0,
                Sequence = ++sequence,
                Catches = visual.CatchesPointer && way.Blocks && way.TakesPointer,
                Blocks = !sheet.ByDepth,
            }
        );
    }

    /// <summary>A box in the space of the canvas, as a painting of its own.</summary>
    static Matrix3x2 HandPaper(Visual visual, CanvasSheet sheet, Rect hand)
    {
        var canvas = sheet.Canvas?.Owner ?? visual.Node;
        var box = canvas.Rect;
        return Matrix3x2.CreateTranslation(hand.X - box.X, box.YMax - hand.YMax) * sheet.View.Paper(canvas);
    }

    int Cut(Matrix3x2 paper, Rect box, float radius, int above, Insets fade = default)
    {
        var key = new HashCode();
        key.Add(paper);
        key.Add(box);
        key.Add(radius);
        key.Add(fade);
        long own = key.ToHashCode();
        bool plain = radius <= 0 && paper.M12 == 0 && paper.M21 == 0;
        var (area, solid) = above < 0 ? (surface, surface) : (clips[above].Area, clips[above].Solid);
        clips.Add(
            new Clip
            {
                Above = above,
                Paper = paper,
                Box = box,
                Radius = radius,
                Fade = fade,
                Area = Whole(box.Through(paper), plain).Common(area),
                Solid = fade == default ? solid : Within(box, fade).Through(paper).Common(solid),
                Key = own * 31 + (above < 0 ? 17 : clips[above].Key),
                Plain = plain,
            }
        );
        return clips.Count - 1;
    }

    /// <summary>In whole pixels: a smoothed edge of a clip costs more than everything inside it.</summary>
    public static Rect Whole(Rect r, bool nearest = false) =>
        nearest
            ? Rect.Between(MathF.Round(r.X), MathF.Round(r.Y), MathF.Round(r.XMax), MathF.Round(r.YMax))
            : Rect.Between(MathF.Floor(r.X), MathF.Floor(r.Y), MathF.Ceiling(r.XMax), MathF.Ceiling(r.YMax));

    static Rect Within(Rect box, Insets edges) =>
        new(
            box.X + edges.Left,
            box.Y + edges.Top,
            Math.Max(0, box.Width - edges.Left - edges.Right),
            Math.Max(0, box.Height - edges.Top - edges.Bottom)
        );

    /// <summary>Adds what lies under a pixel, whose y runs down, nearest first; ends behind the first that blocks.</summary>
    public void Search(Vector2 pixel, List<Hit> into)
    {
        for (int i = items.Count - 1; i >= 0; i--)
        {
            ref readonly var item = ref CollectionsMarshal.AsSpan(items)[i];
            if (!item.Catches || !item.Area.Contains(pixel) || item.Visual.IsDestroyed)
                continue;
            var (above, below) = item.Visual.CatchesBeyond;
            var box = new Rect(0, -above, item.Size.X, item.Size.Y + above + below);
            if (!Inside(item.Paper, box, 0, pixel) || IsCut(item.Clip, pixel))
                continue;
            into.Add(new Hit(item.Visual.Node, item.Blocks));
            if (item.Blocks)
                return;
        }
    }

    bool IsCut(int clip, Vector2 pixel)
    {
        for (; clip >= 0; clip = clips[clip].Above)
        {
            var c = clips[clip];
            if (!Inside(c.Paper, c.Box, c.Radius, pixel))
                return true;
        }
        return false;
    }

    static bool Inside(Matrix3x2 paper, Rect box, float radius, Vector2 pixel)
    {
        if (!Matrix3x2.Invert(paper, out var back))
            return false;
        var p = Vector2.Transform(pixel, back);
        if (!box.Contains(p))
            return false;
        if (radius <= 0)
            return true;
        radius = Math.Min(radius, Math.Min(box.Width, box.Height) / 2);
        var nearest = Vector2.Clamp(p, box.Min + new Vector2(radius), box.Min + box.Size - new Vector2(radius));
        return Vector2.DistanceSquared(p, nearest) <= radius * radius;
    }

    /// <summary>What a node has from those above it.</summary>
    readonly record struct Way(CanvasSheet? Sheet, Colour GroupTint, int Clip, bool Blocks, bool TakesPointer);
}
