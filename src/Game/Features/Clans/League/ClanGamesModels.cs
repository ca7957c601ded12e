using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Clans;

/// <summary>What a match is for a clan.</summary>
public enum ClanGamesMatchResult
{
    WIN = 0,
    LOSE = 1,

    /// <summary>It is still played.</summary>
    WINNING = 2,

    /// <inheritdoc cref="WINNING"/>
    LOSING = 3,
    NONE = 4,
}

public enum ClanGamesRoundEntryStatus
{
    LIVE_ROUND = 1,
    FINISHED_ROUND = 2,
    UPCOMING_ROUND = 3,
}

/// <summary>After five rounds the first four play for the top, the others against the fall.</summary>
public enum ClanGamesPlayoffsGroupType
{
    MasterGroup = 0,
    RelegationGroup = 1,
}

public static class ClanGamesEnumHelper
{
    public static ClanGamesMatchResult ToEnum(DynamicLeagueMatchResultEnum result) =>
        result switch
        {
            DynamicLeagueMatchResultEnum.WIN_MATCH => ClanGamesMatchResult.WIN,
            DynamicLeagueMatchResultEnum.LOSE_MATCH => ClanGamesMatchResult.LOSE,
            DynamicLeagueMatchResultEnum.WINNING_MATCH => ClanGamesMatchResult.WINNING,
            DynamicLeagueMatchResultEnum.LOSING_MATCH => ClanGamesMatchResult.LOSING,
            _ => ClanGamesMatchResult.NONE,
        };

    public static string ToSwitchState(DynamicLeagueClanRankingReply.DynamicLeagueClanRankingStatus status) =>
        status switch
        {
            DynamicLeagueClanRankingReply.DynamicLeagueClanRankingStatus.LIVE => "Live",
            DynamicLeagueClanRankingReply.DynamicLeagueClanRankingStatus.WAITING_FOR_MATCH => "Waiting",
            DynamicLeagueClanRankingReply.DynamicLeagueClanRankingStatus.FINISHED => "Finished",
            _ => "None",
        };
}

/// <summary>A clan of a league.</summary>
public sealed record ClanGamesClanInfoModel(
    long ClanId,
    string ClanName,
    long PowerScore,
    ClanAvatarContentModel? Avatar,
    AssetBundleEntryModel? Frame,
    bool IsPlayerClan
) : IModel
{
    public ClanAvatarModel ClanBadge => new(new(ClanId, ClanName, Avatar, Frame));

    public static ClanGamesClanInfoModel FromProto(
        DynamicLeagueClanInfo proto,
        bool isPlayerClan,
        AssetBundleEntryModel? frame
    ) =>
        new(
            proto.clanId,
            proto.name ?? "",
            proto.powerScore,
            LiveContent.FindClanAvatar(proto.badge),
            frame,
            isPlayerClan
        );
}

/// <summary>Matches that a clan has won, in their order.</summary>
/// <param name="MatchesCount">That there are in a season.</param>
public sealed record ClanGamesTrophiesModel(IReadOnlyList<ClanGamesMatchResult> Results, int MatchesCount) : IModel
{
    public string StateOf(int match) =>
        Results.ElementAtOrDefault(match) switch
        {
            _ when match >= Results.Count => "Lose",
            ClanGamesMatchResult.WIN => "Win",
            ClanGamesMatchResult.WINNING => "Winning",
            _ => "Lose",
        };

    public int Won => Results.Count(result => result is ClanGamesMatchResult.WIN or ClanGamesMatchResult.WINNING);
}

/// <summary>One of the two in a match; without a clan while it is not known who comes.</summary>
public sealed record ClanGamesClanMatchClanInfoModel(
    ClanGamesClanInfoModel? ClanInfoModel,
    int MatchPoints,
    ClanGamesMatchResult Result,
    ClanGamesTrophiesModel TrophiesStates
) : IModel
{
    public bool IsClanEmpty => ClanInfoModel is null;
}

