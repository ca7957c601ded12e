using Tarnhook.Assets;
using Tarnhook.Debug;
using Tarnhook.Features.Events;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Events;

public sealed class EventPlankTests
{
    sealed class Secretive : EventModel
    {
        public override string Title => "secretive";
        public override string Description => "";
        public override AssetBundleEntryModel? Icon => null;
        public override int ShowPriority => 0;
        public override bool HideTimers => true;
        public override LockFeatureType LockedBy => LockFeatureType.NONE;
    }

    /// <summary>It stands there before its time, and one has to read that it is still to come.</summary>
    [Fact]
    public void An_event_that_hides_its_end_says_when_it_begins()
    {
        using var played = new PlayedGame();
        var model = new Secretive();
        played.Game.EventManager.AddSource(new(() => [model], new(), () => Task.CompletedTask, _ => false));
        model.Status.Update(EventState.Approaching, 1800, 7200);
        Assert.Equal((true, false), Times());
        model.Status.Update(EventState.Active, 0, 7200);
        Assert.Equal((false, false), Times());

        (bool Begins, bool Ends) Times()
        {
            var plank = played.Game.MainScreenWindowManager.GetPlanks().Single(each => each.Name == model.Title);
            return (plank.Begins is not null, plank.Until is not null);
        }
    }

    [Fact]
    public void An_event_of_which_nobody_has_said_when_it_ends_has_no_end_once_it_is_on()
    {
        using var played = new PlayedGame();
        var status = new EventStatusModel();
        status.Update(EventState.Approaching, 1, 0);
        played.Until(() => status.State == EventState.Active);
        Assert.True(status.IsInfiniteEvent);
    }

    /// <summary>Knows an event that has only a ranking.</summary>
    sealed class OtherServer : StubRequestProcessor
    {
        public OtherServer() =>
            Answer<EventDynamicModelRequest>(_ =>
            {
                Asked++;
                return [new EventDynamicModelReply { eventModels = { new EventDynamicModel { id = "race" } } }];
            });

        public int Asked { get; private set; }
    }

    /// <summary>Else it is asked for at each news of it, and its window begins anew.</summary>
    [Fact]
    public void An_event_without_goals_is_asked_for_once()
    {
        using var played = new PlayedGame();
        var server = new OtherServer();
        played.Game.ConnectionManager.Add(server);
        var events = played.Game.ShortEventManager.AllEvents;
        var race = new SingleEventInfo
        {
            id = "race",
            status = SingleEventInfo.Status.ACTIVE,
            timeToEnd = 3600,
        };
        played.Hear(new EventsInfo { infos = { race } });
        played.Until(() => events.ContainsKey("race"), 10);
        var known = events["race"];
        race.progress = 5;
        played.Hear(new EventsInfo { infos = { race } });
        played.Until(() => events["race"].Progress == 5, 10);
        Assert.Same(known, events["race"]);
        Assert.Equal(1, server.Asked);
    }
}
