using Tarnhook.Protocol;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;
using Study = Tarnhook.Protocol.ResearchFieldProto.TypeProto;

namespace Tarnhook.Server.Village;

/// <summary>Something that the workshop was asked for.</summary>
public sealed class Order
{
    /// <summary>Never used again: the client tells orders apart by it.</summary>
    public long Serial { get; set; }
    public string Item { get; set; } = "";

    /// <summary>Its time begins when the one before it is done.</summary>
    public Job Job { get; set; } = new();
}

/// <summary>The workshop makes one thing after the other.</summary>
public sealed partial class Village
{
    public long LastSerial { get; set; }
    public List<Order> Queue { get; set; } = [];

    string WorkshopId => Design.houseTable.Find(house => house.type == HouseTypeProto.WORKSHOP)?.id ?? "";

    WorkshopItemProto? Find(string item) => Design.workshopItemTable.Find(each => each.id == item);

    bool IsReady(Order order) => order.Job.End <= World.Now;

    int TimeOf(WorkshopItemProto item) => Sooner(item.craftTimeInSeconds, Study.WORKSHOP_CRAFTING_SPEED);

    SinglePriceModelProto PriceOf(Order order) =>
        PriceOf(order.Job, Find(order.Item)!.speedUpPrice!, TimeOf(Find(order.Item)!));

    /// <summary>Levels of which the design says nothing have as much as the last of which it does.</summary>
    int Room(int level) =>
        level == 0
            ? 0
            : (int)(Design.workshop?.queueSizes.Take(level).LastOrDefault() ?? 1)
                + (int)Learned(Study.WORKSHOP_QUEUE_SIZE);

    IEnumerable<WorkshopItemProto> ItemsAt(int level) =>
        Design.workshopItemTable.Where(item =>
            item.enabled
            && level > 0
            && Leaves(item) != null
            && (
                item.workshopLevelRange is not { } range
                || level >= range.min && (!range.maxSpecified || level <= range.max)
            )
        );

    public void Make(string? id)
    {
        MustBeOpen();
        int level = LevelOf(WorkshopId);
        var item =
            ItemsAt(level).FirstOrDefault(each => each.id == id)
            ?? throw new RefusedException($"nobody can make \"{id}\"");
        RefusedException.Unless(!Building.ContainsKey(WorkshopId), "the workshop is being built");
        RefusedException.Unless(Queue.Count(order => !IsReady(order)) < Room(level), "no room for another order");
        Pay(item.craftPrices);
        Queue.Add(
            new()
            {
                Serial = ++LastSerial,
                Item = item.id!,
                Job = new() { Seconds = TimeOf(item), End = DateTimeOffset.MaxValue },
            }
        );
        Plan();
    }

    /// <summary>Whatever waits begins as soon as what lies before it is done; what has begun goes on as it is.</summary>
    void Plan()
    {
        var free = World.Now;
        foreach (var job in Queue.Where(order => !IsReady(order)).Select(order => order.Job))
        {
            if (job.End - TimeSpan.FromSeconds(job.Seconds) > World.Now)
                job.End = free.AddSeconds(job.Seconds);
            free = job.End;
        }
    }

    /// <summary>Takes an order back, for the full price. What is ready stays.</summary>
    public void TakeBack(int index)
    {
        var order = Queue.ElementAtOrDefault(index) ?? throw new RefusedException($"no order {index}");
        RefusedException.Unless(!IsReady(order), "it is ready");
        TakeBack(order);
        Plan();
    }

    /// <summary>All but the one that is being made.</summary>
    public void TakeBackAll()
    {
        foreach (var order in Queue.Where(order => !IsReady(order)).Skip(1).ToList())
            TakeBack(order);
    }

    void TakeBack(Order order)
    {
        Queue.Remove(order);
        // It was never earned, so no goal counts it.
        foreach (var price in Find(order.Item)!.craftPrices)
            Player.Wallet[price.resource!] += price.price;
    }

    /// <summary>Ends what is being made, and brings it with all that is ready.</summary>
    public ClaimableReward? SpeedUpOrder()
    {
        // Whoever still sees the last second of an order means that one, not the next, which has only begun.
        if (Queue.Exists(each => IsReady(each) && World.Now - each.Job.End < TimeSpan.FromSeconds(2)))
            return Fetch();
        var order = Queue.Find(each => !IsReady(each)) ?? throw new RefusedException("nobody makes anything");
        Pay([PriceOf(order)]);
        order.Job.End = World.Now;
        Plan();
        return Fetch();
    }

    /// <summary>All that is ready, in one reward; none when nothing is.</summary>
    public ClaimableReward? Fetch()
    {
        var ready = Queue.Where(IsReady).ToList();
        if (ready.Count == 0)
            return null;
        Queue.RemoveAll(IsReady);
        return Player.RewardBook.Make(
            ready.SelectMany(order => World.Content.Packs[Find(order.Item)!.rewardId!].packElements),
            "Workshop"
        );
    }
}
