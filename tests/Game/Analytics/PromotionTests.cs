/*
 * Runs the promotion code against an HttpListener on this machine and checks what it asks for and
 * what it shows. One test reads the request that reports an advertising id; the other follows an
 * icon from its first appearance through a drag to a tap. The listener replies only when a test
 * makes it: Answer handles a single call, Serve goes on until the listener closes. Each test opens
 * its own listener, and Dispose closes it.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Text.Json;
using Tarnhook.Analytics;

namespace Tarnhook.Tests.Analytics;

/// <summary>What is shown of other games, and who hears of the player for it.</summary>
public sealed class PromotionTests : IDisposable
{
    readonly HttpListener service;
    readonly string address;

    public PromotionTests() => (service, address) = LocalService.Listen();

    public void Dispose() => service.Close();

    /// <summary>
    /// Has to be started before the request and awaited after it, because the sender waits for the
    /// reply given here. The URL is returned raw, so that its escapes can be compared as they were
    /// sent.
    /// </summary>
    async Task<(string Url, string Body)> Answer(byte[] answer)
    {
        var call = await service.GetContextAsync();
        using var body = new StreamReader(call.Request.InputStream);
        var asked = await body.ReadToEndAsync();
        call.Response.OutputStream.Write(answer);
        call.Response.Close();
        return (call.Request.RawUrl!, asked);
    }

    [Fact]
    public async Task Nobody_hears_of_who_does_not_want_to_be_known()
    {
        // Nobody is replying yet: with false in the id, tracking has to end without needing an
        // answer.
        await Track(new("a&b", false));
        var asked = Answer([]);
        await Track(new("a&b", true));
        // The id "a&b" has to arrive as a%26b, since a bare ampersand would end the parameter
        // after "a".
        Assert.Equal(("/track?app=tarnhook&playerPortalId=1001&advertisingId=a%26b", "ensurePost="), await asked);

        Task Track(AdvertisingId id) =>
            new AdvertisingIdTracking("tarnhook", address + "track", () => Task.FromResult(id)).TrackUserId("1001");
    }

    [Fact]
    public void An_icon_stands_whole_on_the_screen_and_goes_with_a_tap()
    {
        using var engine = new Headless();
        var canvas = SceneTree.Top.Child("Icons");
        canvas.Add(new Canvas());
        var told = Serve();
        var clicked = 0;
        // A name like this one cannot change what is asked.
        var controller = new CrosspromoController(address, "tarn\"hook", "1001");
        controller.TryToShowIcon(canvas, new(1, .5f), "Look!", clicked: () => clicked++);

        Assert.True(engine.Until(() => canvas.Below<CrosspromoIcon>() is not null));
        var icon = canvas.Below<CrosspromoIcon>()!;
        // The right edge of the icon has to lie within the last two per cent of the screen's
        // width, but not beyond it.
        Assert.InRange(icon.Node.ToScreen(new(icon.Node.Rect.At(1, 1), 0)).X, Screen.Width * .98f, Screen.Width);
        var middle = icon.Node.ToScreen(default);
        engine.Drag(middle, middle - new System.Numerics.Vector2(300, 0), .5f);
        // Gives the icon time to slide back after being dragged 300 to the left. The drag must not
        // count as a click, and the icon has to end within 5 of where it began.
        engine.Run(120);
        Assert.Equal(0, clicked);
        Assert.Equal(middle.X, icon.Node.ToScreen(default).X, 5f);

        engine.Tap(icon);
        Assert.True(engine.Until(() => icon.IsDestroyed));
        Assert.Equal(1, clicked);
        // The report of the click travels over HTTP and is noted by another thread, so it can come
        // after the icon has gone and has to be waited for.
        Assert.True(engine.Until(() => told.Count(each => each == "click") == 1));
        canvas.Destroy();
    }

    /// <summary>Names a game, and shows its picture.</summary>
    ConcurrentQueue<string> Serve()
    {
        var picture = Convert.FromBase64String(
            "iVBORw0KGgoAAAANSUhEUgAAAAIAAAACCAAAAABX3VL4AAAADklEQVR4nGNwaGBocAAABIYBgeFspBgAAAAASUVORK5CYII="
        );
        var game = JsonSerializer.SerializeToUtf8Bytes(
            new
            {
                result = new
                {
                    enabled = true,
                    imageUrl = address,
                    // It leads nowhere, so that no browser opens.
                    hrefUrl = ":",
                    campaignId = 1,
                    bannerId = 2,
                    duration = "60.5",
                },
            }
        );
        var told = new ConcurrentQueue<string>();
        // Game and picture share one address, so the HTTP method tells them apart: GET gets the
        // picture, anything else the description of the game. The loop runs beside the test, hence
        // the concurrent queue. Closing the listener makes the pending wait throw, which ends the
        // task.
        _ = Task.Run(async () =>
        {
            while (service.IsListening)
            {
                var call = await service.GetContextAsync();
                var isPicture = call.Request.HttpMethod == "GET";
                if (!isPicture)
                {
                    var asked = JsonDocument.Parse(call.Request.InputStream).RootElement;
                    // A wrong name throws before the reply is written, so the test would then fail
                    // where it waits for the icon.
                    Assert.Equal("tarn\"hook", asked.GetProperty("params").GetProperty("app").GetString());
                    told.Enqueue(asked.GetProperty("method").GetString()!);
                }
                call.Response.OutputStream.Write(isPicture ? picture : game);
                call.Response.Close();
            }
        });
        return told;
    }
}
