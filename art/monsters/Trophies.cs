using SkiaSharp;

namespace Tarnhook.Tools.Art.Monsters;

/// <summary>What a boat carries home of a monster: its head on a wooden shield.</summary>
static class Trophies
{
    const int Size = 256;

    /// <summary>Of the drawing: where the head lies on the shield, and how large.</summary>
    static readonly SKRect head = SKRect.Create(52, 34, 152, 152);

    public static IEnumerable<Recipe> Recipes(string folder) =>
        from icon in Directory.EnumerateFiles(Path.Combine(folder, "fish"), "*-icon.svg").Order(StringComparer.Ordinal)
        let monster = Path.GetFileName(icon)[..^"-icon.svg".Length]
        let text = File.ReadAllText(icon)
        select new Recipe($"monsters/trophy-{monster}", text, ["SvgPictures.cs", "recipes/monsters"], () => Paint(text))
        {
            Quality = 94,
        };

    static SKImage Paint(string icon)
    {
        using var surface = SKSurface.Create(new SKImageInfo(Size, Size));
        using var shield = SvgPictures.Paint(Shield, 1);
        surface.Canvas.DrawImage(shield, 0, 0, SKSamplingOptions.Default);
        using var picture = SvgPictures.Paint(icon, head.Width / 64);
        surface.Canvas.DrawImage(picture, head.Left, head.Top, SKSamplingOptions.Default);
        return surface.Snapshot();
    }

    const string Shield = """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 256">
          <defs>
            <linearGradient id="wood" x1="0" y1="0" x2="1" y2="1">
              <stop offset="0" stop-color="#E0A968"/><stop offset=".5" stop-color="#A86A34"/><stop offset="1" stop-color="#5E3518"/>
            </linearGradient>
            <linearGradient id="brass" x1="0" y1="0" x2="1" y2="1">
              <stop offset="0" stop-color="#FFEB94"/><stop offset=".5" stop-color="#F5A91E"/><stop offset="1" stop-color="#94540A"/>
            </linearGradient>
          </defs>
          <path d="M128 12Q176 34 232 34Q240 146 196 196Q166 230 128 246Q90 230 60 196Q16 146 24 34Q80 34 128 12Z" fill="#0A2530"/>
          <path d="M128 24Q176 44 222 45Q226 142 187 188Q160 220 128 234Q96 220 69 188Q30 142 34 45Q80 44 128 24Z" fill="url(#wood)"/>
          <path d="M62 52Q56 120 84 172M96 46Q92 130 108 208M160 46Q166 130 148 208M194 52Q200 120 172 172" fill="none" stroke="#5E3518" stroke-width="3" stroke-linecap="round" opacity=".5"/>
          <path d="M128 38Q172 54 209 56Q210 136 177 178Q154 206 128 219Q102 206 79 178Q46 136 47 56Q84 54 128 38Z" fill="#3A1E0C" opacity=".3"/>
          <path d="M40 52Q82 51 128 31Q174 51 216 52" fill="none" stroke="#FFE2B0" stroke-width="4" stroke-linecap="round" opacity=".7"/>
          <path d="M84 194H172L164 218H92Z" fill="url(#brass)" stroke="#0A2530" stroke-width="4" stroke-linejoin="round"/>
          <path d="M104 206H152" stroke="#94540A" stroke-width="4" stroke-linecap="round"/>
        </svg>
        """;
}
