/*
 * Turns the game's reports into calls on UserAcquisitionEvents, and passes a conversion number on
 * after logins and purchases. Reports arrive by two ways. AnalyticsManager calls the IAnalytics
 * methods for logins, purchases, simple events and counted fish, while AppsFlyerEventsManager
 * listens for four server notifications and looks up the running AppsFlyerAnalytics to hand them
 * over. Neither class keeps state of its own; only the UpdateConversionValue hook is static, and
 * so shared by the whole process.
 */
using Tarnhook.Analytics;
using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public AppsFlyerEventsManager AppsFlyerEventsManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Analytics
{
    /// <summary>Tells whoever finds out what brings players how far they come.</summary>
    public sealed class AppsFlyerAnalytics : IAnalytics
    {
        const string Tag = "AppsFlyer";
        /// <summary>
        /// Shared by both purchase reports; the registration report has its own literal, so a
        /// change here does not reach it.
        /// </summary>
        const string Category = "default";

        /// <summary>On phones the platform gets this number, and an experiment sets it. Here nobody takes it.</summary>
        public static Action<int> UpdateConversionValue { get; set; } = static _ => { };

        /// <summary>
        /// A new player yields two reports, registration and then login; a returning one only the
        /// login. An exception in either skips the conversion update.
        /// </summary>
        public void Login(string playerId, bool registration, int playerNumber)
        {
            if (registration)
                UserAcquisitionEvents.ReportRegistration("default");
            UserAcquisitionEvents.ReportLogin();
            UpdateConversion("loginConversionValue");
        }

        public void LogInitPurchase(PurchaseDataModel purchase) =>
            UserAcquisitionEvents.ReportInitiatedPurchase(
                purchase.Price,
                purchase.Name,
                Category,
                purchase.CurrencyCode,
                1
            );

        public void LogPurchase(PurchaseDataModel purchase)
        {
            UserAcquisitionEvents.ReportPurchase(
                purchase.TransactionId,
                purchase.Name,
                Category,
                purchase.Price,
                purchase.CurrencyCode,
                1
            );
            UpdateConversion("purchaseConversionValue");
        }

        /// <summary>
        /// Names that the server sends after a login come here as well, through AnalyticsManager.
        /// They end in the log, while the other analytics still get them.
        /// </summary>
        public void LogSimpleEvent(string eventName) =>
            Log.Warning(
                "AppsFlyer can't send simple events since UA package v1.2. "
                    + $"This event was not configured correctly and will be dropped: {eventName}",
                Tag
            );

        public void LogXthFishCaught(int x) => UserAcquisitionEvents.ReportXthFishCaught(x);

        public void LogFirstHcSpent(int hcSpent) => UserAcquisitionEvents.ReportFirstHcSpent(hcSpent);

        public void LogFisheryUnlocked(string fisheryId) => UserAcquisitionEvents.ReportFisheryUnlocked(fisheryId);

        public void LogReventTreshold(string eventId, string thresholdId) =>
            UserAcquisitionEvents.ReportReventThresholdAchieved(eventId, thresholdId);

        /// <summary>
        /// Only days 1 and 7 are reported: a count of 2 or 8 does nothing.
        /// </summary>
        public void LogRetention(int consecutiveLoginDay)
        {
            if (consecutiveLoginDay == 1)
                UserAcquisitionEvents.ReportOneDayRetention();
            else if (consecutiveLoginDay == 7)
                UserAcquisitionEvents.ReportSevenDaysRetention();
        }

        static void UpdateConversion(string option)
        {
            // The fallback of -1 makes an option without a value end at the check below. Zero is a
            // valid value and is passed on.
            int value = LiveContent.GetAbOption(option, -1);
            if (value < 0)
                return;
            Log.Info($"Trying to UpdateConversionValue for value {value} from abOptionKey {option}", Tag);
            UpdateConversionValue(value);
        }
    }

    /// <summary>What only the server notices of it.</summary>
    public sealed class AppsFlyerEventsManager : AbstractRequestGameManager
    {
        public override void OnGameStarted()
        {
            // Only the manager is captured. Each handler looks for the analytics when its
            // notification arrives, because AnalyticsManager fills its list during its own start;
            // if none is found, the notification is dropped silently.
            var analytics = Game.AnalyticsManager;
            Register<AppsFlyerFirstTimeHCSpentNotification>(told =>
                analytics.GetAnalytics<AppsFlyerAnalytics>()?.LogFirstHcSpent(told.amount)
            );
            // A missing id is reported as an empty string, not left out.
            Register<AppsFlyerFisheryUnlockedNotification>(told =>
                analytics.GetAnalytics<AppsFlyerAnalytics>()?.LogFisheryUnlocked(told.fisheryId ?? "")
            );
            Register<AppsFlyerPlayerRetentionNotification>(told =>
                analytics.GetAnalytics<AppsFlyerAnalytics>()?.LogRetention(told.retentionTime)
            );
            Register<AppsFlyerReventThresholdNotification>(told =>
                analytics
                    .GetAnalytics<AppsFlyerAnalytics>()
                    ?.LogReventTreshold(told.reventId ?? "", told.thresholdId ?? "")
            );
            base.OnGameStarted();
        }
    }
}
