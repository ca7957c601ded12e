using Tarnhook.Protocol;
using Tarnhook.Server.Account;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Developers;

/// <summary>What makers ask for that belongs to no single feature.</summary>
[ForDevelopers]
public sealed class MakerHandler : Handler
{
    /// <summary>Whoever takes some away sends less than nothing, which travels as a number above 2^31.</summary>
    public void Add(Player player, AddResourceRequest request)
    {
        var resource = request.resourceType?.id;
        RefusedException.Unless(resource is { Length: > 0 }, "no resource is named");
        int amount = unchecked((int)request.amount);
        if (resource == Wallet.Experience && amount > 0)
            player.Profile.Gain(amount);
        else
            player.Wallet.Add(resource!, amount);
    }

    public void Rise(Player player, SetLevelRequest request) => player.Part<Maker>().Become(request.level);

    public DebugGivePackReply Give(Player player, DebugGivePackRequest request) =>
        new()
        {
            reward =
                player.RewardBook.Make(request.packId, "Debug")
                ?? throw new RefusedException($"no pack \"{request.packId}\""),
        };

    public void Force(Player player, SetForcedFish message)
    {
        var wanted = message.forcedFishData ?? throw new RefusedException("no fish is named");
        player.ForcedFish.Force(wanted.fishId ?? "", wanted.weight, wanted.score);
    }

    public void Clear(Player player, ClearForcedFish message) => player.ForcedFish.Clear();

    public DebugDiagnosticReply Diagnose(Player player, DebugDiagnosticRequest request) =>
        new() { serverTime = World.Now.ToUnixTimeSeconds() };

    public void Lose(Player player, SetLoseStreakRequest request) =>
        player.DuelBook.LostInARow = (int)Math.Min(request.loseStreak, int.MaxValue);

    public void Rank(Player player, SetClanPrestigePoints message) =>
        player.Membership.PretendPower(message.prestigePoints);

    // What other servers can be told, and this one has no use for.

    public void Match(Player player, SetMatchWithBotsRequest request) => throw AllSimulated;

    public void Match(Player player, DebugSetSkirmishWithBotsRequest request) => throw AllSimulated;

    static RefusedException AllSimulated => new("there is nothing to switch: all rivals here are simulated");

    public void Finish(Player player, ForceFinishStoryQuest message) =>
        throw new RefusedException("there is no story here to finish");

    public void Run(Player player, ArenabiterDebugCommandNotification message) =>
        throw new RefusedException("the arena has commands of its own: see Arenas");
}
