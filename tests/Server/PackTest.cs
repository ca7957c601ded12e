using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Tests;

public sealed class PackTest : IDisposable
{
    private const string Growing = "eel.lure";
    private readonly PlayedServer played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void CardsComeForLuresThatWantThemAndThenCoins()
    {
        var design = ProtoMessage.Parse<GameModelProto>(
            File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"))
        );
        foreach (var lure in design.lureTable.Where(lure => lure.id != Growing))
            lure.listOfUpgrades.Clear();
        played.Restart(new GameContent(design));
        using var client = played.Connect();
        client.LogIn("anna");

        var owned = new HashSet<string>();
        ClaimableReward reward = new();
        for (int pack = 0; pack < 20; pack++)
        {
            played.Clock.Advance(5 * 3600);
            reward = client.Ask<ClaimFreeRewardReply>(new ClaimFreeRewardRequest()).reward!;
            client.Send(new ClaimRewardPartRequest { rewardId = reward.id, partId = reward.boosters[0].id });
            var cards = reward.boosters[0].lures.ConvertAll(lure => lure.id!);
            Assert.All(cards, id => Assert.True(id == Growing || !owned.Contains(id), $"another {id}"));
            owned.UnionWith(cards);
        }
        Assert.Contains(Growing, owned);
        Assert.Empty(reward.boosters[0].lures);
        Assert.True(reward.boosters[0].resources.Single().amount > 0);
    }
}
