/*
 * Builds displayable texts from a translation id and its named parameters, which arrive in two
 * message types of the same shape. Both are reduced to an id and key-value pairs and meet in
 * Create, which makes the text and passes each pair through HandleParameterInTranslation. That
 * step decides whether a value is inserted as it stands or is itself a key to translate. The
 * InstantCreate methods go the same way and return the finished string.
 */
using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Localization;

/// <summary>Makes texts from the keys and parameters that messages and the design data carry.</summary>
public static class DynamicTextBuilder
{
    /// <summary>
    /// The name in the live content wins; otherwise the id itself is looked up as a text key. The
    /// default is null, so callers must expect no name.
    /// </summary>
    public static string? FisheryName(string id) =>
        LiveContent.GetFishery(id, canBeNull: true)?.Name ?? Phrasel.GetPhraselWithDefault(id, null);

    public static TextWithParameters CreateFromPhraselId(string phraselId) => new(phraselId, isRaw: false);

    public static TextWithParameters CreateFromTranslationProto(
        ParametrizedTranslationProto? msg,
        string? defaultPhraselId = null
    ) => Create(msg?.translationId, msg?.parameters.Select(p => (p.id, p.value)), defaultPhraselId);

    public static TextWithParameters CreateFromParametrizedTranslation(
        ParametrizedTranslation? msg,
        string? defaultPhraselId = null
    ) => Create(msg?.translationId, msg?.parameters.Select(p => (p.key ?? "", p.value ?? "")), defaultPhraselId);

    public static string InstantCreate(ParametrizedTranslationProto? msg, string? defaultPhraselId = null) =>
        CreateFromTranslationProto(msg, defaultPhraselId).Text;

    public static string InstantCreate(ParametrizedTranslation? msg, string? defaultPhraselId = null) =>
        CreateFromParametrizedTranslation(msg, defaultPhraselId).Text;

    /// <summary>"@" marks a value that is no key; numbers and percentages need no mark.</summary>
    public static void HandleParameterInTranslation(
        TextWithParameters readyTextWithParameters,
        string parameterKey,
        string parameterValue
    )
    {
        if (parameterValue.StartsWith('@'))
            readyTextWithParameters.AddRawParameter(parameterKey, parameterValue[1..]);
        else if (
            decimal.TryParse(
                parameterValue,
                NumberStyles.Integer | NumberStyles.AllowDecimalPoint,
                CultureInfo.InvariantCulture,
                out var number
            )
        )
            readyTextWithParameters.AddRawParameter(parameterKey, $"{number:#,0.##}");
        else if (parameterValue.EndsWith('%'))
            readyTextWithParameters.AddRawParameter(parameterKey, parameterValue);
        else
            readyTextWithParameters.AddParameter(parameterKey, parameterValue);
    }

    static TextWithParameters Create(
        string? translationId,
        IEnumerable<(string Key, string Value)>? parameters,
        string? defaultPhraselId
    )
    {
        // Null parameters mean that there was no message, and only then does the default id count.
        // A message with an empty id gives an empty text instead.
        if (parameters is null)
            return defaultPhraselId is null ? new() : CreateFromPhraselId(defaultPhraselId);
        if (string.IsNullOrEmpty(translationId))
            return new();
        var text = CreateFromPhraselId(translationId);
        foreach (var (key, value) in parameters)
            HandleParameterInTranslation(text, key, value);
        return text;
    }
}
