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
        format?.Split('|') is [var one, var many] ? ($"{arg}" == "1" ? one : many)
        : arg is int or long or float or double
            ? ((IFormattable)arg).ToString(format ?? "#,0.##", CultureInfo.CurrentCulture)
        : $"{arg}";
}
