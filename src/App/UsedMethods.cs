using System.Runtime;
using Tarnhook.Engine;

namespace Tarnhook.App;

/// <summary>
/// The runtime notes down which methods the game calls, and makes them ready on another core the next time. The notes lie
/// beside the program that they fit; where nothing may be written there are none.
/// </summary>
static class UsedMethods
{
    public static void PrepareStart() => Prepare("start.methods");

    /// <summary>
    /// From the first cast on there are notes of their own. The fish is on its way then, and who only looks in without
    /// fishing leaves those of his last catch as they are.
    /// </summary>
    public static async Task PrepareFirstFish()
    {
        await Frames.Until(() => Game.Instance?.FishingManager is { IsMinigameActive: true });
        Prepare("fishing.methods");
    }

    /// <summary>What was noted down until now is written.</summary>
    static void Prepare(string notes)
    {
        ProfileOptimization.SetProfileRoot(AppContext.BaseDirectory);
        // It reads them at once, which takes a moment.
        Task.Run(() => ProfileOptimization.StartProfile(notes));
    }
}
