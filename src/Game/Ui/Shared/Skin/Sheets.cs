using System.Numerics;
using SkiaSharp;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>What holds a sheet of paper.</summary>
public enum By
{
    Pin,
    Clip,

    /// <summary>A row of wires along its upper edge, as a calendar has them.</summary>
    Wire,

    /// <summary>A hole, as in a tag: the string is whoever's who hangs it up.</summary>
    Hole,
}

/// <summary>Paper in layouts: <c>ui.Panel(at, Skin.Sheet).Held(By.Pin, -1.5f)</c>, or <c>ui.Tile</c> where it is pressed.</summary>
public static class Sheets
{
    /// <param name="tilt">Degrees, at most two of them.</param>
    public static void Held(this INode sheet, By hold, float tilt = 0)
    {
        sheet.Node.Euler = new(0, 0, tilt);
        var place = hold switch
        {
            By.Pin => Spot(.5f, 1, 34, 34).Up(22),
            By.Clip => Spot(.5f, 1, 34, 84).Up(30),
            By.Hole => Spot(.5f, 1, 22, 22).Up(-14),
            _ => Top(46).Inset(40, 0, 40, 0).Up(26),
        };
        sheet.Child(place, "Hold").Add(new HoldFace(hold));
    }

    sealed class HoldFace : Visual
    {
        const float Apart = 68;

        readonly By hold;

        public HoldFace(By hold)
        {
            this.hold = hold;
            (Keep, Spill, CatchesPointer) = (true, 12, false);
        }

        protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
        {
            var box = new SKRect(0, 0, size.X, size.Y);
            if (hold == By.Pin)
            {
                c.Shadow(box, size.X / 2, 5, 4, .6f, paint);
                c.Fill(box, size.X / 2, paint, Skin.Ink);
                c.Fill(box.Grown(-2.5f), size.X / 2, paint, Skin.Red.Light, Skin.Red.Body, Skin.Red.Body);
                var light = SKRect.Create(size.X * .26f, size.Y * .18f, size.X * .26f, size.Y * .2f);
                c.Fill(light, size.X, paint, Colour.White with { A = .7f });
            }
            else if (hold == By.Hole)
                c.Fill(box, size.X / 2, paint, Colour.Hex("#1A0F08"), Colour.Hex("#4E3019"));
            else if (hold == By.Clip)
                Wire(c, paint, box, inner: true);
            else
                for (var i = 0; i * Apart <= size.X - 20; i++)
                {
                    var hole = SKRect.Create(i * Apart + 3, size.Y - 12, 14, 14);
                    c.Fill(hole, 7, paint, Skin.Ink with { A = .7f });
                    Wire(c, paint, SKRect.Create(i * Apart, 0, 20, size.Y - 4), inner: false);
                }
        }

        /// <summary>Bent round above, with its ends below.</summary>
        static void Wire(SKCanvas c, SKPaint paint, SKRect r, bool inner)
        {
            using var line = new SKPathBuilder();
            var round = r.Width / 2;
            line.MoveTo(r.Left, inner ? r.Bottom - 18 : r.Bottom);
            line.LineTo(r.Left, r.Top + round);
            line.ArcTo(SKRect.Create(r.Left, r.Top, r.Width, r.Width), 180, 180, false);
            line.LineTo(r.Right, r.Bottom - round);
            if (inner)
            {
                line.ArcTo(SKRect.Create(r.Left + 9, r.Bottom - r.Width + 9, r.Width - 9, r.Width - 9), 0, 180, false);
                line.LineTo(r.Left + 9, r.Top + 30);
            }
            using var wire = line.Detach();
            (paint.Style, paint.StrokeCap) = (SKPaintStyle.Stroke, SKStrokeCap.Round);
            (paint.StrokeWidth, paint.Color) = (7, Skin.Ink);
            c.DrawPath(wire, paint);
            (paint.StrokeWidth, paint.Color) = (3.4f, Colour.Hex("#D5E2E4"));
            c.DrawPath(wire, paint);
            (paint.Style, paint.StrokeCap) = (SKPaintStyle.Fill, SKStrokeCap.Butt);
        }
    }
}
