using System.Globalization;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Calendar;

/// <summary>The gift of a day, and whether it can be taken.</summary>
public sealed class RetentionCalendarRewardElementModel(
    RetentionCalendarRewardContentModel content,
    int dayNumber,
    bool endsRow
) : UpdatableModel, IAmountNotification
{
    public string Id => content.Id;
    public string RewardSlotName => content.RewardSlotName;

    /// <summary>From 1 on.</summary>
    public int DayNumber => dayNumber;

    /// <summary>In a week it is the seventh.</summary>
    public bool EndsRow => endsRow;
    public PackAmountElementContentModel? Gift => content.RewardContent.FirstPackElement;
    public AssetBundleEntryModel? OverridingPackElementIcon => content.OverridingPackElementIcon;

    /// <summary>It stands out among the others.</summary>
    public bool Highlighted => Gift is { IsGold: true };
    public IPackElementModel? PackElement =>
        field ??= Gift is { } gift ? ModelHandlers.PackModelHandlerInstance.Convert(gift) : null;
    public bool Claimed { get; private set; }
    public bool Lost { get; private set; }
    public bool Unlocked { get; private set; }

    /// <summary>None for a gift that others come before.</summary>
    public TimeModel? TimeToUnlock { get; private set; }
    public bool IsClaimable => Unlocked && !Claimed && !Lost;

    /// <summary>The large tile shows it.</summary>
    public bool Selected { get; private set; }

    public int GetAmountNotification() => IsClaimable ? 1 : 0;

    public void UpdateSelected(bool selected)
    {
        if (Selected == selected)
            return;
        Selected = selected;
        NotifyChanged();
    }

    /// <summary>The player has it, whatever the server tells of its calendar.</summary>
    public void NotifyClaimed()
    {
        Claimed = true;
        NotifyChanged();
    }

    /// <param name="told">None for a gift that the server does not know: it stays closed.</param>
    public void Update(RetentionCalendarReward? told)
    {
        (Claimed, Unlocked, Lost) = (told?.claimed ?? false, told?.unlocked ?? false, told?.lost ?? false);
        TimeToUnlock = told is { timeToUnlock: > 0 and var left } ? TimeModel.FromSecondsFromNow(left) : null;
        NotifyChanged();
    }
}

/// <summary>A calendar as it stands for the player.</summary>
public sealed class RetentionCalendarModel : UpdatableModel
{
    readonly TimerTask completionTimer;

    public RetentionCalendarModel(RetentionCalendarContentModel content)
    {
        completionTimer = TimerTask.Create(Complete, "ScheduledCompletionTimerTask", this);
        Content = content;
        List<RetentionCalendarRewardElementModel> all =
        [
            .. content.RetentionCalendarRewards.Select(
                (reward, index) =>
                    new RetentionCalendarRewardElementModel(reward, index + 1, (index + 1) % content.CycleLength == 0)
            ),
        ];
        AllRewards = all;
        UseWeekUI = content.CycleLength == 7 && all.Count == 7;
        BonusReward = UseWeekUI ? all[^1] : null;
        RewardModels = BonusReward is null ? all : all[..^1];
    }

    public RetentionCalendarContentModel Content { get; }
    public string CalendarId => Content.Id;

    /// <summary>As it is shown: "{login_streak_index}" in the text stands for the latest gift.</summary>
    public string Name =>
        Phrasel
            .GetPhrasel(Content.NameTranslationId)
            .Replace("{login_streak_index}", LastRewardIndex.ToString(CultureInfo.CurrentCulture));

    /// <summary>From 1 on the latest gift that could be taken; 0 before the first.</summary>
    public int LastRewardIndex { get; private set; }

    /// <summary>A single week: large tiles, and the last one apart.</summary>
    public bool UseWeekUI { get; }
    public IReadOnlyList<RetentionCalendarRewardElementModel> AllRewards { get; }

    /// <summary>All but the <see cref="BonusReward"/>.</summary>
    public List<RetentionCalendarRewardElementModel> RewardModels { get; }

    /// <summary>The last one of a week, shown apart.</summary>
    public RetentionCalendarRewardElementModel? BonusReward { get; }

    /// <summary>A gift could be taken already. Until then all that one sees is closed.</summary>
    public bool HasBegun => AllRewards.Any(reward => reward.Unlocked);

