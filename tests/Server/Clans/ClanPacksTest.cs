using System.Globalization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Tests.Clans;

/// <summary>Designs that give packs to clans in place of the chest.</summary>
public sealed class ClanPacksTest : IDisposable
{
    const double Day = 24 * 3600;
    readonly PlayedServer played = new(typeof(ClanPacksTest).Assembly);

    public void Dispose() => played.Dispose();

    /// <summary>From tomorrow on for three days; two more to open it.</summary>
    GameContent Design()
    {
        var root = ProtoMessage.Parse<GameModelProto>(
            File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"))
        );
        root.clanSettings!.clanPackEnabled = true;
        root.clanPacks.Add(
            new()
            {
                id = "fish",
                goalType = "CATCH_FISH",
                clanPackGoalParams = { "fish_rarity=COMMON,RARE,EPIC" },
                approachingDate = Date(0),
                activeStart = Date(1),
                activeEnd = Date(4),
                expirationDate = Date(6),
                goalIconAssetBundleEntry = new(),
                clanPackLevels = { Level(0, 40), Level(1, 80), Level(2, 200) },
            }
        );
        return new(root);

        DateProto Date(int days) =>
            new()
            {
                date = played
                    .Clock.GetUtcNow()
                    .AddDays(days)
                    .ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture),
            };
        static ClanPackLevelProto Level(int level, double needs) =>
            new()
            {
                level = level,
                boosterId = "pack.small",
                requiredAmount = needs,
                largeIconAssetBundleEntry = new(),
            };
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_has_helped_gets_a_pack_once_opened_or_not(bool opens)
    {
        played.Restart(Design());
        using var client = played.Connect();
        client.LogIn("anna");
        client.Command("Maker.Become", ("level", "20"));
        client.Command("Membership.Join", ("clan", "2"));
        Assert.Null(client.Ask<GetMyClanInfoReply>(new GetMyClanInfoRequest()).chest);
        Assert.Equal(ClanPackInfo.ClanPackStatus.APPROACHING, Pack(client).status);
        played.Clock.Advance(1.1 * Day);
        Assert.Equal((ClanPackInfo.ClanPackStatus.ACTIVE, 0), (Pack(client).status, Pack(client).currentLevel));
        Assert.NotEqual(OpenClanPackReply.ClanPackClaimStatus.OK, Open(client).status);
        client.Command("ClanPacks.Bring", ("amount", "5"));
        played.Clock.Advance(3 * Day);
        var ready = Pack(client);
        Assert.Equal(ClanPackInfo.ClanPackStatus.READY_TO_OPEN, ready.status);
        Assert.InRange(ready.currentLevel, 1, 2);
        Assert.True(ready.currentAmount > 5, "nobody else has brought anything");
        if (opens)
        {
            Assert.NotNull(Open(client).reward);
            Assert.Equal(OpenClanPackReply.ClanPackClaimStatus.ERROR_PACK_ALREADY_OPENED, Open(client).status);
        }
        played.Clock.Advance(3 * Day);
        client.Send(new RefreshRequest());
        int granted = client.Heard.OfType<GivenFishRewardMessage>().Count(each => each.rewards!.source == "ClanPack");
        Assert.Equal(opens ? 0 : 1, granted);
    }

    static ClanPackInfo Pack(BareClient client) =>
        client
            .Send(new RefreshClanPacksNotification())
            .Concat(client.Send(new RefreshRequest()))
            .OfType<ClanPacksRefreshedNotification>()
            .Last()
            .clanPacks.Single();

    static OpenClanPackReply Open(BareClient client) =>
        client.Ask<OpenClanPackReply>(new OpenClanPackRequest { packId = "fish" });
}
