using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.FishingTrips;

/// <summary>Trips: what they are about, where the boat goes, what is begun and fetched there.</summary>
public sealed class TripHandler : Handler
{
    public FishingTripDynamicModelReply Designs(Player player, FishingTripDynamicModelRequest request)
    {
        var reply = new FishingTripDynamicModelReply();
        reply.fishingTripModels.AddRange(
            request.fishingTripIds.Distinct().Select(player.Trips.Design).OfType<FishingTripDynamicModel>()
        );
        return reply;
    }

    public FishingTripRefreshReply Tell(Player player, FishingTripRefreshRequest request) =>
        new() { basicInfo = player.Trips.Describe(request.fishingTripId) };

    public FishingTripTimeLockedTargetsReply TellLocks(Player player, FishingTripTimeLockedTargetsRequest request)
    {
        var reply = new FishingTripTimeLockedTargetsReply();
        reply.timeLockedTargets.AddRange(player.Trips.Locks(request.fishingTripId));
        return reply;
    }

    public FishingTripSeenReply See(Player player, FishingTripSeenRequest request)
    {
        player.Trips.See(request.fishingTripId);
        return new();
    }

    /// <summary>The introduction is one with the first look at the map.</summary>
    public FishingTripIntroductionSeenReply See(Player player, FishingTripIntroductionSeenRequest request)
    {
        player.Trips.See(request.fishingTripId);
        return new() { seen = true };
    }

    public FishingTripChangePositionReply Sail(Player player, FishingTripChangePositionRequest request) =>
        new()
        {
            isPossible = player.Trips.Sail(
                request.fishingTripId,
                (request.startX, request.startY),
                (request.endX, request.endY)
            ),
        };

    public FishingTripActivateTargetReply Begin(Player player, FishingTripActivateTargetRequest request)
    {
        player.Trips.Begin(request.fishingTripId, request.x, request.y);
        return new() { activated = true };
    }

    public FishingTripSeenCompletedTargetsReply Pass(Player player, FishingTripSeenCompletedTargetsRequest request)
    {
        player.Trips.Pass(request.fishingTripId, request.targets);
        return new();
    }

    public FishingTripClaimRewardReply Fetch(Player player, FishingTripClaimRewardRequest request) =>
        new() { reward = player.Trips.Fetch(request.fishingTripId, request.x, request.y) };

    public FishingTripClaimMainRewardReply Fetch(Player player, FishingTripClaimMainRewardRequest request) =>
        new() { reward = player.Trips.FetchPrize(request.fishingTripId) };

    [ForDevelopers]
    public DebugFishingTripCompleteTargetReply Do(Player player, DebugFishingTripCompleteTargetRequest request)
    {
        player.Trips.Do(request.fishingTripId, request.targetId);
        return new();
    }

    [ForDevelopers]
    public DebugFishingTripActivateTargetReply Begin(Player player, DebugFishingTripActivateTargetRequest request)
    {
        player.Trips.BeginFree(request.fishingTripId, request.x, request.y);
        return new();
    }

    [ForDevelopers]
    public DebugFishingTripChangePositionReply Put(Player player, DebugFishingTripChangePositionRequest request)
    {
        player.Trips.Put(request.fishingTripId, request.x, request.y);
        return new();
    }

    [ForDevelopers]
    public DebugFishingTripCompleteAllReply Finish(Player player, DebugFishingTripCompleteAllRequest request)
    {
        var reply = new DebugFishingTripCompleteAllReply();
        reply.rewards.AddRange(player.Trips.FinishAll(request.fishingTripId));
        return reply;
    }
}
