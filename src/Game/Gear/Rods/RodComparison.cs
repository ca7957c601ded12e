using Tarnhook.Localization;
using Tarnhook.Player;

namespace Tarnhook.Gear;

/// <summary>What changes when all lures of a water are fished with one rod.</summary>
static class RodComparison
{
    /// <summary>For less than this share nobody changes.</summary>
    const float Least = .02f;

    /// <returns>Above 0 when it is better than the rods that the lures are on now; 0 for as good.</returns>
    public static float GainOf(RodModel rod, IReadOnlyCollection<RodModel> rods, IReadOnlyCollection<LureModel> lures)
    {
        float gain = lures
            .Select(lure =>
                rods.FirstOrDefault(other => other.IsLureAssigned(lure.Id)) is { } used
                    ? WorthWith(rod, lure) - WorthWith(used, lure)
                    : 0
            )
            .DefaultIfEmpty(0)
            .Average();
        return MathF.Abs(gain) < Least ? 0 : gain;
    }

    /// <summary>The one that would catch most; none while nothing is better than what is in use.</summary>
    /// <returns>
    /// Its name too, and whether the rod in use is called the same: nobody is to look for the difference between a name and
    /// the same name.
    /// </returns>
    public static (RodModel Rod, string Name, bool HasSameName)? FindBetter(
        IReadOnlyCollection<RodModel> rods,
        IReadOnlyCollection<LureModel> lures
    )
    {
        var (best, gain) = rods.Select(rod => (Rod: rod, Gain: GainOf(rod, rods, lures)))
            .DefaultIfEmpty()
            .MaxBy(each => each.Gain);
        return gain > 0
            ? (best, Phrasel.GetPhrasel(best.TranslationId), InUse(rods, lures)?.TranslationId == best.TranslationId)
            : null;
    }

    /// <summary>The rod with the lure that is on the line, else the one that most lures are fished with.</summary>
    public static RodModel? InUse(IReadOnlyCollection<RodModel> rods, IReadOnlyCollection<LureModel> lures) =>
        lures.FirstOrDefault(lure => lure.IsEquipped) is { } onLine
        && rods.FirstOrDefault(rod => rod.IsLureAssigned(onLine.Id)) is { } first
            ? first
            : rods.Where(rod => rod.HasAvailableLureAssigned).MaxBy(rod => rod.AvailableAssignedLures.Count);

    /// <summary>Strengths for other fish are of no use.</summary>
    static float WorthWith(RodModel rod, LureModel lure) =>
        rod.Properties.Where(property => property.IsActiveForFish(lure)).Sum(property => property.RawValue)
        + (rod.CurrentLevel?.CriticalStrikeChance ?? 0)
        + (rod.CurrentLevel?.ComboBonus ?? 0);
}
