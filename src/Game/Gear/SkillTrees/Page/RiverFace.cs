using System.Numerics;
using SkiaSharp;
using Tarnhook.Assets;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>A river from above, which winds to and fro on its way down; the further, the deeper.</summary>
public sealed class RiverFace : Visual
{
    /// <summary>From one reach to the next, where there is no more room.</summary>
    const float Least = 204;

    /// <summary>Of the first reach, from above.</summary>
    public const float Source = 118;

    /// <summary>Below the last reach.</summary>
    const float Mouth = 130;

    /// <summary>The bends reach so far beyond the places in the reaches.</summary>
    const float Bend = Least / 2;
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

    /// <summary>Trees beside a bend: how far from the edge, how far down, how high.</summary>
    static readonly (float Aside, float Down, float Height)[] grove = [(14, -26, 74), (40, -4, 62), (20, 24, 84)];

    Art? tree,
        reed;

    public RiverFace() => (Keep, CatchesPointer, Spill) = (true, false, 140);

    /// <summary>Whatever swims in it; it is scrolled, and the river with it.</summary>
    public required Node Content { get; init; }

    protected override void EachFrame() => Node.AnchoredPosition = Content.AnchoredPosition;

    /// <summary>How often it crosses the meadow.</summary>
    public int Reaches { get; private set; }

    /// <summary>From one reach to the next.</summary>
    public float Pitch { get; private set; } = Least;

    /// <summary>It fills the meadow, and where that ends too soon it flows on below.</summary>
    public void Wind(int reaches, float meadow)
    {
        Reaches = reaches;
        Pitch = Math.Max(Least, (meadow - Source - Mouth) / Math.Max(1, reaches - 1));
        Node.SizeDelta = Node.SizeDelta with { Y = Source + reaches * Pitch };
        Changed();
    }

    protected override void WhenBuilt()
    {
        base.WhenBuilt();
        (tree, reed) = (AssetFiles.Load<Art>("gear/tree"), AssetFiles.Load<Art>("gear/reed"));
        Node.Child(Fill, "Light").Add(new RiverLight { River = this });
    }

    protected override void WhenFreed()
    {
        base.WhenFreed();
        foreach (var art in new[] { tree, reed }.OfType<Art>())
            AssetFiles.Release(art);
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        Grow(c, size, paint);
        using var course = Course(size.X);
        var end = new SKPoint(0, size.Y);
        // With more room for its bends it is broader, too.
        float water = Water + (Pitch - Least) * .4f;
        Bed(water + 46, 9, "#3F7A3466");
        Bed(water + 34, 9, "#3F7A34");
        Bed(water + 24, 8, "#EBDBAE", "#D9C48C");
        Bed(water + 8, 6, "#A98A54");
        Bed(water + 2, 6, "#C4F3EA", "#7FD3D6", "#3E93AC");
        Bed(water - 22, 5, "#7FD6D6", "#2C9DB8", "#0E5274");
        Bed(water - 60, 4, "#66C8CF", "#208DAD", "#0A4566");
        for (int ridge = 0; ridge < Reaches - 1; ridge++)
        {
            float foot = Source + (ridge + .5f) * Pitch + 14;
            foreach (var (at, isTree) in bank)
                // Never two ridges alike.
                Plant(isTree ? tree : reed, size.X * ((at + ridge * .29f) % .8f + .08f), foot, isTree ? 60 : 42);
            // Where the river turns back, the other side has room for a grove.
            bool isRight = ridge % 2 == 1;
            foreach (var (aside, down, height) in grove)
                Plant(tree, isRight ? size.X - 22 - aside : aside - 12, foot + down, height);
        }

        // No bank is straight, nor equally far from the one across.
        void Bed(float width, float rough, params string[] down)
        {
            using var line = new SKPaint();
            (line.Style, line.StrokeWidth) = (SKPaintStyle.Stroke, width);
            (line.StrokeJoin, line.StrokeCap) = (SKStrokeJoin.Round, SKStrokeCap.Round);
            using var stroke = line.GetFillPath(course);
            // Where it bends, it lies over itself.
            using var banks = stroke.Simplify();
            using var ragged = SKPathEffect.CreateDiscrete(34, rough, (uint)width);
            using var washed = SKPathEffect.CreateCorner(30);
            using var both = SKPathEffect.CreateCompose(washed, ragged);
            using var light = SKShader.CreateLinearGradient(
                default,
                end,
                [.. (down.Length > 1 ? down : [down[0], down[0]]).Select(each => (SKColor)Colour.Hex(each))],
                SKShaderTileMode.Clamp
            );
            (paint.PathEffect, paint.Shader, paint.Color) = (both, light, SKColors.White);
            c.DrawPath(banks, paint);
            (paint.PathEffect, paint.Shader) = (null, null);
        }

        void Plant(Art? plant, float x, float foot, float height)
        {
            if (plant is null)
                return;
            var width = height * plant.Size.X / plant.Size.Y;
            paint.Color = SKColors.White;
            c.DrawImage(
                plant.Pixels,
                SKRect.Create(x - width / 2, foot - height, width, height),
                new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear),
                paint
            );
        }
    }

    /// <summary>Tufts and daisies in the meadow.</summary>
    void Grow(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var dice = new Random(11);
        (paint.StrokeWidth, paint.StrokeCap) = (3, SKStrokeCap.Round);
        for (int i = 0; i < Reaches * 60; i++)
        {
            float x = float.Lerp(-Spill, size.X + Spill, dice.NextSingle()),
                y = float.Lerp(0, size.Y + Spill, dice.NextSingle());
            if (i % 7 == 0)
            {
                paint.Color = Colour.Hex("#FFFDF0B0");
                c.DrawCircle(x, y, 3, paint);
                continue;
            }
            paint.Color = Colour.Hex(i % 2 == 0 ? "#2F6B2A55" : "#DDF2A255");
            c.DrawLine(x, y, x - 5, y - 9, paint);
            c.DrawLine(x, y, x + 1, y - 12, paint);
            c.DrawLine(x, y, x + 6, y - 8, paint);
        }
        paint.StrokeCap = SKStrokeCap.Butt;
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
