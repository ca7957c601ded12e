using System.Xml.Linq;
using Tarnhook.Tools.Art.Clans;

namespace Tarnhook.Tools.Art.Players;

/// <summary>What surrounds a face or a card, and what players pin on theirs.</summary>
static class Ornaments
{
    const string Ink = "#0A2530";
    const string Line = $"stroke=\"{Ink}\" stroke-width=\"2.6\" stroke-linejoin=\"round\" stroke-linecap=\"round\"";

    /// <summary>A ring that leaves a round window for the face.</summary>
    sealed record Ring(string Name, string Light, string Deep)
    {
        /// <summary>Drawn at the top, and again all around.</summary>
        public string Mark { get; init; } = "";
        public int Marks { get; init; } = 8;

        /// <summary>Drawn once.</summary>
        public string Top { get; init; } = "";
    }

    static readonly Ring[] rings =
    [
        new("rope", "#F4DCA8", "#B4803E")
        {
            Mark = "<path d=\"M58 2.500Q66 5 70 11.5\" fill=\"none\" stroke=\"#8A5A28\" stroke-width=\"2.4\"/>",
            Marks = 22,
        },
        new("float", "#FFF6E0", "#E4D4B0")
        {
            Mark =
                "<path d=\"M51 2.700A62.5 62.5 0 0 1 77 2.700L75.5 10.800A54 54 0 0 0 52.5 10.800Z\" fill=\"#EC4A24\"/>",
            Marks = 6,
        },
        new("reed", "#A8D65C", "#3E7A2A")
        {
            Mark = $"<path d=\"M64 9Q54 8 50 0Q62 -1 64 9Q66 -1 78 0Q74 8 64 9Z\" fill=\"#7CC04A\" {Line}/>",
            Marks = 10,
        },
        new("silver", "#FFFFFF", "#8FA6B2")
        {
            Mark = $"<circle cx=\"64\" cy=\"6.5\" r=\"3\" fill=\"#EAF4F8\" stroke=\"{Ink}\" stroke-width=\"1.8\"/>",
            Marks = 12,
        },
        new("pearls", "#FFE28A", "#D9901C")
        {
            Mark =
                $"<circle cx=\"64\" cy=\"6.5\" r=\"5.2\" fill=\"#FFF8EE\" stroke=\"{Ink}\" stroke-width=\"2\"/><circle cx=\"62.4\" cy=\"5\" r=\"1.5\" fill=\"#FFF\"/>",
            Marks = 10,
        },
        new("coral", "#FFB4A8", "#D8485E")
        {
            Mark =
                $"<path d=\"M64 10V2M64 7L58 1M64 7L70 1\" fill=\"none\" stroke=\"{Ink}\" stroke-width=\"6\" stroke-linecap=\"round\"/><path d=\"M64 10V2M64 7L58 1M64 7L70 1\" fill=\"none\" stroke=\"#FF7E6E\" stroke-width=\"3\" stroke-linecap=\"round\"/>",
            Marks = 12,
        },
        new("ice", "#F4FDFF", "#6FB4D4")
        {
            Mark = $"<path d=\"M57 9L64 -3L71 9Z\" fill=\"#D4F2FC\" {Line}/>",
            Marks = 14,
        },
        new("crown", "#FFEB94", "#E08A10")
        {
            Top =
                $"<path d=\"M44 17L40 0L53 8L64 -6L75 8L88 0L84 17Q64 11 44 17Z\" fill=\"#FFC93A\" {Line}/><circle cx=\"64\" cy=\"8\" r=\"3.4\" fill=\"#EC4A24\" stroke=\"{Ink}\" stroke-width=\"1.8\"/>",
            Mark =
                $"<path d=\"M64 3L67 6.500L64 10L61 6.500Z\" fill=\"#FFF6D8\" stroke=\"{Ink}\" stroke-width=\"1.4\"/>",
            Marks = 12,
        },
        new("compass", "#9CECE0", "#0F7C80")
        {
            Top =
                $"<path d=\"M64 -7L71 8L64 19L57 8Z\" fill=\"#FFF6E0\" {Line}/><path d=\"M64 -7L71 8H57Z\" fill=\"#EC4A24\" {Line}/>",
            Mark = $"<path d=\"M64 1L68 11H60Z\" fill=\"#FFE28A\" stroke=\"{Ink}\" stroke-width=\"1.8\"/>",
            Marks = 8,
        },
        new("lantern", "#FFD08A", "#A8481C")
        {
            Mark =
                $"<path d=\"M59 1H69L71 9Q64 15 57 9Z\" fill=\"#FFF0A0\" {Line}/><path d=\"M61 1H67\" stroke=\"{Ink}\" stroke-width=\"4\"/>",
            Marks = 9,
        },
        new("shells", "#F6D8FF", "#8A4CC8")
        {
            Mark =
                $"<path d=\"M64 12L54 5Q56 -3 64 -3Q72 -3 74 5Z\" fill=\"#FFE8F4\" {Line}/><path d=\"M64 11L60 -1M64 11L68 -1\" stroke=\"#C87AB0\" stroke-width=\"1.8\"/>",
            Marks = 9,
        },
        new("buoys", "#FFFDF2", "#C8D8DC")
        {
            Mark =
                $"<circle cx=\"64\" cy=\"6\" r=\"7\" fill=\"#FFF6E0\" {Line}/><path d=\"M57 6A7 7 0 0 1 71 6Z\" fill=\"#2596BA\" stroke=\"{Ink}\" stroke-width=\"1.6\"/>",
            Marks = 11,
        },
        new("palms", "#FFE9B4", "#B87434")
        {
            Mark =
                $"<path d=\"M64 15Q50 9 52 -4Q61 -3 64 5Q67 -3 76 -4Q78 9 64 15Z\" fill=\"#5DB844\" {Line}/><path d=\"M64 14V5M58 3L63 11M70 3L65 11\" fill=\"none\" stroke=\"#2C6E2A\" stroke-width=\"1.8\" stroke-linecap=\"round\"/>",
            Marks = 10,
        },
        new("floes", "#F6FEFF", "#78B4DC")
        {
            Mark =
                $"<path d=\"M55 12L61 -3L65 5L69 0L74 12Z\" fill=\"#DDF4FF\" {Line}/><path d=\"M61 -1L62 11H57Z\" fill=\"#FFFFFF\"/>",
            Marks = 9,
        },
        new("anchors", "#F2F8FA", "#2C6C9C")
        {
            Mark =
                $"<path d=\"M64 -3V13M58 2H70M54 6Q55 14 64 14Q73 14 74 6\" fill=\"none\" stroke=\"{Ink}\" stroke-width=\"6.4\" stroke-linecap=\"round\"/><path d=\"M64 -3V13M58 2H70M54 6Q55 14 64 14Q73 14 74 6\" fill=\"none\" stroke=\"#FFE28A\" stroke-width=\"3\" stroke-linecap=\"round\"/>",
            Marks = 9,
        },
        new("net", "#E4EEF0", "#5C8496")
        {
            Mark =
                $"<path d=\"M56 1.500L72 11.500M72 1.500L56 11.500\" stroke=\"#2C5468\" stroke-width=\"2.4\" stroke-linecap=\"round\"/><circle cx=\"54\" cy=\"7\" r=\"3.4\" fill=\"#F5A91E\" stroke=\"{Ink}\" stroke-width=\"1.6\"/>",
            Marks = 18,
        },
        new("scales", "#C8FFF0", "#1C8FA4")
        {
            Mark =
                $"<path d=\"M53 1Q54 13 64 14Q74 13 75 1Q64 -4 53 1Z\" fill=\"#5CD0C8\" {Line}/><path d=\"M59 3Q64 1 69 3\" fill=\"none\" stroke=\"#E8FFF8\" stroke-width=\"2.4\" stroke-linecap=\"round\"/>",
            Marks = 17,
        },
        new("stars", "#B8FFD8", "#6A34D8")
        {
            Mark =
                $"<path d=\"M64 0L66 4.500L71 6.500L66 8.500L64 13L62 8.500L57 6.500L62 4.500Z\" fill=\"#FFF6C0\" stroke=\"{Ink}\" stroke-width=\"1.4\"/>",
            Marks = 9,
            Top =
                $"<path transform=\"translate(0 3)\" d=\"M64 -8L68.500 2L79 3.500L71 11L73.500 21.500L64 16L54.500 21.500L57 11L49 3.500L59.500 2Z\" fill=\"#FFD84A\" {Line}/>",
        },
    ];

