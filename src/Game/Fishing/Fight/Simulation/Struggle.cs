using System.Numerics;
using Tarnhook.Rules;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>The usual fight. Another kind that differs from it in some points derives from it and overrides those.</summary>
/// <remarks>
/// The fish tires by time, and by each of its moves that the hand answers rightly. Keeping the tension decides whether the
/// line holds, and what the catch is worth.
/// </remarks>
public class Struggle : IFightRules
{
    protected const double Dt = FightSimulation.StepSeconds;

    /// <summary>Seconds for which one can see a move before the fish makes it.</summary>
    public const double ShownAhead = 0.8;

    /// <summary>Seconds from a word to the hand that follows it.</summary>
    const float ToHand = 0.35f;

    /// <summary>What it is worth to be awake, as a share of a full combo.</summary>
    const float ForQuickStrike = 0.08f;

    /// <summary>Seconds after the right answer in which the fish gives in: the line is at its best, whatever the hand does.</summary>
    const double Rest = 0.4;

    readonly FightTuning tuning;
    readonly FightTerms terms;
    readonly SeededDice looks;
    readonly Action<FightEvent> tell;
    readonly MinigameFishPositionDuringFishingModel swim;
    readonly int longestStrain;
    readonly FishMoves moves;
    readonly MoveJudge judge = new();
    readonly Listener listener = new();

    DefaultMinigameAggressionChartModel? chart;
    int steps;
    int strain = -1;
    double unshownDamage;
    double sinceDamage;
    double nextDamage;
    float force;
    float hand;
    bool weakens;
    bool isTooTight;
    FishMove doing;
    FishMove showing;
    double showingIn;
    double restsUntil;

    /// <summary>Threads of the line that missed moves have torn.</summary>
    int torn;

    /// <summary>Hit points that answers have taken, less those that the fish has got back.</summary>
    double answered;

    public Struggle(in FightStart start, FightTerms terms)
    {
        this.terms = terms;
        (tuning, var fish, looks, tell) = start;
        swim = new(fish, tuning.MaxFightingFishSpeed, looks);
        FishPosition = fish;
        Combo = new(tuning.Combo, terms);
        if (start.IsQuick)
            Combo.Add(ForQuickStrike);
        moves = new(terms.Aggression);
        // Counted in whole steps, so that a strain of exactly the allowed length still holds.
        longestStrain = (int)Math.Floor(terms.LineBreakDuration * FightSimulation.StepsPerSecond + 1e-3);
        nextDamage = looks.Between(tuning.MinTimeToTakeDamage, tuning.MaxTimeToTakeDamage);
        FishHp = Math.Max(0, terms.FishHp - (double)terms.FirstStrikeDamage);
        tell(new(FightEventKind.FirstStrike, (float)(terms.FishHp - FishHp)));
        if (FishHp <= 0)
            tell(new(FightEventKind.CriticalStrike));
    }

    /// <summary>Seconds in which the fish has fought.</summary>
    protected double Time => steps * Dt;
    internal ComboMeter Combo { get; }
    public double FishHp { get; protected set; }
    public float LineTension { get; private set; } = 0.5f;
    public float Magnitude => 2 * Math.Abs(LineTension - ComboCenter);

    /// <summary>Where on the bar the line is at its best.</summary>
    protected virtual float ComboCenter => tuning.Combo.MultiplierCenter;

    /// <summary>How much of the bar is good enough for the combo.</summary>
    protected virtual float ComboSize => terms.ComboSize;

    /// <summary>The fish loses strength only while the line is there.</summary>
    protected virtual bool OnlyZoneCounts => false;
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
    public bool IsHeld =>
        terms.IsWarningTutorial && Warning != LineTensionState.NORMAL
        // Not just before a turn: whoever then reels in has no pull left for it.
        || terms.WaitsForPull && hand <= 0 && showing != FishMove.Turn && Warning == LineTensionState.WARNING_TOO_LOW;

