using System.Text.Json;

namespace Tarnhook.Rendering;

/// <summary>
/// The body under a painted skin. Lengths count in body lengths from the snout to the base of the tail, y runs down.
/// </summary>
sealed class FishShape
{
    static readonly float[] Stations = [0, .05f, .12f, .22f, .38f, .58f, .80f, 1];
    static readonly Lazy<IReadOnlyDictionary<string, FishShape>> All = new(Read);

    public required float[] Skin { get; init; }
    public required float[] Top { get; init; }
    public required float[] Bottom { get; init; }

    /// <summary>How far an eel winds up and down.</summary>
    public float Curl { get; init; }

    /// <summary>By how much of its height it can blow itself up.</summary>
    public float Swells { get; set; }

    /// <summary>A ray, seen from above.</summary>
    public bool Flat { get; init; }

    /// <summary>No fish at all, but a creature that was drawn: it cannot hang by its mouth.</summary>
    public bool IsDrawn { get; private init; }

    public float Left => Skin[0];
    public float Above => Skin[1];
    public float Right => Skin[2];
    public float Below => Skin[3];

    /// <summary>Reads them all on another thread: the first fish on the hook is no moment to wait for it.</summary>
    public static Task Prepare() => Task.Run(() => All.Value);

    /// <summary>By the name of the skin; none for what is no fish.</summary>
    public static FishShape? Of(string id) => All.Value.GetValueOrDefault(AssetFiles.Undyed(id));

    /// <summary>The same; what has no body of its own is as thin as its picture.</summary>
    public static FishShape Of(string id, Art painted)
    {
        if (Of(id) is { } fish)
            return fish;
        var half = painted.Pixels.Height / 2f / painted.Pixels.Width;
        float[] edge = [.. Stations.Select(_ => half)];
        return new()
        {
            Skin = [0, -half, 1, half],
            Top = edge,
            Bottom = edge,
            Flat = true,
            IsDrawn = true,
        };
    }

    /// <summary>The upper and lower edge of the body at a place along it.</summary>
    public (float Top, float Bottom) Edges(float u)
    {
        u = Math.Clamp(u, 0, 1);
        int i = 0;
        while (i < Stations.Length - 2 && u > Stations[i + 1])
            i++;
        float t = (u - Stations[i]) / (Stations[i + 1] - Stations[i]),
            wind = Curl * MathF.Sin(u * 5.6f + .5f) * Math.Clamp(u * 4, 0, 1);
        return (wind - Between(Top, i, t), wind + Between(Bottom, i, t));
    }

    static float Between(float[] heights, int i, float t) => heights[i] + (heights[i + 1] - heights[i]) * t;

    static IReadOnlyDictionary<string, FishShape> Read() =>
        AssetFiles.Load<string>("fish/shapes") is { } json
            ? JsonSerializer.Deserialize<Dictionary<string, FishShape>>(json, JsonSerializerOptions.Web) ?? []
            : new Dictionary<string, FishShape>();
}
