/*
 * Turns the goals that a clan match's design lists into objects that can value a player's deeds.
 * Of walks the bundles of a league, lets Judge build a Goal for each entry, and keeps those it can
 * judge. Callers then ask IsOpenTo who may take part, In when it counts, and Count what a deed
 * adds. No progress is stored here: what a member has done so far is handed to Count each time.
 * The packs of a clan use the same Judge, but get the bare Goal without limits, points or
 * champions.
 */
using System.Globalization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Clans;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Contests;
using Tarnhook.Server.Deeds;
using static Tarnhook.Protocol.TargetConditionProto;

namespace Tarnhook.Server.Clans.League;

/// <summary>Something that a day's match asks of everybody in a clan.</summary>
sealed class ClanGoal
{
    /// <summary>What somebody does who does it often, where the design sets no end.</summary>
    const int Often = 100;

    /// <summary>
    /// Its times are seconds from the start of the match. A start of 3600 and an end of 7200 give
    /// the second hour; an end of 0 with a later start runs until the match ends. Both 0 make In
    /// return null.
    /// </summary>
    readonly ClanEventIntervalProto interval;
    /// <summary>
    /// Count takes its value of a deed and cuts it to what the member has left: with a Limit of 10
    /// and 8 done, a deed worth 5 adds 2. A member already past the Limit gets 0, as the upper
    /// bound is kept from falling below the lower, on which Math.Clamp would throw.
    /// </summary>
    readonly Goal judge;
    /// <summary>
    /// Null lets in champions of whatever place. Otherwise places are compared as text: "1,3" opens
    /// the goal to the first and the third. It matters only where IsForChampions is set.
    /// </summary>
    readonly string[]? places;

    /// <summary>Only the best counts, not all together.</summary>
    readonly bool isForBest;

    /// <summary>
    /// Private, so that a goal comes from Of alone, which has made sure of a judge before.
    /// </summary>
    ClanGoal(ClanEventIntervalProto interval, ClanEventGoalProto goal, Goal judge)
    {
        (this.interval, Id, this.judge) = (interval, goal.id!, judge);
        // Either the whole interval or the single goal can shut out the others. A text that is no
        // bool counts as false.
        IsForChampions =
            interval.isOnlyForChampions
            || (Text(goal, "only_for_champions") is [var only, ..] && bool.TryParse(only, out bool isOnly) && isOnly);
        places = Text(goal, "required_champion_places");
        Points = Number(goal, "score_per_contribution");
        // Missing, zero or negative means no limit, kept as int.MaxValue so that Count needs no
        // case of its own; HasLimit tests for that value.
        Limit = Number(goal, "member_limit") is > 0 and var most ? most : int.MaxValue;
        // Count then adds only what goes beyond the best so far: after 300, a catch worth 450 adds
        // 150 and one worth 200 adds nothing, so the sum of the additions is the best catch.
        isForBest = goal.goalType == ClanEventGoalTypeEnumProto.BEST_CATCH_FISH;
    }

    public string Interval => interval.id!;
    public string Id { get; }
    public bool IsForChampions { get; }

    /// <summary>For each time.</summary>
    public int Points { get; }

    /// <summary>So often it counts for each member: somebody who fishes all day does not play alone.</summary>
    public int Limit { get; }
    public bool HasLimit => Limit < int.MaxValue;
    /// <summary>
    /// For callers that need a finite number even where Limit is int.MaxValue.
    /// </summary>
    public int Usual => HasLimit ? Limit : Often;

    /// <param name="place">Among the champions of his clan; 0 for who is none.</param>
    public bool IsOpenTo(int place) =>
        !IsForChampions
        || (place > 0 && (places is null || places.Contains(place.ToString(CultureInfo.InvariantCulture))));

    /// <summary>When it counts; none where it does as long as its match lasts.</summary>
    public Run? In(Run match) =>
        interval is { startTime: 0, endTime: 0 }
            ? null
            : match with
            {
                Start = match.Start.AddSeconds(interval.startTime),
                End = interval.endTime > 0 ? match.Start.AddSeconds(interval.endTime) : match.End,
            };

    /// <summary>What the deed adds for somebody who has done so much.</summary>
    public int Count(Deed deed, int done) =>
        (int)Math.Clamp(judge.Count(deed) - (isForBest ? done : 0), 0, Math.Max(0, Limit - done));

