using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Gear;

/// <summary>
/// Writes the baits: used up one a fish, they let the fight start with part of the combo. Five of a kind make one of
/// the next level.
/// </summary>
sealed class BaitTables : IContentPart
{
    static readonly (string Id, string Name, RarityEnumProto[] For)[] baits =
    [
        ("worm", "Worm", [RarityEnumProto.COMMON, RarityEnumProto.RARE]),
        ("shrimp", "Shrimp", [RarityEnumProto.EPIC, RarityEnumProto.MYTHICAL]),
        ("squid", "Moonlit squid", [RarityEnumProto.LEGENDARY]),
    ];

    static readonly (string Name, float Combo)[] levels = [("Fresh", 0.1f), ("Choice", 0.2f), ("Golden", 0.35f)];

    public void Write(ContentDraft draft)
    {
        draft.Root.fishVariantsDrawingConfigurationsTable.Add(new() { id = "none" });
        draft.Root.fishVariantsSettings = new() { variantsEnabled = false };
        foreach (var (index, (name, _)) in levels.Index())
            draft.Root.baitLevelsTable.Add(
                new()
                {
                    id = $"bait.{index + 1}",
                    level = (uint)index + 1,
                    translationId = draft.Text($"bait.level.{index + 1}", name),
                }
            );
        foreach (var (id, name, rarities) in baits)
        foreach (var (index, (quality, combo)) in levels.Index())
        {
            var bait = new BaitProto
            {
                id = $"{id}.{index + 1}",
                level = (uint)index + 1,
                translationId = draft.Text(
                    $"{id}.{index + 1}",
                    index == 0 ? name : $"{quality} {name.ToLowerInvariant()}"
                ),
                defaultComboBonusFraction = combo,
                requiredAmountToUpgrade = index + 1 < levels.Length ? 5 : -1,
                fishVariantDrawingConfigurationId = "none",
                icon = Asset("baits", id),
                enabled = true,
            };
            bait.targetRarity.AddRange(rarities);
            draft.Root.baitsTable.Add(bait);
        }
    }
}
