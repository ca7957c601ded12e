namespace Tarnhook.Fishing.Fight;

/// <summary>A part of a fight's window that a piece of the fight shows itself in. Hidden until one asks for it.</summary>
public interface IMinigameModuleView
{
    Node Node { get; }
}

/// <summary>Finds the parts of a fight's window by what they are.</summary>
public sealed class MinigameViewProvider
{
    readonly Dictionary<Type, IMinigameModuleView> views = [];

    public void Add(IMinigameModuleView view)
    {
        views[view.GetType()] = view;
        view.Node.Active = false;
    }

    /// <summary>From now on it is seen.</summary>
    public T Get<T>()
        where T : class
    {
        if (!views.TryGetValue(typeof(T), out var view))
            throw new InvalidOperationException(
                $"View: {typeof(T)} not available, remember to add {nameof(IMinigameModuleView)}"
            );
        view.Node.Active = true;
        return (T)view;
    }
}
