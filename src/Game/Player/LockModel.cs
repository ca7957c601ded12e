using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>Why something is locked.</summary>
public enum LockReasonType
{
    LEVEL = 0,
    DATE = 1,
    ELO = 2,
    CHINA = 3,
    LOST_DUELS = 4,
    SECONDS_SINCE_REGISTRATION = 5,
}

/// <summary>The lock that the server puts on a lure, a fish or a fishery; without a record there is none.</summary>
public sealed class LockModel(Protocol.Lock? lck)
{
    public List<SingleLockModel> Locks { get; } = lck?.locks.ConvertAll(l => new SingleLockModel(l)) ?? [];
    public bool Locked { get; } = lck is not null;
    public bool HasLevelLock => HasLockOfType(LockReasonType.LEVEL);
    public bool HasEloLock => HasLockOfType(LockReasonType.ELO);
    public bool HasChinaLock => HasLockOfType(LockReasonType.CHINA);
    public bool HasDateLock => HasLockOfType(LockReasonType.DATE);
    public bool HasSecondsSinceRegistrationLock => HasLockOfType(LockReasonType.SECONDS_SINCE_REGISTRATION);
    public bool HasAnyVisibleLock => HasLevelLock || HasEloLock;

    public bool HasLockOfType(LockReasonType type) => Locks.Exists(l => l.Type == type);
}

/// <summary>One reason, with the level, the date or whatever else it is about.</summary>
public sealed class SingleLockModel(SingleLock lck)
{
    // The server counts from 1, and means the level when it names none.
    public LockReasonType Type { get; } =
        lck.typeSpecified ? (LockReasonType)((int)lck.type - 1) : LockReasonType.LEVEL;
    public int Parameter => (int)lck.parameter;

    /// <summary>When it opens by itself; none for what asks for something else.</summary>
    public TimeModel? End { get; } =
        lck.typeSpecified
        && (LockReasonType)((int)lck.type - 1) is LockReasonType.DATE or LockReasonType.SECONDS_SINCE_REGISTRATION
            ? TimeModel.FromSecondsFromNow((int)lck.parameter)
            : null;
    public bool Locked { get; set; }

    /// <summary>What the player still needs, to read; beside a clock for what opens by itself.</summary>
    public string Reason =>
        Type switch
        {
            LockReasonType.LEVEL => Phrasel
                .GetPhrasel("fishery_collection_level_locked")
                .Replace("{level}", $"{Parameter}"),
            LockReasonType.ELO => Phrasel.GetPhrasel("lure_lock_trophies", Parameter),
            LockReasonType.LOST_DUELS => Phrasel.GetPhrasel("lure_lock_duels", Parameter),
            LockReasonType.DATE or LockReasonType.SECONDS_SINCE_REGISTRATION => Phrasel.GetPhrasel("lure_lock_time"),
            _ => "",
        };
}
