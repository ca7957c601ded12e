/*
 * Tests the rules for content, experience and fish weight, the first two with the model file that
 * lies beside the tests. GameContent.Load reads it once, and the tests only look things up in the
 * result; the one for packs loads a second copy together with a folder of its own. Experience and
 * FishWeight are also tried with plain numbers.
 */
using Tarnhook.Protocol;
using Tarnhook.Rules.Catches;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Progress;

namespace Tarnhook.Rules.Tests;

public class ContentRulesTests
{
    /// <summary>
    /// Has to stand above content, whose initializer reads it.
    /// </summary>
    static readonly string file = Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes");
    static readonly GameContent content = GameContent.Load(file);

    [Fact]
    public void Fish_fisheries_and_lures_find_each_other()
    {
        foreach (var fishery in content.Fisheries)
        {
            // A lure either belongs to one fish or to none, and the default of a fishery is the
            // first in its list that belongs to none.
            Assert.Equal(fishery.defaultLure, content.LuresIn(fishery).First(l => content.FishOf(l) is null).id);
            foreach (var fish in content.FishIn(fishery))
            {
                Assert.Same(fishery, content.FisheryOf(fish));
                Assert.Same(fish, content.FishOf(content.LureOf(fish)));
            }
        }
    }

    [Fact]
    public void Unknown_ids_throw_or_answer_none()
    {
        // The indexer throws and names the table, while Find answers null, also for a null id.
        Assert.Contains("fishTable", Assert.Throws<KeyNotFoundException>(() => content.Fish["unicorn"]).Message);
        Assert.Null(content.Fish.Find("unicorn"));
        Assert.Null(content.Fish.Find(null));
        var lure = content.Lures["perch.lure"];
        // Steps are counted from 0, so the number of upgrades is the first index past the end.
        // Levels are counted from 1, so there is no level 0.
        Assert.Null(content.StepOf(lure, lure.listOfUpgrades.Count));
        Assert.Null(content.StepOf(lure, -1));
        Assert.Null(content.Level(0));
    }

    /// <summary>A later release has all of a pack. One that brings something new as well can't be used.</summary>
    [Theory]
    [InlineData(0, "perch")]
    [InlineData(1, "perch", "unicorn")]
    public void A_pack_that_the_game_has_already_is_passed_over(int refused, params string[] fish)
    {
        var folder = Directory.CreateTempSubdirectory("tarnhook-pack-");
        var pack = folder.CreateSubdirectory("old").FullName;
        var rows = new GameModelProto();
        rows.fishTable.AddRange(fish.Select(id => new FishProto { id = id }));
        File.WriteAllBytes(Path.Combine(pack, ContentPack.ContentName), rows.ToBytes());
        // A pack lists its file along with what ContentPack.Print gives for the bytes, so both
        // have to come from the same rows.
        File.WriteAllText(
            Path.Combine(pack, ContentPack.ListName),
            $$"""{"{{ContentPack.ContentName}}": "{{ContentPack.Print(rows.ToBytes())}}"}"""
        );
        var read = GameContent.Load(file, folder.FullName);
        // Deleted before the check, so that a failure leaves no folder behind.
        folder.Delete(recursive: true);
        // A row the game knows counts neither as added nor as refused. With the unknown unicorn
        // the whole pack is refused, and nothing of it is added.
        Assert.Equal((0, refused), (read.Added.Count, read.Refused.Count));
    }

    /// <summary>
    /// The function gives the price of reaching a level: 10 for level 2, 20 for level 3, and null
    /// where there is none. From 8 with 25 earned there are 33; less 10 and less 20 leaves 3 at
    /// level 3.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 5, 1, 5)]
    [InlineData(1, 0, 10, 2, 0)] // exactly enough
    [InlineData(1, 8, 25, 3, 3)] // two levels at once, the rest kept
    [InlineData(3, 0, 500, 3, 500)] // nothing past the last level
    public void Experience_rises_level_by_level(int level, int had, int earned, int newLevel, int left) =>
        Assert.Equal(new(newLevel, left), new Experience(level, had).Gain(earned, l => l <= 3 ? (l - 1) * 10 : null));

    [Fact]
    public void A_level_reached_never_costs_more_than_the_last_one()
    {
        // ExperienceFor has no price for the number that equals the count of levels, so the
        // highest level that can be reached is one less. Even the largest gain has to stop there.
        var last = content.Levels.Count - 1;
        Assert.NotNull(content.ExperienceFor(last));
        Assert.Null(content.ExperienceFor(last + 1));
        Assert.Equal(last, new Experience(1, 0).Gain(int.MaxValue, content.ExperienceFor).Level);
    }

    [Fact]
    public void A_lure_step_gives_the_weight_it_was_designed_for()
    {
        const float deviation = 0.42f;
        // ParameterFor is the inverse of Mean: put back in, its result has to give the wanted 0.3
        // to four decimals.
        var parameter = FishWeight.ParameterFor(0.3f, deviation, 0.04f, 0);
        Assert.Equal(0.3f, FishWeight.Mean(parameter, deviation, 0.04f, 0), 4);
        // Extreme draws show the limits: -30 ends just at the lower bound of 0.04, and 30 at
        // exactly 1.
        Assert.InRange(FishWeight.Draw(parameter, deviation, 0.04f, 0, -30), 0.04f, 0.041f);
        Assert.Equal(1, FishWeight.Draw(parameter, deviation, 0.04f, 0, 30));
    }
}
