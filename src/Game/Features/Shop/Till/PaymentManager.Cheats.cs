using Tarnhook.Debug;

namespace Tarnhook.Features.Shop;

// For makers.
public sealed partial class PaymentManager
{
    [Cheat(CheatTab.DEBUG, 38, "CONFIRM PAYMENTS")]
    public void ConfirmPayments()
    {
        if (InAppPurchaseManager is not { } store)
            throw new CheatException("There is no store");
        store.ConfirmPendingPurchases();
    }
}
