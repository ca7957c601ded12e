using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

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

    /// <summary>What clients know it by: tomorrow's is another one, even if it asks the same.</summary>
    public string Key => $"{Slot}.{Id}.{Start:yyMMdd}";

    internal BattlePassMissionProto? Design(GameContent content) =>
        content
            .Root.battlePassMissionsPoolTable.SelectMany(pool => pool.missions)
            .FirstOrDefault(mission => mission.id == Id);

    internal void Hear(Deed deed, GameContent content)
    {
        if (Done < Limit && Design(content)?.target is { } target && Goal.Of(target, content) is { } goal)
            Done += (int)Math.Min(goal.Count(deed), Limit - Done);
    }
}

/// <summary>Draws missions for a player: only such as he can do with what is open to him.</summary>
static class MissionDraw
{
    /// <param name="run">It is drawn for each anew; the same gives the same missions.</param>
    public static IEnumerable<DrawnMission> For(
        Player player,
        BattlePassProto pass,
        BattlePassMissionsProto? missions,
        Run run
    )
    {
        var content = player.World.Content;
        var dice = new SeededDice(Seeds.Of(run.Id + pass.id + player.Profile.Number));
        HashSet<string> drawn = [];
        foreach (var slot in missions?.slots ?? [])
        {
            var pool = content.Root.battlePassMissionsPoolTable.Find(each => each.id == slot.poolId)?.missions ?? [];
            var possible = pool.FindAll(each => CanDo(player, each));
            var fresh = possible.FindAll(each => !drawn.Contains(each.id!));
            var from = fresh.Count > 0 ? fresh : possible;
            if (from.Count == 0)
                continue;
            var mission = from[dice.Below(from.Count)];
            drawn.Add(mission.id!);
            yield return new()
            {
                Pass = pass.id!,
                Slot = slot.id!,
                Id = mission.id!,
                Limit = mission.limit,
                Energy = slot.energy,
                IsGold = slot.type == BattlePassMissionSlotProto.TypeProto.PREMIUM,
                Start = run.Start + new TimestampProto { timestamp = slot.startTs ?? "" }.Duration,
            };
        }
    }

    /// <summary>Who has made all his lures as good as they get is asked for something else.</summary>
    static bool CanDo(Player player, BattlePassMissionProto mission) =>
        Goal.Of(mission.target!, player.World.Content)?.IsOpenTo(player) == true
        && (
            mission.target!.type != TargetProto.TargetTypeEnumProto.LURE_UPGRADED
            || player.LureBox.StepsLeft >= mission.limit
        );
}
