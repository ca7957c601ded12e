/*
 * Shows a fishing trip to the rest of the game as one event among others. What the server says
 * comes in through the constructor or Update, and UpdateInternal splits it between Status,
 * HasBeenSeen and the FishingTripModel. Goal, Task, NextAim and the amount to notify are worked
 * out at each reading from these and from Notification, so they need no update of their own. The
 * lookups at the end search the map content of the trip.
 */
using Tarnhook.Assets;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.FishingTrips;

/// <summary>A trip among all else that is on.</summary>
public sealed class FishingTripEventModel : EventModel
{
    /// <summary>
    /// Raised by SetPointChanged and lowered by ClearProgressChange; neither notifies, and Update
    /// leaves it alone.
    /// </summary>
    bool pointsChanged;

    /// <param name="notification">Counts what waits on the sea.</param>
    public FishingTripEventModel(
        FishingTripModel trip,
        FishingTripBasicInfo info,
        IAmountNotification? notification = null
    )
    {
        (Id, FishingTripModel, Notification) = (info.id ?? "", trip, notification);
        // Comes before the registration, so that the first filling of Status does not run
        // NotifyChanged.
        UpdateInternal(info);
        Status.Register(NotifyChanged);
    }

    /// <summary>One that is on for some hours, and nothing more.</summary>
    public static FishingTripEventModel Example(string id) =>
        new(
            new(
                new(
                    new()
                    {
                        id = id,
                        titleId = "trip.title",
                        mapSeed = "1",
                        mapSize = new() { rows = 1, columns = 1 },
                    }
                )
            ),
            new()
            {
                id = id,
                status = FishingTripBasicInfo.FishingTripStatus.ACTIVE,
                timeToEnd = 20_000,
            }
        );

    public FishingTripModel FishingTripModel { get; }

    /// <summary>What waits there; none when nothing does.</summary>
    public IAmountNotification? Notification { get; set; }

    /// <summary>Fishing has brought a task nearer since somebody has looked last.</summary>
    public bool PointsChanged => pointsChanged;

    public override string Title => FishingTripModel.Title;
    public override string Description => FishingTripModel.Description;
    /// <summary>
    /// One name for all trips, while Title comes from the content of this one.
    /// </summary>
    public override string PlankName => Phrasel.GetPhrasel("trip.title");
    public override AssetBundleEntryModel? Icon => FishingTripModel.Content.Icon;
    /// <summary>
    /// Figure reads the water out of the bundle name: fishery-north leads to boats/north-sailed if
    /// there is such a file. Another first part, or more than one hyphen, leaves it with Icon.
    /// </summary>
    public override AssetBundleEntryModel? Thumbnail => FishingTripModel.Content.Thumbnail;

    /// <summary>A boat of the water where it begins.</summary>
    public override AssetBundleEntryModel? Figure =>
        Thumbnail?.DefaultModel.BundleName?.Split('-') is ["fishery", var water]
        && AssetFiles.Exists($"boats/{water}-sailed")
            ? AssetBundleEntryModel.Create("boats", $"{water}-sailed")
            : Icon;
    public override int ShowPriority => FishingTripModel.Content.Priority;
    public override string? InfoPopupId => FishingTripModel.Content.InfoPopupId;
    public override bool ShowOnMainscreenEventsPanel => false;

    /// <summary>
    /// Null before and after the trip, and once the main reward has been claimed, so callers must
    /// be ready for none.
    /// </summary>
    public override Goal? Goal =>
        Status.State == EventState.Active && !FishingTripModel.WasRewardClaimed
            ? new(
                FishingTripModel.Points.Value,
                FishingTripModel.Content.MaxPoints,
                LoadEntry.CreateFromResource("icons/chest")
            )
            : null;

    /// <summary>The task that is nearest to its end.</summary>
    public override Goal? Task =>
        (Notification as FishingTripTargetsModel)
            ?.TargetModels.Where(target => target.IsTargetActive)
            .MaxBy(target => target.CurrentProgress / (float)Math.Max(1, target.MaxProgress))
            is { } next
            ? new(next.CurrentProgress, next.MaxProgress) { Task = next.Description.Text }
            : null;

    /// <summary>
    /// Task goes by the share that is done, not by the number: 3 of 4 comes before 5 of 10. There
    /// is none when no task is active or when Notification is not a FishingTripTargetsModel.
    /// </summary>
    public override string? NextAim =>
        Task is { } next ? Phrasel.GetPhrasel("trip.aim", next.Task, next.Points, next.Of) : null;

    /// <summary>Nobody sails there any longer when it is over: what waited has come by itself.</summary>
    public override int GetAmountNotification() =>
        Status.State == EventState.Active ? Notification?.GetAmountNotification() ?? 0 : 0;

    public void Update(FishingTripBasicInfo info)
    {
        // Status is wired to NotifyChanged, so its change is put between Lock and Unlock; the call
        // after them tells listeners even when the status has stayed the same.
        Lock();
        UpdateInternal(info);
        Unlock();
        NotifyChanged();
    }

    void UpdateInternal(FishingTripBasicInfo info)
    {
        // An unknown status throws before anything has been changed.
        var state = info.status switch
        {
            FishingTripBasicInfo.FishingTripStatus.ACTIVE => EventState.Active,
            FishingTripBasicInfo.FishingTripStatus.FINISHED => EventState.Finished,
            FishingTripBasicInfo.FishingTripStatus.APPROACHING => EventState.Approaching,
            _ => throw new InvalidDataException($"no trip is {info.status}"),
        };
        Status.Update(state, info.timeToStart, info.timeToEnd);
        // Only a trip that is on can be new: one that approaches or is over counts as seen,
        // whatever the server says.
        HasBeenSeen = info.seen || state != EventState.Active;
        FishingTripModel.Update(info);
    }

    public void SetPointChanged() => pointsChanged = true;

    public void ClearProgressChange() => pointsChanged = false;

    /// <summary>None on land.</summary>
    public FishingTripMapFieldContentModel? GetField(FieldPosition position) =>
        FishingTripModel.Content.MapContentModel.MapFields.FirstOrDefault(field => field.Position == position);

    /// <summary>
    /// Walks the list and gives the first field with that task, or null when no field has it.
    /// </summary>
    public FishingTripMapFieldContentModel? GetFieldForTarget(string targetId) =>
        FishingTripModel.Content.MapContentModel.MapFields.FirstOrDefault(field => field.TargetId == targetId);

    /// <summary>Not valid for what costs nothing.</summary>
    public PriceModel GetActivationPrice(string unlockId) =>
        FishingTripModel.Content.MapContentModel.UnlockPrices.FirstOrDefault(price => price.Id == unlockId) is { } price
            ? new(price)
            : new(0, "");
}