    /// <summary>Without what nobody here can judge.</summary>
    /// <param name="league">Some have goals of their own.</param>
    /// <param name="log">Reads of that.</param>
    public static IReadOnlyList<ClanGoal> Of(
        ClanEventProto match,
        string league,
        GameContent content,
        Action<string> log
    )
    {
        List<ClanGoal> goals = [];
        // A bundle's number may match no bundle, which adds nothing and is not logged. Only a goal
        // whose type Judge does not know is logged, and the rest of the match still counts.
        foreach (int bundle in match.BundlesIn(league))
        foreach (
            var interval in match.intervalBundles.Where(each => each.id == bundle).SelectMany(each => each.intervals)
        )
        foreach (var goal in interval.goals)
            if (Judge(goal.goalType, name => Text(goal, name), content) is { } judge)
                goals.Add(new(interval, goal, judge));
            else
                log($"Nobody counts {goal.goalType}, which the match \"{match.id}\" asks for");
        return goals;
    }

    /// <summary>What fills a pack of the clan: the name of such a goal, and its conditions as "fish_rarity=RARE,EPIC".</summary>
    public static Goal? Judge(ClanPackProto pack, GameContent content) =>
        Enum.TryParse<ClanEventGoalTypeEnumProto>(pack.goalType, out var type)
            ? Judge(
                type,
                name =>
                    pack.clanPackGoalParams.Find(each => each.StartsWith(name + "=", StringComparison.Ordinal))
                        ?[(name.Length + 1)..].Split(','),
                content
            )
            : null;

    /// <summary>
    /// Names used in the design on the left, the kind that GoalCondition.Read understands on the
    /// right. A new condition of that sort needs only a row here; fish_stars and min_streak are
    /// read apart, as they do not go through Read.
    /// </summary>
    static readonly (string Name, TargetConditionEnumProto Type)[] conditions =
    [
        ("fish_rarity", TargetConditionEnumProto.FISH_RARITIES),
        ("fishery", TargetConditionEnumProto.FISHERY_IDS),
        ("fish_id", TargetConditionEnumProto.FISH_IDS),
        ("weight", TargetConditionEnumProto.FISH_MIN_WEIGHT),
        ("lure_id", TargetConditionEnumProto.LURE_IDS),
        ("gear_id", TargetConditionEnumProto.GEAR_IDS),
        ("booster_id", TargetConditionEnumProto.BOOSTER_IDS),
        ("buff_id", TargetConditionEnumProto.BUFF_IDS),
        ("resource_type", TargetConditionEnumProto.RESOURCE_IDS),
        ("place", TargetConditionEnumProto.PLACES),
        ("best_place", TargetConditionEnumProto.PLACE_BEST),
        ("worst_place", TargetConditionEnumProto.PLACE_WORSE),
    ];

