using Tarnhook.Localization;

namespace Tarnhook.Tests.Localization;

public class TranslationStoreTests
{
    static readonly Translations kept = new()
    {
        version = "1",
        language = "en-US",
        sentences = new()
        {
            ["a"] = "A",
            ["b"] = "B",
            ["c"] = "C",
        },
    };

    static string Patch(params JsonPatchOperation[] diffs)
    {
        var patch = new Translations
        {
            version = "2",
            language = "en-US",
            diffs = [.. diffs],
        };
        var worked = new JsonTranslationsPatcher().TryPatch(patch, kept, out var patched);
        Assert.Equal(3, kept.Count);
        Assert.Equal(worked ? "2" : "1", patched.version);
        return string.Join(" ", patched.Sentences.OrderBy(s => s.Key).Select(s => s.Key + s.Value));
    }

    static JsonPatchOperation Do(string op, string path, string? value = null, string? from = null) =>
        new()
        {
            op = op,
            path = "/" + path,
            value = value,
            from = "/" + from,
        };

    [Fact]
    public void Changes_apply_all_or_not_at_all()
    {
        Assert.Equal("aX cC dD", Patch(Do("replace", "a", "X"), Do("remove", "b"), Do("add", "d", "D")));
        Assert.Equal("aC bB", Patch(Do("move", "a", from: "c")));
        Assert.Equal("aA bB cC", Patch(Do("remove", "b"), Do("add", "a", "X")));
        Assert.Equal("aA bB cC", Patch(Do("Add", "d", "D")));
        Assert.Equal("aA bB cC", Patch());
    }

    [Fact]
    public async Task Every_language_of_the_game_has_every_text()
    {
        AssetFiles.AddRoot(Path.Combine(AppContext.BaseDirectory, "resources"));
        var loaded = 0;
        LocalizationsService.AllTranslationsLoaded += Count;
        try
        {
            foreach (var language in (string[])["en-US", "en-XA", "ar-XB"])
            {
                await LocalizationsService.Setup(language, TestContext.Current.CancellationToken);
                Assert.Equal(language, LocalizationsService.CurrentLanguage);
                Assert.True(LocalizationsService.TryGetTranslation("pike", out var pike));
                Assert.Equal(language == "en-US", pike == "Northern pike");
            }
            Assert.Equal(3, loaded);
        }
        finally
        {
            LocalizationsService.AllTranslationsLoaded -= Count;
        }

        void Count() => loaded++;
    }
}
