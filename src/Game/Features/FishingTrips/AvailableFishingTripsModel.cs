using System.Diagnostics.CodeAnalysis;
using Tarnhook.Features.Events;
using Tarnhook.Protocol;

namespace Tarnhook.Features.FishingTrips;

/// <summary>Every trip that the server has told of. One that is over stays.</summary>
/// <param name="createEventModel">None as long as nobody says what the trip is about.</param>
public sealed class AvailableFishingTripsModel(
    Func<FishingTripBasicInfo, Task<FishingTripEventModel?>> createEventModel
) : UpdatableModel
{
    readonly Dictionary<string, FishingTripEventModel> models = [];

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyCollection<FishingTripEventModel> AllEvents => models.Values;

    public bool AnyEventPointsChanged => models.Values.Any(trip => trip.PointsChanged);

    public FishingTripEventModel? GetFirstActiveOrDefault() =>
        models.Values.FirstOrDefault(trip => trip.Status.State == EventState.Active);

    public bool TryGet(string id, [NotNullWhen(true)] out FishingTripEventModel? trip) =>
        models.TryGetValue(id, out trip);

    /// <summary>One after the other. What fails is left out, and the others come all the same.</summary>
    public async Task Update(IEnumerable<FishingTripBasicInfo> infos)
    {
        foreach (var info in infos)
            try
            {
                await UpdateInternal(info);
            }
            catch (Exception e) when (e is not OperationCanceledException)
            {
                Log.Error($"Trip {info.id} is left out: {e.Message}", LogTags.FISHING_TRIP);
            }
        NotifyChanged();
    }

    public Task Update(FishingTripBasicInfo info) => Update([info]);

    async Task UpdateInternal(FishingTripBasicInfo info)
    {
        var id = info.id ?? "";
        if (!models.TryGetValue(id, out var known))
        {
            var trip = await createEventModel(info);
            // Another message may have brought it meanwhile.
            if (trip is not null && models.TryAdd(id, trip))
                trip.Status.Register(NotifyChanged);
            return;
        }
        known.Update(info);
    }

    public void SetProgressChanged(string fishingTripId)
    {
        if (TryGet(fishingTripId, out var trip))
            trip.SetPointChanged();
    }

    public void ClearProgressChangedDetails()
    {
        foreach (var trip in models.Values)
            trip.ClearProgressChange();
    }
}
