/*
 * Shows the summary of a duel whose player is held in his league until a water is reached, and
 * checks that the window can explain this. The constructor alters a loaded design before the game
 * starts. The test plays no duel: it fills in the final message by hand, feeds it to a DuelModel
 * and opens the summary with that.
 */
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Duels;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>A design whose second league asks for a water, and in which hooks have nothing to do with leagues.</summary>
[Trait("Speed", "Slow")]
public sealed class OtherLeaguesTest : IDisposable
{
    readonly PlayedGame played;

    public OtherLeaguesTest()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        // Has to be done before the design is handed on, since ContentManager and PlayedGame both
        // get this same object. Without a league called "brook" this line throws.
        design.Root.leagueTable.Find(league => league.id == "brook")!.minimalFishery = "ocean";
        design.Root.abOptions.RemoveAll(option => option.id == "duelHookAmountNewCalculationEnabled");
        ContentManager.PrepareAhead(Task.FromResult(design));
        played = new(new Trial(Level: 20), design: design);
        played.ReachMainScreen();
    }

    public void Dispose() => played.Dispose();

    [Fact]
    public void The_result_of_a_duel_says_which_water_the_next_league_waits_for()
    {
        // The trophies rise by 27, from 131 to 158, yet the league stays "pond" and the limit is
        // reached, which is the case the summary has to explain.
        var end = new DuelFinishedMessage
        {
            fisheryId = "lake",
            previousThropies = 131,
            finishThropies = 158,
            previousLeague = "pond",
            finishLeague = "pond",
            reachLimit = true,
            playerEarnedAnchors = 3,
            opponentExtendedGearInfo = new(),
            opponentCard = new()
            {
                generalInfo = new() { id = "7", name = "Otter" },
            },
        };
        end.fishIds.AddRange(["perch", "pike"]);
        var duel = new DuelModel(played.Game);
        duel.Update(played.Game, end, null, null);
        played.Game.GameStateMachine.ChangeState<DuelSummaryWindowState, DuelModel>(duel);
        played.UntilOpen<DuelSummaryWindowState>();
        var window = played.Find<DuelSummaryWindow>();
        played.Until(() => window.rank.asked.Node.ActiveInTree);
        played.Engine.Run(60);
        played.Shoot("duel-league-locked");

        List<TkButton> buttons = [];
        window.scene.player.Node.All(buttons);
        // Takes the last button in the order the tree yields them, so a button added behind it on
        // the player's side would be tapped instead.
        played.Engine.Tap(buttons[^1]);
        played.Until(() =>
        {
            // A new list for each poll, as the explanation only appears some time after the tap.
            List<Label> words = [];
            SceneTree.Top.All(words);
            return words.Exists(each => each.Text.Contains("Most for a win"));
        });
    }
}
