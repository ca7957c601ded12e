using Tarnhook.Features.Tutorials;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Ui;

public sealed class TutorTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_window_introduces_itself_once_and_one_press_ends_it()
    {
        var introductions = played.Game.WindowIntroductionManager;
        var arena = introductions.GetModel("arena")!;
        Assert.Equal(1, arena.TimesToShow);
        Introduce();
        played.Until(() => played.Game.GameStateMachine.CurrentState is TutorWindowState { IsActive: true });
        played.Until(() =>
        {
            // Nobody listens before he has come.
            if (played.Game.GameStateMachine.CurrentState is TutorWindowState { IsActive: true })
                played.Engine.Tap(played.View<TutorWindow>().blendeButton);
            return played.Shore.IsActive;
        });
        played.UntilCalm();
        Introduce();
        played.Engine.Run(30);
        Assert.True(played.Shore.IsActive);
        Assert.Equal(0, arena.TimesToShow);
        Assert.Empty(played.ServerLog);

        void Introduce() => introductions.IntroduceOnce(arena, "arena.title", "damage");
    }
}
