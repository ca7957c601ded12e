namespace Tarnhook.Framework.Root;

/// <summary>Looks for what nobody has registered among the components of the loaded scenes.</summary>
public class SceneResolver : BaseResolver
{
    protected override object? GetImpl(Type type)
    {
        if (base.GetImpl(type) is { IsGone: false } known)
            return known;
        var all = new List<Component>();
        SceneTree.Top.All(all, inactive: true);
        var found = all.Find(type.IsInstanceOfType);
        if (found is not null)
            Register(type, found, true);
        return found;
    }
}
