/*
 * Fills two pages, one on how pictures fit, fill and flip, one on paint effects and other drawn
 * content. The first walks the enum values, so a new mode or way gets a cell without a change
 * here. Effects sends its trophy samples through Show, which returns the picture for further
 * changes. Frame and Drawing record vector art, Rings paints on demand, and the components Waves
 * and Turn move things on every frame.
 */
using System.Numerics;
using SkiaSharp;
using Tarnhook.Engine;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class PicturePage
{
    [GalleryPage("Pictures", 10)]
    static void Build(Node page)
    {
        var grid = page.Grid(Fill, 270, 220);
        foreach (var mode in Enum.GetValues<PictureMode>())
        {
            var picture = grid.Cell(mode.ToString()).Picture(Fill, mode == PictureMode.Nine ? "" : "icons/trophy");
            picture.Mode = mode;
            // Nine takes the art from Frame, which has the Borders that this mode is there to
            // show.
            if (mode == PictureMode.Nine)
                picture.Art = Frame();
        }
        foreach (var way in Enum.GetValues<FillWay>())
        {
            var picture = grid.Cell($"70 % {way}").Picture(Fill, "icons/coin");
            picture.Mode = PictureMode.Contain;
            picture.Way = way;
            picture.Fill = 0.7f;
        }
        var flipped = grid.Cell("Flipped").Picture(Fill, "icons/cast");
        flipped.Mode = PictureMode.Contain;
        flipped.FlipX = true;
        var part = grid.Cell("The upper left part").Picture(Fill, "fishery-lake/card");
        // The rectangle is in shares of the picture with y counted upwards: x from 0 to .5 and y
        // from .5 to 1 is the upper left quarter.
        part.Part = new Rect(0, 0.5f, 0.5f, 0.5f);
        part.Mode = PictureMode.Cover;
        var drawn = grid.Cell("A drawing, sharp at any size").Picture(Fill);
        drawn.Art = Drawing();
        drawn.Mode = PictureMode.Contain;
        grid.Cell("Missing").Picture(Fill, "icons/none");
    }

    [GalleryPage("Effects", 20)]
    static void Effects(Node page)
    {
        var grid = page.Grid(Fill, 270, 220);
        Show(grid, "As it is", null);
        Show(grid, "Grey", PaintEffect.Grey);
        Show(grid, "Additive", PaintEffect.Additive);
        Show(grid, "Silhouette", PaintEffect.Silhouette(Look.Ink));
        Show(grid, "Hue + 120°", PaintEffect.Shift(120, 1, 1));
        Show(grid, "Half the colour", PaintEffect.Shift(0, 0.5f, 1));
        Show(grid, "Darker", PaintEffect.Shift(0, 1, 0.5f));
        Show(grid, "Multiplied", PaintEffect.Blend(SKBlendMode.Multiply));
        // Each row is sampled up to 6 units to the side, by a sine of its height and the time. The
        // name "time" must match the one Waves sets.
        var waves = PaintEffect.Shader(
            """
            uniform shader source;
            uniform float time;
            half4 main(float2 p) {
                return source.eval(p + float2(6 * sin(p.y * .12 + time * 4), 0));
            }
            """
        );
        Show(grid, "A shader, moving", waves).Node.Add(new Waves { Effect = waves });
        var tinted = Show(grid, "Tint", null);
        tinted.Tint = Look.Gold;
        var half = Show(grid, "Grey at half alpha", PaintEffect.Grey);
        half.Tint = half.Tint with { A = 0.5f };

        // Rings draws the same for the same size, so a kept image stays right while Turn changes
        // just the node's angle.
        var kept = grid.Cell("Kept as an image").Add(new Painting { Draw = Rings, Keep = true });
        kept.Node.Add(new Turn());
        var live = grid.Cell("Another tree, live");
        // This node hangs from the top of the tree and not from the page, so it would outlive the
        // page without the Destroy registered on the page's Lifetime.
        var source = SceneTree.Top.Child("Seen elsewhere");
        source.Place(new Rect(0, 0, 220, 140));
        page.Lifetime.Register(source.Destroy);
        var spinning = source.Picture(Centre(110, 110), "icons/star");
        spinning.Node.Add(new Turn());
        live.Add(new LiveArt { Source = source });
        var burst = grid.Cell("Particles")
            .Child(Centre(10, 10))
            .Add(
                new Particles
                {
                    Rate = 40,
                    Life = 1.2f,
                    Speed = 160,
                    Spread = 50,
                    Gravity = 220,
                    From = Look.Gold,
                    To = Look.Red with { A = 0 },
                    Loop = true,
                }
            );
        burst.Play();
    }

    /// <summary>
    /// A null effect leaves the picture plain. The panel is added before the picture to lie behind
    /// it.
    /// </summary>
    static Picture Show(Node grid, string caption, PaintEffect? effect)
    {
        var cell = grid.Cell(caption);
        cell.Box(Fill, Look.Panel).Radius = 12;
        var picture = cell.Picture(Fill, "icons/trophy");
        picture.Mode = PictureMode.Contain;
        picture.Effect = effect;
        return picture;
    }

    static void Rings(SKCanvas c, Vector2 size, SKPaint paint)
    {
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 2;
        paint.Color = Look.Cream;
        // At a height of 140 the limit is 46.7, so r runs 4, 9 and on to 44: nine ovals, the
        // largest 66 by 44 from the centre. At a height of 12 or less none is drawn.
        for (float r = 4; r < size.Y / 3; r += 5)
            c.DrawOval(size.X / 2, size.Y / 2, r * 1.5f, r, paint);
    }

    /// <summary>A frame of 48 pixels whose corners must keep their shape.</summary>
    static Art Frame()
    {
        using var recorder = new SKPictureRecorder();
        var c = recorder.BeginRecording(new SKRect(0, 0, 48, 48));
        using var paint = new SKPaint { IsAntialias = true, Color = Look.Gold };
        c.DrawRoundRect(0, 0, 48, 48, 16, 16, paint);
        paint.Color = Look.Deep;
        c.DrawRoundRect(8, 8, 32, 32, 8, 8, paint);
        var art = Art.FromPicture(recorder.EndRecording());
        // Both the outer corner, radius 16, and the inner one, from 8 to 16, end within the border
        // of 18. The 12 pixels left in the middle can stretch without bending them.
        art.Borders = new Insets(18, 18, 18, 18);
        return art;
    }

    static Art Drawing()
    {
        using var recorder = new SKPictureRecorder();
        var c = recorder.BeginRecording(new SKRect(0, 0, 20, 20));
        using var paint = new SKPaint { IsAntialias = true, Color = Look.Red };
        c.DrawCircle(10, 10, 10, paint);
        paint.Color = Look.Cream;
        // This circle touches the foot of the red one at 20 and starts at 6, which leaves a red
        // crescent, thickest at the top.
        c.DrawCircle(10, 13, 7, paint);
        return Art.FromPicture(recorder.EndRecording());
    }

    sealed class Waves : Component
    {
        public required PaintEffect Effect { get; init; }

        protected override void EachFrame() => Effect.Set("time", Clock.Now);
    }
}

/// <summary>Turns its node.</summary>
sealed class Turn : Component
{
    /// <summary>
    /// Scaling by the frame's length keeps the speed the same at any frame rate: 40 degrees a
    /// second, a full turn in nine.
    /// </summary>
    protected override void EachFrame() => Node.Euler += new Vector3(0, 0, 40 * Clock.Delta);
}
