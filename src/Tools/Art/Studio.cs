using System.Diagnostics;
using SkiaSharp;

namespace Tarnhook.Tools.Art;

/// <summary>All recipes, and which of their pictures are older than they are.</summary>
public sealed class Studio(string folder)
{
    public IReadOnlyList<Recipe> Recipes { get; } =
    [
        .. Effects.Splash.Recipes,
        .. Fish.FishPictures.Recipes,
        .. SvgPictures.Recipes(folder),
        .. Monsters.Trophies.Recipes(folder),
        .. Gear.LurePictures.Recipes,
        .. Gear.RodPictures.Recipes,
        .. Interface.Cards.Recipes,
        .. Players.Portraits.Recipes,
        .. Boats.Boats.Recipes(folder),
        .. Help.Lessons.Recipes(folder),
        .. Clans.Emblems.Recipes,
        .. ClanLeagues.Leagues.Recipes,
        .. Players.Ornaments.Recipes(Path.Combine(folder, "icons")),
        .. Interface.Grounds.Recipes,
        .. Interface.Deeps.Recipes,
        Fisheries.Marsh.Deep,
        .. Fisheries.FisheryPictures.Recipes(folder),
        .. Village.Panorama.Recipes,
        .. Village.Houses.Recipes,
        .. Village.Folk.Recipes,
        .. Village.Boards.Recipes,
    ];

    /// <summary>Files of text that go with the pictures.</summary>
    public IReadOnlyDictionary<string, string> Texts { get; } =
        new Dictionary<string, string>
        {
            ["fish/shapes.json"] = Fish.FishPictures.Shapes(Path.Combine(folder, "fish")),
        };

    public List<string> OldTexts =>
        [
            .. from text in Texts
            let file = Path.Combine(folder, text.Key)
            where !File.Exists(file) || File.ReadAllText(file) != text.Value
            select text.Key,
        ];

    public void WriteTexts()
    {
        foreach (string name in OldTexts)
            File.WriteAllText(Path.Combine(folder, name), Texts[name]);
    }

    /// <summary>Recipes whose picture is missing or was painted from another version of them.</summary>
    public List<Recipe> Old => [.. Recipes.Where(r => new Painted(folder, r.Asset).Fingerprint != r.Fingerprint)];

    /// <summary>Pictures that no recipe makes any more.</summary>
    public List<string> Orphans
    {
        get
        {
            var known = Recipes.Select(r => r.Asset).ToHashSet();
            return
            [
                .. Directory
                    .EnumerateFiles(folder, "*.webp", SearchOption.AllDirectories)
                    .Select(file => Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/'))
                    .Where(asset => !known.Contains(asset)),
            ];
        }
    }

    /// <summary>Paints these recipes on a few threads; a failure names its picture and does not stop the others.</summary>
    public bool Paint(IReadOnlyList<Recipe> recipes, int threads, TextWriter log)
    {
        int failures = 0;
        Parallel.ForEach(
            recipes,
            new ParallelOptions { MaxDegreeOfParallelism = threads },
            recipe =>
            {
                var watch = Stopwatch.StartNew();
                try
                {
                    using SKImage picture = recipe.Paint();
                    var painted = new Painted(folder, recipe.Asset);
                    painted.Write(picture, recipe.Quality, recipe.Fingerprint);
                    long size = new FileInfo(painted.File).Length / 1024;
                    log.WriteLine(
                        $"{recipe.Asset}: {picture.Width} × {picture.Height}, {size} KB, {watch.Elapsed.TotalSeconds:0.0} s"
                    );
                }
                catch (Exception e)
                {
                    Interlocked.Increment(ref failures);
                    log.WriteLine($"{recipe.Asset} failed: {e}");
                }
            }
        );
        return failures == 0;
    }

    public void Sign(IEnumerable<Recipe> recipes)
    {
        foreach (var recipe in recipes)
            if (new Painted(folder, recipe.Asset) is var painted && File.Exists(painted.File))
                painted.Sign(recipe.Fingerprint);
    }
}
