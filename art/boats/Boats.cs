using System.Globalization;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Tarnhook.Tools.Art.Boats;

/// <summary>
/// Boats in layers that lie upon each other: hulls, and what is built onto them in the colour of their water. Those that
/// look the same everywhere are SVG files beside this one. The bow looks left; below the waterline is nothing.
/// </summary>
static partial class Boats
{
    const string Ink = "#0A2530";
    const string Line = $"stroke=\"{Ink}\" stroke-width=\"3\" stroke-linejoin=\"round\" stroke-linecap=\"round\"";

    /// <param name="Trim">The roof and the pennant.</param>
    /// <param name="Sign">The fish on its sticker.</param>
    sealed record Water(string Id, string Trim, string Sign, Coat Second);

    /// <summary>Another paint than the first.</summary>
    /// <param name="Light">Of the hull in the sun.</param>
    sealed record Coat(string Light, string Body, string Deep, string Pattern);

    static readonly Water[] waters =
    [
        new("lake", "#2596BA", "perch", new("#86DDEA", "#2596BA", "#0C4A66", Stripes("#FFF6E0"))),
        new("reef", "#FF8E72", "clownfish", new("#FFD0B8", "#FF8E72", "#9A3A28", Dots("#FFF6E0", "#1FA79A"))),
        new("fjord", "#EC4A24", "cod", new("#FFFBEC", "#E9DDBC", "#8A7A52", Diamonds("#EC4A24"))),
        new("river", "#F5A91E", "salmon", new("#FFEB94", "#F5A91E", "#94540A", Checks("#1F5426"))),
        new("jungle", "#2F8F6B", "piranha", new("#9CE0B8", "#2F8F6B", "#0F4432", Leaves("#FFE08A"))),
        new("ocean", "#FFC23C", "marlin", new("#F4FAFF", "#C8D8E4", "#3A5468", Swell("#24406E"))),
        new("tarn", "#F4DCA8", "char", new("#4A5A8C", "#1E2850", "#0A1028", Lights())),
    ];

    /// <param name="folder">That of the pictures: a sticker shows a fish that is painted already.</param>
    public static IEnumerable<Recipe> Recipes(string folder) =>
        [
            .. waters.SelectMany(water => Of(water, folder)),
            .. FromAboard(folder),
            .. from part in plain
            let text = File.ReadAllText(Path.Combine(folder, "boats", $"part-{part.Id}.svg"))
            select Icon(part.Id, text, part.Box),
        ];

    /// <summary>What one sees of her while one fishes: it lies upon the picture of the bow.</summary>
    static IEnumerable<Recipe> FromAboard(string folder)
    {
        string bow = File.ReadAllText(Path.Combine(folder, "boats", "bow.svg"));
        foreach (var water in waters)
        {
            var coat = water.Second;
            yield return Aboard($"rim-{water.Id}-second", Rim(bow, coat.Light, coat.Body, coat.Deep));
            yield return Tin($"{water.Id}-second", coat.Light, coat.Body, coat.Deep);
        }
        foreach (string paint in (string[])[.. waters.Select(water => water.Id), "gold", "monster"])
        {
            // The colours of the hull, from the sun into the shade.
            string hull = File.ReadAllText(Path.Combine(folder, "boats", $"hull-{paint}.svg"));
            string[] colours = [.. Colours().Matches(hull).Take(3).Select(match => match.Groups[1].Value)];
            yield return Aboard($"rim-{paint}", Rim(bow, colours[0], colours[1], colours[2]));
            yield return Tin(paint, colours[0], colours[1], colours[2]);
        }
        yield return Aboard("bow-plate", Plate);
        yield return Aboard("bow-lantern", Lamps(bow, [.28], ["#FFE08A"], 34));
        yield return Aboard(
            "bow-lamps",
            Lamps(bow, [.06, .12, .19, .27, .36, .46], ["#FFE08A", "#9AE8F2", "#FF9A68", "#C6EC74"], 20)
        );
        foreach (var water in waters)
            yield return Aboard($"bow-pennant-{water.Id}", Flags(bow, water.Trim));
        yield return Aboard("bow-figurehead", Scrolls);
        string horn = File.ReadAllText(Path.Combine(folder, "boats", "part-horn.svg"));
        yield return Aboard(
            "bow-horn",
            $"<g transform=\"translate(760 44) scale(1.1)\">{horn[(horn.IndexOf('>') + 1)..horn.LastIndexOf('<')]}</g>"
        );
    }