public sealed record ClanGamesClanMatchModel(
    ClanGamesClanMatchClanInfoModel Contestant1,
    ClanGamesClanMatchClanInfoModel Contestant2
) : IModel
{
    public bool IsOfPlayer =>
        Contestant1.ClanInfoModel is { IsPlayerClan: true } || Contestant2.ClanInfoModel is { IsPlayerClan: true };
}

/// <summary>A day on which all clans of a league play.</summary>
public sealed record ClanGamesRoundEntryModel(
    string RoundId,
    int RoundIndex,
    ClanGamesRoundEntryStatus Status,
    TimeModel TimeToStart,
    TimeModel TimeToEnd,
    IReadOnlyList<ClanGamesClanMatchModel> Matches
) : IModel
{
    public static ClanGamesRoundEntryModel FromProto(
        DynamicLeagueRoundEntry proto,
        IReadOnlyDictionary<long, ClanGamesClanInfoModel> clans,
        int index,
        int rounds
    )
    {
        return new(
            proto.roundId ?? "",
            index,
            (ClanGamesRoundEntryStatus)proto.status,
            TimeModel.FromSecondsFromNow(proto.timeToStart),
            TimeModel.FromSecondsFromNow(proto.timeToEnd),
            [
                .. proto.matches.Select(match => new ClanGamesClanMatchModel(
                    Side(match.contestant1!),
                    Side(match.contestant2!)
                )),
            ]
        );

        ClanGamesClanMatchClanInfoModel Side(DynamicLeagueMatchClanInfo side) =>
            new(
                side.clanIdSpecified ? clans.GetValueOrDefault(side.clanId) : null,
                side.matchPoints,
                ClanGamesEnumHelper.ToEnum(side.result),
                new(side.resultsHistory.ConvertAll(ClanGamesEnumHelper.ToEnum), rounds)
            );
    }
}

/// <summary>How a clan has ended, or would if it ended now.</summary>
public sealed record ClanGamesPlayoffClanResultModel(
    ClanGamesClanInfoModel? ClanInfoModel,
    int Place,
    ClanSeasonLeagueBucketClanState State
) : IModel
{
    public static ClanGamesPlayoffClanResultModel FromProto(
        DynamicLeaguePlayoffClanResult proto,
        IReadOnlyDictionary<long, ClanGamesClanInfoModel> clans
    ) => new(proto.clanIdSpecified ? clans.GetValueOrDefault(proto.clanId) : null, proto.place, proto.state);
}

/// <summary>Semi-final and final of one half of the league.</summary>
public sealed record ClanGamesPlayoffEntryModel(
    ClanGamesRoundEntryModel SemiFinalRound,
    ClanGamesRoundEntryModel FinalRound,
    IReadOnlyList<ClanGamesPlayoffClanResultModel> Results
) : IModel
{
    /// <summary>Both semi-finals are over, and it is known who plays for the places.</summary>
    public bool IsFinal =>
        SemiFinalRound.Status == ClanGamesRoundEntryStatus.FINISHED_ROUND
        && FinalRound.Matches.Any(match =>
            match is not { Contestant1.IsClanEmpty: true, Contestant2.IsClanEmpty: true }
        );

    public static ClanGamesPlayoffEntryModel FromProto(
        DynamicLeaguePlayoffEntry proto,
        IReadOnlyDictionary<long, ClanGamesClanInfoModel> clans,
        int rounds
    ) =>
        new(
            ClanGamesRoundEntryModel.FromProto(proto.semifinalRound!, clans, 0, rounds),
            ClanGamesRoundEntryModel.FromProto(proto.finalRound!, clans, 0, rounds),
            proto.results.ConvertAll(each => ClanGamesPlayoffClanResultModel.FromProto(each, clans))
        );
}

