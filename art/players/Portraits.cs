using SkiaSharp;

namespace Tarnhook.Tools.Art.Players;

/// <summary>The faces that players choose from: a bust in a round window, lit from the upper left.</summary>
static class Portraits
{
    const string Ink = "#0A2530";

    static readonly Dictionary<string, (string Light, string Deep)> grounds = new()
    {
        ["lake"] = ("#A9E6EC", "#1C7C9E"),
        ["reed"] = ("#D8F0A0", "#4C8C3A"),
        ["dawn"] = ("#FFE3B0", "#E8805C"),
        ["dusk"] = ("#D9C6FF", "#5A4CA0"),
        ["coral"] = ("#FFC9C0", "#C84E6A"),
        ["night"] = ("#7FA6D8", "#1B2F66"),
        ["sand"] = ("#FFF0CC", "#C79A54"),
        ["ice"] = ("#F2FCFF", "#7DB6CE"),
    };

    static readonly Person[] people =
    [
        new("mira", "#F2B98C", "#5A2E1C", "lake")
        {
            Hair = "bob",
            Hat = "bucket",
            HatColour = "#F5D27A",
            Coat = "#EC4A24",
        },
        new("old-tom", "#F6C9A4", "#E6ECEC", "dusk")
        {
            Hair = "short",
            Hat = "captain",
            HatColour = "#1D3F66",
            Beard = "full",
            Coat = "#2A4A6E",
        },
        new("jonas", "#FFD9B8", "#C9862E", "reed")
        {
            Hair = "short",
            Beard = "stubble",
            Coat = "#4C8C3A",
            Hat = "cap",
            HatColour = "#EC4A24",
        },
        new("yuki", "#FFE0C4", "#20262E", "dawn") { Hair = "bun", Coat = "#7E54C8" },
        new("noor", "#C98752", "#1B1A20", "sand")
        {
            Hair = "scarf",
            HatColour = "#1FA08A",
            Coat = "#14606E",
        },
        new("karl", "#F0B48A", "#8A4A22", "ice")
        {
            Hair = "bald",
            Beard = "full",
            Coat = "#B83A2A",
            Glasses = true,
        },
        new("ines", "#E0A070", "#2A1712", "coral") { Hair = "long", Coat = "#F5A91E" },
        new("emil", "#8A5232", "#17120F", "lake")
        {
            Hair = "curls",
            Coat = "#F0E2C4",
            Glasses = true,
        },
        new("greta", "#FFD6BC", "#F2C65A", "reed")
        {
            Hair = "braids",
            Hat = "straw",
            HatColour = "#F0D080",
            Coat = "#2596BA",
        },
        new("mateo", "#B8743F", "#201410", "dawn")
        {
            Hair = "short",
            Beard = "moustache",
            Hat = "straw",
            HatColour = "#E8C878",
            Coat = "#FFF3DA",
        },
        new("ada", "#6E3F26", "#120E0E", "coral")
        {
            Hair = "curls",
            Coat = "#3CA0C8",
            Earrings = true,
        },
        new("finn", "#FFDCC2", "#D8602A", "night")
        {
            Hair = "tuft",
            Freckles = true,
            Coat = "#F2B23A",
        },
        new("rosa", "#F0C0A0", "#D9DEE2", "sand")
        {
            Hair = "bun",
            Glasses = true,
            Coat = "#C8487A",
        },
        new("ivo", "#F4C6A0", "#3A2A24", "ice")
        {
            Hair = "short",
            Hat = "beanie",
            HatColour = "#2F8F6A",
            Beard = "full",
            Coat = "#30505E",
        },
        new("salma", "#B97848", "#1A1416", "dusk")
        {
            Hair = "long",
            Coat = "#E86A4A",
            Earrings = true,
        },
        new("nils", "#FFE2CC", "#F4E2B0", "night")
        {
            Hair = "tuft",
            Hat = "rain",
            HatColour = "#F7C52E",
            Coat = "#F7C52E",
        },
        new("tara", "#9A5E38", "#241612", "reed")
        {
            Hair = "bob",
            Hat = "cap",
            HatColour = "#2596BA",
            Coat = "#FFF0D0",
        },
        new("bruno", "#E8AE80", "#4A3020", "coral")
        {
            Hair = "bald",
            Beard = "moustache",
            Hat = "bucket",
            HatColour = "#7A8A4A",
            Coat = "#54683A",
        },
        new("lena", "#FFDABC", "#A8382A", "lake")
        {
            Hair = "long",
            Freckles = true,
            Hat = "beanie",
            HatColour = "#E8E0CC",
            Coat = "#1C6E8C",
        },
        new("piet", "#F3BE98", "#B8BFC2", "dawn")
        {
            Hair = "short",
            Hat = "rain",
            HatColour = "#2A6E8E",
            Beard = "full",
            Coat = "#2A6E8E",
        },
    ];