    [GeneratedRegex("stop-color=\"(#\\w+)\"")]
    private static partial Regex Colours();

    [GeneratedRegex("<clipPath id=\"c\"><path d=\"M([^Z]+)Z")]
    private static partial Regex DeckOf();

    static Recipe Aboard(string name, string drawing)
    {
        string text = Svg(1400, 420, drawing);
        return new($"boats/{name}", text, ["SvgPictures.cs"], () => SvgPictures.Paint(text, 1)) { Quality = 94 };
    }

    /// <summary>The left edge of the deck, from the bow to whoever fishes there.</summary>
    static List<(double X, double Y)> Edge(string bow) =>
        [
            .. DeckOf()
                .Match(bow)
                .Groups[1]
                .Value.Split('L')
                .Select(point => point.Split(' '))
                .Select(point =>
                    (
                        double.Parse(point[0], CultureInfo.InvariantCulture),
                        double.Parse(point[1], CultureInfo.InvariantCulture)
                    )
                )
                .TakeWhile(point => point.Item1 <= 700),
        ];

    /// <summary>A band along both edges; it grows as it comes nearer.</summary>
    static string Band(string bow, double from, double to, string left, string right)
    {
        var edge = Edge(bow);
        return Side(-1, left) + Side(1, right);

        string Side(int way, string colour) =>
            Filled(
                "M"
                    + string.Join(
                        'L',
                        edge.Select(each => At(700 + way * (700 - each.X) * from, each.Y))
                            .Concat(
                                Enumerable.Reverse(edge).Select(each => At(700 + way * (700 - each.X) * to, each.Y))
                            )
                    )
                    + "Z",
                colour
            );
    }

    static string Rim(string bow, string light, string body, string deep) =>
        Band(bow, 1.008, 1.1, light, body) + Band(bow, 1.045, 1.1, body, deep) + Band(bow, 1.094, 1.104, Ink, Ink);

    /// <summary>Lamps on both edges.</summary>
    /// <param name="along">Their places, from 0 at the bow to 1 at the lower edge.</param>
    static string Lamps(string bow, double[] along, string[] colours, int size)
    {
        var edge = Edge(bow);
        string lamps =
            "<defs><radialGradient id=\"l\"><stop stop-color=\"#FFF3C4\" stop-opacity=\".9\"/><stop offset=\".4\" stop-color=\"#FFC866\" stop-opacity=\".4\"/><stop offset=\"1\" stop-color=\"#FFB04A\" stop-opacity=\"0\"/></radialGradient></defs>";
        foreach (var (i, share) in along.Index())
        foreach (int way in (int[])[-1, 1])
        {
            double y = 30 + 390 * share;
            var at = edge.MinBy(each => Math.Abs(each.Y - y));
            double x = 700 + way * (700 - at.X) * 1.05,
                grown = size * (.7 + share);
            string place = string.Create(
                CultureInfo.InvariantCulture,
                $"translate({x:0.#} {at.Y - .6 * grown:0.#}) scale({grown / 20:0.##})"
            );
            lamps +=
                $"<g transform=\"{place}\"><circle r=\"26\" fill=\"url(#l)\"/><path d=\"M-8 -10H8L6 12H-6Z\" fill=\"{colours[i % colours.Length]}\" {Line}/><path d=\"M-10 -10H10M-7 12H7\" {Line} fill=\"none\"/></g>";
        }
        return lamps;
    }

    static string Flags(string bow, string colour)
    {
        var edge = Edge(bow);
        string flags = "";
        for (double share = .03; share < .5; share *= 1.5)
            foreach (int way in (int[])[-1, 1])
            {
                double y = 30 + 390 * share;
                var at = edge.MinBy(each => Math.Abs(each.Y - y));
                double x = 700 + way * (700 - at.X) * 1.07,
                    size = 12 + 46 * share;
                flags +=
                    $"M{At(x - size / 2, at.Y)}L{At(x + size / 2, at.Y)}L{At(x + way * size / 3, at.Y + 1.3 * size)}Z";
            }
        return $"<path d=\"{flags}\" fill=\"{colour}\" {Line}/>";
    }

