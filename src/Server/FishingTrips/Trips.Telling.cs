using System.Globalization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Rules.Trips;
using Tarnhook.Server.Wire;

namespace Tarnhook.Server.FishingTrips;

// What clients hear of it.
public sealed partial class Trips
{
    /// <summary>So long ahead the next trip is announced.</summary>
    static readonly TimeSpan ahead = TimeSpan.FromDays(1);

    /// <summary>None before it is announced.</summary>
    Trip? Next =>
        Schedules
            .Select(each => World.Days.Next(each, World.Now))
            .Where(run => run.Start - World.Now < ahead)
            .Select(run => Prepare(new() { Run = run }))
            .FirstOrDefault();

    public override void Greet()
    {
        if (Now is { } trip)
            Player.Send(
                new FishingTripInfoNotification
                {
                    basicInfos = { Describe(trip) },
                    targetsInfos = { DescribeTasks(trip) },
                    rewardsInfos = { DescribeRewards(trip) },
                }
            );
        else if (Next is { } next)
            Player.Send(new FishingTripInfoNotification { basicInfos = { Describe(next) } });
    }

    /// <summary>Nothing of one that is long over: whoever still asks for it must not ask for ever.</summary>
    public FishingTripBasicInfo? Describe(string? id) =>
        new[] { Now, Next, Over }.FirstOrDefault(each => each != null && each.Run.Id == id) is { } trip
            ? Describe(trip)
            : null;

    FishingTripBasicInfo Describe(Trip trip)
    {
        var (x, y) = new TripMap(DesignOf(trip)).PositionOf(trip.Field);
        return new()
        {
            id = trip.Run.Id,
            status =
                trip.Run.End <= World.Now ? FishingTripBasicInfo.FishingTripStatus.FINISHED
                : trip.Run.Start > World.Now ? FishingTripBasicInfo.FishingTripStatus.APPROACHING
                : FishingTripBasicInfo.FishingTripStatus.ACTIVE,
            timeToStart = trip.Run.Start > World.Now ? Run.Seconds(trip.Run.Start - World.Now) : 0,
            timeToEnd = trip.Run.End > World.Now ? Run.Seconds(trip.Run.End - World.Now) : 0,
            currentScore = trip.Points,
            currentX = x,
            currentY = y,
            seen = trip.IsSeen,
            wasMainRewardClaimed = trip.HasPrize,
        };
    }

    FishingTripTargetsInfo DescribeTasks(Trip trip)
    {
        var told = new FishingTripTargetsInfo { id = trip.Run.Id };
        foreach (var task in TasksOf(DesignOf(trip)))
            if (trip.Tasks.GetValueOrDefault(task.id!) is { IsDone: true } done)
                told.completedTargets.Add(new() { targetId = task.id, seen = done.IsSeen });
            else if (IsBegun(trip, task))
                told.activeTargets.Add(
                    new()
                    {
                        targetId = task.id,
                        currentProgress = trip.Tasks.GetValueOrDefault(task.id!)?.Done ?? 0,
                        currentStreak = trip.Tasks.GetValueOrDefault(task.id!)?.Streak ?? 0,
                    }
                );
        told.timeLockedTargets.AddRange(Locks(trip));
        return told;
    }

    static FishingTripRewardsInfo DescribeRewards(Trip trip)
    {
        var told = new FishingTripRewardsInfo { id = trip.Run.Id };
        told.claimedRewardsIds.AddRange(trip.Taken);
        return told;
    }

    /// <summary>Tasks that open on a later day.</summary>
    public IEnumerable<FishingTripTimeLockedTargetInfo> Locks(string? id) => Locks(Asked(id));

    IEnumerable<FishingTripTimeLockedTargetInfo> Locks(Trip trip) =>
        from task in DesignOf(trip).targets
        let opens = OpensAt(trip, task)
        where opens > World.Now && !trip.Tasks.ContainsKey(task.id!)
        select new FishingTripTimeLockedTargetInfo { targetId = task.id, timeLeft = Run.Seconds(opens - World.Now) };

