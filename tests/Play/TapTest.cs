using Tarnhook.Engine;
using Tarnhook.Features.Achievements;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Rewards;
using Tarnhook.Framework.Root;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>Things that only say that they were tapped, wherever they are shown.</summary>
public sealed class TapTest : IDisposable
{
    readonly PlayedGame played = new(new(Level: 16));

    public void Dispose() => played.Dispose();

    [Fact]
    public void The_perks_beside_a_rod_tell_what_they_do()
    {
        played.ReachMainScreen();
        var perks = played.Game.FisheryManager.GetFishery("lake")!.ExtendedGearModel!.AvailablePerks.Take(2);
        played.Game.GearManager.OpenRodInfo(
            played.Game.PlayerManager.Player.Backpack.Rods.First(),
            [.. perks.Select(BasePerkModel.Random)]
        );
        played.UntilOpen<RodInfoWindowState>();
        played.Engine.Tap(played.Find<ExtendedGearPerksPreviewElement>().button);
        played.UntilOpen<PerkListPopupState>();
    }

    [Fact]
    public void A_prize_for_which_its_window_has_no_other_use_says_what_it_is()
    {
        played.ReachMainScreen();
        played.Game.AchievementManager.OpenAchievementsWindow();
        played.UntilOpen<AchievementsWindowState>();
        played.Engine.Run(60);
        var prize = played.Find<AchievementsView>().Below<BaseRewardElement>()!;
        // Coins are only named; a badge, or a pack, has a window of its own.
        played.Press(
            () => prize.button,
            () =>
                played.Window is not AchievementsWindowState
                || prize.ControlAccess!.Overlay is OverlayView { TooltipControl.IsTooltipVisible: true }
        );
    }

    [Fact]
    public void A_lure_among_rewards_shows_its_card()
    {
        played.ReachMainScreen();
        var game = played.Game;
        game.GameStateMachine.ChangeState<RewardsPreviewState, RewardsPreviewModel>(
            new()
            {
                Rewards = game
                    .RewardManager.Create(
                        new()
                        {
                            id = 1,
                            mainPart = new()
                            {
                                id = 1,
                                lures =
                                {
                                    new ClaimableRewardItem { id = game.Lure().Id, amount = 3 },
                                },
                            },
                        }
                    )
                    .Summary.Items.Select(item => new ClaimableRewardItemModelWrapper(item)),
            }
        );
        played.UntilOpen<RewardsPreviewState>();
        played.Engine.Run(40);
        played.Engine.Tap(
            played.Find<RewardsPreviewView>().rewardsListView.Node.Below<RewardElementWithAction>()!.button!
        );
        played.UntilOpen<LureCardPopupState>();
        played.Engine.Run(40);
        played.Shoot("taps/lure");
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<RewardsPreviewState>();
    }
}
