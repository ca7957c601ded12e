/*
 * Turns power score factors, bonuses and numbers into the phrase ids and texts that the models and
 * the toast show. SourceKey is the one place that maps a factor to a phrase, from which both the
 * title and the tooltip id are made. The public number methods that take a format meet in Format,
 * which chooses the converter; plain scores end in FormatPowerScorePoints.
 */
using System.Globalization;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.PowerScore;

/// <summary>How a number of the power score is written.</summary>
public enum PowerScoreFormat
{
    SCORE = 0,
    PERCENTAGE = 1,
    MULTIPLIER = 2,
}

/// <summary>The power score in words, the same everywhere.</summary>
public static class PowerScoreUtils
{
    /// <summary>
    /// Adds a suffix to the shared key: XP gives "powerscore_power_requirements_lures_header". A
    /// factor without a key gets the general name for power, so a title is never empty.
    /// </summary>
    public static string SourceTypeToTitleId(PowerScoreFactor factor) =>
        SourceKey(factor) is { Length: > 0 } key ? $"{key}_header" : "powerscore_power_name";

    /// <summary>
    /// The bare key is the tooltip id. Unlike the title it has no fallback, so a factor without a
    /// key gives an empty string, and the caller has to allow for that.
    /// </summary>
    public static string SourceTypeToTooltipId(PowerScoreFactor factor) => SourceKey(factor);

    /// <summary>
    /// Returns an empty string for a bonus without a phrase. A new bonus needs a line here and in
    /// the tooltip switch below.
    /// </summary>
    public static string BonusTypeToTitleId(PowerScoreBonus bonus) =>
        bonus switch
        {
            PowerScoreBonus.DREAM_FISHING_CHANCE => "powerscore_power_bonus_dreamfishing",
            PowerScoreBonus.DAMAGE => "dps_all",
            PowerScoreBonus.MAX_COMBO => "powerscore_power_bonus_combo_bonus",
            _ => "",
        };

    public static string BonusTypeToTooltipId(PowerScoreBonus bonus) =>
        bonus switch
        {
            PowerScoreBonus.DREAM_FISHING_CHANCE => "powerscore_power_bonus_explanation_dreamfishing",
            PowerScoreBonus.DAMAGE => "powerscore_power_bonus_explanation_damage",
            PowerScoreBonus.MAX_COMBO => "powerscore_power_bonus_explanation_combo_bonus",
            _ => "",
        };

    /// <summary>
    /// A negative number keeps its own minus here; only the plus is left out.
    /// </summary>
    public static string FormatPoints(double points, PowerScoreFormat format, bool shorten) =>
        Format(points, format, shorten, withSign: false);

    /// <summary>With a plus in front of what is not negative.</summary>
    public static string FormatPointsWithSign(double points, PowerScoreFormat format, bool shorten) =>
        Format(points, format, shorten, withSign: true);

    /// <summary>What something adds, with its unit: where no heading says that it is power.</summary>
    public static string More(double points) =>
        Phrasel.GetPhrasel("power.more", FormatPoints(points, PowerScoreFormat.SCORE, shorten: false));

    /// <param name="shorten">To three digits, as in "12.3K".</param>
    public static string FormatPowerScorePoints(double points, bool shorten) =>
        shorten
            ? TextFormatUtils.GetRoundedFormat(points, 3)
            : Math.Floor(points).ToString("N0", CultureInfo.CurrentCulture);

    /// <summary>
    /// Percentages and multipliers ignore shorten, and multipliers ignore withSign too. The value
    /// must already be in display units: 25 for 25 percent, as PowerScoreSourceModel and
    /// PowerScoreBonusModel prepare it.
    /// </summary>
    static string Format(double points, PowerScoreFormat format, bool shorten, bool withSign)
    {
        // Zero counts as signed, so it gets the plus. Negative numbers go the unsigned way, as
        // their minus comes from the number format.
        var signed = withSign && points >= 0;
        var values = Phrasel.Values;
        // At least one digit before the point and at most two after it: 12 stays "12", and 0.256
        // becomes "0.26". The separator follows the player's culture.
        string Short() => points.ToString("#0.##", CultureInfo.CurrentCulture);
        // The guarded score case must stand before the general one. There 120.9 without shortening
        // loses its fraction and is written as 120.
        return format switch
        {
            PowerScoreFormat.PERCENTAGE => (signed ? values.AddPercentConverter : values.PercentConverter).Convert(
                Short()
            ),
            PowerScoreFormat.MULTIPLIER => values.StreakConverter.Convert(Short()),
            _ when signed => values.BiggerAmountConverter.Convert(FormatPowerScorePoints(points, shorten)),
            _ => FormatPowerScorePoints(points, shorten),
        };
    }

    /// <summary>
    /// The phrase ids name what the player sees, not the factor: ELO is trophies and STARS is the
    /// collection. Another factor added here needs both the bare phrase and the one ending in
    /// "_header".
    /// </summary>
    static string SourceKey(PowerScoreFactor factor) =>
        factor switch
        {
            PowerScoreFactor.XP => "powerscore_power_requirements_lures",
            PowerScoreFactor.ELO => "powerscore_power_requirements_trophies",
            PowerScoreFactor.STARS => "powerscore_power_requirements_collection",
            PowerScoreFactor.LICENSE => "powerscore_power_requirements_licences",
            PowerScoreFactor.RODS => "powerscore_power_requirements_rods",
            PowerScoreFactor.SKILL_TREE => "powerscore_power_requirements_skills",
            PowerScoreFactor.VILLAGE => "powerscore_power_requirements_village",
            PowerScoreFactor.CLAN_LEAGUES => "powerscore_power_requirements_clan_leagues",
            PowerScoreFactor.FISH_RANK => "powerscore_power_requirements_fish_ranking",
            _ => "",
        };
}
