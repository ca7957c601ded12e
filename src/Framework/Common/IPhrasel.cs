namespace Tarnhook.Framework.Common;

/// <summary>The source of the texts that the player reads, by key.</summary>
public interface IPhrasel
{
    string GetPhrasel(string phraselId);

    /// <summary>The text with its place {0} filled.</summary>
    string GetPhrasel(string phraselId, object? argument);
}

/// <summary>The texts as the framework's own helpers reach them; the localization sets the source.</summary>
public static class Texts
{
    public static IPhrasel? Source { get; set; }

    /// <summary>Counts the times when everything written before became outdated: another language, other units.</summary>
    public static int Edition { get; private set; }

    public static void BeginEdition() => Edition++;

    /// <summary>A missing text shows as "#" and its key.</summary>
    public static string Get(string key) => Source?.GetPhrasel(key) ?? "#" + key;

    public static string? GetOr(string key, string? or)
    {
        var text = Get(key);
        return text.Length == key.Length + 1 && text[0] == '#' && text.EndsWith(key, StringComparison.Ordinal)
            ? or
            : text;
    }
}
