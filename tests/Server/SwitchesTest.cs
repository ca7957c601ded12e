using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Balance;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests;

/// <summary>What a design has off comes to nobody, and what it has several of comes in turn.</summary>
public sealed class SwitchesTest
{
    /// <summary>Of each place of the main screen one is always on.</summary>
    static readonly string[][] places =
    [
        ["hunt", "flash", "trip", "derby"],
        ["championship", "monsters", "arena", "cup"],
        ["wheel", "slots", "bonanza", "bingo"],
        ["royale", "survival", "happy-hours", "little-shop", "challenge"],
    ];

    static EventProto Event(GameModelProto design, string id) =>
        design.reventTable.Find(each => each.id == id)!.@event!;

    static readonly (string Feature, Action<GameModelProto> Off)[] switches =
    [
        ("hunt", design => design.bossHuntSettings!.enabled = false),
        ("hunt", design => design.bossHuntTable.ForEach(each => each.enabled = false)),
        ("trip", design => design.fishingTripSettings!.enabled = false),
        ("trip", design => design.fishingTripTable.ForEach(each => each.enabled = false)),
        ("flash", design => Event(design, "flash").enabled = false),
        ("derby", design => Event(design, "derby").enabled = false),
        ("monsters", design => design.monsterSettings!.enabled = false),
        ("arena", design => design.arenaGlobalSettings!.enabled = false),
        ("arena", design => design.arenaTable.ForEach(each => each.enabled = false)),
        ("cup", design => design.cupSettings!.enabled = false),
        (
            "wheel",
            design =>
                design.fortuneWheelScheduleTable.AddRange(
                    design.fortuneWheelTable.Select(each => new FortuneWheelScheduleProto
                    {
                        chain = each.id,
                        enabled = false,
                    })
                )
        ),
        ("slots", design => design.slotMachineSettings!.enabled = false),
        ("bonanza", design => design.bonanzaEventTable.ForEach(each => each.enabled = false)),
        ("bingo", design => design.bingoSettings!.enabled = false),
        ("little-shop", design => design.standaloneShopTable.ForEach(each => each.enabled = false)),
        (
            "happy-hours",
            design => (design.happyHourSettings!.enabled, design.buffMeterSettings!.enabled) = (false, false)
        ),
    ];

    [Fact]
    public void What_is_off_never_comes_and_something_else_has_its_days()
    {
        foreach (var (feature, off) in switches)
        {
            var folder = Directory.CreateTempSubdirectory("tarnhook-switches-");
            // A Monday.
            var clock = new HandClock(new(2030, 6, 3, 12, 0, 0, TimeSpan.Zero));
            using (
                var world = new World(OtherDesign.With(off), folder.FullName, clock, new SeededDice(1), _ => { }, [])
            )
            {
                var player = world.PlayerOf("anna");
                (player.Profile.Level, player.Membership.Clan) = (30, 1);
                for (int day = 0; day < 28; day++, clock.Advance(24 * 3600))
                    foreach (var place in places)
                    {
                        var on = place.Where(each =>
                            Calendar.For(player, each).Any(run => world.Days.Latest(run, world.Now).IsOn(world.Now))
                        );
                        Assert.True(on.Any(), $"without {feature} nothing is on instead of it on day {day}");
                        Assert.DoesNotContain(feature, on);
                    }
            }
            folder.Delete(recursive: true);
        }
    }

    [Fact]
    public void Who_is_in_the_middle_of_it_can_end_it_and_has_his_prizes()
    {
        using var played = new PlayedServer(typeof(GameContent).Assembly);
        string id;
        using (var client = played.Enter(30))
        {
            client.Command("BossHunts.Call");
            id = client.Last<BossHuntInfoNotification>().infos.Single().bossHuntId!;
            client.Command("BossHunts.GivePoints", ("points", 1000));
        }
        played.Restart(OtherDesign.With(design => design.bossHuntSettings!.enabled = false));
        using var back = played.LogIn();
        Assert.Equal(id, back.Last<BossHuntInfoNotification>().infos.Single().bossHuntId);
        back.Heard.Clear();
        played.Clock.Advance(3 * 24 * 3600);
        back.Send(new RefreshRequest());
        Assert.Contains(back.Heard.OfType<BossHuntRankingRewardNotification>(), each => each.score == 1000);
        for (int day = 0; day < 14; day++, played.Clock.Advance(24 * 3600))
            back.Send(new RefreshRequest());
        Assert.All(
            back.Heard.OfType<BossHuntInfoNotification>().SelectMany(each => each.infos),
            each => Assert.Equal(id, each.bossHuntId)
        );
    }

