/*
 * Plays the real reward flow in a running game, from a granted pack through the claim button to
 * the card window, and checks what the player ends up with. Both tests start at the main screen
 * and drive the game by polling, with a callback that taps on some passes and reports when to
 * stop. xUnit builds a new instance for each test, so neither sees the other's game.
 */
using Tarnhook.Engine;
using Tarnhook.Features.Rewards;
using Tarnhook.Gear.Packs;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play.Gear;

/// <summary>A chest lets the player choose one of its cards.</summary>
public sealed class PackChoiceTest : IDisposable
{
    // With few waters open, a chest may find only two lures that still want cards.
    readonly PlayedGame played = new(new Trial(60));

    public void Dispose() => played.Dispose();

    [Fact]
    public void Of_three_lures_the_one_that_the_space_bar_takes_is_kept()
    {
        played.ReachMainScreen();
        played.Game.Command("RewardBook.Grant", ("pack", "shop.chest"), ("source", "Test"));
        List<BoosterCardElement> offered = [];
        int frame = 0;
        played.Until(() =>
        {
            if (played.Window is SingleRewardWindowState { IsActive: true } && !played.Game.WindowManager.IsBlocking)
                played.Engine.Tap(played.Find<MainSingleRewardsView>().claimButton);
            // The count only rises while the card window is open, so the row is read on every 20th
            // such pass.
            if (played.Window is BoosterCardsState && ++frame % 20 == 0)
            {
                offered.Clear();
                played.Find<BoosterCardsWindow>().Choice.Row.All(offered);
                // Space is tapped only while the row is empty. Once cards are there, the loop just
                // waits for them to turn, so it cannot choose one itself.
                if (offered.Count > 0)
                    return offered.TrueForAll(card => card.Status == BoosterCardElement.CardStatus.FACE_UP);
                played.Engine.Tap(KeyCode.Space);
            }
            return false;
        });
        Assert.Equal(3, offered.Count);
        var second = offered[1].Model!;
        // Copied as a number now, because the final assertion reads the same lure again after the
        // choice.
        int before = second.Lure!.Amount;
        // Before that a press is still one of those that have turned the cards.
        played.Engine.Run(90);
        played.Engine.Tap(KeyCode.Space);
        played.Engine.Run(5);
        // One step right moves from offered[0] to offered[1], the card whose lure is checked.
        played.Engine.Tap(KeyCode.Right);
        played.Engine.Run(5);
        played.Shoot("choice/focus");
        played.Engine.Tap(KeyCode.Space);
        played.Engine.Run(5);
        played.ReachMainScreen();
        Assert.True(second.Lure.Amount > before);
    }

    [Fact]
    public void Whoever_presses_from_card_to_card_sees_what_the_pack_has_brought()
    {
        played.ReachMainScreen();
        played.Game.Command("RewardBook.Grant", ("pack", "level.25"), ("source", "Test"));
        played.UntilOpen<SingleRewardWindowState>();
        played.Press(
            () => SceneTree.Top.Below<MainSingleRewardsView>()?.claimButton,
            () => played.Window is BoosterCardsState
        );
        var (frames, seen) = (0, 0);
        played.Until(() =>
        {
            if (++frames % 9 == 0)
                played.Engine.Tap(KeyCode.Space);
            if (SceneTree.Top.Below<BoosterCardsWindow>() is { summary.Node.ActiveInTree: true })
                seen++;
            // Without seen > 0 the loop could end before the summary had ever shown.
            return seen > 0 && played.Window is not BoosterCardsState;
        });
        // With a tap every 9 frames, 31 frames in a row include at least three presses.
        Assert.True(seen > 30, $"It was there for {seen} frames.");
    }
}