    /// <summary>
    /// The condition function hides where the parameters come from: a match goal keeps them as id
    /// and value, a pack as "name=a,b". It must return null for a name that is not given.
    /// </summary>
    static Goal? Judge(ClanEventGoalTypeEnumProto type, Func<string, string[]?> condition, GameContent content)
    {
        // Several types listen to the same deed and differ in the Measure, as the four on
        // FishCaught do, or in a condition, as the grand challenge does. For a streak of 3, wins
        // 3, 6 and 9 count; the test for above 0 is needed because 0 % 3 is 0 too, and a broken
        // streak would count. Streak never gives less than 1, so the division cannot fail.
        var judge = type switch
        {
            ClanEventGoalTypeEnumProto.CATCH_FISH => new Goal(DeedKind.FishCaught),
            ClanEventGoalTypeEnumProto.UPGRADE_LURE => new Goal(DeedKind.LureUpgraded),
            ClanEventGoalTypeEnumProto.PLAY_DUEL => new Goal(DeedKind.DuelEnded),
            ClanEventGoalTypeEnumProto.DONATE_LURE => new Goal(DeedKind.LureDonated),
            ClanEventGoalTypeEnumProto.OPEN_BOOSTER => new Goal(DeedKind.PackOpened),
            ClanEventGoalTypeEnumProto.USE_BUFF => new Goal(DeedKind.BuffUsed),
            ClanEventGoalTypeEnumProto.GET_PERK => new Goal(DeedKind.PerkDrawn),
            ClanEventGoalTypeEnumProto.EVOLVE_ROD => new Goal(DeedKind.RodEvolved),
            ClanEventGoalTypeEnumProto.GET_ROD => new Goal(DeedKind.RodGained),
            ClanEventGoalTypeEnumProto.ADD_CHEST_HOOK => new Goal(DeedKind.ClanHooksGained, Measure.Amount),
            ClanEventGoalTypeEnumProto.PLAY_SKIRMISH => new Goal(DeedKind.SkirmishEnded),
            ClanEventGoalTypeEnumProto.PLAY_BATTLE_ROYALE => new Goal(DeedKind.RoyaleEnded),
            ClanEventGoalTypeEnumProto.REACH_EVENT_THRESHOLD => new Goal(DeedKind.EventReached),
            ClanEventGoalTypeEnumProto.GET_ARENA_POINTS => new Goal(DeedKind.ArenaFishCaught, Measure.Points),
            ClanEventGoalTypeEnumProto.FINISH_ARENA => new Goal(DeedKind.ArenaEnded),
            ClanEventGoalTypeEnumProto.GET_LURE => new Goal(DeedKind.LureGained, Measure.Amount),
            ClanEventGoalTypeEnumProto.GET_BUFF => new Goal(DeedKind.BuffGained, Measure.Amount),
            ClanEventGoalTypeEnumProto.REDRAW_ROD => new Goal(DeedKind.RodRedrawn),
            ClanEventGoalTypeEnumProto.FINISH_CHALLENGE => new Goal(DeedKind.ChallengeEnded),
            ClanEventGoalTypeEnumProto.FINISH_CHAMPIONSHIPS => new Goal(DeedKind.ChampionshipEnded),
            ClanEventGoalTypeEnumProto.REACH_SURVIVAL_THRESHOLD => new Goal(DeedKind.SurvivalReached),
            ClanEventGoalTypeEnumProto.PLAY_SKIRMISH_ENCOUNTER => new Goal(DeedKind.EncounterEnded),
            ClanEventGoalTypeEnumProto.FINISH_STANDALONE_MINIGAME => new Goal(DeedKind.MonsterCaught),
            ClanEventGoalTypeEnumProto.CATCH_FISH_SUMMARY => new Goal(DeedKind.FishCaught, Measure.Weight),
            ClanEventGoalTypeEnumProto.BEST_CATCH_FISH => new Goal(DeedKind.FishCaught, Measure.Points),
            ClanEventGoalTypeEnumProto.FISH_DAMAGE => new Goal(DeedKind.FishCaught, Measure.Damage),
            ClanEventGoalTypeEnumProto.GET_RESOURCES => new Goal(DeedKind.Earned, Measure.Amount),
            ClanEventGoalTypeEnumProto.SPEND_RESOURCES => new Goal(DeedKind.Spent, Measure.Amount),
            ClanEventGoalTypeEnumProto.OPEN_CHEST => new Goal(DeedKind.ClanChestOpened),
            ClanEventGoalTypeEnumProto.FINISH_GRAND_CHALLENGE => new Goal(DeedKind.ChallengeEnded).If(deed =>
                deed.Id == ClanChallenge.Id
            ),
            ClanEventGoalTypeEnumProto.DUEL_WIN_STREAK => new Goal(DeedKind.DuelEnded).If(deed =>
                deed.Streak > 0 && deed.Streak % Streak(condition) == 0
            ),
            _ => null,
        };
        // The values were split at commas and are joined again, as Read takes them as one text. A
        // name that is not given, or one for which Read returns null, adds no condition. The
        // result of If is dropped, so this relies on If changing the judge itself.
        foreach (var (name, kind) in conditions)
            if (
                condition(name) is { } values
                && GoalCondition.Read(new() { conditionType = kind, condition = string.Join(',', values) }, content)
                    is { } isMet
            )
                judge?.If(isMet);
        // The size is meant, which begins at 0 with one star.
        if (condition("fish_stars") is [var least, ..] && int.TryParse(least, out int size))
            judge?.If(deed => deed.Stars > size);
        // Null only for a type missing from the switch; conditions never make it so.
        return judge;
    }

    /// <summary>Two are the least that are won in a row.</summary>
    static int Streak(Func<string, string[]?> condition) =>
        condition("min_streak") is [var wins, ..] && int.TryParse(wins, out int needed) ? Math.Max(1, needed) : 2;

    /// <summary>
    /// The first parameter of that name wins; null when there is none or it has no value.
    /// </summary>
    static string[]? Text(ClanEventGoalProto goal, string name) =>
        goal.@params.Find(each => each.id == name)?.value?.Split(',');

    /// <summary>
    /// Only the first of several values is read, and 0 stands for a missing one. Text that is no
    /// whole number throws, which ends Of for the whole match.
    /// </summary>
    static int Number(ClanEventGoalProto goal, string name) =>
        Text(goal, name) is [var value, ..] ? int.Parse(value, CultureInfo.InvariantCulture) : 0;
}
