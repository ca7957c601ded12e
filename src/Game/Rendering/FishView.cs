using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>A fish from its painted skin, laid on a body that swims and turns. It fits into its box, snout to the left.</summary>
public sealed class FishView : Visual
{
    const int MostColumns = 36;
    const int MostRows = 10;

    /// <summary>Pixels to a column and to a row: finer ones cannot be seen, and the processor takes its time for each.</summary>
    const float ColumnWidth = 20;
    const float RowHeight = 24;
    const int FewestColumns = 10;
    const int FewestRows = 4;

    /// <summary>Of a shadow only the edges are seen: those of its fins and of its body.</summary>
    const int ShadowRows = 3;

    /// <summary>Further round the painted side cannot be seen well: from there on the whole picture only narrows.</summary>
    const float FurthestTurn = 55;

    static readonly Dictionary<(int Columns, int Rows), ushort[]> meshes = [];

    SKPoint[] places = [];
    SKPoint[] skinPlaces = [];
    int columns;
    int rows;
    Art? skin;
    FishShape? shape;
    float due;

    public FishView() => CatchesPointer = true;

    /// <summary>Degrees about the upright axis: 0 looks left, 180 right.</summary>
    public float Yaw
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>How far the tail swings, in radians; 0 keeps the fish stiff.</summary>
    public float Swing { get; set; } = .25f;

    /// <summary>Strokes of the tail in a second.</summary>
    public float Pace { get; set; } = .5f;

    /// <summary>Hangs by its mouth: the snout points up.</summary>
    public bool Hanging
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <summary>Where the tail is in its stroke, in radians.</summary>
    public float Phase
    {
        get;
        set
        {
            field = value % MathF.Tau;
            Changed();
        }
    } = .8f;

    /// <summary>Only its shape is seen, in this colour: as a shadow under water.</summary>
    public Colour? Shadow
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
        shape = painted is null ? null : FishShape.Of(id, painted);
        Changed();
    }

    /// <summary>A tail swings out of the box. Its units are those of the interface, or metres on the water.</summary>
    protected override void WhenResized() => Spill = .2f * MathF.Max(Node.Size.X, Node.Size.Y);

    protected override void WhenEnabled() => WhenResized();

    protected override void EachFrame()
    {
        if (skin is null || Pace <= 0 || Swing <= 0)
            return;
        due += Clock.Delta * Pace * MathF.Tau;
        // The processor draws a slow swimmer in every other frame: nobody sees it, and it costs half.
        if (!Screen.HasCard && Pace < 1 && Clock.Frame % 2 == 0)
            return;
        Phase += due;
        due = 0;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        if (skin is null || shape is null)
            return;
        // Turned to the other side it is the same picture, mirrored.
        float turn = MathF.IEEERemainder(Yaw, 360);
        bool mirrored = MathF.Abs(turn) > 90;
        if (mirrored)
            turn = MathF.CopySign(180, turn) - turn;
        float shown = Math.Clamp(turn, -FurthestTurn, FurthestTurn),
            narrow = MathF.Max(.06f, MathF.Cos(turn * MathF.PI / 180) / MathF.Cos(shown * MathF.PI / 180));
        var room = Hanging ? new Vector2(size.Y, size.X) : size;
        float length = shape.Right - shape.Left,
            height = shape.Below - shape.Above,
            scale = MathF.Min(room.X / length, room.Y / height);
        var m = c.TotalMatrix;
        float zoom = MathF.Sqrt(MathF.Abs(m.ScaleX * m.ScaleY - m.SkewX * m.SkewY));
        var pixels = PictureSteps.Of(skin.Pixels).For(scale * length * zoom / skin.Pixels.Width);
        Cut(
            Math.Clamp((int)(scale * length * zoom / ColumnWidth), FewestColumns, MostColumns),
            Shadow is null ? Math.Clamp((int)(scale * height * zoom / RowHeight), FewestRows, MostRows) : ShadowRows
        );
        Lay(shape, PictureSteps.Of(skin.Pixels), pixels, shown * MathF.PI / 180);
        c.Translate(size.X / 2, size.Y / 2);
        if (Hanging)
        {
            c.RotateDegrees(90);
            c.Scale(1, -1);
        }
        c.Scale(mirrored ? -scale * narrow : scale * narrow, scale);
        c.Translate(0, -(shape.Above + shape.Below) / 2);

        using var vertices = SKVertices.CreateCopy(SKVertexMode.Triangles, places, skinPlaces, null, Mesh());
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

    /// <summary>Places the skin on a half tube of cross-sections along a spine that swings and turns.</summary>
    void Lay(FishShape body, PictureSteps painted, SKImage pixels, float yaw)
    {
        float perUnit = pixels.Width / (body.Right - body.Left),
            step = (body.Right - body.Left) / columns;
        // It turns about its middle.
        float before = -(body.Right - body.Left) / 2,
            x = before * MathF.Cos(yaw),
            z = before * MathF.Sin(yaw);
        for (int i = 0; i <= columns; i++)
        {
            float u = body.Left + step * i,
                along = MathF.Max(0, u),
                way = yaw + Swing * along * along * MathF.Sin(Phase - 3.2f * along);
            var (sin, cos) = MathF.SinCos(way);
            var (top, bottom) = body.Edges(u);
            float middle = (top + bottom) / 2,
                half = (bottom - top) / 2;
            // Only as high as what is painted here and up to the next columns.
            var (above, below) = painted.Painted((i - 1f) / columns, (i + 1f) / columns);
            above = Math.Min(top, float.Lerp(body.Above, body.Below, above));
            below = Math.Max(bottom, float.Lerp(body.Above, body.Below, below));
            for (int j = 0; j <= rows; j++)
            {
                // The outer rows hold the fins; those between follow the round of the body.
                float round = (j - 1) / (rows - 2f) * 2 - 1,
                    y = j == 0 ? above
                    : j == rows ? below
                    : middle + half * MathF.Sin(round * MathF.PI / 2),
                    thick = j == 0 || j == rows || u is < 0 or > 1 || body.Flat
                        ? 0
                        : half * .55f * MathF.Cos(round * MathF.PI / 2),
                    depth = z + thick * cos,
                    near = 1 / (1 - depth * .35f);
                int k = i * (rows + 1) + j;
                places[k] = new SKPoint((x - thick * sin) * near, y * near);
                skinPlaces[k] = new SKPoint((u - body.Left) * perUnit, (y - body.Above) * perUnit);
            }
            x += cos * step;
            z += sin * step;
        }
    }

    /// <summary>Into so many pieces as can be told apart.</summary>
    void Cut(int across, int down)
    {
        if ((columns, rows) == (across, down))
            return;
        (columns, rows) = (across, down);
        places = new SKPoint[(columns + 1) * (rows + 1)];
        skinPlaces = new SKPoint[places.Length];
    }

    ushort[] Mesh()
    {
        if (meshes.TryGetValue((columns, rows), out var known))
            return known;
        var triangles = new ushort[columns * rows * 6];
        int k = 0;
        for (int i = 0; i < columns; i++)
        for (int j = 0; j < rows; j++)
        {
            int a = i * (rows + 1) + j,
                b = a + rows + 1;
            foreach (int corner in (ReadOnlySpan<int>)[a, a + 1, b, a + 1, b + 1, b])
                triangles[k++] = (ushort)corner;
        }
        return meshes[(columns, rows)] = triangles;
    }
}
