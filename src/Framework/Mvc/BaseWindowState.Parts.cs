using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

// Parts that a window shares with others.
public abstract partial class BaseWindowState<TState, TController, TView, TModel, TViewModel, TContext> : IPartsOwner
{
    readonly List<WindowStatePart> partsCreatedByMe = [];
    readonly EventDispatcher lifetimeDispatcher = new();
    bool dispatcherCreated;

    IGame IPartsOwner.Game => Game;
    IWindow? IPartsOwner.Window => Window;
    EventDispatcher IPartsOwner.Dispatcher => EventDispatcher;
    EventDispatcher IPartsOwner.LifetimeDispatcher => lifetimeDispatcher;

    void IPartsOwner.GoBackToPreviousState() => Context.GoBackToPreviousState();

    /// <summary>Those that are here now, in the order in which they came.</summary>
    protected List<WindowStatePart> Parts { get; } = [];

    /// <summary>Make the parts of the window, with <see cref="RegisterPart"/>.</summary>
    protected virtual void CreateParts() { }

    /// <summary>A part of this window. When it has been lent to another one, it comes back with the focus.</summary>
    protected T RegisterPart<T>(T part)
        where T : WindowStatePart
    {
        partsCreatedByMe.Add(part);
        AddPart(part);
        return part;
    }

    /// <summary>Takes a part over from the window that has it.</summary>
    public TState WithPart(WindowStatePart part) => WithParts(part);

    /// <inheritdoc cref="WithPart"/>
    public TState WithParts(params ReadOnlySpan<WindowStatePart> parts)
    {
        foreach (var part in parts)
            part.MoveToOtherState(this);
        return This;
    }

    public void AddPart(WindowStatePart part)
    {
        if (Parts.Contains(part))
            return;
        Parts.Add(part);
        part.SetupState(this);
        if (!dispatcherCreated)
            return;
        // What is registered while they are attached would be heard only after the next pause.
        var (isActive, isOpen) = (EventDispatcher.IsAttached, lifetimeDispatcher.IsAttached);
        EventDispatcher.DetachFromSource();
        lifetimeDispatcher.DetachFromSource();
        CreateDispatcherFromPart(part);
        if (isActive)
            EventDispatcher.AttachToSource();
        if (isOpen)
            lifetimeDispatcher.AttachToSource();
    }

    public void RemovePart(WindowStatePart part)
    {
        Parts.Remove(part);
        EventDispatcher.ClearEventsFromOwner(part);
        lifetimeDispatcher.ClearEventsFromOwner(part);
        if (IsActive)
            part.OnPauseState();
    }

    void CreateDispatcherFromPart(WindowStatePart part)
    {
        EventDispatcher.SetCurrentOwner(part);
        lifetimeDispatcher.SetCurrentOwner(part);
        Faults.Run(part, static p => p.CreateDispatcher());
        EventDispatcher.SetCurrentOwner(null);
        lifetimeDispatcher.SetCurrentOwner(null);
    }

    void StartParts()
    {
        dispatcherCreated = true;
        foreach (var part in Parts)
            CreateDispatcherFromPart(part);
        lifetimeDispatcher.AttachToSource();
        // A part begins with what it shows in place.
        ForEachPart(static part => part.SetupWindowImplementation());
        ForEachPart(static part => part.OnStartState());
    }

    void TakePartsBack()
    {
        foreach (var part in partsCreatedByMe)
            if (!Parts.Contains(part))
                part.MoveToOtherState(this);
    }

    void DestroyParts()
    {
        lifetimeDispatcher.Clear();
        Parts.Reverse();
        ForEachPart(static part => part.OnDestroyState());
    }

    // A part may leave while the others are called.
    void ForEachPart(Action<WindowStatePart> call)
    {
        foreach (var part in Parts.ToArray())
            Faults.Run(part, call);
    }
}
