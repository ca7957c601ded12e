using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Tests.Gear;

public sealed class MagicItemTest : IDisposable
{
    readonly PlayedServer played = new(typeof(MagicItemTest).Assembly);

    public void Dispose() => played.Dispose();

    [Fact]
    public void It_brings_copies_of_the_chosen_lure_once()
    {
        using var client = played.Enter(level: 20);
        client.Command("RewardBook.Grant", ("pack", "level.25"), ("source", "Test"));
        var reward = client.Last<GivenFishRewardMessage>().rewards!;
        var item = Assert.Single(reward.magicItems).magicItems.Single();
        client.Send(new MagicItemChoiceRequest { magicItemId = item.id });
        var choice = client.Last<MagicItemChoiceReply>();
        Assert.NotEmpty(choice.lureIds);
        var lure = choice.lureIds[^1];
        int before = Copies(client, lure);
        for (int i = 0; i < 2; i++)
            client.Send(
                new ClaimRewardPartRequest
                {
                    rewardId = reward.id,
                    partId = reward.magicItems[0].id,
                    magicItemChoice = new() { chosenMagicItemLureId = lure },
                }
            );
        Assert.Equal(before + (int)choice.newAmount, Copies(client, lure));
    }

    [Fact]
    public void The_best_one_makes_the_lure_better_for_nothing()
    {
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        content.Root.magicItemTable.ForEach(item => item.isInstaUpgrade = true);
        played.Restart(content);
        using var client = played.Enter(level: 20);
        client.Command("RewardBook.Grant", ("pack", "level.25"), ("source", "Test"));
        var reward = client.Last<GivenFishRewardMessage>().rewards!;
        client.Send(new MagicItemChoiceRequest { magicItemId = reward.magicItems[0].magicItems.Single().id });
        var lure = client.Last<MagicItemChoiceReply>().lureIds[0];
        var (level, coins) = (Lure(client, lure).level, client.Own("SOFT_CURRENCY"));
        client.Send(
            new ClaimRewardPartRequest
            {
                rewardId = reward.id,
                partId = reward.magicItems[0].id,
                magicItemChoice = new() { chosenMagicItemLureId = lure },
            }
        );
        Assert.Equal((level + 1, 1u), (Lure(client, lure).level, Lure(client, lure).amount));
        Assert.Equal(coins, client.Own("SOFT_CURRENCY"));
    }

    static int Copies(BareClient client, string lure) => (int)Lure(client, lure).amount;

    static Lure Lure(BareClient client, string lure) =>
        client
            .Heard.Select(message => (message as MyProfileReply)?.playerInfo ?? message as PlayerInfo)
            .SelectMany(info => info?.backpack?.lures ?? [])
            .Last(each => each.id == lure);
}
