using System.Reflection;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Looks;

/// <summary>Builds a template and tells what is wrong with it.</summary>
public static class TemplateCheck
{
    const BindingFlags Everything =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>
    /// What its parts find wrong with themselves, and looks that the code behind a view asks for and its layout does not have.
    /// </summary>
    public static List<CorrectionError> Faults(ITemplate template)
    {
        Component view;
        try
        {
            view = template.Make(null);
        }
        catch (Exception e)
        {
            return [Error(null, $"cannot be built: {e.GetBaseException().Message}", template.Address)];
        }
        var faults = new List<CorrectionError>();
        foreach (var part in CorrectnessCheckerHelper.GetComponents<Component>(view, includeInjectors: true))
        {
            if (part is ICorrectnessChecker checker)
                foreach (var error in checker.CheckCorrectness())
                {
                    error.AddBaseTargets(template.Address, part.Node.Name);
                    faults.Add(error);
                }
            if (part is not StateSwitchPro)
                CheckSwitches(template, part, faults);
        }
        view.Node.DestroyNow();
        return faults;
    }

    static CorrectionError Error(Component? component, string message, params string[] target)
    {
        var error = new CorrectionError { targetComponent = component, ErrorMessage = message };
        error.AddBaseTargets(target);
        return error;
    }

    static void CheckSwitches(ITemplate template, Component part, List<CorrectionError> faults)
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
                            .Select(s => Error(part, $"no state '{s}'", template.Address, $"{type.Name}.{member.Name}"))
                    );
            }
    }
}
