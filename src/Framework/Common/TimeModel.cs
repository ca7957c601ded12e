using System.Globalization;

namespace Tarnhook.Framework.Common;

/// <summary>An end on the game clock.</summary>
public class TimeModel : ITimeEndSource
{
    float timestamp;

    public TimeModel(float timestamp) => this.timestamp = timestamp;

    public float Timestamp => timestamp;
    public float TimeToEnd => Math.Max(0, timestamp - Timer.TimeFromStart);
    public bool IsFinished => Timer.TimeFromStart >= timestamp;
    public int Days => (int)(TimeToEnd / Timer.DAY);

    public static TimeModel FromTimestamp(float timestamp) => new(timestamp);

    public static TimeModel FromSecondsFromNow(float seconds) => new(Timer.TimeFromStart + seconds);

    public static TimeModel FromSecondsFromNowPast(float seconds) => new(Timer.TimeFromStart - seconds);

    public static TimeModel FromDateTime(DateTime date) =>
        FromSecondsFromNow((float)(date.ToUniversalTime() - DateTime.UtcNow).TotalSeconds);

    public void Update(float secondsFromNow) => timestamp = Timer.TimeFromStart + secondsFromNow;

    /// <summary>
    /// The same end is told once more, in whole seconds and rounded up: the shortest holds, or the clock would jump back.
    /// </summary>
    public void Follow(float secondsFromNow)
    {
        if (Timer.TimeFromStart + secondsFromNow - timestamp is <= 0 or >= 1)
            Update(secondsFromNow);
    }

    public override string ToString() =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"timestamp: {timestamp}, TimeToEnd: {TimeToEnd}, Timestamp: {timestamp}, IsFinished: {IsFinished}, Days: {Days}"
        );
}
