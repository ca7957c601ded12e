using Tarnhook.Features.Boats;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Tutorials;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

public sealed class IntroductionTests : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 24));

    public void Dispose() => played.Dispose();

    [Fact]
    public void Somebody_says_a_few_words_when_a_window_is_first_seen()
    {
        played.ReachMainScreen();
        var introductions = played.Game.WindowIntroductionManager;
        played.Game.Command("Introductions.Forget");
        played.Until(() => introductions.GetModel("boats") is { TimesToShow: 1 });
        played.Choose("boats.title");
        played.UntilOpen<TutorWindowState>();
        played.Engine.Run(60);
        played.Shoot("introduction");
        played.Press(() => played.Find<TutorWindow>().blendeButton, () => played.Window is BoatHubState);
        // That was all: the rest can be read when he likes.
        played.Engine.Run(120);
        Assert.IsType<BoatHubState>(played.Window);
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        played.Game.BoatManager.OpenHub(played.Game.FisheryManager.CurrentFisheryModel!.Id);
        played.UntilOpen<BoatHubState>();
        played.Engine.Run(120);
        Assert.IsType<BoatHubState>(played.Window);
    }
}
