using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Fishing;

/// <summary>The best catches of this server's world, in which each player fishes alone.</summary>
public sealed class RankingHandler : Handler
{
    public WorldFishRecordReply TellRecords(Player player, WorldFishRecordRequest request)
    {
        var reply = new WorldFishRecordReply();
        foreach (string fish in request.fishIds.Distinct())
            if (player.Catches.Record(fish) is { } record)
                reply.entries.Add(
                    new()
                    {
                        fishId = fish,
                        worldRecord = new() { player = player.Profile.Describe(), fish = record },
                    }
                );
        return reply;
    }

    /// <summary>A place among nobody is none.</summary>
    public WorldFishRankingReply TellRanking(Player player, WorldFishRankingRequest request) =>
        new()
        {
            myRecord =
                player.Catches.Record(request.fishId ?? "")?.stats
                ?? throw new RefusedException("the player has never caught this fish"),
        };
}
