using System.Diagnostics;
using System.Net.Sockets;
using System.Reflection;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Server.Tests.Features;

namespace Tarnhook.Server.Tests;

/// <summary>Kills the process of a server while a player catches fish, and looks at what is left.</summary>
public sealed class KilledServerTest : IDisposable
{
    const string FolderVariable = "TARNHOOK_SERVED_FOLDER";
    const string Bait = "ground_mix";

    static readonly Assembly features = typeof(DailyMission).Assembly;

    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-killed-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    [Trait("Speed", "Slow")]
    public void No_answered_catch_is_lost_and_none_is_paid_twice()
    {
        var dice = new Random(3);
        int caught = 0;
        long coins = -1;
        for (int round = 0; round < 6; round++)
        {
            var (server, port) = StartProcess();
            using var client = new BareClient(port);
            var info = client.LogIn("anna").playerInfo!;
            long now = info.resources.Single(each => each.type!.id == "SOFT_CURRENCY").value;

            // The one catch whose answer was lost may have been paid, or not.
            int unanswered = info.caughtFishAmount - caught;
            Assert.InRange(unanswered, 0, round == 0 ? 0 : 1);
            Assert.True(round == 0 || (unanswered == 0 ? now == coins : now > coins), $"{coins} coins, then {now}");
            (caught, coins) = (info.caughtFishAmount, now);

            int enough = caught + 10 + dice.Next(30);
            UntilKilled(
                server,
                dice.Next(30),
                kill =>
                {
                    client.Ask<StartFishingReply>(new StartFishingRequest());
                    var reply = client.Ask<FinishFishingReply>(FirstHourTest.Success(0.5f));
                    if (reply.successInfo is not { mainFish: { } fish })
                        return;
                    caught++;
                    coins += fish.scReward;
                    if (caught == enough)
                        kill();
                }
            );
        }
        CheckMissions();
    }

    /// <summary>What a feature has noted and what it has paid for that are saved together, whenever the end came.</summary>
    void CheckMissions()
    {
        using var world = OpenWorld();
        var anna = world.PlayerOf("anna");
        var paid = anna.Part<DailyMission>().Paid;
        Assert.NotEmpty(paid);
        Assert.Distinct(paid);
        Assert.Equal(paid.Count, anna.RewardBook.Pending.Count(reward => reward.Source == nameof(DailyMission)));
    }

    /// <summary>Timber in the store, on the bench or made into baits: together it stays the same, whenever the end came.</summary>
    [Fact]
    [Trait("Speed", "Slow")]
    public void No_order_of_the_workshop_is_lost_and_none_comes_twice()
    {
        var dice = new Random(5);
        long? all = null;
        for (int round = 0; round < 5; round++)
        {
            var (server, port) = StartProcess();
            using var client = new BareClient(port);
            client.LogIn("anna");
            if (round == 0)
            {
                client.Command("Maker.Become", ("level", "13"));
                client.Command("Village.SetHouse", ("house", "workshop"), ("level", "2"));
                client.Command("Wallet.Add", ("resource", "timber"), ("amount", "9000"));
            }
            client.Ask<MyProfileReply>(new MyProfileRequest());
            UntilKilled(
                server,
                50 + dice.Next(400),
                kill =>
                {
                    client.Ask<AddItemToWorkshopQueueReply>(new AddItemToWorkshopQueueRequest { itemId = Bait });
                    kill();
                    if (dice.Next(3) == 0)
                        client.Ask<RemoveItemFromWorkshopQueueReply>(new RemoveItemFromWorkshopQueueRequest());
                    if (dice.Next(6) == 0)
                        client.Ask<ClaimWorkshopItemsReply>(new ClaimWorkshopItemsRequest());
                }
            );
            var (timber, orders, made) = CountTimber();
            Assert.True(orders + made > 0);
            Assert.Equal(all ??= timber + orders + made, timber + orders + made);
        }
    }

