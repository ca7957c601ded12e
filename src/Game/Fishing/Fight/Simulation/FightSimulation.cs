using System.Numerics;
using Tarnhook.Rules;

namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>One fight, from the cast until its outcome is closed: 60 steps a second, whatever the screen does.</summary>
/// <remarks>
/// It knows no screen and no server. What they have to say comes in by <see cref="Give"/>; what they should show or send goes
/// out by <see cref="Frame"/> and <see cref="Happened"/>. Every wait ends: by an order, by its own length, or by patience.
/// </remarks>
public sealed class FightSimulation
{
    public const int StepsPerSecond = 60;
    public const double StepSeconds = 1.0 / StepsPerSecond;

    /// <summary>A strike time that never runs out.</summary>
    public const float INFINITE_FISHING = -1;

    const float BiteSwimTime = 4;

    /// <summary>Steps that a pull lasts at least: the shortest tap is felt, also one that is over within a frame.</summary>
    const int ShortestPull = 6;

    /// <summary>Seconds in which a strike is quick.</summary>
    const float Quick = 0.5f;

    /// <summary>When a fish tries the bait, as shares of the time until it bites.</summary>
    static readonly float[] nibbles = [0.5f, 0.74f, 0.9f];

    /// <summary>From the first nibble on the fish can be frightened, for so many seconds, and so often.</summary>
    const float Fright = 1.1f;
    const int MostFrights = 3;

    /// <summary>Seconds that a fish comes near at least, also one of which the server has told late.</summary>
    const float Approach = 1.2f;

    readonly FightSetup setup;
    readonly FightTuning tuning;
    readonly FightStaging staging;
    readonly SeededDice looks;
    readonly float waitForCatchTime;
    int frights;

    /// <summary>The last time; and when the fish bites in spite of it.</summary>
    float frightenedAt,
        bitesAt;

    /// <summary>Until then there was none that could come.</summary>
    float comesSince;
    readonly List<FightOrder> given = [];
    readonly List<TimedOrder> log = [];
    readonly Queue<TimedOrder> script = [];
    readonly List<FightEvent> events = [];

    int step;
    int stepsInStatus;
    int stepsWithoutAnswer;
    MinigameStatus status = MinigameStatus.ROD_THROWING;
    MinigameStatus previousStatus;
    MinigameResult result;
    bool? caught;
    FightTerms? terms;
    IFightRules? rules;
    ButtonWord button;
    WarningWord warning;
    bool fishLoaded;
    bool biteHeld;
    bool instantCatchUsed;
    bool hurried;
    FightOrder.Reel hand = FightOrder.Reel.Release;
    FightOrder.Reel? letsGo;
    int pullsSince;
    float statusProgress;
    float lineTension = 0.5f;
    float reelTension;
    Vector2 fishPosition;
    Vector2 pullInStart;

    public FightSimulation(FightSetup setup)
    {
        this.setup = setup;
        (tuning, staging) = (setup.Tuning, setup.Staging);
        fishPosition = staging.InitPosition;
        // What is only looked at draws from dice of its own, so that no ornament can change a result.
        waitForCatchTime = new SeededDice(setup.Seed).Between(tuning.TimeToCatchMin, tuning.TimeToCatchMax);
        looks = new SeededDice(~setup.Seed);
        Frame = WithWords(Look());
    }

    /// <summary>A recorded fight, which now gives itself its orders.</summary>
    public FightSimulation(FightRecording recording)
        : this(recording.Setup) => script = new(recording.Orders);

    /// <summary>Raised after the step, when <see cref="Frame"/> shows it.</summary>
    public event Action<FightEvent>? Happened;

    public FightFrame Frame { get; private set; }

    public FightRecording Recording => new(setup, [.. log]);

    /// <summary>A player may give up a fish only while it is undecided and there is one.</summary>
    public bool CanCancel => result == MinigameResult.NONE && IsThere && !Frame.IsOver;

