using Tarnhook.Content;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

/// <summary>
/// A short match of two, from the search to the result. It says by its signals what has to be asked next, and the manager
/// asks.
/// </summary>
public sealed class SkirmishModel : MatchOfTwo
{
    public enum State
    {
        Idle = 0,
        Matching = 1,
        Game = 2,
        Finished = 3,
    }

    const int LongestIntroduction = 15;

    readonly Game game;
    readonly SkirmishContentModel contentModel;
    readonly DelayedActions beforeStatus = new(),
        afterStatus = new();
    readonly TimerTask finishGameTask;
    readonly TimerTask? showSurrenderTask;
    FisheryContentModel? fishery;
    int firstTimeToEnd;
    bool waitingForStatus;

    public OrderedDelegate matchingStarted { get; } = new();
    public OrderedDelegate matchingFinished { get; } = new();
    public OrderedDelegate matchingError { get; } = new();
    public OrderedDelegate matchingDuelsLocked { get; } = new();
    public OrderedDelegate matchingStatusNeeded { get; } = new();
    public OrderedDelegate statusNeeded { get; } = new();
    public OrderedDelegate finishNeeded { get; } = new();
    public OrderedDelegate finished { get; } = new();
    public OrderedDelegate surrenderReady { get; } = new();

    /// <param name="survival">None for an encounter.</param>
    public SkirmishModel(Game game, SurvivalModel? survival, PlayerCardModel own, string? encounterId = null)
    {
        this.game = game;
        (Survival, EncounterId) = (survival, encounterId ?? "");
        Player = new(own, isPlayer: true);
        Talk = new(
            game,
            LiveContent.ChatSettings.ShowBubbleTime,
            LiveContent.ChatSettings.MinimalTimeBetweenChatMessages
        );
        beforeStatus.onStartWaiting.Add(RequestStatus);
        afterStatus.onStartWaiting.Add(RequestStatus);
        finishGameTask = TimerTask.Create(finishNeeded.Invoke, "SkirmishModelTimer", this, TimerTaskType.PastAndFuture);
        contentModel = IsEncounter
            ? LiveContent.GetSkirmishEncounterContentModel(EncounterId)!.Skirmish
            : survival!.Content.Skirmish;
        if (contentModel.SurrenderEnabled)
            showSurrenderTask = TimerTask.Create(ShowSurrender, "SkirmishModelSurrenderTimer", this);
    }

    /// <summary>One that went on while the game was closed.</summary>
    public SkirmishModel(Game game, AfterLoginSkirmish record, SurvivalModel survival, PlayerCardModel own)
        : this(game, record.encounterInfo is null ? survival : null, own, record.encounterInfo?.id)
    {
        switch (record.status)
        {
            case AfterLoginSkirmish.Status.FINISHED:
                MeetOpponent(record.result!.game!, record.opponent!);
                CurrentState = State.Finished;
                Update(record.result);
                break;
            case AfterLoginSkirmish.Status.GAME:
                MeetOpponent(record.game!, record.opponent!);
                Apply(record.game, isFinished: false);
                break;
            case AfterLoginSkirmish.Status.MATCHING:
                CurrentState = State.Matching;
                break;
        }
    }

    public State CurrentState { get; private set; }
    public SurvivalModel? Survival { get; }
    public SkirmishPlayerModel Player { get; }

    /// <summary>None until he is found.</summary>
    public SkirmishPlayerModel? Opponent { get; private set; }

    /// <summary>The player's lure for each fish of the match.</summary>
    public IReadOnlyList<LureModel> Lures { get; private set; } = [];

    /// <summary>Those that he can use; the water's own stands in for others.</summary>
    public IReadOnlyList<LureModel> LuresToShow { get; private set; } = [];
    public TimeModel EndTime { get; } = new(0);

    /// <summary>As it stands, and in the end how it ended.</summary>
    public WinStatus WinStatus { get; private set; }
    public string EncounterId { get; }
    public bool IsEncounter => EncounterId.Length > 0;
    public SkirmishOpponentActionsModel OpponentActions { get; } = new();
    public bool SurrenderEnabled => contentModel.SurrenderEnabled;

    /// <summary>That of the design, unless the server has chosen another: the player may not have opened it yet.</summary>
    public FisheryContentModel? Fishery => fishery ?? (IsFisheryStatic ? contentModel.Fishery : null);

    /// <summary>The water is known before somebody has been found.</summary>
    public bool IsFisheryStatic => !IsEncounter && contentModel.Fishery is not null;
    public Assets.AssetBundleEntryModel? Icon => Survival?.Content.Icon;
    public string? TitleTranslationId => Survival?.TranslationId;
    public int WinStreak => Survival?.WinStreak ?? 0;

