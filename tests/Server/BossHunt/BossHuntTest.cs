using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Tests.Shop;
using Result = Tarnhook.Protocol.BossHuntFinishFishingRequest.BossHuntFishingResult;
using Status = Tarnhook.Protocol.BossHuntInfo.BossHuntStatus;

namespace Tarnhook.Server.Tests.BossHunt;

/// <summary>A hunt as clients see it, from the first ticket to a page of the album.</summary>
public sealed class BossHuntTest : IDisposable
{
    const string Tickets = "TICKET";
    readonly PlayedServer played = new(typeof(BossHuntTest).Assembly);

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_fight_costs_its_tickets_once_and_a_caught_boss_stands_in_the_album()
    {
        using var client = Enter();
        var hunt = Hunt(client);
        Join(client, hunt);
        Assert.Equal(5, Own(client, Tickets));

        var fight = Start(client, hunt, "bet.3")!;
        Assert.Equal(2, Own(client, Tickets));
        var boss = PlayedServer.Content.Root.bossHuntBossTable.Find(each => each.id == fight.bossId)!;
        Assert.InRange(fight.weight, boss.minWeight, boss.maxWeight);
        var end = Finish(client, hunt, fight, won: true, after: 60)!;
        Assert.True(end.isNewBoss);
        Assert.Equal(3.2f, end.betMultiplier);
        Assert.Equal((uint)Math.Round(end.totalScore * 3.2), end.progressionScore);
        Assert.Equal(["caught", "master"], end.medals.Select(medal => medal.medalId));
        Assert.Equal(end.progressionScore, Hunt(client).points);
        var page = Album(client).collections.Single(page => page.collectionId == end.collections!.collectionId);
        Assert.True(page.hasNewEntry);
        Assert.Equal(1u, page.entries.Single(entry => entry.entryId == fight.bossId).totalCaught);

        // Neither a second time nor without tickets.
        Assert.Null(Finish(client, hunt, fight, won: true, after: 60));
        Assert.Null(Start(client, hunt, "bet.3"));
        Assert.Equal(2, Own(client, Tickets));
    }

    [Fact]
    public void Going_back_and_coming_again_brings_no_other_boss()
    {
        using var client = Enter();
        var hunt = Hunt(client);
        Join(client, hunt);
        var risen = Enumerable.Range(0, 12).Select(_ => Start(client, hunt, "bet.1")!).ToList();
        Assert.Single(risen.Select(each => (each.bossId, each.weight)).Distinct());
        Assert.Equal(4, Own(client, Tickets));
        // Once somebody has cast for it, there is another.
        Finish(client, hunt, risen[^1], won: false, after: 60);
        Assert.NotEqual(risen[^1].weight, Start(client, hunt, "bet.1")!.weight);
    }

    [Fact]
    public void Who_has_won_too_soon_has_lost()
    {
        using var client = Enter();
        var hunt = Hunt(client);
        Join(client, hunt);
        var end = Finish(client, hunt, Start(client, hunt, "bet.1")!, won: true, after: 3)!;
        Assert.Equal(0u, end.totalScore);
        Assert.False(end.isNewBoss);
        Assert.Empty(end.medals);
    }

