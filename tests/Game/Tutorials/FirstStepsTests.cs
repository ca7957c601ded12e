using Tarnhook.Features.Tutorials;
using Tarnhook.Rules.Content;

namespace Tarnhook.Tests.Tutorials;

/// <summary>The lessons of the design data, played by events alone.</summary>
public class FirstStepsTests
{
    const string Main = "MainScreenWindowState";
    const string Wait = "DefaultMinigameWaitForCatchState";
    const string Fight = "DefaultMinigameWindowState";
    const string Catch = "MinigameOutcomeState";
    const string Album = "LuresAlbumWindowState";
    const string Card = "CardUpgradeWindowState";

    static readonly GameContent content = GameContent.Load(
        Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes")
    );

    // Finished on the server | fish and upgrades of the profile | what happens | what is shown after each event.
    [Theory]
    [InlineData(
        "",
        0,
        0,
        "main wait fight reel fish main album card upgrade album main main",
        "cast wait strike fight - album card card - fish type -"
    )]
    [InlineData("", 0, 0, "main wait fight reel main", "cast wait strike fight cast")]
    [InlineData("first_fish", 1, 0, "main album main", "album card album")]
    [InlineData("first_fish", 1, 0, "main", "album")]
    [InlineData(
        "first_fish",
        2,
        0,
        "main album upgrade album main main fish main album",
        "album card fish fish type - lures lures new_fish"
    )]
    [InlineData("", 5, 3, "main", "type")]
    [InlineData(
        "",
        0,
        0,
        "main skip:first_fish main fight fish main skip:first_upgrade main album upgrade main",
        "cast - - - - album try try try fish type"
    )]
    // Always "Claim and cast": the main screen never comes.
    [InlineData(
        "",
        0,
        0,
        "main wait fight reel fish catch wait fight fish catch wait fight catch upgrade main",
        "cast wait strike fight - - - - - card - - card - type"
    )]
    [InlineData(
        "first_fish",
        8,
        0,
        "bream catch upgrade main main fish main album",
        "- card - type - lures lures new_fish"
    )]
    [InlineData("first_fish", 20, 0, "bream catch upgrade main main fish main album", "- card - type - - - -")]
    // Made better beside the catch: by the time of the album it is another lure that he should try.
    [InlineData(
        "",
        0,
        0,
        "main wait fight reel fish upgrade main main fish main album",
        "cast wait strike fight - - type - lures lures new_fish"
    )]
    public void A_lesson_follows_what_the_player_does(
        string finished,
        int fish,
        int upgrades,
        string happens,
        string shown
    )
    {
        var lessons = new Lessons(finished.Split(' ', StringSplitOptions.RemoveEmptyEntries));
        lessons.Tell(FtueTriggerType.FishCaughtAmount, fish);
        lessons.Tell(FtueTriggerType.LureUpgraded, upgrades);
        var seen = new List<string>();
        foreach (var what in happens.Split(' '))
        {
            switch (what.Split(':'))
            {
                case ["reel"]:
                    lessons.Tell(FtueTriggerType.ButtonPressed, "reel");
                    break;
                case ["fish"]:
                    lessons.Tell(FtueTriggerType.FishCaughtAmount, ++fish);
                    break;
                case ["bream"]:
                    lessons.Tell(FtueTriggerType.FishCaught, "bream");
                    break;
                case ["upgrade"]:
                    lessons.Tell(FtueTriggerType.LureUpgraded, upgrades + 1);
                    break;
                case ["skip", var block]:
                    lessons.Tell(FtueTriggerType.Skipped, block);
                    break;
                default:
                    lessons.Enter(what);
                    break;
            }
            seen.Add(lessons.Shown);
        }
        Assert.Equal(shown, string.Join(' ', seen));
    }

    [Fact]
    public void A_trigger_keeps_what_it_has_heard_until_its_own_kind_says_otherwise()
    {
        var trigger = FtueTriggerOf(FtueTriggerType.LevelGained, FtueTriggerOperation.Greater, "4");
        Assert.False(trigger.UpdateState(new FtueTriggerInput<int>(FtueTriggerType.LevelGained, 4)));
        Assert.True(trigger.UpdateState(new FtueTriggerInput<int>(FtueTriggerType.LevelGained, 5)));
        Assert.True(trigger.UpdateState(new FtueTriggerInput<string>(FtueTriggerType.FishCaught, "perch")));
        Assert.True(trigger.UpdateState(new FtueTriggerInput<string>(FtueTriggerType.LevelGained, "3")));
        Assert.False(trigger.UpdateState(new FtueTriggerInput<int>(FtueTriggerType.LevelGained, 3)));

        var pack = FtueTriggerOf(FtueTriggerType.RetentionPackCollected, FtueTriggerOperation.Equal, "");
        Assert.True(pack.UpdateState(new(FtueTriggerType.RetentionPackCollected)));
        Assert.False(pack.UpdateState(FtueTriggerInput.Empty));
    }

