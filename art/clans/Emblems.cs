namespace Tarnhook.Tools.Art.Clans;

/// <summary>The signs that clans choose from: a banner in two colours, and something from the water on it.</summary>
static class Emblems
{
    const string Ink = "#0A2530";
    const string Cream = "#FFF6E0";
    const string Gold = "#FFC93A";
    const string Line = $"stroke=\"{Ink}\" stroke-width=\"2.6\" stroke-linejoin=\"round\" stroke-linecap=\"round\"";

    /// <summary>How the second colour parts the banner.</summary>
    const string Head = "M0 0H96V28H0Z";
    const string Half = "M48 0H96V96H48Z";
    const string Slope = "M0 62L96 14V96H0Z";
    const string Sea = "M0 60Q12 53 24 60T48 60T72 60T96 60V96H0Z";
    const string Pole = "M30 0H66V96H30Z";
    const string Roof = "M48 30L96 66V96H0V66Z";

    static readonly (string Name, string Field, string Second, string Parted, string Sign)[] all =
    [
        (
            "heron",
            "#3E9A6E",
            "#2A7A9C",
            Sea,
            Bold("M51 58V79M60 57V79", Gold, 3)
                + $"<path d=\"M45 19Q36 15 31 22L13 29L34 31Q44 32 41 43Q39 55 52 60Q66 62 80 48Q74 40 61 41Q51 40 53 30Q54 22 45 19Z\" fill=\"{Cream}\" {Line}/>"
                + $"<path d=\"M46 19Q56 13 65 19Q57 20 52 24ZM56 47Q66 45 79 48Q66 57 56 47Z\" fill=\"#7FA4B4\" {Line}/>"
                + Eye(40, 24)
        ),
        (
            "hook",
            "#D8482A",
            "#A82E18",
            Half,
            Bold("M56 30V56A15 15 0 0 1 26 56V48L37 57", Cream, 6.5f)
                + $"<circle cx=\"56\" cy=\"23\" r=\"6\" fill=\"none\" stroke=\"{Ink}\" stroke-width=\"9\"/><circle cx=\"56\" cy=\"23\" r=\"6\" fill=\"none\" stroke=\"{Gold}\" stroke-width=\"4\"/>"
        ),
        (
            "otter",
            "#2F86B4",
            "#1F6592",
            Roof,
            $"<circle cx=\"27\" cy=\"33\" r=\"6.5\" fill=\"#8A5A30\" {Line}/><circle cx=\"69\" cy=\"33\" r=\"6.5\" fill=\"#8A5A30\" {Line}/>"
                + $"<path d=\"M48 21Q72 21 74 46Q74 69 48 70Q22 69 22 46Q24 21 48 21Z\" fill=\"#A8713C\" {Line}/>"
                + $"<path d=\"M48 44Q64 44 65 56Q62 68 48 68Q34 68 31 56Q32 44 48 44Z\" fill=\"{Cream}\"/>"
                + $"<path d=\"M40 46Q48 42 56 46Q54 54 48 54T40 46Z\" fill=\"{Ink}\"/><path d=\"M48 54V59Q42 64 38 60M48 59Q54 64 58 60M30 56L17 53M31 61L19 63M66 56L79 53M65 61L77 63\" fill=\"none\" {Line}/>"
                + Eye(36, 39)
                + Eye(60, 39)
        ),
        (
            "float",
            "#F2B632",
            "#DB8E18",
            Slope,
            Bold("M48 32V16", Cream, 4)
                + $"<circle cx=\"48\" cy=\"50\" r=\"21\" fill=\"{Cream}\" {Line}/><path d=\"M27 50A21 21 0 0 1 69 50Q48 59 27 50Z\" fill=\"#E8482A\" {Line}/><path d=\"M36 41Q39 36 45 34\" fill=\"none\" stroke=\"#FFF\" stroke-width=\"4\" stroke-linecap=\"round\" opacity=\".8\"/>"
                + Bold("M20 77Q27 71 34 77T48 77T62 77T76 77", "#7FE0F0", 3.5f)
        ),
        (
            "pike",
            "#22705C",
            "#164E46",
            Pole,
            $"<g transform=\"rotate(-24 48 48)\"><path d=\"M52 37L63 25L68 39ZM54 56L64 67L68 55Z\" fill=\"#C8A040\" {Line}/><path d=\"M6 47Q18 44 26 39Q48 32 74 42L90 32Q85 47 90 61L74 52Q48 62 26 54Q16 50 6 47Z\" fill=\"#A8C858\" {Line}/>"
                + $"<path d=\"M8 48Q18 49 27 48M38 40L41 46M48 38L51 45M58 40L60 46M40 55L43 50M51 56L54 50\" fill=\"none\" {Line}/></g>"
                + Eye(31, 50)
        ),
        (
            "reeds",
            "#8CC84A",
            "#4E9A3A",
            Sea,
            Bold("M48 80V22M33 80Q34 56 30 34M63 80Q62 56 67 36", "#2E6A34", 3.5f)
                + $"<path d=\"M48 80Q40 62 22 55Q28 72 44 80ZM50 80Q56 64 76 58Q70 74 54 80Z\" fill=\"#D0EE80\" {Line}/>"
                + Tail(48, 30, 0)
                + Tail(31, 42, -7)
                + Tail(66, 44, 8)
        ),
        (
            "tarn",
            "#9ADCEC",
            "#2F8CB4",
            Sea,
            $"<path d=\"M8 62L38 20L54 43L64 32L88 62Z\" fill=\"#6C7E92\" {Line}/><path d=\"M28 34L38 20L48 34L42 38L37 33L32 39ZM58 38L64 32L71 41L65 44Z\" fill=\"#FFF\" {Line}/>"
                + Bold("M22 72Q29 67 36 72T50 72T64 72T78 72", Cream, 3)
        ),
        (
            "anchor",
            "#24508A",
            "#183A68",
            Half,
            Bold("M48 32V76M34 40H62M22 56Q25 75 48 77Q71 75 74 56", Cream, 6)
                + $"<path d=\"M15 62L22 49L31 60ZM81 62L74 49L65 60Z\" fill=\"{Cream}\" {Line}/><circle cx=\"48\" cy=\"24\" r=\"7\" fill=\"none\" stroke=\"{Ink}\" stroke-width=\"10\"/><circle cx=\"48\" cy=\"24\" r=\"7\" fill=\"none\" stroke=\"{Gold}\" stroke-width=\"5\"/>"
        ),
        (
            "moon",
            "#3A2E74",
            "#241C50",
            Sea,
            $"<path d=\"M58 17Q28 16 26 44Q28 70 56 70Q64 70 71 64Q46 62 44 42Q44 26 58 17Z\" fill=\"{Gold}\" {Line}/>"
                + Star(66, 34, 9, 4, 5, Cream)
                + Star(74, 52, 6, 2.6f, 5, Cream)
        ),
        (
            "spoon",
            "#0E5A6C",
            "#0A4456",
            Roof,
            $"<g transform=\"rotate(24 48 46)\">{Bold("M48 64V71M48 71Q37 82 36 70M48 71Q59 82 60 70", Cream, 3)}<circle cx=\"48\" cy=\"14\" r=\"4\" fill=\"none\" {Line}/><path d=\"M48 17Q64 36 60 54Q56 65 48 65T36 54Q32 36 48 17Z\" fill=\"#E88A4A\" {Line}/><path d=\"M46 26Q38 40 41 54\" fill=\"none\" stroke=\"#FFE0BC\" stroke-width=\"4.5\" stroke-linecap=\"round\"/></g>"
        ),
        (
            "stones",
            "#B8C4C8",
            "#4AA0B8",
            Sea,
            $"<ellipse cx=\"48\" cy=\"66\" rx=\"28\" ry=\"11\" fill=\"#5C6E7C\" {Line}/><ellipse cx=\"47\" cy=\"47\" rx=\"20\" ry=\"9.5\" fill=\"#D98E5C\" {Line}/><ellipse cx=\"50\" cy=\"31\" rx=\"12.5\" ry=\"8\" fill=\"{Cream}\" {Line}/><path d=\"M28 62Q36 57 46 58M34 43Q40 40 46 41M43 28Q47 25 52 26\" fill=\"none\" stroke=\"#FFF\" stroke-width=\"3\" stroke-linecap=\"round\" opacity=\".6\"/>"
        ),
        (
            "compass",
            "#1C6FB0",
            "#15548A",
            Pole,
            $"<circle cx=\"48\" cy=\"46\" r=\"22\" fill=\"none\" stroke=\"{Ink}\" stroke-width=\"7\"/><circle cx=\"48\" cy=\"46\" r=\"22\" fill=\"none\" stroke=\"{Gold}\" stroke-width=\"3\"/>"
                + $"<path d=\"M48 12L55 39L82 46L55 53L48 80L41 53L14 46L41 39Z\" fill=\"{Cream}\" {Line}/><path d=\"M48 12L55 39L48 46Z\" fill=\"#E8482A\"/><path d=\"M82 46L55 53L48 46ZM48 80L41 53L48 46ZM14 46L41 39L48 46Z\" fill=\"#8FB4C4\"/>"
        ),
        (
            "lantern",
            "#7A3A1E",
            "#55260F",
            Head,
            $"<circle cx=\"48\" cy=\"50\" r=\"30\" fill=\"{Gold}\" opacity=\".28\"/>"
                + Bold("M36 29Q36 14 48 14T60 29", Cream, 3)
                + $"<path d=\"M34 34H62V68H34Z\" fill=\"#FFE68A\" {Line}/><path d=\"M48 40Q58 52 52 61Q48 65 44 61Q38 52 48 40Z\" fill=\"#FF8A2A\" {Line}/><path d=\"M30 28H66V36H30ZM28 67H68V76H28Z\" fill=\"#3E5A6A\" {Line}/>"
        ),
        (
            "crab",
            "#F8D890",
            "#3FB0C4",
            Sea,
            Bold("M30 56L15 62M31 62L19 72M66 56L81 62M65 62L77 72", "#E8482A", 4)
                + $"<path d=\"M32 46Q18 46 15 34Q12 20 26 17Q21 26 28 29Q34 26 32 19Q42 30 32 38ZM64 46Q78 46 81 34Q84 20 70 17Q75 26 68 29Q62 26 64 19Q54 30 64 38Z\" fill=\"#F0603A\" {Line}/><path d=\"M48 40Q70 40 71 54Q68 71 48 71T25 54Q26 40 48 40Z\" fill=\"#F0603A\" {Line}/><path d=\"M42 61Q48 66 54 61\" fill=\"none\" {Line}/>"
                + Eye(40, 51)
                + Eye(56, 51)
        ),
        (
            "turtle",
            "#48B8A4",
            "#2C8E86",
            Slope,
            $"<path d=\"M31 34Q14 26 17 42Q24 46 30 44ZM65 34Q82 26 79 42Q72 46 66 44ZM32 62Q20 68 24 77Q34 76 38 68ZM64 62Q76 68 72 77Q62 76 58 68ZM48 30Q38 26 40 17Q48 9 56 17Q58 26 48 30Z\" fill=\"#B8DC64\" {Line}/><path d=\"M48 25Q70 28 70 50Q68 73 48 76Q28 73 26 50Q26 28 48 25Z\" fill=\"#8A5A2C\" {Line}/><path d=\"M48 37L60 44V57L48 64L36 57V44ZM48 37V26M60 44L69 40M60 57L67 63M48 64V75M36 57L29 63M36 44L27 40\" fill=\"#C08A48\" {Line}/>"
                + Eye(44, 18)
                + Eye(52, 18)
        ),
        (
            "whale",
            "#F49A6A",
            "#1E5E8E",
            Sea,
            $"<path d=\"M44 66Q45 52 42 45Q22 42 12 20Q34 18 48 34Q62 18 84 20Q74 42 54 45Q51 52 52 66Z\" fill=\"#2E4A6C\" {Line}/><path d=\"M22 25Q34 26 43 37\" fill=\"none\" stroke=\"#8FB4D4\" stroke-width=\"3.5\" stroke-linecap=\"round\"/>"
                + Bold("M24 69Q30 62 38 67Q48 74 58 67Q66 62 72 69", Cream, 4)
        ),
        (
            "lighthouse",
            "#1B3E6E",
            "#2C7CA4",
            Sea,
            $"<path d=\"M40 28L10 18V38ZM56 28L86 18V38Z\" fill=\"#FFE68A\" opacity=\".85\"/><path d=\"M41 36H55L61 76H35Z\" fill=\"{Cream}\" {Line}/><path d=\"M39.500 46H56.500L58 56H38ZM36.500 66H59.500L61 76H35Z\" fill=\"#E8482A\" {Line}/><path d=\"M41 22H55V35H41Z\" fill=\"{Gold}\" {Line}/><path d=\"M38 23L48 11L58 23ZM36 34H60V39H36Z\" fill=\"#E8482A\" {Line}/>"
        ),
        (
            "wheel",
            "#8C4FC0",
            "#66359A",
            Half,
            Bold("M48 16V76M18 46H78M27 25L69 67M69 25L27 67", "#D99A52", 5)
                + $"<circle cx=\"48\" cy=\"46\" r=\"19\" fill=\"none\" stroke=\"{Ink}\" stroke-width=\"12\"/><circle cx=\"48\" cy=\"46\" r=\"19\" fill=\"none\" stroke=\"#F0BC78\" stroke-width=\"7\"/><circle cx=\"48\" cy=\"46\" r=\"7\" fill=\"{Gold}\" {Line}/>"
        ),
        (
            "starfish",
            "#2A9CB8",
            "#F0D08A",
            Sea,
            $"<path d=\"{Points(48, 47, 33, 15, 5)}\" fill=\"#FF8A4A\" stroke=\"{Ink}\" stroke-width=\"9\" stroke-linejoin=\"round\"/><path d=\"{Points(48, 47, 33, 15, 5)}\" fill=\"#FF8A4A\" stroke=\"#FF8A4A\" stroke-width=\"4\" stroke-linejoin=\"round\"/><g fill=\"#FFD8A8\"><circle cx=\"48\" cy=\"47\" r=\"3.6\"/><circle cx=\"48\" cy=\"29\" r=\"2.8\"/><circle cx=\"65\" cy=\"41.500\" r=\"2.8\"/><circle cx=\"58.500\" cy=\"61.500\" r=\"2.8\"/><circle cx=\"37.500\" cy=\"61.500\" r=\"2.8\"/><circle cx=\"31\" cy=\"41.500\" r=\"2.8\"/></g>"
        ),
        (
            "trident",
            "#C8325A",
            "#8E1E42",
            Roof,
            Bold("M48 80V22M28 28V38Q28 52 48 52T68 38V28", Gold, 5.5f)
                + $"<path d=\"M48 8L55 24H41ZM28 16L35 31H21ZM68 16L75 31H61ZM42 60H54V67H42Z\" fill=\"{Gold}\" {Line}/>"
        ),
    ];

