namespace Tarnhook.Tools.Art.Fisheries;

public sealed partial class Scenery
{
    /// <summary>A sheet of ice on the water, with snow on it. Its edge is as thick as one sees it from a boat.</summary>
    /// <param name="edge">Around it. Where it runs along the picture it has no edge.</param>
    public void Ice(params (double X, double Y)[] edge)
    {
        string top = Poly(edge);
        // What of it is under water, and the broken side above.
        Shape(Poly(edge.Select(p => (p.X, p.Y + 34))), "#2E6288", .55);
        Shape(Poly(edge.Select(p => (p.X, p.Y + 17))), "#6FA3C4");
        Shape(Poly(edge.Select(p => (p.X, p.Y + 7))), "#A9D2E6");
        Shape(top, Vertical(550, 1080, (0, "#E3EFF6", 1), (.35, "#D3E6F1", 1), (1, "#F4FAFD", 1)));
        double left = edge.Min(p => p.X),
            right = edge.Max(p => p.X);
        Inside(
            top,
            () =>
            {
                // Snow lies in drifts, and the wind has swept the ice between them.
                for (int i = 0; i < 26; i++)
                {
                    double y = 566 + 510 * Math.Pow(i / 26.0, 1.5),
                        near = (y - 540) / 540,
                        x = Between(left, right),
                        wide = (90 + 380 * near) * Between(.5, 1.2),
                        high = (3 + 26 * near) * Between(.6, 1.2);
                    Shape(Drift(x, y + high * .4, wide, high), "#9FC3D8", .5);
                    Shape(Drift(x, y, wide, high), "#FFFFFF", .9);
                }
                for (int i = 0; i < 7; i++)
                    Crack(Between(left, right), Between(580, 1000));
            }
        );
        Shape(Poly(edge.Concat(edge.Reverse().Select(p => (p.X, p.Y + 2.5)))), "#FFFFFF", .9);
    }

    static string Drift(double x, double y, double wide, double high) =>
        $"M{Xy(x - wide, y)}Q{Xy(x - wide * .3, y - high)} {Xy(x, y - high * .5)}T{Xy(x + wide, y)}Q{Xy(x, y + high)} {Xy(x - wide, y)}Z";

    void Crack(double x, double y)
    {
        var line = new List<(double X, double Y)> { (x, y) };
        double near = (y - 540) / 540;
        for (int i = 0; i < 6; i++)
            line.Add((line[^1].X + (30 + 70 * near) * Between(.4, 1), line[^1].Y + (4 + 16 * near) * Jitter(1)));
        Shape(Poly(line.Concat(Enumerable.Reverse(line).Select(p => (p.X, p.Y + 1 + 2.5 * near)))), "#6FA3C4", .7);
    }
}
