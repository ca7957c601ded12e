using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.PowerScore;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Clans;

/// <summary>How clans meet in a season.</summary>
public enum ClanSeasonMatchmakingType
{
    /// <summary>All against all, in one table.</summary>
    CLASSIC = 0,

    /// <summary>Two by two, with finals.</summary>
    DYNAMIC = 1,
}

/// <summary>When the champions of the clans get their rewards.</summary>
public enum ChampionsRewardsPlacementEnum
{
    AFTER_CHAMPIONS_SELECTED = 0,
    AFTER_SEASON_END = 1,
}

/// <summary>What a place wins.</summary>
/// <param name="Points">For the table of the league, where <paramref name="ShowPoints"/> says so.</param>
public sealed record LeagueRewardModel(
    int Place,
    RewardContentModel? RewardContent,
    int Points = 0,
    bool ShowPoints = false
) : IModel
{
    /// <summary>All places down to this one win the same, the last of them only so many.</summary>
    public int LastPlace { get; init; } = Place;
    public int Least { get; init; }
    public int LeastPoints { get; init; }

    public static LeagueRewardModel FromContent(ClanSeasonLeagueRewardContentModel content) =>
        new(content.Place, content.Reward);

    public static LeagueRewardModel FromContent(ClanEventSeasonLeagueRewardContentModel content, bool showPoints) =>
        new(content.Place, content.Reward, content.TablePoints, showPoints);
}

/// <summary>A league of a season.</summary>
public sealed class ClanSeasonLeagueModel(ClanSeasonLeagueContentModel content) : IModel
{
    public string LeagueId => content.Id;
    public string LeagueNameId => content.NamePhraselId;
    public AssetBundleEntryModel LeagueBadge => content.BadgeIcon;
    public ILoadEntry? LeagueBadgeEntry { get; } = content.BadgeIcon.ToDefaultEntry();

    /// <summary>Clans wear it around their sign.</summary>
    public AssetBundleEntryModel ClanFrame => content.ClanFrameIcon;
    public IReadOnlyList<LeagueRewardModel> Rewards { get; } =
    [.. content.Rewards.Select(LeagueRewardModel.FromContent)];

    public bool TryGetRewardForRank(int rank, out RewardContentModel? reward) =>
        (reward = Rewards.ElementAtOrDefault(rank - 1)?.RewardContent) is not null;
}

/// <summary>The season that the player's clan plays, or none.</summary>
public sealed class ClanSeasonModel : UpdatableModel
{
    public string SeasonId { get; private set; } = "";
    public string SeasonNameId { get; private set; } = "";
    public string SeasonTooltipId { get; private set; } = "";

    /// <summary>Seconds, as they were when the server last spoke of it.</summary>
    public int SeasonTimeToEnd { get; private set; }
    public TimeModel SeasonEnd { get; private set; } = TimeModel.FromSecondsFromNow(0);

    /// <summary>Its results are still to be seen for so long.</summary>
    public int SeasonTimeToShowAfterEnd { get; private set; }

    /// <summary>The highest first.</summary>
    public IReadOnlyList<ClanSeasonLeagueModel> Leagues { get; private set; } = [];

    /// <summary>Of the player's clan.</summary>
    public ClanSeasonLeagueModel? PlayerLeague { get; private set; }
    public ClanSeasonLeagueModel? HighestLeague { get; private set; }
    public bool IsHighestLeague => PlayerLeague is not null && PlayerLeague.LeagueId == HighestLeague?.LeagueId;
    public ClanSeasonMatchmakingType MatchmakingType { get; private set; }
    public ChampionsRewardsPlacementEnum ChampionsRewardsPlacement { get; private set; }
    public bool ChampionsRewardsEnabled { get; private set; }

    public bool SeasonOngoing => SeasonId.Length > 0 && SeasonTimeToEnd > 0;
    public bool ShowSeasonAfterEnd => SeasonId.Length > 0 && SeasonTimeToShowAfterEnd > 0;
    public bool ShowSeason => SeasonOngoing || ShowSeasonAfterEnd;

