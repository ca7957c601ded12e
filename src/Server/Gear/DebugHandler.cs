using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gear;

/// <summary>Gives developers what they want to try.</summary>
[ForDevelopers]
public sealed class DebugHandler : Handler
{
    public void GiveBait(Player player, DebugGiveBait request)
    {
        RefusedException.Unless(
            World.Content.Baits.Has(request.baitId) && request.amount is > 0 and <= 1000,
            "a strange number of baits"
        );
        player.Helpers.AddBait(request.baitId!, request.amount);
    }

    public DebugAddLureReply AddLure(Player player, DebugAddLureRequest request)
    {
        RefusedException.Unless(request.amount is > 0 and <= 1000, "a strange number of lures");
        player.LureBox.Add(LureOf(request.lureId).id!, request.amount);
        return new();
    }

    public DebugMaxLureReply CompleteLure(Player player, DebugMaxLureRequest request)
    {
        player.LureBox.Complete(LureOf(request.lureId));
        return new();
    }

    public DebugMaxAllLuresReply CompleteLures(Player player, DebugMaxAllLuresRequest request)
    {
        foreach (var lure in World.Content.Lures.Where(lure => lure.fisheryId == request.fisheryId))
            player.LureBox.Complete(lure);
        return new();
    }

    public void AddResource(Player player, AddResourceRequest request)
    {
        RefusedException.Unless(
            request.resourceType?.id is Account.Wallet.Coins or Account.Wallet.Pearls,
            "nothing that is spent"
        );
        player.Wallet.Add(request.resourceType!.id!, request.amount);
    }

    LureProto LureOf(string? id) =>
        id is not null && World.Content.Lures.Find(id) is { } lure ? lure : throw new RefusedException($"no lure {id}");
}
