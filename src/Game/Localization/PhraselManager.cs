/*
 * Connects the running game to its texts: it registers itself as the source behind Phrasel and
 * Texts, starts LocalizationsService, and follows the player's choice of language and units.
 * OnGameStarted subscribes before it starts the service, whose AllTranslationsLoaded then sets
 * reading direction, digits and number marks and redraws the texts in the scene. OnGameStopped
 * takes back the registration and the service's events. Language codes here are the game's own and
 * go through PhraselHelper.ToHvnLanguage before the service sees them.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Localization;

namespace Tarnhook
{
    public partial class Game
    {
        public PhraselManager PhraselManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Localization
{
    /// <summary>Gives the game its texts, in the language and the units that the player has chosen.</summary>
    public sealed class PhraselManager : AbstractGameManager, IPhraselManager, IPhrasel
    {
        public const string DefaultLanguage = "en-us";
        static readonly string[] rightToLeft = ["ir", "ar", "he", "ar-xb"];
        static readonly string[] persianNumbers = ["ir", "ar"];

        /// <summary>
        /// In the game's own codes; null until preferences name a language, and Language then falls
        /// back to the system's.
        /// </summary>
        string? language;
        string measurementSystem = PlayerPreferences.DEFAULT_MEASUREMENT_SYSTEM;
        IPhraselModel phraselModel = new PhraselModel();
        /// <summary>
        /// This and the next are worked out from Language on first use and kept until ForgetFlags.
        /// </summary>
        bool? isRightToLeftLanguage;
        bool? usePersianNumbers;

        public PromiseDelegate OnPhraselsFullyLoaded { get; } = new();
        public OrderedDelegate MeasurementSystemChanged { get; } = new();
        public OrderedDelegate<LanguageChangeModel> OnLanguageChanged { get; } = new();
        public bool IsSetup { get; private set; }

        /// <summary>The player's language, or the machine's, if there are texts for it.</summary>
        public string Language =>
            HasTexts(language) ? language
            : HasTexts(PhraselHelper.SystemLanguage) ? PhraselHelper.SystemLanguage
            : DefaultLanguage;

        public bool IsRightToLeftLanguage => isRightToLeftLanguage ??= rightToLeft.Contains(Language);
        public bool UsePersianNumbers => usePersianNumbers ??= persianNumbers.Contains(Language);
        public bool UseMetricSystem => measurementSystem != "imperial";

        /// <summary>
        /// PhraselInstance.GetPhrasel calls this for the bare text, so calling back into
        /// PhraselInstance here would never end. The IPhrasel versions below do go through it, and
        /// so get overrides and label tags.
        /// </summary>
        public string GetPhrasel(string? id) => phraselModel.GetPhrasel(id);

        string IPhrasel.GetPhrasel(string phraselId) => PhraselInstance.GetPhrasel(phraselId);

        string IPhrasel.GetPhrasel(string phraselId, object? argument) =>
            PhraselInstance.GetPhrasel(phraselId, argument);

        /// <summary>
        /// Null means no override, and PhraselInstance then uses the key it was given.
        /// </summary>
        public string? TryGetOverridenPhrasel(string? originalPhrasel) =>
            originalPhrasel is null
                ? null
                : LiveContent.PhraselSettings?.TranslationsOverrides.GetValueOrDefault(originalPhrasel);

        /// <summary>Reads texts for nothing, on another core: the first time takes far longer than any later one.</summary>
        public static void ReadAhead() =>
            Task.Run(() =>
            {
                // An instance of its own, so the other thread leaves the service's providers and
                // table alone.
                var texts = new ResourcesLocalizationCachingProvider();
                texts.TryGetCache(out LanguageCollection _);
                texts.TryGetCache(LocalizationsService.DefaultLanguage, out _);
            });

        /// <summary>For tests and tools: texts from elsewhere, without player or service.</summary>
        public void Setup(IPhraselModel model)
        {
            // Subscribes to nothing and loads nothing; the model counts as fully loaded at once.
            phraselModel = model;
            IsSetup = true;
            Register();
        }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register();
            Game.PlayerPreferencesManager.OnPlayerPreferencesInitialized.Add(InitializePreferences);
            LocalizationsService.AllTranslationsLoaded += OnAllTranslationsLoaded;
            LocalizationsService.NewAbTranslationsLoaded += RefreshTexts;
            MainThread.Forget(
                LocalizationsService.Setup(PhraselHelper.ToHvnLanguage(language ?? PhraselHelper.SystemLanguage))
            );
            // By now LocalizationsService.Setup has run up to its first wait, so the known
            // language list is in place. Flags worked out before that are dropped, and the next
            // call works them out anew.
            ForgetFlags();
            WriteNumbersAsTheLanguageDoes();
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            ForgetFlags();
            Phrasel.RegisterManager(null);
            Texts.Source = null;
            // The service's events are static: without this they would keep a stopped game's
            // manager alive and go on calling it.
            LocalizationsService.AllTranslationsLoaded -= OnAllTranslationsLoaded;
            LocalizationsService.NewAbTranslationsLoaded -= RefreshTexts;
        }

        static bool HasTexts([NotNullWhen(true)] string? code) =>
            code is not null && LocalizationsService.SupportsLanguage(PhraselHelper.ToHvnLanguage(code));

        void Register()
        {
            Phrasel.RegisterManager(this);
            Texts.Source = this;
        }

        void ForgetFlags()
        {
            isRightToLeftLanguage = null;
            usePersianNumbers = null;
        }

        void InitializePreferences(PlayerPreferences preferences)
        {
            UpdatePreferenceSettings(preferences);
            Game.PlayerPreferencesManager.OnPlayerPreferencesUpdated.Add(UpdatePreferenceSettings);
        }

        void UpdatePreferenceSettings(PlayerPreferences preferences)
        {
            var previous = language;
            // "en-gb" becomes "en-us" and "pt" becomes "br"; an empty choice becomes null.
            // Listeners are told on every update, even when both languages are equal.
            language = PhraselHelper.MapToSupported(preferences.Language);
            OnLanguageChanged.Invoke(new(previous, language));

            // Must be read before the assignment below, as UseMetricSystem is worked out from that
            // field. Anything but "imperial" is metric, so a change between two other values tells
            // nobody.
            var wasMetric = UseMetricSystem;
            measurementSystem = preferences.MeasuremementSystem ?? PlayerPreferences.DEFAULT_MEASUREMENT_SYSTEM;
            if (UseMetricSystem == wasMetric)
                return;
            Texts.BeginEdition();
            MeasurementSystemChanged.Invoke();
        }

        /// <summary>
        /// Runs twice when loading is slow, so each step has to bear repeating. Direction and
        /// digits are set before the texts are redrawn.
        /// </summary>
        void OnAllTranslationsLoaded()
        {
            OnPhraselsFullyLoaded.Resolve();
            Timer.ResetTranslations();
            IsSetup = true;
            WriteNumbersAsTheLanguageDoes();
            RefreshTexts();
        }

        /// <summary>The system's own habits are left alone: the player may have chosen another language.</summary>
        void WriteNumbersAsTheLanguageDoes()
        {
            Layouts.RightToLeft = IsRightToLeftLanguage;
            Label.Zero = UsePersianNumbers ? '٠' : '0';
            // The invariant culture is read-only, hence the clone. With "," as decimal mark and
            // "." as group mark, 1234.5 in format N1 gives "1.234,5"; without those texts it stays
            // "1,234.5".
            var culture = (CultureInfo)CultureInfo.InvariantCulture.Clone();
            var numbers = culture.NumberFormat;
            numbers.NumberDecimalSeparator = numbers.PercentDecimalSeparator = Phrasel.GetPhraselWithDefault(
                "number.decimalMark",
                numbers.NumberDecimalSeparator
            )!;
            numbers.NumberGroupSeparator = numbers.PercentGroupSeparator = Phrasel.GetPhraselWithDefault(
                "number.groupMark",
                numbers.NumberGroupSeparator
            )!;
            // Not inside the task that has loaded the texts: the choice would end with it.
            MainThread.Post(() => CultureInfo.CurrentCulture = culture);
        }

        /// <summary>What is on the screen already shows the texts that were there before.</summary>
        static void RefreshTexts()
        {
            Texts.BeginEdition();
            // Gathered first and refreshed afterwards, so a refresh handler that changes the scene
            // does not disturb the search.
            var shown = new List<ILocalizedText>();
            SceneTree.Top.All(shown, inactive: true);
            foreach (var text in shown)
                text.Refresh();
        }
    }
}
