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

    /// <summary>In the units of the design: 30 days are no month and 0 days.</summary>
    public string AsText()
    {
        (int Amount, int Unit)[] parts =
        [
            (Days, Timer.DAY),
            (Hours, Timer.HOUR),
            (Minutes, Timer.MINUTE),
            (Seconds, Timer.SECOND),
        ];
        return string.Join(
            ' ',
            parts.Where(part => part.Amount > 0).Select(part => $"{part.Amount}{Timer.GetPeriodSymbol(part.Unit)}")
        );
    }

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
