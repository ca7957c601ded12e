using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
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

    [Fact]
    public void A_broken_file_is_set_aside_and_the_game_goes_on()
    {
        using (var client = played.Connect())
            client.LogIn("anna");
        played.Server.Dispose();
        File.WriteAllText(Path.Combine(played.Folder, "players.db"), new string('?', 5000));
        played.Restart();
        using var later = played.Connect();
        Assert.Equal(1, later.LogIn("anna").playerInfo!.generalInfo!.level);
        Assert.True(File.Exists(Path.Combine(played.Folder, "players.db.broken")));
        Assert.Contains(played.Log, line => line.Contains("unreadable"));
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
