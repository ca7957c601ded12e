using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests;

/// <summary>Another design, which has a badge for each thing that can be counted.</summary>
public sealed class BadgeTest : IDisposable
{
    readonly PlayedServer played = new(typeof(BadgeTest).Assembly, OtherDesign.Content);
    readonly BareClient client;
    readonly Angler angler;

    public BadgeTest()
    {
        client = played.Connect();
        angler = new(client, played.Clock, OtherDesign.Content, seed: 1);
        angler.Become(30);
    }

    public void Dispose()
    {
        client.Dispose();
        played.Dispose();
    }

    Dictionary<string, ProgressiveBadge> Badges =>
        client
            .Ask<ProgressiveBadgesReply>(new ProgressiveBadgesRequest())
            .badges.ToDictionary(each => each.id!, each => each);

    [Fact]
    public void Each_grows_in_a_month_of_wins()
    {
        client.Command("Membership.Join", ("clan", 7));
        client.Command("DuelBook.Place", ("trophies", 100_000));
        while (angler.FightDuel().result != DuelResult.WIN) { }
        client.Command("Helpers.Dye");
        Land();
        client.Command("ForcedFish.Force", ("fish", "perch"), ("weight", 100));
        Land();
        var secret = OtherDesign.Content.Fish.First(fish => GameContent.IsMystery(fish.rank));
        client.Command("ForcedFish.Force", ("fish", secret.id!), ("weight", 1));
        Land();
        client.Command("BossHunts.Call");
        CatchBoss();
        for (int day = 0; day < 31; day++)
        {
            client.Command("Championship.Shine");
            client.Command("Challenge.Shine");
            for (int goal = 0; goal < 24; goal++)
                client.Command("Derby.FillGoal");
            played.Clock.Advance(24 * 3600);
            client.Send(new DuelRefreshRequest());
            foreach (
                var wish in client
                    .Heard.OfType<ClanWallUpdateMessage>()
                    .SelectMany(wall => wall.donations)
                    .Where(each => each.available)
                    .ToList()
            )
                client.Send(new SendClanDonationRequest { requestId = wish.requestId });
            client.Heard.Clear();
        }
        string left = string.Join(" ", Badges.Values.Where(each => each.progress == 0).Select(each => each.id));
        Assert.True(left == "BIGGEST_FISH_SPECIAL", $"no fish here is special, but what of {left}?");
    }

    void Land()
    {
        client.Ask<StartFishingReply>(new StartFishingRequest());
        played.Clock.Advance(60);
        Assert.NotNull(client.Ask<FinishFishingReply>(FirstHourTest.Success(1)).successInfo);
    }

    void CatchBoss()
    {
        client.Command("Wallet.Add", ("resource", "TICKET"), ("amount", 10));
        string hunt = client.Heard.OfType<BossHuntInfoNotification>().Last().infos[0].bossHuntId!;
        client.Send(new BossHuntIntroductionSeenRequest { bossHuntId = hunt });
        var fight = client.Ask<BossHuntStartFightReply>(
            new BossHuntStartFightRequest { bossHuntId = hunt, betId = "bet.1" }
        );
        client.Send(new BossHuntStartFishingRequest { bossHuntId = hunt, fightId = fight.fightId });
        played.Clock.Advance(60);
        client.Send(
            new BossHuntFinishFishingRequest
            {
                bossHuntId = hunt,
                fightId = fight.fightId,
                result = BossHuntFinishFishingRequest.BossHuntFishingResult.SUCCESS,
            }
        );
    }

    /// <summary>A place grows by falling, and whoever has none has no level but the first.</summary>
    [Fact]
    public void Where_less_is_better_nought_is_no_place_yet()
    {
        const string Place = "BEST_EVENT_RANKING_PLACE";
        Assert.False(Badges[Place].progressSpecified);
        Assert.Equal(1, Levels());
        client.Command("BadgeBook.Set", ("type", Place), ("value", 60_000));
        Assert.Equal(1, Levels());
        client.Command("BadgeBook.Set", ("type", Place), ("value", 50_000));
        Assert.Equal(2, Levels());
        client.Command("BadgeBook.Set", ("type", Place), ("value", 1));
        Assert.Equal(6, Levels());

        int Levels() => Badges[Place].levels.Count(level => level.achieved);
    }
}
