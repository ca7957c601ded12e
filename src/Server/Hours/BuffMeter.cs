using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Hours
{
    /// <summary>
    /// On the days of the happy hours each fish that is landed with helpers brings points, and more of them for each that
    /// comes along. Points lead to rewards, and whoever has taken one may buy what lies beside it.
    /// </summary>
    public sealed class BuffMeter : RunPart<BuffMeter.State>, IShelf
    {
        public sealed class State : RunState
        {
            public string Meter { get; set; } = "";
            public long Points { get; set; }

            /// <summary>Rewards that were taken, from the first on.</summary>
            public int Taken { get; set; }
            public List<string> Bought { get; set; } = [];
        }

        /// <summary>Of the last meter what its end has unlocked. It can be bought until the next one begins.</summary>
        public List<string> Late { get; set; } = [];

        /// <summary>The last meter whose end was told.</summary>
        public string Over { get; set; } = "";

        protected override IEnumerable<Schedule> Schedules =>
            World.Content.Has("buff-meter") ? Calendar.For(Player, "happy-hours") : [];

        State? Now => Runs.Keys.Select(Current).FirstOrDefault(state => state != null);

        State Asked => Now ?? throw new RefusedException("no meter runs");

        BuffMeterProto? Meter(State state) => World.Content.Root.buffMeterTable.Find(each => each.id == state.Meter);

        List<BuffMeterThresholdProto> Thresholds(State state) => Meter(state)?.thresholds ?? [];

        int Reached(State state) => Thresholds(state).Count(each => each.requiredPoints <= state.Points);

        protected override void Open(State state)
        {
            Late.Clear();
            state.Meter =
                World.Content.Root.buffMeterTable.Where(each => each.enabled).MaxBy(each => each.priority)?.id ?? "";
        }

        public override void Hear(Deed deed)
        {
            if (
                deed.Kind is not (DeedKind.FishCaught or DeedKind.BossCaught)
                || Now is not { } state
                || World.Content.Root.buffMeterScoringTable.Find(each =>
                    each.id == Meter(state)?.buffMeterScoringSettingsId
                )
                    is not { } score
            )
                return;
            int helpers = deed.With.Count(World.Content.Buffs.Has);
            long more =
                deed.Kind == DeedKind.BossCaught
                    ? score.pointsForBossFishing
                    : score.pointsForNormalFishing
                        * (score.pointsForBuffs.Find(each => each.buffsAmount == helpers)?.points ?? helpers);
            Add(state, more);
        }

        void Add(State state, long more)
        {
            if (more <= 0)
                return;
            state.Points += more;
            Greet();
        }

        public override void Greet()
        {
            if (Now is not { } state || Thresholds(state) is not { Count: > 0 } thresholds)
                return;
            Player.Send(
                new BuffMeterUpdateNotification
                {
                    buffMeterId = state.Meter,
                    progress = state.Points,
                    threshold = (
                        thresholds.Find(each => each.requiredPoints > state.Points) ?? thresholds[^1]
                    ).requiredPoints,
                    thresholdToClaim = Reached(state) > state.Taken,
                    endsInSeconds = SecondsLeft(state),
                    isCompleted = state.Taken >= thresholds.Count,
                }
            );
        }

        int SecondsLeft(State state) => Run.Seconds(state.Run.End - World.Now);

        /// <summary>What was reached and not taken comes with the end.</summary>
        protected override void Close(State state)
        {
            var end = new BuffMeterFinishedNotification { buffMeterId = state.Meter };
            foreach (var threshold in Thresholds(state).Take(Reached(state)).Skip(state.Taken))
                end.claimedThresholds.Add(
                    new() { freeReward = Reward(threshold), paidThresholdOfferId = threshold.thresholdOfferId }
                );
            Late =
            [
                .. end.claimedThresholds.Select(each => each.paidThresholdOfferId).Where(id => id is { Length: > 0 })!,
            ];
            Over = state.Meter;
            Player.Send(end);
        }

        ClaimableReward? Reward(BuffMeterThresholdProto threshold) =>
            threshold.freeRewards.Count > 0 ? Player.RewardBook.Make(threshold.freeRewards, nameof(BuffMeter)) : null;

        /// <summary>The client has lost count, or thinks that a meter has ended.</summary>
        public void Tell(string? meter)
        {
            if (Now != null)
                Greet();
            else if (meter != Over)
                Player.Send(new BuffMeterFinishedNotification { buffMeterId = meter });
        }

        public BuffMeterClaimThresholdReply Claim()
        {
            var state = Asked;
            RefusedException.Unless(Reached(state) > state.Taken, "no reward is reached");
            var threshold = Thresholds(state)[state.Taken++];
            Greet();
            return new()
            {
                freeReward = Reward(threshold),
                paidThresholdOfferId = threshold.thresholdOfferId,
                thresholdToClaim = Reached(state) > state.Taken,
            };
        }

        public BuffMeterThresholdOfferBuyReply Buy(string? id, string? priceId)
        {
            var offer = Find(id) ?? throw new RefusedException($"\"{id}\" is not offered");
            return new() { reward = Player.Buy(id!, Player.Till.InGame(offer), priceId, 1) };
        }

        /// <summary>What a store sells; the rest has a message of its own.</summary>
        Ware? IShelf.Find(string id) => Find(id) is { Money: not null } offer ? offer : null;

        /// <summary>Each once, for who has taken the reward beside it.</summary>
        Ware? Find(string? id)
        {
            if (World.Content.Root.buffMeterThresholdOfferTable.Find(each => each.id == id) is not { } offer)
                return null;
            var isOpen =
                Late.Contains(id!)
                || Now is { } state
                    && Thresholds(state).Take(state.Taken).Any(each => each.thresholdOfferId == id)
                    && !state.Bought.Contains(id!);
            return isOpen
                ? new(offer.packId!, offer.inGamePrice ?? new(), 1)
                {
                    // Where it has both prices, that of the game counts.
                    Money = offer.inGamePrice is null ? offer.inAppPrice : null,
                    Sold = _ =>
                    {
                        if (!Late.Remove(id!))
                            Now!.Bought.Add(id!);
                    },
                }
                : null;
        }

        public BuffMeterWindowReply Describe()
        {
            var state = Asked;
            var reply = new BuffMeterWindowReply
            {
                buffMeterId = state.Meter,
                totalPoints = state.Points,
                endsInSeconds = SecondsLeft(state),
            };
            reply.thresholds.AddRange(
                Thresholds(state)
                    .Select(
                        (threshold, place) =>
                            new BuffMeterThresholdStatus
                            {
                                thresholdId = threshold.id,
                                freeRewardsClaimed = place < state.Taken,
                                showOffer = place < state.Taken,
                                offerBought = state.Bought.Contains(threshold.thresholdOfferId ?? ""),
                            }
                    )
            );
            return reply;
        }

        [Command("Begins one today")]
        public void Start()
        {
            const string Name = "happy-hours";
            if (Now != null)
                return;
            int today = World.Days.Day(World.Now);
            var state = Runs[Name] = new() { Run = World.Days.Latest(World.Days.Once(Name, today, 1), World.Now) };
            Open(state);
            Greet();
        }

        [Command("Adds points to the meter that runs")]
        public void Fill(long points) => Add(Asked, Math.Min(points, int.MaxValue));
    }

    public sealed class BuffMeterHandler : Handler
    {
        public BuffMeterWindowReply Open(Player player, BuffMeterWindowRequest request) => player.BuffMeter.Describe();

        public BuffMeterClaimThresholdReply Claim(Player player, BuffMeterClaimThresholdRequest request) =>
            player.BuffMeter.Claim();

        public BuffMeterThresholdOfferBuyReply Buy(Player player, BuffMeterThresholdOfferBuyRequest request) =>
            player.BuffMeter.Buy(request.offerId, request.priceId);

        [ForDevelopers]
        public void Fill(Player player, DebugAddBuffMeterProgress message) => player.BuffMeter.Fill(message.amount);

        public void Tell(Player player, BuffMeterUpdateRequest request) => player.BuffMeter.Tell(request.buffMeterId);
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Hours.BuffMeter BuffMeter => Part<Hours.BuffMeter>();
    }
}
