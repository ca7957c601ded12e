using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Time;
using Tarnhook.Rules.Vip;
using Tarnhook.Server.Account;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;
using Tarnhook.Server.Vip;

namespace Tarnhook.Server.Vip
{
    /// <summary>
    /// Whoever spends pearls becomes a guest of honour: points lead from tier to tier, each says welcome once, and its
    /// bonuses last. The high tiers are lost again by who stays away for long.
    /// </summary>
    public sealed class Honours : PlayerPart
    {
        public long Points { get; set; }

        /// <summary>None before the first one.</summary>
        public string? Tier { get; set; }

        /// <summary>When the tier is lost, unless more is spent before.</summary>
        public DateTimeOffset? Until { get; set; }

        /// <summary>Tiers that have said welcome. They do it once, however often they are reached.</summary>
        public HashSet<string> Welcomed { get; set; } = [];

        /// <summary>What the bonuses have brought so far.</summary>
        public long Coins { get; set; }
        public int Helpers { get; set; }
        public int Cards { get; set; }
        public int Pearls { get; set; }

        /// <summary>The lowest first.</summary>
        IEnumerable<VipTierProto> Tiers => World.Content.Root.vipTierTable.OrderBy(tier => tier.minPoints);

        VipTierProto? Current => Tiers.FirstOrDefault(tier => tier.id == Tier);

        /// <summary>What the tier brings as long as he has it.</summary>
        internal VipTierLifetimeRewardsProto? Bonuses => Current?.lifetimeRewards;

        VipTierProto? Reached => Tiers.LastOrDefault(tier => tier.minPoints <= Earned);

        /// <summary>Several fish at once need the first tier, so it is there for everybody by then.</summary>
        long Earned =>
            Player.Has(LockedFeatureType.MULTIFISHING)
                ? Math.Max(Points, Tiers.FirstOrDefault()?.minPoints ?? 0)
                : Points;

        /// <summary>How many fish the tier lets him hook at once.</summary>
        public IReadOnlyList<int> Hooks =>
            [
                .. (Bonuses?.multiFishingMultipliers ?? "")
                    .Split(',', StringSplitOptions.RemoveEmptyEntries)
                    .Select(int.Parse),
            ];

        /// <summary>Some things are only for certain tiers.</summary>
        public bool IsIn(VipTierRangeProto tiers)
        {
            var order = Tiers.Select(tier => tier.id).ToList();
            int own = Tier == null ? -1 : order.IndexOf(Tier),
                last = order.IndexOf(tiers.max);
            return own >= 0 && own >= order.IndexOf(tiers.min) && (last < 0 || own <= last);
        }

        bool IsRising => (Reached?.minPoints ?? 0) > (Current?.minPoints ?? 0);

        public override void Mend()
        {
            if (Current is null)
                (Tier, Until) = (null, null);
        }

        public override DateTimeOffset? Due =>
            !Player.Has(LockedFeatureType.VIP_POINTS) ? null
            : IsRising ? World.Now
            : Until;

        public override void Beat()
        {
            if (IsRising)
                Rise();
            else
                Fall();
        }

        void Rise()
        {
            Points = Earned;
            var passed = Tiers.Where(tier => tier.minPoints <= Points && Welcomed.Add(tier.id!)).ToList();
            Enter(Reached);
            if (passed.Count == 0)
                return;
            var message = new VipTierPromotionMessage { vipTier = Describe() };
            foreach (var tier in passed)
                message.rewards.Add(
                    new() { vipTierId = tier.id, reward = Player.RewardBook.Make(tier.reward, "VipTier") }
                );
            Player.Send(message);
        }

        /// <summary>For makers: the tier that everybody has by now has welcomed him long ago.</summary>
        internal void Settle()
        {
            if (Earned <= Points)
                return;
            Points = Earned;
            Welcomed.Add(Reached!.id!);
            Enter(Reached);
        }

        /// <summary>One tier at a time, and the next one has its whole time from now on.</summary>
        void Fall()
        {
            Points = Math.Min(Points, (Current?.minPoints ?? 1) - 1);
            Enter(Reached);
            Player.Send(new VipTierDemotionMessage { vipTier = Describe() });
        }

        void Enter(VipTierProto? tier)
        {
            Tier = tier?.id;
            Begin(tier);
            if (Bonuses is { freeGoldPasses: true })
                Player.SeasonPasses.MakeAllGold();
        }

        void Begin(VipTierProto? tier) => Until = tier?.duration is { } duration ? World.Now + duration.Duration : null;

