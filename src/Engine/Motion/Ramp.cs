/*
 * Sorts its colour keys once, then mixes the two around a position by how far it lies between
 * them.
 */
namespace Tarnhook.Engine;

/// <summary>A colour over a stretch from 0 to 1, holding its ends.</summary>
public sealed class Ramp
{
    readonly (float At, Colour Colour)[] keys;

    public Ramp(params (float at, Colour c)[] keys) => this.keys = [.. keys.OrderBy(k => k.at)];

    internal ReadOnlySpan<(float At, Colour Colour)> Keys => keys;

    public Colour At(float t)
    {
        if (keys.Length == 0)
            return Colour.White;
        // Negated so that NaN, too, gives the first colour.
        if (!(t > keys[0].At))
            return keys[0].Colour;
        // Between keys at 0.2 and 0.6, 0.3 mixes by 0.25. Two keys at one place make a hard edge
        // without dividing by 0, since t is below the later key.
        for (var i = 1; i < keys.Length; i++)
            if (t < keys[i].At)
                return Colour.Mix(
                    keys[i - 1].Colour,
                    keys[i].Colour,
                    (t - keys[i - 1].At) / (keys[i].At - keys[i - 1].At)
                );
        return keys[^1].Colour;
    }
}
