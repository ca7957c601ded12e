using Tarnhook.Design.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Design.Shop;

/// <summary>Writes what a lure costs that somebody lacks in a duel: as much as a helper, the rarer the more.</summary>
sealed class LureBuyTables : IContentPart
{
    const int Cheapest = 4;

    public void Write(ContentDraft draft)
    {
        var settings = draft.Root.lureInstantBuySettings = new() { enabled = true };
        foreach (var (step, rarity) in Enum.GetValues<RarityEnumProto>().Index())
            settings.lureInstantBuy.Add(
                new()
                {
                    id = Id(rarity),
                    enabled = rarity <= RarityEnumProto.LEGENDARY,
                    price = new()
                    {
                        id = "pearls",
                        resource = "HARD_CURRENCY",
                        price = Cheapest + 2 * step,
                    },
                }
            );
        foreach (var lure in draft.Root.lureTable)
            if (
                Enum.TryParse<RarityEnumProto>(
                    draft.Root.fishTable.Find(fish => fish.id == lure.fishId)?.rank,
                    out var rarity
                )
            )
                lure.lureInstantBuySettingsId = Id(rarity);
    }

    static string Id(RarityEnumProto rarity) => "lure." + rarity.ToString().ToLowerInvariant();
}