    [Fact]
    public void Clans_meet_also_where_their_leagues_are_off()
    {
        using var played = new PlayedServer(
            typeof(GameContent).Assembly,
            OtherDesign.With(design => design.clanSeasonLeaguesSettings!.enabled = false)
        );
        using var client = played.Enter(30);
        client.Command("Membership.Join", ("number", 1));
        for (int day = 0; day < 9; day++, played.Clock.Advance(24 * 3600))
        {
            client.Send(FirstHourTest.Success(0.5f));
            Assert.NotEmpty(client.Ask<ClanEventsReply>(new ClanEventsRequest()).infos);
        }
        Assert.DoesNotContain(client.Heard.OfType<ClanSeasonNotification>(), each => each.season != null);
        Assert.Empty(client.Heard.OfType<ClanSeasonEndedNotification>());
        Assert.DoesNotContain(played.Log, line => line.Contains(" failed"));
    }

    static T Again<T>(List<T> rows, Action<T> change)
        where T : ProtoMessage, new()
    {
        var other = ProtoMessage.Parse<T>(rows[0].ToBytes());
        change(other);
        rows.Add(other);
        return other;
    }

    [Fact]
    public void Several_take_turns_and_each_keeps_to_what_is_its_own()
    {
        const string Other = "other";
        var design = OtherDesign.With(design =>
        {
            Again(design.bonanzaRoundDifficultyListTable, each => each.id = Other)
                .entries.ForEach(ladder => ladder.id = Other);
            Again(design.bonanzaEventTable, each => (each.id, each.roundDifficultyListId) = (Other, Other));
            Again(design.battleRoyaleTable, each => each.id = Other);
            Again(design.survivalSkirmishTable, each => (each.id, each.lives) = (Other, 7));
            Again(design.freeRewardTable, each => each.id = Other);
        });
        using var played = new PlayedServer(typeof(GameContent).Assembly, design);
        using var client = played.Enter(30);
        client.Command("Wallet.Add", ("resource", "default"), ("amount", 100));
        for (int day = 0; day < 21; day++, played.Clock.Advance(24 * 3600))
        {
            client.Send(new ClaimFreeRewardRequest());
            client.Send(new BonanzaRoundStartRequest { eventId = Other });
        }
        var heard = client.Heard;
        var root = design.Root;
        Equal(
            root.bonanzaEventTable.Select(each => each.id),
            heard.OfType<BonanzaEventAvailabilityNotification>().Select(each => each.availability!.eventId)
        );
        Equal(
            root.battleRoyaleTable.Select(each => each.id),
            heard.OfType<CurrentBattleRoyale>().Select(each => each.id)
        );
        Equal(
            root.survivalSkirmishTable.Select(each => each.id),
            heard.OfType<CurrentSurvival>().Select(each => each.info?.id)
        );
        Equal(
            root.freeRewardTable.Select(each => each.id),
            heard.OfType<PlayerInfo>().Select(each => each.freeReward?.id)
        );
        Assert.Equal(
            Other,
            heard.OfType<BonanzaRoundStartReply>().First(each => each.round != null).round!.difficultyId
        );
        Assert.Equal(7, heard.OfType<CurrentSurvival>().First(each => each.info?.id == Other).info!.livesLeft);

        static void Equal(IEnumerable<string?> all, IEnumerable<string?> seen) =>
            Assert.Equal(all.Order(), seen.Where(id => !string.IsNullOrEmpty(id)).Distinct().Order());
    }
}
