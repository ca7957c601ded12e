/*
 * Samples a value about ten times a second and draws its recent course as a line, with the present
 * value and its average, least and most as text. EachFrame gathers time and frames, asks
 * Params.Current and gives the answer to Add, which updates the figures and asks for a redraw.
 * DrawGraph, set as the painter in Create, then reads the samples through DataResampler. The line
 * covers only the samples in data, while sum, count, min and max cover all since the widget was
 * made.
 */
using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Debug;

/// <summary>What a graph shows.</summary>
/// <param name="Current">Asked ten times a second, with the seconds and frames since the last time.</param>
/// <param name="MaxValue">At its upper edge.</param>
/// <param name="Good">From here on the value is good, and below <paramref name="Bad"/> it is bad; where less is better the other way round.</param>
public sealed record DataGraphParams(
    string Title,
    string Unit,
    float MaxValue,
    float Bad,
    float Good,
    Func<float, int, float> Current
);

/// <summary>A value over the last seconds, with its average, least and most since it is shown.</summary>
public sealed class DataGraphWidget : Component
{
    /// <summary>
    /// At ten samples a second the line reaches back about five seconds.
    /// </summary>
    const int MaxDataPoints = 50;
    const float UpdateInterval = .1f;

    static readonly Colour bad = Colour.Hex("#FF4A1E"),
        middling = Colour.Hex("#FFEB04"),
        good = Colour.Hex("#5BE36A");

    readonly List<float> data = new(MaxDataPoints);
    /// <summary>
    /// Output of the resampler, kept between draws so that each one fills the same list again.
    /// </summary>
    readonly List<float> history = [];
    float sinceLast,
        min = float.MaxValue,
        max = float.MinValue;
    /// <summary>
    /// A double, because a float can't count single units past 16,777,216; samples of 1000 would
    /// reach that in under half an hour.
    /// </summary>
    double sum;
    long count;
    int frames;

    public required DataGraphParams Params { get; init; }
    public required Label title;
    public required Label value;
    public required Label footer;
    public required Painting graph;

    public static DataGraphWidget Create(Node place, At at, DataGraphParams of)
    {
        var node = place.Box(at, Colour.Hex("#04141CB3")).Node;
        node.Get<Box>()!.Radius = 12;
        node.Get<Box>()!.CatchesPointer = false;
        var widget = node.Add(
            new DataGraphWidget
            {
                Params = of,
                title = node.Text(Top(30).Inset(14, 4, 14, 0), Skin.Text.Label.Sized(21).ToLeft, of.Title),
                value = node.Text(Top(30).Inset(14, 4, 14, 0), Skin.Text.Value.Sized(26).ToRight),
                footer = node.Text(Bottom(26).Inset(14, 0, 14, 4), Skin.Text.Label.Sized(18).ToLeft),
                graph = node.Child(Fill.Inset(14, 36, 14, 32), "Graph").Add(new Painting { CatchesPointer = false }),
            }
        );
        widget.graph.Draw = widget.DrawGraph;
        return widget;
    }

    protected override void EachFrame()
    {
        sinceLast += Clock.RealDelta;
        frames++;
        if (sinceLast < UpdateInterval)
            return;
        // The time really passed goes along, as it is mostly a little over the interval: 7 frames
        // in .11 seconds still make a rate of about 64.
        Add(Params.Current(sinceLast, frames));
        (sinceLast, frames) = (0, 0);
    }

    void Add(float now)
    {
        if (data.Count >= MaxDataPoints)
            data.RemoveAt(0);
        data.Add(now);
        (min, max) = (Math.Min(min, now), Math.Max(max, now));
        sum += now;
        count++;
        value.Text = $"{MathF.Round(now)} {Params.Unit}";
        value.Tint = ColourOf(now);
        footer.Text = $"Avg: {Math.Round(sum / count)} Min: {MathF.Round(min)} Max: {MathF.Round(max)}";
        graph.Redraw();
    }

    Colour ColourOf(float now)
    {
        // Where less is better both limits stand the other way round.
        var sign = Params.Good < Params.Bad ? -1 : 1;
        // With Bad 30 and Good 55, 40 is middling. With Bad 800 and Good 500 the sign turns all
        // three negative: for 600, -600 is below -500 but above -800, so middling again, and 450
        // is good.
        return now * sign >= Params.Good * sign ? good
            : now * sign >= Params.Bad * sign ? middling
            : bad;
    }

    void DrawGraph(SKCanvas c, Vector2 size, SKPaint paint)
    {
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 1;
        paint.Color = bad with { A = .5f };
        foreach (var guide in (ReadOnlySpan<float>)[Params.Bad, Params.Good])
            c.DrawLine(0, HeightOf(guide), size.X, HeightOf(guide), paint);
        // One point for every four units of width, and at least two, since the loop below divides
        // by the points less one. Without samples only the guides are drawn.
        if (!DataResampler.Resample(data, Math.Max(2, (int)size.X / 4), history))
            return;
        using var line = new SKPathBuilder();
        line.MoveTo(0, HeightOf(history[0]));
        for (int i = 1; i < history.Count; i++)
            line.LineTo(size.X * i / (history.Count - 1), HeightOf(history[i]));
        paint.StrokeWidth = 3;
        paint.Color = good;
        using var path = line.Detach();
        c.DrawPath(path, paint);

        // Heights count from the top: MaxValue lies at 0, a quarter of it three quarters down, and
        // values outside the range stay on the edge.
        float HeightOf(float at) => size.Y * (1 - Math.Clamp(at / Params.MaxValue, 0, 1));
    }
}
