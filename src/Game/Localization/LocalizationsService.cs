/*
 * Loads the texts of one language and answers lookups from a static table of ids. Setup chooses
 * the language from the known list, fills the table from a kept copy or else from the service,
 * then starts a background fetch that refills it and raises AllTranslationsLoaded.
 * PopulateTranslations does the filling: a full refill lays shipped texts first, the given set
 * over them, with experiment texts merged in. After the background loading, Setup's path has
 * FetchAbTests ask for newer experiment texts and lay them over the table.
 */
using Tarnhook.Analytics;

namespace Tarnhook.Localization;

/// <summary>
/// The texts of the language that is played in. What is kept on the machine shows at once; newer texts come in the
/// background. Main thread only.
/// </summary>
public static class LocalizationsService
{
    const int FetchCancellationLimit = 5;
    internal const string Tag = "LocalizationsService";

    /// <summary>The game starts with the texts that are there when the service takes longer.</summary>
    static readonly TimeSpan longestWait = TimeSpan.FromSeconds(4);

    /// <summary>
    /// Add stores ids trimmed and in lower case, and the comparer is exact, so asking for
    /// "Menu.Play" misses "menu.play". Nothing locks the table while PopulateTranslations clears
    /// and refills it.
    /// </summary>
    static readonly Dictionary<string, string> Entries = new(StringComparer.Ordinal);
    static ICachingProvider _deviceCachingProvider = new NoCachingProvider();
    static ICachingProvider _abTestCachingProvider = new NoCachingProvider();
    static LanguageCollection _languageCollection = LanguageCollection.Default;

    /// <summary>Set before <see cref="Setup"/> to get texts from elsewhere than the settings say.</summary>
    public static ILocalizationConnection? Connection { get; set; }
    public static ICachingProvider BuildCachingProvider { get; private set; } = new NoCachingProvider();
    public static LocalizationResourceLoader ResourceLoader { get; private set; } = new(new BuiltInTextsOnly());
    public static string DefaultLanguage { get; set; } = "en-US";
    public static string? CurrentLanguage { get; set; }
    /// <summary>
    /// Read whenever texts are merged, so a change leaves Entries as they are until the next
    /// PopulateTranslations.
    /// </summary>
    public static bool AllowAbOverride { get; set; } = true;

    /// <summary>
    /// The loading in the background has ended, well or not. A slow one is not waited for: then this is told before the
    /// end, and again when newer texts are there.
    /// </summary>
    public static event Action? AllTranslationsLoaded;

    /// <summary>An experiment has other texts for this player than before.</summary>
    public static event Action? NewAbTranslationsLoaded;

    /// <summary>Ends as soon as there are texts to show.</summary>
    public static async Task Setup(string? language, CancellationToken ct = default)
    {
        ResourceLoader = new(
            Connection
                ?? (
                    LocalizationSettings.Instance is { } settings
                        ? new LocalizationEndpointConnection(settings)
                        : new BuiltInTextsOnly()
                )
        );
        BuildCachingProvider = new ResourcesLocalizationCachingProvider();
        _abTestCachingProvider = new AbTestLocalizationCachingProvider();
        _deviceCachingProvider = new PersistentDataCachingProvider();
        // Needs the providers set above, and Choose needs the list that this gives.
        _languageCollection = GetSupportedLanguages();
        CurrentLanguage = Choose(language);

        MainThread.Forget(UpdateSupportedLanguagesInBackground(ct));
        var minimal = await FetchMinimalTranslations(CurrentLanguage, ct);
        if (minimal.Result == Result.Success)
            PopulateTranslations(minimal.Data, true);
        else
            Log.Error(
                $"Minimal translations fetch failed. Previous translations (if any) will be kept.\nError: {minimal.Error}",
                Tag
            );
        // Started only after the minimal texts are in, since filling them in later could clear
        // newer ones.
        MainThread.Forget(FetchAllTranslationsInBackground(CurrentLanguage, ct));
    }

