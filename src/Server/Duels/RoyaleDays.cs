using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Developers;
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

    /// <summary>The last one that has ended: a match that had begun still belongs to it.</summary>
    public State? Over { get; set; }

    protected override IEnumerable<Schedule> Schedules => Calendar.For(Player, Name);

    BattleRoyaleProto? Design => chosen ?? Current(Name)?.Run.Turn(World.Content.Root.battleRoyaleTable);

    BattleRoyaleProto? chosen;

    [Command("Which battle royale of the design takes place when one does")]
    public void Choose(string id)
    {
        chosen =
            World.Content.Root.battleRoyaleTable.Find(each => each.id == id)
            ?? throw new RefusedException($"no battle royale \"{id}\"");
        Greet();
    }

    internal string? RunId => Current(Name)?.Run.Id;

    protected override void Close(State state) => Over = state;

    /// <summary>What can be joined now.</summary>
    public BattleRoyaleProto? Joinable => Current(Name) != null ? Design : null;

    /// <summary>The rewards for a place that he has not had too often yet.</summary>
    /// <param name="run">In which the match has begun.</param>
    public IEnumerable<PackElementProto> Take(BattleRoyaleProto design, int place, string? run)
    {
        var rewards = design.rewards.Find(each => each.place == place);
        if (rewards == null)
            return [];
        // One that has just ended may not be closed yet.
        var taken = Runs.Values.Append(Over).FirstOrDefault(each => each?.Run.Id == run)?.Taken ?? [];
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
