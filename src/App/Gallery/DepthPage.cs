/*
 * Shows that boxes, text and a drawn line work in a world with depth, seen through a swaying eye.
 * Build sets up the world with its own canvas, places rows of numbered buoys and a float in it,
 * and fixes the rod and the line's drawing surface to the eye. Small components then move the eye
 * and the float, and Line redraws the string between rod and float to keep up with them.
 */
using System.Numerics;
using SkiaSharp;
using Tarnhook.Engine;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class DepthPage
{
    [GalleryPage("Depth", 40)]
    static void Build(Node page)
    {
        page.Text(
            Top(40),
            Look.Note,
            "Buoys in a world of metres, seen through an eye that sways; the line hangs from the rod to the float."
        );
        // The world lies beside the window's tree, as it is not measured in its units.
        var world = SceneTree.Top.Child("World");
        // The world is not a child of the page, so it has to be tied to the page's lifetime or it
        // would outlive it.
        page.Lifetime.Register(world.Destroy);
        var eye = world
            .Child(Centre(0, 0), "Eye")
            .Add(new Eye { FieldOfView = 50, Viewport = new Rect(0.2f, 0.05f, 0.78f, 0.85f) });
        eye.Node.Position = new(0, 3, 0);
        eye.Node.Add(new Sway());
        world.Add(new Canvas { Eye = eye, Order = 1 });

        for (int i = 0; i < 24; i++)
        {
            var buoy = world.Child(Centre(1, 1.6f), "Buoy");
            // Six columns and four rows: the remainder gives the column, the whole division the
            // row. For i = 7 that is x = -6 and z = 17.
            buoy.Position = new((i % 6 - 2.5f) * 4, 0.8f, 8 + i / 6 * 9);
            buoy.Add(
                new Box
                {
                    Tint = i % 2 == 0 ? Look.Red : Look.Cream,
                    Radius = 0.5f,
                    Border = 0.08f,
                    BorderColour = Look.Ink,
                }
            );
            buoy.Text(Fill, new TextStyle { Size = 0.7f, Colour = Look.Ink }, (i + 1).ToString());
        }
        var bobber = world.Child(Centre(0.5f, 0.5f), "Float");
        bobber.Position = new(1, 0.2f, 12);
        bobber.Add(new Box { Tint = Look.Gold, Radius = 1 });
        bobber.Add(new Bob());

        // What is held belongs to the eye.
        var rod = eye.Node.Child(Centre(0.05f, 2.4f).Turn(0.5f, 0), "Rod");
        rod.Position = new(0.9f, -1.2f, 3);
        rod.Euler = new(0, 0, 25);
        rod.Add(new Box { Tint = Look.Cream, Radius = 1 });
        // A surface in front of the eye for the line to be painted on; it turns with the eye.
        var line = eye.Node.Child(Centre(6, 4), "Line");
        line.Position = new(0, 0, 2.5f);
        line.Add(new Line { From = rod, To = bobber });
    }

    sealed class Sway : Component
    {
        protected override void EachFrame() => Node.Euler = new Vector3(8, 12 * MathF.Sin(Clock.Now * 0.5f), 0);
    }

    sealed class Bob : Component
    {
        protected override void EachFrame() =>
            Node.Position = Node.Position with { Y = 0.2f + 0.15f * MathF.Sin(Clock.Now * 3) };
    }

    sealed class Line : Visual
    {
        public required Node From { get; init; }
        public required Node To { get; init; }

        /// <summary>
        /// Both ends move against this surface, so a painting that was kept would soon be out of
        /// date.
        /// </summary>
        protected override void AfterFrames() => Changed();

        protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
        {
            // Starts from the top end of the rod rather than its middle.
            var from = OnPaper(From.ToWorld(new Vector3(0, From.Rect.YMax, 0)));
            var to = OnPaper(To.WorldPosition);
            using var path = new SKPathBuilder();
            path.MoveTo(from.X, from.Y);
            // Y grows downwards on the paper, so the larger one pulls the curve down and lets the
            // line sag. From (0, 0) to (2, 1) its middle lies at .75 instead of .5.
            path.QuadTo((from.X + to.X) / 2, Math.Max(from.Y, to.Y), to.X, to.Y);
            using var drawn = path.Detach();
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = 0.01f;
            paint.Color = Look.Cream;
            c.DrawPath(drawn, paint);
        }
    }
}
