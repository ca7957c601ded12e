/*
 * Turns a drawn goal into a Goal that can judge deeds. Of looks up the goal's kind to learn which
 * deed counts and how it is measured, then rewrites each condition as a TargetConditionProto,
 * which GoalCondition.Read makes into a test. DrawnGoal.Count calls it for a goal that is not yet
 * done and asks the result how much a deed brings. Nothing is kept between calls: both tables are
 * only read, and progress stays in the DrawnGoal.
 */
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Deeds;
using static Tarnhook.Protocol.TargetConditionProto.TargetConditionEnumProto;
using Condition = Tarnhook.Protocol.EventConditionEnumProto;

namespace Tarnhook.Server.Events;

/// <summary>Events have words of their own for what they ask for. Here they get the same meaning as everywhere else.</summary>
static class EventGoal
{
    /// <summary>
    /// The key is DrawnGoal.Kind, the value says which deed counts and what of it is added up.
    /// Kinds may share a deed: one catch moves CATCH_FISH_GOAL by Times and CATCH_FISH_SUMMARY_GOAL
    /// by Weight. DUEL_WIN_STREAK_GOAL has the same pair as PLAY_DUEL_GOAL, because the row of wins
    /// is followed in DrawnGoal.Count. A new kind of goal needs an entry here before it can count.
    /// </summary>
    static readonly Dictionary<string, (DeedKind Deed, Measure Measure)> kinds = new()
    {
        ["PLAY_DUEL_GOAL"] = (DeedKind.DuelEnded, Measure.Times),
        ["DUEL_WIN_STREAK_GOAL"] = (DeedKind.DuelEnded, Measure.Times),
        ["DUEL_POINTS_GOAL"] = (DeedKind.DuelEnded, Measure.Points),
        ["CATCH_FISH_GOAL"] = (DeedKind.FishCaught, Measure.Times),
        ["CATCH_FISH_SUMMARY_GOAL"] = (DeedKind.FishCaught, Measure.Weight),
        ["BEST_CATCH_FISH_GOAL"] = (DeedKind.FishCaught, Measure.Points),
        ["GET_FISH_STARS_GOAL"] = (DeedKind.FishCaught, Measure.Stars),
        ["GET_FISH_POINTS_GOAL"] = (DeedKind.FishCaught, Measure.Points),
        ["GET_LURE_GOAL"] = (DeedKind.LureGained, Measure.Amount),
        ["UPGRADE_LURE_GOAL"] = (DeedKind.LureUpgraded, Measure.Times),
        ["DONATE_LURE_GOAL"] = (DeedKind.LureDonated, Measure.Amount),
        ["GET_RESOURCES_GOAL"] = (DeedKind.Earned, Measure.Amount),
        ["SPEND_RESOURCES_GOAL"] = (DeedKind.Spent, Measure.Amount),
        ["GET_BUFF_GOAL"] = (DeedKind.BuffGained, Measure.Amount),
        ["USE_BUFF_GOAL"] = (DeedKind.BuffUsed, Measure.Times),
        ["CLAIM_BAIT_GOAL"] = (DeedKind.BaitGained, Measure.Amount),
        ["USE_BAIT_GOAL"] = (DeedKind.BaitUsed, Measure.Times),
        ["GET_PERK_GOAL"] = (DeedKind.PerkDrawn, Measure.Times),
        ["FINISH_CHALLENGE_GOAL"] = (DeedKind.ChallengeEnded, Measure.Times),
        ["FINISH_CHAMPIONSHIPS_GOAL"] = (DeedKind.ChampionshipEnded, Measure.Times),
        ["OPEN_BOOSTER_GOAL"] = (DeedKind.PackOpened, Measure.Times),
        ["GET_ROD_GOAL"] = (DeedKind.RodGained, Measure.Times),
        ["EVOLVE_ROD_GOAL"] = (DeedKind.RodEvolved, Measure.Times),
        ["REDRAW_ROD_GOAL"] = (DeedKind.RodRedrawn, Measure.Times),
        ["SUPERCHARGE_ROD_GOAL"] = (DeedKind.RodSupercharged, Measure.Times),
        ["REACH_LEVEL_GOAL"] = (DeedKind.LevelReached, Measure.Times),
        ["PLAY_BATTLE_ROYALE_GOAL"] = (DeedKind.RoyaleEnded, Measure.Times),
        ["WIN_BATTLE_ROYALE_ROUND_GOAL"] = (DeedKind.RoyaleRoundEnded, Measure.Times),
        ["PLAY_SKIRMISH_GOAL"] = (DeedKind.SkirmishEnded, Measure.Times),
        ["PLAY_SKIRMISH_ENCOUNTER_GOAL"] = (DeedKind.EncounterEnded, Measure.Times),
        ["REACH_SURVIVAL_THRESHOLD_GOAL"] = (DeedKind.SurvivalReached, Measure.Times),
        ["GET_SKILL_TOKEN_GOAL"] = (DeedKind.SkillTokenGained, Measure.Amount),
        ["UPGRADE_SKILL_GOAL"] = (DeedKind.SkillUpgraded, Measure.Times),
        ["REACH_EVENT_THRESHOLD"] = (DeedKind.EventReached, Measure.Times),
        ["END_BONANZA_ROUND_GOAL"] = (DeedKind.BonanzaEnded, Measure.Times),
        ["BOSS_HUNT_CATCH_BOSS_GOAL"] = (DeedKind.BossCaught, Measure.Times),
        ["BOSS_HUNT_PROGRESS_GOAL"] = (DeedKind.BossPointsWon, Measure.Amount),
        ["BOSS_HUNT_COMPLETE_SECTION_GOAL"] = (DeedKind.BossSectionEnded, Measure.Times),
        ["POWER_SCORE_PROGRESS_GOAL"] = (DeedKind.PowerReached, Measure.Amount),
        ["UPGRADE_HOUSE_GOAL"] = (DeedKind.HouseUpgraded, Measure.Times),
        ["BINGO_DRAW_GOAL"] = (DeedKind.BingoDrawn, Measure.Amount),
        ["SLOT_MACHINE_SPIN_GOAL"] = (DeedKind.SlotsSpun, Measure.Amount),
        ["ARENA_CATCH_FISH"] = (DeedKind.ArenaFishCaught, Measure.Times),
        ["ARENA_UPGRADE_GEAR"] = (DeedKind.ArenaGearUpgraded, Measure.Times),
        ["STANDALONE_MINIGAME_FINISHED"] = (DeedKind.MonsterCaught, Measure.Times),
    };

