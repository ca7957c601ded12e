using System.Text;
using Microsoft.Data.Sqlite;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Progress;
using Tarnhook.Server.Account;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Tests;

public sealed class PlayersFileTest : IDisposable
{
    readonly PlayedServer played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void Two_servers_do_not_share_their_players()
    {
        Assert.Throws<IOException>(() => LocalServer.Start(played.Folder, PlayedServer.Content));
        Assert.Equal(played.Server.Port, LocalServer.FindPort(played.Folder));
    }

    /// <summary>Older ones could damage a file that keeps its last changes in a log, as ours does.</summary>
    [Fact]
    public void The_SQLite_that_is_loaded_is_a_sound_one()
    {
        using var memory = new SqliteConnection("Data Source=:memory:");
        memory.Open();
        Assert.True(new Version(memory.ServerVersion) >= new Version(3, 53), memory.ServerVersion);
    }

    [Fact]
    public void A_broken_file_without_a_copy_is_set_aside_and_the_game_goes_on()
    {
        using (var client = played.Connect())
            client.LogIn("anna");
        played.Server.Dispose();
        foreach (var file in (string[])["players.db", "players.db.spare"])
            File.WriteAllText(Path.Combine(played.Folder, file), new string('?', 5000));
        played.Restart();
        using var later = played.Connect();
        Assert.Equal(1, later.LogIn("anna").playerInfo!.generalInfo!.level);
        Assert.True(File.Exists(Path.Combine(played.Folder, "players.db.broken")));
        Assert.Contains(played.Log, line => line.Contains("unreadable"));
    }

    /// <summary>The file of a player of level 30, as it is when the game has been closed, or was killed after an evening.</summary>
    /// <returns>What he had when the game began, and what he has now.</returns>
    (Dictionary<string, byte[]> Before, Dictionary<string, byte[]> Now) Leave(string folder, bool isKilled)
    {
        using (var server = new PlayedServer(typeof(PlayersFileTest).Assembly))
        {
            using (var client = server.Connect())
            {
                client.LogIn("anna");
                client.Command("Maker.Become", ("level", 30));
            }
            server.Server.Dispose();
            Copy(server.Folder, folder);
        }
        var later = folder + ".later";
        Dictionary<string, byte[]> before,
            now;
        using (var store = new PlayerStore(folder, _ => { }))
        {
            before = store.Load("anna");
            store.Save(
                "anna",
                [.. before.Where(part => part.Value.Length > 10).Select(part => (part.Key, Anew(part.Value)))]
            );
            now = store.Load("anna");
            if (isKilled)
                Copy(folder, later);
        }
        if (isKilled)
        {
            Directory.Delete(folder, recursive: true);
            Directory.Move(later, folder);
        }
        return (before, now);

        // The same value, written in another way.
        static byte[] Anew(byte[] json) => [.. "  "u8, .. json];
    }

