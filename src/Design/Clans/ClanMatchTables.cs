using System.Globalization;
using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.ClanEventGoalTypeEnumProto;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Clans;

/// <summary>
/// Writes the matches of the week, one for each day. Goals count fish and deeds, which come as often to a newcomer as to an
/// old hand; an hour of fishing is worth some 2,000 points at any level.
/// </summary>
sealed class ClanMatchTables : IContentPart
{
    /// <param name="Limit">For each member: what three hours bring.</param>
    sealed record Task(
        string Text,
        ClanEventGoalTypeEnumProto Type,
        int Points,
        int Limit,
        string Way,
        string? Of = null,
        string? Value = null
    );

    const string Rare = "RARE,EPIC,MYTHICAL,LEGENDARY",
        Epic = "EPIC,MYTHICAL,LEGENDARY";

    static readonly Task[] everyDay =
    [
        new("match.fish", CATCH_FISH, 9, 300, "MAINSCREEN"),
        new("match.rare", CATCH_FISH, 16, 90, "CARD_ALBUM", "fish_rarity", Rare),
        new("match.epic", CATCH_FISH, 44, 33, "CARD_ALBUM", "fish_rarity", Epic),
        new("match.upgrade", UPGRADE_LURE, 10, 40, "CARD_ALBUM"),
    ];

    static readonly Task duel = new("match.duel", PLAY_DUEL, 60, 8, "DUEL"),
        pack = new("match.pack", OPEN_BOOSTER, 50, 8, "PACKS"),
        gift = new("match.gift", DONATE_LURE, 30, 12, "CLAN_WINDOW"),
        helper = new("match.helper", USE_BUFF, 25, 16, "BAIT_PANEL"),
        stars = new("match.stars", CATCH_FISH, 30, 15, "MAINSCREEN", "fish_stars", "3");

    static readonly (string Id, string Title, string About, string Icon, Task Special)[] days =
    [
        ("monday", "Match of Lines", "Extra task today: fish in duels", "duel", duel),
        ("tuesday", "Match of Packs", "Extra task today: open packs", "gift", pack),
        ("wednesday", "Match of Friends", "Extra task today: give cards to your clan", "heart", gift),
        ("thursday", "Match of Helpers", "Extra task today: use helpers", "sonar", helper),
        ("friday", "Match of Stars", "Extra task today: fish with four stars or more", "star", stars),
        ("saturday", "Match of Champions", "The best five have a task of their own today", "medal", duel),
        ("sunday", "The Last Match", "Today decides your final place", "trophy", stars),
    ];

    /// <summary>From Saturday on there is something that only the best five can do for their clan.</summary>
    const int FirstOfChampions = 5;

    static readonly Task[] champions = [new("match.champion", CATCH_FISH, 25, 20, "MAINSCREEN", "fish_rarity", Rare)];

    /// <summary>Of a day in the cup, in which nobody brings more than sixty points.</summary>
    static readonly Task[] cup =
    [
        new("match.fish", CATCH_FISH, 1, 40, "MAINSCREEN"),
        new("match.rare", CATCH_FISH, 1, 10, "CARD_ALBUM", "fish_rarity", Rare),
        new("match.duel", PLAY_DUEL, 2, 5, "DUEL"),
    ];

    static readonly (int Points, PackElementProto Brings)[] bar =
    [
        (3200, Reward(BUFF_PE, "sonar.buff", 1)),
        (6400, Reward(BUFF_PE, "lure.buff", 1)),
        (9600, Reward(BOOSTER_PE, "pack.small", 1)),
    ];

