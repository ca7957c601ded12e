/*
 * Checks what the reporting code hands to services outside and what it makes of their answers:
 * events, links, tags, stored rows, failed requests and the profile of the start. Recorders or a
 * local listener take the place of the services, so a test can compare exactly what was told. Much
 * of the code under test keeps static state; Dispose therefore puts the usual services back and
 * forgets the links, and tests that replace a delegate or subscribe to an event undo it
 * themselves. Files go to a temporary home for each test.
 */
using System.Net;
using System.Text.Json;
using Tarnhook.Analytics;
using Tarnhook.Framework.Common;
using Tarnhook.Net;
using Tarnhook.Protocol;
using static Tarnhook.Framework.Root.IProfilerProcessor;

namespace Tarnhook.Tests.Analytics;

/// <summary>What services outside would be told, and what they tell.</summary>
public sealed class ReportTests : IDisposable
{
    /// <summary>
    /// Notes each event as its name with the parameter values in brackets. It calls onStarted at
    /// once, so whatever waits for the start is sent before the call that started it returns.
    /// </summary>
    sealed class Service : IEventService
    {
        public List<string> Told { get; } = [];
        public bool HasStarted { get; private set; }

        public void Start(string customerId, Action onStarted)
        {
            HasStarted = true;
            onStarted();
        }

        public void Send(string name, IReadOnlyDictionary<string, string> parameters) =>
            Told.Add($"{name}({string.Join(',', parameters.Values)})");
    }

    readonly string home = Directory.CreateTempSubdirectory("tarnhook-reports").FullName;
    /// <summary>
    /// Taken when the instance is made, before a test can swap the services, so that Dispose has
    /// the real ones to put back.
    /// </summary>
    readonly (IEventService, IEventService) usual = (UserAcquisitionService.AppsFlyer, UserAcquisitionService.Firebase);

    public ReportTests() => Files.Use(home);

    public void Dispose()
    {
        (UserAcquisitionService.AppsFlyer, UserAcquisitionService.Firebase) = usual;
        DeeplinkService.Forget();
        Directory.Delete(home, recursive: true);
    }

    [Fact]
    public void What_comes_before_a_service_has_started_waits_for_it()
    {
        Service attribution = new(),
            platform = new();
        (UserAcquisitionService.AppsFlyer, UserAcquisitionService.Firebase) = (attribution, platform);
        UserAcquisitionEvents.ReportXthFishCaught(10);
        UserAcquisitionEvents.ReportFisheryUnlocked("river");
        // Both events wait, and each service has a queue of its own: starting the platform below
        // sends nothing to the attribution service. The platform hears only of the fishery, as the
        // catch is meant for attribution alone.
        Assert.Empty(attribution.Told);
        UserAcquisitionService.SetupFirebase(() => { });
        Assert.Equal(["hvn_fishery_unlocked(river)"], platform.Told);
        UserAcquisitionService.Initialize("1001");
        // The newest first.
        Assert.Equal(["hvn_fishery_unlocked(river)", "hvn_10th_fish_caught()"], attribution.Told);
    }

    /// <summary>
    /// Pairs an event with a piece of the complaint expected from Validate, or with null where it
    /// has to pass. Some cases stand right at a limit and some one step beyond it: a name of 40
    /// letters passes and one of 41 fails, 25 parameters pass and 26 fail.
    /// </summary>
    public static TheoryData<ICachedEvent, string?> Limits =>
        new()
        {
            { new AppsFlyerCachedEvent(new string('a', 40)), null },
            { new AppsFlyerCachedEvent(new string('a', 41)), "length limit: 40" },
            { new AppsFlyerCachedEvent("a"), "minimum length limit: 2" },
            { new AppsFlyerCachedEvent("1st"), "can only contain" },
            { new AppsFlyerCachedEvent("ok", One(1001)), "length limit: 1000" },
            { new FirebaseCachedEvent("ok", One(101)), "length limit: 100" },
            { new FirebaseCachedEvent("ok", Many(25)), null },
            { new FirebaseCachedEvent("ok", Many(26)), "count exceeds limit: 25" },
            { new FacebookCachedPurchaseEvent(1, "EUR", One(101)), "length limit: 100" },
        };

    static Dictionary<string, string> One(int length) => new() { ["value"] = new('x', length) };

    /// <summary>
    /// The values are empty and the names short, so that only the count can be at fault.
    /// </summary>
    static Dictionary<string, string> Many(int count) => Enumerable.Range(0, count).ToDictionary(i => $"p{i}", _ => "");

    [Theory]
    [MemberData(nameof(Limits))]
    public void An_event_beyond_the_limits_of_its_service_is_dropped(ICachedEvent each, string? wrong)
    {
        if (wrong is null)
            Assert.Null(each.Validate());
        else
            Assert.Contains(wrong, each.Validate());
    }

