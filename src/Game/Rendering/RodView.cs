using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>A rod in the hand, from its painted picture. The blank bends, most near the tip, and keeps its length.</summary>
public sealed class RodView : Visual
{
    // The painted rod: butt at the left, its axis, the hand on the grip, the end of the grip, the tip.
    const float Axis = 76;
    const float Hand = 310;
    const float GripEnd = 562;
    const float TipAt = 1398;
    const float Reel = 186;
    const float ReelAt = 470;

    /// <summary>How far the tip points away from the grip at full bend, in degrees.</summary>
    const float FullBend = 150;

    /// <summary>Narrow ones also on the grip, which is stiff: the reel makes none higher than it has to.</summary>
    const int GripColumns = 12;
    const int Columns = 36;

    /// <summary>Columns that are painted, and painted anew, by themselves.</summary>
    const int InPiece = 4;

    /// <summary>Each column begins with its upper edge, and then has the lower one.</summary>
    const int Edges = 2;

    /// <summary>Where the line runs: the rings of the guides, from the grip on.</summary>
    static readonly SKPoint[] Guides = [new(760, 128), new(1000, 118), new(1210, 110), new(1370, 102)];
    static readonly ushort[] Triangles = Mesh();

    /// <summary>Where the columns begin on the painted rod.</summary>
    static readonly float[] Along =
    [
        .. Enumerable.Range(0, GripColumns).Select(i => i * GripEnd / GripColumns),
        .. Enumerable
            .Range(0, Columns - GripColumns + 1)
            .Select(i => GripEnd + i * (TipAt - GripEnd) / (Columns - GripColumns)),
    ];

    readonly SKPoint[] places = new SKPoint[(Columns + 1) * Edges];
    readonly SKPoint[] picture = new SKPoint[(Columns + 1) * Edges];
    readonly SKPoint[] piecePlaces = new SKPoint[(InPiece + 1) * Edges];
    readonly SKPoint[] piecePicture = new SKPoint[(InPiece + 1) * Edges];
    readonly Vector2[] axis = new Vector2[Columns + 1];
    readonly float[] turns = new float[Columns + 1];

    /// <summary>Between which heights there is anything painted, at each column: most of the picture is empty.</summary>
    readonly (float Top, float Bottom)[] edges = new (float, float)[Columns + 1];
    bool laid;
    int steady;

    /// <summary>The box of the rod as it is bent, from the hand; y runs down.</summary>
    SKRect bounds;

    public RodView() => CatchesPointer = false;

    public Art? Art
    {
        get;
        set
        {
            field = value;
            laid = false;
            if (value is not null)
                FindEdges(value.Pixels);
            Changed();
        }
    }

    /// <summary>The hand, from the middle of the parent, y up.</summary>
    public Vector2 Grip
    {
        get;
        set => SetShape(ref field, value);
    }

    /// <summary>Degrees by which the grip leans to the left of upright.</summary>
    public float Lean
    {
        get;
        set => SetShape(ref field, value);
    }

    /// <summary>-1 all the way to the right, 0 straight, 1 all the way to the left.</summary>
    public float Bend
    {
        get;
        set => SetShape(ref field, Math.Clamp(value, -1, 1));
    }

    /// <summary>Units to a pixel of the painted rod.</summary>
    public float Size
    {
        get;
        set => SetShape(ref field, value);
    } = .7f;

    /// <summary>The end of the rod, from the middle of the parent, y up.</summary>
    public Vector2 Tip
    {
        get
        {
            Lay();
            return Grip + axis[^1] * new Vector2(1, -1);
        }
    }

    /// <summary>The end of the rod in window pixels: the line begins there.</summary>
    public Vector2 TipOnScreen =>
        Node.Parent is { } parent ? parent.ToScreen(new Vector3(parent.Rect.At(.5f, .5f) + Tip, 0)) : default;

    protected override void AfterFrames()
    {
        // A rod at rest is kept as an image; one that bends would have to be kept anew each time.
        Keep = laid && ++steady > 3;
        Settle();
    }

