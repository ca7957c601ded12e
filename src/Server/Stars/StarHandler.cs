using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Stars;

/// <summary>Shows the stars of a fishery and pays for them.</summary>
public sealed class StarHandler : Handler
{
    FisheryProto Fishery(string? id) =>
        World.Content.Fisheries.Find(id) ?? throw new RefusedException($"no fishery \"{id}\"");

    public StarMeterFisheryDetailsReply Details(Player player, StarMeterFisheryDetailsRequest request) =>
        new() { fisheryDetails = player.Stars.DescribeDetails(Fishery(request.fisheryId)) };

    public StarMeterClaimThresholdRewardReply ClaimStep(Player player, StarMeterClaimThresholdRewardRequest request) =>
        new() { reward = player.Stars.TakeStep(Fishery(request.fisheryId), request.thresholdId ?? "") };

    public StarMeterClaimFishRewardReply ClaimSize(Player player, StarMeterClaimFishRewardRequest request)
    {
        var fish =
            World.Content.Fish.Find(request.fishId) ?? throw new RefusedException($"no fish \"{request.fishId}\"");
        var reward = player.Stars.TakeSize(fish);
        return new() { reward = reward, firstSizeIdToClaimReward = player.Stars.NextSize(fish) };
    }

    /// <summary>All that is open in a fishery, and all rewards of its fish.</summary>
    public StarMeterClaimAllRewardsReply ClaimAll(Player player, StarMeterClaimAllRewardsRequest request)
    {
        var fishery = Fishery(request.fisheryId);
        var reply = new StarMeterClaimAllRewardsReply();
        while (player.Stars.TakeStep(fishery, null) is { } step)
            reply.rewards.Add(step);
        foreach (var fish in World.Content.FishIn(fishery))
            if (player.Stars.TakeAllSizes(fish) is { } cards)
                reply.rewards.Add(cards);
        return reply;
    }

    /// <summary>In the water that the player is at.</summary>
    [ForDevelopers]
    public void Add(Player player, AddStarPoints message) => player.Stars.Add(player.Travels.Current, message.points);

    public void SeeWindow(Player player, NotifyStarMeterWindowSeen message) => player.Stars.WasSeen = true;

    public void Act(Player player, NotifyStarMeterPlayerAction message) { }
}
