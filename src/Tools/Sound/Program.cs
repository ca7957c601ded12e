using System.Globalization;
using System.Security.Cryptography;
using SkiaSharp;
using Tarnhook.Tools.Sound;

// Makes the sounds of the game from their recipes, and writes only those whose recipe gives something new.
//   dotnet run --project src/Tools/Sound            into sounds/, with a list of what there is
//   ... -- --pictures DIR [NAME]                     also draws them, or those whose name contains NAME
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
var root = new DirectoryInfo(AppContext.BaseDirectory);
while (root is not null && !File.Exists(Path.Combine(root.FullName, "Tarnhook.slnx")))
    root = root.Parent;
var folder = Path.Combine(root?.FullName ?? Environment.CurrentDirectory, "sounds");
var pictures = args is ["--pictures", var where, ..] ? Directory.CreateDirectory(where).FullName : null;
var only = args.ElementAtOrDefault(2) ?? "";

var list = Path.Combine(folder, "list.txt");
var known = File.Exists(list) ? File.ReadLines(list).ToHashSet() : [];
var lines = new SortedDictionary<string, string>(StringComparer.Ordinal);
Parallel.ForEach(
    Recipe.All.Where(recipe => recipe.Name.Contains(only)),
    recipe =>
    {
        var sides = recipe.Make();
        // Music and the air of a place are on both sides, and loud as a whole; all else is a moment.
        var lasting = sides.Length > 1;
        var level = Measure.Loudness(sides, lasting);
        // As loud as wanted, but with room above the highest peak.
        var gain = Math.Min(Math.Pow(10, (recipe.Loudness - level) / 20), 0.84 / Measure.Peak(sides));
        foreach (var side in sides)
            side.Gain(gain);

        // The mark tells new from old by what is heard, not by the last bit that another processor may round otherwise.
        var heard = sides[0]
            .Samples.Chunk(Wave.Rate / 100)
            .Select(piece => $"{Math.Sqrt(piece.Average(x => x * x)):0.000}");
        var mark = Convert.ToHexStringLower(SHA256.HashData(System.Text.Encoding.ASCII.GetBytes(string.Concat(heard))))[
            ..8
        ];
        var line =
            $"{recipe.Name, -44} {sides[0].Seconds, 6:0.00} s  {Measure.Loudness(sides, lasting), 6:0.0} dB  "
            + $"peak {Measure.Decibels(Measure.Peak(sides)), 5:0.0} dB  {100 * Measure.Sharpness(sides[0]), 3:0} % sharp  "
            + (recipe.Loops ? $"seam {Measure.Seam(sides[0]):0.00}  " : "           ")
            + mark;
        lock (lines)
            lines[recipe.Name] = line;

        // What is short must start at once and loop to the sample; the rest is worth packing.
        var packed = lasting || (!recipe.Loops && sides[0].Seconds > 1.25);
        var file = Path.Combine(folder, recipe.Name + (packed ? ".ogg" : ".wav"));
        if (!known.Contains(line) || !File.Exists(file))
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, packed ? Files.Ogg(sides, 0.3f) : Files.Wav(sides[0], recipe.Loops));
            Console.WriteLine(line);
        }
        if (pictures is null)
            return;
        using var picture = Picture.Draw($"{recipe.Name} {sides[0].Seconds:0.00} s", sides[0]);
        using var png = File.Create(Path.Combine(pictures, recipe.Name.Replace('/', '-') + ".png"));
        picture.Encode(png, SKEncodedImageFormat.Png, 90);
    }
);
if (only == "")
{
    Directory.CreateDirectory(folder);
    File.WriteAllLines(list, lines.Values);
}
