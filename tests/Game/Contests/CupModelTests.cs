using Tarnhook.Content;
using Tarnhook.Features.Cups;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Contests;

public sealed class CupModelTests
{
    /// <summary>Else whoever watches the end of the final reads that it is still on.</summary>
    [Fact]
    public void The_final_has_a_winner_when_the_cup_is_over() =>
        WithContent(() =>
        {
            var content = LiveContent.GetCup("cup")!;
            var final = new CupClanEvent
            {
                scores =
                {
                    new() { clan = Clan(1), score = 300 },
                    new() { clan = Clan(2), score = 400 },
                },
            };
            var info = new CupInfo
            {
                id = "cup",
                currentRound = content.Rounds.Count,
                timeToPlayoffPhaseEnd = 60,
            };
            info.rounds.AddRange(content.Rounds.Select(_ => new CupRound { clanEvents = { final } }));
            var cup = new CupModel(info, content);
            Assert.Null(cup.Rounds[^1].Matches[0]!.Winner);
            info.timeToPlayoffPhaseEnd = 0;
            cup.Update(info);
            Assert.Equal(400, cup.Rounds[^1].Matches[0]!.Winner?.Score);
        });

    /// <summary>Else the way there says "six days left" on the last evening of a match.</summary>
    [Theory]
    [InlineData(3600, 3600)]
    // Nobody has said yet how the next day looks.
    [InlineData(0, 500_000)]
    public void While_a_match_is_on_its_end_is_what_counts(int leftToday, int expected) =>
        WithContent(() =>
        {
            var info = new CupInfo
            {
                id = "cup",
                currentRound = 1,
                timeToCurrentRoundEnd = leftToday,
                timeToPlayoffPhaseEnd = 500_000,
                rounds = { new CupRound() },
            };
            Assert.Equal(expected, new CupModel(info, LiveContent.GetCup("cup")!).NextEnd.TimeToEnd, 1f);
        });

    /// <summary>As another server may tell it: only the first clans, and of a round only what is known.</summary>
    [Fact]
    public void Each_match_keeps_its_place_and_the_own_clan_stands_below_the_first_ones() =>
        WithContent(() =>
        {
            var known = new CupClanEvent
            {
                scores =
                {
                    new() { clan = Clan(1) },
                    new() { clan = Clan(2) },
                },
            };
            var info = new CupInfo
            {
                id = "cup",
                currentRound = 1,
                timeToPlayoffPhaseEnd = 60,
                regularPhaseRanking =
                {
                    new() { clan = Clan(1), place = 1 },
                    new() { clan = Clan(2), place = 2 },
                },
                myClan = new()
                {
                    clan = Clan(9),
                    place = 40,
                    wins = 3,
                },
                rounds =
                {
                    new CupRound
                    {
                        clanEvents =
                        {
                            new CupClanEvent { scores = { new() { clan = Clan(1) } } },
                            known,
                        },
                    },
                },
            };
            var cup = new CupModel(info, LiveContent.GetCup("cup")!);
            Assert.Equal([false, true], cup.Rounds[0].Matches.Select(match => match is not null));
            Assert.Equal((9, 40, 3), (cup.MyClan!.Clan.ClanId, cup.MyClan.Place, cup.MyClan.Wins));
            Assert.Equal([1, 2, 40], cup.Clans.Select(clan => clan.Place));
            // One that is listed stands there once.
            info.myClan = info.regularPhaseRanking[1];
            cup.Update(info);
            Assert.Equal([false, true], cup.Clans.Select(clan => clan.IsMine));
        });

    static void WithContent(Action check)
    {
        using var engine = new Headless();
        LiveContent.Init(ShippedContent.Read());
        try
        {
            check();
        }
        finally
        {
            LiveContent.Reset();
        }
    }

    static ClanInfo Clan(int id) =>
        new()
        {
            id = id,
            name = "",
            badge = 1,
            members = 1,
            membersLimit = 50,
            description = "",
            type = ClanType.OPEN,
        };
}
