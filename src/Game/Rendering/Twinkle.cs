namespace Tarnhook.Rendering;

/// <summary>Some of the painted stars, brighter and darker in turn.</summary>
sealed class Twinkle : Component
{
    const int Count = 14;
    const float Between = .12f;
    readonly List<Box> stars = [];
    float wait;

    protected override void WhenBuilt()
    {
        var dice = new Dice(5);
        for (int i = 0; i < Count; i++)
        {
            float size = dice.Range(3f, 6f);
            var star = this.Box(At.Spot(dice.Range(0f, 1f), dice.Range(0f, 1f), size, size), Colour.White);
            star.Radius = size;
            star.CatchesPointer = false;
            stars.Add(star);
        }
    }

    protected override void EachFrame()
    {
        // A few times a second is enough, and costs less.
        if ((wait -= Clock.Delta) > 0)
            return;
        wait = Between;
        for (int i = 0; i < stars.Count; i++)
        {
            float glow = MathF.Sin(Clock.Now * (1 + i % 4 * .45f) + i * 2.4f);
            stars[i].Tint = Colour.White with { A = Math.Max(0, glow * glow * glow) };
        }
    }
}
