using System.Globalization;
using System.Text.RegularExpressions;
using Tarnhook.Protocol;

namespace Tarnhook.Rules.Time;

/// <summary>Dates and durations as the design writes them.</summary>
public static partial class ContentTime
{
    [GeneratedRegex(@"([0-9]+)\s*([dhms])")]
    private static partial Regex Parts { get; }

    extension(TimestampProto? duration)
    {
        /// <summary>"1d 12h"; no time at all when there is none. Of two values for one unit the later counts.</summary>
        public TimeSpan Duration =>
            Parts
                .Matches(duration?.timestamp ?? "")
                .Reverse()
                .DistinctBy(part => part.Groups[2].Value)
                .Aggregate(
                    TimeSpan.Zero,
                    (sum, part) =>
                        sum
                        + int.Parse(part.Groups[1].Value, CultureInfo.InvariantCulture)
                            * part.Groups[2].Value switch
                            {
                                "d" => TimeSpan.FromDays(1),
                                "h" => TimeSpan.FromHours(1),
                                "m" => TimeSpan.FromMinutes(1),
                                _ => TimeSpan.FromSeconds(1),
                            }
                );
    }

    extension(DateProto? date)
    {
        /// <summary>"2024-03-01 12:00:00"; none when it cannot be read.</summary>
        public DateTime? Moment =>
            DateTime.TryParse(date?.date, CultureInfo.InvariantCulture, out var moment) ? moment : null;

        /// <summary>0 when it has come, or when there is none.</summary>
        public int SecondsFrom(DateTimeOffset now) =>
            date.Moment is { } moment ? Math.Max(0, (int)Math.Ceiling((moment - now.UtcDateTime).TotalSeconds)) : 0;
    }
}
