using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>The body: a half tube of cross-sections along a spine.</summary>
public sealed partial class FishPainter
{
    /// <summary>Height of an edge at u: monotone cubic through the stations, over √u so that the snout closes round.</summary>
    public static float Edge(float[] heights, float u)
    {
        var stations = FishSpec.Stations;
        int last = stations.Length - 1;
        u = Math.Clamp(u, 0, 1);
        int i = 0;
        while (i < last - 1 && u > stations[i + 1])
            i++;
        float Place(int k) => MathF.Sqrt(stations[k]);
        float Rise(int k) => (heights[k + 1] - heights[k]) / (Place(k + 1) - Place(k));
        // the slope at a station; flat at the highest one, so that the edge never swings over it
        float Slope(int k) =>
            k == 0 ? Rise(0)
            : k == last ? Rise(k - 1)
            : Rise(k - 1) * Rise(k) <= 0 ? 0
            : 2 / (1 / Rise(k - 1) + 1 / Rise(k));
        float width = Place(i + 1) - Place(i),
            t = (MathF.Sqrt(u) - Place(i)) / width,
            t2 = t * t,
            t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * heights[i]
            + (t3 - 2 * t2 + t) * width * Slope(i)
            + (-2 * t3 + 3 * t2) * heights[i + 1]
            + (t3 - t2) * width * Slope(i + 1);
    }

    /// <summary>From fish space (u along, y down, thickness towards the viewer) to the drawing plane.</summary>
    SKPoint At(float u, float y, float thickness = 0)
    {
        y += spec.Curl * MathF.Sin(u * 5.6f + .5f) * Math.Clamp(u * 4, 0, 1);
        float along = Math.Clamp(u * 48, 0, 63.999f);
        int i = (int)along;
        float t = along - i,
            x = spine[i].X + (spine[i + 1].X - spine[i].X) * t,
            depth = spine[i].Y + (spine[i + 1].Y - spine[i].Y) * t,
            way = turn[i] + (turn[i + 1] - turn[i]) * t;
        if (u < 0)
        {
            x = u * MathF.Cos(yaw);
            depth = u * MathF.Sin(yaw);
        }
        x -= thickness * MathF.Sin(way);
        depth += thickness * MathF.Cos(way);
        float nearness = 1 / (1 - depth * .35f);
        return new(x * nearness, y * nearness);
    }

    float Top(float u) => -Edge(spec.Top, u);

    float Bottom(float u) => Edge(spec.Bottom, u);

    /// <summary>A point on the skin: v runs from -1 on the back to 1 on the belly.</summary>
    SKPoint On(float u, float v)
    {
        float middle = (Top(u) + Bottom(u)) / 2,
            half = (Bottom(u) - Top(u)) / 2;
        return At(u, middle + half * v, half * .55f * MathF.Sqrt(Math.Max(0, 1 - v * v)));
    }

    /// <summary>The whole fish with fins and bill, in body lengths from its snout.</summary>
    public SKRect Bounds()
    {
        if (spec.Ray)
            return new SKRect(-.02f, -girth * 1.02f, 1 + spec.Tail.Length, girth * 1.02f);
        using var body = Outline();
        var box = body.Bounds;
        foreach (var fin in spec.Fins)
            Include(FinShape(fin));
        foreach (var fin in spec.Paired)
            Include(PairedShape(fin, out _));
        Include(TailShape());
        foreach (var barbel in spec.Barbels)
        {
            var root = On(barbel.U, barbel.V);
            float tip = root.X + barbel.Length * .55f,
                end = root.Y + barbel.Droop;
            box.Union(
                new SKRect(
                    Math.Min(root.X, tip) - .02f,
                    Math.Min(root.Y, end) - .01f,
                    Math.Max(root.X, tip) + .01f,
                    Math.Max(root.Y, end) + .01f
                )
            );
        }
        if (spec.Under is { } mouth)
            box.Bottom = Math.Max(box.Bottom, Bottom(mouth.To) + mouth.Open * 1.3f);
        box.Left -= spec.Bill;
        return box;

        void Include(SKPath part)
        {
            using (part)
                box.Union(part.Bounds);
        }
    }

    /// <summary>From the tail base over the back round the snout and along the belly.</summary>
    SKPath Outline(bool closed = true, float to = 1) =>
        Canvas.Line(line =>
        {
            const int Steps = 90;
            // closer together at the snout
            float Place(int i) => to * MathF.Pow(i / (float)Steps, 1.6f);
            line.MoveTo(At(to, Top(to)));
            for (int i = Steps - 1; i >= 0; i--)
                line.LineTo(At(Place(i), Top(Place(i))));
            for (int i = 0; i <= Steps; i++)
                line.LineTo(At(Place(i), Bottom(Place(i))));
            if (closed)
                line.Close();
        });

    /// <summary>The flank as triangles, each corner with its place on the skin: u and the angle round the body.</summary>
    SKVertices Mesh()
    {
        const int Along = 72,
            Round = 22;
        var places = new SKPoint[(Along + 1) * (Round + 1)];
        var skin = new SKPoint[places.Length];
        for (int i = 0; i <= Along; i++)
        for (int j = 0; j <= Round; j++)
        {
            float u = MathF.Pow(i / (float)Along, 1.4f),
                angle = (j / (float)Round - .5f) * MathF.PI,
                middle = (Top(u) + Bottom(u)) / 2,
                half = (Bottom(u) - Top(u)) / 2;
            int k = i * (Round + 1) + j;
            // a little larger than the outline, which cuts it
            places[k] = At(u, middle + (half * 1.02f + .002f) * MathF.Sin(angle), half * .55f * MathF.Cos(angle));
            skin[k] = new(u, angle);
        }
        var triangles = new List<ushort>();
        for (int i = 0; i < Along; i++)
        for (int j = 0; j < Round; j++)
        {
            int a = i * (Round + 1) + j,
                b = a + Round + 1;
            foreach (int corner in (int[])[a, a + 1, b, a + 1, b + 1, b])
                triangles.Add((ushort)corner);
        }
        return SKVertices.CreateCopy(SKVertexMode.Triangles, places, skin, null, [.. triangles]);
    }
}