        public override void Hear(Deed deed)
        {
            if (deed is { Kind: DeedKind.Spent, Id: Wallet.Pearls })
                Add(VipPoints.For(deed.Amount, Current?.pointsMultiplier ?? 1));
        }

        /// <summary>A product of the store was paid with money.</summary>
        public void Pay(string product)
        {
            var design = World.Content.Root;
            int points =
                design.vipPurchasePacks.Find(each => each.id == product)?.points
                ?? design
                    .vipPricePoints.Find(point =>
                        design.inAppPurchasePackTable.Exists(each =>
                            each.id == product && each.priceValue == point.storeValue
                        )
                    )
                    ?.points
                ?? 0;
            if (points > 0)
                Add(VipPoints.For(points, Current?.pointsMultiplier ?? 1));
        }

        /// <summary>Whoever spends keeps what he has reached.</summary>
        [Command("Adds VIP points")]
        public void Add(long points)
        {
            Points = Math.Max(0, Points + points);
            Begin(Current);
        }

        public override float Bonus(Balance.Bonus what, LureProto lure) =>
            what == Balance.Bonus.Coins ? Bonuses?.bonusSC ?? 0 : 0;

        /// <summary>How much of the coins for a fish the bonus has brought.</summary>
        /// <param name="price">All bonuses together: 1.1 for ten per cent more.</param>
        public int PartOf(int coins, float price)
        {
            int part = (int)(coins * (Bonuses?.bonusSC ?? 0) / price);
            if (part > 0)
                Coins += part;
            return part;
        }

        public override IEnumerable<Gift> Extras(Gift gift)
        {
            float share = gift switch
            {
                { Kind: PackElementTypeEnumProto.RESOURCE_PE, Id: Wallet.Coins } => Bonuses?.bonusSC ?? 0,
                { Kind: PackElementTypeEnumProto.RESOURCE_PE, Id: Wallet.Pearls } => Bonuses?.bonusHC ?? 0,
                { Kind: PackElementTypeEnumProto.BUFF_PE } => Bonuses?.bonusBuffs ?? 0,
                { Kind: PackElementTypeEnumProto.LURE_PE } => Bonuses?.bonusLures ?? 0,
                _ => 0,
            };
            // Of a small gift the share is less than one: then chance decides. Coins are as many as the player was promised.
            double Luck() => gift.Id == Wallet.Coins ? 0 : World.Dice.Fraction();
            if (share > 0 && (int)(gift.Amount * share + Luck()) is > 0 and var more)
                yield return gift with
                {
                    Amount = more,
                    From = GiftFrom.Vip,
                };
        }

        /// <summary>A bonus has been handed over with a reward.</summary>
        public void Count(Gift gift)
        {
            if (gift.Kind == PackElementTypeEnumProto.BUFF_PE)
                Helpers += gift.Amount;
            else if (gift.Kind == PackElementTypeEnumProto.LURE_PE)
                Cards += gift.Amount;
            else if (gift.Id == Wallet.Pearls)
                Pearls += gift.Amount;
            else
                Coins += gift.Amount;
        }

        VipTier Describe()
        {
            var told = new VipTier
            {
                vipTierId = Tier,
                points = Points,
                buffs = Helpers,
                lures = Cards,
                resources =
                {
                    new()
                    {
                        type = new() { id = Wallet.Coins },
                        value = (uint)Math.Min(Coins, int.MaxValue),
                    },
                    new()
                    {
                        type = new() { id = Wallet.Pearls },
                        value = (uint)Pearls,
                    },
                },
            };
            if (Until is { } end)
                told.secondsLeft = Run.Seconds(end - World.Now);
            return told;
        }

        public override void Tell(PlayerInfo info) => info.vipTier = Describe();
    }

    sealed class VipHandler : Handler
    {
        /// <summary>Nothing here depends on it.</summary>
        public void See(Player player, VipStatusWidgetClicked message) { }

        [ForDevelopers]
        public void Set(Player player, SetVipPoints message) =>
            player.Honours.Add(message.amount - player.Honours.Points);
    }

    /// <summary>Clients see the points by what they have afterwards.</summary>
    sealed class VipPointsReward : RewardKind
    {
        public override IEnumerable<PackElementTypeEnumProto> Types => [PackElementTypeEnumProto.VIP_POINTS_PE];

        public override void Give(Player player, Gift gift) => player.Honours.Add(gift.Amount);

        public override void Describe(Gift gift, ClaimableRewardPart part) { }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Honours Honours => Part<Honours>();
    }
}
