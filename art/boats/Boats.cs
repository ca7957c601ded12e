namespace Tarnhook.Tools.Art.Boats;

/// <summary>The boats that players show, one painted for each water. The bow looks left; below the waterline is nothing.</summary>
static class Boats
{
    const string Ink = "#0A2530";
    const string Line = $"stroke=\"{Ink}\" stroke-width=\"3\" stroke-linejoin=\"round\" stroke-linecap=\"round\"";

    enum Kind
    {
        Canoe,
        RowingBoat,
        Cutter,
        Trawler,
    }

    /// <param name="Light">Of the hull in the sun.</param>
    /// <param name="Trim">The roof, the pennant and the stripe.</param>
    sealed record Paint(string Water, Kind Kind, string Light, string Body, string Deep, string Trim)
    {
        /// <summary>What shows of the hull: the sheer from the bow to the stern, and back along the water.</summary>
        public string Hull =>
            Kind switch
            {
                Kind.Canoe =>
                    "M34 104Q34 168 120 196Q320 226 520 196Q606 168 606 104Q636 176 596 224Q570 258 500 264H140Q70 258 44 224Q4 176 34 104Z",
                Kind.RowingBoat => "M52 128Q92 184 190 198Q380 218 580 164L562 262Q330 270 130 262Q74 214 52 128Z",
                Kind.Cutter => "M62 176Q130 206 240 210Q420 214 590 178L566 262Q330 270 152 262Q92 232 62 176Z",
                _ => "M30 132Q70 196 150 204Q340 222 596 172L584 262Q330 268 112 262Q62 214 30 132Z",
            };
    }

    static readonly Paint[] paints =
    [
        new("lake", Kind.RowingBoat, "#FF9A68", "#E04A26", "#8E1F0C", "#2596BA"),
        new("river", Kind.Canoe, "#B4E072", "#5FA838", "#1F5426", "#F5A91E"),
        new("jungle", Kind.Canoe, "#FFE08A", "#E8A021", "#8A4306", "#2F8F6B"),
        new("fjord", Kind.Trawler, "#8AB4D8", "#2F648C", "#143450", "#EC4A24"),
        new("reef", Kind.Cutter, "#8CF4DC", "#1FA79A", "#0A5650", "#FF8E72"),
        new("ocean", Kind.Cutter, "#6E8CB8", "#24406E", "#0F1E3C", "#FFC23C"),
        new("tarn", Kind.RowingBoat, "#D6C4F4", "#7A5CB0", "#3C2468", "#F4DCA8"),
    ];

    public static IEnumerable<Recipe> Recipes =>
        from paint in paints
        let text = Draw(paint)
        select new Recipe($"boats/{paint.Water}", text, ["SvgPictures.cs"], () => SvgPictures.Paint(text, 1.5f))
        {
            Quality = 92,
        };