    public virtual FightFrame Show(FightFrame frame) =>
        frame with
        {
            LineTensionState = frame.Status == MinigameStatus.FIGHTING ? Warning : LineTensionState.NORMAL,
            LineBreakProgress = BreakProgress,
            WarningsTooLow = WarningsTooLow,
            WarningsTooHigh = WarningsTooHigh,
            ReelSpeed = ReelSpeed,
            RodLineTension = RodLineTension,
            IsComboActive = Combo.IsActive,
            ComboMultiplier = Combo.Multiplier,
            RecordCombo = Combo.Record,
            ComboProgressFraction = Combo.Fraction,
            ComboGradientFill = Combo.GradientFill,
            ComboColor = Combo.Range.Color,
            ComboCenter = ComboCenter,
            ComboSize = ComboSize,
            OnlyZoneCounts = OnlyZoneCounts,
            IsTooTight = isTooTight,
            Move = doing,
            NextMove = showing,
            NextMoveIn = (float)showingIn,
            WantsAnswers = WantsAnswers,
            AnswerProgress = judge.Progress,
            IsAnswered = !judge.IsOpen,
            FishForce = force,
            FishHp = (float)FishHp,
            FishSwim = FishSwim,
            Threads = terms.Threads,
            TornThreads = torn,
        };

    public MinigameResult Step(FightOrder.Reel hand, HandOrder word)
    {
        if (WantsAnswers)
            listener.Step(word, hand.Target > 0);
        var held = IsHeld;
        if (!held)
            steps++;
        Pull(hand.Target);
        if (!held)
        {
            var beforeHit = FishHp;
            Hurt();
            CountCombo();
            MoveRod(hand.Pressed);
            ShowDamage(beforeHit - FishHp);
            MoveFish();
            ShowMoves();
            if (WantsAnswers)
                Judge(hand.Target > 0);
        }
        Warn();
        return End();
    }

    /// <summary>How hard the fish pulls now, from -1 (towards the boat) to 1.</summary>
    protected virtual float GetForce() => ForceAt(Time);

    protected virtual float ForceAt(double time) => (chart ??= new(terms.Aggression)).GetForce((float)time, false);

    /// <summary>What the fish does after so many seconds of the fight.</summary>
    protected virtual FishMove MoveAt(double time) => moves.At(time);

    /// <summary>Whether it matters what the hand does in each move, beside the tension.</summary>
    protected virtual bool WantsAnswers => true;

    /// <summary>From the count of steps, not by adding up: the last hit falls exactly when it is due.</summary>
    protected virtual void Hurt() =>
        FishHp = Math.Max(0, terms.FishHp - (double)terms.FirstStrikeDamage - terms.Damage * Time - answered);

    internal virtual void Step(ComboMeter combo) => combo.Step(Magnitude, Dt);

    protected virtual LineTensionState Feel() =>
        Magnitude <= 1 - tuning.MinigameWarningWidth ? LineTensionState.NORMAL
        : LineTension < ComboCenter ? LineTensionState.WARNING_TOO_LOW
        : LineTensionState.WARNING_TOO_HIGH;

    void Pull(float targetReelTension)
    {
        var before = force;
        force = GetForce();
        FeelHead(Math.Abs(force) - Math.Abs(before));
        hand = targetReelTension;
        LineTension = Tension(ReelTension, force);
        isTooTight = OnlyZoneCounts
            // Who is called only at the edge of the zone has left it before he can obey.
            ? TensionIn(ToHand) > ComboCenter + (isTooTight ? -1 : 1) * ComboSize / 2
            : LineTension > ComboCenter + (isTooTight ? 0 : ComboSize / 2);
        if (Time < restsUntil && tuning.ReelTensionImpact > 0)
            // It holds against the fish, as far as a hand can.
            ReelTension = Math.Clamp((1 - 1 / tuning.ReelTensionImpact) * force, -1, 1);
        else
            ReelTension += (targetReelTension - ReelTension) * Math.Clamp((float)(tuning.Inertia * Dt), 0, 1);
    }

    float Tension(float reel, float force) =>
        (tuning.ReelTensionImpact * reel + (1 - tuning.ReelTensionImpact) * force)
            * tuning.MinigameDifficulty
            / terms.LineMax
        + 0.5f;

    /// <summary>Where the line will be after so many seconds if the hand stays as it is.</summary>
    float TensionIn(float seconds) =>
        Tension(hand + (ReelTension - hand) * MathF.Exp(-(float)tuning.Inertia * seconds), ForceAt(Time + seconds));

    /// <summary>A pull that grows weaker and then stronger again, all in one move, is a shake of the head.</summary>
    void FeelHead(float stronger)
    {
        const float Clear = 1e-4f;
        if (stronger > Clear && weakens && doing is FishMove.Run or FishMove.Dive)
            tell(new(FightEventKind.Shook));
        if (Math.Abs(stronger) > Clear)
            weakens = stronger < 0;
    }

