using Tarnhook.Content;
using Tarnhook.Features.Calendar;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Time;

namespace Tarnhook
{
    public partial class Game
    {
        public RetentionCalendarManager RetentionCalendarManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Calendar
{
    /// <summary>The gifts for days of play: shows them once a day by itself, and takes them.</summary>
    public sealed class RetentionCalendarManager : AbstractRequestGameManager
    {
        [OfPlayer]
        const string ShownOn = "calendar.shownOn";
        static readonly Days days = new(TimeZoneInfo.Local);

        public RetentionCalendarMainModel RetentionCalendarMainModel { get; } = new();

        /// <summary>How many gifts wait.</summary>
        public AmountNotificationCounter NotificationCounter { get; } = new();
        public bool IsRetentionCalendarEnabled => RetentionCalendarMainModel.SortedAvailableCalendars.Count > 0;

        /// <summary>
        /// The design has it in the menu, or among the buttons of the main screen, some of which only come while a gift
        /// waits. As long as there are no events it is alone behind its door, and nobody is led there for nothing.
        /// </summary>
        bool HasPlank =>
            IsRetentionCalendarEnabled
            && (
                NotificationCounter.GetAmountNotification() > 0
                || !Game.LockFeatureManager.IsLocked(LockFeatureType.SHORT_EVENTS)
            )
            && LiveContent.RetentionCalendarSettings is var settings
            && (
                settings.ShowCalendarButtonInBurger
                || settings is { Enabled: true, ButtonContentModel: { IsEnabled: true, Type: var type } }
                    && (
                        type == NotificationButtonTypeEnumProto.PERMANENT
                        || IsLocked
                        || NotificationCounter.GetAmountNotification() > 0
                    )
            );

        /// <summary>The server knows by then that it has opened.</summary>
        const float Grace = 1;

        readonly TimerTask giftTimer;
        RetentionCalendarRewardElementModel? awaited,
            askedFor;

        public RetentionCalendarManager() =>
            giftTimer = TimerTask.Create(() => MainThread.Forget(Synch()), "RetentionCalendarElementModelTimer", this);

        /// <summary>The one that opens next: whoever looks before finds nothing to take.</summary>
        RetentionCalendarRewardElementModel? NextGift =>
            RetentionCalendarMainModel
                .Rewards.Where(gift => gift.TimeToUnlock is { IsFinished: false })
                .MinBy(gift => gift.TimeToUnlock!.TimeToEnd);

        static bool IsLocked => LockFeature.GetLockModel(LockFeatureType.RETENTION_CALENDAR).Locked;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<RetentionCalendarsNotification>(message =>
                RetentionCalendarMainModel.UpdateModel(message.calendars)
            );
            // Also when the time of a calendar is over: its gifts wait no longer.
            RetentionCalendarMainModel.Register(OnCalendarsChanged);
            Game.ShopCategoriesManager.Add(
                ShopItemType.RETENTION_CALENDAR,
                () =>
                    IsLocked
                        ? []
                        : RetentionCalendarMainModel.CalendarsToShowInShop.Select(
                            calendar => new RetentionCalendarShopItemSlotModel(calendar)
                        )
            );
            Game.MainScreenWindowManager.AddCheck(MainScreenCheck.RetentionCalendar, OpenOnceADay);
            Game.MainScreenWindowManager.AddTip(() =>
                NotificationCounter.GetAmountNotification() > 0
                    ? new(
                        Pull.Ready,
                        "gift",
                        Phrasel.GetPhrasel("calendar.tip"),
                        Phrasel.GetPhrasel("calendar.tipWhy"),
                        () => SynchCalendarsAndOpen()
                    )
                    : null
            );
            Game.MainScreenWindowManager.AddPlank(() =>
                HasPlank
                    ? new(Door.Events, "calendar.title", "gift", () => SynchCalendarsAndOpen())
                    {
                        Line =
                            NotificationCounter.GetAmountNotification() > 0 ? Phrasel.GetPhrasel("calendar.now") : "",
                        Begins = NotificationCounter.GetAmountNotification() > 0 ? null : NextGift?.TimeToUnlock,
                        Badge = NotificationCounter.GetAmountNotification(),
                        Lock = LockFeatureType.RETENTION_CALENDAR,
                        Picture = LiveContent.RetentionCalendarSettings.ButtonContentModel.Icon?.ToDefaultEntry(),
                    }
                    : null
            );
        }

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            NotificationCounter.WithFeatureLock(LockFeatureType.RETENTION_CALENDAR);
        }

