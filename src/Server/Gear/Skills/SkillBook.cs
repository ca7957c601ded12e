/*
 * Keeps how far the player has come with the skills of each water and turns that into bonuses,
 * power score and news for the client. Tokens come in through Add, be they found, given or bought,
 * and Learn spends them to raise one skill by one level. Levels is the one record of what is
 * learnt: bonuses, spent tokens and the list in Tell are worked out from it on each call, so
 * nothing has to be refreshed after a change. Design data is reached through TreeOf, and a water
 * without an enabled tree counts as one without skills.
 */
using System.Globalization;
using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.PowerScore;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;
using static Tarnhook.Protocol.SkillProto;

namespace Tarnhook.Server.Gear.Skills
{
    /// <summary>
    /// What the player has learnt in each water, and the tokens with which he learns more. Fish of that water bring them now
    /// and then; who can't wait buys them.
    /// </summary>
    public sealed partial class SkillBook : PlayerPart, IShelf, IPower
    {
        /// <summary>One catch in so many brings a token.</summary>
        const double Find = 1.0 / 25;

        /// <summary>By water.</summary>
        public Dictionary<string, int> Tokens { get; set; } = [];

        /// <summary>Levels, by water and skill: the same ones can be learnt in each.</summary>
        public Dictionary<string, int> Levels { get; set; } = [];

        /// <summary>
        /// Hear, Learn and Tell do nothing or refuse while this is false; Add, Sell and the bonuses
        /// don't ask for it.
        /// </summary>
        public bool IsOpen => Player.Has(LockedFeatureType.SKILL_TREE_LOCK);

        PowerScoreFactor IPower.Factor => PowerScoreFactor.SKILL_TREE;

        /// <summary>Each token that was spent counts.</summary>
        double IPower.Power =>
            Formula.SettingsOf(World.Content).skillTreesSettings is { } settings
                ? settings.pointWeight * settings.skillTokenValue * Player.Travels.Fisheries.Keys.Sum(SpentIn)
                : 0;

        /// <summary>Tokens.</summary>
        public int SpentIn(string water) =>
            Levels.Count > 0 && TreeOf(water) is { } tree
                ? SkillsOf(tree)
                    .Sum(skill => skill.skillLevels.Take(LevelOf(water, skill.id)).Sum(level => level.tokensToUnlock))
                : 0;

        /// <summary>
        /// Water and skill share one flat key, such as "lake/12". Learn, Complete and LevelOf all
        /// go through here; with another form, levels already entered would no longer be found.
        /// </summary>
        static string Key(string water, string? skill) => $"{water}/{skill}";

        /// <summary>
        /// The number of levels learnt, 0 for a skill never touched. So it is also the index of the
        /// next entry in skillLevels.
        /// </summary>
        int LevelOf(string water, string? skill) => Levels.GetValueOrDefault(Key(water, skill));

        /// <summary>
        /// Null when the water is unknown, has no tree, or its tree is switched off. Switching a
        /// tree off silences its bonuses but leaves Levels and Tokens as they are.
        /// </summary>
        public SkillTreeProto? TreeOf(string? water) =>
            World.Content.Fisheries.Find(water)?.skillTreeId is { } id
                ? World.Content.Root.skillTreeTable.Find(tree => tree.enabled && tree.id == id)
                : null;

        static IEnumerable<SkillProto> SkillsOf(SkillTreeProto tree) =>
            tree.treeSectors.SelectMany(sector => sector.fishSkills.Concat(sector.regularSkills));

        /// <summary>Those of this kind that the player has in this water, with what they add.</summary>
        IEnumerable<(SkillProto Skill, float Value)> Learnt(string? water, TypeProto type)
        {
            // Without any levels the tree needn't be looked up at all.
            if (Levels.Count == 0 || TreeOf(water) is not { } tree)
                yield break;
            // The value of the level reached stands alone, it isn't added to those below: at level
            // 2 of 0.1 and 0.15 the skill gives 0.15. Math.Min covers a skill that now has fewer
            // levels than were learnt: level 5 of 3 reads the third.
            foreach (var skill in SkillsOf(tree))
                if (skill.type == type && LevelOf(water!, skill.id) is > 0 and var level)
                    yield return (skill, skill.skillLevels[Math.Min(level, skill.skillLevels.Count) - 1].value);
        }

        /// <summary>What the skills of one kind add up to in this water, whatever it is fished with.</summary>
        public float In(string water, TypeProto type) => Learnt(water, type).Sum(each => each.Value);

