using Tarnhook.Engine;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>Whoever presses when he sees that a fish has bitten has struck, however slowly the machine draws.</summary>
[Trait("Speed", "Slow")]
public sealed class StrikeTest : IDisposable
{
    const float Smooth = 1 / 60f;
    readonly PlayedGame played = new();
    readonly Angler angler;

    public StrikeTest()
    {
        angler = new(played);
        played.ReachMainScreen();
    }

    public void Dispose() => played.Dispose();

    /// <summary>The banner of a charged rod is for those who have one.</summary>
    [Fact]
    public void Nobody_dreams_at_his_first_cast()
    {
        Cast(Smooth);
        angler.Until(() => SceneTree.Top.Below<SuperchargeMinigameAnimationElement>() is not null);
        Assert.False(played.Find<SuperchargeMinigameAnimationElement>().banner.ActiveInTree);
    }

    [Theory]
    [InlineData(Smooth)]
    [InlineData(.1f)]
    [InlineData(.3f)]
    public void Each_press_after_the_bite_is_seen_strikes(float frameTime)
    {
        for (int framesLater = 0; framesLater < 4; framesLater++)
        for (int framesHeld = 0; framesHeld < 4; framesHeld++)
        {
            Cast(frameTime);
            angler.Until(() => SceneTree.Top.Below<CallingRings>() is { On: true });
            played.Engine.Run(framesLater);
            Press(framesHeld);
            Assert.True(angler.Is(MinigameStatus.FIGHTING), $"{framesHeld} frames, {framesLater} after the bite");
            Assert.False(angler.Frame.InputPressed);
            LetGo();
        }
    }

    /// <summary>Between the window of the wait and that of the fight no hand is forgotten on the reel.</summary>
    [Theory]
    [InlineData(.1f, 0)]
    [InlineData(.1f, 1)]
    [InlineData(.1f, 5)]
    [InlineData(Smooth, 0)]
    [InlineData(Smooth, 1)]
    [InlineData(Smooth, 20)]
    public void A_press_in_the_very_frame_of_the_bite_strikes_and_lets_go_again(float frameTime, int framesHeld)
    {
        Cast(frameTime);
        angler.Until(() => angler.Frame.StatusProgress > .8f);
        // The same fight, played ahead, tells when.
        var ahead = new FightSimulation(((DefaultMinigameManager)angler.Fishing.CurrentManager!).Recording);
        while (ahead.Frame.Status != MinigameStatus.WAIT_FOR_ACTION)
            ahead.Step();
        int stepsInFrame = (int)MathF.Round(frameTime * FightSimulation.StepsPerSecond);
        angler.Until(() => angler.Frame.Step + stepsInFrame >= ahead.Frame.Step);
        Assert.True(angler.Is(MinigameStatus.WAIT_FOR_CATCH));
        Press(framesHeld);
        Assert.True(angler.Is(MinigameStatus.FIGHTING));
        Assert.False(angler.Frame.InputPressed);
    }

    [Theory]
    [InlineData("orginal.button", KeyCode.Space)]
    [InlineData("orginal.linear", KeyCode.Space)]
    [InlineData("orginal.linear", KeyCode.Up)]
    public void Who_has_held_the_key_since_the_cast_has_not_struck(string control, KeyCode key)
    {
        played.Game.PlayerPreferencesManager.Preferences.MinigameMode = control;
        angler.Cast();
        played.Engine.Press(key);
        angler.WaitForBite();
        played.Engine.Run(30);
        Assert.True(angler.Is(MinigameStatus.WAIT_FOR_ACTION));
        played.Engine.Release(key);
        played.Engine.Run(2);
        played.Engine.Press(key);
        played.Engine.Run(3);
        Assert.True(angler.Is(MinigameStatus.FIGHTING));
        played.Engine.Release(key);
    }

    void Cast(float frameTime)
    {
        angler.Cast();
        angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_CATCH));
        played.Engine.FrameTime = frameTime;
    }

    /// <param name="frames">0: it goes down and up within one</param>
    void Press(int frames)
    {
        if (frames == 0)
            played.Engine.Flick(KeyCode.Space);
        else
        {
            played.Engine.Press(KeyCode.Space);
            played.Engine.Run(frames - 1);
            Assert.True(frames < 5 || angler.Frame.InputPressed);
            played.Engine.Release(KeyCode.Space);
        }
        // The shortest pull lasts a tenth of a second.
        played.Engine.Run(Math.Max(3, (int)(.2f / played.Engine.FrameTime)));
    }

    void LetGo()
    {
        played.Engine.FrameTime = Smooth;
        angler.Until(angler.Fishing.CancelMinigame);
        angler.Until(() => angler.Fight is null);
        played.ReachMainScreen();
    }
}
