using Tarnhook.Protocol;
using Tarnhook.Rules.Guests;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Guests
{
    /// <summary>What a player has done at a slot machine, on all its visits.</summary>
    public sealed class PulledMachine
    {
        public int Spins { get; set; }

        /// <summary>On the way to the next reward of its meter.</summary>
        public int Points { get; set; }
        public int Group { get; set; }

        /// <summary>-1 when there is nothing left to reach.</summary>
        public int Step { get; set; }
    }

    /// <summary>The slot machines. Whatever the reels show adds to a meter, and each of its marks pays.</summary>
    public sealed class Slots : RunPart<Slots.Visit>
    {
        public sealed class Visit : RunState;

        public const string Name = "slots";
        const string Source = "SlotMachine";

        /// <summary>By the id of the machine.</summary>
        public Dictionary<string, PulledMachine> Machines { get; set; } = [];

        /// <summary>The outcome that a maker wants to see; -1 for whatever comes.</summary>
        public int Forced { get; set; } = -1;

        /// <summary>The client takes a missing list for an empty one.</summary>
        public override bool IsAlwaysTold => true;

        protected override IEnumerable<Schedule> Schedules => Player.Welcome.VisitsOf(Name);

        Visit? Now => Runs.Keys.Select(Current).FirstOrDefault(visit => visit != null);

        PulledMachine Of(SlotMachineProto machine) => Machines.GetValueOrDefault(machine.id) ?? new();

        /// <summary>Another one on each visit, as clients remember which they have seen.</summary>
        ulong Instance(Run visit, SlotMachineProto machine) =>
            (ulong)(visit.Day * 16 + World.Content.Root.slotMachinesTable.IndexOf(machine));

        public override void Tell(PlayerInfo info)
        {
            if ((Now?.Run ?? Player.Welcome.Announced(Name)) is not { } visit)
                return;
            bool isThere = visit.IsOn(World.Now);
            foreach (var machine in World.Content.Root.slotMachinesTable.Where(each => each.enabled))
            {
                var pulled = Of(machine);
                info.slotMachineList.Add(
                    new()
                    {
                        id = machine.id,
                        instanceId = Instance(visit, machine),
                        status = isThere ? FeatureCommons.Status.ACTIVE : FeatureCommons.Status.APPROACHING,
                        timeToRefresh = Run.Seconds((isThere ? visit.End : visit.Start) - World.Now),
                        spins = pulled.Spins,
                        points = pulled.Points,
                        scoreRewardGroupIndex = pulled.Group,
                        scoreRewardIndex = pulled.Step,
                    }
                );
            }
        }

        SlotMachineConfigProto ConfigOf(SlotMachineProto machine, int spins)
        {
            var id = machine.slotMachineConfigs.FindLast(each => each.spins <= spins)!.configId;
            return World.Content.Root.slotMachinesConfigsTable.Find(each => each.id == id)!;
        }

        public SlotMachineDrawReply Pull(ulong instance, string? priceId, int times)
        {
            var machine = Asked(instance);
            var pulled = Machines.TryGetValue(machine.id, out var known) ? known : Machines[machine.id] = new();
            var config = ConfigOf(machine, pulled.Spins);
            RefusedException.Unless(Allows(config, times), $"a bet of {times}");
            Player.Wallet.Pay(config.spinPrice, priceId, times);
            var outcome =
                config.outcomes.ElementAtOrDefault(Forced)
                ?? World.Dice.Pick(config.outcomes, each => Odds.Weight(each))!;
            pulled.Spins += times;
            var reply = new SlotMachineDrawReply { configId = config.id, outcome = config.outcomes.IndexOf(outcome) };
            var reward = Player.RewardBook.Make(outcome.rewardId, Source, times);
            // Coins and pearls go straight into the purse.
            if (
                World.Content.Packs.Find(outcome.rewardId)?.packElements is { } things
                && things.TrueForAll(thing => thing.packElementType == PackElementTypeEnumProto.RESOURCE_PE)
            )
                reply.resourceReward = reward;
            else
                reply.nonResourceReward = reward;
            reply.scoreRewards.AddRange(
                Fill(machine, pulled, outcome.reels.Sum(reel => reel.symbolScore) * times)
                    .Select(pack => Player.RewardBook.Make(pack, Source)!)
            );
            Player.Did(new(DeedKind.SlotsSpun, machine.id, times));
            return reply;
        }

        /// <summary>For makers: all marks of the meter that are still ahead, each once.</summary>
        internal DebugClaimAllThresholdsReply TakeAll(ulong instance)
        {
            var machine = Asked(instance);
            var pulled = Machines.TryGetValue(machine.id, out var known) ? known : Machines[machine.id] = new();
            var reply = new DebugClaimAllThresholdsReply();
            if (pulled.Step >= 0)
            {
                int ahead = machine
                    .scoreRewardGroups.Skip(pulled.Group)
                    .SelectMany((group, i) => group.scoreRewards.Skip(i == 0 ? pulled.Step : 0))
                    .Sum(mark => mark.points);
                reply.scoreRewards.AddRange(
                    Fill(machine, pulled, ahead - pulled.Points).Select(pack => Player.RewardBook.Make(pack, Source)!)
                );
            }
            reply.points = pulled.Points;
            return reply;
        }

        SlotMachineProto Asked(ulong instance) =>
            (
                Now is { } visit
                    ? World.Content.Root.slotMachinesTable.Find(each =>
                        each.enabled && Instance(visit.Run, each) == instance
                    )
                    : null
            ) ?? throw new RefusedException($"no slot machine {instance}");

        static bool Allows(SlotMachineConfigProto config, int times) =>
            config.multipliers.Exists(tier =>
                tier.multipliers.Split(',', StringSplitOptions.TrimEntries).Contains($"{times}")
            );

        /// <summary>What is over counts for the next mark.</summary>
        static List<string> Fill(SlotMachineProto machine, PulledMachine pulled, int points)
        {
            var reached = new List<string>();
            pulled.Points += points;
            while (pulled.Step >= 0)
            {
                var group = machine.scoreRewardGroups[pulled.Group].scoreRewards;
                if (pulled.Points < group[pulled.Step].points)
                    return reached;
                pulled.Points -= group[pulled.Step].points;
                reached.Add(group[pulled.Step].rewardId);
                if (++pulled.Step < group.Count)
                    continue;
                pulled.Step = 0;
                if (pulled.Group + 1 < machine.scoreRewardGroups.Count)
                    pulled.Group++;
                else if (!machine.repeatLastScoreRewardGroup || !group.Exists(mark => mark.points > 0))
                    pulled.Step = -1;
            }
            return reached;
        }

        [Command("Each pull brings this outcome, counted from 0; -1 leaves it to chance again")]
        public void Force(int outcome) => Forced = outcome;

        [Command("Fills the meters of all slot machines but for one point")]
        public void AlmostFull()
        {
            foreach (var machine in World.Content.Root.slotMachinesTable)
            {
                var pulled = Machines.TryGetValue(machine.id, out var known) ? known : Machines[machine.id] = new();
                if (pulled.Step >= 0)
                    pulled.Points = machine.scoreRewardGroups[pulled.Group].scoreRewards[pulled.Step].points - 1;
            }
        }
    }

    /// <summary>The slot machines: a pull at the lever, and what it brings.</summary>
    public sealed class SlotsHandler : Handler
    {
        public GetSlotMachinesReply List(Player player, GetSlotMachinesRequest _)
        {
            var info = new PlayerInfo();
            player.Slots.Tell(info);
            var reply = new GetSlotMachinesReply();
            reply.slotMachineList.AddRange(info.slotMachineList);
            return reply;
        }

        [ForDevelopers]
        public DebugClaimAllThresholdsReply TakeAll(Player player, DebugClaimAllThresholdsRequest request) =>
            player.Slots.TakeAll(request.instanceId);

        public SlotMachineDrawReply Pull(Player player, SlotMachineDrawRequest request) =>
            player.Slots.Pull(request.instanceId, request.priceId, request.multiplier);
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Guests.Slots Slots => Part<Guests.Slots>();
    }
}
