using System.Diagnostics.CodeAnalysis;
using Tarnhook.Content;

namespace Tarnhook.Features.Boats;

/// <summary>The player's boats, one for each water.</summary>
public sealed class BoatsModel
{
    readonly Dictionary<string, BoatModel> boats = [];

    /// <summary>Made when somebody first asks for it; none for a water without one.</summary>
    public bool TryGetForFishery(string? fisheryId, [NotNullWhen(true)] out BoatModel? boat)
    {
        boat = null;
        if (!LiveContent.TryGetBoatForFishery(fisheryId, out var content))
            return false;
        if (!boats.TryGetValue(fisheryId!, out boat))
            boats[fisheryId!] = boat = new(content);
        return true;
    }
}