    /// <summary>
    /// With a list of en-US and de-DE, a wish for fr-FR on a system whose code is de-DE gives
    /// de-DE. DefaultLanguage is returned without a look at the list.
    /// </summary>
    static string Choose(string? language)
    {
        if (!string.IsNullOrEmpty(language) && SupportsLanguage(language))
            return language;
        var system = LanguageHelper.GetSystemLanguageCode();
        return SupportsLanguage(system) ? system : DefaultLanguage;
    }

    /// <summary>What is kept, or, when nothing is, what the service sends.</summary>
    public static async Task<LocalizationResult<Translations>> FetchMinimalTranslations(
        string language,
        CancellationToken ct = default
    ) =>
        await Tell(
            $"FetchMinimalTranslations({language})",
            TryGetKept(language, allowFiltered: true, out var kept)
                ? Task.FromResult(new LocalizationResult<Translations>(kept, Result.Success))
                : FetchTranslations(language, ct)
        );

    /// <summary>The full set, brought up to date.</summary>
    public static Task<LocalizationResult<Translations>> FetchTranslations(
        string language,
        CancellationToken ct = default
    ) => Tell($"FetchTranslations({language})", FetchFull(language, ct));

    /// <summary>Says how long a step of loading has taken, if it has brought anything.</summary>
    static async Task<LocalizationResult<T>> Tell<T>(string step, Task<LocalizationResult<T>> fetching)
    {
        // Steps may nest: when FetchMinimalTranslations finds nothing kept and the service
        // answers, one event is sent for it and another for FetchTranslations inside it.
        var fetched = await fetching.Track(step);
        if (fetched.Result.Result == Result.Success)
            new LocalizationLoadingEvent(step, fetched.Duration).Send();
        return fetched.Result;
    }

    static async Task<LocalizationResult<Translations>> FetchFull(string language, CancellationToken ct)
    {
        // A built-in set marked AreFiltered does not count as kept here, so the latest set is
        // asked for instead of an update to it.
        var isKept = TryGetKept(language, allowFiltered: false, out var kept);
        var fetched = isKept
            ? await ResourceLoader.FetchUpdatedTranslations(kept, ct)
            : await ResourceLoader.FetchTranslations(language, ct, LocalizationResourceLoader.Latest);

        // What was there already is not written again: the shipped texts would outlive the version that shipped them.
        if (fetched.Result == Result.Success && (!isKept || fetched.Data.version != kept.version))
            Keep(fetched.Data);
        // TryGetKept can refuse a filtered set and still leave it in kept; that set is then handed
        // on beside the failed result.
        if (fetched.Result != Result.Success && !isKept)
            fetched = fetched with { Data = kept };
        // Comes after Keep because it writes into the set itself; the other way round, experiment
        // texts would be stored as if they were the service's own.
        ApplyAbTests(fetched.Data);
        return fetched;
    }

    public static Task<LocalizationResult<LanguageCollection>> FetchSupportedLanguages(
        CancellationToken ct = default
    ) => Tell(nameof(FetchSupportedLanguages), FetchLanguages(ct));

    static async Task<LocalizationResult<LanguageCollection>> FetchLanguages(CancellationToken ct)
    {
        var fetched = await ResourceLoader.FetchSupportedLanguages(ct);
        // The caller gets the known list even on failure. As the result is not Success, Tell sends
        // no event for it and UpdateSupportedLanguagesInBackground leaves the current list alone.
        if (fetched.Result != Result.Success)
            return fetched with { Data = GetSupportedLanguages(), Result = Result.FallbackToCachedVersion };
        _deviceCachingProvider.Cache(fetched.Data);
        return fetched;
    }

    /// <summary>The languages that are known without asking anybody.</summary>
    public static LanguageCollection GetSupportedLanguages()
    {
        Timers.StartTimer(nameof(GetSupportedLanguages));
        var isKept =
            _deviceCachingProvider.TryGetCache(out LanguageCollection kept)
            || BuildCachingProvider.TryGetCache(out kept);
        var time = Timers.StopAndPrintTimer(nameof(GetSupportedLanguages));
        if (isKept)
        {
            new LocalizationLoadingEvent(nameof(GetSupportedLanguages), time).Send();
            return kept;
        }
        Log.Error("No compatible language collection cache found in build.", Tag);
        return LanguageCollection.Default;
    }