    static void Copy(string from, string to)
    {
        Directory.CreateDirectory(to);
        foreach (var file in Directory.GetFiles(from, "players.db*").Where(file => !file.EndsWith(".lock")))
            File.Copy(file, Path.Combine(to, Path.GetFileName(file)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whatever_block_a_disk_damages_the_player_owns_all_that_he_had(bool isKilled)
    {
        const int Block = 4096;
        var whole = Path.Combine(played.Folder, "whole");
        var (before, now) = Leave(whole, isKilled);
        var dice = new Random(7);
        long blocks = new FileInfo(Path.Combine(whole, "players.db")).Length / Block;
        Assert.True(blocks > 10);
        for (int block = 0; block < blocks; block++)
            foreach (bool isNoise in (bool[])[false, true])
            {
                var folder = Path.Combine(played.Folder, $"{block} {isNoise}");
                Copy(whole, folder);
                var path = Path.Combine(folder, "players.db");
                var written = File.GetLastWriteTimeUtc(path);
                var damage = new byte[Block];
                if (isNoise)
                    dice.NextBytes(damage);
                using (var file = File.OpenWrite(path))
                {
                    file.Position = block * Block;
                    file.Write(damage);
                }
                // Disks do not say when they fail.
                File.SetLastWriteTimeUtc(path, written);

                using var store = new PlayerStore(folder, _ => { });
                var left = store.Load("anna");
                Assert.Equal(now.Keys.Order(), left.Keys.Order());
                bool isAllThere = left.All(part => part.Value.AsSpan().SequenceEqual(now[part.Key]));
                Assert.True(
                    isAllThere
                        || isKilled
                            && left.All(part =>
                                part.Value.AsSpan().SequenceEqual(now[part.Key])
                                || part.Value.AsSpan().SequenceEqual(before[part.Key])
                            ),
                    folder
                );
                // He is told when something is older.
                Assert.Equal(isAllThere ? null : "#restored.older", store.TakeLoss("anna"));
            }
    }

    [Fact]
    public void Who_has_lost_an_evening_to_the_disk_reads_so_once()
    {
        using (var client = played.Connect())
            client.LogIn("anna");
        played.Server.Dispose();
        File.WriteAllText(Path.Combine(played.Folder, "players.db"), new string('?', 5000));
        played.Restart();
        for (int start = 0; start < 2; start++)
        {
            using var client = played.Connect();
            client.LogIn("anna");
            var said = client.Heard.OfType<BackendPopupsNotification>().SelectMany(all => all.popups).ToList();
            Assert.Equal(start == 0 ? ["#restored.older"] : [], said.Select(each => each.description).Distinct());
            said.ForEach(each => client.Send(new BackendPopupSeenNotification { id = each.id }));
        }
    }

    [Fact]
    public void Who_is_erased_is_in_no_copy()
    {
        var folder = Path.Combine(played.Folder, "erased");
        for (int start = 0; start < 2; start++)
        {
            using var store = new PlayerStore(folder, _ => { });
            store.Save("key-of-anna", [("Wallet", "{}"u8.ToArray())]);
            store.Save("bea", [("Wallet", "{}"u8.ToArray())]);
        }
        File.Copy(Path.Combine(folder, "players.db.spare"), Path.Combine(folder, "players.db.broken"));
        using (var store = new PlayerStore(folder, _ => { }))
        {
            store.Erase("key-of-anna");
            foreach (var file in Directory.GetFiles(folder).Where(file => !file.EndsWith(".lock")))
            {
                // The store has it open, which Windows allows only to whoever says that he doesn't mind.
                using var open = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
                var all = new byte[open.Length];
                open.ReadExactly(all);
                Assert.True(all.AsSpan().IndexOf("key-of-anna"u8) < 0, file);
            }
        }
        File.Delete(Path.Combine(folder, "players.db"));
        using var last = new PlayerStore(folder, _ => { });
        Assert.Empty(last.Load("key-of-anna"));
        Assert.Single(last.Load("bea"));
    }

    /// <summary>Called otherwise once.</summary>
    [Was("Chest")]
    public sealed class Strongbox : PlayerPart
    {
        public int Gold { get; set; }
    }

    /// <param name="isBegunAnew">A release had forgotten to say what it was called.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_renamed_part_keeps_what_every_player_has_and_an_unknown_one_is_left(bool isBegunAnew)
    {
        using var server = new PlayedServer(typeof(PlayersFileTest).Assembly);
        server.Server.Dispose();
        using (var store = new PlayerStore(server.Folder, _ => { }))
        {
            store.Save("anna", [("Chest", """{"Gold":5}"""u8.ToArray()), ("Attic", "{}"u8.ToArray())]);
            store.Save("bea", [("Chest", """{"Gold":7}"""u8.ToArray())]);
            if (isBegunAnew)
                store.Save("anna", [(nameof(Strongbox), """{"Gold":0}"""u8.ToArray())]);
        }
        server.Restart();
        server.LogIn().Dispose();
        server.Server.Dispose();
        Assert.Contains("Attic", Assert.Single(server.Log, line => line.Contains("called")));
        using (var store = new PlayerStore(server.Folder, _ => { }))
        {
            var anna = store.Load("anna");
            Assert.Equal("""{"Gold":5}""", Encoding.UTF8.GetString(anna[nameof(Strongbox)]));
            Assert.Equal("""{"Gold":7}""", Encoding.UTF8.GetString(store.Load("bea")[nameof(Strongbox)]));
            Assert.Equal((false, true), (anna.ContainsKey("Chest"), anna.ContainsKey("Attic")));
        }
        server.Restart();
    }

    [Fact]
    public void What_a_newer_version_has_saved_stays_as_it_is()
    {
        played.Server.Dispose();
        var path = Path.Combine(played.Folder, "players.db");
        using (var file = new SqliteConnection($"Data Source={path};Pooling=False"))
        {
            file.Open();
            using var command = file.CreateCommand();
            command.CommandText = $"PRAGMA user_version = {PlayerFile.Version + 1}";
            command.ExecuteNonQuery();
        }
        var before = File.ReadAllBytes(path);
        Assert.Throws<NewerVersionException>(() => LocalServer.Start(played.Folder, PlayedServer.Content));
        Assert.Equal(before, File.ReadAllBytes(path));
        File.Delete(path);
        played.Restart();
    }

    [Fact]
    public void Two_starts_at_once_make_one_player()
    {
        using var first = played.Connect();
        using var second = played.Connect();
        var key = Welcome(first);
        Assert.Equal(key, Welcome(second));
        played.Clock.Advance(11);
        Assert.NotEqual(key, Welcome(second));

        static string Welcome(BareClient client) =>
            client.Ask<HelloWorldReply>(new HelloWorld { versionCode = 1 }).authId!;
    }

    [Fact]
    public void Players_are_found_by_their_numbers_also_beside_one_who_cannot_be_read()
    {
        using var store = new PlayerStore(Path.Combine(played.Folder, "numbers"), _ => { });
        store.Save("bea", [(nameof(Profile), [1, 2, 3])]);
        store.Save("anna", [(nameof(Profile), PlainJson.Write(new Profile { Number = 1007 }))]);
        Assert.Equal("anna", store.PlayerWith(1007));
        Assert.Null(store.PlayerWith(1008));
    }

    [Fact]
    public void A_player_outlives_what_the_design_has_dropped()
    {
        using (var client = played.Connect())
        {
            client.LogIn("anna");
            client.Send(new StartFishingRequest());
            played.Clock.Advance(60);
            var given = client.Send(FirstHourTest.Success(1)).OfType<GivenFishRewardMessage>().Single().rewards!;
            client.Send(new ClaimRewardPartRequest { rewardId = given.id, partId = given.mainPart!.id });
            client.Ask<EquipLureReply>(new EquipLureRequest { lureId = "perch.lure" });
            client.Send(new StartFishingRequest());
        }
        var bytes = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var next = ProtoMessage.Parse<GameModelProto>(bytes);
        next.rodTable.Clear();
        next.lureTable.RemoveAll(lure => lure.id == "perch.lure");
        next.fishTable.RemoveAll(fish => fish.id == "perch");
        next.fisheryTable.ForEach(fishery => fishery.listOfFish.Remove("perch"));
        played.Restart(new GameContent(next));

        using var later = played.Connect();
        Assert.Equal("lake.lure", later.LogIn("anna").playerInfo!.equipment!.ending);
        Assert.NotNull(later.Ask<StartFishingReply>(new StartFishingRequest()).mainFish);
        Assert.DoesNotContain(later.Heard, message => message is ServerError);
    }

    [Fact]
    public void What_a_new_design_takes_away_ends_no_season()
    {
        const string water = "jungle";
        using var server = new PlayedServer(typeof(PlayersFileTest).Assembly);
        using (var client = server.Connect())
        {
            client.LogIn("anna");
            client.Command("Maker.Become", ("level", 30));
            client.Command("MonsterHunts.Call");
            client.Send(
                new MonsterStartFishingRequest
                {
                    fisheryId = water,
                    voucherId = "TICKET",
                    voucherAmount = 1,
                }
            );
            server.Clock.Advance(60);
            var end = client.Ask<MonsterFinishFishingReply>(
                new MonsterFinishFishingRequest { fisheryId = water, dmgDealt = 2000 }
            );
            Assert.Equal(MonsterFinishFishingReply.Status.SUCCESS, end.status);
        }
        var bytes = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var next = ProtoMessage.Parse<GameModelProto>(bytes);
        next.monsterTable.RemoveAll(monster => monster.fisheryId == water);
        next.monsterSpotTable.RemoveAll(spot => spot.id == water);
        next.fisheryPowerSettingsTable.RemoveAll(each => each.fisheryId == water);
        server.Restart(new GameContent(next));
        for (int week = 0; week < 5; week++)
        {
            server.Clock.Advance(7 * 24 * 3600);
            using var client = server.Connect();
            client.LogIn("anna");
        }
        Assert.DoesNotContain(server.Log, line => line.StartsWith("BoatSeasons") || line.StartsWith("MonsterHunts"));
    }

    /// <summary>A pack with a later water can be taken away, and put back.</summary>
    [Fact]
    public void Who_has_fished_in_a_water_goes_on_there_when_it_is_back()
    {
        using var server = new PlayedServer(typeof(PlayersFileTest).Assembly);
        PlayerInfo before;
        using (var client = server.Connect())
        {
            client.LogIn("anna");
            client.Command("Maker.Become", ("level", 30));
            before = client.LogIn("anna").playerInfo!;
        }
        var water = before.fisheries[^1].fisheryId!;
        Assert.NotEmpty(before.fisheries[^1].caughtFish);

        var bytes = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var without = ProtoMessage.Parse<GameModelProto>(bytes);
        without.fisheryTable.RemoveAll(each => each.id == water);
        without.rodTable.RemoveAll(rod => rod.fishery == water);
        without.vanityCardBackgroundTable.RemoveAll(each => each.id == $"view-{water}");
        server.Restart(new GameContent(without));
        using (var client = server.Connect())
            Assert.DoesNotContain(client.LogIn("anna").playerInfo!.fisheries, each => each.fisheryId == water);

        server.Restart(PlayedServer.Content);
        using var later = server.Connect();
        later.LogIn("anna");
        // A water that has come opens with what is due.
        later.Heard.Clear();
        var back = later.LogIn("anna").playerInfo!;
        Assert.DoesNotContain(later.Heard, message => message is UnlockedFisheryMessage);
        Assert.Equal(Describe(before), Describe(back));

        static string Describe(PlayerInfo info) =>
            string.Join(
                '|',
                info.fisheries.Select(each => $"{each.fisheryId}: {string.Join(',', each.caughtFish)}").Order()
            )
            + string.Join('|', info.backpack!.rods.Select(rod => rod.rodInstanceInfo!.instanceId).Order())
            + info.lastUnlockedFishery;
    }
}
