/*
 * Holds what the power score details window shows: the sources of the score and the bonuses it
 * brings. PowerScoreDetailsModel starts empty and is filled by Update from a server reply, which
 * passes each factor and bonus on to a child model of its own. The children turn raw shares into
 * display units and choose the matching format, so that value and format must be read together.
 */
using Tarnhook.Assets;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.PowerScore;

/// <summary>What the player's power score is made of, and what it brings him.</summary>
public sealed class PowerScoreDetailsModel(PlayerProfileModel profile, PowerScoreSettingsContentModel? settings)
    : UpdatableModel
{
    public PlayerProfileModel ProfileModel => profile;
    public List<PowerScoreSourceModel> PowerScoreSources { get; } = [];
    public List<PowerScoreBonusModel> PowerScoreBonuses { get; } = [];

    /// <summary>The server has answered.</summary>
    public bool DetailsLoaded { get; private set; }

    /// <summary>
    /// May be called again with a newer reply. Children are matched to the reply by index, not by
    /// type, so the same child can stand for another factor afterwards.
    /// </summary>
    public void Update(PowerScoreGetMainWindowReply reply)
    {
        Lock();
        Fit(PowerScoreSources, reply.factors.Count);
        for (var i = 0; i < reply.factors.Count; i++)
            PowerScoreSources[i].Update(reply.factors[i], reply.currentTrophies);
        Fit(PowerScoreBonuses, reply.bonuses.Count);
        // The icon comes from the settings, not from the reply. It is null when there are no
        // settings or they have no entry for this bonus.
        for (var i = 0; i < reply.bonuses.Count; i++)
            PowerScoreBonuses[i]
                .Update(
                    reply.bonuses[i],
                    profile.PowerScoreModel.Points,
                    settings?.Bonuses.GetValueOrDefault(reply.bonuses[i].bonus)?.Icon
                );
        // Set before NotifyChanged, so that a listener reading it in response already sees the
        // filled lists.
        DetailsLoaded = true;
        NotifyChanged();
        Unlock();
    }

    /// <summary>
    /// Brings the list to the wanted length while keeping the objects already at its front. From 5
    /// to 3 the last two go; from 3 to 5 two blank ones are added, which the caller must then
    /// update.
    /// </summary>
    static void Fit<T>(List<T> list, int count)
        where T : new()
    {
        if (list.Count > count)
            list.RemoveRange(count, list.Count - count);
        while (list.Count < count)
            list.Add(new());
    }
}

/// <summary>Something that makes the player strong.</summary>
public sealed class PowerScoreSourceModel : UpdatableModel
{
    public PowerScoreFactor SourceType { get; private set; }
    public string TitleId => PowerScoreUtils.SourceTypeToTitleId(SourceType);
    public string DescriptionId => PowerScoreUtils.SourceTypeToTooltipId(SourceType);

    /// <summary>In hundredths when it is a share of the others.</summary>
    public double Value { get; private set; }
    public double MaxPoints { get; private set; }
    public PowerScoreFormat Format { get; private set; }
    public long TrophiesCount { get; private set; }

    public void Update(PowerScoreFactorState state, long trophies)
    {
        var isShare = state.isPercentageBasedFormat;
        // A share arrives as a factor around 1 and is shown as the percentage above it: 1.25
        // becomes 25, and 1 becomes 0. Plain scores pass unchanged. The maximum goes through the
        // same conversion, so that both stay comparable.
        double Shown(double value) => isShare ? (value - 1) * 100 : value;
        (SourceType, TrophiesCount) = (state.factor, trophies);
        (Value, MaxPoints) = (Shown(state.value), Shown(state.maxValue));
        Format = isShare ? PowerScoreFormat.PERCENTAGE : PowerScoreFormat.SCORE;
        NotifyChanged();
    }
}

/// <summary>What the player has of his strength, and from how many points on he has more.</summary>
public sealed class PowerScoreBonusModel : UpdatableModel
{
    public PowerScoreBonus BonusType { get; private set; }
    public string TitleId => PowerScoreUtils.BonusTypeToTitleId(BonusType);
    public string DescriptionId => PowerScoreUtils.BonusTypeToTooltipId(BonusType);
    public long PreviousThreshold { get; private set; }
    public long NextThreshold { get; private set; }
    public long CurrentPoints { get; private set; }
    public double CurrentBonus { get; private set; }
    public double NextBonus { get; private set; }
    public AssetBundleEntryModel? Icon { get; private set; }

    /// <summary>
    /// Derived from BonusType alone, so it is only right once Update has set the type.
    /// </summary>
    public PowerScoreFormat Format =>
        BonusType == PowerScoreBonus.DREAM_FISHING_CHANCE ? PowerScoreFormat.MULTIPLIER : PowerScoreFormat.PERCENTAGE;

    public void Update(PowerScoreBonusState state, long points, AssetBundleEntryModel? icon)
    {
        BonusType = state.bonus;
        // Must follow the assignment of BonusType, because Format reads it. A percentage bonus of
        // 0.15 becomes 15, while a multiplier of 1.5 stays 1.5.
        var unit = Format == PowerScoreFormat.MULTIPLIER ? 1 : 100;
        (PreviousThreshold, NextThreshold) = (state.previousThresholdRequirement, state.nextThresholdRequirement);
        (CurrentBonus, NextBonus) = (state.currentBonus * unit, state.nextThresholdBonus * unit);
        (CurrentPoints, Icon) = (points, icon);
        NotifyChanged();
    }
}
