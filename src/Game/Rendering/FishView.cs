using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>A fish from its painted skin, laid on a body that swims and turns. It fits into its box, snout to the left.</summary>
public sealed class FishView : Visual
{
    const int MostColumns = 36;
    const int MostRows = 10;

    /// <summary>Pixels to a column and to a row: finer ones cannot be seen, and the processor takes its time for each.</summary>
    const float ColumnWidth = 30;
    const float RowHeight = 36;
    const int FewestColumns = 10;
    const int FewestRows = 4;

    /// <summary>Of a shadow only the edges are seen: those of its fins and of its body.</summary>
    const int ShadowRows = 3;

    /// <summary>Further round the painted side cannot be seen well: from there on the whole picture only narrows.</summary>
    const float FurthestTurn = 55;

    /// <summary>What moves is painted anew in so many boxes along the fish: around it there is much that stays as it is.</summary>
    const int Boxes = 8;
    const int ColumnsInBox = 2;

    readonly FishMesh outline = new();
    readonly FishMesh mesh = new();
    Art? skin;
    FishShape? shape;
    float due;

    /// <summary>The skin in the light that lies on it.</summary>
    LitPicture lit;

    public FishView() => CatchesPointer = true;

    /// <summary>Degrees about the upright axis: 0 looks left, 180 right.</summary>
    public float Yaw
    {
        get;
        set => SetShape(ref field, value);
    }

    /// <summary>How far the tail swings, in radians; 0 keeps the fish stiff.</summary>
    public float Swing
    {
        get;
        set => SetShape(ref field, value);
    } = .25f;

    /// <summary>Strokes of the tail in a second.</summary>
    public float Pace { get; set; } = .5f;

    /// <summary>Hangs by its mouth: the snout points up.</summary>
    public bool Hanging
    {
        get;
        set => SetShape(ref field, value);
    }

    /// <summary>Where the tail is in its stroke, in radians.</summary>
    public float Phase
    {
        get;
        set => SetShape(ref field, value % MathF.Tau);
    } = .8f;

    /// <summary>How far it has blown itself up, 0 to 1, if it is one that does so.</summary>
    public float Swollen
    {
        get;
        set => SetShape(ref field, value);
    }

    /// <summary>Only its shape is seen, in this colour: as a shadow under water.</summary>
    public Colour? Shadow
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Changes the colours of the fish, and nothing around it.</summary>
    internal SKColorFilter? Veil
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>The id of what it shows; empty when nothing.</summary>
    public string Species { get; private set; } = "";

    /// <summary>The body under the skin; none while there is nothing to see.</summary>
    internal FishShape? Shape => shape;

    /// <summary>Shows a species by its id, or nothing.</summary>
    public void Show(Art? painted, string id)
    {
        Species = painted is null ? "" : id;
        skin = painted;
        lit.Clear();
        shape = painted is null ? null : FishShape.Of(id, painted);
        Stir();
    }

    /// <summary>A tail swings out of the box. Its units are those of the interface, or metres on the water.</summary>
    protected override void WhenResized()
    {
        Spill = .2f * MathF.Max(Node.Size.X, Node.Size.Y);
        Stir();
    }

    protected override void WhenEnabled() => WhenResized();

    protected override void EachFrame()
    {
        if (skin is null || Pace <= 0 || Swing <= 0)
            return;
        var isCalm = Pace < 1;
        due += Clock.Delta * Pace * MathF.Tau * (isCalm ? Swell.Gust : 1);
        // A slow swimmer moves little at a time: as often as the water around it is enough.
        if (isCalm && !Swell.Steps)
            return;
        Phase += due;
        due = 0;
    }