    /// <summary>Obeyed in the next step. What has no meaning at that moment is passed over.</summary>
    public void Give(FightOrder order) => given.Add(order);

    public void Step()
    {
        if (Frame.IsOver)
            return;
        step++;
        while (script.TryPeek(out var next) && next.Step <= step)
            given.Add(script.Dequeue().Order);
        foreach (var order in given)
        {
            log.Add(new(step, order));
            Obey(order);
        }
        given.Clear();
        if (letsGo is not null && step - pullsSince >= ShortestPull)
            (hand, letsGo) = (letsGo, null);

        // A fish may be beaten in the very step that would have held the time.
        if (status != MinigameStatus.FIGHTING || rules is not { IsHeld: true })
            stepsInStatus++;
        Live();
        Frame = WithWords(Look());

        // Listeners may give orders, but those belong to the next step.
        foreach (var happened in events)
            Happened?.Invoke(happened);
        events.Clear();
    }

    float TimeInStatus => (float)(stepsInStatus * StepSeconds);

    void Obey(FightOrder order)
    {
        switch (order)
        {
            case FightOrder.Reel reel:
                if (status == MinigameStatus.WAIT_FOR_CATCH && reel.Pressed && !hand.Pressed)
                    Frighten();
                if (reel.Pressed && !hand.Pressed)
                    pullsSince = step;
                if (hand.Pressed && !reel.Pressed && step - pullsSince < ShortestPull)
                {
                    letsGo = reel;
                    break;
                }
                (hand, letsGo) = (reel, null);
                // The strike is the first pull of the fight: its value counts from the first step. Letting go is no strike.
                if (status == MinigameStatus.WAIT_FOR_ACTION && reel.Pressed && !instantCatchUsed)
                    StartFighting();
                break;
            case FightOrder.Hook hook when IsWaitingForFish:
                terms = hook.Terms;
                stepsWithoutAnswer = 0;
                break;
            case FightOrder.FishLoaded:
                fishLoaded = true;
                break;
            case FightOrder.ChangeFish when CanChangeFish:
                (terms, fishLoaded, stepsWithoutAnswer, frights) = (null, false, 0, 0);
                fishPosition = staging.InitPosition;
                Enter(MinigameStatus.WAIT_FOR_CATCH);
                break;
            case FightOrder.HoldBite hold:
                biteHeld = hold.Held;
                break;
            case FightOrder.UseInstantCatch when result == MinigameResult.NONE:
                instantCatchUsed = true;
                break;
            case FightOrder.Hurry:
                hurried = true;
                break;
            case FightOrder.Cancel when result == MinigameResult.NONE && IsThere:
                End(MinigameResult.CANCELED, MinigameStatus.CANCELED);
                break;
            case FightOrder.Answer answer when result != MinigameResult.NONE && caught is null:
                caught = answer.Caught;
                Tell(new(FightEventKind.Answered, answer.Caught ? 1 : 0));
                break;
            case FightOrder.GiveUp when caught is null:
                GiveUp();
                break;
            case FightOrder.CloseOutcome when status == MinigameStatus.FINISHED:
                Enter(MinigameStatus.END);
                break;
        }
    }

    bool IsWaitingForFish => terms is null && status is MinigameStatus.ROD_THROWING or MinigameStatus.WAIT_FOR_CATCH;

    bool CanChangeFish => IsThere && status is MinigameStatus.WAIT_FOR_CATCH or MinigameStatus.WAIT_FOR_ACTION;

    /// <summary>What has bitten is there, even if its picture never comes.</summary>
    bool IsThere => fishLoaded || status == MinigameStatus.WAIT_FOR_ACTION;