    /// <summary>What a house costs lies in the store, or the house grows or has grown by it: never both, never neither.</summary>
    [Fact]
    [Trait("Speed", "Slow")]
    public void No_house_is_built_without_its_price_and_no_price_is_paid_without_a_house()
    {
        string[] houses = ["sawmill", "ropewalk", "forge"];
        var dice = new Random(7);
        long all = -1;
        int built = 0;
        for (int round = 0; round < 5; round++)
        {
            var (server, port) = StartProcess();
            using var client = new BareClient(port);
            client.LogIn("anna");
            if (round == 0)
            {
                client.Command("Maker.Become", ("level", "13"));
                client.Command("Village.SetHouse", ("house", "harbour_house"), ("level", "8"));
                foreach (string goods in (string[])["timber", "rope", "iron", "SOFT_CURRENCY", "HARD_CURRENCY"])
                    client.Command("Wallet.Add", ("resource", goods), ("amount", "900000"));
            }
            client.Ask<MyProfileReply>(new MyProfileRequest());
            UntilKilled(
                server,
                dice.Next(60),
                kill =>
                {
                    foreach (string house in houses)
                    {
                        client.Ask<HouseUpgradeReply>(new HouseUpgradeRequest { houseId = house });
                        client.Ask<SpeedUpHouseUpgradeReply>(new SpeedUpHouseUpgradeRequest { houseId = house });
                        kill();
                    }
                }
            );
            using var world = OpenWorld();
            var anna = world.PlayerOf("anna");
            long spent = houses.Sum(id =>
                world
                    .Content.Root.houseTable.Find(house => house.id == id)!
                    .levels.Take(anna.Village.LevelOf(id) + (anna.Village.Building.ContainsKey(id) ? 1 : 0))
                    .SelectMany(level => level.upgradePrices)
                    .Where(price => price.resource == "timber")
                    .Sum(price => price.price)
            );
            built = Math.Max(built, houses.Sum(anna.Village.LevelOf));
            all = all < 0 ? anna.Wallet["timber"] + spent : all;
            Assert.Equal(all, anna.Wallet["timber"] + spent);
        }
        Assert.True(built > 0);
    }

    /// <summary>What a helper costs is in the purse, or the helper waits or has come: never both, never neither.</summary>
    [Fact]
    [Trait("Speed", "Slow")]
    public void Nothing_is_paid_that_does_not_come()
    {
        const string pearls = "HARD_CURRENCY",
            sonar = "sonar.buff";
        const int price = 4;
        var dice = new Random(11);
        long? all = null;
        for (int round = 0; round < 5; round++)
        {
            var (server, port) = StartProcess();
            using var client = new BareClient(port);
            client.LogIn("anna");
            if (round == 0)
            {
                client.Command("Maker.Become", ("level", "5"));
                client.Command("Wallet.Add", ("resource", pearls), ("amount", "100000"));
            }
            client.Ask<MyProfileReply>(new MyProfileRequest());
            int bought = 0;
            UntilKilled(
                server,
                dice.Next(100),
                kill =>
                {
                    var reward = client
                        .Ask<BuyReply>(
                            new BuyRequest
                            {
                                packId = sonar,
                                priceId = "pearls",
                                amount = 1,
                            }
                        )
                        .reward!;
                    bought++;
                    kill();
                    if (dice.Next(2) == 0)
                        client.Send(new ClaimRewardPartRequest { rewardId = reward.id, partId = 1 });
                }
            );
            Assert.True(bought > 0);
            using var world = OpenWorld();
            var anna = world.PlayerOf("anna");
            long waiting = anna
                .RewardBook.Pending.SelectMany(reward => reward.Parts)
                .Where(part => !part.IsClaimed)
                .SelectMany(part => part.Gifts)
                .Where(gift => gift.Id == sonar)
                .Sum(gift => gift.Amount);
            long worth = anna.Wallet[pearls] + price * (waiting + anna.Helpers.Buffs[sonar]);
            Assert.Equal(all ??= worth, worth);
        }
    }

