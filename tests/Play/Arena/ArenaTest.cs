using Tarnhook.Engine;
using Tarnhook.Features.Arena;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Rendering;
using Tarnhook.Server.Developers;
using Tarnhook.Tests.Play.Fishing;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play.Arena;

/// <summary>The arena from its button to the points. Pictures of it lie in "out/film/arena" afterwards.</summary>
[Trait("Speed", "Slow")]
public sealed class ArenaTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 22));
    readonly Angler angler;

    public ArenaTest()
    {
        angler = new(played);
        played.ReachMainScreen();
    }

    public void Dispose() => played.Dispose();

    ArenaManager Arena => played.Game.ArenaManager;
    string Water => played.Find<FisheryScene>().Bundle;

    [Fact]
    public void A_steady_hand_wins_and_what_a_lost_fish_has_suffered_stays()
    {
        Assert.False(Arena.AvailabilityModel.IsAvailable);
        string home = Water;
        played.Game.Command("Arenas.Call");
        played.Until(() => Arena.AvailabilityModel.IsAvailable);
        played.Engine.Run(60);
        Shoot("00-main");

        Begin();
        Assert.NotEqual(home, Water);
        Shoot("10-wait");
        angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_ACTION));
        played.Engine.Run(12);
        Shoot("11-bite");
        int next = 2;
        angler.EachFrame = () =>
        {
            if (next < 9 && angler.Is(MinigameStatus.FIGHTING) && angler.Frame.TimeInStatus > 2.7f * (next - 1))
                Shoot($"1{next++}-fight");
        };
        angler.Land();
        angler.EachFrame = null;
        angler.Until(() => angler.Is(MinigameStatus.PULL_OUT));
        played.Engine.Run(40);
        Shoot("19-lift");
        angler.WaitFor<ArenaMinigameOutcomeSuccessWindowState>();
        played.Engine.Run(120);
        Shoot("20-won");
        var caught = Arena.InfoModel.Find(Arena.MinigameMainModel.FishId)!;
        Assert.InRange(caught.CaughtFishPoints, caught.MinPoints, caught.MaxPoints);
        Assert.Equal(1, caught.CatchAmount.Value);
        played.Engine.Tap(played.Find<ArenaMinigameOutcomeSuccessView>().closeButton!);
        played.ReachMainScreen();
        played.Until(() => Water == home);

        Begin();
        angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_ACTION));
        angler.Hold(true);
        angler.Until(() => angler.Fight is not { MinigameResult: MinigameResult.NONE });
        angler.Hold(false);
        angler.WaitFor<ArenaMinigameOutcomeFailWindowState>();
        played.Engine.Run(40);
        Shoot("30-lost");
        string lost = Arena.MinigameMainModel.FishId;
        // It closes by itself.
        played.ReachMainScreen();
        played.Game.FishingManager.DisposeMinigame();
        played.Until(() => Water == home);
        var asked = Arena.GetArenaDashboard("arena");
        played.Until(() => asked.IsCompleted);
        Assert.InRange(Arena.InfoModel.Find(lost)!.Hp.Value, .5f, .99f);
    }

    [Fact]
    public void An_arena_that_closes_during_a_fight_says_so()
    {
        string home = Water;
        played.Game.Command("Arenas.Call");
        played.Until(() => Arena.AvailabilityModel.IsAvailable);
        Begin();
        angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_ACTION));
        played.Game.Command("Maker.Wait", ("hours", 2));
        angler.Land();
        angler.WaitFor<SimplePopupState>();
        played.Engine.Run(60);
        played.Shoot("arena/40-closed");
        played.Engine.Tap(KeyCode.Escape);
        played.ReachMainScreen();
        played.Until(() => Water == home);
        Assert.Null(angler.Fight);
    }

    void Begin()
    {
        played.Choose("arena.title");
        angler.Until(() => played.Window is ArenaMinigameState { IsActive: true });
        angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_CATCH));
    }

    void Shoot(string name) => played.Shoot($"arena/{name}");
}