    /// <summary>What a trip is about: asked for once by each client, so nothing in it may change.</summary>
    public FishingTripDynamicModel? Design(string? id)
    {
        if (new[] { Now, Next }.FirstOrDefault(each => each != null && each.Run.Id == id) is not { } trip)
            return null;
        var design = DesignOf(trip);
        var (settings, pictures) = (design.mapSettings!, design.assetBundles!);
        var told = new FishingTripDynamicModel
        {
            id = id,
            titleId = design.titlePhrasel,
            descriptionId = design.descriptionPhrasel,
            priority = design.priority,
            maxPoints = new TripMap(design).PointsForPrize,
            mainReward = trip.Prize,
            mainCurrency = design.mainCurrencyId,
            // Only the very first one has to be explained.
            newInfoPopupId = Begun - (trip == Now ? 1 : 0) == 0 ? design.newInfoPopupId : null,
            icon = Tell(pictures.icon),
            thumbnail = Tell(pictures.thumbnail),
            background = Tell(pictures.background),
            playerIcon = Tell(pictures.player),
            sky = Tell(pictures.sky),
            mapSeed = settings.mapSeed,
            mapDecorationPercentage = settings.mapDecorationPercentage,
            mapDecoratedFieldsPercentage = settings.mapDecoratedFieldsPercentage,
            playerSpeedPerField = settings.playerSpeedPerField,
            minFieldsHeight = settings.minFieldsHeight,
            maxFieldsHeight = settings.maxFieldsHeight,
            startingX = settings.startingX,
            startingY = settings.startingY,
            tutorialX = settings.tutorialX,
            tutorialY = settings.tutorialY,
            mapSize = new()
            {
                rows = settings.mapSize!.rows,
                columns = settings.mapSize.columns,
                borderOffset = settings.mapSize.borderOffset,
            },
            ambient = settings.ambient is { } air
                ? new()
                {
                    clip = Tell(air.clip),
                    pitch = air.pitch,
                    volume = air.volume,
                }
                : null,
        };
        told.fields.AddRange(pictures.fields.Select(each => Tell(each)!));
        told.decorations.AddRange(pictures.decorations.Select(each => Tell(each)!));
        told.decoratedFields.AddRange(pictures.decoratedFields.Select(each => Tell(each)!));
        told.mapFields.AddRange(
            design.map.Select(field => new MapFieldDynamicModel
            {
                x = field.x,
                y = field.y,
                targetId = field.targetId,
                rewardId = field.rewardId,
                unlockId = field.activationPriceId,
                pointsPerCompletion = field.pointsPerCompletion,
            })
        );
        told.unlockPrices.AddRange(
            design.targetPrices.Select(price => new SinglePrice
            {
                id = price.id,
                price = price.price,
                resource = new() { id = price.resource },
            })
        );
        told.rewards.AddRange(
            design.rewards.Select(reward => new FishingTripRewardDynamicModel
            {
                id = reward.id,
                packId = reward.packId,
                icon = Tell(reward.icon),
            })
        );
        told.targets.AddRange(TasksOf(design).Select(Tell));
        return told;
    }

    /// <summary>As they are listed.</summary>
    static IEnumerable<FishingTripTargetProto> TasksOf(FishingTripProto trip) =>
        trip.targets.OrderBy(task => task.displayPriority);

    static FishingTripTargetDynamicModel Tell(FishingTripTargetProto task)
    {
        int amount = task.targetStreak is { streak: > 0 } row ? row.streak : task.limit;
        return new()
        {
            id = task.id,
            description = new()
            {
                isSet = true,
                translationId = task.description!,
                parameters =
                {
                    new() { key = "amount", value = amount.ToString(CultureInfo.InvariantCulture) },
                },
            },
            isMain = task.isMain,
            icon = Tell(task.icon),
            limit = task.limit,
            streak = task.targetStreak?.streak ?? 0,
            hideProgress = task.hideProgress,
            shortcut = task.shortcut?.Tell(),
        };
    }

    static AssetBundle? Tell(AssetBundleEntryProto? asset) =>
        asset == null ? null : new() { bundleName = asset.bundleName, assetName = asset.assetName };
}
