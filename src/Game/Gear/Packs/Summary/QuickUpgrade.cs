using Tarnhook.Features.LuresAlbum;
using Tarnhook.Localization;
using Tarnhook.Player;

namespace Tarnhook.Gear.Packs;

/// <summary>
/// Makes lures better where their cards lie: no window comes between a press and the next one. A new level waits until the
/// player is back on the main screen, so that its packs don't cover those that he is still looking at.
/// </summary>
sealed class QuickUpgrade(Game game, BoosterSummaryElement view)
{
    public void Upgrade(LureModel lure)
    {
        if (game.LureManager.WaitingForUpgradeReply)
            return;
        // Who can't pay sees first what it would bring.
        if (!game.LureManager.CanUpgrade(lure))
        {
            game.GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(new(lure));
            return;
        }
        var gain = GainOf(lure);
        game.LureManager.UpgradeLure(
            lure,
            () =>
            {
                if (!view.IsDestroyed)
                    view.AnimateFusion(lure, gain);
            }
        );
    }

    static string GainOf(LureModel lure)
    {
        var step = new CardUpgradeElement();
        step.Setup(lure, lure.Level, trackModelLevel: true);
        // Whole grams, unless there are only a few.
        var more = MathF.Round(step.NextWeightDelta, step.NextWeightDelta < .01f ? 4 : 3);
        return Phrasel.GetPhrasel(
            "packs.heavier",
            lure.Fish is null
                ? Phrasel.Values.AddPercentConverter.Convert((int)MathF.Round(step.NextWeightDelta))
                : CardUpgradeElement.WeightFormatYEET(more, asDelta: true)
        );
    }
}