    [Theory]
    [InlineData(FtueTriggerType.LevelGained, "four")]
    [InlineData(FtueTriggerType.LevelGained, "")]
    [InlineData((FtueTriggerType)999, "4")]
    public void A_trigger_that_makes_no_sense_never_fires_and_spares_its_block(FtueTriggerType type, string value)
    {
        var trigger = FtueTriggerOf(type, FtueTriggerOperation.Not, value);
        Assert.False(trigger.UpdateState(new FtueTriggerInput<int>(type, 5)));
    }

    /// <summary>Whoever names a lesson by what it is for finds one that there is, with its steps.</summary>
    [Fact]
    public void Lessons_are_called_as_in_the_design()
    {
        var lessons = content.Root.ftueBlocksTable.ToDictionary(
            each => each.id!,
            each => each.steps.Select(step => step.id).ToList()
        );
        List<FtueData.FtueBlockData> named =
        [
            .. typeof(FtueData)
                .GetProperties()
                .Where(each => each.Name != nameof(FtueData.Ours))
                .Select(each => each.GetValue(FtueData.Ours))
                .SelectMany(each => each as FtueData.FtueBlockData[] ?? [(FtueData.FtueBlockData)each!])
                .Where(each => each.BlockId != ""),
        ];
        Assert.NotEmpty(named);
        foreach (var each in named)
            Assert.All(
                each.GetType().GetProperties().Where(step => step.Name.EndsWith("StepId", StringComparison.Ordinal)),
                step => Assert.Contains(step.GetValue(each) as string, lessons[each.BlockId].Prepend(""))
            );
        Assert.True(FtueData.TryGetValidBlock("first_fish", FtueData.Ours.FishingTutorialBlockData, out _));
    }

    static IFtueTrigger FtueTriggerOf(FtueTriggerType type, FtueTriggerOperation operation, string value) =>
        Features.Tutorials.FtueHelper.CreateTrigger(new(type, operation, false, value), "block");

    /// <summary>What the manager does with its blocks, without a game.</summary>
    sealed class Lessons
    {
        readonly List<FtueBlock> blocks = [];

        public Lessons(string[] finished)
        {
            foreach (var proto in content.Root.ftueBlocksTable)
            {
                var block = new FtueBlock(new(proto));
                blocks.Add(block);
                block.OnBlockStart.Add(id =>
                {
                    Shown = "-";
                    // The name's window opens inside the call.
                    if (id == "name")
                        Tell(FtueTriggerType.ScreenEntered, "SetPlayerNameState");
                });
                block.OnStepStart.Add((_, step) => Shown = step);
                block.OnStepFinish.Add((_, _) => Shown = "-");
                block.OnBlockReset.Add(_ => Shown = "-");
                block.OnBlockFinish.Add(id =>
                {
                    Shown = "-";
                    Tell(FtueTriggerType.BlockCompleted, id);
                });
            }
            foreach (var id in finished)
                blocks.Find(block => block.Id == id)!.MarkAsFinished();
            foreach (var id in finished)
                Tell(FtueTriggerType.BlockCompleted, id);
        }

        public string Shown { get; private set; } = "-";

        public void Enter(string screen) =>
            Tell(
                FtueTriggerType.ScreenEntered,
                screen switch
                {
                    "main" => Main,
                    "wait" => Wait,
                    "fight" => Fight,
                    "album" => Album,
                    "catch" => Catch,
                    _ => Card,
                }
            );

        public void Tell<T>(FtueTriggerType type, T value)
        {
            foreach (var block in blocks)
            {
                block.Validate(new FtueTriggerInput<T>(type, value));
                var model = block.BlockModel;
                // After its last step it still names that.
                Assert.Equal(
                    (block.State, block.CurrentStepId ?? model.CurrentStepId),
                    (model.BlockState, model.CurrentStepId)
                );
            }
        }
    }
}
