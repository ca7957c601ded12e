/*
 * Finds by reflection which hooks a component class overrides and its place in the order. Each
 * component fetches its table when constructed, and Component.Call skips hooks missing from Used.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Tarnhook.Engine;

/// <summary>
/// Names must match Component's virtual methods exactly, as Read looks them up by name: a mismatch
/// finds no method, and the hook silently never runs.
/// </summary>
[Flags]
enum Hooks
{
    None = 0,
    WhenBuilt = 1 << 0,
    WhenCreated = 1 << 1,
    WhenEnabled = 1 << 2,
    WhenStarted = 1 << 3,
    EachStep = 1 << 4,
    EachFrame = 1 << 5,
    AfterFrames = 1 << 6,
    WhenDisabled = 1 << 7,
    WhenDestroyed = 1 << 8,
    WhenResized = 1 << 9,
    WhenReparented = 1 << 10,
    WhenChildrenChanged = 1 << 11,
    WhenCanvasChanged = 1 << 12,
    WhenGroupChanged = 1 << 13,
    WhenAnimated = 1 << 14,
}

/// <summary>Which hooks a component type overrides, and its place in the passes: looked up once per type.</summary>
sealed record HookTable(Hooks Used, int Order)
{
    static readonly ConcurrentDictionary<Type, HookTable> Tables = new();

    public static HookTable For(Type type) => Tables.GetOrAdd(type, Read);

    static HookTable Read(Type type)
    {
        var used = Hooks.None;
        foreach (var hook in Enum.GetValues<Hooks>())
        {
            if (hook == Hooks.None)
                continue;
            var method = type.GetMethod(
                hook.ToString(),
                BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public,
                Type.EmptyTypes
            );
            // An override inherited from a class between counts too, since only Component's own
            // empty versions are left out.
            if (method != null && method.DeclaringType != typeof(Component))
                used |= hook;
        }
        return new HookTable(used, type.GetCustomAttribute<OrderAttribute>(true)?.Place ?? 0);
    }
}
