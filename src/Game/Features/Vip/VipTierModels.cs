using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Vip;

/// <summary>One tier as it stands for the player.</summary>
public sealed class VipTierModel : UpdatableModel, IAmountNotification
{
    /// <param name="content">None for who has no tier yet.</param>
    public VipTierModel(VipTierContentModel? content, VipTierStatsModel stats)
    {
        Content = content;
        Stats = stats;
    }

    public VipTierContentModel? Content { get; }

    /// <summary>The same for all tiers.</summary>
    public VipTierStatsModel Stats { get; }

    /// <summary>Of the highest tier its own.</summary>
    public long PointsForNextTier => (LiveContent.GetVipTier(Number + 1) ?? Content)?.MinPoints ?? 0;

    /// <summary>When the tier is lost; none for one that is kept.</summary>
    public TimeModel? TimeLeft { get; private set; }
    public bool IsCurrent { get; private set; }

    /// <summary>The welcome that waits to be taken.</summary>
    public ClaimableRewardModel? RewardToClaim { get; private set; }

    public long Points => Stats.Points;
    public bool Exists => Content is not null;
    public string? Id => Content?.Id;
    public int Number => Content?.Number ?? 0;
    public long MinPoints => Content?.MinPoints ?? 0;
    public float PointsMultiplier => Content?.PointsMultiplier ?? 1;
    public bool HasRewardToClaim => RewardToClaim is not null;
    public VipTierLifetimeRewardContentModel LifetimeRewards =>
        Content?.LifetimeRewards ?? VipTierLifetimeRewardContentModel.EMPTY;
    public bool IsAchieved => Points >= MinPoints;

    public int GetAmountNotification() => HasRewardToClaim ? 1 : 0;

    public void Update(VipTier told)
    {
        TimeLeft = told.secondsLeftSpecified ? TimeModel.FromSecondsFromNow(told.secondsLeft) : null;
        NotifyChanged();
    }

    public void UpdateIsCurrent(bool isCurrent)
    {
        IsCurrent = isCurrent;
        NotifyChanged();
    }

    public void UpdateRewardToClaim(ClaimableRewardModel? reward)
    {
        RewardToClaim = reward;
        NotifyChanged();
    }
}

/// <summary>One thing that bonuses have brought so far.</summary>
/// <param name="translationId">"{value}" in its text stands for how much.</param>
public sealed class VipTierSingleStatModel(string translationId) : UpdatableModel
{
    int value;

    public string Text =>
        Phrasel.GetPhrasel(translationId).Replace("{value}", value.ToString(CultureInfo.InvariantCulture));
    public bool Visible => value > 0;

    public void Update(int newValue)
    {
        if (value == newValue)
            return;
        value = newValue;
        NotifyChanged();
    }
}

/// <summary>The player's points, and what being a guest of honour has brought him.</summary>
public sealed class VipTierStatsModel : UpdatableModel
{
    readonly VipTierSingleStatModel lures = new("bonusLuresStat"),
        buffs = new("bonusBuffsStat"),
        sc = new("bonusSCStat"),
        hc = new("bonusHCStat"),
        vipPoints = new("bonusVipPointsStat");

    public VipTierStatsModel() => allStats = [vipPoints, lures, buffs, sc, hc];

    readonly VipTierSingleStatModel[] allStats;

    public long Points { get; private set; }
    public IEnumerable<VipTierSingleStatModel> VisibleStats => allStats.Where(stat => stat.Visible);

    /// <summary>Without the points themselves.</summary>
    public IEnumerable<VipTierSingleStatModel> GainsSoFar => VisibleStats.Where(stat => stat != vipPoints);

    public void Update(VipTier told)
    {
        lures.Update(told.lures);
        buffs.Update(told.buffs);
        sc.Update(GetValue(told.resources, ResourceTypes.SOFT_CURRENCY));
        hc.Update(GetValue(told.resources, ResourceTypes.HARD_CURRENCY));
        vipPoints.Update((int)told.points);
        Points = told.points;
    }

    public static int GetValue(IEnumerable<Resource> resources, string type) =>
        (int)(resources.FirstOrDefault(each => each.type?.id == type)?.value ?? 0);
}

