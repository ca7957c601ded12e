using SkiaSharp;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Fishing;

public sealed class GoldenFishTests : IDisposable
{
    /// <summary>Brown and grey have more blue in them, for each part of red.</summary>
    const double MostBlue = .42;

    readonly Headless engine = new(640, 360);

    public void Dispose() => engine.Dispose();

    [Fact]
    public void Every_species_shines_golden_in_gold_whatever_its_own_colours_are()
    {
        _ = new FishVariantManager();
        var icons = ShippedContent
            .Read()
            .fishTable.SelectMany(fish => fish.fishVariants)
            .Select(variant => variant.icon!)
            .Where(icon => icon.assetName!.EndsWith("@gold", StringComparison.Ordinal))
            .ToList();
        Assert.NotEmpty(icons);
        Assert.DoesNotContain(icons, icon => BlueOf($"{icon.bundleName}/{icon.assetName}") > MostBlue);
    }

    /// <summary>For each part of red, in the lighter half of a picture.</summary>
    static double BlueOf(string path)
    {
        var art = AssetFiles.Load<Art>(path)!;
        using var pixels = SKBitmap.FromImage(art.Pixels);
        AssetFiles.Release(art);
        var seen = pixels
            .Pixels.Where(pixel => pixel.Alpha > 200)
            .OrderByDescending(pixel => pixel.Red + pixel.Green + pixel.Blue)
            .ToList();
        var light = seen[..(seen.Count / 2)];
        return light.Average(pixel => pixel.Blue) / light.Average(pixel => pixel.Red);
    }
}
