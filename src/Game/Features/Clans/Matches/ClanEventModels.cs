using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Clans;

/// <summary>What somebody has done for his clan: in a whole match, or for one goal of it.</summary>
public sealed record ClanEventPlayerProgressModel(PlayerProfileModel Player, float Score, int Place) : IModel
{
    /// <summary>None for the whole match.</summary>
    public ClanEventGoalModel? Goal { get; init; }
    public bool CanParticipate { get; init; } = true;
    public bool IsChampion { get; init; }

    /// <summary>0 for who is none.</summary>
    public int ChampionPlace { get; init; }
    public bool IsMe => Player.IsCurrentPlayer;
    public string ScoreText => Goal?.FormatScore(Score) ?? $"{(int)Score:N0}";
}

/// <summary>A clan in a match.</summary>
public sealed class ClanEventRankingEntryModel : UpdatableModel
{
    readonly SimpleClanModel own;

    /// <param name="own">What the profile says, which knows it before anybody has asked for the clan itself.</param>
    public ClanEventRankingEntryModel(ClanEventRankingEntry proto, SimpleClanModel own)
    {
        this.own = own;
        Clan = new(proto.info!);
        Update(proto);
    }

    public ClanModel Clan { get; private set; }
    public float Score { get; private set; }
    public int Place { get; private set; }
    public bool IsMyClan => Clan.Id == own.ClanId;
    public int PrestigePointsRewardForPlace { get; private set; }

    /// <summary>Who stands just above; none for the first.</summary>
    public ClanEventRankingEntryModel? PreviousEntry { get; internal set; }

    public void Update(ClanEventRankingEntry proto)
    {
        Clan.Update(proto.info!);
        (Score, Place, PrestigePointsRewardForPlace) = ((float)proto.score, proto.place, proto.prestigePointsDelta);
        NotifyChanged();
    }

    /// <param name="model">Of the player's clan: the one that all others have, too.</param>
    public void Share(ClanModel? model)
    {
        if (model?.Id == Clan.Id)
            Clan = model;
        NotifyChanged();
    }
}

/// <summary>How far a clan is with a goal, and the player with it.</summary>
public sealed class ClanEventGoalModel(ClanEventGoalContentModel content, string intervalId) : UpdatableModel
{
    public ClanEventGoalContentModel Content => content;
    public string Id => content.Id;
    public string TargetGroupId => intervalId;
    public string Description => content.DescriptionWithParameters.Text;
    public ShortcutContentModel Shortcut => content.Shortcut;
    public bool IsOnlyForChampions => content.IsOnlyForChampions;
    public int[]? AllowedChampionsPlaces => content.ChampionPlaces;
    public EventState EventState { get; private set; }

    public float ClanScore { get; private set; }
    public int ClanContributions { get; private set; }
    public int? ClanContributionLimit { get; private set; }
    public float PlayerScore { get; private set; }
    public int PlayerContributions { get; private set; }
    public int? PlayerContributionLimit { get; private set; }
    public bool PlayerIsChampion { get; private set; }
    public int PlayerChampionPlace { get; private set; }

    /// <summary>Who has given how much to it.</summary>
    public IReadOnlyList<ClanEventPlayerProgressModel> Ranking { get; private set; } = [];

    /// <summary>Nobody of the clan can do more.</summary>
    public bool IsFinished => IsEnough(ClanContributions, ClanContributionLimit);

    /// <summary>The player has done his share.</summary>
    public bool IsPlayerFinished => IsEnough(PlayerContributions, PlayerContributionLimit);

    /// <summary>A limit of nothing is none.</summary>
    static bool IsEnough(int done, int? limit) => limit is > 0 and var most && done >= most;

    internal ClanEventIntervalModel? Stage { get; set; }

    /// <summary>Of those that can be done in its stage the first is the easiest.</summary>
    public bool IsEasiest => Stage?.Goals.FirstOrDefault(goal => goal.CanBeDone) == this;
    public bool CanBeDone =>
        EventState == EventState.Active
        && Stage is not { IsOpen: false }
        && !IsBlocked
        && !IsFinished
        && !IsPlayerFinished;
    public bool HasWay => content.ShowShortcut && !Shortcut.IsEmpty;

    /// <summary>It is for champions, and the player is none of those.</summary>
    public bool IsBlocked =>
        IsOnlyForChampions && (!PlayerIsChampion || AllowedChampionsPlaces?.Contains(PlayerChampionPlace) == false);
    public string PlayerScoreText => FormatScore(PlayerScore);
    public string ClanScoreText => FormatScore(ClanScore);
    public bool IsArenaGoal => Shortcut.Type == ShortcutType.ARENA;
    public AssetBundleEntryModel ArenaGoalBackground => LiveContent.ArenaGlobalSettings.ClanEventGoalBackground;

