/*
 * Checks the models behind the arena: who is seen in the live updates, what a rod and its bonuses
 * show, which fish are previewed, and which lure belongs to a spot. Most tests feed a model with
 * replies as the server would send them and read its properties back. Others look at the shipped
 * design and texts themselves, so a change of content can break them too. Each test has a
 * PlayedGame of its own, which Dispose ends.
 */
using Tarnhook.Content;
using Tarnhook.Features.Arena;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Arena;

public sealed class ArenaModelTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void Whoever_waits_longest_is_seen_next_and_nobody_twice()
    {
        ArenaLiveUpdateModel live = new();
        live.SetNumberOfVisiblePlayers(2);
        live.Setup([.. new[] { 1, 2, 3 }.Select(id => new PlayerGeneralInfo { playerId = id })], seconds: 10);

        // There are two places, and each player is seen for ten seconds. Players 1 and 2 take the
        // places and 3 has to wait. The second news of 1 gives him no second place, and 4, who was
        // not in the setup, is not seen at any of the checks.
        foreach (var (id, now) in new[] { (1, 0f), (2, 1), (3, 2), (1, 3), (4, 4) })
            live.Update(new() { playerId = id }, now);
        Assert.Equal([1, 2], Seen());

        // Player 1 has been seen since 0 and leaves after ten seconds; his news at 3 did not
        // prolong that. Player 3 moves up.
        live.Update(10.5f);
        Assert.Equal([2, 3], Seen());
        live.Update(20);
        // At 20 player 3 is gone too, so his ten seconds were not counted from the update at 10.5
        // that showed him.
        Assert.Empty(Seen());

        IEnumerable<int> Seen() => live.VisiblePlayers.Select(player => (int)player.PlayerId);
    }

    [Theory]
    [InlineData(.08, 8)]
    [InlineData(.125, 12)]
    [InlineData(.145, 14)]
    [InlineData(.155, 16)]
    public void A_bonus_is_shown_in_whole_per_cent(double share, int shown)
    {
        // The cases around a half go to the even number: 12.5 becomes 12, but 15.5 becomes 16.
        var rarity = LiveContent.ArenaFishRarities.First().Id;
        Assert.Equal(
            shown,
            new ArenaRodBonusModel(new ArenaGearBonus { rarityId = rarity, bonusValue = share }).BonusValue
        );
    }

    [Fact]
    public void The_rod_of_another_arena_has_none_of_the_last_ones_bonuses()
    {
        var rarity = LiveContent.ArenaFishRarities.First().Id;
        ArenaRodAllBonusesModel rod = new();
        rod.Update([Bonus("a", 1), Bonus("b", 3)]);
        // This is the bonus "b" at level 3. The next update leaves out "a" and lowers "b" to 1,
        // which has to change this very object.
        var known = rod.Models.Last();
        rod.Update([Bonus("b", 1)]);
        // Whoever stays is the same, so that it can be seen grow.
        Assert.Same(known, Assert.Single(rod.Models));
        Assert.Equal(1, known.CurrentLevel);

        // There it can be another one by the same name.
        rarity = LiveContent.ArenaFishRarities.Last().Id;
        rod.Update([Bonus("b", 2)]);
        Assert.Equal(2, rod.Of(BonusType.Dps)[^1].CurrentLevel);

        ArenaGearBonus Bonus(string id, int level) =>
            new()
            {
                id = id,
                rarityId = rarity,
                currentLevel = level,
            };
    }

    /// <summary>Another server may have fish, rarities and rods that this game does not know, or tell less of them.</summary>
    [Fact]
    public void What_the_design_lacks_keeps_nothing_else_out_of_an_arena()
    {
        var known = ShippedContent.Read().arenaFishModelTable[0].id;
        // The two lists are joined by the fish's id. The unknown fish is dropped, while the known
        // one stays despite its unknown rarity and takes its catch of 2 from the second list.
        var fish = ArenaFishPreviewModel.Create(
            [new() { fishId = "gone" }, new() { fishId = known, rarityId = "gone" }],
            [new() { fishId = known, catchAmount = 2 }]
        );
        Assert.Equal((known, 2), (Assert.Single(fish).Id, fish[0].CatchAmount.Value));
        ArenaRodModel rod = new();
        rod.Update(
            new ArenaGear
            {
                currentLevel = 3,
                rodAssetsId = "gone",
                bonuses = { new ArenaGearBonus() },
            }
        );
        // Neither the unknown look of the rod nor the empty bonus keeps the level from being taken
        // over, and the bonus itself is still counted.
        Assert.Equal((3, 1), (rod.RodLevel, rod.AllBonuses.Models.Count()));
    }

    [Fact]
    public void Whatever_the_server_says_of_a_cast_tells_whether_the_arena_is_still_on()
    {
        // Each request has its own set of reply codes; ToEnumState brings them down to the one
        // status that the arena knows.
        Assert.Equal(ArenaStatus.Finished, ArenaStartFishingReply.Status.ARENA_TIME_HAS_ENDED.ToEnumState());
        Assert.Equal(ArenaStatus.NotAvailable, ArenaFinishFishingReply.Status.ARENA_LOCKED.ToEnumState());
        Assert.Equal(ArenaStatus.Active, ArenaSonarUseReply.Status.SUCCESS.ToEnumState());
    }

    [Fact]
    public void Whoever_goes_to_another_spot_fishes_with_the_lure_of_that_spot()
    {
        var design = ShippedContent.Read();
        var arena = design.arenaTable[0];
        // Each spot gets a lure named after its own id, so that one left over from the spot before
        // would be noticed. This has to happen before the design is handed to LiveContent.
        foreach (var spot in arena.fishingSpots)
            spot.assets!.lureModel = new() { resource = $"Lures/{spot.id}" };
        LiveContent.Init(design);

        ArenaFishingSpotModel water = new();
        // The model has to know its arena before a spot in it can be chosen.
        water.Update(new ArenaDashboardReply { arena = new() { arenaId = arena.id } });
        foreach (var spot in arena.fishingSpots)
        {
            water.ChangeFishingSpot(spot.id);
            Assert.Equal($"Lures/{spot.id}", water.LureAsset!.DefaultModel.ResourcePath);
        }
    }

    /// <summary>Their texts say so: mostly common ones here, rare ones more often there.</summary>
    [Fact]
    public void The_dear_spot_of_an_arena_has_more_rare_fish()
    {
        var design = ShippedContent.Read();
        var common = design.arenaFishModelTable.Where(fish => fish.rarity == "common").Select(fish => fish.id).ToList();
        Assert.All(
            design.arenaTable,
            arena =>
            {
                Assert.InRange(Common("arena.spot.near"), .5, 1);
                Assert.InRange(Common("arena.spot.far"), 0, .5);

                // The share goes by draw weight and not by the number of kinds: common fish with a
                // weight of 30 beside others with 10 make .75.
                double Common(string id)
                {
                    var fish = arena.fishingSpots.Find(spot => spot.id == id)!.availableFish;
                    return fish.Where(each => common.Contains(each.fishId)).Sum(each => each.drawWeight)
                        / (double)fish.Sum(each => each.drawWeight);
                }
            }
        );
    }

    /// <summary>Each strength of the rod explains itself when it is pressed.</summary>
    [Fact]
    public void Each_strength_of_the_rod_has_a_word_for_what_it_is()
    {
        ArenaRodPerksModel perks = new();
        perks.Update(new());
        // The text is looked up under the perk's own key with ".about" added. The default is null,
        // so a missing text fails here instead of showing something else.
        Assert.All(perks.All, perk => Assert.NotNull(Phrasel.GetPhraselWithDefault($"{perk.NamePhrasel}.about", null)));
    }
}
