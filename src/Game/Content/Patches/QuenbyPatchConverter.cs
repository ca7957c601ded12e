/*
 * Converts patch text to the type of the property that it is compared with or assigned to, using
 * the invariant culture for numbers so that the player's locale has no influence.
 */
using System.Globalization;
using Tarnhook.Protocol;

namespace Tarnhook.Content.Patches;

/// <summary>Values of a field from the text of a patch.</summary>
static class QuenbyPatchConverter
{
    public static object Convert(Type type, string text)
    {
        if (type == typeof(string))
            return text;
        if (type == typeof(float))
            return ToFloat(text);
        if (type.IsEnum)
            return Enum.Parse(type, text);
        if (type != typeof(MinMaxProto))
            return System.Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
        // "1,5 3" gives min 1.5 and max 3; further parts are ignored.
        return text.Split(' ') is [var min, var max, ..]
            ? new MinMaxProto { min = ToFloat(min), max = ToFloat(max) }
            : throw new FormatException($"'{text}' is no range");
    }

    static float ToFloat(string text) => float.Parse(text.Replace(',', '.'), CultureInfo.InvariantCulture);
}