    void Live()
    {
        if (status is MinigameStatus.CANCELED or MinigameStatus.END)
            return;

        // Whoever waits for the server may lose patience: without a fish, or with a result that nobody confirms.
        if (terms is null || (result != MinigameResult.NONE && caught is null))
        {
            if (++stepsWithoutAnswer > tuning.AnswerPatience * StepsPerSecond)
                GiveUp();
        }

        switch (status)
        {
            case MinigameStatus.ROD_THROWING:
                Throw();
                break;
            case MinigameStatus.WAIT_FOR_CATCH:
                // A fish whose picture never comes bites all the same.
                var comes = !biteHeld && terms is not null && (fishLoaded || TimeInStatus > tuning.AnswerPatience);
                var before = statusProgress;
                if (!comes)
                    comesSince = TimeInStatus;
                statusProgress = comes ? ComeNear() : 0;
                foreach (var nibble in nibbles)
                    if (before < nibble && statusProgress >= nibble)
                        Tell(new(FightEventKind.Nibble));
                if (statusProgress >= 1)
                    Enter(MinigameStatus.WAIT_FOR_ACTION);
                break;
            case MinigameStatus.WAIT_FOR_ACTION:
                Bite();
                break;
            case MinigameStatus.INSTANT_FISHING:
                End(MinigameResult.SUCCESS, MinigameStatus.PULL_OUT);
                break;
            // For makers, who have no time for all that.
            case MinigameStatus.FIGHTING when instantCatchUsed:
                Enter(MinigameStatus.INSTANT_FISHING);
                break;
            case MinigameStatus.FIGHTING:
                Fight();
                break;
            case MinigameStatus.PULL_IN:
                PullIn();
                break;
            case MinigameStatus.PULL_OUT:
                PullOut();
                break;
        }
    }

    void Throw()
    {
        statusProgress = Share(TimeInStatus, staging.ThrowTime);
        if (stepsInStatus == (int)MathF.Ceiling(staging.SplashTime * StepsPerSecond))
            Tell(new(FightEventKind.LureSplash));
        if (TimeInStatus >= staging.ThrowTime)
            Enter(MinigameStatus.WAIT_FOR_CATCH);
    }

    /// <summary>How near to the bite: 1 is the bite itself.</summary>
    float ComeNear() =>
        Math.Min(
            Share(TimeInStatus - comesSince, Math.Min(Approach, waitForCatchTime)),
            frights > 0
                ? float.Lerp(nibbles[0] - 0.1f, 1, Share(TimeInStatus - frightenedAt, bitesAt - frightenedAt))
                : Share(TimeInStatus, waitForCatchTime)
        );

    /// <summary>May cost a moment, never the fish, and never brings it sooner.</summary>
    void Frighten()
    {
        if (statusProgress < nibbles[0] || frights == MostFrights)
            return;
        bitesAt = Math.Max(frights > 0 ? bitesAt : waitForCatchTime, TimeInStatus + Fright);
        frights++;
        frightenedAt = TimeInStatus;
        Tell(new(FightEventKind.TooSoon));
    }

    void Bite()
    {
        if (instantCatchUsed)
        {
            Enter(MinigameStatus.INSTANT_FISHING);
            return;
        }
        var limit = tuning.WaitForActionMaxTime;
        fishPosition = Vector2.Lerp(staging.CatchPoint, staging.InitPosition, Share(TimeInStatus, BiteSwimTime));
        lineTension = Ease(lineTension, tuning.FishBiteLineTension, tuning.FishBiteLineTensionChange);
        statusProgress = Share(TimeInStatus, limit > 0 ? limit : BiteSwimTime);
        if (limit != INFINITE_FISHING && TimeInStatus > limit)
            End(MinigameResult.FAILURE_FAILED_TO_HOOK_UP, MinigameStatus.FINISHED);
    }

    void StartFighting()
    {
        var isQuick = TimeInStatus <= Quick;
        Enter(MinigameStatus.FIGHTING);
        rules = terms!.Begin(new(tuning, fishPosition, looks, Tell) { IsQuick = isQuick });
        if (isQuick)
            Tell(new(FightEventKind.QuickStrike));
    }

