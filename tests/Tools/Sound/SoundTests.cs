/*
 * Checks the sound files against list.txt and Recipe.All, and the pitch of three instruments
 * straight from their generated waves. Made turns lines of list.txt into theory rows, split by
 * name so that the long loops carry the Slow trait, and both theories end in Check, which decodes
 * the file through Read. The tuning test needs no files: it probes each wave with Strength.
 */
using NVorbis;
using Tarnhook.Tools.Sound;

namespace Tarnhook.Tests.Tools;

/// <summary>Nobody can hear a test, but ears would notice all of this.</summary>
public class SoundTests
{
    static readonly string Folder = Find("sounds");

    public static TheoryData<string, double, bool> Moments => Made(name => name.StartsWith("effects"));

    public static TheoryData<string, double, bool> LongLoops => Made(name => !name.StartsWith("effects"));

    [Theory]
    [MemberData(nameof(Moments))]
    public void A_sound_is_whole(string name, double seconds, bool loops) => Check(name, seconds, loops);

    [Theory]
    [Trait("Speed", "Slow")]
    [MemberData(nameof(LongLoops))]
    public void A_long_loop_is_whole(string name, double seconds, bool loops) => Check(name, seconds, loops);

    /// <summary>
    /// A line holds a name without extension, then its seconds, with the word "seam" somewhere if
    /// the sound loops: "effects/x 1.5 seam" would give ("effects/x", 1.5, true).
    /// </summary>
    static TheoryData<string, double, bool> Made(Predicate<string> wanted) =>
        new(
            File.ReadLines(Path.Combine(Folder, "list.txt"))
                .Select(line => line.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                .Where(words => wanted(words[0]))
                .Select(words => (words[0], double.Parse(words[1]), words.Contains("seam")))
        );

    static void Check(string name, double seconds, bool loops)
    {
        var (samples, rate) = Read(Path.Combine(Folder, name));
        Assert.Equal(seconds, samples.Length / (double)rate, 0.006);
        Assert.InRange(samples.Max(Math.Abs), 0.02, 0.95);
        // A loop may jump from its last sample to its first by no more than its largest step
        // between neighbours, or the seam would click. Other sounds must be nearly silent in their
        // last 5 ms, 220 samples at a rate of 44100.
        if (loops)
        {
            var largest = samples.Zip(samples.Skip(1), (a, b) => Math.Abs(a - b)).Max();
            Assert.InRange(Math.Abs(samples[0] - samples[^1]), 0, largest);
        }
        else
            Assert.InRange(samples[^(rate / 200)..].Max(Math.Abs), 0, 0.01);
    }

    [Fact]
    public void Every_recipe_has_its_sound_and_every_sound_its_recipe()
    {
        var files = Directory
            .EnumerateFiles(Folder, "*.*", SearchOption.AllDirectories)
            .Where(file => Path.GetExtension(file) is ".wav" or ".ogg")
            .Select(file => Path.ChangeExtension(Path.GetRelativePath(Folder, file), null).Replace('\\', '/'));
        // Duplicates count: a name present as both .wav and .ogg appears twice here and fails.
        Assert.Equal(Recipe.All.Select(recipe => recipe.Name).Order(), files.Order());
    }

    [Theory]
    [InlineData("D3")]
    [InlineData("A4")]
    [InlineData("F#5")]
    public void Instruments_are_in_tune(string note)
    {
        var hz = Instruments.Hz(note);
        foreach (
            var instrument in (Func<double, Wave>[])
                [hz => Instruments.Harp(hz), hz => Instruments.Kalimba(hz), hz => Instruments.Horn(hz, 1.5)]
        )
        {
            var wave = instrument(hz);
            // Tries -60 to 60 cents around the note, 1200 to the octave, and keeps the strongest.
            // A silent wave ties throughout, so MaxBy returns the first, -60, and the test fails.
            var cents = Enumerable.Range(-60, 121).MaxBy(cents => Strength(wave, hz * Math.Pow(2, cents / 1200.0)));
            Assert.InRange(cents, -6, 6);
        }
    }

    static double Strength(Wave wave, double hz)
    {
        double real = 0,
            imaginary = 0;
        // Correlates one second of the wave with a sine and a cosine, so phase doesn't matter; the
        // wave needs at least Wave.Rate samples.
        for (var i = 0; i < Wave.Rate; i++)
        {
            var (sin, cos) = Math.SinCos(2 * Math.PI * hz * i / Wave.Rate);
            real += wave.Samples[i] * cos;
            imaginary += wave.Samples[i] * sin;
        }
        return real * real + imaginary * imaginary;
    }

    static (float[] Samples, int Rate) Read(string path)
    {
        if (File.Exists(path + ".wav"))
        {
            // Expects a 44-byte header and 16-bit samples, read as a single channel; the rate
            // stands at byte 24.
            var bytes = File.ReadAllBytes(path + ".wav").AsSpan(44);
            var samples = new float[bytes.Length / 2];
            for (var i = 0; i < samples.Length; i++)
                samples[i] = BitConverter.ToInt16(bytes[(2 * i)..]) / 32768f;
            return (samples, BitConverter.ToInt32(File.ReadAllBytes(path + ".wav"), 24));
        }
        using var reader = new VorbisReader(path + ".ogg");
        var all = new List<float>();
        var piece = new float[reader.Channels * 4096];
        // Samples come interleaved, so stepping by the channel count keeps only the first channel.
        for (int read; (read = reader.ReadSamples(piece, 0, piece.Length)) > 0; )
        for (var i = 0; i < read; i += reader.Channels)
            all.Add(piece[i]);
        return ([.. all.Take((int)reader.TotalSamples)], reader.SampleRate);
    }

    static string Find(string folder)
    {
        var at = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(at!.FullName, "Tarnhook.slnx")))
            at = at.Parent;
        return Path.Combine(at.FullName, folder);
    }
}
