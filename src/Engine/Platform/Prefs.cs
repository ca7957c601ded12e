using System.Globalization;
using System.Text.Json;

namespace Tarnhook.Engine;

/// <summary>Small settings of this installation by key, kept on disk.</summary>
public static class Prefs
{
    const string FileName = "prefs.json";

    // The key to the player's account is among them: one damaged file must not lock him out.
    const string SpareName = "prefs.spare.json";

    /// <summary>Milliseconds from a change, or from a failure, until it is written.</summary>
    const int Soon = 1000,
        Again = 5000;
    static readonly Lock Gate = new();
    static readonly Timer Saver = new(static _ => Flush());
    static Dictionary<string, string>? values;
    static bool changed;

    static Prefs() => AppDomain.CurrentDomain.ProcessExit += static (_, _) => Flush();

    public static string Text(string key, string or = "") => Find(key) ?? or;

    public static int Int(string key, int or = 0) =>
        int.TryParse(Find(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var v) ? v : or;

    public static float Float(string key, float or = 0) =>
        float.TryParse(Find(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var v) ? v : or;

    public static bool Has(string key) => Find(key) is not null;

    public static void Set(string key, int v) => Set(key, v.ToString(CultureInfo.InvariantCulture));

    public static void Set(string key, float v) => Set(key, v.ToString("R", CultureInfo.InvariantCulture));

    public static void Set(string key, string v)
    {
        lock (Gate)
        {
            var all = Load();
            if (all.TryGetValue(key, out var old) && old == v)
                return;
            all[key] = v;
            SaveSoon();
        }
    }

    public static void Delete(string key)
    {
        lock (Gate)
        {
            if (Load().Remove(key))
                SaveSoon();
        }
    }

    /// <summary>Deletes all whose keys begin so.</summary>
    public static void DeleteAll(string beginning)
    {
        lock (Gate)
        {
            var all = Load();
            foreach (var key in all.Keys.Where(key => key.StartsWith(beginning, StringComparison.Ordinal)).ToList())
            {
                all.Remove(key);
                SaveSoon();
            }
        }
    }

    /// <summary>Writes changes at once; else they follow within a second and when the program ends.</summary>
    public static void Flush()
    {
        lock (Gate)
        {
            if (!changed || values is null)
                return;
            var file = Write(values);
            // Both are tried, and both again later, until each has it.
            changed = !Files.Write(FileName, file) | !Files.Write(SpareName, file);
            if (changed)
                Saver.Change(Again, Timeout.Infinite);
        }
    }

    internal static void Forget()
    {
        lock (Gate)
            (values, changed) = (null, false);
    }

    static byte[] Write(Dictionary<string, string> values)
    {
        using var file = new MemoryStream();
        using (var json = new Utf8JsonWriter(file))
        {
            json.WriteStartObject();
            foreach (var (key, value) in values)
                json.WriteString(key, value);
            json.WriteEndObject();
        }
        return file.ToArray();
    }

    static string? Find(string key)
    {
        lock (Gate)
            return Load().GetValueOrDefault(key);
    }

    static void SaveSoon()
    {
        if (changed)
            return;
        changed = true;
        Saver.Change(Soon, Timeout.Infinite);
    }

    static Dictionary<string, string> Load() => values ??= ReadNewest() ?? [];

    /// <summary>One of the two may be damaged, or older: the last write may have failed there.</summary>
    static Dictionary<string, string>? ReadNewest() =>
        Files.WrittenAt(FileName) >= Files.WrittenAt(SpareName)
            ? Read(FileName) ?? Read(SpareName)
            : Read(SpareName) ?? Read(FileName);

    static Dictionary<string, string>? Read(string name)
    {
        try
        {
            if (Files.Read(name) is not { } file)
                return null;
            // A serializer takes far longer to get ready, and the first picture waits for this.
            using var all = JsonDocument.Parse(file);
            var read = new Dictionary<string, string>();
            foreach (var each in all.RootElement.EnumerateObject())
                read[each.Name] = each.Value.GetString() ?? "";
            return read;
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException or ArgumentException)
        {
            EngineLog.Write(LogKind.Warning, $"The settings in {name} are unreadable: {e.Message}");
            return null;
        }
    }
}
