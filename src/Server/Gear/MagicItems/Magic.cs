using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gear.MagicItems;

/// <summary>A reward that makes a lure better which the player chooses.</summary>
static class Magic
{
    /// <summary>
    /// Those that gain by it: the player has them, and they have levels left. Where none has the wanted rarity, the next
    /// lower one counts.
    /// </summary>
    public static List<LureProto> LuresFor(Player player, MagicItemProto item)
    {
        var all = player
            .LureBox.Lures.Where(each => each.Value.Amount > 0)
            .Select(each => player.World.Content.Lures.Find(each.Key))
            .OfType<LureProto>()
            .Where(lure => lure.fishId != null && Missing(player, item, lure) > 0)
            .ToList();
        var wanted = item.magicItemRestrictions;
        if (wanted is { fisherySpecified: true } && all.Exists(lure => lure.fisheryId == wanted.fishery))
            all.RemoveAll(lure => lure.fisheryId != wanted.fishery);
        if (wanted is not { raritySpecified: true })
            return all;
        int most = Rank(wanted.rarity);
        all.RemoveAll(lure => Rank(lure.rank) > most);
        int best = all.Select(lure => Rank(lure.rank)).DefaultIfEmpty().Max();
        return all.FindAll(lure => Rank(lure.rank) == best);
    }

    static int Rank(string? rarity) => Enum.TryParse<RarityEnumProto>(rarity, out var known) ? (int)known : -1;

    /// <summary>The copies that the item would bring; none for what is as good as it gets, or still a secret.</summary>
    static int Missing(Player player, MagicItemProto item, LureProto lure)
    {
        var owned = player.LureBox.Owned(lure.id).Owned;
        if (
            lure.rank == nameof(RarityEnumProto.MYSTERIOUS)
            || player.World.Content.StepOf(lure, owned.Level + 1) is not { } step
        )
            return 0;
        return item is { isFillToNextLevel: false, isInstaUpgrade: false }
            ? item.lureUpgradeAmount
            // One copy is the lure itself.
            : step.fusionQuantity + 1 - owned.Amount;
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
