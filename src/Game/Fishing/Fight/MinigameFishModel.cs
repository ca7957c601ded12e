using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fight;

/// <summary>What makes a catch special.</summary>
public enum FishBadge
{
    NONE = 0,
    NEW_FISH = 1,
    RECORD_FISH = 2,
    BOSS_FISH = 3,
    NEW_RECORD = 4,
    WORLD_RECORD = 5,
}

/// <summary>A fish as it comes onto the hook, whoever has put it there.</summary>
public sealed record FishInitModel(string Id, float Weight, string FishVariant = "")
{
    /// <summary>For one that no water has in its list. Without it the design data tells what the fish is.</summary>
    public AssetBundleEntryModel? AssetModel { get; init; }

    /// <summary>How large it hangs there, from 0 to 1; by default its weight among its species says so.</summary>
    public float? SizeOnScreen { get; init; }

    /// <summary>A giant whatever its energy: that of a boss can't be told by its species.</summary>
    public bool IsGiant { get; init; }
}

/// <summary>A fish on the hook; once it is caught, also what it counts.</summary>
public sealed class MinigameFishModel : UpdatableModel
{
    public MinigameFishModel(MinigameModel minigame)
    {
        SonarModel = new(minigame);
        SonarModel.Register(NotifyChanged);
        DreamFishing.Register(NotifyChanged);
    }

    /// <summary>Raised when its picture is there; who comes later hears it at once.</summary>
    public OrderedDelegate fishModelLoaded { get; } = new OrderedDelegate().WithMode(OrderedDelegateMode.SavedState);

    /// <summary>None until the server has put one on the line.</summary>
    public FishContentModel? Fish { get; private set; }
    public string FishVariantId { get; private set; } = "";
    public float Weight { get; private set; }
    public SonarModel SonarModel { get; }
    public DreamFishingModel DreamFishing { get; } = new();
    public bool IsCompetition { get; private set; }
    public bool IsValid => Fish is not null;
    public AssetBundleEntryModel? AssetModel { get; private set; }

    public string FishSizeCategoryId { get; private set; } = "";

    /// <summary>None before the server has weighed it, and where a kind of fight knows no sizes.</summary>
    public FishSizeCategoryContentModel? SizeCategory => LiveContent.FindFishSizeCategory(FishSizeCategoryId);

    /// <summary>It has more than half of the stars, or comes where nobody counts them.</summary>
    public bool IsLarge =>
        SizeCategory is not { } size || size.StarsCount * 2 > LiveContent.AllFishSizeCategories.Count;
    public int NewStarsCount { get; private set; }
    public int BasePoints { get; private set; }
    public float BonusComboPoints { get; private set; }
    public List<FishBadge> FishBadges { get; private set; } = [];

    /// <summary>What its price was, with all that came on top.</summary>
    public int ScReward { get; private set; }

    /// <summary>The heaviest of its kind before this one; none when it is the first.</summary>
    public float? WeightToBeat { get; private set; }

    /// <summary>Of the player's best one before.</summary>
    public int StarsToBeat { get; private set; }

    /// <summary>Between the least and the greatest of its species, as it hangs there.</summary>
    public float SizeOnScreen =>
        Fish is { } species
            ? float.Lerp(
                species.MinFishSizeOnScreen,
                species.MaxFishSizeOnScreen,
                species.MaxFishWeight > species.MinFishWeight
                    ? Math.Clamp(
                        (Weight - species.MinFishWeight) / (species.MaxFishWeight - species.MinFishWeight),
                        0,
                        1
                    )
                    : 1
            )
            : .5f;

    public void NotifyFishModelLoaded() => fishModelLoaded.Invoke();

    public void ClearFishModelLoaded() => fishModelLoaded.Clear();

    internal void Update(FishInitModel fish) =>
        Update(fish, fish.AssetModel is null ? LiveContent.GetFish(fish.Id) : null);

    void Update(FishInitModel fish, FishContentModel? species)
    {
        Fish = species;
        AssetModel = fish.AssetModel ?? Fish?.GetVariant(fish.FishVariant)?.Model ?? Fish?.AssetModel;
        (Weight, FishVariantId) = (fish.Weight, fish.FishVariant);
    }

    internal void Update(StartFishingFishInfo info, BackpackModel? backpack, SonarMode mode)
    {
        // One that the design does not know must not cost the player those beside it.
        Update(new(info.id, info.weight, info.fishVariantId), LiveContent.GetFish(info.id, canBeNull: true));
        IsCompetition |= info.isCompetitivePerkActive;
        var record = SonarModel.Minigame.Fishery.Player.Profile.GetFishRecord(info.id);
        (WeightToBeat, StarsToBeat) = (record?.Weight, record?.FishSize?.StarsCount ?? 0);
        SonarModel.Update(info, backpack, mode);
        DreamFishing.Update(info.dreamFishing);
    }

    internal void Update(SuccessFinishFishingFishInfo info)
    {
        // What has been told with the bite need not be told again.
        Update(
            new(
                info.fishId,
                info.weightSpecified ? info.weight : Weight,
                info.fishVariantIdSpecified ? info.fishVariantId : FishVariantId
            ),
            LiveContent.GetFish(info.fishId, canBeNull: true) ?? Fish
        );
        FishSizeCategoryId = info.fishSizeId ?? "";
        NewStarsCount = CountNewStars(FishSizeCategoryId, info.starPoints);
        (BasePoints, BonusComboPoints, ScReward) = (info.basePoints, info.bonusComboPoints, info.scReward);
        // A number that a later server may send is no badge here.
        FishBadges = [.. info.badges.Select(badge => Enum.IsDefined(badge) ? (FishBadge)(badge + 1) : FishBadge.NONE)];
        DreamFishing.Update(info.dreamFishing);
    }

    /// <summary>The server tells points: they pay for the stars from the caught size downwards, the last one perhaps in part.</summary>
    static int CountNewStars(string sizeId, int starPoints)
    {
        if (starPoints <= 0 || LiveContent.FindFishSizeCategory(sizeId) is not { StarsCount: var caught })
            return 0;
        var stars = caught;
        for (; starPoints > 0 && stars > 0; stars--)
            starPoints -= LiveContent.GetFishSizeCategory(stars)?.StarPoints ?? starPoints;
        return caught - stars;
    }
}
