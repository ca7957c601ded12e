using System.Numerics;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Rules;

namespace Tarnhook.Fishing.Fight;

/// <summary>The stages of a fight, as its windows name their looks.</summary>
public static class MinigameStage
{
    public const string INIT = "init";
    public const string PREPARATION = "preparation";
    public const string THROW = "throw";
    public const string WAIT_FOR_ACTION = "wait_for_action";
    public const string FIGHTING = "fighting";
    public const string AFTER_FIGHTING = "after_fighting";
    public const string FINISHED = "finished";

    /// <summary>The same moment in the words of the simulation.</summary>
    public static string Of(MinigameStatus status) =>
        status switch
        {
            MinigameStatus.UNDEFINED => INIT,
            MinigameStatus.ROD_THROWING => THROW,
            MinigameStatus.WAIT_FOR_CATCH => PREPARATION,
            MinigameStatus.WAIT_FOR_ACTION => WAIT_FOR_ACTION,
            MinigameStatus.FIGHTING => FIGHTING,
            MinigameStatus.FINISHED or MinigameStatus.END or MinigameStatus.CANCELED => FINISHED,
            _ => AFTER_FIGHTING,
        };
}

/// <summary>Why a fight has ended: see <see cref="FightFrame.EndReason"/>.</summary>
public static class MinigameEndReason
{
    public const string FISH_DEAD = "fish_dead";
    public const string LINE_BREAK = "line_break";
    public const string TIME = "timeout";
    public const string FAILED_TO_HOOK = "failed_to_hook";
    public const string CANCELED = "canceled";
    public const string FISH_ESCAPED = "fish_escaped";
}

/// <summary>What a fight costs the fish: a hit when it begins, and so much in each second.</summary>
public sealed record MinigameParameters(float Dps, float InitialDamage);

/// <summary>The hand at the reel.</summary>
public sealed class MinigameInput
{
    public bool IsPressed { get; private set; }
    public Vector2 TargetReelTension { get; private set; }
    public Vector2 ReelTension { get; private set; }
    public float Tension => ReelTension.X;

    public void SetPressed(bool isPressed) => IsPressed = isPressed;

    public void UpdateInput(float x) => TargetReelTension = TargetReelTension with { X = x };

    public void UpdateReelTension(Vector2 tension) => ReelTension = tension;
}

/// <summary>The clock of a fight. It stands still while the fight does.</summary>
/// <param name="now">Seconds of the fight: those of the simulation, so that a pause costs nobody anything.</param>
public sealed class MinigameTime(Func<float>? now = null)
{
    public const float NOT_SET = -1;

    readonly Func<float> now = now ?? (static () => Clock.Now);
    readonly Dictionary<string, (float Start, float End)> timers = [];

    public bool Started { get; private set; }
    public float StartTimestamp { get; private set; }
    public float EndTimestamp { get; private set; } = NOT_SET;
    public float Duration => (EndTimestamp == NOT_SET ? now() : EndTimestamp) - StartTimestamp;
    public float Delta => Clock.Delta;

    public void Start() => (StartTimestamp, Started) = (now(), true);

    public void End() => EndTimestamp = now();

    /// <summary>One that runs goes on.</summary>
    public void StartTimer(string name) => timers.TryAdd(name, (now(), NOT_SET));

    public void StopTimer(string name)
    {
        if (timers.TryGetValue(name, out var timer))
            timers[name] = timer with { End = now() };
    }

    public bool TryGetDuration(string name, out float duration)
    {
        var exists = timers.TryGetValue(name, out var timer);
        duration = exists ? (timer.End == NOT_SET ? now() : timer.End) - timer.Start : 0;
        return exists;
    }
}