    /// <summary>The one above or below the player's; none beyond the ends.</summary>
    public ClanSeasonLeagueModel? LeagueBeside(int offset) =>
        PlayerLeague is null ? null : Leagues.ElementAtOrDefault(Leagues.ToList().IndexOf(PlayerLeague) + offset);

    /// <summary>A season that the design does not know changes nothing.</summary>
    public void Update(ClanSeason? proto)
    {
        if (proto is null)
        {
            (SeasonId, SeasonNameId, SeasonTooltipId) = ("", "", "");
            (SeasonTimeToEnd, SeasonTimeToShowAfterEnd) = (0, 0);
            (Leagues, PlayerLeague, HighestLeague) = ([], null, null);
            (MatchmakingType, ChampionsRewardsPlacement) = (default, default);
            ChampionsRewardsEnabled = false;
        }
        else if (!Take(proto.seasonId, proto.leagueId))
            return;
        else
        {
            (SeasonTimeToEnd, SeasonTimeToShowAfterEnd) = (proto.timeToEnd, proto.timeToShowEnd);
            SeasonEnd = TimeModel.FromSecondsFromNow(proto.timeToEnd);
            HighestLeague = Leagues.FirstOrDefault(league => league.LeagueId == proto.highestLeagueId);
            MatchmakingType =
                proto.type == ClanSeasonMatchMakingTypeEnum.DYNAMIC
                    ? ClanSeasonMatchmakingType.DYNAMIC
                    : ClanSeasonMatchmakingType.CLASSIC;
            ChampionsRewardsEnabled = proto.championRewardsEnabled;
            ChampionsRewardsPlacement =
                proto.championRewardsPlacement == ChampionRewardsPlacement.SEASON_END
                    ? ChampionsRewardsPlacementEnum.AFTER_SEASON_END
                    : ChampionsRewardsPlacementEnum.AFTER_CHAMPIONS_SELECTED;
        }
        NotifyChanged();
    }

    bool Take(string? seasonId, string? leagueId)
    {
        if (LiveContent.GetClanSeason(seasonId, canBeNull: true) is not { } content)
            return false;
        // Leagues that the design lacks leave all of it as it was.
        Leagues =
        [
            .. (content.LeaguesConfiguration?.Leagues ?? []).Select(league => new ClanSeasonLeagueModel(league)),
        ];
        (SeasonId, SeasonNameId, SeasonTooltipId) = (content.Id, content.NamePhraselId, content.TooltipPhraselId);
        PlayerLeague = Leagues.FirstOrDefault(league => league.LeagueId == leagueId);
        return true;
    }

    /// <summary>One that is over: only its name and its leagues are known. None for a league that it does not have.</summary>
    public static ClanSeasonModel? CreateModelForEndedSeason(string? seasonId, string? leagueId)
    {
        var season = new ClanSeasonModel();
        return season.Take(seasonId, leagueId) && season.PlayerLeague is not null ? season : null;
    }
}

/// <summary>A clan in the table of a league.</summary>
public sealed record ClanSeasonLeagueClanRowModel(
    long ClanId,
    string ClanName,
    ClanAvatarModel ClanBadge,
    int Rank,
    ClanSeasonLeagueBucketClanState State,
    bool IsPlayerClan
) : IModel
{
    public int TablePoints { get; init; }

    /// <summary>From all matches.</summary>
    public int ClanEventPoints { get; init; }
    public long PowerScore { get; init; }

    /// <summary>How far it has come: 1 for the first, 0 for the last.</summary>
    public float Way { get; internal set; }

    /// <summary>Says of each clan of a table how far it has come.</summary>
    public static void Measure(IReadOnlyCollection<ClanSeasonLeagueClanRowModel> table)
    {
        if (table.Count == 0)
            return;
        int last = table.Min(row => row.TablePoints),
            all = Math.Max(1, table.Max(row => row.TablePoints) - last);
        foreach (var row in table)
            row.Way = (float)(row.TablePoints - last) / all;
    }

    public static ClanSeasonLeagueClanRowModel FromProto(
        ClanSeasonLeagueBucketClan proto,
        bool isPlayerClan,
        AssetBundleEntryModel? frame
    ) =>
        new(
            proto.clanId,
            proto.name ?? "",
            new(new(proto.clanId, proto.name ?? "", LiveContent.FindClanAvatar(proto.badge), frame)),
            proto.place,
            proto.state,
            isPlayerClan
        )
        {
            TablePoints = proto.tablePointsSum,
            ClanEventPoints = proto.clanWarsPointsSum,
            PowerScore = proto.clanPowerScore,
        };
}

