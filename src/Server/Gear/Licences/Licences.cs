using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.PowerScore;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;
using Condition = Tarnhook.Protocol.ExtendedGearPerkConditionTypeEnumProto;
using Effect = Tarnhook.Protocol.ExtendedGearPerkEffectTypeEnumProto;

namespace Tarnhook.Server.Gear.Licences
{
    /// <summary>A knack for one species, with the shares that were drawn for it.</summary>
    public sealed record OwnedPerk(string Id, Dictionary<Effect, float> Effects);

    /// <summary>Perks that wait for the player to choose one, or to keep what he has.</summary>
    public sealed record DrawnPerks(int Slot, List<OwnedPerk> Perks)
    {
        /// <summary>It lies in its place already: the first one there is free.</summary>
        public bool IsPlaced { get; init; }

        /// <summary>What it has cost, for whoever never got to choose.</summary>
        public PaidPrice? Paid { get; init; }

        /// <inheritdoc cref="Paid"/>
        public PaidVoucher? Voucher { get; init; }

        /// <summary>The kind of draw, or of the voucher.</summary>
        public string? By { get; init; }
    }

    public sealed record PaidPrice(string Resource, long Amount);

    /// <param name="Seconds">For which it was still good.</param>
    public sealed record PaidVoucher(string Id, double Seconds);

    public sealed class OwnedLicence
    {
        /// <summary>All that was caught in its water.</summary>
        public long Points { get; set; }
        public bool IsPremium { get; set; }

        /// <summary>By place.</summary>
        public Dictionary<int, OwnedPerk> Perks { get; set; } = [];
        public DrawnPerks? Drawn { get; set; }

        /// <summary>
        /// Draws that were paid back. The next one of the same kind for the same place shows the same: else whoever does not
        /// like what he sees would close the game and draw anew for nothing.
        /// </summary>
        public List<DrawnPerks> PaidBack { get; set; } = [];
    }

    /// <summary>The licences: who catches much in a water gets better at it, and has room for perks.</summary>
    public sealed partial class Licences : PlayerPart, IPower
    {
        /// <summary>By water.</summary>
        public Dictionary<string, OwnedLicence> Waters { get; set; } = [];

        public bool IsOpen => Player.Has(LockedFeatureType.LICENCE_LOCK);

        /// <summary>A perk that the design no longer has leaves its place.</summary>
        public override void Mend()
        {
            // They were won before anybody could use them.
            foreach (var gear in Player.Belongings.TakeAll(PackElementTypeEnumProto.PREMIUM_GEAR_PE).Keys)
                MakePremium(gear);
            foreach (var (water, licence) in Waters)
            {
                // It may come back.
                if (!World.Content.Fisheries.Has(water))
                    continue;
                foreach (var (slot, perk) in licence.Perks.ToList())
                    if (PerkOf(perk.Id) == null)
                        licence.Perks.Remove(slot);
                licence.Drawn?.Perks.RemoveAll(perk => PerkOf(perk.Id) == null);
                licence.PaidBack.RemoveAll(draw => draw.Perks.Exists(perk => PerkOf(perk.Id) == null));
            }
        }

        /// <summary>The game ended while perks lay there to choose from, and no client hears of a draw twice.</summary>
        public override DateTimeOffset? Due =>
            !Player.KnowsProfile && Player.Session != null && Waters.Values.Any(licence => licence.Drawn != null)
                ? World.Now
                : null;

        public override void Beat()
        {
            foreach (var (water, licence) in Waters)
            {
                if (licence.Drawn is { IsPlaced: false } waiting)
                    Settle(water, licence, waiting);
                licence.Drawn = null;
            }
        }

        ExtendedGearPerkProto? PerkOf(string? id) =>
            World.Content.Root.extendedGearPerkTable.Find(perk => perk.id == id);

        OwnedLicence Of(string water) => Waters.TryGetValue(water, out var known) ? known : Waters[water] = new();

        ExtendedGearProto DesignOf(string water) => World.Content.Gears[World.Content.Fisheries[water].eqId!];

