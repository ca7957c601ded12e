using System.Numerics;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;

namespace Tarnhook.Features.Monsters;

/// <summary>What the server wants to know of a fight with a monster. Times are in milliseconds.</summary>
public sealed record MonsterStats
{
    public float TotalDamage { get; init; }
    public bool LineBreak { get; init; }
    public int Duration { get; init; }
    public int TimeInTooLow { get; init; }
    public int TimeInNormal { get; init; }
    public int TimeInPerfect { get; init; }
    public int TimeInTooHigh { get; init; }

    /// <summary>By how much each was multiplied.</summary>
    public IReadOnlyList<float> CriticalStrikes { get; init; } = [];
}

/// <summary>What the panels of such a fight show besides the rest.</summary>
/// <param name="Fish">Where the monster is, from 0 (left) to 1.</param>
/// <param name="Aim">Where the rod is.</param>
/// <param name="Band">How far from the monster it may be, and how far at best.</param>
/// <param name="Stats">None before it has ended.</param>
public sealed record MonsterMoment(
    float Fish,
    float Aim,
    (float Normal, float Perfect) Band,
    ComboState State,
    bool IsTired,
    MonsterStats? Stats
);

/// <summary>What the rod takes from a monster: in a second, when it bites, and with a strike that gathers so many seconds.</summary>
public sealed record MonsterRod(
    int Dps,
    int InitialDamage,
    int StrikeDamage,
    IReadOnlyList<float> StrikeMultipliers,
    float ChargeLoadDuration
);

/// <summary>A monster, half tired already, that wants to be followed.</summary>
public sealed record MonsterFightTerms : StrikingTerms
{
    /// <summary>All its strength: once it has that again, it is gone.</summary>
    public required float MaxHp { get; init; }

    /// <summary>The way that it swims.</summary>
    public required IReadOnlyList<FishMovementPoint> Movement { get; init; }
    public MinMax PerfectRange { get; init; } = new(.46f, .54f);
    public MinMax NormalRange { get; init; } = new(.4f, .6f);

    /// <summary>Of all its strength, in a second in which the rod is beside it.</summary>
    public float HpIncrease { get; init; } = .06f;

    public static MonsterFightTerms Of(
        MonsterContentModel monster,
        ImmersiveMinigameSettingsContentModel settings,
        IReadOnlyList<FishMovementPoint> movement,
        MonsterRod rod
    ) =>
        new()
        {
            MaxHp = monster.Hp,
            FishHp = monster.Hp * settings.StartingHpPercent / 100,
            Damage = rod.Dps,
            FirstStrikeDamage = rod.InitialDamage,
            StrikeDamage = rod.StrikeDamage,
            StrikeMultipliers = rod.StrikeMultipliers,
            StrikeChargeRate = rod.ChargeLoadDuration > 0 ? 1 / rod.ChargeLoadDuration : 0,
            Movement = movement,
            PerfectRange = settings.PerfectRange,
            NormalRange = settings.NormalRange,
            HpIncrease = settings.FishHpIncrease,
            LineBreakDuration = settings.LineBreakDuration,
        };

    public override IFightRules Begin(in FightStart start) => new MonsterFightRules(start, this);
}

/// <summary>
/// Nobody presses here: the rod follows the monster sideways. Above it, it loses strength and comes nearer; beside it, it
/// recovers and swims away, until it is whole again and gone.
/// </summary>
public sealed class MonsterFightRules : IFightRules
{
    const double Dt = FightSimulation.StepSeconds;

    /// <summary>Steps between hits that are shown, and between warnings. The first warning leaves time to come back.</summary>
    const int HitEvery = 48,
        FirstWarning = 36,
        WarnEvery = 66;

    /// <summary>
    /// Seconds after which even a monster grows tired: it loses as much again in each such time, so that no hunt goes on for
    /// ever.
    /// </summary>
    const double Patience = 40,
        Exhaustion = 4;

    /// <summary>In the water, from the boat (-1) to far out.</summary>
    const float Nearest = -.8f,
        Furthest = .95f;

    /// <summary>It hardly rests before it runs again, so rod and line never hang.</summary>
    const float Slack = .35f;

    readonly MonsterFightTerms terms;
    readonly FishMovementModel movement;
    readonly Action<FightEvent> tell;
    readonly List<float> strikes = [];
    readonly int[] timeIn = new int[4];
    double hp;
    double charge;
    double shownHp;

    // Counted in whole steps: a sum of fractions would come a step late.
    int steps;
    int strained;
    float fish;
    float aim = .5f;
    float distance;
    bool isTired;
    ComboState state = ComboState.Normal;
    string? endReason;
    MonsterStats? stats;

    public MonsterFightRules(in FightStart start, MonsterFightTerms terms)
    {
        (this.terms, tell, movement) = (terms, start.Tell, new(terms.Movement));
        hp = Math.Max(0, terms.FishHp - (double)terms.FirstStrikeDamage);
        (fish, distance, shownHp) = (movement.GetPosition(0), Depth, hp);
        tell(new(FightEventKind.FirstStrike, terms.FirstStrikeDamage));
    }

    /// <summary>How far the rod is beside it: 0.5 is right above.</summary>
    public float LineTension => isTired ? .5f : Percent;
    public float ReelTension => isTired ? 0 : Slack;
    public Vector2 FishPosition => new(2 * fish - 1, distance);

    float Percent => (fish - aim + 1) / 2;

    /// <summary>The weaker, the nearer.</summary>
    float Depth => float.Lerp(Nearest, Furthest, (float)Math.Clamp(hp / terms.MaxHp, 0, 1));

