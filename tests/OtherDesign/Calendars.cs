using Tarnhook.Protocol;

namespace Tarnhook.Tests;

/// <summary>The first calendar has ten gifts, five in a row.</summary>
sealed class Calendars : IDesignChange
{
    public const int Row = 5;

    public void Change(GameModelProto design)
    {
        var first = design.retentionCalendarsTable.MinBy(each => each.priority)!;
        first.cycleLength = Row;
        for (int day = first.rewards.Count; day < 2 * Row; day++)
        {
            var gift = ProtoMessage.Parse<RetentionCalendarRewardProto>(first.rewards[day - Row].ToBytes());
            gift.id = $"other{day + 1}";
            first.rewards.Add(gift);
        }
    }
}
