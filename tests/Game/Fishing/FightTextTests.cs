using System.Numerics;
using Tarnhook.Debug;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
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

    sealed class SceneWithFish(float x, float y) : IFightScene
    {
        readonly NoFightScene none = new();

        public FightStaging Staging => none.Staging;
        public Vector2? FishOnScreen => new(x, y);

        public Task WhenReady() => none.WhenReady();

        public Task LoadFish(MinigameFishModel fish) => none.LoadFish(fish);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1920)]
    public void What_a_fish_gets_back_at_the_edge_is_not_cut(float x)
    {
        Fishing.Scene = new SceneWithFish(x, 500);
        Cast();
        WaitForBite();
        Fishing.CurrentMinigame!.FishDamage.Hit(-127, first: true);
        played.Engine.Run(10);
        var window = (BaseWindow)played.Game.LegacyWindowManager.TopWindow!;
        Assert.Contains(window.Node.Below<FishTakenDamageElement>()!.takenDamageTexts, text => text.Node.Active);
        Assert.DoesNotContain("\"+127 strength\" leaves the screen", TextFit.Faults(window));
    }

    [Fact]
    public void What_a_strike_takes_stays_below_warnings()
    {
        Fishing.Scene = new SceneWithFish(600, 620);
        Cast();
        WaitForBite();
        // Past the word of the first strike, which stands above the fish itself.
        played.Until(() => Fishing.CurrentMinigame!.TimeInStatus > 1.1f);
        Fishing.CurrentMinigame!.FishDamage.Strike(150);
        played.Engine.Run(40);
        var damage = ((BaseWindow)played.Game.LegacyWindowManager.TopWindow!).Node.Below<FishTakenDamageElement>()!;
        var number = damage.takenDamageTexts.Single(text => text is { Text: "-150", Node.Active: true });
        var top = number.Node.RectIn(damage).At(.5f, .5f).Y + number.Block.Size.Y * number.Node.Scale.Y / 2;
        Assert.True(top <= damage.words.RectIn(damage).Y + 1);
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
