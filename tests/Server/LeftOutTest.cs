using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests;

/// <summary>What a design leaves out costs nobody anything: neither who has had it before nor who begins without it.</summary>
public sealed class LeftOutTest
{
    /// <summary>In so many days all has been on that the calendar knows.</summary>
    const int Days = 30;

    [Fact]
    public void Weeks_go_by_without_all_that_a_design_can_do_without() => Play(LeftOut.All);

    [Theory]
    [Trait("Speed", "Slow")]
    [MemberData(nameof(LeftOut.Halves), MemberType = typeof(LeftOut))]
    public void The_same_without_half_of_it(int number) => Play(LeftOut.Half(number));

    [Theory]
    [InlineData("cup")]
    [InlineData("matches")]
    public void A_cup_that_a_new_design_does_without_is_over(string missing)
    {
        using var played = new PlayedServer(typeof(GameContent).Assembly);
        using (var client = played.Enter(30))
        {
            client.Command("Membership.Join", ("number", 1));
            client.Command("Cup.Start");
            client.Command("Cup.FishAll");
        }
        played.Restart(
            OtherDesign.With(design =>
            {
                if (missing == "cup")
                    design.cupTable.Clear();
                else
                    design.clanEvents.Clear();
            })
        );
        using var back = played.LogIn();
        for (int day = 0; day < 8; day++, played.Clock.Advance(24 * 3600))
            Assert.Equal(missing == "cup", back.Ask<ClanEventsReply>(new ClanEventsRequest()).infos.Count > 0);
        Assert.DoesNotContain(played.Log, line => line.Contains(" failed") || line.Contains("as it should"));
    }

    static void Play(GameContent design)
    {
        using var played = new PlayedServer(typeof(GameContent).Assembly);
        using (var client = played.Enter(30))
            Begin(client, clan: 1);
        played.Restart(design);
        using var old = played.LogIn();
        using var newcomer = played.Connect();
        newcomer.LogIn("bob");
        newcomer.Command("Maker.Become", ("level", 30));
        Assert.Null(newcomer.Refusal);
        Begin(newcomer, clan: 2);
        for (int day = 0; day < Days; day++, played.Clock.Advance(24 * 3600))
            foreach (var client in new[] { old, newcomer })
            {
                Fish(client);
                if (day % 10 == 0)
                    foreach (var type in EveryRequestTest.Requests)
                        client.Send(MessageCodes.CodeOf(type), []);
            }
        var wrong = played.Log.Where(line =>
            line.Contains(" failed") || line.Contains("Not done") || line.Contains("as it should")
        );
        Assert.True(!wrong.Any(), string.Join('\n', wrong));

        void Begin(BareClient client, int clan)
        {
            client.Command("Membership.Join", ("number", clan));
            Fish(client);
        }

        void Fish(BareClient client)
        {
            client.Ask<StartFishingReply>(new StartFishingRequest());
            played.Clock.Advance(60);
            Assert.NotNull(client.Ask<FinishFishingReply>(FirstHourTest.Success(0.5f)).successInfo);
        }
    }
}