    public string FormatScore(float score) =>
        content.UseWeightUnit ? Phrasel.Values.SimpleWeightConverter.Convert(score) : $"{(int)score:N0}";

    public void Update(
        ClanEventGoalProgressInfo proto,
        IReadOnlyDictionary<int, PlayerProfileModel> players,
        EventState state
    )
    {
        (ClanScore, PlayerScore) = ((float)proto.score, (float)proto.myScore);
        (ClanContributions, PlayerContributions) = (proto.clanContribution, proto.myContribution);
        ClanContributionLimit = proto.limitSpecified ? proto.limit : null;
        PlayerContributionLimit = proto.memberLimitSpecified ? proto.memberLimit : null;
        Ranking =
        [
            .. from entry in proto.clanRanking
            where players.ContainsKey(entry.playerId)
            select new ClanEventPlayerProgressModel(players[entry.playerId], (float)entry.score, entry.place)
            {
                Goal = this,
                CanParticipate = entry.place >= 0,
                IsChampion = entry.isClanChampion,
                ChampionPlace = entry.championPlace,
            },
        ];
        if (Ranking.FirstOrDefault(entry => entry.IsMe) is { } me)
            (PlayerIsChampion, PlayerChampionPlace) = (me.IsChampion, me.ChampionPlace);
        EventState = state;
        NotifyChanged();
    }

    /// <summary>Its match begins or ends, which the clock knows before the server says so.</summary>
    internal void Follow(EventState state)
    {
        if (EventState == state)
            return;
        EventState = state;
        NotifyChanged();
    }
}

/// <summary>A stage of a match with its goals.</summary>
public sealed class ClanEventIntervalModel(ClanEventIntervalContentModel content) : UpdatableModel
{
    public ClanEventIntervalContentModel Content => content;
    public string Id => content.Id;
    public string GroupTitle => content.Title;
    public bool IsOnlyForChampions => content.IsOnlyForChampions;
    public IReadOnlyList<ClanEventGoalModel> Goals { get; } =
    [.. content.Goals.Select(goal => new ClanEventGoalModel(goal, content.Id))];
    public bool HasArenaGoal => Goals.Any(goal => goal.IsArenaGoal);
    public EventTargetGroupStatus Status { get; private set; }
    public TimeModel TimeToEnd { get; private set; } = TimeModel.FromSecondsFromNow(0);
    public TimeModel TimeToStart { get; private set; } = TimeModel.FromSecondsFromNow(0);

    /// <summary>Its goals count now.</summary>
    public bool IsOpen => Status == EventTargetGroupStatus.ACTIVE;

    /// <summary>They count for a shorter time than the match lasts.</summary>
    public bool EndsBefore(ClanEventModel match) =>
        IsOpen
        && !TimeToEnd.IsFinished
        && (match.Until is not { } end || TimeToEnd.Timestamp < end.Timestamp - AMinute);

    const float AMinute = 60;

    public void Update(
        ClanEventIntervalInfo proto,
        IReadOnlyDictionary<int, PlayerProfileModel> players,
        EventState state
    )
    {
        Status =
            proto.completed ? EventTargetGroupStatus.COMPLETED
            : proto.active ? EventTargetGroupStatus.ACTIVE
            : proto.timeToStartSpecified ? EventTargetGroupStatus.APPROACHING
            : EventTargetGroupStatus.PAST;
        TimeToEnd = TimeModel.FromSecondsFromNow(proto.timeToEnd);
        TimeToStart = TimeModel.FromSecondsFromNow(proto.timeToStart);
        foreach (var goal in Goals)
            goal.Stage = this;
        foreach (var progress in proto.goalsProgresses)
            Goals.FirstOrDefault(goal => goal.Id == progress.id)?.Update(progress, players, state);
        NotifyChanged();
    }
}

/// <summary>A match of the player's clan, as the server tells it.</summary>
public sealed class ClanEventModel : EventModel
{
    readonly List<ClanEventRankingEntryModel> clanRanking = [];
    string? intervalsOf;

    public ClanEventModel(ClanEventContentModel content)
    {
        (Content, Id) = (content, content.Id);
        Status.Register(OnStatus);
    }

    void OnStatus()
    {
        foreach (var goal in TargetGroups.SelectMany(group => group.Goals))
            goal.Follow(Status.State);
        NotifyChanged();
    }

