using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.HappyHours;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Hours
{
    /// <summary>
    /// Hours in which fishing pays more and some helpers never run out: all of them on the days of the calendar, and one
    /// for a while when a reward has brought it.
    /// </summary>
    public sealed class HappyHours : RunPart<HappyHours.Day>
    {
        public sealed class Day : RunState
        {
            /// <summary>The player has fished in these hours already.</summary>
            public bool IsKnown { get; set; }
        }

        /// <summary>What rewards have brought, and until when.</summary>
        public Dictionary<string, DateTimeOffset> Won { get; set; } = [];

        /// <summary>Won on a day that has them anyway: each begins with the first cast after it.</summary>
        public List<string> Waiting { get; set; } = [];

        /// <summary>Perks that he has drawn since the last ones began.</summary>
        public int Draws { get; set; }

        protected override IEnumerable<Schedule> Schedules =>
            World.Content.Has(Golden) ? Calendar.For(Player, "happy-hours") : [];

        const string Golden = "golden-hours";

        protected override void Open(Day day) => Draws = 0;

        Day? Now => Runs.Keys.Select(Current).FirstOrDefault(day => day != null);

        IEnumerable<HappyHourProto> Running =>
            World.Content.Has(Golden)
                ? World.Content.Root.happyHourTable.Where(each => each.enabled && EndOf(each) > World.Now)
                : [];

        DateTimeOffset EndOf(HappyHourProto hours)
        {
            var won = Won.GetValueOrDefault(hours.id);
            return Now?.Run.End is { } end && end > won ? end : won;
        }

        static bool Covers(HappyHourProto hours, LureProto lure) =>
            hours.effect!.Covers(lure.fishId, lure.fisheryId, lure.rank);

        /// <summary>What ends first counts alone: bonuses of the same kind are never added.</summary>
        public override float Bonus(Bonus what, LureProto lure) =>
            what == Balance.Bonus.Coins
                ? Running
                    .Where(hours => hours.effect!.scFishingBonusSpecified && Covers(hours, lure))
                    .MinBy(EndOf)
                    ?.effect!.scFishingBonus
                    ?? 0
                : 0;

        /// <summary>This helper costs nothing now.</summary>
        public bool IsEndless(string buff) =>
            Running.Any(hours =>
                hours.effect!.unlimitedBuffEffect?.buffId == buff && Covers(hours, Player.Travels.Lure)
            );

        /// <summary>What ends first counts alone here, too.</summary>
        HappyHourEffectProto? FirstWith(Func<HappyHourEffectProto, bool> has) =>
            Running.Where(hours => has(hours.effect!)).MinBy(EndOf)?.effect;

        HappyHourEffectProto? FirstWith(Func<HappyHourEffectProto, bool> has, LureProto lure) =>
            FirstWith(effect => has(effect) && effect.Covers(lure.fishId, lure.fisheryId, lure.rank));

        /// <summary>How much more often fish come in other colours, and in which; also without a bait.</summary>
        public (float Chance, string? Colours) MoreColours(BaitProto? bait, LureProto lure)
        {
            if (FirstWith(effect => effect.variantEffect != null, lure)?.variantEffect is not { } more)
                return default;
            var own = more
                .baitDependentEffects.Where(each =>
                    bait != null
                    && (each.ids.Count == 0 || each.ids.Contains(bait.id!))
                    && (each.levels.Count == 0 || each.levels.Contains((uint)bait.level))
                    && (each.targetRarities.Count == 0 || each.targetRarities.Contains(lure.rank!))
                )
                .MaxBy(each => each.priority);
            return own != null ? (own.chanceIncrease, own.drawingConfigurationId) : (more.fallbackChanceIncrease, null);
        }

        /// <summary>How many fish can be hooked at once with his lure, beside what his tier allows.</summary>
        public IEnumerable<int> MoreHooks =>
            FirstWith(effect => effect.multiFishingEffect != null, Player.Travels.Lure)
                ?.multiFishingEffect!.vipTierModifiers.Where(each =>
                    each.vipTiers.Count == 0 || Player.Honours.Tier is { } tier && each.vipTiers.Contains(tier)
                )
                .MaxBy(each => each.priority)
                ?.newMultifishings.Select(hooks => (int)hooks)
            ?? [];

        /// <summary>By how much a perk of this water is drawn more often, as a part of 1.</summary>
        public float MoreOften(ExtendedGearPerkProto perk, int slot, string water) =>
            FirstWith(effect =>
                effect.licencePerkEffect != null
                && (effect.IsFor(water) || World.Content.Fisheries[water].listOfFish.Exists(effect.fishIds.Contains))
            )
                ?.licencePerkEffect!.effects.Where(each =>
                    each.IsFor(slot)
                    && (
                        each.targetRarities.Count == 0
                        || each.targetRarities.Contains($"{(RarityEnumProto)(int)perk.rarity}")
                    )
                    && (
                        each.fishIds.Count == 0
                        || perk.conditions.Exists(about => each.fishIds.Contains(about.value ?? ""))
                    )
                )
                .Sum(each =>
                    each.thresholds.Where(step => step.numberOfDraws <= Draws)
                        .MaxBy(step => step.numberOfDraws)
                        ?.chanceIncrease
                    ?? each.chanceIncrease
                )
            ?? 0;

        [Command("Begins some hours with a bonus, as a reward does")]
        public void Begin(string id)
        {
            var hours = World.Content.Root.happyHourTable.Find(each => each.id == id);
            RefusedException.Unless(hours != null, $"no hours \"{id}\"");
            if (Now != null)
            {
                Waiting.Add(id);
                Greet();
                return;
            }
            var from = Won.GetValueOrDefault(id) is var end && end > World.Now ? end : World.Now;
            if (!Running.Any())
                Draws = 0;
            Won[id] = from.AddSeconds(hours!.duration);
            Greet();
        }

        public override void Hear(Deed deed)
        {
            if (deed.Kind == DeedKind.PerkDrawn)
                Draws++;
            if (deed.Kind != DeedKind.Cast)
                return;
            if (Now is { } day)
                day.IsKnown = true;
            else if (Waiting.Count > 0)
            {
                var won = Waiting.Where(id => World.Content.Root.happyHourTable.Exists(each => each.id == id)).ToList();
                Waiting.Clear();
                won.ForEach(Begin);
            }
        }

        public override void Greet()
        {
            var told = new HappyHoursNotification();
            told.models.AddRange(
                Running.Select(hours => new HappyHour
                {
                    id = hours.id,
                    timeToEnd = (uint)Run.Seconds(EndOf(hours) - World.Now),
                    isNew = Now is { IsKnown: false },
                })
            );
            Player.Send(told);
        }
    }

    /// <summary>Begins when it is claimed.</summary>
    sealed class HappyHourReward : RewardKind
    {
        public override IEnumerable<PackElementTypeEnumProto> Types => [PackElementTypeEnumProto.FEATURE_PE];

        public override void Give(Player player, Gift gift)
        {
            var design = player.World.Content.Root;
            if (
                design.featurePackElementsTable.Find(each => each.id == gift.Id) is { } item
                && design.happyHourTable.Exists(each => each.id == item.featureToTriggerId)
            )
                for (int i = 0; i < gift.Amount; i++)
                    player.HappyHours.Begin(item.featureToTriggerId);
        }

        public override void Describe(Gift gift, ClaimableRewardPart part) => part.triggers.Add(gift.Id);
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Hours.HappyHours HappyHours => Part<Hours.HappyHours>();
    }
}
