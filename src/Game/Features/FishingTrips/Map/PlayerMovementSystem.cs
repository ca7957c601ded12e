namespace Tarnhook.Features.FishingTrips;

/// <summary>The boat that is seen.</summary>
public interface IBoat
{
    bool IsDuringMove { get; }

    /// <summary>The field where it has come to rest.</summary>
    OrderedDelegate<int> PlayerStoppedAtField { get; }

    /// <param name="secondsPerField">0 to be there at once.</param>
    void MovePlayer(int start, IReadOnlyList<int> path, float secondsPerField);

    /// <summary>At the next field.</summary>
    void CancelPlayerMovementAnimation();
}

/// <summary>
/// Makes moves of taps. The model has the boat where it is going from the moment it sets off, and the server hears of it
/// then; whoever stops the boat on its way corrects both.
/// </summary>
public sealed class PlayerMovementSystem
{
    /// <summary>Where a button sends it, it sails twice as fast.</summary>
    const float Hurry = .5f;

    readonly MapModel map;
    readonly PathFindingHelper paths;
    readonly MapProtocol protocol;
    readonly IBoat boat;

    /// <summary>The task to which it was sent; empty for none.</summary>
    string goToTarget = "";

    /// <summary>The task to which it is sent while it sails: it turns there from where it stops. Empty for none.</summary>
    string nextTarget = "";

    public PlayerMovementSystem(MapModel map, PathFindingHelper paths, MapProtocol protocol, IBoat boat)
    {
        (this.map, this.paths, this.protocol, this.boat) = (map, paths, protocol, boat);
        protocol.GoToTarget.Add(OnGoToTarget);
        boat.PlayerStoppedAtField.Add(OnPlayerStoppedAtField);
    }

    /// <summary>A field was tapped.</summary>
    public OrderedDelegate<int> ActionFieldSelected { get; } = new();

    /// <summary>The boat goes to this water, or cannot.</summary>
    public OrderedDelegate<int, bool> WalkableFieldSelected { get; } = new();

    /// <summary>It has come to the task to which it was sent.</summary>
    public OrderedDelegate<string> ArrivedAtTarget { get; } = new();

    /// <summary>For developers: it is there at once, whatever stands in the way.</summary>
    public bool InstantTravel { get; set; }

    /// <summary>While the boat sails, any tap only stops it.</summary>
    public void OnFieldClicked(int index)
    {
        if (boat.IsDuringMove)
        {
            nextTarget = "";
            boat.CancelPlayerMovementAnimation();
            return;
        }
        if (!map.TryGetField(index, out var field))
            return;
        ActionFieldSelected.Invoke(index);
        if (!TryMoveToField(field) && !TryMoveToNearestField(field))
            protocol.OtherFieldClicked.Invoke();
    }

    bool TryMoveToField(FieldData field)
    {
        if (!field.IsWalkable)
            return false;
        protocol.OtherFieldClicked.Invoke();
        if (paths.CalculatePath(map.CurrentField, field) is { Count: > 0 } path)
        {
            MoveToField(path, map.PlayerSpeed);
            return true;
        }
        if (field.Id != map.CurrentFieldIndex)
            WalkableFieldSelected.Invoke(field.Id, false);
        return false;
    }

    /// <summary>Beside what stands in the way.</summary>
    bool TryMoveToNearestField(FieldData field)
    {
        if (field.ElementType == DynamicFieldType.NONE)
            return false;
        if (paths.CalculatePath(map.CurrentField, field) is { Count: > 0 } path)
            MoveToField(path, map.PlayerSpeed);
        protocol.ActionFieldClicked.Invoke(field.Position, paths.IsNeighbourToPlayer(field.Id));
        return true;
    }

    void MoveToField(IReadOnlyList<int> path, float speed)
    {
        int origin = map.CurrentFieldIndex,
            destination = path[^1];
        // Whoever hears of it may ask for another way.
        int[] route = [.. path];
        if (InstantTravel)
            protocol.DebugPlayerMoved.Invoke(map.Fields[destination].Position);
        else
            protocol.PlayerMoved.Invoke(map.CurrentField.Position, map.Fields[destination].Position);
        WalkableFieldSelected.Invoke(destination, true);
        map.CurrentFieldIndex = destination;
        boat.MovePlayer(origin, route, InstantTravel ? 0 : speed);
    }

    void OnGoToTarget(string targetId)
    {
        if (map.FieldOf(targetId) is not { } field)
            return;
        if (boat.IsDuringMove)
        {
            (goToTarget, nextTarget) = ("", targetId);
            // Whoever has tapped the task itself is on his way there already.
            if (!paths.IsNeighbourToPlayer(field.Id))
                boat.CancelPlayerMovementAnimation();
            return;
        }
        if (paths.CalculatePath(map.CurrentField, field) is { Count: > 0 } path)
        {
            // What lay beside the boat does so no longer.
            protocol.OtherFieldClicked.Invoke();
            goToTarget = targetId;
            MoveToField(path, map.PlayerSpeed * Hurry);
        }
        else if (paths.IsNeighbourToPlayer(field.Id))
            ArrivedAtTarget.Invoke(targetId);
    }

    void OnPlayerStoppedAtField(int index)
    {
        var (sentTo, next) = (goToTarget, nextTarget);
        (goToTarget, nextTarget) = ("", "");
        if (index != map.CurrentFieldIndex)
        {
            protocol.PlayerMoved.Invoke(map.CurrentField.Position, map.Fields[index].Position);
            WalkableFieldSelected.Invoke(index, true);
            map.CurrentFieldIndex = index;
            protocol.OtherFieldClicked.Invoke();
        }
        else if (sentTo.Length > 0)
            ArrivedAtTarget.Invoke(sentTo);
        if (next.Length > 0)
            OnGoToTarget(next);
    }
}
