using Tarnhook.Protocol;
using Tarnhook.Server.State;
using static Tarnhook.Protocol.FisheryPowerFactorScore;

namespace Tarnhook.Server.Boats;

/// <summary>How strong a player is in one water: the design says what each thing counts.</summary>
static class WaterPower
{
    /// <summary>Points by what brings them here, in the order in which they are shown.</summary>
    public static Dictionary<Factor, long> Of(Player player, FisheryPowerSettingsProto settings)
    {
        var content = player.World.Content;
        var water = settings.fisheryId;
        Dictionary<Factor, long> points = [];
        if (settings.luresSettings is { enabled: true } lures)
            points[Factor.LURES] = Points(
                lures.pointWeight,
                content
                    .Lures.Where(lure => lure.fisheryId == water)
                    .Sum(lure => WeightOf(lures, lure.rank, player.LureBox.Find(lure.id)?.Level ?? 0))
            );
        if (settings.starMeterSettings is { enabled: true } stars)
            points[Factor.STARS] = Points(stars.pointWeight, player.Stars.StarsIn(content.Fisheries[water]));
        if (settings.rodsSettings is { enabled: true } rods)
            points[Factor.RODS] = Points(
                rods.pointWeight,
                player
                    .RodRack.Rods.Where(rod => content.Rods[rod.Kind].fishery == water)
                    .Select(rod => rod.Level)
                    .DefaultIfEmpty()
                    .Max()
            );
        if (settings.licencesSettings is { enabled: true } licences)
            points[Factor.LICENCE] = Points(
                licences.pointWeight,
                player.Licences.Waters.GetValueOrDefault(water)?.Perks.Count ?? 0
            );
        if (settings.skillTreesSettings is { enabled: true } skills)
            points[Factor.SKILLS] = Points(
                skills.pointWeight * skills.skillTokenValue,
                player.SkillBook.SpentIn(water)
            );
        return points;
    }

    static long Points(double each, double amount) => (long)(each * amount);

    /// <summary>A lure for any fish counts as one for a common fish.</summary>
    static double WeightOf(FisheryPowerLuresSettingsProto settings, string? rank, int level) =>
        (
            settings.rarityWeights.Find(each => each.rarity.ToString() == rank)
            ?? settings.rarityWeights.Find(each => each.rarity == RarityEnumProto.COMMON)
        )
            ?.levelWeights.FindLast(each => each.level <= level)
            ?.weight
        ?? 0;

    /// <summary>The highest step that so many points reach; 0 below the first.</summary>
    public static int LevelAt(FisheryPowerSettingsProto settings, long points) =>
        settings.levels.Where(level => level.threshold <= points).Select(level => level.level).DefaultIfEmpty().Max();
}
