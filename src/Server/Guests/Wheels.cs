using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Guests;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Guests
{
    /// <summary>What a player has done at one wheel, on all its visits.</summary>
    public sealed class SpunWheel
    {
        public int Spins { get; set; }
        public bool IsSeen { get; set; }

        /// <summary>Fields that cannot come again.</summary>
        public HashSet<string> Drawn { get; set; } = [];
    }

    /// <summary>What one spin has brought.</summary>
    public sealed record Spin(string Field, ClaimableReward Reward, IReadOnlyList<ClaimableReward> Sure);

    /// <summary>
    /// The wheels of fortune. Several stand side by side, each the first of a chain: when what it is there for has been
    /// won, the next one takes its place. After so many spins of a chain a reward is sure, and no visit begins that anew.
    /// </summary>
    public sealed class Wheels : RunPart<Wheels.Visit>
    {
        public sealed class Visit : RunState;

        public const string Name = "wheel";
        const string Source = "FortuneWheel";

        /// <summary>By its id.</summary>
        public Dictionary<string, SpunWheel> All { get; set; } = [];

        /// <summary>Spins by chain, for what is sure.</summary>
        public Dictionary<string, int> Spins { get; set; } = [];

        protected override IEnumerable<Schedule> Schedules => Player.Welcome.VisitsOf(Name);

        Visit? Now => Runs.Keys.Select(Current).FirstOrDefault(visit => visit != null);

        SpunWheel Of(WheelProto wheel) => All.GetValueOrDefault(wheel.id) ?? new();

        SpunWheel Change(WheelProto wheel) => All.TryGetValue(wheel.id, out var known) ? known : All[wheel.id] = new();

        public override void Greet() => Player.Send(Status());

        public FortuneWheelStatusReply Status()
        {
            var reply = new FortuneWheelStatusReply();
            if (Now is { } visit)
                reply.activeSchedules.Add(
                    new() { scheduleId = visit.Run.Id, secondsToScheduleEnd = Run.Seconds(visit.Run.End - World.Now) }
                );
            var next = Schedules
                .Select(each => World.Days.Next(each, World.Now).Start)
                // The client asks anew when one of them goes.
                .Concat(Standing.Select(each => EndOf(each.Wheel)).Where(end => end < Now!.Run.End))
                .Where(start => start > World.Now)
                .DefaultIfEmpty(World.Now)
                .Min();
            if (next > World.Now)
                reply.secondsToNextSchedule = Run.Seconds(next - World.Now);
            return reply;
        }

        /// <summary>Those that can be spun now, one of each chain.</summary>
        public IEnumerable<FortuneWheel> Offered() => Standing.Select(each => Describe(each.Chain, each.Wheel));

        IEnumerable<(FortuneWheelProto Chain, WheelProto Wheel)> Standing =>
            Now is null
                ? []
                : World
                    .Content.Root.fortuneWheelTable.Where(World.Content.Root.Has)
                    .Select(Current)
                    .OfType<(FortuneWheelProto, WheelProto)>();

        /// <summary>Some go before the visit is over.</summary>
        DateTimeOffset EndOf(WheelProto wheel)
        {
            var (_, start, end) = Now!.Run;
            return wheel.hideAfter?.time is { } time && start + time.Duration is var gone && gone < end ? gone : end;
        }

        (FortuneWheelProto, WheelProto)? Current(FortuneWheelProto chain) =>
            chain.wheels.Find(wheel => !IsOver(wheel)) is { } wheel ? (chain, wheel) : null;

        bool IsOver(WheelProto wheel)
        {
            var spun = Of(wheel);
            return EndOf(wheel) <= World.Now
                || wheel.hideAfter is { } end
                    && (
                        (end.spins > 0 && spun.Spins >= end.spins)
                        || end.fieldsDrawnHide is { fieldsDrawn.Count: > 0 } fields
                            && (
                                fields.type == FieldsDrawnHideProto.FieldDrawnHideTypeProto.ALL
                                    ? fields.fieldsDrawn.TrueForAll(spun.Drawn.Contains)
                                    : fields.fieldsDrawn.Exists(spun.Drawn.Contains)
                            )
                    )
                || Open(wheel).Count == 0;
        }

        List<FieldProto> Open(WheelProto wheel) => wheel.fields.FindAll(field => !Of(wheel).Drawn.Contains(field.id));

        FortuneWheel Describe(FortuneWheelProto chain, WheelProto wheel)
        {
            var spun = Of(wheel);
            var told = new FortuneWheel
            {
                chainId = chain.id,
                wheelId = wheel.id,
                secondsLeft = Run.Seconds(EndOf(wheel) - World.Now),
                spinsLeft = wheel.hideAfter is { spins: > 0 and var most } ? most - spun.Spins : -1,
                guaranteedRewardSpins = Spins.GetValueOrDefault(chain.id),
                price = Tell(wheel.prices[0]),
                wasSeen = spun.IsSeen,
            };
            told.fields.AddRange(Open(wheel).Select(field => field.id));
            told.multiSpins.AddRange(
                wheel.multiSpinDefinitions.Select(bet => new FortuneWheelMultiSpinInfo
                {
                    id = bet.id,
                    multiRandomPrice = Tell(bet.multiRandomPrices[0]),
                })
            );
            return told;
        }

        static SinglePrice Tell(SinglePriceModelProto price) =>
            new()
            {
                id = price.id,
                price = price.price,
                resource = new() { id = price.resource },
            };

        /// <summary>None for a wheel that is not offered.</summary>
        (FortuneWheelProto Chain, WheelProto Wheel)? Find(string? chainId, string? wheelId) =>
            Standing.FirstOrDefault(each => each.Chain.id == chainId && each.Wheel.id == wheelId)
                is { Chain: not null } found
                ? found
                : null;

        /// <summary>Whether chain and wheel belong together at all.</summary>
        public bool IsKnown(string? chainId, string? wheelId) =>
            World.Content.Root.fortuneWheelTable.Exists(chain =>
                chain.id == chainId && chain.wheels.Exists(wheel => wheel.id == wheelId)
            );

        /// <summary>Pays for one spin, or for all of a bet, and draws them; none for a wheel that is not offered.</summary>
        /// <param name="betId">None for a single one.</param>
        /// <exception cref="RefusedException">There are too few tokens, or spins, or no such bet.</exception>
        public IReadOnlyList<Spin>? Play(string? chainId, string? wheelId, string? betId = null)
        {
            if (Find(chainId, wheelId) is not var (chain, wheel))
                return null;
            var bet = betId == null ? null : wheel.multiSpinDefinitions.Find(each => each.id == betId);
            RefusedException.Unless(betId == null || bet != null, $"no bet \"{betId}\"");
            int count = bet?.multiRandomCount ?? 1;
            RefusedException.Unless(
                wheel.hideAfter is not { spins: > 0 and var most } || Of(wheel).Spins + count <= most,
                $"{count} spins are too many"
            );
            var price = bet == null ? wheel.prices[0] : bet.multiRandomPrices[0];
            Player.Wallet.Take(price.resource, price.price);
            var spins = new List<Spin>();
            // Once what it was there for is drawn, the rest of a bet still comes from the same wheel.
            while (spins.Count < count)
                spins.Add(Spin(chain, wheel));
            Player.Did(new(DeedKind.WheelSpun, wheel.id, count));
            return spins;
        }

        Spin Spin(FortuneWheelProto chain, WheelProto wheel)
        {
            var spun = Change(wheel);
            int all = Spins.GetValueOrDefault(chain.id);
            var field =
                World.Dice.Pick(Open(wheel), each => Odds.Weight(each, all))
                ?? throw new RefusedException($"nothing is left on \"{wheel.id}\"");
            if (field.drawableOnce || !wheel.returnRewards)
                spun.Drawn.Add(field.id);
            spun.Spins++;
            Spins[chain.id] = ++all;
            return new(field.id, Make(field.reward), [.. SureAt(chain, all).Select(Make)]);
        }

        ClaimableReward Make(string pack) =>
            Player.RewardBook.Make(pack, Source) ?? throw new RefusedException($"no pack \"{pack}\"");

        /// <summary>What the spin of this number brings besides its field.</summary>
        static IEnumerable<string> SureAt(FortuneWheelProto chain, int spins)
        {
            int end = 0;
            foreach (var stage in Odds.SureOf(chain))
            {
                int before = end;
                end += stage.spins;
                if (
                    stage.spins > 0
                    && spins > before
                    && (
                        stage.loop
                            ? spins >= stage.minimalSpinsNeeded && (spins - stage.minimalSpinsNeeded) % stage.spins == 0
                            : spins == end
                    )
                )
                    yield return stage.reward;
            }
        }

        /// <summary>How the chain stands after a spin; none when nothing is left of it.</summary>
        public FortuneWheel? Tell(string? chainId) =>
            Now != null
            && World.Content.Root.fortuneWheelTable.Find(each => each.id == chainId) is { } chain
            && Current(chain) is var (_, wheel)
                ? Describe(chain, wheel)
                : null;

        public void See(string? chainId, string? wheelId)
        {
            if (Find(chainId, wheelId) is var (_, wheel))
                Change(wheel).IsSeen = true;
        }

        /// <summary>For makers: each open field once, for nothing.</summary>
        public IReadOnlyList<Spin>? TakeAll(string? chainId, string? wheelId) =>
            Find(chainId, wheelId) is var (_, wheel)
                ? [.. Open(wheel).Select(field => new Spin(field.id, Make(field.reward), []))]
                : null;

        [Command("Lets the next reward that is sure be one spin away")]
        public void AlmostSure()
        {
            foreach (var chain in World.Content.Root.fortuneWheelTable)
            {
                const int Far = 1000;
                int spins = Spins.GetValueOrDefault(chain.id);
                Spins[chain.id] = Enumerable
                    .Range(spins, Far)
                    .FirstOrDefault(before => SureAt(chain, before + 1).Any(), spins);
            }
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Guests.Wheels Wheels => Part<Guests.Wheels>();
    }
}
