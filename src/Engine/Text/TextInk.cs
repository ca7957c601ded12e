using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>A set text as the painter wants it: glyphs at their places, one object for each colour.</summary>
sealed class TextInk : IDisposable
{
    readonly List<Stroke> strokes = [];
    readonly List<Icon> icons = [];

    public TextInk(TextBlock block, TextStyle style, float boxWidth, int maxVisible)
    {
        var runs = block.Shaped.Runs;
        var builders = new List<(Colour? Colour, int Line, SKTextBlobBuilder Builder)>();
        var bend = style.Bend == 0 ? null : new Arc(block, style.Bend, boxWidth);
        foreach (var piece in block.Pieces)
        {
            var run = runs[piece.Run];
            if (run.Look.Icon is { } art)
            {
                if (piece.Start < maxVisible)
                    AddIcon(block, piece, run, art);
                continue;
            }
            // Each line has its own gradient.
            int line = style.Bottom is null ? 0 : piece.Line;
            int at = builders.FindIndex(b => b.Colour == run.Look.Colour && b.Line == line);
            if (at < 0)
            {
                at = builders.Count;
                builders.Add((run.Look.Colour, line, new SKTextBlobBuilder()));
            }
            Add(block, piece, run, builders[at].Builder, maxVisible, bend);
        }
        foreach (var (colour, line, builder) in builders)
        {
            if (builder.Build() is { } blob)
                strokes.Add(new Stroke(blob, colour, colour is null ? Gradient(block, style, line) : null));
            builder.Dispose();
        }
    }

    /// <summary>In the colours of the text.</summary>
    public void Fill(SKCanvas c, SKPaint paint, Colour colour, Colour tint)
    {
        foreach (var stroke in strokes)
        {
            paint.Shader = stroke.Gradient;
            paint.ColorFilter = stroke.Gradient is null || tint == Colour.White ? null : Filters.Tint(tint);
            paint.Color = stroke.Gradient is null ? (stroke.Colour ?? colour) * tint : Colour.White;
            c.DrawText(stroke.Blob, 0, 0, paint);
        }
        paint.Shader = null;
        foreach (var icon in icons)
        {
            if (icon.Art.IsGone)
                continue;
            paint.ColorFilter = Filters.Tint(icon.Colour * tint);
            paint.Color = Colour.White;
            float zoom = MathF.Abs(c.TotalMatrix.ScaleX) * icon.Box.Height / Math.Max(1, icon.Art.Height);
            c.DrawImage(icon.Art.Image(zoom), icon.Box, Smooth, paint);
        }
        paint.ColorFilter = null;
    }

    /// <summary>All letters in the colour and style of the paint.</summary>
    public void Draw(SKCanvas c, float x, float y, SKPaint paint)
    {
        foreach (var stroke in strokes)
            c.DrawText(stroke.Blob, x, y, paint);
    }

    public void Dispose()
    {
        // Recorded pictures hold references of their own.
        foreach (var stroke in strokes)
        {
            stroke.Blob.Dispose();
            stroke.Gradient?.Dispose();
        }
    }

    static void Add(TextBlock block, TextPiece piece, TextRun run, SKTextBlobBuilder into, int maxVisible, Arc? bend)
    {
        float size = block.FontSize * run.Look.Size,
            spacing = block.Shaped.Spacing * block.FontSize,
            x = piece.X;
        var glyphs = block.Shaped.Glyphs;
        int count = 0;
        for (int i = run.FirstGlyph; i < run.EndGlyph; i++)
            if (glyphs[i].Character >= piece.Start && glyphs[i].Character < Math.Min(piece.End, maxVisible))
                count++;
        if (count == 0)
            return;

        var ids = new ushort[count];
        var places = new SKPoint[count];
        int at = 0,
            before = -1;
        for (int i = run.FirstGlyph; i < run.EndGlyph; i++)
        {
            var glyph = glyphs[i];
            if (glyph.Character < piece.Start || glyph.Character >= piece.End)
                continue;
            if (before >= 0 && glyph.Character != before)
                x += spacing;
            before = glyph.Character;
            if (glyph.Character < maxVisible)
            {
                ids[at] = glyph.Id;
                places[at++] = new SKPoint(x + glyph.X * size, piece.Baseline - glyph.Y * size);
            }
            x += glyph.Advance * size;
        }

        using var font = new SKFont(run.Font.Face.Typeface, size)
        {
            Subpixel = true,
            LinearMetrics = true,
            Hinting = SKFontHinting.None,
            Edging = SKFontEdging.Antialias,
            Embolden = run.Font.Embolden,
            SkewX = run.Font.Slant ? -0.2f : 0,
        };
        if (bend is null)
            into.AddPositionedRun(ids, font, places);
        else
            into.AddRotationScaleRun(ids, font, Array.ConvertAll(places, bend.Turn));
    }

    void AddIcon(TextBlock block, TextPiece piece, TextRun run, Art art)
    {
        float height = ShapedText.IconHeight * run.Look.Size * block.FontSize,
            width = block.Shaped.Widths[piece.Start] * block.FontSize;
        // Its middle at the middle of the capital letters.
        float top = piece.Baseline - 0.35f * run.Look.Size * block.FontSize - height / 2;
        icons.Add(new Icon(art, SKRect.Create(piece.X, top, width, height), run.Look.Colour ?? Colour.White));
    }

    static SKShader? Gradient(TextBlock block, TextStyle style, int line)
    {
        if (style.Bottom is not { } bottom)
            return null;
        float baseline = block.Pieces.Find(p => p.Line == line).Baseline;
        return SKShader.CreateLinearGradient(
            new SKPoint(0, baseline - 0.72f * block.FontSize),
            new SKPoint(0, baseline),
            [style.Colour, bottom],
            SKShaderTileMode.Clamp
        );
    }

    static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    readonly record struct Stroke(SKTextBlob Blob, Colour? Colour, SKShader? Gradient);

    readonly record struct Icon(Art Art, SKRect Box, Colour Colour);

    /// <summary>The way from a straight line to an arc; the middle of the first line stays where it is.</summary>
    sealed class Arc(TextBlock block, float degrees, float boxWidth)
    {
        readonly float radius = Math.Max(1, block.Size.X) / (degrees * MathF.PI / 180);
        readonly float middle = boxWidth / 2;
        readonly float baseline = block.Pieces.Count > 0 ? block.Pieces[0].Baseline : 0;

        public SKRotationScaleMatrix Turn(SKPoint place)
        {
            float angle = (place.X - middle) / radius,
                reach = radius - (place.Y - baseline);
            var (sin, cos) = MathF.SinCos(angle);
            return new SKRotationScaleMatrix(cos, sin, middle + reach * sin, baseline + radius - reach * cos);
        }
    }
}
