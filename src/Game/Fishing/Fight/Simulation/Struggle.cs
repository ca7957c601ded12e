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

    /// <summary>
    /// Seconds after the right answer in which no line breaks: whoever has done what the fish asked for finds the bar again.
    /// A late one has no such peace.
    /// </summary>
    const double Relief = 6;

    /// <summary>Seconds after it in which the fish gives in: the line is at its best, whatever the hand does.</summary>
    const double Rest = 0.4;

    /// <summary>
    /// Seconds after it in which a slack line is no danger worth a word: the hand was off the reel because it had to be, and the
    /// praise stands there.
    /// </summary>
    const double Praise = 1;

    /// <summary>Seconds in which a hand follows a word. One that turns later has seen the bar, not the fish.</summary>
    const double Prompt = 0.6;

    /// <summary>
    /// Seconds for which the line waits for the hand whenever it is told the opposite of before: a word has to be read first.
    /// </summary>
    const double Reading = 0.85;

    /// <summary>Seconds after a prompt turn of the hand in which the line waits like that: only for who listens.</summary>
    const double Trust = 3;

    /// <summary>Seconds for which one holds a button that asks for one pull, at most.</summary>
    const double Tap = 0.4;

    readonly FightTuning tuning;
    readonly FightTerms terms;
    readonly SeededDice looks;
    readonly Action<FightEvent> tell;
    readonly MinigameFishPositionDuringFishingModel swim;
    readonly int longestStrain;
    readonly FishMoves moves;
    readonly MoveJudge judge = new();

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
    double sureUntil;

    /// <summary>The same for a tight line alone, also for who has done no more than let go at the right moment.</summary>
    double looseUntil;
    double restsUntil;
    double praisedUntil;

    /// <summary>The same for a tight line, also for who has only held on.</summary>
    double cheeredUntil;

    /// <summary>The line is too tight, and that waits until the praise is over.</summary>
    bool isUntold;

    /// <summary>Threads of the line that missed moves have torn.</summary>
    int torn;

    /// <summary>The hand, since the last verdict: the line is patient only with who does something. It has struck, and holds.</summary>
    bool hasMoved;

    /// <summary>The same for a pull of its own: who strikes and rests has the line slack.</summary>
    bool hasPulled;
    bool wasTight = true;

    /// <summary>What the fish asks of the hand, now or in a moment, and since when.</summary>
    FishMove asked;
    double askedAt;

    /// <summary>The hand has turned for it, at once.</summary>
    bool follows;

    /// <summary>The hand did as it was told when this came up.</summary>
    bool wasTrusted;

    /// <summary>The button asks for a pull, whatever it calls that, and since when it has asked for this.</summary>
    bool isToldToPull = true;
    double toldAt;
    double trustedUntil;

    /// <summary>The hand has done what the button asks for since that came up.</summary>
    bool hasObeyed;

    /// <summary>When the last turn got its pull.</summary>
    double pulledAt = double.NegativeInfinity;

    /// <summary>Hit points that answers have taken, less those that the fish has got back.</summary>
    double answered;

    public Struggle(in FightStart start, FightTerms terms)
    {
        this.terms = terms;
        (tuning, var fish, looks, tell) = start;
        sureUntil = tuning.SureHook;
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
        || terms.WaitsForPull && !hasPulled && hand <= 0 && Warning == LineTensionState.WARNING_TOO_LOW;

    /// <summary>The hand has just done what a move asked for, and the line holds.</summary>
    bool IsPraised => Time < cheeredUntil && strain < 0 && !IsHeld;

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
            IsPraised = IsPraised,
            FishForce = force,
            FishHp = (float)FishHp,
            FishSwim = FishSwim,
            Threads = terms.Threads,
            TornThreads = torn,
        };

    public MinigameResult Step(FightOrder.Reel hand)
    {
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
        if (WantsAnswers)
            Instruct();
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
        var hasTurned = isTight != wasTight;
        hasMoved |= hasTurned;
        hasPulled |= hasTurned && isTight;
        wasTight = isTight;
        if (hasTurned && isTight == isToldToPull && Time - toldAt <= Prompt)
            (trustedUntil, hasObeyed) = (Time + Trust, true);
        else if (hasTurned && !isTight && Time - pulledAt <= Tap)
            // Asked for one pull, he has given one and no more. What he reads now is new to him.
            (toldAt, hasObeyed) = (Time, false);
        else if (hasTurned && hasObeyed)
            // It has only come by: whoever takes it back at once did not listen.
            (trustedUntil, hasObeyed) = (0, false);
        var verdict = judge.Step(doing, isTight);
        Ask(hasTurned);
        if (verdict == MoveVerdict.None)
            return;
        if (doing == FishMove.Turn && verdict is MoveVerdict.Right or MoveVerdict.Late)
            pulledAt = Time;
        switch (verdict)
        {
            case MoveVerdict.Right:
                Combo.Add(terms.ComboForAnswer);
                Hit(MoveAnswer.Worth, FightEventKind.MoveAnswered);
                cheeredUntil = Time + Praise;
                // Who was told to go on holding has listened, too.
                if (wasTrusted)
                    trustedUntil = Time + Trust;
                if (hasMoved)
                    (restsUntil, looseUntil, torn) = (Time + Rest, Time + Relief, 0);
                if (hasPulled)
                    (praisedUntil, sureUntil) = (Time + Praise, Math.Max(sureUntil, Time + Relief));
                break;
            case MoveVerdict.Late:
                Hit(MoveAnswer.WorthLate, FightEventKind.MoveAnsweredLate);
                torn = Math.Max(0, torn - 1);
                // A pull that comes late has all the time that the line bears to bring the float back.
                if (doing == FishMove.Turn)
                    strain = -1;
                break;
            case MoveVerdict.Dropped when terms.Threads > 0:
                // A crack, but never the last one.
                torn = Math.Min(torn + 1, terms.Threads - 1);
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
                if (hasMoved)
                    strain = -1;
                tell(new(FightEventKind.MoveMissed, (float)back));
                break;
        }
        // Who is late has turned for it, and a pull that has met a turn or a dive is held on.
        hasPulled = verdict == MoveVerdict.Late || verdict == MoveVerdict.Right && isTight && hasMoved;
        hasMoved = false;

        void Hit(float seconds, FightEventKind kind)
        {
            var hit = Math.Min(FishHp, (double)terms.Damage * seconds);
            answered += hit;
            FishHp -= hit;
            tell(new(kind, (float)hit));
        }
    }

    void Ask(bool hasTurned)
    {
        var now =
            judge.IsOpen ? doing
            : showingIn <= FightFrame.CalledBefore(showing) ? showing
            : FishMove.Rest;
        if (now != asked)
            (asked, askedAt, follows, wasTrusted) = (now, Time, false, Time < trustedUntil);
        if (hasTurned)
            follows = Time - askedAt <= Prompt;
    }

    void Instruct()
    {
        var now = new FightFrame
        {
            Status = MinigameStatus.FIGHTING,
            TimeInStatus = (float)Time,
            IsHeld = IsHeld,
            LineTension = LineTension,
        };
        var pull = Show(now).Order is HandOrder.ReelIn or HandOrder.Hold or HandOrder.OnePull;
        if (pull == isToldToPull)
            return;
        (isToldToPull, toldAt, hasObeyed) = (pull, Time, false);
        // As a dive grows weak the line is tight before the hand can let go.
        if (!pull && Time < cheeredUntil)
            cheeredUntil = Math.Max(cheeredUntil, Time + Prompt);
    }

    void Warn()
    {
        // Nobody scolds a hand that has just been praised.
        var now = Time < restsUntil ? LineTensionState.NORMAL : Feel();
        if (now == LineTensionState.WARNING_TOO_LOW && Time < praisedUntil)
            now = LineTensionState.NORMAL;
        isUntold &= now == LineTensionState.WARNING_TOO_HIGH;
        if (now != Warning)
            Warn(now);
        if (!isUntold || IsPraised)
            return;
        isUntold = false;
        tell(new(FightEventKind.TensionTooHigh));
    }

    void Warn(LineTensionState now)
    {
        Warning = now;
        switch (now)
        {
            case LineTensionState.WARNING_TOO_LOW:
                WarningsTooLow++;
                tell(new(FightEventKind.TensionTooLow));
                break;
            case LineTensionState.WARNING_TOO_HIGH:
                WarningsTooHigh++;
                isUntold = true;
                break;
            default:
                tell(new(FightEventKind.TensionFine));
                break;
        }
    }

    /// <summary>
    /// Nobody loses the fish by doing as he is told: neither while that is just what strains the line, nor while the reel is
    /// still on its way from what he was told before. As ever only who does something is spared.
    /// </summary>
    bool IsObeying =>
        asked switch
        {
            FishMove.Run or FishMove.Leap => LineTension < ComboCenter
                ? hasPulled && ReelTension < 0
                : follows && hand <= 0,
            FishMove.Dive => LineTension > ComboCenter ? hasPulled && ReelTension > 0 : follows && hand > 0,
            // Before it one was told to let go.
            FishMove.Turn => LineTension < ComboCenter && hasPulled,
            _ => false,
        };

    /// <summary>What he is told now has not stood for long enough to be done, and so far he has done as he was told.</summary>
    bool IsReading => Time - toldAt < Reading && Time < trustedUntil;

    protected virtual MinigameResult End()
    {
        if (FishHp <= 0)
            return MinigameResult.SUCCESS;
        if (torn > 0 && torn == terms.Threads)
            return ReelTension > 0
                ? MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH
                : MinigameResult.FAILURE_LINE_TENSION_TOO_LOW;
        var isSure = Time <= sureUntil || Time <= looseUntil && LineTension > ComboCenter;
        var isStrained = Magnitude > 1 && !isSure && !terms.IsWarningTutorial && !IsHeld;
        if (!isStrained)
            strain = -1;
        else if (!IsObeying && !IsReading)
            strain++;
        return strain <= longestStrain ? MinigameResult.NONE
            : LineTension < 0.5f ? MinigameResult.FAILURE_LINE_TENSION_TOO_LOW
            : MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH;
    }
}
