using Tarnhook.Assets;
using Tarnhook.Content;

namespace Tarnhook.Features.BossHunt;

/// <summary>The pass of a hunt, for sale or bought.</summary>
public sealed class BossHuntBossPassModel(
    BossHuntModel hunt,
    BossHuntBossPassContentModel content,
    RewardContentModel reward
) : UpdatableModel, IBaseUpdatableOfferedModel
{
    public string Id => content.Id;
    public string BossHuntId => hunt.Id;
    public string TitleId => content.TitleId;
    public string DescriptionId => content.DescriptionId;
    public string FeaturedBossId => content.FeaturedBossId;
    public string FeaturedDescription => content.FeaturedDescription;
    public AssetBundleEntryModel Icon => content.Icon;
    public PriceContentModel? InGamePrice => content.InGamePrice;
    public InAppPriceModel? InAppPrice => content.InAppPrice;
    public bool UseInAppPrice => InAppPrice is not null;
    public float ProgressionSpeedModifier => content.ProgressionSpeedModifier;
    public bool IsBought => hunt.BossPassBought;
    public bool IsOnSale => hunt.IsValid;

    /// <summary>Of the hunt; none for one without an end.</summary>
    public TimeModel? EndTime => hunt.EndTimeModel;

    /// <summary>What the pass itself brings.</summary>
    public RewardContentModel Reward => reward;

    public void UnlockBossPass()
    {
        hunt.UnlockBossPass();
        NotifyChanged();
    }
}
