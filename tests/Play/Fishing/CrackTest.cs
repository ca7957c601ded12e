using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Player;
using Tarnhook.Rules.Fight;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>Whoever misses a move learns why the line cracks, and what to do at the next one.</summary>
[Trait("Speed", "Slow")]
public sealed class CrackTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 12));

    public void Dispose() => played.Dispose();

    /// <summary>A fish that the player knows well. It runs again and again, and the next ring closes before the last run is over.</summary>
    sealed class RunningProtocol(Game game, string fish) : MinigameProtocol(game)
    {
        public override Task<MinigameModel> CreateMinigame(MinigameInitModel init, bool release, bool effects) =>
            Task.FromResult(Minigame = new(Game.FishingManager.DefaultMinigame, init, release, effects));

        public override Task<FightTerms> OnStartFishing()
        {
            var terms = new FightTerms
            {
                Threads = 3,
                LineBreakDuration = 60,
                Aggression =
                [
                    new(0, 0),
                    .. Enumerable
                        .Range(1, 20)
                        .SelectMany(i =>
                            (AggressionPoint[])
                                [
                                    new(2.5f * i, 0),
                                    new(2.5f * i + .01f, 1),
                                    new(2.5f * i + 2, 1),
                                    new(2.5f * i + 2.01f, 0),
                                ]
                        ),
                ],
            };
            Minigame.StartFishing(terms, new(fish, 1));
            return Task.FromResult(terms);
        }

        public override Task<bool> OnFinishFishing()
        {
            Minigame.FinishFishing(false);
            return Task.FromResult(false);
        }
    }

    [Fact]
    public void The_first_crack_explains_itself_and_the_words_come_back()
    {
        played.ReachMainScreen();
        var angler = new Angler(played);
        var water = played.Game.FisheryManager.CurrentFisheryModel!;
        var runner = water.ContentItem.Fish.First(fish => fish.Tags.Contains("runs"));
        played.Game.Command("ForcedFish.Force", ("fish", runner.Id), ("weight", .01f));
        angler.Catch();
        played.Game.GameStateMachine.BackToMainscreen();
        angler.Until(() => angler.Fight is null);
        played.ReachMainScreen();
        Assert.True(IsTold(angler, water, runner.Id));
        // Known by now.
        Assert.False(IsTold(angler, water, runner.Id));
    }

    /// <summary>Lets go now and then in the first run, and never again.</summary>
    bool IsTold(Angler angler, FisheryModel water, string fish)
    {
        angler.Fishing.StartMinigame(MinigameInitModel.FromMainScreen(water), new RunningProtocol(played.Game, fish));
        angler.Until(() => angler.Fight is not null);
        angler.WaitForBite();
        angler.Hold(true);
        angler.Until(() => angler.Frame.Move == FishMove.Run);
        var words = played.Find<FishMoveElement>().sign;
        Assert.False(words.Active);
        angler.Until(() =>
        {
            angler.Hold(angler.Frame.TimeInStatus * 2 % 1 > .8f);
            return angler.Frame.TornThreads == 1;
        });
        played.Engine.Run(2);
        var isTold = played.Find<TensionElement>().crackAdvice.Active;
        angler.Until(() => words.Active);
        Assert.Equal(1, angler.Frame.TornThreads);
        angler.Hold(true);
        angler.WaitFor<MinigameOutcomeFailedState>();
        angler.Hold(false);
        played.Engine.Run(30);
        played.Engine.Tap(played.Find<MinigameOutcomeFailedWindow>().closeButton);
        angler.Until(() => angler.Fight is null);
        played.ReachMainScreen();
        return isTold;
    }
}
