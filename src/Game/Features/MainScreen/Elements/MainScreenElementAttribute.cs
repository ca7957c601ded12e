using System.Reflection;

namespace Tarnhook.Features.MainScreen;

/// <summary>On the facade of an element: the main screen finds it by this and puts it where its kind belongs.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MainScreenElementAttribute(ElementType type) : Attribute
{
    static readonly Lazy<Dictionary<ElementType, Type>> facades = new(() =>
    {
        var found = new Dictionary<ElementType, Type>();
        foreach (var type in Marked.Types<MainScreenElementAttribute>(typeof(MainScreenElementAttribute).Assembly))
        {
            var element = type.GetCustomAttribute<MainScreenElementAttribute>()!;
            if (!found.TryAdd(element.Type, type))
                EngineLog.Write(LogKind.Error, $"{type.Name} is left out: there is another {element.Type}");
        }
        return found;
    });

    public ElementType Type => type;

    /// <summary>None when no feature brings such an element.</summary>
    public static BaseElementFacadeBehaviour? Create(ElementType type) =>
        facades.Value.TryGetValue(type, out var facade)
            ? (BaseElementFacadeBehaviour)Activator.CreateInstance(facade, nonPublic: true)!
            : null;
}
