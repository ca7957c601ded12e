using Tarnhook.Design.Content;
using Tarnhook.Design.Fisheries;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Gear;

/// <summary>Writes the rods, what their properties can be, and the licence of each water that carries them.</summary>
sealed class RodTables : IContentPart
{
    /// <summary>Rods of the same level that a rod takes to rise from this level; the last one rises no more.</summary>
    static readonly int[] needed = [1, 1, 2, 2, 3, 3, 0];

    public void Write(ContentDraft draft)
    {
        foreach (var property in RodProperties.All)
        {
            draft.Root.rodPropertyTable.Add(Property(draft, property));
            draft.Root.propertyRedrawPriceTable.Add(RedrawPrice(property.Id));
        }
        foreach (var kind in RodProperties.All.Select(p => p.Kind).Distinct())
            draft.Root.rodModificatorIconTable.Add(
                new() { id = kind.ToString(), defaultIcon = Asset("icons", RodProperties.Icon(kind)) }
            );
        foreach (var rarity in RodProperties.All.Select(p => p.Rarity).OfType<Rarity>())
            draft.Root.rodModificatorIconTable.Add(
                new()
                {
                    id = $"{RodModificatorTypeEnumProto.ROD_WEIGHT_MODIFICATOR}.{(RarityEnumProto)rarity}",
                    defaultIcon = Asset("icons", $"strength-weight-{rarity.ToString().ToLowerInvariant()}"),
                }
            );
        foreach (var character in Enum.GetValues<RodCharacter>())
            for (var level = 1; level <= needed.Length; level++)
                draft.Root.rodPropertiesBasketTable.Add(Basket(character, level));
        foreach (var rod in AllRods)
            draft.Root.rodTable.Add(Rod(draft, rod));
        foreach (var fishery in World.All)
        {
            var licence = Licence(draft, fishery);
            PerkTables.Write(draft, fishery, licence);
            draft.Root.extendedGearTable.Add(licence);
        }
    }

    static PropertyRedrawPriceProto RedrawPrice(string property) =>
        new()
        {
            id = property,
            singlePriceModel = Coins(1500),
            multiPriceModel = new()
            {
                id = "pearls",
                resource = "HARD_CURRENCY",
                price = 25,
                redraws = 5,
            },
        };

    static IEnumerable<RodDesign> AllRods => World.Packed is { } later ? Rods.All.Concat(later.Rods) : Rods.All;

    static RodProto Rod(ContentDraft draft, RodDesign rod)
    {
        var record = new RodProto
        {
            id = rod.Id,
            translationId = draft.Text(rod.Id, rod.Name),
            fishery = rod.Fishery,
            extendedGearId = rod.Fishery + ".licence",
            isDefault = rod.Character == RodCharacter.Strong,
            drawable = true,
            assetTemplates = new()
            {
                id = rod.Id,
                iconTemplate = Asset("rods", rod.Id + "-icon"),
                modelTemplate = Asset("rods", rod.Id),
                modelShortTemplate = Asset("rods", rod.Id),
                // With each star of the rod it has a golden mark more.
                lineTemplate = Asset("rods", "line-{l}"),
            },
        };
        for (var level = 1; level <= needed.Length; level++)
            record.levels.Add(
                new()
                {
                    propertyBasket = BasketId(rod.Character, level),
                    rodsRequiredForEvolve = needed[level - 1],
                    criticalStrikeChance = 0.02f * level,
                    comboBonus = 0.01f * level,
                }
            );
        return record;
    }

    static string BasketId(RodCharacter character, int level) => $"{character.ToString().ToLowerInvariant()}.{level}";

    /// <summary>What a new property of this level is drawn from: twice as often one that suits the rod.</summary>
    static RodPropertiesBasketProto Basket(RodCharacter character, int level)
    {
        var basket = new RodPropertiesBasketProto { id = BasketId(character, level) };
        foreach (var property in RodProperties.All.Where(p => p.FromLevel <= level))
            basket.properties.Add(new() { element = property.Id, weight = property.Suits == character ? 20 : 10 });
        return basket;
    }

    static RodPropertyProto Property(ContentDraft draft, RodPropertyDesign property)
    {
        var modifier = new RodModificatorProto
        {
            modificatorType = property.Kind,
            modificatorDisplay = RodModificatorDisplayEnumProto.ROD_DISPLAY_PERCENT,
            increaseBy = 0.01f,
            range = Range(property.Least, property.Most),
            showHackFactor = 1,
        };
        if (property.Rarity is { } rarity)
            modifier.raritiesList.Add((RarityEnumProto)rarity);
        return new()
        {
            id = property.Id,
            translationId = draft.Text(property.Id, property.Name),
            descriptionId = draft.Text(
                property.Id + ".description",
                property.Description + ". Rods bring {min} to {max}"
            ),
            rodModificator = modifier,
        };
    }

    static ExtendedGearProto Licence(ContentDraft draft, FisheryDesign fishery)
    {
        var own = AllRods.First(r => r.Fishery == fishery.Id && r.Character == RodCharacter.Strong).Id;
        var name = draft.Text(fishery.Id + ".licence", $"{fishery.Name} licence");
        return new()
        {
            id = fishery.Id + ".licence",
            basicTranslationId = name,
            premiumTranslationId = name,
            basicSmallIconAssetBundleEntry = Asset("rods", own + "-icon"),
            basicLargeIconAssetBundleEntry = Asset("rods", own + "-icon"),
            basicContestIconAssetBundleEntry = Asset("rods", own + "-icon"),
            basicGearModelAssetBundleEntry = Asset("rods", own),
            lineModelAssetBundleEntry = Asset("rods", "line-1"),
            premiumSmallIconAssetBundleEntry = Asset("rods", own + "-icon"),
            premiumLargeIconAssetBundleEntry = Asset("rods", own + "-icon"),
            premiumContestIconAssetBundleEntry = Asset("rods", own + "-icon"),
            premiumGearModelAssetBundleEntry = Asset("rods", own),
            premiumLineModelAssetBundleEntry = Asset("rods", "line-7"),
            gearPackIcon = Asset("rods", own + "-icon"),
            premiumUpgradePrice = Price(0, 200),
            profficiencyMultiplier = 2,
            minLevelToUnlockRods = Rods.OpenFromLevel,
        };
    }
}
