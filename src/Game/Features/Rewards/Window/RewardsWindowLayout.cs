using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Rewards;

/// <summary>How a reward looks that has just been won: its things in a light, and one golden button.</summary>
static class RewardsWindowLayout
{
    [Window(typeof(RewardsWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<MainRewardsView> Window = new("rewards/window", Build)
    {
        Open = Examples.Window<RewardsWindowState, ClaimableRewardModel>(game =>
            game.RewardManager.Create(game.Reward())
        ),
    };

    static MainRewardsView Build(Node ui)
    {
        var all = Winnings.Ground(ui);
        var jackpot = all.Picture(Centre(1500, 1500), "ui/shine");
        (jackpot.CatchesPointer, jackpot.Tint) = (false, Skin.Gold.Light with { A = .75f });
        var ribbon = all.Ribbon(Top(96).Wide(900).Up(-146));
        var source = all.Put(RewardSourceIconElement.Element, Top(130).Wide(130).Up(-22));
        var subtitle = all.Text(Top(56).Wide(1100).Up(-262), Skin.Text.Heading.Edged());
        var claim = all.Button(Bottom(104).Wide(440).Up(136), Skin.Gold);
        var quick = all.Button(Bottom(84).Wide(420).Up(28), Skin.Blue);
        quick.Hint(Spot(1, .5f, 60, 60).Along(74), "quick_rewards_claim_tooltip", TooltipPosition.AboveMiddle);
        ui.PopsUp(all);
        return new()
        {
            rewardsInfoView = all.Add(
                new RewardsInfoView
                {
                    titleText = ribbon,
                    subtitleText = subtitle,
                    rewardSourceIcon = source,
                    jackpotStateSwitch = all.Switch("Jackpot", "None").Show(jackpot, "Jackpot"),
                    noRewardsText = all.Phrase(Centre(1100, 200), Skin.Text.Heading.Edged(), "rewards.none"),
                    rewardListView = Winnings.List(all, 494, -36),
                    claimButton = claim.AsMain(),
                    claimButtonText = claim.Phrase(Fill.Inset(22, 0, 22, 4), Skin.Text.Button.Edged(Skin.Gold.Deep)),
                    quickClaimButton = quick,
                    quickClaimButtonText = quick.Text(Fill.Inset(22, 0, 22, 4), Skin.Text.Button.Edged(Skin.Blue.Deep)),
                    draftText = all.Phrase(Bottom(30).Wide(900).Up(-6), Skin.Text.Small, "rewards.choicesLeft"),
                    detailsButton = all.Button(
                        Bottom(92).Wide(340).Along(-420).Up(144),
                        Skin.Blue,
                        "battle_royale_results_button"
                    ),
                    shareButton = all.Button(Bottom(92).Wide(340).Along(420).Up(144), Skin.Blue, "share"),
                }
            ),
        };
    }
}
