using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Rewards;

/// <summary>How a reward looks that has just been won: its things at the water, and one golden button.</summary>
static class RewardsWindowLayout
{
    [Window(typeof(RewardsWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<MainRewardsView> Window = new("rewards/window", Build)
    {
        Open = Examples.Window<RewardsWindowState, ClaimableRewardModel>(game =>
            game.RewardManager.Create(game.Reward())
        ),
    };

    /// <summary>Two lines above the buttons, and a little higher where a word about these stands between.</summary>
    public static readonly At Uses = Bottom(80).Inset(30, 0, 30, 0).Up(108);

    static MainRewardsView Build(Node ui)
    {
        var all = Winnings.Ground(ui);
        var jackpot = all.Rays(Centre(1700, 1700), Skin.Gold.Light);
        var popup = all.Popup(Centre(1180, 800).Up(-24), "", Ground.Water);
        // It is taken, not left.
        popup.Close.Node.Active = false;
        var things = Winnings.List(popup, 440, 0, 1100);
        var buttons = popup.ButtonRow(Bottom(104).Up(-8));
        var claim = buttons.Button(Centre(380, 104), Skin.Gold);
        var quick = buttons.Button(Centre(360, 92), Skin.Blue);
        var hint = quick.Hint(Spot(1, .5f, 60, 60).Along(74), "", TooltipPosition.AboveMiddle);
        ui.PopsUp(all);
        return new()
        {
            rewardsInfoView = all.Add(
                new RewardsInfoView
                {
                    titleText = popup.Title,
                    subtitleText = popup.Text(Top(44).Inset(60, 108, 60, 0), Skin.Text.Value.Edged()),
                    rewardSourceIcon = popup.Put(
                        RewardSourceIconElement.Element,
                        Spot(0, 1, 150, 150).Inset(-46, -46, 0, 0)
                    ),
                    jackpotStateSwitch = all.Switch("Jackpot", "None").Show(jackpot, "Jackpot"),
                    noRewardsText = popup.Phrase(Centre(1000, 200), Skin.Text.Heading.Edged()),
                    rewardListView = things,
                    claimButton = claim.AsMain(),
                    claimButtonText = claim.Phrase(Fill.Inset(22, 0, 22, 4), Skin.Text.Button.Edged(Skin.Gold.Deep)),
                    quickClaimButton = quick,
                    quickClaimButtonText = quick.Text(Fill.Inset(22, 0, 22, 4), Skin.Text.Button.Edged(Skin.Blue.Deep)),
                    quickClaimHint = hint,
                    usesText = popup.Text(Uses, Skin.Text.Value.Sized(30).Edged()),
                    draftText = popup.Phrase(Bottom(30).Inset(60, 0, 60, 0).Up(104), Skin.Text.Small),
                    detailsButton = buttons.Button(Centre(300, 92), Skin.Blue, "battle_royale_results_button"),
                    shareButton = buttons.Button(Centre(260, 92), Skin.Blue, "share"),
                }
            ),
        };
    }
}
