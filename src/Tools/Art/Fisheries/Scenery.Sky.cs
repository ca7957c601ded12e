using System.Text;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>Clouds, northern light, mist.</summary>
public sealed partial class Scenery
{
    /// <summary>A bank of cloud, built from the back row to the front: every row has its own shade, body and light.
    /// Flat banks (h much smaller than w) become streaks, high ones heaps.</summary>
    public void Cloud(
        double x,
        double y,
        double w,
        double h,
        string shade,
        string mid,
        string lit,
        double alpha = .9,
        int strokes = 90
    )
    {
        bool heap = h > w * .16;
        const int rows = 6;
        double k1 = Between(2, 5),
            k2 = Between(0, 6);
        for (int row = 0; row < rows; row++)
        {
            StringBuilder a = new(),
                b = new(),
                c = new();
            double up = 1 - row / (rows - 1.0);
            for (int i = 0; i < strokes / rows; i++)
            {
                double t = Jitter(1),
                    room = Math.Sqrt(1 - t * t) * (.55 + .45 * Math.Sin(t * k1 + k2)),
                    px = x + t * w / 2,
                    py = y - h * room * up * Between(.75, 1);
                if (heap)
                {
                    double s = h * Between(.12, .24) * (.5 + .7 * Math.Abs(room));
                    Puff(a, px + s * .22, py + s * .3, s * 1.25, s * .85);
                    Puff(b, px, py, s * 1.1, s * .78);
                    Puff(c, px - s * .22, py - s * .2, s * .74, s * .46);
                }
                else
                {
                    double l = Between(.05, .17) * w * (.3 + .7 * Math.Abs(room)),
                        s = Between(.10, .22) * h;
                    Lens(a, px + s, py + s * .7, l * 1.05, s);
                    Lens(b, px, py, l, s * .9);
                    Lens(c, px - s, py - s * .35, l * .8, s * .5);
                }
            }
            Path(a, Mix(shade, mid, up * .35), alpha * .75);
            Path(b, Mix(mid, shade, (1 - up) * .30), alpha);
            Path(c, Mix(lit, mid, (1 - up) * .55), alpha * .9);
        }
    }

    void Puff(StringBuilder d, double x, double y, double w, double h) =>
        d.Append(
            $"M{Xy(x - w, y)}C{Xy(x - w, y - h * 1.3)} {Xy(x + w, y - h * 1.3)} {Xy(x + w, y)}C{Xy(x + w * .8, y + h * .9)} {Xy(x - w * .8, y + h * .9)} {Xy(x - w, y)}Z"
        );

    /// <summary>Northern light: a curtain of upright rays along a wandering hem.</summary>
    public void Aurora(
        double x0,
        double x1,
        double y,
        double wave,
        double height,
        string low,
        string high,
        double alpha
    )
    {
        string id = "g" + ++grad;
        defs.Append(
            $"<linearGradient id=\"{id}\" x1=\"0\" y1=\"0\" x2=\"0\" y2=\"1\"><stop offset=\"0\" stop-color=\"{high}\" stop-opacity=\"0\"/><stop offset=\".6\" stop-color=\"{Mix(high, low, .5)}\" stop-opacity=\".45\"/><stop offset=\".92\" stop-color=\"{low}\"/><stop offset=\"1\" stop-color=\"{low}\" stop-opacity=\"0\"/></linearGradient>\n"
        );
        double k = Between(0, 6);
        for (double x = x0; x < x1; x += 11)
        {
            double t = (x - x0) / (x1 - x0),
                hem = y + Math.Sin(t * 7 + k) * wave + Math.Sin(t * 17 + k * 2) * wave * .3,
                h = height * (.55 + .3 * Math.Sin(t * 23 + k) + Between(0, .3)),
                w = 15,
                edge = Math.Sin(Math.PI * t);
            body.Append(
                $"<path fill=\"url(#{id})\" opacity=\"{Num2(alpha * edge * Between(.35, 1))}\" d=\"M{Xy(x - w, hem)}L{Xy(x - w * .7 + 10, hem - h)}h{Num(w * 1.5)}L{Xy(x + w, hem + 3)}Z\"/>\n"
            );
        }
    }

    void Lens(StringBuilder d, double x, double y, double l, double k) =>
        d.Append(
            $"M{Xy(x - l, y)}Q{Xy(x - l * .4, y - k)} {Xy(x + l * .1, y - k * .9)}T{Xy(x + l, y)}Q{Xy(x, y + k * .55)} {Xy(x - l, y)}Z"
        );

    /// <summary>A veil of mist lying on the water.</summary>
    public void Mist(double y, double h, string colour, double alpha) =>
        Fill(
            Vertical(
                y - h,
                y + h * .35,
                (0, colour, 0),
                (.55, colour, alpha * .55),
                (.78, colour, alpha),
                (1, colour, 0)
            ),
            y - h,
            y + h * .35
        );
}
