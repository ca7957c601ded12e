using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Duels;

/// <summary>When battle royales take place, and which of their rewards the player has had.</summary>
public sealed class RoyaleDays : RunPart<RoyaleDays.State>
{
    public sealed class State : RunState
    {
        /// <summary>How often each reward that comes only so often has come.</summary>
        public Dictionary<string, int> Taken { get; set; } = [];
    }

    const string Name = "royale";

    protected override IEnumerable<Schedule> Schedules => Design != null ? Calendar.For(Player, Name) : [];

    BattleRoyaleProto? Design => World.Content.Root.battleRoyaleTable.FirstOrDefault();

    /// <summary>What can be joined now.</summary>
    public BattleRoyaleProto? Joinable => Current(Name) != null ? Design : null;

    /// <summary>The rewards for a place that he has not had too often yet.</summary>
    public IEnumerable<PackElementProto> Take(BattleRoyaleProto design, int place)
    {
        var rewards = design.rewards.Find(each => each.place == place);
        if (rewards == null)
            return [];
        var taken = Current(Name)?.Taken ?? [];
        var all = new List<PackElementProto>(rewards.packElements);
        foreach (var each in rewards.packElementsWithLimits)
        {
            int before = taken.GetValueOrDefault(each.rewardId!);
            if (each.limit > 0 && before >= each.limit)
                continue;
            taken[each.rewardId!] = before + 1;
            all.Add(each.packElement!);
        }
        return all;
    }

    public IEnumerable<BattleRoyalRewardState> DescribeTaken() =>
        Current(Name)
            ?.Taken.Select(each => new BattleRoyalRewardState { rewardId = each.Key, repetitions = each.Value })
        ?? [];

    public CurrentBattleRoyale Describe() =>
        Current(Name) is { } state && Design is { } design
            ? new()
            {
                id = design.id,
                timeToEnd = Run.Seconds(state.Run.End - World.Now),
                timeToNextRequest = Run.Seconds(state.Run.End - World.Now),
            }
            : new() { id = "" };

    public override void Greet() => Player.Send(Describe());
}