    /// <summary>A step of power and its present are saved together, whenever the end came.</summary>
    [Fact]
    [Trait("Speed", "Slow")]
    public void No_step_of_a_boat_loses_its_present_and_none_brings_two()
    {
        var dice = new Random(9);
        int steps = 0;
        for (int round = 0; round < 5; round++)
        {
            string name = $"anna{round}";
            var (server, port) = StartProcess();
            using var client = new BareClient(port);
            client.LogIn(name);
            client.Command("Maker.Become", ("level", "20"));
            client.Ask<MyProfileReply>(new MyProfileRequest());
            int step = 1;
            UntilKilled(
                server,
                1 + dice.Next(60),
                kill =>
                {
                    kill();
                    step = step % 10 + 1;
                    foreach (string water in (string[])["lake", "reef", "fjord", "river"])
                        client.Command("Boats.Strengthen", ("water", water), ("step", $"{step}"));
                }
            );
            using var world = OpenWorld();
            var anna = world.PlayerOf(name);
            var presents = anna
                .RewardBook.Pending.Where(reward => reward.Source == "Boats")
                .SelectMany(reward => reward.Parts)
                .SelectMany(part => part.Gifts)
                .Select(gift => gift.Id)
                // Those of his first steps he has taken already.
                .Concat(anna.Looks.Won.Values.SelectMany(won => won.Keys))
                .ToList();
            foreach (var (water, boat) in anna.Boats.Fleet)
            {
                steps += boat.PaidStep;
                Assert.Equal(boat.PaidStep >= 2 ? 1 : 0, presents.Count(id => id == $"sticker-{water}-water"));
                Assert.Equal(boat.PaidStep >= 7 ? 1 : 0, presents.Count(id => id == $"boat-{water}-second"));
                Assert.Equal(boat.PaidStep >= 10 ? 1 : 0, presents.Count(id => id == $"boat-{water}-gold"));
            }
        }
        Assert.True(steps > 0);
    }

    (long Timber, long Orders, long Made) CountTimber()
    {
        using var world = OpenWorld();
        var anna = world.PlayerOf("anna");
        var item = world.Content.Root.workshopItemTable.Find(each => each.id == Bait)!;
        int price = Assert.Single(item.craftPrices).price;
        return (
            anna.Wallet["timber"],
            anna.Village.Queue.Count * price,
            anna.RewardBook.Pending.Where(reward => reward.Source == "Workshop")
                .SelectMany(reward => reward.Parts)
                .SelectMany(part => part.Gifts)
                .Sum(gift => gift.Amount)
                * price
                / world.Content.Packs[item.rewardId!].packElements.Single().amount
        );
    }

    World OpenWorld() =>
        new(FeatureTest.WithMissions(), folder, new SwiftClock(), new SeededDice(1), _ => { }, [features]);

    /// <summary>Plays on until the server is gone, in the middle of something.</summary>
    /// <param name="milliseconds">From the first call of <c>kill</c> on: on a slow machine not before there is anything to lose.</param>
    static void UntilKilled(Process server, int milliseconds, Action<Action> play)
    {
        bool isDoomed = false;
        using var killer = new Timer(_ => server.Kill());
        void Kill()
        {
            if (!isDoomed)
                isDoomed = killer.Change(milliseconds, Timeout.Infinite);
        }
        try
        {
            while (true)
                play(Kill);
        }
        catch (Exception e) when (e is SocketException or IOException)
        {
            server.WaitForExit();
            server.Dispose();
        }
    }

    (Process Server, int Port) StartProcess()
    {
        File.Delete(Path.Combine(folder, "port"));
        var start = new ProcessStartInfo(Environment.ProcessPath!)
        {
            RedirectStandardOutput = true,
            Environment = { [FolderVariable] = folder },
        };
        // Run by its own launcher, or by dotnet with the assembly as an argument.
        if (Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet")
            start.ArgumentList.Add(typeof(KilledServerTest).Assembly.Location);
        foreach (
            var word in (string[])
                ["-explicit", "only", "-method", $"{typeof(KilledServerTest).FullName}.{nameof(Serve)}"]
        )
            start.ArgumentList.Add(word);
        var server = Process.Start(start)!;
        _ = server.StandardOutput.ReadToEndAsync();
        int? port = null;
        for (int i = 0; i < 2400 && (port = LocalServer.FindPort(folder)) == null; i++)
            Thread.Sleep(50);
        return (server, port!.Value);
    }

    /// <summary>No test, but the process that the test above kills.</summary>
    [Fact(Explicit = true)]
    public void Serve()
    {
        if (Environment.GetEnvironmentVariable(FolderVariable) is not { } served)
            return;
        using var server = LocalServer.Start(
            served,
            FeatureTest.WithMissions(),
            new SwiftClock(),
            new SeededDice(1),
            obeysDevelopers: true,
            features: [features]
        );
        Thread.Sleep(TimeSpan.FromMinutes(10));
    }

    /// <summary>Fights are over in no time.</summary>
    sealed class SwiftClock : TimeProvider
    {
        int looks;

        public override DateTimeOffset GetUtcNow() =>
            DateTimeOffset.UnixEpoch.AddYears(60).AddSeconds(20.0 * Interlocked.Increment(ref looks));
    }
}
