using System.Globalization;
using System.Text.RegularExpressions;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>A duration as the design data writes it, such as "1d 12h".</summary>
public sealed partial class TimestampModel
{
    public const int FROM_MINUTES = 60;
    public const int FROM_HOURS = 3600;
    public const int FROM_DAYS = 86400;

    public TimestampModel(TimestampProto proto)
        : this(proto.timestamp) { }

    /// <summary>Of two values for one unit the later counts; everything else in the text is ignored.</summary>
    public TimestampModel(string text)
    {
        foreach (Match part in Parts.Matches(text))
            FillField(int.Parse(part.Groups[1].Value, CultureInfo.InvariantCulture), part.Groups[2].Value[0]);
    }

    public int Days { get; set; }
    public int Hours { get; set; }
    public int Minutes { get; set; }
    public int Seconds { get; set; }

    [GeneratedRegex(@"([0-9]+)\s*([dhms])")]
    private static partial Regex Parts { get; }

    public int AsSeconds() => Days * FROM_DAYS + Hours * FROM_HOURS + Minutes * FROM_MINUTES + Seconds;

    /// <param name="includeFinalSeconds">Seconds are shown in the last minute, even when they are left out otherwise.</param>
    public string AsText(bool includeSeconds, bool includeFinalSeconds) =>
        Timer.RemainingTimeToString(AsSeconds(), includeSeconds, includeFinalSeconds);

    public void FillField(int value, char unit)
    {
        switch (unit)
        {
            case 'd':
                Days = value;
                break;
            case 'h':
                Hours = value;
                break;
            case 'm':
                Minutes = value;
                break;
            case 's':
                Seconds = value;
                break;
        }
    }
}