    public ClanEventContentModel Content { get; }
    public override Door Door => Door.Clan;
    public override LockFeatureType LockedBy => LockFeatureType.CLAN;
    public override string Title => Content.TitleText;
    public override string Description => Content.DescriptionText;
    public override AssetBundleEntryModel? Icon => Content.Icon;
    public override int ShowPriority => Content.ShowPriority;
    public override int Difficulty => Content.Difficulty;
    public override AssetBundleEntryModel? Thumbnail => Content.Thumbnail is { IsValid: true } view ? view : null;

    public override bool ShowOnMainscreenEventsPanel => !IsPartOfCup;

    /// <summary>When it begins or ends, whichever is next; none where nobody has said so.</summary>
    public TimeModel? Until =>
        Status.State switch
        {
            EventState.Approaching => Status.StartTime,
            EventState.Active when !Status.EndTime.IsFinished => Status.EndTime,
            _ => null,
        };

    /// <summary>While a few fish decide it: to have as many points as the others.</summary>
    public override Goal? Goal =>
        Status.State == EventState.Active && Rival is { } rival && IsClose(Score, (int)rival.Score)
            ? new(Score, (int)rival.Score, LoadEntry.CreateFromResource("icons/trophy"))
            : null;

    /// <summary>Below 0 while the others are ahead.</summary>
    public int Lead => Score - (int)(Rival?.Score ?? 0);

    /// <summary>By how much one of both is ahead; afterwards who has won.</summary>
    public string Standing =>
        // Among many nobody has simply lost.
        Status.State == EventState.Finished
        && Lead < 0
        && IsOfMany
            ? Phrasel.GetPhrasel("league.place", MyClanInRanking?.Place ?? 0)
        : Status.State == EventState.Finished ? Phrasel.GetPhrasel(Lead >= 0 ? "match.won" : "match.lost")
        : Lead > 0 ? Phrasel.GetPhrasel("match.ahead", Lead)
        : Lead < 0 ? Phrasel.GetPhrasel("match.behind", -Lead)
        : Phrasel.GetPhrasel("match.even");

    internal static bool IsClose(int mine, int theirs) =>
        mine > 0 && theirs > 0 && Math.Abs(mine - theirs) <= Math.Max(mine, theirs) / 8;

    /// <summary>For who has caught enough and never looked into such a window.</summary>
    public override bool ShouldShowEventArrow =>
        Content.IsArrowEnabled
        && Game.Instance.PlayerManager.Player.Profile is { WasEventWindowSeen: false } me
        && me.CaughtFishAmount >= Content.ArrowFishingAmount;
    public string CupId => Content.CupId;
    public bool IsPartOfCup => CupId.Length > 0;

    public string? AssignedLeague { get; private set; }
    public string? RewardsLeague { get; private set; }

    /// <summary>Of the player's clan.</summary>
    public int Score { get; private set; }
    public IReadOnlyList<ClanEventIntervalModel> TargetGroups { get; private set; } = [];

    /// <summary>The clans that meet, the first place first.</summary>
    public IReadOnlyList<ClanEventRankingEntryModel> ClanRanking => clanRanking;
    public ClanEventRankingEntryModel? MyClanInRanking => clanRanking.Find(entry => entry.IsMyClan);

    /// <summary>More than two clans meet.</summary>
    public bool IsOfMany => clanRanking.Count > 2;

    /// <summary>The best of the others.</summary>
    public ClanEventRankingEntryModel? Rival => clanRanking.Find(entry => !entry.IsMyClan);

    /// <summary>Everybody of the clan, the best first. Who has done equally much shares a place.</summary>
    public IReadOnlyList<ClanEventPlayerProgressModel> MemberProgress { get; private set; } = [];
    public ClanEventPlayerProgressModel? MyProgress { get; private set; }

    /// <summary>What his clan reaches on the way is his as well.</summary>
    public bool HasHelped => MyProgress is { Score: > 0 };
    public IReadOnlyList<EventThresholdModel> Thresholds { get; private set; } = [];
    public bool HasThresholds => Thresholds.Count > 0;

    /// <summary>The one to be reached next; the last one when all are, or where he shall see first what there is to win.</summary>
    public EventThresholdModel? CurrentThreshold =>
        FirstSeenRedirectToLastThreshold ? Thresholds.LastOrDefault() : NextThreshold;

    public bool FirstSeenRedirectToLastThreshold { get; private set; }

    EventThresholdModel? NextThreshold =>
        Thresholds.FirstOrDefault(threshold => !threshold.IsAchieved) ?? Thresholds.LastOrDefault();

    public bool HasLeagueRewards => Content.ClanEventSeasonLeagues.Count > 0;

