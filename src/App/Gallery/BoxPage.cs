/*
 * Shows, one grid cell per case, what a box can look like: tint, rounding, border, half alpha,
 * colour ramps, groups, clipping, and turning with scaling. Build only fills the cells, and a
 * cell's title says what should be seen in it, so the page serves for comparing the renderer's
 * work by eye.
 */
using Tarnhook.Engine;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class BoxPage
{
    [GalleryPage("Boxes", 0)]
    static void Build(Node page)
    {
        var grid = page.Grid(Fill, 270, 220);
        grid.Cell("Tint").Add(new Box { Tint = Look.Red });
        grid.Cell("Round").Add(new Box { Tint = Look.Green, Radius = 30 });
        // The radius is far beyond half a cell of 270 by 220, so this shows what happens when more
        // rounding is asked for than fits.
        grid.Cell("As round as it goes").Add(new Box { Tint = Look.Blue, Radius = 999 });
        grid.Cell("Border")
            .Add(
                new Box
                {
                    Tint = Look.Gold,
                    Radius = 24,
                    Border = 8,
                    BorderColour = Look.Ink,
                }
            );
        grid.Cell("Only a border")
            .Add(
                new Box
                {
                    Tint = default,
                    Radius = 24,
                    Border = 4,
                    BorderColour = Look.Cream,
                }
            );
        grid.Cell("Half seen")
            .Add(
                new Box
                {
                    Tint = Look.Red with { A = 0.5f },
                    Radius = 24,
                    Border = 12,
                    BorderColour = Look.Cream with { A = 0.5f },
                }
            );
        var ramp = new Ramp((0, Look.Blue), (0.5f, Look.Cream), (1, Look.Red));
        foreach (int angle in (int[])[0, 45, 90, -90])
            grid.Cell($"Ramp at {angle}°")
                .Add(
                    new Box
                    {
                        Ramp = ramp,
                        RampAngle = angle,
                        Radius = 24,
                    }
                );
        grid.Cell("Ramp × tint")
            .Add(
                new Box
                {
                    Ramp = ramp,
                    Tint = Look.Gold,
                    Radius = 24,
                }
            );

        var group = grid.Cell("Group at half alpha");
        // The alpha belongs to the group; both boxes keep their full colours.
        group.Add(new CanvasGroup { Alpha = 0.5f });
        group.Box(Left(110), Look.Red).Radius = 20;
        group.Box(Right(110), Look.Green).Radius = 20;

        var clip = grid.Cell("Clip area");
        clip.Add(new ClipArea { Radius = 40 });
        clip.Box(Fill, Look.Blue);
        // Made too long on purpose: turned by 30 degrees it still spans about 260 + 20 = 280
        // across, against a cell width of 270, so its ends must be cut by the clip.
        var turned = clip.Box(Centre(300, 40), Look.Gold);
        turned.Node.Euler = new(0, 0, 30);

        var spin = grid.Cell("Turned and scaled").Box(Centre(90, 90), Look.Red);
        spin.Radius = 16;
        spin.Node.Euler = new(0, 0, 45);
        // A child of the turned box, so it takes on the 45 degrees and adds its own scale, which
        // brings 40 down to 24.
        spin.Box(Spot(1, 1, 40, 40), Look.Cream).Node.Scale = new(0.6f);
    }
}