    static readonly (string Name, string Light, string Deep, string Corner)[] borders =
    [
        (
            "rope",
            "#F4DCA8",
            "#9A6A30",
            $"<circle cx=\"10\" cy=\"10\" r=\"9\" fill=\"#E8C888\" {Line}/><path d=\"M5 13Q10 3 15 13\" fill=\"none\" stroke=\"#8A5A28\" stroke-width=\"2.4\"/>"
        ),
        (
            "brass",
            "#FFF0B0",
            "#C8841C",
            $"<path d=\"M2 2H26L20 10H10V20L2 26Z\" fill=\"#FFD868\" {Line}/><circle cx=\"8\" cy=\"8\" r=\"2\" fill=\"{Ink}\"/>"
        ),
        (
            "reed",
            "#C4E878",
            "#3E7A2A",
            $"<path d=\"M4 4Q26 0 30 12Q14 14 4 4Q0 26 12 30Q14 14 4 4Z\" fill=\"#7CC04A\" {Line}/>"
        ),
        (
            "coral",
            "#FFC0B4",
            "#C83E56",
            $"<path d=\"M4 30V4H30M4 16H14V24M16 4V14H24\" fill=\"none\" stroke=\"{Ink}\" stroke-width=\"8\" stroke-linecap=\"round\"/><path d=\"M4 30V4H30M4 16H14V24M16 4V14H24\" fill=\"none\" stroke=\"#FF7E6E\" stroke-width=\"4\" stroke-linecap=\"round\"/>"
        ),
        (
            "royal",
            "#FFF2B8",
            "#D98A12",
            $"<path d=\"M2 2H34L24 12H12V24L2 34Z\" fill=\"#8A4CE8\" {Line}/><circle cx=\"12\" cy=\"12\" r=\"5\" fill=\"#FFD868\" {Line}/>"
        ),
        (
            "planks",
            "#E0B078",
            "#7A4E26",
            $"<path d=\"M1 1H31V13H13V31H1Z\" fill=\"#B4803E\" {Line}/><circle cx=\"7\" cy=\"7\" r=\"2.2\" fill=\"#FFF0C8\"/><circle cx=\"25\" cy=\"7\" r=\"2.2\" fill=\"#FFF0C8\"/><circle cx=\"7\" cy=\"25\" r=\"2.2\" fill=\"#FFF0C8\"/>"
        ),
        (
            "waves",
            "#B4F0FF",
            "#1F6FC0",
            $"<path d=\"M1 34Q0 0 34 1Q24 4 24 11Q31 9 33 15Q22 23 14 16Q22 25 15 34Q9 32 11 25Q4 25 1 34Z\" fill=\"#7FD8F4\" {Line}/>"
        ),
        (
            "stars",
            "#C8FFE0",
            "#5A2CC8",
            $"<path d=\"M14 -4L19 8L32 10L22 19L25 32L14 25L3 32L6 19L-4 10L9 8Z\" fill=\"#FFD84A\" {Line}/>"
        ),
    ];