    public static Translations GetCachedTranslations(string language) =>
        TryGetKept(language, allowFiltered: false, out var kept) ? kept : Translations.Default;

    /// <summary>
    /// Counts an id in the statistics only when it has a text; HasTranslation looks without
    /// counting.
    /// </summary>
    public static bool TryGetTranslation(string id, out string? text)
    {
        if (!Entries.TryGetValue(id, out text))
            return false;
        LocalizationStatisticsService.AddTranslationId(id);
        return true;
    }

    public static string GetTranslation(string id)
    {
        if (TryGetTranslation(id, out var text))
            return text!;
        // "menu.play" comes back as "#menu.play". PhraselInstance compares with this form to
        // recognise a missing text, so both must change together.
        Log.Warning($"No translation found for ID \"{id}\"", Tag);
        return "#" + id;
    }

    public static bool HasTranslation(string id) => Entries.ContainsKey(id);

    public static bool SupportsLanguage(string language) => _languageCollection.ContainsLanguage(language);

    /// <summary>
    /// The device copy wins, whatever its AreFiltered says; only the built-in one is held to
    /// allowFiltered. On false, kept may still hold the refused set.
    /// </summary>
    static bool TryGetKept(string language, bool allowFiltered, out Translations kept)
    {
        var isNewer = _deviceCachingProvider.TryGetCache(language, out kept);
        var isKept =
            isNewer || (BuildCachingProvider.TryGetCache(language, out kept) && (allowFiltered || !kept.AreFiltered));
        Log.Info(
            !isKept ? $"No compatible cache found for {language}."
                : isNewer ? $"Found device cached version: {kept}"
                : $"Found built-in cached version: {kept}",
            Tag
        );
        return isKept;
    }

    /// <summary>
    /// A failed write loses only the stored copy: the exception ends here, and the fetched texts
    /// still reach the table.
    /// </summary>
    static void Keep(Translations translations)
    {
        try
        {
            _deviceCachingProvider.Cache(translations);
        }
        catch (Exception e)
        {
            Log.Exception("Could not keep the new texts.", e, Tag);
        }
    }

    static async Task UpdateSupportedLanguagesInBackground(CancellationToken ct)
    {
        var languages = await FetchSupportedLanguages(ct);
        if (languages.Result == Result.Success)
            _languageCollection = languages.Data;
    }

    static async Task FetchAllTranslationsInBackground(string language, CancellationToken ct)
    {
        var fetching = FetchAndUse(language, ct);
        // A fetch of 1 second raises the event once; one of 6 seconds raises it at 4 and again at
        // 6. Cancelling ct ends the delay, and so the waiting, early. FetchAndUse catches what
        // fails inside it, so the last event still follows.
        if (!fetching.IsCompleted && await Task.WhenAny(fetching, Task.Delay(longestWait, ct)) != fetching)
        {
            AllTranslationsLoaded?.Invoke();
            await fetching;
        }
        AllTranslationsLoaded?.Invoke();
        CoreService.AddInitListener(FetchTranslationAbTests);
    }

    static void FetchTranslationAbTests(CoreConfig core) => MainThread.Forget(FetchAbTests(core.PlayerId));

    /// <summary>Texts that an experiment has for this player. They are kept, so the next start has them at once.</summary>
    internal static async Task FetchAbTests(long playerId)
    {
        if (CurrentLanguage is not { } language)
            return;
        // The local language ties the answer to what was asked for, even if CurrentLanguage
        // changes during the wait. Cancelling Setup's token does not stop this request.
        var fetched = await ResourceLoader.FetchAbTests(language, playerId, CancellationToken.None);
        if (fetched.Result != Result.Success)
            return;
        var tests = fetched.Data with { language = language };
        bool isKnown = _abTestCachingProvider.TryGetCache(language, out var kept);
        // Equal counts and a match for each new text mean nothing has changed: kept {a:1, b:2}
        // against {a:1, c:2} fails at c. An empty answer is no news when nothing is kept, but
        // after two kept texts the counts differ and it is stored.
        if (
            isKnown
                ? kept.Count == tests.Count
                    && tests.Sentences.All(each => kept.Sentences.GetValueOrDefault(each.Key) == each.Value)
                : tests.Count == 0
        )
            return;
        Log.Info($"New AB translations found for language={language}", Tag);
        _abTestCachingProvider.Cache(tests);
        // The set can be empty because ApplyAbTests fills it from the cache written just above. It
        // needs the language for that, and false keeps the other entries in the table.
        PopulateTranslations(new() { language = language, sentences = [] }, false);
        NewAbTranslationsLoaded?.Invoke();
    }