    void CountCombo()
    {
        var (multiplier, active, full) = (Combo.Multiplier, Combo.IsActive, IsComboFull());
        Step(Combo);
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

    /// <summary>What the fish has lost so far is told now, and not a moment later.</summary>
    protected virtual bool TellsDamageNow => false;

    void ShowDamage(double damage)
    {
        unshownDamage += damage;
        sinceDamage += Dt;
        if (sinceDamage <= nextDamage && !TellsDamageNow)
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

    void ShowMoves()
    {
        var now = MoveAt(Time);
        var (next, left) = NextAfter(now);
        // Of two that follow each other closely each has its own beginning.
        if (next != FishMove.Rest && (showing == FishMove.Rest || left > showingIn))
            tell(new(FightEventKind.MoveShown, (int)next));
        (showing, showingIn) = (next, left);
        if (now == doing)
            return;
        doing = now;
        if (now != FishMove.Rest)
            restsUntil = 0;
        tell(new(FightEventKind.MoveBegan, (int)now));
        if (now == FishMove.Leap)
            tell(new(FightEventKind.Leap));
    }

    /// <summary>The first move to begin within the time that one can see ahead.</summary>
    (FishMove Move, double Left) NextAfter(FishMove before)
    {
        for (var left = Dt; left <= ShownAhead; left += Dt)
        {
            var then = MoveAt(Time + left);
            if (then != before && then != FishMove.Rest)
                return (then, left);
            before = then;
        }
        return default;
    }

    void Judge(bool isTight)
    {
        switch (judge.Step(doing, isTight))
        {
            case MoveVerdict.Right:
                Combo.Add(terms.ComboForAnswer);
                Hit(MoveAnswer.Worth, FightEventKind.MoveAnswered);
                // A hand that only rests has answered nothing.
                if (listener.IsAwake)
                {
                    (restsUntil, torn) = (Time + Rest, 0);
                    listener.Trust();
                }
                break;
            case MoveVerdict.Late:
                Hit(MoveAnswer.WorthLate, FightEventKind.MoveAnsweredLate);
                torn = Math.Max(0, torn - 1);
                break;
            case MoveVerdict.Dropped when terms.Threads > 0:
                // A crack, but never the last one; nor does it mend any.
                torn = Math.Max(torn, Math.Min(torn + 1, terms.Threads - 1));
                tell(new(FightEventKind.MoveDropped));
                break;
            case MoveVerdict.Wrong when !terms.IsWarningTutorial:
                // Never more than it began with.
                var back = Math.Min(terms.FishHp - FishHp, (double)terms.Damage * MoveAnswer.Cost);
                answered -= back;
                FishHp += back;
                Combo.Break();
                torn = Math.Min(torn + 1, terms.Threads);
                // It tears at the line: the float is at the end of the bar. There is all the time that the line bears to bring it back.
                ReelTension = doing is FishMove.Run or FishMove.Leap ? 1 : -1;
                if (listener.IsAwake)
                    strain = -1;
                tell(new(FightEventKind.MoveMissed, (float)back));
                break;
        }

        void Hit(float seconds, FightEventKind kind)
        {
            var hit = Math.Min(FishHp, (double)terms.Damage * seconds);
            answered += hit;
            FishHp -= hit;
            tell(new(kind, (float)hit));
        }
    }

    void Warn()
    {
        // Nobody is told off who does as he is told. Only a beginner's first fights wait for him to mend the line.
        var now = listener.IsTrusted && !terms.IsWarningTutorial ? LineTensionState.NORMAL : Feel();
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

    protected virtual MinigameResult End()
    {
        if (FishHp <= 0)
            return MinigameResult.SUCCESS;
        // The last thread holds for as long as he does what he is told, however late.
        if (torn > 0 && torn == terms.Threads && (!listener.IsPatient || listener.Defies))
            return ReelTension > 0
                ? MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH
                : MinigameResult.FAILURE_LINE_TENSION_TOO_LOW;
        if (Magnitude <= 1 || Time <= tuning.SureHook || terms.IsWarningTutorial || IsHeld)
            strain = -1;
        // Nobody loses his fish by doing as he is told.
        else if (!listener.IsPatient)
            strain++;
        return strain <= longestStrain ? MinigameResult.NONE
            : LineTension < 0.5f ? MinigameResult.FAILURE_LINE_TENSION_TOO_LOW
            : MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH;
    }
}
