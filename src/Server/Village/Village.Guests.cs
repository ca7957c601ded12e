using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using static Tarnhook.Protocol.TriggerConditionProto.TriggerConditionTypeProto;

namespace Tarnhook.Server.Village;

/// <summary>
/// Houses and goods that are there for some days only. The design names the first time, and each week brings them back.
/// Whatever somebody has built or stored there waits for him.
/// </summary>
public sealed partial class Village
{
    /// <summary>When it goes again; none while it is away.</summary>
    DateTimeOffset? Leaves(string id, DateProto? from, DateProto? until)
    {
        if (from.Moment is not { } start || until.Moment is not { } end)
            return DateTimeOffset.MaxValue;
        var run = World.Days.Latest(new(id, start, TimeSpan.FromDays(7), end - start), World.Now);
        return run.IsOn(World.Now) ? run.End : null;
    }

    /// <summary>Nothing sails away while somebody builds on it.</summary>
    DateTimeOffset? Leaves(HouseProto house)
    {
        if (house.houseSchedule is not { } days)
            return DateTimeOffset.MaxValue;
        var done = Building.GetValueOrDefault(house.id!)?.End;
        var leaves = IsFor(days.levelRange) ? Leaves(house.id!, days.startDate, days.endDate) : null;
        return done > leaves || leaves == null ? done : leaves;
    }

    bool IsFor(PlayerLevelRangeProto? levels) =>
        levels == null
        || Player.Profile.Level >= levels.min && (!levels.maxSpecified || Player.Profile.Level <= levels.max);

    bool IsHere(HouseProto house) => Leaves(house) != null;

    DateTimeOffset? Leaves(WorkshopItemProto item)
    {
        if (item.trigger?.conditions.Find(condition => condition.type == DATE_RANGE) is not { } days)
            return DateTimeOffset.MaxValue;
        return Leaves(item.id!, Date("startDate"), Date("endDate"));

        DateProto Date(string name) => new() { date = days.@params.Find(each => each.id == name)?.value };
    }

    /// <summary>Seconds; none for what stays.</summary>
    int? Stays(DateTimeOffset? leaves) =>
        leaves == DateTimeOffset.MaxValue ? null
        : leaves is { } end ? Run.Seconds(end - World.Now)
        : 0;
}
