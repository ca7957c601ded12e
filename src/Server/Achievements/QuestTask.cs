using System.Globalization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Duels;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Achievements;

/// <summary>What an achievement asks for, as the server judges it.</summary>
/// <param name="Goal">Tells which deeds bring the player further.</param>
/// <param name="Standing">Reads off how far he is, for what is known anyway; none for what has to be counted.</param>
sealed record QuestTask(Goal Goal, Func<Player, long>? Standing = null)
{
    /// <summary>For a player who is older than the achievement.</summary>
    public long StandingOf(Player player) => Standing?.Invoke(player) ?? Known(player).Sum(Goal.Count);

    /// <summary>Of each species he has landed one at least, and of each lure he has one.</summary>
    static IEnumerable<Deed> Known(Player player) =>
        player
            .Catches.Fish.Where(best => player.World.Content.Fish.Has(best.Key))
            .Select(best => new Deed(DeedKind.FishCaught, best.Key)
            {
                Rarity = player.World.Content.Fish[best.Key].rank,
                Points = best.Value.Points,
                Stars = best.Value.Size + 1,
                Weight = best.Value.Weight,
            })
            .Concat(
                player
                    .LureBox.Lures.Where(lure => lure.Value.Amount > 0)
                    .Select(lure => player.LureBox.Deed(DeedKind.LureGained, lure.Key, 1))
            );

    public static QuestTask Of(QuestProto quest, GameContent content)
    {
        var task = quest.goal!.goalType switch
        {
            QuestGoalTypeEnumProto.QUANTITY => new QuestTask(
                new Goal(DeedKind.FishCaught),
                player => player.Profile.CaughtFish
            ),
            QuestGoalTypeEnumProto.SUM_WEIGHT => new(new Goal(DeedKind.FishCaught, Measure.Weight)),
            QuestGoalTypeEnumProto.SUM_POINTS => new(new Goal(DeedKind.FishCaught, Measure.Points)),
            QuestGoalTypeEnumProto.SUM_STARS => new(new Goal(DeedKind.FishCaught, Measure.Stars)),
            QuestGoalTypeEnumProto.SUM_UNIQUE_FISH => new(
                new Goal(DeedKind.FishCaught),
                player => player.Catches.Fish.Count
            ),
            QuestGoalTypeEnumProto.SUM_CAST => new(new Goal(DeedKind.Cast)),
            QuestGoalTypeEnumProto.SUM_SC => new(
                new Goal(DeedKind.Earned, Measure.Amount).If(deed => deed.Id == Account.Wallet.Coins)
            ),
            QuestGoalTypeEnumProto.SUM_GEAR_UPGRADE or QuestGoalTypeEnumProto.SUM_FUSION => new(
                new Goal(DeedKind.LureUpgraded),
                player => player.Profile.LureUpgrades
            ),
            QuestGoalTypeEnumProto.SUM_UNIQUE_LURE => new(
                new Goal(DeedKind.LureGained),
                player => player.LureBox.Lures.Values.Count(lure => lure.Amount > 0)
            ),
            QuestGoalTypeEnumProto.FISHERY_UNLOCK => new(
                new Goal(DeedKind.WaterOpened),
                player => player.Travels.Fisheries.Count
            ),
            QuestGoalTypeEnumProto.PLAYER_LVL => new(new Goal(DeedKind.LevelReached), player => player.Profile.Level),
            QuestGoalTypeEnumProto.SUM_USE_BUFF => new(new Goal(DeedKind.BuffUsed)),
            QuestGoalTypeEnumProto.SUM_OPEN_BOOSTER => new(new Goal(DeedKind.PackOpened)),
            QuestGoalTypeEnumProto.SUM_COMPLETED_QUEST => new(new Goal(DeedKind.QuestEnded)),
            QuestGoalTypeEnumProto.DUEL_FINISHED => new(new Goal(DeedKind.DuelEnded)),
            QuestGoalTypeEnumProto.DEVISION_UNLOCK => new(
                new Goal(DeedKind.DuelEnded),
                player => Leagues.HeightOf(content, player.DuelBook.League)
            ),
            QuestGoalTypeEnumProto.DRAW_PERK => new(new Goal(DeedKind.PerkDrawn)),
            QuestGoalTypeEnumProto.PARTICIPATE_IN_CHAMPIONSHIP => new(new Goal(DeedKind.ChampionshipEnded)),
            var other => throw new NotSupportedException($"{quest.id}: nobody can judge {other}"),
        };
        var conditions = quest.conditions.FindAll(each => each.conditionType != QuestConditionTypeEnumProto.NONE);
        if (conditions.Count == 0)
            return task;
        foreach (var condition in conditions)
            task.Goal.If(Condition(condition, content));
        // What is known says nothing of conditions; but each species and each lure counts once with them, too.
        return task with
        {
            Standing = quest.goal.goalType
                is QuestGoalTypeEnumProto.SUM_UNIQUE_FISH
                    or QuestGoalTypeEnumProto.SUM_UNIQUE_LURE
                ? player => Known(player).Count(deed => task.Goal.Count(deed) > 0)
                : null,
        };
    }

    static Func<Deed, bool> Condition(ConditionProto condition, GameContent content)
    {
        string[] values = condition.value.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        switch (condition.conditionType)
        {
            case QuestConditionTypeEnumProto.FISH:
                return deed => values.Contains(deed.Id);
            case QuestConditionTypeEnumProto.RARITY
            or QuestConditionTypeEnumProto.EXACT_RARITY
            or QuestConditionTypeEnumProto.LURE_QUALITY:
                return deed => values.Contains(deed.Rarity);
            case QuestConditionTypeEnumProto.POINTS:
                int points = int.Parse(condition.value);
                return deed => deed.Points >= points;
            case QuestConditionTypeEnumProto.WEIGHT:
                float weight = float.Parse(condition.value, CultureInfo.InvariantCulture);
                return deed => deed.Weight >= weight;
            case QuestConditionTypeEnumProto.SIZE:
                int stars =
                    1
                    + content.Root.fishSizeCategoriesTable.FindIndex(size =>
                        size.id.Equals(condition.value, StringComparison.OrdinalIgnoreCase)
                    );
                return deed => deed.Stars >= stars;
            case QuestConditionTypeEnumProto.DUEL_RESULT:
                return deed => deed.EndedAs(values);
            case QuestConditionTypeEnumProto.DUEL_FISHERY:
                return deed => values.Contains(deed.Water);
            case QuestConditionTypeEnumProto.PLACE_IN_CHAMPIONSHIP:
                int place = int.Parse(condition.value);
                return deed => deed.Place > 0 && deed.Place <= place;
            case QuestConditionTypeEnumProto.FISHERY_CHAMPIONSHIP:
                return deed => deed.With.Intersect(values).Any();
            case QuestConditionTypeEnumProto.QUEST_TYPE:
                return deed => values.Contains(deed.In, StringComparer.OrdinalIgnoreCase);
            case QuestConditionTypeEnumProto.IS_DUEL_BOOSTER:
                bool isWanted = !condition.value.Equals("false", StringComparison.OrdinalIgnoreCase);
                return deed => (deed.In is "Duel" or "TimedPack") == isWanted;
            default:
                throw new NotSupportedException($"nobody can judge {condition.conditionType}");
        }
    }
}