    static async Task FetchAndUse(string language, CancellationToken ct)
    {
        try
        {
            var fetched = await FetchTranslations(language, ct);
            // The first fetch and five more make six at most. Only UserCancelled is tried again;
            // another failing result goes straight to Use.
            for (var tries = 0; fetched.Result == Result.UserCancelled && tries < FetchCancellationLimit; tries++)
            {
                Log.Warning($"FetchTranslations operation has been cancelled, try #{tries}", Tag);
                fetched = await FetchTranslations(language, ct);
            }
            Use(fetched);
        }
        catch (Exception e)
        {
            Log.Exception("Loading texts in the background failed; the ones that are there stay.", e, Tag);
        }
    }

    static void Use(LocalizationResult<Translations> fetched)
    {
        // The "or" belongs to the pattern, so the count is asked of both results and a success
        // without texts does not wipe the table. The kept texts of DefaultLanguage are used only
        // when the table is empty.
        if (fetched.Result is Result.Success or Result.FallbackToCachedVersion && fetched.Data.Count > 0)
            PopulateTranslations(fetched.Data, true);
        else if (Entries.Count > 0)
            Log.Error($"FetchTranslations ended with {fetched.Result}: the texts that are there stay.", Tag);
        else if (GetCachedTranslations(DefaultLanguage) is { Count: > 0 } english)
            PopulateTranslations(english, true);
        else
            Log.Error("Empty translations during fallback to default language!", Tag);
    }

    static void PopulateTranslations(Translations translations, bool overrideAll)
    {
        if (overrideAll)
        {
            // If the shipped set has a and b and the service sends only a, b keeps its shipped
            // text. The shipped layer is left out when its language and version equal those of the
            // given set.
            Entries.Clear();
            // A service may not know all that this version of the game says.
            if (
                (
                    BuildCachingProvider.TryGetCache(translations.language ?? DefaultLanguage, out var shipped)
                    || BuildCachingProvider.TryGetCache(DefaultLanguage, out shipped)
                )
                && (shipped.language, shipped.version) != (translations.language, translations.version)
            )
                Add(shipped);
        }
        Add(ApplyAbTests(translations));
    }

    static void Add(Translations translations)
    {
        foreach (var (key, text) in translations.Sentences)
        {
            // Keys that differ only in case or outer spaces become one id, and the later text
            // wins. An empty text is skipped, so one from a lower layer stays.
            var id = key.ToLowerInvariant().Trim();
            if (id.Length == 0)
                Log.Warning($"Entry with value \"{text}\" has an empty ID and won't be added", Tag);
            else if (string.IsNullOrEmpty(text))
                Log.Warning($"Entry with ID \"{id}\" has an empty value and won't be added", Tag);
            else
                Entries[id] = text.Replace("\\n", "\n");
        }
    }

    /// <summary>
    /// Changes the given set in place and returns it, so running it again, as happens after
    /// FetchFull, only writes the same texts once more. A set without language or sentences passes
    /// through untouched.
    /// </summary>
    static Translations ApplyAbTests(Translations translations)
    {
        if (
            AllowAbOverride
            && translations is { language: { } language, sentences: { } sentences }
            && _abTestCachingProvider.TryGetCache(language, out var test)
        )
            foreach (var (id, text) in test.Sentences)
                sentences[id] = text;
        return translations;
    }
}