        /// <summary>By the id of the gear, as the client has it.</summary>
        string WaterOf(string? gear) =>
            Player.Travels.Fisheries.Keys.FirstOrDefault(water => World.Content.Fisheries[water].eqId == gear)
            ?? throw new RefusedException($"no licence \"{gear}\"");

        /// <summary>What practice has opened, the first one first. The premium licence has places of its own.</summary>
        List<ExtendedGearUpgradeProto> PlacesOf(string water)
        {
            var design = DesignOf(water);
            var licence = Waters.GetValueOrDefault(water);
            IEnumerable<string> ids = licence is { IsPremium: true }
                ? design.premiumUpgrades
                : design.upgrades.Where(each => each.isAvailableForBasic).Select(each => each.upgradeId);
            return
            [
                .. ids.Select(id => World.Content.Root.extendedGearUpgradeTable.Find(each => each.id == id))
                    .OfType<ExtendedGearUpgradeProto>()
                    .OrderBy(each => each.profficiencyNeeded)
                    .TakeWhile(each => each.profficiencyNeeded <= (licence?.Points ?? 0)),
            ];
        }

        /// <summary>Those that stand behind its own, as clients count them.</summary>
        static IEnumerable<(int Slot, string Id)> LentPlacesOf(ExtendedGearProto design) =>
            design
                .eventUpgrades.Concat(design.subscriptionUpgrades)
                .Concat(design.boatUpgrades)
                .Select((id, i) => (Math.Max(design.upgrades.Count, design.premiumUpgrades.Count) + i, id));

        /// <summary>Events lend places for perks, and so do the club and a strong boat.</summary>
        HashSet<string> Lent =>
            [
                .. Player.ShortEvents.SelectMany(each => each.LentPlaces),
                .. Player.Subscriptions.Benefits?.licenceUpgrades?.upgrades ?? [],
                .. Player.Boats.LentPlaces,
            ];

        /// <summary>Practice has opened them, but the design keeps them closed for some seconds more.</summary>
        IEnumerable<(int Slot, int Seconds)> WaitingPlacesOf(string water) =>
            from upgrade in DesignOf(water).upgrades
            let seconds = upgrade.availableFrom.SecondsFrom(World.Now)
            where seconds > 0
            let slot = PlacesOf(water).FindIndex(place => place.id == upgrade.upgradeId)
            where slot >= 0
            select (slot, seconds);

        /// <summary>What a perk can be put into, and where it helps.</summary>
        IEnumerable<int> OpenPlacesOf(string water)
        {
            var lent = Lent;
            return Enumerable
                .Range(0, PlacesOf(water).Count)
                .Except(WaitingPlacesOf(water).Select(each => each.Slot))
                .Concat(LentPlacesOf(DesignOf(water)).Where(each => lent.Contains(each.Id)).Select(each => each.Slot));
        }

        PowerScoreFactor IPower.Factor => PowerScoreFactor.LICENSE;

        double IPower.Power =>
            Formula.SettingsOf(World.Content).licencesSettings is { } settings
                ? settings.pointWeight
                    * Waters
                        .Values.SelectMany(licence => licence.Perks.Values)
                        .Sum(perk =>
                            settings
                                .perkTypeWeights.Find(each => (int)each.rarity == (int?)PerkOf(perk.Id)?.rarity)
                                ?.weight
                            ?? 0
                        )
                : 0;

        public override void Hear(Deed deed)
        {
            if (deed is not { Kind: DeedKind.FishCaught, Water: { } water })
                return;
            var licence = Of(water);
            licence.Points +=
                (long)deed.Points * (licence.IsPremium ? Math.Max(1, DesignOf(water).profficiencyMultiplier) : 1);
        }

        public override float Bonus(Bonus what, LureProto lure) => Bonus(what, lure, lure.fishId);

        public override float Bonus(Bonus what, LureProto lure, FishProto fish) => Bonus(what, lure, fish.id);

