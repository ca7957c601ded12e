/*
 * Walks through the arena against a server whose answers leave most fields unset. Plain holds
 * those answers and is added to the connection before the arena is called, so that the dashboard,
 * the ranking and the fishing are fed by it. The test opens the windows of the dashboard one after
 * another, coming back with Escape, and then fishes until the fight ends in the window of failure.
 */
using Tarnhook.Debug;
using Tarnhook.Engine;
using Tarnhook.Features.Arena;
using Tarnhook.Fishing.Fight;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Tests.Play.Fishing;

namespace Tarnhook.Tests.Play.Arena;

/// <summary>The arena of a server that tells no more than it must.</summary>
[Trait("Speed", "Slow")]
public sealed class OtherServerTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 22));

    public void Dispose() => played.Dispose();

    /// <summary>
    /// Answers four requests with fixed replies, whatever the request says. The messages are built
    /// by hand, so a field not named here keeps its default, and the client has to cope with that.
    /// </summary>
    sealed class Plain : StubRequestProcessor
    {
        public Plain()
        {
            var arena = new Protocol.Arena { arenaId = "arena.1", status = Protocol.Arena.Status.ACTIVE };
            // One fish is locked by a lock that says nothing about itself, the other is open. The
            // goals button later leads to the window of a locked fish, which must stand up to the
            // empty lock.
            arena.fishes.Add(
                new()
                {
                    fishId = "arena.mahi",
                    rarityId = "common",
                    locked = true,
                    locks = { new ArenaFishLock() },
                }
            );
            arena.fishes.Add(new() { fishId = "arena.wahoo", rarityId = "rare" });
            var gear = new ArenaGear
            {
                rodAssetsId = "tidebreaker-1",
                rodDetailsId = "tidebreaker-1",
                resetPrice = new(),
                upgradePrice = new(),
                bonusRedrawPrice = new(),
            };
            Answer<ArenaDashboardRequest>(_ => [new ArenaDashboardReply { arena = arena, gear = gear }]);
            Answer<ArenaRankingRequest>(_ => [new ArenaRankingReply()]);
            Answer<ArenaStartFishingRequest>(_ =>
                [
                    new ArenaStartFishingReply
                    {
                        // The fish is the open one of the two, with 100 points of health and a
                        // fight of 2000 milliseconds. The first aggression point leaves even its
                        // time unset.
                        status = ArenaStartFishingReply.Status.SUCCESS,
                        fishId = "arena.wahoo",
                        currentHp = 100,
                        minigameLengthMillis = 2000,
                        aggressionPoints =
                        {
                            new FishAggression(),
                            new FishAggression { time = 5 },
                        },
                    },
                ]
            );
            // The reply is an escape however the fight went, so the test lands the fish and still
            // expects the window of failure.
            Answer<ArenaFinishFishingRequest>(_ =>
                [new ArenaFinishFishingReply { status = ArenaFinishFishingReply.Status.FISH_ESCAPED }]
            );
        }
    }

    [Fact]
    public void It_can_be_walked_through_and_fished_in()
    {
        played.ReachMainScreen();
        Prefs.Set("arenaOpenedTutorialOnFirstEnter", 1);
        // Must come before the call of the arena, or the dashboard would be filled by other
        // answers than these.
        played.Game.ConnectionManager.Add(new Plain());
        played.Game.Command("Arenas.Call");
        played.Until(() => played.Game.ArenaManager.AvailabilityModel.IsAvailable);
        played.Choose("arena.title");
        played.UntilOpen<ArenaDashboardState>();
        var home = played.Find<ArenaDashboardView>();
        // Nobody has said when it ends.
        Assert.False(home.timer.Node.Active);

        played.Engine.Tap(home.goalsButton);
        played.UntilOpen<ArenaLockedFishWindowState>();
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<ArenaDashboardState>();
        played.Engine.Tap(home.rankingButton);
        played.UntilOpen<ArenaRankingState>();
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<ArenaDashboardState>();
        played.Engine.Tap(home.rod.button);
        played.UntilOpen<ArenaRodWindowState>();
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<ArenaDashboardState>();

        played.Engine.Run(60);
        played.Engine.Tap(KeyCode.Space);
        played.UntilOpen<ArenaFisheryState>();
        played.Engine.Run(60);
        // The first Space led from the dashboard to the fishery, this one starts the fishing
        // there. The angler then waits until the minigame asks for an action before he lands.
        played.Engine.Tap(KeyCode.Space);
        Angler angler = new(played);
        angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_ACTION));
        angler.Land();
        angler.WaitFor<ArenaMinigameOutcomeFailWindowState>();
        played.UntilOpen<ArenaFisheryState>();
    }
}
