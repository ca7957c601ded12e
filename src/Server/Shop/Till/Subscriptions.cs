using System.Text.Json.Serialization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Shop
{
    /// <summary>What is paid by the month: a gift each day and each week, more coins for a catch, and looks on loan.</summary>
    public sealed class Subscriptions : PlayerPart
    {
        /// <summary>By this name clients know gifts of a subscription.</summary>
        public const string Source = "SUBSCRIPTION_PERIODIC_REWARD";

        static readonly TimeSpan day = TimeSpan.FromDays(1);
        static readonly TimeSpan week = TimeSpan.FromDays(7);

        /// <summary>Of the design; empty when there is none.</summary>
        public string Tier { get; set; } = "";
        public DateTimeOffset End { get; set; }
        public DateTimeOffset NextDay { get; set; }
        public DateTimeOffset NextWeek { get; set; }

        public static SubscriptionProto? Find(World world, string? product) =>
            world.Content.Root.subscriptionSettings is { enabledSpecified: true, enabled: false }
                ? null
                : world.Content.Root.subscriptionTable.Find(tier =>
                    tier.enabled && VariantOf(world, tier, product) is { enabled: true }
                );

        static SubscriptionVariantProto? VariantOf(World world, SubscriptionProto tier, string? product) =>
            tier.variants.Find(each => product != null && world.ProductOf(each.inAppPrice) == product);

        SubscriptionProto? Active =>
            Tier.Length > 0 ? World.Content.Root.subscriptionTable.Find(each => each.id == Tier) : null;

        /// <summary>None without one.</summary>
        public SubscriptionBenefitsProto? Benefits => Active?.benefits;

        /// <summary>Only for as long as the tier lasts.</summary>
        public bool Lends(VanityItemType kind, string id) =>
            Benefits?.vanities?.vanities.Exists(look => look.id == id && look.type.ToString() == kind.ToString())
            == true;

        /// <summary>From one tier to another: what is paid already goes on in the new one.</summary>
        /// <param name="product">Of the store: it says for how long. None for what is sold first.</param>
        public void Begin(SubscriptionProto tier, string? product = null)
        {
            bool goesOn = Active != null && End > World.Now;
            End =
                (goesOn ? End : World.Now)
                + TimeSpan.FromDays((VariantOf(World, tier, product) ?? tier.variants[0]).period);
            Tier = tier.id!;
            // Today's gift comes with the payment; the week that has begun goes on.
            NextDay = World.Now + day;
            if (!goesOn)
                NextWeek = World.Now + week;
            Player.Looks.TakeOff();
            Greet();
        }

        [JsonIgnore]
        public override DateTimeOffset? Due => Active == null ? null : new[] { End, NextDay, NextWeek }.Min();

        /// <summary>Who was away finds the gifts of all his days.</summary>
        public override void Beat()
        {
            if (NextDay <= World.Now && NextDay <= End)
            {
                NextDay += day;
                Player.RewardBook.Grant(Active?.benefits?.dailyRewards?.rewardId, Source);
            }
            else if (NextWeek <= World.Now && NextWeek <= End)
            {
                NextWeek += week;
                Player.RewardBook.Grant(Active?.benefits?.weeklyRewards?.rewardId, Source);
            }
            else
            {
                Tier = "";
                Player.Looks.TakeOff();
            }
        }

        public override float Bonus(Bonus what, LureProto lure) =>
            what == Balance.Bonus.Coins ? Active?.benefits?.fishingRewardsSoftCurrencyIncrease?.percentage ?? 0 : 0;

        public override void Greet()
        {
            if (World.Receipts == null)
                return;
            var message = new SubscriptionsStatusNotification();
            foreach (var group in World.Content.Root.subscriptionGroupTable)
            {
                var status = new SubscriptionGroupStatus { id = group.id };
                if (Active != null && group.subscriptions.Exists(each => each.id == Tier))
                {
                    status.activeSubscriptionVariantId = Tier;
                    status.timeToEnd = Run.Seconds(End - World.Now);
                    status.timeToNextDailyRewards = Run.Seconds(NextDay - World.Now);
                    status.timeToNextWeeklyRewards = Run.Seconds(NextWeek - World.Now);
                }
                message.groups.Add(status);
            }
            Player.Send(message);
        }
    }

    /// <inheritdoc cref="Subscriptions"/>
    public sealed class SubscriptionHandler : Handler
    {
        public void Refresh(Player player, SubscriptionRefreshRequest _) => player.Subscriptions.Greet();
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Subscriptions Subscriptions => Part<Subscriptions>();
    }
}
