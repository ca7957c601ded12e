/*
 * Answers what clients ask about events, mostly by finding the player's event through the id in
 * the request and leaving the work to it. Requests about slots go to the FlashEvent part instead,
 * and the end of a currency is read from the game content. EventSights keeps one flag for the
 * player, which Look sets and Tell puts into the player's info.
 */
using System.Globalization;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Events;

/// <summary>Events: what is on, what it asks for, who leads, and what has been won.</summary>
public sealed class EventHandler : Handler
{
    public GetEventReply List(Player player, GetEventsRequest request)
    {
        // Has to come before Describe: time may have passed since the last request, and a flash
        // event fills the slots that have fallen due only when it catches up.
        foreach (var each in player.ShortEvents)
            each.CatchUp();
        return new() { info = ShortEvent.Describe(player) };
    }

    /// <summary>Where a goal has led somebody asks for nothing.</summary>
    public void Go(Player player, NotifyGoButtonClicked message) { }

    public EventDynamicModelReply Designs(Player player, EventDynamicModelRequest request)
    {
        var reply = new EventDynamicModelReply();
        // An id asked for twice is answered once, in the order of the request. Each event is tried
        // until one has a design for the id. An id that none knows is left out, so the reply can
        // be shorter than the request.
        reply.eventModels.AddRange(
            from id in request.eventIds.Distinct()
            from design in player.ShortEvents.Select(each => each.Design(id)).OfType<EventDynamicModel>().Take(1)
            select design
        );
        return reply;
    }

    public GetEventRankingReply Rank(Player player, GetEventRankingRequrest request) =>
        player.ShortEvent(request.eventId).Ranking(request.eventId);

    public ClaimEventGoalRewardReply Claim(Player player, ClaimEventGoalRewardRequest request) =>
        new() { reward = player.ShortEvent(request.eventId).Claim(request.eventId, request.goalId) };

    public ClaimGoalsGroupRewardReply ClaimGroup(Player player, ClaimGoalsGroupRewardRequest request) =>
        new() { reward = player.ShortEvent(request.eventId).ClaimGroup(request.eventId, request.rewardId) };

    public ClaimAllEventGoalsRewardsReply ClaimAll(Player player, ClaimAllEventGoalsRewardsRequest request)
    {
        var reply = new ClaimAllEventGoalsRewardsReply();
        reply.rewards.AddRange(player.ShortEvent(request.eventId).ClaimAll(request.eventId));
        return reply;
    }

    public SkipEventTargetReply Skip(Player player, SkipEventTargetRequest request)
    {
        player.ShortEvent(request.eventId).Skip(request);
        return new();
    }

    public EventBuyTabUnlockReply OpenDay(Player player, EventBuyTabUnlockRequest request) =>
        new() { reward = player.ShortEvent(request.eventId).OpenDay(request) };

    /// <summary>For how long a currency can still be spent.</summary>
    public GetEventCurrencyEndTimeReply End(Player player, GetEventCurrencyEndTimeRequest request)
    {
        // An unknown currency, one without an end and one without a date all give null here, and
        // so meet the same refusal as an empty text.
        var end = player
            .World.Content.Root.currencySettingsTable.Find(each => each.id == request.eventCurrencyId)
            ?.endDate?.date;
        RefusedException.Unless(end is { Length: > 0 }, $"\"{request.eventCurrencyId}\" does not end");
        // A date without an offset is read as UTC; otherwise the server's own time zone would
        // shift the end.
        var left = DateTimeOffset.Parse(end!, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal);
        // Part of a second is cut off, and an end that has passed gives 0: 90.7 seconds become 90,
        // and -5 become 0.
        return new() { endsIn = Math.Max(0, (long)(left - player.World.Now).TotalSeconds) };
    }

    /// <summary>
    /// The part is taken by its type, and FlashEvent.Refill looks up the id itself.
    /// </summary>
    public EventTargetSlotRefillReply Refill(Player player, EventTargetSlotRefillRequest request) =>
        new() { activeTargetsDiff = player.Part<FlashEvent>().Refill(request) };

    public void SeeSlots(Player player, EventActiveTargetsDiffSeenRequest request) =>
        player.Part<FlashEvent>().SeeSlots(request.eventId);

    [ForDevelopers]
    public void Advance(Player player, SetEventGoalProgressNotification notification) =>
        player.ShortEvent(notification.eventId).Advance(notification);

    [ForDevelopers]
    public GetActiveEventsResponse Running(Player player, GetActiveEventsRequest request)
    {
        var reply = new GetActiveEventsResponse();
        // Running is null for an event that has nothing on, and OfType drops those.
        reply.eventIds.AddRange(player.ShortEvents.Select(each => each.Running).OfType<string>());
        return reply;
    }

    [ForDevelopers]
    public void Score(Player player, SetEventScoreRequest request) =>
        player.ShortEvent(request.eventId).Score(request.eventId, request.score);

    /// <summary>From now on no arrow has to lead him there.</summary>
    public void Look(Player player, NotifyEventWindowShown notification) => player.Part<EventSights>().HasLooked = true;

    public EventSeenReply See(Player player, EventSeenRequest request)
    {
        player.ShortEvent(request.eventId).See(request.eventId);
        return new();
    }
}

/// <summary>Whether the player has ever looked into an event.</summary>
public sealed class EventSights : PlayerPart
{
    /// <summary>
    /// False until Look is called; the handler has no call that takes it back.
    /// </summary>
    public bool HasLooked { get; set; }

    public override void Tell(PlayerInfo info) => info.wasEventWindowSeen = HasLooked;
}
