using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Account;
using Tarnhook.Server.Gear;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Balance;

/// <summary>
/// What is in a pack of cards: first what is promised, then cards by the rarity weights of the design. Only lures of
/// waters that the player knows come out, and of those the ones that lack cards for their next steps. When none does,
/// coins lie in the place of cards: these are what such a player waits for.
/// </summary>
static class Packs
{
    /// <summary>Cards for a minute's coins: as a chest costs three times as many pearls as a purse does.</summary>
    const int CardsAPurse = 25;

    /// <summary>Nobody gets cards for more steps of a lure than these.</summary>
    const int StepsAhead = 2;

    /// <summary>
    /// All that lies in a pack of the design. Where it lets the player choose, he does so among the cards whose rarity it
    /// promises, and gets all cards of that one: what he leaves is nowhere else in the pack.
    /// </summary>
    public static RewardPart Part(Player player, BoosterProto pack, int number)
    {
        var rules = player.World.Content.BoosterParams[RulesFor(player, pack.paramsPack!)];
        var part = new RewardPart
        {
            Id = number,
            Pack = pack.id,
            Rods = Rods(player, rules.rodGroup),
        };
        part.Gifts = Open(player, rules, part.Choices);
        if (rules.skillTokenGroup is { } sure)
            part.Gifts.AddRange(Tokens(player, sure));
        foreach (var draft in rules.rodDrafts)
            part.Choices.Add(new() { Rods = Rods(player, draft.rodGroup, draft.draftsAmount) });
        foreach (var draft in rules.skillTokenDrafts)
            part.Choices.Add(new() { Gifts = Tokens(player, draft) });
        // Of one water's own goods there may be none yet.
        part.Choices.RemoveAll(choice => choice.Count == 0);
        return part;
    }

    /// <summary>For his league, else for his newest water, his level, or for everybody: as the pack's window says.</summary>
    static string RulesFor(Player player, BoosterParamsPackProto rules) =>
        rules.paramsForLeague.Find(each => each.id == player.Profile.Describe().leagueId)?.paramsId
        ?? rules.paramsForFishery.Find(each => each.id == player.Travels.LastOpened)?.paramsId
        ?? rules
            .paramsForLevel.Find(each =>
                each.levels is { } levels && player.Profile.Level >= levels.min && player.Profile.Level <= levels.max
            )
            ?.paramsId
        ?? rules.defaultParamsId!;

    static List<Gift> Tokens(Player player, SkillTokenDraftProto draft)
    {
        var dice = player.World.Dice;
        int amount = Math.Max(1, dice.In(draft.amount));
        List<Gift> tokens = [];
        while (
            tokens.Count < draft.draftsAmount
            && dice.Pick(draft.fisheries, each => tokens.Exists(token => token.Id == each.fishery) ? 0 : each.weight)
                is { fishery: { } water }
        )
            tokens.Add(new(PackElementTypeEnumProto.SKILL_TOKEN_PE, water, amount));
        return tokens;
    }

    /// <summary>First those of certain waters; the rest goes to as many waters as the design says.</summary>
    static IEnumerable<Gift> Tokens(Player player, SkillTokenGroupProto group)
    {
        var tokens = new Dictionary<string, int>();
        foreach (var sure in group.guaranteedTokens)
            if ((sure.fisheryId.Length > 0 ? sure.fisheryId : Another()) is { } water)
                tokens[water] = tokens.GetValueOrDefault(water) + (sure.amountSpecified ? sure.amount : 1);
        while (tokens.Count < Math.Max(1, group.fisheriesAmount) && Another() is { } water)
            tokens[water] = 0;
        var waters = tokens.Keys.ToList();
        for (int more = group.tokensAmount - tokens.Values.Sum(); more > 0 && waters.Count > 0; more--)
            tokens[waters[more % waters.Count]]++;
        return tokens
            .Where(each => each.Value > 0)
            .Select(each => new Gift(PackElementTypeEnumProto.SKILL_TOKEN_PE, each.Key, each.Value));

        string? Another() =>
            player.World.Dice.Pick(
                group.fisheries.Count > 0 ? group.fisheries : Waters(player).ConvertAll(water => water.id!),
                water => tokens.ContainsKey(water) || player.SkillBook.TreeOf(water) is null ? 0 : 1
            );
    }

