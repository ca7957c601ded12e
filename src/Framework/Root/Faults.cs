using System.Reflection;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Root;

/// <summary>Keeps the failure of one listener, hook or manager from stopping the others: it is logged once, with its source.</summary>
public static class Faults
{
    /// <param name="source">The delegate that failed, or the object whose hook did.</param>
    public static void Report(Exception e, object? source)
    {
        // What DynamicInvoke wraps tells nothing.
        while (e is TargetInvocationException { InnerException: { } inner })
            e = inner;
        EngineLog.Exception(e, Describe(source));
    }

    public static bool Run(Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception e)
        {
            Report(e, action);
            return false;
        }
    }

    /// <summary>For a hook of an object: with a static lambda it costs no garbage.</summary>
    public static bool Run<T>(T target, Action<T> hook)
    {
        try
        {
            hook(target);
            return true;
        }
        catch (Exception e)
        {
            Report(e, target);
            return false;
        }
    }

    /// <inheritdoc cref="Run{T}(T, Action{T})"/>
    public static bool Run<T, TValue>(T target, TValue value, Action<T, TValue> hook)
    {
        try
        {
            hook(target, value);
            return true;
        }
        catch (Exception e)
        {
            Report(e, target);
            return false;
        }
    }

    static object? Describe(object? source) =>
        source is Delegate d ? $"{d.Target?.GetType().Name ?? d.Method.DeclaringType?.Name}.{d.Method.Name}" : source;
}