    /// <summary>As the design says; where it says nothing, the time that the server has told first.</summary>
    public float Duration => contentModel.Duration > 0 ? contentModel.Duration : firstTimeToEnd;

    public override IMatchSide Near => Player;
    public override IMatchSide Far => Opponent!;
    public override IReadOnlyList<LureModel> MatchLures => Lures;
    public override FisheryContentModel? Water => Fishery;

    /// <summary>The first seconds belong to the introduction.</summary>
    public override float SecondsLeft => Math.Min(EndTime.TimeToEnd, Duration);
    public override bool IsOver => CurrentState == State.Finished;

    /// <summary>Whoever has never met anybody is given more time than the introduction takes, until his first cast.</summary>
    public override bool Paused =>
        CurrentState == State.Game && firstTimeToEnd > Duration + LongestIntroduction && EndTime.TimeToEnd > Duration;
    public override bool CanGiveUp => (canGiveUp || Paused) && !IsTimeOver;
    public override MatchTalk Talk { get; }
    public override bool IsOpponentFishing => OpponentActions.IsDuringFishing;
    public override ShownInTurn<OpponentFishingAction> OpponentResults => OpponentActions.Results;
    public override bool ShowsBonuses => true;

    bool canGiveUp;

    void ShowSurrender()
    {
        canGiveUp = true;
        surrenderReady.Invoke();
    }

    public void Update(SkirmishJoinMatchingReply reply)
    {
        switch (reply.result)
        {
            case SkirmishJoinMatchingReply.Result.OK:
                CurrentState = State.Matching;
                NotifyChanged();
                matchingStarted.Invoke();
                matchingStatusNeeded.Invoke();
                break;
            case SkirmishJoinMatchingReply.Result.DUELS_LOCKED:
                matchingDuelsLocked.Invoke();
                break;
            default:
                matchingError.Invoke();
                break;
        }
    }

    public void Update(SkirmishMatchingStatusReply reply)
    {
        switch (reply.result)
        {
            case SkirmishMatchingStatusReply.Result.MATCHED when CurrentState == State.Matching:
                beforeStatus.Add(() => MeetOpponent(reply.game!, reply.opponent!));
                afterStatus.Add(matchingFinished.Invoke);
                break;
            case SkirmishMatchingStatusReply.Result.NOT_IN_LOBBY or SkirmishMatchingStatusReply.Result.ERROR:
                matchingError.Invoke();
                break;
            case SkirmishMatchingStatusReply.Result.MATCHED:
                break;
            default:
                matchingStatusNeeded.Invoke();
                break;
        }
        NotifyChanged();
    }

    public void Update(SkirmishStatusReply reply)
    {
        waitingForStatus = false;
        Apply(reply.game, isFinished: false);
        if (firstTimeToEnd == 0 && CurrentState == State.Game)
            SetupTimeToEnd(UsualTime);
    }

    public void Update(SkirmishLeaveMatchingReply reply)
    {
        if (reply.result != SkirmishLeaveMatchingReply.Result.MATCHED)
            matchingError.Invoke();
        else if (CurrentState == State.Matching)
            matchingStatusNeeded.Invoke();
    }

    public void Update(FinishFishingReply reply) => statusNeeded.Invoke();

    public void Update(SkirmishOpponentFishingStartedMessage message) => OpponentActions.Update(message);

    public void Update(SkirmishOpponentFishingFailedMessage message) => OpponentActions.Update(message);

    public void Update(SkirmishOpponentFishCaughtMessage message)
    {
        OpponentActions.Update(game, message);
        statusNeeded.Invoke();
    }

    public void Update(SkirmishFinishReply reply)
    {
        // Nobody would ever say how it has ended.
        if (
            CurrentState == State.Game
            && reply.result is SkirmishFinishReply.Result.NOT_IN_SKIRMISH or SkirmishFinishReply.Result.ERROR
        )
            matchingError.Invoke();
        // The clock does not go back for the last fish that is on a hook.
        if (reply.result == SkirmishFinishReply.Result.NOT_FINISHED && EndTime.IsFinished)
            finishGameTask.Schedule(Math.Max(1, reply.timeToEnd));
        else if (reply.result == SkirmishFinishReply.Result.NOT_FINISHED)
            SetupTimeToEnd(reply.timeToEnd);
        if (reply.result != SkirmishFinishReply.Result.FINISHED || CurrentState == State.Finished)
            return;
        CurrentState = State.Finished;
        // Who is not told how it ended goes by how it stands.
        if (reply.skirmishResult is { } result)
            Update(result);
        else
            finishGameTask.Cancel();
        NotifyChanged();
        finished.Invoke();
    }