    protected override void AfterFrames()
    {
        if (Pieces is null && skin is not null && shape is not null && Node.Size is { X: > 0, Y: > 0 })
            Pieces = FindPieces(shape, skin);
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        if (skin is null || shape is null)
            return;
        var stand = Stand(shape, size, out var shown);
        var m = c.TotalMatrix;
        float zoom = MathF.Sqrt(MathF.Abs(m.ScaleX * m.ScaleY - m.SkewX * m.SkewY)) * Fit(shape, size),
            length = zoom * (shape.Right - shape.Left),
            height = zoom * (shape.Below - shape.Above);
        var painted = PictureSteps.Of(skin.Pixels);
        var pixels = painted.For(length / skin.Pixels.Width);
        mesh.Cut(
            Math.Clamp((int)(length / ColumnWidth), FewestColumns, MostColumns),
            Shadow is null ? Math.Clamp((int)(height / RowHeight), FewestRows, MostRows) : ShadowRows
        );
        mesh.Lay(shape, painted, pixels.Width, shown, Swing, Phase, Swollen);
        c.Concat(stand);
        if (Shadow is null)
            pixels = lit.For(pixels, paint, Veil);

        using var vertices = mesh.ToVertices();
        using var shader = pixels.ToShader(
            // Nothing beyond the picture is seen either way, but the other one takes four times as long.
            SKShaderTileMode.Clamp,
            SKShaderTileMode.Clamp,
            new SKSamplingOptions(SKFilterMode.Linear)
        );
        paint.Shader = shader;
        if (Shadow is { } colour)
        {
            using var shape = SKColorFilter.CreateBlendMode(colour, SKBlendMode.SrcIn);
            paint.ColorFilter = paint.ColorFilter is { } tint ? SKColorFilter.CreateCompose(tint, shape) : shape;
            c.DrawVertices(vertices, SKBlendMode.Dst, paint);
        }
        else
            c.DrawVertices(vertices, SKBlendMode.Dst, paint);
        paint.Shader = null;
    }

    void SetShape<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Stir();
    }

    /// <summary>It looks different, and is painted elsewhere.</summary>
    void Stir()
    {
        Pieces = null;
        Changed();
    }

    Rect[] FindPieces(FishShape body, Art painted)
    {
        var stand = Stand(body, Node.Size, out var shown);
        outline.Cut(Boxes * ColumnsInBox, FewestRows);
        outline.Lay(body, PictureSteps.Of(painted.Pixels), 1, shown, Swing, Phase, Swollen);
        var found = new Rect[Boxes];
        for (int i = 0; i < Boxes; i++)
            found[i] = outline.Around(i * ColumnsInBox, (i + 1) * ColumnsInBox, stand);
        return found;
    }

    /// <summary>Units to a body length.</summary>
    float Fit(FishShape body, Vector2 size)
    {
        var room = Hanging ? new Vector2(size.Y, size.X) : size;
        return MathF.Min(room.X / (body.Right - body.Left), room.Y / (body.Below - body.Above));
    }

    /// <summary>From the body to the box.</summary>
    /// <param name="shown">How far the body itself is turned, in radians.</param>
    SKMatrix Stand(FishShape body, Vector2 size, out float shown)
    {
        // Turned to the other side it is the same picture, mirrored.
        float turn = MathF.IEEERemainder(Yaw, 360);
        bool mirrored = MathF.Abs(turn) > 90;
        if (mirrored)
            turn = MathF.CopySign(180, turn) - turn;
        shown = Math.Clamp(turn, -FurthestTurn, FurthestTurn) * MathF.PI / 180;
        float narrow = MathF.Max(.06f, MathF.Cos(turn * MathF.PI / 180) / MathF.Cos(shown)),
            scale = Fit(body, size);
        var middle = SKMatrix.CreateTranslation(size.X / 2, size.Y / 2);
        if (Hanging)
            middle = middle.PreConcat(SKMatrix.CreateRotationDegrees(90)).PreConcat(SKMatrix.CreateScale(1, -1));
        return middle
            .PreConcat(SKMatrix.CreateScale(mirrored ? -scale * narrow : scale * narrow, scale))
            .PreConcat(SKMatrix.CreateTranslation(0, -(body.Above + body.Below) / 2));
    }
}
