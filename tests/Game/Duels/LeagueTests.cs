using Tarnhook.Content;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Duels;

public sealed class LeagueTests : IDisposable
{
    public void Dispose() => LiveContent.Reset();

    static LeagueProto League(string id, int trophies) =>
        new()
        {
            id = id,
            pointRange = new() { min = trophies, max = trophies + 99 },
            clanLureRequests = new()
            {
                limitsPerRarity =
                {
                    new()
                    {
                        id = RarityEnumProto.RARE,
                        requestAmount = 0,
                        oneTimeLimit = 2,
                    },
                },
            },
        };

    [Fact]
    public void Leagues_are_counted_by_their_trophies_whatever_their_order()
    {
        var content = ShippedContent.Read();
        content.leagueTable.Clear();
        content.leagueTable.AddRange([League("sea", 300), League("pond", 0), League("lake", 100)]);
        LiveContent.Init(content);

        Assert.Equal(["pond", "lake", "sea"], LiveContent.Leagues.Select(league => league.Id));
        Assert.Equal([1, 2, 3], LiveContent.Leagues.Select(league => league.Number));
        Assert.Equal("sea", Assert.Single(LiveContent.Leagues, league => league.IsHighestLeague).Id);
        Assert.Null(LiveContent.GetLeague("pond").MinimalFishery);
        // A limit of none is no right to ask, though it says how much one might give.
        Assert.False(LiveContent.GetLeague("pond").CanRequestLure(LureRarity.RARE));
        Assert.Equal(2, LiveContent.GetLeague("pond").GetRequestLimit(LureRarity.RARE).OneTimeLimit);
    }
}