    /// <summary>In the league of the season; where none is played, in the one that the clan's prestige opens.</summary>
    public RewardContentModel? GetRewardFor(int place) =>
        HasLeagueRewards
            ? (
                Content.ClanEventSeasonLeagues.FirstOrDefault(league => league.Id == RewardsLeague)
                ?? Content.ClanEventSeasonLeagues[0]
            )
                .Rewards.FirstOrDefault(each => each.Place == place)
                ?.Reward
            : Content
                .Leagues.FirstOrDefault(league => league.Id == RewardsLeague)
                ?.Rewards.FirstOrDefault(each => each.Place == place)
                ?.Reward;

    public void Update(ClanEventInfo proto, PlayerProfileModel me, ClanModel? myClan)
    {
        var state = proto.status switch
        {
            ClanEventInfo.Status.ACTIVE => EventState.Active,
            ClanEventInfo.Status.FINISHED => EventState.Finished,
            ClanEventInfo.Status.APPROACHING => EventState.Approaching,
            _ => throw new ArgumentException($"Wrong clan event status {proto.status}", nameof(proto)),
        };
        var players = proto.playerInfos.DistinctBy(info => info.playerId).ToDictionary(i => i.playerId, Profile);
        Status.Update(state, proto.timeToStart, proto.timeToEnd);
        Score = (int)proto.score;
        (AssignedLeague, RewardsLeague) = (proto.assignedLeague, proto.rewardsLeague);
        UpdateGoals();
        UpdateMembers(proto, players, me);
        foreach (var progress in proto.intervalProgresses)
            TargetGroups.FirstOrDefault(group => group.Id == progress.id)?.Update(progress, players, Status.State);
        UpdateClans(proto, me.Clan);
        UpdateMyClanInfo(myClan);
        foreach (var threshold in Thresholds)
            threshold.UpdateAchieved(threshold.GoalPoints <= Score);
        HasBeenSeen = proto.seen || Status.State != EventState.Active;
        FirstSeenRedirectToLastThreshold =
            LiveContent.Settings.FirstSeenEventRedirectToLastThreshold
            && (!proto.seen || Status.State == EventState.Approaching);
        NotifyChanged();

        PlayerProfileModel Profile(PlayerGeneralInfo info) =>
            new PlayerProfileModel(info) is { IsCurrentPlayer: false } other ? other : me;
    }

    /// <summary>Another league can play other goals.</summary>
    void UpdateGoals()
    {
        if (intervalsOf == AssignedLeague && TargetGroups.Count > 0)
            return;
        intervalsOf = AssignedLeague;
        TargetGroups =
        [
            .. Content.GetIntervals(AssignedLeague).Select(interval => new ClanEventIntervalModel(interval)),
        ];
        Thresholds = Content.TryGetThresholds(AssignedLeague, out var bar)
            ? [.. bar!.Thresholds.Select(each => new EventThresholdModel(each))]
            : [];
    }

    void UpdateMembers(ClanEventInfo proto, IReadOnlyDictionary<int, PlayerProfileModel> players, PlayerProfileModel me)
    {
        var members = new List<ClanEventPlayerProgressModel>();
        int place = 0,
            last = int.MaxValue;
        foreach (var entry in proto.membersRanking.OrderByDescending(entry => (int)entry.value))
        {
            if (!players.TryGetValue(entry.playerId, out var player))
                continue;
            int value = (int)entry.value;
            if (value != last)
                (place, last) = (place + 1, value);
            members.Add(
                new(player, value, place)
                {
                    CanParticipate = entry.canParticipate,
                    IsChampion = entry.isClanChampion,
                    ChampionPlace = entry.championPlace,
                }
            );
        }
        MemberProgress = members;
        var mine = members.Find(member => member.Player == me) ?? new(me, 0, 1);
        if (MyProgress is { } before)
            Gain((int)mine.Score - (int)before.Score);
        MyProgress = mine;
    }

    /// <summary>Who has left the match is gone from here, too.</summary>
    void UpdateClans(ClanEventInfo proto, SimpleClanModel own)
    {
        clanRanking.RemoveAll(entry => !proto.bucketRanking.Exists(each => each.info!.id == entry.Clan.Id));
        foreach (var entry in proto.bucketRanking)
            if (clanRanking.Find(each => each.Clan.Id == entry.info!.id) is { } known)
                known.Update(entry);
            else
                clanRanking.Add(new(entry, own));
        clanRanking.Sort((one, other) => one.Place.CompareTo(other.Place));
        for (int i = 0; i < clanRanking.Count; i++)
            clanRanking[i].PreviousEntry = i > 0 ? clanRanking[i - 1] : null;
    }

    public void UpdateMyClanInfo(ClanModel? myClan)
    {
        foreach (var entry in clanRanking)
            entry.Share(myClan);
    }

    public override int GetAmountNotification() => Status.State == EventState.Active ? base.GetAmountNotification() : 0;
}
