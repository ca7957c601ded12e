using System.Numerics;
using Tarnhook.Debug;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Fishing;

/// <summary>Everything that a fight says can be read, in every language and on every screen.</summary>
[Trait("Speed", "Slow")]
public sealed class FightTextTests : IDisposable
{
    static readonly (int Width, int Height)[] screens = [(1920, 1080), (1280, 720), (2560, 1080), (1280, 960)];

    readonly PlayedGame played = new();
    readonly List<string> faults = [];

    public void Dispose() => played.Dispose();

    FishingManager Fishing => played.Game.FishingManager;

    [Theory]
    [InlineData("en-US")]
    [InlineData("en-XA")]
    [InlineData("ar-XB")]
    public void Nothing_is_cut_and_nothing_overlaps(string language)
    {
        played.Until(() => LocalizationsService.Setup(language).IsCompleted);
        Cast();
        played.Until(() => Fishing.CurrentMinigame!.Status == MinigameStatus.WAIT_FOR_CATCH);
        Look<DefaultMinigameWaitForCatchState>();
        WaitForBite();
        Look<DefaultMinigameWindowState>();
        WaitFor<MinigameOutcomeFailedState>();
        Look<MinigameOutcomeFailedState>();

        Cast();
        WaitForBite();
        Fishing.TensionChanged(Vector2.UnitX);
        played.Until(() => Fishing.CurrentMinigame!.Fishing.LineTensionState != LineTensionState.NORMAL, 20);
        Look<DefaultMinigameWindowState>();
        played.ServerClock.Pass(TimeSpan.FromMinutes(1));
        played.Until(
            () =>
            {
                Fishing.TensionChanged(new(Fishing.CurrentMinigame!.Combo.LineTensionOnScreen < .5f ? 1 : 0, 0));
                return Fishing.CurrentMinigame.MinigameResult != MinigameResult.NONE;
            },
            30
        );
        WaitFor<MinigameOutcomeState>();
        var window = played.View<MinigameOutcomeWindow>();
        played.Until(() => !window.blende.Node.ActiveInTree, 20);
        Look<MinigameOutcomeState>();
        Assert.Empty(faults);
    }

    void Cast() =>
        Fishing.StartMinigame(MinigameInitModel.FromMainScreen(played.Game.FisheryManager.CurrentFisheryModel!));

    void WaitForBite() => WaitFor<DefaultMinigameWindowState>();

    void WaitFor<T>() =>
        played.Until(() => played.Game.GameStateMachine.CurrentState is T and IState { IsActive: true }, 30);

    void Look<T>()
    {
        Assert.IsType<T>(played.Game.GameStateMachine.CurrentState);
        // The fight does not wait while somebody reads.
        Fishing.PauseMinigame();
        foreach (var (width, height) in screens)
        {
            played.Engine.Resize(width, height);
            played.Engine.Run(2);
            faults.AddRange(
                TextFit
                    .Faults((BaseWindow)played.Game.LegacyWindowManager.TopWindow!)
                    .Select(fault => $"{typeof(T).Name} {width}: {fault}")
            );
        }
        played.Engine.Resize(1920, 1080);
        Fishing.ResumeMinigame();
    }
}
