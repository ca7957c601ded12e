using Tarnhook.Content;
using Tarnhook.Features.Vanity;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Monsters;

public enum MonsterSpotStatus
{
    APPROACHING = 0,
    ACTIVE = 1,

    /// <summary>Nobody hunts any more, and one may still look.</summary>
    FINISHED = 2,
    UNAVAILABLE = 3,
}

/// <summary>When a monster can be hunted. It follows the game clock by itself.</summary>
public sealed class MonsterSpotAvailabilityModel : UpdatableModel
{
    readonly TimerTask nextStatusRefreshTimerTask;

    public MonsterSpotAvailabilityModel() =>
        nextStatusRefreshTimerTask = new(
            SetupStatus,
            this,
            "MonsterSpotAvailabilityModelTimer",
            TimerTaskType.OnlyFuture
        );

    public TimeModel SecondsToStart { get; } = new(0);
    public TimeModel SecondsToEnd { get; } = new(0);
    public TimeModel SecondsToHide { get; } = new(0);

    /// <summary>The end of what is on now.</summary>
    public UpdatableModel<TimeModel?> CurrentTimer { get; } = new(null);
    public UpdatableModel<MonsterSpotStatus> Status { get; } = new(MonsterSpotStatus.APPROACHING);

    /// <summary>The player has never been here: he is welcomed.</summary>
    public bool ShowFirstEnterTutorial { get; set; }

    public void SetupStatusAndTimer(MonsterSpotBrief brief)
    {
        SecondsToStart.Update(brief.secondsToActivation);
        SecondsToEnd.Update(brief.secondsEnd);
        SecondsToHide.Update(brief.secondsToEndShowTime);
        SetupStatus();
    }

    public void SetupStatus()
    {
        nextStatusRefreshTimerTask.Cancel();
        // In this order: whoever hears of the status reads the time.
        (CurrentTimer.Value, Status.Value) =
            !SecondsToStart.IsFinished ? (SecondsToStart, MonsterSpotStatus.APPROACHING)
            : !SecondsToEnd.IsFinished ? (SecondsToEnd, MonsterSpotStatus.ACTIVE)
            : !SecondsToHide.IsFinished ? (SecondsToHide, MonsterSpotStatus.FINISHED)
            : (null, MonsterSpotStatus.UNAVAILABLE);
        if (CurrentTimer.Value is { } next)
            nextStatusRefreshTimerTask.Schedule(next.TimeToEnd, autoStart: true, isRepeating: false);
        NotifyChanged();
    }

    public override void Dispose()
    {
        nextStatusRefreshTimerTask.Dispose();
        base.Dispose();
    }
}

/// <summary>With what the player can hunt there, and what he has bet last.</summary>
public sealed record MonsterSpotAvailableVouchersModel(
    IReadOnlyList<string> AvailableVouchers,
    string LastVoucherId,
    int LastVoucherBet
);

/// <summary>A water in which monsters are hunted for a time.</summary>
public sealed class MonsterSpotModel : UpdatableModel
{
    public MonsterSpotModel(MonsterSpotBrief brief)
    {
        Content = LiveContent.GetMonsterSpot(brief.id);
        CashBackModel = new(
            Content.CashbackThresholds.Select(each => new GenericThresholdCashbackRewardModel(
                each.Id,
                each.RequiredPoints,
                each.RewardId
            )),
            Content.LoopLastThreshold
        );
        AllContractsModel = new(Id);
        Notifications.Add(CashBackModel);
        Notifications.Add(StarMeterModel);
        Notifications.Add(AllContractsModel.NotificationCounter);
        UpdateModel(brief);
    }

    /// <summary>That of its water.</summary>
    public string Id => Content.Id;
    public MonsterSpotContentModel Content { get; }
    public MonsterSpotAvailabilityModel AvailabilityModel { get; } = new();
    public MonsterSpotAllMonstersModel AllMonstersModel { get; } = new();
    public MonsterStarMeterModel StarMeterModel { get; } = new();
    public GenericThresholdCashbackModel CashBackModel { get; }
    public MonsterSpotAllContractsModel AllContractsModel { get; }
    public MonsterSpotAvailableVouchersModel VoucherAvailabilityModel { get; private set; } = new([], "", 1);
    public MonsterRankingModel RankingModel { get; } = new();

    /// <summary>What can be taken there.</summary>
    public AmountNotificationCounter Notifications { get; } = new();

    public void UpdateModel(MonsterSpotBrief brief)
    {
        AvailabilityModel.SetupStatusAndTimer(brief);
        NotifyChanged();
    }

    public void UpdateSpotModel(MonsterSpotStateReply reply)
    {
        AllMonstersModel.PopulateSpotWithMonsters(reply.monsters);
        if (reply.starMeterStatus is { } stars && LiveContent.GetMonstersStarMeter(stars.id) is { } steps)
            StarMeterModel.Update(steps, stars);
        if (reply.voucherCashbackStatus is { } cashback)
            CashBackModel.UpdateProgress(cashback);
        VoucherAvailabilityModel = new(reply.availableVouchers, reply.lastVoucherId ?? "", reply.lastVoucherBet);
        AvailabilityModel.ShowFirstEnterTutorial = Content.WelcomePopupSettings.Enabled && !reply.wasSpotSeen;
        NotifyChanged();
    }

    public void UpdateRanking(MonsterRankingReply reply, PlayerCardModel player)
    {
        RankingModel.RankingRewards = Content.RankingRewards;
        RankingModel.Update(reply, player);
    }

    public void UpdateContract(MonsterContractStatusReply reply) => AllContractsModel.Update(reply.contracts);

    public override void Dispose()
    {
        AvailabilityModel.Dispose();
        base.Dispose();
    }
}

/// <summary>All such waters, by their ids.</summary>
public sealed class AllMonsterSpotsModel : UpdatableModel
{
    readonly Dictionary<string, MonsterSpotModel> monsterSpots = [];

    public IReadOnlyCollection<MonsterSpotModel> Spots => monsterSpots.Values;

    /// <summary>What the message does not name keeps its times.</summary>
    public void Update(MonstersNotification notification)
    {
        foreach (var brief in notification.spots)
            if (LiveContent.GetMonsterSpot(brief.id, allowNoExisting: true) is not { Id: var id })
                continue;
            else if (monsterSpots.TryGetValue(id, out var known))
                known.UpdateModel(brief);
            else
                monsterSpots.Add(id, new(brief));
        NotifyChanged();
    }

    public void Update(MonsterSpotStateReply reply)
    {
        GetSpotModelForFishery(reply.id)?.UpdateSpotModel(reply);
        NotifyChanged();
    }

    public MonsterSpotModel? GetSpotModelForFishery(string? fisheryId) =>
        fisheryId is null ? null : monsterSpots.GetValueOrDefault(fisheryId);

    /// <summary>True also while one may only look.</summary>
    public bool FisheryHasMonster(string? fisheryId) =>
        GetSpotModelForFishery(fisheryId) is { AvailabilityModel.Status.Value: not MonsterSpotStatus.UNAVAILABLE };

    public bool CheckIfCurrencyIsMonsterVoucher(string? currencyId) =>
        monsterSpots.Values.Any(spot => spot.Content.FishingVouchers.Any(voucher => voucher.Id == currencyId));

    public override void Dispose()
    {
        foreach (var spot in monsterSpots.Values)
            spot.Dispose();
        monsterSpots.Clear();
        base.Dispose();
    }
}
