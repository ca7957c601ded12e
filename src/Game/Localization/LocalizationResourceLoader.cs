/*
 * Fetches raw answers through the connection, deserializes them and wraps them in results that
 * carry usable data even when the request failed. Every answer goes through Read, which separates
 * transport failures from unreadable bodies. Updating kept texts is the longest path: a diff is
 * requested and patched in, a full download follows if that fails, and the kept texts are returned
 * if the download fails too.
 */
namespace Tarnhook.Localization;

/// <summary>Turns what the translation service answers into texts, and decides what to show when it does not answer.</summary>
public sealed class LocalizationResourceLoader(ILocalizationConnection connection)
{
    public const string Latest = "latest";
    const string Tag = "LocalizationsService.ResourceLoader";

    readonly ILocalizationConnection _connection = connection;
    readonly JsonResourceSerializer _serializer = new();
    readonly JsonTranslationsPatcher _patcher = new();

    /// <summary>
    /// The service sends a bare dictionary of headers by language, which is wrapped in a collection
    /// here. Any result but Success, SuccessNoContent included, comes with the default collection,
    /// so callers should look at the result before replacing what they have.
    /// </summary>
    public async Task<LocalizationResult<LanguageCollection>> FetchSupportedLanguages(CancellationToken cancelToken)
    {
        var answer = await _connection.FetchSupportedLanguages(cancelToken);
        var languages = Read<Dictionary<string, LanguageHeader>>(answer, "supported languages");
        var collection =
            languages.Result == Result.Success
                ? new LanguageCollection { _languages = languages.Data }
                : LanguageCollection.Default;
        return new(collection, languages.Result);
    }

    public async Task<LocalizationResult<FilteredTranslations>> FetchFilteredTranslations(
        IReadOnlyCollection<string> filteredKeys,
        CancellationToken cancelToken,
        string version
    )
    {
        var answer = await _connection.FetchFilteredTranslations(filteredKeys, version, cancelToken);
        // The body is a dictionary of dictionaries, and it does not supply the version: the one
        // that was asked for is attached to the texts below.
        var texts = Read<Dictionary<string, Dictionary<string, string>>>(
            answer,
            $"filtered translations for version {version}"
        );
        var filtered =
            texts.Result == Result.Success
                ? new FilteredTranslations(version, texts.Data)
                : FilteredTranslations.Default;
        return new(filtered, texts.Result);
    }

    public async Task<LocalizationResult<Translations>> FetchTranslations(
        string language,
        CancellationToken cancelToken,
        string version
    )
    {
        var answer = await _connection.FetchTranslations(language, version, cancelToken);
        var texts = Read<Translations>(answer, $"full translations for {language}");
        // The result code from Read is kept and only the data changes. A body that names no
        // language gets the requested one, since later diff requests and the caches go by that
        // field. On failure the default texts replace the empty data that Read returns.
        return texts with
        {
            Data =
                texts.Result == Result.Success
                    ? texts.Data with
                    {
                        language = texts.Data.language ?? language,
                    }
                    : Translations.Default,
        };
    }

    /// <summary>Those that this player sees in place of the usual ones.</summary>
    public async Task<LocalizationResult<Translations>> FetchAbTests(
        string language,
        long playerId,
        CancellationToken cancelToken
    ) => Read<Translations>(await _connection.FetchAbTests(language, playerId, cancelToken), "AB translations");

    /// <summary>The texts that are kept, brought up to date.</summary>
    public async Task<LocalizationResult<Translations>> FetchUpdatedTranslations(
        Translations cachedTranslations,
        CancellationToken cancelToken
    )
    {
        // Unlike the other requests, the answer is not passed to Read at once, because no content
        // and cancellation have their own meaning here.
        var answer = await _connection.FetchTranslationsDiff(
            cachedTranslations.language ?? "",
            cachedTranslations.version ?? "",
            Latest,
            cancelToken
        );
        switch (answer.Result)
        {
            // No content means that the kept texts are already the newest, so it is reported as
            // plain Success. This is also the path taken when the built-in connection is used.
            case Result.SuccessNoContent:
                return new(cachedTranslations, Result.Success);
            // A cancelled request ends here, so that no full download starts after the user has
            // stopped.
            case Result.UserCancelled:
                Log.Warning("User cancelled fetching diff translations. Fallback to cached translations.", Tag);
                return new(cachedTranslations, Result.UserCancelled);
            case Result.Success:
                var diff = Read<Translations>(answer, "diff");
                // A diff that cannot be read or does not fit the kept texts leaves the switch and
                // leads to the full download, just like a failed request.
                if (diff.Result == Result.Success && _patcher.TryPatch(diff.Data, cachedTranslations, out var patched))
                    return new(patched, Result.Success);
                break;
        }
        Log.Error("Failed to fetch diff translations. Fallback to full translations.", Tag);
        return await FallBack(cachedTranslations, cancelToken);
    }

    /// <summary>
    /// Returns the full texts only on Success. Any other end, no content included, gives the kept
    /// texts with FallbackToCachedVersion, which tells the caller that they may be out of date.
    /// </summary>
    async Task<LocalizationResult<Translations>> FallBack(
        Translations cachedTranslations,
        CancellationToken cancelToken
    )
    {
        var language = cachedTranslations.language ?? "";
        var full = await FetchTranslations(language, cancelToken, Latest);
        if (full.Result == Result.Success)
            return full;
        Log.Error($"Failed to fetch full translations for {language}. Fallback to cached translations.", Tag);
        return new(cachedTranslations, Result.FallbackToCachedVersion);
    }

    /// <summary>
    /// On anything but Success the data is default, which is null for reference types, so callers
    /// must check the result first. No content passes through without an error in the log, and a
    /// body that does not parse becomes DeserializationError.
    /// </summary>
    LocalizationResult<T> Read<T>(LocalizationResult<byte[]> answer, string what)
    {
        if (answer.Result != Result.Success)
        {
            if (answer.Result != Result.SuccessNoContent)
                Log.Error($"Failed to fetch {what}.", Tag);
            return new(default!, answer.Result);
        }
        if (_serializer.TryDeserialize<T>(answer.Data, out var data))
            return new(data, Result.Success);
        Log.Error($"Failed to deserialize {what}.", Tag);
        return new(default!, Result.DeserializationError);
    }
}
