using Tarnhook.Engine;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

/// <summary>A window as its parts see it.</summary>
public interface IPartsOwner : IWindowState
{
    IGame Game { get; }
    IWindow? Window { get; }

    /// <summary>Events that are heard while the window is on top.</summary>
    EventDispatcher Dispatcher { get; }

    /// <summary>Events that are heard as long as the window is open.</summary>
    EventDispatcher LifetimeDispatcher { get; }

    void AddPart(WindowStatePart part);
    void RemovePart(WindowStatePart part);
    void GoBackToPreviousState();
}

/// <summary>
/// Something that several windows have in common, such as a panel with all that happens on it. It lives in one window at
/// a time, and can move on to the next one: <c>ChangeState…(model).WithPart(part)</c>. Its first window takes it back.
/// </summary>
public abstract class WindowStatePart
{
    protected IPartsOwner? windowState;

    protected IGame Game => windowState!.Game;
    protected EventDispatcher Dispatcher => windowState!.Dispatcher;
    protected EventDispatcher LifetimeDispatcher => windowState!.LifetimeDispatcher;

    /// <summary>To another window, which registers what the part listens to as its own.</summary>
    public void MoveToOtherState(IPartsOwner state)
    {
        var old = windowState;
        if (!ReferenceEquals(old, state))
        {
            old?.RemovePart(this);
            state.AddPart(this);
        }
        OnMovedToOtherState(old, state);
    }

    public virtual void SetupState(IPartsOwner state) => windowState = state;

    /// <summary>Register what the part listens to.</summary>
    public virtual void CreateDispatcher() { }

    public virtual void OnCreateState() { }

    public virtual void OnStartState() { }

    public virtual void OnResumeState() { }

    public virtual void OnPauseState() { }

    public virtual void OnStopState() { }

    public virtual void OnDestroyState() { }

    /// <summary>Fill what belongs to the part, whenever the window gets a model.</summary>
    public virtual void SetupWindowImplementation() { }

    protected virtual void OnMovedToOtherState(IPartsOwner? oldState, IPartsOwner newState) { }

    protected void GoBackToPreviousState() => windowState?.GoBackToPreviousState();
}

/// <summary>A panel that can move from window to window.</summary>
public interface IPanel
{
    /// <summary>The panel has started.</summary>
    OrderedDelegate started { get; }
    Node? RootTransform { get; }

    /// <summary>After a move: what the panel showed is shown again.</summary>
    void RestoreState();
}

/// <summary>Takes its panel along into the window that it moves to.</summary>
public abstract class PanelWindowStatePart<T> : WindowStatePart
    where T : IPanel
{
    protected readonly T panel;

    protected PanelWindowStatePart(T panel)
    {
        this.panel = panel;
        panel.started.Add(OnPanelStarted);
    }

    protected virtual void OnPanelStarted() { }

    protected override void OnMovedToOtherState(IPartsOwner? oldState, IPartsOwner newState)
    {
        base.OnMovedToOtherState(oldState, newState);
        if (panel.RootTransform is not { } node || newState.Window is not { } window)
            return;
        var target = window.GetGameObject();
        if (node.Parent == target)
            return;
        var (position, turn, scale) = (node.Position, node.Rotation, node.Scale);
        node.SetParent(target);
        (node.Position, node.Rotation, node.Scale) = (position, turn, scale);
        panel.RestoreState();
    }
}
