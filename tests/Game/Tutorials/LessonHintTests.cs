using Tarnhook.Engine;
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

    sealed class Hint(string step) : IFtueTargetElement
    {
        public string StepId => step;
        public Node TargetElement { get; } = new();
        public bool IsShown { get; private set; }

        public void Show() => IsShown = true;

        public void Hide() => IsShown = false;
    }
}
