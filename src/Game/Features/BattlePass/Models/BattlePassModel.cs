using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.BattlePass;

/// <summary>Where the bar of a pass goes when it is shown.</summary>
public enum CenteringMode
{
    /// <summary>To what the player has reached.</summary>
    Default = 0,

    /// <summary>Nowhere: the other reward of this step still waits.</summary>
    Locked = 1,
    FirstToClaim = 2,
}

/// <summary>A pass as the player has it: energy, steps, missions.</summary>
public sealed class BattlePassModel : UpdatableModel, IBaseUpdatableOfferedModel, IAmountNotification
{
    const float AlmostFinished = 2;

    /// <summary>The server is asked a little later than it said: not a moment too early.</summary>
    const float Grace = .5f;

    readonly Dictionary<string, BattlePassThresholdModel> thresholds = [];
    readonly SimpleAmountNotification unclaimed = new();
    readonly TimerTask endTimer,
        fillUpTimer,
        dailyTimer,
        seasonTimer;

    BattlePassModel(BattlePassContentModel content)
    {
        Content = content;
        foreach (var threshold in content.FreeThresholds.Concat(content.PremiumThresholds))
            thresholds[threshold.Id] = new(threshold);
        ThresholdGroups = BattlePassThresholdGroupModel.Group(thresholds.Values, content);
        MaxEnergyAmount = ThresholdGroups[^1].RequiredPoints;
        BonusPrizeThreshold = content.BonusReward is { } bonus ? new(bonus, MaxEnergyAmount) : null;
        DailyMissions = new(content, content.DailyMissions);
        SeasonMissions = new(content, content.SeasonMissions);
        TimedMissions = new(content, content.TimedMissions);
        endTimer = TimerTask.Create(() => Finished.Invoke(), "bp.Finished", this);
        fillUpTimer = Ask("bp.FillUpIn", NextFillUpInTimerFinished);
        dailyTimer = Ask("bp.NextDaily", NextMissionsTimerFinished);
        seasonTimer = Ask("bp.NextSeason", NextMissionsTimerFinished);

        TimerTask Ask(string name, OrderedDelegate<string> ask) =>
            TimerTask.Create(() => ask.Invoke(Id), name, this, TimerTaskType.PastAndFuture);
    }

    public static BattlePassModel Create(string id) =>
        new(LiveContent.GetBattlePass(id) ?? throw new ArgumentException($"no pass \"{id}\"", nameof(id)));

    /// <summary>Its time is over, or all has been taken.</summary>
    public OrderedDelegate Finished { get; } = new();
    public OrderedDelegate<string> NextFillUpInTimerFinished { get; } = new();
    public OrderedDelegate<string> NextMissionsTimerFinished { get; } = new();
    public UpdatableModel MissionListChanged { get; } = new();

    public BattlePassContentModel Content { get; }
    public string Id => Content.BattlePassId;
    public string TitleId => Content.TitlePhraselId;
    public InAppPriceModel? InAppPrice => Content.GoldPassInAppPriceModel;
    public bool UseInAppPrice => InAppPrice is not null;
    public bool IsFishingPass => Content.IsFishingPass;
    public bool HasCapacity => Content.HasCapacity;
    public PriceContentModel? GoldPassPrice => Content.GoldPassInGamePrices?.FirstOrDefault();
    public PriceContentModel? BuyEnergyPrice => Content.EnergyToBuyInGamePrices?.FirstOrDefault();

    /// <summary>The steps, from the beginning of the bar on.</summary>
    public IReadOnlyList<BattlePassThresholdGroupModel> ThresholdGroups { get; }
    public int MaxEnergyAmount { get; }
    public BattlePassBonusRewardModel? BonusPrizeThreshold { get; }
    public BattlePassMissionGroupModel DailyMissions { get; }
    public BattlePassMissionGroupModel SeasonMissions { get; }
    public BattlePassMissionGroupModel TimedMissions { get; }
    public BattlePassThresholdModel? FeaturedThreshold =>
        Content.FeaturedThresholdId is { } id ? thresholds.GetValueOrDefault(id) : null;

    /// <summary>None for a pass without an end.</summary>
    public TimeModel? EndTime { get; private set; }
    public bool IsPremiumUnlocked { get; private set; }
    public bool AutoShowPremiumBoughtWindow { get; private set; }
    public bool AutoShowGoldPassWindow { get; private set; }
    public bool AutoShowInfoWindow { get; private set; }

    /// <summary>In all; what it was before is what the bar still shows.</summary>
    public HistoricVariable<int> EnergyAmount { get; } = new();

    /// <summary>What the last news of it have added.</summary>
    public int LastGain { get; private set; }
    public bool ShowEnergyUpdate { get; private set; }
    public bool IsEnergyUpdated { get; internal set; }
    public int BonusRewardClaimedEnergy { get; private set; }

    /// <summary>Towards the next step, out of <see cref="LocalTargetEnergy"/>.</summary>
    public int LocalEnergyAmount { get; private set; }
    public int LocalTargetEnergy { get; private set; }
    public int LocalTargetThresholdNo { get; private set; }

