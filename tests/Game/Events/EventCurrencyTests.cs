using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Events;

/// <summary>What other designs have: a currency that ends, and lures that can be used for a time.</summary>
public sealed class EventCurrencyTests
{
    [Theory]
    [InlineData("2120-01-01 00:00:00", 2)]
    [InlineData("2020-01-01 00:00:00", 1)]
    [InlineData(null, 1)]
    public void A_currency_that_ends_says_how_long_it_can_be_won_and_spent(string? gather, int lines)
    {
        using var played = new PlayedGame(change: design =>
            design.currencySettingsTable.Add(
                new()
                {
                    id = "shells",
                    enabled = true,
                    translationId = "stars.title",
                    gatherDate = gather is null ? null : new() { date = gather },
                    endDate = new() { date = "2120-01-01 00:00:00" },
                }
            )
        );
        played.Hear(new PlayerInfo { activeEventCurrencies = { "shells" } });
        played.Game.EventManager.ExplainCurrency(played.Player.Resources.GetResource("shells")!);
        played.Until(() => played.Game.GameStateMachine.CurrentState is SimplePopupState { IsActive: true });
        var told = played.View<SimpleMainPopupView>().Model.Description!.Split('\n');
        Assert.Equal(lines, told.Length);
        Assert.DoesNotContain(told, line => line.Contains('#') || !line.Any(char.IsDigit));
    }

    [Fact]
    public void A_lure_that_cannot_be_used_says_why()
    {
        using var played = new PlayedGame();
        LureLimitModel over = new(true, false),
            early = new(true, false),
            empty = new(false, true);
        early.Update(new() { usabilityChangeIn = 600 });
        string[] reasons =
        [
            .. new[] { over, early, empty }.Select(limit => Phrasel.GetPhrasel(limit.UsabilityDisableReasonTextId)),
        ];
        Assert.Equal(3, reasons.Distinct().Count());
        Assert.DoesNotContain(reasons, text => text.StartsWith('#'));
    }
}
