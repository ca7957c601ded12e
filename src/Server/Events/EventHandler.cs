using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Events;

/// <summary>Events: what is on, what it asks for, who leads, and what has been won.</summary>
public sealed class EventHandler : Handler
{
    public GetEventReply List(Player player, GetEventsRequest request) => new() { info = player.Derby.Describe() };

    public EventDynamicModelReply Designs(Player player, EventDynamicModelRequest request)
    {
        var reply = new EventDynamicModelReply();
        reply.eventModels.AddRange(request.eventIds.Distinct().Select(player.Derby.Design).OfType<EventDynamicModel>());
        return reply;
    }

    public GetEventRankingReply Rank(Player player, GetEventRankingRequrest request) =>
        player.Derby.Ranking(request.eventId);

    public ClaimEventGoalRewardReply Claim(Player player, ClaimEventGoalRewardRequest request) =>
        new() { reward = player.Derby.Claim(request.eventId, request.goalId) };

    public ClaimAllEventGoalsRewardsReply ClaimAll(Player player, ClaimAllEventGoalsRewardsRequest request)
    {
        var reply = new ClaimAllEventGoalsRewardsReply();
        reply.rewards.AddRange(player.Derby.ClaimAll(request.eventId));
        return reply;
    }

    public EventSeenReply See(Player player, EventSeenRequest request)
    {
        player.Derby.See(request.eventId);
        return new();
    }
}
