using Tarnhook.Protocol;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;

namespace Tarnhook.Server.BossHunt;

// What a store sells in a hunt: packs for the whole clan, and the pass and tickets where the design wants money for them.
// Without one nobody is told of such packs and tickets.
public sealed partial class BossHunts : IShelf
{
    IEnumerable<BossHuntIapOfferProto> Packs =>
        World.Receipts == null || Player.Membership.Clan == 0
            ? []
            : World.Content.Root.bossHuntIapOfferTable.Where(pack => pack.enabled);

    Ware? IShelf.Find(string id)
    {
        var hunt = Now;
        if (hunt != null && Packs.FirstOrDefault(pack => pack.id == id) is { } pack)
            return new(pack.offerRewardId!, new(), pack.purchaseLimit - hunt.PacksBought.GetValueOrDefault(id))
            {
                Money = pack.inAppPrice,
                ForClan = pack.clanWallRewardId,
                Sold = amount =>
                {
                    hunt.PacksBought[id] = hunt.PacksBought.GetValueOrDefault(id) + amount;
                    Greet();
                },
            };
        if (hunt is { HasPass: false } && PassOf(hunt) is { inAppPrice: { } price } pass && pass.id == id)
            return ForMoney(
                price,
                new()
                {
                    packElementType = PackElementTypeEnumProto.BOSS_PASS_PE,
                    id = id,
                    amount = 1,
                }
            );
        return TicketOffers.FirstOrDefault(offer => offer.id == id) is { inAppPrice: { } money } offered
            ? ForMoney(money, TicketsIn(offered))
            : null;
    }

    static Ware ForMoney(InAppPurchasePriceProto price, PackElementProto thing) =>
        new("", new(), 1) { Money = price, Holds = [thing] };

    IEnumerable<BossHuntTicketOfferProto> TicketOffers =>
        World.Content.Root.bossHuntOfferTable.Where(offer =>
            offer.enabled && (World.Receipts != null || offer.inAppPrice == null)
        );

    static PackElementProto TicketsIn(BossHuntTicketOfferProto offer) =>
        new()
        {
            packElementType = PackElementTypeEnumProto.RESOURCE_PE,
            id = offer.resourceId,
            amount = (int)offer.resourceAmount,
        };

    /// <summary>For its price in the game.</summary>
    public ClaimableReward BuyTickets(string? id, string? priceId)
    {
        var offer =
            TicketOffers.FirstOrDefault(each => each.id == id) ?? throw new RefusedException($"no offer \"{id}\"");
        var price = Player.Till.PriceInGame(offer.inAppPrice, offer.inGamePrice);
        return Player.RewardBook.Buy([TicketsIn(offer)], price, priceId, "BossHuntTicketOffer");
    }

    IEnumerable<BossHuntTicketIAPOfferStatus> TellPacks() =>
        Now is { } hunt
            ? Packs.Select(pack => new BossHuntTicketIAPOfferStatus
            {
                id = pack.id,
                purchaseCount = hunt.PacksBought.GetValueOrDefault(pack.id!),
            })
            : [];
}
