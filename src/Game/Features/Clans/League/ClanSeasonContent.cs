using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Clans
{
    /// <summary>A time in which clans play for places in their leagues.</summary>
    public sealed class ClanSeasonContentModel(ClanSeasonProto proto)
    {
        public string Id => proto.id!;
        public string NamePhraselId => proto.namePhraselId;
        public string TooltipPhraselId => proto.tooltipPhraselId;
        public string LeaguesConfigurationId => proto.leaguesConfigurationId!;

        /// <summary>What it takes to play for the top; {icon} and {newLine} stand in it.</summary>
        public string PlayoffsConditionDescription => proto.playoffsConditionDescriptionPhraselId;
        public string PlayoffsConditionExtendedDescription => proto.playoffsConditionDescriptionExtendedPhraselId;
        public ClanSeasonLeaguesConfigurationContentModel? LeaguesConfiguration =>
            LeaguesConfigurationId is { Length: > 0 } id ? LiveContent.GetClanSeasonLeaguesConfiguration(id) : null;
    }

    /// <summary>Leagues, the highest first.</summary>
    public sealed class ClanSeasonLeaguesConfigurationContentModel(ClanSeasonLeaguesConfigurationProto proto)
    {
        public string Id => proto.id!;
        public IReadOnlyList<ClanSeasonLeagueContentModel> Leagues { get; } =
            proto.leagues.ConvertAll(each => new ClanSeasonLeagueContentModel(each));
    }

    public sealed class ClanSeasonLeagueContentModel(ClanSeasonLeagueProto proto)
    {
        public string Id => proto.id!;
        public string NamePhraselId => proto.namePhraselId;
        public AssetBundleEntryModel BadgeIcon { get; } = AssetBundleEntryModel.Create(proto.badgeIcon);

        /// <summary>Clans wear it around their sign.</summary>
        public AssetBundleEntryModel ClanFrameIcon { get; } = AssetBundleEntryModel.Create(proto.clanFrame);
        public IReadOnlyList<ClanSeasonLeagueRewardContentModel> Rewards { get; } =
            proto.rewards.ConvertAll(each => new ClanSeasonLeagueRewardContentModel(each));
    }

    /// <summary>What a place in a league wins.</summary>
    public sealed class ClanSeasonLeagueRewardContentModel
    {
        readonly Lazy<RewardContentModel?> reward;

        public ClanSeasonLeagueRewardContentModel(ClanSeasonLeagueRewardProto proto) =>
            (Place, reward) = (proto.place, new(() => new(proto.rewards)));

        public ClanSeasonLeagueRewardContentModel(ClanSeasonLeagueReward message) =>
            (Place, reward) = (message.place, new(() => LiveContent.GetReward(message.rewardId)));

        public int Place { get; }
        public RewardContentModel? Reward => reward.Value;
    }

    public sealed class ClanSeasonLeaguesSettingsContentModel(ClanSeasonLeaguesSettingsProto? proto)
    {
        /// <summary>Without it clans only have their wall and their chest.</summary>
        public bool Enabled => proto?.enabled == true;
        public bool ShowLegacyClanRankings => proto?.showLegacyClanRankings == true;
        public bool PreviousResultsEnabled => proto?.previousResultsEnabled == true;
        public bool ShowHighestLeagueEnabled => proto?.showHighestLeagueEnabled == true;

        /// <summary>Texts for places of the finals that nobody has yet.</summary>
        public IReadOnlyList<string> PlayoffsMasterEmptySlotsPhrasels { get; } =
        [.. proto?.playoffsMasterEmptyPlacesPhraselIds ?? []];
        public IReadOnlyList<string> PlayoffsRelegationEmptySlotsPhrasels { get; } =
        [.. proto?.playoffsRelegationEmptyPlacesPhraselIds ?? []];
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly ContentTable<
            string,
            ClanSeasonLeaguesConfigurationProto,
            ClanSeasonLeaguesConfigurationContentModel
        > clanSeasonLeaguesConfiguration = new(
            118,
            "clanSeasonLeaguesConfiguration",
            c => c.clanSeasonLeaguesConfigurationTable,
            r => r.id!,
            r => new(r)
        );

        static readonly ContentRecord<
            ClanSeasonLeaguesSettingsProto,
            ClanSeasonLeaguesSettingsContentModel
        > clanSeasonLeaguesSettings = new(
            119,
            "clanSeasonLeaguesSettings",
            c => c.clanSeasonLeaguesSettings,
            r => new(r)
        );

        static readonly LazyContentTable<string, ClanSeasonProto, ClanSeasonContentModel> clanSeasons = new(
            120,
            "clanSeasons",
            c => c.ClanSeasonTable,
            r => r.id!,
            r => new(r)
        );

        public static ClanSeasonLeaguesSettingsContentModel ClanSeasonLeaguesSettings =>
            clanSeasonLeaguesSettings.Value;

        public static ClanSeasonLeaguesConfigurationContentModel GetClanSeasonLeaguesConfiguration(string id) =>
            clanSeasonLeaguesConfiguration.Get(id);

        public static ClanSeasonContentModel? GetClanSeason(string? id, bool canBeNull = false) =>
            clanSeasons.Get(id, canBeNull);

        /// <summary>None where the design has none, or plays no seasons.</summary>
        public static ClanSeasonLeagueContentModel? FindClanSeasonLeague(string? seasonId, string? leagueId) =>
            ClanSeasonLeaguesSettings.Enabled
                ? GetClanSeason(seasonId, canBeNull: true)
                    ?.LeaguesConfiguration?.Leagues.FirstOrDefault(league => league.Id == leagueId)
                : null;

        /// <summary>What a clan wears around its sign: of its league, or without seasons of the one that its prestige opens.</summary>
        public static AssetBundleEntryModel? GetClanFrame(
            ClanSeasonLeagueContentModel? league,
            ClanLeagueContentModel? legacyLeague
        ) => ClanSeasonLeaguesSettings.Enabled ? league?.ClanFrameIcon : legacyLeague?.Icon;
    }
}
