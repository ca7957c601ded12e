using System.Text;

namespace Tarnhook.Tools.Art.Gear;

/// <summary>How a spoon is cut from its sheet of metal.</summary>
public enum SpoonCut
{
    Leaf,
    Drop,
    Round,
    Bent,
    Fish,

    /// <summary>A heavy bar for deep water.</summary>
    Bar,

    /// <summary>A small blade that turns round a wire.</summary>
    Spinner,
}

/// <summary>What is painted on it.</summary>
public enum SpoonMark
{
    Stripe,
    Half,
    Bars,
    Dots,
    Chevrons,
    Diamonds,
    Hammered,
}

/// <summary>Writes a spoon as SVG: its eye at the left, its hook at the right.</summary>
static class SpoonDrawing
{
    const string Ink = "#0A2530";

    public static string Draw(LureSpec lure)
    {
        bool turns = lure.Cut == SpoonCut.Spinner;
        string outline = Outline(lure.Cut),
            metal = Gradient("m", ".35", lure.Back, (0, .62f), (.3f, 0), (.52f, -.3f), (.72f, .35f), (1, -.55f)),
            paint = Gradient("p", "0", lure.Flank, (0, .35f), (.45f, 0), (1, -.4f)),
            behind = turns ? Wire(lure.Flank) + Hook(424, 168) : Hook(438, 130),
            mark = Mark(lure.Mark, lure.Flank, lure.Back) + (lure.Cut == SpoonCut.Bar ? Facets : ""),
            before = turns ? Ring(40, 168) : Ring(60, 124) + Ring(430, 130);
        return $"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 520 260">
            <defs>{metal}{paint}<clipPath id="c"><path d="{outline}"/></clipPath></defs>
            {behind}
            <path d="{outline}" fill="url(#m)" stroke="{Ink}" stroke-width="6" stroke-linejoin="round"/>
            <g clip-path="url(#c)">{mark}
            <path d="{outline}" fill="none" stroke="{Ink}" stroke-width="26" opacity=".13" transform="translate(-3 -9)"/>
            <path d="{outline}" fill="none" stroke="#FFF" stroke-width="9" opacity=".55" transform="translate(3 5)" stroke-dasharray="270 2000" stroke-dashoffset="-26"/></g>
            {(lure.Cut == SpoonCut.Fish ? Eye : "")}{before}
            </svg>
            """;
    }

    /// <param name="stops">Where, and how light.</param>
    static string Gradient(string id, string slant, string colour, params (float At, float Light)[] stops) =>
        $"<linearGradient id=\"{id}\" x1=\"0\" y1=\"0\" x2=\"{slant}\" y2=\"1\">"
        + string.Concat(
            stops.Select(stop =>
                FormattableString.Invariant($"<stop offset=\"{stop.At}\" stop-color=\"{Tone(colour, stop.Light)}\"/>")
            )
        )
        + "</linearGradient>";

    static string Tone(string colour, float light) => Recolour.Tone(colour, light);

    static string Outline(SpoonCut cut) =>
        cut switch
        {
            SpoonCut.Leaf => "M66 122Q150 70 276 76Q398 84 426 130Q392 178 268 180Q150 178 66 122Z",
            SpoonCut.Drop => "M66 122Q150 96 226 64Q340 26 404 82Q440 128 404 176Q342 230 226 190Q148 156 66 122Z",
            SpoonCut.Round => "M66 126Q92 48 236 44Q386 46 426 128Q386 212 236 212Q94 206 66 126Z",
            SpoonCut.Bent =>
                "M64 112Q112 56 206 78Q300 102 352 82Q406 66 428 124Q404 188 316 190Q236 190 186 168Q106 156 64 112Z",
            SpoonCut.Fish =>
                "M66 124Q124 62 226 66Q318 72 366 112L420 74Q432 92 422 130Q434 164 420 184L366 146Q318 186 226 188Q124 186 66 124Z",
            SpoonCut.Bar => "M66 124L128 88L352 78L426 128L352 176L128 164Z",
            _ => "M122 142Q128 66 236 42Q336 26 350 76Q346 126 246 146Q160 164 122 142Z",
        };

    const string Facets =
        "<path d=\"M66 124L128 88L352 78L426 128Z\" fill=\"#FFF\" opacity=\".28\"/><path d=\"M66 124L426 128L352 176L128 164Z\" fill=\"#04141C\" opacity=\".22\"/><path d=\"M66 124L426 128\" stroke=\"#FFF\" stroke-width=\"4\" opacity=\".7\"/>";

    const string Eye =
        "<circle cx=\"134\" cy=\"112\" r=\"17\" fill=\"#FFD23C\" stroke=\"#0A2530\" stroke-width=\"5\"/><circle cx=\"134\" cy=\"112\" r=\"8\" fill=\"#0A2530\"/><circle cx=\"129\" cy=\"106\" r=\"4\" fill=\"#FFF\"/><path d=\"M178 82Q200 124 178 168\" fill=\"none\" stroke=\"#0A2530\" stroke-width=\"5\" opacity=\".5\" stroke-linecap=\"round\"/>";

    static string Mark(SpoonMark mark, string paint, string metal)
    {
        var d = new StringBuilder();
        switch (mark)
        {
            case SpoonMark.Stripe:
                return $"<path d=\"M40 150Q200 186 460 112V172Q220 236 40 190Z\" fill=\"url(#p)\"/><path d=\"M40 150Q200 186 460 112\" fill=\"none\" stroke=\"{Tone(paint, .6f)}\" stroke-width=\"5\"/>";
            case SpoonMark.Half:
                return $"<path d=\"M40 20H230Q176 92 236 130T214 240H40Z\" fill=\"url(#p)\"/><path d=\"M230 20Q176 92 236 130T214 240\" fill=\"none\" stroke=\"{Tone(paint, .65f)}\" stroke-width=\"6\"/>";
            case SpoonMark.Bars:
                for (int x = 150; x < 420; x += 62)
                    d.Append($"M{x} 10Q{x + 34} 90 {x - 4} 150Q{x + 30} 120 {x + 34} 10Z");
                return $"<path d=\"{d}\" fill=\"url(#p)\" stroke=\"{Tone(paint, -.5f)}\" stroke-width=\"2.5\"/>";
            case SpoonMark.Dots:
                foreach (
                    var (x, y, r) in ((int, int, int)[])
                        [
                            (146, 118, 13),
                            (196, 98, 17),
                            (204, 152, 12),
                            (256, 124, 19),
                            (306, 92, 14),
                            (318, 154, 16),
                            (366, 120, 17),
                            (262, 74, 10),
                            (400, 156, 10),
                        ]
                )
                    d.Append($"M{x - r} {y}a{r} {r} 0 1 0 {2 * r} 0a{r} {r} 0 1 0 {-2 * r} 0Z");
                return $"<path d=\"{d}\" fill=\"url(#p)\" stroke=\"{Tone(paint, -.55f)}\" stroke-width=\"3\"/>";
            case SpoonMark.Chevrons:
                for (int x = 128; x < 420; x += 58)
                    d.Append($"M{x + 40} 30L{x} 128L{x + 40} 226H{x + 66}L{x + 26} 128L{x + 66} 30Z");
                return $"<path d=\"{d}\" fill=\"url(#p)\"/>";
            case SpoonMark.Diamonds:
                for (int x = 138; x < 400; x += 56)
                    d.Append($"M{x} 127L{x + 25} 101L{x + 50} 127L{x + 25} 153Z");
                return $"<path d=\"{d}\" fill=\"url(#p)\" stroke=\"{Tone(paint, -.5f)}\" stroke-width=\"3\"/>";
            default:
                // each dent has its shade above and its light below
                var lit = new StringBuilder();
                for (int row = 0; row < 6; row++)
                for (int i = 0; i < 11; i++)
                {
                    int x = 66 + i * 36 + row % 2 * 18,
                        y = 52 + row * 30 + (i * 7 + row * 5) % 9;
                    d.Append($"M{x - 14} {y}a14 11 0 1 0 28 0a14 11 0 1 0 -28 0Z");
                    lit.Append($"M{x - 11} {y + 4}Q{x} {y + 14} {x + 11} {y + 4}");
                }
                return $"<path d=\"{d}\" fill=\"{Tone(metal, -.5f)}\" opacity=\".3\"/><path d=\"{lit}\" fill=\"none\" stroke=\"{Tone(metal, .7f)}\" stroke-width=\"4\" stroke-linecap=\"round\" opacity=\".8\"/><path d=\"M40 128Q90 20 236 20Q420 20 470 128L426 128Q386 62 236 60Q110 62 66 126Z\" fill=\"url(#p)\" opacity=\".75\"/>";
        }
    }

    /// <summary>A wire with beads and a weight, and threads that hide the hook.</summary>
    static string Wire(string paint)
    {
        var threads = new StringBuilder();
        for (int i = 0; i < 13; i++)
            threads.Append($"M398 168Q440 {150 + i * 3} {482 - Math.Abs(i - 6) * 5} {120 + i * 8}");
        return $"""
            <path d="{threads}" fill="none" stroke="{Ink}" stroke-width="10" stroke-linecap="round"/><path d="{threads}" fill="none" stroke="{paint}" stroke-width="5.5" stroke-linecap="round"/>
            <path d="M48 168H420M122 142L112 168" fill="none" stroke="{Ink}" stroke-width="11" stroke-linecap="round"/><path d="M48 168H420M122 142L112 168" fill="none" stroke="#E9F2F0" stroke-width="4.5" stroke-linecap="round"/>
            <path d="M184 168Q200 142 262 146Q330 150 356 168Q330 188 262 190Q200 194 184 168Z" fill="url(#m)" stroke="{Ink}" stroke-width="5.5"/><path d="M204 160Q240 150 300 156" fill="none" stroke="#FFF" stroke-width="6" stroke-linecap="round" opacity=".8"/>
            <g fill="url(#p)" stroke="{Ink}" stroke-width="5"><circle cx="146" cy="168" r="14"/><circle cx="172" cy="168" r="12"/><circle cx="374" cy="168" r="17"/></g>
            """;
    }

    static string Hook(int x, int y)
    {
        const string Bends = "M0 6V44M0 42Q2 72 -18 68T-28 44L-20 52M0 42Q-2 72 18 68T28 44L20 52";
        return $"""
            <g transform="translate({x} {y}) rotate(-72)"><path d="{Bends}" fill="none" stroke="{Ink}" stroke-width="9" stroke-linecap="round" stroke-linejoin="round"/><path d="{Bends}" fill="none" stroke="#C9D8DC" stroke-width="4" stroke-linecap="round" stroke-linejoin="round"/></g>
            """;
    }

    static string Ring(int x, int y) =>
        $"<circle cx=\"{x}\" cy=\"{y}\" r=\"10\" fill=\"none\" stroke=\"{Ink}\" stroke-width=\"9\"/><circle cx=\"{x}\" cy=\"{y}\" r=\"10\" fill=\"none\" stroke=\"#F4FAF8\" stroke-width=\"4\"/>";
}