        /// <summary>
        /// Without a caught fish, the one that the lure is made for decides which skills fit.
        /// </summary>
        public override float Bonus(Bonus what, LureProto lure) => Bonus(what, lure, lure.fishId, lure.rank);

        public override float Bonus(Bonus what, LureProto lure, FishProto fish) =>
            Bonus(what, lure, fish.id, fish.rank);

        /// <summary>
        /// The water is the lure's in both cases; only fish and rank differ between the callers.
        /// Values of several fitting skills are summed.
        /// </summary>
        float Bonus(Bonus what, LureProto lure, string? fish, string? rank) =>
            TypeOf(what) is { } type
                ? Learnt(lure.fisheryId, type).Where(each => Fits(each.Skill, fish, rank)).Sum(each => each.Value)
                : 0;

        /// <summary>The same for who has learnt everything.</summary>
        public float Most(Bonus what, LureProto lure) =>
            TypeOf(what) is { } type && TreeOf(lure.fisheryId) is { } tree
                ? SkillsOf(tree)
                    .Where(skill => skill.type == type && Fits(skill, lure.fishId, lure.rank))
                    .Sum(skill => skill.skillLevels[^1].value)
                : 0;

        /// <summary>
        /// Null means that no skill adds to this bonus, and the callers then give 0. Token skills
        /// aren't listed because Hear reads them through In.
        /// </summary>
        static TypeProto? TypeOf(Bonus what) =>
            what switch
            {
                Balance.Bonus.Weight => TypeProto.WEIGHT,
                Balance.Bonus.Coins => TypeProto.SC,
                Balance.Bonus.Combo => TypeProto.COMBO,
                Balance.Bonus.Luck => TypeProto.LUCK,
                Balance.Bonus.PerfectStrike => TypeProto.MAX_COMBO_CHANCE,
                _ => null,
            };

        /// <summary>
        /// All conditions must hold, and a skill without any fits everywhere. An id that isn't
        /// listed here doesn't restrict. "in_competition" shuts a skill out only if its value reads
        /// as true and the player is in no match; "false" or unreadable text lets it through.
        /// </summary>
        bool Fits(SkillProto skill, string? fish, string? rank) =>
            skill.@params.TrueForAll(each =>
                each.id switch
                {
                    "fish_id" => fish == each.value,
                    "fish_rarity" => rank == each.value,
                    "in_competition" => Player.IsInMatch || !bool.TryParse(each.value, out var isOnly) || !isOnly,
                    _ => true,
                }
            );

        public override void Hear(Deed deed)
        {
            // The dice come last, so they are rolled only for a catch that could bring a token.
            // Token skills scale the chance: with 0.5 in all it rises from 0.04 to 0.06.
            if (
                deed is { Kind: DeedKind.FishCaught, Water: { } water }
                && IsOpen
                && TreeOf(water) != null
                && World.Dice.Chance(Find * (1 + In(water, TypeProto.TOKEN)))
            )
                Player.RewardBook.Grant([Token(water, 1)], "SkillToken");
        }

        static PackElementProto Token(string water, int amount) =>
            new()
            {
                packElementType = PackElementTypeEnumProto.SKILL_TOKEN_PE,
                id = water,
                amount = amount,
            };

        /// <summary>
        /// Makes the entry for a water that had none. Only a gain is told as a deed; with zero or
        /// less the count changes in silence.
        /// </summary>
        public void Add(string water, int amount)
        {
            Tokens[water] = Tokens.GetValueOrDefault(water) + amount;
            if (amount > 0)
                Player.Did(new(DeedKind.SkillTokenGained, water, amount) { Water = water });
        }

