using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Pictures, sounds and texts by path. What is loaded twice exists once, until everybody has released it.</summary>
/// <remarks>A path is a bundle and a name in it, with or without the extension. Any thread may call.</remarks>
public static class AssetFiles
{
    static readonly Lock Gate = new();
    static readonly List<string> Roots =
    [
        .. (
            (string?[])[ProgramFolder.Find("art"), ProgramFolder.Find("sounds"), ProgramFolder.Find("resources")]
        ).OfType<string>(),
    ];
    static readonly List<Reader> Readers =
    [
        new(typeof(Art), ".png", ReadArt),
        new(typeof(Art), ".webp", ReadArt),
        new(typeof(Art), ".jpg", ReadArt),
        new(typeof(SoundClip), ".ogg", SoundClip.ReadOgg),
        new(typeof(SoundClip), ".wav", SoundClip.FromWav),
        new(typeof(Material), ".material", Material.Read),
        new(typeof(string), ".txt", ReadText),
        new(typeof(string), ".json", ReadText),
        new(typeof(byte[]), ".bytes", ReadBytes),
    ];
    static readonly Dictionary<(Type, string), Entry> Loaded = [];
    static readonly Dictionary<string, (float[][] Coats, float Light, string? Part)> Dyes = [];
    static readonly Dictionary<object, Entry> ByAsset = new(ReferenceEqualityComparer.Instance);
    static readonly HashSet<string> Reported = [];
    static readonly ConcurrentDictionary<string, ILookup<string, string>> OtherFolders = [];

    // Grey, and half seen through: it shows that something is missing and hides nothing.
    static readonly Lazy<Art> MissingArt = new(() =>
        Art.FromPixels(8, 8, [.. Enumerable.Repeat<byte[]>([128, 140, 145, 128], 64).SelectMany(p => p)])
    );

    /// <summary>
    /// Kinds of pictures that are wanted where a bundle has several, the best first: with "low", "fish/pike" comes from the
    /// folder "fish.low" if it is there. Whoever holds a picture keeps the kind that he has.
    /// </summary>
    public static IReadOnlyList<string> Variants { get; set; } = [];

    /// <summary>For trials: the time that a file takes to come, whoever does not want it at once.</summary>
    public static Func<string, TimeSpan>? Delay { get; set; }

    /// <summary>Somebody waits for a file.</summary>
    public static bool IsReading
    {
        get
        {
            lock (Gate)
                return Loaded.Values.Any(static entry => !entry.Asset.IsValueCreated || !entry.Pixels.IsCompleted);
        }
    }

    /// <summary>Done when nobody needs to wait any more for the pixels of a picture that he has loaded until now.</summary>
    public static Task PicturesReady()
    {
        List<Task>? left = null;
        lock (Gate)
            foreach (var entry in Loaded.Values)
                if (entry.Pixels is { IsCompleted: false } pixels)
                    (left ??= []).Add(pixels);
        return left is null ? Task.CompletedTask : Task.WhenAll(left);
    }

    /// <summary>So many files are held by somebody.</summary>
    public static int Count
    {
        get
        {
            lock (Gate)
                return Loaded.Count;
        }
    }

    /// <summary>What all pictures take that somebody holds.</summary>
    public static long PictureBytes
    {
        get
        {
            lock (Gate)
                return Loaded.Values.Sum(static entry =>
                    entry.Asset is { IsValueCreated: true, Value: Art art } ? 4L * art.Width * art.Height : 0
                );
        }
    }

    /// <summary>Looks in this folder too; a later folder comes before the earlier ones.</summary>
    public static void AddRoot(string folder)
    {
        folder = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
        lock (Gate)
        {
            Roots.Remove(folder);
            Roots.Insert(0, folder);
        }
        OtherFolders.TryRemove(folder, out _);
    }

    /// <summary>Reads assets of a type from files with this extension.</summary>
    public static void Handle<T>(string extension, Func<Stream, T> read)
        where T : notnull
    {
        lock (Gate)
        {
            Readers.RemoveAll(r => r.Type == typeof(T) && r.Extension == extension);
            Readers.Add(new Reader(typeof(T), extension, s => read(s)));
        }
    }

    /// <summary>From now on "fish/pike@name" is "fish/pike" in these colours; see <see cref="Art.Dyed"/>.</summary>
    /// <param name="part">
    /// Only where "fish/pike-part" is painted; a picture without one beside it stays as it is.
    /// </param>
    public static void Dye(string name, float[][] coats, float light = 0, string? part = null)
    {
        lock (Gate)
            Dyes[name] = (coats, light, part);
    }

