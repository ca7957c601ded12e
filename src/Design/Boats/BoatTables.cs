/*
 * Fills the boat part of the draft: for each water a boat with its upgrades, its paints and its
 * stickers, and once for all of them the texts, the list of free paints and the help window. Write
 * goes through the waters and leaves the skins to WritePaint and the upgrades to Boat. The records
 * know each other only by id, so an id has to be spelt alike wherever it is used. PowerTables asks
 * Paint and Sticker for the same ids when it gives these things away.
 */
using Tarnhook.Design.Content;
using Tarnhook.Design.FirstSteps;
using Tarnhook.Design.Fisheries;
using Tarnhook.Design.Gear;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Boats;

/// <summary>Writes the boats: one for each water, what can be built onto her, her paints and her stickers.</summary>
sealed class BoatTables : IContentPart
{
    /// <summary>By the power of the water that each asks for; the player chooses one of two.</summary>
    static readonly (int Power, string[] Parts)[] upgrades =
    [
        (2, ["lantern", "lamps"]),
        (4, ["cabin", "awning"]),
        (6, ["pennant", "crane"]),
        (8, ["rods", "barrels"]),
        (10, ["figurehead", "horn"]),
    ];

    /// <summary>Beside the first one, which everybody has.</summary>
    static readonly (string Id, string Name)[] paints = [("second", "Second coat"), ("gold", "Golden paint")];

    /// <summary>
    /// PowerTables gives each of them away: "water" for the second step of power, the other five by
    /// the sticker names in its factors. An id changed here has to change there too.
    /// </summary>
    static readonly (string Id, string Name)[] stickers =
    [
        ("water", "Fish sticker"),
        ("lure", "Lure sticker"),
        ("star", "Star sticker"),
        ("rod", "Rod sticker"),
        ("book", "Licence sticker"),
        ("clover", "Clover sticker"),
    ];

    /// <summary>
    /// For the paints after the first, whose id has no ending: a water "lake" has "boat-lake", then
    /// "boat-lake-second" and "boat-lake-gold".
    /// </summary>
    public static string Paint(FisheryDesign water, string paint) => $"boat-{water.Id}-{paint}";

    public static string Sticker(FisheryDesign water, string sticker) => $"sticker-{water.Id}-{sticker}";

    public void Write(ContentDraft draft)
    {
        var root = draft.Root;
        root.boatGlobalSettings = new() { enabled = true };
        foreach (var (id, name) in paints)
            draft.Text("boats.paint." + id, name);
        foreach (var (id, name) in stickers)
            draft.Text("boats.sticker." + id, name);
        var free = new VanityFreeItemProto { id = VanityItemTypeEnumProto.BOAT_SKIN };
        foreach (var water in World.All)
        {
            // Goes to three places that have to agree: the free items, the skin table and the
            // boat's default skin.
            var first = $"boat-{water.Id}";
            free.items.Add(first);
            WritePaint(root, water, first, water.Id, water.Id);
            WritePaint(root, water, Paint(water, "second"), "boats.paint.second", water.Id + "-second");
            // The golden hull is one picture for all waters; the other two paints have their own
            // in each.
            WritePaint(root, water, Paint(water, "gold"), "boats.paint.gold", "gold");
            foreach (var (id, _) in stickers)
            {
                // Only "water" has a picture for each water: in "lake" it is "sticker-lake", while
                // "star" is "sticker-star" everywhere.
                var picture = Asset("boats", "sticker-" + (id == "water" ? water.Id : id));
                root.vanityBoatStickerTable.Add(
                    new()
                    {
                        id = Sticker(water, id),
                        fisheryId = water.Id,
                        title = "boats.sticker." + id,
                        graphic = picture,
                        icon = picture,
                    }
                );
            }
            root.boatTable.Add(Boat(water, first));
        }
        // The first water's paint. Without any water in World.All this would throw.
        free.defaultItem = free.items[0];
        root.vanityFreeItems.Add(free);
        root.featureTutorialWindowTable.Add(
            new()
            {
                id = "boat_info_tutorial",
                titleTranslationId = "help.boats",
                tabs =
                {
                    HelpTables.Page("help.boats.power", "boat-mastery"),
                    HelpTables.Page("help.boats.building", "boat-building"),
                    HelpTables.Page("help.boats.looks", "boat-looks"),
                },
            }
        );
    }

    static void WritePaint(GameModelProto root, FisheryDesign water, string id, string title, string hull) =>
        root.vanityBoatSkinTable.Add(
            new()
            {
                id = id,
                fisheryId = water.Id,
                title = title,
                graphic = Asset("boats", "hull-" + hull),
                icon = Asset("boats", "paint-" + hull),
            }
        );

    /// <summary>Some have the colour of their water.</summary>
    static string Look(string part, FisheryDesign water) =>
        part is "cabin" or "awning" or "pennant" ? $"{part}-{water.Id}" : part;

    /// <summary>
    /// The boat has the id of its water, and PowerTables relies on that for its boatId.
    /// </summary>
    static BoatProto Boat(FisheryDesign water, string paint)
    {
        var boat = new BoatProto
        {
            id = water.Id,
            defaultSkinId = paint,
            asset = Asset("boats", "deck"),
        };
        // Index counts from 0 and the upgrades from 1: pennant and crane, at index 2, become
        // upgrade 3 and ask for power 6. PowerTables has ten steps, so a power above 10 could
        // never be reached.
        foreach (var (index, (power, parts)) in upgrades.Index())
        {
            var upgrade = new BoatUpgradeProto { upgradeIndex = index + 1, requiredFisheryPowerLevel = power };
            upgrade.parts.AddRange(
                parts.Select(part => new BoatPartProto
                {
                    id = part,
                    icon = Asset("boats", "icon-" + Look(part, water)),
                })
            );
            boat.upgrades.Add(upgrade);
        }
        return boat;
    }
}
