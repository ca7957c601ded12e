using System.Reflection;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Root;

/// <summary>Objects that a resolver may fill.</summary>
public interface IResolvable;

/// <summary>Marks a property that a resolver fills with the registered object of its type. One that may be null is optional.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class InjectAttribute : Attribute;

/// <summary>Finds objects by type and hands them to those who need them.</summary>
public interface IResolver
{
    void Resolve(IResolvable resolve);
    IResolver Register<T>(T target, bool overrideIfExists);
    void Dispose();
}

/// <summary>Files each object under its own class and finds it by every base class and interface too; the first registered wins.</summary>
public class BaseResolver : IResolver
{
    static readonly Dictionary<Type, (PropertyInfo Property, bool IsOptional)[]> injected = [];

    readonly List<(Type Type, object? Implementation)> implementations = [];
    readonly HashSet<(Type, string)> reported = [];

    public void Resolve(IResolvable resolve)
    {
        var type = resolve.GetType();
        foreach (var (property, isOptional) in InjectedProperties(type))
            if (GetImpl(property.PropertyType) is { } implementation)
                property.SetValue(resolve, implementation);
            else if (!isOptional && reported.Add((type, property.Name)))
                EngineLog.Write(LogKind.Warning, $"Could not init field {property.Name} for {type.Name}");
    }

    public IResolver Register<T>(T target, bool overrideIfExists)
    {
        ArgumentNullException.ThrowIfNull(target);
        Register(target.GetType(), target, overrideIfExists);
        return this;
    }

    public void Dispose() => implementations.Clear();

    protected void Register(Type type, object? target, bool overrideIfExists)
    {
        if (HasImplementationFor(type) is null)
            implementations.Add((type, target));
        else if (overrideIfExists)
        {
            var at = implementations.FindIndex(i => i.Type == type);
            if (at < 0)
                implementations.Add((type, target));
            else
                implementations[at] = (type, target);
        }
    }

    /// <summary>The type under which an object for this one is filed, or null.</summary>
    protected Type? HasImplementationFor(Type type)
    {
        var at = Find(type);
        return at < 0 ? null : implementations[at].Type;
    }

    protected virtual object? GetImpl(Type type)
    {
        var at = Find(type);
        return at < 0 ? null : implementations[at].Implementation;
    }

    int Find(Type type)
    {
        var derived = -1;
        for (var i = 0; i < implementations.Count; i++)
            if (implementations[i].Type == type)
                return i;
            else if (derived < 0 && type.IsAssignableFrom(implementations[i].Type))
                derived = i;
        return derived;
    }

    static (PropertyInfo Property, bool IsOptional)[] InjectedProperties(Type type)
    {
        if (injected.TryGetValue(type, out var known))
            return known;
        var found = new List<(PropertyInfo, bool)>();
        var nullability = new NullabilityInfoContext();
        // A private setter is only seen on the class that declares the property.
        for (var each = type; each is not null; each = each.BaseType)
            foreach (
                var property in each.GetProperties(
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
                )
            )
                if (property.IsDefined(typeof(InjectAttribute), false) && property.CanWrite)
                    found.Add((property, nullability.Create(property).WriteState == NullabilityState.Nullable));
        return injected[type] = [.. found];
    }
}
