using Tarnhook.Design.Content;
using Tarnhook.Design.FirstSteps;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Clans;

/// <summary>Writes the leagues of the clans, from the highest down, and what a week in them brings.</summary>
sealed class ClanLeagueTables : IContentPart
{
    /// <param name="Id">A colour and a number; pictures have the colour's name.</param>
    /// <param name="Pearls">For the first place; the last has half of it.</param>
    /// <param name="First">The pack of the clan's first champion.</param>
    internal sealed record League(string Id, string Name, int Pearls, string First, string Others);

    internal static readonly League[] Leagues =
    [
        new("pearl5", "Pearl League", 40, "pack.chest", "pack.big"),
        new("gold4", "Gold League", 30, "pack.chest", "pack.big"),
        new("silver3", "Silver League", 20, "pack.big", "pack.small"),
        new("copper2", "Copper League", 14, "pack.big", "pack.small"),
        new("green1", "Marsh League", 10, "pack.big", "pack.small"),
    ];

    /// <summary>One after another, so that a new one is seen to be new.</summary>
    static readonly (string Id, string Name)[] seasons =
    [
        ("tides", "Week of Tides"),
        ("herons", "Week of Herons"),
        ("lanterns", "Week of Lanterns"),
        ("long-lines", "Week of Long Lines"),
    ];

    /// <summary>Clans that rise and fall each week. The help says so in words.</summary>
    const int Moving = 2;

    const int Places = 8,
        Champions = 5;

    public void Write(ContentDraft draft)
    {
        var root = draft.Root;
        root.clanSeasonLeaguesSettings = new()
        {
            enabled = true,
            seasonStartPreparationDuration = new(),
            seasonEndPreparationDuration = new() { timestamp = "2h" },
            showLegacyClanRankings = true,
            previousResultsEnabled = true,
            showHighestLeagueEnabled = true,
        };
        var leagues = new ClanSeasonLeaguesConfigurationProto { id = "leagues" };
        var champions = new ClanSeasonChampionRewardsConfigurationProto { id = "champions" };
        foreach (var (above, league) in Leagues.Index())
        {
            string colour = league.Id[..^1];
            var written = new ClanSeasonLeagueProto
            {
                id = league.Id,
                bucketSize = Places,
                promotions = Moving,
                relegations = Moving,
                namePhraselId = draft.Text($"league.{colour}", league.Name),
                badgeIcon = Asset("clan-leagues", colour),
                clanFrame = Asset("clan-leagues", colour + "-frame"),
            };
            written.rewards.AddRange(Enumerable.Range(1, Places).Select(place => Prize(league, place)));
            leagues.leagues.Add(written);
            var best = new ClanSeasonChampionRewardsLeagueProto { id = league.Id };
            // A pearl for each league that his clan has climbed.
            int pearls = Leagues.Length - 1 - above;
            for (int place = 1; place <= Champions; place++)
            {
                var pack = Reward(BOOSTER_PE, place == 1 ? league.First : league.Others, 1);
                best.rewards.Add(
                    new()
                    {
                        place = place,
                        rewardId = draft.Pack(
                            $"league.{colour}.champion{place}",
                            pearls > 0 ? [RewardPearls(pearls), pack] : [pack]
                        ),
                    }
                );
            }
            champions.leagues.Add(best);
        }
        root.clanSeasonLeaguesConfigurationTable.Add(leagues);
        root.clanSeasonChampionRewardsConfigurationTable.Add(champions);
        foreach (var (id, name) in seasons)
            root.clanSeasonTable.Add(
                new()
                {
                    id = id,
                    namePhraselId = draft.Text($"league.season.{id}", name),
                    tooltipPhraselId = "league.classic",
                    startDate = new() { date = "2020-01-06 04:00:00" },
                    endDate = new() { date = "2120-01-01 04:00:00" },
                    showDurationAfter = new() { timestamp = "2h" },
                    leaguesConfigurationId = leagues.id,
                    playoffsConditionDescriptionPhraselId = "league.playoffs",
                    playoffsConditionDescriptionExtendedPhraselId = "league.playoffs",
                }
            );
        root.clanSeasonScheduleTable.Add(Schedule(champions.id));
        root.featureTutorialWindowTable.Add(
            new()
            {
                id = "new_tournament_setup_season_tooltip_tutorial_window",
                titleTranslationId = "league.help",
                tabs =
                {
                    HelpTables.Page("league.help.match", "league-match"),
                    HelpTables.Page("league.help.week", "league-week"),
                    HelpTables.Page("league.help.ladder", "league-ladder"),
                    HelpTables.Page("league.help.champions", "league-champions"),
                },
            }
        );
    }

    static ClanSeasonLeagueRewardProto Prize(League league, int place)
    {
        var prize = new ClanSeasonLeagueRewardProto { place = place };
        prize.rewards.Add(RewardPearls(league.Pearls * (2 * Places - place - 1) / (2 * (Places - 1))));
        if (place <= 2)
            prize.rewards.Add(Reward(BOOSTER_PE, place == 1 ? "pack.chest" : "pack.big", 1));
        return prize;
    }

    static ClanSeasonScheduleProto Schedule(string champions) =>
        new()
        {
            id = "week",
            playerRanking = new() { enabled = true, numberOfChampions = Champions },
            championRewards = new()
            {
                enabled = true,
                placement = ClanSeasonChampionRewardsProto.ChampionRewardsPlacementProto.CHAMPIONS_SELECTED,
                rewardsConfigurationId = champions,
            },
        };
}
