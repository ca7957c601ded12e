namespace Tarnhook.Tools.Sound;

/// <summary>A loop between two loudspeakers.</summary>
sealed class Panorama(int length)
{
    public Wave[] Sides { get; } = [new(length), new(length)];

    /// <param name="wave">what is heard</param>
    /// <param name="at">seconds from the start of the loop</param>
    /// <param name="gain">how strongly</param>
    /// <param name="pan">0 for left, 1 for right</param>
    public void Put(Wave wave, double at, double gain, double pan)
    {
        Sides[0].AddAround(wave, at, gain * Math.Cos(pan * Math.PI / 2));
        Sides[1].AddAround(wave, at, gain * Math.Sin(pan * Math.PI / 2));
    }

    /// <summary>Lays another one over this, as loud as wanted: in decibels, of the whole or of its loudest tenth of a second.</summary>
    public Panorama Add(Panorama other, double loudness, bool whole = true)
    {
        var gain = Math.Pow(10, (loudness - Measure.Loudness(other.Sides, whole)) / 20);
        for (var side = 0; side < 2; side++)
            Sides[side].Add(other.Sides[side], 0, gain);
        return this;
    }

    public Panorama In(double wet, double seconds)
    {
        for (var side = 0; side < 2; side++)
            Sides[side].Add(Room.Echo(Sides[side], seconds, 23 * side, true), 0, wet);
        return this;
    }
}
