using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Rules.Gear;

namespace Tarnhook.Gear;

/// <param name="IsInUse">It is on the line already, but other lures are fished with others.</param>
/// <param name="HasSameName">
/// As the rod in use: nobody is to look for the difference between a name and the same name.
/// </param>
/// <param name="Why">What it does better above all, in two words.</param>
sealed record BetterRod(RodModel Rod, string Name, bool IsInUse, bool HasSameName, string Why);

/// <summary>What changes when all lures of a water are fished with one rod.</summary>
static class RodComparison
{
    /// <returns>Above 0 when it is better than the rods that the lures are on now; 0 for as good.</returns>
    public static float GainOf(RodModel rod, IReadOnlyCollection<RodModel> rods, IReadOnlyCollection<LureModel> lures)
    {
        float gain = lures.Count == 0 ? 0 : Differences(rod, rods, lures).Sum(each => each.Worth) / lures.Count;
        return MathF.Abs(gain) < RodWorth.Least ? 0 : gain;
    }

    /// <summary>
    /// What the player reads. Also the least difference counts where it is the only one: he sees that it is there.
    /// </summary>
    /// <returns>1 for better, 0 for as good, -1 for worse; none where each has what the other lacks, and that comes to the same.</returns>
    public static int? Compare(RodModel rod, IReadOnlyCollection<RodModel> rods, IReadOnlyCollection<LureModel> lures)
    {
        // Of numbers that are all but equal.
        const float Nothing = 1e-6f;
        if (GainOf(rod, rods, lures) is not 0 and var gain)
            return MathF.Sign(gain);
        var strengths = Differences(rod, rods, lures)
            .GroupBy(each => each.Strength, each => each.Worth)
            .Select(each => each.Sum())
            .ToList();
        return (strengths.Exists(each => each > Nothing), strengths.Exists(each => each < -Nothing)) switch
        {
            (true, true) => null,
            (true, false) => 1,
            (false, true) => -1,
            _ => 0,
        };
    }

    /// <summary>The one that would catch most; none while nothing is worth a change.</summary>
    public static BetterRod? FindBetter(IReadOnlyCollection<RodModel> rods, IReadOnlyCollection<LureModel> lures)
    {
        int used = rods.Where(rod => rod.HasAvailableLureAssigned).Select(rod => rod.Level).DefaultIfEmpty().Max();
        var all = rods.Select(rod => (Rod: rod, Gain: GainOf(rod, rods, lures))).ToList();
        // Who has turned down a rod wants none that is worse.
        var refused = all.Where(each => each.Rod.IsPassedOver).Select(each => each.Gain).DefaultIfEmpty().Max();
        var (best, gain) = all.Where(each => each.Gain > refused && each.Gain > RodWorth.ToChange(each.Rod.Level, used))
            .DefaultIfEmpty()
            .MaxBy(each => each.Gain);
        if (gain <= 0)
            return null;
        var inUse = InUse(rods, lures);
        return new(
            best,
            Phrasel.GetPhrasel(best.TranslationId),
            best == inUse,
            best.TranslationId == inUse?.TranslationId,
            WhyOf(Differences(best, rods, lures))
        );
    }

    /// <summary>The player fishes all lures with this one: what would catch more is not advised to him again.</summary>
    public static void Prefer(RodModel rod, IReadOnlyCollection<RodModel> rods, IReadOnlyCollection<LureModel> lures)
    {
        float gain = GainOf(rod, rods, lures);
        foreach (var other in rods)
            other.IsPassedOver = other != rod && GainOf(other, rods, lures) >= gain;
    }

    /// <summary>What these lures gain above all by having come here from another rod.</summary>
    public static string WhyInsteadOf(RodModel before, RodModel rod, IEnumerable<LureModel> lures) =>
        WhyOf(lures.SelectMany(lure => Differences(rod, before, lure)));

    /// <summary>What the lures would lose above all by coming to this one: "fewer coins".</summary>
    public static string WhyNot(
        RodModel rod,
        IReadOnlyCollection<RodModel> rods,
        IReadOnlyCollection<LureModel> lures
    ) => Phrasel.GetPhrasel(WordsFor(Greatest(Differences(rod, rods, lures), sign: -1)).Less);

