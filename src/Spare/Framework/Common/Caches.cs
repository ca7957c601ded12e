namespace Tarnhook.Framework.Common;

/// <summary>A part that stands in the layout, or is made when it is first needed, or does not exist.</summary>
public sealed class ElementInjector<TElement>(TElement? element, ResourceProxy? injector = null)
    where TElement : class
{
    TElement? cachedElement = element.IsGone ? null : element;

    public bool HasElement { get; } = !element.IsGone || injector is not null;
    public TElement? Element => cachedElement ??= injector?.GetTargetProxyComponent<TElement>();

    public bool Do(Action<TElement>? action)
    {
        if (action is null || !HasElement || Element is not { } present)
            return false;
        action(present);
        return true;
    }
}
