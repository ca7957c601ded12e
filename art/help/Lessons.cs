using static Tarnhook.Tools.Art.Help.Lesson;

namespace Tarnhook.Tools.Art.Help;

/// <summary>What "How to play" shows: the lake, and on it the thing to look at or to press.</summary>
static class Lessons
{
    static readonly string[] lake = ["lake"];

    public static IEnumerable<Recipe> Recipes(string folder) =>
        new[]
        {
            Fishing,
            GearLessons.All,
            MatchLessons.All,
            BoatLessons.All,
            ClanLessons.All,
            HuntLessons.All,
            VipLessons.All,
        }
            .SelectMany(lessons => lessons)
            .Select(lesson => lesson.Recipe(folder));

    static readonly Lesson[] Fishing =
    [
        new(
            "cast",
            lake,
            Cast + Rings(800, 236),
            new("icons/cast", new(212, 176), 118),
            new("ui/step-float", new(800, 226), 74)
        ),
        new(
            "strike",
            lake,
            $"{Rings(504, 206)}{Burst}",
            new("fish/perch", new(690, 240), 290, 8, .5f),
            new("ui/step-float", new(504, 214), 92, 24)
        ),
        new("line", lake, Scale),
        new("moves", lake, $"{Rings(420, 268)}{ClosingRing}", new Thing("fish/pike", new(506, 168), 470, 24)),
        new(
            "stars",
            lake,
            "",
            [
                new("fish/zander", new(330, 152), 470),
                new("packs/pack.big", new(806, 170), 220),
                .. Enumerable
                    .Range(0, 5)
                    .Select(i => new Thing("icons/star", new(170 + i * 80, 272), 72, 0, i < 3 ? 1 : .35f)),
            ]
        ),
    ];

    /// <summary>The big float, and the way of the line.</summary>
    const string Cast = $"""
        <path d="M330 130Q590 -30 796 190" fill="none" stroke="#FFF" stroke-width="6" stroke-linecap="round" stroke-dasharray="2 18"/>
        <circle cx="212" cy="172" r="122" fill="#FFF6E0" {Line}/>
        <path d="M90 172A122 122 0 0 1 334 172Q273 204 212 176T90 172Z" fill="#EC4A24" {Line}/>
        <path d="M122 122Q150 74 204 66" fill="none" stroke="#FFF" stroke-width="10" stroke-linecap="round" opacity=".6"/>
        """;

    /// <summary>Now!</summary>
    const string Burst =
        "<path d=\"M504 142V84M438 158L406 112M570 158L602 112M396 198L340 182M612 198L668 182\" fill=\"none\" stroke=\"#0A2530\" stroke-width=\"20\" stroke-linecap=\"round\"/><path d=\"M504 142V84M438 158L406 112M570 158L602 112M396 198L340 182M612 198L668 182\" fill=\"none\" stroke=\"#FFC23C\" stroke-width=\"10\" stroke-linecap=\"round\"/>";

    /// <summary>Slack, good, too tight.</summary>
    const string Scale = $"""
        <defs><clipPath id="s"><rect x="124" y="196" width="760" height="80" rx="22"/></clipPath><linearGradient id="a" x1="0" y1="0" x2="1" y2="0"><stop stop-color="#3FC6EE"/><stop offset="1" stop-color="#0C4A66"/></linearGradient><linearGradient id="b" x1="0" y1="0" x2="1" y2="0"><stop stop-color="#6E1408"/><stop offset="1" stop-color="#FF4A1E"/></linearGradient><linearGradient id="g" x1="0" y1="0" x2="0" y2="1"><stop stop-color="#C0E66C"/><stop offset="1" stop-color="#4F9A28"/></linearGradient></defs>
        <g clip-path="url(#s)"><rect x="124" y="196" width="240" height="80" fill="url(#a)"/><rect x="600" y="196" width="284" height="80" fill="url(#b)"/></g>
        <rect x="124" y="196" width="760" height="80" rx="22" fill="none" {Line}/>
        <rect x="352" y="184" width="260" height="104" rx="20" fill="url(#g)" {Line}/>
        <path d="M450 276V150" fill="none" {Line}/><circle cx="450" cy="150" r="34" fill="#FFF6E0" {Line}/><path d="M416 150A34 34 0 0 1 484 150Q467 158 450 150T416 150Z" fill="#EC4A24" {Line}/>
        """;

    /// <summary>When it has arrived, one answers.</summary>
    const string ClosingRing =
        "<g fill=\"none\"><ellipse cx=\"506\" cy=\"170\" rx=\"330\" ry=\"140\" stroke=\"#0A2530\" stroke-width=\"18\" opacity=\".5\"/><ellipse cx=\"506\" cy=\"170\" rx=\"330\" ry=\"140\" stroke=\"#FFC23C\" stroke-width=\"9\"/><path d=\"M120 170H164M892 170H848M148 154L166 170L148 186M864 154L846 170L864 186\" stroke=\"#FFC23C\" stroke-width=\"9\" stroke-linecap=\"round\" stroke-linejoin=\"round\"/></g>";
}
