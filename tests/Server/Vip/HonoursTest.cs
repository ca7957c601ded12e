using Tarnhook.Protocol;
using Tarnhook.Rules.Vip;

namespace Tarnhook.Server.Tests.Vip;

/// <summary>A guest of honour as clients see him: by what he spends, and by the time that passes.</summary>
public sealed class HonoursTest : IDisposable
{
    const double Day = 24 * 3600;
    readonly PlayedServer played = new(typeof(HonoursTest).Assembly);

    public void Dispose() => played.Dispose();

    [Fact]
    public void Spending_leads_from_tier_to_tier_and_each_says_welcome_once()
    {
        var client = played.LogIn();
        client.Command("Maker.Become", ("level", "8"));
        played.Clock.Advance(1);
        Spend(client);
        // The points count from the start, but nobody is a guest before his level.
        Assert.Equal(200, Vip(client).points);
        Assert.Equal("", Vip(client).vipTierId);

        client.Command("Maker.Become", ("level", "16"));
        played.Clock.Advance(1);
        Assert.Equal("vip2", Vip(client).vipTierId);
        Assert.Equal(["vip1", "vip2"], Welcomes(client));

        client.Command("Honours.Add", ("points", "900"));
        played.Clock.Advance(1);
        Assert.Equal("vip4", Vip(client).vipTierId);
        Assert.Equal(30 * 24 * 3600, Vip(client).secondsLeft, 5d);
        Assert.Equal(["vip1", "vip2", "vip3", "vip4"], Welcomes(client));

        // Who comes back after three months has lost one tier, and with a few pearls it is his again, without a gift.
        client.Dispose();
        played.Restart();
        played.Clock.Advance(90 * Day);
        client = played.LogIn();
        Assert.Single(client.Heard.OfType<VipTierDemotionMessage>());
        Assert.Equal("vip3", Vip(client).vipTierId);
        Assert.False(Vip(client).secondsLeftSpecified);
        client.Command("Honours.Add", ("points", "5"));
        played.Clock.Advance(1);
        Assert.Equal("vip4", Vip(client).vipTierId);
        Assert.Empty(client.Heard.OfType<VipTierPromotionMessage>());
        client.Dispose();
    }

    [Fact]
    public void Whoever_spends_now_and_then_keeps_a_tier_that_could_be_lost()
    {
        using var client = played.LogIn();
        client.Command("Maker.Become", ("level", "20"));
        client.Command("Honours.Add", ("points", "1000"));
        for (int week = 0; week < 10; week++)
        {
            played.Clock.Advance(7 * Day);
            client.Command("Honours.Add", ("points", "1"));
        }
        Assert.Equal("vip4", Vip(client).vipTierId);
    }

    [Fact]
    public void Bonuses_lie_on_top_of_rewards_and_are_counted()
    {
        using var client = played.LogIn();
        client.Command("Maker.Become", ("level", "20"));
        client.Command("Honours.Add", ("points", "1000"));
        played.Clock.Advance(1);
        var before = Vip(client);
        client.Command("RewardBook.Grant", ("pack", "name"), ("source", "Test"));
        var reward = client.Heard.OfType<GivenFishRewardMessage>().Last().rewards!;
        var coins = reward.mainPart!.resources.Single(each => each.type!.id == "SOFT_CURRENCY").amount;
        var more = reward.mainPart.vipResources.Single().amount;
        Assert.Equal(coins * 4 / 100, more, 1d);
        client.Send(new ClaimRewardPartRequest { rewardId = reward.id, partId = reward.mainPart.id });
        Assert.Equal(more, Coins(Vip(client)) - Coins(before));

        static int Coins(VipTier info) => (int)info.resources.Single(each => each.type!.id == "SOFT_CURRENCY").value;
    }

    [Theory]
    [InlineData(100, 1.1f, 110)]
    [InlineData(99, 1.01f, 100)]
    [InlineData(150, 1.25f, 188)]
    public void Points_are_rounded_up(int spent, float multiplier, int points) =>
        Assert.Equal(points, VipPoints.For(spent, multiplier));

    void Spend(BareClient client)
    {
        client.Command("Wallet.Add", ("resource", "HARD_CURRENCY"), ("amount", "200"));
        client.Send(new BattlePassBuyGoldPassRequest { battlePassId = "season", singlePriceModelId = "pearls" });
    }

    static IEnumerable<string?> Welcomes(BareClient client) =>
        client.Heard.OfType<VipTierPromotionMessage>().SelectMany(each => each.rewards).Select(each => each.vipTierId);

    static VipTier Vip(BareClient client)
    {
        client.Send(new BattlePassRefreshRequest { battlePassId = "season" });
        return client
            .Heard.Select(message => (message as MyProfileReply)?.playerInfo ?? message as PlayerInfo)
            .Last(info => info?.vipTier != null)!
            .vipTier!;
    }
}
