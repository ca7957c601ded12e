using Tarnhook.Engine;

namespace Tarnhook.Framework.Looks;

/// <summary>Changes the looks that a switch has, after its layout has been built.</summary>
public sealed class StateSwitchProModifier(StateSwitchPro stateSwitch)
{
    public IReadOnlyList<string> States => stateSwitch.AllStates;

    public void AddState(string name)
    {
        if (States.Contains(name))
            throw new ArgumentException($"State switch {stateSwitch.Node.Name} already contains state {name}");
        stateSwitch.SetStates([.. States, name]);
    }

    /// <summary>What was set for it no longer shows.</summary>
    public bool DeleteState(string name)
    {
        if (!States.Contains(name))
            return false;
        stateSwitch.SetStates([.. States.Where(s => s != name)]);
        return true;
    }

    /// <summary>Its values and transitions stay.</summary>
    public void RenameState(string oldName, string newName)
    {
        if (!States.Contains(oldName))
            throw new ArgumentException(
                $"State switch {stateSwitch.Node.Name} doesn't contain state with name {oldName}"
            );
        if (oldName == newName)
            return;
        if (States.Contains(newName))
            throw new ArgumentException(
                $"State switch {stateSwitch.Node.Name} already contains state with name {newName}"
            );
        stateSwitch.SetStates([.. States.Select(s => s == oldName ? newName : s)]);
        stateSwitch.Rename(oldName, newName);
    }

    /// <summary>A switch of the other kind with the same looks; this one has nothing to change any more.</summary>
    public TarnhookStateSwitch ConvertToNewStateSwitch(INode? on = null)
    {
        var made = (on ?? stateSwitch).Add(new TarnhookStateSwitch([.. States]));
        stateSwitch.MoveTo(made);
        return made;
    }
}
