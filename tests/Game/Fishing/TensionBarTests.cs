using Tarnhook.Fishing.Fight;
using static Tarnhook.Engine.At;

namespace Tarnhook.Tests.Fishing;

public class TensionBarTests
{
    [Fact]
    public void Whoever_reads_from_right_to_left_has_the_float_on_its_scale_and_slack_at_the_left()
    {
        using var host = new Headless();
        Layouts.RightToLeft = true;
        try
        {
            var tension = MinigameWindowLayout.Tension(SceneTree.Top.Child(Centre(1920, 1080)));
            var bar = tension.tensionBar.Node;
            // As while the line is tight.
            tension.pointer.AnchoredPosition = tension.pointer.AnchoredPosition with
            {
                X = bar.Size.X * .9f,
            };
            Assert.Equal(bar.Rect.At(.9f, 0).X, tension.pointer.RectIn(bar).At(.5f, 0).X, 1f);
            var slack = bar.Children.Select(child => child.Get<Label>()).First(label => label is not null)!;
            Assert.Equal(0, slack.Style.Align.X);
            Assert.False(slack.Node.IsMirrored);
        }
        finally
        {
            Layouts.RightToLeft = false;
        }
    }
}
