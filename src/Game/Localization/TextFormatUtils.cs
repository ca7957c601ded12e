using System.Globalization;

namespace Tarnhook.Localization;

/// <summary>
/// Large numbers, short: 12,345 becomes 12.3K. A language that has a word instead of such a letter keeps all digits below
/// a million, as those need no more room: "12.345", but "3,95 Mio.".
/// </summary>
public static class TextFormatUtils
{
    /// <summary>Up to here a wallet tells all it has: who pays 12 pearls wants to see them go.</summary>
    const double MostInFull = 9_999_999;

    /// <summary>What somebody owns.</summary>
    public static string GetWalletFormat(double amount) =>
        Math.Abs(amount) <= MostInFull
            ? Math.Truncate(amount).ToString("N0", CultureInfo.CurrentCulture)
            : GetRoundedFormat(amount, 3);

    /// <summary>What something costs or gives where there is little room: four digits are no longer than "1.44K".</summary>
    public static string GetShortFormat(double amount) =>
        Math.Abs(amount) is >= 1000 and < 10_000
            ? Math.Truncate(amount).ToString("N0", CultureInfo.CurrentCulture)
            : GetRoundedFormat(amount, 3);

    public static string GetRoundedFormat(double points, int importantDigits)
    {
        var magnitude = Math.Abs(points);
        var exponent = magnitude > 1 ? (int)Math.Floor(Math.Log10(magnitude)) : 0;
        var suffix = GetSuffix(exponent);
        if (exponent < 6 && suffix.Length > 1)
            return Math.Truncate(points).ToString("N0", CultureInfo.CurrentCulture);
        // No suffix is larger than billions.
        var shown = magnitude / Math.Pow(1000, Math.Min(exponent / importantDigits, 3));
        if (shown > 1)
            shown = Truncate(shown, importantDigits - 1 - (int)Math.Floor(Math.Log10(shown)));
        return string.Format(CultureInfo.CurrentCulture, "{0:#0.##}{1}", Math.CopySign(shown, points), suffix);
    }

    public static double Truncate(double value, int precision)
    {
        var factor = Math.Pow(10, precision);
        // 1.15 times 100 is a little less than 115.
        return Math.Truncate(Math.Round(value * factor, 6)) / factor;
    }

    public static string GetSuffix(int exponent) =>
        exponent switch
        {
            < 3 => "",
            < 6 => Phrasel.GetPhrasel("thousands_short", "K"),
            < 9 => Phrasel.GetPhrasel("millions_short", "M"),
            _ => Phrasel.GetPhrasel("billions_short", "B"),
        };
}
