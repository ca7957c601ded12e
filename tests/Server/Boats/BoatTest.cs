using System.Text.Json;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Boats;
using Tarnhook.Server.Tests.Gear;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests.Boats;

public sealed class BoatTest : IDisposable
{
    const string Water = "lake";
    readonly PlayedServer played = new(typeof(BoatTest).Assembly);

    public void Dispose() => played.Dispose();

    static List<FisheryPowerNotification> Powers(BareClient client) =>
        client.Heard.OfType<FisheryPowersNotification>().Last().fisheries;

    [Theory]
    [InlineData(15, false)]
    [InlineData(16, true)]
    public void Who_has_come_far_enough_has_a_boat_in_each_of_his_waters(int level, bool hasBoats)
    {
        using var client = played.Enter(level);
        client.Ask<MyProfileReply>(new MyProfileRequest());
        Assert.Equal(hasBoats, client.Heard.OfType<FisheryPowersNotification>().Any());
        var boat = client.Ask<GetBoatInfoReply>(new GetBoatInfoRequest { fisheryId = Water }).boatInfo;
        Assert.Equal(hasBoats ? "boat-lake" : null, boat?.skinId);
        if (hasBoats)
            Assert.Equal(
                ["fjord", "lake", "reef", "river"],
                Powers(client).Select(each => each.scores!.fisheryId).Order()
            );
    }

    [Fact]
    public void A_better_lure_makes_its_water_stronger_and_no_other()
    {
        using var world = Open(out var player);
        var before = player.Boats.Fleet[Water].Points.Values.Sum();
        player.LureBox.Add("roach.lure", 500);
        player.Wallet.Add(Account.Wallet.Coins, 900_000);
        player.LureBox.Upgrade("roach.lure", "coins");
        var change = Assert.Single(player.Commit().OfType<FisheryPowerChangeNotification>());
        Assert.Equal(
            (Water, before, before + 10),
            (change.score!.fisheryId, change.prevScore!.total, change.score.total)
        );
    }

    /// <summary>At level 20, without a client.</summary>
    World Open(out State.Player player)
    {
        var world = new World(PlayedServer.Content, played.Folder + "/alone", new HandClock(), new(7), _ => { }, []);
        player = world.PlayerOf("anna");
        player.Part<Developers.Maker>().Become(20);
        player.Commit();
        player.Beat();
        player.Greet();
        return world;
    }

    [Fact]
    public void A_design_says_what_makes_strong_in_a_water_and_what_comes_of_it()
    {
        using var world = new World(
            OtherDesign.Content,
            played.Folder + "/other",
            new HandClock(),
            new(7),
            _ => { },
            []
        );
        var player = world.PlayerOf("anna");
        player.Part<Developers.Maker>().Become(30);
        Assert.DoesNotContain(FisheryPowerFactorScore.Factor.RODS, player.Boats.Of(OtherBoats.Water).Points.Keys);
        Assert.Contains(FisheryPowerFactorScore.Factor.RODS, player.Boats.Of(Water).Points.Keys);
        player.Boats.Strengthen(OtherBoats.Water, 10);
        var lure = world.Content.Lures.First(each => each.fisheryId == OtherBoats.Water);
        Assert.Equal(0, player.Boats.Bonus(Bonus.Weight, lure));
        Assert.InRange(player.Boats.Bonus(Bonus.ComboZone, lure), .01f, 1);
        Assert.InRange(player.Boats.Bonus(Bonus.Bait, lure), OtherBoats.Baits, 1);
    }

    [Fact]
    public void Each_step_brings_its_present_once_and_every_second_one_something_to_build()
    {
        using var client = played.Enter(level: 20);
        client.Command("Boats.Strengthen", [("water", Water), ("step", 10)]);
        client.Command("Boats.Strengthen", [("water", Water), ("step", 10)]);
        var presents = client
            .Heard.OfType<GivenFishRewardMessage>()
            .Select(each => each.rewards!)
            .Where(each => each.source == "Boats")
            .SelectMany(each => each.mainPart!.vanityItems)
            .Select(each => each.id)
            .ToList();
        Assert.Distinct(presents);
        Assert.Equal(2, presents.Intersect(["boat-lake-gold", "boat-lake-second"]).Count());

        // One after the other, each with a part of its own.
        Build(client, 2, "cabin");
        Build(client, 1, "cabin");
        Assert.Empty(Boat(client).parts);
        Build(client, 1, "lamps");
        Build(client, 1, "lantern");
        Build(client, 2, "awning");
        Assert.Equal(["lamps", "awning"], Boat(client).parts);
        Assert.Equal(2, Boat(client).level);
    }

