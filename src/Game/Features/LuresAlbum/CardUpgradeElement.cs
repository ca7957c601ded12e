using System.Globalization;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>What a lure does at one level and what the next one adds. It follows the lure, or keeps the level it had.</summary>
public sealed class CardUpgradeElement
{
    LureModel model = null!;
    int trackedLevel;
    bool track = true;

    public bool TrackModelLevel
    {
        get => track;
        set
        {
            track = value;
            if (value)
                trackedLevel = model.Level;
        }
    }

    /// <summary>Setting it keeps that level.</summary>
    public int Level
    {
        get => track ? model.Level : trackedLevel;
        set => (trackedLevel, track) = (value, false);
    }

    public bool HasNextUpgrade => Level < model.MaxLevel;
    public LureUpgradeContentModel CurrentUpgrade => model.Upgrades[Level];
    public LureUpgradeContentModel NextOrCurrentUpgrade => HasNextUpgrade ? model.Upgrades[Level + 1] : CurrentUpgrade;
    public float Weight => CurrentUpgrade.Weight;
    public float Probability => CurrentUpgrade.Probability;
    public float Xp => CurrentUpgrade.FusionExpReward;
    public int Stars => model.GetStarsAmountPerLevel(Level);
    public float NextWeightDelta => NextOrCurrentUpgrade.Weight - Weight;
    public float NextProbabilityDelta => NextOrCurrentUpgrade.Probability - Probability;
    public float NextPointsDelta => NextOrCurrentUpgrade.Points - CurrentUpgrade.Points;

    /// <summary>What the step itself brings.</summary>
    public float NextXpDelta => HasNextUpgrade ? NextOrCurrentUpgrade.FusionExpReward : 0;
    public int NextStarsDelta => HasNextUpgrade ? model.GetStarsAmountPerLevel(Level + 1) - Stars : 0;
    public bool HasNextWeightDelta => NextWeightDelta != 0;
    public bool HasNextProbabilityDelta => NextProbabilityDelta != 0;
    public bool HasNextXpDelta => NextXpDelta != 0;
    public bool HasNextStarsDelta => NextStarsDelta != 0;

    public void Setup(LureModel lure, int level, bool trackModelLevel)
    {
        model = lure;
        Level = level;
        TrackModelLevel = trackModelLevel;
    }

    public static string WeightFormatYEET(float weight, bool asDelta) =>
        AsDelta(Phrasel.Values.WeightConverter.Convert(weight), asDelta);

    public static string ProbabilityFormatYEET(float probability, bool asDelta) =>
        AsDelta(Phrasel.Values.PercentConverter.Convert((int)MathF.Round(probability)), asDelta);

    public static string XpFormatYEET(float xp, bool asDelta) =>
        AsDelta(Phrasel.Values.XpConverter.Convert(((int)xp).ToString("N0", CultureInfo.CurrentCulture)), asDelta);

    static string AsDelta(string text, bool asDelta) =>
        asDelta ? Phrasel.Values.BiggerAmountConverter.Convert(text) : text;
}
