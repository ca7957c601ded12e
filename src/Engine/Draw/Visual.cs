using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Something seen in the box of a node. Those on one node are painted in the order they were added.</summary>
public abstract class Visual : Component
{
    /// <summary>Multiplies every colour that is painted.</summary>
    public Colour Tint { get; set; } = Colour.White;

    public PaintEffect? Effect { get; set; }

    public bool CatchesPointer { get; set; } = true;

    /// <summary>Units above and below its box in which it catches the pointer, too: it is painted there, or will be again.</summary>
    protected internal virtual (float Above, float Below) CatchesBeyond => default;

    /// <summary>Is not cut by the clip area in which it stands, only by those around that.</summary>
    public bool IgnoreClip { get; set; }

    /// <summary>Is painted once and kept as an image until it changes: for panels and cards that stand still.</summary>
    public bool Keep { get; set; }

    /// <summary>Cuts this visual alone to a box in the space of its canvas.</summary>
    public Rect? HandClip { get; set; }

    /// <summary>
    /// Boxes in the space of the painting that together hold all of it, for what is long and thin: where it moves, only
    /// these are painted anew. Without them it is the whole box. A change needs new ones.
    /// </summary>
    protected internal Rect[]? Pieces { get; protected set; }

    /// <summary>Counts the changes of the content.</summary>
    internal int Version { get; private set; }

    /// <summary>The place in the last draw list of the screen.</summary>
    internal int ListIndex = -1;

    /// <summary>The frame in which it last looked different, and the one until which it counts as moving.</summary>
    internal int ChangedAt = int.MinValue / 2,
        MovesUntil = int.MinValue;

    /// <summary>What the groups above do to its colours, while it is painted.</summary>
    internal Colour GroupTint = Colour.White;

    /// <summary>The pixels kept for <see cref="Keep"/>.</summary>
    internal KeptImage? Kept;

    /// <summary>In each frame in which it is on the surface, before its version is read.</summary>
    internal virtual void Look(Vector2 size) { }

    /// <summary>Whether there is anything to see with this tint, and this alpha of the groups above.</summary>
    internal virtual bool Shows(Colour tint, float fade) => tint.A > 0;

    /// <summary>Never paints outside its box and spill: needs no clip of its own.</summary>
    internal virtual bool StaysInside => false;

    /// <summary>Units painted outside the box, as for an outline or a shadow. Whatever lies further out is cut off.</summary>
    protected float Spill { get; set; }

    /// <summary>All that may be painted, in the space of the painting.</summary>
    internal virtual Rect Reach(Vector2 size)
    {
        float spill = Spill + (Effect?.Spill ?? 0);
        return new(-spill, -spill, size.X + 2 * spill, size.Y + 2 * spill);
    }

    /// <summary>Tells that the content has changed. Moves, tint, clips and order are noticed without it.</summary>
    protected void Changed() => Version++;

    /// <summary>Sets a field of the content, and notices when that changes it.</summary>
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Version++;
    }

    /// <summary>Where a point of the world lies in this painting, also when it is seen through an eye.</summary>
    protected Vector2 OnPaper(Vector3 world)
    {
        var view = View.Of(this);
        return Matrix3x2.Invert(view.Paper(Node), out var back)
            ? Vector2.Transform(view.Project(world), back)
            : Vector2.Zero;
    }

    /// <summary>Records the painting. The box reaches from (0, 0) to <paramref name="size"/>, y runs down.</summary>
    protected abstract void Paint(SKCanvas c, Vector2 size, SKPaint paint);

    internal override void EnabledChanged()
    {
        if (Enabled)
            return;
        Kept?.Dispose();
        Kept = null;
    }

    /// <summary>Paints with this tint, which includes the alpha of the groups above.</summary>
    internal virtual void Render(SKCanvas c, Vector2 size, SKPaint paint, Colour tint)
    {
        if (tint != Colour.White)
            paint.ColorFilter = Filters.Tint(tint);
        Paint(c, size, paint);
    }
}