    [Fact]
    public void An_upgrade_that_offers_no_parts_can_be_built_like_any_other()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes")).Root;
        design.boatTable.ForEach(boat => boat.upgrades[0].parts.Clear());
        using var other = new PlayedServer(typeof(BoatTest).Assembly, new GameContent(design));
        using var client = other.Enter(level: 20);
        client.Command("Boats.Strengthen", [("water", Water), ("step", 10)]);
        Build(client, 1, "");
        Build(client, 2, "awning");
        Assert.Equal(["awning"], Boat(client).parts);
        Assert.Equal(2, Boat(client).level);
        Assert.NotEmpty(
            client.Ask<FisheryPowerRankingReply>(new FisheryPowerRankingRequest { fisheryId = Water }).ranking
        );
    }

    static void Build(BareClient client, int level, string part) =>
        client.Send(
            new BoatUpgradeRequest
            {
                fisheryId = Water,
                level = level,
                partId = part,
            }
        );

    static BoatGeneralInfo Boat(BareClient client) =>
        client.Ask<GetBoatInfoReply>(new GetBoatInfoRequest { fisheryId = Water }).boatInfo!;

    [Fact]
    public void Nobody_paints_a_boat_with_what_he_has_not_won()
    {
        using var client = played.Enter(level: 20);
        client.Send(new SetBoatSkinRequest { fisheryId = Water, skinId = "boat-lake-gold" });
        client.Send(new SetBoatSkinRequest { fisheryId = Water, skinId = "boat-reef" });
        Assert.Equal("boat-lake", Boat(client).skinId);
        client.Command("Boats.Strengthen", [("water", Water), ("step", 10)]);
        client.Command("Looks.AddAll");
        client.Send(new SetBoatSkinRequest { fisheryId = Water, skinId = "boat-lake-gold" });
        Place(("sticker-lake-star", 0), ("sticker-lake-rod", 2));
        Assert.Equal("boat-lake-gold", Boat(client).skinId);
        // The same one twice, one of another boat, and a place that there is not.
        Place(("sticker-lake-star", 0), ("sticker-lake-star", 1));
        Place(("sticker-reef-star", 0));
        Place(("sticker-lake-star", 3));
        Assert.Equal([0, 2], Boat(client).stickers.Select(each => each.index));

        void Place(params (string Id, int Index)[] stickers)
        {
            var request = new SetBoatStickerRequest { fisheryId = Water };
            request.stickers.AddRange(
                stickers.Select(each => new StickerPlacement { stickerId = each.Id, index = each.Index })
            );
            client.Send(request);
        }
    }

    [Theory]
    [InlineData("Lady Perch", "Lady Perch")]
    [InlineData("  Luna ", "Luna")]
    [InlineData("123456789012", "123456789012")]
    [InlineData("1234567890123", "")]
    [InlineData("   ", "")]
    [InlineData("a\nb", "")]
    [InlineData("Fuck", "")]
    public void A_name_fits_the_hull_and_can_be_read_by_anybody(string name, string expected)
    {
        using var client = played.Enter(level: 20);
        var reply = client.Ask<SetBoatNameReply>(new SetBoatNameRequest { fisheryId = Water, name = name });
        Assert.Equal(expected != "", reply.success);
        Assert.Equal(expected, Boat(client).name);
    }

    [Theory]
    [InlineData("en-US")]
    [InlineData("de-DE")]
    [InlineData("ar-AE")]
    public void Boats_of_the_crowd_have_a_name_in_each_language_that_fits_the_hull(string language)
    {
        var root = AppContext.BaseDirectory;
        while (!Directory.Exists(Path.Combine(root, "texts")))
            root = Path.GetDirectoryName(root)!;
        using var texts = JsonDocument.Parse(File.ReadAllText(Path.Combine(root, "texts", language, "boats.json")));
        for (int i = 0; i < 24; i++)
            Assert.InRange(texts.RootElement.GetProperty(BoatShow.NameAt(i)[1..]).GetString()!.Length, 1, 12);
    }

    [Fact]
    public void Power_makes_the_fish_of_its_water_heavier_and_the_skill_of_the_boat_adds_to_it()
    {
        using var world = Open(out var player);
        var lure = PlayedServer.Content.Lures["roach.lure"];
        var other = PlayedServer.Content.Lures["reef.lure"];
        float elsewhere = player.Boats.Bonus(Bonus.ComboZone, other);
        Assert.Throws<RefusedException>(() => player.SkillBook.Learn(Water, "skill.boat", buysMissing: true));
        player.Boats.Strengthen(Water, 10);
        Assert.Equal(.09f, player.Boats.Bonus(Bonus.ComboZone, lure), 4);
        Assert.Equal(.18f, player.Boats.Bonus(Bonus.Bait, lure), 4);
        player.SkillBook.Learn(Water, "skill.boat", buysMissing: true);
        Assert.Equal(.09f * 1.15f, player.Boats.Bonus(Bonus.ComboZone, lure), 4);
        Assert.Equal(elsewhere, player.Boats.Bonus(Bonus.ComboZone, other));
    }

    [Fact]
    public void A_factor_is_paid_once()
    {
        using var client = played.Enter(level: 60);
        client.Ask<MyProfileReply>(new MyProfileRequest());
        var done = Powers(client).Single(each => each.scores!.fisheryId == Water).scores!.factors;
        Assert.True(done.Single(each => each.factor == FisheryPowerFactorScore.Factor.LURES).score >= 800);
        Assert.Equal("sticker-lake-lure", Claim("LURES")?.mainPart!.vanityItems.Single().id);
        Assert.Null(Claim("LURES"));
        Assert.Null(Claim("SKILLS"));

        ClaimableReward? Claim(string factor) =>
            client
                .Ask<ClaimFisheryPowerFactorRewardReply>(
                    new ClaimFisheryPowerFactorRewardRequest { fisheryId = Water, factorRewardId = factor }
                )
                .reward;
    }

    [Fact]
    public void Others_in_the_ranking_show_boats_as_strong_as_they_are()
    {
        using var client = played.Enter(level: 30);
        var reply = client.Ask<FisheryPowerRankingReply>(new FisheryPowerRankingRequest { fisheryId = Water });
        Assert.Equal(reply.ranking.OrderByDescending(each => each.points), reply.ranking);
        Assert.Contains(reply.ranking, each => each.place == reply.myPlace && each.points == reply.myScore);
        Assert.True(reply.timeToEnd > 0);
        Assert.All(reply.ranking, each => Assert.Equal(Water, each.playerInfo!.boatInfo!.fisheryId));
        Assert.True(
            reply.ranking[0].playerInfo!.boatInfo!.parts.Count >= reply.ranking[^1].playerInfo!.boatInfo!.parts.Count
        );
    }
}
