using Tarnhook.Protocol;
using Tarnhook.Rules.Time;

namespace Tarnhook.Rules.Trips;

/// <summary>The sea of a trip as the design has it, for whoever judges what a boat can do there.</summary>
public sealed class TripMap
{
    readonly Dictionary<int, FishingTripMapFieldProto> fields = [];
    readonly int columns;

    public TripMap(FishingTripProto trip)
    {
        var settings = trip.mapSettings!;
        columns = settings.mapSize!.columns;
        Routes = new(settings.mapSize.rows, columns);
        Start = IndexOf(settings.startingX, settings.startingY);
        foreach (var field in trip.map)
            fields[IndexOf(field.x, field.y)] = field;
        // Two of the tasks that cost something can be left out.
        PointsForPrize = trip.map.Sum(field => field.pointsPerCompletion) * 4 / 5;
    }

    public SeaRoutes Routes { get; }

    /// <summary>Where the boat lies at first.</summary>
    public int Start { get; }

    /// <summary>So many win the main reward. Nobody gets more.</summary>
    public int PointsForPrize { get; }

    public IEnumerable<KeyValuePair<int, FishingTripMapFieldProto>> Fields => fields;

    public int IndexOf(int x, int y) => x >= 0 && y >= 0 && y < columns ? x * columns + y : -1;

    public (int X, int Y) PositionOf(int field) => (field / columns, field % columns);

    /// <summary>None on land.</summary>
    public FishingTripMapFieldProto? this[int field] => fields.GetValueOrDefault(field);

    /// <summary>
    /// The day of a trip on which a task can be begun, from 0 on: "1d" is a day after its beginning. A task that has a date
    /// in its place says nothing of it.
    /// </summary>
    public static int DayOf(FishingTripTargetProto task) =>
        new TimestampProto { timestamp = task.unlockDate?.date }
            .Duration
            .Days;
}
