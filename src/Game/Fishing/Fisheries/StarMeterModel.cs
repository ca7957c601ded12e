using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>The player's stars in a fishery: one for each new size of each fish, and a reward every few stars.</summary>
public partial class StarMeterModel : UpdatableModel
{
    readonly StarMeterContentModel content;
    readonly OrderedDictionary<string, StarMeterFishModel> fish = [];
    readonly SimpleAmountNotification unclaimedRewardCounter = new();
    readonly SimpleAmountNotification unclaimedFishRewardCounter = new();
    bool starsCountUpdate;

    public StarMeterModel(StarMeterContentModel content, FisheryModel fishery)
    {
        this.content = content;
        Fishery = fishery;
        fishery.UpdateStarMeter(this);
        UnclaimedRewardsCounter = new(unclaimedRewardCounter, unclaimedFishRewardCounter);
        CurrentThreshold = new(this);
    }

    /// <summary>Raised for each step of the ladder that the player has just reached.</summary>
    public OrderedDelegate<StarMeterThresholdModel> thresholdAchieved { get; } = new();
    public FisheryModel Fishery { get; }
    public int Points { get; private set; }
    public int MaxPoints { get; private set; }
    public bool Enabled => MaxPoints > 0;

    /// <summary>The window shows the stars above this one as they are won.</summary>
    public int LastStarsCountSeen { get; private set; }

    /// <summary>For its steps, and for the sizes of its fish.</summary>
    public AmountNotificationCounter UnclaimedRewardsCounter { get; }
    public StarMeterCurrentThresholdModel CurrentThreshold { get; }

    // What follows is there once the server has told the details.

    /// <summary>By the stars that they take.</summary>
    public IReadOnlyList<StarMeterThresholdModel> Thresholds { get; private set; } = [];
    public IReadOnlyList<StarMeterStarModel> Stars { get; private set; } = [];
    public int StarsCount => Stars.Count;
    public IReadOnlyCollection<StarMeterFishModel> Fish => fish.Values;

    /// <param name="number">from 1 on</param>
    public StarMeterStarModel? GetStar(int number) => Stars.ElementAtOrDefault(number - 1);

    public void NotifyStarMeterSeen()
    {
        LastStarsCountSeen = Points;
        NotifyChanged();
    }

    public void NotifyThresholdClaimed() => CurrentThreshold.Update();

    /// <summary>The short word, which comes with everything that the server tells of the player.</summary>
    public void Update(StarMeterFisheryInfo info)
    {
        UpdatePoints(info.starPoints);
        MaxPoints = info.maxStarPoints - StarsOfVillage;
        unclaimedRewardCounter.Value = info.unclaimedRewardsCount;
        unclaimedFishRewardCounter.Value = info.unclaimedFishRewardCount;
        if (!starsCountUpdate)
            LastStarsCountSeen = info.starPoints;
        starsCountUpdate = true;
        NotifyChanged();
    }

    /// <summary>Without a village nobody can win them.</summary>
    int StarsOfVillage =>
        LiveContent.VillageSettings is { Enabled: false } village
            ? fish.Values.Count(each => each.Fish.Rarity != FishRarity.SPECIAL) * village.StarsToHideIfVillageIsDisabled
            : 0;

    /// <summary>The whole of it, which is asked for.</summary>
    public void Update(StarMeterFisheryDetails details, BackpackModel backpack)
    {
        Lock();
        try
        {
            if (Thresholds.Count == 0)
                Build(details);
            if (details.fisheryInfo is { } info)
                Update(info);
            foreach (var record in details.visibleThresholds)
                Thresholds
                    .FirstOrDefault(threshold => threshold.Id == record.thresholdId)
                    ?.UpdateNeedClaim(record.rewardToClaim);
            CurrentThreshold.Update();
            // One record that nobody understands must not cost the others.
            foreach (var record in details.fishRecords)
                Faults.Run(record, record, (_, one) => UpdateFish(one, backpack));
        }
        finally
        {
            Unlock();
        }
    }

    public void Update(string fishId, StarMeterClaimFishRewardReply reply) =>
        fish.GetValueOrDefault(fishId)?.Update(reply);

    void UpdateFish(StarMeterFishRecord record, BackpackModel backpack)
    {
        if (fish.TryGetValue(record.fishId, out var known))
            known.Update(record);
        else if (LiveContent.GetFish(record.fishId, canBeNull: true) is not null)
            fish[record.fishId] = new(record, backpack);
    }

    void Build(StarMeterFisheryDetails details)
    {
        var steps = details
            .visibleThresholds.Select(record => content.Thresholds.Find(step => step.Id == record.thresholdId))
            .OfType<StarMeterThresholdContentModel>();
        Thresholds = [.. steps.Select(step => new StarMeterThresholdModel(step)).OrderBy(step => step.StarsRequired)];
        Stars =
        [
            .. Enumerable
                .Range(1, details.fisheryInfo?.maxStarPoints ?? MaxPoints)
                .Select(n => new StarMeterStarModel(n, Thresholds.FirstOrDefault(step => step.StarsRequired == n))),
        ];
        foreach (var star in Stars)
            star.Update(Points);
        foreach (var threshold in Thresholds)
            threshold.Star = GetStar(threshold.StarsRequired);
    }

    void UpdatePoints(int points)
    {
        var reached = Thresholds.Where(t => Points < t.StarsRequired && t.StarsRequired <= points).ToList();
        Points = points;
        foreach (var star in Stars)
            star.Update(points);
        if (Thresholds.Count == 0)
            return;
        foreach (var threshold in reached)
            threshold.UpdateNeedClaim(true);
        CurrentThreshold.Update();
        NotifyChanged();
        foreach (var threshold in reached)
            thresholdAchieved.Invoke(threshold);
    }
}

