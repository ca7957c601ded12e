using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gear;

/// <summary>Gives developers what they want to try. Everybody else is refused.</summary>
public sealed class DebugHandler : Handler
{
    public DebugAddLureReply AddLure(Player player, DebugAddLureRequest request)
    {
        Check();
        RefusedException.Unless(request.amount is > 0 and <= 1000, "a strange number of lures");
        player.LureBox.Add(LureOf(request.lureId).id!, request.amount);
        return new();
    }

    public DebugMaxLureReply CompleteLure(Player player, DebugMaxLureRequest request)
    {
        Check();
        player.LureBox.Complete(LureOf(request.lureId));
        return new();
    }

    public DebugMaxAllLuresReply CompleteLures(Player player, DebugMaxAllLuresRequest request)
    {
        Check();
        foreach (var lure in World.Content.Lures.Where(lure => lure.fisheryId == request.fisheryId))
            player.LureBox.Complete(lure);
        return new();
    }

    public void AddResource(Player player, AddResourceRequest request)
    {
        Check();
        RefusedException.Unless(
            request.resourceType?.id is Account.Wallet.Coins or Account.Wallet.Pearls,
            "nothing that is spent"
        );
        player.Wallet[request.resourceType!.id!] += request.amount;
    }

    void Check() => RefusedException.Unless(World.ObeysDevelopers, "this is no server for developers");

    LureProto LureOf(string? id) =>
        id is not null && World.Content.Lures.Find(id) is { } lure ? lure : throw new RefusedException($"no lure {id}");
}
