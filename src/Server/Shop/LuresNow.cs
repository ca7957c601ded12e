using Tarnhook.Protocol;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Shop;

/// <summary>Sells the lure that a player lacks in the middle of a duel.</summary>
public sealed class LuresNow : Handler
{
    public LureInstantBuyReply Buy(Player player, LureInstantBuyRequest request)
    {
        RefusedException.Unless(player.DuelBook.LuresToBuy.Contains(request.lureId), "not asked for");
        var settings = player.World.Content.Root.lureInstantBuySettings;
        var lure = player.World.Content.Lures[request.lureId!];
        var offer = settings?.lureInstantBuy.Find(each => each.enabled && each.id == lure.lureInstantBuySettingsId);
        RefusedException.Unless(settings is { enabled: true } && offer?.price != null, "not sold");
        return new()
        {
            reward = player.RewardBook.Buy(
                [
                    new()
                    {
                        packElementType = PackElementTypeEnumProto.LURE_PE,
                        id = lure.id,
                        amount = 1,
                    },
                ],
                new() { prices = { offer!.price! } },
                offer.price!.id,
                "Shop"
            ),
        };
    }
}
