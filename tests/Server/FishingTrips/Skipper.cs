/*
 * Plays a fishing trip from the client's side: it reads the state from the newest trip
 * notification, asks for the design once per trip, and acts through requests. Sail tries the map's
 * fields again and again; for each, TryToUse has GoBeside bring the boat next to it and then
 * fetches the reward or does the task. Which fields can be crossed follows from IsFree, so each
 * finished field may open the way to others. Move, Begin, Fetch and FetchPrize are also there for
 * tests that want to see a single request refused. At least one trip notification must have been
 * heard before any of this is used.
 */
using Tarnhook.Protocol;
using Tarnhook.Rules.Trips;

namespace Tarnhook.Server.Tests.FishingTrips;

/// <summary>Sails a trip with nothing but what a client hears of it.</summary>
sealed class Skipper(BareClient client)
{
    /// <summary>
    /// Kept until the trip's id changes, so that one Skipper can go on from one week's trip to the
    /// next.
    /// </summary>
    FishingTripDynamicModel? known;
    /// <summary>
    /// Tasks that were locked when Sail last began. A lock that ends later is noticed only by the
    /// next Sail.
    /// </summary>
    List<string> locked = [];

    /// <summary>
    /// The last one heard holds the current state. Last throws when there is none, so whoever
    /// clears Heard must leave these notifications in it.
    /// </summary>
    FishingTripInfoNotification News => client.Heard.OfType<FishingTripInfoNotification>().Last();
    public FishingTripBasicInfo Trip => News.basicInfos.Single();
    public FishingTripTargetsInfo Tasks => News.targetsInfos.Single();
    public List<string> Taken => News.rewardsInfos.Single().claimedRewardsIds;
    public List<ClaimableReward> Rewards { get; } = [];

    public FishingTripDynamicModel Design
    {
        get
        {
            if (known?.id != Trip.id)
                known = client
                    .Ask<FishingTripDynamicModelReply>(
                        new FishingTripDynamicModelRequest { fishingTripIds = { Trip.id! } }
                    )
                    .fishingTripModels.Single();
            return known!;
        }
    }

    /// <summary>
    /// Numbers the fields row by row, with x as the row and y as the column: on a map of 5 columns
    /// (2, 3) is 2 * 5 + 3 = 13. SeaRoutes is given the same rows and columns, so both must count
    /// alike.
    /// </summary>
    int Index(int x, int y) => x * Design.mapSize!.columns + y;

    /// <summary>
    /// Null where the design has no field, which IsFree takes as impassable.
    /// </summary>
    MapFieldDynamicModel? At(int field) => Design.mapFields.Find(each => Index(each.x, each.y) == field);

    /// <summary>
    /// An empty field is free at once. One with a task needs it completed and seen, and one with a
    /// reward needs that reward taken.
    /// </summary>
    bool IsFree(int field) =>
        At(field) is { } sea
        && (
            sea.targetId is not { Length: > 0 } task
            || Tasks.completedTargets.Exists(each => each.targetId == task && each.seen)
        )
        && (sea.rewardId is not { Length: > 0 } reward || Taken.Contains(reward));

    /// <summary>Does and fetches what it can get to until there is nothing left.</summary>
    public void Sail()
    {
        locked = client
            .Ask<FishingTripTimeLockedTargetsReply>(new FishingTripTimeLockedTargetsRequest { fishingTripId = Trip.id })
            .timeLockedTargets.ConvertAll(each => each.targetId!);
        // Exists stops at the first field that could be used, and the search then starts again
        // from the first field, as one skipped before may now be within reach. A whole pass
        // without success ends it.
        while (Design.mapFields.Exists(TryToUse)) { }
    }

    bool TryToUse(MapFieldDynamicModel field)
    {
        bool isReward = field.rewardId is { Length: > 0 };
        // GoBeside comes last because it moves the boat, which must not happen for a field that is
        // finished or locked. A field with neither task nor reward is free and has left by the
        // first check, so targetId is set wherever it is read below.
        if (
            IsFree(Index(field.x, field.y))
            || !isReward && locked.Contains(field.targetId!)
            || !GoBeside(field.x, field.y)
        )
            return false;
        if (isReward)
        {
            Rewards.Add(Fetch(field.x, field.y)!);
            return true;
        }
        // It may cost more than he has.
        if (!Tasks.activeTargets.Exists(each => each.targetId == field.targetId) && !Begin(field.x, field.y))
            return false;
        // Completes the task by a debug request instead of by fishing. The report that it was seen
        // must follow, or IsFree would keep the field shut and Sail would try it for ever.
        client.Send(new DebugFishingTripCompleteTargetRequest { fishingTripId = Trip.id, targetId = field.targetId });
        client.Ask<FishingTripSeenCompletedTargetsReply>(
            new FishingTripSeenCompletedTargetsRequest { fishingTripId = Trip.id, targets = { field.targetId! } }
        );
        return true;
    }

    bool GoBeside(int x, int y)
    {
        var (here, there) = (Index(Trip.currentX, Trip.currentY), Index(x, y));
        var routes = new SeaRoutes(Design.mapSize!.rows, Design.mapSize.columns);
        if (routes.AreNeighbours(here, there))
            return true;
        // The pattern fails for no route as well as for an empty one. Otherwise the last field of
        // the route is where the boat has to stop.
        if (routes.Find(here, there, IsFree) is not [.., var last])
            return false;
        Assert.True(Move(At(last)!.x, At(last)!.y));
        return true;
    }

    /// <summary>
    /// Gives back whether the server allowed the move. A test may name another start than the
    /// boat's known place, to see what the server makes of it.
    /// </summary>
    public bool Move(int x, int y, (int X, int Y)? from = null)
    {
        var (startX, startY) = from ?? (Trip.currentX, Trip.currentY);
        bool isPossible = client
            .Ask<FishingTripChangePositionReply>(
                new FishingTripChangePositionRequest
                {
                    fishingTripId = Trip.id,
                    startX = startX,
                    startY = startY,
                    endX = x,
                    endY = y,
                }
            )
            .isPossible;
        // The place is asked for separately and written into the last notification, from which
        // Trip reads it. So a refused move that shifted the boat all the same would show.
        var told = client
            .Ask<FishingTripRefreshReply>(new FishingTripRefreshRequest { fishingTripId = Trip.id })
            .basicInfo!;
        (Trip.currentX, Trip.currentY) = (told.currentX, told.currentY);
        return isPossible;
    }

    public bool Begin(int x, int y) =>
        client
            .Ask<FishingTripActivateTargetReply>(
                new FishingTripActivateTargetRequest
                {
                    fishingTripId = Trip.id,
                    x = x,
                    y = y,
                }
            )
            .activated;

    public ClaimableReward? Fetch(int x, int y) =>
        client
            .Ask<FishingTripClaimRewardReply>(
                new FishingTripClaimRewardRequest
                {
                    fishingTripId = Trip.id,
                    x = x,
                    y = y,
                }
            )
            .reward;

    public ClaimableReward? FetchPrize() =>
        client
            .Ask<FishingTripClaimMainRewardReply>(new FishingTripClaimMainRewardRequest { fishingTripId = Trip.id })
            .reward;

    /// <summary>
    /// Tasks and rewards are looked up together, so "1" finds a task's field and "d" a reward's.
    /// The first match on the map counts, and an unknown id throws.
    /// </summary>
    public (int X, int Y) PlaceOf(string thing) =>
        Design.mapFields.Find(each => each.targetId == thing || each.rewardId == thing) is { } field
            ? (field.x, field.y)
            : throw new ArgumentException(thing);
}
