using Tarnhook.Rules.Trips;

namespace Tarnhook.Features.FishingTrips;

/// <summary>The ways of the boat over the open map, by the rules that the server has, too.</summary>
public sealed class PathFindingHelper
{
    readonly SeaRoutes routes;
    readonly MapModel map;
    Func<int, bool> canPass;

    public PathFindingHelper(MapModel map)
    {
        this.map = map;
        routes = new(map.MapSizeRows, map.MapSizeColumns);
        canPass = IsWalkable;
    }

    bool IsWalkable(int field) => map.Fields[field].IsWalkable;

    /// <summary>
    /// The fields to sail through, without the first one. To something that stands in the way it ends beside that. It is
    /// overwritten by the next one.
    /// </summary>
    public IReadOnlyList<int> CalculatePath(FieldData from, FieldData to) =>
        routes.Find(from.Id, to.Id, canPass, IsWalkable);

    public bool IsNeighbourToPlayer(int field) => AreNeighbours(map.CurrentFieldIndex, field);

    public bool AreNeighbours(int field, int other) => routes.AreNeighbours(field, other);

    public bool IsBeside(int field, HashSet<int> others) => routes.Around(field).Any(others.Contains);

    /// <summary>All water that the boat can get to now.</summary>
    public HashSet<int> Reach => routes.Reach(map.CurrentFieldIndex, IsWalkable);

    /// <summary>For developers: nothing stands in the way.</summary>
    public void DebugSetInstantTravel(bool active) =>
        canPass = active ? field => map.Fields[field].IsWalkableType : IsWalkable;
}
