using Tarnhook.Ui.Shared;
using static Tarnhook.Framework.Root.IOverlay;

namespace Tarnhook.Tests.Ui;

public sealed class OverlayTests : IDisposable
{
    readonly Headless engine = new();
    readonly Node window;
    readonly OverlayView overlay;
    readonly TkButton button;
    int clicks;

    public OverlayTests()
    {
        window = SceneTree.Top.Child("Window");
        window.Add(new Canvas());
        window.Add(new CanvasWindow());
        button = window.Button(At.Centre(200, 80), Skin.Green);
        button.OnClick += () => clicks++;
        overlay = Tooltips.Overlay.Make(window);
        engine.Run(2);
    }

    public void Dispose() => engine.Dispose();

    bool CanClick()
    {
        // A press meets what the player has seen.
        engine.Run(1);
        var before = clicks;
        engine.Tap(button);
        engine.Run(2);
        return clicks > before;
    }

    TooltipModel Tip(TooltipPosition position = TooltipPosition.AboveMiddle) =>
        TooltipModel.CreateWithText(button, "Ten copies make the next level.", false, position);

    [Fact]
    public void A_blocked_window_is_free_again_however_the_work_ends()
    {
        Assert.True(CanClick());
        var work = new TaskCompletionSource();
        var blocked = overlay.BlockWhile(() => work.Task);
        Assert.False(CanClick());
        work.SetException(new InvalidOperationException());
        engine.Run(2);
        Assert.True(blocked.IsFaulted);
        Assert.True(CanClick());

        // The window blocks itself while an element does, and the other way round.
        overlay.ShowBlocker(OverlayDisplayType.InputBlocker);
        overlay.ForceHideBlocker(OverlayDisplayType.Tooltip);
        overlay.HideCurrentBlocker(true);
        Assert.True(CanClick());
    }

