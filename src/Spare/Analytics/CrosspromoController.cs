/*
 * Shows one icon at a time, once both a request for it and a game from the service are there.
 * TryToShowIcon stores the request and DownloadDefinition the game; whichever comes last gets the
 * icon made, because both end in StartInstance. A tap and an expiry both go through
 * DisposeRunningInstance, which drops icon and game together and fetches the next game in advance.
 */
using System.Globalization;
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;
using Tarnhook.Net;

namespace Tarnhook.Analytics;

/// <summary>Another game, as its icon shows it.</summary>
/// <param name="Duration">Seconds for which the icon stays.</param>
public sealed record CrosspromoDefinition(
    Art Texture,
    string ClickUrl,
    float Duration,
    string CampaignId,
    string BannerId
);

/// <summary>On request shows an icon that leads to another game. A service outside says to which one.</summary>
/// <param name="crosspromoUrl">The service's address.</param>
/// <param name="gamename">Which game shows the icon.</param>
public sealed class CrosspromoController(string crosspromoUrl, string gamename, string playerId)
{
    const string Tag = "Crosspromo";

    /// <summary>Somebody wants an icon. There is none yet while the service has not answered.</summary>
    sealed record RunningInstance(INode Canvas, Vector2 Position, string Header, Action? Shown, Action? Clicked)
    {
        public CrosspromoIcon? Icon { get; set; }
    }

    /// <summary>
    /// Cleared together with the running instance, so no game outlives the icon it was shown in.
    /// </summary>
    CrosspromoDefinition? definition;
    RunningInstance? runningInstance;
    bool isDownloading,
        isTellingClick;

    /// <summary>Where something else stands.</summary>
    public void TryToShowIcon(Node pivot, string headerText, Action? shown = null, Action? clicked = null)
    {
        // The pivot's middle in pixels, divided by the screen size below: 960 on a width of 1920
        // becomes .5.
        var middle = pivot.ToScreen(new(pivot.Rect.At(.5f, .5f), 0));
        TryToShowIcon(
            pivot.Above<Canvas>()!,
            middle / new Vector2(Screen.Width, Screen.Height),
            headerText,
            shown,
            clicked
        );
    }

    /// <summary>In place of the one before. It comes as soon as the service has named a game.</summary>
    /// <param name="position">In shares of the screen, from the lower left corner.</param>
    public void TryToShowIcon(
        INode canvas,
        Vector2 position,
        string headerText,
        Action? shown = null,
        Action? clicked = null
    )
    {
        // Must come before the new request is stored, or it would throw that one away. If there
        // was an old request, this has already cleared the definition and begun a download, which
        // the call below then joins.
        DisposeRunningInstance();
        runningInstance = new(canvas, position, headerText, shown, clicked);
        if (definition is null)
            MainThread.Forget(DownloadDefinition());
        else
            StartInstance();
    }

    /// <summary>The next one will show another game.</summary>
    public void DisposeRunningInstance()
    {
        // Without a request nothing is dropped, and a game fetched in advance stays for the next
        // icon.
        if (runningInstance is not { } old)
            return;
        (runningInstance, definition) = (null, null);
        old.Icon.Live?.Node.Destroy();
        MainThread.Forget(DownloadDefinition());
    }

    void StartInstance()
    {
        // Does nothing if the icon already exists, no game is known yet, or the canvas was
        // destroyed while the service was answering. That lets both callers call it without
        // checking first.
        if (
            runningInstance is not { Icon: null } waiting
            || definition is not { } known
            || waiting.Canvas.Node.IsDestroyed
        )
            return;
        waiting.Icon = CrosspromoIcon.Template.Make(
            waiting.Canvas,
            icon => icon.Setup(known, waiting.Header, waiting.Position)
        );
        waiting.Icon.Tapped += () =>
        {
            // Disposing comes before Clicked, so a listener that asks for a new icon there keeps
            // it. The handler works on the captured request and game, since the fields are empty
            // by then.
            MainThread.Forget(TellClick());
            DisposeRunningInstance();
            waiting.Clicked?.Invoke();
            Helper.OpenURL(known.ClickUrl.Contains("://") ? known.ClickUrl : "http://" + known.ClickUrl);
        };
        waiting.Icon.Expired += DisposeRunningInstance;
        waiting.Shown?.Invoke();
    }

    async Task DownloadDefinition()
    {
        // A second call may return at once: the download under way looks up the current request
        // only when it ends, and so serves a newer one too.
        if (isDownloading)
            return;
        isDownloading = true;
        try
        {
            // Null when the service has nothing to show; the request then stays without an icon
            // until something starts another download.
            definition = await FindGame();
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException or FormatException)
        {
            Log.Warning("parse exception: " + e.Message, Tag);
        }
        finally
        {
            isDownloading = false;
        }
        StartInstance();
    }

    /// <summary>None when the service has nothing to show.</summary>
    async Task<CrosspromoDefinition?> FindGame()
    {
        var answer = await Ask("view");
        if (answer.Result is not RequestResult.Code.Success)
            return null;
        var reply = JsonNode.Parse(answer.Data);
        // An error in the reply and a missing field both become a JsonException, which
        // DownloadDefinition logs.
        if (reply?["error"] is { } error)
            throw new JsonException(error.ToJsonString());
        // Compared as text, so both the JSON value false and the string "false" count.
        if (Text("enabled") == "false")
            return null;
        var (link, picture) = (Text("hrefUrl"), await NetworkRequest.Get(Text("imageUrl")).SendRequest());
        if (link.Length > 0 && Art.FromFile(picture.Data) is { } texture)
            return new(
                texture,
                link,
                float.Parse(Text("duration"), CultureInfo.InvariantCulture),
                Text("campaignId"),
                Text("bannerId")
            );
        Log.Warning("non-valid texture downloaded!", Tag);
        return null;

        // An absent or null field throws, while an empty text passes; that is why the link's
        // length is checked separately.
        string Text(string name) => reply?["result"]?[name]?.ToString() ?? throw new JsonException("no " + name);
    }

    async Task TellClick()
    {
        // A click made while an earlier one is still being told is not sent.
        if (isTellingClick)
            return;
        isTellingClick = true;
        await Ask("click");
        isTellingClick = false;
    }

    Task<RequestResult> Ask(string method) =>
        NetworkRequest
            .Post(
                crosspromoUrl,
                JsonSerializer.SerializeToUtf8Bytes(
                    new
                    {
                        method,
                        id = "foo",
                        @params = new
                        {
                            app = gamename,
                            platform = "android",
                            playerId,
                        },
                    }
                )
            )
            .SetHeader("Content-Type", "application/json")
            .SendRequest();
}
