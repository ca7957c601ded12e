using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Events;
using Tarnhook.Server.People;
using Tarnhook.Server.State;
using static Tarnhook.Protocol.TargetConditionProto;

namespace Tarnhook.Server.Passes;

/// <summary>A mission as it was drawn for one player. A new design leaves its amount as it is.</summary>
public sealed class DrawnMission
{
    public string Pass { get; set; } = "";
    public string Slot { get; set; } = "";

    /// <summary>What the design calls it.</summary>
    public string Id { get; set; } = "";
    public int Limit { get; set; }
    public int Energy { get; set; }
    public bool IsGold { get; set; }
    public DateTimeOffset Start { get; set; }
    public int Done { get; set; }
    public bool IsPaid { get; set; }

    /// <summary>What the design leaves open: a water, a fish that he can catch.</summary>
    public Dictionary<TargetConditionEnumProto, string> Filled { get; set; } = [];

    /// <summary>What clients know it by: tomorrow's is another one, even if it asks the same.</summary>
    public string Key => $"{Slot}.{Id}.{Start:yyMMdd}";

    internal BattlePassMissionProto? Design(GameContent content) =>
        content
            .Root.battlePassMissionsPoolTable.SelectMany(pool => pool.missions)
            .FirstOrDefault(mission => mission.id == Id);

    /// <summary>What is asked of him; none when the design has dropped it.</summary>
    internal TargetProto? Target(GameContent content) =>
        Design(content) is { } design ? TargetOf(design, Filled) : null;

    /// <summary>Where nothing else is said it is about catches.</summary>
    internal static TargetProto TargetOf(
        BattlePassMissionProto mission,
        Dictionary<TargetConditionEnumProto, string>? filled = null
    )
    {
        if (mission.target is { } whole && filled is null or { Count: 0 })
            return whole;
        var target = new TargetProto { type = mission.target?.type ?? TargetProto.TargetTypeEnumProto.FISH_CAUGHT };
        target.conditions.AddRange(mission.target?.conditions ?? []);
        foreach (var (kind, value) in filled ?? [])
            target.conditions.Add(new() { conditionType = kind, condition = value });
        return target;
    }

    internal void Hear(Deed deed, GameContent content)
    {
        if (Done < Limit && Target(content) is { } target && Goal.Of(target, content) is { } goal)
            Done += (int)Math.Min(goal.Count(deed), Limit - Done);
    }
}

/// <summary>Draws missions for a player: only such as he can do with what is open to him.</summary>
static class MissionDraw
{
    /// <param name="run">It is drawn for each anew; the same gives the same missions.</param>
    /// <param name="beside">What he is asked for already.</param>
    public static IEnumerable<DrawnMission> For(
        Player player,
        BattlePassProto pass,
        BattlePassMissionsProto? missions,
        Run run,
        IEnumerable<DrawnMission>? beside = null
    )
    {
        var content = player.World.Content;
        var dice = new SeededDice(Seeds.Of(run.Id + pass.id + player.Profile.Number));
        var drawn = (beside ?? []).Select(each => each.Design(content)).OfType<BattlePassMissionProto>().ToList();
        foreach (var slot in missions?.slots ?? [])
        {
            var pool = content.Root.battlePassMissionsPoolTable.Find(each => each.id == slot.poolId)?.missions ?? [];
            var possible = pool.FindAll(each => CanDo(player, each));
            // Best something else altogether, and not the same with another number.
            var fresh = possible.FindAll(each => !drawn.Exists(old => old.id == each.id));
            var other = fresh.FindAll(each => !drawn.Exists(old => old.description == each.description));
            var from =
                other.Count > 0 ? other
                : fresh.Count > 0 ? fresh
                : possible;
            if (from.Count == 0)
                continue;
            var mission = from[dice.Below(from.Count)];
            drawn.Add(mission);
            yield return new()
            {
                Pass = pass.id!,
                Slot = slot.id!,
                Id = mission.id!,
                Limit = mission.limit,
                Energy = slot.energy,
                IsGold = slot.type == BattlePassMissionSlotProto.TypeProto.PREMIUM,
                Start = run.Start + new TimestampProto { timestamp = slot.startTs ?? "" }.Duration,
                Filled = Fill(player, mission, dice),
            };
        }
    }

    /// <summary>What a mission can leave open. All of it fits one fish that the player can catch.</summary>
    static readonly Dictionary<TargetConditionEnumProto, Func<FishProto, GameContent, string>> open = new()
    {
        [TargetConditionEnumProto.FISH_IDS] = (fish, _) => fish.id,
        [TargetConditionEnumProto.FISH_RARITIES] = (fish, _) => fish.rank,
        [TargetConditionEnumProto.FISHERY_IDS] = (fish, content) => content.FisheryOf(fish).id,
        [TargetConditionEnumProto.GEAR_IDS] = (fish, content) => content.FisheryOf(fish).eqId,
        [TargetConditionEnumProto.LURE_IDS] = (fish, content) => content.LureOf(fish).id,
        [TargetConditionEnumProto.LURE_RARITIES] = (fish, content) => content.LureOf(fish).rank,
    };

    static List<TargetConditionTemplateProto> Left(BattlePassMissionProto mission) =>
        mission.targetTemplate?.conditionTemplates ?? [];

    static Dictionary<TargetConditionEnumProto, string> Fill(
        Player player,
        BattlePassMissionProto mission,
        SeededDice dice
    )
    {
        var filled = new Dictionary<TargetConditionEnumProto, string>();
        if (Left(mission).Count == 0)
            return filled;
        var known = GoalDraw.FishInReach(player).ToList();
        var fish = player.World.Content.Fish[known[dice.Below(known.Count)]];
        foreach (var left in Left(mission))
            filled[left.conditionType] = open[left.conditionType](fish, player.World.Content);
        return filled;
    }

    /// <summary>Who has made all his lures as good as they get is asked for something else.</summary>
    static bool CanDo(Player player, BattlePassMissionProto mission) =>
        IsKnown(mission)
        && Goal.Of(DrawnMission.TargetOf(mission), player.World.Content)?.IsOpenTo(player) == true
        && (
            mission.target?.type != TargetProto.TargetTypeEnumProto.LURE_UPGRADED
            || player.LureBox.StepsLeft >= mission.limit
        );

    internal static bool IsKnown(BattlePassMissionProto mission) =>
        Left(mission).TrueForAll(left => open.ContainsKey(left.conditionType));
}

sealed class OpenMissions : NotDone
{
    public override IEnumerable<string> In(GameModelProto design)
    {
        foreach (var mission in design.battlePassMissionsPoolTable.SelectMany(pool => pool.missions))
            if (!MissionDraw.IsKnown(mission))
                yield return $"nobody is asked for mission \"{mission.id}\": what it leaves open isn't known here (targetTemplate)";
        if (
            design.battlePassTable.Exists(pass =>
                pass.dailyMissions is { generateEverySeconds: not (0 or 24 * 3600) }
                || pass.timedMissions is { generateEverySeconds: not 0 }
                || pass.seasonMissions is { generateEverySeconds: not 0 }
            )
        )
            yield return "missions of passes come each morning, each evening and with the season, not every so many seconds (generateEverySeconds)";
    }
}
