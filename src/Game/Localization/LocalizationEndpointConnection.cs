/*
 * Turns each kind of request for texts into an HTTP call under the addresses from the settings,
 * and hands back the raw body with a result code. The GET requests go through Fetch, which turns
 * retrying on, and then through Send, while the one POST goes to Send directly. Nothing is parsed
 * here; that is left to whoever receives the bytes.
 */
using Tarnhook.Net;

namespace Tarnhook.Localization;

/// <summary>Asks the translation service for newer texts.</summary>
public sealed class LocalizationEndpointConnection(LocalizationSettings settings) : ILocalizationConnection
{
    const string PostContentType = "application/json";
    const string Tag = "LocalizationsService.EndpointConnection";

    /// <summary>
    /// Combine trims the slashes where the parts meet, so a prefix works with or without one at its
    /// end. The paths below are appended to this base, as in
    /// "translation/resource/{GameId}/latest/locales/meta".
    /// </summary>
    readonly string resources = Combine(settings.EndpointPrefix, $"translation/resource/{settings.GameId}");
    readonly string filtered = Combine(
        settings.FilteredTranslationsEndpointPrefix,
        $"translation/resources/{settings.GameId}"
    );
    readonly JsonResourceSerializer _postDataSerializer = new();

    public Task<LocalizationResult<byte[]>> FetchSupportedLanguages(CancellationToken cancelToken) =>
        Fetch("supported languages", NetworkRequest.Get(Combine(resources, "latest/locales/meta")), cancelToken);

    /// <summary>
    /// The wanted keys travel as a JSON body, which is why this is a POST. It calls Send directly,
    /// so ShouldRetry is not set on it as it is for the others.
    /// </summary>
    public Task<LocalizationResult<byte[]>> FetchFilteredTranslations(
        IReadOnlyCollection<string> filteredKeys,
        string version,
        CancellationToken cancelToken
    ) =>
        Send(
            $"filtered translations for version={version}",
            NetworkRequest
                .Post(Combine(filtered, version), _postDataSerializer.Serialize(filteredKeys))
                .SetHeader("Content-Type", PostContentType),
            cancelToken
        );

    public Task<LocalizationResult<byte[]>> FetchTranslations(
        string language,
        string version,
        CancellationToken cancelToken
    ) =>
        Fetch(
            $"full translations for language={language} and version={version}",
            NetworkRequest.Get(Combine(resources, $"{version}/{language}")),
            cancelToken
        );

    /// <summary>
    /// The version asked for comes first in the path and the one already held comes last: from "41"
    /// to "latest" in German is "latest/de-DE/diff/41".
    /// </summary>
    public Task<LocalizationResult<byte[]>> FetchTranslationsDiff(
        string language,
        string currentVersion,
        string version,
        CancellationToken cancelToken
    ) =>
        Fetch(
            $"diff for language={language} and currentVersion={currentVersion}",
            NetworkRequest.Get(Combine(resources, $"{version}/{language}/diff/{currentVersion}")),
            cancelToken
        );

    /// <summary>
    /// This path does not lie under the common base, so it is built from the prefix, with the
    /// player's id in the query.
    /// </summary>
    public Task<LocalizationResult<byte[]>> FetchAbTests(
        string language,
        long playerId,
        CancellationToken cancelToken
    ) =>
        Fetch(
            $"translation AB tests for language={language}",
            NetworkRequest.Get(
                Combine(
                    settings.EndpointPrefix,
                    $"translation/ab-patch/{settings.GameId}/language/{language}?playerId={playerId}"
                )
            ),
            cancelToken
        );

    /// <summary>Joins two parts of an address with one slash.</summary>
    internal static string Combine(string uri1, string uri2) => $"{uri1.TrimEnd('/')}/{uri2.TrimStart('/')}";

    Task<LocalizationResult<byte[]>> Fetch(string what, NetworkRequest request, CancellationToken cancelToken) =>
        Send(what, request.ShouldRetry(true), cancelToken);

    /// <summary>
    /// Result codes are carried over by name and not by number, so a code called SuccessNoContent
    /// becomes the member of that name here. A name that Result lacks becomes WebRequestError.
    /// Renaming a member of Result would therefore turn the matching answers into errors.
    /// </summary>
    static async Task<LocalizationResult<byte[]>> Send(
        string what,
        NetworkRequest request,
        CancellationToken cancelToken
    )
    {
        Log.Info($"Fetching {what}.", Tag);
        var answer = (await request.SetCancellation(cancelToken).SendRequest().Track($"Fetching {what}")).Result;
        // The two libraries number the ends of a request in their own ways.
        var result = Enum.TryParse<Result>(answer.Result.ToString(), out var same) ? same : Result.WebRequestError;
        return new(answer.Data, result, answer.Error);
    }
}
