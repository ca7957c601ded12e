using Tarnhook.Content;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Arena;

public enum ArenaStatus
{
    Approaching = 0,
    Active = 1,
    Finished = 2,
    NotAvailable = 3,
}

/// <summary>Each message counts in its own way.</summary>
public static class ArenaStatusExtensions
{
    public static ArenaStatus ToEnumState(this Protocol.Arena.Status status) =>
        status switch
        {
            Protocol.Arena.Status.ACTIVE => ArenaStatus.Active,
            Protocol.Arena.Status.FINISHED => ArenaStatus.Finished,
            Protocol.Arena.Status.APPROACHING => ArenaStatus.Approaching,
            _ => ArenaStatus.NotAvailable,
        };

    public static ArenaStatus ToEnumState(this ArenaBriefInfo.Status status) =>
        status switch
        {
            ArenaBriefInfo.Status.ACTIVE => ArenaStatus.Active,
            ArenaBriefInfo.Status.FINISHED => ArenaStatus.Finished,
            ArenaBriefInfo.Status.APPROACHING => ArenaStatus.Approaching,
            _ => ArenaStatus.NotAvailable,
        };

    public static ArenaStatus ToEnumState(this ArenaStartFishingReply.Status status) =>
        status switch
        {
            ArenaStartFishingReply.Status.ARENA_TIME_HAS_ENDED => ArenaStatus.Finished,
            ArenaStartFishingReply.Status.ARENA_LOCKED => ArenaStatus.NotAvailable,
            _ => ArenaStatus.Active,
        };

    public static ArenaStatus ToEnumState(this ArenaFinishFishingReply.Status status) =>
        status switch
        {
            ArenaFinishFishingReply.Status.ARENA_TIME_HAS_ENDED => ArenaStatus.Finished,
            ArenaFinishFishingReply.Status.ARENA_LOCKED => ArenaStatus.NotAvailable,
            _ => ArenaStatus.Active,
        };

    public static ArenaStatus ToEnumState(this ArenaSonarUseReply.Status status) =>
        status switch
        {
            ArenaSonarUseReply.Status.ARENA_TIME_HAS_ENDED => ArenaStatus.Finished,
            ArenaSonarUseReply.Status.ARENA_LOCKED => ArenaStatus.NotAvailable,
            _ => ArenaStatus.Active,
        };
}

/// <summary>The arena that the player has open: how long it is on, how both clans stand, and which fish are left in it.</summary>
public sealed class ArenaModel : UpdatableModel
{
    readonly TimerTask refreshModelTask;
    readonly TimerTask timeToArenaEndCounterTask;

    public ArenaModel()
    {
        refreshModelTask = new(Timeout.Invoke, this, "ArenaTimeToRefreshTimer", TimerTaskType.OnlyFuture);
        timeToArenaEndCounterTask = new(
            () => ArenaIsEnding.Value = true,
            this,
            "ArenaTimeToEndCounterTimer",
            TimerTaskType.OnlyFuture
        );
    }

    /// <summary>What the server has told is no longer true: it has begun, or it is over.</summary>
    public OrderedDelegate Timeout { get; } = new();
    public string Id { get; private set; } = "";
    public ArenaStatus Status { get; private set; }

    /// <summary>There is little time left.</summary>
    public UpdatableModel<bool> ArenaIsEnding { get; } = new(false);

    /// <summary>Until it begins, or ends.</summary>
    public TimeModel Timer { get; private set; } = TimeModel.FromSecondsFromNow(0);
    public IReadOnlyList<ArenaClanInfoModel> ClanResults { get; private set; } = [];

    /// <summary>The player's clan has no fewer points than the other one.</summary>
    public bool IsAhead =>
        ClanResults.FirstOrDefault(clan => clan.IsPlayerClan) is { } own
        && ClanResults.All(clan => clan.Points.Value <= own.Points.Value);
    public IReadOnlyList<ArenaFishPreviewModel> Fish { get; private set; } = [];
    public ArenaRankingScoringType ScoringType { get; private set; }

    /// <summary>Seconds from its beginning to its end.</summary>
    public int ArenaDuration { get; private set; }

