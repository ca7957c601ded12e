using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Guests;

/// <summary>Lamps in a row: they chase each other while something turns, and flash together when it has stopped.</summary>
public abstract class Lamps : Visual
{
    const float Beat = .09f;

    float sinceBeat;
    int beat;
    int flashes;
    bool isChasing;

    protected Lamps() => CatchesPointer = false;

    protected abstract float Radius(Vector2 size);

    protected abstract IEnumerable<SKPoint> Places(Vector2 size);

    /// <summary>Until it stops.</summary>
    public void Chase(bool on) => (isChasing, flashes) = (on, 0);

    public void Flash(int times) => (isChasing, flashes) = (false, 2 * times);

    protected override void EachFrame()
    {
        if (!isChasing && flashes == 0 || (sinceBeat += Clock.Delta) < Beat)
            return;
        sinceBeat = 0;
        beat++;
        flashes = Math.Max(0, flashes - 1);
        Changed();
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        float lamp = Radius(size);
        foreach (var (i, place) in Places(size).Index())
        {
            bool isLit =
                isChasing ? (i + beat) % 3 == 0
                : flashes > 0 ? flashes % 2 == 0
                : i % 2 == 0;
            paint.Color = isLit ? Skin.Gold.Light with { A = .35f } : Skin.Ink with { A = .35f };
            c.DrawCircle(place, lamp * 1.6f, paint);
            paint.Color = isLit ? Colour.Hex("#FFFBE0") : Skin.Red.Deep;
            c.DrawCircle(place, lamp, paint);
        }
    }
}
