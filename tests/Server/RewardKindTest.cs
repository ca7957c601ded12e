using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Tests;

public sealed class RewardKindTest
{
    /// <summary>Those that are turned into something else when a reward is made, or that no reward holds.</summary>
    static readonly PackElementTypeEnumProto[] others =
    [
        PackElementTypeEnumProto.BOOSTER_PE,
        PackElementTypeEnumProto.ROD_PE,
        PackElementTypeEnumProto.RANDOM_LURES_PE,
        PackElementTypeEnumProto.FORTUNE_WHEEL_PE,
        PackElementTypeEnumProto.LINES_SUPPLY_PE,
    ];

    [Fact]
    public void Whatever_the_design_gives_is_shown_given_once_and_kept()
    {
        var design = ProtoMessage.Parse<GameModelProto>(
            File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"))
        );
        var all = new PackProto { id = "all" };
        foreach (var kind in Enum.GetValues<PackElementTypeEnumProto>().Except(others))
            all.packElements.Add(
                new()
                {
                    packElementType = kind,
                    id = "thing",
                    amount = 2,
                }
            );
        design.packTable.Add(all);
        using var played = new PlayedServer(typeof(RewardKindTest).Assembly, new GameContent(design));
        using (var client = played.Connect())
        {
            client.LogIn("anna");
            client.Send(
                new SendDebugCommandRequest
                {
                    id = "RewardBook.Grant",
                    parameterValues =
                    {
                        new() { id = "pack", value = "all" },
                    },
                }
            );
            var reward = client.Heard.OfType<GivenFishRewardMessage>().Single().rewards!;
            Assert.Equal(10, reward.mainPart!.vanityItems.Count);
            for (int time = 0; time < 2; time++)
                client.Ask<ClaimRewardPartReply>(new ClaimRewardPartRequest { rewardId = reward.id, partId = 1 });
            Assert.Empty(client.Heard.OfType<ServerError>());
        }
        played.Server.Dispose();
        using var world = new World(new GameContent(design), played.Folder, played.Clock, new(1), _ => { }, []);
        var kept = world.PlayerOf("anna").Belongings;
        Assert.Equal(2, kept[PackElementTypeEnumProto.GEAR_PE, "thing"]);
    }

    /// <summary>Some looks can be had in two ways.</summary>
    [Fact]
    public void An_achievement_brings_a_chest_in_place_of_a_look_that_he_has()
    {
        using var played = new PlayedServer();
        using var world = new World(PlayedServer.Content, played.Folder + "/club", played.Clock, new(1), _ => { }, []);
        var anna = world.PlayerOf("anna");
        anna.AchievementBook.Progress["fish"] = 10;
        anna.Looks.AddAll();
        var reward = anna.AchievementBook.Claim("fish")!;
        Assert.Empty(reward.mainPart!.vanityItems);
        Assert.Contains(reward.boosters, pack => pack.boosterInfo!.boosterId == "pack.chest");
    }
}