    static List<Gift> Open(Player player, BoosterParamsProto rules, List<Choice> choices)
    {
        var content = player.World.Content;
        var lures = new Dictionary<string, int>();
        int spare = 0;
        List<LureProto> all = [.. Waters(player).SelectMany(water => CardsOf(player, water))];
        foreach (var sure in rules.guaranteedLures)
        {
            var lure =
                content.Lures.Find(sure.id)
                ?? player.World.Dice.Pick(
                    sure.fisheryId.Length > 0
                        ? [.. content.Lures.Where(each => each.fisheryId == sure.fisheryId)]
                        : all,
                    each => RarityOf(each) == sure.rarity ? 1 : 0
                );
            if (lure != null)
                lures[lure.id!] = lures.GetValueOrDefault(lure.id!) + Math.Max(1, sure.amount);
        }
        // Who has nothing left to make better sells cards, or gives them to his clan.
        bool canGrow = all.Exists(lure => content.StepOf(lure, (player.LureBox.Find(lure.id)?.Level ?? 0) + 1) != null);
        foreach (var group in rules.lureGroups)
        {
            var from = Drawable(player, group);
            var promised = group.guaranteedRanks.SelectMany(each =>
                Enumerable.Repeat(each.rank, Math.Max(1, each.amount))
            );
            foreach (var rarity in promised.Take(group.amount))
                if (Several(rarity) is { Count: > 1 } several)
                    choices.Add(
                        new()
                        {
                            Gifts = several.ConvertAll(lure => new Gift(PackElementTypeEnumProto.LURE_PE, lure.id!, 1)),
                        }
                    );
                else
                    Draw(from.Where(lure => RarityOf(lure) == rarity));
            for (int drawn = promised.Count(); drawn < group.amount; drawn++)
            {
                var rarity = player.World.Dice.Pick(
                    group.expectedCardAmounts,
                    each => from.Exists(lure => RarityOf(lure) == each.rank) ? each.amount : 0
                );
                Draw(from.Where(lure => RarityOf(lure) == rarity?.rank));
            }

            // First of the water that the cards are from.
            List<LureProto> Several(RarityEnumProto rarity)
            {
                List<LureProto> several = [];
                while (several.Count < rules.draftAmount && (PickOf(from) ?? PickOf(all)) is { } lure)
                    several.Add(lure);
                return several;

                LureProto? PickOf(List<LureProto> some) =>
                    player.World.Dice.Pick(
                        some,
                        lure =>
                            RarityOf(lure) == rarity && !several.Contains(lure) && Coming(lure.id!) == 0 ? Use(lure) : 0
                    );
            }

            void Draw(IEnumerable<LureProto> some)
            {
                // A water without such a lure gives one of its others, or leaves it to the other waters.
                var dice = player.World.Dice;
                var lure =
                    dice.Pick([.. some], Use)
                    ?? dice.Pick(from, Use)
                    ?? dice.Pick(all, Use)
                    ?? (canGrow ? null : dice.Pick(all, _ => 1));
                if (lure != null)
                    Add(lure.id!);
                else
                    spare++;
            }
        }
        if (player.World.Dice.Chance(rules.mysteriousLureDrawChance) && Mystery(player) is { } mystery)
            lures[mystery.id!] = lures.GetValueOrDefault(mystery.id!) + 1;
        return
        [
            .. lures.Select(each => new Gift(PackElementTypeEnumProto.LURE_PE, each.Key, each.Value)),
            .. spare > 0 ? [Coins()] : Array.Empty<Gift>(),
            .. rules.boosterElements.Select(each => player.RewardBook.Loose(each, player.RewardBook.Amount(each))),
        ];

        double Use(LureProto lure) => Wanted(player, lure, Coming(lure.id!));

        Choice? ChoiceWith(string lure) => choices.Find(choice => choice.Gifts.Exists(gift => gift.Id == lure));

        int Coming(string lure) => ChoiceWith(lure)?.Gifts[0].Amount ?? lures.GetValueOrDefault(lure);

        void Add(string lure)
        {
            if (ChoiceWith(lure) is { } choice)
                choice.Gifts = choice.Gifts.ConvertAll(gift => gift with { Amount = gift.Amount + 1 });
            else
                lures[lure] = lures.GetValueOrDefault(lure) + 1;
        }

        Gift Coins() =>
            new(
                PackElementTypeEnumProto.RESOURCE_PE,
                Wallet.Coins,
                Math.Max(1, spare * Stage.Purse(player.Profile.Level) / CardsAPurse)
            );
    }

    /// <summary>
    /// Those that the group is sure to hold, then others: of the waters that it names, or of the newest one whose rods the
    /// player may choose from, so that no rod comes before its window. Most are simple; a better one saves some evenings.
    /// </summary>
    /// <param name="amount">As many as the group says, where none is named.</param>
    static List<OwnedRod> Rods(Player player, RodGroupProto? group, int? amount = null)
    {
        var content = player.World.Content;
        if (group is null)
            return [];
        var water = Waters(player)
            .LastOrDefault(fishery =>
                content.Gears[fishery.eqId!] is { areRodsLocked: false } gear
                && player.Profile.Level >= gear.minLevelToUnlockRods
            );
        List<string?> waters = group.fisheries.Count > 0 ? [.. group.fisheries] : [water?.id];
        List<OwnedRod> rods =
        [
            .. group
                .guaranteedRods.SelectMany(sure => Enumerable.Repeat(sure, sure.amountSpecified ? sure.amount : 1))
                .Select(sure => Sure(player, sure, waters))
                .OfType<OwnedRod>(),
        ];
        var kinds = KindsOf(player, waters);
        if (kinds.Count == 0)
            return rods;
        for (int more = amount - rods.Count ?? player.World.Dice.In(group.randomAmount); more > 0; more--)
            rods.Add(
                Rod(
                    player,
                    kinds[player.World.Dice.Below(kinds.Count)],
                    (int)(player.World.Dice.Pick(group.levels, each => each.weight)?.value ?? 1)
                )
            );
        return rods;
    }