    /// <summary>For her name.</summary>
    const string Plate = $"""
        <defs><linearGradient id="b" x1="0" y1="0" x2="1" y2="1"><stop stop-color="#FFF3C4"/><stop offset=".5" stop-color="#F0B23C"/><stop offset="1" stop-color="#8A5410"/></linearGradient></defs>
        <path d="M606 66H794L806 116H594Z" fill="url(#b)" {Line}/><g fill="#8A5410"><circle cx="612" cy="74" r="2.5"/><circle cx="788" cy="74" r="2.5"/><circle cx="604" cy="108" r="2.5"/><circle cx="796" cy="108" r="2.5"/></g>
        """;

    /// <summary>Of the figurehead one sees its golden wings.</summary>
    const string Scrolls = $"""
        <defs><linearGradient id="g" x1="0" y1="0" x2="1" y2="1"><stop stop-color="#FFF3A8"/><stop offset=".5" stop-color="#F5A91E"/><stop offset="1" stop-color="#94540A"/></linearGradient></defs>
        <path d="M682 46Q640 44 616 12Q606 34 622 50Q604 44 592 30Q590 54 616 66Q648 74 682 58ZM718 46Q760 44 784 12Q794 34 778 50Q796 44 808 30Q810 54 784 66Q752 74 718 58Z" fill="url(#g)" {Line}/>
        """;

    /// <summary>Parts that look the same in every water, and where each lies in its layer.</summary>
    static readonly (string Id, string Box)[] plain =
    [
        ("lantern", "200 70 74 74"),
        ("lamps", "56 72 280 100"),
        ("crane", "90 50 136 110"),
        ("rods", "516 14 118 176"),
        ("barrels", "474 124 134 70"),
        ("figurehead", "0 48 94 124"),
        ("horn", "44 80 100 78"),
    ];

    /// <summary>The part alone, as large as it can be, for its card.</summary>
    static Recipe Icon(string name, string svg, string box)
    {
        string text = svg.Replace("0 0 640 290", box, StringComparison.Ordinal);
        return new($"boats/icon-{name}", text, ["SvgPictures.cs"], () => SvgPictures.Paint(text, 1.5f))
        {
            Quality = 101,
        };
    }

    /// <summary>A paint in its tin, as one wins it.</summary>
    static Recipe Tin(string paint, string light, string body, string deep)
    {
        string text = Svg(
            96,
            96,
            $"""
            <defs><linearGradient id="t" x1="0" y1="0" x2="1" y2="0"><stop stop-color="#F4FDFF"/><stop offset=".45" stop-color="#A8C2CC"/><stop offset="1" stop-color="#48646E"/></linearGradient><linearGradient id="p" x1="0" y1="0" x2="1" y2="1"><stop stop-color="{light}"/><stop offset=".5" stop-color="{body}"/><stop offset="1" stop-color="{deep}"/></linearGradient></defs>
            <g transform="translate(2 11) scale(.86)"><path d="M14 38Q10 66 42 66T72 40" fill="none" {Line}/>
            <path d="M12 36L20 84Q42 94 64 84L72 36Z" fill="url(#t)" {Line}/>
            <path d="M12 36Q42 22 72 36Q71 50 66 50Q60 50 60 44Q58 72 50 72Q43 72 43 52Q38 46 35 54Q33 62 28 60Q23 58 24 46Q14 50 12 36Z" fill="url(#p)" {Line}/>
            <path d="M20 37Q42 29 62 36" fill="none" stroke="#FFF" stroke-width="3" stroke-linecap="round" opacity=".6"/>
            <g transform="rotate(38 66 30)"><path d="M62 -8Q66 -13 70 -8L71 14H61Z" fill="#E9A45C" {Line}/><path d="M57 14H75V24H57Z" fill="url(#t)" {Line}/><path d="M57 24H75L74 42Q66 50 58 42Z" fill="url(#p)" {Line}/></g></g>
            """
        );
        return new($"boats/paint-{paint}", text, ["SvgPictures.cs"], () => SvgPictures.Paint(text, 1.5f))
        {
            Quality = 101,
        };
    }

