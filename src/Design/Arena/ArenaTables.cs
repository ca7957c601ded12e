using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Arena;

/// <summary>An arena, its fish, and the rod that all fish with there.</summary>
sealed class ArenaTables : IContentPart
{
    const string Water = "arena.ocean",
        Rod = "arena.rod",
        Fish = "arena.fish";

    /// <param name="Hp">
    /// Whoever only keeps the line whole takes 940 in the time that there is. Quick hands land eight in ten of the strongest,
    /// slow ones nearly none at the first try: it keeps its wounds.
    /// </param>
    sealed record Opponent(string Species, string Name, string Rarity, int Hp, int Amount, int Often, int From, int To);

    static readonly Opponent[] fish =
    [
        new("mahi", "Green Flash", "common", 650, 30, 40, 20, 30),
        new("wahoo", "Old Stripes", "common", 1000, 24, 30, 25, 40),
        new("sailfish", "Blue Sail", "rare", 1300, 14, 18, 60, 80),
        new("swordfish", "The Fencer", "rare", 1400, 10, 10, 70, 100),
        new("marlin", "The Admiral", "epic", 1600, 4, 5, 180, 240),
    ];

    public void Write(ContentDraft draft)
    {
        var root = draft.Root;
        var settings = root.arenaGlobalSettings!;
        settings.critChargeLoadDuration = 1.6f;
        settings.mainscreenIcon = Asset("icons", "trophy");
        settings.defaultAssets = new() { fisheryAssetsId = Water };
        root.fisheryAssetTable.Add(
            new()
            {
                id = Water,
                model = Asset("fishery-ocean", "light"),
                smallIcon = Asset("fishery-ocean", "card"),
                largeIcon = Asset("fishery-ocean", "card"),
                ambient = new()
                {
                    clip = Asset("ambience", "ocean"),
                    volume = 1,
                    pitch = 1,
                },
            }
        );
        Rarity("common", "Common", "Common ones", "#C9EAF2");
        Rarity("rare", "Rare", "Rare ones", "#5FD4F6");
        Rarity("epic", "Champion", "Champions", "#FFC23C");
        var setup = new ArenaFishSetupProto { id = Fish };
        var spot = new ArenaFishingSpotProto { id = "arena.spot" };
        foreach (var each in fish)
        {
            string id = "arena." + each.Species;
            root.arenaFishModelTable.Add(
                new()
                {
                    id = id,
                    name = draft.Text(id, each.Name),
                    rarity = each.Rarity,
                    assets = new()
                    {
                        smallIcon = Asset("fish", each.Species + "-icon"),
                        model = Asset("fish", each.Species),
                    },
                }
            );
            setup.fishes.Add(
                new()
                {
                    fishId = id,
                    hp = each.Hp,
                    totalAmount = each.Amount,
                    aggressionId = "pull." + each.Species,
                    pointsMin = each.From,
                    pointsMax = each.To,
                }
            );
            spot.availableFish.Add(new() { fishId = id, drawWeight = each.Often });
        }
        root.arenaFishSetupTable.Add(setup);
        root.arenaGearTable.Add(
            new()
            {
                id = Rod,
                levels =
                {
                    new ArenaGearLevelProto
                    {
                        castDmg = 40,
                        dps = 20,
                        critStrikeDmg = 100,
                        critCharges = { new ArenaCritStrikeChargeLevelProto { dmgMultiplier = 1.5 } },
                        timeToCatchFish = 45,
                    },
                },
            }
        );
        root.arenaTable.Add(
            new()
            {
                id = "arena",
                enabled = true,
                fishSetupId = Fish,
                gearId = Rod,
                fishingSpots = { spot },
            }
        );

        void Rarity(string id, string name, string several, string colour) =>
            root.arenaFishRarityTable.Add(
                new()
                {
                    id = id,
                    order = root.arenaFishRarityTable.Count,
                    namePhraselId = draft.Text($"arena.rarity.{id}", name),
                    pluralNamePhraselId = draft.Text($"arena.rarity.{id}.several", several),
                    color = colour,
                }
            );
    }
}
