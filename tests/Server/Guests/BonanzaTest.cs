using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Guests;

namespace Tarnhook.Server.Tests.Guests;

public sealed class BonanzaTest : Visitor
{
    static BonanzaRound Start(BareClient client) =>
        client.Ask<BonanzaRoundStartReply>(new BonanzaRoundStartRequest { eventId = "bonanza" }).round!;

    static BonanzaRoundFishRedrawState Turn(BareClient client, int round) =>
        client.Ask<BonanzaRoundDrawFishReply>(new BonanzaRoundDrawFishRequest { roundId = round }).redrawState!;

    /// <summary>Goes to its water with its lure, as the client does.</summary>
    static string? Cast(BareClient client, int round, string fish)
    {
        var lure = PlayedServer.Content.LureOf(PlayedServer.Content.Fish[fish]);
        client.Send(new ChangeFisheryRequest { fisheryId = lure.fisheryId });
        client.Send(new EquipLureRequest { lureId = lure.id });
        client.Send(new BonanzaRoundRedrawFishChosenNotification { roundId = round, chosenFishId = fish });
        client.Ask<BonanzaFishingStartReply>(new BonanzaFishingStartRequest { roundId = round });
        return client.Ask<StartFishingReply>(new StartFishingRequest()).mainFish!.id;
    }

    BonanzaRound Finish(BareClient client, bool isCaught)
    {
        played.Clock.Advance(60);
        client.Heard.Clear();
        client.Send(
            isCaught
                ? FirstHourTest.Success(0.5f)
                : new FinishFishingRequest { result = FinishFishingRequest.FishingResult.FAILURE_LINE_TENSION_TOO_HIGH }
        );
        return client.Heard.OfType<BonanzaRoundNotification>().Last().round!;
    }

    [Fact]
    public void The_chosen_fish_bites_once_and_its_points_climb_the_ladder()
    {
        using var client = Enter("bonanza");
        var round = Start(client);
        Assert.Equal(97, Tokens(client));
        Assert.Equal(round.roundId, Start(client).roundId);
        Assert.Equal(97, Tokens(client));
        int sum = 0;
        for (int card = 0; card < 5; card++)
        {
            var turned = Turn(client, round.roundId);
            Assert.Equal(turned.oldFishId, Turn(client, round.roundId).oldFishId);
            Assert.Equal(turned.oldFishId, Cast(client, round.roundId, turned.oldFishId!));
            round = Finish(client, isCaught: true);
            Assert.Equal(BonanzaRoundFishStatus.USED, round.fishes[card].status);
            Assert.True(round.fishingScoreSum > sum);
            sum = round.fishingScoreSum;
        }
        Assert.True(round.isEnded);
        var claimed = client.Ask<BonanzaRoundClaimRewardsReply>(
            new BonanzaRoundClaimRewardsRequest { roundId = round.roundId }
        );
        Assert.Equal(sum >= round.thresholds[0].minFishingScore, claimed.rewards != null);
        Assert.NotEqual(round.roundId, Start(client).roundId);
    }

