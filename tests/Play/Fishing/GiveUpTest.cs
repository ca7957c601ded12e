using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Framework.Root;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>Who wants to go is asked once there is a fish to lose, and that waits for the answer.</summary>
public sealed class GiveUpTest : IDisposable
{
    readonly PlayedGame played = new();
    readonly Angler angler;

    public GiveUpTest()
    {
        angler = new(played);
        played.ReachMainScreen();
        angler.Cast();
    }

    public void Dispose() => played.Dispose();

    [Fact]
    public void Before_the_bite_nobody_is_asked()
    {
        angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_CATCH) && angler.Fishing.CurrentManager!.CanCancel);
        played.Engine.Run(10);
        played.Engine.Tap(KeyCode.Escape);
        angler.Until(() => angler.Fight is null);
        Assert.IsNotType<SimplePopupState>(played.Window);
    }

    /// <summary>A shop above the line leads to many places.</summary>
    [Fact]
    public void Whoever_was_led_from_the_line_to_the_main_screen_casts_anew()
    {
        angler.WaitForBite();
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        Assert.Null(angler.Fight);
        angler.Cast();
    }

    [Theory]
    [InlineData("Escape")]
    [InlineData("arrow")]
    public void A_fish_is_not_lost_by_one_press(string way)
    {
        angler.WaitForBite();
        angler.Hold(true);
        angler.Until(() => angler.Is(MinigameStatus.FIGHTING));
        played.Engine.Run(10);
        var fight = angler.Fight;

        if (way == "Escape")
            played.Engine.Tap(KeyCode.Escape);
        else
            played.Engine.Tap(played.Find<MinigameWindow>().closeButton!);
        angler.WaitFor<SimplePopupState>();
        played.Engine.Run(30);
        angler.Hold(false);
        var asked = angler.Frame;
        played.Engine.Run(120);
        Assert.Equal(asked, angler.Frame);

        // The hand is on the space bar: that goes on.
        played.Engine.Tap(KeyCode.Space);
        played.UntilOpen<DefaultMinigameWindowState>();
        Assert.Same(fight, angler.Fight);
        angler.Land();
        angler.WaitFor<MinigameOutcomeState>();
    }

    /// <summary>The key that says no is no strike, and the fish still calls for one.</summary>
    [Fact]
    public void Who_stays_as_the_fish_bites_is_still_called_to_strike()
    {
        angler.WaitForBite();
        played.Engine.Run(10);
        played.Engine.Tap(KeyCode.Escape);
        Answer(KeyCode.Space);
        played.Engine.Run(5);
        Assert.True(angler.Is(MinigameStatus.WAIT_FOR_ACTION));
        Assert.True(played.Find<MinigameReelTensionButtonPanel>().calling.On);
        angler.Hold(true);
        angler.Until(() => angler.Is(MinigameStatus.FIGHTING));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_has_let_go_meanwhile_no_longer_reels(bool withMouse)
    {
        angler.WaitForBite();
        played.Engine.Run(2);
        if (withMouse)
            played.Engine.Press(new Vector2(700, 900));
        else
            angler.Hold(true);
        angler.Until(() => angler.Is(MinigameStatus.FIGHTING));
        played.Engine.Tap(KeyCode.Escape);
        angler.WaitFor<SimplePopupState>();
        played.Engine.Run(30);
        if (withMouse)
            played.Engine.Release();
        else
            angler.Hold(false);
        Answer(KeyCode.Return);
        played.Engine.Run(10);
        Assert.True(angler.Is(MinigameStatus.FIGHTING));
        Assert.False(angler.Frame.InputPressed);
    }

    void Answer(KeyCode stays)
    {
        angler.WaitFor<SimplePopupState>();
        played.Engine.Run(30);
        played.Engine.Tap(stays);
        played.UntilOpen<DefaultMinigameWindowState>();
    }
}
