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
        var championship = introductions.GetChampionshipsIntroductionModel()!;
        Assert.Equal(1, championship.TimesToShow);
        Introduce();
        played.Until(() => played.Game.GameStateMachine.CurrentState is TutorWindowState { IsActive: true });
        // Before he has come nobody listens, and a double press is one answer.
        played.Engine.Tap(played.View<TutorWindow>().blendeButton);
        played.Engine.Run(60);
        Assert.IsType<TutorWindowState>(played.Game.GameStateMachine.CurrentState);
        played.Engine.Tap(played.View<TutorWindow>().blendeButton);
        played.Engine.Tap(played.View<TutorWindow>().blendeButton);
        played.Until(() => played.Shore.IsActive);
        played.UntilCalm();
        Introduce();
        played.Engine.Run(30);
        Assert.True(played.Shore.IsActive);
        Assert.Equal(0, championship.TimesToShow);
        Assert.Empty(played.ServerLog);

        void Introduce() => introductions.IntroduceOnce(championship, "contests.championship", "trophy");
    }
}
