using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fight;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

/// <summary>Whether a battle royale can be joined.</summary>
public sealed class BattleRoyaleAvailabilityModel : UpdatableModel
{
    string id = "";
    TimerTask? timerTask;

    public TimeModel? EndTime { get; private set; }
    public string Id => id;
    public bool IsAvailable => id.Length > 0;
    public BattleRoyaleContentModel AvailableBattleRoyale => LiveContent.GetBattleRoyale(id)!;

    public void Update(CurrentBattleRoyale record)
    {
        id = record.id ?? "";
        EndTime = record.timeToEndSpecified ? TimeModel.FromSecondsFromNow(record.timeToEnd) : null;
        timerTask ??= TimerTask.Create(OnBattleRoyaleAvailabilityEnded, "BattleRoyaleAvailabilityModelTimer", this);
        timerTask.Cancel();
        if (EndTime is { } end)
            timerTask.Schedule(end.TimeToEnd);
        NotifyChanged();
    }

    public void OnBattleRoyaleAvailabilityEnded()
    {
        id = "";
        NotifyChanged();
    }

    public override void Dispose()
    {
        timerTask?.Dispose();
        base.Dispose();
    }
}

/// <summary>
/// A match of many, from the room to the reward: who leads, where the line is below which one is out, and how far the
/// player is from it.
/// </summary>
public sealed class BattleRoyaleModel : UpdatableModel, IFightContest
{
    public enum State
    {
        Idle = 0,
        Lobby = 1,
        Game = 2,
        Finished = 3,

        /// <summary>The server has broken it off.</summary>
        Interrupted = 4,
    }

    readonly Dictionary<int, BattleRoyalePlayerModel> players = [];
    BattleRoyalePlayerModel? passedBy;

    public BattleRoyaleModel(Game game, BattleRoyaleAvailabilityModel availability)
    {
        Availability = availability;
        ContentModel = availability.AvailableBattleRoyale;
        Talk = new(
            game,
            LiveContent.ChatSettings.ShowBubbleTime,
            LiveContent.ChatSettings.MinimalTimeBetweenChatMessages
        );
    }

    public OrderedDelegate matchingFinished { get; } = new();

    /// <summary>Time is up; fish on hooks still count.</summary>
    public OrderedDelegate roundTimeFinished { get; } = new();
    public OrderedDelegate currentRoundChanged { get; } = new();
    public OrderedDelegate finished { get; } = new();
    public OrderedDelegate averageTimeCalculated { get; } =
        new OrderedDelegate().WithMode(OrderedDelegateMode.SavedStateAndClear);
    public OrderedDelegate interrupted { get; } = new();

    public BattleRoyaleAvailabilityModel Availability { get; }
    public BattleRoyaleContentModel ContentModel { get; }
    public MatchTalk Talk { get; }
    public State CurrentState { get; private set; }
    public BattleRoyaleRoundModel? CurrentRound { get; private set; }
    public ClaimableRewardModel? Reward { get; private set; }
    public int MyFinalPlace { get; private set; }

    /// <summary>The server has told the place. It may bring nothing.</summary>
    public bool IsSettled { get; private set; }
    public List<BattleRoyaleRewardsModel> RewardsForPlaces { get; } = [];
    public int CurrentPlayersCountInMatching { get; private set; } = 1;
    public bool WasResultSendToClanWall { get; private set; }

    /// <summary>In seconds.</summary>
    public int AverageMatchingTime { get; private set; }
    public IReadOnlyList<BattleRoyalePlayerResultModel> PlayerResults { get; private set; } = [];
    public bool WasMatchingFinished { get; private set; }
    public bool WasFisheryChanged { get; private set; }

    public int FullPlayersCount => GetPlayersInRound(0);

