using Tarnhook.Options;

namespace Tarnhook.Tests.Core;

public sealed class VolumeSliderTests : IDisposable
{
    readonly Headless engine = new();

    public void Dispose()
    {
        Layouts.RightToLeft = false;
        engine.Dispose();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_knob_comes_to_the_finger_whichever_way_one_reads(bool rightToLeft)
    {
        Layouts.RightToLeft = rightToLeft;
        var window = SceneTree.Top.Child();
        window.Add(new Canvas());
        var slider = VolumeSlider.Build(window.Child(At.Centre(444, 56)));
        var told = 0;
        slider.Changed.Add(_ => told++);
        engine.Run(2);
        engine.Press(new System.Numerics.Vector2(860, 540));
        Assert.Equal(rightToLeft ? .75f : .25f, slider.Value, 2);
        var knob = slider.Node.Children[^1];
        Assert.Equal(-100, knob.RectIn(slider.Node).At(.5f, .5f).X, 1f);
        // Whoever is told writes it to the disk.
        for (var x = 872; x < 876; x++)
            engine.MoveTo(new(x, 540));
        Assert.Equal(2, told);
    }
}
