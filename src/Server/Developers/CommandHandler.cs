using System.Globalization;
using System.Reflection;
using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Developers;

/// <summary>
/// Lets developers call a method of a part, by its name and with the values that they type: text, numbers, yes and no,
/// or an enum's names.
/// </summary>
/// <param name="description">What it does, for the list that they choose from.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CommandAttribute(string description) : Attribute
{
    public string Description => description;
}

/// <summary>Lists the commands of all features, and runs them.</summary>
[ForDevelopers]
public sealed class CommandHandler : Handler
{
    IEnumerable<(string Id, Type Part, MethodInfo Method, CommandAttribute About)> All =>
        from part in World.Features.Parts
        from method in part.GetMethods()
        let about = method.GetCustomAttribute<CommandAttribute>()
        where about != null
        let id = $"{part.Name}.{method.Name}"
        orderby id
        select (id, part, method, about);

    public GetDebugCommandListReply List(Player player, GetDebugCommandListRequest request)
    {
        var reply = new GetDebugCommandListReply();
        foreach (var (id, _, method, about) in All)
        {
            var command = new DebugCommand { id = id, description = about.Description };
            foreach (var parameter in method.GetParameters())
                command.parameters.Add(new() { id = parameter.Name, description = Describe(parameter) });
            reply.commands.Add(command);
        }
        return reply;
    }

    /// <summary>What can be typed there, and what it is when nothing is.</summary>
    static string Describe(ParameterInfo parameter)
    {
        var kind = KindOf(parameter.ParameterType);
        return parameter.DefaultValue switch
        {
            null or DBNull or "" => kind,
            false => $"{kind}, else no",
            true => $"{kind}, else yes",
            var usual => FormattableString.Invariant($"{kind}, else {usual}"),
        };
    }

    static string KindOf(Type type) =>
        type.IsEnum ? string.Join(", ", Enum.GetNames(type))
        : type == typeof(string) ? "text"
        : type == typeof(bool) ? "yes or no"
        : type == typeof(float) || type == typeof(double) ? "number"
        : "whole number";

    public void Run(Player player, SendDebugCommandRequest request)
    {
        var (_, part, method, _) = All.FirstOrDefault(each => each.Id == request.id);
        RefusedException.Unless(method != null, $"no command \"{request.id}\"");
        var values = method!
            .GetParameters()
            .Select(each => Read(request.parameterValues.Find(value => value.id == each.Name)?.value, each))
            .ToArray();
        method.Invoke(player.Part(part), BindingFlags.DoNotWrapExceptions, null, values, null);
    }

    /// <summary>What is left empty takes the value that the method has for it, or nothing.</summary>
    static object? Read(string? typed, ParameterInfo parameter)
    {
        var type = parameter.ParameterType;
        var isEmpty = string.IsNullOrWhiteSpace(typed);
        if (isEmpty && parameter.HasDefaultValue)
            return parameter.DefaultValue;
        if (isEmpty && !type.IsValueType)
            return "";
        try
        {
            var value =
                isEmpty ? Activator.CreateInstance(type)!
                : type.IsEnum ? Enum.Parse(type, typed!, ignoreCase: true)
                : type == typeof(bool) && typed!.Trim().ToLowerInvariant() is "yes" or "no" ? typed.Trim().Length == 3
                : Convert.ChangeType(typed!, type, CultureInfo.InvariantCulture);
            // A number may be none of its names, as the one for nothing is in many.
            if (!type.IsEnum || Enum.IsDefined(type, value))
                return value;
        }
        catch (Exception e)
            when (e is FormatException or OverflowException or ArgumentException or InvalidCastException) { }
        throw new RefusedException($"{parameter.Name}: \"{typed}\" is not what can stand there: {KindOf(type)}");
    }
}
