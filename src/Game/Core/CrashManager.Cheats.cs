using Tarnhook.Debug;

namespace Tarnhook;

// For makers: what happens when something fails.
public partial class CrashManager
{
    /// <summary>A single failure is no crash, so it fails for a second.</summary>
    [Cheat(CheatTab.MISC, 2, "TEST CRASH")]
    public async Task TestCrash()
    {
        Game.KilnReporter.Show(false);
        for (int frame = 0; frame < 2 * FramesInARow; frame++)
        {
            Faults.Run(() => throw new InvalidOperationException("Test exception"));
            await Frames.Next();
        }
    }

    [Cheat(CheatTab.MISC, 3, "TEST ERROR")]
    public void TestError() => Log.Error("Test error");

    /// <summary>The game stands still, as if something had hung.</summary>
    [Cheat(CheatTab.MISC, 6, "Force ANR")]
    public void ForceAnr(int seconds = 6)
    {
        Log.Error("Call ANR test.");
        Thread.Sleep(TimeSpan.FromSeconds(Math.Clamp(seconds, 0, 60)));
    }
}
