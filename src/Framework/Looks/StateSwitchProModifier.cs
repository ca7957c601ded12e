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

    /// <summary>Its values and transitions go, too.</summary>
    public bool DeleteState(string name)
    {
        if (!States.Contains(name))
            return false;
        stateSwitch.SetStates([.. States.Where(s => s != name)]);
        foreach (var parameter in stateSwitch.Parameters)
            parameter.RemoveState(name);
        stateSwitch.Animations.RemoveAll(each => each.InitialState == name || each.TargetState == name);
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

    public IReadOnlyList<Parameter> AllParameters => stateSwitch.Parameters;
    public IReadOnlyList<StateAnimation> GetAllAnimations => stateSwitch.Animations;

    public void AddParameter(Parameter parameter) => stateSwitch.Add(parameter);

    public bool DeleteParameter(Parameter parameter) => stateSwitch.Parameters.Remove(parameter);

    /// <summary>The transition between exactly these two; no name stands for any state.</summary>
    public StateAnimation? GetAnimation(string? start, string? target) =>
        stateSwitch.Animations.Find(each => each.InitialState == start && each.TargetState == target);

    public void AddAnimation(StateAnimation animation) => stateSwitch.Add(animation);

    public bool DeleteAnimation(StateAnimation animation) => stateSwitch.Animations.Remove(animation);

    /// <summary>A second switch beside this one, with the same states and transitions, and copies of some parameters.</summary>
    public TarnhookStateSwitch ExtractParameters(Predicate<Parameter> wanted, bool removeExtractedParameters)
    {
        var made = Convert(new Extraction(wanted));
        if (removeExtractedParameters)
            stateSwitch.Parameters.RemoveAll(wanted);
        return made;
    }

    /// <summary>A copy of this switch, changed on the way; this one stays as it is.</summary>
    public TarnhookStateSwitch Convert(StateSwitchProConverter converter, INode? on = null)
    {
        var made = (on ?? stateSwitch).Node.Add(new TarnhookStateSwitch([.. States]));
        foreach (var animation in stateSwitch.Animations)
            made.Add(converter.ConvertAnimation(animation));
        foreach (var parameter in stateSwitch.Parameters)
            if (converter.ConvertParameter(parameter) is { } converted)
                made.Add(converted);
        // Two names may change places.
        const string Old = "old ";
        foreach (var state in States)
            made.Modifier.RenameState(state, Old + state);
        foreach (var state in States)
            made.Modifier.RenameState(Old + state, converter.ConvertState(state));
        converter.AfterEnd(stateSwitch, made);
        return made;
    }

    sealed class Extraction(Predicate<Parameter> wanted) : StateSwitchProConverter
    {
        public override Parameter? ConvertParameter(Parameter parameter) =>
            wanted(parameter) ? parameter.CreateCopy() : null;
    }

    /// <summary>A switch of the other kind with the same looks, without the transitions. This one stays as it is.</summary>
    public TarnhookStateSwitch ConvertToNewStateSwitch(INode? on = null)
    {
        var made = (on ?? stateSwitch).Add(new TarnhookStateSwitch([.. States]));
        foreach (var parameter in stateSwitch.Parameters)
            made.Add(parameter.CreateCopy());
        return made;
    }
}

/// <summary>Says what becomes of each piece of a switch that is copied. As it is, nothing changes.</summary>
public class StateSwitchProConverter
{
    /// <summary>Parameters and transitions follow it.</summary>
    public virtual string ConvertState(string state) => state;

    public virtual StateAnimation ConvertAnimation(StateAnimation animation) => animation;

    /// <returns>Null to leave it out.</returns>
    public virtual Parameter? ConvertParameter(Parameter parameter) => parameter.CreateCopy();

    public virtual void AfterEnd(StateSwitchPro source, StateSwitchPro made) { }
}
