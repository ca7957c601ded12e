using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using Tarnhook.Rules.Trips;

namespace Tarnhook.Design.Trips;

/// <summary>Sails each sea day by day, does what there is to do, and sees that the boat gets everywhere.</summary>
sealed class TripCheck : IContentCheck
{
    const int Days = 2;

    /// <summary>Tickets of a day, each of which begins one task.</summary>
    const int TicketsOfADay = 2;

    public void Check(GameModelProto content, Report report)
    {
        foreach (var trip in content.fishingTripTable)
        {
            var sea = new TripMap(trip);
            string place = $"content.fishingTripTable[{trip.id}]";
            var shores = Sail(trip, sea, Days);
            foreach (var (_, field) in sea.Fields.Where(each => !shores.Contains(each.Key)))
                report.Error($"{place}.map", $"nobody gets to {field.x}, {field.y}");
            if (Sail(trip, sea, 1).Count == shores.Count)
                report.Error($"{place}.targets", "nothing is left for the second day");
            // Whoever comes on one day alone, or spends his tickets elsewhere, is to get the main reward, too.
            int points = trip
                .map.Where(field => field.pointsPerCompletion > 0)
                .OrderBy(field => field.activationPriceId is { Length: > 0 })
                .Take(
                    trip.map.Count(field => field is { pointsPerCompletion: > 0, activationPriceId: null or "" })
                        + TicketsOfADay
                )
                .Sum(field => field.pointsPerCompletion);
            if (points < sea.PointsForPrize)
                report.Error($"{place}.mainRewardId", $"{points} of {sea.PointsForPrize} points are free on one day");
        }
    }

    /// <summary>All fields that the boat has come to or beside, when it does each task that it finds.</summary>
    static HashSet<int> Sail(FishingTripProto trip, TripMap sea, int days)
    {
        var late = trip.targets.Where(task => TripMap.DayOf(task) >= days).Select(task => task.id).ToHashSet();
        return sea.Routes.Reach(sea.Start, field => sea[field] is { } water && !late.Contains(water.targetId));
    }
}
