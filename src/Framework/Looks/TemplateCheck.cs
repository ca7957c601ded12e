using System.Reflection;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Looks;

/// <summary>Builds a template and tells what is wrong with it.</summary>
public static class TemplateCheck
{
    const BindingFlags Everything =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>Looks that the code behind a view asks for and its layout does not have, and names that a switch does not know.</summary>
    public static List<string> Faults(ITemplate template)
    {
        var faults = new List<string>();
        Component view;
        try
        {
            view = template.Make(null);
        }
        catch (Exception e)
        {
            return [$"{template.Address} cannot be built: {e.GetBaseException().Message}"];
        }
        var parts = new List<Component>();
        view.All(parts, inactive: true);
        foreach (var part in parts)
            if (part is StateSwitchPro own)
            {
                faults.AddRange(
                    own.UsedStates.Except(own.AllStates)
                        .Select(s =>
                            $"{template.Address}: a switch on {own.Node.Name} has values for '{s}', which is none of its states"
                        )
                );
                if (own.Parameters.Exists(each => each.Hides(own.Node)))
                    faults.Add(
                        $"{template.Address}: a switch on {own.Node.Name} hides itself, and could never show itself again"
                    );
            }
            else
                CheckSwitches(template, part, faults);
        view.Node.DestroyNow();
        return faults;
    }

    static void CheckSwitches(ITemplate template, Component part, List<string> faults)
    {
        for (var type = part.GetType(); type != typeof(Component) && type is not null; type = type.BaseType)
            foreach (var member in type.GetMembers(Everything))
            {
                if (member.GetCustomAttribute<StatesAttribute>() is not { } wanted)
                    continue;
                var value = member is FieldInfo field ? field.GetValue(part) : ((PropertyInfo)member).GetValue(part);
                if (value is StateSwitchPro { TakesAnyState: false } found)
                    faults.AddRange(
                        wanted
                            .Names.Except(found.AllStates)
                            .Select(s => $"{template.Address}: {type.Name}.{member.Name} has no state '{s}'")
                    );
            }
    }
}
