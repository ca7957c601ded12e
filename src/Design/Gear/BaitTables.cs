using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Gear;

/// <summary>
/// Writes the baits: used up one a fish, they add to the combo, and may bring a fish in colours of its own. Five of a
/// kind make one of the next level.
/// </summary>
sealed class BaitTables : IContentPart
{
    static readonly (string Id, string Name, RarityEnumProto[] For)[] baits =
    [
        ("worm", "Worm", [RarityEnumProto.COMMON, RarityEnumProto.RARE]),
        ("shrimp", "Shrimp", [RarityEnumProto.EPIC, RarityEnumProto.MYTHICAL]),
        ("squid", "Moonlit squid", [RarityEnumProto.LEGENDARY]),
    ];

    /// <param name="Gold">How often it brings a fish in gold,</param>
    /// <param name="Moonlight">and how often one in moonlight, which is rarer.</param>
    sealed record Level(string Name, float Combo, float Gold, float Moonlight)
    {
        public float Any => Gold + Moonlight;
    }

    static readonly Level[] levels =
    [
        new("Fresh", .1f, .1f, 0),
        new("Choice", .2f, .15f, .05f),
        new("Golden", .35f, .2f, .15f),
    ];

    public void Write(ContentDraft draft)
    {
        draft.Root.fishVariantsSettings = new()
        {
            variantsEnabled = true,
            variantToRecommendedBait =
            {
                new() { variantId = Variants.Gold, baitLevel = 1 },
                new() { variantId = Variants.Moonlight, baitLevel = 3 },
            },
        };
        foreach (var (index, level) in levels.Index())
            WriteLevel(draft, index + 1, level);
        foreach (var (id, name, rarities) in baits)
        foreach (var (index, level) in levels.Index())
        {
            var bait = new BaitProto
            {
                id = $"{id}.{index + 1}",
                level = (uint)index + 1,
                translationId = draft.Text(
                    $"{id}.{index + 1}",
                    index == 0 ? name : $"{level.Name} {name.ToLowerInvariant()}"
                ),
                defaultComboBonusFraction = level.Combo,
                fishVariantChance = level.Any,
                requiredAmountToUpgrade = index + 1 < levels.Length ? 5 : -1,
                fishVariantDrawingConfigurationId = Draws(index + 1),
                icon = Asset("baits", id),
                enabled = true,
            };
            bait.targetRarity.AddRange(rarities);
            draft.Root.baitsTable.Add(bait);
        }
    }

    static string Draws(int level) => $"bait.{level}";

    static void WriteLevel(ContentDraft draft, int number, Level level)
    {
        draft.Root.baitLevelsTable.Add(
            new()
            {
                id = $"bait.{number}",
                level = (uint)number,
                translationId = draft.Text($"bait.level.{number}", level.Name),
                chancesForVariant1 = level.Gold,
                chancesForVariant2 = level.Moonlight,
            }
        );
        const int Parts = 100;
        draft.Root.fishVariantsDrawingConfigurationsTable.Add(
            new()
            {
                id = Draws(number),
                drawingWeights =
                {
                    new() { variantId = Variants.Gold, weight = (int)MathF.Round(level.Gold * Parts) },
                    new() { variantId = Variants.Moonlight, weight = (int)MathF.Round(level.Moonlight * Parts) },
                },
            }
        );
    }
}

/// <summary>The colours in which any fish can come. The texts know them by these ids.</summary>
static class Variants
{
    public const string Gold = "variant_1",
        Moonlight = "variant_2";
}
