using Tarnhook.Protocol;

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

    static int Copies(BareClient client, string lure) =>
        (int)
            client
                .Heard.Select(message => (message as MyProfileReply)?.playerInfo ?? message as PlayerInfo)
                .SelectMany(info => info?.backpack?.lures ?? [])
                .Last(each => each.id == lure)
                .amount;
}
