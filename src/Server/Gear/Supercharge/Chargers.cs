/*
 * Runs the timed charges of rods and keeps the vouchers that start them. A charge begins in one of
 * two ways, Charge by giving up a second rod or Use by spending a voucher, and both end in Begin,
 * which sets the timer and sends the new state. Due names the next moment at which something ends,
 * and Beat clears what has ended by then. Only ids are stored; what a charge or voucher does is
 * looked up in the content each time, and Mend drops entries that the content no longer knows.
 */
using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Gear.Licences;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gear.Supercharge
{
    /// <summary>A rod that is stronger for a while.</summary>
    /// <param name="Variant">What it has been charged with.</param>
    public sealed record Charge(string Variant, DateTimeOffset Until, int Seconds);

    /// <summary>A rod can use up another one, or a voucher: for a while fish now and then outgrow themselves on it.</summary>
    public sealed class Chargers : PlayerPart
    {
        /// <summary>By rod.</summary>
        public Dictionary<ulong, Charge> Running { get; set; } = [];

        /// <summary>How many of each the player has that keep for ever.</summary>
        public Dictionary<string, int> Vouchers { get; set; } = [];

        /// <summary>Those that the design gives only for a time.</summary>
        public List<OwnedVoucher> Fleeting { get; set; } = [];

        /// <summary>
        /// The cast to a nullable type makes Min give null on an empty list, where it would throw
        /// on plain dates.
        /// </summary>
        public override DateTimeOffset? Due =>
            Running
                .Values.Select(charge => charge.Until)
                .Concat(Fleeting.Select(voucher => voucher.Until))
                .Cast<DateTimeOffset?>()
                .Min();

        public override void Beat()
        {
            // What ends exactly now is over. On uses the opposite comparison, so a charge that
            // Beat has yet to remove already has no effect.
            Fleeting.RemoveAll(voucher => voucher.Until <= World.Now);
            // Goes through a copy, as entries are removed on the way.
            foreach (var (rod, charge) in Running.ToList())
                if (charge.Until <= World.Now)
                    Running.Remove(rod);
        }

        public override void Mend()
        {
            // A charge needs both its variant in the content and its rod in the rack.
            foreach (var (rod, charge) in Running.ToList())
                if (Find(charge.Variant) == null || !Player.RodRack.Rods.Exists(each => each.Id == rod))
                    Running.Remove(rod);
            foreach (var id in Vouchers.Keys.Where(id => VoucherOf(id) == null).ToList())
                Vouchers.Remove(id);
            Fleeting.RemoveAll(voucher => VoucherOf(voucher.Id) == null);
        }

        SuperchargeVoucherProto? VoucherOf(string? id) =>
            World.Content.Root.superchargeVouchersTable.Find(each => each.id == id);

        /// <summary>
        /// Variants are defined in two places, for pairs of rods and within vouchers, and a Charge
        /// notes only the id, so both are searched, pairs first. Null when neither has it.
        /// </summary>
        RodSuperchargeVariantProto? Find(string id) =>
            (World.Content.Root.rodSuperchargeSettings?.variants ?? [])
                .Select(each => each.variant)
                .Concat(World.Content.Root.superchargeVouchersTable.Select(each => each.superchargeVariant))
                .FirstOrDefault(each => each?.id == id);

        /// <summary>How often fish grow by it.</summary>
        public float ShareOf(RodSuperchargeVariantProto charge) =>
            charge.dreamFishingChanceBonus.AtMost(
                (float?)World.Content.Root.superchargeVoucherSettings?.maxDreamFishingChanceBonus
            );

        /// <summary>What makes fish grow on this rod now, if anything does.</summary>
        public RodSuperchargeVariantProto? On(OwnedRod? rod) =>
            rod is not null && Running.TryGetValue(rod.Id, out var charge) && charge.Until > World.Now
                ? Find(charge.Variant)
                : null;

        /// <summary>The other rod is gone then.</summary>
        public void Charge(ulong id, ulong resource)
        {
            // The pair must match in this order: a design for level 5 charged by level 3 doesn't
            // serve for level 3 charged by level 5. Levels in between find nothing either, for
            // both are compared exactly.
            var (rod, other) = (Player.RodRack.Owned(id), Player.RodRack.Owned(resource));
            var design = World.Content.Root.rodSuperchargeSettings;
            var variant = design is { enabled: true }
                ? design
                    .variants.Find(each =>
                        each.superchargedRodLevel == rod.Level && each.resourceRodLevel == other.Level
                    )
                    ?.variant
                : null;
            RefusedException.Unless(variant != null, "these two don't go together");
            // A rod can't be used up for itself. The kinds may differ as long as they share the
            // extendedGearId, and the other rod must be spare.
            RefusedException.Unless(
                id != resource
                    && Player.RodRack.IsSpare(other)
                    && World.Content.Rods[rod.Kind].extendedGearId == World.Content.Rods[other.Kind].extendedGearId,
                "not this rod"
            );
            // The rod is given up only after all checks have passed, since nothing here would
            // bring it back.
            Player.RodRack.Rods.Remove(other);
            Begin(rod, variant!);
        }

        public void Use(ulong id, string? voucher)
        {
            var rod = Player.RodRack.Owned(id);
            var design = VoucherOf(voucher);
            // Zero seconds to activation means that the voucher's time has begun. Whether the
            // player has one at all is left to Spend.
            RefusedException.Unless(
                design is { superchargeVariant: not null }
                    && World.Content.Root.superchargeVoucherSettings is { enabled: true }
                    && design.activationTime.SecondsFrom(World.Now) == 0,
                $"no voucher \"{voucher}\""
            );
            // The water and rarity count only where the design names them. RarityOf looks at
            // properties limited to a single rarity: two that agree give that rarity, two that
            // differ give none, and such a rod fails a voucher that asks for one.
            RefusedException.Unless(
                rod.Level >= design!.requiredRodLevel
                    && (!design.fisheryIdSpecified || World.Content.Rods[rod.Kind].fishery == design.fisheryId)
                    && (!design.requiredRaritySpecified || RarityOf(rod) == design.requiredRarity),
                "not for this rod"
            );
            // Spend refuses when there is no voucher, so it has to come before Begin.
            Spend(design.id!);
            Begin(rod, design.superchargeVariant!);
        }

        /// <summary>The one that ends first.</summary>
        void Spend(string voucher)
        {
            // Vouchers that run out are used before those that keep, the earliest end first, so
            // that as few as possible are lost to time.
            if (
                Fleeting.Where(each => each.Id == voucher && each.Until > World.Now).MinBy(each => each.Until) is
                { } first
            )
                Fleeting.Remove(first);
            else
            {
                RefusedException.Unless(Vouchers.GetValueOrDefault(voucher) > 0, $"no voucher \"{voucher}\"");
                // An entry that reaches 0 is removed, so what Use leaves behind is a real count.
                if (--Vouchers[voucher] == 0)
                    Vouchers.Remove(voucher);
            }
        }

        /// <summary>Of the fish that it is made for; none for a rod that is good for several kinds, or for all.</summary>
        internal RarityEnumProto? RarityOf(OwnedRod rod) =>
            rod
                .Properties.Select(each => World.Content.RodProperties.Find(each.Id)?.rodModificator?.raritiesList)
                .Where(rarities => rarities is [_])
                .Select(rarities => rarities![0])
                .Distinct()
                .ToList()
                is [var one]
                ? one
                : null;

        void Begin(OwnedRod rod, RodSuperchargeVariantProto variant)
        {
            // A fraction, in spite of its name: 0.5 makes 3600 seconds into 5400. Without such a
            // benefit it is 0 and the duration stays.
            float more = Player.Subscriptions.Benefits?.superchargeTimeIncrease?.percentage ?? 0;
            // The maximum is applied after the increase, so it bounds the lengthened time too.
            int seconds = (int)
                MathF
                    .Round(variant.superchargeTimerDuration * (1 + more))
                    .AtMost(World.Content.Root.superchargeVoucherSettings?.maxSuperchargeTimerDuration);
            // Replaces a charge that still runs on this rod; its remaining time isn't added. The
            // full length is kept beside the end because the client is told both what is left and
            // the whole.
            Running[rod.Id] = new(variant.id, World.Now.AddSeconds(seconds), seconds);
            Player.Did(new(DeedKind.RodSupercharged, rod.Kind) { Level = rod.Level });
            Greet();
        }

        /// <summary>
        /// A voucher whose design has a duration gets one entry apiece, all ending at the same
        /// moment. Others are only counted, and so is an id that the content doesn't know, until
        /// Mend removes it.
        /// </summary>
        public void Add(string voucher, int amount)
        {
            if (VoucherOf(voucher)?.duration is { } keeps)
                Fleeting.AddRange(Enumerable.Repeat(new OwnedVoucher(voucher, World.Now + keeps.Duration), amount));
            else
                Vouchers[voucher] = Vouchers.GetValueOrDefault(voucher) + amount;
            Greet();
        }

        /// <summary>
        /// Looks the id up first, because Add would take an unknown one.
        /// </summary>
        [Command("Gives vouchers that make a rod stronger for a while")]
        public void Give(string voucher, int amount) =>
            Add(VoucherOf(voucher)?.id ?? throw new RefusedException($"no voucher \"{voucher}\""), amount);

        /// <summary>
        /// Sends both lists whole, never a difference, so it serves at the start as well as after
        /// each change.
        /// </summary>
        public override void Greet()
        {
            var news = new SuperchargedRodsChangedNotification();
            // A charge that is over but not yet cleared is told with 0 seconds instead of a
            // negative number. Parts of a second are rounded up: 0.2 left shows as 1.
            foreach (var (rod, charge) in Running)
                news.allSuperchargedRods.Add(
                    new()
                    {
                        instanceId = rod,
                        timeToEndTimer = (int)Math.Max(0, Math.Ceiling((charge.Until - World.Now).TotalSeconds)),
                        timerDuration = charge.Seconds,
                        dreamFishingChanceBonus = Find(charge.Variant) is { } variant ? ShareOf(variant) : 0,
                        variantId = charge.Variant,
                    }
                );
            Player.Send(news);
            var vouchers = new SuperchargeVouchers();
            // Counted vouchers are told one by one: a count of 3 becomes three equal entries.
            vouchers.vouchers.AddRange(
                Vouchers.SelectMany(each => Enumerable.Repeat(each.Key, each.Value)).Select(id => Describe(id))
            );
            vouchers.vouchers.AddRange(Fleeting.Select(each => Describe(each.Id, each.Until)));
            Player.Send(new SuperchargeVouchersNotification { vouchers = vouchers });
        }

        SuperchargeVoucher Describe(string id, DateTimeOffset? until = null)
        {
            var voucher = new SuperchargeVoucher
            {
                id = id,
                secondsToActivation = VoucherOf(id)?.activationTime.SecondsFrom(World.Now) ?? 0,
            };
            // Set only for vouchers that run out; the others leave the field untouched.
            if (until is { } end)
                voucher.secondsToExpire = (int)Math.Ceiling((end - World.Now).TotalSeconds);
            return voucher;
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Gear.Supercharge.Chargers Chargers => Part<Gear.Supercharge.Chargers>();
    }
}
