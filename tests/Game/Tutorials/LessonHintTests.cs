using Tarnhook.Engine;
using Tarnhook.Features.Tutorials;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Tutorials;

public sealed class LessonHintTests
{
    /// <summary>Who upgrades late is asked for his name while the next lesson has begun.</summary>
    [Fact]
    public void Of_two_lessons_the_older_one_is_taught_when_the_other_is_over()
    {
        using var played = new PlayedGame();
        var (name, lures) = (new Hint("type"), new Hint("lures"));
        var (lessons, screen) = (played.Game.FtueManager, played.Game.FtueStateMachine);
        screen.RegisterFtueElement(name);
        screen.RegisterFtueElement(lures);

        lessons.OnStepStart.Invoke("name", "type");
        lessons.OnStepStart.Invoke("other_lures", "lures");
        Assert.Equal((false, true), (name.IsShown, lures.IsShown));
        lessons.OnStepFinish.Invoke("name", "type");
        lessons.OnBlockFinish.Invoke("name");
        Assert.Equal((false, true, "other_lures"), (name.IsShown, lures.IsShown, screen.CurrentBlockId));

        lessons.OnBlockStart.Invoke("name");
        lessons.OnStepStart.Invoke("name", "type");
        Assert.Equal((true, false), (name.IsShown, lures.IsShown));
        lessons.OnBlockFinish.Invoke("name");
        Assert.Equal((false, true), (name.IsShown, lures.IsShown));
        lessons.OnBlockFinish.Invoke("other_lures");
        Assert.False(lures.IsShown);
    }

    /// <summary>Another machine of the player may have told it.</summary>
    [Fact]
    public void What_the_server_takes_for_known_is_taught_no_longer()
    {
        using var played = new PlayedGame();
        var name = new Hint("type");
        played.Game.FtueStateMachine.RegisterFtueElement(name);
        played.Game.FtueManager.OnStepStart.Invoke("name", "type");
        Assert.True(name.IsShown);
        played.Hear(new FtueStateNotification { finishedBlockIds = { "name" } });
        Assert.False(name.IsShown);
    }

    /// <summary>Lists use their parts again.</summary>
    [Fact]
    public void A_lesson_points_at_a_part_for_what_that_shows_now()
    {
        using var played = new PlayedGame();
        var part = SceneTree.Top.Child("Part").Add(new Part { StepId = "goal_0" });
        played.Game.FtueManager.OnStepStart.Invoke("hour", "goal_1");
        played.Engine.Run(3);
        Assert.False(part.IsShown);
        part.StepId = "goal_1";
        played.Engine.Run(3);
        Assert.True(part.IsShown);
        part.StepId = "goal_2";
        Assert.False(part.IsShown);
    }

    [Fact]
    public void A_lesson_can_open_a_window_of_its_own_and_close_it_again()
    {
        using var played = new PlayedGame();
        var lessons = played.Game.FtueStateMachine;
        var main = played.Game.GameStateMachine.CurrentState;
        var window = lessons.ChangeState<PlayedGame.MatchState, PlayedGame.ShoreModel>(new());
        played.Until(() => window.IsActive);
        lessons.RemoveLastState();
        lessons.RemoveLastState();
        played.Until(() => !lessons.IsChanging);
        Assert.Equal((null, main), (lessons.CurrentState, played.Game.GameStateMachine.CurrentState));
    }

    [Fact]
    public void A_hand_taps_for_as_long_as_it_is_seen()
    {
        using var screen = new Headless();
        SceneTree.Top.Child("Ui").Add(new Canvas());
        var hand = HandElement.Template.Make(SceneTree.Top.Below<Canvas>());
        hand.SetVisible(true);
        hand.StartTaping();
        var sizes = new HashSet<bool>();
        for (int i = 0; i < 200; i++)
        {
            screen.Run(1);
            sizes.Add(hand.Node.Below<Picture>()!.Node.Scale.X < .85f);
        }
        Assert.Equal(2, sizes.Count);
        hand.SetVisible(false);
        screen.Run(1);
        Assert.False(hand.Node.Below<Picture>() is { Node.ActiveInTree: true });
    }

    sealed class Part : BaseFtueTargetElement
    {
        protected override void OnShow() { }

        protected override void OnHide() { }
    }

    sealed class Hint(string step) : IFtueTargetElement
    {
        public string StepId => step;
        public Node TargetElement { get; } = new();
        public bool IsShown { get; private set; }

        public void Show() => IsShown = true;

        public void Hide() => IsShown = false;
    }
}