    /// <summary>Badges that stay as they are, each with an icon of the game.</summary>
    static readonly (string Name, string Light, string Deep, string Icon)[] badges =
    [
        ("first-fish", "#86DDEA", "#1C7F9C", "fish"),
        ("keen-angler", "#C0E66C", "#4C8C24", "cast"),
        ("collector", "#C9A0FF", "#6A34C0", "album"),
        ("master-smith", "#FFB48A", "#C8481E", "lure"),
        ("traveller", "#84D4FF", "#1F6FC0", "map"),
        ("star-gazer", "#FFEB94", "#D98A10", "star"),
        ("record", "#FFA6C8", "#C82E6E", "weight"),
        ("legend", "#FFF0B0", "#E08A10", "crown"),
    ];

    /// <summary>The float has feelings too: eyes and mouth of each.</summary>
    static readonly (string Name, string Face)[] emotes =
    [
        ("smile", Eyes(48, 80) + $"<path d=\"M50 78Q64 92 78 78\" fill=\"none\" {Line}/>"),
        (
            "laugh",
            $"<path d=\"M42 66Q48 58 54 66M74 66Q80 58 86 66\" fill=\"none\" stroke=\"{Ink}\" stroke-width=\"4\" stroke-linecap=\"round\"/><path d=\"M48 75H80Q78 95 64 95T48 75Z\" fill=\"#7A1E1E\" {Line}/><path d=\"M54 90Q64 82 74 90Q70 95 64 95T54 90Z\" fill=\"#FF8A8A\"/>"
        ),
        ("wow", Eyes(48, 80) + $"<ellipse cx=\"64\" cy=\"84\" rx=\"8\" ry=\"10\" fill=\"#7A1E1E\" {Line}/>"),
        (
            "sad",
            Eyes(48, 80)
                + $"<path d=\"M52 88Q64 76 76 88\" fill=\"none\" {Line}/><path d=\"M44 74Q38 84 44 87Q50 84 44 74Z\" fill=\"#8FE0F8\" {Line}/>"
        ),
        (
            "angry",
            Eyes(48, 80)
                + $"<path d=\"M40 54L56 60M88 54L72 60M52 86Q64 78 76 86\" fill=\"none\" stroke=\"{Ink}\" stroke-width=\"4.4\" stroke-linecap=\"round\"/>"
        ),
        (
            "love",
            $"<path d=\"M48 74Q36 64 41 58T48 61Q50 54 55 58T48 74ZM80 74Q68 64 73 58T80 61Q82 54 87 58T80 74Z\" fill=\"#F0385E\" {Line}/><path d=\"M52 82Q64 92 76 82\" fill=\"none\" {Line}/>"
        ),
        (
            "cool",
            $"<path d=\"M36 58H92V64Q90 74 80 74T68 62H60Q58 74 48 74T36 64Z\" fill=\"#14303E\" {Line}/><path d=\"M42 62L50 70M74 62L82 70\" stroke=\"#7FD0E8\" stroke-width=\"3\" stroke-linecap=\"round\"/><path d=\"M54 84Q66 90 76 80\" fill=\"none\" {Line}/>"
        ),
        (
            "wink",
            $"<circle cx=\"48\" cy=\"65\" r=\"5\" fill=\"{Ink}\"/><path d=\"M73 66Q80 60 87 66M52 79Q64 92 77 77\" fill=\"none\" stroke=\"{Ink}\" stroke-width=\"4\" stroke-linecap=\"round\"/>"
        ),
        (
            "sleepy",
            $"<path d=\"M42 66Q48 71 54 66M74 66Q80 71 86 66\" fill=\"none\" stroke=\"{Ink}\" stroke-width=\"4\" stroke-linecap=\"round\"/><ellipse cx=\"64\" cy=\"83\" rx=\"5\" ry=\"4\" fill=\"#7A1E1E\" {Line}/><path d=\"M94 30H108L94 46H108\" fill=\"none\" stroke=\"#FFF6E0\" stroke-width=\"5\" stroke-linecap=\"round\" stroke-linejoin=\"round\"/>"
        ),
        (
            "think",
            Eyes(50, 82)
                + $"<path d=\"M42 54L54 52M74 50L88 56M56 86H74\" fill=\"none\" stroke=\"{Ink}\" stroke-width=\"4\" stroke-linecap=\"round\"/>"
        ),
        (
            "cry",
            $"<path d=\"M42 62L54 66L42 70M86 62L74 66L86 70\" fill=\"none\" stroke=\"{Ink}\" stroke-width=\"4\" stroke-linecap=\"round\" stroke-linejoin=\"round\"/><path d=\"M46 74V94M82 74V94\" stroke=\"#8FE0F8\" stroke-width=\"7\" stroke-linecap=\"round\"/><path d=\"M54 92Q64 78 74 92Z\" fill=\"#7A1E1E\" {Line}/>"
        ),
        (
            "party",
            Eyes(48, 80)
                + $"<path d=\"M48 77H80Q76 94 64 94T48 77Z\" fill=\"#7A1E1E\" {Line}/><path d=\"M20 30l8 4M104 26l-6 8M22 60l8-2M108 62l-9-4M30 14l5 8\" stroke=\"#FFC93A\" stroke-width=\"5\" stroke-linecap=\"round\"/>"
        ),
    ];