    public MinigameResult Step(FightOrder.Reel hand, HandOrder word)
    {
        steps++;
        var time = (float)(steps * Dt);
        fish = Math.Clamp(movement.GetPosition(time), 0, 1);
        aim = Math.Clamp((hand.Target + 1) / 2, 0, 1);
        var wasTired = isTired;
        isTired = movement.GetForce(time) == 0;
        if (isTired && !wasTired)
            tell(new(FightEventKind.Own, 1));
        if (isTired)
        {
            // The line recovers, too.
            strained = 0;
            Charge(true);
        }
        else
            Pull();
        distance += (Depth - distance) * (float)Dt;
        return End();
    }

    /// <summary>While it rests nothing is won or lost.</summary>
    void Pull()
    {
        var percent = Percent;
        state =
            terms.PerfectRange.InRange(percent) ? ComboState.Perfect
            : terms.NormalRange.InRange(percent) ? ComboState.Normal
            : percent > terms.NormalRange.max ? ComboState.TooHigh
            : ComboState.TooLow;
        timeIn[(int)state]++;
        var isAbove = state is ComboState.Perfect or ComboState.Normal;
        var exhaustion = 1 + Math.Max(0, steps * Dt - Patience) / Exhaustion;
        hp = isAbove
            ? Math.Max(0, hp - terms.Damage * exhaustion * Dt)
            : Math.Min(terms.MaxHp, hp + (double)terms.MaxHp * terms.HpIncrease * Dt);
        strained = isAbove ? 0 : strained + 1;
        if (strained >= FirstWarning && (strained - FirstWarning) % WarnEvery == 0)
            tell(new(state == ComboState.TooLow ? FightEventKind.TensionTooLow : FightEventKind.TensionTooHigh));
        Charge(state == ComboState.Perfect);
        if (steps % HitEvery != 0)
            return;
        if (hp != shownHp)
            tell(
                new(
                    hp < shownHp ? FightEventKind.Damage : FightEventKind.Healed,
                    (float)Math.Abs(Math.Round(hp - shownHp))
                )
            );
        shownHp = hp;
    }

    void Charge(bool gathers)
    {
        if (!terms.HasStrikes)
            return;
        charge = Math.Max(0, charge + (gathers ? 1 : -1) * terms.StrikeChargeRate * Dt);
        if (charge < 1 - 1e-6)
            return;
        charge = 0;
        // It falls by itself, as soon as it has the first strength.
        var multiplier = terms.StrikeMultipliers[0];
        var damage = Math.Min(hp, (double)terms.StrikeDamage * multiplier);
        strikes.Add(multiplier);
        hp -= damage;
        shownHp -= damage;
        tell(new(FightEventKind.CriticalStrike, (float)damage));
    }

    /// <summary>A monster that is beaten is beaten, also in the step in which the line would have broken.</summary>
    MinigameResult End()
    {
        var (reason, result) =
            hp <= 0 ? (MinigameEndReason.FISH_DEAD, MinigameResult.SUCCESS)
            : hp >= terms.MaxHp ? (MinigameEndReason.FISH_ESCAPED, MinigameResult.FAILURE)
            : strained > 0 && strained * Dt >= terms.LineBreakDuration - 1e-6
                ? (
                    MinigameEndReason.LINE_BREAK,
                    state == ComboState.TooLow
                        ? MinigameResult.FAILURE_LINE_TENSION_TOO_LOW
                        : MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH
                )
            : ("", MinigameResult.NONE);
        if (result != MinigameResult.NONE)
            (endReason, stats) = (reason, Count(result != MinigameResult.SUCCESS));
        return result;
    }

    MonsterStats Count(bool isLost) =>
        new()
        {
            TotalDamage = (float)(terms.FishHp - hp),
            LineBreak = isLost,
            Duration = Milliseconds(steps),
            TimeInTooLow = Milliseconds(timeIn[(int)ComboState.TooLow]),
            TimeInNormal = Milliseconds(timeIn[(int)ComboState.Normal]),
            TimeInPerfect = Milliseconds(timeIn[(int)ComboState.Perfect]),
            TimeInTooHigh = Milliseconds(timeIn[(int)ComboState.TooHigh]),
            CriticalStrikes = strikes,
        };

    static int Milliseconds(int steps) => (int)Math.Round(steps * Dt * 1000);

    public FightFrame Show(FightFrame frame) =>
        frame with
        {
            LineTension = LineTension,
            LineTensionState =
                isTired || state is ComboState.Perfect or ComboState.Normal ? LineTensionState.NORMAL
                : state == ComboState.TooLow ? LineTensionState.WARNING_TOO_LOW
                : LineTensionState.WARNING_TOO_HIGH,
            LineBreakProgress = (float)Math.Min(1, strained * Dt / Math.Max(Dt, terms.LineBreakDuration)),
            ComboCenter = (terms.PerfectRange.min + terms.PerfectRange.max) / 2,
            ComboSize = terms.PerfectRange.max - terms.PerfectRange.min,
            IsComboActive = isTired || state == ComboState.Perfect,
            FailZones = new(terms.NormalRange.min, 1 - terms.NormalRange.max),
            StrikeCharge = terms.HasStrikes ? (float)charge : null,
            FishHp = (float)hp,
            FishMaxHp = terms.MaxHp,
            FishForce = isTired ? 0 : 1,
            FishPosition = FishPosition,
            FishSwim = FishPosition,
            RodLineTension = ReelTension,
            Aim = 2 * aim - 1,
            EndReason = endReason,
            Own = new MonsterMoment(
                fish,
                aim,
                (terms.NormalRange.max - terms.NormalRange.min, terms.PerfectRange.max - terms.PerfectRange.min),
                state,
                isTired,
                stats
            ),
        };
}