    public void Update(SkirmishResult result)
    {
        WinStatus = SkirmishHelper.Convert(result.result);
        finishGameTask.Cancel();
        Apply(result.game, isFinished: true);
    }

    /// <summary>Asks how it stands, unless that has been asked already.</summary>
    public void RequestStatus()
    {
        if (waitingForStatus)
            return;
        waitingForStatus = true;
        statusNeeded.Invoke();
    }

    void MeetOpponent(SkirmishGame match, CardPlayerInfo card)
    {
        CurrentState = State.Game;
        Opponent = new(
            IsEncounter && LiveContent.GetSkirmishEncounterContentModel(EncounterId)!.BotId is { } bot
                ? new EncounterPlayerCardModel(card, bot)
                : new PlayerCardModel(card),
            isPlayer: false
        );
        Lures = MatchContent.Lures(match.fishIds);
        Player.SetupLures(Lures);
        Opponent.SetupLures(Lures);
        fishery = MatchContent.Water(match.fisheryId);
        List<LureModel> own = [.. Lures.Where(lure => lure.Amount > 0)];
        if (
            own.Count < Lures.Count
            && game.PlayerManager.Player.Backpack.TryGetLure(Fishery!.DefaultLure?.Id) is { } basic
        )
            own.Add(basic);
        LuresToShow = own;
    }

    void Apply(SkirmishGame? match, bool isFinished)
    {
        if (match is null)
            return;
        waitingForStatus = false;
        beforeStatus.Run();
        if (Opponent is null)
            return;
        if (!isFinished && CurrentState != State.Finished)
            SetupTimeToEnd(match.timeToEndSpecified || firstTimeToEnd > 0 ? match.timeToEnd : UsualTime);
        Player.Update(match);
        Opponent.Update(match);
        if (!isFinished && CurrentState != State.Finished)
            WinStatus = SkirmishHelper.GetWinStatus(Player.Points, Opponent.Points);
        Player.Update(WinStatus);
        Opponent.Update(SkirmishHelper.Invert(WinStatus));
        Calls.Judge();
        NotifyChanged();
        afterStatus.Run();
    }

    /// <summary>Until the end, where the server does not say when that is.</summary>
    int UsualTime => (int)contentModel.Duration;

    public void SetupTimeToEnd(int timeToEnd)
    {
        if (firstTimeToEnd == 0)
            firstTimeToEnd = timeToEnd;
        EndTime.Follow(timeToEnd);
        finishGameTask.Schedule(Math.Max(0, timeToEnd));
        SetupSurrender();
    }

    void SetupSurrender()
    {
        float delay = EndTime.TimeToEnd - Duration + contentModel.DurationTillSurrender;
        if (delay > 0)
            showSurrenderTask?.Schedule(delay);
        else if (SurrenderEnabled && !canGiveUp)
            ShowSurrender();
    }

    public override void Dispose()
    {
        base.Dispose();
        finishGameTask.Dispose();
        showSurrenderTask?.Dispose();
    }
}

/// <summary>What the other one is doing.</summary>
public sealed class SkirmishOpponentActionsModel : UpdatableModel
{
    public bool IsDuringFishing { get; private set; }

    /// <summary>His last cast has brought a fish.</summary>
    public bool LastFishingResult { get; private set; }
    public OpponentFishingAction? LastCaughtFish { get; private set; }
    public ShownInTurn<OpponentFishingAction> Results { get; } = new();

    public void Update(SkirmishOpponentFishingStartedMessage message)
    {
        IsDuringFishing = true;
        NotifyChanged();
    }

    public void Update(SkirmishOpponentFishingFailedMessage message)
    {
        (IsDuringFishing, LastFishingResult) = (false, false);
        Results.Add(
            OpponentFishingAction.Failed,
            LiveContent.SurvivalSkirmishSettings.OpponentFishingFailShowTime + OpponentFishingAction.Turn
        );
        NotifyChanged();
    }

    public void Update(Game game, SkirmishOpponentFishCaughtMessage message)
    {
        (IsDuringFishing, LastFishingResult) = (false, true);
        LastCaughtFish = OpponentFishingAction.Of(game, message.fish);
        if (LastCaughtFish is { } caught)
            Results.Add(caught, LiveContent.SurvivalSkirmishSettings.OpponentFishShowTime + OpponentFishingAction.Turn);
        NotifyChanged();
    }
}
