namespace Tarnhook.Tools.Art.ClanLeagues;

/// <summary>For each league of the clans a badge, and a frame that their signs wear there.</summary>
static class Leagues
{
    const string Ink = "#0A2530";
    const string Line = $"stroke=\"{Ink}\" stroke-linejoin=\"round\" stroke-linecap=\"round\"";

    /// <summary>The outline of the clans' signs.</summary>
    const string Banner = "M14 5H82Q90 5 90 13V52Q88 78 48 91Q8 78 6 52V13Q6 5 14 5Z";

    /// <param name="Jewels">That the frame wears at its corners; the higher the league, the more.</param>
    sealed record League(string Name, string Light, string Body, string Deep, int Jewels, string Sign);

    static readonly League[] all =
    [
        new(
            "pearl",
            "#FFFFFF",
            "#D9C6F2",
            "#7A5CB8",
            5,
            $"<path d=\"M20 56Q20 34 48 26Q76 34 76 56Q64 66 48 66T20 56Z\" fill=\"#F4A6C4\" {Line} stroke-width=\"3\"/><path d=\"M48 28V44M34 33L40 46M62 33L56 46\" fill=\"none\" {Line} stroke-width=\"2.4\" opacity=\".6\"/><circle cx=\"48\" cy=\"54\" r=\"11\" fill=\"#FFF\" {Line} stroke-width=\"3\"/><circle cx=\"44.500\" cy=\"50\" r=\"3.6\" fill=\"#D8F4FF\"/>"
        ),
        new("gold", "#FFF0A4", "#F7B224", "#9A560A", 4, Crown("#FFE27A")),
        new(
            "silver",
            "#FFFFFF",
            "#B4C8D2",
            "#54707E",
            3,
            $"<path d=\"M48 22L56 39L75 41L61 54L65 73L48 63L31 73L35 54L21 41L40 39Z\" fill=\"#EAF4F8\" {Line} stroke-width=\"3.4\"/>"
        ),
        new(
            "copper",
            "#FFD0A8",
            "#D87A3C",
            "#7E3412",
            2,
            $"<path d=\"M60 24V50A15 15 0 0 1 30 50V42L40 50\" fill=\"none\" {Line} stroke-width=\"12\"/><path d=\"M60 24V50A15 15 0 0 1 30 50V42L40 50\" fill=\"none\" stroke=\"#FFE8D2\" stroke-width=\"6\" stroke-linecap=\"round\" stroke-linejoin=\"round\"/>"
        ),
        new(
            "green",
            "#D2F08A",
            "#6CB438",
            "#2C6416",
            0,
            $"<path d=\"M48 74V30M34 74Q35 52 30 38M62 74Q61 54 66 40\" fill=\"none\" {Line} stroke-width=\"9\"/><path d=\"M48 74V30M34 74Q35 52 30 38M62 74Q61 54 66 40\" fill=\"none\" stroke=\"#B8E27A\" stroke-width=\"4\" stroke-linecap=\"round\"/><path d=\"M43 22H53V44H43ZM25 30H35V50H25ZM61 32H71V52H61Z\" fill=\"#9A5A26\" {Line} stroke-width=\"3\"/>"
        ),
    ];

    static string Crown(string colour) =>
        $"<path d=\"M22 66L18 34L34 46L48 26L62 46L78 34L74 66Z\" fill=\"{colour}\" {Line} stroke-width=\"3.4\"/><path d=\"M23 58H73\" {Line} stroke-width=\"2.6\"/><circle cx=\"48\" cy=\"51\" r=\"4\" fill=\"#E8482A\" {Line} stroke-width=\"2.4\"/>";

    public static IEnumerable<Recipe> Recipes =>
        all.SelectMany(league => new[] { (league.Name, Badge(league)), ($"{league.Name}-frame", Frame(league)) })
            .Select(each => new Recipe(
                $"clan-leagues/{each.Item1}",
                each.Item2,
                ["SvgPictures.cs"],
                () => SvgPictures.Paint(each.Item2, 2)
            )
            {
                Quality = 92,
            });

    static string Metal(League league) =>
        $"<linearGradient id=\"metal\" x1=\"0\" y1=\"0\" x2=\"1\" y2=\"1\"><stop stop-color=\"{league.Light}\"/><stop offset=\".5\" stop-color=\"{league.Body}\"/><stop offset=\"1\" stop-color=\"{league.Deep}\"/></linearGradient>";

    /// <summary>A float's ring with the sign of the league in its deep.</summary>
    static string Badge(League league) =>
        $"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96">
            <defs>{Metal(
                league
            )}<linearGradient id="deep" x1="0" y1="0" x2="0" y2="1"><stop stop-color="{league.Deep}"/><stop offset="1" stop-color="#0A2530"/></linearGradient></defs>
            <path d="M48 3L60 10L75 9L80 23L92 33L87 48L92 63L80 73L75 87L60 86L48 93L36 86L21 87L16 73L4 63L9 48L4 33L16 23L21 9L36 10Z" fill="url(#metal)" {Line} stroke-width="4"/>
            <circle cx="48" cy="48" r="33" fill="url(#deep)" {Line} stroke-width="3"/>
            <path d="M20 40A29 29 0 0 1 58 21" fill="none" stroke="#FFF" stroke-width="3" stroke-linecap="round" opacity=".45"/>
            <g transform="translate(48 48) scale(.74) translate(-48 -49)">{league.Sign}</g>
            </svg>
            """;

    static readonly (int X, int Y)[] corners = [(48, 5), (10, 10), (86, 10), (14, 66), (82, 66)];

    static string Frame(League league)
    {
        var jewels = corners
            .Take(league.Jewels)
            .Select(at =>
                $"<circle cx=\"{at.X}\" cy=\"{at.Y}\" r=\"6\" fill=\"{league.Light}\" {Line} stroke-width=\"2.6\"/>"
            );
        return $"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="-4 -4 104 104">
            <defs>{Metal(league)}</defs>
            <path d="{Banner}" fill="none" {Line} stroke-width="13"/>
            <path d="{Banner}" fill="none" stroke="url(#metal)" stroke-width="8" stroke-linejoin="round"/>
            {string.Concat(jewels)}
            </svg>
            """;
    }
}
