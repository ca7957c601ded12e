using Tarnhook.Assets;
using Tarnhook.Features.Events;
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

    /// <summary>It stood there before its time, and nobody could read that it was still to come.</summary>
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
}