        void OnCalendarsChanged()
        {
            // Not every server tells of it; each gift is asked for once.
            awaited = NextGift;
            if (awaited?.TimeToUnlock is { } opens && awaited != askedFor)
                giftTimer.Schedule(opens.TimeToEnd + Grace);
            else
                giftTimer.Cancel();
            NotificationCounter.Set(RetentionCalendarMainModel.Rewards);
            Game.ShopCategoriesManager.Refresh(ShopItemType.RETENTION_CALENDAR);
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            giftTimer.Dispose();
            RetentionCalendarMainModel.Dispose();
        }

        /// <summary>Whoever has closed it without taking his gift is not asked again before tomorrow.</summary>
        bool OpenOnceADay()
        {
            if (
                IsLocked
                || !RetentionCalendarMainModel.HasUnclaimedRewards
                || Prefs.Int(ShownOn, -1) == days.Day(DateTimeOffset.Now)
                || LiveContent.GetAbOption("disableCalendarPopupOnMainscreen", false)
            )
                return false;
            if (
                !LiveContent.GetAbOption("showCalendarBeforeOffers", false) && Game.OfferedBundleManager.ShowBestOffer()
            )
                return true;
            Open();
            return true;
        }

        /// <param name="forcedCalendarToShow">None for the one where a gift waits.</param>
        public void SynchCalendarsAndOpen(RetentionCalendarModel? forcedCalendarToShow = null) =>
            MainThread.Forget(SynchAndOpen(forcedCalendarToShow));

        async Task SynchAndOpen(RetentionCalendarModel? forced)
        {
            RetentionCalendarMainModel.UpdateModel(
                (await SendRequest<RetentionCalendarsReply>(new RetentionCalendarsRequest())).calendars
            );
            Open(forced);
        }

        async Task Synch()
        {
            askedFor = awaited;
            RetentionCalendarMainModel.UpdateModel(
                (await AskUntilAnswered<RetentionCalendarsReply>(new RetentionCalendarsRequest())).calendars
            );
        }

        void Open(RetentionCalendarModel? forced = null)
        {
            var all = RetentionCalendarMainModel.SortedAvailableCalendars;
            if (IsLocked || all.Count == 0 || Game.GameStateMachine.HasState<RetentionCalendarState>())
                return;
            Prefs.Set(ShownOn, days.Day(DateTimeOffset.Now));
            RetentionCalendarMainModel.SelectedModel.Value =
                all.Find(each => each == forced)
                ?? all.Find(each => each.AllRewards.Any(reward => reward.IsClaimable))
                ?? all[0];
            Game.GameStateMachine.ChangeState<RetentionCalendarState, RetentionCalendarMainModel>(
                RetentionCalendarMainModel
            );
        }

        /// <summary>Another calendar may have its gift, too: whoever is at it takes both.</summary>
        public void OpenIfMoreWaits()
        {
            if (RetentionCalendarMainModel.HasUnclaimedRewards)
                Open();
        }

        public async Task<ClaimableReward?> ClaimItem(RetentionCalendarRewardElementModel reward, string calendarId)
        {
            var reply = await SendRequest<RetentionCalendarClaimReply>(
                new RetentionCalendarClaimRequest { calendarId = calendarId, rewardId = reward.Id }
            );
            reward.NotifyClaimed();
            OnCalendarsChanged();
            return reply.reward;
        }
    }
}
