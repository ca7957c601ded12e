/*
 * Runs the farms of a village: how much they make and hold, the harvest, and the sale of hours of
 * work. StepOf and CapOf reckon with the level and with what is learned at the moment of the call,
 * so Settle must run before either changes. Harvest settles each barn and empties it into a
 * reward. Buy makes its reward directly and leaves the barn and its cap alone.
 */
using Tarnhook.Protocol;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;
using Study = Tarnhook.Protocol.ResearchFieldProto.TypeProto;

namespace Tarnhook.Server.Village;

/// <summary>Farms fill while their owner is away.</summary>
public sealed partial class Village
{
    const int MostHours = 24;

    FarmProto? Farm(string? id) => Design.farmTable.Find(farm => farm.id == id);

    /// <summary>
    /// Levels count from 1 and the list from 0, so level 1 reads entry 0. A level beyond the list
    /// takes the last entry; an empty list throws.
    /// </summary>
    static FarmLevelStatsProto StatsOf(FarmProto farm, int level) =>
        farm.stats[Math.Clamp(level - 1, 0, farm.stats.Count - 1)];

    // Whole goods: the client adds the same number at each step.
    int StepOf(FarmProto farm, int level) =>
        level == 0
            ? 0
            : (int)(
                StatsOf(farm, level).producedResources * (1 + Learned(Study.RESOURCE_PRODUCTION_SPEED, farm.resourceId))
            );

    /// <summary>
    /// Fractions are cut off: a cap of 50 with 0.25 learned gives 62.
    /// </summary>
    int CapOf(FarmProto farm, int level) =>
        level == 0
            ? 0
            : (int)(StatsOf(farm, level).storageCap * (1 + Learned(Study.RESOURCE_STORAGE_CAP, farm.resourceId)));

    /// <summary>Before its level or its luck changes, what a farm has made until then is counted.</summary>
    void Settle(string id, DateTimeOffset when)
    {
        if (Farm(id) is { } farm && Barns.GetValueOrDefault(id) is { } barn && LevelOf(id) is > 0 and var level)
            barn.Settle(when, StatsOf(farm, level), StepOf(farm, level), CapOf(farm, level));
    }

    /// <summary>Brings in what all farms have; each has a reward of its own.</summary>
    public ClaimAllFarmResourcesReply Harvest()
    {
        var reply = new ClaimAllFarmResourcesReply();
        foreach (var farm in Design.farmTable.Where(farm => IsHere(House(farm.id))))
        {
            // Settling first brings Amount up to date. Since then stands at the last full step, so
            // with steps of 60 seconds and 150 gone, 30 already count towards the next one.
            Settle(farm.id!, World.Now);
            if (Barns.GetValueOrDefault(farm.id!) is not { Amount: > 0 } barn)
                continue;
            reply.rewards.Add(Goods(farm, barn.Amount));
            reply.relatedFarmIds.Add(farm.id!);
            barn.Amount = 0;
        }
        return reply;
    }

    ClaimableReward Goods(FarmProto farm, int amount) =>
        Player.RewardBook.Make(
            [
                new()
                {
                    packElementType = PackElementTypeEnumProto.RESOURCE_PE,
                    id = farm.resourceId,
                    amount = amount,
                },
            ],
            "Farm"
        );

    /// <summary>Hours of a farm's work at once.</summary>
    public ClaimableReward Buy(string? house, int hours)
    {
        MustBeOpen();
        var farm = Farm(house) ?? throw new RefusedException($"no farm \"{house}\"");
        int level = LevelOf(farm.id);
        RefusedException.Unless(level > 0 && IsHere(House(house)), "it is not built, or away");
        RefusedException.Unless(hours is > 0 and <= MostHours, $"{hours} hours");
        var price = farm.productionTimeUnitPrice!;
        // Paid after all checks and before the goods are made. The price is multiplied as a long,
        // so that many hours do not overflow an int.
        Player.Wallet.Take(price.resource!, (long)price.price * hours);
        return Goods(
            farm,
            Rules.Village.Farming.Bought(
                StepOf(farm, level),
                (int)StatsOf(farm, level).timeInterval,
                (int)Settings.farmResourcePurchaseTimeUnitInMinutes,
                hours
            )
        );
    }
}
