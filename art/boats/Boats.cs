namespace Tarnhook.Tools.Art.Boats;

/// <summary>The boats that players show, one painted for each water. The bow looks left; below the waterline is nothing.</summary>
static class Boats
{
    const string Ink = "#0A2530";
    const string Line = $"stroke=\"{Ink}\" stroke-width=\"3\" stroke-linejoin=\"round\" stroke-linecap=\"round\"";

    /// <summary>What shows of the hull: the sheer from the bow to the stern, and back along the water.</summary>
    const string Hull = "M30 132Q70 196 150 204Q340 222 596 172L584 262Q330 268 112 262Q62 214 30 132Z";

    /// <param name="Light">Of the hull in the sun.</param>
    /// <param name="Trim">The roof, the pennant and the stripe.</param>
    sealed record Paint(string Water, string Light, string Body, string Deep, string Trim);

    static readonly Paint[] paints =
    [
        new("lake", "#FF9A68", "#E04A26", "#8E1F0C", "#2596BA"),
        new("river", "#B4E072", "#5FA838", "#1F5426", "#F5A91E"),
        new("jungle", "#FFE08A", "#E8A021", "#8A4306", "#2F8F6B"),
        new("fjord", "#8AB4D8", "#2F648C", "#143450", "#EC4A24"),
        new("reef", "#8CF4DC", "#1FA79A", "#0A5650", "#FF8E72"),
        new("ocean", "#6E8CB8", "#24406E", "#0F1E3C", "#FFC23C"),
        new("tarn", "#D6C4F4", "#7A5CB0", "#3C2468", "#F4DCA8"),
    ];

    public static IEnumerable<Recipe> Recipes =>
        from paint in paints
        let text = Draw(paint)
        select new Recipe($"boats/{paint.Water}", text, ["SvgPictures.cs"], () => SvgPictures.Paint(text, 1.5f))
        {
            Quality = 92,
        };

