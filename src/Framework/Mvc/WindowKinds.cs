using Tarnhook.Engine;

namespace Tarnhook.Framework.Mvc;

/// <summary>The bands in which windows lie, from the bottom up.</summary>
public enum WindowLayer
{
    WINDOW = 0,
    WINDOW_POPUP = 1,
    LOADING = 2,
    INFO = 3,
    CRITICAL = 4,
    CRITICAL_OVERLAY = 5,
    DEBUG = 6,
}

/// <summary>How much a window covers.</summary>
public enum WindowSize
{
    NONE = 0,
    TRANSPARENT = 1,
    POPUP = 2,
    THREE_QUARTERS = 3,
    FULLSCREEN = 4,
}

/// <summary>What a window does with toasts while it is on top.</summary>
public enum ToastMode
{
    NONE = 0,
    BLOCK = 1,
    UNBLOCK = 2,
}

/// <summary>Whether a closed window is kept for its next use.</summary>
public enum WindowLifetime
{
    ON_DEMAND = 0,
    PRELOAD = 1,
    CACHE = 2,
}

/// <summary>Whether the start of the game waits for a preloaded window.</summary>
public enum WindowPreloadMode
{
    AWAIT = 0,
    BACKGROUND = 1,
}

/// <summary>The part a window plays in a change of windows.</summary>
public enum AnimationType
{
    OldStateAnimation = 0,
    NewStateAnimation = 1,
    PauseStateAnimation = 2,
    ResumeStateAnimation = 3,
}

/// <summary>Whether the windows of a change move together.</summary>
public enum AnimationOrder
{
    Derived = 0,
    Concurrent = 1,
    Queued = 2,
}

/// <summary>Which window of a change is in front.</summary>
public enum WindowOrder
{
    Derived = 0,
    NewOnTop = 1,
    OldOnTop = 2,
    MeOnTop = 3,
    TheirOnTop = 4,
}

/// <summary>The usual names of a window's animations.</summary>
public static class DefaultAnimationNames
{
    public const string HideAnimation = "hide";
    public const string ShowAnimation = "show";
    public const string PauseAnimation = "pause";
    public const string ResumeAnimation = "resume";
}

/// <summary>What a change of windows moves.</summary>
public interface IAnimated
{
    bool MarkedToDestroy { get; }
    bool IsForcedToBeOnTopDuringStateAnimation { get; set; }

    /// <summary>The window that moves, while there is one.</summary>
    Node? WindowRoot => null;
    string? GetDefaultAnimationName(AnimationType type);
    IStateAnimation? GetAnimation(string name);
    void BeforeAnimation(AnimationType type);
    void AfterAnimation(AnimationType type);
    void AfterFullClose();
}

/// <summary>One way in which a window comes or goes.</summary>
public interface IStateAnimation
{
    string Name { get; }
    WindowOrder WindowOrder { get; }
    AnimationOrder AnimationOrder { get; }
    void Run(IAnimated state, bool isMainAnimation, Action? onFinish);
    void Cancel();
}
