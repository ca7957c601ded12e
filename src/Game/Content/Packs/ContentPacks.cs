using Tarnhook.Engine;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Content;

/// <summary>What has come after the release: its pictures, sounds and texts stand beside those of the game.</summary>
public static class ContentPacks
{
    static readonly Dictionary<string, Dictionary<string, string>> texts = [];

    /// <summary>Where those lie that a web server had.</summary>
    public static string Fetched => Path.Combine(Files.Private, "packs");

    /// <summary>Packs are folders that lie beside the game, or have been fetched.</summary>
    public static IEnumerable<string> Folders => [Path.Combine(AppContext.BaseDirectory, "packs"), Fetched];

    /// <summary>Names of packs that can't be used.</summary>
    public static IReadOnlyList<string> Refused { get; private set; } = [];

    /// <summary>What came with the game, and with it all packs that are there now.</summary>
    public static GameContent Read() =>
        GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"), Folders);

    /// <summary>
    /// Whether a fishery has pictures. The loading screen asks before any pack is open, so it looks into all that are there.
    /// </summary>
    public static bool FindPictures(string fishery)
    {
        if (fishery.Length == 0)
            return false;
        var water = fishery + "/water";
        if (AssetFiles.Exists(water))
            return true;
        var art = ContentPack
            .FoldersIn(Folders)
            .Select(pack => Path.Combine(pack, "art"))
            .FirstOrDefault(art => File.Exists(Path.Combine(art, water + ".webp")));
        if (art is not null)
            AssetFiles.AddRoot(art);
        return art is not null;
    }

    public static void Open(GameContent content)
    {
        lock (texts)
            texts.Clear();
        foreach (var pack in content.Added)
        {
            foreach (var kind in (string[])["art", "sounds"])
                if (Path.Combine(pack.Folder, kind) is var folder && Directory.Exists(folder))
                    AssetFiles.AddRoot(folder);
            Faults.Run(pack.Folder, static folder => ReadTexts(Path.Combine(folder, "texts")));
        }
        Refused = [.. content.Refused.Select(each => each.Name)];
        foreach (var (name, why) in content.Refused)
            AssetBundlePipelineLogger.Log(
                AssetBundleLogType.Error,
                nameof(ContentPacks),
                name,
                $"The pack can't be used: {why}"
            );
    }

    /// <summary>In the player's language, or else in English.</summary>
    public static string? TextOf(string key)
    {
        lock (texts)
            return texts.Count == 0
                ? null
                : texts.GetValueOrDefault(PhraselHelper.ToHvnLanguage(Phrasel.Language))?.GetValueOrDefault(key)
                    ?? texts.GetValueOrDefault(LocalizationsService.DefaultLanguage)?.GetValueOrDefault(key);
    }

    static void ReadTexts(string folder)
    {
        if (!Directory.Exists(folder))
            return;
        foreach (var file in Directory.EnumerateFiles(folder, "*.json"))
        {
            var sentences = PlainJson.Read<Dictionary<string, string>>(File.ReadAllBytes(file));
            lock (texts)
            {
                var language = Path.GetFileNameWithoutExtension(file);
                if (!texts.TryGetValue(language, out var known))
                    texts.Add(language, known = []);
                foreach (var (key, text) in sentences)
                    known.TryAdd(key.ToLowerInvariant(), text);
            }
        }
    }
}
