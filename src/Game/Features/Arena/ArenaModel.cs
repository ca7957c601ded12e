using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Arena;

public enum ArenaStatus
{
    Approaching = 0,
    Active = 1,
    Finished = 2,
    NotAvailable = 3,
}

/// <summary>Each message counts in its own way.</summary>
public static class ArenaStatusExtensions
{
    public static ArenaStatus ToEnumState(this Protocol.Arena.Status status) =>
        status switch
        {
            Protocol.Arena.Status.ACTIVE => ArenaStatus.Active,
            Protocol.Arena.Status.FINISHED => ArenaStatus.Finished,
            Protocol.Arena.Status.APPROACHING => ArenaStatus.Approaching,
            _ => ArenaStatus.NotAvailable,
        };

    public static ArenaStatus ToEnumState(this ArenaBriefInfo.Status status) =>
        status switch
        {
            ArenaBriefInfo.Status.ACTIVE => ArenaStatus.Active,
            ArenaBriefInfo.Status.FINISHED => ArenaStatus.Finished,
            ArenaBriefInfo.Status.APPROACHING => ArenaStatus.Approaching,
            _ => ArenaStatus.NotAvailable,
        };

    public static ArenaStatus ToEnumState(this ArenaStartFishingReply.Status status) =>
        status switch
        {
            ArenaStartFishingReply.Status.ARENA_TIME_HAS_ENDED => ArenaStatus.Finished,
            ArenaStartFishingReply.Status.ARENA_LOCKED => ArenaStatus.NotAvailable,
            _ => ArenaStatus.Active,
        };

    public static ArenaStatus ToEnumState(this ArenaFinishFishingReply.Status status) =>
        status switch
        {
            ArenaFinishFishingReply.Status.ARENA_TIME_HAS_ENDED => ArenaStatus.Finished,
            ArenaFinishFishingReply.Status.ARENA_LOCKED => ArenaStatus.NotAvailable,
            _ => ArenaStatus.Active,
        };
}

/// <summary>The arena that the player has open: whether it is on, and which fish are left in it.</summary>
public sealed class ArenaModel : UpdatableModel
{
    public string Id { get; private set; } = "";
    public ArenaStatus Status { get; private set; }
    public IReadOnlyList<ArenaFishPreviewModel> Fish { get; private set; } = [];

    public void CreateArena(ArenaDashboardReply reply)
    {
        var arena = reply.arena!;
        (Id, Status) = (arena.arenaId ?? "", arena.status.ToEnumState());
        Fish = ArenaFishPreviewModel.Create(arena.fishes, arena.fishCatches);
        NotifyChanged();
    }

    public void Update(ArenaStartFishingReply reply)
    {
        Status = reply.status.ToEnumState();
        NotifyChanged();
    }

    public void Update(ArenaFinishFishingReply reply)
    {
        Status = reply.status.ToEnumState();
        if (reply is { status: ArenaFinishFishingReply.Status.SUCCESS, caughtFish: { } caught })
            Find(caught.fishId)?.Update(caught);
        if (reply.caughtFishCatch is { } amount)
            Find(amount.fishId)?.Update(amount);
        NotifyChanged();
    }

    public void Update(ArenaUpdateNotification notification)
    {
        foreach (var amount in notification.fishCatches)
            Find(amount.fishId)?.CatchAmount.Value = amount.catchAmount;
        foreach (var hp in notification.singleFishHp)
            Find(hp.fishId)?.UpdateHp(hp.hpPercentage);
    }

    public ArenaFishPreviewModel? Find(string? id) => Fish.FirstOrDefault(fish => fish.Id == id);
}

/// <summary>A fish that an arena offers: what it is worth, and how many of it are left.</summary>
public sealed class ArenaFishPreviewModel : UpdatableModel
{
    readonly ArenaFishModelContentModel content;

    ArenaFishPreviewModel(ArenaFish fish, int catchAmount)
    {
        content = LiveContent.GetArenaFishModel(fish.fishId);
        Rarity = LiveContent.GetArenaFishRarity(fish.rarityId);
        (Total, MinPoints, MaxPoints) = (fish.totalAmount, fish.arenaPointsMin, fish.arenaPointsMax);
        IsStockOut = fish.stockedOut;
        CatchAmount.Value = catchAmount;
        Hp.Value = fish.hpPercentage;
    }

    public string Id => content.Id;
    public string FishNamePhrasel => content.Name;
    public ArenaFishAssetsContentModel FishAssets => content.Assets;
    public ArenaFishRarityContentModel Rarity { get; }

    /// <summary>Less than none where they never run out.</summary>
    public int Total { get; private set; }
    public UpdatableModel<int> CatchAmount { get; } = new(0);
    public int Left => Total - CatchAmount.Value;
    public int MinPoints { get; }
    public int MaxPoints { get; }

    /// <summary>Of the player's last one.</summary>
    public int CaughtFishPoints { get; private set; }
    public bool IsStockOut { get; private set; }

    /// <summary>What the one that swims there has left of its strength, from 0 to 1.</summary>
    public UpdatableModel<float> Hp { get; } = new(1);

    public static List<ArenaFishPreviewModel> Create(List<ArenaFish> fishes, List<ArenaFishCatch> catches) =>
        fishes.ConvertAll(fish => new ArenaFishPreviewModel(
            fish,
            catches.Find(amount => amount.fishId == fish.fishId)?.catchAmount ?? 0
        ));

    public void Update(ArenaCaughtFish caught)
    {
        (Total, CaughtFishPoints, IsStockOut) = (caught.totalAmount, caught.arenaPoints, caught.stockedOut);
        NotifyChanged();
    }

    public void Update(ArenaFishCatch amount)
    {
        CatchAmount.Value = amount.catchAmount;
        NotifyChanged();
    }

    public void UpdateHp(float share) => Hp.Value = share;
}
