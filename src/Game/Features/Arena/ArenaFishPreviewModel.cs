using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Arena;

/// <summary>A fish that an arena offers: what it is worth, how many of it are left, and what opens it.</summary>
public sealed class ArenaFishPreviewModel : UpdatableModel
{
    readonly ArenaFishModelContentModel content;

    ArenaFishPreviewModel(ArenaFish fish, int catchAmount)
    {
        content = LiveContent.GetArenaFishModel(fish.fishId);
        Rarity = LiveContent.GetArenaFishRarityOrFirst(fish.rarityId);
        (Total, MinPoints, MaxPoints) = (fish.totalAmount, fish.arenaPointsMin, fish.arenaPointsMax);
        IsStockOut = fish.stockedOut;
        FishLockModel = new(fish.locked, fish.locks);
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
    public ArenaFishLockModel FishLockModel { get; }

    /// <summary>What the one that swims there has left of its strength, from 0 to 1.</summary>
    public UpdatableModel<float> Hp { get; } = new(1);

    /// <summary>Without those that the design does not have.</summary>
    public static List<ArenaFishPreviewModel> Create(List<ArenaFish> fishes, List<ArenaFishCatch> catches) =>
        [
            .. fishes
                .Where(LiveContent.HasArenaFish)
                .Select(fish => new ArenaFishPreviewModel(
                    fish,
                    catches.Find(amount => amount.fishId == fish.fishId)?.catchAmount ?? 0
                )),
        ];

    public void Update(ArenaCaughtFish caught)
    {
        (Total, CaughtFishPoints, IsStockOut) = (caught.totalAmount, caught.arenaPoints, caught.stockedOut);
        NotifyChanged();
    }

    public void Update(ArenaFishCatch amount)
    {
        if (CatchAmount.Value == amount.catchAmount)
            return;
        CatchAmount.Value = amount.catchAmount;
        NotifyChanged();
    }

    public void UpdateHp(float share)
    {
        if (Hp.Value == share)
            return;
        Hp.Value = share;
        NotifyChanged();
    }
}

/// <summary>Whether a fish is locked, and what opens it. Its goals stay when they are reached.</summary>
public sealed class ArenaFishLockModel(bool isLocked, List<ArenaFishLock> locks) : IModel
{
    public bool IsLocked => isLocked;
    public IReadOnlyList<ArenaFishRequirementModel> Requirements { get; } =
        locks.ConvertAll(each => new ArenaFishRequirementModel(each));
}

/// <summary>One of those goals.</summary>
public sealed class ArenaFishRequirementModel(ArenaFishLock goal) : UpdatableModel
{
    public int Current => goal.currentProgress;
    public int Required => goal.requiredPoints;
    public bool IsFinished => Current >= Required;
    public float Progress => Required > 0 ? Math.Min(1, (float)Current / Required) : 1;
    public TextWithParameters TextWithParameters { get; } =
        DynamicTextBuilder.CreateFromParametrizedTranslation(goal.translation);

    /// <summary>Where the player can do something for it.</summary>
    public ShortcutContentModel Shortcut { get; } = new(goal.shortcut);
}
