using static Tarnhook.Tools.Sound.Instruments;
using static Tarnhook.Tools.Sound.Water;

namespace Tarnhook.Tools.Sound;

/// <summary>The air over each water: 40 seconds that go round without a seam, with calls rare enough not to be counted.</summary>
static class Ambience
{
    const double Seconds = 40;

    delegate Wave Call(Random chance);

    public static IEnumerable<Recipe> All =>
        [
            new Place("lake", Lapping: 0.55, Wind: 0.5, Height: 420, (Warbler, 4), (Cuckoo, 2)),
            new Place("reef", Lapping: 0.9, Wind: 0.35, Height: 520, (Gull, 2), (Warbler, 1)),
            new Place("fjord", Lapping: 0.4, Wind: 0.9, Height: 300, (Owl, 3)),
            new Place("river", Lapping: 0.2, Wind: 0.3, Height: 460, (Warbler, 4), (Dove, 2)) { Always = Brook },
            new Place("jungle", Lapping: 0.3, Wind: 0.25, Height: 480, (Dove, 4), (Frog, 5), (Warbler, 2))
            {
                Always = Crickets,
            },
            new Place("ocean", Lapping: 1.4, Wind: 0.7, Height: 380, (Gull, 3)),
            new Place("tarn", Lapping: 0.25, Wind: 1.1, Height: 260, (Owl, 2)),
            new Place("marsh", Lapping: 0.2, Wind: 0.25, Height: 400, (Frog, 6), (Warbler, 3), (Dove, 2)),
            new Place("village", Lapping: 0.5, Wind: 0.3, Height: 440, (Warbler, 3), (Gull, 1), (Hammer, 3)),
        ];

    /// <param name="Name">of the fishery</param>
    /// <param name="Lapping">strength of the water at the bank</param>
    /// <param name="Wind">strength of the wind</param>
    /// <param name="Height">pitch of the wind</param>
    /// <param name="Calls">animals, and how often each is heard in one round</param>
    sealed record Place(string Name, double Lapping, double Wind, double Height, params (Call Call, int Times)[] Calls)
    {
        /// <summary>What never stops; made once for each ear.</summary>
        public Func<int, Wave>? Always { get; init; }

        public static implicit operator Recipe(Place place) =>
            new("ambience/" + place.Name, place.Paint, -28) { Loops = true };

        Wave[] Paint()
        {
            var seed = Name.Sum(letter => letter * 31);
            var bed = new Panorama((int)(Seconds * Wave.Rate));
            for (var side = 0; side < 2; side++)
            {
                bed.Sides[side].Add(Bed(seed + 500 * side, Lapping, Wind, Height));
                if (Always is not null)
                    bed.Sides[side].Add(Always(seed + side));
            }

            var chance = new Random(seed);
            var far = new Panorama(bed.Sides[0].Length);
            var turn = 0;
            foreach (var (call, times) in Calls)
                for (var i = 0; i < times; i++)
                {
                    // The golden section spreads them over the loop, and never in step.
                    var at = Seconds * ((turn++ * 0.618 + 0.03 * chance.NextDouble()) % 1);
                    far.Put(call(chance), at, 0.5 + 0.5 * chance.NextDouble(), 0.15 + 0.7 * chance.NextDouble());
                }
            return new Panorama(bed.Sides[0].Length).Add(bed, -20).Add(far.In(1.6, 2.2), -19, whole: false).Sides;
        }
    }

    /// <summary>Wind that wanders, and water that comes and goes at the bank.</summary>
    static Wave Bed(int seed, double lapping, double wind, double height)
    {
        var chance = new Random(seed);
        var bed = Wave.Noise(Seconds + 4, seed)
            .Band(t => height * (1 + 0.35 * Wander(t, seed)), 0.8)
            .Shape(t => 0.7 + 0.3 * Wander(t, seed + 9))
            .Gain(wind)
            .Loop(4);
        for (var at = 0.0; at < Seconds - 1; at += 2.2 + 2.4 * chance.NextDouble())
        {
            var (long_, loud) = (2.2 + 1.8 * chance.NextDouble(), 0.4 + 0.6 * chance.NextDouble());
            var wash = Wave.Noise(long_, chance.Next())
                .Band(t => 500 + 700 * Hill(t / long_, 0.35), 0.6)
                .Shape(t => Math.Pow(Hill(t / long_, 0.35), 1.4));
            bed.AddAround(wash, at, 0.55 * lapping * loud);
            bed.AddAround(Bubbles(long_, 14, 1.2, 6, chance.Next(), 1), at + 0.4 * long_, 0.07 * lapping * loud);
        }
        // The filter has to know the end when it begins.
        var twice = new Wave(2 * bed.Length).Add(bed).Add(bed, Seconds).Low(4200);
        return new Wave(bed.Length).Add(twice, -Seconds);
    }

    static Wave Brook(int seed)
    {
        var chance = new Random(seed);
        var brook = Wave.Noise(Seconds + 2, seed)
            .Band(t => 900 + 250 * Wander(t, seed), 0.5)
            .Low(2800)
            .Gain(0.3)
            .Loop(2);
        for (var at = 0.0; at < Seconds; at += 0.5)
            brook.AddAround(Bubbles(1.4, 45, 1.7, 6, chance.Next(), 1).Low(2600), at, 0.12);
        return brook;
    }

