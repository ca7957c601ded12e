using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Player;

namespace Tarnhook.Features.BossHunt;

/// <summary>The tickets that are for sale.</summary>
public sealed class BossHuntTicketPurchaseModel(
    IEnumerable<BossHuntTicketOfferContentModel> offers,
    ResourceModel ticketResource,
    BossHuntClanPackOfferContentModel? clanPack
) : IModel
{
    public IReadOnlyList<BossHuntTicketOfferContentModel> OfferContent { get; } = [.. offers];
    public ResourceModel TicketResource => ticketResource;

    /// <summary>None where there is no such pack.</summary>
    public BossHuntClanPackOfferContentModel? ClanPackOfferContentModel => clanPack;

    public IEnumerable<BossHuntTicketOffer> GetOffers() =>
        OfferContent.Where(offer => offer.Enabled).Select(offer => new BossHuntTicketOffer(offer));

    /// <summary>Some tickets, and what they cost.</summary>
    public sealed class BossHuntTicketOffer(BossHuntTicketOfferContentModel content)
        : UpdatableModel,
            IBaseUpdatableOfferedModel
    {
        public string OfferId => content.OfferId;
        public string Id => content.OfferId;
        public AssetBundleEntryModel Icon => content.Icon;
        public int Amount => content.Amount;
        public bool IsPromoEnabled => content.IsPromoEnabled;
        public string PromoTextId => content.PromoTextId;
        public OfferValueMultiplier PromoValueMultiplier => content.PromoValueMultiplier;
        public PriceContentModel? PriceContent { get; } = content.InGamePrice;
        public InAppPriceModel? InAppPrice { get; } = content.InAppPrice;
        public bool UseInAppPrice => InAppPrice is not null;

        /// <summary>What is to be paid in the game; none for what is sold for money alone.</summary>
        public PriceContentModel? PriceToPay =>
            InAppPrice is not { } store ? PriceContent
            : store.IsAltInGamePriceAvailable ? store.AltInGamePrice
            : null;
    }
}
