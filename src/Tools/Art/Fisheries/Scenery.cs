using System.Globalization;
using System.Text;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>Brushes that write a fishery's layers as SVG. Light always comes from the upper left: every brush
/// paints a shape in shade and then its lit strokes. One path per colour, however many strokes it holds.</summary>
public sealed partial class Scenery(int seed, int width = Scenery.W)
{
    public const int W = 2200,
        H = 1080;

    /// <summary>The layer that drifts. What reaches over one end of it comes in at the other.</summary>
    public const string Clouds = "clouds";

    readonly StringBuilder defs = new();
    readonly List<(string Id, StringBuilder Text)> layers = [];
    StringBuilder body => layers[^1].Text;
    readonly Random dice = new(seed);
    int grad;

    static string Num(double v) => Math.Round(v, 1).ToString(CultureInfo.InvariantCulture);

    static string Xy(double x, double y) => Num(x) + " " + Num(y);

    double Between(double a, double b) => a + (b - a) * dice.NextDouble();

    double Jitter(double a) => (dice.NextDouble() * 2 - 1) * a;

    /// <summary>Begins a layer: what follows lies on it, over the layers before.</summary>
    public void Layer(string id) => layers.Add((id, new StringBuilder()));

    /// <summary>Each layer as a drawing of its own. That of the clouds has as much room again on both sides.</summary>
    public IEnumerable<(string Id, string Svg)> Layers =>
        layers.Select(layer =>
            layer.Id == Clouds
                ? (layer.Id, Svg(3 * W, $"<g transform=\"translate({W} 0)\">\n{layer.Text}</g>\n"))
                : (layer.Id, Svg(width, layer.Text.ToString()))
        );

    string Svg(int width, string text) =>
        $"<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 {width} {H}\">\n<defs>\n{defs}</defs>\n{text}</svg>\n";

    static string Num2(double v) => v.ToString("0.##", CultureInfo.InvariantCulture);

    /// <summary>A straight-edged shape through these points.</summary>
    static string Poly(params IEnumerable<(double X, double Y)> points) =>
        $"M{string.Join("L", points.Select(p => Xy(p.X, p.Y)))}Z";

    /// <summary>What is drawn meanwhile is seen only inside the outline.</summary>
    public void Inside(string outline, Action draw)
    {
        string clip = "c" + ++grad;
        defs.Append($"<clipPath id=\"{clip}\"><path d=\"{outline}\"/></clipPath>\n");
        body.Append($"<g clip-path=\"url(#{clip})\">\n");
        draw();
        body.Append("</g>\n");
    }

    void Path(StringBuilder d, string fill, double opacity = 1)
    {
        if (d.Length > 0)
            body.Append($"<path fill=\"{fill}\"{(opacity < 1 ? $" opacity=\"{Num2(opacity)}\"" : "")} d=\"{d}\"/>\n");
    }

    public string Vertical(double y0, double y1, params (double At, string Colour, double Alpha)[] stops)
    {
        string id = "g" + ++grad;
        defs.Append(
            $"<linearGradient id=\"{id}\" gradientUnits=\"userSpaceOnUse\" x1=\"0\" y1=\"{Num(y0)}\" x2=\"0\" y2=\"{Num(y1)}\">"
        );
        foreach (var s in stops)
            defs.Append(
                $"<stop offset=\"{Num2(s.At)}\" stop-color=\"{s.Colour}\"{(s.Alpha < 1 ? $" stop-opacity=\"{Num2(s.Alpha)}\"" : "")}/>"
            );
        defs.Append("</linearGradient>\n");
        return $"url(#{id})";
    }

    public string Round(double x, double y, double rad, params (double At, string Colour, double Alpha)[] stops)
    {
        string id = "g" + ++grad;
        defs.Append(
            $"<radialGradient id=\"{id}\" gradientUnits=\"userSpaceOnUse\" cx=\"{Num(x)}\" cy=\"{Num(y)}\" r=\"{Num(rad)}\">"
        );
        foreach (var s in stops)
            defs.Append($"<stop offset=\"{Num2(s.At)}\" stop-color=\"{s.Colour}\" stop-opacity=\"{Num2(s.Alpha)}\"/>");
        defs.Append("</radialGradient>\n");
        return $"url(#{id})";
    }

    public void Fill(string fill, double y0 = 0, double y1 = H) =>
        body.Append($"<rect x=\"0\" y=\"{Num(y0)}\" width=\"{width}\" height=\"{Num(y1 - y0)}\" fill=\"{fill}\"/>\n");

    public void Disc(double x, double y, double rad, string fill) =>
        body.Append($"<circle cx=\"{Num(x)}\" cy=\"{Num(y)}\" r=\"{Num(rad)}\" fill=\"{fill}\"/>\n");

    /// <summary>Free shape, for the few things that are not repeated.</summary>
    public void Shape(string d, string fill, double opacity = 1) => Path(new StringBuilder(d), fill, opacity);

    public static string Mix(string a, string b, double t)
    {
        int C(string s, int i) => Convert.ToInt32(s.Substring(1 + i * 2, 2), 16);
        string o = "#";
        for (int i = 0; i < 3; i++)
            o += ((int)Math.Round(C(a, i) + (C(b, i) - C(a, i)) * t)).ToString("X2");
        return o;
    }

    public static Func<double, double> Slope(params (double X, double Y)[] p) =>
        x =>
        {
            int i = 0;
            while (i < p.Length - 2 && x > p[i + 1].X)
                i++;
            double t = Math.Clamp((x - p[i].X) / (p[i + 1].X - p[i].X), 0, 1);
            t = t * t * (3 - 2 * t);
            return p[i].Y + (p[i + 1].Y - p[i].Y) * t + Math.Sin(x * .031) * 4 + Math.Sin(x * .083 + 2) * 2.2;
        };
}