/// <summary>A league with all its rounds, as the server last told it.</summary>
public sealed class ClanGamesDashboardModel(ClanSeasonModel season, long playerClanId, bool isHighestLeague)
    : UpdatableModel
{
    string? selectedRound;

    public ClanSeasonModel ClanSeason => season;

    /// <summary>The season that it is about; the model of the season goes on to the next one.</summary>
    public string SeasonId { get; } = season.SeasonId;
    public string LeagueId { get; private set; } = "";
    public IReadOnlyDictionary<long, ClanGamesClanInfoModel> ClanInfoModels { get; private set; } =
        new Dictionary<long, ClanGamesClanInfoModel>();
    public IReadOnlyList<ClanGamesRoundEntryModel> RegularRounds { get; private set; } = [];
    public int RegularRoundsTotalCount => RegularRounds.Count;
    public ClanGamesPlayoffEntryModel? MasterPlayoffs { get; private set; }
    public ClanGamesPlayoffEntryModel? RelegationPlayoffs { get; private set; }
    public IReadOnlyList<ClanGamesPlayoffClanResultModel> PreviousResults { get; private set; } = [];
    public string PreviousResultsLeagueName { get; private set; } = "";

    public bool CheckIfPlayoffsStarted =>
        MasterPlayoffs is { SemiFinalRound.Status: not ClanGamesRoundEntryStatus.UPCOMING_ROUND };

    /// <summary>The one that is played, else the last one, else the first to come; or what the player has chosen.</summary>
    public ClanGamesRoundEntryModel? SelectedRound =>
        RegularRounds.FirstOrDefault(round => round.RoundId == selectedRound)
        ?? RegularRounds.LastOrDefault(round => round.Status == ClanGamesRoundEntryStatus.LIVE_ROUND)
        ?? RegularRounds.LastOrDefault(round => round.Status == ClanGamesRoundEntryStatus.FINISHED_ROUND)
        ?? RegularRounds.FirstOrDefault();

    public void UpdateSelectedRound(ClanGamesRoundEntryModel round)
    {
        selectedRound = round.RoundId;
        NotifyChanged();
    }

    public void Update(DynamicLeagueDashboardReply reply)
    {
        // A server that refuses tells nothing; what was known stays.
        if (reply is not { masterPlayoffEntry: { } master, relegationPlayoffEntry: { } relegation })
            return;
        LeagueId = reply.leagueId ?? "";
        var frame = (isHighestLeague ? League(LeagueId) : season.PlayerLeague)?.ClanFrame;
        var clans = reply
            .clanEntries.DistinctBy(each => each.clanId)
            .ToDictionary(
                each => each.clanId,
                each => ClanGamesClanInfoModel.FromProto(each, each.clanId == playerClanId, frame)
            );
        ClanInfoModels = clans;
        int rounds = reply.regularRoundEntries.Count;
        RegularRounds =
        [
            .. reply.regularRoundEntries.Select(
                (round, index) => ClanGamesRoundEntryModel.FromProto(round, clans, index, rounds)
            ),
        ];
        MasterPlayoffs = ClanGamesPlayoffEntryModel.FromProto(master, clans, rounds);
        RelegationPlayoffs = ClanGamesPlayoffEntryModel.FromProto(relegation, clans, rounds);
        // What is over does not change: a server may speak of it only once.
        if (reply.previousSeasonResults.Count > 0)
            UpdatePrevious(reply, clans);
        NotifyChanged();
    }

    /// <summary>Clans wear the frame that they had then.</summary>
    void UpdatePrevious(DynamicLeagueDashboardReply reply, Dictionary<long, ClanGamesClanInfoModel> clans)
    {
        var league = League(reply.previousSeasonLeagueId);
        PreviousResultsLeagueName = league?.LeagueNameId ?? "";
        PreviousResults = LiveContent.ClanSeasonLeaguesSettings.PreviousResultsEnabled
            ?
            [
                .. reply
                    .previousSeasonResults.Select(each => ClanGamesPlayoffClanResultModel.FromProto(each, clans))
                    .Select(each =>
                        league is null || each.ClanInfoModel is not { } clan
                            ? each
                            : each with
                            {
                                ClanInfoModel = clan with { Frame = league.ClanFrame },
                            }
                    ),
            ]
            : [];
    }

    ClanSeasonLeagueModel? League(string? id) => season.Leagues.FirstOrDefault(league => league.LeagueId == id);
}