    [Fact]
    public void An_explanation_goes_with_what_it_explains()
    {
        overlay.ShowTooltip(Tip(), nonBlocking: true);
        engine.Run(20);
        var shown = overlay.TooltipControl;
        Assert.True(shown.IsTooltipVisible);
        button.Node.Active = false;
        engine.Run(20);
        Assert.False(shown.IsTooltipVisible);
        button.Node.Active = true;
        Assert.True(CanClick());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_window_that_is_used_again_explains_nothing_from_before(bool nonBlocking)
    {
        overlay.ShowTooltip(Tip(), nonBlocking);
        engine.Run(20);
        window.Active = false;
        engine.Run(2);
        window.Active = true;
        Assert.False(overlay.TooltipControl.IsTooltipVisible);
        Assert.All(overlay.tooltipControls, tooltip => Assert.False(tooltip.IsTooltipVisible));
        engine.Run(20);
        Assert.True(CanClick());
    }

    [Fact]
    public void A_window_that_is_at_work_stays_blocked_when_an_explanation_goes()
    {
        var thing = window.Child(At.Spot(0, 0, 40, 40), "Thing");
        overlay.ShowTooltip(TooltipModel.CreateWithText(thing, "It is gone soon.", false), nonBlocking: true);
        var work = new TaskCompletionSource();
        _ = overlay.BlockWhile(() => work.Task);
        thing.Active = false;
        engine.Run(20);
        Assert.False(overlay.TooltipControl.IsTooltipVisible);
        Assert.False(CanClick());
        work.SetResult();
        engine.Run(2);
        Assert.True(CanClick());
    }

    [Fact]
    public void A_window_that_is_at_work_stays_blocked_when_it_explains_something()
    {
        var work = new TaskCompletionSource();
        _ = overlay.BlockWhile(() => work.Task);
        overlay.ShowTooltip(Tip(), nonBlocking: true);
        Assert.False(CanClick());
        Assert.False(CanClick());
        work.SetResult();
        engine.Run(2);
        Assert.True(CanClick());
    }

    [Fact]
    public void A_window_that_is_at_work_stays_blocked_when_another_one_over_it_has_closed()
    {
        var canvas = window.Get<CanvasWindow>()!;
        canvas.Create();
        var work = new TaskCompletionSource();
        _ = overlay.BlockWhile(() => work.Task);
        canvas.LockInput();
        canvas.UnlockInput(true);
        Assert.False(CanClick());
        work.SetResult();
        engine.Run(2);
        Assert.True(CanClick());
    }

    /// <summary>Windows, elements and tooltips block in any order and end in any order.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Whatever_blocks_the_screen_it_is_free_in_the_end(int seed)
    {
        var dice = new Dice(seed);
        var canvas = window.Get<CanvasWindow>()!;
        canvas.Create();
        for (int round = 0; round < 40; round++)
        {
            var ends = new List<Action>();
            for (int i = 0; i < 5; i++)
            {
                switch (dice.Range(0, 5))
                {
                    case 0:
                        var work = new TaskCompletionSource();
                        _ = overlay.BlockWhile(() => work.Task);
                        ends.Add(dice.Range(0, 2) == 0 ? work.SetResult : work.SetCanceled);
                        break;
                    case 1:
                        canvas.LockInput();
                        ends.Add(() => canvas.UnlockInput(false));
                        break;
                    case 2:
                        overlay.ShowTooltip(Tip(), dice.Range(0, 2) == 0);
                        break;
                    case 3:
                        overlay.ShowDynamicBlocker(new(true, 3) { fadeDuration = .1f, useCustomColors = true });
                        break;
                    default:
                        engine.Tap(new System.Numerics.Vector2(5, 5));
                        break;
                }
                engine.Run(dice.Range(0, 20));
            }
            while (ends.Count > 0)
            {
                int next = dice.Range(0, ends.Count);
                ends[next]();
                ends.RemoveAt(next);
                engine.Run(dice.Range(0, 3));
            }
            // What explains something stays until a press anywhere: one for each.
            engine.Tap(new System.Numerics.Vector2(5, 5));
            engine.Run(20);
            engine.Tap(new System.Numerics.Vector2(5, 5));
            engine.Run(20);
            Assert.True(CanClick(), $"Blocked after round {round}.");
        }
    }

    [Fact]
    public void A_tooltip_goes_with_the_next_press_and_its_button_turns_it_off()
    {
        // Longer than a double click, which is one press.
        const int Between = 30;
        button.OnClick += () => overlay.ToggleTooltip(Tip(), true);
        Assert.True(CanClick());
        Assert.False(CanClick());
        Assert.True(overlay.TooltipControl.IsTooltipVisible);
        engine.Run(Between);
        Assert.True(CanClick());
        Assert.False(overlay.TooltipControl.IsTooltipVisible);
        engine.Run(Between);
        Assert.True(CanClick());
        Assert.True(overlay.TooltipControl.IsTooltipVisible);
        engine.Run(Between);
        engine.Tap(new System.Numerics.Vector2(5, 5));
        Assert.False(overlay.TooltipControl.IsTooltipVisible);
        Assert.True(CanClick());
        Assert.True(overlay.TooltipControl.IsTooltipVisible);
    }

    [Fact]
    public void A_blocking_tooltip_closes_and_tells_it_once()
    {
        int closed = 0;
        overlay.ShowTooltip(Tip(), false);
        overlay.ListenForOverlayHiddenOnce(() => closed++, OverlayDisplayType.Tooltip);
        Assert.False(CanClick());
        Assert.Equal(1, closed);
        engine.Run(30);
        Assert.True(CanClick());
        Assert.Equal(1, closed);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 0)]
    [InlineData(0, 1)]
    [InlineData(1, 1)]
    public void A_tooltip_finds_room_in_every_corner(float x, float y)
    {
        button.Node.Place(At.Spot(x, y, 200, 80));
        foreach (var position in Enum.GetValues<TooltipPosition>())
        {
            overlay.ShowTooltip(Tip(position), true);
            engine.Run(1);
            var body = overlay.TooltipControl.Body.Node.RectIn(window);
            Assert.False(body.Overlaps(button.Node.RectIn(window)));
            Assert.True(body.X >= window.Rect.X && body.XMax <= window.Rect.XMax);
            Assert.True(body.Y >= window.Rect.Y && body.YMax <= window.Rect.YMax);
        }
    }

    [Fact]
    public void A_lifted_part_is_put_back_as_it_was()
    {
        var group = button.Node.Add(new CanvasGroup { Alpha = .5f });
        overlay.ShowBlocker(OverlayDisplayType.InputBlocker);
        overlay.MoveObjectOverOverlay(button, true, true);
        Assert.True(CanClick());
        overlay.MoveObjectBackToOriginalLayer(button);
        Assert.False(CanClick());
        overlay.HideCurrentBlocker(true);
        Assert.True(CanClick());
        Assert.Same(group, button.Get<CanvasGroup>());
        Assert.Null(button.Get<Canvas>());
    }

    [Theory]
    [InlineData(50, true)]
    [InlineData(51, false)]
    public void A_part_can_name_the_mask_that_it_is_seen_through(float along, bool isSeen)
    {
        var mask = window.Clip(At.Centre(200, 200));
        var part = window.Child(At.Centre(100, 100).Along(along));
        var source = part.Add(new CanvasRectMaskManualSource(mask));
        Assert.Equal(isSeen, source.IsRectTransformWithInMask(part));
    }
}
