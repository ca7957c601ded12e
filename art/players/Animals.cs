namespace Tarnhook.Tools.Art.Players;

/// <summary>Those who fish without a rod.</summary>
sealed record Animal(string Name, string Ground, string Drawing);

static class Animals
{
    const string Line = "stroke=\"#0A2530\" stroke-width=\"3\" stroke-linejoin=\"round\" stroke-linecap=\"round\"";

    const string Eyes =
        "<g fill=\"#0A2530\"><circle cx=\"50\" cy=\"58\" r=\"5\"/><circle cx=\"78\" cy=\"58\" r=\"5\"/></g><g fill=\"#FFF\"><circle cx=\"48.4\" cy=\"56\" r=\"1.9\"/><circle cx=\"76.4\" cy=\"56\" r=\"1.9\"/></g>";

    public static readonly Animal[] All =
    [
        new(
            "otter",
            "reed",
            $"""
            <path d="M22 134Q22 96 64 92T106 134Z" fill="#8A5A3A" {Line}/><path d="M44 134Q44 106 64 104T84 134Z" fill="#F0D8B4"/>
            <circle cx="36" cy="40" r="9" fill="#8A5A3A" {Line}/><circle cx="92" cy="40" r="9" fill="#6E442A" {Line}/>
            <path d="M30 62Q28 32 64 30T98 62Q98 94 64 96T30 62Z" fill="#9A6844" {Line}/>
            <path d="M42 76Q44 62 64 64T86 76Q84 92 64 93T42 76Z" fill="#F4E0C0"/>
            {Eyes}<path d="M55 68Q64 62 73 68Q70 76 64 76T55 68Z" fill="#2A1A1A"/><path d="M64 76V81M54 82Q59 87 64 81Q69 87 74 82" fill="none" {Line}/>
            <path d="M42 76L22 72M42 81L24 84M86 76L106 72M86 81L104 84" stroke="#FFF6E0" stroke-width="2" stroke-linecap="round"/>
            """
        ),
        new(
            "heron",
            "dawn",
            $"""
            <path d="M44 134Q42 104 56 84Q44 70 46 50L84 52Q82 80 76 92Q92 110 96 134Z" fill="#C4D8E4" {Line}/>
            <path d="M60 134Q62 112 64 94" stroke="#3A5A78" stroke-width="5" fill="none" stroke-linecap="round" stroke-dasharray="2 9"/>
            <path d="M78 34Q104 26 116 36Q98 38 84 48Z" fill="#1D3A5A" {Line}/>
            <path d="M44 48Q44 26 66 26T88 46Q88 62 68 64T44 48Z" fill="#F2F8FA" {Line}/>
            <path d="M52 32Q66 22 88 42Q74 38 58 44Z" fill="#1D3A5A"/>
            <path d="M50 46L8 66Q30 66 58 60Z" fill="#F5A91E" {Line}/><path d="M10 66L52 54" stroke="#0A2530" stroke-width="2.2"/>
            <circle cx="62" cy="48" r="5.5" fill="#FFD85A" {Line}/><circle cx="61" cy="48" r="2.4" fill="#0A2530"/>
            """
        ),
        new(
            "frog",
            "lake",
            $"""
            <path d="M18 134Q20 100 64 96T110 134Z" fill="#5FA838" {Line}/><path d="M40 134Q42 110 64 108T88 134Z" fill="#E8F2B0"/>
            <circle cx="42" cy="42" r="15" fill="#7CC04A" {Line}/><circle cx="86" cy="42" r="15" fill="#5FA838" {Line}/>
            <path d="M22 70Q22 44 64 44T106 70Q104 98 64 98T22 70Z" fill="#7CC04A" {Line}/>
            <circle cx="42" cy="42" r="8.5" fill="#FFF6E0"/><circle cx="86" cy="42" r="8.5" fill="#FFF6E0"/><circle cx="43" cy="43" r="5" fill="#0A2530"/><circle cx="85" cy="43" r="5" fill="#0A2530"/>
            <path d="M32 72Q64 94 96 72" fill="none" {Line}/><path d="M57 62h.1M71 62h.1" stroke="#2A6014" stroke-width="4" stroke-linecap="round"/>
            <circle cx="34" cy="78" r="5" fill="#FF9A68" opacity=".6"/><circle cx="94" cy="78" r="5" fill="#FF9A68" opacity=".6"/>
            """
        ),
        new(
            "bear",
            "dusk",
            $"""
            <path d="M14 134Q16 98 64 94T114 134Z" fill="#6A4228" {Line}/>
            <circle cx="34" cy="38" r="13" fill="#7E5234" {Line}/><circle cx="94" cy="38" r="13" fill="#6A4228" {Line}/><circle cx="34" cy="39" r="6" fill="#E0A880"/><circle cx="94" cy="39" r="6" fill="#C88E68"/>
            <path d="M26 64Q26 30 64 30T102 64Q102 98 64 98T26 64Z" fill="#8A5C3A" {Line}/>
            <ellipse cx="64" cy="78" rx="21" ry="16" fill="#F0D2A8" {Line}/>{Eyes}
            <path d="M55 70Q64 65 73 70Q70 78 64 78T55 70Z" fill="#2A1A1A"/><path d="M64 78V83M56 85Q60 89 64 83Q68 89 72 85" fill="none" {Line}/>
            """
        ),
        new(
            "cat",
            "coral",
            $"""
            <path d="M20 134Q22 98 64 94T108 134Z" fill="#F0A04A" {Line}/><path d="M46 134Q46 110 64 106T82 134Z" fill="#FFF0DA"/>
            <path d="M30 54L26 20L54 34ZM98 54L102 20L74 34Z" fill="#F0A04A" {Line}/><path d="M33 42L32 30L44 36ZM95 42L96 30L84 36Z" fill="#FFB4A4"/>
            <path d="M26 64Q26 32 64 32T102 64Q100 96 64 96T26 64Z" fill="#F6AE58" {Line}/>
            <path d="M56 34L58 46M64 33V48M72 34L70 46" stroke="#B8602A" stroke-width="4" stroke-linecap="round"/>
            <path d="M48 78Q50 68 64 70T80 78Q78 92 64 93T48 78Z" fill="#FFF0DA"/>{Eyes}
            <path d="M59 71H69L64 77Z" fill="#E8607A" {Line}/><path d="M64 77V80M55 82Q60 87 64 80Q68 87 73 82" fill="none" {Line}/>
            <path d="M44 78L22 74M44 83L24 88M84 78L106 74M84 83L104 88" stroke="#FFF6E0" stroke-width="2" stroke-linecap="round"/>
            """
        ),
        new(
            "owl",
            "night",
            $"""
            <path d="M22 134Q18 74 36 44L30 22L54 34H74L98 22L92 44Q110 74 106 134Z" fill="#8C6A48" {Line}/>
            <path d="M44 134Q42 102 64 96T84 134Z" fill="#E8D0A4"/><path d="M54 112q5 5 10 0q5 5 10 0M50 124q7 5 14 0q7 5 14 0" fill="none" stroke="#A07C50" stroke-width="3" stroke-linecap="round"/>
            <circle cx="47" cy="62" r="18" fill="#F4E4C4" {Line}/><circle cx="81" cy="62" r="18" fill="#F4E4C4" {Line}/>
            <circle cx="47" cy="62" r="10" fill="#FFC23C" {Line}/><circle cx="81" cy="62" r="10" fill="#FFC23C" {Line}/><circle cx="47" cy="62" r="5" fill="#0A2530"/><circle cx="81" cy="62" r="5" fill="#0A2530"/><circle cx="45" cy="60" r="2" fill="#FFF"/><circle cx="79" cy="60" r="2" fill="#FFF"/>
            <path d="M58 70H70L64 84Z" fill="#F5A91E" {Line}/>
            """
        ),
        new(
            "crab",
            "sand",
            $"""
            <path d="M14 66Q2 44 20 34Q18 46 30 44Q36 58 26 68ZM114 66Q126 44 108 34Q110 46 98 44Q92 58 102 68Z" fill="#EC4A24" {Line}/>
            <path d="M28 92L14 106M38 100L28 116M100 92L114 106M90 100L100 116" stroke="#0A2530" stroke-width="9" stroke-linecap="round"/><path d="M28 92L14 106M38 100L28 116M100 92L114 106M90 100L100 116" stroke="#D23A18" stroke-width="4.5" stroke-linecap="round"/>
            <path d="M50 58V38M78 58V38" stroke="#0A2530" stroke-width="8"/><path d="M50 58V38M78 58V38" stroke="#EC4A24" stroke-width="3"/>
            <path d="M22 80Q24 54 64 54T106 80Q102 108 64 108T22 80Z" fill="#F26A3E" {Line}/><path d="M34 72Q44 60 62 60" stroke="#FFC0A0" stroke-width="4" fill="none" stroke-linecap="round"/>
            <circle cx="50" cy="35" r="9" fill="#FFF6E0" {Line}/><circle cx="78" cy="35" r="9" fill="#FFF6E0" {Line}/><circle cx="51" cy="36" r="4" fill="#0A2530"/><circle cx="77" cy="36" r="4" fill="#0A2530"/>
            <path d="M50 84Q64 96 78 84" fill="#7A1E10" {Line}/>
            """
        ),
        new(
            "penguin",
            "ice",
            $"""
            <path d="M22 134Q16 30 64 26T106 134Z" fill="#24405E" {Line}/><path d="M38 134Q30 58 50 50Q60 46 64 58Q68 46 78 50Q98 58 90 134Z" fill="#FFFDF4"/>
            <circle cx="51" cy="62" r="4.5" fill="#0A2530"/><circle cx="77" cy="62" r="4.5" fill="#0A2530"/><circle cx="49.6" cy="60.4" r="1.6" fill="#FFF"/><circle cx="75.6" cy="60.4" r="1.6" fill="#FFF"/>
            <path d="M54 70Q64 64 74 70L64 84Z" fill="#F5A91E" {Line}/><path d="M56 72H72" stroke="#0A2530" stroke-width="2"/>
            <circle cx="42" cy="74" r="5" fill="#FF9A9A" opacity=".6"/><circle cx="86" cy="74" r="5" fill="#FF9A9A" opacity=".6"/>
            <path d="M26 100Q64 116 102 100L104 112Q64 126 24 112Z" fill="#EC4A24" {Line}/>
            """
        ),
        new(
            "octopus",
            "coral",
            $"""
            <path d="M22 96Q10 112 22 130M40 104Q34 118 42 134M64 106V134M88 104Q94 118 86 134M106 96Q118 112 106 130" stroke="#0A2530" stroke-width="20" fill="none" stroke-linecap="round"/>
            <path d="M22 96Q10 112 22 130M40 104Q34 118 42 134M64 106V134M88 104Q94 118 86 134M106 96Q118 112 106 130" stroke="#9A5AD8" stroke-width="14" fill="none" stroke-linecap="round"/>
            <path d="M24 70Q20 24 64 22T104 70Q106 108 64 108T24 70Z" fill="#AE74E8" {Line}/><path d="M36 46Q44 32 60 30" stroke="#E4C8FF" stroke-width="5" fill="none" stroke-linecap="round"/>
            <circle cx="49" cy="66" r="9" fill="#FFF6E0" {Line}/><circle cx="79" cy="66" r="9" fill="#FFF6E0" {Line}/><circle cx="50" cy="67" r="4.5" fill="#0A2530"/><circle cx="78" cy="67" r="4.5" fill="#0A2530"/>
            <path d="M56 84Q64 91 72 84" fill="none" {Line}/><circle cx="84" cy="40" r="4" fill="#8A48C8"/><circle cx="92" cy="52" r="3" fill="#8A48C8"/>
            """
        ),
        new(
            "seal",
            "ice",
            $"""
            <path d="M14 134Q18 92 64 88T114 134Z" fill="#8EA4B4" {Line}/>
            <path d="M24 66Q24 30 64 30T104 66Q104 100 64 100T24 66Z" fill="#B4C8D4" {Line}/><path d="M36 52Q44 40 58 38" stroke="#EAF6FC" stroke-width="5" fill="none" stroke-linecap="round"/>
            <g fill="#0A2530"><circle cx="46" cy="60" r="7"/><circle cx="82" cy="60" r="7"/></g><g fill="#FFF"><circle cx="43.8" cy="57.4" r="2.6"/><circle cx="79.8" cy="57.4" r="2.6"/></g>
            <ellipse cx="54" cy="80" rx="12" ry="9.5" fill="#E4EEF4" {Line}/><ellipse cx="74" cy="80" rx="12" ry="9.5" fill="#E4EEF4" {Line}/>
            <path d="M56 68Q64 64 72 68Q70 76 64 76T56 68Z" fill="#2A2A34"/><path d="M50 79h.1M56 83h.1M72 83h.1M78 79h.1" stroke="#4A6070" stroke-width="3" stroke-linecap="round"/>
            """
        ),
        new(
            "duck",
            "reed",
            $"""
            <path d="M16 134Q20 102 64 98T112 134Z" fill="#8A6A4C" {Line}/><path d="M30 124q8 6 14 0M52 128q8 6 14 0M76 124q8 6 14 0" fill="none" stroke="#5E4632" stroke-width="3" stroke-linecap="round"/>
            <path d="M42 90Q64 104 86 90L90 104Q64 118 38 104Z" fill="#FFF6E0" {Line}/>
            <path d="M34 60Q32 26 64 24T94 60Q94 94 64 97T34 60Z" fill="#2E8A5A" {Line}/><path d="M44 46Q50 34 62 31" stroke="#9CE8B0" stroke-width="5" fill="none" stroke-linecap="round"/>
            {Eyes}<path d="M40 74Q46 64 64 64T88 74Q92 88 64 90T40 74Z" fill="#F5B81E" {Line}/>
            <path d="M43 78Q64 86 85 78" fill="none" {Line}/><path d="M58 70h.1M70 70h.1" stroke="#8A5A10" stroke-width="3.4" stroke-linecap="round"/>
            """
        ),
        new(
            "turtle",
            "sand",
            $"""
            <path d="M6 134Q6 66 64 62T122 134Z" fill="#9A7038" {Line}/>
            <path d="M44 68L32 92L12 100M32 92L38 134M84 68L96 92L116 100M96 92L90 134" fill="none" stroke="#5E4018" stroke-width="4" stroke-linecap="round" stroke-linejoin="round"/>
            <path d="M34 62Q32 28 64 28T94 62Q96 104 64 106T34 62Z" fill="#8CC46A" {Line}/><path d="M44 46Q50 37 60 35" stroke="#D4F0A8" stroke-width="5" fill="none" stroke-linecap="round"/>
            <g fill="#5E9A46"><circle cx="76" cy="40" r="4.5"/><circle cx="85" cy="49" r="3"/><circle cx="66" cy="36" r="3"/></g>
            {Eyes}<path d="M46 80Q64 94 82 80" fill="none" {Line}/><path d="M60 72h.1M68 72h.1" stroke="#3E6A2A" stroke-width="3.4" stroke-linecap="round"/>
            <circle cx="40" cy="74" r="5" fill="#FF9A68" opacity=".6"/><circle cx="88" cy="74" r="5" fill="#FF9A68" opacity=".6"/>
            """
        ),
        new(
            "sea-dragon",
            "night",
            $"""
            <path d="M18 134Q22 100 64 96T110 134Z" fill="#157A8A" {Line}/><path d="M46 134Q46 112 64 108T82 134Z" fill="#FFE28A" {Line}/><path d="M50 122H78" stroke="#C8901C" stroke-width="3" stroke-linecap="round"/>
            <path d="M36 54L8 36L17 56L4 68L36 76ZM92 54L120 36L111 56L124 68L92 76Z" fill="#FF8A5A" {Line}/><path d="M33 60L15 46M33 68L14 66M95 60L113 46M95 68L114 66" stroke="#C8481E" stroke-width="2.6" stroke-linecap="round"/>
            <path d="M48 34Q34 22 38 4Q54 14 58 30ZM80 34Q94 22 90 4Q74 14 70 30Z" fill="#FFD25A" {Line}/>
            <path d="M30 60Q30 28 64 28T98 60Q98 74 86 82Q84 102 64 102T42 82Q30 74 30 60Z" fill="#1FA0AE" {Line}/>
            <path d="M57 30L64 12L71 30L64 44Z" fill="#FF8A5A" {Line}/>
            <path d="M45 82Q47 72 64 74T83 82Q81 99 64 100T45 82Z" fill="#8FE4DC" {Line}/>
            <circle cx="48" cy="60" r="9" fill="#FFE27A" {Line}/><circle cx="80" cy="60" r="9" fill="#FFE27A" {Line}/><path d="M48 54V66M80 54V66" stroke="#0A2530" stroke-width="5" stroke-linecap="round"/><circle cx="45.5" cy="57" r="2" fill="#FFF"/><circle cx="77.5" cy="57" r="2" fill="#FFF"/>
            <path d="M57 82h.1M71 82h.1" stroke="#0A2530" stroke-width="4" stroke-linecap="round"/><path d="M54 90Q64 96 74 90" fill="none" {Line}/>
            """
        ),
    ];
}
