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

    /// <summary>Half of it is an outline, which is dark in every picture.</summary>
    [Theory]
    [InlineData(80, 128)]
    [InlineData(200, 200)]
    [InlineData(10, 18)]
    public void A_dark_picture_gets_lighter_in_its_dye_and_a_light_one_stays(byte light, int seen)
    {
        byte[] pixels = new byte[8 * 8 * 4];
        for (int i = 0; i < pixels.Length; i += 4)
        {
            byte grey = i / 4 % 2 == 0 ? light : (byte)0;
            (pixels[i], pixels[i + 1], pixels[i + 2], pixels[i + 3]) = (grey, grey, grey, 255);
        }
        using var art = Art.FromPixels(8, 8, pixels);
        float[] same = [1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0];
        using var dyed = SKBitmap.FromImage(art.Dyed([same], light: .5f));
        Assert.InRange(dyed.GetPixel(0, 0).Green, seen - 2, seen + 2);
        Assert.Equal(0, dyed.GetPixel(1, 0).Green);
    }

    /// <summary>Here the second one makes white of whatever is blue.</summary>
    [Fact]
    public void A_further_coat_of_a_dye_covers_only_its_own_places_and_nothing_beyond_the_edge()
    {
        byte[] blueGreenAndHalf = [0, 0, 255, 255, 0, 255, 0, 255, 0, 0, 255, 128, 0, 0, 0, 0];
        using var art = Art.FromPixels(4, 1, blueGreenAndHalf);
        float[] same = [1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0];
        float[] white = [0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 1, 0, 0];
        using var dyed = SKBitmap.FromImage(art.Dyed([same, white]));
        Assert.Equal([SKColors.White, SKColors.Lime, SKColors.White.WithAlpha(128), SKColors.Empty], dyed.Pixels);
    }

    /// <summary>Half covered is half dyed, and a colour that was seen through stays so.</summary>
    [Fact]
    public void A_dye_for_a_part_leaves_all_else_as_it_is()
    {
        byte[] blue = [0, 0, 255, 255, 0, 0, 255, 255, 0, 0, 255, 255, 0, 0, 255, 128];
        byte[] covered = [0, 0, 0, 255, 0, 0, 0, 128, 0, 0, 0, 0, 0, 0, 0, 0];
        using var art = Art.FromPixels(4, 1, blue);
        using var part = Art.FromPixels(4, 1, covered);
        float[] red = [0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0];
        using var dyed = SKBitmap.FromImage(art.Dyed([red], part: part));
        Assert.Equal([SKColors.Red, new(128, 0, 127), SKColors.Blue, SKColors.Blue.WithAlpha(128)], dyed.Pixels);
    }

    /// <summary>A red picture with one blue pixel in its middle.</summary>
    static Art Dotted(int side)
    {
        byte[] pixels = new byte[side * side * 4];
        for (int i = 0; i < pixels.Length; i += 4)
            (pixels[i], pixels[i + 3]) = (255, 255);
        int middle = (side * side / 2) * 4;
        (pixels[middle], pixels[middle + 2]) = (0, 255);
        return Art.FromPixels(side, side, pixels);
    }

    static SKColor[,] Seen(Picture picture, int side)
    {
        using var host = new Headless();
        var node = SceneTree.Top.Child(Centre(side, side), "Seen");
        node.Add(picture);
        using var art = OffScreen.Draw(node, side, side);
        using var bitmap = SKBitmap.FromImage(art.Pixels);
        var colours = new SKColor[side, side];
        for (int x = 0; x < side; x++)
        for (int y = 0; y < side; y++)
            colours[x, y] = bitmap.GetPixel(x, side - 1 - y);
        return colours;
    }

    [Theory]
    [InlineData(true, 255)]
    [InlineData(false, 0)]
    public void A_frame_can_be_seen_through(bool hasMiddle, byte alpha)
    {
        using var art = Dotted(9);
        art.Borders = new Insets(3, 3, 3, 3);
        var seen = Seen(
            new Picture
            {
                Art = art,
                Mode = PictureMode.Nine,
                HasMiddle = hasMiddle,
            },
            40
        );
        Assert.Equal(alpha, seen[20, 20].Alpha);
        Assert.Equal(255, seen[1, 20].Alpha);
        Assert.Equal(255, seen[20, 38].Alpha);
    }

    [Fact]
    public void Tiles_have_a_size_and_a_place()
    {
        using var art = Dotted(3);
        var seen = Seen(
            new Picture
            {
                Art = art,
                Mode = PictureMode.Tiled,
                TileSize = new Vector2(4, 4),
                TileOffset = new Vector2(2, 5),
            },
            40
        );
        // Twelve units each, the dot in the middle.
        Assert.True(seen[8, 11].Blue > 150);
        Assert.True(seen[20, 23].Blue > 150);
        Assert.True(seen[14, 11].Red > 200);
        Assert.True(seen[8, 17].Red > 200);
    }

    sealed class Finned : Visual
    {
        public Finned() => Spill = 20;

        protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint) =>
            c.DrawRect(0, 0, size.X, size.Y, paint);
    }

    /// <summary>Else a fish whose fins reach out of its box is painted beside its place.</summary>
    [Fact]
    public void What_reaches_out_of_its_box_stays_in_its_place_under_a_shader()
    {
        using var surface = SKSurface.Create(new SKImageInfo(60, 60));
        surface.Canvas.Translate(20, 20);
        using var paint = new SKPaint { Color = SKColors.White };
        PaintEffect
            .Shader("uniform shader source; half4 main(float2 p) { return source.eval(p); }")
            .Draw(surface.Canvas, new Finned(), new(10), paint, Colour.White);
        using var pixels = surface.PeekPixels();
        Assert.Equal((255, 0), (pixels.GetPixelColor(25, 25).Alpha, pixels.GetPixelColor(45, 45).Alpha));
    }
}
