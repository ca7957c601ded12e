using System.Globalization;
using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;

namespace Tarnhook.Server.Clans.League;

/// <summary>Something that a day's match asks of everybody in a clan.</summary>
sealed class ClanGoal
{
    /// <summary>What somebody does who does it often, where the design sets no end.</summary>
    const int Often = 100;

    readonly Goal judge;
    readonly string[]? places;

    ClanGoal(ClanEventIntervalProto interval, ClanEventGoalProto goal, Goal judge)
    {
        (Interval, Id, this.judge) = (interval.id!, goal.id!, judge);
        IsForChampions =
            interval.isOnlyForChampions
            || (Text(goal, "only_for_champions") is [var only, ..] && bool.TryParse(only, out bool isOnly) && isOnly);
        places = Text(goal, "required_champion_places");
        Points = Number(goal, "score_per_contribution");
        Limit = Number(goal, "member_limit") is > 0 and var most ? most : int.MaxValue;
    }

    public string Interval { get; }
    public string Id { get; }
    public bool IsForChampions { get; }

    /// <summary>For each time.</summary>
    public int Points { get; }

    /// <summary>So often it counts for each member: somebody who fishes all day does not play alone.</summary>
    public int Limit { get; }
    public bool HasLimit => Limit < int.MaxValue;
    public int Usual => HasLimit ? Limit : Often;

    /// <param name="place">Among the champions of his clan; 0 for who is none.</param>
    public bool IsOpenTo(int place) =>
        !IsForChampions
        || (place > 0 && (places is null || places.Contains(place.ToString(CultureInfo.InvariantCulture))));

    public int Count(Deed deed) => (int)judge.Count(deed);

    /// <summary>Without what nobody here can judge.</summary>
    /// <param name="log">Reads of that.</param>
    public static IReadOnlyList<ClanGoal> Of(ClanEventProto match, Action<string> log)
    {
        List<ClanGoal> goals = [];
        foreach (var interval in match.intervalBundles[0].intervals)
        foreach (var goal in interval.goals)
            if (Judge(goal) is { } judge)
                goals.Add(new(interval, goal, judge));
            else
                log($"Nobody counts {goal.goalType}, which the match \"{match.id}\" asks for");
        return goals;
    }

    static Goal? Judge(ClanEventGoalProto goal) => Judge(goal.goalType, name => Text(goal, name));

    /// <summary>What fills a pack of the clan: the name of such a goal, and its conditions as "fish_rarity=RARE,EPIC".</summary>
    public static Goal? Judge(ClanPackProto pack) =>
        Enum.TryParse<ClanEventGoalTypeEnumProto>(pack.goalType, out var type)
            ? Judge(
                type,
                name =>
                    pack.clanPackGoalParams.Find(each => each.StartsWith(name + "=", StringComparison.Ordinal))
                        ?[(name.Length + 1)..].Split(',')
            )
            : null;

    static Goal? Judge(ClanEventGoalTypeEnumProto type, Func<string, string[]?> condition)
    {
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
            _ => null,
        };
        if (condition("fish_rarity") is { } rarities)
            judge?.If(deed => rarities.Contains(deed.Rarity));
        if (condition("fishery") is { } waters)
            judge?.If(deed => waters.Contains(deed.Water));
        if (condition("fish_id") is { } fish)
            judge?.If(deed => fish.Contains(deed.Id));
        // The size is meant, which begins at 0 with one star.
        if (condition("fish_stars") is [var least, ..] && int.TryParse(least, out int size))
            judge?.If(deed => deed.Stars > size);
        return judge;
    }

    static string[]? Text(ClanEventGoalProto goal, string name) =>
        goal.@params.Find(each => each.id == name)?.value?.Split(',');

    static int Number(ClanEventGoalProto goal, string name) =>
        Text(goal, name) is [var value, ..] ? int.Parse(value, CultureInfo.InvariantCulture) : 0;
}