        float Bonus(Bonus what, LureProto lure, string? fish)
        {
            if (!IsOpen || lure.fisheryId is not { } water)
                return 0;
            return what switch
            {
                Balance.Bonus.Weight => EffectOn(fish, water, Effect.GPE_FISH_WEIGHT),
                Balance.Bonus.Damage => EffectOn(fish, water, Effect.GPE_ROD_DAMAGE)
                    + (PlacesOf(water) is [.., var last] ? last.damageBonus : 0),
                Balance.Bonus.RareFish => PlacesOf(water) is [.., var level] ? level.probabilityBonus : 0,
                _ => 0,
            };
        }

        /// <summary>How much more often this species comes to a lure that brings any.</summary>
        public float CallOf(string fish, string water) =>
            IsOpen ? EffectOn(fish, water, Effect.GPE_FISH_PROBABILITY) : 0;

        float EffectOn(string? fish, string water, Effect effect)
        {
            if (Waters.GetValueOrDefault(water) is not { Perks.Count: > 0 } licence)
                return 0;
            var open = OpenPlacesOf(water).ToHashSet();
            return licence
                .Perks.Where(each => open.Contains(each.Key) && IsFor(each.Value, fish))
                .Sum(each => each.Value.Effects.GetValueOrDefault(effect));
        }

        /// <summary>Most perks are for one species, some for those of the championship, and the others for matches.</summary>
        bool IsFor(OwnedPerk perk, string? fish) =>
            PerkOf(perk.Id)?.conditions is { } all
            && (
                all.FindAll(each => each.conditionType == Condition.GPC_FISH) is { Count: > 0 } species
                    ? species.Exists(each => each.value == fish)
                : all.Exists(each => each.conditionType == Condition.GPC_IN_CHAMPIONSHIP)
                    ? fish != null && Player.Part<Contests.Championship>().Counts(fish)
                : Player.IsInMatch
            );

        /// <summary>One of its perks helps because this is a match.</summary>
        public bool HelpsInMatch(string water) =>
            Player.IsInMatch
            && Waters.GetValueOrDefault(water) is { Perks.Count: > 0 } licence
            && OpenPlacesOf(water).Any(place => licence.Perks.TryGetValue(place, out var perk) && IsFor(perk, null));

        public void BuyPremium(string? gear, string? priceId)
        {
            var water = WaterOf(gear);
            var licence = Of(water);
            RefusedException.Unless(!licence.IsPremium, "it is one already");
            Player.Wallet.Pay(DesignOf(water).premiumUpgradePrice, priceId);
            licence.IsPremium = true;
        }

        /// <summary>It may be won before its water is open.</summary>
        public void MakePremium(string gear)
        {
            foreach (var water in World.Content.Fisheries.Where(water => water.eqId == gear))
                Of(water.id!).IsPremium = true;
        }

        [Command("Brings the licence of a water to a level, by the points that it takes")]
        public void BringTo(string water, int level)
        {
            RefusedException.Unless(World.Content.Fisheries.Has(water), $"no water \"{water}\"");
            var steps = DesignOf(water)
                .upgrades.Select(step =>
                    World.Content.Root.extendedGearUpgradeTable.Find(each => each.id == step.upgradeId)
                )
                .OfType<ExtendedGearUpgradeProto>()
                .Select(step => step.profficiencyNeeded)
                .Order()
                .ToList();
            Of(water).Points = level <= 0 || steps.Count == 0 ? 0 : steps[Math.Min(level, steps.Count) - 1];
        }

        [Command("Adds points to the licence of a water")]
        public void Practise(string water, int points) => Of(water).Points += points;
    }

    sealed class PremiumLicenceReward : RewardKind
    {
        public override IEnumerable<PackElementTypeEnumProto> Types => [PackElementTypeEnumProto.PREMIUM_GEAR_PE];

        public override void Give(Player player, Gift gift) => player.Licences.MakePremium(gift.Id);

        public override void Describe(Gift gift, ClaimableRewardPart part) =>
            part.premiumExtendedGears.Add(new() { id = gift.Id, amount = gift.Amount });
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Gear.Licences.Licences Licences => Part<Gear.Licences.Licences>();
    }
}
