using System.Reflection;
using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server;

/// <summary>What the features bring, found by itself, so that nobody has to list them.</summary>
sealed class Features
{
    readonly Type[] types;
    readonly Dictionary<string, Type> partsByName = [];
    readonly Dictionary<string, Type[]> partsWith = [];

    /// <param name="more">Further ones, such as those of tests.</param>
    public Features(IEnumerable<Assembly> more)
    {
        types =
        [
            .. more.Prepend(typeof(Features).Assembly)
                .Distinct()
                .SelectMany(assembly => assembly.GetTypes())
                .Where(type => type is { IsClass: true, IsAbstract: false, ContainsGenericParameters: false }),
        ];
        Parts = [.. Of<PlayerPart>()];
        // Parts are saved under their names: the second one would read what the first has written.
        foreach (var part in Parts)
        foreach (var name in WasAttribute.Of(part).Prepend(part.Name))
            if (!partsByName.TryAdd(name, part))
                throw new InvalidOperationException($"Two parts of a player are called {name}, or were.");
    }

    public Type[] Parts { get; }

    /// <summary>The part that is called so, or was.</summary>
    public Type? PartCalled(string name) => partsByName.GetValueOrDefault(name);

    public IEnumerable<Type> Of<T>() => types.Where(type => type.IsAssignableTo(typeof(T)));

    public IEnumerable<T> Make<T>() => Of<T>().Select(type => (T)Activator.CreateInstance(type, nonPublic: true)!);

    /// <summary>The parts that have something of their own to do in this method or property of <see cref="PlayerPart"/>.</summary>
    public Type[] PartsWith(string member)
    {
        if (!partsWith.TryGetValue(member, out var found))
            partsWith[member] = found = [
                .. Parts.Where(part =>
                    part.GetMember(member, BindingFlags.Instance | BindingFlags.Public)
                        .Select(own => own as MethodInfo ?? ((PropertyInfo)own).GetMethod!)
                        .Any(own =>
                            own.DeclaringType != typeof(PlayerPart)
                            && own.GetBaseDefinition().DeclaringType == typeof(PlayerPart)
                        )
                ),
            ];
        return found;
    }
}
