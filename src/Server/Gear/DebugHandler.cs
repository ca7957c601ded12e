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

    public void AddLures(Player player, AddAllLuresRequest request)
    {
        foreach (var lure in World.Content.Lures.Where(lure => player.LureBox.Find(lure.id) is not { Amount: > 0 }))
            player.LureBox.Add(lure.id!, 1);
    }

    public void SetLure(Player player, SetLureLevelRequest request) =>
        player.LureBox.BringTo(LureOf(request.id).id!, request.level);

    /// <summary>Of the water that the player is at.</summary>
    public void AddRods(Player player, AddRodRequest request) =>
        AddRods(player, (int)Math.Min(request.level, int.MaxValue), (int)Math.Min(request.amount, int.MaxValue));

    /// <inheritdoc cref="AddRods(Player, AddRodRequest)"/>
    public DebugAddRodReply AddRods(Player player, DebugAddRodRequest request)
    {
        AddRods(player, request.level, request.amount);
        return new();
    }

    /// <summary>One of each kind.</summary>
    public DebugAddRarityRodsReply AddRods(Player player, DebugAddRarityRodsRequest request)
    {
        AddRods(player, request.level, World.Content.Rods.Count(rod => rod.fishery == player.Travels.Current));
        return new();
    }

    static void AddRods(Player player, int level, int amount)
    {
        RefusedException.Unless(amount is > 0 and <= 1000, $"{amount} rods");
        player.RodRack.Give(player.Travels.Current, Math.Max(1, level), amount);
    }

    public DebugAddBuffReply AddBuff(Player player, DebugAddBuffRequest request)
    {
        RefusedException.Unless(request.amount is > 0 and <= 1000, "a strange number of helpers");
        player.Helpers.Give(request.buffId ?? "", request.amount);
        return new();
    }

    LureProto LureOf(string? id) =>
        id is not null && World.Content.Lures.Find(id) is { } lure ? lure : throw new RefusedException($"no lure {id}");
}
