using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Events;

namespace Tarnhook.Server.Tests.Events;

/// <summary>An hour that the player opens himself, with goals that come into slots.</summary>
public sealed class FlashEventTest : IDisposable
{
    readonly PlayedServer played = new(typeof(FlashEventTest).Assembly);

    public void Dispose() => played.Dispose();

    [Fact]
    public void The_last_fish_opens_an_hour_in_which_slots_refill_with_time_or_for_pearls()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        client.Command("Maker.Become", ("level", "30"));
        // To the next Wednesday.
        var now = played.Clock.GetUtcNow();
        played.Clock.Advance((((int)DayOfWeek.Wednesday - (int)now.DayOfWeek + 7) % 7) * 24 * 3600 + 1);
        var locked = State(client);
        Assert.Equal(SingleEventInfo.Status.LOCKED, locked.status);
        var refill = new EventTargetSlotRefillRequest
        {
            eventId = locked.id,
            targetGroupId = "slots",
            slotAmount = 1,
        };
        uint pearls = Pearls(client);
        client.Send(refill);
        Assert.Equal(pearls, Pearls(client));

        client.Command("FlashEvent.FillGoal");
        var open = State(client);
        Assert.Equal(SingleEventInfo.Status.ACTIVE, open.status);
        Assert.InRange(open.timeToEnd, 3590, 3600);
        Assert.Equal(3, Slots(open).Count);

        // A goal is done: its slot is empty until the time has come.
        client.Command("FlashEvent.FillGoal");
        Assert.Equal(2, Slots(State(client)).Count);
        Assert.InRange(Group(State(client)).timeToNextActiveTaskSlotsFreeRefill, 170, 180);
        played.Clock.Advance(181);
        var refilled = State(client);
        Assert.Equal(3, Slots(refilled).Count);
        Assert.Equal(0, Group(refilled).timeToNextActiveTaskSlotsFreeRefill);

        client.Command("FlashEvent.FillGoal");
        pearls = Pearls(client);
        client.Send(refill);
        Assert.Equal(3, Slots(State(client)).Count);
        Assert.Equal(pearls - 2, Pearls(client));
        // Whoever presses just when the next one has come by itself has it for nothing.
        client.Send(refill);
        Assert.Null(client.Refusal);
        Assert.Equal(pearls - 2, Pearls(client));

        played.Clock.Advance(3600);
        Assert.Equal(SingleEventInfo.Status.APPROACHING, State(client).status);
        played.Clock.Advance(7 * 24 * 3600);
        Assert.Equal(SingleEventInfo.Status.LOCKED, State(client).status);
    }

    [Fact]
    public void Clients_hear_when_the_day_has_gone_that_nobody_has_begun()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        client.Command("Maker.Become", ("level", "30"));
        client.Command("Maker.GoTo", ("day", "wed"));
        var locked = State(client);
        Assert.Equal(SingleEventInfo.Status.LOCKED, locked.status);
        played.Clock.Advance(24 * 3600);
        State(client);
        Assert.Contains(
            client.Heard.OfType<EventsInfo>().SelectMany(each => each.infos),
            each => each.id == locked.id && each.status == SingleEventInfo.Status.FINISHED
        );
    }

    /// <summary>Whoever fishes all the hour stands above most, but not by doing its goals.</summary>
    [Theory]
    [InlineData(20, 6, 16)]
    [InlineData(60, 1, 7)]
    public void A_fast_hour_leads_near_the_top_but_seldom_to_it(int minutes, int best, int worst)
    {
        var places = new List<int>();
        for (int seed = 0; places.Count < 12; seed++)
        {
            using var alone = new PlayedWorld(new(PlayedWorld.Monday.AddDays(2 + 7 * seed)), seed);
            var player = alone.Anna;
            player.Part<Developers.Maker>().Become(25);
            player.Commit();
            player.Beat();
            var flash = player.Part<FlashEvent>();
            for (int fish = 0; fish < 10; fish++)
                flash.Hear(new(DeedKind.FishCaught));
            var state = flash.Runs.Values.Single();
            for (int second = 0; second < 3590; second += 36, alone.Clock.Advance(35))
            {
                flash.CatchUp();
                if (second >= minutes * 60)
                    continue;
                var goal = state.Goals.Find(each => state.Active.Contains(each.Id) && !each.IsEndless);
                if (goal?.Kind == "UPGRADE_LURE_GOAL")
                    flash.Hear(new(DeedKind.LureUpgraded));
                flash.Hear(
                    new(DeedKind.FishCaught, goal?.Conditions.GetValueOrDefault("FISH_ID") ?? "")
                    {
                        Water = goal?.Conditions.GetValueOrDefault("FISHERY"),
                    }
                );
            }
            // In a quiet hour nobody fishes for places.
            if (flash.Ranking(state.Run.Id).myPlace is > 0 and var place)
                places.Add(place);
        }
        places.Sort();
        Assert.True(places[1] >= best && places[10] <= worst, string.Join(' ', places));
    }

    static uint Pearls(BareClient client) =>
        client
            .Heard.OfType<PlayerInfo>()
            .SelectMany(info => info.resources)
            .Last(each => each.type!.id == "HARD_CURRENCY")
            .value;

    static SingleEventInfo State(BareClient client)
    {
        client.Send(new GetEventsRequest());
        return client.Heard.OfType<GetEventReply>().Last().info!.infos.Single(info => info.id!.StartsWith("flash"));
    }

    static EventTargetsGroupProgress Group(SingleEventInfo info) =>
        info.targetsGroupProgress.Single(group => group.groupId == "slots");

    static List<string> Slots(SingleEventInfo info) => Group(info).activeTargetsDiff!.currentActiveTargetIds;
}
