using Tarnhook.Protocol;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests;

/// <summary>Another design, whose achievements ask for what ours don't.</summary>
public sealed class AchievementTest : IDisposable
{
    readonly PlayedServer played = new(typeof(AchievementTest).Assembly, OtherDesign.Content);
    readonly BareClient client;
    readonly Angler angler;

    public AchievementTest()
    {
        client = played.Connect();
        angler = new(client, played.Clock, OtherDesign.Content, seed: 1);
        angler.Become(14);
    }

    public void Dispose()
    {
        client.Dispose();
        played.Dispose();
    }

    Achievement Now(string id) =>
        client.Heard.OfType<PlayerInfo>().SelectMany(info => info.achievements).Last(each => each.id == id);

    double Progress(string quest) =>
        client
            .Heard.OfType<PlayerInfo>()
            .SelectMany(info => info.achievementQuest)
            .Last(each => each.id == quest)
            .progress;

    [Fact]
    public void Steps_that_have_little_in_common_count_each_its_own_and_a_quest_pays_by_itself()
    {
        double before = Progress("quests.1");
        client.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", OtherDeeds.Fortune));
        var won = Assert.Single(client.Heard.OfType<QuestCompletedMessage>());
        Assert.Equal("trials.1", won.questId);
        Assert.NotNull(won.reward);
        Claim();

        while (angler.FightDuel(lands: 0).result != DuelResult.LOOSE)
            Assert.False(Now(OtherDeeds.Trials).readyToClaim);
        Claim();
        // So many waters were open before.
        Assert.InRange(Progress("trials.3"), 3, 6);
        Claim();
        Assert.Equal(before + 3, Progress("quests.1"));

        void Claim()
        {
            Assert.True(Now(OtherDeeds.Trials).readyToClaim);
            client.Ask<ClaimAchievementReply>(new ClaimAchievementRequest { achievementId = OtherDeeds.Trials });
            Assert.Null(client.Refusal);
        }
    }

    [Fact]
    public void Leagues_lures_packs_and_championships_count()
    {
        client.Command("DuelBook.Place", ("trophies", 600));
        angler.FightDuel();
        Assert.True(Now("leagues").readyToClaim);

        Assert.False(Now("duel-packs").readyToClaim);
        client.Command("RewardBook.Grant", ("pack", "duel.hooks"), ("source", "Duel"));
        var pack = client.Heard.OfType<GivenFishRewardMessage>().Last().rewards!;
        client.Send(new ClaimRewardPartRequest { rewardId = pack.id, partId = pack.boosters[0].id });
        Assert.True(Now("duel-packs").readyToClaim);

        for (int day = 0; day < 8; day++, played.Clock.Advance(24 * 3600))
            client.Command("Championship.Shine");
        client.Send(new DuelRefreshRequest());
        Assert.True(Now("cups").readyToClaim);
    }
}
