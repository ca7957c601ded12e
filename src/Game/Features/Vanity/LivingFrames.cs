using System.Numerics;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Vanity;

/// <summary>Frames around a face over which a glint runs now and then. They are found where their still pictures are.</summary>
public static class LivingFrames
{
    public static readonly Template<IconMovementController> Crown = Frame("frame-crown", Skin.Sun),
        Stars = Frame("frame-stars", Colour.White);

    static bool areKnown;

    /// <summary>From now on they are found. Whoever shows one comes here first.</summary>
    public static void Know()
    {
        if (!areKnown)
            Templates.Collect(typeof(LivingFrames));
        areKnown = true;
    }

    static Template<IconMovementController> Frame(string id, Colour light) =>
        new(
            "players/" + id,
            ui =>
            {
                ui.Place(Centre(96, 96));
                ui.Picture(Fill, "players/" + id).Mode = PictureMode.Contain;
                var glass = ui.Child(Fill.Inset(5, 5, 5, 5), "Glass");
                glass.Add(new ClipArea { Radius = 999 });
                var glint = glass.Child(Centre(20, 220), "Glint");
                glint.Add(new Box { Tint = light with { A = .38f } });
                glint.Euler = new(0, 0, -24);
                // At both ends it is out of sight.
                return new() { Parts = [new(glint, new(-120, 0), new(120, 0), 1.1f, new Vector2(3, 8))] };
            }
        );
}
