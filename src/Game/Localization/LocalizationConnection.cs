namespace Tarnhook.Localization;

/// <summary>Where newer texts come from; each answer is the raw body.</summary>
public interface ILocalizationConnection
{
    Task<LocalizationResult<byte[]>> FetchSupportedLanguages(CancellationToken cancelToken);
    Task<LocalizationResult<byte[]>> FetchFilteredTranslations(
        IReadOnlyCollection<string> filteredKeys,
        string version,
        CancellationToken cancelToken
    );
    Task<LocalizationResult<byte[]>> FetchTranslations(string language, string version, CancellationToken cancelToken);
    Task<LocalizationResult<byte[]>> FetchTranslationsDiff(
        string language,
        string currentVersion,
        string version,
        CancellationToken cancelToken
    );

    /// <summary>Texts that this player sees in place of the usual ones, to find out which are better.</summary>
    Task<LocalizationResult<byte[]>> FetchAbTests(string language, long playerId, CancellationToken cancelToken);
}

/// <summary>There is no translation service: the texts that the game ships with are always the newest.</summary>
public sealed class BuiltInTextsOnly : ILocalizationConnection
{
    static readonly Task<LocalizationResult<byte[]>> nothingNew = Task.FromResult(
        new LocalizationResult<byte[]>([], Result.SuccessNoContent)
    );

    public Task<LocalizationResult<byte[]>> FetchSupportedLanguages(CancellationToken cancelToken) => nothingNew;

    public Task<LocalizationResult<byte[]>> FetchFilteredTranslations(
        IReadOnlyCollection<string> filteredKeys,
        string version,
        CancellationToken cancelToken
    ) => nothingNew;

    public Task<LocalizationResult<byte[]>> FetchTranslations(
        string language,
        string version,
        CancellationToken cancelToken
    ) => nothingNew;

    public Task<LocalizationResult<byte[]>> FetchTranslationsDiff(
        string language,
        string currentVersion,
        string version,
        CancellationToken cancelToken
    ) => nothingNew;

    public Task<LocalizationResult<byte[]>> FetchAbTests(
        string language,
        long playerId,
        CancellationToken cancelToken
    ) => nothingNew;
}
