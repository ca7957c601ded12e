using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Monsters;

/// <summary>A step of what comes back for what was bet.</summary>
public sealed class GenericThresholdCashbackRewardModel(string id, int requiredPoints, string rewardId)
{
    public string Id => id;

    /// <summary>On top of those before.</summary>
    public int RequiredPoints => requiredPoints;
    public int AchievedPoints { get; private set; }
    public string RewardId => rewardId;
    public bool IsClaimed { get; set; }
    public bool ReadyToClaim => AchievedPoints == RequiredPoints;

    public void SetAchievedPoints(int progress) => AchievedPoints = Math.Min(progress, RequiredPoints);
}

/// <summary>What comes back for what was bet, step by step. The last one may come again and again.</summary>
public sealed class GenericThresholdCashbackModel(
    IEnumerable<GenericThresholdCashbackRewardModel> thresholds,
    bool loopLastThreshold
) : UpdatableModel, IAmountNotification
{
    MonsterVoucherCashbackStatus known = new();

    public IReadOnlyList<GenericThresholdCashbackRewardModel> RewardModels { get; } = [.. thresholds];
    public bool LoopLastThreshold => loopLastThreshold;
    public int ClaimedLoopingThresholdCount { get; private set; }
    public int TotalAcquiredPoints { get; private set; }
    public bool AllRewardsClaimed => RewardModels.All(each => each.IsClaimed);

    /// <summary>The first that was not claimed; the last one when all were.</summary>
    public GenericThresholdCashbackRewardModel? NextCashbackReward =>
        RewardModels.FirstOrDefault(each => !each.IsClaimed) ?? RewardModels.LastOrDefault();

    /// <summary>It was just taken, and the server tells so a little later.</summary>
    public void Claim(GenericThresholdCashbackRewardModel threshold)
    {
        if (LoopLastThreshold && threshold == RewardModels[^1])
            known.claimedLoopingThresholdCount++;
        else
            known.claimedThresholdIds.Add(threshold.Id);
        UpdateProgress(known);
    }

    public void UpdateProgress(MonsterVoucherCashbackStatus status)
    {
        known = status;
        (TotalAcquiredPoints, ClaimedLoopingThresholdCount) = (
            status.currentProgress,
            status.claimedLoopingThresholdCount
        );
        var left = TotalAcquiredPoints;
        foreach (var threshold in RewardModels)
        {
            threshold.IsClaimed = status.claimedThresholdIds.Contains(threshold.Id);
            if (LoopLastThreshold && threshold == RewardModels[^1])
                left -= ClaimedLoopingThresholdCount * threshold.RequiredPoints;
            if (left >= 0)
                threshold.SetAchievedPoints(left);
            left -= threshold.RequiredPoints;
        }
        NotifyChanged();
    }

    public int GetAmountNotification() => RewardModels.Count(each => each is { ReadyToClaim: true, IsClaimed: false });
}

/// <summary>A step of the stars of a water.</summary>
public sealed class MonsterStarMeterSectionModel(MonsterStarMeterThresholdContentModel threshold) : UpdatableModel
{
    public string Id => threshold.Id;

    /// <summary>In all.</summary>
    public int AbsoluteRequiredPoints => threshold.StarsRequired;

    /// <summary>Since the step before.</summary>
    public int SectionRequiredPoints { get; private set; }
    public int TotalAchievedPoints { get; private set; }
    public int SectionAchievedPoints { get; private set; }
    public string RewardId => threshold.RewardId;
    public bool IsClaimed { get; private set; }
    public bool ReadyToClaim => TotalAchievedPoints >= AbsoluteRequiredPoints;

    public void Update(int before, int total, bool isClaimed)
    {
        SectionRequiredPoints = AbsoluteRequiredPoints - before;
        TotalAchievedPoints = total;
        SectionAchievedPoints = Math.Clamp(total - before, 0, SectionRequiredPoints);
        IsClaimed = isClaimed;
        NotifyChanged();
    }
}

/// <summary>The stars that the player has won in a water since this hunt began, and what they bring.</summary>
public sealed class MonsterStarMeterModel : UpdatableModel, IAmountNotification
{
    string id = "";
    MonsterStarMeterStatus known = new();

    public UpdatableModel<int> TotalAcquiredPoints { get; } = new(0);
    public IReadOnlyList<MonsterStarMeterSectionModel> Thresholds { get; private set; } = [];

    public void Update(MonsterStarMeterContentModel content, MonsterStarMeterStatus status)
    {
        if (content.Id != id)
            (id, Thresholds) = (
                content.Id,
                [.. content.Thresholds.Select(each => new MonsterStarMeterSectionModel(each))]
            );
        Update(status);
    }

    /// <inheritdoc cref="GenericThresholdCashbackModel.Claim"/>
    public void Claim(MonsterStarMeterSectionModel section)
    {
        known.claimedThresholdIds.Add(section.Id);
        Update(known);
    }

    void Update(MonsterStarMeterStatus status)
    {
        known = status;
        TotalAcquiredPoints.Value = status.currentProgress;
        var before = 0;
        foreach (var section in Thresholds)
        {
            section.Update(before, status.currentProgress, status.claimedThresholdIds.Contains(section.Id));
            before = section.AbsoluteRequiredPoints;
        }
        NotifyChanged();
    }