    /// <summary>
    /// What the step has taken that waits to be claimed. Whoever has something to take sees how far that went, and no
    /// beginning of the next one.
    /// </summary>
    public int? WaitingStep => FirstWaiting?.LocalRequiredPoints;

    BattlePassThresholdGroupModel? FirstWaiting => ThresholdGroups.FirstOrDefault(step => step.NeedClaim);

    /// <summary>How far he is on the way to the step in sight.</summary>
    public (int Points, int Of) OnTheWay =>
        WaitingStep is { } all ? (all, all) : (LocalEnergyAmount, LocalTargetEnergy);

    /// <summary>"Step 2: 10 / 40"; empty where there is nothing to go towards.</summary>
    public string StepText =>
        OnTheWay is var (points, target) && target <= 0 ? ""
        : StepInSight > 0 ? Phrasel.GetPhrasel("pass.step", StepInSight, points, target)
        : $"{points} / {target}";

    /// <summary>The number of the float to which that leads; 0 behind the last one.</summary>
    public int StepInSight =>
        FirstWaiting?.ElementIndex ?? (LocalTargetThresholdNo < ThresholdGroups.Count ? LocalTargetThresholdNo : 0);

    /// <summary>Stars that have been counted, until there is room for more.</summary>
    public int Value { get; private set; }
    public int Capacity { get; private set; }
    public TimeModel? NextFillUpIn { get; private set; }

    /// <summary>No star counts until then.</summary>
    public bool IsFull => HasCapacity && Value >= Capacity;

    /// <summary>Stars that still count until then.</summary>
    public string CapacityText => $"{Phrasel.GetPhrasel("fishing_pass_collect_stars")} {Capacity - Value}/{Capacity}";

    public int UnclaimedThresholdsCount { get; private set; }
    public bool HasRewardToClaim => unclaimed.GetAmountNotification() > 0;
    public IAmountNotification UnclaimedThresholdsNotification => unclaimed;
    public bool IsInfiniteAndFinished { get; private set; }
    public bool ShowBuyEnergyAnimation { get; internal set; }

    /// <summary>Those at which the gold pass brings something, and how many of them the player has reached.</summary>
    public (int All, int Reached) GoldenSteps =>
        (
            Content.PremiumThresholds.Count,
            Content.PremiumThresholds.Count(step => step.RequiredPoints <= EnergyAmount.Value)
        );
    public bool IsLastThresholdReached => EnergyAmount.Value >= MaxEnergyAmount;
    public bool IsInBonusPrize => IsLastThresholdReached;
    public bool HasAdditionalReward => BonusPrizeThreshold is not null;
    public bool IsBuyEnergyAvailable => BuyEnergyPrice is not null && (HasAdditionalReward || !IsLastThresholdReached);
    public bool HasEndTime => EndTime is not null;
    public bool IsFinished => EndTime is { IsFinished: true };
    public bool IsAlmostFinished => EndTime is { TimeToEnd: < AlmostFinished };
    public bool IsInfiniteAndLastThresholdReached => !HasEndTime && !HasAdditionalReward && IsLastThresholdReached;

    /// <summary>Whole prizes behind the last step that wait.</summary>
    public int PrizesToClaim =>
        BonusPrizeThreshold is { NeedClaim: true, RequiredPoints: > 0 } prize
            ? (EnergyAmount.Value - MaxEnergyAmount - BonusRewardClaimedEnergy) / prize.RequiredPoints
            : 0;

    public int GetAmountNotification() => unclaimed.GetAmountNotification();

    public void Update(BattlePassBasicInfo info)
    {
        if (info.timeToEndSpecified)
        {
            EndTime = TimeModel.FromSecondsFromNow(info.timeToEnd);
            endTimer.Schedule(info.timeToEnd);
        }
        IsPremiumUnlocked = info.goldPassEnabled;
        AutoShowPremiumBoughtWindow = info.autoShowPremiumBoughtWindow;
        AutoShowGoldPassWindow = info.autoShowGoldPassWindow;
        AutoShowInfoWindow = info.autoShowInfoWindow;
        NotifyChanged();
    }

    public void Update(BattlePassEnergyInfo info)
    {
        var before = EnergyAmount.Value;
        EnergyAmount.Update(info.energy);
        // What the player had when the game began is no news.
        IsEnergyUpdated = EnergyAmount.HasPrevious && info.energy > before;
        if (IsEnergyUpdated)
        {
            LastGain = info.energy - before;
            ShowEnergyUpdate = true;
        }
        BonusRewardClaimedEnergy = info.energySpentOnBonus;
        LocalEnergyAmount = info.energyWithinThreshold;
        LocalTargetEnergy = info.energyOfNextThreshold;
        BonusPrizeThreshold?.Update(info);
        NotifyChanged();
    }

    public void Update(BattlePassProgressionInfo info)
    {
        (Value, Capacity) = (info.value, info.capacity);
        NextFillUpIn = info.nextFillUpIn > 0 ? TimeModel.FromSecondsFromNow(info.nextFillUpIn) : null;
        Schedule(fillUpTimer, info.nextFillUpIn);
        NotifyChanged();
    }

