using System.Collections;
using System.Reflection;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Tests;

/// <summary>Our design without some of its tables, as somebody leaves them out who wants a smaller game.</summary>
static class LeftOut
{
    /// <summary>What no game can do without.</summary>
    static readonly HashSet<string> needed =
    [
        // There is something to catch, and it is judged by its size and by how it was fought.
        "fisheryTable",
        "albumMaterialsTable",
        "fishTable",
        "fishSizeCategoriesTable",
        "fishSizeConfigTable",
        "fishSizeSettings",
        "fishRaritiesTable",
        "fishRarityColorsTable",
        "minigameTable",
        "sonarSettings",
        // It is caught with something, for which each water has its licence.
        "lureTable",
        "lureUpgradeTable",
        "rodTable",
        "rodPropertyTable",
        "propertyRedrawPriceTable",
        "rodModificatorIconTable",
        "extendedGearTable",
        "extendedGearUpgradeTable",
        "extendedGearShuffleTable",
        "extendedGearPerkTable",
        // Somebody begins, gets further, and doesn't meet everything on his first day.
        "settings",
        "startingPlayerTable",
        "levelTable",
        "lockFeatureTable",
        "resourceIconTable",
        // Everybody has a face, and each clan its crest.
        "vanityAvatarTable",
        "vanityFreeItems",
        "botVisualsTable",
        "clanAvatarTable",
        // Whatever is won comes in a pack.
        "packTable",
        "boosterTable",
        "boosterParamsTable",
        "shopBundleTable",
        // The game is shown so many times a second, and in one of the ways that are being tried.
        "qualityLevelTable",
        "abOptions",
        // Duels and clans have no switch, and everybody stands in a league.
        "leagueTable",
        "duelSettings",
        "clanSettings",
    ];

    /// <summary>Tables whose rows name each other: they go together.</summary>
    static readonly string[][] together =
    [
        ["achievementTable", "questTable"],
        ["arenaTable", "arenaFishSetupTable"],
        ["bingoTable", "bingoCardTable"],
        ["bonanzaEventTable", "bonanzaRoundDifficultyListTable"],
        ["bossHuntTable", "bossHuntSectionTable"],
        ["gearManagerSettings", "gearManagerScoreSettingsTable"],
        ["houseTable", "farmTable", "houseRequirementTable", "researchFieldTable", "researchFieldRequirementTable"],
        ["monsterTable", "monsterPointsDistributionTable"],
        ["offerPackTable", "defaultOfferpackPopupModelTable"],
        ["shopCategoryTable", "shopItemTable"],
        ["skillTreeTable", "fisheryPowerSettingsTable"],
        ["slotMachinesTable", "slotMachinesConfigsTable"],
    ];

    static readonly PropertyInfo[][] all =
    [
        .. typeof(GameModelProto)
            .GetProperties()
            .Where(each =>
                each.PropertyType.IsAssignableTo(typeof(IList))
                || each.PropertyType.IsAssignableTo(typeof(ProtoMessage))
            )
            .Where(each => !needed.Contains(each.Name))
            .GroupBy(
                each => Array.Find(together, some => some.Contains(each.Name))?[0] ?? each.Name,
                (_, some) => some.ToArray()
            ),
    ];

    /// <summary>Without any of them.</summary>
    public static GameContent All => Without(_ => true);

    /// <summary>The numbers of <see cref="Half"/>.</summary>
    public static IEnumerable<TheoryDataRow<int>> Halves =>
        Enumerable
            .Range(0, 2 * (int)Math.Ceiling(Math.Log2(all.Length)))
            .Select(number => new TheoryDataRow<int>(number));

    /// <summary>Half of them are there. Of any two each is missing in one of these designs while the other isn't.</summary>
    public static GameContent Half(int number) => Without(place => (place >> number / 2 & 1) == number % 2);

    static GameContent Without(Func<int, bool> isMissing) =>
        OtherDesign.With(design =>
        {
            foreach (var table in all.Where((_, place) => isMissing(place)).SelectMany(some => some))
                Drop(design, table);
        });

    static void Drop(GameModelProto design, PropertyInfo table)
    {
        if (table.GetValue(design) is IList rows)
            rows.Clear();
        else
            table.SetValue(design, null);
    }
}