    [Fact]
    public void Events_know_who_plays_also_those_that_came_before_him()
    {
        List<IEvent> sent = [];
        AnalyticsService.Forget();
        // DoSend is static, so the old one is put back in the finally block, even when an
        // assertion fails.
        var before = AnalyticsService.DoSend;
        AnalyticsService.DoSend = sent.Add;
        try
        {
            new TrackingStatusEvent(-1).Send();
            new TrackingStatusEvent(2).Send();
            AnalyticsService.InitWithCore(new("tarnhook", 1001, null, false));
            new KilnStatsEvent("hello", [new("a", 1)]).Send();
            // Two status events were sent before the player was known, but only one comes out. It
            // carries 1001, an id that was given only afterwards, so it was completed when the
            // player became known.
            Assert.Equal(["tracking_status_event", "event"], sent.Select(each => each.TableName));
            Assert.Equal(1001, ((TrackingStatusEvent)sent[0]).Data.player_id);
            Assert.Equal("""{"a":1}""", ((KilnStatsEvent)sent[1]).Data.parameters);
        }
        finally
        {
            AnalyticsService.DoSend = before;
        }
    }

    [Fact]
    public void Links_of_a_service_wait_until_somebody_plays_and_the_first_one_counts_once()
    {
        List<string?> followed = [];
        // The campaign is there to be ignored: the values handed on are joined below, and an "x"
        // among them would show.
        static Dictionary<string, object?> Link(string value, object? isFirst = null) =>
            new()
            {
                ["deep_link_value"] = value,
                ["is_first_launch"] = isFirst,
                ["campaign"] = "x",
            };
        DeeplinkService.Listen();
        UserAcquisitionService.TellConversionData(Link("first", isFirst: true));
        DeeplinkService.OnConversionData(Link("again", isFirst: false));
        DeeplinkService.OnData(new Dictionary<string, object?> { ["campaign"] = "x" });
        // Opening the queue follows "first", which had waited. "again" was dropped because it is
        // not from a first launch, and the third because it has no link value.
        DeeplinkService.OpenQueue(link => followed.Add(string.Join(',', link.Values)));
        DeeplinkService.OnData(Link("now"));
        DeeplinkService.OnData(Link("gift_code"));
        // "now" came after the opening and was followed directly. "gift_code" came the same way
        // but is not passed on as a link.
        Assert.Equal(["first", "now"], followed);
    }

    /// <summary>It comes with each start, and would make friends anew each time.</summary>
    [Theory]
    [InlineData(true, 1)]
    [InlineData("true", 1)]
    [InlineData("false", 0)]
    [InlineData(false, 0)]
    [InlineData(null, 0)]
    public void An_invitation_is_followed_at_the_first_start_only(object? isFirst, int times)
    {
        int followed = 0;
        // The queue is open before the data comes, so a link is either followed at once or not at
        // all. The flag may be a bool or a text, and a missing one counts as not the first start.
        DeeplinkService.OpenQueue(_ => followed++);
        DeeplinkService.OnConversionData(
            new Dictionary<string, object?> { ["playerId"] = "1001", ["is_first_launch"] = isFirst }
        );
        Assert.Equal(times, followed);
    }

    /// <summary>
    /// An ampersand does not by itself end a code: "AB&amp;12?c" gives "AB&amp;12", while
    /// "&amp;b=1", which begins another parameter, is cut off. A link without giftCode gives null.
    /// </summary>
    [Theory]
    [InlineData("https://x.example/a?giftCode=AB12&b=1", "AB12")]
    [InlineData("https://x.example/a?giftCode=AB&12?c", "AB&12")]
    [InlineData("https://x.example/a?code=AB12", null)]
    public void A_gift_is_found_in_a_link_of_the_network(string url, string? code) =>
        Assert.Equal(code, FacebookAnalytics.GetGiftCode(url));

    [Fact]
    public void Tags_of_the_server_are_there_in_the_next_run_until_others_come()
    {
        SentryTagHelper.SynchronizeCachedTags([new() { tag = "a", value = "1" }, new() { tag = "b", value = "2" }]);
        Assert.Equal("2", SentryTagHelper.GetCachedTags()["b"]);
        // A new set replaces the old one instead of adding to it. The stored preference of "a" has
        // to go as well, or the next run would find it again.
        SentryTagHelper.SynchronizeCachedTags([new() { tag = "c", value = "3" }]);
        Assert.Equal(["c"], SentryTagHelper.GetCachedTags().Keys);
        Assert.False(Prefs.Has("sentryTag#a"));
    }

