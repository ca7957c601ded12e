using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Offers;

// For makers.
public sealed partial class ContextualOffersManager
{
    /// <summary>An offer that pops up where the player stands.</summary>
    [Cheat(CheatTab.FEATURES, 66, "POPUP OFFER")]
    public void SendNewPopupOfferNotification(string offerPackId = "weekend.box", int seconds = 3600) =>
        Game.KilnReporter.Pretend(
            new PopupOfferNotification
            {
                offerPackSerialId = (ulong)Random.Shared.NextInt64(10_000, long.MaxValue),
                offeredBundle = new()
                {
                    id = offerPackId,
                    bundleId = offerPackId,
                    purchaseCount = 0,
                    purchaseLimit = 1,
                    timeToExpire = seconds,
                    type = OfferedBundle.Type.OFFER_PACK,
                },
            }
        );
}