    [Fact]
    public void A_fish_that_got_away_is_there_once_more_and_a_restart_changes_nothing()
    {
        int id;
        string fish;
        using (var client = Enter("bonanza"))
        {
            id = Start(client).roundId;
            Turn(client, id);
            fish = client
                .Ask<BonanzaRoundRedrawFishReply>(new BonanzaRoundRedrawFishRequest { roundId = id })
                .redrawState!.newFishId!;
            Assert.Equal(96, Tokens(client));
            Assert.Equal(fish, Cast(client, id, fish));
            Assert.Equal(BonanzaRoundFishStatus.HIDDEN, Finish(client, isCaught: false).fishes[0].status);
        }
        played.Restart();
        using var again = LogIn();
        Assert.Equal(id, again.Heard.OfType<BonanzaRoundNotification>().Last().round!.roundId);
        var open = Turn(again, id);
        Assert.Equal((fish, false), (open.oldFishId, open.isVisible));
        Assert.Equal(fish, Cast(again, id, fish));
        var round = Finish(again, isCaught: false);
        Assert.Equal((BonanzaRoundFishStatus.USED, 0), (round.fishes[0].status, round.fishes[0].fishingScore));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_round_that_the_end_of_the_visit_takes_before_its_first_fish_is_landed_costs_nothing(bool hasCast)
    {
        using var client = Enter("bonanza");
        int id = Start(client).roundId;
        if (hasCast)
        {
            Turn(client, id);
            var other = client.Ask<BonanzaRoundRedrawFishReply>(new BonanzaRoundRedrawFishRequest { roundId = id });
            Assert.True(Tokens(client) < 97);
            Cast(client, id, other.redrawState!.newFishId!);
        }
        played.Clock.Advance(3 * 24 * 3600);
        Assert.Equal(100, Tokens(client));
    }

    [Fact]
    public void Who_ends_a_round_before_its_first_card_has_his_tokens_again_and_comes_back_to_the_same_ladder()
    {
        using var client = Enter("bonanza");
        var ladders = new HashSet<string?>();
        for (int time = 0; time < 12; time++)
        {
            var round = Start(client);
            ladders.Add(round.difficultyId);
            GiveUp(round.roundId);
            Assert.Equal(100, Tokens(client));
        }
        Assert.Single(ladders);

        int id = Start(client).roundId;
        Turn(client, id);
        GiveUp(id);
        Assert.Equal(97, Tokens(client));

        void GiveUp(int round) =>
            client.Ask<BonanzaRoundGiveUpReply>(new BonanzaRoundGiveUpRequest { roundId = round });
    }

    [Fact]
    public void A_cast_taken_back_before_the_bite_is_no_try_unless_there_was_time_to_fight()
    {
        using var client = Enter("bonanza");
        int id = Start(client).roundId;
        string fish = Turn(client, id).oldFishId!;
        Cast(client, id, fish);
        for (int cast = 0; cast < 4; cast++)
        {
            TakeBack(after: 5);
            Assert.Equal(fish, client.Ask<StartFishingReply>(new StartFishingRequest()).mainFish!.id);
        }
        TakeBack(after: 60);
        client.Ask<StartFishingReply>(new StartFishingRequest());
        TakeBack(after: 60);
        Assert.Equal(
            BonanzaRoundFishStatus.USED,
            client.Heard.OfType<BonanzaRoundNotification>().Last().round!.fishes[0].status
        );

        void TakeBack(int after)
        {
            played.Clock.Advance(after);
            client.Send(
                new FinishFishingRequest { result = FinishFishingRequest.FishingResult.CANCELED, beforeBite = true }
            );
        }
    }

    [Fact]
    public void Who_leaves_the_round_and_takes_his_own_lure_again_fishes_for_himself()
    {
        var content = PlayedServer.Content;
        using var world = new World(content, played.Folder + "/club", played.Clock, new(1), _ => { }, []);
        var anna = Visitor(world);
        int id = anna.Bonanza.Start("bonanza").roundId;
        var fish = content.Fish[anna.Bonanza.Turn(id).oldFishId!];
        var (water, lure) = (content.FisheryOf(fish), content.LureOf(fish));
        anna.Travels.EquipLure(lure.id);
        anna.Bonanza.Choose(id, fish.id);
        anna.Bonanza.GoFishing(id);
        Assert.Equal(fish, anna.Bonanza.Bite(water)!.Fish);
        var own = content.Lures.First(each => each.fisheryId == lure.fisheryId && each != lure);
        anna.LureBox.Add(own.id!, 1);
        anna.Travels.EquipLure(own.id);
        Assert.Null(anna.Bonanza.Bite(water));
    }

    static State.Player Visitor(World world)
    {
        var anna = world.PlayerOf("anna");
        anna.Part<Maker>().Become(30);
        anna.Welcome.Call("bonanza");
        anna.Commit();
        anna.Beat();
        anna.Wallet.Add("default", 10);
        return anna;
    }

    [Fact]
    public void A_rare_fish_of_the_first_water_counts_more_than_a_common_one_as_great_of_the_richest()
    {
        var content = PlayedServer.Content;
        using var world = new World(content, played.Folder + "/club", played.Clock, new(1), _ => { }, []);
        var anna = Visitor(world);
        int id = anna.Bonanza.Start("bonanza").roundId;
        var waters = anna.Travels.Fisheries.Keys.Select(open => content.Fisheries[open]).ToList();

        var rare = content.FishIn(content.Fisheries[content.Settings.initialFisheryId!]).First(Is("RARE"));
        var common = waters.SelectMany(content.FishIn).Where(Is("COMMON")).MaxBy(fish => fish.maxPoints)!;
        Assert.True(rare.maxPoints < common.maxPoints);
        Assert.True(Land(rare) > Land(common));

        static Func<FishProto, bool> Is(string rarity) => fish => fish.rank == rarity;

        int Land(FishProto fish)
        {
            var card = anna.Bonanza.Round!.Next!;
            card.Fish = fish.id;
            anna.Bonanza.Choose(id, fish.id);
            anna.Bonanza.Hear(
                new(DeedKind.FishCaught, fish.id) { In = Bonanza.Name, Points = (int)(.8f * fish.maxPoints) }
            );
            return card.Points;
        }
    }
}
