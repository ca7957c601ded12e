using System.Text.Json;
using SkiaSharp;

namespace Tarnhook.Tools.Art.Gear;

/// <summary>Each lure in one picture, its nose at the left.</summary>
static class LurePictures
{
    const int Width = 560;
    const int Height = 330;

    public static IEnumerable<Recipe> Recipes =>
        Lures.All.Select(lure => new Recipe(
            $"lures/{lure.Id}",
            JsonSerializer.Serialize(lure),
            [
                "Gear/Lure",
                "Gear/Recolour.cs",
                "Gear/SpoonDrawing.cs",
                "Gear/fly.svg",
                "Fish/FishPainter",
                "Fish/skin.sksl",
            ],
            () => Paint(lure)
        )
        {
            Quality = 93,
        });

    static SKImage Paint(LureSpec lure) =>
        lure.Form switch
        {
            LureForm.Spoon => Drawing(SpoonDrawing.Draw(lure)),
            LureForm.Fly => Drawing(Fly(lure)),
            _ => Canvas.Paint(
                Width,
                Height,
                1,
                c => LurePainter.Draw(c, SKRect.Create(24, 14, Width - 48, Height - 28), lure)
            ),
        };

    static SKImage Drawing(string svg)
    {
        using var drawing = SvgPictures.Paint(svg, 2);
        return Canvas.Paint(
            Width,
            Height,
            1,
            c =>
                c.DrawImage(
                    drawing,
                    SKRect.Create(10, 30, Width - 20, (Width - 20) / 2f),
                    new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
                )
        );
    }

    static string Fly(LureSpec lure) =>
        Recolour.Colours(
            SourceText.File("Gear/fly.svg"),
            // the wing
            ("#0E3C5E", Recolour.Tone(lure.Back, -.5f)),
            ("#1F78A8", lure.Back),
            ("#3FB2D0", Recolour.Tone(lure.Back, .3f)),
            ("#7CD6E6", Recolour.Tone(lure.Back, .55f)),
            ("#B9A4F0", Recolour.Tone(lure.Flank, .5f)),
            // the tail
            ("#7E1810", Recolour.Tone(lure.Flank, -.5f)),
            ("#C2280E", Recolour.Tone(lure.Flank, -.25f)),
            ("#F0542C", lure.Flank),
            ("#FF8A4A", Recolour.Tone(lure.Flank, .3f)),
            // thread and head
            ("#FFE9A0", Recolour.Tone(lure.Belly, .55f)),
            ("#FFC23C", Recolour.Tone(lure.Belly, .2f)),
            ("#E89A1C", lure.Belly),
            ("#8A4208", Recolour.Tone(lure.Belly, -.5f))
        );
}
