using System.Numerics;
using Tarnhook.Features.FishingTrips;
using Tarnhook.Protocol;
using Tarnhook.Tests.Fishing;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Toolkit;

namespace Tarnhook.Tests.FishingTrips;

/// <summary>What the game makes of a trip that the server describes: three rows of five, all water but one field.</summary>
public sealed class MapTests : IDisposable
{
    sealed class Boat : IBoat
    {
        public bool IsDuringMove { get; set; }
        public OrderedDelegate<int> PlayerStoppedAtField { get; } = new();
        public int[] Path { get; private set; } = [];
        public int Cancelled { get; private set; }
        public float Seconds { get; private set; }

        public void MovePlayer(int start, IReadOnlyList<int> path, float secondsPerField) =>
            (Path, Seconds, IsDuringMove) = ([.. path], secondsPerField, true);

        public void CancelPlayerMovementAnimation() => Cancelled++;

        public void StopAt(int field)
        {
            IsDuringMove = false;
            PlayerStoppedAtField.Invoke(field);
        }
    }

    readonly PlayedGame played = new();
    readonly List<string> told = [];

    public void Dispose() => played.Dispose();

    /// <param name="border">Of fields around the sea, which the server does not count.</param>
    static FishingTripDynamicModel Sea(int border = 3, string seed = "5")
    {
        var sea = new FishingTripDynamicModel
        {
            id = "sea",
            titleId = "trip.title",
            mapSeed = seed,
            mapSize = new()
            {
                rows = 3,
                columns = 5,
                borderOffset = border,
            },
            playerSpeedPerField = .5f,
            mapDecorationPercentage = 50,
            fields =
            {
                new() { assetName = "land" },
                new() { assetName = "sand" },
            },
            decorations =
            {
                new() { assetName = "palm" },
                new() { assetName = "wreck" },
            },
        };
        for (int row = 0; row < 3; row++)
        for (int column = 0; column < 5; column++)
            if ((row, column) != (1, 2))
                sea.mapFields.Add(new() { x = row, y = column });
        sea.mapFields.Find(field => (field.x, field.y) == (0, 4))!.targetId = "fish";
        sea.mapFields.Find(field => (field.x, field.y) == (2, 4))!.rewardId = "chest";
        sea.targets.Add(new() { id = "fish", limit = 4 });
        sea.rewards.Add(new() { id = "chest" });
        return sea;
    }

    static MapModel Map(FishingTripDynamicModel sea) =>
        new(
            new(
                new(new(sea)),
                new()
                {
                    id = sea.id,
                    status = FishingTripBasicInfo.FishingTripStatus.ACTIVE,
                    timeToEnd = 3600,
                    currentX = 1,
                }
            ),
            new(sea.targets, () => { }),
            new(sea.rewards)
        );

    (MapModel Map, PlayerMovementSystem Movement, Boat Boat, MapProtocol Protocol) Open()
    {
        var map = Map(Sea());
        var boat = new Boat();
        var protocol = new MapProtocol();
        protocol.PlayerMoved.Add((from, to) => told.Add($"{Name(from)} > {Name(to)}"));
        protocol.ActionFieldClicked.Add((field, isNear) => told.Add($"{(isNear ? "near" : "far")} {Name(field)}"));
        protocol.OtherFieldClicked.Add(() => told.Add("other"));
        return (map, new(map, new(map), protocol, boat), boat, protocol);
    }

    static string Name(FieldPosition field) => field.WithoutOffset() is var (x, y, _) ? $"{x}{y}" : "";

    string Told
    {
        get
        {
            var all = string.Join(", ", told);
            told.Clear();
            return all;
        }
    }

    static int At(MapModel map, int x, int y) => map.GetFieldIndex(map.Content.At(x, y));

