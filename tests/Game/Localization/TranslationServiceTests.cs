using System.Net;
using System.Text.Json;
using Tarnhook.Localization;

namespace Tarnhook.Tests.Localization;

/// <summary>The game's texts against a translation service on this machine.</summary>
public sealed class TranslationServiceTests : IDisposable
{
    readonly string home = Directory.CreateTempSubdirectory("tarnhook-texts").FullName;
    readonly HttpListener service;
    readonly Dictionary<string, object> answers = [];
    readonly List<string> asked = [];
    readonly LocalizationResourceLoader loader;
    readonly Translations kept = new()
    {
        version = "1",
        language = "de-DE",
        sentences = new() { ["pike"] = "Hecht" },
    };

    public TranslationServiceTests()
    {
        Files.Use(home);
        (service, var address) = LocalService.Listen();
        _ = Serve();
        loader = new(new LocalizationEndpointConnection(new("tarnhook", address + "texts/", address)));
    }

    public void Dispose()
    {
        service.Close();
        Directory.Delete(home, recursive: true);
    }

    async Task Serve()
    {
        while (service.IsListening)
        {
            HttpListenerContext call;
            try
            {
                call = await service.GetContextAsync();
            }
            catch (Exception e) when (e is HttpListenerException or ObjectDisposedException)
            {
                return;
            }
            var path = call.Request.Url!.AbsolutePath;
            asked.Add($"{call.Request.HttpMethod} {path}");
            if (answers.TryGetValue(path, out var answer))
                call.Response.OutputStream.Write(JsonSerializer.SerializeToUtf8Bytes(answer));
            else
                call.Response.StatusCode = (int)HttpStatusCode.NoContent;
            call.Response.Close();
        }
    }

    Task<LocalizationResult<Translations>> Update() =>
        loader.FetchUpdatedTranslations(kept, TestContext.Current.CancellationToken);

    [Fact]
    public async Task Texts_that_are_current_stay_and_others_are_patched_or_replaced()
    {
        const string diff = "/texts/translation/resource/tarnhook/latest/de-DE/diff/1",
            full = "/texts/translation/resource/tarnhook/latest/de-DE";
        var current = await Update();
        Assert.Equal((Result.Success, "1"), (current.Result, current.Data.version));

        answers[diff] = new
        {
            version = "2",
            diffs = new[]
            {
                new
                {
                    op = "replace",
                    path = "/pike",
                    value = "Esox",
                },
            },
        };
        var patched = await Update();
        Assert.Equal(("2", "Esox"), (patched.Data.version, patched.Data.Sentences["pike"]));

        // A patch that does not fit leads to the whole set.
        answers[diff] = new { version = "3", diffs = new[] { new { op = "remove", path = "/perch" } } };
        answers[full] = new { version = "3", sentences = new { pike = "Hecht!" } };
        Assert.Equal("Hecht!", (await Update()).Data.Sentences["pike"]);

        // And without one, what was kept stays.
        answers[full] = "no object";
        var old = await Update();
        Assert.Equal((Result.FallbackToCachedVersion, "Hecht"), (old.Result, old.Data.Sentences["pike"]));
        Assert.Equal(["GET " + diff, "GET " + diff, "GET " + diff, "GET " + full], asked[..4]);
    }

    [Fact]
    public async Task Languages_and_single_texts_can_be_asked_for()
    {
        answers["/texts/translation/resource/tarnhook/latest/locales/meta"] = new Dictionary<string, object>
        {
            ["de-DE"] = new { display_name = "German" },
        };
        answers["/translation/resources/tarnhook/7"] = new Dictionary<string, object>
        {
            ["de-DE"] = new { ok = "Gut" },
        };
        var languages = await loader.FetchSupportedLanguages(TestContext.Current.CancellationToken);
        Assert.True(languages.Data.ContainsLanguage("de-DE"));
        var some = await loader.FetchFilteredTranslations(["ok"], TestContext.Current.CancellationToken, "7");
        Assert.True(some.Data.TryGetTranslations("de-DE", out var german));
        Assert.Equal("Gut", german.Sentences["ok"]);
        Assert.Contains("POST /translation/resources/tarnhook/7", asked);
    }

    [Theory]
    [InlineData("""{"GameId":"g","EndpointPrefix":"https://x/"}""", true)]
    [InlineData("""{"GameId":" ","EndpointPrefix":"https://x/"}""", false)]
    [InlineData("""{"GameId":"g","EndpointPrefix":"file:///x"}""", false)]
    [InlineData("{", false)]
    public void Only_complete_settings_lead_to_a_service(string file, bool works) =>
        Assert.Equal(works, LocalizationSettings.Read(file) is not null);

    /// <summary>Starts the game's texts with this service, as often as the test asks for it.</summary>
    void Play(Action<Headless, Action> test)
    {
        AssetFiles.AddRoot(Path.Combine(AppContext.BaseDirectory, "resources"));
        var address = service.Prefixes.First();
        using var engine = new Headless();
        var loaded = 0;
        LocalizationsService.AllTranslationsLoaded += Count;
        LocalizationsService.Connection = new LocalizationEndpointConnection(
            new("tarnhook", address + "texts/", address)
        );
        try
        {
            test(engine, Load);
        }
        finally
        {
            new AbTestLocalizationCachingProvider().ClearCache("en-US");
            new PersistentDataCachingProvider().ClearCache("en-US");
            LocalizationsService.Connection = null;
            Load();
            LocalizationsService.AllTranslationsLoaded -= Count;
        }

        void Count() => loaded++;

        // What goes on in the background ends, too.
        void Load()
        {
            loaded = 0;
            _ = LocalizationsService.Setup("en-US", TestContext.Current.CancellationToken);
            Assert.True(engine.Until(() => loaded > 0, 10));
        }
    }

    [Fact]
    public void A_player_in_an_experiment_reads_its_texts_now_and_from_the_next_start_on() =>
        Play(
            (engine, load) =>
            {
                answers["/texts/translation/ab-patch/tarnhook/language/en-US"] = new
                {
                    sentences = new { pike = "Water wolf" },
                };
                load();
                Assert.Equal("Northern pike", LocalizationsService.GetTranslation("pike"));
                var fetching = LocalizationsService.FetchAbTests(5);
                Assert.True(engine.Until(() => fetching.IsCompleted, 10));
                Assert.Equal("Water wolf", LocalizationsService.GetTranslation("pike"));
                answers.Clear();
                load();
                Assert.Equal("Water wolf", LocalizationsService.GetTranslation("pike"));
            }
        );

    [Fact]
    public void Newer_texts_are_kept_and_what_they_lack_is_read_as_it_was_shipped() =>
        Play(
            (_, load) =>
            {
                new ResourcesLocalizationCachingProvider().TryGetCache("en-US", out var shipped);
                answers[$"/texts/translation/resource/tarnhook/latest/en-US/diff/{shipped.version}"] = new
                {
                    version = "newer",
                    sentences = new { pike = "Esox" },
                };
                for (int start = 0; start < 2; start++)
                {
                    load();
                    Assert.Equal("Esox", LocalizationsService.GetTranslation("pike"));
                    Assert.Equal(shipped.Sentences["perch"], LocalizationsService.GetTranslation("perch"));
                    answers.Clear();
                }
                // The program was stopped between the texts and their language.
                new PersistentDataCachingProvider().Cache(shipped with { language = "de-DE" });
                Prefs.Set("persistentDataCachingLanguage", "en-US");
                Assert.False(new PersistentDataCachingProvider().TryGetCache("en-US", out Translations _));
            }
        );
}
