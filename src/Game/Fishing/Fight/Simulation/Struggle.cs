using System.Numerics;
using Tarnhook.Rules;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>The fight proper, from the strike until the fish is beaten or the line breaks.</summary>
/// <remarks>The fish tires by time alone. What the player does decides whether the line holds, and what the catch is worth.</remarks>
internal sealed class Struggle
{
    const double Dt = FightSimulation.StepSeconds;

    /// <summary>How much the pull of a fish changes in a second when it jumps, and the seconds until it can again.</summary>
    const double LeapHaste = 3.3;
    const double LeapRest = 1.5;

    readonly FightTuning tuning;
    readonly FightTerms terms;
    readonly SeededDice looks;
    readonly Action<FightEvent> tell;
    readonly DefaultMinigameAggressionChartModel chart;
    readonly MinigameFishPositionDuringFishingModel swim;
    readonly int longestStrain;

    int steps;
    int strain = -1;
    double unshownDamage;
    double sinceDamage;
    double nextDamage;
    double sinceLeap;
    float force;
    float forceBefore;

    public Struggle(FightTuning tuning, FightTerms terms, Vector2 fish, SeededDice looks, Action<FightEvent> tell)
    {
        (this.tuning, this.terms, this.looks, this.tell) = (tuning, terms, looks, tell);
        chart = new(terms.Aggression);
        swim = new(fish, tuning.MaxFightingFishSpeed, looks);
        FishPosition = fish;
        Combo = new(tuning.Combo, terms);
        // Counted in whole steps, so that a strain of exactly the allowed length still holds.
        longestStrain = (int)Math.Floor(terms.LineBreakDuration * FightSimulation.StepsPerSecond + 1e-3);
        nextDamage = looks.Between(tuning.MinTimeToTakeDamage, tuning.MaxTimeToTakeDamage);
        FishHp = Math.Max(0, terms.FishHp - (double)terms.FirstStrikeDamage);
        tell(new(FightEventKind.FirstStrike, (float)(terms.FishHp - FishHp)));
    }

    public ComboMeter Combo { get; }
    public double FishHp { get; private set; }
    public float LineTension { get; private set; } = 0.5f;
    public float Magnitude => 2 * Math.Abs(LineTension - tuning.Combo.MultiplierCenter);
    public float ReelTension { get; private set; }
    public float ReelSpeed { get; private set; }
    public float RodLineTension { get; private set; }
    public LineTensionState Warning { get; private set; }
    public int WarningsTooLow { get; private set; }
    public int WarningsTooHigh { get; private set; }
    public float BreakProgress => strain < 0 ? 0 : Math.Min(1, strain / (float)Math.Max(1, longestStrain));
    public Vector2 FishPosition { get; private set; }
    public Vector2 FishSwim => swim.Position;

    /// <summary>Time stands still for a beginner whose line is in danger; tension and reel still move, so that he can mend it.</summary>
    public bool IsHeld => terms.IsWarningTutorial && Warning != LineTensionState.NORMAL;

    /// <returns>How the fight ended in this step, or none.</returns>
    public MinigameResult Step(float targetReelTension, bool pressed)
    {
        var held = IsHeld;
        if (!held)
            steps++;
        Pull(targetReelTension);
        if (!held)
        {
            // From the count of steps, not by adding up: the last hit falls exactly when it is due.
            var beforeHit = FishHp;
            FishHp = Math.Max(0, terms.FishHp - (double)terms.FirstStrikeDamage - terms.Damage * steps * Dt);
            CountCombo();
            MoveRod(pressed);
            ShowDamage(beforeHit - FishHp);
            MoveFish();
            Leap();
        }
        Warn();
        return End();
    }

    void Pull(float targetReelTension)
    {
        forceBefore = force;
        force = chart.GetForce((float)(steps * Dt), false);
        var pull = tuning.ReelTensionImpact * ReelTension + (1 - tuning.ReelTensionImpact) * force;
        LineTension = pull * tuning.MinigameDifficulty / terms.LineMax + 0.5f;
        ReelTension += (targetReelTension - ReelTension) * Math.Clamp((float)(tuning.Inertia * Dt), 0, 1);
    }

    void CountCombo()
    {
        var (multiplier, active, full) = (Combo.Multiplier, Combo.IsActive, IsComboFull());
        Combo.Step(Magnitude, Dt);
        if (Combo.IsActive != active)
            tell(new(Combo.IsActive ? FightEventKind.ComboEntered : FightEventKind.ComboLeft));
        if (Combo.Multiplier > multiplier)
            tell(new(FightEventKind.ComboGrew, Combo.Multiplier));
        if (!full && IsComboFull())
            tell(new(FightEventKind.ComboFull));
    }

    bool IsComboFull() => terms.MaxComboFraction > 0 && Combo.Fraction >= terms.MaxComboFraction;

    void MoveRod(bool pressed)
    {
        RodLineTension += ((pressed ? 1 : 0) - RodLineTension) * 0.15f;
        if (pressed)
            ReelSpeed = RodLineTension < 0.25f ? 0.5f : 0;
        else
            ReelSpeed += (0.1f - ReelSpeed) * 0.1f;
    }

    void ShowDamage(double damage)
    {
        unshownDamage += damage;
        sinceDamage += Dt;
        if (sinceDamage <= nextDamage)
            return;
        tell(new(FightEventKind.Damage, (float)unshownDamage));
        (unshownDamage, sinceDamage) = (0, 0);
        nextDamage = looks.Between(tuning.MinTimeToTakeDamage, tuning.MaxTimeToTakeDamage);
    }

    void MoveFish()
    {
        swim.Update((float)Dt);
        var tired = terms.FishHp > 0 ? (float)(1 - FishHp / terms.FishHp) : 1;
        var place = new Vector2(Math.Clamp(2 * LineTension - 1, -1, 1), 1 - 1.9f * tired);
        FishPosition += (place - FishPosition) * 0.15f;
    }

    void Leap()
    {
        sinceLeap += Dt;
        if (sinceLeap < LeapRest || Math.Abs(force - forceBefore) < LeapHaste * Dt)
            return;
        sinceLeap = 0;
        tell(new(FightEventKind.Leap));
    }

    void Warn()
    {
        var now =
            Magnitude <= 1 - tuning.MinigameWarningWidth ? LineTensionState.NORMAL
            : LineTension < tuning.Combo.MultiplierCenter ? LineTensionState.WARNING_TOO_LOW
            : LineTensionState.WARNING_TOO_HIGH;
        if (now == Warning)
            return;
        Warning = now;
        switch (now)
        {
            case LineTensionState.WARNING_TOO_LOW:
                WarningsTooLow++;
                tell(new(FightEventKind.TensionTooLow));
                break;
            case LineTensionState.WARNING_TOO_HIGH:
                WarningsTooHigh++;
                tell(new(FightEventKind.TensionTooHigh));
                break;
            default:
                tell(new(FightEventKind.TensionFine));
                break;
        }
    }

    MinigameResult End()
    {
        if (FishHp <= 0)
            return MinigameResult.SUCCESS;
        strain = Magnitude > 1 && !terms.IsWarningTutorial ? strain + 1 : -1;
        return strain <= longestStrain ? MinigameResult.NONE
            : LineTension < 0.5f ? MinigameResult.FAILURE_LINE_TENSION_TOO_LOW
            : MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH;
    }
}