/// <summary>What the places of a league win.</summary>
public sealed record LeagueRewardGroupModel(
    ClanSeasonLeagueModel League,
    bool IsPlayerLeague,
    IReadOnlyList<LeagueRewardModel> Rewards
) : IModel
{
    const int Podium = 3;

    /// <summary>
    /// As they are shown: those behind the first three stand together where they win the same, or one thing in other amounts.
    /// </summary>
    public IReadOnlyList<LeagueRewardModel> Together
    {
        get
        {
            var others = Rewards.Skip(Podium).ToList();
            var things = others.ConvertAll(each => each.RewardContent?.UnsortedPackElementModels);
            if (others.Count < 2 || things[0] is not { Count: > 0 } first || !things.TrueForAll(IsAlike))
                return Rewards;
            return
            [
                .. Rewards.Take(Podium),
                others[0] with
                {
                    LastPlace = others[^1].Place,
                    Least = first.Count == 1 ? things[^1]![0].Amount : 0,
                    LeastPoints = others[^1].Points,
                },
            ];

            bool IsAlike(List<PackAmountElementContentModel>? other) =>
                other?.Count == first.Count
                && first.Zip(other).All(each => each.First.PackId == each.Second.PackId)
                && (first.Count == 1 || first.Zip(other).All(each => each.First.Amount == each.Second.Amount));
        }
    }
}

/// <summary>The same of all leagues, the highest first.</summary>
/// <param name="IsHighestLeague">The player looks at the highest league, not at his own.</param>
public sealed record LeagueRewardsModel(IReadOnlyList<LeagueRewardGroupModel> RewardGroups, bool IsHighestLeague)
    : IModel
{
    /// <summary>Said above them; none where they speak for themselves.</summary>
    public string? Description { get; init; }

    /// <summary>Until they are given out.</summary>
    public TimeModel? GivenIn { get; init; }

    public static LeagueRewardsModel CreateForSeason(ClanSeasonModel season, bool isHighestLeague) =>
        Create(season, isHighestLeague, league => league.Rewards) with
        {
            Description = "league.rewards.about",
        };

    /// <summary>Leagues that the server does not name have no champions.</summary>
    public static LeagueRewardsModel CreateForChampions(
        ClanSeasonModel season,
        ClanSeasonLeagueChampionRewardsReply reply,
        bool isHighestLeague
    ) =>
        Create(
            season,
            isHighestLeague,
            league =>
                reply
                    .rewardGroups.Find(group => group.leagueId == league.LeagueId)
                    ?.rewards.ConvertAll(each =>
                        LeagueRewardModel.FromContent(new ClanSeasonLeagueRewardContentModel(each))
                    )
        );

    public static LeagueRewardsModel CreateForClanEvent(ClanSeasonModel season, ClanEventModel match)
    {
        // Without one only two clans meet.
        bool hasTable = season.MatchmakingType == ClanSeasonMatchmakingType.CLASSIC;
        return Create(
            season,
            false,
            league =>
                [
                    .. match
                        .Content.ClanEventSeasonLeagues.Where(each => each.Id == league.LeagueId)
                        .SelectMany(each => each.Rewards)
                        .Where(reward => hasTable || reward.Place <= 2)
                        .OrderBy(reward => reward.Place)
                        .Select(reward => LeagueRewardModel.FromContent(reward, hasTable)),
                ]
        );
    }

    static LeagueRewardsModel Create(
        ClanSeasonModel season,
        bool isHighestLeague,
        Func<ClanSeasonLeagueModel, IReadOnlyList<LeagueRewardModel>?> rewards
    ) =>
        new(
            [
                .. from league in season.Leagues
                let won = rewards(league)
                where won is not null
                select new LeagueRewardGroupModel(league, league == season.PlayerLeague, won),
            ],
            isHighestLeague
        );
}
