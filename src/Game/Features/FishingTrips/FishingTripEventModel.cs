using Tarnhook.Assets;
using Tarnhook.Features.Events;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.FishingTrips;

/// <summary>A trip over the map, as one of the events that are on.</summary>
public sealed class FishingTripEventModel : EventModel
{
    readonly FishingTripProto content;

    public FishingTripEventModel(FishingTripProto content) => (this.content, Id) = (content, content.id ?? "");

    /// <summary>What waits there; none when nothing does.</summary>
    public IAmountNotification? Notification { get; set; }

    public override string Title => Phrasel.GetPhrasel(content.titlePhrasel);
    public override string Description => Phrasel.GetPhrasel(content.descriptionPhrasel);
    public override AssetBundleEntryModel? Icon => AssetBundleEntryModel.Create(content.assetBundles?.icon);
    public override int ShowPriority => content.priority;

    public override bool ShowOnMainscreenEventsPanel => false;

    public override int GetAmountNotification() => Notification?.GetAmountNotification() ?? 0;
}
