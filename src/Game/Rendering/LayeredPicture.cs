using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>A picture in a <see cref="LayeredPicture"/>, by its place among the files.</summary>
/// <param name="Alpha">Less than 1 for what is not there yet.</param>
public readonly record struct Layer(string Path, float Alpha = 1)
{
    /// <summary>Where it lies, as shares of the whole from its upper left corner; all of it without one.</summary>
    public Rect? Box { get; init; }
}

/// <summary>Pictures upon each other, painted once and kept as one.</summary>
public sealed class LayeredPicture : Visual
{
    static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    IReadOnlyList<(Layer Layer, Art Art)> shown = [];
    IReadOnlyList<Layer> wanted = [];

    /// <summary>What it shows, or will as soon as all of it is there.</summary>
    public IReadOnlyList<Layer> Layers => wanted;

    public LayeredPicture()
    {
        Keep = true;
        CatchesPointer = false;
    }

    /// <summary>The first one lies behind all others. What was shown stays until all of them are there.</summary>
    /// <returns>False when something else was wanted meanwhile.</returns>
    public async Task<bool> Show(IReadOnlyList<Layer> layers)
    {
        if (layers.SequenceEqual(wanted))
            return true;
        wanted = layers;
        var arts = await Task.WhenAll(
            layers.Select(layer =>
                AssetFiles.Exists(layer.Path) ? AssetFiles.LoadAsync<Art>(layer.Path) : Task.FromResult<Art?>(null)
            )
        );
        List<(Layer, Art)> loaded = [];
        foreach (var (layer, art) in layers.Zip(arts))
            if (art is not null)
                loaded.Add((layer, art));
        if (!ReferenceEquals(wanted, layers) || IsDestroyed)
        {
            Release(loaded);
            return false;
        }
        (var before, shown) = (shown, loaded);
        Changed();
        Release(before);
        return true;
    }

    protected override void WhenFreed()
    {
        base.WhenFreed();
        Release(shown);
        shown = [];
    }

    static void Release(IEnumerable<(Layer Layer, Art Art)> layers)
    {
        foreach (var (_, art) in layers)
            AssetFiles.Release(art);
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        foreach (var (layer, art) in shown)
        {
            var box = layer.Box ?? new Rect(0, 0, 1, 1);
            paint.Color = Colour.White with { A = layer.Alpha };
            c.DrawImage(
                art.Pixels,
                SKRect.Create(box.X * size.X, box.Y * size.Y, box.Width * size.X, box.Height * size.Y),
                smooth,
                paint
            );
        }
        paint.Color = Colour.White;
    }
}