    public int GetAmountNotification() => Thresholds.Count(each => each is { ReadyToClaim: true, IsClaimed: false });
}

/// <summary>Some monsters that bring a reward once all were caught.</summary>
public sealed class MonsterSpotContractModel(
    MonsterSpotContractContentModel content,
    IEnumerable<MonsterModel> monsters
) : UpdatableModel, IAmountNotification, IComparable<MonsterSpotContractModel>
{
    int previousProgress = int.MaxValue;

    /// <summary>None of one that the design has dropped, or of which it knows no monster.</summary>
    public static MonsterSpotContractModel? Create(MonsterContractStatus status) =>
        LiveContent.GetMonsterContract(status.id) is { } content
        && status
            .monsters.DistinctBy(monster => monster.monsterId)
            .Select(MonsterModel.Create)
            .OfType<MonsterModel>()
            .ToList()
            is { Count: > 0 } monsters
            ? new(content, monsters)
            : null;

    public MonsterSpotContractContentModel Content => content;
    public string Id => Content.Id;
    public OrderedDictionary<string, MonsterModel> MonstersInContract { get; } =
        new(monsters.Select(monster => KeyValuePair.Create(monster.Id, monster)));
    public bool IsClaimed { get; private set; }
    public bool IsNew { get; private set; }
    public bool IsCompleted => CurrentContractProgress == MonstersInContract.Count;
    public bool CanBeClaimed => IsCompleted && !IsClaimed;

    /// <summary>More of them were caught since somebody looked.</summary>
    public bool NeedProgressAnimation { get; private set; }
    public int CurrentContractProgress => MonstersInContract.Values.Count(monster => monster.Caught);
    public float ProgressPercentage => (float)CurrentContractProgress / MonstersInContract.Count;
    public RewardContentModel? Reward => LiveContent.GetReward(Content.RewardId);

    /// <summary>What everybody of the player's clan has of it.</summary>
    public ClanWallRewardContentModel? ClanWallReward =>
        string.IsNullOrEmpty(Content.ClanRewardId) ? null : LiveContent.GetClanWallReward(Content.ClanRewardId);

    /// <summary>What the player gets for it.</summary>
    public IReadOnlyList<IPackElementModel> Things => Read(Reward);

    /// <inheritdoc cref="ClanWallReward"/>
    public IReadOnlyList<IPackElementModel> ClanThings
    {
        get
        {
            var things = Read(ClanWallReward?.Reward);
            foreach (var thing in things)
                thing.SetClanReward(true);
            return things;
        }
    }

    static List<IPackElementModel> Read(RewardContentModel? reward) =>
        reward is null ? [] : ModelHandlers.PackModelHandlerInstance.Convert(reward);

    public void Update(MonsterContractStatus status)
    {
        (IsClaimed, IsNew) = (status.isClaimed, !status.seen);
        foreach (var monster in status.monsters)
            if (MonstersInContract.TryGetValue(monster.monsterId ?? "", out var known))
                known.Update(monster);
        NeedProgressAnimation |= CurrentContractProgress > previousProgress;
        previousProgress = CurrentContractProgress;
        NotifyChanged();
    }

    public void UpdateIsClaimed(bool isClaimed)
    {
        IsClaimed = isClaimed;
        NotifyChanged();
    }

    public void UpdateContractSeen(bool seen)
    {
        IsNew = !seen;
        NotifyChanged();
    }

    public void UpdateAnimationState(bool isNeeded) => NeedProgressAnimation = isNeeded;

    public int GetAmountNotification() => CanBeClaimed || IsNew && !IsClaimed ? 1 : 0;

    /// <summary>What can be taken comes first, what was taken last, and what is nearly complete before what is not.</summary>
    public int CompareTo(MonsterSpotContractModel? other) =>
        other is null ? 0
        : Group(this) != Group(other) ? Group(this).CompareTo(Group(other))
        : other.ProgressPercentage.CompareTo(ProgressPercentage);

    static int Group(MonsterSpotContractModel contract) =>
        contract.IsClaimed ? 2
        : contract.IsCompleted ? 0
        : 1;
}

/// <summary>The sets of one water.</summary>
public sealed class MonsterSpotAllContractsModel(string fisheryId) : UpdatableModel
{
    readonly List<MonsterSpotContractModel> contracts = [];

    public IReadOnlyList<MonsterSpotContractModel> Contracts => contracts;
    public AmountNotificationCounter NotificationCounter { get; } = new();

    /// <summary>Those of other waters are passed over.</summary>
    public void Update(IEnumerable<MonsterContractStatus> statuses)
    {
        foreach (var status in statuses.Where(each => each.monsters.Exists(m => m.fisheryId == fisheryId)))
        {
            var contract = contracts.Find(each => each.Id == status.id);
            if (contract is null)
            {
                if ((contract = MonsterSpotContractModel.Create(status)) is null)
                    continue;
                contracts.Add(contract);
                NotificationCounter.Add(contract);
            }
            contract.Update(status);
        }
        contracts.Sort();
        NotifyChanged();
    }

    public IEnumerable<MonsterSpotContractModel> GetContractsForMonster(string monsterId) =>
        contracts.Where(contract => contract.MonstersInContract.ContainsKey(monsterId));
}
