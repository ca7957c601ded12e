using System.Collections;
using System.Text.Encodings.Web;
using System.Text.Json;
using Tarnhook.Design.Content;
using Tarnhook.Design.Fisheries;
using Tarnhook.Design.Texts;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Design.Later;

/// <summary>
/// Writes a water that comes after the release as a pack: what it adds to the content, with its texts, pictures and sounds.
/// </summary>
public static class PackBuilder
{
    /// <summary>Boats are built for each water by hand.</summary>
    static readonly string[] left =
    [
        "boatTable",
        "fisheryPowerSettingsTable",
        "vanityBoatSkinTable",
        "vanityBoatStickerTable",
    ];

    static readonly JsonSerializerOptions readable = new()
    {
        WriteIndented = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    /// <param name="id">One of <see cref="World.Later"/>.</param>
    /// <param name="output">The folder of the pack; what was there before goes.</param>
    public static Report Build(string root, string id, string output)
    {
        var report = new Report();
        var (known, knownTexts) = Draft(root, report);
        var water = World.Packed = World.Later.Single(water => water.Id == id);
        var (all, allTexts) = Draft(root, report);
        World.Packed = null;
        var rows = New(known, all);
        AssetCheck.Check(rows, root, report);
        if (!report.IsEmpty)
            return report;

        var files = new SortedDictionary<string, byte[]>(StringComparer.Ordinal)
        {
            [ContentPack.ContentName] = rows.ToBytes(),
            ["texts/en-US.json"] = JsonSerializer.SerializeToUtf8Bytes(
                allTexts.All.Where(text => !knownTexts.Has(text.Key)).ToDictionary(),
                readable
            ),
        };
        var translations = Path.Combine(root, "texts", "later", id);
        if (Directory.Exists(translations))
            foreach (var file in Directory.EnumerateFiles(translations, "*.json"))
                files["texts/" + Path.GetFileName(file)] = File.ReadAllBytes(file);
        foreach (var (name, file) in AssetsOf(water, root))
            files[name] = File.ReadAllBytes(file);

        if (Directory.Exists(output))
            Directory.Delete(output, recursive: true);
        foreach (var (name, bytes) in files)
        {
            var file = Path.Combine(output, name);
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, bytes);
        }
        File.WriteAllBytes(
            Path.Combine(output, ContentPack.ListName),
            JsonSerializer.SerializeToUtf8Bytes(
                files.ToDictionary(file => file.Key, file => ContentPack.Print(file.Value)),
                readable
            )
        );
        var shelf = Path.GetDirectoryName(Path.GetFullPath(output))!;
        File.WriteAllBytes(
            Path.Combine(shelf, ContentPack.IndexName),
            JsonSerializer.SerializeToUtf8Bytes(
                ContentPack
                    .FoldersIn(shelf)
                    .ToDictionary(
                        pack => Path.GetFileName(pack),
                        pack => ContentPack.Print(File.ReadAllBytes(Path.Combine(pack, ContentPack.ListName)))
                    ),
                readable
            )
        );
        return report;
    }

    static (GameModelProto Content, TextTable Texts) Draft(string root, Report report)
    {
        var texts = new TextTable();
        texts.AddFolder(Path.Combine(root, "texts", "en-US"), report);
        return (Builder.Draft(texts, report), texts);
    }

    /// <summary>Rows whose id only the second has. Those that it has changed stay as they are: another pack may change them, too.</summary>
    static GameModelProto New(GameModelProto known, GameModelProto all)
    {
        var rows = new GameModelProto();
        foreach (var table in typeof(GameModelProto).GetProperties())
        {
            if (left.Contains(table.Name) || table.GetValue(all) is not IList now || !table.PropertyType.IsGenericType)
                continue;
            if (table.PropertyType.GetGenericArguments()[0].GetProperty("id") is not { } id)
                continue;
            var before = ((IList)table.GetValue(known)!).Cast<object>().Select(id.GetValue).ToHashSet();
            foreach (var row in now)
                if (!before.Contains(id.GetValue(row)))
                    ((IList)table.GetValue(rows)!).Add(row);
        }
        return rows;
    }

    /// <summary>Its pictures and sounds, named after the water, its fish and its rods.</summary>
    static IEnumerable<(string Name, string File)> AssetsOf(FisheryDesign water, string root)
    {
        string[] names =
        [
            $"ambience/{water.Id}",
            $"lures/{water.Id}",
            .. water.Species.SelectMany(fish => (string[])[$"fish/{fish.Id}", $"lures/{fish.Id}"]),
            .. water.Rods.Select(rod => $"rods/{rod.Id}"),
        ];
        foreach (var kind in (string[])["art", "sounds"])
        {
            var folder = Path.Combine(root, kind);
            foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
            {
                var name = Path.GetRelativePath(folder, file).Replace('\\', '/');
                var plain = Path.ChangeExtension(name, null);
                if (
                    Path.GetExtension(name) is ".webp" or ".json" or ".ogg"
                    && (
                        name.StartsWith($"fishery-{water.Id}/")
                        || Array.Exists(names, each => plain == each || plain.StartsWith(each + "-"))
                    )
                )
                    yield return ($"{kind}/{name}", file);
            }
        }
    }
}
