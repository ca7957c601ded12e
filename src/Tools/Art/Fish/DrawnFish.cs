using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>
/// Fish that are drawn as SVG. Their scales are clipped by the body: an outline from the snout along the back to the tail
/// and back along the belly, with a point at each station at which the game bends a fish.
/// </summary>
static partial class DrawnFish
{
    const int Stations = 8;

    [GeneratedRegex("clipPath id=\"[^\"]*\"><path d=\"([^\"]*)\"")]
    private static partial Regex Outlines { get; }

    /// <summary>Their bodies by name, as in <see cref="FishPictures.Shapes"/>.</summary>
    public static IEnumerable<(string Id, FishBody Body)> In(string folder) =>
        from file in Directory.EnumerateFiles(folder, "*.svg")
        let drawing = File.ReadAllText(file)
        let outline = Outlines.Matches(drawing).Select(match => Points(match.Groups[1].Value)).FirstOrDefault(IsBody)
        where outline != null
        select (Path.GetFileNameWithoutExtension(file), Read(outline, drawing));

    static bool IsBody(List<SKPoint> outline) =>
        outline.Count == 2 * Stations && outline[Stations - 1].X == outline[Stations].X;

    static List<SKPoint> Points(string outline)
    {
        using var path = SKPath.ParseSvgPathData(outline);
        using var verbs = path.CreateRawIterator();
        var points = new SKPoint[4];
        var found = new List<SKPoint>();
        for (SKPathVerb verb; (verb = verbs.Next(points)) != SKPathVerb.Done; )
            if (verb is SKPathVerb.Move or SKPathVerb.Line or SKPathVerb.Cubic)
                found.Add(
                    points[
                        (int)verb switch
                        {
                            0 => 0,
                            1 => 1,
                            _ => 3,
                        }
                    ]
                );
        return found;
    }

    static FishBody Read(List<SKPoint> outline, string drawing)
    {
        var (snout, tail) = (outline[0], outline[Stations - 1]);
        float length = tail.X - snout.X;
        float[] box =
        [
            .. ((string)XDocument.Parse(drawing).Root!.Attribute("viewBox")!)
                .Split(' ')
                .Select(number => float.Parse(number, CultureInfo.InvariantCulture)),
        ];
        return new(
            [
                Share(box[0] - snout.X),
                Share(box[1] - snout.Y),
                Share(box[0] + box[2] - snout.X),
                Share(box[1] + box[3] - snout.Y),
            ],
            [.. outline.Take(Stations).Select(point => Share(snout.Y - point.Y))],
            [.. outline.Skip(Stations).Reverse().Select(point => Share(point.Y - snout.Y))]
        );

        float Share(float distance) => MathF.Round(distance / length, 4);
    }
}
