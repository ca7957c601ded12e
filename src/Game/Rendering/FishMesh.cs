using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>A painted skin, laid on a half tube of cross-sections along a spine that swings and turns.</summary>
sealed class FishMesh
{
    /// <summary>Between two columns the body is round, and sticks out so far at most.</summary>
    const float Bulge = .015f;

    static readonly Dictionary<(int Columns, int Rows), ushort[]> meshes = [];

    SKPoint[] places = [];
    SKPoint[] skinPlaces = [];
    int columns;
    int rows;

    /// <summary>Into so many pieces as can be told apart.</summary>
    public void Cut(int across, int down)
    {
        if ((columns, rows) == (across, down))
            return;
        (columns, rows) = (across, down);
        places = new SKPoint[(columns + 1) * (rows + 1)];
        skinPlaces = new SKPoint[places.Length];
    }

    /// <param name="width">of the skin, in pixels</param>
    /// <param name="yaw">in radians</param>
    /// <param name="swollen">0 to 1, for a fish that blows itself up</param>
    public void Lay(
        FishShape body,
        PictureSteps painted,
        float width,
        float yaw,
        float swing,
        float phase,
        float swollen
    )
    {
        float perUnit = width / (body.Right - body.Left),
            step = (body.Right - body.Left) / columns;
        // It turns about its middle.
        float before = -(body.Right - body.Left) / 2,
            x = before * MathF.Cos(yaw),
            z = before * MathF.Sin(yaw),
            lastSin = 0,
            lastCos = 0;
        for (int i = 0; i <= columns; i++)
        {
            float u = body.Left + step * i,
                along = MathF.Max(0, u),
                way = yaw + swing * along * along * MathF.Sin(phase - 3.2f * along);
            var (sin, cos) = MathF.SinCos(way);
            if (i > 0)
            {
                // As long and as bent in few columns as in many.
                x += (lastCos + cos) / 2 * step;
                z += (lastSin + sin) / 2 * step;
            }
            (lastSin, lastCos) = (sin, cos);
            var (top, bottom) = body.Edges(u);
            float middle = (top + bottom) / 2,
                half = (bottom - top) / 2,
                // Most in the middle; snout and tail stay.
                grown = 1 + swollen * body.Swells * MathF.Sin(Math.Clamp(u, 0, 1) * MathF.PI);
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
                places[k] = new SKPoint((x - thick * sin) * near, y * grown * near);
                skinPlaces[k] = new SKPoint((u - body.Left) * perUnit, (y - body.Above) * perUnit);
            }
        }
    }

    public SKVertices ToVertices() =>
        SKVertices.CreateCopy(SKVertexMode.Triangles, places, skinPlaces, null, Triangles());

    /// <summary>The box that holds all from one column to another.</summary>
    /// <param name="stand">From the body to that box.</param>
    public Rect Around(int first, int last, SKMatrix stand)
    {
        float left = float.MaxValue,
            top = float.MaxValue,
            right = float.MinValue,
            bottom = float.MinValue;
        for (int k = first * (rows + 1); k < (last + 1) * (rows + 1); k++)
        {
            (left, top) = (Math.Min(left, places[k].X), Math.Min(top, places[k].Y));
            (right, bottom) = (Math.Max(right, places[k].X), Math.Max(bottom, places[k].Y));
        }
        var box = stand.MapRect(new(left - Bulge, top - Bulge, right + Bulge, bottom + Bulge));
        return new(box.Left, box.Top, box.Width, box.Height);
    }

    ushort[] Triangles()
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