    static IEnumerable<Recipe> Of(Water water, string folder)
    {
        string File(string name) => System.IO.File.ReadAllText(Path.Combine(folder, "boats", name + ".svg"));
        yield return Whole(water.Id, File("deck"), File($"hull-{water.Id}"));
        yield return Whole(
            $"{water.Id}-sailed",
            File("part-rods"),
            File("deck"),
            Svg(640, 290, Cabin(water.Trim)),
            Svg(640, 290, Pennant(water.Trim)),
            File($"hull-{water.Id}")
        );
        yield return Layer($"hull-{water.Id}-second", Hull(water.Second));
        yield return Layer($"part-cabin-{water.Id}", Cabin(water.Trim));
        yield return Layer($"part-awning-{water.Id}", Awning(water.Trim));
        yield return Layer($"part-pennant-{water.Id}", Pennant(water.Trim));
        yield return Icon($"cabin-{water.Id}", Svg(640, 290, Cabin(water.Trim)), "302 70 172 142");
        yield return Icon($"awning-{water.Id}", Svg(640, 290, Awning(water.Trim)), "300 68 184 146");
        yield return Icon($"pennant-{water.Id}", Svg(640, 290, Pennant(water.Trim)), "124 29 96 49");
        yield return new(
            $"boats/sticker-{water.Id}",
            Sticker + water.Sign,
            ["SvgPictures.cs"],
            () => PaintSticker(Path.Combine(folder, "fish", water.Sign + "-icon.webp"))
        )
        {
            Quality = 101,
        };
    }

    static Recipe Layer(string name, string drawing)
    {
        string text = Svg(640, 290, drawing);
        return new($"boats/{name}", text, ["SvgPictures.cs"], () => SvgPictures.Paint(text, 2)) { Quality = 94 };
    }

    static string Svg(int width, int height, string drawing) =>
        $"<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 {width} {height}\">{drawing}</svg>";

    /// <summary>A boat in one picture.</summary>
    /// <param name="layers">From the back to the front.</param>
    static Recipe Whole(string name, params string[] layers)
    {
        return new($"boats/{name}", string.Concat(layers), ["SvgPictures.cs"], Paint) { Quality = 94 };

        SKImage Paint()
        {
            using var surface = SKSurface.Create(new SKImageInfo(640, 290));
            foreach (string layer in layers)
            {
                using var picture = SvgPictures.Paint(layer, 1);
                surface.Canvas.DrawImage(picture, SKRect.Create(640, 290), SKSamplingOptions.Default);
            }
            return surface.Snapshot();
        }
    }

    static SKImage PaintSticker(string fish)
    {
        const int Size = 128;
        using var ring = SvgPictures.Paint(Svg(64, 64, Sticker), 2);
        using var sign = SKImage.FromEncodedData(fish);
        using var surface = SKSurface.Create(new SKImageInfo(Size, Size));
        surface.Canvas.DrawImage(ring, SKRect.Create(Size, Size), SKSamplingOptions.Default);
        surface.Canvas.DrawImage(
            sign,
            SKRect.Create(18, 18, 92, 92),
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
        );
        return surface.Snapshot();
    }

    /// <summary>The edge of the hull, from the bow to the stern.</summary>
    static double Sheer(double x) =>
        x < 150
            ? 204 - 72 * Math.Pow((150 - x) / 120, 2.2)
            : 204 + 10 * Math.Sin((x - 150) / 150) - 32 * Math.Pow((x - 150) / 446, 2);

    /// <summary>A figure again and again along the hull.</summary>
    static string Along(int from, int step, Func<int, double, string> figure) =>
        string.Concat(Enumerable.Range(0, (600 - from) / step + 1).Select(i => figure(i, from + i * step)));

    static string At(double x, double y) => string.Create(CultureInfo.InvariantCulture, $"{x:0.#} {y:0.#}");

    static string Filled(string path, string colour) => $"<path d=\"{path}\" fill=\"{colour}\"/>";

    static string Stripes(string colour) => Filled(Along(60, 64, (_, x) => $"M{At(x, 120)}h30l-44 150h-30Z"), colour);