    /// <summary>Each sign once more, on the cloth of another: there are more clans than signs.</summary>
    static readonly string[] onOtherCloth =
    [
        .. "heron-wheel hook-compass otter-float float-anchor pike-moon".Split(' '),
        .. "reeds-float tarn-whale anchor-hook moon-pike spoon-reeds stones-moon compass-hook lantern-anchor".Split(
            ' '
        ),
        .. "crab-reeds turtle-whale whale-tarn lighthouse-whale wheel-turtle starfish-moon trident-anchor".Split(' '),
    ];

    static (string Name, string Field, string Second, string Parted, string Sign) OnOtherCloth(string name)
    {
        var (sign, cloth) = (Find(0), Find(1));
        return sign with { Name = name, Field = cloth.Field, Second = cloth.Second };

        (string Name, string Field, string Second, string Parted, string Sign) Find(int word) =>
            Array.Find(all, each => each.Name == name.Split('-')[word]);
    }

    public static IEnumerable<Recipe> Recipes =>
        from each in all.Concat(onOtherCloth.Select(OnOtherCloth))
        let text = Banner(each.Field, each.Second, each.Parted, each.Sign)
        select new Recipe($"clans/{each.Name}", text, ["SvgPictures.cs"], () => SvgPictures.Paint(text, 2))
        {
            Quality = 92,
        };

