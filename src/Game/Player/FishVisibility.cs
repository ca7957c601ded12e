/*
 * Keeps, for each fish that has a lure, whether the album may show it, and holds the record of a
 * best catch. VisibleFishModel builds one SingleFishVisibilityModel per fish from the backpack and
 * passes it the catches and the activation list. Each of those combines three flags in SetVisible,
 * and since IsActive starts as false, nothing is visible before the first activation update.
 */
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>Whether the album shows a fish: it is there for the player, and he has caught it or owns its lure.</summary>
public sealed class SingleFishVisibilityModel : UpdatableModel
{
    readonly LureModel lureModel;
    bool isVisible;
    bool isOwned;
    bool isCaught;

    public SingleFishVisibilityModel(LureModel lureModel)
    {
        this.lureModel = lureModel;
        lureModel.SetVisibility(this);
        // A lure already in hand settles ownership at once. Otherwise the model listens until the
        // amount first rises above zero.
        if (lureModel.Amount != 0)
            SetOwned();
        else
            lureModel.Register(OnLureUpdate);
    }

    public bool IsVisible => isVisible;
    public bool IsActive { get; private set; }
    public LockModel? FishLock { get; set; }

    public void SetOwned()
    {
        // Goes one way: nothing sets it back, so a fish stays owned when its lures are used up.
        isOwned = true;
        SetVisible();
    }

    public void SetCaught()
    {
        isCaught = true;
        SetVisible();
    }

    public void SetActive(bool active)
    {
        IsActive = active;
        SetVisible();
    }

    public void SetVisible() => UpdateValue(ref isVisible, IsActive && (isOwned || isCaught));

    void OnLureUpdate()
    {
        if (lureModel.Amount <= 0)
            return;
        // Ownership is final, so later changes of the lure need no hearing.
        lureModel.Unregister(OnLureUpdate);
        SetOwned();
    }
}

/// <summary>Which fish the player may see. One that has no lure is never shown.</summary>
public sealed class VisibleFishModel(BackpackModel backpack)
{
    /// <summary>
    /// Several lures may name the same fish. Without DistinctBy the second would make ToDictionary
    /// throw; with it, the first lure is the one watched for ownership.
    /// </summary>
    readonly Dictionary<string, SingleFishVisibilityModel> visibilities = backpack
        .Lures.Where(l => l.Fish is not null)
        .DistinctBy(l => l.Fish!.Id)
        .ToDictionary(l => l.Fish!.Id, l => new SingleFishVisibilityModel(l));

    public bool IsFishVisible(string fishId) => visibilities.TryGetValue(fishId, out var fish) && fish.IsVisible;

    public bool IsFishActive(string fishId) => visibilities.TryGetValue(fishId, out var fish) && fish.IsActive;

    public void Update(IEnumerable<string> caughtFish)
    {
        foreach (var id in caughtFish)
            if (visibilities.TryGetValue(id, out var fish))
                fish.SetCaught();
    }

    /// <summary>Every fish that is not named is open.</summary>
    public void Update(ActivationElementCollectionInfo activation)
    {
        foreach (var (id, fish) in visibilities)
        {
            // Find gives null for a fish that the list does not name, and the lock is built from
            // that null.
            fish.FishLock = new(activation.elements.Find(l => l.id == id));
            fish.SetActive(!fish.FishLock.Locked);
        }
    }
}

/// <summary>The best catch of a species.</summary>
public sealed class FishRecordModel : UpdatableModel
{
    public FishContentModel? Fish { get; private set; }
    public int Points { get; private set; }
    public FishSizeCategoryContentModel? FishSize { get; private set; }
    public float Weight { get; private set; }

    public void Update(FishInstance instance)
    {
        var stats = instance.stats ?? new();
        Fish = LiveContent.GetFish(instance.fishId);
        Points = stats.points;
        FishSize = LiveContent.FindFishSizeCategory(stats.fishSizeId);
        Weight = stats.weight;
        // The properties above change silently, so one notice follows when all of them belong to
        // the same catch.
        NotifyChanged();
    }
}
