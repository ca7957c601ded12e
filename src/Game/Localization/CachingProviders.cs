/*
 * Stores and finds translations and the list of supported languages behind one interface, with
 * providers that differ in where the data lives: shipped assets, two files, preferences or
 * nowhere. A lookup answers true with data, or false when nothing usable is kept, and problems
 * with the stored JSON are logged rather than thrown. The asset provider parses each path once and
 * shares the result through a static table, and it refuses writes. The file provider has room for
 * one language at a time, named by a preference key, while the preferences providers hold a key
 * per language.
 */
using System.Collections.Concurrent;
using System.Text;
using System.Text.Json;
using Tarnhook.Protocol;

namespace Tarnhook.Localization;

/// <summary>Where texts are kept, so that they show before, or without, a download.</summary>
public interface ICachingProvider
{
    /// <summary>
    /// Callers must test the result: on false, data is only a filler, the type's Default in some
    /// providers and plain default in others.
    /// </summary>
    bool TryGetCache(string language, out Translations data);
    bool TryGetCache(out LanguageCollection data);
    void Cache(Translations data);
    void Cache(LanguageCollection data);
    void ClearCache(string language);
    void ClearAllCache();
}

/// <summary>The texts that the game ships with; nothing changes them while it runs.</summary>
public sealed class ResourcesLocalizationCachingProvider : ICachingProvider
{
    public const string LocalizationFolderName = "HVN/Localization";
    public const string CollectionPath = LocalizationFolderName + "/supportedLanguages";
    const string Tag = "LocalizationsService.ResourcesCache";

    /// <summary>What has been read, by path: whoever comes first reads, all others wait for that.</summary>
    static readonly ConcurrentDictionary<string, Lazy<object?>> known = [];

    public static string LanguagePath(string language) => $"{LocalizationFolderName}/Languages/{language}";

    /// <summary>
    /// What TryRead returns stays in the shared table for later calls, so sentences is copied into
    /// a new collection before it is handed out. Null sentences come out as an empty collection.
    /// </summary>
    public bool TryGetCache(string language, out Translations data)
    {
        if (!TryRead(LanguagePath(language), Translations.Default, out data))
            return false;
        // Whoever gets them may put others in their place.
        data.sentences = new(data.sentences ?? []);
        return true;
    }

    public bool TryGetCache(out LanguageCollection data) =>
        TryRead(CollectionPath, LanguageCollection.Default, out data);

    /// <summary>
    /// Writing and clearing leave the shipped texts as they are: the call logs an error and returns
    /// normally, so a caller gets no sign of the refusal.
    /// </summary>
    public void Cache(Translations data) => Refuse("Cache");

    public void Cache(LanguageCollection data) => Refuse("Cache");

    public void ClearCache(string language) => Refuse("ClearCache");

    public void ClearAllCache() => Refuse("ClearCache");

    static void Refuse(string what) => Log.Error($"{what} functionality is only meant for Editor.", Tag);

    static bool TryRead<T>(string path, T or, out T data)
        where T : notnull
    {
        // Threads that race here may each build a Lazy, but GetOrAdd hands all of them the one
        // that was stored, and that one runs Read once. A null from Read fails the type test and
        // falls through to the removal below.
        if (known.GetOrAdd(path, static path => new(() => Read(path, typeof(T)))).Value is T read)
        {
            data = read;
            return true;
        }
        // The file may come later.
        known.TryRemove(path, out _);
        data = or;
        return false;
    }

    /// <summary>
    /// A missing asset and malformed JSON both give null, which TryRead turns into false and
    /// forgets, so the next lookup tries the asset again.
    /// </summary>
    static object? Read(string path, Type type)
    {
        if (!AssetFiles.Exists(path) || AssetFiles.Load<string>(path) is not { } text)
        {
            Log.Info($"Couldn't find {type.Name} cache at {path}.", Tag);
            return null;
        }
        AssetFiles.Release(text);
        try
        {
            return PlainJson.Read(Encoding.UTF8.GetBytes(text), type);
        }
        catch (JsonException e)
        {
            Log.Error($"Failed to deserialize {path} to {type.Name}: {e.Message}", Tag);
            return null;
        }
    }
}

/// <summary>The texts of one language that came from a server, and the languages it knows.</summary>
public sealed class PersistentDataCachingProvider : ICachingProvider
{
    const string LANGUAGE_CACHE_PATH = "languageCache.dat";
    const string COLLECTION_CACHE_PATH = "collectionCache.dat";
    const string CACHED_LANGUAGE_KEY = "persistentDataCachingLanguage";
    const string Tag = "LocalizationsService.PersistentDataCache";

    readonly JsonResourceSerializer resourceSerializer = new();

    /// <summary>
    /// With "de-DE" under the key, asking for "fr-FR" returns false before the file is read, and
    /// the German texts stay. Only a file that should hold the asked language but fails to parse,
    /// or names another language inside, is cleared.
    /// </summary>
    public bool TryGetCache(string language, out Translations data)
    {
        data = default;
        if (Prefs.Text(CACHED_LANGUAGE_KEY) != language || Files.Read(LANGUAGE_CACHE_PATH) is not { Length: > 0 } bytes)
            return false;
        // Whoever was stopped between the texts and their language has left those of another one.
        if (resourceSerializer.TryDeserialize(bytes, out data) && data.language == language)
            return true;
        // The failed attempt may have filled data with another language's texts, so it is reset
        // before false is returned. Clearing the slot keeps the next lookup from parsing the same
        // bytes again.
        data = default;
        ClearCache(language);
        Log.Error($"Failed to deserialize {LANGUAGE_CACHE_PATH} to Translations.", Tag);
        return false;
    }

