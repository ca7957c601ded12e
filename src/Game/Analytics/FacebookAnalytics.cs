using System.Text.RegularExpressions;
using Tarnhook.Features.Shop;

namespace Tarnhook.Analytics;

/// <summary>Tells the social network of simple events, and brings the gifts whose codes stand in its links.</summary>
public sealed partial class FacebookAnalytics(Game game) : IAnalytics
{
    const string Tag = "FacebookAnalytics";

    public void StartSession() => game.FacebookManager.OnInitialized.Add(AskForLink);

    public void StopSession() => game.FacebookManager.OnInitialized.Remove(AskForLink);

    public void LogSimpleEvent(string eventName) =>
        UserAcquisitionService.Facebook.Send(eventName, new Dictionary<string, string>());

    void AskForLink() => game.FacebookManager.Adapter.GetAppLink(TakeLink);

    internal static void TakeLink(string? url)
    {
        if (string.IsNullOrEmpty(url))
            return;
        Log.Info("App link Url: " + url, Tag);
        if (GetGiftCode(url) is { Length: > 0 } code)
            GiftCodeManager.QueueGiftCode(code);
        else
            Log.Info("Gift code is null for url: " + url, Tag);
    }

    /// <summary>The code in a link; none when there is none.</summary>
    public static string? GetGiftCode(string url)
    {
        var found = BeforeQuestion.Match(url);
        if (!found.Success)
            found = BeforeAnd.Match(url);
        return found.Success ? found.Groups[1].Value : null;
    }

    [GeneratedRegex(@".*giftCode=([^\s]*)\?.*")]
    private static partial Regex BeforeQuestion { get; }

    [GeneratedRegex(@".*giftCode=([^&\s]*)")]
    private static partial Regex BeforeAnd { get; }
}
