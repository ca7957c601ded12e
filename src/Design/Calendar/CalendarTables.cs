using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Calendar;

/// <summary>
/// Writes the gifts for days of play. The week comes first; whoever has emptied it has a month after the other. Seven days
/// bring the same in both.
/// </summary>
sealed class CalendarTables : IContentPart
{
    const int DaysAWeek = 7;

    static readonly PackElementProto[] week =
    [
        Reward(RESOURCE_PE, "PURSE", 4),
        RewardPearls(5),
        Reward(RESOURCE_PE, "default", 4),
        Reward(RESOURCE_PE, "PURSE", 6),
        Reward(RESOURCE_PE, "default", 4),
        RewardPearls(10),
        Golden(Reward(BOOSTER_PE, "pack.big", 1)),
    ];

    /// <summary>Its day stands out on the sheet.</summary>
    static PackElementProto Golden(PackElementProto gift)
    {
        gift.isGold = true;
        return gift;
    }

    /// <summary>Four weeks, each with its gifts in another order; the box always comes last.</summary>
    static IEnumerable<PackElementProto> Month =>
        Enumerable.Range(0, 4).SelectMany(turn => week[turn..^1].Concat(week[..turn]).Append(week[^1]));

    public void Write(ContentDraft draft)
    {
        draft.Root.retentionCalendarSettings = new()
        {
            enabled = true,
            showCalendarButtonInBurger = true,
            calendarMainscreenButton = new()
            {
                isEnabled = true,
                icon = Asset("icons", "gift"),
                type = NotificationButtonTypeEnumProto.CONTEXTUAL,
            },
        };
        draft.Text("calendar.day", "Day {day_number}");
        draft.Root.retentionCalendarsTable.Add(
            Calendar(
                "week",
                draft.Text("calendar.week", "A gift for each day"),
                draft.Text("calendar.week.about", "Come when you like: the next gift waits for you."),
                week
            )
        );
        draft.Root.retentionCalendarsTable.Add(
            Calendar(
                "month",
                draft.Text("calendar.month", "A month on the shore"),
                draft.Text("calendar.month.about", "A gift for each day, and a tackle box at the end of each week."),
                Month
            )
        );
    }

    static RetentionCalendarProto Calendar(string id, string name, string about, IEnumerable<PackElementProto> gifts)
    {
        var calendar = new RetentionCalendarProto
        {
            id = id,
            enabled = true,
            priority = id == "week" ? 1 : 2,
            cycleLength = DaysAWeek,
            nameTranslationId = name,
            descriptionTranslationId = about,
            showInShop = true,
            iconInShop = Asset("fishery-lake", "card"),
        };
        foreach (var (index, gift) in gifts.Index())
            calendar.rewards.Add(
                new()
                {
                    id = $"day{index + 1}",
                    packElement = gift,
                    titleTranslationId = "calendar.day",
                }
            );
        return calendar;
    }
}
