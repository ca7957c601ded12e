using Tarnhook.Design.Content;
using Tarnhook.Design.Fisheries;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Gear;

/// <summary>
/// Writes what practice in a water brings: fish tire sooner, and places open for perks, each of them a bonus for one
/// of the species that live there.
/// </summary>
static class PerkTables
{
    /// <summary>Points caught in the water until the place opens, and how much sooner fish tire from then on.</summary>
    static readonly (int Proficiency, double Damage, bool Premium)[] places =
    [
        (0, 0, false),
        (8000, 0.04, false),
        (30000, 0.08, true),
    ];

    /// <summary>Coins for the first water: two minutes of fishing there.</summary>
    static readonly (string Id, int Perks, int Coins, int Pearls)[] draws = [("one", 1, 330, 0), ("three", 3, 0, 15)];

    static List<string> WriteDraws(ContentDraft draft, FisheryDesign fishery) =>
        [
            .. draws.Select(each =>
            {
                var id = $"{fishery.Id}.draw.{each.Id}";
                draft.Root.extendedGearShuffleTable.Add(
                    new()
                    {
                        id = id,
                        amount = each.Perks,
                        freeIfEmpty = each.Perks == 1,
                        price = Price((int)(each.Coins * fishery.Wealth) / 10 * 10, each.Pearls),
                    }
                );
                return id;
            }),
        ];

    public static void Write(ContentDraft draft, FisheryDesign fishery, ExtendedGearProto licence)
    {
        var perks = fishery.Species.Select(s => Perk(draft, s)).ToList();
        draft.Root.extendedGearPerkTable.AddRange(perks);
        licence.perksShuffle = new();
        licence.perksShuffle.perks.AddRange(perks.Select(p => p.id));
        licence.perksShuffle.shuffles.AddRange(WriteDraws(draft, fishery));

        foreach (var (index, (proficiency, damage, premium)) in places.Index())
        {
            var place = new ExtendedGearUpgradeProto
            {
                id = $"{fishery.Id}.place{index + 1}",
                profficiencyNeeded = (int)(proficiency * fishery.Wealth),
                damageBonus = (float)damage,
            };
            place.perk.AddRange(perks.Select(p => p.id));
            draft.Root.extendedGearUpgradeTable.Add(place);
            licence.upgrades.Add(new() { upgradeId = place.id, isAvailableForBasic = !premium });
            licence.premiumUpgrades.Add(place.id);
        }
        licence.eventUpgrades.Add(Lent(draft, PlaceOfDerby(fishery), perks));
        licence.subscriptionUpgrades.Add(Lent(draft, PlaceOfClub(fishery), perks));
        licence.boatUpgrades.Add(Lent(draft, PlaceOfBoat(fishery), perks));
    }

    /// <summary>Open as long as a derby is on. The perk in it waits for the next one.</summary>
    public static string PlaceOfDerby(FisheryDesign fishery) => fishery.Id + ".place.derby";

    /// <summary>For members of the anglers' club.</summary>
    public static string PlaceOfClub(FisheryDesign fishery) => fishery.Id + ".place.club";

    /// <summary>For who has a strong boat there.</summary>
    public static string PlaceOfBoat(FisheryDesign fishery) => fishery.Id + ".place.boat";

    static string Lent(ContentDraft draft, string id, List<ExtendedGearPerkProto> perks)
    {
        var place = new ExtendedGearUpgradeProto { id = id };
        place.perk.AddRange(perks.Select(perk => perk.id));
        draft.Root.extendedGearUpgradeTable.Add(place);
        return id;
    }

    static ExtendedGearPerkProto Perk(ContentDraft draft, SpeciesDesign species) =>
        new()
        {
            id = species.Id + ".perk",
            translationId = draft.Text(species.Id + ".perk", $"{species.Name} expert"),
            rarity = (PerkRarityEnumProto)species.Rarity,
            drawProbability = (float)Catches.Chance(species.Rarity),
            iconAssetBundleEntry = Asset("fish", species.Id + "-icon"),
            conditions =
            {
                new ExtendedGearPerkConditionProto
                {
                    conditionType = ExtendedGearPerkConditionTypeEnumProto.GPC_FISH,
                    value = species.Id,
                },
            },
            effects =
            {
                Effect(ExtendedGearPerkEffectTypeEnumProto.GPE_FISH_PROBABILITY, 0.05, 0.25),
                Effect(ExtendedGearPerkEffectTypeEnumProto.GPE_FISH_WEIGHT, 0.02, 0.08),
                Effect(ExtendedGearPerkEffectTypeEnumProto.GPE_ROD_DAMAGE, 0.03, 0.12),
            },
        };

    public static ExtendedGearPerkEffectProto Effect(
        ExtendedGearPerkEffectTypeEnumProto type,
        double min,
        double max
    ) =>
        new()
        {
            effectType = type,
            effectProperties = Range(min, max),
            increaseBy = 0.01f,
        };
}
