using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

/// <summary>Actions held back until their owner runs them all, each one only once.</summary>
public sealed class DelayedActions
{
    public readonly OrderedDelegate onStartWaiting = new();
    public readonly OrderedDelegate onStopWaiting = new();
    List<Action> actions = [];
    List<Action> spare = [];

    public void Add(Action? action)
    {
        if (action is null || actions.Contains(action))
            return;
        actions.Add(action);
        if (actions.Count == 1)
            onStartWaiting.Invoke();
    }

    public void Run()
    {
        // Taking both lists lets an action call Run again: it gets a list of its own.
        var toInvoke = actions;
        actions = spare;
        spare = [];
        foreach (var action in toInvoke)
            Faults.Run(action);
        toInvoke.Clear();
        spare = toInvoke;
        onStopWaiting.Invoke();
    }
}
