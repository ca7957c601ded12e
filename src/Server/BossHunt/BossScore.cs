using System.Globalization;
using Tarnhook.Protocol;
using Condition = Tarnhook.Protocol.BossHuntBossMedalConditionProto.BossHuntBossMedalConditionTypeProto;

namespace Tarnhook.Server.BossHunt;

/// <summary>What a fight with a boss is worth.</summary>
static class BossScore
{
    /// <summary>
    /// A caught one counts by its weight and by the combo, a lost one by what was taken from it. The bands stand in
    /// hundredths of the points that the boss is worth at most.
    /// </summary>
    public static int Of(
        BossHuntScoringProto bands,
        BossHuntBossProto boss,
        float weight,
        float combo,
        bool isCaught,
        uint hpLeft
    )
    {
        double share = isCaught
            ? Band(bands.weightGaps, (weight - boss.minWeight) / (boss.maxWeight - boss.minWeight))
                + Band(bands.comboGaps, combo)
            : Band(bands.hpGaps, 1 - Math.Min(1, hpLeft / (float)boss.hp)) * boss.noCatchPointsModifier;
        return (int)Math.Round(boss.maxPoints * share / 100);
    }

    static uint Band(List<BossHuntScoringGapProto> bands, float share) =>
        (bands.Find(band => share <= band.rangeMax) ?? bands[^1]).points;

    public static IEnumerable<string> Medals(
        List<BossHuntBossMedalProto> medals,
        BossHuntBossProto boss,
        float combo,
        bool isCaught
    )
    {
        return medals
            .Where(medal => boss.medals.Contains(medal.id!) && medal.conditions.TrueForAll(Holds))
            .OrderBy(medal => medal.priority)
            .Select(medal => medal.id!);

        // A combo is honoured only together with its catch.
        bool Holds(BossHuntBossMedalConditionProto condition) =>
            isCaught
            && (condition.type != Condition.COMBO || combo >= Number(condition.from) && combo < Number(condition.to));

        static float Number(string? text) => float.Parse(text ?? "0", CultureInfo.InvariantCulture);
    }
}