    static string Draw(Paint paint) =>
        $"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 640 290">
            <defs>
            <linearGradient id="hull" x1="0" y1="0" x2="0" y2="1"><stop offset=".1" stop-color="{paint.Light}"/><stop offset=".45" stop-color="{paint.Body}"/><stop offset="1" stop-color="{paint.Deep}"/></linearGradient>
            <linearGradient id="wood" x1="0" y1="0" x2="1" y2="1"><stop stop-color="#FFD68E"/><stop offset=".5" stop-color="#C9743A"/><stop offset="1" stop-color="#6A3018"/></linearGradient>
            <linearGradient id="wall" x1="0" y1="0" x2="1" y2=".4"><stop stop-color="#FFFBEC"/><stop offset="1" stop-color="#D9C49A"/></linearGradient>
            <linearGradient id="glass" x1="0" y1="0" x2="1" y2="1"><stop stop-color="#D8F6FF"/><stop offset=".5" stop-color="#6FC3DC"/><stop offset="1" stop-color="#246A84"/></linearGradient>
            <radialGradient id="lamp"><stop stop-color="#FFF3C4"/><stop offset=".3" stop-color="#FFC866" stop-opacity=".6"/><stop offset="1" stop-color="#FFB04A" stop-opacity="0"/></radialGradient>
            <clipPath id="side"><path d="{Hull}"/></clipPath>
            </defs>
            <path d="M556 178L626 26M524 182L572 22" fill="none" stroke="{Ink}" stroke-width="8" stroke-linecap="round"/>
            <path d="M556 178L626 26M524 182L572 22" fill="none" stroke="#E9B060" stroke-width="3.5" stroke-linecap="round"/>
            <path d="M626 26Q632 90 622 150M572 22Q566 70 600 150" fill="none" stroke="#F4FAFF" stroke-width="1.4" opacity=".7"/>
            <path d="M30 132Q120 150 230 158Q440 168 596 172Q340 222 150 204Q70 196 30 132Z" fill="url(#wood)" {Line}/>
            <path d="M216 190V34" stroke="{Ink}" stroke-width="12" stroke-linecap="round"/><path d="M216 190V34" stroke="#C9743A" stroke-width="6" stroke-linecap="round"/><path d="M215 186V36" stroke="#FFD68E" stroke-width="2" stroke-linecap="round"/>
            <path d="M213 38Q186 30 168 42T132 44L150 56L130 70Q156 76 176 66T213 66Z" fill="{paint.Trim}" {Line}/>
            <path d="M216 78L60 140" stroke="{Ink}" stroke-width="2" opacity=".75"/>
            <path d="M216 78L330 84" stroke="{Ink}" stroke-width="2" opacity=".75"/>
            <circle cx="238" cy="108" r="44" fill="url(#lamp)" opacity=".8"/>
            <path d="M218 92H238" stroke="{Ink}" stroke-width="4"/><path d="M229 96H247L250 122H226Z" fill="#FFE08A" {Line}/><path d="M227 96L238 88L249 96ZM226 122H250V127H226Z" fill="#A8662F" {Line}/>
            <path d="M318 206L328 96H446L462 198Q390 210 318 206Z" fill="url(#wall)" {Line}/>
            <path d="M446 96L462 198L438 201L426 96Z" fill="#8A5A28" opacity=".25"/>
            <path d="M340 110H378V150H337ZM390 110H430L434 150H390Z" fill="url(#glass)" {Line}/>
            <path d="M343 114L358 114L346 146H341Z" fill="#FFF" opacity=".55"/><path d="M394 114L406 114L396 146H394Z" fill="#FFF" opacity=".55"/>
            <path d="M308 98Q312 78 332 76H446Q464 78 466 98Z" fill="{paint.Trim}" {Line}/><path d="M322 88Q326 82 336 82H420" fill="none" stroke="#FFF" stroke-width="4" stroke-linecap="round" opacity=".5"/>
            <g><circle cx="386" cy="180" r="17" fill="none" stroke="{Ink}" stroke-width="13"/><circle cx="386" cy="180" r="17" fill="none" stroke="#FFF6E0" stroke-width="8"/><circle cx="386" cy="180" r="17" fill="none" stroke="#EC4A24" stroke-width="8" stroke-dasharray="13.35 13.35"/></g>
            <path d="{Hull}" fill="url(#hull)" {Line}/>
            <g clip-path="url(#side)">
            <path d="M20 176Q90 226 170 230Q350 242 600 202" fill="none" stroke="{Ink}" stroke-width="2" opacity=".45"/>
            <path d="M40 206Q110 244 190 246Q360 254 600 226" fill="none" stroke="{Ink}" stroke-width="2" opacity=".4"/>
            <path d="M30 150Q74 208 152 216Q342 234 598 184" fill="none" stroke="#FFF" stroke-width="5" opacity=".35"/>
            <path d="M60 244Q330 268 600 246V290H60Z" fill="#FFF6E0"/><path d="M60 254Q330 276 600 256V290H60Z" fill="{paint.Deep}"/>
            </g>
            <path d="M30 132Q70 196 150 204Q340 222 596 172" fill="none" stroke="{Ink}" stroke-width="13" stroke-linecap="round"/><path d="M30 132Q70 196 150 204Q340 222 596 172" fill="none" stroke="url(#wood)" stroke-width="7" stroke-linecap="round"/>
            <g {Line} fill="#FFF6E0"><path d="M214 214V226M470 204V216" fill="none"/><path d="M206 226Q214 220 222 226V246Q214 254 206 246ZM462 216Q470 210 478 216V236Q470 244 462 236Z"/></g>
            <g fill="none" stroke="#F4FDFF" stroke-linecap="round"><path d="M70 264Q96 254 122 264T176 264T230 264T284 264T338 264T392 264T446 264T500 264T554 264T612 262" stroke-width="7"/><path d="M40 276Q66 270 92 276M188 278Q240 272 290 278M420 278Q470 272 520 278M580 274Q600 270 622 274" stroke-width="4" opacity=".6"/></g>
            </svg>
            """;
}
