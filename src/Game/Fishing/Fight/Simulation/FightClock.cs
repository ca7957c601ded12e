namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>Lets a fight keep pace with real time. A stall costs the player nothing: the fight waits for the picture.</summary>
public sealed class FightClock(FightSimulation fight)
{
    /// <summary>More than this is never made up for at once.</summary>
    public const double LongestCatchUp = 0.1;

    FightFrame before = fight.Frame;
    double owed;

    public FightSimulation Fight { get; } = fight;
    public bool IsPaused { get; set; }

    /// <summary>The moment to draw, which may lie between two steps.</summary>
    public FightFrame Frame => FightFrame.Between(before, Fight.Frame, (float)(owed / FightSimulation.StepSeconds));

    /// <param name="seconds">real time since the last call</param>
    public void Advance(double seconds)
    {
        if (IsPaused || !(seconds > 0))
            return;
        owed += Math.Min(seconds, LongestCatchUp);
        while (owed >= FightSimulation.StepSeconds)
        {
            owed -= FightSimulation.StepSeconds;
            before = Fight.Frame;
            Fight.Step();
        }
    }
}