    /// <summary>The path without the name of a dye.</summary>
    public static string Undyed(string path) => path.Split('@')[0];

    /// <summary>For those who read the file themselves; none when it is not there.</summary>
    public static string? FileOf(string path) => Find(null, path)?.File;

    public static bool Exists(string path) => Find(null, Undyed(path)) is not null || Templates.Find(path) is not null;

    /// <summary>A missing picture or sound is replaced by a placeholder, anything else by null; the log says so once.</summary>
    public static T? Load<T>(string path)
        where T : class
    {
        if (typeof(Component).IsAssignableFrom(typeof(T)))
            return Sample<T>(path);
        var entry = Take(typeof(T), path);
        return Result<T>(entry, entry.Asset.Value);
    }

    /// <summary>The same without holding up the frame. Whoever cancels has nothing to release.</summary>
    public static async Task<T?> LoadAsync<T>(string path, CancellationToken ct = default)
        where T : class
    {
        ct.ThrowIfCancellationRequested();
        if (typeof(Component).IsAssignableFrom(typeof(T)))
            return Sample<T>(path);
        var entry = Take(typeof(T), path);
        try
        {
            var asset = entry.Asset.IsValueCreated
                ? entry.Asset.Value
                : await Task.Run(() => entry.Asset.Value, CancellationToken.None).WaitAsync(ct);
            if (Delay?.Invoke(path) is { Ticks: > 0 } late)
                await Task.Delay(late, ct);
            return Result<T>(entry, asset);
        }
        catch (OperationCanceledException)
        {
            Drop(entry);
            throw;
        }
    }

    /// <summary>One release for each load; the last one frees the memory.</summary>
    public static void Release(object asset)
    {
        Entry? entry;
        lock (Gate)
            ByAsset.TryGetValue(asset, out entry);
        if (entry is not null)
            Drop(entry);
    }

    /// <summary>Where everything of a type comes from that somebody holds now.</summary>
    public static List<string> PathsOf<T>()
    {
        List<string> paths = [];
        lock (Gate)
            foreach (var entry in Loaded.Values)
                if (entry.Type == typeof(T))
                    paths.Add(entry.Path);
        return paths;
    }

    /// <summary>Everything of a type that somebody holds now, with the number of those who do.</summary>
    public static List<(string Path, int Users, T Asset)> HeldNow<T>()
        where T : class
    {
        List<(string, int, T)> held = [];
        lock (Gate)
            foreach (var entry in Loaded.Values)
                if (entry.Asset is { IsValueCreated: true, Value: T asset })
                    held.Add((entry.Path, entry.Users, asset));
        return held;
    }

    static T? Sample<T>(string path)
        where T : class
    {
        var view = Templates.Find(path)?.Sample as T;
        if (view is null)
            Report(path, $"No view {typeof(T).Name} at {path}");
        return view;
    }

    static Entry Take(Type type, string path)
    {
        path =
            Variants.Select(kind => InVariant(path, kind)).FirstOrDefault(each => Find(type, Undyed(each)) is not null)
            ?? path;
        lock (Gate)
        {
            if (!Loaded.TryGetValue((type, path), out var entry))
                Loaded.Add((type, path), entry = new Entry(type, path));
            entry.Users++;
            return entry;
        }
    }

    static T? Result<T>(Entry entry, object? asset)
        where T : class
    {
        if (asset is null)
        {
            // Not kept: the file may come later.
            Drop(entry);
            return Placeholder(typeof(T)) as T;
        }
        lock (Gate)
            ByAsset[asset] = entry;
        return (T)asset;
    }

    static void Drop(Entry entry)
    {
        lock (Gate)
        {
            if (--entry.Users > 0)
                return;
            if (Loaded.GetValueOrDefault((entry.Type, entry.Path)) == entry)
                Loaded.Remove((entry.Type, entry.Path));
            if (entry.Asset.IsValueCreated && entry.Asset.Value is { } asset)
                ByAsset.Remove(asset);
        }
        if (!entry.Asset.IsValueCreated)
            return;
        if (entry.Asset.Value is Art art)
            PictureMemory.LetGo(art.Weight);
        (entry.Asset.Value as IDisposable)?.Dispose();
    }

    static object? Read(Type type, string path)
    {
        if (type == typeof(Art) && path.Split('@') is [var plain, var dye])
            return ReadDyed(plain, dye);
        if (Find(type, path) is not var (file, read))
        {
            Report(path, $"No {type.Name} at {path}");
            return null;
        }
        try
        {
            using var stream = File.OpenRead(file);
            return read(stream);
        }
        catch (Exception e)
        {
            Report(path, $"Cannot read {file}: {e.Message}");
            return null;
        }
    }

