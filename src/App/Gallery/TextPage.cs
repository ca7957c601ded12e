using Tarnhook.Engine;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class TextPage
{
    static readonly TextStyle Left = Look.Text with { Align = new(0, 0.5f) };

    [GalleryPage("Text", 20)]
    static void Build(Node page)
    {
        TextIcons.Add("star", Star());
        var grid = page.Grid(Fill, 480, 200);
        Show(
            grid,
            "Tags",
            Left,
            "<b>Bold</b>, <i>slanted</i>, <color=#FFC23C>gold</color>, <size=150%>large</size>, <sprite name=star tint=#84D4FF> and <unknown>"
        );
        Show(
            grid,
            "Lines",
            Left with
            {
                Size = 24,
            },
            "A pike waits between the reeds. It takes the lure when it falls, not when it runs; so let it fall."
        );
        Show(
            grid,
            "Right to left",
            Left with
            {
                Align = new(1, 0.5f),
            },
            "السمكة الكبيرة (pike) تزن 12.5 كيلوغرام، وهذا سطر ثانٍ"
        );
        Show(grid, "Accents and scripts", Left, "Žluťoučký kůň, Tiếng Việt, Ελλάδα, Рыба, e\u0301 o\u0308 u\u030A");
        Show(
            grid,
            "Shrinks to its box",
            Left with
            {
                Size = 60,
                MinSize = 14,
                Wrap = false,
            },
            "An extraordinarily long name for a lure"
        );
        Show(
            grid,
            "Dots at the end",
            Left with
            {
                Wrap = false,
                End = TextEnd.Dots,
            },
            "An extraordinarily long name for a lure"
        );
        Show(
            grid,
            "Dots before the ending",
            Left with
            {
                Wrap = false,
                End = TextEnd.KeepEnding,
            },
            "An extraordinarily long name for a lure"
        );
        Show(grid, "A name typed by a player", Left, Label.Escape("<size=900%>me</size>"));
        Show(grid, "Outline, shadow, two colours", Hero, "NEW RECORD");
        Show(grid, "On an arc", Hero with { Size = 50, Bend = 50, Align = new(0.5f, 0.3f) }, "GOLDEN CATCH");
        Show(grid, "Spacing", Left with { Spacing = 0.25f, Upper = true }, "wide letters");

        var typed = Show(grid, "Letter by letter", Left, "Nobody knows how deep the fjord is.");
        var typing = typed.Node.Add(
            new Sequence(Step.Value(0, typed.Text.Length, 2, v => typed.MaxVisible = (int)v, Curve.Line), Step.Wait(1))
            {
                Loops = -1,
            }
        );
        typing.Play();
    }

    static readonly TextStyle Hero = new()
    {
        Size = 66,
        Bold = true,
        Colour = Colour.Hex("#FFEB94"),
        Bottom = Colour.Hex("#F5A91E"),
        Outline = 6,
        OutlineColour = Look.Ink,
        Shadow = new(0, -4),
        ShadowColour = Look.Ink,
    };

    static Label Show(Node grid, string caption, TextStyle style, string text) =>
        grid.Cell(caption).Text(Fill, style, text);

    static Art Star()
    {
        const int Size = 64;
        using var recorder = new SkiaSharp.SKPictureRecorder();
        var canvas = recorder.BeginRecording(new SkiaSharp.SKRect(0, 0, Size, Size));
        using var points = new SkiaSharp.SKPathBuilder();
        for (int i = 0; i < 10; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 5);
            float reach = i % 2 == 0 ? 30 : 13;
            if (i == 0)
                points.MoveTo(32 + sin * reach, 33 - cos * reach);
            else
                points.LineTo(32 + sin * reach, 33 - cos * reach);
        }
        points.Close();
        using var star = points.Detach();
        using var paint = new SkiaSharp.SKPaint { IsAntialias = true, Color = SkiaSharp.SKColors.White };
        canvas.DrawPath(star, paint);
        return Art.FromPicture(recorder.EndRecording());
    }
}
