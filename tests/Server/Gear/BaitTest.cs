using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Tests.Gear;

public sealed class BaitTest : IDisposable
{
    const int Fish = 100;

    readonly PlayedServer played = new(typeof(BaitTest).Assembly);

    public void Dispose() => played.Dispose();

    /// <summary>Who fishes with baits sees fish that nobody else does, and the better the bait, the more of them.</summary>
    [Fact]
    public void A_bait_is_felt_in_what_bites_and_each_fish_takes_one()
    {
        using var client = played.Enter(30);
        // Worms are for the lures of common fish.
        var own = client.Ask<MyProfileReply>(new MyProfileRequest()).playerInfo!;
        string lure = own.backpack!.lures.First(each =>
            each.level > 0 && PlayedServer.Content.Root.lureTable.Find(lure => lure.id == each.id)!.rank == "COMMON"
        ).id!;
        Assert.True(client.Ask<EquipLureReply>(new EquipLureRequest { lureId = lure }).result);
        Assert.Equal(0, Coloured(client));
        foreach (var (bait, least, most) in ((string, int, int)[])[("worm.1", 2, 22), ("worm.3", 22, 52)])
        {
            // His levels have brought some.
            int had = own.baits.Where(each => each.id == bait).Sum(each => (int)each.amount);
            client.Send(new DebugGiveBait { baitId = bait, amount = Fish + 1 - had });
            client.Send(new EquipBaitRequest { baitId = bait });
            Assert.InRange(Coloured(client), least, most);
            var left = client.Ask<MyProfileReply>(new MyProfileRequest()).playerInfo!.baits;
            Assert.Equal(1u, left.Single(each => each.id == bait).amount);
        }
    }

    [Fact]
    public void A_subscription_makes_a_better_bait_of_fewer()
    {
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var tier = content.Root.subscriptionTable[0];
        tier.benefits!.baitsUpgrades = new()
        {
            upgrades =
            {
                new() { value = 1, requiredAmountToUpgrade = 3 },
            },
        };
        using var world = new World(content, Path.Combine(played.Folder, "club"), played.Clock, new(1), _ => { }, []);
        var anna = world.PlayerOf("anna");
        anna.Helpers.AddBait("worm.1", 4);
        Assert.Throws<RefusedException>(() => anna.Helpers.MergeBaits("worm.1", 1));
        anna.Subscriptions.Begin(tier);
        Assert.Equal("worm.2", anna.Helpers.MergeBaits("worm.1", 1).id);
        Assert.Equal(1, anna.Helpers.Baits["worm.1"]);
    }

    /// <summary>Another design may make more of a golden fish than a better price.</summary>
    [Fact]
    public void Other_colours_may_have_strength_temper_and_stars_of_their_own()
    {
        const int Stars = 500;
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes")).Root;
        foreach (var colours in design.fishTable.SelectMany(fish => fish.fishVariants))
        {
            (colours.hpOverride, colours.starsBonus, colours.instantCatchBlocked) = (250, Stars, true);
            colours.aggressionOverride = "still";
        }
        design.fishAggressionTable.Add(
            new()
            {
                id = "still",
                aggression =
                {
                    new() { time = 0, force = .125f },
                    new() { time = 3, force = .125f },
                },
            }
        );
        using var other = new PlayedServer(typeof(BaitTest).Assembly, new(design));
        using var client = other.Enter(30);
        client.Send(new AddInstantCatchRequest { amount = 9 });
        var bite = Bite();
        Assert.InRange(bite.mainFish!.fishHP, 249.9f, 250 * Rules.Fight.GiantFish.Strength);
        Assert.All(bite.aggressionPoints, point => Assert.InRange(point.force, .1f, .2f));
        Assert.True(bite.instantCatchBlocked);
        var atOnce = FirstHourTest.Success(0);
        atOnce.instantCatchUsed = true;
        Assert.Null(client.Ask<FinishFishingReply>(atOnce).successInfo);

        // Its stars come once for each species.
        HashSet<string> known = [];
        for (int i = 0; i < 20; i++)
        {
            string fish = Bite().mainFish!.id!;
            other.Clock.Advance(90);
            var caught = client.Ask<FinishFishingReply>(FirstHourTest.Success(0)).successInfo!.mainFish!;
            Assert.Equal(known.Add(fish), caught.starPoints >= Stars);
        }
        Assert.True(known.Count < 20);

        StartFishingReply Bite()
        {
            client.Command("Helpers.Dye", ("colour", 1));
            return client.Ask<StartFishingReply>(new StartFishingRequest());
        }
    }

    int Coloured(BareClient client)
    {
        int coloured = 0;
        for (int i = 0; i < Fish; i++)
        {
            var bite = client.Ask<StartFishingReply>(new StartFishingRequest()).mainFish!;
            coloured += string.IsNullOrEmpty(bite.fishVariantId) ? 0 : 1;
            played.Clock.Advance(60);
            Assert.NotNull(client.Ask<FinishFishingReply>(FirstHourTest.Success(.5f)).successInfo);
        }
        return coloured;
    }
}
