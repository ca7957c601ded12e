namespace Tarnhook.Tools.Sound;

/// <summary>The air around a sound: echoes that thicken and fade.</summary>
static class Room
{
    static readonly int[] Walls = [1687, 1601, 2053, 2251, 1423, 1789, 1933, 2143];
    static readonly int[] Corners = [605, 480, 371, 245];

    /// <param name="dry">the sound itself</param>
    /// <param name="wet">share of the echo</param>
    /// <param name="seconds">until the echo has faded by 60 dB</param>
    /// <param name="tail">how much longer the result is</param>
    public static Wave In(this Wave dry, double wet, double seconds = 1.2, double tail = 0.6)
    {
        var result = new Wave(dry.Length + (int)(tail * Wave.Rate)).Add(dry);
        return result.Add(Echo(result, seconds, 0, false), 0, wet).Fade(0.15);
    }

    /// <summary>The echo alone. Around a loop it runs twice, so that the end already rings at the start.</summary>
    public static Wave Echo(Wave dry, double seconds, int spread, bool around)
    {
        var echo = new Wave(dry.Length);
        var walls = Array.ConvertAll(Walls, length => new float[length + spread]);
        var corners = Array.ConvertAll(Corners, length => new float[length + spread]);
        var damped = new float[walls.Length];
        var backs = Array.ConvertAll(walls, wall => MathF.Pow(0.001f, wall.Length / (float)(seconds * Wave.Rate)));
        for (var pass = around ? -dry.Length : 0; pass < dry.Length; pass++)
        {
            var i = pass < 0 ? pass + dry.Length : pass;
            var at = pass + dry.Length;
            var sum = 0f;
            for (var w = 0; w < walls.Length; w++)
            {
                ref var cell = ref walls[w][at % walls[w].Length];
                sum += cell;
                // Each wall swallows some of the brightness.
                damped[w] += 0.55f * (cell - damped[w]);
                cell = dry.Samples[i] * 0.12f + damped[w] * backs[w];
            }
            foreach (var corner in corners)
            {
                ref var cell = ref corner[at % corner.Length];
                var was = cell;
                cell = sum + was * 0.5f;
                sum = was - cell * 0.5f;
            }
            echo.Samples[i] = sum;
        }
        return echo;
    }
}
