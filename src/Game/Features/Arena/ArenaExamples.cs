using Tarnhook.Fishing.Fight;

namespace Tarnhook.Features.Arena;

/// <summary>Fights in the arena for the pictures of its windows: it need not be open on that day.</summary>
static class ArenaExamples
{
    /// <param name="wins">By a steady hand; else the line breaks.</param>
    public static Action Fight(bool wins) => Examples.In(game => MainThread.Forget(Fight(game, wins)));

    static async Task Fight(Game game, bool wins)
    {
        game.Command("Arenas.Call");
        await Frames.Until(() => game.IsDestroyed || game.ArenaManager.AvailabilityModel.IsAvailable);
        game.ArenaManager.OpenCurrentArena();
        var fishing = game.FishingManager;
        for (bool? isCaught = null; isCaught is null && !game.IsDestroyed; await Frames.Next())
        {
            if (fishing is not { CurrentMinigame: { } fight, CurrentManager.Frame: var frame })
                continue;
            var pulls = !wins || fight.Status != MinigameStatus.FIGHTING || frame.LineTension < frame.ComboCenter;
            fishing.TensionChanged(new(pulls ? 1 : 0, .5f));
            isCaught = frame.Caught;
        }
    }
}
