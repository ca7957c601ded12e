using Tarnhook.Content;
using Tarnhook.Features.Cups;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Contests;

public sealed class CupModelTests
{
    /// <summary>Whoever watched the end of the final read that it was still on.</summary>
    [Fact]
    public void The_final_has_a_winner_when_the_cup_is_over()
    {
        using var engine = new Headless();
        LiveContent.Init(ShippedContent.Read());
        try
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
            Assert.Null(cup.Rounds[^1].Matches[0].Winner);
            info.timeToPlayoffPhaseEnd = 0;
            cup.Update(info);
            Assert.Equal(400, cup.Rounds[^1].Matches[0].Winner?.Score);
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
