using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Achievements;

/// <summary>What an achievement asks for, as the server judges it.</summary>
/// <param name="Goal">Tells which deeds bring the player further.</param>
/// <param name="Standing">Reads off how far he is, for what is known anyway; none for what has to be counted.</param>
sealed record QuestTask(Goal Goal, Func<Player, long>? Standing = null)
{
    /// <summary>For a player who is older than the achievement: of each species he has landed one at least.</summary>
    public long StandingOf(Player player) =>
        Standing?.Invoke(player)
        ?? player.Catches.Fish.Sum(best =>
            player.World.Content.Fish.Find(best.Key) is { } fish
                ? Goal.Count(
                    new(DeedKind.FishCaught, fish.id)
                    {
                        Rarity = fish.rank,
                        Points = best.Value.Points,
                        Stars = best.Value.Size + 1,
                        Weight = best.Value.Weight,
                    }
                )
                : 0
        );

    public static QuestTask Of(QuestProto quest, GameContent content)
    {
        var task = quest.goal!.goalType switch
        {
            QuestGoalTypeEnumProto.QUANTITY when quest.conditions.Count == 0 => new QuestTask(
                new Goal(DeedKind.FishCaught),
                player => player.Profile.CaughtFish
            ),
            QuestGoalTypeEnumProto.QUANTITY => new(new Goal(DeedKind.FishCaught)),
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
            QuestGoalTypeEnumProto.SUM_GEAR_UPGRADE => new(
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
            QuestGoalTypeEnumProto.DUEL_FINISHED => new(new Goal(DeedKind.DuelEnded)),
            QuestGoalTypeEnumProto.DRAW_PERK => new(new Goal(DeedKind.PerkDrawn)),
            QuestGoalTypeEnumProto.PARTICIPATE_IN_CHAMPIONSHIP => new(new Goal(DeedKind.ChampionshipEnded)),
            var other => throw new NotSupportedException($"{quest.id}: nobody can judge {other}"),
        };
        foreach (var condition in quest.conditions)
            task.Goal.If(Condition(condition, content));
        return task;
    }

    static Func<Deed, bool> Condition(ConditionProto condition, GameContent content)
    {
        string[] values = condition.value.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        switch (condition.conditionType)
        {
            case QuestConditionTypeEnumProto.FISH:
                return deed => values.Contains(deed.Id);
            case QuestConditionTypeEnumProto.RARITY or QuestConditionTypeEnumProto.EXACT_RARITY:
                return deed => values.Contains(deed.Rarity);
            case QuestConditionTypeEnumProto.POINTS:
                int points = int.Parse(condition.value);
                return deed => deed.Points >= points;
            case QuestConditionTypeEnumProto.WEIGHT:
                float weight = float.Parse(condition.value, System.Globalization.CultureInfo.InvariantCulture);
                return deed => deed.Weight >= weight;
            case QuestConditionTypeEnumProto.SIZE:
                int stars =
                    1
                    + content.Root.fishSizeCategoriesTable.FindIndex(size =>
                        size.id.Equals(condition.value, StringComparison.OrdinalIgnoreCase)
                    );
                return deed => deed.Stars >= stars;
            case QuestConditionTypeEnumProto.DUEL_RESULT:
                return deed => deed.Won;
            case QuestConditionTypeEnumProto.DUEL_FISHERY:
                return deed => values.Contains(deed.Water);
            case QuestConditionTypeEnumProto.PLACE_IN_CHAMPIONSHIP:
                int place = int.Parse(condition.value);
                return deed => deed.Place > 0 && deed.Place <= place;
            case QuestConditionTypeEnumProto.NONE:
                return _ => true;
            default:
                throw new NotSupportedException($"nobody can judge {condition.conditionType}");
        }
    }
}
