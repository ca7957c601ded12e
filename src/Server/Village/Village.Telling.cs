/*
 * Turns the village's stored state into the replies that its owner's client shows, and reckons the
 * power score of what is built and learned. Overview and the Describe that takes an id both lead
 * to the Describe for a HouseProto, which adds a farm, workshop or library part where the house
 * has one. Upgrade, SpeedUp and Research answer through the same methods, so they change the state
 * first and describe it afterwards. Remaining times and prices are reckoned at World.Now and hold
 * for that moment only.
 */
using Tarnhook.Protocol;
using Study = Tarnhook.Protocol.ResearchFieldProto.TypeProto;

namespace Tarnhook.Server.Village;

/// <summary>How the village looks to its owner.</summary>
public sealed partial class Village
{
    public VillageOverviewReply Overview()
    {
        var reply = new VillageOverviewReply();
        // Each house of the design is described, even one that is away. Only the ids below are
        // narrowed by IsHere, so a house can have details and yet be missing from availableHouses.
        reply.houses.AddRange(Design.houseTable.Select(Describe));
        reply.availableHouses.AddRange(Design.houseTable.Where(IsHere).Select(house => house.id!));
        return reply;
    }

    /// <summary>
    /// The speed is a factor, not a share: a bonus of 0.25 is told as 1.25, the same number by
    /// which Sooner divides, so 100 seconds become 80.
    /// </summary>
    public GetHouseBonusesReply Bonuses() =>
        new() { parallelUpgrades = Builders, upgradeSpeed = 1 + Learned(Study.HOUSE_UPGRADE_SPEED) };

    public HouseDetails Describe(string? id) => Describe(House(id));

    /// <summary>That a house of this level adds to the power score.</summary>
    double PowerFor(int level) =>
        PowerScore.Formula.Weight(
            PowerScore.Formula.SettingsOf(World.Content).villageSettings!.houseLevelWeights,
            level
        );

    /// <summary>That a field of the library adds to it at this level; nothing beyond its last one.</summary>
    double PowerOf(ResearchFieldProto field, int level) =>
        PowerScore.Formula.Weight(
            PowerScore.Formula.SettingsOf(World.Content).villageSettings!.researchFieldLevelWeights,
            Math.Min(level, field.levels.Count)
        );

    /// <summary>All that has been built and learned, as the power score counts it.</summary>
    public double Power =>
        Levels.Sum(house => PowerOf(Design.houseTable.Find(each => each.id == house.Key), house.Value))
        + Design.researchFieldTable.Sum(each => PowerOf(each, Fields.GetValueOrDefault(each.id!)));

    /// <summary>
    /// Power passes null for a stored level whose house the design does not have, and that counts
    /// 0. The level is cut at the last one designed, so at the top the power at level + 1 equals
    /// the power at level, and the difference told for an upgrade is 0. A house type without a
    /// weight of its own counts by the factor 1.
    /// </summary>
    double PowerOf(HouseProto? house, int level) =>
        house is null
            ? 0
            : PowerFor(Math.Min(level, house.levels.Count))
                * (
                    PowerScore
                        .Formula.SettingsOf(World.Content)
                        .villageSettings!.houseTypeWeights.Find(each => each.houseType == house.type)
                        ?.weight
                    ?? 1
                );

    HouseDetails Describe(HouseProto house)
    {
        int level = LevelOf(house.id);
        var details = new HouseDetails
        {
            id = house.id,
            level = (uint)level,
            powerScoreForUpgrade = Player.Strength.Gain(PowerOf(house, level + 1) - PowerOf(house, level)),
            timeToEnd = Stays(Leaves(house)) ?? -1,
            pendingUpgradeInSeconds = 0,
        };
        if (Building.GetValueOrDefault(house.id!) is { } job)
        {
            // The client asks half a second late; until then it is not told that nothing is left.
            details.pendingUpgradeInSeconds = (uint)Math.Max(1, job.Left(World.Now));
            // Levels count from 1 but the list from 0, so levels[level] is the step now being
            // built: at level 2 it is the third entry. A job at the last level would run past the
            // list; Upgrade starts none there, and Mend drops those that the design has overtaken.
            details.speedUpPrice = Describe(PriceOf(job, house.levels[level]));
        }
        if (Farm(house.id) is { } farm)
            details.farmDetails = Describe(farm, level);
        if (house.type == HouseTypeProto.WORKSHOP)
            details.workshopDetails = DescribeWorkshop();
        if (house.type == HouseTypeProto.LIBRARY)
            details.libraryDetails = DescribeLibrary();
        return details;
    }

