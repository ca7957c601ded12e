using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Rewards;

/// <summary>How a reward looks that has just been won: its things in a light, and one golden button.</summary>
static class RewardsWindowLayout
{
    [Window(typeof(RewardsWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<MainRewardsView> Window = new("rewards/window", Build);

    static MainRewardsView Build(Node ui)
    {
        var all = Winnings.Ground(ui);
        var ribbon = all.Ribbon(Top(96).Wide(900).Up(-176));
        var subtitle = all.Text(Top(56).Wide(1100).Up(-300), Skin.Text.Heading.Edged());
        var quick = all.Button(Bottom(92).Wide(420).Up(40), Skin.Blue);
        ui.PopsUp(all);
        return new()
        {
            rewardsInfoView = all.Add(
                new RewardsInfoView
                {
                    titleText = ribbon,
                    subtitleText = subtitle,
                    rewardListView = Winnings.List(all, 466, -36),
                    claimButton = all.Button(Bottom(104).Wide(440).Up(152), Skin.Gold, "claim"),
                    quickClaimButton = quick,
                    quickClaimButtonText = quick.Text(Fill.Inset(22, 0, 22, 4), Skin.Text.Button.Edged(Skin.Blue.Deep)),
                }
            ),
        };
    }
}
