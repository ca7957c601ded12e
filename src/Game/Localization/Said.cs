using System.Globalization;

namespace Tarnhook.Localization;

/// <summary>
/// What people of the crowd say travels as a key with words behind bars, such as "@friends.news.1|pike|4.2kg": everybody
/// reads it in his own language and units.
/// </summary>
public static class Said
{
    const string Kilograms = "kg";

    public static string Read(string? text)
    {
        if (text is not ['@', ..])
            return text ?? "";
        var parts = text[1..].Split('|');
        // Somebody may write like that, too.
        return Phrasel.GetPhraselWithDefault(parts[0], null) is null
            ? text
            : Phrasel.GetPhrasel(parts[0], [.. parts.Skip(1).Select(Word), ""]);
    }

    /// <summary>What stands behind the bars, as it was sent.</summary>
    public static IEnumerable<string> Words(string text) => text is ['@', ..] ? text.Split('|').Skip(1) : [];

    static object? Word(string part) =>
        part.EndsWith(Kilograms, StringComparison.Ordinal)
        && float.TryParse(part.AsSpan(..^Kilograms.Length), CultureInfo.InvariantCulture, out var weight)
            ? Phrasel.Values.WeightConverter.Convert(weight)
            : Phrasel.GetPhraselWithDefault(part, part);
}
