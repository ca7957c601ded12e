using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Root;

// Windows of states: found, loaded, covered by a loading window meanwhile.
public abstract partial class StateMachine<TGame>
{
    ILoadingWindowState? loadingState;

    /// <summary>The loading state keeps its window from one load to the next.</summary>
    IWindow? loadingWindow;

    /// <summary>Seconds of real time that a state may take to load what its window needs.</summary>
    public float LongestLoad { get; set; } = 60;

    protected virtual bool UseTransactionsForLoadingWindows => false;
    protected virtual bool UseSyncLoadingForWindows => false;

    public virtual T OverrideLoadingState<T>()
        where T : class, ILoadingWindowState, new()
    {
        if (loadingState is T { IsDestroyed: false } present)
            return present;
        var state = CreateState<T>();
        SetLoadingState(state);
        return state;
    }

    public virtual void SetLoadingState(ILoadingWindowState? state)
    {
        if (loadingState is { } old)
        {
            Faults.Run(old, static s => s.PauseState());
            StopAndRelease(old);
        }
        loadingState = state;
        loadingWindow = null;
    }

    async Task Open(IWindowState state, IState? old, StateCommand command)
    {
        var entry = statesModel?.StatesContainer.GetWindowEntry(state.GetType(), state.GetWindowIndex());
        if (entry is null)
        {
            Drop(state, old);
            return;
        }
        if (!state.LoadingRequired && Game.WindowManager.IsCached(entry))
        {
            IWindow? window = null;
            if (!Faults.Run(() => window = Game.WindowManager.GetWindow(entry)) || window is null)
            {
                Drop(state, old);
                return;
            }
            Fill(state, window, old);
            await Animate(old, state, command.OldStateAnimation, command.NewStateAnimation);
            return;
        }

        Faults.Run(state, static s => s.PrepareForLoading());
        var showing = ShowLoadingState();
        var result = await Load(entry);
        if (IsReleased)
        {
            if (result.Asset is { } unused)
                Game.WindowManager.ReleaseWindow(unused);
            return;
        }
        var isReady = result.Success && !state.MarkedToDestroy && await Reaches(state, LoadingState.DependenciesLoaded);
        if (isReady && !IsReleased)
        {
            Fill(state, result.Asset!, old);
            isReady = await Reaches(state, LoadingState.Loaded);
        }
        else if (result.Asset is { } unused)
            Game.WindowManager.ReleaseWindow(unused);
        // The window that comes is resumed after the one shown meanwhile, so that it is the active one in the end.
        await showing;
        if (IsReleased)
            return;
        if (!isReady)
        {
            LogFailure(entry, state, result);
            Drop(state, old);
            await HideLoadingState();
            return;
        }
        var forward = Animate(old, state, command.OldStateAnimation, command.NewStateAnimation);
        await HideLoadingState();
        await forward;
    }

    void Fill(IWindowState state, IWindow window, IState? old)
    {
        var action = "SetupWindow " + window.ControlAccess.MainView?.GetType().Name;
        Game.GameplayProfiler.OnActionStarted(action);
        Faults.Run(state, window, static (s, w) => s.AssignWindow(w));
        Start(state, old);
        Game.GameplayProfiler.OnActionFinished(action, true);
    }

    async Task<ILoadResult<BaseWindow>> Load(WindowLoadEntry entry)
    {
        var action = "Creating window " + entry.Path;
        Game.GameplayProfiler.OnActionStarted(action, entry.ForceTransactionOnLoad || UseTransactionsForLoadingWindows);
        try
        {
            return await (
                UseSyncLoadingForWindows
                    ? Game.WindowManager.LoadWindowSync<BaseWindow>(entry)
                    : Game.WindowManager.LoadWindowAsync<BaseWindow>(entry)
            );
        }
        catch (Exception e)
        {
            Faults.Report(e, entry);
            return new LoadResult<BaseWindow>(LoadingErrorType.UnhandledError, e.Message, entry);
        }
        finally
        {
            Game.GameplayProfiler.OnActionFinished(action, true);
        }
    }

    async Task<bool> Reaches(IWindowState state, LoadingState wanted)
    {
        if (state.LoadingState >= wanted)
            return true;
        using var limit = new CancellationTokenSource();
        var inTime = await InTime(
            Frames.Until(() => IsReleased || state.LoadingState >= wanted || state.IsDestroyed, limit.Token),
            LongestLoad
        );
        limit.Cancel();
        return inTime && !state.IsDestroyed;
    }

    void LogFailure(WindowLoadEntry entry, IState state, ILoadResult<BaseWindow> result)
    {
        if (result.Success)
            Logger.Error($"{state.Name} was not loaded in time");
        else if (result.ErrorType == LoadingErrorType.Canceled)
            Logger.Warning($"Window loading was cancelled: {entry.Path}: {result.Error}");
        else
            Logger.Error($"Error during loading window: {entry.Path}: {result.Error}");
    }

    /// <summary>A state that got no window goes, and so does the one it was to replace.</summary>
    void Drop(IState state, IState? old)
    {
        states.Remove(state);
        Faults.Run(state, static s => s.ReleaseState());
        if (old is { MarkedToDestroy: true, IsDestroyed: false })
        {
            StopAndRelease(old);
            Faults.Run(old, static s => s.AfterFullClose());
        }
        LoadTopState();
    }

    Task ShowLoadingState()
    {
        if (loadingState is not { } loading)
            return Task.CompletedTask;
        if (loadingWindow is null)
        {
            var entry = statesModel!.StatesContainer.GetWindowEntry(loading.GetType());
            if (entry is null || !Game.WindowManager.IsCached(entry))
            {
                EngineLog.Write(LogKind.Error, $"Loading window for state {loading.Name} must be preloaded");
                return Task.CompletedTask;
            }
            loadingWindow = Game.WindowManager.GetWindow(entry);
        }
        Faults.Run(loading, loadingWindow!, static (s, w) => s.AssignWindow(w));
        Faults.Run(loading, static s => s.StartState());
        return Animate(null, loading, null, null);
    }

    async Task HideLoadingState()
    {
        // Without a window it has never been shown.
        if (loadingState is not { } loading || loadingWindow is null || IsReleased)
            return;
        Faults.Run(loading, static s => s.BeforeAnimation(AnimationType.OldStateAnimation));
        if (AnimationProcessor is { } processor)
            await Play(loading, done => processor.AnimateReturn(loading, CurrentState, done));
        Faults.Run(loading, static s => s.AfterAnimation(AnimationType.OldStateAnimation));
        Faults.Run(loading, static s => s.HideState());
        Faults.Run(loading, static s => s.AfterFullClose());
    }
}
