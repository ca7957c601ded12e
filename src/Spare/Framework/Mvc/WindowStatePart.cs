namespace Tarnhook.Framework.Mvc;

/// <summary>Takes along a panel with a model, whose events are heard while the window that has the panel is on top.</summary>
public abstract class SetupablePanelWindowStatePart<T, TModel>(T panel) : PanelWindowStatePart<T>(panel)
    where T : IPanel, IView<TModel>
{
    protected TModel? model;

    protected EventDispatcher ModelDispatcher { get; } = new();

    /// <summary>Events of the model that are heard as long as the part lives.</summary>
    protected EventDispatcher LifetimeModelDispatcher { get; } = new();

    public virtual void Setup(TModel model)
    {
        ModelDispatcher.Clear();
        LifetimeModelDispatcher.Clear();
        this.model = model;
        panel.Setup(model);
        CreateModelDispatcher();
        LifetimeModelDispatcher.AttachToSource();
        RefreshModelDispatcher();
    }

    public override void SetupState(IPartsOwner state)
    {
        if (windowState is { } old)
        {
            old.Dispatcher.onAttach.Remove(RefreshModelDispatcher);
            old.Dispatcher.onDetach.Remove(RefreshModelDispatcher);
        }
        base.SetupState(state);
        RefreshModelDispatcher();
        state.Dispatcher.onAttach.Add(RefreshModelDispatcher);
        state.Dispatcher.onDetach.Add(RefreshModelDispatcher);
    }

    public override void OnDestroyState()
    {
        base.OnDestroyState();
        ModelDispatcher.DetachFromSource();
        LifetimeModelDispatcher.DetachFromSource();
    }

    /// <summary>Register what the part listens to on its model.</summary>
    protected virtual void CreateModelDispatcher() { }

    void RefreshModelDispatcher()
    {
        if (windowState is { Dispatcher.IsAttached: true })
            ModelDispatcher.AttachToSource();
        else
            ModelDispatcher.DetachFromSource();
    }
}