    [Fact]
    public async Task Rows_are_kept_until_they_have_arrived()
    {
        var (service, address) = LocalService.Listen();
        var line = new Quarnell(address);
        var rows = line.Transaction();
        // Ensure returns a reference that can be used as a value in a later row of the same
        // transaction, before anything has been sent.
        var family = rows.Ensure("mobile", "family", ("name", "desktop"));
        rows.Insert("mobile", "login", ("family", family), ("number", 5));
        rows.Commit();

        // Also by the next run.
        var asked = Answer(HttpStatusCode.InternalServerError);
        // Another object with the same address finds the rows committed by the first, so they are
        // shared through storage and not through memory. The reply of 500 leaves them there for
        // the next attempt.
        Assert.False(await new Quarnell(address).Send());
        await asked;
        asked = Answer(HttpStatusCode.OK);
        Assert.True(await line.Send());
        // The body is a JSON array of strings, and each string is JSON again, hence the two
        // parsings. In the transaction, row 1 is the login; its first column holds "ref" 0, which
        // points to the family in row 0.
        var stored = JsonDocument.Parse(JsonDocument.Parse(await asked).RootElement[0].GetString()!).RootElement;
        Assert.Equal(0, stored[1].GetProperty("col")[0].GetProperty("ref").GetInt32());
        // Nothing is left to send, so this returns false although nobody is there to reply.
        Assert.False(await line.Send());
        service.Close();

        // Replies to one request with the given status. It has to be running before Send is
        // awaited, or both would wait for each other. The body is a form with a single field,
        // whose name is cut off here.
        async Task<string> Answer(HttpStatusCode status)
        {
            var call = await service.GetContextAsync();
            using var body = new StreamReader(call.Request.InputStream);
            var data = WebUtility.UrlDecode(await body.ReadToEndAsync())["data=".Length..];
            call.Response.StatusCode = (int)status;
            call.Response.Close();
            return data;
        }
    }

    [Fact]
    public async Task A_request_to_the_web_that_fails_is_told_once()
    {
        List<string> told = [];
        void Hear(string name, IReadOnlyList<Reporting.Parameter> values) =>
            told.Add($"{name} {values[0].StringValue} {values[1].StringValue}");
        Reporting.Logged += Hear;
        var (service, address) = LocalService.Listen();
        // With its slash the path has 151 characters, and the report is expected to keep the first
        // 100.
        var path = "/" + new string('a', 150);
        var asked = service.GetContextAsync();
        var request = NetworkRequest.Get(address + path[1..]).SendRequest();
        var call = await asked;
        call.Response.StatusCode = 404;
        call.Response.Close();
        await request;
        service.Close();
        // The listener is closed by now, so there is no status to report; this failure goes by the
        // name of a network error instead.
        await NetworkRequest.Get(address).SendRequest();
        Reporting.Logged -= Hear;
        Assert.Equal([$"httpError localhost {path[..100]}", "httpNetworkError localhost /"], told);
    }

    [Fact]
    public void The_start_is_told_as_a_tree_whatever_goes_on_beside_it()
    {
        var start = new HierarchicalProfilerProcessor();
        start.Init("Start", false, false, CollectMode.Single);
        start.OnActionStarted("LOAD", ProfileFlag.NewGroup, false, null);
        start.OnActionStarted("CONFIG", ProfileFlag.NewGroup, false, null);
        start.OnActionStarted("READ", false);
        start.OnActionFinished("READ", false);
        // SCENE names LOAD as its parent and so lands there, although CONFIG is still open.
        start.OnActionStarted("SCENE", ProfileFlag.Independent, false, "LOAD");
        start.OnActionFinished("CONFIG", false);
        // CONFIG has finished, so ASSETS belongs to LOAD again. SCENE is still running, but as an
        // independent action it does not take in what starts after it.
        start.OnActionStarted("ASSETS", false);
        // Leaves out the heading and cuts each line before its time, which differs from run to
        // run. The indentation stays, four spaces for each level, and shows the tree.
        var tree = start
            .Describe()
            .Split('\n')
            .Skip(1)
            .Where(line => line.Length > 0)
            .Select(line => line[..line.IndexOf(" Time", StringComparison.Ordinal)]);
        Assert.Equal(["    LOAD", "        CONFIG", "            READ", "        SCENE", "        ASSETS"], tree);
    }

    [Fact]
    public void A_login_does_not_wait_for_a_service_that_never_tells_of_its_links()
    {
        using var engine = new Headless();
        var manager = new AnalyticsManager();
        manager.SetupAnalyticsContainer([
            new AppLinkDataProvider { AppLinkDataModel = new("https://x.example") },
            new AppLinkDataProvider(),
        ]);
        IReadOnlyCollection<AppLinkDataModel>? links = null;
        manager.GetAppLinkData(found => links = found);
        // The second provider never gets any data. The callback has to come all the same, with the
        // one link that was found.
        Assert.True(engine.Until(() => links is not null, 5));
        Assert.Equal("https://x.example", Assert.Single(links!).Url);
    }
}
