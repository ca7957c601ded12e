using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gear.MagicItems;

/// <summary>A reward that makes a lure better which the player chooses.</summary>
static class Magic
{
    /// <summary>
    /// Those that gain by it: the player has them, or the design lets him get them so, and they have levels left. Where
    /// none has the wanted rarity, the next lower one counts.
    /// </summary>
    public static List<LureProto> LuresFor(Player player, MagicItemProto item)
    {
        var known = player.World.Content.Lures;
        var owned = player.LureBox.Lures.Where(each => each.Value.Amount > 0).Select(each => known.Find(each.Key));
        var others = BringsNew(player, item)
            ? known.Where(lure =>
                player.LureBox.Find(lure.id) is not { Amount: > 0 }
                && !lure.isConsumable
                && player.Travels.Fisheries.ContainsKey(lure.fisheryId ?? "")
            )
            : [];
        var all = owned
            .OfType<LureProto>()
            .Concat(others)
            .Where(lure => lure.fishId != null && Missing(player, item, lure) > 0)
            .ToList();
        var wanted = item.magicItemRestrictions;
        var waters = Named(wanted?.fishery, wanted?.fisheries);
        if (all.Exists(lure => waters.Contains(lure.fisheryId)))
            all.RemoveAll(lure => !waters.Contains(lure.fisheryId));
        var ranks = Named(wanted?.rarity, wanted?.rarities).ConvertAll(Rank);
        if (ranks.Count == 0)
            return all;
        if (all.Exists(lure => ranks.Contains(Rank(lure.rank))))
            return all.FindAll(lure => ranks.Contains(Rank(lure.rank)));
        all.RemoveAll(lure => Rank(lure.rank) > ranks.Max());
        int best = all.Select(lure => Rank(lure.rank)).DefaultIfEmpty().Max();
        return all.FindAll(lure => Rank(lure.rank) == best);
    }

    /// <summary>One, and the list of others that may be good as well.</summary>
    static List<string?> Named(string? one, string? others) =>
        [.. $"{one},{others}".Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)];

    static bool BringsNew(Player player, MagicItemProto item) =>
        player.World.Content.Root.magicItemExchangeSettings?.exchangeUnobtainedLuresFlags is { } allowed
        && (
            item.isInstaUpgrade ? allowed.enabledInUltraMagicPacks
            : item.isFillToNextLevel ? allowed.enabledInMagicPacks
            : allowed.enabledInMagicItems
        );

    static int Rank(string? rarity) => Enum.TryParse<RarityEnumProto>(rarity, out var known) ? (int)known : -1;

    /// <summary>The copies that the item would bring; none for what is as good as it gets, or still a secret.</summary>
    static int Missing(Player player, MagicItemProto item, LureProto lure)
    {
        var (level, amount) = player.LureBox.Find(lure.id) is { } owned ? (owned.Level, owned.Amount) : (0, 0);
        if (
            lure.rank == nameof(RarityEnumProto.MYSTERIOUS)
            || player.World.Content.StepOf(lure, level + 1) is not { } step
        )
            return 0;
        return item is { isFillToNextLevel: false, isInstaUpgrade: false }
            ? item.lureUpgradeAmount
            // One copy is the lure itself.
            : step.fusionQuantity + 1 - amount;
    }

    /// <summary>Without a choice the rarest lure gets it, or, where there is none, the player something else.</summary>
    public static void Use(Player player, string id, MagicItemChoice? choice)
    {
        if (Find(player, id) is not { } item)
            return;
        var lures = LuresFor(player, item);
        var lure = lures.Find(each => each.id == choice?.chosenMagicItemLureId) ?? lures.MaxBy(each => Rank(each.rank));
        if (lure == null)
            player.RewardBook.Grant(item.recompensationItems, "MagicItem");
        else
        {
            player.LureBox.Add(lure.id!, Missing(player, item, lure));
            if (item.isInstaUpgrade)
                player.LureBox.UpgradeForFree(lure.id!);
        }
    }

    public static MagicItemProto? Find(Player player, string? id) =>
        player.World.Content.Root.magicItemTable.Find(each => each.id == id);
}

/// <summary>Says which lures a magic item is good for.</summary>
public sealed class MagicHandler : Handler
{
    public MagicItemChoiceReply Choose(Player player, MagicItemChoiceRequest request)
    {
        var item = Magic.Find(player, request.magicItemId) ?? throw new RefusedException("no such item");
        var reply = new MagicItemChoiceReply { newAmount = (uint)item.lureUpgradeAmount };
        reply.lureIds.AddRange(Magic.LuresFor(player, item).Select(lure => lure.id));
        return reply;
    }
}
