/*
 * Turns a TimeSpan into a short text and tells how long to wait before asking again. GetText walks
 * the periods from days downwards, skips leading zeros and has Append write the rest with
 * translated symbols. GetTimeToNextUpdateInSeconds makes the same walk, so it needs the same
 * frameLength and endIndex to match the text. Nothing is kept between calls, and the date helpers
 * stand apart.
 */
using System.Globalization;
using System.Text;

namespace Tarnhook.Framework.Common;

/// <summary>A time span as text with a chosen number of periods, days first, and when that text changes next.</summary>
public static class TimeExtensions
{
    public readonly record struct Period(int Value, string Symbol, int Seconds);

    public const int DAY = 0;
    public const int HOUR = 1;
    public const int MINUTE = 2;
    public const int SECOND = 3;
    public const float MIN_NEXT_UPDATE_TIME = 0.01f;
    public const string DAY_SYMBOL = "day.symbol";
    public const string HOUR_SYMBOL = "hour.symbol";
    public const string MINUTE_SYMBOL = "minute.symbol";
    public const string SECOND_SYMBOL = "second.symbol";

    /// <summary>
    /// Days is the whole count, the others only what is left beside it: 26 hours give 1 day and 2
    /// hours. The Seconds of a Period is the length of one unit.
    /// </summary>
    public static Period GetPeriod(this TimeSpan span, int index) =>
        index switch
        {
            DAY => new(span.Days, DAY_SYMBOL, 86400),
            HOUR => new(span.Hours, HOUR_SYMBOL, 3600),
            MINUTE => new(span.Minutes, MINUTE_SYMBOL, 60),
            SECOND => new(span.Seconds, SECOND_SYMBOL, 1),
            _ => throw new KeyNotFoundException($"There is no period {index}."),
        };

    /// <param name="frameLength">How many periods are shown at most, from the first that is not zero.</param>
    /// <param name="endIndex">The smallest period that is shown.</param>
    public static string GetText(
        this TimeSpan span,
        int frameLength,
        int endIndex,
        bool includeMilliseconds,
        string valueFormat,
        string millisecondsFormat
    )
    {
        var text = new StringBuilder();
        var shown = 0;
        if (frameLength > 0)
            for (var i = 0; i <= endIndex && shown < frameLength; i++)
            {
                // Only leading zeros are skipped: 1 day and 5 minutes with a frameLength of 2 give
                // 1 day and 0 hours.
                if (shown == 0 && span.GetPeriod(i).Value <= 0)
                    continue;
                shown++;
                var isLast = shown == frameLength || i == endIndex;
                span.Append(i, includeMilliseconds, valueFormat, millisecondsFormat, isLast, text);
            }
        // A span of zero shows no period above, so the seconds stand in and the text is not empty.
        if (shown == 0)
            span.Append(SECOND, includeMilliseconds, valueFormat, millisecondsFormat, true, text);
        return text.ToString();
    }

    public static void Append(
        this TimeSpan span,
        int periodIndex,
        bool includeMilliseconds,
        string valueFormat,
        string millisecondsFormat,
        bool isLast,
        StringBuilder builder
    )
    {
        var period = span.GetPeriod(periodIndex);
        if (periodIndex == SECOND && includeMilliseconds)
            builder.AppendFormat(
                CultureInfo.CurrentCulture,
                millisecondsFormat,
                period.Value + span.Milliseconds / 1000f
            );
        else
            builder.AppendFormat(CultureInfo.CurrentCulture, valueFormat, period.Value);
        builder.Append(Texts.Get(period.Symbol));
        if (!isLast)
            builder.Append(' ');
    }

    /// <summary>Seconds until <see cref="GetText"/> gives another text.</summary>
    public static float GetTimeToNextUpdateInSeconds(
        this TimeSpan span,
        int frameLength,
        int endIndex,
        bool includeMilliseconds
    )
    {
        var shown = 0;
        var at = 0;
        for (; at <= endIndex && shown < frameLength; at++)
            if (shown > 0 || span.GetPeriod(at).Value > 0)
                shown++;
        if (shown < frameLength || endIndex < 0)
            return includeMilliseconds ? MIN_NEXT_UPDATE_TIME : span.Milliseconds / 1000f;
        // The frame is full, so the first period below it that is not zero sets the wait: 2 hours,
        // 5 minutes and 30 seconds with one period shown give 5 * 60 = 300, without the 30
        // seconds.
        for (; at <= SECOND; at++)
            if (span.GetPeriod(at) is { Value: not 0 } next)
                return next.Value * next.Seconds;
        return span.Milliseconds / 1000f;
    }
}

/// <summary>Two questions about dates.</summary>
public static class DateTimeExtensions
{
    /// <summary>
    /// Ticks count from the year 1, and 62135596800 is the number of seconds from there to 1970.
    /// The whole-number division drops fractions of a second, and a date of unspecified kind is
    /// taken as local time.
    /// </summary>
    public static long ToUnixTimestamp(this DateTime date) =>
        date.ToUniversalTime().Ticks / TimeSpan.TicksPerSecond - 62135596800;

    public static bool IsBetweenInclusive(this DateTime date, DateTime start, DateTime end) =>
        start <= date && date <= end;
}
