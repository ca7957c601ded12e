using SkiaSharp;
using Tarnhook.Rendering;

namespace Tarnhook.Tests.Rendering;

public sealed class CurvedLineRendererTests
{
    /// <summary>Red above blue at its beginning, green above blue at its end: each part is as wide as the line.</summary>
    [Fact]
    public void A_picture_runs_along_the_line_again_and_again()
    {
        using var screen = new Headless(200, 100);
        using var strip = Art.FromPixels(2, 2, [255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 0, 0, 255, 255]);
        var line = SceneTree
            .Top.Child("Ui")
            .Add(new Canvas())
            .Node.Child(At.Fill)
            .Add(new CurvedLineRenderer { LineWidth = 40, Background = strip });
        line.Points = [new(-80, 0), new(80, 0)];
        screen.Run();
        var file = Path.GetTempFileName();
        screen.Png(file);
        using var seen = SKBitmap.Decode(file);
        File.Delete(file);
        // The picture is 40 wide, and begins at 20.
        Assert.Equal("RGRG", new string([.. ((int[])[30, 50, 70, 90]).Select(x => Name(seen.GetPixel(x, 35)))]));
        Assert.Equal("BBBB", new string([.. ((int[])[30, 50, 70, 90]).Select(x => Name(seen.GetPixel(x, 65)))]));

        static char Name(SKColor colour) =>
            colour switch
            {
                { Red: > 200 } => 'R',
                { Green: > 200 } => 'G',
                { Blue: > 200 } => 'B',
                _ => '?',
            };
    }
}
