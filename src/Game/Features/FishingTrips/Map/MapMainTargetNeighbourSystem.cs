namespace Tarnhook.Features.FishingTrips;

/// <summary>Tells whether the boat lies beside the task that opens the next bay, or will when it has arrived.</summary>
public sealed class MapMainTargetNeighbourSystem
{
    readonly MapModel map;
    readonly PathFindingHelper paths;
    readonly MapProtocol protocol;
    FishingTripTargetModel? mainTarget;
    bool wasPlayerInRangeOfMainTarget;

    public MapMainTargetNeighbourSystem(MapModel map, PathFindingHelper paths, MapProtocol protocol)
    {
        (this.map, this.paths, this.protocol) = (map, paths, protocol);
        mainTarget = map.CurrentMainTarget;
        // Who opens the map sees it so, and hears only of changes.
        wasPlayerInRangeOfMainTarget = IsInRange;
        protocol.PlayerMoved.Add((_, to) => Notify(IsBeside(to)));
        protocol.DebugPlayerMoved.Add(to => Notify(IsBeside(to)));
        map.FieldsUpdated.Add(OnFieldsUpdated);
    }

    public bool IsInRange => IsBeside(map.CurrentField.Position);

    bool IsBeside(FieldPosition place) =>
        mainTarget is not null
        && map.FieldOf(mainTarget.Id) is { } field
        && paths.AreNeighbours(map.GetFieldIndex(place), field.Id);

    void Notify(bool isInRange, bool force = false)
    {
        if (isInRange == wasPlayerInRangeOfMainTarget && !force)
            return;
        wasPlayerInRangeOfMainTarget = isInRange;
        protocol.PlayerInRangeOfMainTarget.Invoke(isInRange);
    }

    /// <summary>Of another one it is told in any case.</summary>
    void OnFieldsUpdated()
    {
        if (map.CurrentMainTarget == mainTarget)
            return;
        mainTarget = map.CurrentMainTarget;
        Notify(IsInRange, force: true);
    }
}
