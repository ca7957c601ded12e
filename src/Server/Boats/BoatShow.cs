using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Boats;

/// <summary>The boat that others see beside a player's card.</summary>
static class BoatShow
{
    /// <summary>Until then one fishes from a borrowed one.</summary>
    const int FirstLevel = 16;

    /// <param name="level">Whose boat it is.</param>
    /// <param name="here">Where the one who looks is fishing. Who has no boat there shows that of his last water.</param>
    public static BoatGeneralInfo? Of(GameContent content, int level, string? here)
    {
        if (level < FirstLevel)
            return null;
        var open = content.Fisheries.Where(water =>
            water.type != FisheryProto.FisheryTypeProto.SEASONAL && water.minimalLevel!.level <= level
        );
        var water = open.FirstOrDefault(each => each.id == here) ?? open.MaxBy(each => each.minimalLevel!.level)!;
        var boat = content.Root.boatTable.Find(each => each.id == water.id);
        return boat is null ? null : new() { fisheryId = water.id, skinId = boat.defaultSkinId };
    }
}