    static string Draw(Paint paint)
    {
        string boat = paint.Kind switch
        {
            Kind.Canoe => Canoe(paint),
            Kind.RowingBoat => RowingBoat(paint),
            Kind.Cutter => Cutter(paint),
            _ => Trawler(paint),
        };
        return $"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 640 290">
            <defs>
            <linearGradient id="hull" x1="0" y1="0" x2="0" y2="1"><stop offset=".1" stop-color="{paint.Light}"/><stop offset=".45" stop-color="{paint.Body}"/><stop offset="1" stop-color="{paint.Deep}"/></linearGradient>
            <linearGradient id="wood" x1="0" y1="0" x2="1" y2="1"><stop stop-color="#FFD68E"/><stop offset=".5" stop-color="#C9743A"/><stop offset="1" stop-color="#6A3018"/></linearGradient>
            <linearGradient id="inside" x1="0" y1="0" x2="0" y2="1"><stop stop-color="#E9A25A"/><stop offset="1" stop-color="#5A2814"/></linearGradient>
            <linearGradient id="wall" x1="0" y1="0" x2="1" y2=".4"><stop stop-color="#FFFBEC"/><stop offset="1" stop-color="#D9C49A"/></linearGradient>
            <linearGradient id="glass" x1="0" y1="0" x2="1" y2="1"><stop stop-color="#D8F6FF"/><stop offset=".5" stop-color="#6FC3DC"/><stop offset="1" stop-color="#246A84"/></linearGradient>
            <linearGradient id="steel" x1="0" y1="0" x2="1" y2="0"><stop stop-color="#F4FAF8"/><stop offset=".5" stop-color="#9FB6BE"/><stop offset="1" stop-color="#4A626C"/></linearGradient>
            <radialGradient id="lamp"><stop stop-color="#FFF3C4"/><stop offset=".3" stop-color="#FFC866" stop-opacity=".6"/><stop offset="1" stop-color="#FFB04A" stop-opacity="0"/></radialGradient>
            <clipPath id="side"><path d="{paint.Hull}"/></clipPath>
            </defs>
            {boat}
            <g fill="none" stroke="#F4FDFF" stroke-linecap="round"><path d="M70 264Q96 254 122 264T176 264T230 264T284 264T338 264T392 264T446 264T500 264T554 264T612 262" stroke-width="7"/><path d="M40 276Q66 270 92 276M188 278Q240 272 290 278M420 278Q470 272 520 278M580 274Q600 270 622 274" stroke-width="4" opacity=".6"/></g>
            </svg>
            """;
    }

    /// <summary>A thing drawn twice: its ink, and itself.</summary>
    static string Stick(string path, int wide, string colour)
    {
        string Stroke(int width, string with) =>
            $"<path d=\"{path}\" fill=\"none\" stroke=\"{with}\" stroke-width=\"{width}\" stroke-linecap=\"round\" stroke-linejoin=\"round\"/>";
        return Stroke(wide + 6, Ink) + Stroke(wide, colour);
    }

    static string Lantern(int x, int y) =>
        $"""
            <g transform="translate({x} {y})"><circle r="46" fill="url(#lamp)" opacity=".85"/><path d="M-9 -12H9L12 14H-12Z" fill="#FFE08A" {Line}/><path d="M-11 -12L0 -21L11 -12ZM-12 14H12V20H-12Z" fill="#A8662F" {Line}/></g>
            """;

    /// <summary>Both ends rise; a paddle, a basket, and a rod that waits.</summary>
    static string Canoe(Paint paint) =>
        $"""
            {Stick("M470 196L604 14", 4, "#E9B060")}
            <path d="M604 14Q622 60 612 92" fill="none" stroke="#F4FAFF" stroke-width="1.6" opacity=".8"/>
            <path d="M34 104Q80 150 180 162Q320 176 460 162Q560 150 606 104Q606 168 520 196Q320 226 120 196Q34 168 34 104Z" fill="url(#inside)" {Line}/>
            <path d="M150 160Q146 180 156 202M232 168Q230 190 236 211M404 168Q408 190 402 211M486 160Q492 180 482 202" fill="none" stroke="#FFD68E" stroke-width="6" opacity=".55"/>
            <path d="M176 170L206 208M446 172L420 209" fill="none" stroke="{Ink}" stroke-width="20" stroke-linecap="round"/><path d="M176 170L206 208M446 172L420 209" fill="none" stroke="#F2B56A" stroke-width="13" stroke-linecap="round"/>
            {Stick("M104 176V34", 5, "#C9743A")}{Stick("M104 36H128", 3, "#C9743A")}{Lantern(130, 62)}
            <path d="M262 136Q258 120 300 118Q342 120 338 136L330 204H270Z" fill="#D9A050" {Line}/><path d="M264 146H336M266 164H334M268 182H332" stroke="#7A4A22" stroke-width="4" opacity=".6"/><path d="M278 124V200M300 122V204M322 124V200" stroke="#FFE3A8" stroke-width="4" opacity=".7"/><path d="M258 136Q300 150 342 136" fill="none" stroke="{Ink}" stroke-width="10" stroke-linecap="round"/><path d="M258 136Q300 150 342 136" fill="none" stroke="#F6D08A" stroke-width="5" stroke-linecap="round"/><path d="M272 134Q276 96 300 96T328 134" fill="none" stroke="{Ink}" stroke-width="8"/><path d="M272 134Q276 96 300 96T328 134" fill="none" stroke="#C98A40" stroke-width="3.5"/>
            <path d="M352 150Q392 128 424 152V196Q390 212 352 200Z" fill="{paint.Trim}" {Line}/><path d="M364 146V204M380 139V207" stroke="#FFF6E0" stroke-width="5" opacity=".85"/>
            <path d="{paint.Hull}" fill="url(#hull)" {Line}/>
            <g clip-path="url(#side)">
            <path d="M20 170Q60 226 180 234Q320 246 460 234Q580 226 620 170" fill="none" stroke="{Ink}" stroke-width="2" opacity=".45"/>
            <path d="M26 130Q44 190 130 208Q320 238 510 208Q596 190 614 130" fill="none" stroke="#FFF" stroke-width="6" opacity=".35"/>
            <path d="M0 90H70Q62 190 128 270H0ZM640 90H570Q578 190 512 270H640Z" fill="{paint.Trim}" stroke="{Ink}" stroke-width="3"/><path d="M84 150Q90 214 144 270M556 150Q550 214 496 270" fill="none" stroke="#FFF6E0" stroke-width="7"/>
            <path d="M240 238l20 -13 20 13 -20 13ZM300 240l20 -13 20 13 -20 13ZM360 238l20 -13 20 13 -20 13Z" fill="#FFF6E0"/>
            </g>
            <path d="{paint.Hull}" fill="none" {Line}/>
            {Stick("M34 104Q34 168 120 196Q320 226 520 196Q606 168 606 104", 7, "url(#wood)")}
            {Stick("M206 116L152 246", 6, "#F2B56A")}
            <path d="M158 224Q182 236 172 256Q158 284 140 276Q130 262 138 238Q146 222 158 224Z" fill="#F2B56A" {Line}/><path d="M156 234L148 266" stroke="#FFE9BE" stroke-width="4" stroke-linecap="round"/><path d="M198 112L214 118" stroke="{Ink}" stroke-width="13" stroke-linecap="round"/><path d="M198 112L214 118" stroke="#F2B56A" stroke-width="7" stroke-linecap="round"/>
            """;

    /// <summary>Planks over planks, thwarts, and its oars.</summary>
    static string RowingBoat(Paint paint) =>
        $"""
            {Stick("M512 190L590 20M474 196L534 14", 4, "#E9B060")}
            <path d="M590 20Q604 84 598 146M534 14Q526 66 556 150" fill="none" stroke="#F4FAFF" stroke-width="1.6" opacity=".8"/>
            <path d="M52 128Q150 150 262 154Q440 158 580 164Q380 218 190 198Q92 184 52 128Z" fill="url(#inside)" {Line}/>
            <path d="M150 150Q150 168 164 192M250 154Q252 176 262 204M360 157Q366 178 366 204M470 160Q480 174 482 190" fill="none" stroke="#FFD68E" stroke-width="6" opacity=".5"/>
            <path d="M196 152H262L278 204H214ZM392 158H452L462 194H404Z" fill="#F2B56A" {Line}/><path d="M204 158H258M398 164H448" stroke="#FFF0CC" stroke-width="5" stroke-linecap="round" opacity=".8"/>
            <path d="M290 112H362V190H290Z" fill="{paint.Trim}" {Line}/><path d="M286 106H366V130H286Z" fill="{paint.Trim}" {Line}/><path d="M294 112H358" stroke="#FFF" stroke-width="5" opacity=".55" stroke-linecap="round"/><path d="M314 104V94H338V104" fill="none" stroke="{Ink}" stroke-width="6"/><path d="M318 124H334V142H318Z" fill="#FFE08A" {Line}/>
            <path d="M404 122H446L440 170H410Z" fill="url(#steel)" {Line}/><path d="M402 122Q425 130 448 122Q425 112 402 122Z" fill="#12465A" {Line}/><path d="M424 122Q418 96 434 84Q448 92 446 104L460 96Q458 112 440 122Z" fill="#F5A91E" {Line}/>
            {Stick("M104 148V58", 5, "#C9743A")}{Stick("M104 60H132", 3, "#C9743A")}{Lantern(134, 86)}
            <path d="{paint.Hull}" fill="url(#hull)" {Line}/>
            <g clip-path="url(#side)">
            <path d="M40 152Q96 212 196 220Q384 238 600 184M58 182Q116 234 206 238Q390 254 600 206M80 214Q150 254 230 254Q400 266 600 228" fill="none" stroke="{Ink}" stroke-width="3" opacity=".5"/>
            <path d="M40 157Q96 217 196 225Q384 243 600 189M58 187Q116 239 206 243Q390 259 600 211" fill="none" stroke="#FFF" stroke-width="4" opacity=".3"/>
            <path d="M44 138Q92 198 192 209Q384 229 600 174" fill="none" stroke="#FFF6E0" stroke-width="8"/>
            <path d="M562 150L600 150V270H546Z" fill="{paint.Deep}" opacity=".6"/>
            </g>
            {Stick("M52 128Q92 184 190 198Q380 218 580 164", 7, "url(#wood)")}
            <path d="M318 196V212M330 195V211" stroke="{Ink}" stroke-width="9" stroke-linecap="round"/><path d="M318 196V212M330 195V211" stroke="#E9F2F0" stroke-width="4" stroke-linecap="round"/>
            {Stick("M372 150L226 246", 7, "#F2B56A")}
            <path d="M250 222L262 240L200 280Q176 286 172 270Q174 254 196 248Z" fill="#F2B56A" {Line}/><path d="M192 262L246 232" stroke="#FFF0CC" stroke-width="5" stroke-linecap="round"/><path d="M214 246l12 18" stroke="{paint.Trim}" stroke-width="9"/>
            """;

    /// <summary>One mast, three sails, and a cabin to sleep in.</summary>
    static string Cutter(Paint paint) =>
        $"""
            {Stick("M128 190L12 152", 6, "#C9743A")}
            <path d="M20 152L282 16M92 174L282 62M578 176L288 12" stroke="{Ink}" stroke-width="2.4" opacity=".8"/>
            {Stick("M284 206V12", 7, "#C9743A")}<path d="M282 200V14" stroke="#FFD68E" stroke-width="2.5"/>
            <path d="M286 12Q314 4 332 16T366 18L350 28L364 40Q340 42 324 34T286 34Z" fill="{paint.Trim}" {Line}/>
            <path d="M270 34Q222 116 44 150Q150 170 262 160Q250 96 270 34Z" fill="#FFF6E0" {Line}/><path d="M236 86Q160 136 60 150Q150 166 258 158Q252 128 256 104Z" fill="#E2CFA4" opacity=".6"/><path d="M252 70Q196 122 92 143L110 155Q206 140 254 98Z" fill="{paint.Trim}"/>
            <path d="M298 62L430 34Q492 92 556 166Q430 182 298 168Z" fill="#FFF6E0" {Line}/><path d="M470 78Q514 122 556 166Q430 182 298 168V146Q430 160 500 142Z" fill="#E2CFA4" opacity=".7"/><path d="M298 96L456 62L482 92L298 126Z" fill="{paint.Trim}"/><path d="M302 68L428 41" stroke="#FFF" stroke-width="5" stroke-linecap="round"/><path d="M362 52Q384 110 372 170M440 46Q476 110 470 168" fill="none" stroke="{Ink}" stroke-width="2" opacity=".3"/>
            {Stick("M290 64L436 32M290 174L566 172", 6, "#C9743A")}
            <path d="M318 210L326 180H450L466 206Q390 214 318 210Z" fill="url(#wall)" {Line}/><path d="M312 182Q316 172 330 172H452Q464 174 466 184Z" fill="{paint.Trim}" {Line}/><g fill="url(#glass)" {Line}><circle cx="352" cy="196" r="8"/><circle cx="388" cy="197" r="8"/><circle cx="424" cy="196" r="8"/></g>
            <path d="{paint.Hull}" fill="url(#hull)" {Line}/>
            <g clip-path="url(#side)">
            <path d="M60 190Q136 226 240 230Q420 234 600 198" fill="none" stroke="#FFF6E0" stroke-width="7"/><path d="M60 200Q136 236 240 240Q420 244 600 208" fill="none" stroke="{Ink}" stroke-width="2" opacity=".5"/>
            <path d="M90 246Q330 268 600 246V290H60Z" fill="#FFF6E0"/><path d="M90 255Q330 276 600 256V290H60Z" fill="{paint.Deep}"/>
            </g>
            {Stick("M62 176Q130 206 240 210Q420 214 590 178", 7, "url(#wood)")}
            <g><circle cx="510" cy="214" r="15" fill="none" stroke="{Ink}" stroke-width="12"/><circle cx="510" cy="214" r="15" fill="none" stroke="#FFF6E0" stroke-width="7"/><circle cx="510" cy="214" r="15" fill="none" stroke="#EC4A24" stroke-width="7" stroke-dasharray="11.8 11.8"/></g>
            """;

    /// <summary>A wheelhouse and a mast with a lantern.</summary>
    static string Trawler(Paint paint) =>
        $"""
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
            <path d="{paint.Hull}" fill="url(#hull)" {Line}/>
            <g clip-path="url(#side)">
            <path d="M20 176Q90 226 170 230Q350 242 600 202" fill="none" stroke="{Ink}" stroke-width="2" opacity=".45"/>
            <path d="M40 206Q110 244 190 246Q360 254 600 226" fill="none" stroke="{Ink}" stroke-width="2" opacity=".4"/>
            <path d="M30 150Q74 208 152 216Q342 234 598 184" fill="none" stroke="#FFF" stroke-width="5" opacity=".35"/>
            <path d="M60 244Q330 268 600 246V290H60Z" fill="#FFF6E0"/><path d="M60 254Q330 276 600 256V290H60Z" fill="{paint.Deep}"/>
            </g>
            <path d="M30 132Q70 196 150 204Q340 222 596 172" fill="none" stroke="{Ink}" stroke-width="13" stroke-linecap="round"/><path d="M30 132Q70 196 150 204Q340 222 596 172" fill="none" stroke="url(#wood)" stroke-width="7" stroke-linecap="round"/>
            <g {Line} fill="#FFF6E0"><path d="M214 214V226M470 204V216" fill="none"/><path d="M206 226Q214 220 222 226V246Q214 254 206 246ZM462 216Q470 210 478 216V236Q470 244 462 236Z"/></g>
            """;
}
