/*
 * Holds the app link once it is set and passes it to callbacks, at once or when it arrives.
 */
namespace Tarnhook.Analytics;

/// <summary>Answers as soon as somebody has told it the link.</summary>
public sealed class AppLinkDataProvider : IAppLinkDataProvider
{
    AppLinkDataModel? appLinkData;
    Action<AppLinkDataModel>? appLinkDataFetched;

    public bool Available => true;

    public AppLinkDataModel AppLinkDataModel
    {
        set
        {
            appLinkData = value;
            // The exchange empties the list before calling it, so each waiting callback hears only
            // the first link.
            Interlocked.Exchange(ref appLinkDataFetched, null)?.Invoke(value);
        }
    }

    public void GetDeferredAppLinkData(Action<AppLinkDataModel> callback)
    {
        if (appLinkData is { } known)
            callback(known);
        else
            appLinkDataFetched += callback;
    }
}