    /// <summary>Of those who have come, as far as the server shows them; the player's own first.</summary>
    public IReadOnlyList<ILoadEntry?> SeatFaces { get; private set; } = [];
    public IEnumerable<bool> MatchingSlotsStatus =>
        Enumerable
            .Range(0, Math.Max(FullPlayersCount, CurrentPlayersCountInMatching))
            .Select(seat => seat < CurrentPlayersCountInMatching);
    public IReadOnlyCollection<BattleRoyalePlayerModel> Players => players.Values;
    public IReadOnlyList<BattleRoyalePlayerModel> NonDropZonePlayers { get; private set; } = [];
    public IReadOnlyList<BattleRoyalePlayerModel> DropZonePlayers { get; private set; } = [];
    public IReadOnlyList<BattleRoyalePlayerModel> DeadPlayers { get; private set; } = [];
    public BattleRoyalePlayerModel? Me { get; private set; }

    /// <summary>Whose fish has put the player below the line; none while he is above it, or has not been there.</summary>
    public BattleRoyalePlayerModel? PassedBy => passedBy is { IsInDropZone: false } ? passedBy : null;

    public bool IsPvP => true;
    public bool IsOver => CurrentState != State.Game;
    public bool IsTimeOver => IsOver || CurrentRound is not { EndTime.IsFinished: false };

    /// <summary>
    /// Points between the player and the line: what he is ahead of the best of those who would be out, or below zero what
    /// he lacks. Equal points share a place.
    /// </summary>
    public int Lead
    {
        get
        {
            if (Me is not { } me)
                return 0;
            if (!me.IsInDropZone)
                return me.Points - DropZonePlayers.Select(other => other.Points).DefaultIfEmpty().Max();
            return NonDropZonePlayers is [.., var last] && last.Place >= (CurrentRound?.LastPromotedPlace ?? 1)
                ? me.Points - last.Points
                : -1;
        }
    }

    public int GetPlayersInRound(int roundNumber) => ContentModel.GetPlayersInRound(roundNumber);

    public bool TryGetReward(int place, out BattleRoyaleRewardsModel? rewards) =>
        (rewards = RewardsForPlaces.Find(each => each.Place == place)) is not null;

    public void NotifyFisheryChanged() => WasFisheryChanged = true;

    public void NotifyResultSendOnClanWall()
    {
        WasResultSendToClanWall = true;
        NotifyChanged();
    }

    public void Update(BattleRoyaleJoinRoomReply reply)
    {
        CurrentState = State.Lobby;
        foreach (var content in ContentModel.RewardsForPlaces)
            if (TryGetReward(content.Place, out var known))
                known!.Update(reply);
            else
                RewardsForPlaces.Add(new(content, reply));
        NotifyChanged();
    }

    public void Update(
        BattleRoyaleRoomStateReply reply,
        PlayerCardModel myPlayerCard,
        LureModel? equippedLure,
        LureModel? currentLure
    )
    {
        if (CurrentState == State.Interrupted)
            return;
        (CurrentPlayersCountInMatching, AverageMatchingTime) = (reply.playersNumber, reply.avgMatchmakingTime);
        SeatFaces =
        [
            myPlayerCard.Profile!.Avatar,
            .. reply
                .playersCards.Select(card => new PlayerCardModel(card).Profile!)
                .Where(who => who.PlayerId != myPlayerCard.Profile.PlayerId)
                .Select(who => who.Avatar),
        ];
        averageTimeCalculated.Invoke();
        if (reply.state != BattleRoyaleRoomStateReply.State.GAME || CurrentState == State.Game)
        {
            NotifyChanged();
            return;
        }
        CurrentState = State.Game;
        players.Clear();
        foreach (var card in reply.playersCards.Select(card => new PlayerCardModel(card)))
            if (card.Profile!.PlayerId != myPlayerCard.Profile!.PlayerId)
                players[card.Profile.PlayerId] = new(card, isMe: false);
        players[myPlayerCard.Profile!.PlayerId] = Me = new(myPlayerCard, isMe: true);
        ChangeRound(new(this));
        Update(reply.gameInfo!, equippedLure, currentLure);
    }