    public void Update(BattlePassMissionsInfo info)
    {
        DailyMissions.UpdateMissions(info.dailyMissions, IsPremiumUnlocked);
        SeasonMissions.UpdateMissions(info.seasonMissions, IsPremiumUnlocked);
        TimedMissions.UpdateMissions(info.timedMissions, IsPremiumUnlocked);
        MissionListChanged.NotifyChanged();
        if (info.dailyMissions is { } daily)
            Schedule(dailyTimer, daily.timeToNext);
        if (info.seasonMissions is { } season)
            Schedule(seasonTimer, season.timeToNext);
    }

    /// <summary>Whoever asked at once for what is to come in no time would ask for ever.</summary>
    static void Schedule(TimerTask timer, int seconds)
    {
        if (seconds > 0)
            timer.Schedule(seconds + Grace);
        else
            timer.Cancel();
    }

    /// <summary>The end is told last: whoever hears of it may let go of this model.</summary>
    public void Update(BattlePassThresholdsInfo info)
    {
        LocalTargetThresholdNo = info.nextThresholdNo;
        foreach (var step in ThresholdGroups)
            step.Update(info, IsPremiumUnlocked);
        RecalculateUnclaimed();
        MarkNext();
        NotifyChanged();
        if (IsInfiniteAndLastThresholdReached && info.thresholdIdsToClaim.Count == 0)
        {
            IsInfiniteAndFinished = true;
            Finished.Invoke();
        }
    }

    /// <summary>Steps of a fishing pass are taken one after another.</summary>
    void MarkNext()
    {
        if (IsFishingPass && ThresholdGroups.FirstOrDefault(step => step.NeedClaim) is { } next)
            foreach (var step in ThresholdGroups)
                step.MarkClaimable(step == next);
    }

    public void UpdateMissionProgress(BattlePassMissionProgressNotification progress) =>
        _ =
            DailyMissions.TryToUpdateMissionProgress(progress)
            || TimedMissions.TryToUpdateMissionProgress(progress)
            || SeasonMissions.TryToUpdateMissionProgress(progress);

    /// <summary>Not every server tells once more how the pass stands.</summary>
    public void OnThresholdClaimed(string thresholdId)
    {
        if (!thresholds.TryGetValue(thresholdId, out var claimed))
            return;
        claimed.OnThresholdClaimed();
        ForgetJustClaimed();
        RecalculateUnclaimed();
        MarkNext();
        NotifyChanged();
    }

    internal void ForgetJustClaimed()
    {
        foreach (var threshold in thresholds.Values)
            threshold.JustClaimed = false;
    }

    public void OnBonusRewardClaimed()
    {
        BonusPrizeThreshold?.OnBonusRewardClaimed();
        RecalculateUnclaimed();
    }

    void RecalculateUnclaimed()
    {
        UnclaimedThresholdsCount = thresholds.Values.Count(threshold => threshold.NeedClaim);
        unclaimed.Value = UnclaimedThresholdsCount + PrizesToClaim;
    }

    /// <summary>Nobody who has just taken one reward of a step is led away from the other.</summary>
    public CenteringMode HasRecentlyClaimedThresholdAndShouldBlockCenter()
    {
        if (thresholds.Values.FirstOrDefault(threshold => threshold.JustClaimed) is not { } claimed)
            return CenteringMode.Default;
        foreach (var step in ThresholdGroups)
            if (step.NeedClaim)
                return step.PremiumThreshold == claimed || step.FreeThreshold == claimed
                    ? CenteringMode.Locked
                    : CenteringMode.FirstToClaim;
        return CenteringMode.Default;
    }

    /// <summary>Of the gold pass; none when it is not for sale, as nothing is for money without a store.</summary>
    public PriceModel? GetPriceModel() =>
        InAppPrice is { UseAltInGamePrice: false, IsLocalizedPriceValid: false } ? null
        : InAppPrice is { } money ? PriceModel.Of(money)
        : GoldPassPrice?.DefaultPrice is { } price ? new(price)
        : null;

    /// <inheritdoc cref="GetPriceModel"/>
    public PriceElementUpdatableModel GetPriceElementUpdatableModel() =>
        InAppPrice is not null ? new(this) : new(GoldPassPrice);

    public void MarkShowEnergyProgressSeen() => ShowEnergyUpdate = false;

    public void NotifyPremiumBoughtWindowShown() => AutoShowPremiumBoughtWindow = false;

    public void NotifyGoldPassWindowShow() => AutoShowGoldPassWindow = false;

    public void NotifyInfoWindowShow() => AutoShowInfoWindow = false;

    public void NotifyBuyEnergyAnimationShow() => ShowBuyEnergyAnimation = false;

    public override void Dispose()
    {
        base.Dispose();
        Finished.Clear();
        NextFillUpInTimerFinished.Clear();
        NextMissionsTimerFinished.Clear();
        foreach (var timer in (TimerTask[])[endTimer, fillUpTimer, dailyTimer, seasonTimer])
            timer.Dispose();
    }
}
