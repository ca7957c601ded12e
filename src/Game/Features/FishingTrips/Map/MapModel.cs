using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Tarnhook.Rules;
using Tarnhook.Rules.Trips;

namespace Tarnhook.Features.FishingTrips;

/// <summary>What stands in the way on a field.</summary>
public enum DynamicFieldType
{
    NONE = 0,
    REWARD = 1,
    TARGET = 2,
}

/// <summary>A field of the open map.</summary>
public sealed class FieldData(int id, FieldPosition position)
{
    public int Id => id;
    public FieldPosition Position => position;

    /// <summary>It is water, even if something stands in the way.</summary>
    public bool IsWalkableType { get; internal set; }

    /// <summary>The look of land: those of the design, then the decorated ones; -1 on water.</summary>
    public int FieldAsset { get; internal set; } = -1;

    /// <summary>What lies on it; -1 for nothing.</summary>
    public int Decoration { get; internal set; } = -1;
    public FishingTripTargetModel? Target { get; internal set; }
    public FishingTripRewardModel? Reward { get; internal set; }

    public DynamicFieldType ElementType =>
        Target is { IsCompletedAndSeen: false } ? DynamicFieldType.TARGET
        : Reward is { IsClaimed: false } ? DynamicFieldType.REWARD
        : DynamicFieldType.NONE;

    /// <summary>The boat may sail here.</summary>
    public bool IsWalkable => IsWalkableType && ElementType == DynamicFieldType.NONE;
}

/// <summary>The map that is open: its fields, and where the boat is.</summary>
public sealed class MapModel : IDisposable
{
    /// <summary>A field as it is painted: seen from above and a little from the side.</summary>
    public const float FieldWidth = 146,
        RowHeight = 78;

    /// <summary>So far from the water one still sees, and so far the painted map goes on above and below.</summary>
    const int Sight = 2,
        Margin = 5;

    readonly int firstRow;
    readonly int firstColumn;
    readonly FishingTripTargetsModel targets;
    readonly FishingTripRewardsModel rewards;

    public MapModel(FishingTripEventModel trip, FishingTripTargetsModel targets, FishingTripRewardsModel rewards)
    {
        (this.targets, this.rewards) = (targets, rewards);
        Content = trip.FishingTripModel.Content.MapContentModel;
        HasTutorialBeenSeen = trip.HasBeenSeen;
        Fields =
        [
            .. Enumerable
                .Range(0, MapSizeRows * MapSizeColumns)
                .Select(id => new FieldData(id, new(id / MapSizeColumns, id % MapSizeColumns, Content.BorderOffset))),
        ];
        InitWalkableFields();
        GenerateAndInitOtherFields();
        var water = Fields.Where(field => field.IsWalkableType).Select(field => field.Position).ToList();
        firstRow = Math.Max(0, water.Min(place => place.X) - Margin);
        firstColumn = Math.Max(0, water.Min(place => place.Y) - Sight);
        int rows = Math.Min(MapSizeRows - 1, water.Max(place => place.X) + Margin) - firstRow + 1,
            columns = Math.Min(MapSizeColumns - 1, water.Max(place => place.Y) + Sight) - firstColumn + 1;
        Size = new(columns * FieldWidth, rows * RowHeight);
        CurrentFieldIndex = GetFieldIndex(trip.FishingTripModel.CurrentField);
        CurrentZoomLevel = trip.FishingTripModel.CurrentZoomLevel;
        PlayerSpeed = Content.PlayerSpeedPerField;
        targets.Register(FieldsUpdated.Invoke);
        rewards.Register(FieldsUpdated.Invoke);
    }

    public FishingTripMapContentModel Content { get; }
    public int MapSizeRows => Content.MapSizeRows;
    public int MapSizeColumns => Content.MapSizeColumns;
    public IReadOnlyList<FieldData> Fields { get; }

    /// <summary>Tasks or rewards have changed, and perhaps where the boat can sail.</summary>
    public OrderedDelegate FieldsUpdated { get; } = new();

    /// <summary>Seconds for a field.</summary>
    public float PlayerSpeed { get; set; }

    /// <summary>Where the boat lies, or where it is going.</summary>
    public int CurrentFieldIndex { get; set; }
    public FieldData CurrentField => Fields[CurrentFieldIndex];

    /// <summary>From 0 for near.</summary>
    public int CurrentZoomLevel { get; private set; }

    /// <summary>He knows how to sail.</summary>
    public bool HasTutorialBeenSeen { get; set; }