    public static IEnumerable<Recipe> Recipes(string icons) =>
        rings
            .Select(ring => ($"frame-{ring.Name}", Around(ring)))
            .Concat(borders.Select(border => ($"border-{border.Name}", Border(border))))
            .Concat(badges.Select(badge => ($"badge-{badge.Name}", Badge(badge, icons))))
            .Concat(emotes.Select(emote => ($"emote-{emote.Name}", Float(emote.Face))))
            .Append(("badge-frame", Frame()))
            .Select(each => new Recipe(
                $"players/{each.Item1}",
                each.Item2,
                ["SvgPictures.cs"],
                () => SvgPictures.Paint(each.Item2, 2)
            )
            {
                Quality = 92,
            });

    static string Around(Ring ring) =>
        $"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 144 144">
            <defs><linearGradient id="r" x1=".15" y1="0" x2=".85" y2="1"><stop stop-color="{ring.Light}"/><stop offset="1" stop-color="{ring.Deep}"/></linearGradient></defs>
            <g transform="translate(8 8)"><circle cx="64" cy="64" r="58" fill="none" stroke="{Ink}" stroke-width="14"/>
            <circle cx="64" cy="64" r="58" fill="none" stroke="url(#r)" stroke-width="9"/>
            {string.Concat(
                Enumerable.Range(0, ring.Mark == "" ? 0 : ring.Marks).Select(i =>
                    $"<g transform=\"rotate({i * 360f / ring.Marks:0.##} 64 64)\">{ring.Mark}</g>"
                )
            )}
            {ring.Top}</g>
            </svg>
            """;

    static string Border((string Name, string Light, string Deep, string Corner) border) =>
        $"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 172">
            <defs><linearGradient id="r" x1="0" y1="0" x2="1" y2="1"><stop stop-color="{border.Light}"/><stop offset="1" stop-color="{border.Deep}"/></linearGradient></defs>
            <rect x="8" y="8" width="384" height="156" rx="16" fill="none" stroke="{Ink}" stroke-width="13"/>
            <rect x="8" y="8" width="384" height="156" rx="16" fill="none" stroke="url(#r)" stroke-width="8"/>
            {border.Corner}<g transform="translate(400 0) scale(-1 1)">{border.Corner}</g><g transform="translate(0 172) scale(1 -1)">{border.Corner}</g><g transform="translate(400 172) scale(-1 -1)">{border.Corner}</g>
            </svg>
            """;

