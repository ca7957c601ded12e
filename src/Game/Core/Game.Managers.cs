using System.Reflection;

namespace Tarnhook;

// How the managers come to be.
public partial class Game
{
    /// <summary>Managers that outlive a restart, by the name of their property.</summary>
    static readonly Dictionary<string, IManager<Game>> permanentManagers = [];

    /// <summary>The program has begun anew, and with it everything does.</summary>
    internal static void ForgetPermanentManagers() => permanentManagers.Clear();

    static readonly PropertyInfo[] managerProperties =
    [
        .. typeof(Game)
            .GetProperties(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)
            .Where(p => p.CanWrite && ClassOf(p) is not null)
            .OrderBy(p => ManagerOrder.PlaceOf(p.Name)),
    ];

    /// <summary>Looks for all managers on another core while the window opens.</summary>
    public static void ReadAhead() => Task.Run(static () => managerProperties.Length);

    /// <summary>A manager is set up, added and told that it is created before the next one exists.</summary>
    protected override void CreateManagers()
    {
        foreach (var property in managerProperties)
            Faults.Run(this, property, static (game, p) => game.CreateManager(p));
    }

    void CreateManager(PropertyInfo property)
    {
        var isNew = !permanentManagers.TryGetValue(property.Name, out var manager);
        manager ??= (IManager<Game>)Activator.CreateInstance(ClassOf(property)!)!;
        if (ManagerOrder.IsPermanent(property.Name))
            permanentManagers[property.Name] = manager;
        property.SetValue(this, manager);
        manager.SetupWithGame(this);
        AddManager(manager);
        if (isNew)
            manager.OnCreated();
    }

    static Type? ClassOf(PropertyInfo property)
    {
        var type = property.PropertyType;
        if (type is { IsClass: true, IsAbstract: false } && typeof(IManager<Game>).IsAssignableFrom(type))
            return type;
        // The class of an interface lies beside it.
        return
            typeof(Game).Assembly.GetType($"{type.Namespace}.{property.Name}") is { IsAbstract: false } found
            && type.IsAssignableFrom(found)
            && typeof(IManager<Game>).IsAssignableFrom(found)
            ? found
            : null;
    }
}
