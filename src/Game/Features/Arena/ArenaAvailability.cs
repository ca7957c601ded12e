using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Arena;

/// <summary>An arena of which the server has told beforehand.</summary>
public sealed class ArenaSingleBriefInfoModel(ArenaBriefInfo info) : UpdatableModel
{
    /// <summary>Both times end a moment before those of the server, or it would still answer with what was.</summary>
    const int REQUEST_DELAY = 1;

    public string ArenaId { get; } = info.arenaId ?? "";
    public ArenaStatus Status { get; private set; } =
        info.statusSpecified ? info.status.ToEnumState() : ArenaStatus.Active;
    public TimeModel? TimeToStart { get; } = info.timeToStartSpecified ? In(info.timeToStart) : null;
    public TimeModel? TimeToRegularEnd { get; } = info.timeToRegularEndSpecified ? In(info.timeToRegularEnd) : null;

    static TimeModel In(long seconds) => TimeModel.FromSecondsFromNow(seconds - REQUEST_DELAY);

    public void UpdateArenaStatus()
    {
        if (Status != ArenaStatus.Approaching || TimeToStart is not { IsFinished: true })
            return;
        Status = ArenaStatus.Active;
        NotifyChanged();
    }
}

/// <summary>The arenas that are on or will be, one after the other.</summary>
public sealed class ArenaBriefInfoModel(IEnumerable<ArenaBriefInfo> infos) : UpdatableModel
{
    readonly List<ArenaSingleBriefInfoModel> allArenas =
    [
        .. infos
            .Where(info => !info.statusSpecified || info.status != ArenaBriefInfo.Status.FINISHED)
            .Select(info => new ArenaSingleBriefInfoModel(info)),
    ];
    int currentIndex;

    public bool IsEmpty => allArenas.Count == 0;
    public bool HasArenaToShow => currentIndex < allArenas.Count;
    public ArenaSingleBriefInfoModel? CurrentArena => HasArenaToShow ? allArenas[currentIndex] : null;

    public void SetNextArenaCurrent()
    {
        if (HasArenaToShow)
            currentIndex++;
    }
}

/// <summary>What the main screen shows of the arena: which one, and until when.</summary>
public sealed class ArenaAvailabilityModel : UpdatableModel
{
    readonly TimerTask timerTask;
    Action? onArenaEnded;

    public ArenaAvailabilityModel() =>
        timerTask = new(OnArenaAvailabilityEnded, this, "ArenaAvailabilityModelTimer", TimerTaskType.OnlyFuture);

    /// <summary>None while there is no arena.</summary>
    public string? Id { get; private set; }
    public bool IsAvailable => !string.IsNullOrEmpty(Id);
    public ArenaStatus Status { get; private set; }

    /// <summary>Of what is on now: the arena, or the wait for it.</summary>
    public TimeModel? EndTime { get; private set; }

    /// <summary>What has happened there since the player last looked.</summary>
    public int UnseenNotificationCount { get; set; }
    public AssetBundleEntryModel Icon => LiveContent.ArenaGlobalSettings.MainscreenIcon;

    /// <param name="whenEnded">Takes the next arena.</param>
    public void Update(ArenaSingleBriefInfoModel arena, Action whenEnded)
    {
        timerTask.Cancel();
        (Id, Status, onArenaEnded) = (arena.ArenaId, arena.Status, whenEnded);
        EndTime = Status == ArenaStatus.Active ? arena.TimeToRegularEnd : arena.TimeToStart;
        // One without an end stays until the server says otherwise.
        if (EndTime is { } end)
            // What has just begun or ended, as after a long sleep of the computer, makes way for the next at once.
            timerTask.Schedule(
                Status is ArenaStatus.Approaching or ArenaStatus.Active ? Math.Max(.1f, end.TimeToEnd) : end.TimeToEnd
            );
        NotifyChanged();
    }

    public void Clear()
    {
        timerTask.Cancel();
        Id = null;
        NotifyChanged();
    }

    void OnArenaAvailabilityEnded()
    {
        Id = null;
        onArenaEnded?.Invoke();
        NotifyChanged();
    }

    public override void Dispose()
    {
        timerTask.Dispose();
        base.Dispose();
    }
}