    static Art? ReadDyed(string plain, string dye)
    {
        float[][]? coats;
        float light;
        string? part;
        lock (Gate)
            (coats, light, part) = Dyes.GetValueOrDefault(dye);
        if (coats is null || Find(typeof(Art), plain) is null)
        {
            Report($"{plain}@{dye}", $"No Art at {plain}, or no dye {dye}");
            return null;
        }
        if (part is not null && Find(typeof(Art), $"{plain}-{part}") is null)
            return Read(typeof(Art), plain) as Art;
        var undyed = Load<Art>(plain)!;
        var covered = part is null ? null : Load<Art>($"{plain}-{part}");
        return Art.Meanwhile(
            new(undyed.Width, undyed.Height),
            () =>
            {
                try
                {
                    return undyed.Dyed(coats, light, covered);
                }
                finally
                {
                    Release(undyed);
                    if (covered is not null)
                        Release(covered);
                }
            }
        );
    }

    static string InVariant(string path, string kind) =>
        path.LastIndexOf('/') is > 0 and var end ? $"{path[..end]}.{kind}{path[end..]}" : path;

    static (string File, Func<Stream, object> Read)? Find(Type? type, string path)
    {
        Reader[] readers;
        string[] roots;
        lock (Gate)
            (readers, roots) = ([.. Readers.Where(r => type is null || r.Type == type)], [.. Roots]);
        foreach (var root in roots)
            if (path.Length > 0 && Files.Below(root, path) is { } full && Find(type, full, readers) is { } found)
                return found;
        // It may be there in a variant only that nobody has asked for.
        int end = path.LastIndexOf('/');
        foreach (var root in end > 0 ? roots : [])
        foreach (var folder in OtherFolders.GetOrAdd(root, FindVariants)[path[..end]])
            if (Files.Below(folder, path[(end + 1)..]) is { } full && Find(type, full, readers) is { } found)
                return found;
        return null;
    }

    /// <summary>All folders such as "fish.low", by the name without its ending.</summary>
    static ILookup<string, string> FindVariants(string root) =>
        (
            Directory.Exists(root)
                ? Directory.EnumerateDirectories(root, "*", new EnumerationOptions { RecurseSubdirectories = true })
                : []
        )
            .Where(folder => Path.HasExtension(folder))
            .ToLookup(folder =>
                Path.ChangeExtension(Path.GetRelativePath(root, folder), null).Replace(Path.DirectorySeparatorChar, '/')
            );

    static (string File, Func<Stream, object> Read)? Find(Type? type, string full, Reader[] readers)
    {
        if (Path.GetExtension(full) is { Length: > 0 } extension && File.Exists(full))
        {
            if (Array.Find(readers, r => r.Extension == extension) is { } fitting)
                return (full, fitting.Read);
            // Any file can be had as it is.
            if (type is null || type == typeof(byte[]))
                return (full, ReadBytes);
            if (type == typeof(string))
                return (full, ReadText);
        }
        foreach (var reader in readers)
            if (File.Exists(full + reader.Extension))
                return (full + reader.Extension, reader.Read);
        return null;
    }

    static void Report(string path, string text)
    {
        bool first;
        lock (Gate)
            first = Reported.Add(path);
        if (first)
            EngineLog.Write(LogKind.Warning, text);
    }

    static object? Placeholder(Type type) =>
        type == typeof(Art) ? MissingArt.Value
        : type == typeof(SoundClip) ? SoundClip.Silence
        : null;

    static object ReadArt(Stream file)
    {
        using var data = SKData.Create((int)file.Length);
        file.ReadExactly(MemoryMarshal.CreateSpan(ref MemoryMarshal.GetReference(data.Span), (int)data.Size));
        return Art.FromFile(data) ?? throw new InvalidDataException("not a picture");
    }

    static string ReadText(Stream file) => new StreamReader(file).ReadToEnd();

    static object ReadBytes(Stream file)
    {
        var bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        return bytes;
    }

    sealed record Reader(Type Type, string Extension, Func<Stream, object> Read);

    sealed class Entry(Type type, string path)
    {
        public Type Type => type;
        public string Path => path;
        public int Users;

        // Whoever comes first reads, on its thread; all others wait for that.
        public Lazy<object?> Asset { get; } = new(() => AssetFiles.Read(type, path));

        public Task Pixels => Asset is { IsValueCreated: true, Value: Art art } ? art.Ready : Task.CompletedTask;
    }
}