    [Theory]
    [InlineData(0, 0)]
    [InlineData(3, 4)]
    [InlineData(4, 4)]
    public void A_border_never_makes_an_odd_row_an_even_one(int border, int expected)
    {
        var sea = new FishingTripMapContentModel(Sea(border));
        Assert.Equal(
            (expected, 3 + 2 * expected, 5 + 2 * expected),
            (sea.BorderOffset, sea.MapSizeRows, sea.MapSizeColumns)
        );
        Assert.Equal(new(1 + expected, 2 + expected, expected), sea.At(1, 2));
        Assert.Equal(new(1, 2, 0), sea.At(1, 2).WithoutOffset());
    }

    [Fact]
    public void The_scenery_follows_from_the_seed()
    {
        List<(int, int)> Look(string seed) =>
            [.. Map(Sea(seed: seed)).Fields.Select(field => (field.FieldAsset, field.Decoration))];
        Assert.Equal(Look("5"), Look("5"));
        Assert.NotEqual(Look("5"), Look("6"));
    }

    [Fact]
    public void Each_field_is_found_where_it_is_painted()
    {
        var map = Map(Sea());
        foreach (var field in map.Fields.Where(field => field.IsWalkableType))
        {
            var middle = map.PlaceOf(field.Id);
            foreach (var away in (Vector2[])[new(), new(60, 0), new(-60, 0), new(0, 40), new(0, -40)])
                Assert.Equal(field.Id, map.FieldAt(middle + away));
        }
    }

    [Fact]
    public void A_trip_that_cannot_be_read_keeps_no_other_one_away()
    {
        played.Game.FishingTripManager.Learn(
            new() { fishingTripModelsBytes = { new byte[] { 1, 2, 3 }, DynamicFisheryTests.Pack(Sea()) } }
        );
        var known = played.Game.FishingTripManager.GetFishingTripContent("sea");
        Assert.True(known.IsCompletedSuccessfully);
        Assert.Equal(14, known.Result!.MapContentModel.MapFields.Count);
    }

    [Fact]
    public void A_task_that_the_design_names_twice_leaves_the_trip_open()
    {
        var sea = Sea();
        sea.targets.Add(new() { id = "fish", limit = 9 });
        played.Game.FishingTripManager.Learn(new() { fishingTripModels = { sea } });
        Assert.True(played.Game.FishingTripTargetManager.GetFishingTripTargetsModel("sea", out var targets));
        Assert.Equal(4, Assert.Single(targets.TargetModels).MaxProgress);
    }

    /// <summary>Else it stands there closed, with no time left.</summary>
    [Fact]
    public void A_task_whose_time_has_come_is_asked_for_until_the_server_answers()
    {
        var asked = played.Refuse<FishingTripTimeLockedTargetsRequest>();
        played.Game.FishingTripManager.Learn(new() { fishingTripModels = { Sea() } });
        played.Hear(
            new FishingTripInfoNotification
            {
                basicInfos =
                {
                    new()
                    {
                        id = "sea",
                        status = FishingTripBasicInfo.FishingTripStatus.ACTIVE,
                        timeToEnd = 1000,
                    },
                },
                targetsInfos =
                {
                    new()
                    {
                        id = "sea",
                        timeLockedTargets =
                        {
                            new() { targetId = "fish", timeLeft = 1 },
                        },
                    },
                },
            }
        );
        played.Until(() => asked() > 1, seconds: 10);
    }

    [Fact]
    public void A_tap_sends_the_boat_and_the_next_one_stops_it()
    {
        var (map, movement, boat, _) = Open();
        movement.OnFieldClicked(At(map, 1, 3));
        Assert.Equal("other, 10 > 13", Told);
        Assert.Equal(At(map, 1, 3), map.CurrentFieldIndex);
        Assert.Equal(.5f, boat.Seconds);

        movement.OnFieldClicked(At(map, 0, 0));
        Assert.Equal(("", 1), (Told, boat.Cancelled));
        var stop = boat.Path[0];
        boat.StopAt(stop);
        Assert.Equal($"13 > {Name(map.Fields[stop].Position)}, other", Told);
        Assert.Equal(stop, map.CurrentFieldIndex);
    }

