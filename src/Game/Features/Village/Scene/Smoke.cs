using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Features.Village;

/// <summary>What rises from the chimney of a house, and drifts away from the sun.</summary>
public sealed class Smoke : Visual
{
    public const int Wide = 130,
        High = 170;

    const int Puffs = 13;

    /// <summary>Seconds that a puff is seen.</summary>
    const float Life = 6.5f;

    /// <summary>A few times a second is enough for smoke.</summary>
    const float Between = 1 / 15f;

    static readonly Colour colour = Colour.Hex("#FFF8EA");

    /// <summary>The chimneys, by the picture of the house: from its upper left corner.</summary>
    static readonly Dictionary<string, Vector2> chimneys = new()
    {
        ["harbour-house-1"] = new(276, 350),
        ["harbour-house-2"] = new(287, 265),
        ["harbour-house-3"] = new(357, 255),
        ["sawmill-2"] = new(316, 326),
        ["sawmill-3"] = new(424, 268),
        ["ropewalk-2"] = new(425, 342),
        ["ropewalk-3"] = new(449, 295),
        ["forge-1"] = new(267, 370),
        ["forge-2"] = new(286, 289),
        ["forge-3"] = new(293, 247),
        ["workshop-1"] = new(298, 364),
        ["workshop-2"] = new(321, 295),
        ["workshop-3"] = new(317, 279),
        ["library-1"] = new(362, 365),
        ["library-2"] = new(411, 337),
        ["library-3"] = new(389, 340),
    };

    float wait;

    public Smoke() => CatchesPointer = false;

    /// <param name="picture">Of the house; none while nobody lives there.</param>
    public void RiseFrom(string? picture)
    {
        bool burns = chimneys.TryGetValue(picture ?? "", out var top);
        Node.Active = burns;
        if (burns)
            // Its foot stands in the chimney.
            Node.AnchoredPosition = new(top.X + Wide / 2f - 24, -top.Y + High / 2f - 4);
    }

    protected override void EachFrame()
    {
        if ((wait -= Clock.Delta) > 0)
            return;
        wait = Between;
        Changed();
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        for (int i = 0; i < Puffs; i++)
        {
            float age = (Clock.Now / Life + i / (float)Puffs) % 1,
                wide = 6 + 17 * age,
                // It comes out of the chimney, and is gone before it reaches the edge.
                seen = MathF.Min(1, age * 7) * (1 - age) * (1 - age);
            paint.Color = colour with { A = .62f * seen };
            c.DrawOval(
                24 + 62 * age * age + 7 * MathF.Sin(age * 6 + i * 1.7f) * age,
                High - 4 - (High - 30) * age,
                wide,
                wide * .78f,
                paint
            );
        }
    }
}