    /// <summary>What the player has brought himself; -1 where nobody has said so yet, or something else is counted.</summary>
    public UpdatableModel<int> OwnPoints { get; } = new(-1);

    public void CreateArena(ArenaDashboardReply reply, long playerClanId)
    {
        var arena = reply.arena!;
        (Id, Status, ArenaDuration) = (arena.arenaId ?? "", arena.status.ToEnumState(), arena.duration);
        ScoringType = arena.rankingScoringTypeSpecified
            ? arena.rankingScoringType
            : ArenaRankingScoringType.TOTAL_DAMAGE_DEALT;
        ClanResults = ArenaClanInfoModel.Create(arena.clanInfos, arena.results, playerClanId, ScoringType);
        Timer = TimeModel.FromSecondsFromNow(arena.timer);
        Fish = ArenaFishPreviewModel.Create(arena.fishes, arena.fishCatches);
        ArenaIsEnding.Value = false;
        if (Status is ArenaStatus.Approaching or ArenaStatus.Active)
            Count(arena);
        NotifyChanged();
    }

    void Count(Protocol.Arena arena)
    {
        refreshModelTask.Cancel();
        timeToArenaEndCounterTask.Cancel();
        if (!arena.timeToRefreshSpecified)
            return;
        refreshModelTask.Schedule(arena.timeToRefresh);
        int hurry = arena.timeToRefresh - LiveContent.ArenaGlobalSettings.TimeToArenaEndNotification;
        if (hurry > 0)
            timeToArenaEndCounterTask.Schedule(hurry);
        else
            ArenaIsEnding.Value = true;
    }

    public void Update(ArenaStartFishingReply reply) => Take(reply.status.ToEnumState());

    public void Update(ArenaSonarUseReply reply) => Take(reply.status.ToEnumState());

    public void Update(ArenaFinishFishingReply reply)
    {
        if (reply is { status: ArenaFinishFishingReply.Status.SUCCESS, caughtFish: { } caught })
            Find(caught.fishId)?.Update(caught);
        if (reply.caughtFishCatch is { } amount)
            Find(amount.fishId)?.Update(amount);
        Take(reply.status.ToEnumState());
    }

    public void Update(ArenaUpdateNotification notification)
    {
        foreach (var result in notification.results)
            ClanResults.FirstOrDefault(clan => clan.ClanInfo.clanId == result.clanId)?.Update(result, ScoringType);
        foreach (var amount in notification.fishCatches)
            Find(amount.fishId)?.Update(amount);
        foreach (var hp in notification.singleFishHp)
            Find(hp.fishId)?.UpdateHp(hp.hpPercentage);
    }

    public void Update(ArenaRankingReply ranking, long player) =>
        OwnPoints.Value =
            ranking.scoringType == ArenaRankingScoringType.TOTAL_DAMAGE_DEALT
                ? -1
                : (int)(ranking.ranking.Find(entry => entry.playerId == player)?.points ?? 0);

    public void SetFinishedStateOnArenaTimeout() => Take(ArenaStatus.Finished);

    void Take(ArenaStatus status)
    {
        Status = status;
        NotifyChanged();
    }

    public ArenaFishPreviewModel? Find(string? id) => Fish.FirstOrDefault(fish => fish.Id == id);

    public override void Dispose()
    {
        base.Dispose();
        refreshModelTask.Dispose();
        timeToArenaEndCounterTask.Dispose();
        Timeout.Destroy();
    }
}

/// <summary>What it costs to fish at a spot.</summary>
public sealed class ArenaFishingPriceModel(ArenaFishingSpotContentModel spot) : UpdatableModel
{
    public PriceModel FishingPrice { get; } = new(spot.FishingPricePrice);

    /// <summary>The way to pay for the sonar that suits the player now.</summary>
    public PriceModel SonarPrice { get; private set; } = new(0, "");
    public PriceContentModel AlternativePrices => spot.SonarPrice;
    public string SonarPriceResourceId => SonarPrice.ResourceId ?? "";

    public void SetSonarPrice(SinglePriceContentModel price)
    {
        if (price.Price == SonarPrice.Amount && price.ResourceType.Id == SonarPrice.ResourceId)
            return;
        SonarPrice = new(price);
        NotifyChanged();
    }
}
