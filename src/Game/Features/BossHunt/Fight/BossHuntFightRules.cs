using System.Numerics;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Protocol;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Features.BossHunt;

/// <summary>Some seconds in which a boss pulls in one way, and shifts the zones of the tension bar.</summary>
public sealed record BossHuntBossMoveContentModel(
    float Duration,
    float Force,
    float ComboZoneSize,
    float ComboZoneCenter,
    float ComboIncreaseSpeed,
    float ComboDecreaseSpeed,
    float LeftFailZoneSize,
    float RightFailZoneSize,
    double LineBreakDuration
)
{
    public BossHuntBossMoveContentModel(MoveProto proto)
        : this(
            proto.time,
            proto.force,
            proto.comboZoneSize,
            proto.comboZonePosition,
            proto.comboIncreaseSpeed,
            proto.comboDecreaseSpeed,
            proto.leftFailZoneSize,
            proto.rightFailZoneSize,
            proto.failureTimeInFailZone
        ) { }
}

/// <summary>A boss on the line: it goes through its moves again and again.</summary>
public sealed record BossHuntFightTerms : FightTerms
{
    public required IReadOnlyList<BossHuntBossMoveContentModel> Moves { get; init; }

    /// <summary>Elsewhere on the bar the boss gets its breath back.</summary>
    public bool OnlyTakeDamageInComboZone { get; init; }

    public override IFightRules Begin(in FightStart start) => new BossHuntFightRules(start, this);
}

/// <summary>One move blends into the next. The line strains at both ends of the bar, and how long it holds there is up to the move.</summary>
public sealed class BossHuntFightRules(in FightStart start, BossHuntFightTerms terms) : Struggle(start, terms)
{
    const float Strong = .55f;

    /// <summary>Seconds.</summary>
    const double InTheAir = .95;

    readonly double round = terms.Moves.Sum(move => (double)move.Duration);

    BossHuntBossMoveContentModel current = terms.Moves.Count > 0 ? terms.Moves[0] : new(new());
    float force;
    float comboCenter = .5f;
    float comboSize;
    Vector2 failZones;

    /// <summary>Counted in whole steps: a sum of fractions would come a step late.</summary>
    int strained;

    /// <summary>The line has just left the zone.</summary>
    bool hasLeft;

    protected override float ComboCenter => comboCenter;
    protected override float ComboSize => comboSize;
    protected override bool OnlyZoneCounts => terms.OnlyTakeDamageInComboZone;

    /// <summary>The hand has only the line to keep.</summary>
    protected override bool WantsAnswers => false;

    protected override bool TellsDamageNow => hasLeft;

    public override FightFrame Show(FightFrame frame) =>
        base.Show(frame) with
        {
            FailZones = failZones,
            LineBreakProgress = (float)Math.Min(1, strained * Dt / Math.Max(Dt, current.LineBreakDuration)),
        };

    /// <summary>The pull is that of the step before.</summary>
    protected override float GetForce() => force;

    protected override float ForceAt(double time)
    {
        var (now, next, way) = MoveIn(time);
        return now.Force + (next.Force - now.Force) * way;
    }

    /// <summary>
    /// One sees what it does with most of its strength. It begins to run with a leap: one sees what one has there, and the
    /// hand is off the reel for both.
    /// </summary>
    protected override FishMove MoveAt(double time) =>
        ForceAt(time) switch
        {
            > Strong => ForceAt(Math.Max(0, time - InTheAir)) > Strong ? FishMove.Run : FishMove.Leap,
            < -Strong => FishMove.Dive,
            _ => FishMove.Rest,
        };

    internal override void Step(ComboMeter combo)
    {
        (current, var next, var way) = MoveIn(Time);
        comboCenter = Mix(current.ComboZoneCenter, next.ComboZoneCenter);
        comboSize = Mix(current.ComboZoneSize, next.ComboZoneSize);
        failZones = new(
            Mix(current.LeftFailZoneSize, next.LeftFailZoneSize),
            Mix(current.RightFailZoneSize, next.RightFailZoneSize)
        );
        force = Mix(current.Force, next.Force);
        combo.FindRange();
        // What was gained is lost again.
        float fade = Mix(current.ComboDecreaseSpeed, next.ComboDecreaseSpeed);
        bool wasActive = combo.IsActive;
        combo.Step(Magnitude, Dt, comboSize, Mix(current.ComboIncreaseSpeed, next.ComboIncreaseSpeed), fade, fade);
        hasLeft = wasActive && !combo.IsActive;

        float Mix(float from, float to) => from + (to - from) * way;
    }

    protected override void Hurt()
    {
        if (Combo.IsActive || !terms.OnlyTakeDamageInComboZone)
            FishHp = Math.Max(0, FishHp - terms.Damage * Dt);
    }

    protected override LineTensionState Feel() =>
        LineTension <= failZones.X ? LineTensionState.WARNING_TOO_LOW
        : LineTension >= 1 - failZones.Y ? LineTensionState.WARNING_TOO_HIGH
        : LineTensionState.NORMAL;

    /// <summary>A line that breaks wins over a last hit.</summary>
    protected override MinigameResult End()
    {
        strained = Warning == LineTensionState.NORMAL ? 0 : strained + 1;
        return strained > 0 && strained * Dt >= current.LineBreakDuration - 1e-6
            ? Warning == LineTensionState.WARNING_TOO_LOW
                ? MinigameResult.FAILURE_LINE_TENSION_TOO_LOW
                : MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH
            : FishHp <= 0
                ? MinigameResult.SUCCESS
                : MinigameResult.NONE;
    }

    /// <returns>The move of that moment, the one that follows it, and how far it has come towards that.</returns>
    (BossHuntBossMoveContentModel Now, BossHuntBossMoveContentModel Next, float Way) MoveIn(double time)
    {
        if (terms.Moves.Count < 2 || round <= 0)
            return (current, current, 0);
        time %= round;
        for (var i = 0; i < terms.Moves.Count; i++)
        {
            if (time < terms.Moves[i].Duration)
                return (
                    terms.Moves[i],
                    terms.Moves[(i + 1) % terms.Moves.Count],
                    (float)(time / terms.Moves[i].Duration)
                );
            time -= terms.Moves[i].Duration;
        }
        return (terms.Moves[^1], terms.Moves[0], 1);
    }
}
