using Tarnhook.Protocol;
using Tarnhook.Server.State;
using static Tarnhook.Protocol.FisheryPowerFactorScore;

namespace Tarnhook.Server.Boats;

/// <summary>How strong a player is in one water: the design says what each thing counts.</summary>
static class WaterPower
{
    /// <summary>Points by what brings them, in the order in which they are shown.</summary>
    public static Dictionary<Factor, long> Of(Player player, FisheryPowerSettingsProto settings)
    {
        var content = player.World.Content;
        var water = settings.fisheryId;
        return new()
        {
            [Factor.LURES] = Points(
                settings.luresSettings!.pointWeight,
                content
                    .Lures.Where(lure => lure.fisheryId == water)
                    .Sum(lure => WeightOf(settings.luresSettings, lure.rank, player.LureBox.Find(lure.id)?.Level ?? 0))
            ),
            [Factor.STARS] = Points(
                settings.starMeterSettings!.pointWeight,
                player.Stars.StarsIn(content.Fisheries[water])
            ),
            [Factor.RODS] = Points(
                settings.rodsSettings!.pointWeight,
                player
                    .RodRack.Rods.Where(rod => content.Rods[rod.Kind].fishery == water)
                    .Select(rod => rod.Level)
                    .DefaultIfEmpty()
                    .Max()
            ),
            [Factor.LICENCE] = Points(
                settings.licencesSettings!.pointWeight,
                player.Licences.Waters.GetValueOrDefault(water)?.Perks.Count ?? 0
            ),
            [Factor.SKILLS] = Points(
                settings.skillTreesSettings!.pointWeight * settings.skillTreesSettings.skillTokenValue,
                player.SkillBook.SpentIn(water)
            ),
        };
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
