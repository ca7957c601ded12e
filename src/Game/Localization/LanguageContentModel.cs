using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Localization
{
    /// <summary>A language that the player can choose.</summary>
    public sealed class LanguageContentModel(LanguageProto proto)
    {
        public int Id => proto.id;

        /// <summary>The key of its name.</summary>
        public string TranslationId => proto.translationId;
        public string Code => proto.languageCode;
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        const string DefaultLanguage = "en-us";

        static readonly ContentTable<int, LanguageProto, LanguageContentModel> languages = new(
            48,
            "languages",
            c => c.languageTable,
            r => r.id,
            r => new(r)
        );

        public static IReadOnlyCollection<LanguageContentModel> AllLanguages => languages.All;

        /// <summary>English for a code that no language has. What the player reads has a name also where the design lists neither.</summary>
        public static LanguageContentModel GetLanguage(string languageCode) =>
            languages.All.FirstOrDefault(language => language.Code == languageCode)
            ?? languages.All.FirstOrDefault(language => language.Code == DefaultLanguage)
            ?? new(new() { languageCode = languageCode, translationId = "language." + languageCode });
    }
}
