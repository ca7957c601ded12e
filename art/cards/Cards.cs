using SkiaSharp;

namespace Tarnhook.Tools.Art.Interface;

/// <summary>
/// The ground of a lure card in nine rarities: 260 × 372 with 40 around it for the shadow. Where a design has other colours
/// for one, the game tints the colourless ground with as many scales.
/// </summary>
static class Cards
{
    const float Margin = 40;
    const float Width = 260;
    const float Height = 372;

    static readonly CardGround[] All =
    [
        new("basic", "#C3D0CE", "#82989B", "#3A4E54", 1),
        new("common", "#B4E072", "#5FA838", "#1F5426", 2),
        new("rare", "#84D4FF", "#2B8FE0", "#0E3F7E", 3),
        new("epic", "#C9A0FF", "#8A4CE8", "#3C1C80", 4),
        new("mythical", "#FFA6C8", "#E83E86", "#7E1448", 5),
        new("legendary", "#FFEC9A", "#F7A51A", "#8A4306", 6, Golden: true),
        new("special", "#8CF4DC", "#14B89C", "#06564E", 3),
        new("mysterious", "#8C98DC", "#3A4488", "#141A44", 0),
        new("unique", "#FFB48A", "#E8481E", "#6E1408", 7, Golden: true),
        .. Enumerable
            .Range(0, 8)
            .Select(scales => new CardGround($"own-{scales}", "#FFFFFF", "#E2E2E2", "#5C5C5C", scales)),
    ];

    public static IEnumerable<Recipe> Recipes =>
        All.Select(card => new Recipe(
            $"cards/{card.Name}",
            card.ToString(),
            ["Interface/", "Canvas.cs", "recipes/cards/"],
            () => Canvas.Paint(Width + 2 * Margin, Height + 2 * Margin, 2, c => Draw(c, card))
        )
        {
            Quality = 94,
        });

    static void Draw(SKCanvas c, CardGround card)
    {
        c.Translate(Margin + Width / 2, Margin + Height / 2);
        SKColor light = Paints.Colour(card.Light),
            body = Paints.Colour(card.Body),
            deep = Paints.Colour(card.Deep);
        var face = SKRect.Create(-130, -186, Width, Height);
        c.Shadow(face, 26, 13, 13, .55f);
        c.Fill(SKRect.Inflate(face, 4, 4), 30, Paints.Colour("#061A23"));
        c.Fill(face, 26, light, body, deep);
        c.Rim(face, 26, 3, SKColors.White.WithAlpha(217), light.WithAlpha(64));

        var window = SKRect.Create(-116, -172, 232, 232);
        c.Save();
        using (var pane = new SKRoundRect(window, 18))
            c.ClipRoundRect(pane, SKClipOperation.Intersect, true);
        c.Water(window, card.Light, card.Body, card.Deep, 1.1f);
        c.Weeds(-120, 120, 62, 74, card.Body, card.Deep, 7, card.Name.Length);
        Pool(c, window, light, card.Golden);
        c.Restore();
        c.Rim(window, 18, 3, deep.WithAlpha(230), SKColors.White.WithAlpha(115));
        Scales(c, card.Scales, light, deep);
    }

    /// <summary>A pool of light lifts the lure off its colour.</summary>
    static void Pool(SKCanvas c, SKRect window, SKColor light, bool golden)
    {
        using var paint = new SKPaint
        {
            Shader = SKShader.CreateRadialGradient(
                new(-6, -60),
                150,
                [
                    SKColors.White.WithAlpha((byte)(golden ? 242 : 209)),
                    SKColors.White.WithAlpha((byte)(golden ? 158 : 122)),
                    light.WithAlpha(56),
                    light.WithAlpha(0),
                ],
                [0, .42f, .74f, 1],
                SKShaderTileMode.Clamp
            ),
        };
        c.DrawRect(window, paint);
    }

    /// <summary>Their number tells the rarity without colour.</summary>
    static void Scales(SKCanvas c, int count, SKColor light, SKColor deep)
    {
        using var fill = new SKPaint { IsAntialias = true, Color = light };
        using var edge = new SKPaint
        {
            IsAntialias = true,
            Color = deep,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = 3.5f,
        };
        for (int i = 0; i < count; i++)
        {
            float x = (i - (count - 1) / 2f) * 21;
            var line = new SKPathBuilder();
            line.MoveTo(x - 9, 58);
            line.QuadTo(x - 9, 74, x, 76);
            line.QuadTo(x + 9, 74, x + 9, 58);
            line.Close();
            using var scale = line.Detach();
            c.DrawPath(scale, edge);
            c.DrawPath(scale, fill);
        }
    }

    sealed record CardGround(string Name, string Light, string Body, string Deep, int Scales, bool Golden = false);
}