        /// <summary>The next level of a skill, for tokens.</summary>
        /// <param name="buysMissing">Those that he lacks are paid with pearls.</param>
        public void Learn(string? water, string? id, bool buysMissing = false)
        {
            // Each check comes before the first change, so a refusal leaves tokens, pearls and
            // levels untouched.
            RefusedException.Unless(IsOpen, "no skills yet");
            var tree = TreeOf(water) ?? throw new RefusedException($"no skills in \"{water}\"");
            RefusedException.Unless(Player.Travels.Fisheries.ContainsKey(water!), "the water is still closed");
            var skill = SkillsOf(tree).FirstOrDefault(each => each.id == id);
            RefusedException.Unless(skill != null, $"no skill \"{id}\"");
            // One parent with at least one level is enough, not all of them. Skills without
            // parents are where a tree begins.
            RefusedException.Unless(
                skill!.parentSkills.Count == 0 || skill.parentSkills.Exists(each => LevelOf(water!, each) > 0),
                "others come first"
            );
            // Levels learnt, used as index of the next one: with 2 learnt, skillLevels[2] is the
            // third, and if there are just 2 the skill is finished.
            int level = LevelOf(water!, skill.id);
            RefusedException.Unless(level < skill.skillLevels.Count, "there is no more to learn");
            // Holds for FISHERY_POWER_BONUS skills alone: their level can't pass what the boats
            // allow in this water.
            RefusedException.Unless(!IsHeld(water!, skill), "the boat is not strong enough for it");
            // With a cost of 5 and 3 tokens at hand, 2 are missing; zero or less means that there
            // are enough.
            int cost = skill.skillLevels[level].tokensToUnlock,
                missing = cost - Tokens.GetValueOrDefault(water!);
            if (missing > 0)
            {
                RefusedException.Unless(
                    buysMissing && tree.supplyOfferHcTokenPriceSpecified,
                    $"{missing} tokens missing"
                );
                // The price of one token is text with a decimal point, hence the invariant
                // culture. Rounding up is done once on the sum: 3 tokens at 0.5 cost 2 pearls, not
                // 3.
                var each = decimal.Parse(tree.supplyOfferHcTokenPrice, CultureInfo.InvariantCulture);
                Player.Wallet.Take(Account.Wallet.Pearls, (long)Math.Ceiling(missing * each));
                // Bought tokens are gained like others, deed included, and the entry exists for
                // the subtraction below. With 3 at hand and 2 bought, a cost of 5 leaves 0.
                Add(water!, missing);
            }
            Tokens[water!] -= cost;
            Levels[Key(water!, skill.id)] = level + 1;
            Player.Did(new(DeedKind.SkillUpgraded, skill.id) { Level = level + 1, Water = water });
        }

        /// <summary>Its next level asks for a stronger boat.</summary>
        bool IsHeld(string water, SkillProto skill) =>
            skill.type == TypeProto.FISHERY_POWER_BONUS
            && LevelOf(water, skill.id) >= Player.Boats.SkillLevelIn(water, skill.id);

        /// <summary>Of no use any more where everything is learnt.</summary>
        public void Sell(string water, int amount)
        {
            var tree = TreeOf(water);
            // Tokens can be sold only when none of the skills can take more: each is at its last
            // level or held back by the boat.
            RefusedException.Unless(
                World.Content.Root.sellSettings is { sellSkillTokensEnabled: true }
                    && tree?.skillTokenSellPrice != null
                    && SkillsOf(tree)
                        .All(each => IsHeld(water, each) || LevelOf(water, each.id) == each.skillLevels.Count),
                "nobody buys these tokens"
            );
            // A negative amount would otherwise add tokens and take the price away.
            RefusedException.Unless(amount > 0 && amount <= Tokens.GetValueOrDefault(water), "too few tokens");
            Tokens[water] -= amount;
            // The cast is on the price, so the product is reckoned in 64 bits.
            Player.Wallet.Add(tree!.skillTokenSellPrice!.resource!, (long)tree.skillTokenSellPrice.price * amount);
        }

        /// <summary>
        /// Costs no tokens, tells no deed and ignores parents and boats. SpentIn counts these
        /// levels as paid all the same, since it goes by Levels.
        /// </summary>
        [Command("Teaches all skills of a water")]
        public void Complete(string? water)
        {
            foreach (var skill in SkillsOf(TreeOf(water) ?? throw new RefusedException($"no skills in \"{water}\"")))
                Levels[Key(water!, skill.id)] = skill.skillLevels.Count;
        }

        [Command("Gives tokens for the skills of a water")]
        public void Give(string water, int amount) => Add(water, amount);

        public override void Tell(PlayerInfo info)
        {
            if (!IsOpen)
                return;
            // Goes by the waters opened, so one with a tree is told even when nothing is learnt
            // there and its tokens are 0.
            foreach (var water in Player.Travels.Fisheries.Keys)
            {
                if (TreeOf(water) is not { } tree)
                    continue;
                var told = new SkillTreeInfo { fisheryId = water, tokens = Tokens.GetValueOrDefault(water) };
                // Skills at level 0 are left out; the client gets only those with a level.
                foreach (var skill in SkillsOf(tree))
                    if (LevelOf(water, skill.id) is > 0 and var level)
                        told.unlockedSkills.Add(new() { skillId = skill.id, level = level });
                info.skillTrees.Add(told);
            }
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Gear.Skills.SkillBook SkillBook => Part<Gear.Skills.SkillBook>();
    }
}
