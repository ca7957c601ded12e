using Tarnhook.Protocol;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;

namespace Tarnhook.Server.BossHunt;

// What one buys in a hunt for the whole clan. Only a store sells it, so without one nobody hears of it.
public sealed partial class BossHunts : IShelf
{
    IEnumerable<BossHuntIapOfferProto> Packs =>
        World.Receipts == null || Player.Membership.Clan == 0
            ? []
            : World.Content.Root.bossHuntIapOfferTable.Where(pack => pack.enabled);

    Ware? IShelf.Find(string id) =>
        Now is { } hunt && Packs.FirstOrDefault(pack => pack.id == id) is { } pack
            ? new(pack.offerRewardId!, new(), pack.purchaseLimit - hunt.PacksBought.GetValueOrDefault(id))
            {
                Product = pack.inAppPrice!.prices[0].id,
                ForClan = pack.clanWallRewardId,
                Sold = amount =>
                {
                    hunt.PacksBought[id] = hunt.PacksBought.GetValueOrDefault(id) + amount;
                    Greet();
                },
            }
            : null;

    IEnumerable<BossHuntTicketIAPOfferStatus> TellPacks() =>
        Now is { } hunt
            ? Packs.Select(pack => new BossHuntTicketIAPOfferStatus
            {
                id = pack.id,
                purchaseCount = hunt.PacksBought.GetValueOrDefault(pack.id!),
            })
            : [];
}
