using System.Diagnostics;
using System.Globalization;
using System.Text.Json;

namespace Tarnhook.Analytics;

/// <summary>
/// What happens in a run, a line of JSON for each event, so that whoever makes the game can see where players stop. It lies
/// on this machine and goes nowhere by itself; who has not agreed has none. Any thread may write.
/// </summary>
public static class Diary
{
    const string Agreed = "analytics.diary";
    const int Kept = 10;

    static readonly System.Threading.Lock gate = new();
    static readonly long start = Stopwatch.GetTimestamp();
    static StreamWriter? page;
    static bool? isKept;

    public static string Folder => Path.Combine(Files.Notes, "analytics");

    /// <summary>As short as a player can still find it.</summary>
    public static string ShownFolder
    {
        get
        {
            // Each system's file manager knows one of the two.
            var (start, name) = OperatingSystem.IsWindows()
                ? (Environment.SpecialFolder.LocalApplicationData, "%LOCALAPPDATA%")
                : (Environment.SpecialFolder.UserProfile, "~");
            var home = Environment.GetFolderPath(start);
            return home.Length > 1 && Folder.StartsWith(home, StringComparison.Ordinal)
                ? name + Folder[home.Length..]
                : Folder;
        }
    }

    /// <summary>The player has agreed. Makers who try something always have one.</summary>
    public static bool IsKept
    {
        get => isKept ??= Config.DebugControlsEnabled || HasAgreed;
        private set => isKept = value;
    }

    public static bool HasAgreed
    {
        get => Prefs.Int(Agreed) == 1;
        set
        {
            if (HasAgreed == value)
                return;
            Prefs.Set(Agreed, value ? 1 : 0);
            IsKept = Config.DebugControlsEnabled || value;
            if (!IsKept)
                Close();
        }
    }

    /// <param name="values">Texts, numbers, yes and no; what is none is left out.</param>
    public static void Write(string name, params IEnumerable<KeyValuePair<string, object?>> values)
    {
        if (!IsKept)
            return;
        lock (gate)
            try
            {
                page ??= Open();
                page.WriteLine(Line(name, values));
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                // A full disk stays full: the game goes on without.
                isKept = false;
                page = null;
                Log.Warning("The diary ends here: " + e.Message, "Analytics");
            }
    }

    /// <summary>The run is over, or the player wants no diary any more.</summary>
    public static void Close()
    {
        lock (gate)
        {
            page?.Dispose();
            page = null;
        }
    }

    /// <summary>Read anew: for who keeps his files elsewhere from now on.</summary>
    internal static void Forget()
    {
        Close();
        isKept = null;
    }

    static StreamWriter Open()
    {
        Directory.CreateDirectory(Folder);
        foreach (var old in Directory.GetFiles(Folder, "*.jsonl").Order(StringComparer.Ordinal).SkipLast(Kept - 1))
            File.Delete(old);
        var name = string.Create(CultureInfo.InvariantCulture, $"{DateTime.UtcNow:yyyy-MM-dd_HH-mm-ss-fff}.jsonl");
        var file = new StreamWriter(
            new FileStream(Path.Combine(Folder, name), FileMode.Append, FileAccess.Write, FileShare.ReadWrite)
        )
        {
            AutoFlush = true,
        };
        file.WriteLine(
            Line(
                "run",
                [
                    new("began", DateTime.UtcNow.ToString("u", CultureInfo.InvariantCulture)),
                    new("version", Config.VersionName),
                    new("system", Environment.OSVersion.Platform.ToString()),
                    new("screen", $"{Screen.Width}x{Screen.Height}"),
                    new("maker", Config.DebugControlsEnabled ? true : null),
                ]
            )
        );
        return file;
    }

    static string Line(string name, IEnumerable<KeyValuePair<string, object?>> values) =>
        Json([new("at", Math.Round(Stopwatch.GetElapsedTime(start).TotalSeconds, 3)), new("event", name), .. values]);

    /// <summary>Without a serializer, whose first use takes the time of some frames.</summary>
    internal static string Json(IEnumerable<KeyValuePair<string, object?>> values)
    {
        using var text = new MemoryStream();
        using (var json = new Utf8JsonWriter(text))
        {
            json.WriteStartObject();
            foreach (var (key, value) in values)
                Write(json, key, value);
            json.WriteEndObject();
        }
        return System.Text.Encoding.UTF8.GetString(text.GetBuffer(), 0, (int)text.Length);
    }

    static void Write(Utf8JsonWriter json, string key, object? value)
    {
        switch (value)
        {
            case null:
                break;
            case bool yes:
                json.WriteBoolean(key, yes);
                break;
            case int or long or uint:
                json.WriteNumber(key, Convert.ToInt64(value, CultureInfo.InvariantCulture));
                break;
            case float or double or decimal:
                var number = Convert.ToDouble(value, CultureInfo.InvariantCulture);
                // A share of nothing is no number, and no reason to fail.
                if (double.IsFinite(number))
                    json.WriteNumber(key, Math.Round(number, 3));
                break;
            default:
                json.WriteString(key, Convert.ToString(value, CultureInfo.InvariantCulture));
                break;
        }
    }
}
