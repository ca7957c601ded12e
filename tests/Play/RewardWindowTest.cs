using System.IO.Enumeration;
using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

public sealed class RewardWindowTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(10));

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_reward_that_was_taken_leaves_also_when_something_has_opened_over_it()
    {
        played.ReachMainScreen();
        var game = played.Game;
        var rewards = game.GameStateMachine.ChangeState<RewardsWindowState, ClaimableRewardModel>(
            game.RewardManager.Create(game.Reward())
        );
        played.UntilOpen<RewardsWindowState>();
        played.Engine.Run(60);
        played.Engine.Tap(played.Find<RewardsInfoView>().claimButton);
        // Somebody has pressed a plus just before, and the answer comes now.
        game.PopupsManager.OpenOkPopup("ok", "ok");
        played.UntilOpen<SimplePopupState>();
        played.Engine.Run(600);
        Assert.IsType<SimplePopupState>(played.Window);
        game.GameStateMachine.RemoveLastState();
        played.UntilOpen<MainScreenWindowState>();
        Assert.True(rewards.IsDestroyed);
    }

    /// <summary>Names such as "Braided line" leave players guessing.</summary>
    [Theory]
    [InlineData("line.buff", "The line bears a quarter more")]
    [InlineData("level.30", "Golden worm: Bait for golden fish\nMagic potion: All cards that a lure of your choice *")]
    [InlineData("level.32", "Evening voucher: Charges a rod*")]
    [InlineData("level.37", "Perk voucher: Draws a strong perk*")]
    // Several packs with a choice: there is something to say about them, too.
    [InlineData("level.40", "Golden shrimp: Bait for golden fish\nMagic potion: *")]
    public void What_is_won_says_what_it_does(string pack, string uses)
    {
        played.ReachMainScreen();
        MainThread.Forget(played.Game.RewardManager.AddDebugPack(pack));
        played.UntilOpen<RewardsWindowState>();
        var told = played.Find<RewardsInfoView>().usesText;
        Assert.True(told.Node.ActiveInTree);
        string text = told.Text;
        Assert.True(FileSystemName.MatchesSimpleExpression(uses, text), text);
    }
}
