using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.HappyHours;

/// <summary>Some hours with a bonus, for as long as they run.</summary>
public sealed class HappyHoursModel(HappyHourEffectContentModel content, HappyHoursHubContentModel popup)
    : UpdatableModel,
        IAmountNotification
{
    TimerTask? timerTask;

    public string Id => content.Id;
    public string Name => Phrasel.GetPhrasel(Id);
    public HappyHourEffectContentModel Content => content;
    public HappyHoursHubContentModel Popup => popup;
    public TimeModel EndTime { get; } = new(0);

    /// <summary>The player has not looked at it yet.</summary>
    public bool IsNew { get; private set; }

    public int GetAmountNotification() => IsNew ? 1 : 0;

    internal void Update(HappyHour told, Action onEnded)
    {
        EndTime.Update(told.timeToEnd);
        IsNew = told.isNew;
        timerTask?.Dispose();
        timerTask = TimerTask.Create(onEnded, "HappyHoursAvailabilityModelTimer", this);
        timerTask.Schedule(EndTime);
        NotifyChanged();
    }

    public void ClearNewFlag()
    {
        if (!IsNew)
            return;
        IsNew = false;
        NotifyChanged();
    }

    public override void Dispose()
    {
        timerTask?.Dispose();
        base.Dispose();
    }
}

/// <summary>All happy hours that run, the one that ends soonest first: of several with the same bonus it alone counts.</summary>
public sealed class AllHappyHoursModel : UpdatableModel
{
    readonly List<HappyHoursModel> running = [];

    public IReadOnlyList<HappyHoursModel> Running => running;
    public bool HasAnyHappyHour => running.Count > 0;
    public int HappyHoursCount => running.Count;

    /// <summary>It has just ended.</summary>
    public OrderedDelegate<HappyHoursModel> ClearHappyHours { get; } = new();

    /// <summary>How many the player has not looked at.</summary>
    public AmountNotificationCounter HasNewHappyHourNotification { get; } = new();

    /// <summary>Without any all end. What is not told of goes on.</summary>
    /// <returns>The first one that wants to be seen at once.</returns>
    public HappyHoursModel? Update(List<HappyHour> told)
    {
        if (told.Count == 0)
            foreach (var over in running.ToArray())
                Remove(over);
        HappyHoursModel? toShow = null;
        foreach (var hours in told)
        {
            if (Find(hours.id) is not { } model)
            {
                // The server may know some that this program has no content for.
                if (
                    LiveContent.GetHappyHourEffect(hours.id) is not { } effect
                    || LiveContent.GetHappyHoursPopup(hours.id) is not { } popup
                )
                    continue;
                running.Add(model = new(effect, popup));
                HasNewHappyHourNotification.Add(model);
            }
            model.Update(
                hours,
                () =>
                {
                    Remove(model);
                    NotifyChanged();
                }
            );
            if (model is { IsNew: true, Content.ShowPopupAfterUnlocking: true })
                toShow ??= model;
        }
        running.Sort((a, b) => a.EndTime.Timestamp.CompareTo(b.EndTime.Timestamp));
        NotifyChanged();
        return toShow;
    }

    /// <summary>The one that a button shows; none while there is none.</summary>
    public HappyHoursModel? GetModelWithHighestPriority() => running.FirstOrDefault();

    public HappyHoursModel? Find(string id) => running.Find(each => each.Id == id);

    void Remove(HappyHoursModel over)
    {
        if (!running.Remove(over))
            return;
        HasNewHappyHourNotification.Remove(over);
        ClearHappyHours.Invoke(over);
        over.Dispose();
    }
}
