using Tarnhook.Design.Content;
using Tarnhook.Design.Texts;
using Tarnhook.Protocol;

namespace Tarnhook.Design.Tests;

public class ContentTests
{
    static readonly string root = Root();

    static string Root()
    {
        var folder = AppContext.BaseDirectory;
        while (!Directory.Exists(Path.Combine(folder, "texts")))
            folder = Path.GetDirectoryName(folder)!;
        return folder;
    }

    static IReadOnlyList<string> Faults(Action<GameModelProto> change)
    {
        var report = new Report();
        var texts = new TextTable();
        texts.AddFolder(Path.Combine(root, "texts", "en-US"), report);
        var content = Builder.Draft(texts, report);
        Assert.Empty(report.Lines);
        change(content);
        ContentCheck.Check(content, texts, report);
        return report.Lines;
    }

    [Fact]
    public void The_design_has_no_fault() => Assert.Empty(Faults(_ => { }));

    [Fact]
    public void Each_language_has_every_text()
    {
        var report = new Report();
        var texts = new TextTable();
        texts.AddFolder(Path.Combine(root, "texts", "en-US"), report);
        Builder.Draft(texts, report);
        _ = new TextFiles(texts, Path.Combine(root, "texts"), report);
        Assert.Empty(report.Lines);
    }

    [Fact]
    public void Each_species_is_painted_and_so_is_its_lure()
    {
        var texts = new TextTable();
        texts.AddFolder(Path.Combine(root, "texts", "en-US"), new());
        Assert.Empty(
            from water in Builder.Draft(texts, new()).fisheryTable
            from fish in water.listOfFish
            from picture in new[] { $"fish/{fish}", $"fish/{fish}-icon", $"lures/{fish}" }
            where !File.Exists(Path.Combine(root, "art", picture + ".webp"))
            select picture
        );
    }

    [Fact]
    public void No_lure_for_one_species_catches_lighter_ones_than_the_lure_for_all()
    {
        var texts = new TextTable();
        texts.AddFolder(Path.Combine(root, "texts", "en-US"), new());
        var content = Builder.Draft(texts, new());
        var steps = content.lureUpgradeTable.ToDictionary(step => step.id!);
        Assert.Empty(
            from all in content.lureTable
            where all.rank == "BASIC"
            from one in content.lureTable
            where one.fisheryId == all.fisheryId && one != all && !one.isConsumable
            from step in one.listOfUpgrades.Zip(all.listOfUpgrades)
            where steps[step.First].meanWeight <= steps[step.Second].meanWeight
            select step.First
        );
    }

    [Fact]
    public void Whoever_fights_a_boss_again_has_to_look_again()
    {
        var texts = new TextTable();
        texts.AddFolder(Path.Combine(root, "texts", "en-US"), new());
        var content = Builder.Draft(texts, new());
        Assert.All(
            content.bossHuntBossTable,
            boss =>
            {
                var fights = boss
                    .movementSets.Where(set => set.weight > 0)
                    .Select(set => content.movementSetTable.Single(each => each.id == set.id).movements)
                    .Select(moves => string.Join(" ", moves.Select(move => $"{move.time} {move.force}")))
                    .ToList();
                Assert.True(fights.Count > 4);
                Assert.Distinct(fights);
            }
        );
    }

    public static TheoryData<string, Action<GameModelProto>> Broken =>
        new()
        {
            {
                "two rows \"perch\"",
                c =>
                    c.fishTable.Add(
                        new()
                        {
                            id = "perch",
                            rank = "COMMON",
                            agressionId = "pull.common",
                        }
                    )
            },
            { "fisheryTable[lake]: error TH1: names \"unicorn\"", c => c.fisheryTable[0].listOfFish.Add("unicorn") },
            { "no text \"nobody.wrote.this\"", c => c.shopItemTable[0].translationId = "nobody.wrote.this" },
            {
                "no LURE_PE \"lost\"",
                c =>
                    c.starMeterTable[0].thresholds[0].packElements[0] = ContentDraft.Reward(
                        PackElementTypeEnumProto.LURE_PE,
                        "lost",
                        1
                    )
            },
            { "given 0 times", c => c.packTable[0].packElements[0].amount = 0 },
            { "no fish can bite", c => c.fisheryTable[1].probabilities.Clear() },
            { "no LEGENDARY fish lives there", c => c.fisheryTable[0].listOfFish.Remove("catfish") },
            { "nothing to draw", c => c.rodPropertiesBasketTable[3].properties.Clear() },
            { "level 45 cannot be reached", c => c.fisheryTable[1].minimalLevel = new() { level = 45 } },
            { "levelTable[level.41]: error TH1: all lures together", c => c.levelTable[40].expNeeded = 1_000_000 },
            { "level 999 cannot be reached", c => c.fisheryTable[5].minimalLevel = new() { level = 999 } },
        };

    [Theory]
    [MemberData(nameof(Broken))]
    public void A_fault_is_told_with_its_place(string said, Action<GameModelProto> change) =>
        Assert.Contains(Faults(change), line => line.Contains(said));
}