    public void Update(BattleRoyaleGameInfo info, LureModel? equippedLure, LureModel? currentLure)
    {
        if (CurrentState == State.Interrupted || CurrentRound is not { } round)
            return;
        var isNew = info.round != round.Number;
        if (isNew)
            ChangeRound(round = new(round));
        round.Update(info, equippedLure, currentLure);
        UpdatePlayers(info);
        NotifyChanged();
        if (!WasMatchingFinished)
        {
            WasMatchingFinished = true;
            matchingFinished.Invoke();
        }
        if (isNew)
            currentRoundChanged.Invoke();
    }

    void ChangeRound(BattleRoyaleRoundModel round)
    {
        CurrentRound?.Dispose();
        CurrentRound = round;
        round.roundTimeFinished.Add(roundTimeFinished.Invoke);
        foreach (var player in players.Values)
            player.UpdateRoundModel(round);
    }

    /// <summary>Equal points share a place, and keep the order that they had.</summary>
    void UpdatePlayers(BattleRoyaleGameInfo info)
    {
        var wasSafe = Me is { IsInDropZone: false };
        BattleRoyalePlayerModel? passing = null;
        foreach (var each in info.players)
        {
            if (!players.TryGetValue(each.playerId, out var player))
                continue;
            int before = player.Points;
            player.Update(each);
            if (before <= Me!.Points && player.Points > Me.Points)
                passing = player;
        }
        foreach (
            var (index, same) in players
                .Values.GroupBy(player => player.Points)
                .OrderByDescending(same => same.Key)
                .Index()
        )
        foreach (var player in same)
            player.UpdatePlace(index + 1);
        passedBy =
            Me is { IsInDropZone: false } ? null
            : wasSafe ? passing
            : passedBy;
        var alive = players
            .Values.Where(player => player.IsAlive)
            .OrderByDescending(player => player.Points)
            .ThenBy(player => player.Index)
            .ThenByDescending(player => player.PlayerId)
            .ToLookup(player => player.IsInDropZone);
        NonDropZonePlayers = [.. alive[false]];
        DropZonePlayers = [.. alive[true]];
        DeadPlayers =
        [
            .. players
                .Values.Where(player => !player.IsAlive)
                .OrderByDescending(player => player.DeathRoundNumber)
                .ThenBy(player => player.Index)
                .ThenByDescending(player => player.PlayerId),
        ];
        foreach (var (index, player) in NonDropZonePlayers.Concat(DropZonePlayers).Concat(DeadPlayers).Index())
            player.UpdateIndex(index);
    }

    public void Update(BattleRoyaleGameEndedMessage message)
    {
        CurrentRound?.Update(message);
        CurrentState = State.Finished;
    }

    public void Update(BattleRoyaleRewardReply reply, PlayerCardModel myPlayerCard, BattleRoyaleAdditionalInfo info)
    {
        Reward = ClaimableRewardModel.Create(reply.reward, info);
        (MyFinalPlace, IsSettled) = (reply.place, true);
        int finalRound = reply.gameInfo?.round ?? CurrentRound?.Number ?? 0;
        PlayerResults =
        [
            // Some servers show a card once, when the match begins.
            .. reply
                .playersResults.Select(each =>
                    (each, Card: each.card is { } card ? new(card) : players.GetValueOrDefault(each.playerId)?.Card)
                )
                .Where(each => each.Card is not null)
                .Select(each => new BattleRoyalePlayerResultModel(each.each, each.Card!, myPlayerCard, finalRound)),
        ];
        NotifyChanged();
        finished.Invoke();
    }

    public void NotifyBattleRoyaleInterrupted()
    {
        if (CurrentState == State.Finished)
            return;
        CurrentState = State.Interrupted;
        CurrentRound?.NotifyBattleRoyaleInterrupted();
        NotifyChanged();
        interrupted.Invoke();
    }

    public override void Dispose()
    {
        CurrentRound?.Dispose();
        base.Dispose();
    }
}
