using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Player;

namespace Tarnhook.Gear;

/// <summary>The player's tokens of a fishery.</summary>
/// <param name="fisheryId">Tokens buy skills of one fishery only.</param>
public sealed class SkillTokenModel(string fisheryId, SkillTokenContentModel content) : UpdatableModel, ISellable
{
    public string Id => fisheryId;
    public int Amount { get; set; }

    /// <summary>There is nothing left to buy with them.</summary>
    public bool HasMaxedSkills { get; set; }

    /// <summary>What one costs in hard currency; none where players are sent to the shop instead.</summary>
    public decimal? SupplyTokensOfferHcPrice { get; } =
        LiveContent.Settings.BuySkillTokensRedirectToShop ? null : content.SupplyOfferHcTokenPrice;
    public AssetBundleEntryModel Icon => content.Icon;
    public string TooltipId => content.TooltipTranslation;
    public SinglePriceContentModel? SellPrice => content.SellPrice;
    public bool IsSellable =>
        LiveContent.SellSettings.SellSkillTokensEnabled && HasMaxedSkills && SellPrice is not null && Amount > 0;
    public int SellableAmount => IsSellable ? Amount : 0;
    public SinglePriceContentModel? SellAllPrice => SellPrice?.Multiple(Amount);

    public void Update(int amount, bool hasMaxedSkills)
    {
        (Amount, HasMaxedSkills) = (amount, hasMaxedSkills);
        NotifyChanged();
    }
}
