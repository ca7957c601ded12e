using Tarnhook.Fishing.Fight.Simulation;

namespace Tarnhook.Fishing.Fight;

/// <summary>Runs the rules of one fight, frame by frame.</summary>
public interface IMinigameManager
{
    /// <summary>The moment to draw.</summary>
    FightFrame Frame { get; }
    bool CanCancel { get; }

    /// <summary>What there is to see and to hear, after the models show it.</summary>
    event Action<FightEvent>? Happened;

    void Give(FightOrder order);
    void Update(float seconds);
}

/// <summary>Lets the simulation run and keeps the models in step with it.</summary>
public sealed class DefaultMinigameManager : IMinigameManager
{
    readonly MinigameModel minigame;
    readonly FightSimulation fight;
    readonly FightClock clock;
    readonly bool isWatched;

    /// <param name="hand">Reels in place of the player: for a fight that is watched again.</param>
    public DefaultMinigameManager(
        MinigameModel minigame,
        FightStaging staging,
        ulong seed,
        IReadOnlyList<TimedOrder>? hand = null
    )
    {
        this.minigame = minigame;
        isWatched = hand is not null;
        fight = new(new FightRecording(new(minigame.Content.ToTuning(), staging, seed), hand ?? []));
        fight.Happened += OnHappened;
        clock = new(fight);
        minigame.Show(fight.Frame);
        minigame.SetStatus(fight.Frame.Status);
    }

    public FightFrame Frame => clock.Frame;
    public bool CanCancel => fight.CanCancel;

    /// <summary>Plays the same fight again, for whoever wants to know what happened.</summary>
    public FightRecording Recording => fight.Recording;

    public event Action<FightEvent>? Happened;

    public void Give(FightOrder order)
    {
        if (!isWatched || order is not FightOrder.Reel)
            fight.Give(order);
    }

    public void Update(float seconds)
    {
        clock.IsPaused = minigame.IsPaused;
        clock.Advance(seconds);
        minigame.Show(clock.Frame);
        if (Keyboard.Down(KeyCode.Space) || Pointer.Down)
            minigame.PressedAt = Clock.Now;
        minigame.Updated();
    }

    void OnHappened(FightEvent happened)
    {
        minigame.Show(fight.Frame);
        switch (happened.Kind)
        {
            case FightEventKind.StatusChanged:
                if (minigame.Status == MinigameStatus.FIGHTING && fight.Frame.Result == MinigameResult.SUCCESS)
                    LogVictory(minigame.FishDamage);
                minigame.SetStatus((MinigameStatus)happened.Value);
                break;
            case FightEventKind.FirstStrike or FightEventKind.Damage:
                minigame.FishDamage.Hit(happened.Value, happened.Kind == FightEventKind.FirstStrike);
                break;
            case FightEventKind.CriticalStrike:
                minigame.FishDamage.Strike(happened.Value);
                minigame.CriticalStrikes.Invoke(happened.Value);
                break;
            case FightEventKind.MoveAnswered:
                minigame.FishDamage.Hit(happened.Value, first: true);
                minigame.MovesAnswered.Invoke(MoveVerdict.Right);
                break;
            case FightEventKind.MoveAnsweredLate:
                minigame.FishDamage.Hit(happened.Value, first: false);
                minigame.MovesAnswered.Invoke(MoveVerdict.Late);
                break;
            case FightEventKind.MoveMissed:
                minigame.FishDamage.Hit(-happened.Value, first: true);
                minigame.MovesAnswered.Invoke(MoveVerdict.Wrong);
                break;
            case FightEventKind.MoveDropped:
                minigame.MovesAnswered.Invoke(MoveVerdict.Dropped);
                break;
            case FightEventKind.Ended or FightEventKind.GaveUp when minigame.MinigameResult == MinigameResult.NONE:
                minigame.SetResult(fight.Frame.Result);
                break;
        }
        Happened?.Invoke(happened);
    }

    /// <summary>Whoever balances fights compares these.</summary>
    void LogVictory(FishDamageMinigameModel fish) =>
        Log.Info(
            $"Finish minigame, max HP: {fish.FishMaxHP} first strike damage {fish.FirstStrikeDamage} "
                + $"damage: {fish.Damage} damage taken: {fish.FishMaxHP - fish.FishHP} "
                + $"fishing time: {minigame.TimeInStatus}",
            "Minigame"
        );
}
