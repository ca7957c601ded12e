using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.State;
using static Tarnhook.Protocol.TargetProto;

namespace Tarnhook.Server.Deeds;

/// <summary>What of a deed a goal counts.</summary>
public enum Measure
{
    Times,
    Amount,
    Points,
    Stars,
    Weight,
    Damage,
}

/// <summary>
/// Judges deeds, for whatever asks a player to do something: missions, events, trips, quests, badges. Who keeps the
/// progress, and what it pays, is the feature's own affair.
/// </summary>
public sealed class Goal(DeedKind kind, Measure measure = Measure.Times)
{
    readonly List<Func<Deed, bool>> conditions = [];

    /// <summary>Where it can be done, as each condition has it.</summary>
    readonly List<HashSet<string>> waters = [];

    /// <summary>How far the deed brings the player; 0 when the goal asks for something else, and for what was given up.</summary>
    public long Count(Deed deed) =>
        deed.Kind != kind || deed.IsGivenUp || !conditions.TrueForAll(isMet => isMet(deed))
            ? 0
            : measure switch
            {
                Measure.Amount => deed.Amount,
                Measure.Points => deed.Points,
                Measure.Stars => deed.Stars,
                Measure.Weight => deed.Kilos ?? (long)deed.Weight,
                Measure.Damage => deed.Damage,
                _ => 1,
            };

    /// <summary>
    /// Never ask a player for fish and lures of waters that are closed to him, or for what the design does without.
    /// </summary>
    public bool IsOpenTo(Player player) =>
        IsIn(player.World.Content.Root) && waters.TrueForAll(some => some.Any(player.Travels.IsOpen));

    bool IsIn(GameModelProto design) =>
        kind switch
        {
            DeedKind.BossCaught or DeedKind.BossSectionEnded or DeedKind.BossTicketsBet or DeedKind.BossPointsWon =>
                design.Has("hunt"),
            DeedKind.MonsterCaught => design.Has("monsters"),
            DeedKind.RoyaleEnded => design.Has("royale"),
            DeedKind.SkirmishEnded or DeedKind.SurvivalReached => design.Has("survival"),
            DeedKind.EncounterEnded => design.skirmishEncounterTable.Count > 0,
            _ => true,
        };

    public Goal If(Func<Deed, bool> isMet)
    {
        conditions.Add(isMet);
        return this;
    }

    /// <summary>None for what nobody here can judge: it must not be asked of a player.</summary>
    public static Goal? Of(TargetProto target, GameContent content)
    {
        if (Counted(target.type) is not var (kind, measure))
            return null;
        var goal = new Goal(kind, measure);
        foreach (var condition in target.conditions)
        {
            if (GoalCondition.Read(condition, content) is not { } isMet)
                return null;
            goal.If(isMet);
            if (GoalCondition.Waters(condition, content) is { } waters)
                goal.waters.Add(waters);
        }
        return goal;
    }

    static (DeedKind, Measure)? Counted(TargetTypeEnumProto type) =>
        type switch
        {
            TargetTypeEnumProto.BATTLE_ROYALE_FINISHED => (DeedKind.RoyaleEnded, Measure.Times),
            TargetTypeEnumProto.BOOSTER_OPENED => (DeedKind.PackOpened, Measure.Times),
            TargetTypeEnumProto.BOSS_FISH_CAUGHT => (DeedKind.BossFishCaught, Measure.Times),
            TargetTypeEnumProto.BOSS_HUNT_SECTION_FINISHED => (DeedKind.BossSectionEnded, Measure.Times),
            TargetTypeEnumProto.BOSS_HUNT_BOSS_CAUGHT => (DeedKind.BossCaught, Measure.Times),
            TargetTypeEnumProto.BOSS_HUNT_BOSS_CAUGHT_BEST_OF => (DeedKind.BossCaught, Measure.Points),
            TargetTypeEnumProto.BOSS_HUNT_TICKETS_BET => (DeedKind.BossTicketsBet, Measure.Amount),
            TargetTypeEnumProto.BOSS_HUNT_POINTS_COLLECTED => (DeedKind.BossPointsWon, Measure.Amount),
            TargetTypeEnumProto.BUFF_GAINED => (DeedKind.BuffGained, Measure.Amount),
            TargetTypeEnumProto.BUFF_USED => (DeedKind.BuffUsed, Measure.Times),
            TargetTypeEnumProto.CLAN_HOOKS_GAINED => (DeedKind.ClanHooksGained, Measure.Amount),
            TargetTypeEnumProto.CLAN_PACK_LEVEL_REACHED => (DeedKind.ClanPackReached, Measure.Times),
            TargetTypeEnumProto.CHALLENGE_COMPLETED => (DeedKind.ChallengeEnded, Measure.Times),
            TargetTypeEnumProto.CHAMPIONSHIP_COMPLETED => (DeedKind.ChampionshipEnded, Measure.Times),
            TargetTypeEnumProto.DUEL_FINISHED => (DeedKind.DuelEnded, Measure.Times),
            TargetTypeEnumProto.FISH_CAUGHT => (DeedKind.FishCaught, Measure.Times),
            TargetTypeEnumProto.FISHING_STARTED => (DeedKind.Cast, Measure.Times),
            TargetTypeEnumProto.FISHERY_POWER => (DeedKind.PowerReached, Measure.Amount),
            TargetTypeEnumProto.EVENT_THRESHOLD_ACHIEVED => (DeedKind.EventReached, Measure.Times),
            TargetTypeEnumProto.LURE_DONATED => (DeedKind.LureDonated, Measure.Amount),
            TargetTypeEnumProto.LURE_GAINED => (DeedKind.LureGained, Measure.Amount),
            TargetTypeEnumProto.LURE_UPGRADED => (DeedKind.LureUpgraded, Measure.Times),
            TargetTypeEnumProto.RESOURCES_SPENT => (DeedKind.Spent, Measure.Amount),
            TargetTypeEnumProto.RESOURCES_EARNED => (DeedKind.Earned, Measure.Amount),
            TargetTypeEnumProto.PERK_DRAWN => (DeedKind.PerkDrawn, Measure.Times),
            TargetTypeEnumProto.PERK_CONFIRMED => (DeedKind.PerkConfirmed, Measure.Times),
            TargetTypeEnumProto.ROD_EVOLVED => (DeedKind.RodEvolved, Measure.Times),
            TargetTypeEnumProto.ROD_GAINED => (DeedKind.RodGained, Measure.Times),
            TargetTypeEnumProto.ROD_PROPERTY_REDRAWN => (DeedKind.RodRedrawn, Measure.Times),
            TargetTypeEnumProto.SKIRMISH_THRESHOLD_ACHIEVED => (DeedKind.SurvivalReached, Measure.Times),
            TargetTypeEnumProto.SKIRMISH_FINISHED => (DeedKind.SkirmishEnded, Measure.Times),
            TargetTypeEnumProto.SKIRMISH_ENCOUNTER_FINISHED => (DeedKind.EncounterEnded, Measure.Times),
            TargetTypeEnumProto.STANDALONE_MINIGAME_FINISHED => (DeedKind.MonsterCaught, Measure.Times),
            _ => null,
        };
}