    static string Dots(string one, string other) =>
        Filled(Along(70, 76, (_, x) => Dot(x, Sheer(x) + 22, 8)), one)
        + Filled(Along(108, 76, (_, x) => Dot(x, Sheer(x) + 36, 6)), other);

    static string Dot(double x, double y, int r) =>
        $"M{At(x - r, y)}a{r} {r} 0 1 0 {2 * r} 0a{r} {r} 0 1 0 -{2 * r} 0Z";

    static string Diamonds(string colour) =>
        Filled(Along(84, 46, (_, x) => $"M{At(x, Sheer(x) + 12)}l16 14l-16 14l-16 -14Z"), colour);

    static string Checks(string colour) =>
        Filled(Along(40, 16, (i, x) => $"M{At(x, Sheer(x) + (i % 2 == 0 ? 10 : 24))}h16v14h-16Z"), colour);

    static string Leaves(string colour) =>
        Filled(Along(76, 52, (_, x) => $"M{At(x, Sheer(x) + 40)}q2 -24 30 -26q-2 24 -30 26Z"), colour);

    static string Swell(string colour) =>
        Filled("M20 214" + Along(20, 80, (_, _) => "q20 -22 40 0t40 0") + "V290H20Z", colour);

    /// <summary>Of the north.</summary>
    static string Lights() =>
        Filled("M40 170Q160 240 300 214T600 190V214Q480 214 330 236T40 200Z", "#5CF0B0")
        + Filled("M60 206Q190 250 320 232T600 214V226Q470 232 340 248T70 224Z", "#8C7CF0");

    static string Hull(Coat coat)
    {
        string pattern = coat.Pattern;
        return $"""
            <defs><linearGradient id="hull" x1="0" y1="0" x2="0" y2="1"><stop offset=".1" stop-color="{coat.Light}"/><stop offset=".45" stop-color="{coat.Body}"/><stop offset="1" stop-color="{coat.Deep}"/></linearGradient><linearGradient id="wood" x1="0" y1="0" x2="1" y2="1"><stop stop-color="#FFD68E"/><stop offset=".5" stop-color="#C9743A"/><stop offset="1" stop-color="#6A3018"/></linearGradient><clipPath id="side"><path d="M30 132Q70 196 150 204Q340 222 596 172L584 262Q330 268 112 262Q62 214 30 132Z"/></clipPath></defs>
            <path d="M30 132Q70 196 150 204Q340 222 596 172L584 262Q330 268 112 262Q62 214 30 132Z" fill="url(#hull)" {Line}/>
            <g clip-path="url(#side)">
            {pattern}
            <path d="M20 176Q90 226 170 230Q350 242 600 202M40 206Q110 244 190 246Q360 254 600 226" fill="none" stroke="{Ink}" stroke-width="2" opacity=".3"/>
            <path d="M30 150Q74 208 152 216Q342 234 598 184" fill="none" stroke="#FFF" stroke-width="5" opacity=".35"/>
            <path d="M60 248Q330 272 600 250V290H60Z" fill="#FFF6E0"/><path d="M60 256Q330 278 600 258V290H60Z" fill="{coat.Deep}"/>
            </g>
            <path d="M30 132Q70 196 150 204Q340 222 596 172" fill="none" stroke="{Ink}" stroke-width="13" stroke-linecap="round"/><path d="M30 132Q70 196 150 204Q340 222 596 172" fill="none" stroke="url(#wood)" stroke-width="7" stroke-linecap="round"/>
            <g fill="#FFF6E0" {Line}><path d="M214 214V226M470 204V216" fill="none"/><path d="M206 226Q214 220 222 226V246Q214 254 206 246ZM462 216Q470 210 478 216V236Q470 244 462 236Z"/></g>
            <g fill="none" stroke="#F4FDFF" stroke-linecap="round"><path d="M70 264Q96 254 122 264T176 264T230 264T284 264T338 264T392 264T446 264T500 264T554 264T612 262" stroke-width="7"/><path d="M40 276Q66 270 92 276M188 278Q240 272 290 278M420 278Q470 272 520 278M580 274Q600 270 622 274" stroke-width="4" opacity=".6"/></g>
            """;
    }

