using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Rewards;

/// <summary>How a reward looks that has just been won: its things in a light, and one golden button.</summary>
static class RewardsWindowLayout
{
    const float ItemScale = 1.35f;

    [Window(typeof(RewardsWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<MainRewardsView> Window = new("rewards/window", Build);

    static MainRewardsView Build(Node ui)
    {
        ui.Box(Fill, Skin.Shade);
        var stage = ui.Stage();
        var all = stage.Child(Fill, "Reward");
        var shine = all.Picture(Centre(1240, 1240), "ui/shine");
        shine.CatchesPointer = false;
        shine.Tint = Skin.Sun with { A = .5f };
        var ribbon = all.Ribbon(Top(96).Wide(900).Up(-176), "");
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
                    rewardListView = List(all.Child(Fill.Inset(120, 370, 120, 290), "Things")),
                    claimButton = all.PhraseButton(Bottom(104).Wide(440).Up(152), Skin.Gold, "claim"),
                    quickClaimButton = quick,
                    quickClaimButtonText = quick.Text(Fill.Inset(22, 0, 22, 4), Skin.Text.Button.Edged(Skin.Blue.Deep)),
                }
            ),
        };
    }

    static RewardListView List(Node place)
    {
        // Larger than in other windows: here they are the whole point.
        var inner = place.Child(Centre(1680 / ItemScale, 420 / ItemScale), "Large");
        inner.Scale = new(ItemScale);
        return inner.Add(
            new RewardListView
            {
                rewardElement = RewardElements.Element,
                rewardsContainer = inner.CentredList(Fill, 26),
                claimAnimationInterval = .12f,
            }
        );
    }
}