    /// <summary>Whatever else is named by an id is found by it, too.</summary>
    static readonly Dictionary<Condition, TargetConditionProto.TargetConditionEnumProto> conditions = new()
    {
        [Condition.DUEL] = IN_DUEL,
        [Condition.FISHERY] = FISHERY_IDS,
        [Condition.ROD_FISHERY] = FISHERY_IDS,
        [Condition.FISH_RARITY] = FISH_RARITIES,
        [Condition.LURE_RARITY] = LURE_RARITIES,
        [Condition.FISH_WEIGHT] = FISH_MIN_WEIGHT,
        [Condition.WEIGHT_BIGGER] = FISH_MIN_WEIGHT,
        [Condition.GEAR] = GEAR_IDS,
        [Condition.EC_POINTS] = FISH_MIN_POINTS,
        [Condition.STARS] = FISH_MIN_STARS,
        [Condition.EC_DUEL_RESULT] = DUEL_RESULTS,
        [Condition.SKIRMISH_RESULT] = SKIRMISH_RESULTS,
        [Condition.TOTAL_WIN] = DUEL_TOTAL_WIN,
        [Condition.BEST_PLACE] = PLACE_BEST,
        [Condition.WORST_PLACE] = PLACE_WORSE,
        [Condition.ROD_LEVEL] = ROD_LEVEL,
        [Condition.LURE_LVL] = LURE_LEVEL,
        [Condition.ROUND] = ROUND,
        [Condition.PLAYER_LEVEL] = ROUND,
        [Condition.SKILL_LEVEL] = ROUND,
        [Condition.HOUSE_LEVEL] = ROUND,
        [Condition.ARENA_GEAR_LEVEL] = ROUND,
    };

    /// <summary>None for what nobody here can judge: it must not be asked of a player.</summary>
    public static Goal? Of(DrawnGoal goal, GameContent content)
    {
        // The kind must match a key exactly, upper and lower case included. On null
        // DrawnGoal.Count returns false, and the goal's progress stays as it was.
        if (!kinds.TryGetValue(goal.Kind, out var kind))
            return null;
        var judge = new Goal(kind.Deed, kind.Measure);
        // A goal without conditions passes straight through and is judged by its deed and measure
        // alone.
        foreach (var (name, value) in goal.Conditions)
        {
            // Parse throws on a name that the enum does not have, whereas an unknown kind above
            // only gives null. MIN_STREAK is left to DrawnGoal.Count, which reads it from the same
            // conditions: at "3", the third win in a row adds 1 to Done and sets Streak back to 0.
            var type = Enum.Parse<Condition>(name);
            // How often in a row, the goal counts by itself.
            if (type is Condition.MIN_STREAK or Condition.MAX_STREAK)
                continue;
            // The value is handed on as the text it is, only the type is translated: PLAYER_LEVEL
            // with "10" becomes ROUND with "10". A type missing from the table becomes
            // RESOURCE_IDS. The fallback has to be named, since GetValueOrDefault would otherwise
            // give the enum's default value.
            var condition = new TargetConditionProto
            {
                condition = value,
                conditionType = conditions.GetValueOrDefault(type, RESOURCE_IDS),
            };
            // One condition that cannot be read rules out the whole goal. If it were merely left
            // out, deeds would count that the goal does not ask for.
            if (GoalCondition.Read(condition, content) is not { } isMet)
                return null;
            // If changes the judge in place, so the tests of all conditions gather in the one that
            // is returned.
            judge.If(isMet);
        }
        return judge;
    }
}
