using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

/// <summary>The round that is on: its fish, its clock, and how many stay.</summary>
public sealed class BattleRoyaleRoundModel : UpdatableModel
{
    readonly BattleRoyaleModel battleRoyale;
    readonly TimerTask roundTimeFinishedTimerTask;

    public BattleRoyaleRoundModel(BattleRoyaleModel owner)
    {
        battleRoyale = owner;
        roundTimeFinishedTimerTask = TimerTask.Create(roundTimeFinished.Invoke, "BattleRoyaleRoundModelTimer", this);
    }

    public BattleRoyaleRoundModel(BattleRoyaleRoundModel previousRound)
        : this(previousRound.battleRoyale) { }

    public OrderedDelegate roundTimeFinished { get; } = new();

    /// <summary>With which the player fishes.</summary>
    public LureModel? EquippedLure { get; private set; }

    /// <summary>Made for the fish of this round; he may lack it.</summary>
    public LureModel CurrentLure { get; private set; } = null!;
    public FisheryContentModel Fishery { get; private set; } = null!;

    /// <summary>From 1 on.</summary>
    public int Number { get; private set; }
    public TimeModel EndTime { get; } = new(0);
    public int LastPromotedPlace { get; private set; }
    public string WhoStays =>
        Phrasel.GetPhrasel(LastPromotedPlace > 1 ? "royale.stay" : "royale.line", LastPromotedPlace);

    /// <summary>The first seconds belong to what is shown before.</summary>
    public float SecondsLeft => Math.Min(EndTime.TimeToEnd, Duration);

    /// <summary>Until everybody may cast.</summary>
    public float SecondsToStart => Math.Max(0, EndTime.TimeToEnd - Duration);

    /// <summary>Where the design says nothing, a round lasts as long as the server tells.</summary>
    float Duration =>
        battleRoyale.ContentModel.Rounds.ElementAtOrDefault(Number - 1) is { Duration: > 0 and var seconds }
            ? seconds
            : float.MaxValue;

    public void Update(BattleRoyaleGameInfo info, LureModel? equippedLure, LureModel? currentLure)
    {
        (EquippedLure, CurrentLure) = (equippedLure, currentLure!);
        Fishery = MatchContent.Water(info.fisheryId);
        var isNew = Number != info.round;
        Number = info.round;
        // Where the server says nothing, the design does.
        var seconds =
            info.timeToEndRoundSpecified || Duration == float.MaxValue ? info.timeToEndRound
            : isNew ? Duration
            : EndTime.TimeToEnd;
        // Fish on hooks keep a round open for a while; its clock does not go back for them.
        if (isNew || seconds > 1)
            EndTime.Follow(seconds);
        LastPromotedPlace = battleRoyale.GetPlayersInRound(Number);
        roundTimeFinishedTimerTask.Cancel();
        if (battleRoyale.CurrentState is not (BattleRoyaleModel.State.Finished or BattleRoyaleModel.State.Interrupted))
            roundTimeFinishedTimerTask.Schedule(Math.Max(1, seconds));
        NotifyChanged();
    }

    public void Update(BattleRoyaleGameEndedMessage message) => roundTimeFinishedTimerTask.Cancel();

    public void NotifyBattleRoyaleInterrupted() => roundTimeFinishedTimerTask.Cancel();

    public override void Dispose()
    {
        roundTimeFinishedTimerTask.Dispose();
        base.Dispose();
    }
}
