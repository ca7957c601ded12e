using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.BuffMeters;
using Tarnhook.Features.HappyHours;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

/// <summary>Happy hours and their meter end while somebody reads of them.</summary>
public sealed class HappyHoursTests : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 30, DayOfWeek.Thursday));

    public HappyHoursTests() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    Game Game => played.Game;

    [Fact]
    public void Who_reads_of_hours_that_end_sees_the_next_and_after_the_last_the_main_screen()
    {
        var hours = Game.HappyHoursManager;
        hours.Model.Update([
            .. LiveContent
                .HappyHourIds.Take(2)
                .Select((id, i) => new Protocol.HappyHour { id = id, timeToEnd = 6 + 6 * (uint)i }),
        ]);
        hours.OpenHappyHoursHub();
        played.UntilOpen<HappyHoursHubState>();
        var view = played.Find<HappyHoursHubView>();
        Assert.True(view.picker.Node.Active);
        var first = view.titleText.Get<Label>()!.Text;
        played.Until(() => hours.Model.HappyHoursCount == 1);
        played.Engine.Run(10);
        Assert.False(view.picker.Node.Active);
        Assert.NotEqual(first, view.titleText.Get<Label>()!.Text);
        played.UntilOpen<MainScreenWindowState>();
    }

    [Fact]
    public void The_end_of_the_meter_calls_nobody_from_the_shop()
    {
        Game.Command("BuffMeter.Start");
        played.Until(() => Game.BuffMeterManager.Model.IsAvailable);
        _ = Game.BuffMeterManager.Open();
        played.UntilOpen<BuffMeterState>();
        var meter = played.Find<BuffMeterMainView>().Model;
        Game.ShopManager.OpenShop(ShopEnterModel.FromMainscreenButton());
        played.UntilOpen<ShopWindowState>();
        meter.OnEndTimeReached.Invoke();
        played.Engine.Run(60);
        Assert.IsType<ShopWindowState>(played.Window);
        Game.GameStateMachine.RemoveLastState();
        played.UntilOpen<MainScreenWindowState>();
    }
}
