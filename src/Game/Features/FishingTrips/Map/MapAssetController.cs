using Tarnhook.Assets;

namespace Tarnhook.Features.FishingTrips;

/// <summary>The pictures of a map, loaded together and released with it.</summary>
public sealed class MapAssetController(FishingTripMapContentModel map)
{
    /// <summary>The ways in which a boat can look, from the east on against the clock.</summary>
    static readonly string[] ways = ["e", "ne", "n", "nw", "w", "sw", "s", "se"];

    readonly Dictionary<string, Art> loaded = [];

    /// <summary>The boat in each of its ways.</summary>
    public IReadOnlyList<Art?> Player => [.. PlayerPaths.Select(Get)];

    public Art? Background => Get(PathOf(map.Background));

    IEnumerable<string> PlayerPaths => ways.Select(way => $"{StemOf(PathOf(map.PlayerIcon))}-{way}");

    /// <summary>None for what is missing.</summary>
    public Art? Get(string path) => loaded.GetValueOrDefault(path);

    public static string PathOf(AssetBundleEntryModel? entry) => entry?.DefaultModel.Path ?? "";

    /// <summary>What several pictures of a kind have in common: "trip/field-reef" of "trip/field-reef-2".</summary>
    public static string StemOf(string path) => path[..Math.Max(0, path.LastIndexOf('-'))];

    /// <summary>Where fields of a kind lie beside others, this goes below them.</summary>
    public static string EdgeOf(string path) => StemOf(path) + "-edge";

    /// <summary>The same ground, painted several times, so that nobody sees it repeat itself.</summary>
    public IReadOnlyList<string> VariantsOf(string path) => [.. Variants(path).Where(loaded.ContainsKey)];

    static IEnumerable<string> Variants(string path) =>
        Enumerable.Range(1, 3).Select(each => $"{StemOf(path)}-{each}").Where(AssetFiles.Exists);

    /// <summary>False when something is missing without which there is no map, or nobody waits any more.</summary>
    public async Task<bool> Load(CancellationToken token)
    {
        var fields = map.Fields.Append(map.Background).Append(map.Sky).Select(PathOf).ToList();
        string[] needed = [.. fields, .. map.DecoratedFields.Select(PathOf), .. PlayerPaths, .. SeaMarks.Pictures];
        if (!Array.TrueForAll(needed, AssetFiles.Exists))
            return false;
        string[] grounds =
        [
            .. fields,
            .. new[] { map.Background, map.Sky }.SelectMany(each => Variants(PathOf(each))),
            .. fields.Select(EdgeOf).Where(AssetFiles.Exists),
            .. SeaMarks.Pictures,
        ];
        var wanted = needed.Concat(grounds).Concat(map.Decorations.Select(PathOf).Where(AssetFiles.Exists)).Distinct();
        try
        {
            await Task.WhenAll(wanted.Select(path => Load(path, token)));
            // Other threads make them smaller while nobody sees the map yet.
            var arts = grounds.Distinct().Select(Get).OfType<Art>().ToList();
            await Task.WhenAll(arts.Select(art => Task.Run(() => SeaGround.PixelsOf(art), token)));
            return true;
        }
        catch (OperationCanceledException)
        {
            return false;
        }
    }

    async Task Load(string path, CancellationToken token)
    {
        if (await AssetFiles.LoadAsync<Art>(path, token) is { } art)
            loaded[path] = art;
    }

    public void Unload()
    {
        foreach (var art in loaded.Values)
            AssetFiles.Release(art);
        loaded.Clear();
    }
}
