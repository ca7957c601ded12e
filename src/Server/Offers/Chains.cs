using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Offers;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Offers
{
    /// <summary>Bundles that open one after another, in the other weekends. The first is a gift.</summary>
    public sealed class Chains : RunPart<Chains.Weekend>, IShelf
    {
        public sealed class Weekend : RunState
        {
            /// <summary>Of the design.</summary>
            public string Chain { get; set; } = "";

            /// <summary>How many links have been bought.</summary>
            public int Bought { get; set; }

            /// <summary>When the next one opens.</summary>
            public DateTimeOffset Opens { get; set; }
            public List<string> Claimed { get; set; } = [];
        }

        const string Calendar = "chain";

        protected override IEnumerable<Schedule> Schedules => Balance.Calendar.For(Player, Calendar);

        Weekend? Now => Current(Calendar);

        ChainOfferProto? Design(Weekend weekend) =>
            World.Content.Root.chainOfferTable.Find(each => each.id == weekend.Chain);

        protected override void Open(Weekend weekend)
        {
            var unsold = World
                .Content.Root.shopBundleTable.Where(each => !World.Sells(each))
                .Select(each => each.id)
                .ToHashSet();
            var chains = World.Content.Root.chainOfferTable.FindAll(each =>
                each.enabled && !each.offers.Exists(link => unsold.Contains(link.shopBundleId))
            );
            if (weekend.Run.Turn(chains, 2) is { } chain)
                weekend.Chain = chain.id!;
        }

        [Command("Ends the chain")]
        public void End()
        {
            if (Now is { } weekend)
                weekend.Run = weekend.Run with { End = World.Now };
        }

        [Command("Offers this chain from now on, for a day")]
        public void Show(string chain)
        {
            Runs[Calendar] = new() { Run = new(Calendar, World.Now, World.Now.AddDays(1)), Chain = chain };
            Greet();
        }

        /// <summary>Only the next link is for sale, and only once it is open.</summary>
        public Ware? Find(string id)
        {
            if (
                Now is not { } weekend
                || Design(weekend) is not { } chain
                || chain.offers.ElementAtOrDefault(weekend.Bought) is not { } link
                || link.id != id
                || weekend.Opens > World.Now
                || World.Content.Root.shopBundleTable.Find(each => each.id == link.shopBundleId) is not { } bundle
            )
                return null;
            return bundle.For(1) with
            {
                Kind = ShopItemTypeEnumProto.SHOP_ITEM_TYPE_CHAIN_OFFER,
                Sold = _ =>
                {
                    weekend.Bought++;
                    weekend.Opens = World.Now + Wait(chain.offers.ElementAtOrDefault(weekend.Bought));
                    Greet();
                },
            };
        }

        /// <summary>What his purchases have earned and he has not taken comes by itself.</summary>
        protected override void Close(Weekend weekend)
        {
            if (Design(weekend) is { } chain)
                foreach (var reward in chain.progressPointsRewards.Where(each => CanClaim(weekend, chain, each)))
                    Player.RewardBook.Grant(reward.rewardId, nameof(Chains));
        }

        static bool CanClaim(Weekend weekend, ChainOfferProto chain, ChainOfferProgressPointsRewardProto reward) =>
            Points(weekend, chain) >= reward.requiredPoints && !weekend.Claimed.Contains(reward.id!);

        static TimeSpan Wait(LinkedOfferProto? next) =>
            new TimestampProto { timestamp = next?.activationOffset ?? "" }.Duration;

        public ClaimableReward Claim(string? chainId, string? rewardId)
        {
            RefusedException.Unless(Now is { } on && on.Chain == chainId, $"no chain \"{chainId}\" now");
            var weekend = Now!;
            var chain = Design(weekend)!;
            var reward =
                chain.progressPointsRewards.Find(each => each.id == rewardId)
                ?? throw new RefusedException($"no reward \"{rewardId}\"");
            RefusedException.Unless(CanClaim(weekend, chain, reward), "too few points, or claimed");
            weekend.Claimed.Add(reward.id!);
            Greet();
            return Player.RewardBook.Make(reward.rewardId, nameof(Chains))
                ?? throw new RefusedException($"no pack \"{reward.rewardId}\"");
        }

        static int Points(Weekend weekend, ChainOfferProto chain) =>
            chain.offers.Take(weekend.Bought).Sum(link => link.progressPoints);

        public IEnumerable<ChainOfferInfo> Describe()
        {
            if (Now is not { } weekend || Design(weekend) is not { } chain)
                yield break;
            var info = new ChainOfferInfo
            {
                id = chain.id,
                remainingSeconds = Run.Seconds(weekend.Run.End - World.Now),
                progressPoints = Points(weekend, chain),
            };
            info.claimedProgressPointRewards.AddRange(weekend.Claimed);
            foreach (var (place, link) in chain.offers.Index())
            {
                var waits = place == weekend.Bought && weekend.Opens > World.Now;
                info.linkedOffersStates.Add(
                    new()
                    {
                        id = link.id,
                        state =
                            place < weekend.Bought ? LinkedOfferState.State.BOUGHT
                            : place > weekend.Bought || waits ? LinkedOfferState.State.LOCKED
                            : LinkedOfferState.State.ACTIVE,
                        activationOffset = waits ? (uint)Run.Seconds(weekend.Opens - World.Now) : 0,
                    }
                );
            }
            yield return info;
        }

        public override void Greet()
        {
            var message = new ChainOfferUpdateNotification();
            message.offers.AddRange(Describe());
            Player.Send(message);
        }

        /// <summary>Which chain is to be put forward.</summary>
        public override bool IsAlwaysTold => true;

        public override void Tell(PlayerInfo info)
        {
            if (Now is { } weekend && Design(weekend) is { } chain && weekend.Bought < chain.offers.Count)
                info.offerPacksInfos.Add(chain.id!);
        }
    }

    /// <summary>The messages of chains.</summary>
    public sealed class ChainHandler : Handler
    {
        public ChainOfferUpdateReply Update(Player player, ChainOfferUpdateRequest _)
        {
            var reply = new ChainOfferUpdateReply();
            reply.offers.AddRange(player.Chains.Describe());
            return reply;
        }

        public ChainOfferClaimProgressPointsRewardReply Claim(
            Player player,
            ChainOfferClaimProgressPointsRewardRequest request
        ) => new() { reward = player.Chains.Claim(request.chainOfferId, request.progressPointsRewardId) };

        public void Opened(Player player, ChainOfferWindowOpenedNotification _) { }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Chains Chains => Part<Chains>();
    }
}
