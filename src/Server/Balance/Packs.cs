using Tarnhook.Protocol;
using Tarnhook.Server.Gear;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Balance;

/// <summary>
/// What is in a pack of cards: first what is promised, then cards by the rarity weights of the design. Only lures of
/// waters that the player knows come out, and of those the ones that can still grow, so no card is useless.
/// </summary>
static class Packs
{
    public static List<Gift> Open(Player player, BoosterProto pack)
    {
        var content = player.World.Content;
        var rules = content.BoosterParams[pack.paramsPack!.defaultParamsId!];
        var lures = new Dictionary<string, int>();
        foreach (var sure in rules.guaranteedLures)
        {
            var lure =
                content.Lures.Find(sure.id)
                ?? player.World.Dice.Pick(
                    content.Lures,
                    each => each.fisheryId == sure.fisheryId && RarityOf(each) == sure.rarity ? 1 : 0
                );
            if (lure != null)
                lures[lure.id!] = lures.GetValueOrDefault(lure.id!) + Math.Max(1, sure.amount);
        }
        foreach (var group in rules.lureGroups)
        {
            var from = Drawable(player, group);
            var promised = group.guaranteedRanks.SelectMany(each =>
                Enumerable.Repeat(each.rank, Math.Max(1, each.amount))
            );
            foreach (var rarity in promised.Take(group.amount))
                Draw(from.Where(lure => RarityOf(lure) == rarity));
            for (int drawn = promised.Count(); drawn < group.amount; drawn++)
            {
                var rarity = player.World.Dice.Pick(
                    group.expectedCardAmounts,
                    each => from.Exists(lure => RarityOf(lure) == each.rank) ? each.amount : 0
                );
                Draw(from.Where(lure => RarityOf(lure) == rarity?.rank));
            }

            double Use(LureProto lure) => Wanted(player, lure) > lures.GetValueOrDefault(lure.id!) ? 1 : 0;

            void Draw(IEnumerable<LureProto> some)
            {
                // A water without such a lure gives one of its others.
                var dice = player.World.Dice;
                var lure = dice.Pick([.. some], Use) ?? dice.Pick(from, Use) ?? dice.Pick(from, _ => 1);
                if (lure != null)
                    lures[lure.id!] = lures.GetValueOrDefault(lure.id!) + 1;
            }
        }
        return
        [
            .. lures.Select(each => new Gift(PackElementTypeEnumProto.LURE_PE, each.Key, each.Value)),
            .. rules.boosterElements.Select(each => new Gift(
                each.packElementType,
                each.id!,
                each.amountRange is { } range
                    ? (int)range.min + player.World.Dice.Below((int)(range.max - range.min) + 1)
                    : Math.Max(1, each.amount)
            )),
        ];
    }

    /// <summary>
    /// Rods of the newest water whose rods the player may choose from, so that no rod comes before its window. Most are
    /// simple; a better one saves some evenings.
    /// </summary>
    public static List<OwnedRod> Rods(Player player, BoosterProto pack)
    {
        var content = player.World.Content;
        if (content.BoosterParams[pack.paramsPack!.defaultParamsId!].rodGroup is not { randomAmount: { } range } group)
            return [];
        var water = content.Fisheries.LastOrDefault(fishery =>
            player.Travels.IsOpen(fishery.id!)
            && content.Gears[fishery.eqId!] is { areRodsLocked: false } gear
            && player.Profile.Level >= gear.minLevelToUnlockRods
        );
        var kinds = content.Rods.Where(rod => rod.drawable && rod.fishery == water?.id).ToList();
        if (kinds.Count == 0)
            return [];
        int amount = (int)range.min + player.World.Dice.Below((int)(range.max - range.min) + 1);
        return
        [
            .. Enumerable
                .Range(0, amount)
                .Select(_ =>
                    player.RodRack.Draw(
                        kinds[player.World.Dice.Below(kinds.Count)],
                        (int)(player.World.Dice.Pick(group.levels, each => each.weight)?.value ?? 1)
                    )
                ),
        ];
    }

    /// <summary>
    /// The lures of one water: the newest one of the player, one so many before it, or any of them. So cards come in
    /// numbers that a lure can use. Those that have all the cards they will ever take are left out while others want some.
    /// </summary>
    static List<LureProto> Drawable(Player player, LureGroupProto group)
    {
        var content = player.World.Content;
        var waters = content.Fisheries.Where(fishery => player.Travels.IsOpen(fishery.id!)).ToList();
        int at = Math.Clamp(waters.Count - 1 + (group.fishery?.offsetFromCurrent ?? 0), 0, waters.Count - 1);
        List<FisheryProto> these =
            content.Fisheries.Find(group.fishery?.specificFishery) is { } named ? [named]
            : group.fishery?.singleFishery == true ? [waters[at]]
            : waters[..(at + 1)];
        if (!these.Exists(water => WantedIn(water).Count > 0))
            these = waters;
        var drawn = player.World.Dice.Pick(these, water => WantedIn(water).Count);
        return drawn != null ? WantedIn(drawn) : [.. these.SelectMany(CardsOf)];

        IEnumerable<LureProto> CardsOf(FisheryProto water) =>
            content.LuresIn(water).Where(lure => RarityOf(lure) != null);

        List<LureProto> WantedIn(FisheryProto water) => [.. CardsOf(water).Where(lure => Wanted(player, lure) > 0)];
    }

    /// <summary>Cards that the lure can still use, with the one that is the lure itself.</summary>
    static int Wanted(Player player, LureProto lure)
    {
        var owned = player.LureBox.Find(lure.id);
        int wanted = 1 - (owned?.Amount ?? 0);
        for (int level = (owned?.Level ?? 0) + 1; player.World.Content.StepOf(lure, level) is { } step; level++)
            wanted += step.fusionQuantity;
        return wanted;
    }

    /// <summary>None for a water's own lure, which is in no pack.</summary>
    static RarityEnumProto? RarityOf(LureProto lure) =>
        Enum.TryParse<RarityEnumProto>(lure.rank, out var rarity) ? rarity : null;
}