    public static IEnumerable<Recipe> Recipes =>
        people
            .Select(p => (p.Name, Text: Person(p)))
            .Concat(Animals.All.Select(a => (a.Name, Text: Window(grounds[a.Ground], a.Drawing))))
            .Select(face => new Recipe(
                $"players/{face.Name}",
                face.Text,
                ["SvgPictures.cs"],
                () => SvgPictures.Paint(face.Text, 2)
            )
            {
                Quality = 92,
            });

    static string Window((string Light, string Deep) ground, string inside) =>
        $"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 128 128">
            <defs>
            <clipPath id="w"><circle cx="64" cy="64" r="58"/></clipPath>
            <radialGradient id="g" cx=".36" cy=".26" r=".9"><stop stop-color="{ground.Light}"/><stop offset="1" stop-color="{ground.Deep}"/></radialGradient>
            <linearGradient id="s" x1=".1" y1=".1" x2=".9" y2=".9"><stop offset=".45" stop-color="#143050" stop-opacity="0"/><stop offset="1" stop-color="#143050" stop-opacity=".5"/></linearGradient>
            </defs>
            <g clip-path="url(#w)"><circle cx="64" cy="64" r="58" fill="url(#g)"/>
            <path d="M0 92Q10 86 20 92T40 92T60 92T80 92T100 92T120 92T140 92V128H0Z" fill="#FFF" opacity=".22"/>
            {inside}
            <circle cx="64" cy="64" r="58" fill="url(#s)"/></g>
            <circle cx="64" cy="64" r="58" fill="none" stroke="#FFF6E0" stroke-width="4"/>
            <circle cx="64" cy="64" r="61" fill="none" stroke="{Ink}" stroke-width="3"/>
            </svg>
            """;

    static string Person(Person p)
    {
        string shade = Mix(p.Skin, "#7A3450", .32f),
            glow = Mix(p.Skin, "#FF6A4A", .35f),
            dark = Mix(p.Colour, "#0A1828", .35f),
            light = Mix(p.Colour, "#FFF4D8", .3f),
            coat = Mix(p.Coat, "#0A1828", .3f);
        const string Head = "M40 56C40 37 50 29 64 29S88 37 88 56C88 78 78 93 64 93S40 78 40 56Z";
        string line = $"stroke=\"{Ink}\" stroke-width=\"3\" stroke-linejoin=\"round\" stroke-linecap=\"round\"";
        string behind = p.Hair switch
        {
            "long" => $"<path d=\"M36 50C32 84 30 98 26 112H102C98 98 96 84 92 50Z\" fill=\"{dark}\" {line}/>",
            "bob" => $"<path d=\"M35 50C32 72 32 84 36 92H92C96 84 96 72 93 50Z\" fill=\"{dark}\" {line}/>",
            "braids" =>
                $"<path d=\"M38 62Q26 78 32 108L42 110Q44 84 46 70ZM90 62Q102 78 96 108L86 110Q84 84 82 70Z\" fill=\"{p.Colour}\" {line}/>",
            "scarf" =>
                $"<path d=\"M34 52C30 84 30 96 34 108H94C98 96 98 84 94 52Z\" fill=\"{Mix(p.HatColour, "#0A1828", .3f)}\" {line}/>",
            "bun" => $"<circle cx=\"64\" cy=\"22\" r=\"12\" fill=\"{p.Colour}\" {line}/>",
            _ => "",
        };
        string hair = p.Hair switch
        {
            "bald" => $"<path d=\"M41 58Q38 50 41 44L45 60ZM87 58Q90 50 87 44L83 60Z\" fill=\"{p.Colour}\"/>",
            "curls" =>
                $"<g fill=\"{p.Colour}\" {line}><circle cx=\"40\" cy=\"44\" r=\"10\"/><circle cx=\"88\" cy=\"44\" r=\"10\"/><circle cx=\"48\" cy=\"31\" r=\"11\"/><circle cx=\"80\" cy=\"31\" r=\"11\"/><circle cx=\"64\" cy=\"26\" r=\"12\"/></g><path d=\"M42 44Q52 34 64 36T86 44Q84 32 64 28T42 44Z\" fill=\"{p.Colour}\"/>",
            "tuft" =>
                $"<path d=\"M39 54Q36 34 52 27Q56 18 68 20Q64 24 66 26Q90 26 89 54Q84 44 78 40Q66 46 50 40Q42 44 39 54Z\" fill=\"{p.Colour}\" {line}/>",
            "scarf" =>
                $"<path d=\"M36 60Q32 22 64 22T92 60L86 84Q90 42 64 38T42 84Z\" fill=\"{p.HatColour}\" {line}/><path d=\"M46 32Q56 25 70 27\" stroke=\"#FFF\" stroke-width=\"3\" opacity=\".45\" fill=\"none\" stroke-linecap=\"round\"/>",
            "bun" or "long" or "bob" or "braids" =>
                $"<path d=\"M38 60Q34 26 64 25T90 60Q88 46 76 40Q58 44 50 38Q42 46 38 60Z\" fill=\"{p.Colour}\" {line}/><path d=\"M46 34Q54 29 66 30\" stroke=\"{light}\" stroke-width=\"3\" fill=\"none\" stroke-linecap=\"round\"/>",
            _ =>
                $"<path d=\"M39 56Q36 27 64 26T89 56Q86 46 82 42Q66 46 46 41Q42 46 39 56Z\" fill=\"{p.Colour}\" {line}/>",
        };
        string beard = p.Beard switch
        {
            "full" =>
                $"<path d=\"M40 62Q42 72 50 72Q64 66 78 72Q86 72 88 62Q90 88 78 97Q64 104 50 97Q38 88 40 62Z\" fill=\"{p.Colour}\" {line}/><path d=\"M56 82Q64 88 72 82\" fill=\"#7A2A2A\" stroke=\"{Ink}\" stroke-width=\"2.5\" stroke-linecap=\"round\"/>",
            "moustache" =>
                $"<path d=\"M64 73Q54 70 48 79Q56 82 64 78Q72 82 80 79Q74 70 64 73Z\" fill=\"{p.Colour}\" stroke=\"{Ink}\" stroke-width=\"2.5\" stroke-linejoin=\"round\"/>",
            "stubble" =>
                $"<path d=\"M43 72Q52 76 64 75T85 72Q80 92 64 92T43 72Z\" fill=\"{p.Colour}\" opacity=\".35\"/>",
            _ => "",
        };
        string mouth =
            p.Beard == "full" ? ""
            : p.Beard == "moustache" ? $"<path d=\"M59 84Q64 87 69 84\" fill=\"none\" {line}/>"
            : $"<path d=\"M54 78Q64 88 74 78Q64 81 54 78Z\" fill=\"#FFF6E6\" stroke=\"{Ink}\" stroke-width=\"2.5\" stroke-linejoin=\"round\"/>";
        string hat = Hat(p, line);
        return Window(
            grounds[p.Ground],
            $"""
            {behind}
            <path d="M10 134Q12 104 44 98H84Q116 104 118 134Z" fill="{p.Coat}" {line}/>
            <path d="M84 98Q116 104 118 134H92Q96 112 84 98Z" fill="{coat}" opacity=".6"/>
            <path d="M53 84H75V99Q64 110 53 99Z" fill="{shade}" {line}/>
            <path d="M46 98L64 114L82 98" fill="none" stroke="#FFF6E0" stroke-width="4" stroke-linejoin="round"/>
            <circle cx="40" cy="63" r="6" fill="{p.Skin}" {line}/><circle cx="88" cy="63" r="6" fill="{shade}" {line}/>
            <path d="{Head}" fill="{p.Skin}" {line}/>
            <path d="M76 33Q86 40 86.5 56Q86 78 72 90Q80 72 80 56Q80 42 76 33Z" fill="{shade}" opacity=".75"/>
            <circle cx="49" cy="72" r="5.5" fill="{glow}" opacity=".6"/><circle cx="79" cy="72" r="5.5" fill="{glow}" opacity=".6"/>
            {(
                p.Freckles
                    ? $"<path d=\"M47 68h.1M52 70h.1M50 74h.1M76 68h.1M81 70h.1M78 74h.1\" stroke=\"{Mix(p.Skin, "#8A3A10", .6f)}\" stroke-width=\"2.4\" stroke-linecap=\"round\"/>"
                    : ""
            )}
            {beard}
            <path d="M64 60Q59 70 64 71" fill="none" stroke="{Mix(
                p.Skin,
                "#5A2030",
                .5f
            )}" stroke-width="2.6" stroke-linecap="round"/>
            <g fill="{Ink}"><ellipse cx="54" cy="60" rx="3.4" ry="4.2"/><ellipse cx="74" cy="60" rx="3.4" ry="4.2"/></g>
            <g fill="#FFF"><circle cx="52.8" cy="58.4" r="1.4"/><circle cx="72.8" cy="58.4" r="1.4"/></g>
            <path d="M48 51Q54 47 59 50M69 50Q74 47 80 51" fill="none" stroke="{dark}" stroke-width="3.2" stroke-linecap="round"/>
            {mouth}
            {hair}
            {(
                p.Earrings
                    ? $"<g fill=\"#FFC93A\" stroke=\"{Ink}\" stroke-width=\"2\"><circle cx=\"39\" cy=\"73\" r=\"3.5\"/><circle cx=\"89\" cy=\"73\" r=\"3.5\"/></g>"
                    : ""
            )}
            {(
                p.Glasses
                    ? $"<g fill=\"#DFF6FF\" fill-opacity=\".35\" stroke=\"{Ink}\" stroke-width=\"2.8\"><circle cx=\"54\" cy=\"60\" r=\"8.5\"/><circle cx=\"74\" cy=\"60\" r=\"8.5\"/><path d=\"M62.5 59Q64 57.5 65.5 59\" fill=\"none\"/></g>"
                    : ""
            )}
            {hat}
            """
        );
    }

    static string Hat(Person p, string line)
    {
        string dark = Mix(p.HatColour, "#0A1828", .35f),
            light = Mix(p.HatColour, "#FFFFFF", .4f);
        return p.Hat switch
        {
            "cap" =>
                $"<path d=\"M38 46Q36 18 64 18T90 46Q64 38 38 46Z\" fill=\"{p.HatColour}\" {line}/><path d=\"M38 46Q20 48 22 54Q40 52 60 47Q48 42 38 46Z\" fill=\"{dark}\" {line}/><path d=\"M46 27Q54 22 64 22\" stroke=\"{light}\" stroke-width=\"3\" fill=\"none\" stroke-linecap=\"round\"/>",
            "bucket" =>
                $"<path d=\"M42 40L48 18Q64 13 80 18L86 40Z\" fill=\"{p.HatColour}\" {line}/><path d=\"M42 38Q26 46 28 54Q64 40 100 54Q102 46 86 38Q64 32 42 38Z\" fill=\"{dark}\" {line}/><path d=\"M76 30q6 2 4 8q-3 4-6 0\" fill=\"none\" stroke=\"#FFF6E0\" stroke-width=\"2.4\" stroke-linecap=\"round\"/>",
            "captain" =>
                $"<path d=\"M36 30Q36 12 64 12T92 30L86 42H42Z\" fill=\"#FFF6E0\" {line}/><path d=\"M41 36Q64 30 87 36V44Q64 38 41 44Z\" fill=\"{p.HatColour}\" {line}/><path d=\"M42 44Q64 38 86 44Q82 53 64 51T42 44Z\" fill=\"{Ink}\"/><path d=\"M64 18V28M59 25Q64 31 69 25M61 20H67\" stroke=\"#F5A91E\" stroke-width=\"2.6\" fill=\"none\" stroke-linecap=\"round\"/>",
            "straw" =>
                $"<path d=\"M44 38Q44 14 64 14T84 38Z\" fill=\"{p.HatColour}\" {line}/><path d=\"M44 36Q64 30 84 36V30Q64 24 44 30Z\" fill=\"#EC4A24\"/><ellipse cx=\"64\" cy=\"41\" rx=\"45\" ry=\"9.5\" fill=\"{p.HatColour}\" {line}/><path d=\"M26 41Q44 36 64 36T100 40\" fill=\"none\" stroke=\"{light}\" stroke-width=\"2.6\" stroke-linecap=\"round\"/>",
            "beanie" =>
                $"<circle cx=\"64\" cy=\"13\" r=\"7\" fill=\"{light}\" {line}/><path d=\"M38 42Q36 16 64 16T90 42Z\" fill=\"{p.HatColour}\" {line}/><path d=\"M50 20V40M64 17V40M78 20V40\" stroke=\"{dark}\" stroke-width=\"2.6\"/><rect x=\"35\" y=\"37\" width=\"58\" height=\"11\" rx=\"5.5\" fill=\"{light}\" {line}/>",
            "rain" =>
                $"<path d=\"M42 40Q44 15 64 15T86 40Z\" fill=\"{p.HatColour}\" {line}/><path d=\"M30 48Q40 34 64 34T98 48Q106 62 98 66Q92 48 64 45T30 66Q22 62 30 48Z\" fill=\"{p.HatColour}\" {line}/><path d=\"M50 24Q56 20 64 20\" stroke=\"{light}\" stroke-width=\"3.4\" fill=\"none\" stroke-linecap=\"round\"/>",
            _ => "",
        };
    }

    static string Mix(string one, string other, float share)
    {
        SKColor a = SKColor.Parse(one),
            b = SKColor.Parse(other);
        byte Part(byte x, byte y) => (byte)MathF.Round(x + (y - x) * share);
        return $"#{Part(a.Red, b.Red):X2}{Part(a.Green, b.Green):X2}{Part(a.Blue, b.Blue):X2}";
    }
}

/// <summary>Somebody who fishes.</summary>
/// <param name="Colour">of the hair</param>
sealed record Person(string Name, string Skin, string Colour, string Ground)
{
    public string Hair { get; init; } = "short";
    public string Beard { get; init; } = "";
    public string Hat { get; init; } = "";
    public string HatColour { get; init; } = "#EC4A24";
    public string Coat { get; init; } = "#2596BA";
    public bool Glasses { get; init; }
    public bool Freckles { get; init; }
    public bool Earrings { get; init; }
}