    static string Banner(string field, string second, string parted, string sign) =>
        $"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96">
            <defs><linearGradient id="light" x1="0" y1="0" x2="1" y2="1"><stop stop-color="#FFF" stop-opacity=".34"/><stop offset=".5" stop-color="#FFF" stop-opacity="0"/><stop offset="1" stop-color="{Ink}" stop-opacity=".3"/></linearGradient>
            <clipPath id="banner"><path d="{Shape}"/></clipPath></defs>
            <g clip-path="url(#banner)"><path d="M0 0H96V96H0Z" fill="{field}"/><path d="{parted}" fill="{second}"/><path d="M0 0H96V96H0Z" fill="url(#light)"/></g>
            <path d="{Shape}" fill="none" stroke="{Ink}" stroke-width="7"/><path d="{Shape}" fill="none" stroke="{Cream}" stroke-width="2.6"/>
            <g transform="translate(48 46) scale(.9) translate(-48 -46)">{sign}</g>
            </svg>
            """;

    const string Shape = "M14 5H82Q90 5 90 13V52Q88 78 48 91Q8 78 6 52V13Q6 5 14 5Z";

    static string Bold(string path, string colour, float width) =>
        FormattableString.Invariant(
            $"<path d=\"{path}\" fill=\"none\" stroke=\"{Ink}\" stroke-width=\"{width + 5}\" stroke-linecap=\"round\" stroke-linejoin=\"round\"/><path d=\"{path}\" fill=\"none\" stroke=\"{colour}\" stroke-width=\"{width}\" stroke-linecap=\"round\" stroke-linejoin=\"round\"/>"
        );

    static string Eye(int x, int y) =>
        $"<circle cx=\"{x}\" cy=\"{y}\" r=\"3.4\" fill=\"{Ink}\"/><circle cx=\"{x - 1}\" cy=\"{y - 1}\" r=\"1.2\" fill=\"#FFF\"/>";

    static string Tail(int x, int y, int turn) =>
        $"<rect x=\"{x - 5}\" y=\"{y - 13}\" width=\"10\" height=\"25\" rx=\"5\" fill=\"#8A4E22\" {Line} transform=\"rotate({turn} {x} {y})\"/>";

    static string Star(float x, float y, float outer, float inner, int points, string colour) =>
        $"<path d=\"{Points(x, y, outer, inner, points)}\" fill=\"{colour}\" {Line}/>";

    internal static string Points(float x, float y, float outer, float inner, int points)
    {
        var at = Enumerable
            .Range(0, points * 2)
            .Select(i =>
            {
                var (sin, cos) = MathF.SinCos(i * MathF.PI / points);
                float radius = i % 2 == 0 ? outer : inner;
                return FormattableString.Invariant($"{x + sin * radius:0.#} {y - cos * radius:0.#}");
            });
        return $"M{string.Join('L', at)}Z";
    }
}
