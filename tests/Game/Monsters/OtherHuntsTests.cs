using Tarnhook.Content;
using Tarnhook.Features.Monsters;
using Tarnhook.Features.Vanity;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Monsters;

/// <summary>Hunts of a server that names more than this design has, or leaves out what it need not say.</summary>
public sealed class OtherHuntsTests : IDisposable
{
    const string Water = "ocean",
        Gone = "nobody-knows";

    readonly Headless engine = new();
    readonly AllMonsterSpotsModel spots = new();

    public OtherHuntsTests()
    {
        LiveContent.Init(ShippedContent.Read());
        spots.Update(
            new MonstersNotification
            {
                spots =
                {
                    new MonsterSpotBrief { id = Water, secondsEnd = 60 },
                },
            }
        );
    }

    public void Dispose()
    {
        spots.Dispose();
        engine.Dispose();
        LiveContent.Reset();
    }

    MonsterSpotModel Spot => spots.GetSpotModelForFishery(Water)!;

    [Fact]
    public void What_the_design_has_dropped_keeps_nothing_else_away()
    {
        spots.Update(
            new MonsterSpotStateReply
            {
                id = Water,
                monsters =
                {
                    new Monster { monsterId = Gone },
                    new Monster { monsterId = "longneck", maxPoints = 7 },
                },
                starMeterStatus = new() { id = Gone },
                availableVouchers = { "any" },
            }
        );
        Assert.Equal(["longneck"], Spot.AllMonstersModel.Monsters.Keys);
        Assert.Equal(["any"], Spot.VoucherAvailabilityModel.AvailableVouchers);

        Spot.UpdateContract(
            new()
            {
                contracts =
                {
                    Set(Gone, "longneck"),
                    Set("set.ocean", Gone),
                    Set("set.ocean", Gone, "longneck", "rustclaw"),
                },
            }
        );
        Assert.Equal(["longneck", "rustclaw"], Assert.Single(Spot.AllContractsModel.Contracts).MonstersInContract.Keys);

        var ranking = new MonsterRankingModel();
        ranking.Update(new MonsterSpotEndNotification { myPlace = 3, myMonsterId = Gone }, new PlayerCardModel());
        Assert.Equal((3, null), (ranking.PlayerEntry!.Place, ranking.PlayerEntry.Monster));
    }

    static MonsterContractStatus Set(string id, params string[] monsters)
    {
        var set = new MonsterContractStatus { id = id };
        foreach (var monster in monsters)
            set.monsters.Add(new() { monsterId = monster, fisheryId = Water });
        return set;
    }

    [Fact]
    public void A_ticket_that_brings_no_rarity_does_not_say_which_is_the_least() =>
        Assert.Null(new MonsterFishingVoucherContentModel(new()).MinimalRequiredRarity);

    [Fact]
    public void Another_try_is_offered_only_as_long_as_it_has_a_price()
    {
        var hunt = new MonstersMinigameModel(Water, "", "", 1);
        var lost = new MonsterFinishFishingReply
        {
            status = MonsterFinishFishingReply.Status.FISH_ESCAPED,
            retryPrice = new()
            {
                resource = new() { id = "HC" },
                price = 5,
            },
        };
        hunt.Update(lost);
        Assert.Equal(5, hunt.RetryPrice?.Amount);
        lost.retryPrice = null;
        hunt.Update(lost);
        Assert.Null(hunt.RetryPrice);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("of another day")]
    public void A_caught_monster_that_is_not_named_again_is_the_one_on_the_line(string? named)
    {
        var hunt = new MonstersMinigameModel(Water, "", "", 1);
        hunt.Update(new MonsterStartFishingReply { monsterId = "longneck" });
        var caught = new MonsterCatch { points = 7 };
        if (named is not null)
            caught.monsterId = named;
        hunt.Update(new MonsterFinishFishingReply { caughtMonster = caught });
        Assert.Equal(("longneck", 7), (hunt.Monster.Id, hunt.Points));
    }

    [Fact]
    public void What_was_just_taken_is_not_offered_again_before_the_server_has_told_so()
    {
        var stars = new MonsterStarMeterProto { id = "stars" };
        stars.thresholds.AddRange([new() { id = "1", requiredStars = 3 }, new() { id = "2", requiredStars = 6 }]);
        var meter = new MonsterStarMeterModel();
        meter.Update(new(stars), new() { id = "stars", currentProgress = 7 });
        meter.Claim(meter.Thresholds[0]);
        Assert.Equal([true, false], meter.Thresholds.Select(step => step.IsClaimed));
        Assert.Equal(1, meter.GetAmountNotification());

        // The last one comes again and again.
        var tickets = new GenericThresholdCashbackModel([new("1", 10, ""), new("2", 20, "")], loopLastThreshold: true);
        tickets.UpdateProgress(new() { currentProgress = 55 });
        foreach (var left in (int[])[20, 20, 5])
        {
            tickets.Claim(tickets.NextCashbackReward!);
            Assert.Equal(("2", left), (tickets.NextCashbackReward!.Id, tickets.NextCashbackReward.AchievedPoints));
        }
    }
}
