using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.FishingTrips;

// For developers.
public sealed partial class FishingTripManager
{
    [Cheat(CheatTab.FEATURES, 34, "MAP SEED")]
    public void DebugSetMapSeed(int value = 0) => ForEachMap(map => map.DebugSetMapSeed(value));

    [Cheat(CheatTab.FEATURES, 35, "DECOR 0-100%")]
    public void DebugSetMapDecorationPercentage(int value = 0) =>
        ForEachMap(map => map.DebugSetMapDecorationPercentage(value));

    [Cheat(CheatTab.FEATURES, 36, "DECOR FIELDS 0-100%")]
    public void DebugSetMapDecoratedFieldsPercentage(int value = 0) =>
        ForEachMap(map => map.DebugSetMapDecoratedFieldsPercentage(value));

    void ForEachMap(Action<FishingTripMapContentModel> change)
    {
        foreach (var trip in AvailableTrips.AllEvents)
            change(trip.FishingTripModel.Content.MapContentModel);
    }

    public void DebugCompleteTarget(string fishingTripId, string targetId) =>
        SendNotification(
            new DebugFishingTripCompleteTargetRequest { fishingTripId = fishingTripId, targetId = targetId }
        );

    public void DebugActivateTarget(string fishingTripId, FieldPosition position) =>
        SendNotification(
            new DebugFishingTripActivateTargetRequest
            {
                fishingTripId = fishingTripId,
                x = position.X,
                y = position.Y,
            }
        );

    public void DebugMoveBoat(string fishingTripId, FieldPosition end) =>
        MainThread.Forget(
            SendRequest<DebugFishingTripChangePositionReply>(
                new DebugFishingTripChangePositionRequest
                {
                    fishingTripId = fishingTripId,
                    x = end.X,
                    y = end.Y,
                }
            )
        );

    public async Task DebugCompleteAll(string fishingTripId)
    {
        var reply = await SendRequest<DebugFishingTripCompleteAllReply>(
            new DebugFishingTripCompleteAllRequest { fishingTripId = fishingTripId }
        );
        await Game.ClaimableRewardManager.ShowRewardsAsync(
            reply.rewards.Select(reward => Game.RewardManager.Create(reward)),
            Game.RewardManager.SilentAutoClaimMode,
            groupUp: true
        );
    }
}
