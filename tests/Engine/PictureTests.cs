using System.Numerics;
using SkiaSharp;
using static Tarnhook.Engine.At;

namespace Tarnhook.Engine.Tests;

public class PictureTests
{
    sealed class Card : Component
    {
        public required Label title;
    }

    static readonly Template<Card> Cards = new(
        "test/card",
        ui =>
        {
            ui.Place(Centre(860, 400));
            ui.Add(
                new Box
                {
                    Tint = Colour.Hex("#1B5468"),
                    Radius = 30,
                    Border = 4,
                    BorderColour = Colour.Hex("#061A23"),
                }
            );
            var bar = ui.Box(Top(80).Inset(20, 20, 20, 0), Colour.Hex("#2596BA"));
            bar.Radius = 20;
            var title = bar.Text(
                Fill,
                new TextStyle
                {
                    Size = 48,
                    Bold = true,
                    Outline = 4,
                },
                "Northern Pike"
            );
            ui.Text(
                Fill.Inset(40, 120, 40, 30),
                new TextStyle { Size = 30, Align = new Vector2(0, 1) },
                "It waits between the reeds, and takes the lure when it falls. A long sentence that has to be broken into some lines to fit the width of this card."
            );
            return new Card { title = title };
        }
    );

    [Fact]
    public void A_template_is_drawn_without_a_display()
    {
        string file = Path.Combine(Path.GetTempPath(), $"tarnhook-{Environment.ProcessId}.png");
        Headless.Png(Cards, file, c => c.title.Text = "Zander");
        Assert.True(new FileInfo(file).Length > 5000);
        File.Delete(file);
    }

    /// <summary>Also at the edges, and where large pictures are cut into bands.</summary>
    [Theory]
    [InlineData(7, 5, .43f)]
    [InlineData(3, 90, .34f)]
    [InlineData(1201, 700, .6667f)]
    public void A_smaller_picture_has_the_colours_of_the_whole(int width, int height, float scale)
    {
        byte[] pixels = new byte[width * height * 4];
        for (int i = 0; i < pixels.Length; i += 4)
            (pixels[i], pixels[i + 1], pixels[i + 2], pixels[i + 3]) = (200, 100, (byte)(i / 4 / width % 2 * 250), 255);
        using var art = Art.FromPixels(width, height, pixels);
        using var seen = SKBitmap.FromImage(art.Fitted(scale));
        var colours = seen.Pixels;
        Assert.All(colours, colour => Assert.Equal((200, 100, 255), (colour.Red, colour.Green, colour.Alpha)));
        // Every other row is blue.
        Assert.InRange(colours.Average(colour => colour.Blue), 250 * (height / 2) / (double)height - 1, 126);
    }
}