    protected override void WhenEnabled() => Settle();

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        if (Art is not { } art)
            return;
        Lay();
        var m = c.TotalMatrix;
        float zoom = MathF.Sqrt(MathF.Abs(m.ScaleX * m.ScaleY - m.SkewX * m.SkewY));
        var pixels = PictureSteps.Of(art.Pixels).For(Size * zoom);
        float dense = art.Pixels.Width / (float)pixels.Width;
        c.Translate(-bounds.Left, -bounds.Top);
        using var shader = pixels.ToShader(
            // Nothing beyond the picture is seen either way, but the other one takes four times as long.
            SKShaderTileMode.Clamp,
            SKShaderTileMode.Clamp,
            new SKSamplingOptions(SKFilterMode.Linear),
            SKMatrix.CreateScale(dense, dense)
        );
        paint.Shader = shader;
        // In pieces, as each tile of the window then only looks at its own.
        for (int first = 0; first < Columns * Edges; first += InPiece * Edges)
        {
            Array.Copy(places, first, piecePlaces, 0, piecePlaces.Length);
            Array.Copy(picture, first, piecePicture, 0, piecePicture.Length);
            using var piece = SKVertices.CreateCopy(SKVertexMode.Triangles, piecePlaces, piecePicture, null, Triangles);
            c.DrawVertices(piece, SKBlendMode.Dst, paint);
        }
        paint.Shader = null;
        PaintLine(c, paint);
    }

    /// <summary>From the reel through the guides to the tip.</summary>
    void PaintLine(SKCanvas c, SKPaint paint)
    {
        using var line = new SKPathBuilder();
        line.MoveTo(Bent(ReelAt, Reel));
        foreach (var guide in Guides)
            line.LineTo(Bent(guide.X, guide.Y));
        line.LineTo(axis[^1].X, axis[^1].Y);
        using var path = line.Detach();
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 2;
        paint.Color = Colour.Hex("#F6FFD9E6");
        c.DrawPath(path, paint);
    }

    /// <summary>A point of the painted rod, on the rod as it is bent.</summary>
    SKPoint Bent(float x, float y)
    {
        int i = 0;
        while (i < Columns - 1 && Along[i + 1] <= x)
            i++;
        var point = Vector2.Lerp(axis[i], axis[i + 1], (x - Along[i]) / (Along[i + 1] - Along[i]));
        var (sin, cos) = MathF.SinCos(turns[i]);
        float aside = (y - Axis) * Size;
        return new SKPoint(point.X - sin * aside, point.Y + cos * aside);
    }

    void Lay()
    {
        if (laid)
            return;
        laid = true;
        steady = 0;
        // Up is -90° on paper.
        float straight = (-90 - Lean) * MathF.PI / 180,
            full = -Bend * FullBend * MathF.PI / 180;
        var at = Vector2.Zero;
        for (int i = 0; i <= Columns; i++)
        {
            float along = Math.Max(0, (Along[i] - GripEnd) / (TipAt - GripEnd));
            turns[i] = straight + full * along * along * (.55f + .45f * along);
            if (i > 0)
            {
                var (sin, cos) = MathF.SinCos((turns[i] + turns[i - 1]) / 2);
                at += new Vector2(cos, sin) * (Along[i] - Along[i - 1]) * Size;
            }
            axis[i] = at;
        }
        // The hand is the origin.
        var (up, side) = MathF.SinCos(straight);
        var hand = new Vector2(side, up) * Hand * Size;
        for (int i = 0; i <= Columns; i++)
            axis[i] -= hand;

        for (int i = 0; i <= Columns; i++)
        {
            var (sin, cos) = MathF.SinCos(turns[i]);
            for (int j = 0; j < Edges; j++)
            {
                float y = j == 0 ? edges[i].Top : edges[i].Bottom,
                    aside = (y - Axis) * Size;
                int k = i * Edges + j;
                places[k] = new SKPoint(axis[i].X - sin * aside, axis[i].Y + cos * aside);
                picture[k] = new SKPoint(Along[i], y);
            }
        }
    }

    void FindEdges(SKImage painted)
    {
        var steps = PictureSteps.Of(painted);
        for (int i = 0; i <= Columns; i++)
        {
            // A column is as high as what it shares with those beside it.
            var (top, bottom) = steps.Painted(
                Along[Math.Max(0, i - 1)] / painted.Width,
                Along[Math.Min(Columns, i + 1)] / painted.Width
            );
            edges[i] = (Math.Min(Axis, top * painted.Height), Math.Max(Axis, bottom * painted.Height));
        }
    }

    /// <summary>Makes the box as large as the rod, so that little is painted anew.</summary>
    void Settle()
    {
        if (laid && steady > 1 || Node.Parent is not { } parent)
            return;
        Lay();
        bounds = new SKRect(float.MaxValue, float.MaxValue, float.MinValue, float.MinValue);
        foreach (var p in places)
            bounds = new SKRect(
                Math.Min(bounds.Left, p.X),
                Math.Min(bounds.Top, p.Y),
                Math.Max(bounds.Right, p.X),
                Math.Max(bounds.Bottom, p.Y)
            );
        Pieces = [.. Enumerable.Range(0, Columns / InPiece).Select(Piece)];
        var hand = parent.Rect.At(.5f, .5f) + Grip;
        Node.Place(new Rect(hand.X + bounds.Left, hand.Y - bounds.Bottom, bounds.Width, bounds.Height));
    }

    /// <summary>What holds some columns of it, and the line along them.</summary>
    Rect Piece(int number)
    {
        float left = float.MaxValue,
            top = float.MaxValue,
            right = float.MinValue,
            bottom = float.MinValue;
        for (int k = number * InPiece * Edges; k < ((number + 1) * InPiece + 1) * Edges; k++)
        {
            (left, top) = (Math.Min(left, places[k].X), Math.Min(top, places[k].Y));
            (right, bottom) = (Math.Max(right, places[k].X), Math.Max(bottom, places[k].Y));
        }
        float room = (Guides[0].Y - Axis) * Size;
        return new(
            left - bounds.Left - room,
            top - bounds.Top - room,
            right - left + 2 * room,
            bottom - top + 2 * room
        );
    }

    void SetShape<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        laid = false;
        Changed();
    }

    /// <summary>Of one piece.</summary>
    static ushort[] Mesh() =>
        [
            .. Enumerable
                .Range(0, InPiece)
                .SelectMany(i => (int[])[0, 1, 2, 1, 3, 2], (i, corner) => (ushort)(i * Edges + corner)),
        ];
}
