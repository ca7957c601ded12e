namespace Tarnhook.Framework.Mvc;

/// <summary>Holds something that may be absent, and is used only when it is there.</summary>
public sealed class ComponentWrapper<T>
{
    public ComponentWrapper() { }

    public ComponentWrapper(T component)
    {
        Component = component;
        ComponentPassed = true;
    }

    public T? Component { get; private set; }

    /// <summary>It was given at construction.</summary>
    public bool ComponentPassed { get; private set; }
    public bool HasValue => Component is not null;

    public void UpdateComponent(T? component)
    {
        Component = component;
        ComponentPassed = false;
    }

    public void ReleaseComponent() => UpdateComponent(default);

    public void Run(Action<T>? action)
    {
        if (Component is { } component)
            action?.Invoke(component);
    }

    public void Run(Action? action)
    {
        if (HasValue)
            action?.Invoke();
    }

    public TResult? Get<TResult>(Func<T, TResult> getter, TResult? defaultValue = default) =>
        Component is { } component ? getter(component) : defaultValue;

    public T? GetComponentOrPass(Func<T?> generator)
    {
        if (!ComponentPassed)
            UpdateComponent(generator());
        return Component;
    }
}