    static string Badge((string Name, string Light, string Deep, string Icon) badge, string icons)
    {
        var icon = XDocument.Load(Path.Combine(icons, badge.Icon + ".svg")).Root!;
        // The same on each system, or its picture would count as old on some.
        var drawn = string.Concat(icon.Nodes()).ReplaceLineEndings("\n");
        return $"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96">
            <defs><linearGradient id="badge" x1=".15" y1="0" x2=".85" y2="1"><stop stop-color="{badge.Light}"/><stop offset="1" stop-color="{badge.Deep}"/></linearGradient></defs>
            <path d="M30 66L22 92L34 88L42 95L50 72ZM66 66L74 92L62 88L54 95L46 72Z" fill="{badge.Deep}" {Line}/>
            <path d="{Emblems.Points(48, 42, 39, 35, 12)}" fill="url(#badge)" {Line}/>
            <circle cx="48" cy="42" r="28" fill="#0C3242" stroke="#FFF6E0" stroke-width="3"/>
            <g transform="translate(25 19) scale(.72)">{drawn}</g>
            </svg>
            """;
    }

    /// <summary>White and grey: the game tints it by level.</summary>
    static string Frame() =>
        $"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96">
            <defs><linearGradient id="f" x1=".15" y1="0" x2=".85" y2="1"><stop stop-color="#FFF"/><stop offset="1" stop-color="#9C9C9C"/></linearGradient>
            <linearGradient id="g" x1=".2" y1="0" x2=".8" y2="1"><stop stop-color="#5A5A5A"/><stop offset="1" stop-color="#2A2A2A"/></linearGradient></defs>
            <path d="M48 3L84 18V52Q80 78 48 93Q16 78 12 52V18Z" fill="url(#f)" {Line}/>
            <path d="M48 13L75 24V52Q72 71 48 83Q24 71 21 52V24Z" fill="url(#g)" stroke="#FFF" stroke-width="1.5" stroke-opacity=".5"/>
            </svg>
            """;

    static string Float(string face) =>
        $"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 128 128">
            <defs><radialGradient id="a" cx=".34" cy=".24" r=".9"><stop stop-color="#FF9A68"/><stop offset=".6" stop-color="#EC4A24"/><stop offset="1" stop-color="#B83414"/></radialGradient>
            <clipPath id="c"><path d="M64 20Q106 24 106 68Q104 112 64 114Q24 112 22 68Q22 24 64 20Z"/></clipPath></defs>
            <path d="M64 22V6" stroke="{Ink}" stroke-width="10" stroke-linecap="round"/><path d="M64 22V6" stroke="#FFC93A" stroke-width="4.5" stroke-linecap="round"/>
            <g clip-path="url(#c)"><path d="M0 0H128V128H0Z" fill="#FFF6E0"/><path d="M0 0H128V50Q112 58 96 50T64 50T32 50T0 50Z" fill="url(#a)"/><path d="M84 20Q116 40 100 128H128V0Z" fill="#143050" opacity=".16"/></g>
            <path d="M64 20Q106 24 106 68Q104 112 64 114Q24 112 22 68Q22 24 64 20Z" fill="none" stroke="{Ink}" stroke-width="4"/>
            <path d="M36 42Q42 30 56 28" stroke="#FFF" stroke-width="5" fill="none" stroke-linecap="round" opacity=".7"/>
            {face}
            </svg>
            """;

    static string Eyes(int left, int right) =>
        $"<g fill=\"{Ink}\"><circle cx=\"{left}\" cy=\"66\" r=\"5.5\"/><circle cx=\"{right}\" cy=\"66\" r=\"5.5\"/></g><g fill=\"#FFF\"><circle cx=\"{left - 2}\" cy=\"64\" r=\"2\"/><circle cx=\"{right - 2}\" cy=\"64\" r=\"2\"/></g>";
}
