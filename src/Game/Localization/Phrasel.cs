namespace Tarnhook.Localization;

/// <summary>Every text that the game shows, by key. One that is missing shows as "#" and its key.</summary>
public static class Phrasel
{
    /// <summary>Numbers with their units and signs.</summary>
    public static PhraselValues Values { get; } = new();

    public static OrderedDelegate MeasurementSystemChanged => PhraselInstance.MeasurementSystemChanged;
    public static string Language => PhraselInstance.Language;
    public static bool IsRightToLeftLanguage => PhraselInstance.IsRightToLeftLanguage;
    public static bool UsePersianNumbers => PhraselInstance.UsePersianNumbers;
    public static bool UseMetricSystem => PhraselInstance.UseMetricSystem;

    public static void RegisterManager(IPhraselManager? manager) => PhraselInstance.RegisterManager(manager);

    public static string GetPhrasel(string? phraselId) => PhraselInstance.GetPhrasel(phraselId);

    public static string GetPhrasel(string? phraselId, object? argument) =>
        PhraselInstance.GetPhrasel(phraselId, argument);

    public static string GetPhrasel(string? phraselId, params object?[] arguments) =>
        PhraselInstance.GetPhrasel(phraselId, arguments);

    public static string? GetPhraselWithDefault(string? phraselId, string? defaultValue) =>
        PhraselInstance.GetPhraselWithDefault(phraselId, defaultValue);

    /// <summary>"#" and a key give the text of the key; anything else is the text itself.</summary>
    public static string GetHashedPhrasel(string hashedPhraselId) => PhraselInstance.GetHashedPhrasel(hashedPhraselId);

    /// <summary>The same with {names} filled in, whose values may be hashed keys too.</summary>
    public static string GetParameterizedHashedPhrasel(
        string phraselId,
        IEnumerable<KeyValuePair<string, string>> textParams
    )
    {
        var text = GetHashedPhrasel(phraselId);
        foreach (var (name, value) in textParams)
            text = text.Replace($"{{{name}}}", GetHashedPhrasel(value));
        return text;
    }
}

/// <summary>What the game's texts can be asked for.</summary>
public interface IPhraselManager
{
    PromiseDelegate OnPhraselsFullyLoaded { get; }
    OrderedDelegate MeasurementSystemChanged { get; }
    OrderedDelegate<LanguageChangeModel> OnLanguageChanged { get; }
    string Language { get; }
    bool IsSetup { get; }
    bool IsRightToLeftLanguage { get; }
    bool UsePersianNumbers { get; }
    bool UseMetricSystem { get; }
    string GetPhrasel(string? id);

    /// <summary>The key that the design data puts in place of this one, or none.</summary>
    string? TryGetOverridenPhrasel(string? originalPhrasel);
}

/// <summary>Gives the text of a key.</summary>
public interface IPhraselModel
{
    string GetPhrasel(string? id);
}

public sealed record LanguageChangeModel(string? PreviousLanguage, string? CurrentLanguage);

/// <summary>Holds the running game's texts, so that who listens here outlives a restart.</summary>
public static class PhraselInstance
{
    static IPhraselManager? manager;

    public static OrderedDelegate MeasurementSystemChanged { get; } = new();

    /// <summary>There is a game whose texts can be asked for.</summary>
    public static bool IsSetup => manager is not null;
    public static bool AllLoaded => manager is { IsSetup: true };
    public static string Language => manager?.Language ?? PhraselManager.DefaultLanguage;
    public static bool IsRightToLeftLanguage => manager is { IsRightToLeftLanguage: true };
    public static bool UsePersianNumbers => manager is { UsePersianNumbers: true };
    public static bool UseMetricSystem => manager is null or { UseMetricSystem: true };

    public static void RegisterManager(IPhraselManager? newManager)
    {
        manager?.MeasurementSystemChanged.Remove(MeasurementSystemChanged.Invoke);
        manager = newManager;
        manager?.MeasurementSystemChanged.Add(MeasurementSystemChanged.Invoke);
    }

    /// <summary>
    /// The tags of translators have become those of labels; whatever is filled in later keeps its brackets. Where the
    /// design names no text, nothing is to be read.
    /// </summary>
    public static string GetPhrasel(string? phraselId)
    {
        if (string.IsNullOrEmpty(phraselId))
            return "";
        if (manager is null)
            return "#" + phraselId;
        var text = manager.GetPhrasel(manager.TryGetOverridenPhrasel(phraselId) ?? phraselId);
        // A key without a text may be what somebody has typed.
        return text.Contains('[') && text != "#" + phraselId
            ? TextTagInjector.Fill(PhraselText.ReplaceColourTags(BracketTags.Replace(text)))
            : text;
    }

    public static string GetPhrasel(string? phraselId, params object?[] arguments) =>
        Format(GetPhrasel(phraselId), arguments);

    public static string? GetPhraselWithDefault(string? phraselId, string? defaultValue)
    {
        var text = GetPhrasel(phraselId);
        return string.IsNullOrEmpty(phraselId) || text == "#" + phraselId ? defaultValue : text;
    }

    public static string GetHashedPhrasel(string hashedPhraselId) =>
        hashedPhraselId is ['#', _, ..] ? GetPhrasel(hashedPhraselId[1..]) : hashedPhraselId;

    /// <summary>
    /// Numbers have the marks of the language, and choose a word: "{0} {0:point|points}". A translation with broken
    /// braces is shown as it stands.
    /// </summary>
    internal static string Format(string text, object?[] arguments)
    {
        try
        {
            return string.Format(Wording.Instance, text, arguments);
        }
        catch (FormatException)
        {
            return text;
        }
    }
}
