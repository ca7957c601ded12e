using Tarnhook.Design.Content;
using Tarnhook.Design.Fisheries;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Boats;

/// <summary>Writes the boats: one for each water, in a paint of its own.</summary>
sealed class BoatTables : IContentPart
{
    public void Write(ContentDraft draft)
    {
        var root = draft.Root;
        var free = new VanityFreeItemProto { id = VanityItemTypeEnumProto.BOAT_SKIN };
        foreach (var water in World.All)
        {
            var skin = $"boat-{water.Id}";
            root.vanityBoatSkinTable.Add(
                new()
                {
                    id = skin,
                    fisheryId = water.Id,
                    title = water.Id,
                    graphic = Asset("boats", water.Id),
                    icon = Asset("boats", water.Id),
                }
            );
            free.items.Add(skin);
            root.boatTable.Add(
                new()
                {
                    id = water.Id,
                    defaultSkinId = skin,
                    asset = Asset("boats", water.Id),
                }
            );
            root.fisheryPowerSettingsTable.Add(
                new()
                {
                    id = water.Id,
                    fisheryId = water.Id,
                    boatId = water.Id,
                    boatHubScene = Asset($"fishery-{water.Id}", "card"),
                }
            );
        }
        free.defaultItem = free.items[0];
        root.vanityFreeItems.Add(free);
    }
}
