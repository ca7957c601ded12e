using System.Text.Json;
using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>Each species in three pictures: its skin, stretched out and seen from the side, which the game bends and turns;
/// and two sizes of icon.</summary>
static class FishPictures
{
    const int SkinLength = 1200;
    static readonly string[] BossCode = ["Fish/Boss"];

    public static readonly FishSpec[] All =
    [
        .. LakeFish.All,
        .. TarnFish.All,
        .. MarshFish.All,
        .. ReefFish.All,
        .. FjordFish.All,
        .. RiverFish.All,
        .. JungleFish.All,
        .. OceanFish.All,
        .. MysteryFish.All,
        .. Bosses.All,
    ];

    public static IEnumerable<Recipe> Recipes =>
        All.SelectMany(fish =>
        {
            string data = JsonSerializer.Serialize(fish, fish.GetType());
            string[] code = ["Fish/FishPainter", "Fish/skin.sksl", .. fish is BossSpec ? BossCode : []];
            return new Recipe[]
            {
                new($"fish/{fish.Id}", data, code, () => Skin(fish)) { Quality = 93 },
                new($"fish/{fish.Id}-icon", data, code, () => Icon(fish, 256)) { Quality = 93 },
                new($"fish/{fish.Id}-small", data, code, () => Icon(fish, 96)) { Quality = 101 },
            };
        });

    /// <summary>The bodies by species, for the game to bend their skins.</summary>
    /// <param name="drawings">The folder of those that are drawn.</param>
    public static string Shapes(string drawings) =>
        JsonSerializer
            .Serialize(
                All.Select(fish => (fish.Id, Body: BodyOf(fish)))
                    .Concat(DrawnFish.In(drawings))
                    .OrderBy(fish => fish.Id, StringComparer.Ordinal)
                    .ToDictionary(fish => fish.Id, fish => fish.Body),
                JsonSerializerOptions.Web
            )
            .Replace("},", "},\n") + "\n";

    static FishBody BodyOf(FishSpec fish)
    {
        var box = SkinBox(new FishPainter(fish, 0, 0, 0));
        return new(
            [.. new[] { box.Left, box.Top, box.Right, box.Bottom }.Select(v => MathF.Round(v, 4))],
            fish.Top,
            fish.Bottom,
            fish.Curl,
            fish.Ray
        );
    }

    static SKRect SkinBox(FishPainter painter)
    {
        var box = painter.BossBounds();
        box.Inflate(.01f, .01f); // room for the outline
        return box;
    }

    static SKImage Skin(FishSpec fish)
    {
        var painter = new FishPainter(fish, 0, 0, 0);
        var box = SkinBox(painter);
        float scale = SkinLength / box.Width;
        using var surface = SKSurface.Create(new SKImageInfo(SkinLength, (int)MathF.Ceiling(box.Height * scale)));
        surface.Canvas.Scale(scale);
        surface.Canvas.Translate(-box.Left, -box.Top);
        painter.DrawBoss(surface.Canvas);
        return surface.Snapshot();
    }

    static SKImage Icon(FishSpec fish, int size)
    {
        // Painted large: the finest lines would vanish at the small size.
        const int Large = 384;
        using var surface = SKSurface.Create(new SKImageInfo(Large, Large));
        if (fish is BossSpec boss)
            FishPainter.Portrait(surface.Canvas, SKRect.Create(Large, Large), boss);
        else
            FishPainter.Icon(surface.Canvas, SKRect.Create(Large, Large), fish);
        using var large = surface.Snapshot();
        using var final = SKSurface.Create(new SKImageInfo(size, size));
        final.Canvas.DrawImage(
            large,
            SKRect.Create(size, size),
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
        );
        return final.Snapshot();
    }
}

/// <summary>Lengths count in body lengths from the snout, y runs down.</summary>
/// <param name="Skin">Where the picture lies: left, top, right, bottom.</param>
/// <param name="Top">How high the body is above its axis, from the snout to the tail.</param>
/// <param name="Bottom">The same below it.</param>
/// <param name="Swells">By how much of its height it blows itself up before whoever looks at it; none of ours does.</param>
sealed record FishBody(
    IReadOnlyList<float> Skin,
    IReadOnlyList<float> Top,
    IReadOnlyList<float> Bottom,
    float Curl = 0,
    bool Flat = false,
    float Swells = 0
);
