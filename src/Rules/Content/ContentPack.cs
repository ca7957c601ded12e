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

    /// <summary>Beside the folders of packs: names each with the print of its list, for those who fetch them.</summary>
    public const string IndexName = "packs.json";

    /// <summary>More than any pack has; a folder is outside input.</summary>
    public const int LargestFile = 64 << 20;

    ContentPack(string folder, string hash, GameModelProto rows) => (Folder, Hash, Rows) = (folder, hash, rows);

    public string Folder { get; }

    /// <summary>Of its list, and with that of everything in it.</summary>
    public string Hash { get; }

    /// <summary>What it adds to the content.</summary>
    public GameModelProto Rows { get; }

    /// <summary>
    /// The folders of packs below these, in the order in which they are taken, without those that cannot be read now. Of
    /// two with one name the first counts.
    /// </summary>
    public static IEnumerable<string> FoldersIn(params IEnumerable<string?> folders) =>
        folders
            .Where(Directory.Exists)
            .SelectMany(folder => Directory.EnumerateDirectories(folder!, "*", new EnumerationOptions()))
            .Where(each => !Path.GetFileName(each).StartsWith('.') && File.Exists(Path.Combine(each, ListName)))
            .DistinctBy(Path.GetFileName)
            .OrderBy(Path.GetFileName, StringComparer.Ordinal);

    /// <summary>Reads a list of files.</summary>
    /// <exception cref="JsonException">It is none.</exception>
    public static Dictionary<string, string> ReadList(byte[] list) =>
        JsonSerializer.Deserialize<Dictionary<string, string>>(list) ?? [];

    /// <summary>Where a file lies that a list names.</summary>
    /// <exception cref="InvalidDataException">Not in this folder.</exception>
    public static string PathOf(string folder, string name)
    {
        var root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar;
        var path = Path.GetFullPath(Path.Combine(root, name));
        return path.StartsWith(root, StringComparison.Ordinal)
            ? path
            : throw new InvalidDataException($"{name} has no place in a pack");
    }

    /// <exception cref="InvalidDataException">Something is missing or not as the list says.</exception>
    public static ContentPack Read(string folder)
    {
        try
        {
            var list = ReadFile(folder, ListName);
            var files = ReadList(list);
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
        var file = new FileInfo(PathOf(folder, name));
        if (file.Length > LargestFile)
            throw new InvalidDataException($"{name} has no place in a pack");
        return File.ReadAllBytes(file.FullName);
    }

    /// <summary>Puts its rows behind those of the content, which stays as it was when that cannot be done.</summary>
    /// <returns>False when it brings nothing: a later release has all of it.</returns>
    /// <exception cref="InvalidDataException">It brings something that is there already, or lacks something that it needs.</exception>
    internal bool AddTo(GameModelProto content)
    {
        var (known, isNew) = ("", false);
        foreach (var table in typeof(GameModelProto).GetProperties())
            if (table.PropertyType.IsGenericType && table.GetValue(Rows) is IList { Count: > 0 } rows)
            {
                var id = table.PropertyType.GetGenericArguments()[0].GetProperty("id");
                var there = ((IList)table.GetValue(content)!)
                    .Cast<object>()
                    .Select(row => id?.GetValue(row))
                    .ToHashSet();
                foreach (var row in rows)
                    if (id?.GetValue(row) is { } name && there.Add(name))
                        isNew = true;
                    else
                        known = $"{table.Name} has {id?.GetValue(row)} already";
            }
            else if (table.GetValue(Rows) is ProtoMessage)
                throw new InvalidDataException($"{table.Name} can only be changed by the game itself");
        if (known.Length > 0)
            return isNew ? throw new InvalidDataException(known) : false;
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
        return true;
    }
}
