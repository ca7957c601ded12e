using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Colour filters by colour: few tints are in use at a time, and each costs an object.</summary>
static class Filters
{
    const int Most = 256;
    static readonly Dictionary<uint, SKColorFilter> Tints = [];

    public static SKColorFilter Tint(Colour colour)
    {
        SKColor c = colour;
        if (Tints.TryGetValue((uint)c, out var filter))
            return filter;
        if (Tints.Count >= Most)
            // Recorded pictures hold references of their own.
            Tints.Clear();
        return Tints[(uint)c] = SKColorFilter.CreateBlendMode(c, SKBlendMode.Modulate);
    }
}
