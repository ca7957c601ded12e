using Tarnhook.Net;
using Tarnhook.Player;

namespace Tarnhook.Gear.Packs;

/// <summary>Sells copies that a lure needs no more, one sale at a time.</summary>
sealed class SpareCards(LureManager lures)
{
    bool isSelling;

    /// <summary>The card follows the lure, so the button goes with the copies.</summary>
    public void Sell(LureModel lure, int amount)
    {
        if (!isSelling)
            MainThread.Forget(DoSell(lure, amount));
    }

    async Task DoSell(LureModel lure, int amount)
    {
        isSelling = true;
        try
        {
            await lures.SellLure(lure, amount);
            Sound.PlaySoundEffect(SoundName.COLLECT_PRICE);
        }
        catch (UnansweredException e)
        {
            Log.Error($"Lure {lure.Id} was not sold: {e.Message}");
        }
        finally
        {
            isSelling = false;
        }
    }
}
