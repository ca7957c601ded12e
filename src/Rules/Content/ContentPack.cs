using System.Collections;
using System.Security.Cryptography;
using System.Text.Json;
using Tarnhook.Protocol;

namespace Tarnhook.Rules.Content;

/// <summary>
/// What has come after the release: a folder with new rows of the content, their texts, pictures and sounds. Its list names
/// every file with its print, so that a damaged one is noticed before anything of it is used.
/// </summary>
public sealed class ContentPack
{
    public const string ListName = "pack.json";
    public const string ContentName = "content.bytes";

    /// <summary>More than any pack has; a folder is outside input.</summary>
    const int LargestFile = 64 << 20;

    ContentPack(string folder, string hash, GameModelProto rows) => (Folder, Hash, Rows) = (folder, hash, rows);

    public string Folder { get; }

    /// <summary>Of its list, and with that of everything in it.</summary>
    public string Hash { get; }

    /// <summary>What it adds to the content.</summary>
    public GameModelProto Rows { get; }

    /// <summary>The folders of packs below this one, in the order in which they are taken.</summary>
    public static IEnumerable<string> FoldersIn(string? folder) =>
        Directory.Exists(folder)
            ? Directory
                .EnumerateDirectories(folder)
                .Where(each => File.Exists(Path.Combine(each, ListName)))
                .Order(StringComparer.Ordinal)
            : [];

    /// <exception cref="InvalidDataException">Something is missing or not as the list says.</exception>
    public static ContentPack Read(string folder)
    {
        try
        {
            var list = ReadFile(folder, ListName);
            var files = JsonSerializer.Deserialize<Dictionary<string, string>>(list) ?? [];
            byte[]? rows = null;
            foreach (var (name, print) in files)
            {
                var bytes = ReadFile(folder, name);
                if (Print(bytes) != print)
                    throw new InvalidDataException($"{name} is damaged");
                if (name == ContentName)
                    rows = bytes;
            }
            return new(
                folder,
                Print(list),
                ProtoMessage.Parse<GameModelProto>(rows ?? throw new InvalidDataException("it has no content"))
            );
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException or ProtoException)
        {
            throw new InvalidDataException(e.Message, e);
        }
    }

    public static string Print(byte[] bytes) => Convert.ToHexStringLower(SHA256.HashData(bytes));

    static byte[] ReadFile(string folder, string name)
    {
        var root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar;
        var file = new FileInfo(Path.GetFullPath(Path.Combine(root, name)));
        if (!file.FullName.StartsWith(root, StringComparison.Ordinal) || file.Length > LargestFile)
            throw new InvalidDataException($"{name} has no place in a pack");
        return File.ReadAllBytes(file.FullName);
    }

    /// <summary>Puts its rows behind those of the content, which stays as it was when that cannot be done.</summary>
    /// <exception cref="InvalidDataException">It brings something that is there already, or lacks something that it needs.</exception>
    internal void AddTo(GameModelProto content)
    {
        foreach (var table in typeof(GameModelProto).GetProperties())
            if (table.PropertyType.IsGenericType && table.GetValue(Rows) is IList { Count: > 0 } rows)
            {
                var id = table.PropertyType.GetGenericArguments()[0].GetProperty("id");
                var known = ((IList)table.GetValue(content)!)
                    .Cast<object>()
                    .Select(row => id?.GetValue(row))
                    .ToHashSet();
                foreach (var row in rows)
                    if (id?.GetValue(row) is not { } name || !known.Add(name))
                        throw new InvalidDataException($"{table.Name} has {id?.GetValue(row)} already");
            }
            else if (table.GetValue(Rows) is ProtoMessage)
                throw new InvalidDataException($"{table.Name} can only be changed by the game itself");
        var own = new GameContent(Rows);
        foreach (var water in own.Fisheries)
            if (
                !own.Lures.Has(water.defaultLure)
                || !own.Gears.Has(water.eqId)
                || !own.StarMeters.Has(water.starMeterId)
                || water.listOfFish.Count == 0
                || water.listOfFish.Exists(fish => !own.Fish.Has(fish))
            )
                throw new InvalidDataException($"{water.id} lacks fish, lures or a licence");
        content.MergeFrom(Rows.ToBytes());
    }
}
