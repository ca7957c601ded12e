using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.FishingTrips;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Monsters;
using Tarnhook.Tests.Content;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.MainScreen;

public sealed class MainscreenPanelTests : IDisposable
{
    readonly Headless engine = new();

    public void Dispose()
    {
        engine.Dispose();
        LiveContent.Reset();
    }

    [Theory]
    [InlineData(50, 100, 200, false, false)]
    [InlineData(0, 100, 200, true, true)]
    [InlineData(0, 0, 200, true, false)]
    [InlineData(0, 0, 0, false, true)]
    public void A_monster_is_shown_until_nobody_may_look_and_counts_down_while_it_is_hunted(
        int start,
        int end,
        int hide,
        bool isShown,
        bool isCounting
    )
    {
        LiveContent.Init(ShippedContent.Read());
        var panel = SceneTree.Top.Put(MainscreenMonstersPanel.Panel, At.Centre(120, 130));
        panel.Setup(
            new(
                new()
                {
                    id = "jungle",
                    secondsToActivation = start,
                    secondsEnd = end,
                    secondsToEndShowTime = hide,
                }
            )
        );
        Assert.Equal(isShown, panel.Node.Active);
        if (isShown)
            Assert.Equal(isCounting, panel.timer.Node.Active);
    }

    [Fact]
    public void A_trip_is_shown_while_it_is_on()
    {
        var panel = SceneTree.Top.Put(MainscreenFishingTripPanel.Panel, At.Centre(120, 130));
        var trip = FishingTripEventModel.Example("fjord");
        trip.Status.Update(EventState.Approaching, 100, 200);
        panel.Setup(trip);
        Assert.False(panel.Node.Active);
        trip.Status.Update(EventState.Active, 0, 200);
        trip.NotifyChanged();
        Assert.True(panel.Node.Active);
    }
}
