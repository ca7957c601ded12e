using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Features.Arena;

/// <summary>What the server wants to know of a fight of the arena. Times are in milliseconds.</summary>
public sealed record ArenaStats
{
    public float TotalDamage { get; init; }
    public int Duration { get; init; }
    public bool LineBreak { get; init; }
    public int TimeInComboPerfectRange { get; init; }

    /// <summary>By how much each was multiplied.</summary>
    public IReadOnlyList<float> CriticalStrikes { get; init; } = [];
}

/// <summary>A fish with hit points that the server hands out, and so much time to take them.</summary>
public sealed record ArenaFightTerms : StrikingTerms
{
    /// <summary>Of an unhurt one: this may have been fought before.</summary>
    public required float MaxHp { get; init; }

    /// <summary>Seconds; 0 for as long as it takes.</summary>
    public required float Duration { get; init; }
    public FishingParameters Parameters { get; init; } = FishingParameters.Default;

    /// <summary>Whatever that of ordinary fishing is.</summary>
    const float Difficulty = 60;

    public override IFightRules Begin(in FightStart start) =>
        new ArenaFightRules(
            start with
            {
                Tuning = start.Tuning with
                {
                    MinigameDifficulty = Difficulty,
                    Inertia = Parameters.inertia,
                    ReelTensionImpact = Parameters.tensionImpact,
                },
            },
            this
        );
}

/// <summary>
/// The fish is hurt by time, and by strikes that gather strength while the line is held in the perfect band. It gets away
/// when the time is over, or when the line has been outside the normal band for a second.
/// </summary>
public sealed class ArenaFightRules(in FightStart start, ArenaFightTerms terms) : Struggle(start, terms)
{
    /// <summary>In seconds, outside the normal band and without a break.</summary>
    const double LineHolds = 1;

    /// <summary>In seconds, as a rule.</summary>
    const double CalledBefore = .4;

    readonly Action<FightEvent> tell = start.Tell;
    readonly MinMax perfect = terms.Parameters.combo.perfectRange;
    readonly MinMax normal = terms.Parameters.combo.normalRange;
    readonly List<float> strikes = [];
    double struck;
    double charge;

    // Counted in whole steps: a sum of fractions would come a step late.
    int strained;
    int wasPerfect;
    string? endReason;
    ArenaStats? stats;

    protected override float ComboCenter => (perfect.min + perfect.max) / 2;
    protected override float ComboSize => perfect.max - perfect.min;

    /// <summary>The strikes are worth far more than the time.</summary>
    protected override bool OnlyZoneCounts => terms.HasStrikes;

    /// <summary>The strikes take their place.</summary>
    protected override bool WantsAnswers => false;

    /// <summary>
    /// Where only the zone counts, the button lets go before a pull and reels in again before it ends. So one sees the fish
    /// leap, run or dive as it is called.
    /// </summary>
    protected override FishMove MoveAt(double time) => base.MoveAt(OnlyZoneCounts ? time + CalledBefore : time);

    public override FightFrame Show(FightFrame frame)
    {
        var now = base.Show(frame) with
        {
            FailZones = new(normal.min, 1 - normal.max),
            LineBreakProgress = (float)Math.Min(1, strained * Dt / LineHolds),
            FishMaxHp = terms.MaxHp,
            TimeLeft = terms.Duration > 0 ? (float)Math.Max(0, terms.Duration - Time) : null,
            StrikeCharge = terms.HasStrikes ? (float)charge : null,
            EndReason = endReason,
            Own = stats,
        };
        // And for as long: it is tired of a run or a dive when the hand is called back.
        return OnlyZoneCounts ? now with { Move = now.Told } : now;
    }

    /// <summary>It only tells whether the line is held well: there are no points to gain.</summary>
    internal override void Step(ComboMeter combo) => combo.Step(Magnitude, Dt, ComboSize, 0, 0);

    protected override void Hurt() =>
        FishHp = Math.Max(0, terms.FishHp - (double)terms.FirstStrikeDamage - terms.Damage * Time - struck);

    protected override LineTensionState Feel() =>
        normal.InRange(LineTension) ? LineTensionState.NORMAL
        : LineTension < normal.min ? LineTensionState.WARNING_TOO_LOW
        : LineTensionState.WARNING_TOO_HIGH;

    /// <summary>A line that breaks wins over the last hit, and that over the end of the time.</summary>
    protected override MinigameResult End()
    {
        Charge();
        strained = Warning == LineTensionState.NORMAL ? 0 : strained + 1;
        var (reason, result) =
            strained * Dt >= LineHolds - 1e-6
                ? (
                    MinigameEndReason.LINE_BREAK,
                    Warning == LineTensionState.WARNING_TOO_LOW
                        ? MinigameResult.FAILURE_LINE_TENSION_TOO_LOW
                        : MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH
                )
            : FishHp <= 0 ? (MinigameEndReason.FISH_DEAD, MinigameResult.SUCCESS)
            : terms.Duration > 0 && Time >= terms.Duration - 1e-6 ? (MinigameEndReason.TIME, MinigameResult.FAILURE)
            : ("", MinigameResult.NONE);
        if (result != MinigameResult.NONE)
            (endReason, stats) = (reason, Count(reason == MinigameEndReason.LINE_BREAK));
        return result;
    }

    void Charge()
    {
        if (Combo.IsActive)
            wasPerfect++;
        if (!terms.HasStrikes)
            return;
        charge = Math.Max(0, charge + (Combo.IsActive ? 1 : -1) * terms.StrikeChargeRate * Dt);
        if (charge < 1 - 1e-6)
            return;
        charge = 0;
        // It falls as soon as it has the first strength.
        var multiplier = terms.StrikeMultipliers[0];
        var damage = Math.Min(FishHp, (double)terms.StrikeDamage * multiplier);
        strikes.Add(multiplier);
        struck += damage;
        FishHp -= damage;
        tell(new(FightEventKind.CriticalStrike, (float)damage));
    }

    ArenaStats Count(bool isBroken) =>
        new()
        {
            TotalDamage = (float)(terms.FishHp - FishHp),
            Duration = Milliseconds(Time),
            LineBreak = isBroken,
            TimeInComboPerfectRange = Milliseconds(wasPerfect * Dt),
            CriticalStrikes = strikes,
        };

    /// <summary>Only whole ones count, and a second is never a hair short of its thousand.</summary>
    static int Milliseconds(double seconds) => (int)(seconds * 1000 + .01);
}
