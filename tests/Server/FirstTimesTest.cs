/*
 * Plays a server through one client and a clock set by hand, then checks which notifications about
 * a player's first steps the client has heard. Both tests count over the whole of what was heard,
 * so a second telling of the same step fails them.
 */
using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

/// <summary>What is told of a player's way, once for each step.</summary>
public sealed class FirstTimesTest : IDisposable
{
    const int Day = 24 * 3600;

    readonly PlayedServer played = new(typeof(FirstTimesTest).Assembly);

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData(new[] { 1, 1, 5, 7 }, new[] { 1, 7 })]
    [InlineData(new[] { 3, 8 }, new int[0])]
    public void Who_is_back_after_a_day_and_a_week_is_told_of_once(int[] comes, int[] told)
    {
        using var client = played.Connect();
        client.LogIn("anna");
        int day = 0;
        foreach (int next in comes)
        {
            // The days are counted from the first login, so the clock moves by the difference: 1,
            // 1, 5, 7 becomes steps of 1, 0, 4 and 2 days. In the second row days 1 and 7 are both
            // missed, and coming on day 8 does not make up for it.
            played.Clock.Advance((next - day) * Day);
            day = next;
            client.Ask<GetEventReply>(new GetEventsRequest());
        }
        Assert.Equal(
            told,
            client.Heard.OfType<AppsFlyerPlayerRetentionNotification>().Select(each => each.retentionTime)
        );
    }

    [Fact]
    public void Only_the_first_pearls_matter()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        client.Command("Maker.Become", ("level", 20));
        client.Command("Wallet.Add", ("resource", "HARD_CURRENCY"), ("amount", 100));
        client.Command("Wallet.Take", ("resource", "HARD_CURRENCY"), ("amount", 5));
        client.Command("Wallet.Take", ("resource", "HARD_CURRENCY"), ("amount", 7));
        Assert.Equal(5, Assert.Single(client.Heard.OfType<AppsFlyerFirstTimeHCSpentNotification>()).amount);
    }
}