/// <summary>Points that have been won and not been shown yet.</summary>
/// <param name="NextLevelPoints">One less than the next tier takes; -1 when there is none.</param>
public sealed record VipPointsObtainedModel(
    long PrevPoints,
    long CurPoints,
    long NextLevelPoints,
    long AdditionalPointsReceivedToShow
) : IModel;

/// <summary>A tier that has been reached, or lost.</summary>
public sealed record VipTierAchievedModel(VipTierModel? PreviousTierModel, VipTierModel? MessageTierModel) : IModel
{
    public VipTierModel? CurrentTierModel => MessageTierModel ?? PreviousTierModel;
    public bool Demotion => MessageTierModel is not null;
}

/// <summary>All tiers, and where the player stands. Only the server moves him from one to another.</summary>
public sealed class AllVipTiersModel : UpdatableModel
{
    const string FakeTierId = "FAKE_TIER_ID";

    readonly OrderedDictionary<string, VipTierModel> models = [];
    readonly VipTierStatsModel stats = new();

    /// <summary>Stands for having none.</summary>
    public VipTierModel FakeTier { get; private set; }

    public AllVipTiersModel() => FakeTier = new(null, stats);

    /// <summary>None before the server has told.</summary>
    public VipTierModel? Current { get; private set; }
    public VipPointsObtainedModel? ObtainedPoints { get; private set; }

    public VipTierModel? NextVipTier => GetVipTier((Current?.Number ?? 0) + 1);
    public IEnumerable<VipTierModel> AllModels => models.Values;
    public IEnumerable<VipTierModel> ExistingModels => models.Values.Where(tier => tier.Exists);
    public IEnumerable<VipTierModel> TiersToClaimReward => models.Values.Where(tier => tier.HasRewardToClaim);

    public void Init()
    {
        FakeTier = new(null, stats);
        models.Clear();
        foreach (var tier in LiveContent.AllVipTiers)
            models[tier.Id] = new(tier, stats);
        models[FakeTierId] = FakeTier;
    }

    public VipTierModel? GetVipTier(int number) => models.Values.FirstOrDefault(tier => tier.Number == number);

    /// <exception cref="KeyNotFoundException">The design has no such tier.</exception>
    public VipTierModel GetVipTier(string id) => models[id];

    public void Update(VipTier told)
    {
        var (before, number) = (Current?.Points ?? 0, Current?.Number);
        // What else the server tells must not be lost with a tier that the design does not know.
        var current = models.GetValueOrDefault(told.vipTierId ?? FakeTierId, FakeTier);
        if (current != Current)
        {
            Current = current;
            foreach (var tier in models.Values)
                tier.UpdateIsCurrent(tier == current);
        }
        stats.Update(told);
        current.Update(told);
        if (number is { } was && current.Points > before)
            SetupObtainedPoints(
                before,
                current.Points,
                GetVipTier(was + 1) is { Exists: true } next ? next.MinPoints - 1 : -1,
                current.Points - before
            );
        NotifyChanged();
    }

    /// <summary>Keeps what the tiers give and answers which have been reached.</summary>
    public VipTierPromotion UpdateAndGenerateNotifyMessage(VipTierPromotionMessage told)
    {
        List<VipTierModel> reached = [];
        foreach (var reward in told.rewards)
            if (models.TryGetValue(reward.vipTierId ?? "", out var tier))
            {
                tier.UpdateRewardToClaim(ClaimableRewardModel.Create(reward.reward));
                reached.Add(tier);
            }
        if (told.vipTier is { } state)
            Update(state);
        return new(reached);
    }

    /// <summary>Answers which tier has been lost.</summary>
    public VipTierDemotion UpdateAndGenerateNotifyMessage(VipTierDemotionMessage told)
    {
        if (told.vipTier is { } state)
            Update(state);
        return new(new(null, NextVipTier));
    }

    public void SetupObtainedPoints(
        long prevPoints,
        long curPoints,
        long nextLevelFromPrevPoints,
        long additionalPointsToShow
    ) => ObtainedPoints = new(prevPoints, curPoints, nextLevelFromPrevPoints, additionalPointsToShow);

    public void ClearObtainedPoints() => ObtainedPoints = null;
}
