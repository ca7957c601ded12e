using System.Text;
using Tarnhook.Engine;
using Tarnhook.Framework.Common;

namespace Tarnhook.Framework.Looks;

/// <summary>An element that can say what is wrong with the way it was put together.</summary>
public interface ICorrectnessChecker
{
    List<CorrectionError> CheckCorrectness();
}

/// <summary>What is wrong, and with which element.</summary>
public sealed class CorrectionError
{
    /// <summary>The names on the way to it, outermost first.</summary>
    public List<string> Target { get; } = [];

    /// <summary>For whoever wants to look at it.</summary>
    public Component? targetComponent;
    public string ErrorMessage { get; set; } = "";

    /// <summary>Names of what is around it; empty ones count for nothing.</summary>
    public void AddBaseTargets(params ReadOnlySpan<string?> baseParams)
    {
        for (var i = baseParams.Length - 1; i >= 0; i--)
            if (baseParams[i] is { Length: > 0 } name)
                Target.Insert(0, name);
    }

    /// <summary>A line in which each name takes so many characters.</summary>
    public string ToString(int targetChars) =>
        $"{string.Concat(Target.Select(name => name.PadRight(targetChars)))}  {ErrorMessage}";

    public override string ToString() => $"{string.Join(": ", Target)}: {ErrorMessage}";
}

/// <summary>Collects those that can be checked, and writes what they say below each other.</summary>
public static class CorrectnessCheckerHelper
{
    public const int DefaultTargetChars = 50;

    public static string FormatErrors(IEnumerable<CorrectionError> errors, int targetChars = DefaultTargetChars)
    {
        var text = new StringBuilder();
        foreach (var error in errors)
            text.Append(error.ToString(targetChars)).Append('\n');
        return text.ToString();
    }

    /// <summary>All of a kind below a part, inactive ones too.</summary>
    /// <param name="includeInjectors">Also in parts that would only be made when they are needed.</param>
    public static List<T> GetComponents<T>(INode root, bool includeInjectors)
        where T : class
    {
        List<T> found = [];
        root.All(found, inactive: true);
        if (!includeInjectors)
            return found;
        List<ResourceProxy> injectors = [];
        root.All(injectors, inactive: true);
        foreach (var injector in injectors)
            found.AddRange(GetComponents<T>(injector.Template.Sample, includeInjectors: true));
        return found;
    }
}
