using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.PowerScore;

/// <summary>How the power score comes about; the design says what each thing counts.</summary>
static class Formula
{
    static readonly PowerScoreSettingsProto none = new() { experienceSettings = new(), villageSettings = new() };

    /// <summary>Where a design does without it nothing counts, and nobody has any.</summary>
    public static PowerScoreSettingsProto SettingsOf(GameContent content) =>
        content.Root.powerScoreGlobalSettings is { enabled: true } all
            ? content.Root.powerScoreSettingsTable.Find(each => each.id == all.powerScoreSettingsId) ?? none
            : none;

    /// <summary>In the order in which the window shows them.</summary>
    public static IEnumerable<Factor> Of(Player player)
    {
        var settings = SettingsOf(player.World.Content);
        if (settings.experienceSettings is { enabled: true } experience)
            yield return Limited(
                PowerScoreFactor.XP,
                experience.pointWeight * Experience(player.World.Content, player.Profile.Level)
                    + experience.pointWeight * player.Wallet[Account.Wallet.Experience],
                experience.maxPoints
            );
        if (settings.starMeterSettings is { enabled: true } stars)
            yield return Limited(PowerScoreFactor.STARS, stars.pointWeight * player.Stars.Stars, stars.maxPoints);
        if (settings.rodsSettings is { enabled: true } rods)
            yield return Limited(PowerScoreFactor.RODS, Rods(player, rods), rods.maxPoints);
        if (settings.villageSettings is { enabled: true } village && player.World.Content.Has("village"))
            yield return Limited(PowerScoreFactor.VILLAGE, player.Village.Power, village.maxPoints);
        foreach (var type in player.World.Features.Parts.Where(type => type.IsAssignableTo(typeof(IPower))))
            if (player.Part(type) is IPower power && Most(settings, power.Factor) is { } most)
                yield return Limited(power.Factor, power.Power, most);
        if (settings.eloModifierSettings is { enabled: true } elo)
            yield return new(
                PowerScoreFactor.ELO,
                ShareOf(settings, player.DuelBook.Trophies),
                elo.maxValue,
                IsShare: true
            );
    }

    /// <summary>What the others add up to, and the share of the trophies on top.</summary>
    public static long Sum(IReadOnlyDictionary<PowerScoreFactor, double> factors) =>
        (long)(
            factors.Where(each => each.Key != PowerScoreFactor.ELO).Sum(each => each.Value)
            * factors.GetValueOrDefault(PowerScoreFactor.ELO, 1)
        );

    /// <summary>By how much all else counts more for these trophies.</summary>
    static double ShareOf(PowerScoreSettingsProto settings, int trophies) =>
        settings.eloModifierSettings is { enabled: true } elo ? Share(elo.modifierFunction!, trophies) : 1;

    /// <summary>By how much the score grows with so many more points of whatever is no trophy.</summary>
    public static double Gain(Player player, double points) =>
        Math.Round(points * ShareOf(SettingsOf(player.World.Content), player.DuelBook.Trophies));

    /// <summary>What people have beside their lures, for each of their levels: measured with simulated players.</summary>
    const double UsualBesides = 400;

    /// <summary>Of somebody from the crowd: he has done more or less beside his lures.</summary>
    public static long Of(Angler angler, GameContent content)
    {
        var settings = SettingsOf(content);
        if (settings.experienceSettings is not { enabled: true } experience)
            return 0;
        double besides = angler.Level * UsualBesides * (0.6 + 0.9 * angler.Dice("power").Fraction());
        return (long)(
            (Experience(content, angler.Level) * experience.pointWeight + besides) * ShareOf(settings, angler.Trophies)
        );
    }

    /// <summary>The step that this score has reached, and the one after it; the last one twice.</summary>
    public static (PointProto Now, PointProto Next) Reached(PowerScoreBonusSettingsProto bonus, long score)
    {
        var steps = bonus.bonusFunction!.points;
        int at = steps.FindLastIndex(step => step.x <= score);
        return (steps[Math.Max(0, at)], steps[Math.Min(at + 1, steps.Count - 1)]);
    }

    /// <summary>All that had to be earned for this level.</summary>
    static double Experience(GameContent content, int level) =>
        Enumerable.Range(1, level).Sum(each => content.ExperienceFor(each) ?? 0);

    /// <summary>The best rod of each water: spare ones help nobody.</summary>
    static double Rods(Player player, PowerScoreRodsSettingsProto settings) =>
        player
            .RodRack.Rods.GroupBy(rod => player.World.Content.Rods[rod.Kind].fishery)
            .Sum(rods => Weight(settings.rodLevelWeights, rods.Max(rod => rod.Level)));

    public static double Weight(List<PowerScoreLevelWeightProto> weights, int level) =>
        weights.FindLast(each => each.level <= level)?.weight ?? 0;

    static double? Most(PowerScoreSettingsProto settings, PowerScoreFactor factor) =>
        factor switch
        {
            PowerScoreFactor.LICENSE when settings.licencesSettings is { enabled: true } own => own.maxPoints,
            PowerScoreFactor.SKILL_TREE when settings.skillTreesSettings is { enabled: true } own => own.maxPoints,
            PowerScoreFactor.CLAN_LEAGUES when settings.clanLeaguesSettings is { enabled: true } own => own.maxPoints,
            PowerScoreFactor.FISH_RANK when settings.fishRankSettings is { enabled: true } own => own.maxPoints,
            _ => null,
        };

    static Factor Limited(PowerScoreFactor factor, double points, double most) =>
        new(factor, Math.Min(Math.Floor(points), most), most);

    static double Share(TabularisedFunctionProto curve, double at)
    {
        var points = curve.points;
        for (int i = 1; i < points.Count; i++)
            if (at < points[i].x)
                return points[i - 1].y
                    + (points[i].y - points[i - 1].y) * (at - points[i - 1].x) / (points[i].x - points[i - 1].x);
        return points[^1].y;
    }
}