    [Fact]
    public void A_boss_that_nobody_knows_goes_mad_once_and_its_ticket_comes_back()
    {
        using var client = Enter();
        var hunt = Hunt(client);
        Join(client, hunt);
        var fights = new List<(BossHuntStartFightReply Start, int Tickets)>();
        while (fights.CountBy(each => each.Start.bossId).All(each => each.Value < 2))
        {
            var fight = Start(client, hunt, "bet.1")!;
            Finish(client, hunt, fight, won: false, after: 60);
            fights.Add((fight, Own(client, Tickets)));
        }
        var (again, left) = fights[^1];
        var first = fights.First(each => each.Start.bossId == again.bossId).Start;
        Assert.All(fights[..^1], each => Assert.Equal((0u, 5), (Weight(each.Start), each.Tickets)));
        Assert.Equal((1u, 4), (Weight(again), left));
        Assert.True(first.regularDamage < again.regularDamage);

        static uint Weight(BossHuntStartFightReply fight) =>
            PlayedServer
                .Content.Root.bossHuntBossTable.Find(boss => boss.id == fight.bossId)!
                .movementSets.Single(set => set.id == fight.movementSetId)
                .weight;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whose_game_dies_has_his_tickets_back_and_meets_the_same_boss(bool hasBegun)
    {
        BossHuntInfo hunt;
        BossHuntStartFightReply fight;
        using (var client = Enter())
        {
            hunt = Hunt(client);
            Join(client, hunt);
            fight = Start(client, hunt, "bet.3")!;
            if (hasBegun)
                client.Send(new BossHuntStartFishingRequest { bossHuntId = hunt.bossHuntId, fightId = fight.fightId });
        }
        played.Restart();
        played.Clock.Advance(600);
        using var again = played.Connect();
        again.LogIn("anna");
        Assert.Equal(5, Own(again, Tickets));
        var next = Start(again, hunt, "bet.3")!;
        Assert.Equal((fight.bossId, fight.weight), (next.bossId, next.weight));
    }

    [Fact]
    public void A_missed_bite_costs_no_tickets_and_brings_no_other_boss()
    {
        using var client = Enter();
        var hunt = Hunt(client);
        Join(client, hunt);
        // Also one that he knows by now.
        for (int fight = 0; fight < 6; fight++)
        {
            var missed = Start(client, hunt, "bet.3")!;
            var end = Finish(client, hunt, missed, Result.FAILURE_FAILED_TO_HOOK_UP, after: 9, left: 0)!;
            Assert.Equal((0u, 5), (end.totalScore, Own(client, Tickets)));
            var again = Start(client, hunt, "bet.3")!;
            Assert.Equal((missed.bossId, missed.weight), (again.bossId, again.weight));
            // Hardly anything was taken from it, and still that counts.
            end = Finish(client, hunt, again, Result.FAILURE_LINE_TENSION_TOO_HIGH, after: 9, left: 950)!;
            Assert.True(end.totalScore > 0);
            client.Command("Wallet.Add", ("resource", Tickets), ("amount", 5 - Own(client, Tickets)));
        }
    }

    [Fact]
    public void Who_looks_at_the_boss_for_long_can_still_cast_for_the_same_tickets()
    {
        using var client = Enter();
        var hunt = Hunt(client);
        Join(client, hunt);
        var fight = Start(client, hunt, "bet.3")!;
        played.Clock.Advance(600);
        client.Send(new RefreshRequest());
        Assert.Equal(5, Own(client, Tickets));
        Assert.True(Finish(client, hunt, fight, won: true, after: 60)!.isNewBoss);
        Assert.Equal(2, Own(client, Tickets));
    }

    [Fact]
    public void Milestones_are_paid_once_and_the_pass_pays_those_behind_it_too()
    {
        using var client = Enter();
        var hunt = Hunt(client);
        Join(client, hunt);
        client.Send(new DebugBossHuntGivePoints { bossHuntId = hunt.bossHuntId, points = 230 });
        Assert.Equal("cold.2", Hunt(client).currentSectionId);
        Assert.Equal(1, Claim(client, hunt));
        Assert.Equal(0, Claim(client, hunt));

        client.Send(new BossHuntBuyBossPassRequest { bossPassId = "boss-pass", priceId = "pearls" });
        Assert.True(Hunt(client).bossPassBought);
        Assert.Equal(1, Claim(client, hunt));
        Assert.Equal(0, Claim(client, hunt));
    }

    /// <summary>Points, repetitions of the last stretch.</summary>
    [Theory]
    [InlineData(0, "cold.1", 1)]
    [InlineData(219, "cold.1", 1)]
    [InlineData(220, "cold.2", 1)]
    [InlineData(1249, "cold.4", 1)]
    [InlineData(1250, "cold.4", 2)]
    [InlineData(1700, "cold.4", 3)]
    public void The_last_stretch_begins_anew(int points, string section, int repetition)
    {
        using var client = Enter();
        var hunt = Hunt(client);
        // Makers send one for each hunt that their game knows.
        foreach (var id in (string?[])["another", hunt.bossHuntId])
            client.Send(new DebugBossHuntGivePoints { bossHuntId = id, points = points });
        hunt = Hunt(client);
        Assert.Equal((section, repetition), (hunt.currentSectionId, hunt.sections[^1].repetitionNo));
    }

    [Fact]
    public void What_was_not_taken_comes_at_the_end_with_the_prize_for_the_place()
    {
        string id;
        using (var client = Enter())
        {
            var hunt = Hunt(client);
            id = hunt.bossHuntId!;
            client.Send(new DebugBossHuntGivePoints { bossHuntId = id, points = 1300 });
            client.Send(new BossHuntRankingRequest { bossHuntId = id, bossHuntRankingId = "hunters" });
            var ranking = client.Heard.OfType<BossHuntRankingReply>().Last();
            Assert.Equal(1, ranking.me!.place);
            Assert.InRange(ranking.entries.Count, 1, 50);
            Assert.All(ranking.entries, each => Assert.True(each.points > 0));
        }
        played.Restart();
        played.Clock.Advance(3 * 24 * 3600);
        for (int login = 0; login < 2; login++)
        {
            using var client = played.Connect();
            client.LogIn("anna");
            var waiting = client
                .Heard.OfType<AfterLoginClaimableRewards>()
                .SelectMany(each => each.rewards)
                .Concat(client.Heard.OfType<BossHuntRankingRewardNotification>().Select(each => each.reward!))
                .Select(reward => reward.source);
            Assert.Equal(["BossHunt", "BossHuntRanking"], waiting.Order());
        }
    }

    [Fact]
    public void Whoever_has_hunted_hears_his_place_also_without_a_prize()
    {
        using var client = Enter();
        client.Send(new DebugBossHuntGivePoints { bossHuntId = Hunt(client).bossHuntId!, points = 1 });
        played.Clock.Advance(3 * 24 * 3600);
        client.Send(new GetEventsRequest());
        var told = Assert.Single(client.Heard.OfType<BossHuntRankingRewardNotification>());
        Assert.True(told.place > 10);
        Assert.Null(told.reward);
    }

    [Fact]
    public void Whoever_runs_past_bosses_meets_them_all_the_same()
    {
        using var client = Enter();
        var hunt = Hunt(client);
        Join(client, hunt);
        client.Send(new DebugBossHuntGivePoints { bossHuntId = hunt.bossHuntId, points = 900 });
        client.Give(Tickets, 400);
        var met = Enumerable.Range(0, 400).CountBy(_ => Cast()).ToList();
        Assert.Equal(4, met.Count);
        Assert.All(met, boss => Assert.InRange(boss.Value, 75, 125));

        string Cast()
        {
            var fight = Start(client, hunt, "bet.1")!;
            // Too soon to be true, so it takes no step on the path.
            Finish(client, hunt, fight, won: true, after: 1);
            return fight.bossId!;
        }
    }

    [Fact]
    public void The_first_fish_of_another_day_fills_the_tickets_up_whether_a_hunt_is_on_or_not()
    {
        using var client = Enter();
        var hunt = Hunt(client);
        Join(client, hunt);
        Finish(client, hunt, Start(client, hunt, "bet.3")!, won: false, after: 30);
        for (int day = 0; day < 4; day++, played.Clock.Advance(24 * 3600))
        {
            client.Command("Wallet.Add", ("resource", Tickets), ("amount", 2 - Own(client, Tickets)));
            client.Send(new StartFishingRequest());
            played.Clock.Advance(300);
            client.Send(new FinishFishingRequest { result = FinishFishingRequest.FishingResult.SUCCESS });
            foreach (
                var gift in client
                    .Heard.OfType<GivenFishRewardMessage>()
                    .Where(each => each.rewards!.source == "Tickets")
                    .ToList()
            )
                Claim(client, gift.rewards!);
            Assert.Equal(day == 0 ? 2 : 5, Own(client, Tickets));
            Assert.Equal(day < 2, client.Last<BossHuntInfoNotification>().infos[0].status == Status.ACTIVE);
        }
    }

    [Fact]
    public void Once_a_hunt_is_over_one_hears_when_the_next_begins()
    {
        using var client = Enter();
        var first = Hunt(client).bossHuntId;
        played.Clock.Advance(2 * 24 * 3600);
        client.Send(new GetEventsRequest());
        var told = client.Last<BossHuntInfoNotification>().infos;
        Assert.Equal([Status.APPROACHING, Status.FINISHED], told.Select(each => each.status));
        Assert.Equal(first, told[1].bossHuntId);
        played.Clock.Advance((int)told[0].timeToStart + 1);
        client.Send(new GetEventsRequest());
        Assert.Equal((told[0].bossHuntId, Status.ACTIVE), (Hunt(client).bossHuntId, Hunt(client).status));
    }

    [Fact]
    public void A_full_page_of_the_album_pays_each_reward_once()
    {
        using var client = Enter();
        var claim = new BossCollectionClaimThresholdRewardRequest { collectionId = "warm", thresholdId = "warm.4" };
        client.Send(claim);
        client.Send(new DebugBossCollectionAddAllEntries { collectionId = "warm" });
        client.Send(claim);
        client.Send(claim);
        Assert.Single(client.Heard.OfType<BossCollectionClaimThresholdRewardReply>(), reply => reply.reward != null);
        client.Send(new BossCollectionMarkSeenRequest { collectionId = "warm" });
        var page = Album(client).collections.Single(page => page.collectionId == "warm");
        Assert.True(page is { wasSeen: true, hasNewEntry: false });
        Assert.Equal(["warm.4"], page.thresholds.Where(each => each.claimed).Select(each => each.thresholdId));
    }

    [Fact]
    public void Only_pages_that_a_release_has_added_call_the_player()
    {
        using (var client = Enter())
        {
            Assert.Empty(Unseen(client));
            client.Send(new BossCollectionMarkSeenRequest { collectionId = "warm" });
            Assert.Empty(Unseen(client));
        }
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        design.Root.bossCollectionTable.Add(new() { id = "abyss", enabled = true });
        played.Restart(design);
        using var later = played.Connect();
        Assert.Equal(["abyss"], Unseen(later));

        static IEnumerable<string?> Unseen(BareClient client) =>
            client
                .LogIn("anna")
                .playerInfo!.bossCollectionsInfo!.collections.Where(page => !page.wasSeen)
                .Select(page => page.collectionId);
    }

    /// <summary>On a Monday.</summary>
    BareClient Enter()
    {
        played.Clock.Advance(2 * 24 * 3600);
        var client = played.Connect();
        client.LogIn("anna");
        client.Command("Maker.Become", ("level", "14"));
        var take = new SendDebugCommandRequest { id = "Wallet.Add" };
        take.parameterValues.Add(new() { id = "resource", value = Tickets });
        take.parameterValues.Add(new() { id = "amount", value = "-1000" });
        client.Send(take);
        played.Clock.Advance(1);
        // What the server has said meanwhile comes with the next answer.
        client.Send(new GetEventsRequest());
        return client;
    }

    static BossHuntInfo Hunt(BareClient client)
    {
        var known = client.Heard.OfType<BossHuntInfoNotification>().Last().infos.Single();
        client.Send(new BossHuntInfoRequest { bossHuntId = known.bossHuntId });
        return client.Heard.OfType<BossHuntInfoReply>().Last().info!;
    }

    static void Join(BareClient client, BossHuntInfo hunt)
    {
        client.Send(new BossHuntIntroductionSeenRequest { bossHuntId = hunt.bossHuntId });
        Claim(client, client.Heard.OfType<BossHuntIntroductionSeenReply>().Last().reward!);
    }

    static void Claim(BareClient client, ClaimableReward reward) =>
        client.Send(new ClaimRewardPartRequest { rewardId = reward.id, partId = reward.mainPart!.id });

    static BossHuntStartFightReply? Start(BareClient client, BossHuntInfo hunt, string bet)
    {
        client.Send(new BossHuntStartFightRequest { bossHuntId = hunt.bossHuntId, betId = bet });
        return client.Refusal is null ? client.Heard.OfType<BossHuntStartFightReply>().Last() : null;
    }

    BossHuntFinishFishingReply? Finish(
        BareClient client,
        BossHuntInfo hunt,
        BossHuntStartFightReply fight,
        bool won,
        int after
    ) => Finish(client, hunt, fight, won ? Result.SUCCESS : Result.FAILURE_LINE_TENSION_TOO_HIGH, after);

    BossHuntFinishFishingReply? Finish(
        BareClient client,
        BossHuntInfo hunt,
        BossHuntStartFightReply fight,
        Result result,
        int after,
        uint left = 0
    )
    {
        client.Send(new BossHuntStartFishingRequest { bossHuntId = hunt.bossHuntId, fightId = fight.fightId });
        played.Clock.Advance(after);
        client.Send(
            new BossHuntFinishFishingRequest
            {
                bossHuntId = hunt.bossHuntId,
                fightId = fight.fightId,
                result = result,
                remainingHp = left,
                comboBonusFraction = 1,
            }
        );
        return client.Refusal is null ? client.Heard.OfType<BossHuntFinishFishingReply>().Last() : null;
    }

    static int Claim(BareClient client, BossHuntInfo hunt)
    {
        int before = client.Heard.OfType<BossHuntMilestoneRewardsNotification>().Count();
        client.Send(new BossHuntClaimMilestoneRewardsRequest { bossHuntId = hunt.bossHuntId });
        return client.Heard.OfType<BossHuntMilestoneRewardsNotification>().Count() - before;
    }

    static int Own(BareClient client, string resource) =>
        (int)
            client
                .Heard.Select(message => (message as MyProfileReply)?.playerInfo ?? message as PlayerInfo)
                .SelectMany(info => info?.resources ?? [])
                .Last(each => each.type!.id == resource)
                .value;

    static BossCollectionsInfo Album(BareClient client) =>
        client.Heard.OfType<PlayerInfo>().Last(info => info.bossCollectionsInfo != null).bossCollectionsInfo!;
}
