using Tarnhook.Features.LuresAlbum;
using Tarnhook.Localization;
using Tarnhook.Player;

namespace Tarnhook.Gear.Packs;

/// <summary>Makes lures better where their cards lie: no window comes between a press and the next one.</summary>
sealed class QuickUpgrade(Game game, BoosterSummaryElement view, Func<bool> isOnTop)
{
    int upgrades;

    public void Upgrade(LureModel lure)
    {
        if (game.LureManager.WaitingForUpgradeReply)
            return;
        // Who can't pay sees first what it would bring.
        if (game.LureManager.GetUpgradePrice(lure) is not { } price || !game.ShopManager.HasResources(price))
        {
            game.GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(new(lure));
            return;
        }
        var gain = GainOf(lure);
        game.LureManager.UpgradeLure(lure, () => MainThread.Forget(Celebrate(lure, gain)));
    }

    /// <summary>A new level is told once the player has made better what he wanted to.</summary>
    async Task Celebrate(LureModel lure, string gain)
    {
        var mine = ++upgrades;
        if (view.IsDestroyed)
            return;
        view.AnimateFusion(lure, gain);
        await Frames.Seconds(BoosterSummaryCardElement.GainSeconds);
        if (mine == upgrades && isOnTop())
            game.LevelManager.CelebrateNow();
    }

    static string GainOf(LureModel lure)
    {
        var step = new CardUpgradeElement();
        step.Setup(lure, lure.Level, trackModelLevel: true);
        return lure.Fish is null
            ? Phrasel.Values.AddPercentConverter.Convert((int)MathF.Round(step.NextWeightDelta))
            : CardUpgradeElement.WeightFormatYEET(step.NextWeightDelta, asDelta: true);
    }
}