    [Fact]
    public void Before_what_stands_in_the_way_the_boat_stops_beside_it()
    {
        var (map, movement, boat, _) = Open();
        movement.OnFieldClicked(At(map, 0, 4));
        Assert.Equal("10 > 03, near 04", Told);
        boat.StopAt(map.CurrentFieldIndex);

        // It is there already.
        movement.OnFieldClicked(At(map, 0, 4));
        Assert.Equal("near 04", Told);
    }

    [Fact]
    public void On_land_nothing_happens()
    {
        var (map, movement, boat, _) = Open();
        movement.OnFieldClicked(At(map, 1, 2));
        movement.OnFieldClicked(-1);
        Assert.Equal(("other", 0), (Told, boat.Path.Length));
    }

    [Fact]
    public void To_a_task_the_boat_hurries_and_says_when_it_has_come()
    {
        var (map, movement, boat, protocol) = Open();
        movement.ArrivedAtTarget.Add(task => told.Add("at " + task));
        protocol.GoToTarget.Invoke("fish");
        Assert.Equal(("other, 10 > 03", .25f), (Told, boat.Seconds));
        boat.StopAt(map.CurrentFieldIndex);
        Assert.Equal("at fish", Told);

        // Whoever stops it on its way does not want to be there.
        movement.OnFieldClicked(At(map, 1, 0));
        boat.StopAt(map.CurrentFieldIndex);
        protocol.GoToTarget.Invoke("fish");
        told.Clear();
        boat.StopAt(boat.Path[0]);
        Assert.DoesNotContain("at fish", Told);

        // Who sails there anyway need not wait to say so.
        movement.OnFieldClicked(At(map, 0, 4));
        protocol.GoToTarget.Invoke("fish");
        told.Clear();
        boat.StopAt(map.CurrentFieldIndex);
        Assert.Equal("at fish", Told);

        // Who sails elsewhere turns there, unless he stops the boat himself.
        foreach (bool stops in (bool[])[false, true])
        {
            movement.OnFieldClicked(At(map, 1, 0));
            protocol.GoToTarget.Invoke("fish");
            if (stops)
                movement.OnFieldClicked(At(map, 1, 0));
            boat.StopAt(boat.Path[0]);
            Assert.Equal(!stops, boat.IsDuringMove);
            told.Clear();
            if (!stops)
                boat.StopAt(map.CurrentFieldIndex);
            Assert.Equal(stops ? "" : "at fish", Told);
        }
    }

    /// <summary>Else its button would begin from afar what the server begins only beside it.</summary>
    [Fact]
    public void Who_opens_the_map_beside_the_main_task_hears_when_he_leaves_it()
    {
        var sea = Sea();
        sea.mapFields.Find(field => (field.x, field.y) == (0, 0))!.targetId = "bay";
        sea.targets.Add(new() { id = "bay", isMain = true });
        var map = Map(sea);
        var protocol = new MapProtocol();
        protocol.PlayerInRangeOfMainTarget.Add(isNear => told.Add(isNear ? "near" : "far"));
        var range = new MapMainTargetNeighbourSystem(map, new(map), protocol);
        Assert.True(range.IsInRange);
        foreach (var (x, y) in ((int, int)[])[(1, 1), (1, 3), (0, 3), (0, 1)])
            protocol.PlayerMoved.Invoke(default, map.Content.At(x, y));
        Assert.Equal("far, near", Told);
    }

    [Fact]
    public void What_is_done_stands_first_in_the_list()
    {
        FishingTripTargetModel Task(string id, bool isDone, bool isSeen = false, bool isMain = false)
        {
            var task = new FishingTripTargetModel(
                new()
                {
                    id = id,
                    limit = 2,
                    isMain = isMain,
                }
            );
            if (isDone)
                task.SetCompleted(isSeen);
            return task;
        }
        Assert.Equal(
            ["done", "a", "b"],
            FishingTripTargetsListController
                .Choose([
                    Task("a", false),
                    Task("main", true, isMain: true),
                    Task("b", false),
                    Task("done", true),
                    Task("seen", true, isSeen: true),
                ])
                .Select(task => task.Id)
        );
    }
}