    static Wave Crickets(int seed) =>
        Wave.Tone(Seconds, _ => 3100 + seed % 7 * 20)
            .Shape(t =>
                0.02
                * Math.Pow(Math.Max(0, Math.Sin(2 * Math.PI * 22 * t)), 2)
                * Math.Pow(Math.Max(0, Math.Sin(2 * Math.PI * (seed % 2 == 0 ? 0.6 : 0.45) * t)), 0.5)
            );

    /// <summary>Slow and never quite the same, -1 to 1, and whole over the loop.</summary>
    static double Wander(double t, int seed) =>
        0.5 * Math.Sin(2 * Math.PI * 0.075 * t + seed)
        + 0.3 * Math.Sin(2 * Math.PI * 0.175 * t + 2 * seed)
        + 0.2 * Math.Sin(2 * Math.PI * 0.325 * t + 3 * seed);

    static Wave Warbler(Random chance)
    {
        var (notes, pitch) = (3 + chance.Next(5), 1900 + 700 * chance.NextDouble());
        var song = new Wave((int)((0.16 * notes + 0.2) * Wave.Rate));
        for (var i = 0; i < notes; i++)
        {
            var (from, to, long_) = (
                pitch * (1 + 0.25 * chance.NextDouble()),
                pitch * (0.9 + 0.3 * chance.NextDouble()),
                0.06 + 0.07 * chance.NextDouble()
            );
            song.Add(
                Wave.Tone(long_, t => from + (to - from) * t / long_).Shape(t => Hill(t / long_, 0.4)),
                i * 0.15,
                0.8
            );
        }
        return song.Low(3200);
    }

    static Wave Cuckoo(Random chance)
    {
        var call = new Wave(3 * Wave.Rate);
        for (var i = 0; i < 2; i++)
            call.Add(Hoot(Hz("F#5"), 0.2), 1.3 * i).Add(Hoot(Hz("D5"), 0.32), 1.3 * i + 0.32);
        return call.Gain(0.6 + 0.2 * chance.NextDouble());
    }

    static Wave Dove(Random chance)
    {
        var pitch = 440 * (1 + 0.1 * chance.NextDouble());
        return new Wave(2 * Wave.Rate)
            .Add(Hoot(pitch, 0.25))
            .Add(Hoot(pitch * 1.12, 0.5), 0.35)
            .Add(Hoot(pitch, 0.3), 0.95)
            .Add(Hoot(pitch, 0.3), 1.35);
    }

    static Wave Owl(Random chance)
    {
        var pitch = 330 * (1 + 0.08 * chance.NextDouble());
        return new Wave(2 * Wave.Rate).Add(Hoot(pitch, 0.35)).Add(Hoot(pitch, 0.18), 0.75).Add(Hoot(pitch, 0.7), 1);
    }

    static Wave Hoot(double hz, double seconds) =>
        Wave.Tone(seconds, t => hz * (0.97 + 0.03 * Hill(t / seconds, 0.3)))
            .Add(Wave.Noise(seconds, 2).Band(hz * 2, 3), 0, 0.15)
            .Shape(t => Hill(t / seconds, 0.35));

    static Wave Gull(Random chance)
    {
        var cries = 2 + chance.Next(3);
        var call = new Wave((int)((0.5 * cries + 0.3) * Wave.Rate));
        for (var i = 0; i < cries; i++)
        {
            var pitch = 850 - 50 * i + 60 * chance.NextDouble();
            call.Add(
                Wave.Tone(
                        0.42,
                        t => pitch * (1 + 0.35 * Hill(t / 0.42, 0.25)),
                        p =>
                            Math.Sin(2 * Math.PI * p)
                            + 0.4 * Math.Sin(4 * Math.PI * p)
                            + 0.2 * Math.Sin(6 * Math.PI * p)
                    )
                    .Shape(t => Hill(t / 0.42, 0.3)),
                0.48 * i,
                0.6
            );
        }
        return call.Low(1500);
    }

    /// <summary>Somebody drives in a nail, a few houses away.</summary>
    static Wave Hammer(Random chance)
    {
        var blows = 3 + chance.Next(3);
        var nail = new Wave((int)((0.42 * blows + 0.4) * Wave.Rate));
        for (var i = 0; i < blows; i++)
            nail.Add(Wood(250 + 14 * i + 20 * chance.NextDouble()), 0.42 * i, 0.5 + 0.1 * i);
        return nail.Low(1400);
    }

    static Wave Frog(Random chance)
    {
        var (pitch, long_) = (210 + 120 * chance.NextDouble(), 0.35 + 0.2 * chance.NextDouble());
        return Wave.Tone(long_, _ => 38, p => Math.Pow(Math.Max(0, Math.Cos(2 * Math.PI * p)), 6))
            .Add(Wave.Tone(long_, _ => pitch), 0, 0)
            .Band(pitch * 2, 5)
            .Gain(5)
            .Shape(t => Hill(t / long_, 0.6));
    }
}