/// <summary>A clan in the ranking of its league.</summary>
public sealed record ClanGamesClanRankingEntryModel(
    int Place,
    ClanGamesClanInfoModel? ClanInfo,
    int MatchPoints,
    ClanGamesTrophiesModel Results
) : IModel
{
    /// <summary>How far it has come: 1 for the first, 0 for the last.</summary>
    public float Way { get; internal set; }
}

/// <summary>All clans of a league by what they have won until now.</summary>
public sealed class ClanGamesClanRankingModel : UpdatableModel
{
    /// <summary>Those who would play for the top.</summary>
    public IReadOnlyList<ClanGamesClanRankingEntryModel> MasterEntriesModel { get; private set; } = [];
    public IReadOnlyList<ClanGamesClanRankingEntryModel> RelegationEntriesModel { get; private set; } = [];

    /// <summary>Live, Waiting, Finished, None</summary>
    public string HeaderState { get; private set; } = "None";

    public void Update(DynamicLeagueClanRankingReply reply, ClanGamesDashboardModel dashboard)
    {
        MasterEntriesModel = Create(reply.masterClanEntries, 0);
        RelegationEntriesModel = Create(reply.relegationClanEntries, reply.masterClanEntries.Count);
        HeaderState = ClanGamesEnumHelper.ToSwitchState(reply.status);
        Measure([.. MasterEntriesModel, .. RelegationEntriesModel]);
        NotifyChanged();

        IReadOnlyList<ClanGamesClanRankingEntryModel> Create(
            List<DynamicLeagueClanRankingEntry> entries,
            int placesBefore
        ) =>
            [
                .. entries.Select(
                    (entry, index) =>
                        new ClanGamesClanRankingEntryModel(
                            placesBefore + index + 1,
                            dashboard.ClanInfoModels.GetValueOrDefault(entry.clanId),
                            entry.matchPointsSum,
                            new(entry.results.ConvertAll(ClanGamesEnumHelper.ToEnum), dashboard.RegularRoundsTotalCount)
                        )
                ),
            ];
    }

    /// <summary>A match that is won counts more than any points.</summary>
    static void Measure(List<ClanGamesClanRankingEntryModel> entries)
    {
        float most = 1 + entries.Select(entry => entry.MatchPoints).DefaultIfEmpty().Max();
        var ways = entries.ConvertAll(entry => entry.Results.Won + entry.MatchPoints / most);
        float last = ways.DefaultIfEmpty().Min(),
            all = Math.Max(.01f, ways.DefaultIfEmpty().Max() - last);
        foreach (var (entry, way) in entries.Zip(ways))
            entry.Way = (way - last) / all;
    }
}

/// <summary>Somebody of the player's clan, with what he has brought this week.</summary>
public sealed record ClanGamesClanPlayerEntryModel(
    int Place,
    int Points,
    PlayerProfileModel PlayerProfile,
    bool IsClanChampion
) : IModel;

/// <summary>Everybody of the player's clan; the first are its champions.</summary>
public sealed class ClanGamesChampionsRankingModel : UpdatableModel
{
    public IReadOnlyList<ClanGamesClanPlayerEntryModel> PlayerEntries { get; private set; } = [];
    public int ChampionsAmount { get; private set; }

    public void Update(ClanSeasonLeaguePlayerRankingReply reply)
    {
        PlayerEntries =
        [
            .. reply
                .playerEntries.OrderBy(entry => entry.place)
                .Select(entry => new ClanGamesClanPlayerEntryModel(
                    entry.place,
                    entry.points,
                    new(entry.playerInfo),
                    entry.isClanChampion
                )),
        ];
        ChampionsAmount = reply.championsAmount;
        NotifyChanged();
    }
}

/// <summary>All that the window of a league shows.</summary>
public sealed class ClanGamesModel(ClanGamesDashboardModel dashboard, bool isHighestLeague) : UpdatableModel
{
    public bool IsHighestLeague => isHighestLeague;
    public ClanGamesDashboardModel ClanGamesDashboardModel => dashboard;
    public ClanGamesClanRankingModel ClanGamesClanRankingModel { get; } = new();
    public ClanGamesChampionsRankingModel ClanGamesChampionsRankingModel { get; } = new();
}
