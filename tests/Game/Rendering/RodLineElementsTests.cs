using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Rendering;
using static Tarnhook.Rendering.RodLineElements;

namespace Tarnhook.Tests.Rendering;

public sealed class RodLineElementsTests
{
    static readonly LinePosition Straight = new(Curve.Of(_ => 0), 0);
    static readonly LinePosition[] Loosening = [new(Curve.Of(_ => -1), .2f, .5f), new(Curve.Of(way => way), 1, 1)];

    [Theory]
    [InlineData(.1f, .25f, -1)]
    [InlineData(.2f, .5f, -1)]
    [InlineData(.6f, .75f, -.25f)]
    [InlineData(1, 1, .5f)]
    [InlineData(7, 1, .5f)]
    public void Between_two_shapes_heights_and_length_are_blended(float progress, float length, float middle)
    {
        var line = new RodLineElements([Straight], Loosening, 4, 1);

        line.EvaluateLineShape(progress, LineShapeTypes.FIGHTING, out var shape, out var drawn);

        Assert.Equal(length, drawn, 1e-5);
        Assert.Equal([0, .25f, .5f, .75f, 1], shape.Select(point => point.X));
        Assert.Equal(0, shape[0].Y);
        Assert.Equal(middle, shape[2].Y, 1e-5);
    }

    [Fact]
    public void Growing_parts_reach_beyond_the_end()
    {
        new RodLineElements([Straight], Loosening).EvaluateLineShape(0, LineShapeTypes.THROWING, out var shape, out _);

        Assert.Equal(.005959, shape[1].X, 1e-5);
        Assert.Equal(1.015959, shape[100].X, 1e-5);
    }

    [Fact]
    public void A_cast_begins_straight_from_the_tip_to_the_bait()
    {
        var line = new RodLineElements([.. Loosening], [Straight], 4, 1);

        line.ChangeThrowingStartShape(new(0, 5, 0), new(3, 1, 4), new(0, 0, 20));
        line.EvaluateLineShape(0, LineShapeTypes.THROWING, out var shape, out var length);

        Assert.Equal(.25f, length);
        // Where it is cut it hangs 4 lower than the tip; the straight way to the target has come down by 1.25 there.
        Assert.Equal(-4 + 1.25f, shape[1].Y * line.MaxHeightToLengthRatio * 20, 1e-4);
    }
}
