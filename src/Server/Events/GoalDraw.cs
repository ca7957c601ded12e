using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Events;

/// <summary>Draws the goals of an event for one player: each of them he can reach with what he has.</summary>
sealed class GoalDraw(Player player, SeededDice dice)
{
    const string Monster = "STANDALONE_MINIGAME_FINISHED";

    readonly HashSet<string> drawn = [];

    /// <summary>Upgrades that no other goal has asked for yet.</summary>
    int upgrades = player.LureBox.StepsLeft;

    GameContent Content => player.World.Content;

    public List<DrawnGoal> Draw(EventBasketProto basket) =>
        [
            .. basket.targetGroups.SelectMany(
                (group, day) => group.targets.Where(CanDo).Select(target => Draw(target, group, day))
            ),
        ];

    /// <summary>Who has met no monsters is not sent to one.</summary>
    bool CanDo(EventTargetProto target) => target.goalType != Monster || player.MonsterBook.Wanted != null;

    DrawnGoal Draw(EventTargetProto target, EventTargetsGroupProto group, int day)
    {
        var goal = new DrawnGoal
        {
            Id = $"{group.id}.{target.index}",
            Day = day,
            Kind = target.goalType!,
            Title = target.translationId!,
            Limit = target.limit,
            Points = target.points,
            Pays = target.rewardId,
            Group = target.goalGroupId is { Length: > 0 } joined ? $"{group.id}.{joined}" : null,
            Joint = target.type switch
            {
                GoalGroupTypeProto.ALTERNATIVE => Joint.Either,
                GoalGroupTypeProto.CONJUNCTIVE => Joint.All,
                _ => Joint.None,
            },
        };
        foreach (var condition in target.conditions)
            goal.Conditions[condition.conditionType.ToString()] = condition.condition is { Length: > 0 } value
                ? value
                : Find(condition.conditionType);
        if (goal.Kind != "UPGRADE_LURE_GOAL")
            return goal;
        if (goal.Limit <= upgrades)
            upgrades -= goal.Limit;
        else
            // Whoever has made everything as good as it gets goes fishing instead.
            (goal.Kind, goal.Title) = ("CATCH_FISH_GOAL", "derby.fish");
        return goal;
    }

    /// <summary>It stays open: what is asked for there can be done later, too.</summary>
    static bool Stays(Player player, string? water) =>
        player.Travels.IsOpen(water!)
        && player.World.Content.Fisheries[water!].type != FisheryProto.FisheryTypeProto.SEASONAL;

    /// <summary>Species that the player has a lure for, in waters that are open to him.</summary>
    internal static IEnumerable<string> FishInReach(Player player) =>
        player
            .LureBox.Lures.Where(owned => owned.Value.Amount > 0)
            .Select(owned => player.World.Content.Lures.Find(owned.Key))
            .Where(lure => lure != null && !GameContent.IsMystery(lure.rank) && Stays(player, lure.fisheryId))
            .Select(lure => player.World.Content.FishOf(lure!)?.id)
            .OfType<string>()
            .Order(StringComparer.Ordinal);

    /// <summary>Something else each time, as long as there is.</summary>
    string Find(EventConditionEnumProto what)
    {
        if (what == EventConditionEnumProto.MONSTER_ID)
            return player.MonsterBook.Wanted!;
        IEnumerable<string> known =
            what == EventConditionEnumProto.FISH_ID
                ? FishInReach(player)
                : player.Travels.Fisheries.Keys.Where(water => Stays(player, water));
        var all = known.Order(StringComparer.Ordinal).ToList();
        var fresh = all.FindAll(id => !drawn.Contains(id));
        var from = fresh.Count > 0 ? fresh : all;
        var found = from[dice.Below(from.Count)];
        drawn.Add(found);
        return found;
    }

    /// <summary>Where the player can do something for it.</summary>
    public static ShortcutModel WayTo(DrawnGoal goal, GameContent content)
    {
        var way = new ShortcutModel { type = TypeOfWay(goal) };
        if (goal.Kind == Monster)
        {
            var wanted = goal.Conditions[nameof(EventConditionEnumProto.MONSTER_ID)];
            var search = content.Root.monsterStandaloneMinigameTable.Find(each => each.targetMonsterId == wanted);
            way.parameters.Add(new() { type = "STANDALONE_MINIGAME_ID", value = search?.id });
        }
        return way;
    }

    static string TypeOfWay(DrawnGoal goal) =>
        goal.Kind switch
        {
            "PLAY_DUEL_GOAL" or "DUEL_WIN_STREAK_GOAL" => "DUEL",
            "UPGRADE_LURE_GOAL" => "CARD_ALBUM",
            Monster => "STANDALONE_MINIGAME",
            _ when goal.Conditions.Count > 0 => "CARD_ALBUM",
            _ => "MAINSCREEN",
        };
}