    public void Write(ContentDraft draft)
    {
        draft.Text("match.fish", "Catch any fish");
        draft.Text("match.rare", "Catch rare fish or better");
        draft.Text("match.epic", "Catch epic fish or better");
        draft.Text("match.upgrade", "Upgrade lures");
        draft.Text("match.duel", "Fish in duels");
        draft.Text("match.pack", "Open packs");
        draft.Text("match.gift", "Give cards to your clan");
        draft.Text("match.helper", "Use helpers");
        draft.Text("match.stars", "Catch fish with four stars or more");
        draft.Text("match.champion", "Catch rare fish as a champion");
        var won = draft.Pack("match.won", RewardPearls(3), Reward(BOOSTER_PE, "pack.big", 1));
        var lost = draft.Pack("match.lost", Reward(BOOSTER_PE, "pack.small", 1));
        Points(draft);
        foreach (var (index, day) in days.Index())
        {
            var match = new ClanEventProto
            {
                id = "match." + day.Id,
                titleId = draft.Text($"match.{day.Id}", day.Title),
                description = draft.Text($"match.{day.Id}.about", day.About),
                icon = Asset("icons", day.Icon),
                thumbnail = new(),
                startDate = new() { date = $"2020-01-{6 + index:00} 04:00:00" },
                activeDuration = new() { timestamp = "1d" },
                showDurationAfter = new(),
                showDurationBefore = new(),
                showPriority = 1,
            };
            var bundle = new ClanEventIntervalBundleProto { id = 1 };
            bundle.intervals.Add(Interval("all", "match.everybody", [.. everyDay, day.Special]));
            if (index >= FirstOfChampions)
            {
                var extra = Interval("champions", "match.champions", champions);
                extra.isOnlyForChampions = true;
                bundle.intervals.Add(extra);
            }
            match.intervalBundles.Add(bundle);
            var thresholds = new ClanEventThresholdsBundleProto { id = 1 };
            foreach (var (step, (points, brings)) in bar.Index())
                thresholds.thresholds.Add(
                    new()
                    {
                        setId = ThresholdSet,
                        id = $"{step + 1}",
                        type = $"{step + 1}",
                        goal = points,
                        reward = { brings },
                    }
                );
            match.intervalThresholds.Add(thresholds);
            foreach (var league in ClanLeagueTables.Leagues)
                match.seasonLeagues.Add(League(league.Id, won, lost));
            draft.Root.clanEvents.Add(match);
        }
        // Behind those of the week, which are found by the day.
        draft.Root.clanEvents.Add(OfCup());
    }

    /// <summary>The same each day, and in each league.</summary>
    static ClanEventProto OfCup()
    {
        var match = new ClanEventProto
        {
            id = "match.cup",
            cupId = "cup",
            titleId = "cup.title",
            description = "cup.about",
            icon = Asset("icons", "trophy"),
            thumbnail = new(),
            startDate = new(),
            activeDuration = new() { timestamp = "1d" },
            showDurationAfter = new(),
            showDurationBefore = new(),
        };
        var bundle = new ClanEventIntervalBundleProto { id = 1 };
        bundle.intervals.Add(Interval("all", "match.everybody", cup));
        match.intervalBundles.Add(bundle);
        match.seasonLeagues.AddRange(
            ClanLeagueTables.Leagues.Select(league => new ClanEventSeasonLeagueProto
            {
                id = league.Id,
                intervalBundleId = 1,
            })
        );
        return match;
    }

    /// <summary>For the table, in weeks in which all eight play against each other.</summary>
    static readonly int[] tablePoints = [10, 8, 6, 5, 4, 3, 2, 1];

    static ClanEventSeasonLeagueProto League(string id, string won, string lost)
    {
        var league = new ClanEventSeasonLeagueProto
        {
            id = id,
            intervalBundleId = 1,
            intervalThresholdsId = 1,
        };
        foreach (var (index, points) in tablePoints.Index())
            league.rewards.Add(
                new()
                {
                    place = index + 1,
                    rewardId = index == 0 ? won : lost,
                    tablePoints = points,
                }
            );
        return league;
    }

    const string ThresholdSet = "match";

    /// <summary>Where the steps stand along the bar.</summary>
    static void Points(ContentDraft draft)
    {
        var set = new ThresholdSetProto { id = ThresholdSet };
        foreach (var (step, (points, _)) in bar.Index())
            set.thresholds.Add(
                new()
                {
                    type = $"{step + 1}",
                    icon = Asset("icons", "gift"),
                    positionOnBar = (float)points / bar[^1].Points,
                }
            );
        draft.Root.thresholdSetTable.Add(set);
    }

    static ClanEventIntervalProto Interval(string id, string title, IEnumerable<Task> tasks)
    {
        var interval = new ClanEventIntervalProto
        {
            id = id,
            title = title,
            parametrizedTitle = new(),
        };
        interval.goals.AddRange(
            tasks.Select(
                (task, index) =>
                {
                    var goal = new ClanEventGoalProto
                    {
                        id = $"{id}{index + 1}",
                        goalType = task.Type,
                        description = task.Text,
                        showShortcut = true,
                        shortcut = new() { type = task.Way },
                    };
                    Add("score_per_contribution", $"{task.Points}");
                    Add("member_limit", task.Limit.ToString(CultureInfo.InvariantCulture));
                    if (task.Of is { } condition)
                        Add(condition, task.Value!);
                    return goal;

                    void Add(string name, string value) => goal.@params.Add(new() { id = name, value = value });
                }
            )
        );
        return interval;
    }
}
