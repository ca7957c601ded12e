using System.Numerics;
using SkiaSharp;
using Tarnhook.Assets;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>A river from above, which winds to and fro on its way down; the further, the deeper.</summary>
public sealed class RiverFace : Visual
{
    /// <summary>From one reach to the next.</summary>
    public const float Pitch = 204;

    /// <summary>Of the first reach, from above.</summary>
    public const float Source = 118;

    /// <summary>The bends reach so far beyond the places in the reaches.</summary>
    const float Bend = Pitch / 2;
    const float Water = 150;

    /// <summary>What grows between two reaches, along it as a share of its width; a tree, or reed.</summary>
    static readonly (float At, bool IsTree)[] bank =
    [
        (.1f, false),
        (.235f, true),
        (.41f, true),
        (.45f, true),
        (.57f, false),
        (.66f, true),
        (.79f, false),
    ];

    Art? tree,
        reed;

    public RiverFace() => (Keep, CatchesPointer, Spill) = (true, false, 140);

    /// <summary>Whatever swims in it; it is scrolled, and the river with it.</summary>
    public required Node Content { get; init; }

    protected override void EachFrame() => Node.AnchoredPosition = Content.AnchoredPosition;

    /// <summary>How often it crosses the meadow.</summary>
    public int Reaches
    {
        get;
        set
        {
            field = value;
            Node.SizeDelta = Node.SizeDelta with { Y = Source + value * Pitch };
            Changed();
        }
    }

    protected override void WhenBuilt()
    {
        base.WhenBuilt();
        (tree, reed) = (AssetFiles.Load<Art>("gear/tree"), AssetFiles.Load<Art>("gear/reed"));
        Node.Child(Fill, "Light").Add(new RiverLight { River = this });
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        foreach (var art in new[] { tree, reed }.OfType<Art>())
            AssetFiles.Release(art);
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        using var course = Course(size.X);
        (paint.Style, paint.StrokeJoin, paint.StrokeCap) = (SKPaintStyle.Stroke, SKStrokeJoin.Round, SKStrokeCap.Round);
        Stroke(Water + 34, Colour.Hex("#3F7A34"));
        Stroke(Water + 24, Colour.Hex("#E6D5A4"));
        Stroke(Water + 8, Colour.Hex("#B4965C"));
        var end = new SKPoint(0, size.Y);
        Flow(Water + 2, "#C4F3EA", "#7FD3D6", "#3E93AC");
        Flow(Water - 26, "#7FD6D6", "#2C9DB8", "#0E5274");
        Flow(Water - 64, "#66C8CF", "#208DAD", "#0A4566");
        (paint.Style, paint.StrokeJoin, paint.StrokeCap) = (SKPaintStyle.Fill, SKStrokeJoin.Miter, SKStrokeCap.Butt);
        paint.Color = SKColors.White;
        for (int ridge = 0; ridge < Reaches - 1; ridge++)
            foreach (var (at, isTree) in bank)
                if ((isTree ? tree : reed) is { } plant)
                {
                    var room = isTree ? new Vector2(48, 60) : new Vector2(42, 42);
                    // Never two ridges alike.
                    float x = size.X * ((at + ridge * .29f) % .8f + .08f),
                        foot = Source + (ridge + .5f) * Pitch + 14;
                    c.DrawImage(
                        plant.Pixels,
                        SKRect.Create(x - room.X / 2, foot - room.Y, room.X, room.Y),
                        new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear),
                        paint
                    );
                }

        void Stroke(float width, Colour colour)
        {
            (paint.StrokeWidth, paint.Color) = (width, colour);
            c.DrawPath(course, paint);
        }

        void Flow(float width, params string[] down)
        {
            using var light = SKShader.CreateLinearGradient(
                default,
                end,
                [.. down.Select(each => (SKColor)Colour.Hex(each))],
                SKShaderTileMode.Clamp
            );
            paint.Shader = light;
            Stroke(width, Colour.White);
            paint.Shader = null;
        }
    }

    /// <summary>It comes in from the left edge and leaves at the lower one.</summary>
    internal SKPath Course(float width)
    {
        using var line = new SKPathBuilder();
        float left = Bend + 20,
            right = width - Bend - 88;
        line.MoveTo(-90, Source - 40);
        line.QuadTo(left * .3f, Source - 6, left, Source);
        for (int reach = 0; reach < Reaches; reach++)
        {
            float y = Source + reach * Pitch;
            bool isToRight = reach % 2 == 0;
            // No bank is straight.
            float from = isToRight ? left : right,
                to = isToRight ? right : left;
            line.CubicTo(float.Lerp(from, to, .3f), y - 14, float.Lerp(from, to, .6f), y + 12, to, y);
            if (reach == Reaches - 1)
                break;
            float bulge = isToRight ? Bend * 1.3f : -Bend * 1.3f;
            line.CubicTo(to + bulge, y, to + bulge, y + Pitch, to, y + Pitch);
        }
        bool isLeaving = Reaches % 2 == 1;
        line.LineTo(isLeaving ? width + 120 : -120, Source + (Reaches - 1) * Pitch + 30);
        return line.Detach();
    }
}

/// <summary>Lines of light on a river. They drift down it while the player begins to look, and come to rest.</summary>
public sealed class RiverLight : Visual
{
    const float Way = 300,
        Seconds = 1.8f;

    /// <summary>From the middle of the river to either side.</summary>
    const float Aside = 38;

    float left;

    public RiverLight() => (Keep, CatchesPointer, Spill) = (true, false, 140);

    public required RiverFace River { get; init; }

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        Sequence.Run(this, Step.Value(Way, 0, Seconds, way => Set(ref left, way), Curve.EaseOut));
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        using var course = River.Course(size.X);
        using var dashes = SKPathEffect.CreateDash([150, 210, 60, 340], 40 + left);
        (paint.Style, paint.StrokeCap, paint.StrokeWidth) = (SKPaintStyle.Stroke, SKStrokeCap.Round, 3);
        (paint.PathEffect, paint.Color) = (dashes, Colour.White with { A = .3f });
        c.Translate(0, -Aside);
        c.DrawPath(course, paint);
        c.Translate(0, 2 * Aside);
        c.DrawPath(course, paint);
        paint.PathEffect = null;
        (paint.Style, paint.StrokeCap) = (SKPaintStyle.Fill, SKStrokeCap.Butt);
    }
}
