using System.Globalization;
using System.Reflection;

namespace Tarnhook.Debug;

/// <summary>Something that whoever makes the game can have done: a row of the panel.</summary>
/// <param name="Group">The feature that it belongs to.</param>
/// <param name="Run">Gets the text of each value; what it answers is shown.</param>
public sealed record ReporterCommand(
    string Group,
    string Title,
    IReadOnlyList<ReporterValue> Values,
    Func<ReporterCommand, Task<string?>> Run
)
{
    /// <summary>What it does, where the title does not say it.</summary>
    public string About { get; init; } = "";

    /// <summary>Other words to find it by.</summary>
    public string Words { get; init; } = "";

    /// <summary>There is nothing to see but its title.</summary>
    public bool IsPlain => Values.Count == 0 && About.Length == 0;

    /// <summary>Of a switch: what it was switched to last.</summary>
    public bool? IsOn { get; set; }

    /// <summary>How well it fits what is typed, 0 for not at all: all words occur in it, best where its title begins with them.</summary>
    public int Fits(string typed)
    {
        var fit = int.MaxValue;
        foreach (var word in typed.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            fit = Math.Min(fit, FitsWord(word));
        return fit;
    }

    int FitsWord(string word)
    {
        var at = Title.IndexOf(word, StringComparison.OrdinalIgnoreCase);
        return at == 0 ? 5
            : at > 0 && !char.IsLetterOrDigit(Title[at - 1]) ? 4
            : at > 0 ? 3
            : Group.Contains(word, StringComparison.OrdinalIgnoreCase) ? 2
            : $"{Words} {About}".Contains(word, StringComparison.OrdinalIgnoreCase) ? 1
            : 0;
    }
}

/// <summary>One value of a command. It keeps what was typed as long as the panel lives.</summary>
/// <param name="Choices">Of one that can only be chosen: asked each time, perhaps on the server.</param>
public sealed record ReporterValue(string Name, string Text, Func<Task<IReadOnlyList<string>>>? Choices = null)
{
    string text = Text;

    /// <summary>What can be typed there.</summary>
    public string Hint { get; init; } = Name;

    /// <summary>What is chosen says nothing without the name.</summary>
    public bool IsNamed { get; init; }

    /// <summary>As long as nothing is chosen the first choice counts, and is shown.</summary>
    public bool TakesFirst { get; init; }

    public string Text
    {
        get =>
            text.Length == 0
            && TakesFirst
            && Choices?.Invoke() is { IsCompletedSuccessfully: true, Result: [var first, ..] }
                ? first
                : text;
        set => text = value;
    }
}

/// <summary>The rows that managers bring along.</summary>
public static class Cheats
{
    public static IEnumerable<(CheatTab Tab, int Place, ReporterCommand Command)> Of(BaseGame game) =>
        from method in Marked.Methods<CheatAttribute>(typeof(Cheats).Assembly)
        let manager = game.Managers.FirstOrDefault(method.DeclaringType!.IsInstanceOfType)
        where manager != null
        let row = method.GetCustomAttribute<CheatAttribute>()
        select (row.Tab, row.Place, Make(manager, method, row.Title));

    static ReporterCommand Make(object manager, MethodInfo method, string title) =>
        new(
            GroupOf(method.DeclaringType!),
            title,
            [.. method.GetParameters().Select(parameter => ValueOf(manager, parameter))],
            command => Run(command, manager, method)
        )
        {
            Words = $"{method.Name} {string.Join(' ', method.GetParameters().Select(each => each.Name))}",
            IsOn = method.ReturnType == typeof(bool) ? false : null,
        };

    /// <summary>By the folder of the feature: "Fishing Trips".</summary>
    static string GroupOf(Type manager)
    {
        var folders = (manager.Namespace ?? "").Split('.');
        var folder =
            folders is [_, "Features", var feature, ..] ? feature
            : folders.Length > 1 ? folders[^1]
            : "Game";
        return string.Concat(folder.Select((c, i) => i > 0 && char.IsUpper(c) ? $" {c}" : $"{c}"));
    }

    static ReporterValue ValueOf(object manager, ParameterInfo parameter)
    {
        var name = parameter.Name!;
        if (parameter.GetCustomAttribute<FromAttribute>() is { } from)
        {
            var member = MemberOf(manager, from.Member);
            return new(name, DefaultOf(parameter), () => Choices(manager, member))
            {
                // Whoever has to ask the server is asked only when somebody wants to choose.
                TakesFirst = !parameter.HasDefaultValue && !member.ReturnType.IsAssignableTo(typeof(Task)),
            };
        }
        if (parameter.ParameterType == typeof(bool))
            return new(
                name,
                parameter.DefaultValue is true ? "True" : "False",
                () => Task.FromResult<IReadOnlyList<string>>(["True", "False"])
            )
            {
                IsNamed = true,
            };
        if (parameter.ParameterType.IsEnum)
            return new(
                name,
                DefaultOf(parameter),
                () => Task.FromResult<IReadOnlyList<string>>(Enum.GetNames(parameter.ParameterType))
            )
            {
                TakesFirst = true,
            };
        return new(name, DefaultOf(parameter));
    }

    static string DefaultOf(ParameterInfo parameter) =>
        parameter.HasDefaultValue
            ? Convert.ToString(
                parameter.ParameterType.IsEnum && parameter.DefaultValue is { } value
                    ? Enum.ToObject(parameter.ParameterType, value)
                    : parameter.DefaultValue,
                CultureInfo.InvariantCulture
            ) ?? ""
            : "";

    static MethodInfo MemberOf(object manager, string member)
    {
        const BindingFlags any =
            BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
        var type = manager.GetType();
        return type.GetProperty(member, any)?.GetMethod ?? type.GetMethod(member, any)!;
    }

    /// <summary>None while there is nothing to choose from, for example before the player is there.</summary>
    static async Task<IReadOnlyList<string>> Choices(object manager, MethodInfo member)
    {
        try
        {
            var found = member.Invoke(manager, BindingFlags.DoNotWrapExceptions, null, null, null);
            return [.. found is Task<IEnumerable<string>> asked ? await asked : (IEnumerable<string>)found!];
        }
        catch (Exception e)
        {
            Faults.Report(e, manager);
            return [];
        }
    }

    static async Task<string?> Run(ReporterCommand command, object manager, MethodInfo method)
    {
        var values = method
            .GetParameters()
            .Zip(command.Values, (parameter, value) => Read(value.Text, parameter))
            .ToArray();
        var answer = method.Invoke(manager, BindingFlags.DoNotWrapExceptions, null, values, null);
        if (answer is Task task)
        {
            await task;
            answer = task is Task<string> told ? told.Result : null;
        }
        if (answer is IEnumerable<string> lines)
            answer = string.Join('\n', lines);
        if (answer is bool isOn)
            command.IsOn = isOn;
        return answer as string;
    }

    /// <exception cref="FormatException">what is typed is none of its kind, so nothing is done</exception>
    static object? Read(string typed, ParameterInfo parameter)
    {
        var type = parameter.ParameterType;
        try
        {
            return type.IsEnum ? Enum.Parse(type, typed, ignoreCase: true)
                : type == typeof(string) ? typed
                // Some keyboards have a comma where the point is expected.
                : Convert.ChangeType(typed.Trim().Replace(',', '.'), type, CultureInfo.InvariantCulture);
        }
        catch (Exception e) when (e is FormatException or OverflowException or ArgumentException)
        {
            throw new FormatException($"\"{typed}\" is no {type.Name} for {parameter.Name}");
        }
    }
}
