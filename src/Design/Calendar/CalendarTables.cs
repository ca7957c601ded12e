using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Calendar;

/// <summary>Writes the gifts of a week, one for each day of play; the last is the one to look forward to.</summary>
sealed class CalendarTables : IContentPart
{
    static readonly PackElementProto[] gifts =
    [
        Reward(PackElementTypeEnumProto.RESOURCE_PE, "PURSE", 2),
        RewardPearls(5),
        Reward(PackElementTypeEnumProto.RESOURCE_PE, "default", 4),
        Reward(PackElementTypeEnumProto.RESOURCE_PE, "PURSE", 3),
        Reward(PackElementTypeEnumProto.RESOURCE_PE, "default", 4),
        RewardPearls(10),
        Reward(PackElementTypeEnumProto.BOOSTER_PE, "pack.big", 1),
    ];

    public void Write(ContentDraft draft)
    {
        draft.Root.retentionCalendarSettings = new()
        {
            enabled = true,
            showCalendarButtonInBurger = true,
            calendarMainscreenButton = new()
            {
                isEnabled = true,
                icon = Asset("icons", "calendar"),
                type = NotificationButtonTypeEnumProto.CONTEXTUAL,
            },
        };
        var day = draft.Text("calendar.day", "Day {day_number}");
        var week = new RetentionCalendarProto
        {
            id = "week",
            enabled = true,
            cycleLength = (uint)gifts.Length,
            nameTranslationId = draft.Text("calendar.week", "A gift for each day"),
            descriptionTranslationId = draft.Text(
                "calendar.week.about",
                "Come when you like: the next gift waits for you."
            ),
        };
        foreach (var (index, gift) in gifts.Index())
            week.rewards.Add(
                new()
                {
                    id = $"day{index + 1}",
                    packElement = gift,
                    titleTranslationId = day,
                }
            );
        draft.Root.retentionCalendarsTable.Add(week);
    }
}
