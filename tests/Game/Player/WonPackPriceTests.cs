using Tarnhook.Content;
using Tarnhook.Features.TimedBoosters;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Player;

public sealed class WonPackPriceTests
{
    /// <summary>Else the button shows a pearl, whatever is asked for.</summary>
    [Theory]
    [InlineData(ResourceTypes.SOFT_CURRENCY, 4000, "4,000")]
    [InlineData(ResourceTypes.HARD_CURRENCY, 0, "Free")]
    public void To_open_a_pack_at_once_costs_what_the_design_asks_for(string resource, int amount, string text)
    {
        using var played = new PlayedGame(change: design =>
        {
            foreach (var pack in design.timedBoosterTable)
                pack.unlockInstantCost = new() { resource = resource, price = amount };
        });
        var told = new TimedBoosterInfoNotification { slotsNo = 2, queueLength = 0 };
        told.boosters.Add(new() { boosterId = LiveContent.AllTimedBoosters.First().Id, boosterOpeningTime = 600 });
        played.Game.TimedBoosterManager.OnTimedBoosterInfoNotification(told);
        played.Game.TimedBoosterManager.OpenPacks();
        played.Until(() => played.Game.GameStateMachine.CurrentState is WonPacksState { IsActive: true });
        var price = played.View<WonPacksView>().places[0].price;
        Assert.Equal((text, amount > 0), (price.Amount.Text, price.Icon.Node.Active));
    }

    [Fact]
    public void Nobody_reads_that_a_pack_for_hooks_comes_in_no_time()
    {
        using var played = new PlayedGame();
        played.Hear(
            new PlayerInfo
            {
                duelBoosterInfo = new() { stacked = 0, timeToNextOne = 0 },
            }
        );
        played.Game.TimedBoosterManager.OpenPacks();
        played.Until(() => played.Game.GameStateMachine.CurrentState is WonPacksState { IsActive: true });
        Assert.DoesNotContain(played.View<WonPacksView>().hooks.text.Text, char.IsDigit);
    }
}
