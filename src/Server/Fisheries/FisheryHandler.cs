using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Fisheries;

/// <summary>Takes players to other waters.</summary>
public sealed class FisheryHandler : Handler
{
    public ChangeFisheryReply Travel(Player player, ChangeFisheryRequest request)
    {
        player.Travels.GoTo(request.fisheryId);
        return new() { result = true };
    }

    /// <summary>Until its season ends, or the next one does.</summary>
    [ForDevelopers]
    public DebugUnlockSeasonalFisheryReply Unlock(Player player, DebugUnlockSeasonalFisheryRequest request)
    {
        RefusedException.Unless(
            World.Content.Fisheries.Find(request.fisheryId)?.type == FisheryProto.FisheryTypeProto.SEASONAL,
            $"\"{request.fisheryId}\" is no water of a season"
        );
        player.Travels.OpenForSeason(request.fisheryId!);
        player.Part<Seasons>().Greet();
        return new();
    }
}
