using System.Globalization;

namespace Tarnhook.Localization;

/// <summary>How texts take in what stands in their braces.</summary>
sealed class Wording : IFormatProvider, ICustomFormatter
{
    public static readonly Wording Instance = new();

    public object? GetFormat(Type? formatType) =>
        formatType == typeof(ICustomFormatter) ? this : CultureInfo.CurrentCulture.GetFormat(formatType);

    /// <summary>"{0:point|points}" is the first word for one, the second for any other number.</summary>
    public string Format(string? format, object? arg, IFormatProvider? formatProvider) =>
        format?.Split('|') is [var one, var many] ? (TakesOne($"{arg}", PhraselInstance.Language) ? one : many)
        : arg is int or long or float or double
            ? ((IFormattable)arg).ToString(format ?? "#,0.##", CultureInfo.CurrentCulture)
        : $"{arg}";

    /// <summary>In Arabic only a few are many: from eleven on, and for whole hundreds, the word is that for one again.</summary>
    internal static bool TakesOne(string number, string language)
    {
        if (!language.StartsWith("ar", StringComparison.Ordinal) || number is "1" or "2")
            return number == "1";
        var digits = string.Concat(number.Where(char.IsAsciiDigit));
        return !int.TryParse(digits.AsSpan(Math.Max(0, digits.Length - 2)), out int last) || last is < 3 or > 10;
    }
}
