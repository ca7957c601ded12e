using System.Text;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>Leaf trees, one by one: what stands near enough to be told apart.</summary>
public sealed partial class Scenery
{
    /// <summary>Leaves in the shade, in their own colour, and in the light.</summary>
    public readonly record struct Leaves(string Shade, string Mid, string Lit);

    /// <summary>A slope of leaf trees from the far ones to the near ones, each in one of the given colours.</summary>
    /// <param name="air">what the far ones fade into</param>
    public void Grove(
        Func<double, double> top,
        double foot,
        double x0,
        double x1,
        double size,
        int count,
        string air,
        params Leaves[] colours
    )
    {
        // the ground lies under the trees, not beside them
        Ground(x => Math.Min(foot, top(x) + size * .3), foot, x0, x1, 14, colours[0].Shade);
        var trees = new List<(double X, double Y, double Near)>();
        for (int i = 0; i < count; i++)
        {
            double x = Between(x0, x1),
                edge = top(x),
                near = Math.Pow(Between(0, 1), .8);
            trees.Add((x, edge + (foot - edge) * near, near));
        }
        foreach (var (x, y, near) in trees.OrderBy(tree => tree.Y))
        {
            var own = colours[dice.Next(colours.Length)];
            double haze = .30 * (1 - near),
                wide = size * Between(.75, 1.2) * (.6 + .4 * near),
                high = wide * Between(.95, 1.3);
            Crown(
                x,
                y - high * .42,
                wide * .5,
                high * .5,
                new(Mix(own.Shade, air, haze), Mix(own.Mid, air, haze), Mix(own.Lit, air, haze * .6))
            );
        }
    }

    /// <summary>The crown of one tree: billows of leaves, each dark below and lit from the upper left.</summary>
    public void Crown(double x, double y, double wide, double high, Leaves leaves)
    {
        StringBuilder below = new(),
            dark = new(),
            body = new(),
            light = new();
        // a dark heart, so that no sky shines through
        Puff(below, x + wide * .08, y + high * .25, wide * .92, high * .85);
        Path(below, leaves.Shade);
        const int Billows = 9;
        for (int i = 0; i < Billows; i++)
        {
            // the upper ones lie behind the lower ones
            double t = i / (Billows - 1.0),
                angle = i * 2.4,
                reach = .62 * Math.Sqrt((i * 5 % Billows + .5) / Billows),
                bx = x + Math.Cos(angle) * reach * wide,
                by = y + (t * 1.3 - .62) * high,
                size = wide * Between(.36, .5);
            Billow(bx, by, size, (bx - x) / wide, (by - y) / high, below, dark, body, light);
            Path(below, Mix(leaves.Shade, leaves.Mid, .12));
            Path(dark, Mix(leaves.Shade, leaves.Mid, .5));
            Path(body, leaves.Mid);
            Path(light, leaves.Lit, .92);
        }
    }

    /// <param name="aside">where the billow lies in its tree, -1 left to 1 right</param>
    /// <param name="down">the same, -1 top to 1 bottom</param>
    void Billow(
        double x,
        double y,
        double size,
        double aside,
        double down,
        StringBuilder below,
        StringBuilder dark,
        StringBuilder body,
        StringBuilder light
    )
    {
        below.Clear();
        dark.Clear();
        body.Clear();
        light.Clear();
        Puff(below, x + size * .08, y + size * .14, size * 1.05, size * .78);
        // leaves do not grow with their tree
        double grain = Math.Min(size, 24);
        int count = (int)(26 * Math.Pow(size / grain, 1.8));
        for (int k = 0; k < count; k++)
        {
            double angle = Between(-Math.PI, Math.PI),
                reach = Math.Sqrt(Between(0, 1)),
                dx = Math.Cos(angle) * reach,
                dy = Math.Sin(angle) * reach * .76,
                bright = -(dx * .55 + dy) - (aside * .5 + down * .6) * .45 + Jitter(.25);
            var leaves =
                bright > .20 ? light
                : bright > -.32 ? body
                : dark;
            Dab(leaves, x + dx * size, y + dy * size, grain * Between(.19, .34), angle);
        }
    }
}
