using Tarnhook.Fishing.Fisheries;

namespace Tarnhook.Player;

/// <summary>A fish in a collection: how large a one the player has, and whether it is shown.</summary>
public sealed class FishInCollectionModel(FishContentModel fish, VisibleFishModel visibleFish) : UpdatableModel
{
    FishSizeCategoryContentModel? fishSizeCategory;

    public FishContentModel Fish => fish;
    public FishSizeCategoryContentModel? FishSizeCategory
    {
        get => fishSizeCategory;
        set => UpdateValue(ref fishSizeCategory, value);
    }
    public int FishSizeIntValue => fishSizeCategory?.StarsCount ?? 0;
    public bool IsCaught => fishSizeCategory is not null;
    public bool IsVisible => visibleFish.IsFishVisible(fish.Id);
    public bool IsActive => visibleFish.IsFishActive(fish.Id);

    public void Update(FishSizeCategoryContentModel? sizeCategory, VisibleFishModel visible)
    {
        visibleFish = visible;
        FishSizeCategory = sizeCategory;
    }
}
