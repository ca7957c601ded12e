using Tarnhook.Design.Content;
using Tarnhook.Design.Fisheries;
using Tarnhook.Protocol;
using Tarnhook.Rules.Catches;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Gear;

/// <summary>Writes a lure for each species and one of its own for each water, with their steps.</summary>
sealed class LureTables : IContentPart
{
    public void Write(ContentDraft draft)
    {
        foreach (var fishery in World.All)
        {
            var own = Lure(
                draft,
                fishery,
                fishery.Id,
                $"{fishery.Name} lure",
                null,
                "fishery.lure",
                LureLadder.ShareOfAnyFish
            );
            own.navigationPopup = LureWays.ToOwnLure(fishery);
            draft.Root.lureTable.Add(own);
            foreach (var species in fishery.Species)
                draft.Root.lureTable.Add(
                    Lure(
                        draft,
                        fishery,
                        species.Id,
                        species.Lure.Name,
                        species.Rarity,
                        species.Id,
                        step => LureLadder.Share(species, step)
                    )
                );
            if (fishery.Mystery is { } mystery)
                draft.Root.lureTable.Add(Mysterious(draft, fishery, mystery));
        }

        var stars = new StarsPerLureUpgradeLevelProto { id = "default" };
        for (var step = 0; step < LureLadder.Steps.Count; step++)
            stars.lureLevels.Add(new() { lureLevel = step, stars = step + 1 });
        draft.Root.starsPerLureUpgradeLevelTable.Add(stars);
        draft.Root.sellSettings = new()
        {
            sellLuresEnabled = true,
            sellSkillTokensEnabled = true,
            sellInBoostersEnabled = true,
        };
    }

    /// <summary>
    /// A few cards show what it is, and then it is good for as many fish; each further card for one more. It does not grow:
    /// what bites on it is large from the start.
    /// </summary>
    static LureProto Mysterious(ContentDraft draft, FisheryDesign fishery, SpeciesDesign species)
    {
        var lure = new LureProto
        {
            id = species.Id + ".lure",
            translationId = draft.Text(species.Id + ".lure", species.Lure.Name),
            rank = fishery.RankOf(species),
            fishId = species.Id,
            fisheryId = fishery.Id,
            isConsumable = true,
            largeIconAssetBundleEntry = Asset("lures", species.Id),
            modelAssetBundleEntry = Asset("lures", species.Id),
        };
        var step = LureLadder.Steps[^4];
        foreach (var isUncovered in (bool[])[false, true])
        {
            var id = $"{lure.id}.{lure.listOfUpgrades.Count + 1}";
            lure.listOfUpgrades.Add(id);
            draft.Root.lureUpgradeTable.Add(
                new()
                {
                    id = id,
                    fusionQuantity = isUncovered ? MysteryTables.Cards : 0,
                    usesGain = isUncovered ? MysteryTables.Cards : 0,
                    fusionPrice = Price(0, 0),
                    // It costs no coins, so it brings no more than the first step of a common one.
                    fuseExpReward = isUncovered ? LureLadder.Experience(fishery, null, LureLadder.Steps[1]) : 0,
                    meanWeight = FishWeight.ParameterFor(
                        (float)LureLadder.Share(species, step),
                        (float)LureLadder.Deviation,
                        (float)LureLadder.Least,
                        0
                    ),
                    weightStandardDeviation = (float)LureLadder.Deviation,
                    probablity = 1,
                }
            );
        }
        return lure;
    }

    static LureProto Lure(
        ContentDraft draft,
        FisheryDesign fishery,
        string name,
        string english,
        Rarity? rarity,
        string fish,
        Func<LureStep, double> share
    )
    {
        var lure = new LureProto
        {
            id = name + ".lure",
            translationId = draft.Text(name + ".lure", english),
            rank = rarity?.ToString().ToUpperInvariant() ?? "BASIC",
            fishId = fish,
            fisheryId = fishery.Id,
            sellPrice = Coins((int)(15 * LureLadder.Cost(rarity) * fishery.Wealth)),
            largeIconAssetBundleEntry = Asset("lures", name),
            modelAssetBundleEntry = Asset("lures", name),
        };
        foreach (var (index, step) in LureLadder.Steps.Index())
        {
            var id = $"{lure.id}.{index + 1}";
            lure.listOfUpgrades.Add(id);
            var coins = LureLadder.Price(fishery, rarity, step);
            draft.Root.lureUpgradeTable.Add(
                new()
                {
                    id = id,
                    fusionQuantity = step.Copies,
                    fusionPrice = Price(coins, coins / LureLadder.CoinsForPearl(fishery, step)),
                    fuseExpReward = LureLadder.Experience(fishery, rarity, step),
                    meanWeight = FishWeight.ParameterFor(
                        (float)share(step),
                        (float)LureLadder.Deviation,
                        (float)LureLadder.Least,
                        0
                    ),
                    weightStandardDeviation = (float)LureLadder.Deviation,
                    probablity = 1,
                }
            );
        }
        return lure;
    }
}
