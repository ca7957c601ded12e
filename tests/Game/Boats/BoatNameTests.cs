/*
 * Checks that the names on boats can be read from left to right on the screen, and what is painted
 * when a name cannot be written. Direction is measured by projecting two points of the text's own
 * space: one unit along X has to land to the right of the origin.
 */
using Tarnhook.Features.Boats;
using static Tarnhook.Engine.At;

namespace Tarnhook.Tests.Boats;

public sealed class BoatNameTests
{
    /// <summary>Where one reads from right to left whole waters are turned around, with all boats on them.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(1, 180)]
    [InlineData(-1, 0)]
    [InlineData(-1, 180)]
    public void A_name_on_a_hull_is_never_in_mirror_writing(float water, float yaw)
    {
        using var host = new Headless();
        var scene = SceneTree.Top.Child(Centre(1000, 600));
        scene.Scale = new(water, 1, 1);
        var boat = Boat.Element.Make(scene);
        // Mirrored water and a half turn each swap left and right, and together they cancel out,
        // so the text has to follow the two combined.
        boat.Yaw = yaw;
        var name = boat.nameText.Node;
        Assert.True(name.ToScreen(System.Numerics.Vector3.UnitX).X > name.ToScreen(default).X);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void The_name_on_the_own_bow_is_readable_in_any_water(float water)
    {
        using var host = new Headless();
        var scene = SceneTree.Top.Child(Centre(1000, 600));
        scene.Scale = new(water, 1, 1);
        var name = OwnBow.Element.Make(scene).nameText.Node;
        Assert.True(name.ToScreen(System.Numerics.Vector3.UnitX).X > name.ToScreen(default).X);
    }

    [Theory]
    [InlineData("Lady Perch", "Lady Perch")]
    [InlineData("سمكة", "سمكة")]
    [InlineData("Zoe\u0308 \U0001F41F\uFE0F", "Zoe\u0308 \U0001F41F\uFE0F")]
    [InlineData("Koi 鯉", "?")]
    public void A_name_that_no_font_can_write_is_a_question_mark_on_the_hull(string name, string painted)
    {
        using var host = new Headless();
        // One character without a font replaces the whole name: "Koi 鯉" becomes "?" and not "Koi
        // ?". Arabic letters, combining marks and emoji pass unchanged.
        Assert.Equal(painted, Boat.Painted(name));
    }
}
