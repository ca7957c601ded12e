using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.BattlePass;

/// <summary>One reward along a pass.</summary>
public sealed class BattlePassThresholdModel(BattlePassThresholdContentModel content) : UpdatableModel
{
    public string Id => content.Id;
    public int RequiredPoints => content.RequiredPoints;
    public RewardContentModel Reward => IsAchieved ? content.Reward : content.Reward.Present;
    public bool IsPremium => content.IsPremium;

    /// <summary>It has been claimed.</summary>
    public bool IsAchieved { get; private set; }
    public bool NeedClaim { get; private set; }
    public bool IsClosed { get; private set; } = content.IsPremium;
    public bool IsReached => IsAchieved || NeedClaim;

    /// <summary>False while an earlier one has to be taken first.</summary>
    public bool IsClaimable { get; private set; } = true;
    public bool JustClaimed { get; internal set; }

    public void Update(BattlePassThresholdsInfo info, bool isPremiumUnlocked)
    {
        IsAchieved = info.claimedThresholdIds.Contains(Id);
        NeedClaim = info.thresholdIdsToClaim.Contains(Id);
        IsClosed = IsPremium && !isPremiumUnlocked;
        NotifyChanged();
    }

    internal void MarkClaimable(bool isClaimable)
    {
        if (!NeedClaim || IsClaimable == isClaimable)
            return;
        IsClaimable = isClaimable;
        NotifyChanged();
    }

    public void OnThresholdClaimed()
    {
        (NeedClaim, IsAchieved) = (false, true);
        NotifyChanged();
    }
}

/// <summary>A step of a pass: what everybody gets there, and what the gold pass adds.</summary>
public sealed class BattlePassThresholdGroupModel : UpdatableModel
{
    BattlePassThresholdGroupModel(int requiredPoints, BattlePassContentModel pass) =>
        (RequiredPoints, BattlePassId, EnergyIcon) = (requiredPoints, pass.BattlePassId, pass.EnergyIcon);

    public int RequiredPoints { get; }

    /// <summary>From the step before to this one.</summary>
    public int LocalRequiredPoints => RequiredPoints - PreviousThresholdRequiredPoints;
    public int PreviousThresholdRequiredPoints { get; private set; }
    public BattlePassThresholdModel? FreeThreshold { get; private set; }
    public BattlePassThresholdModel? PremiumThreshold { get; private set; }
    public AssetBundleEntryModel EnergyIcon { get; }
    public bool IsFirst => RequiredPoints == 0;
    public bool IsLast { get; private set; }
    public int ElementIndex { get; private set; }
    public string BattlePassId { get; }

    public bool NeedClaim => FreeThreshold is { NeedClaim: true } || PremiumThreshold is { NeedClaim: true };

    /// <summary>The bar begins with a step of nothing, also where the design has none.</summary>
    internal static IReadOnlyList<BattlePassThresholdGroupModel> Group(
        IEnumerable<BattlePassThresholdModel> thresholds,
        BattlePassContentModel pass
    )
    {
        List<BattlePassThresholdGroupModel> steps =
        [
            .. thresholds
                .GroupBy(threshold => threshold.RequiredPoints)
                .OrderBy(same => same.Key)
                .Select(same => new BattlePassThresholdGroupModel(same.Key, pass)
                {
                    FreeThreshold = same.LastOrDefault(each => !each.IsPremium),
                    PremiumThreshold = same.LastOrDefault(each => each.IsPremium),
                }),
        ];
        if (steps is not [{ RequiredPoints: 0 }, ..])
            steps.Insert(0, new(0, pass));
        for (var i = 0; i < steps.Count; i++)
        {
            steps[i].ElementIndex = i;
            steps[i].PreviousThresholdRequiredPoints = i == 0 ? 0 : steps[i - 1].RequiredPoints;
        }
        steps[^1].IsLast = true;
        return steps;
    }

    public void Update(BattlePassThresholdsInfo info, bool isPremiumUnlocked)
    {
        FreeThreshold?.Update(info, isPremiumUnlocked);
        PremiumThreshold?.Update(info, isPremiumUnlocked);
        NotifyChanged();
    }

    internal void MarkClaimable(bool isClaimable)
    {
        FreeThreshold?.MarkClaimable(isClaimable);
        PremiumThreshold?.MarkClaimable(isClaimable);
    }
}

/// <summary>The prize behind the last step.</summary>
public sealed class BattlePassBonusRewardModel(BattlePassThresholdContentModel content, int maxEnergyAmount)
    : UpdatableModel
{
    /// <summary>For each prize.</summary>
    public int RequiredPoints => content.RequiredPoints;
    public RewardContentModel Reward => content.Reward;
    public bool NeedClaim { get; private set; }

    /// <summary>Until there is more than the last step takes.</summary>
    public bool IsClosed { get; private set; } = true;

    public void Update(BattlePassEnergyInfo info)
    {
        IsClosed = info.energy <= maxEnergyAmount;
        NeedClaim = !IsClosed && info.energy - maxEnergyAmount - info.energySpentOnBonus >= RequiredPoints;
        NotifyChanged();
    }

    public void OnBonusRewardClaimed()
    {
        NeedClaim = false;
        NotifyChanged();
    }
}