    static SinglePrice Describe(SinglePriceModelProto price) =>
        new()
        {
            id = price.id,
            price = price.price,
            resource = new() { id = price.resource },
        };

    FarmDetails Describe(FarmProto farm, int level)
    {
        var stats = StatsOf(farm, level);
        var barn = Barns.GetValueOrDefault(farm.id!);
        // At the last level next stays where it is, so nextStats repeats currentStats instead of
        // asking for a level beyond the list.
        int step = StepOf(farm, level),
            cap = CapOf(farm, level),
            next = Math.Min(level + 1, farm.stats.Count);
        // What has sailed away shows nothing that could be fetched.
        bool works = level > 0 && IsHere(House(farm.id));
        return new()
        {
            producedResources = (uint)(works ? barn?.Holds(World.Now, stats, step, cap) ?? 0 : 0),
            nextResourcesInSeconds = works ? barn?.NextIn(World.Now, stats) ?? 0 : 0,
            currentStats = new() { storageCap = cap, resourcesIncrease = step },
            nextStats = new() { storageCap = CapOf(farm, next), resourcesIncrease = StepOf(farm, next) },
        };
    }

    public WorkshopDetails DescribeWorkshop()
    {
        int level = LevelOf(WorkshopId);
        // Left of a waiting order already holds the time of those before it, so the longest one is
        // the end of the whole queue, and a sum would count time twice. The empty queue is asked
        // about first because Max throws when there is nothing to compare.
        var details = new WorkshopDetails
        {
            craftingSpeed = 1 + Learned(Study.WORKSHOP_CRAFTING_SPEED),
            currentStats = Stats(level),
            nextStats = Stats(Math.Min(level + 1, House(WorkshopId).levels.Count)),
            completesInSeconds = Queue.Count == 0 ? 0 : Queue.Max(Left),
        };
        foreach (var order in Queue)
            details.queue.Add(
                new()
                {
                    itemId = order.Item,
                    itemSerial = order.Serial,
                    claimable = IsReady(order),
                    remainingSeconds = Left(order),
                    speedUpPrice = Describe(PriceOf(order)),
                }
            );
        foreach (var item in ItemsAt(level))
        {
            var told = new WorkshopItemAvailability { itemId = item.id };
            // Merely being there means that it ends.
            if (Stays(Leaves(item)) is { } seconds)
                told.endsInSeconds = seconds;
            details.availableItems.Add(told);
        }
        return details;
    }

    /// <summary>With the wait for those before it.</summary>
    int Left(Order order) => IsReady(order) ? 0 : (int)Math.Ceiling((order.Job.End - World.Now).TotalSeconds);

    WorkshopStats Stats(int level)
    {
        var stats = new WorkshopStats { queueMaxSize = Room(level) };
        stats.itemIds.AddRange(ItemsAt(level).Select(item => item.id!));
        return stats;
    }

    public LibraryDetails DescribeLibrary()
    {
        var details = new LibraryDetails
        {
            parallelUpgrades = Readers,
            upgradeSpeed = 1 + Learned(Study.FIELD_RESEARCH_SPEED),
        };
        foreach (var field in Design.researchFieldTable)
        {
            // A field that was never read has no entry and counts as level 0.
            int level = Fields.GetValueOrDefault(field.id!);
            var told = new ResearchField
            {
                id = field.id,
                level = (uint)level,
                powerScoreForUpgrade = Player.Strength.Gain(PowerOf(field, level + 1) - PowerOf(field, level)),
                pendingResearchInSeconds = 0,
            };
            if (Studies.GetValueOrDefault(field.id!) is { } job)
            {
                told.pendingResearchInSeconds = (uint)Math.Max(1, job.Left(World.Now));
                told.speedUpPrice = Describe(PriceOf(job, field.levels[level]));
            }
            details.fields.Add(told);
        }
        return details;
    }
}