/// <summary>A star, won or still to win.</summary>
public sealed class StarMeterStarModel(int index, StarMeterThresholdModel? threshold) : UpdatableModel
{
    public int Index => index;

    /// <summary>The reward that waits here, if any.</summary>
    public StarMeterThresholdModel? Threshold => threshold;
    public bool IsThresholdStar => threshold is not null;
    public bool IsAchieved { get; private set; }

    internal void Update(int achieved)
    {
        IsAchieved = index <= achieved;
        NotifyChanged();
    }
}

/// <summary>A step of the ladder, as far as the player is concerned.</summary>
public sealed class StarMeterThresholdModel(StarMeterThresholdContentModel content) : UpdatableModel
{
    public string Id => content.Id;
    public int StarsRequired => content.StarsRequired;
    public RewardContentModel Reward => content.Reward;
    public StarMeterStarModel? Star { get; internal set; }
    public bool IsAchieved => Star is { IsAchieved: true };

    /// <summary>Its reward waits to be taken.</summary>
    public bool NeedClaim { get; private set; }

    public void UpdateNeedClaim(bool needClaim)
    {
        NeedClaim = needClaim;
        NotifyChanged();
    }
}

/// <summary>The sizes of one species that the player has caught, and what the next one brings.</summary>
public sealed class StarMeterFishModel : UpdatableModel
{
    public StarMeterFishModel(StarMeterFishRecord record, BackpackModel backpack)
    {
        Fish = LiveContent.GetFish(record.fishId)!;
        Lure = backpack.TryGetLure(Fish.Lure?.Id);
        Update(record);
    }

    public FishContentModel Fish { get; }
    public LureModel? Lure { get; }

    /// <summary>The best one yet.</summary>
    public FishSizeCategoryContentModel? SizeCategory { get; private set; }
    public int StarsCount => SizeCategory?.StarsCount ?? 0;
    public bool IsReadyToClaim { get; private set; }

    /// <summary>The size whose reward waits, or else the next one that has any.</summary>
    public FishSizeCategoryContentModel? NextRewardSizeCategory { get; private set; }
    public StarMeterRewardsContentModel? Rewards => Fish.StarMeterRewards;
    public RewardContentModel? NextReward => Rewards?.GetRewardForFishSize(NextRewardSizeCategory);

    /// <summary>All that waits for its sizes; none when that has been taken.</summary>
    public RewardContentModel? Waiting =>
        IsReadyToClaim && Rewards is { } rewards && NextRewardSizeCategory is { } first
            ? RewardContentModel.Combine(
                rewards
                    .RewardsForFishSize.Where(each =>
                        each.Key.StarsCount >= first.StarsCount && each.Key.StarsCount <= StarsCount
                    )
                    .Select(each => each.Value)
            )
            : null;

    public void Update(StarMeterFishRecord record)
    {
        SizeCategory = record.bestSizeIdSpecified ? LiveContent.FindFishSizeCategory(record.bestSizeId) : null;
        UpdateReward(record.firstSizeIdToClaimReward);
    }

    public void Update(StarMeterClaimFishRewardReply reply) => UpdateReward(reply.firstSizeIdToClaimReward);

    void UpdateReward(string? sizeId)
    {
        var waiting = LiveContent.FindFishSizeCategory(sizeId);
        IsReadyToClaim = waiting is not null;
        NextRewardSizeCategory = waiting ?? Rewards?.GetFishSizeForNextReward(SizeCategory);
        NotifyChanged();
    }
}

/// <summary>How far it is to the next reward.</summary>
public sealed class StarMeterCurrentThresholdModel(StarMeterModel starMeter) : UpdatableModel
{
    bool wasAnyUpdate;
    int previousPoint;

    public bool CanBeClaimed { get; private set; }

    /// <summary>There is something left to win, or to take.</summary>
    public bool IsOpen => CanBeClaimed || StarsAchieved < StarsNeeded;

    /// <summary>From the step before to this one.</summary>
    public int StarsNeeded { get; private set; }
    public int StarsAchieved { get; private set; }

    /// <summary>The player has won stars that the main screen has not shown yet.</summary>
    public bool NeedAnimation { get; private set; }
    public int AnimationInitialStars { get; private set; }

    public void NotifyAnimationFired()
    {
        AnimationInitialStars = starMeter.Points;
        NeedAnimation = false;
    }

    internal void Update()
    {
        if (!wasAnyUpdate)
            AnimationInitialStars = starMeter.Points;
        wasAnyUpdate = true;

        var steps = starMeter.Thresholds;
        var waiting = steps.FirstOrDefault(step => step.NeedClaim);
        CanBeClaimed = waiting is not null;
        if ((waiting ?? steps.FirstOrDefault(step => !step.IsAchieved) ?? steps.LastOrDefault()) is { } current)
        {
            var before = steps.LastOrDefault(step => step.StarsRequired < current.StarsRequired)?.StarsRequired ?? 0;
            StarsNeeded = current.StarsRequired - before;
            StarsAchieved = CanBeClaimed ? StarsNeeded : Math.Min(StarsNeeded, starMeter.Points - before);
            NeedAnimation = CanBeClaimed
                ? NeedAnimation || previousPoint < current.StarsRequired
                : AnimationInitialStars < starMeter.Points;
        }
        previousPoint = starMeter.Points;
    }
}
