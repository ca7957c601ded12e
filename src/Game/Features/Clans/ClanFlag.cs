using System.Numerics;
using SkiaSharp;
using Tarnhook.Content;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>The cloth of a clan, hung from the upper edge of a window; its sign is laid on it and may reach beyond.</summary>
public sealed class ClanFlag : Visual
{
    /// <summary>From one wave of its lower edge to the next.</summary>
    internal const float Wave = 250;
    const float Height = 11;

    Tone tone;

    public ClanFlag(Tone tone)
    {
        this.tone = tone;
        Keep = true;
        Spill = 24;
    }

    public Tone Tone
    {
        get => tone;
        set => Set(ref tone, value);
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        using var shape = new SKPathBuilder();
        shape.MoveTo(0, -20);
        shape.LineTo(size.X, -20);
        for (float x = size.X; x >= 0; x -= 8)
            shape.LineTo(x, size.Y - Height + Height * MathF.Sin(x / Wave * MathF.Tau));
        shape.Close();
        using var cloth = shape.Detach();
        using (var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 8))
        {
            (paint.MaskFilter, paint.Color) = (soft, Colour.Hex("#02121A80"));
            c.Save();
            c.Translate(0, 8);
            c.DrawPath(cloth, paint);
            c.Restore();
            paint.MaskFilter = null;
        }
        c.Save();
        c.ClipPath(cloth, SKClipOperation.Intersect, true);
        c.Fill(new(0, -20, size.X, size.Y + Height), 0, paint, tone.Light, tone.Body, tone.Body, tone.Deep);
        for (float x = Wave * .1f; x < size.X; x += Wave)
        {
            Fold(c, x, Wave * .26f, size.Y, paint, Skin.Ink with { A = .15f });
            Fold(c, x + Wave * .4f, Wave * .15f, size.Y, paint, Colour.White with { A = .11f });
        }
        Stroke(c, cloth, 20, paint, Colour.Hex("#FFE9B8E6"));
        Stroke(c, cloth, 9, paint, tone.Body);
        c.Restore();
        Stroke(c, cloth, 5, paint, Skin.Ink);
    }

    static void Fold(SKCanvas c, float x, float width, float height, SKPaint paint, Colour colour)
    {
        using var line = new SKPathBuilder();
        line.MoveTo(x, -20);
        line.QuadTo(x + 24, height / 2, x - 16, height + Height);
        line.LineTo(x - 16 + width, height + Height);
        line.QuadTo(x + 24 + width, height / 2, x + width * .8f, -20);
        using var fold = line.Detach();
        paint.Color = colour;
        c.DrawPath(fold, paint);
    }

    static void Stroke(SKCanvas c, SKPath cloth, float width, SKPaint paint, Colour colour)
    {
        (paint.Style, paint.StrokeWidth, paint.StrokeJoin) = (SKPaintStyle.Stroke, width, SKStrokeJoin.Round);
        paint.Color = colour;
        c.DrawPath(cloth, paint);
        paint.Style = SKPaintStyle.Fill;
    }
}

/// <summary>Where a sign will be: its outline in stitches.</summary>
sealed class EmptyCrest : Visual
{
    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        using var outline = new SKPathBuilder();
        outline.MoveTo(8, 8);
        outline.LineTo(size.X - 8, 8);
        outline.LineTo(size.X - 8, size.Y * .52f);
        outline.QuadTo(size.X - 8, size.Y * .84f, size.X / 2, size.Y - 6);
        outline.QuadTo(8, size.Y * .84f, 8, size.Y * .52f);
        outline.Close();
        using var shape = outline.Detach();
        using var stitches = SKPathEffect.CreateDash([18, 13], 0);
        (paint.Style, paint.StrokeWidth, paint.StrokeCap) = (SKPaintStyle.Stroke, 7, SKStrokeCap.Round);
        (paint.PathEffect, paint.Color) = (stitches, Skin.Cream with { A = .8f });
        c.DrawPath(shape, paint);
        (paint.PathEffect, paint.Style) = (null, SKPaintStyle.Fill);
    }
}

public static class ClanFlags
{
    /// <summary>The cloth that each sign is sewn on. One that lies on another's is called after both.</summary>
    static readonly Dictionary<string, Tone> cloths = new()
    {
        ["heron"] = Dyed("#3E9A6E"),
        ["hook"] = Skin.Red,
        ["otter"] = Dyed("#2F86B4"),
        ["float"] = Dyed("#E39A22"),
        ["pike"] = Dyed("#22705C"),
        ["reeds"] = Dyed("#5FA23A"),
        ["tarn"] = Dyed("#3E9CBE"),
        ["anchor"] = Dyed("#24508A"),
        ["moon"] = Dyed("#4A3C90"),
        ["spoon"] = Dyed("#0E5A6C"),
        ["stones"] = Dyed("#6F949E"),
        ["compass"] = Dyed("#1C6FB0"),
        ["lantern"] = Dyed("#8A4622"),
        ["crab"] = Dyed("#D9A04E"),
        ["turtle"] = Dyed("#36A090"),
        ["whale"] = Dyed("#E07F4C"),
        ["lighthouse"] = Dyed("#24508A"),
        ["wheel"] = Dyed("#8C4FC0"),
        ["starfish"] = Dyed("#2A9CB8"),
        ["trident"] = Dyed("#C8325A"),
    };

    static Tone Dyed(string colour)
    {
        var body = Colour.Hex(colour);
        return new(Colour.Mix(body, Colour.White, .28f), body, Colour.Mix(body, Skin.Ink, .42f));
    }

    /// <summary>Grey for who has no clan.</summary>
    public static Tone ClothOf(ClanAvatarContentModel? sign) =>
        sign is null
            ? Skin.Grey
            : cloths.GetValueOrDefault((sign.Icon.DefaultModel.AssetName ?? "").Split('-')[^1], Skin.Red);

    extension(INode ui)
    {
        /// <summary><c>ui.ClanFlag(Spot(0, 1, 760, 170), Skin.Red)</c>: build onto what it returns.</summary>
        public ClanFlag ClanFlag(At at, Tone tone) => ui.Child(at, "Flag").Add(new ClanFlag(tone));

        /// <summary>One that is as wide as the window, in a light wind.</summary>
        public ClanFlag FlyingFlag(float height, Tone tone)
        {
            const float Hem = 40,
                Seconds = 6;
            var flag = ui.ClanFlag(Top(height).Inset(-Hem, 0, -Hem - Clans.ClanFlag.Wave, 0), tone);
            var home = flag.Node.AnchoredPosition;
            // The spare wave hangs over the edge where lines end.
            var back = Layouts.RightToLeft ? 2 : -2;
            flag.Node.Add(
                new Sequence(
                    // Where a wave has passed, the cloth looks as before. Two units at a time are smooth enough for it.
                    Step.Value(
                        0,
                        Clans.ClanFlag.Wave / 2,
                        Seconds,
                        way => flag.Node.AnchoredPosition = home with { X = home.X + back * MathF.Floor(way) },
                        Curve.Line
                    )
                )
                {
                    Loops = -1,
                    Auto = true,
                }
            );
            return flag;
        }
    }
}