    /// <summary>The rod with the lure that is on the line, else the one that most lures are fished with.</summary>
    public static RodModel? InUse(IReadOnlyCollection<RodModel> rods, IReadOnlyCollection<LureModel> lures) =>
        lures.FirstOrDefault(lure => lure.IsEquipped) is { } onLine
        && rods.FirstOrDefault(rod => rod.IsLureAssigned(onLine.Id)) is { } first
            ? first
            : rods.Where(rod => rod.HasAvailableLureAssigned).MaxBy(rod => rod.AvailableAssignedLures.Count);

    /// <summary>What each strength gains or loses when the lures that hang on other rods come to this one.</summary>
    static IEnumerable<(RodModificatorTypeEnumProto? Strength, float Worth)> Differences(
        RodModel rod,
        IReadOnlyCollection<RodModel> rods,
        IReadOnlyCollection<LureModel> lures
    ) =>
        lures.SelectMany(lure =>
            rods.FirstOrDefault(other => other.IsLureAssigned(lure.Id)) is { } used && used != rod
                ? Differences(rod, used, lure)
                : []
        );

    static IEnumerable<(RodModificatorTypeEnumProto? Strength, float Worth)> Differences(
        RodModel rod,
        RodModel used,
        LureModel lure
    ) => WorthWith(rod, lure).Concat(WorthWith(used, lure).Select(each => (each.Strength, -each.Worth)));

    /// <summary>Strengths for other fish are of no use. The one without a kind is the combo of the rod's level.</summary>
    static IEnumerable<(RodModificatorTypeEnumProto? Strength, float Worth)> WorthWith(RodModel rod, LureModel lure)
    {
        foreach (var property in rod.Properties)
            if (property.Content is { Strength: var strength } && property.IsActiveForFish(lure))
                yield return (strength, RodWorth.Of(strength, callsAnyFish: lure.Fish is null) * property.RawValue);
        if (rod.CurrentLevel is not { } level)
            yield break;
        yield return (null, RodWorth.Combo * level.ComboBonus);
        yield return (
            RodModificatorTypeEnumProto.ROD_CRITICAL_STRIKE_MODIFICATOR,
            RodWorth.PerfectStrike * level.CriticalStrikeChance
        );
    }

    /// <summary>The greatest gain, in two words.</summary>
    static string WhyOf(IEnumerable<(RodModificatorTypeEnumProto? Strength, float Worth)> differences) =>
        Phrasel.GetPhrasel(WordsFor(Greatest(differences, sign: 1)).More);

    /// <param name="sign">-1 for the greatest loss.</param>
    static RodModificatorTypeEnumProto? Greatest(
        IEnumerable<(RodModificatorTypeEnumProto? Strength, float Worth)> differences,
        int sign
    ) => differences.GroupBy(each => each.Strength, each => each.Worth).MaxBy(each => sign * each.Sum())?.Key;

    static (string More, string Less) WordsFor(RodModificatorTypeEnumProto? strength) =>
        strength switch
        {
            RodModificatorTypeEnumProto.ROD_WEIGHT_MODIFICATOR => ("gear.why.weight", "gear.less.weight"),
            RodModificatorTypeEnumProto.ROD_SC_MODIFICATOR_PERCENT => ("gear.why.coins", "gear.less.coins"),
            RodModificatorTypeEnumProto.ROD_DPS_MODIFICATOR => ("gear.why.tires", "gear.less.tires"),
            RodModificatorTypeEnumProto.ROD_LINE_STRENGTH_MODIFICATOR => ("gear.why.line", "gear.less.line"),
            RodModificatorTypeEnumProto.ROD_VERY_BIG_FISH_CHANCE => ("gear.why.giants", "gear.less.giants"),
            RodModificatorTypeEnumProto.ROD_CHANCE_MODIFICATOR => ("gear.why.rare", "gear.less.rare"),
            RodModificatorTypeEnumProto.ROD_STRIKE_DAMAGE_MODIFICATOR => ("gear.why.strike", "gear.less.strike"),
            RodModificatorTypeEnumProto.ROD_CRITICAL_STRIKE_MODIFICATOR => ("gear.why.perfect", "gear.less.perfect"),
            _ => ("gear.why.combo", "gear.less.combo"),
        };
}
