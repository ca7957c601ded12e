/*
 * Plays a clan match under OtherDesign and checks that the pearls it displays are the ones that
 * reach the purse. The constructor gives the design to ContentManager before it starts the game,
 * so the test begins on the main screen with that content. The test then joins a clan, reads the
 * rewards tab, tries a closed shortcut, spends one unit of hard currency and collects the reward.
 */
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>A design in which the lowest league has goals and a bar of its own.</summary>
[Trait("Speed", "Slow")]
public sealed class OtherClansTest : IDisposable
{
    readonly PlayedGame played;

    public OtherClansTest()
    {
        ContentManager.PrepareAhead(Task.FromResult(OtherDesign.Content));
        played = new(new Trial(Level: 20), design: OtherDesign.Content);
        played.ReachMainScreen();
    }

    public void Dispose() => played.Dispose();

    [Fact]
    public void What_a_match_shows_is_what_comes()
    {
        played.Game.Command("Membership.Join", ("clan", "2"));
        MainThread.Forget(played.Game.ClanEventManager.Open());
        played.UntilOpen<ClanEventsWindowState>();
        var match = played.Game.ClanEventManager.MainEventModel!;
        Assert.Equal("spend", match.TargetGroups[0].Goals[0].Id);
        played.Find<TabPages>().Selected.Value = "rewards";
        played.Engine.Run(60);
        played.Shoot("other-clans-rewards");
        Assert.Contains(Words(), word => word.Contains($"{OtherClans.Pearls}"));

        // A way that is closed says why.
        played.Game.ClanEventManager.OpenShortcut(match.TargetGroups[0].Goals.First(goal => goal.Id == "chest"), match);
        played.Until(() => Words().Contains(Phrasel.GetPhrasel("bingo_not_available")));

        // Read before the spending, because the sum at the end counts that unit too.
        int before = Purse.Amount;
        played.Game.Command("Wallet.Take", ("resource", "HARD_CURRENCY"), ("amount", "1"));
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<RewardsWindowState>();
        played.Engine.Run(60);
        played.Shoot("other-clans-reward");
        played.ReachMainScreen();
        // One unit went out and the pearls came in: a purse of 50 with 10 pearls would have to end
        // at 50 - 1 + 10 = 59.
        Assert.Equal(before - 1 + OtherClans.Pearls, Purse.Amount);
    }

    ResourceModel Purse => played.Game.PlayerManager.Player.Resources.HardCurrency;

    /// <summary>
    /// Gathers the labels anew on each call, so a polling caller sees texts that appeared since.
    /// Hidden labels are not filtered out.
    /// </summary>
    static IEnumerable<string> Words()
    {
        List<Label> words = [];
        SceneTree.Top.All(words);
        return words.Select(each => each.Text);
    }
}
