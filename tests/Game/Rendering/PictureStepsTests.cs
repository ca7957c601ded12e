using SkiaSharp;
using Tarnhook.Rendering;

namespace Tarnhook.Tests.Rendering;

public sealed class PictureStepsTests
{
    /// <summary>Never smaller than it is shown, or it would be blurred; never much larger, or it would flicker.</summary>
    [Theory]
    [InlineData(1.6f, 800)]
    [InlineData(1, 800)]
    [InlineData(.71f, 800)]
    [InlineData(.7f, 566)]
    [InlineData(.5f, 401)]
    [InlineData(.01f, 52)]
    public void A_picture_is_shown_in_the_next_larger_of_its_sizes(float scale, int width)
    {
        using var bitmap = new SKBitmap(800, 400);
        using var picture = SKImage.FromBitmap(bitmap);
        var steps = PictureSteps.Of(picture);
        Assert.Equal(width, steps.For(scale).Width);
        Assert.Same(steps.For(scale), PictureSteps.Of(picture).For(scale));
    }
}