    public bool TryGetCache(out LanguageCollection data)
    {
        data = default;
        if (Files.Read(COLLECTION_CACHE_PATH) is not { Length: > 0 } bytes)
            return false;
        if (resourceSerializer.TryDeserialize(bytes, out data))
            return true;
        // An emptied file fails the length test above, so the next lookup answers false without
        // another parse or error.
        Files.Write(COLLECTION_CACHE_PATH, []);
        Log.Error($"Failed to deserialize {COLLECTION_CACHE_PATH} to LanguageCollection.", Tag);
        return false;
    }

    /// <summary>
    /// The texts are written before the key that names their language. If the write fails, the key
    /// must stay as it was, or it would announce a language that the file does not hold.
    /// </summary>
    public void Cache(Translations data)
    {
        // The old texts are still there, and not of this language.
        if (!Files.Write(LANGUAGE_CACHE_PATH, resourceSerializer.Serialize(data)))
            return;
        Prefs.Set(CACHED_LANGUAGE_KEY, data.language ?? "");
        Prefs.Flush();
    }

    public void Cache(LanguageCollection data) =>
        Files.Write(COLLECTION_CACHE_PATH, resourceSerializer.Serialize(data));

    /// <summary>
    /// There is one slot, so it is emptied whatever language is named. Either half would be enough
    /// to make the lookup fail: a missing key no longer matches the language, and an empty file
    /// counts as no cache.
    /// </summary>
    public void ClearCache(string language)
    {
        Prefs.Delete(CACHED_LANGUAGE_KEY);
        Files.Write(LANGUAGE_CACHE_PATH, []);
    }

    /// <summary>
    /// The language key stays, but both lookups require a file longer than zero bytes and so answer
    /// false.
    /// </summary>
    public void ClearAllCache()
    {
        Files.Write(LANGUAGE_CACHE_PATH, []);
        Files.Write(COLLECTION_CACHE_PATH, []);
    }
}

/// <summary>Keeps texts among the preferences, a key for each language.</summary>
public class PlayerPrefsLocalizationCachingProvider(string prefix = "hvn.localization.data") : ICachingProvider
{
    readonly JsonResourceSerializer _resourceSerializer = new();

    protected virtual string Tag => "LocalizationsService.PlayerPrefsCache";
    string PrefsCollectionKey => prefix + ".supportedLanguages";

    /// <summary>
    /// With the default prefix, "de-DE" is kept under "hvn.localization.data.de-DE". The
    /// experiment's provider passes its own prefix, so its German texts get another key and do not
    /// overwrite these.
    /// </summary>
    string PrefsPhraselKey(string? language) => $"{prefix}.{language}";

    public bool TryGetCache(string language, out Translations data) =>
        TryRead(PrefsPhraselKey(language), Translations.Default, out data);

    public bool TryGetCache(out LanguageCollection data) =>
        TryRead(PrefsCollectionKey, LanguageCollection.Default, out data);

    public void Cache(Translations data) => Write(PrefsPhraselKey(data.language), data);

    public void Cache(LanguageCollection data) => Write(PrefsCollectionKey, data);

    public void ClearCache(string language)
    {
        Prefs.Delete(PrefsPhraselKey(language));
        Prefs.Flush();
        Log.Info($"Successfully cleared cache for {language}.", Tag);
    }

    public void ClearAllCache() =>
        throw new NotImplementedException("The languages that are kept here are not listed anywhere.");

    /// <summary>
    /// A missing key is normal and logged as information, an unreadable value as an error. The
    /// unreadable value is left in place until Cache or ClearCache for that key replaces or deletes
    /// it.
    /// </summary>
    bool TryRead<T>(string key, T or, out T data)
    {
        data = or;
        if (!Prefs.Has(key))
        {
            Log.Info($"Couldn't find {typeof(T).Name} cache at {key}.", Tag);
            return false;
        }
        if (_resourceSerializer.TryDeserialize<T>(Encoding.UTF8.GetBytes(Prefs.Text(key)), out var read))
        {
            data = read;
            return true;
        }
        Log.Error($"Failed to deserialize {key} to {typeof(T).Name}.", Tag);
        return false;
    }

    /// <summary>
    /// The preferences hold text, so the serialized bytes are stored as a UTF-8 string, and TryRead
    /// turns them back in the same way.
    /// </summary>
    void Write<T>(string key, T data)
    {
        Prefs.Set(key, Encoding.UTF8.GetString(_resourceSerializer.Serialize(data)));
        Prefs.Flush();
    }
}

/// <summary>Texts that an experiment replaces for this player.</summary>
public sealed class AbTestLocalizationCachingProvider()
    : PlayerPrefsLocalizationCachingProvider("hvn.localization.abtest.data")
{
    protected override string Tag => "LocalizationsService.AbTestCache";
}

/// <summary>Keeps nothing.</summary>
public sealed class NoCachingProvider : ICachingProvider
{
    public bool TryGetCache(string language, out Translations data)
    {
        data = default;
        return false;
    }

    public bool TryGetCache(out LanguageCollection data)
    {
        data = default;
        return false;
    }

    public void Cache(Translations data) { }

    public void Cache(LanguageCollection data) { }

    public void ClearCache(string language) { }

    public void ClearAllCache() { }
}
