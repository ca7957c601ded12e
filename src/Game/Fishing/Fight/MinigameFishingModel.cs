using System.Numerics;
using Tarnhook.Fishing.Fight.Simulation;

namespace Tarnhook.Fishing.Fight;

/// <summary>Rod, reel and line of a fight.</summary>
public sealed class MinigameFishingModel(MinigameContentModel content) : UpdatableModel
{
    FightFrame frame;
    double frameRates;
    int frames;

    public string CongratulationText { get; } = content.RandomCongratulationText;
    public float WaitForActionMaxTime => content.WaitForActionMaxTime;
    public float MinigameLineMax { get; private set; }
    public float LineBreakDuration { get; private set; }

    /// <summary>A beginner's line is in danger, and time waits for him.</summary>
    public bool IsPaused => frame.IsHeld;
    public bool InputPressed => frame.InputPressed;
    public Vector2 TargetReelTension => new(frame.TargetReelTension, 0);
    public Vector2 ReelTension => new(frame.ReelTension, 0.5f);
    public float ReelSpeed => frame.ReelSpeed;
    public float RodLineTension => frame.RodLineTension;

    /// <summary>On the fishing ground: x and z from -1 to 1.</summary>
    public Vector3 FishPosition => new(frame.FishPosition.X, 0, frame.FishPosition.Y);
    public float PullInProgress => frame.Status == MinigameStatus.PULL_IN ? frame.StatusProgress : 0;
    public LineTensionState LineTensionState => frame.LineTensionState;

    /// <summary>0 for a sound line, 1 when it breaks.</summary>
    public float LineBreakProgress => frame.LineBreakProgress;
    public int LineTensionTooLowWaningShownNumber => frame.WarningsTooLow;
    public int LineTensionTooHighWaningShownNumber => frame.WarningsTooHigh;
    public int MeanFPS => frames == 0 ? 0 : (int)Math.Round(frameRates / frames);

    public void AddFPSMeasure(float framesPerSecond)
    {
        frameRates += framesPerSecond;
        frames++;
    }

    internal void Update(FightTerms terms) =>
        (MinigameLineMax, LineBreakDuration) = (terms.LineMax, terms.LineBreakDuration);

    internal void Show(in FightFrame now) => frame = now;
}
