using Tarnhook.Player;

namespace Tarnhook.Gear.Packs;

/// <summary>Sells copies that a lure needs no more, and tokens without a skill to learn: one sale at a time.</summary>
sealed class SpareCards(Game game)
{
    bool isSelling;

    /// <summary>The card follows the lure, so the button goes with the copies.</summary>
    public void Sell(ISellable thing, int amount)
    {
        if (!isSelling)
            MainThread.Forget(DoSell(thing, amount));
    }

    async Task DoSell(ISellable thing, int amount)
    {
        isSelling = true;
        try
        {
            await (
                thing is SkillTokenModel token
                    ? game.SkillTreeManager.SellSkillToken(token, amount)
                    : game.LureManager.SellLure((LureModel)thing, amount)
            );
            Sound.PlaySoundEffect(SoundName.COLLECT_PRICE);
        }
        finally
        {
            isSelling = false;
        }
    }
}