    /// <summary>The task that opens the next bay; none when all are done.</summary>
    public FishingTripTargetModel? CurrentMainTarget => targets.TryGetMainTargetModel(out var main) ? main : null;

    public int GetFieldIndex(FieldPosition position) => position.X * MapSizeColumns + position.Y;

    public bool IsValidPosition(FieldPosition position) =>
        position.X >= 0 && position.X < MapSizeRows && position.Y >= 0 && position.Y < MapSizeColumns;

    public bool TryGetField(FieldPosition position, [NotNullWhen(true)] out FieldData? field) =>
        (field = IsValidPosition(position) ? Fields[GetFieldIndex(position)] : null) is not null;

    public bool TryGetField(int index, [NotNullWhen(true)] out FieldData? field) =>
        (field = index >= 0 && index < Fields.Count ? Fields[index] : null) is not null;

    /// <summary>Where the hand of the first visit points.</summary>
    public FieldData? TutorialField => TryGetField(Content.TutorialField, out var first) ? first : null;

    public FieldData? FieldOf(string targetId) => Fields.FirstOrDefault(field => field.Target?.Id == targetId);

    public void UpdateCurrentZoomLevel(int delta, int maxLevel) =>
        CurrentZoomLevel = Math.Clamp(CurrentZoomLevel + delta, 0, maxLevel);

    /// <summary>Of the painted map: the water, and as much around it as panels may cover.</summary>
    public Vector2 Size { get; }

    /// <summary>The middle of a field on the painted map, from its lower left corner.</summary>
    public Vector2 PlaceOf(int field) => PlaceOf(field / MapSizeColumns, field % MapSizeColumns);

    Vector2 PlaceOf(int row, int column) =>
        new((column - firstColumn + .5f + (row & 1) * .5f) * FieldWidth, Size.Y - (row - firstRow + .75f) * RowHeight);

    /// <summary>The field at a point of the painted map; -1 beyond its edge.</summary>
    public int FieldAt(Vector2 place)
    {
        // As if it were seen from straight above.
        const float Press = RowHeight / FieldWidth / .8660254f;
        int row = (int)MathF.Floor((Size.Y - place.Y) / RowHeight - .25f) + firstRow,
            column = (int)MathF.Floor(place.X / FieldWidth) + firstColumn;
        return (
                from x in Enumerable.Range(row - 1, 3)
                from y in Enumerable.Range(column - 1, 3)
                where IsValidPosition(new(x, y, 0))
                let away = Vector2.Abs(PlaceOf(x, y) - place)
                where away is { X: <= FieldWidth / 2, Y: <= RowHeight }
                orderby (away * new Vector2(1, 1 / Press)).LengthSquared()
                select (int?)(x * MapSizeColumns + y)
            ).FirstOrDefault() ?? -1;
    }

    /// <summary>So far from all water that mist hides it.</summary>
    public bool IsInMist(FieldData field) =>
        field.Position is var (x, y, _)
        && (
            x == 0
            || y == 0
            || x == MapSizeRows - 1
            || y == MapSizeColumns - 1
            || !Content.MapFields.Any(water => Hexes.Distance((x, y), (water.Position.X, water.Position.Y)) <= Sight)
        );

    void InitWalkableFields()
    {
        foreach (var water in Content.MapFields)
            // What lies outside of the map does not keep the rest from the player.
            if (TryGetField(water.Position, out var field))
            {
                field.IsWalkableType = true;
                field.Reward = rewards.TryGetModel(water.RewardId, out var reward) ? reward : null;
                field.Target = targets.TryGetModel(water.TargetId, out var target) ? target : null;
            }
    }

    /// <summary>The same seed gives the same scenery, however much water lies in it.</summary>
    void GenerateAndInitOtherFields()
    {
        var dice = new SeededDice((uint)Content.MapSeed);
        foreach (var field in Fields.Where(field => !field.IsWalkableType))
        {
            field.FieldAsset =
                Content.HasDecoratedFields && Content.MapDecoratedFieldsPercentage >= dice.Below(101)
                    ? Content.Fields.Count + dice.Below(Content.DecoratedFields.Count)
                    : dice.Below(Content.Fields.Count);
            if (
                field.FieldAsset < Content.Fields.Count
                && Content.HasDecorations
                && Content.MapDecorationPercentage >= dice.Below(101)
            )
                field.Decoration = dice.Below(Content.Decorations.Count);
        }
    }

    public void Dispose()
    {
        targets.Unregister(FieldsUpdated.Invoke);
        rewards.Unregister(FieldsUpdated.Invoke);
        FieldsUpdated.Destroy();
    }
}
