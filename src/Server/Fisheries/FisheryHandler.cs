using Tarnhook.Protocol;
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
}
