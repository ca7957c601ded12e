using System.Diagnostics.CodeAnalysis;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.MainScreen;

/// <summary>
/// The way to a window, from wherever the player is:
/// <c>new ShortcutContentModel(ShortcutType.CARD_ALBUM).SetParameter(ShortcutParameterType.FISH_ID, "perch")</c>.
/// </summary>
public sealed partial class ShortcutContentModel(ShortcutType type)
{
    const char SEPARATOR = ',';

    readonly Dictionary<ShortcutParameterType, string> parameters = [];
    readonly HashSet<ShortcutParameterType> multiValueParameters = [];
    readonly string? descriptionId;

    public ShortcutContentModel(ShortcutProto? proto)
        : this((proto?.type).Named<ShortcutType>())
    {
        descriptionId = proto?.descriptionId ?? "";
        foreach (var parameter in proto?.parameters ?? [])
            SetParameter(parameter.type.Named<ShortcutParameterType>(), parameter.value);
    }

    public ShortcutContentModel(ShortcutModel? message)
        : this((message?.type).Named<ShortcutType>())
    {
        descriptionId = message?.descriptionId ?? "";
        foreach (var parameter in message?.parameters ?? [])
            SetParameter(parameter.type.Named<ShortcutParameterType>(), parameter.value);
    }

    /// <summary>A copy, to add to: those of the design data are shared by all who ask for them.</summary>
    public ShortcutContentModel(ShortcutContentModel other)
        : this(other.Type)
    {
        descriptionId = other.descriptionId;
        foreach (var (parameter, value) in other.parameters)
            SetParameter(parameter, value);
    }

    public ShortcutType Type => type;
    public bool IsEmpty => type == ShortcutType.NONE;

    /// <summary>The event or trip that the player comes from; the server may want to know.</summary>
    public Protocol.ShortcutContext? Context { get; private set; }

    /// <summary>The key of a text about the target; where the shortcut has none of its own, that of its kind.</summary>
    public string? DescriptionId => descriptionId ?? LiveContent.ShortcutSettings.GetDescriptionId(type);

    public ShortcutContentModel WithContext(Protocol.ShortcutContext? context)
    {
        Context = context;
        return this;
    }

    /// <summary>A parameter that is given again gets another value beside the first.</summary>
    public ShortcutContentModel SetParameter(ShortcutParameterType parameter, string? value)
    {
        if (parameters.TryGetValue(parameter, out var before))
        {
            multiValueParameters.Add(parameter);
            value = before + SEPARATOR + value;
        }
        return ReplaceParameter(parameter, value);
    }

    /// <summary>An empty value counts as one, too.</summary>
    public ShortcutContentModel SetParameterIfNotExist(ShortcutParameterType parameter, string? value) =>
        parameters.ContainsKey(parameter) ? this : ReplaceParameter(parameter, value);

    public ShortcutContentModel ReplaceParameter(ShortcutParameterType parameter, string? value)
    {
        parameters[parameter] = value ?? "";
        return this;
    }

    /// <summary>None when it is missing or empty.</summary>
    public string? GetParameter(ShortcutParameterType parameter) =>
        parameters.GetValueOrDefault(parameter) is { Length: > 0 } value ? value : null;

    public bool TryGetParameter(ShortcutParameterType parameter, [NotNullWhen(true)] out string? value) =>
        (value = GetParameter(parameter)) is not null;

    public bool HasParameter(ShortcutParameterType parameter) => GetParameter(parameter) is not null;

    public bool IsMultiValueParameter(ShortcutParameterType parameter) => multiValueParameters.Contains(parameter);

    /// <summary>The values in the order in which they are to be tried.</summary>
    public string[] GetMultiValueParameter(ShortcutParameterType parameter) =>
        parameters.GetValueOrDefault(parameter)?.Split(SEPARATOR) ?? [];

    /// <summary>The first value that passes: several are tried in their order, a single one as it stands.</summary>
    public string? FirstValue(ShortcutParameterType parameter, Predicate<string> accepts) =>
        Array.Find(
            IsMultiValueParameter(parameter) ? GetMultiValueParameter(parameter)
                : GetParameter(parameter) is { } only ? [only]
                : [],
            accepts
        );

    /// <summary>The same; false when the shortcut asks for things of which none can be had.</summary>
    public bool TryFind(ShortcutParameterType parameter, Predicate<string> accepts, out string? value)
    {
        value = FirstValue(parameter, accepts);
        return value is not null || !HasParameter(parameter);
    }
}
