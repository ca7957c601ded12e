using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Events;

/// <summary>What all kinds of events share.</summary>
public static class EventHelper
{
    /// <summary>
    /// What is on stands first, then what he can open himself, then what is to come; of equal ones that with the nearer
    /// end or start.
    /// </summary>
    public static int Compare(EventModel one, EventModel other)
    {
        int byState = Order(one.Status.State).CompareTo(Order(other.Status.State));
        if (byState != 0)
            return byState;
        int byPriority = other.ShowPriority.CompareTo(one.ShowPriority);
        return byPriority != 0 ? byPriority : Next(one).CompareTo(Next(other));
    }

    static int Order(EventState state) =>
        state switch
        {
            EventState.Active => 0,
            EventState.Locked => 1,
            EventState.Approaching => 2,
            _ => 3,
        };

    static float Next(EventModel model) =>
        model.Status.State == EventState.Approaching
            ? model.Status.StartTime.Timestamp
            : model.Status.EndTime.Timestamp;

    /// <summary>Names in the title of a goal what its condition asks for.</summary>
    public static void GetConditionPhraselReplacement(
        TextWithParameters text,
        EventConditionEnumProto condition,
        string value
    )
    {
        switch (condition)
        {
            case EventConditionEnumProto.FISH_ID:
                text.AddRawParameter("ec_fish", LiveContent.GetFish(value, canBeNull: true)?.NameText ?? value);
                break;
            case EventConditionEnumProto.FISHERY:
                text.AddRawParameter("ec_fishery", DynamicTextBuilder.FisheryName(value) ?? value);
                break;
            case EventConditionEnumProto.MONSTER_ID:
                text.AddRawParameter(
                    "ec_monster_id",
                    Phrasel.GetPhrasel(LiveContent.GetMonster(value).FishNamePhraselId)
                );
                break;
            default:
                text.AddRawParameter("ec_" + condition.ToString().ToLowerInvariant(), value);
                break;
        }
    }
}