    static string Cabin(string trim) =>
        $"""
            <defs><linearGradient id="wall" x1="0" y1="0" x2="1" y2=".4"><stop stop-color="#FFFBEC"/><stop offset="1" stop-color="#D9C49A"/></linearGradient><linearGradient id="glass" x1="0" y1="0" x2="1" y2="1"><stop stop-color="#D8F6FF"/><stop offset=".5" stop-color="#6FC3DC"/><stop offset="1" stop-color="#246A84"/></linearGradient></defs>
            <path d="M318 206L328 96H446L462 198Q390 210 318 206Z" fill="url(#wall)" {Line}/>
            <path d="M446 96L462 198L438 201L426 96Z" fill="#8A5A28" opacity=".25"/>
            <path d="M340 110H378V150H337ZM390 110H430L434 150H390Z" fill="url(#glass)" {Line}/>
            <path d="M343 114L358 114L346 146H341Z" fill="#FFF" opacity=".55"/><path d="M394 114L406 114L396 146H394Z" fill="#FFF" opacity=".55"/>
            <path d="M308 98Q312 78 332 76H446Q464 78 466 98Z" fill="{trim}" {Line}/><path d="M322 88Q326 82 336 82H420" fill="none" stroke="#FFF" stroke-width="4" stroke-linecap="round" opacity=".5"/>
            <g><circle cx="386" cy="180" r="17" fill="none" stroke="{Ink}" stroke-width="13"/><circle cx="386" cy="180" r="17" fill="none" stroke="#FFF6E0" stroke-width="8"/><circle cx="386" cy="180" r="17" fill="none" stroke="#EC4A24" stroke-width="8" stroke-dasharray="13.35 13.35"/></g>
            """;

    static string Awning(string trim) =>
        $"""
            <path d="M326 206V104M456 200V104" fill="none" stroke="{Ink}" stroke-width="9" stroke-linecap="round"/><path d="M326 206V104M456 200V104" fill="none" stroke="#E9B060" stroke-width="4" stroke-linecap="round"/>
            <path d="M306 110L330 74H452L478 110Q467 122 457 110Q446 122 435 110Q424 122 413 110Q403 122 392 110Q381 122 370 110Q360 122 349 110Q338 122 327 110Q317 122 306 110Z" fill="#FFF6E0" {Line}/><path d="M327 110L346 74H363L349 110Q338 122 327 110ZM370 110L381 74H399L392 110Q381 122 370 110ZM413 110V74H431L435 110Q424 122 413 110ZM457 110L447 74H452L478 110Q467 122 457 110Z" fill="{trim}"/><path d="M306 110L330 74H452L478 110" fill="none" {Line}/>
            """;

    static string Pennant(string trim) =>
        $"""
            <path d="M213 38Q186 30 168 42T132 44L150 56L130 70Q156 76 176 66T213 66Z" fill="{trim}" {Line}/>
            """;

    /// <summary>Its ring: the fish of the water swims in it.</summary>
    const string Sticker = $"""
        <defs><linearGradient id="a" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="#BFF0FF"/><stop offset="0.5" stop-color="#3FB8D8"/><stop offset="1" stop-color="#0C4A66"/></linearGradient><linearGradient id="b" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="#FFF3A8"/><stop offset="0.5" stop-color="#F5A91E"/><stop offset="1" stop-color="#94540A"/></linearGradient></defs>
        <path d="M32 8A24 24 0 1 0 32 56A24 24 0 1 0 32 8Z" fill="{Ink}" stroke="{Ink}" stroke-width="13" stroke-linejoin="round" stroke-linecap="round"/><path d="M32 8A24 24 0 1 0 32 56A24 24 0 1 0 32 8Z" fill="#FFFBF0" stroke="#FFFBF0" stroke-width="9" stroke-linejoin="round" stroke-linecap="round"/><circle cx="32" cy="32" r="24" fill="url(#b)" stroke="{Ink}" stroke-width="2.8" stroke-linejoin="round" stroke-linecap="round"/><circle cx="32" cy="32" r="18.5" fill="url(#a)" stroke="{Ink}" stroke-width="2.8" stroke-linejoin="round" stroke-linecap="round"/><path d="M15.5 42Q20 39 24 42T32 42T40 42T48.5 42" fill="none" stroke="#FFFFFF" stroke-width="2.8" stroke-linecap="round"/>
        """;
}
