namespace Tarnhook.Fishing.Fight;

/// <summary>The stage that a fight is in.</summary>
public enum MinigameStatus
{
    UNDEFINED = 0,
    ROD_THROWING = 1,
    WAIT_FOR_CATCH = 2,

    /// <summary>The bite: the player must strike.</summary>
    WAIT_FOR_ACTION = 3,
    INSTANT_FISHING = 4,
    FIGHTING = 5,
    PULL_IN = 6,
    PULL_OUT = 7,

    /// <summary>The outcome is shown.</summary>
    FINISHED = 8,
    END = 9,

    /// <summary>Over without an outcome to show.</summary>
    CANCELED = 10,
    IDLE_WAIT = 11,
    SHOWING_ANIMATION = 12,
}

/// <summary>How a fight ended, as the client saw it. Whether there is a catch is for the server to say.</summary>
public enum MinigameResult
{
    NONE = 0,
    SUCCESS = 1,
    FAILURE_FAILED_TO_HOOK_UP = 2,
    FAILURE_LINE_TENSION_TOO_HIGH = 3,
    FAILURE_LINE_TENSION_TOO_LOW = 4,
    CANCELED = 5,
    FAILURE = 6,
}

/// <summary>Whether the line is about to break, and which way.</summary>
public enum LineTensionState
{
    NORMAL = 0,
    WARNING_TOO_LOW = 1,
    WARNING_TOO_HIGH = 2,
}