    /// <summary>
    /// What stands in the large tile: the end of a week once it has begun, or else what can be taken, or what comes next.
    /// </summary>
    public RetentionCalendarRewardElementModel? FeaturedReward =>
        (HasBegun ? BonusReward : null)
        ?? RewardModels.FindLast(reward => reward.IsClaimable)
        ?? RewardModels.Find(reward => !reward.Claimed && !reward.Lost);

    /// <summary>What the next days lead to: a pack that is not there yet, and in how many days it comes.</summary>
    public (RetentionCalendarRewardElementModel Gift, int Days)? NextGreatGift =>
        AllRewards.FirstOrDefault(reward => reward is { Unlocked: false, Lost: false, PackElement.Booster: not null })
            is { } great
            ? (great, great.DayNumber - Math.Max(LastRewardIndex, AllRewards.Count(reward => reward.Claimed)))
            : null;

    /// <summary>None for a calendar without an end.</summary>
    public TimeModel? EndTime { get; private set; }

    /// <summary>When it goes, whatever is left in it; none where that is not planned.</summary>
    public TimeModel? CompletionTime { get; private set; }

    /// <summary>Nothing is left in it, or its time is over, until the server begins it anew.</summary>
    public bool ForceHideCalendar => isCompleted || AllRewards.All(reward => reward.Claimed || reward.Lost);
    bool isCompleted;

    public void Update(RetentionCalendar told)
    {
        // Also one of which nothing is told.
        isCompleted = told.rewards.TrueForAll(reward => reward.claimed || reward.lost);
        EndTime = told.timeToEndSpecified ? TimeModel.FromSecondsFromNow(told.timeToEnd) : null;
        CompletionTime =
            told.timeToScheduledCompletion > 0 ? TimeModel.FromSecondsFromNow(told.timeToScheduledCompletion) : null;
        completionTimer.Schedule(CompletionTime);
        foreach (var reward in AllRewards)
            reward.Update(told.rewards.Find(each => each.id == reward.Id));
        if (AllRewards.LastOrDefault(reward => reward.IsClaimable) is { } last)
            LastRewardIndex = last.DayNumber;
        NotifyChanged();
    }

    public override void Dispose()
    {
        base.Dispose();
        completionTimer.Dispose();
    }

    void Complete()
    {
        isCompleted = true;
        NotifyChanged();
    }
}

/// <summary>All calendars of the player.</summary>
public sealed class RetentionCalendarMainModel : UpdatableModel
{
    readonly Dictionary<string, RetentionCalendarModel> calendars = [];

    /// <summary>The one that the window shows; none before it has been opened.</summary>
    public UpdatableModel<RetentionCalendarModel?> SelectedModel { get; } = new(null);

    /// <summary>Those with something left in them, the most important first.</summary>
    public List<RetentionCalendarModel> SortedAvailableCalendars =>
        [.. calendars.Values.Where(each => !each.ForceHideCalendar).OrderBy(each => each.Content.Priority)];

    /// <summary>Those that the shop reminds of.</summary>
    public IEnumerable<RetentionCalendarModel> CalendarsToShowInShop =>
        SortedAvailableCalendars.Where(calendar =>
            calendar.Content.ShowInShop
            && (calendar.Content.ForceShopVisibility || calendar.AllRewards.Any(reward => reward.IsClaimable))
        );
    public IEnumerable<RetentionCalendarRewardElementModel> Rewards =>
        SortedAvailableCalendars.SelectMany(calendar => calendar.AllRewards);
    public bool HasUnclaimedRewards => Rewards.Any(reward => reward.IsClaimable);

    public void UpdateModel(IEnumerable<RetentionCalendar> told)
    {
        Lock();
        foreach (var record in told)
        {
            if (LiveContent.GetRetentionCalendar(record.id) is not { } content)
                continue;
            if (!calendars.TryGetValue(content.Id, out var calendar))
            {
                calendars[content.Id] = calendar = new(content);
                calendar.Register(NotifyChanged);
            }
            calendar.Update(record);
        }
        Unlock();
    }

    public override void Dispose()
    {
        base.Dispose();
        foreach (var calendar in calendars.Values)
            calendar.Dispose();
        calendars.Clear();
    }
}