/// <summary>The opponent of a fight with hit points that the server hands out.</summary>
public sealed class FishMinigameModel(
    string id,
    Vector2 initialPosition,
    float hp,
    float maxHp,
    float maxSpeed,
    ILoadEntry? asset,
    SeededDice? dice = null
) : UpdatableModel
{
    readonly SeededDice dice = dice ?? new((ulong)Random.Shared.NextInt64());
    MinigameFishPositionDuringFishingModel? swim;

    public string Id { get; } = id;
    public float MaxHp { get; } = maxHp;
    public float CurrentHp { get; private set; } = hp;
    public float InitialHp { get; set; } = hp;
    public ILoadEntry? Asset { get; } = asset;
    public bool IsAlive => CurrentHp > 0;
    public float NormalizedHp => MaxHp > 0 ? CurrentHp / MaxHp : 0;
    public float TotalDamage => InitialHp - CurrentHp;
    public Vector2 Position => positionModel.Position;

    MinigameFishPositionDuringFishingModel positionModel => swim ??= new(initialPosition, maxSpeed, dice);

    /// <summary>Less than nothing heals it.</summary>
    public void ApplyDamage(float damage)
    {
        CurrentHp = Math.Clamp(CurrentHp - damage, 0, MaxHp);
        NotifyChanged();
    }

    public void SetInitialPosition(Vector2 position) => positionModel.SetInitialPosition(position);

    public void UpdatePosition(float dt) => positionModel.Update(dt);
}

/// <summary>A fight as the windows of arena and monsters see it. The simulation leads it: <see cref="Follow"/>.</summary>
public sealed class SimpleMinigameModel(MinigameTime time, MinigameInput input) : UpdatableModel
{
    public SimpleMinigameModel(
        FishMinigameModel fish,
        SimpleComboModel combo,
        MinigameInput input,
        MinigameParameters parameters,
        MinigameTime time
    )
        : this(time, input) => (Fish, Combo, Parameters) = (fish, combo, parameters);

    public FishMinigameModel? Fish { get; private set; }
    public SimpleComboModel? Combo { get; private set; }
    public MinigameParameters? Parameters { get; private set; }
    public MinigameInput Input { get; } = input;
    public MinigameTime Time { get; } = time;
    public string Stage { get; private set; } = MinigameStage.INIT;
    public bool EndFlag { get; private set; }
    public string? EndReason { get; private set; }
    public bool IsSuccess { get; private set; }
    public float Difficulty => 60;
    public float MaxTension => 75;

    public SimpleMinigameModel SetFish(FishMinigameModel fish)
    {
        Fish = fish;
        return this;
    }

    public SimpleMinigameModel SetCombo(SimpleComboModel combo)
    {
        Combo = combo;
        return this;
    }

    public SimpleMinigameModel SetParameters(MinigameParameters parameters)
    {
        Parameters = parameters;
        return this;
    }

    public void SetStage(string stage)
    {
        Stage = stage;
        NotifyChanged();
    }

    public void SetResult(bool isSuccess)
    {
        IsSuccess = isSuccess;
        NotifyChanged();
    }

    /// <summary>The last reason stands.</summary>
    public void RequestEnd(string reason) => (EndReason, EndFlag) = (reason, true);

    /// <summary>Takes over a moment of the simulation.</summary>
    public void Follow(in FightFrame frame)
    {
        Input.SetPressed(frame.InputPressed);
        Input.UpdateInput(frame.TargetReelTension);
        Input.UpdateReelTension(new(frame.ReelTension, 0));
        if (Fish is { } fish && frame.FishMaxHp > 0 && frame.FishHp != fish.CurrentHp)
            fish.ApplyDamage(fish.CurrentHp - frame.FishHp);
        // Before the strike there are no rules that could tell why.
        var why = frame.Result == MinigameResult.FAILURE_FAILED_TO_HOOK_UP ? MinigameEndReason.FAILED_TO_HOOK : null;
        if ((frame.EndReason ?? why) is { } reason && !EndFlag)
            RequestEnd(reason);
        if (MinigameStage.Of(frame.Status) is var stage && stage != Stage)
            SetStage(stage);
    }
}
