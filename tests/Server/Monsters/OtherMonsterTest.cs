using Tarnhook.Protocol;
using Tarnhook.Tests;
using static Tarnhook.Tests.Monsters;

namespace Tarnhook.Server.Tests.Monsters;

/// <summary>Monsters of a design with more stars, rods that matter, and a legend that waits for fish.</summary>
public sealed class OtherMonsterTest : IDisposable
{
    readonly PlayedServer played = new(typeof(OtherMonsterTest).Assembly, OtherDesign.Content);
    readonly BareClient client;

    public OtherMonsterTest()
    {
        client = played.Enter(level: 30);
        client.Command("MonsterHunts.Call");
    }

    public void Dispose()
    {
        client.Dispose();
        played.Dispose();
    }

    Monster State(string id) =>
        client
            .Ask<MonsterSpotStateReply>(new MonsterSpotStateRequest { id = Water })
            .monsters.Find(each => each.monsterId == id)!;

    MonsterStartFishingReply Start() =>
        client.Ask<MonsterStartFishingReply>(
            new MonsterStartFishingRequest
            {
                fisheryId = Water,
                voucherId = "TICKET",
                voucherAmount = 1,
            }
        );

    MonsterCatch Catch(int above)
    {
        Start();
        played.Clock.Advance(60);
        return client
            .Ask<MonsterFinishFishingReply>(
                new MonsterFinishFishingRequest
                {
                    fisheryId = Water,
                    dmgDealt = 5000,
                    timeInPerfectMs = above,
                    timeInNormalMs = 100 - above,
                }
            )
            .caughtMonster!;
    }

    [Fact]
    public void Stars_go_as_far_as_the_design_has_them_and_only_new_ones_are_called_so()
    {
        client.Command("MonsterBook.Force", ("monster", "rustclaw"));
        Assert.Equal(5, State("rustclaw").maxStars);
        var caught = new[] { 45, 100, 70 }.Select(Catch).Select(each => (each.stars, each.starsProgress)).ToList();
        Assert.Equal([(3, 3), (5, 2), (4, 0)], caught);
        Assert.Equal(5, State("rustclaw").achievedStars);
    }

    [Fact]
    public void The_legend_comes_once_its_fish_are_caught()
    {
        var asked = Assert.Single(State(Legend).locks);
        Assert.Equal(0, asked.currentProgress);
        client.Send(new EquipLureRequest { lureId = $"{Water}.lure" });
        for (int fish = 1; fish <= asked.requiredPoints; fish++)
        {
            client.Send(new StartFishingRequest());
            played.Clock.Advance(120);
            client.Send(new FinishFishingRequest { result = FinishFishingRequest.FishingResult.SUCCESS });
            Assert.Equal(fish, State(Legend).locks[0].currentProgress);
        }
        HashSet<string> met = [];
        client.Command("Wallet.Add", ("resource", "TICKET"), ("amount", 20));
        for (int fight = 0; fight < 16; fight++)
        {
            met.Add(Start().monsterId!);
            client.Send(new MonsterFinishFishingRequest { fisheryId = Water, lineBreak = true });
        }
        Assert.Contains(Legend, met);
    }

    [Fact]
    public void A_better_rod_hurts_them_more()
    {
        client.Command("RodRack.Give", ("water", Water), ("level", 5), ("amount", 6));
        int weak = OtherDesign
            .Content.Root.monsterSpotTable.Find(each => each.id == Water)!
            .rarityRodDamages[0]
            .rodDamages[0]
            .dps;
        Assert.Equal(weak + 5, Start().dps);
    }
}