    static List<RodProto> KindsOf(Player player, List<string?> waters) =>
        [.. player.World.Content.Rods.Where(rod => rod.drawable && waters.Contains(rod.fishery))];

    /// <summary>Just the rod that the pack's window shows, or one of that water or level.</summary>
    static OwnedRod? Sure(Player player, GuaranteedRodProto sure, List<string?> waters)
    {
        var content = player.World.Content;
        var variant = content.Root.predefinedRodTable.Find(rod => rod.id == sure.rodId);
        var kind =
            content.Rods.Find(variant?.rodId ?? sure.rodId)
            ?? player.World.Dice.Pick(KindsOf(player, sure.fisheryIdSpecified ? [sure.fisheryId] : waters), _ => 1);
        if (kind is null)
            return null;
        var rod = sure.levelSpecified ? player.RodRack.Draw(kind, sure.level) : Rod(player, kind);
        if (variant is { properties.Count: > 0 })
            rod.Properties = variant.properties.ConvertAll(each => new OwnedProperty(each.id, each.value)
            {
                For = content.RodProperties.Find(each.id)?.rodModificator?.possibleTargets.FirstOrDefault()?.id,
            });
        return rod;
    }

    /// <summary>Not too far behind the best one of its water, or nobody could use it up for that.</summary>
    public static OwnedRod Rod(Player player, RodProto kind, int level = 1)
    {
        const int Behind = 4;
        int best = player.RodRack.RodsOf(kind.fishery).Select(rod => rod.Level).DefaultIfEmpty().Max();
        return player.RodRack.Draw(kind, level + Math.Max(0, best - Behind));
    }

    /// <summary>
    /// The lures of one water: the newest one of the player, one so many before it, or any of them. So cards come in
    /// numbers that a lure can use. Waters whose lures want no cards are left out while others want some.
    /// </summary>
    static List<LureProto> Drawable(Player player, LureGroupProto group)
    {
        var waters = Waters(player);
        int at = Math.Clamp(waters.Count - 1 + (group.fishery?.offsetFromCurrent ?? 0), 0, waters.Count - 1);
        List<FisheryProto> these =
            player.World.Content.Fisheries.Find(group.fishery?.specificFishery) is { } named ? [named]
            : group.fishery?.singleFishery == true ? [waters[at]]
            : waters[..(at + 1)];
        if (!these.Exists(water => WantedIn(water).Count > 0))
            these = waters;
        var drawn = player.World.Dice.Pick(these, water => WantedIn(water).Count);
        return drawn != null ? WantedIn(drawn) : [];

        List<LureProto> WantedIn(FisheryProto water) =>
            [.. CardsOf(player, water).Where(lure => Wanted(player, lure) > 0)];
    }

    /// <summary>Those that are open, the newest one last: a water of a season comes and goes beside it.</summary>
    static List<FisheryProto> Waters(Player player) =>
        [
            .. player
                .World.Content.Fisheries.Where(fishery => player.Travels.IsOpen(fishery.id!))
                .OrderBy(fishery => fishery.id == player.Travels.LastOpened),
        ];

    static IEnumerable<LureProto> CardsOf(Player player, FisheryProto water) =>
        player
            .World.Content.LuresIn(water)
            .Where(lure =>
                RarityOf(lure) != null
                && !GameContent.IsMystery(lure.rank)
                && LureTimes.CanBeWon(player.World, lure.id)
                && LureLocks.IsOpen(player, lure)
            );

    /// <summary>Mostly one that the player has begun to uncover.</summary>
    static LureProto? Mystery(Player player) =>
        player.World.Dice.Pick(
            [
                .. Waters(player)
                    .SelectMany(player.World.Content.LuresIn)
                    .Where(lure => GameContent.IsMystery(lure.rank) && lure.listOfUpgrades.Count > 1),
            ],
            lure => player.LureBox.Find(lure.id) is { Amount: > 0, Level: 0 } ? 6 : 1
        );

    /// <summary>How much the lure wants another card: most for its next step, some for the one after it.</summary>
    /// <param name="more">Cards that it gets already.</param>
    static int Wanted(Player player, LureProto lure, int more = 0)
    {
        var owned = player.LureBox.Find(lure.id);
        // One card is the lure itself.
        int wanted = 1 - (owned?.Amount ?? 0) - more;
        int level = owned?.Level ?? 0;
        for (int ahead = 1; ahead <= StepsAhead; ahead++)
        {
            wanted += player.World.Content.StepOf(lure, level + ahead)?.fusionQuantity ?? 0;
            if (wanted > 0)
                return 1 + StepsAhead - ahead;
        }
        return 0;
    }

    /// <summary>None for a water's own lure, which is in no pack.</summary>
    static RarityEnumProto? RarityOf(LureProto lure) =>
        Enum.TryParse<RarityEnumProto>(lure.rank, out var rarity) ? rarity : null;
}
