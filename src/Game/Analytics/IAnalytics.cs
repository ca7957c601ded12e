using Tarnhook.Features.Shop;

namespace Tarnhook.Analytics;

/// <summary>Somebody who wants to know how the game is played. Each takes what it has a use for.</summary>
public interface IAnalytics
{
    void StartSession() { }

    void StopSession() { }

    void OnGameModelAvailable() { }

    void Login(string playerId, bool registration, int playerNumber) { }

    void LogScreen(string title) { }

    void LogEvent(string eventCategory, string eventAction, string eventLabel, long value) { }

    void LogException(string exceptionDescription, bool isFatal) { }

    void LogTiming(string timingCategory, long timingInterval, string timingName, string timingLabel) { }

    void LogSocial(string socialNetwork, string socialAction, string socialTarget) { }

    void LogTransaction(
        string transactionId,
        string affiliation,
        double revenue,
        double tax,
        double shipping,
        string currencyCode
    ) { }

    void LogInitPurchase(PurchaseDataModel purchase) { }

    void LogPurchase(PurchaseDataModel purchase) { }

    void LogSimpleEvent(string eventName) { }

    void LogXthFishCaught(int x) { }

    void LogFirstHcSpent(int hcSpent) { }

    void LogFisheryUnlocked(string fisheryId) { }

    void LogRetention(int consecutiveLoginDay) { }

    void LogReventTreshold(string eventId, string thresholdId) { }

    void Dispose() { }
}

/// <summary>Writes into the diary what no service outside takes.</summary>
public sealed class DiaryAnalytics : IAnalytics
{
    public void StartSession() => Diary.Write("session_start");

    /// <summary>A page without it belongs to a run that has ended without a word.</summary>
    public void StopSession() => Diary.Write("session_end");

    public void LogScreen(string title) => Diary.Write("screen", [new("title", title)]);

    public void LogEvent(string eventCategory, string eventAction, string eventLabel, long value) =>
        Diary.Write(eventCategory, [new("action", eventAction), new("label", eventLabel), new("value", value)]);

    public void LogException(string exceptionDescription, bool isFatal) =>
        Diary.Write("exception", [new("description", exceptionDescription), new("fatal", isFatal)]);

    public void LogTiming(string timingCategory, long timingInterval, string timingName, string timingLabel) =>
        Diary.Write(timingCategory, [new("name", timingName), new("label", timingLabel), new("ms", timingInterval)]);

    public void LogSocial(string socialNetwork, string socialAction, string socialTarget) =>
        Diary.Write("social", [new("network", socialNetwork), new("action", socialAction), new("to", socialTarget)]);

    public void LogTransaction(
        string transactionId,
        string affiliation,
        double revenue,
        double tax,
        double shipping,
        string currencyCode
    ) => Diary.Write("transaction", [new("id", transactionId), new("revenue", revenue), new("currency", currencyCode)]);
}