    void Fight()
    {
        var end = rules!.Step(hand, button.Order);
        (lineTension, reelTension, fishPosition) = (rules.LineTension, rules.ReelTension, rules.FishPosition);
        if (end != MinigameResult.NONE)
            End(end, end == MinigameResult.SUCCESS ? MinigameStatus.PULL_IN : MinigameStatus.FINISHED);
    }

    void PullIn()
    {
        var distance = Vector2.Distance(pullInStart, staging.ReelInPoint);
        statusProgress = Share(TimeInStatus * tuning.MaxPullInFishSpeed, distance);
        fishPosition = Vector2.Lerp(pullInStart, staging.ReelInPoint, statusProgress);
        lineTension = Ease(lineTension, tuning.PullInLineTension, tuning.PullInLineTensionChange);
        reelTension = Ease(reelTension, tuning.PullInReelTension, tuning.PullInReelTensionChange);
        if (statusProgress >= 1 || tuning.MaxPullInFishSpeed <= 0)
            Enter(MinigameStatus.PULL_OUT);
    }

    void PullOut()
    {
        reelTension = 0;
        statusProgress = Math.Min(1, statusProgress + (float)(StepSeconds / staging.PullOutTime) * (hurried ? 4 : 1));
        if (statusProgress >= 1 && caught is not null)
            Enter(MinigameStatus.FINISHED);
    }

    /// <summary>The first result stands.</summary>
    void End(MinigameResult how, MinigameStatus next)
    {
        result = how;
        stepsWithoutAnswer = 0;
        Enter(next);
        Tell(new(FightEventKind.Ended));
    }

    void GiveUp()
    {
        if (result == MinigameResult.NONE)
            result = MinigameResult.FAILURE;
        Enter(MinigameStatus.CANCELED);
        Tell(new(FightEventKind.GaveUp));
    }

    void Enter(MinigameStatus next)
    {
        (previousStatus, status) = (status, next);
        (stepsInStatus, statusProgress, comesSince) = (0, 0, 0);
        pullInStart = fishPosition;
        Tell(new(FightEventKind.StatusChanged, (int)next));
    }

    void Tell(FightEvent happened) => events.Add(happened);

    static float Share(float part, float whole) => whole > 0 ? Math.Clamp(part / whole, 0, 1) : 1;

    static float Ease(float from, float to, float rate) =>
        from + (to - from) * Math.Clamp(rate * (float)StepSeconds, 0, 1);

    FightFrame Look()
    {
        var frame = new FightFrame
        {
            Step = step,
            Status = status,
            PreviousStatus = previousStatus,
            TimeInStatus = TimeInStatus,
            StatusProgress = statusProgress,
            Result = result,
            Caught = caught,
            IsHeld = status == MinigameStatus.FIGHTING && rules!.IsHeld,
            Frights = frights,
            LineTension = lineTension,
            InputPressed = hand.Pressed,
            TargetReelTension = hand.Target,
            ReelTension = reelTension,
            RodShake = status == MinigameStatus.WAIT_FOR_ACTION ? statusProgress : 0,
            ComboCenter = tuning.Combo.MultiplierCenter,
            ComboSize = terms?.ComboSize ?? 0,
            ComboColor = tuning.Combo.Default.Color,
            FishHp = terms?.FishHp ?? 0,
            FishMaxHp = terms?.FishHp ?? 0,
            FishPosition = fishPosition,
            FishSwim = fishPosition,
        };
        return rules?.Show(frame) ?? frame;
    }

    /// <summary>Decides what the player is told from this step on.</summary>
    FightFrame WithWords(FightFrame frame)
    {
        if (status == MinigameStatus.FIGHTING)
            button.Follow(frame);
        // Once the fight is over there is nothing to warn of.
        warning.Follow(frame);
        return frame with { Word = button.Order, WarnedOf = warning.Danger };
    }
}
