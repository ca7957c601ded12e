/*
 * Writes a number of seconds as one or two whole periods with translated symbols. The
 * RemainingTimeToString overloads and RemainingTimeToStringShorten choose how many small periods
 * to leave out, and one shared search then picks the largest period that fits. Symbols are
 * translated together on first use and kept in static fields until ResetTranslations is called.
 */
using System.Globalization;

namespace Tarnhook.Framework.Common;

/// <summary>The remaining time as a short text of one or two periods.</summary>
public static partial class Timer
{
    public const int YEAR = 31536000;
    /// <summary>
    /// A month is 30 days and a year 365, so 364 days come out as 12 months and 4 days.
    /// </summary>
    public const int MONTH = 2592000;
    public const int DAY = 86400;
    public const int HOUR = 3600;
    public const int MINUTE = 60;
    public const int SECOND = 1;

    public static readonly int[] PERIODS_IN_ORDER = [YEAR, MONTH, DAY, HOUR, MINUTE, SECOND];

    /// <summary>
    /// Must keep the order of PERIODS_IN_ORDER, since GetPeriodSymbol uses one index for both.
    /// </summary>
    static readonly string[] periodSymbols =
    [
        "year.symbol",
        "month.symbol",
        "day.symbol",
        "hour.symbol",
        "minute.symbol",
        "second.symbol",
    ];
    static readonly string[] periodSymbolsTranslated = new string[6];
    static bool symbolsTranslated;

    /// <summary>The places in <see cref="PERIODS_IN_ORDER"/>.</summary>
    public enum Period
    {
        YEAR = 0,
        MONTH = 1,
        DAY = 2,
        HOUR = 3,
        MINUTE = 4,
        SECOND = 5,
        MILLISECOND = 6,
    }

    /// <summary>
    /// Takes YEAR to SECOND; MILLISECOND lies past the end of the array and throws.
    /// </summary>
    public static float GetTimeInPeriod(float seconds, Period period) =>
        GetTimeInPeriod(seconds, PERIODS_IN_ORDER[(int)period]);

    public static float GetTimeInPeriod(float seconds, int period) => MathF.Floor(seconds / period);

    public static string GetTimeStringInPeriod(float seconds, int period) =>
        GetTimeInPeriod(seconds, period).ToString(CultureInfo.CurrentCulture) + GetPeriodSymbol(period);

    public static string GetTimeStringInPeriods(float seconds, int first, int second) =>
        GetTimeStringInPeriod(seconds, first) + " " + GetTimeStringInPeriod(seconds % first, second);

    /// <summary>The largest period that the time fills, and the next one. Skipping leaves out the smallest periods.</summary>
    public static string RemainingTimeToString(float seconds, int periodsToSkip)
    {
        // The place of the smallest period allowed. With 0 skipped, 3725 seconds stop at HOUR and
        // give 1 hour and 2 minutes; with 2 skipped, HOUR is itself the last and stands alone.
        // Stopping below last also keeps at + 1 inside the array.
        var last = PERIODS_IN_ORDER.Length - 1 - periodsToSkip;
        var at = 0;
        while (at < last && seconds < PERIODS_IN_ORDER[at])
            at++;
        return at == last
            ? GetTimeStringInPeriod(seconds, PERIODS_IN_ORDER[at])
            : GetTimeStringInPeriods(seconds, PERIODS_IN_ORDER[at], PERIODS_IN_ORDER[at + 1]);
    }

    /// <param name="includeFinalSeconds">Seconds are shown in the last minute, even when they are left out otherwise.</param>
    public static string RemainingTimeToString(
        float seconds,
        bool includeSeconds = true,
        bool includeFinalSeconds = true
    ) => RemainingTimeToString(seconds, includeSeconds || (includeFinalSeconds && seconds < MINUTE) ? 0 : 1);

    public static string RemainingTimeToStringShorten(float seconds)
    {
        // On a whole hour, give or take a thousandth of a second, the minutes are dropped: 7200
        // gives 2 hours without 0 minutes, while 5400 gives 1 hour and 30 minutes.
        var rest = seconds % HOUR;
        return RemainingTimeToString(seconds, rest < 0.001f || HOUR - rest < 0.001f ? 2 : 1);
    }

    public static string GetPeriodSymbol(int period)
    {
        if (!symbolsTranslated)
        {
            for (var i = 0; i < periodSymbols.Length; i++)
                periodSymbolsTranslated[i] = Texts.Get(periodSymbols[i]);
            symbolsTranslated = true;
        }
        // The period is looked up by its length in seconds, so only the six listed lengths have a
        // symbol; another gives "#error" instead of throwing.
        var at = Array.IndexOf(PERIODS_IN_ORDER, period);
        return at < 0 ? "#error" : periodSymbolsTranslated[at];
    }

    /// <summary>After a change of language, and when the game starts anew.</summary>
    public static void ResetTranslations() => symbolsTranslated = false;
}
