namespace Tarnhook.Tools.Art.Fish;

/// <summary>The species of White Tarn, most of them cousins of trout and salmon.</summary>
static class TarnFish
{
    static readonly FishSpec trout = RiverFish.All.Single(fish => fish.Id == "trout"),
        salmon = FjordFish.All.Single(fish => fish.Id == "salmon"),
        perch = LakeFish.All.Single(fish => fish.Id == "perch");

    /// <summary>Fins in the colours of another fish.</summary>
    static Fin[] Fins(FishSpec like, string colour, string edge, string? spots = null) =>
        [.. like.Fins.Select(fin => fin with { Colour = colour, Edge = edge, Spots = spots })];

    static PairedFin[] Paired(FishSpec like, string colour, string edge) =>
        [.. like.Paired.Select(fin => fin with { Colour = colour, Edge = edge })];

    public static readonly FishSpec[] All =
    [
        salmon with
        {
            Id = "smelt",
            Top = [.010f, .032f, .050f, .070f, .084f, .080f, .052f, .034f],
            Bottom = [.020f, .040f, .052f, .068f, .080f, .074f, .046f, .032f],
            Back = "#6E8A7E",
            Flank = "#D6E2DC",
            Sheen = "#FFFFFF",
            Gloss = 1,
            Scales = 60,
            Patterns = [new(Mark.Lines, "#FFFFFF", .8f, 1, .5f, .12f, 1, -.25f, .05f)],
            Fins = Fins(salmon, "#A9BCB4", "#D6E2DC"),
            Paired = Paired(salmon, "#B9CAC2", "#E6EEEA"),
            Tail = salmon.Tail with { Colour = "#9CB0A6", Edge = "#C9D8D0" },
            Eye = .022f,
            Mouth = .11f,
        },
        perch with
        {
            Id = "ruffe",
            Back = "#5E5636",
            Flank = "#A89C6C",
            Belly = "#F0E8CC",
            Sheen = "#D9CE9A",
            Patterns = [new(Mark.Spots, "#2E2818", .85f, 22, .16f, .10f, .98f, -1, .25f)],
            Fins = Fins(perch, "#8A805A", "#B8AE84", "#2E2818"),
            Paired = Paired(perch, "#A89C6C", "#CFC49A"),
            Tail = perch.Tail with { Colour = "#8A805A", Edge = "#B8AE84" },
            Eye = .025f,
            Iris = "#8E7CC8",
        },
        salmon with
        {
            Id = "vendace",
            Top = [.006f, .036f, .060f, .086f, .102f, .094f, .058f, .038f],
            Back = "#3E6A7A",
            Flank = "#C9DCE4",
            Patterns = [],
            Fins = Fins(salmon, "#6E8C9A", "#A9C0CA"),
            Paired = Paired(salmon, "#9CB4C0", "#D0DEE6"),
            Tail = salmon.Tail with { Colour = "#5E7C8A", Edge = "#8FAAB8" },
            Eye = .020f,
            Mouth = .045f,
        },
        salmon with
        {
            Id = "whitefish",
            Top = [.014f, .046f, .078f, .116f, .140f, .126f, .070f, .042f],
            Back = "#6A7E86",
            Flank = "#D2DCDE",
            Sheen = "#FFFFFF",
            Scales = 56,
            ScaleDepth = .7f,
            Patterns = [],
            Fins = Fins(salmon, "#7E8E94", "#AEBCC0"),
            Paired = Paired(salmon, "#9AAAB0", "#C9D4D8"),
            Tail = salmon.Tail with { Colour = "#74858C", Edge = "#A0B0B6" },
            Mouth = .04f,
            MouthV = .3f,
        },
        trout with
        {
            Id = "char",
            Back = "#24424E",
            Flank = "#5E8088",
            Belly = "#F0581E",
            Sheen = "#A9D0D6",
            BellyLine = .1f,
            Patterns = [new(Mark.Spots, "#F8C8A8", .9f, 20, .16f, .10f, .97f, -.85f, .3f)],
            Fins = Fins(trout, "#C8401E", "#FFF6EC"),
            Paired = Paired(trout, "#E0481E", "#FFFFFF"),
            Tail = trout.Tail with { Colour = "#4A5E60", Edge = "#E0602E", Spots = null },
        },
        trout with
        {
            Id = "lenok",
            Back = "#3A3226",
            Flank = "#A8906A",
            Belly = "#F2E4C8",
            Sheen = "#E8D0A0",
            Patterns =
            [
                new(Mark.Bands, "#B8485A", .4f, 4, .4f, .25f, .95f, -.3f, .7f),
                new(Mark.Spots, "#1E1812", .95f, 20, .2f, .06f, .98f, -1, .4f),
            ],
            Fins = Fins(trout, "#7E5E42", "#B8906A", "#1E1812"),
            Tail = trout.Tail with { Colour = "#7A5A3E", Edge = "#A88058" },
            Mouth = .055f,
        },
        salmon with
        {
            Id = "inconnu",
            Back = "#4E6272",
            Flank = "#C2D2DC",
            Sheen = "#FFFFFF",
            Scales = 64,
            ScaleDepth = .65f,
            Patterns = [],
            Fins = Fins(salmon, "#5E7080", "#8FA2B0"),
            Tail = salmon.Tail with { Colour = "#54687A", Edge = "#7E94A4" },
            Mouth = .125f,
            MouthTilt = .16f,
            MouthV = 0,
        },
        trout with
        {
            Id = "laketrout",
            Back = "#2A3A36",
            Flank = "#6E8074",
            Belly = "#EEF0E4",
            Sheen = "#B8CCC0",
            Patterns =
            [
                new(Mark.Waves, "#C9D6C4", .5f, 14, .25f, .10f, .97f, -1, -.4f),
                new(Mark.Spots, "#E2EAD8", .9f, 30, .18f, .05f, .98f, -1, .5f),
            ],
            Fins = Fins(trout, "#5A6A60", "#F2F4EA", "#D6E0CE"),
            Paired = Paired(trout, "#B8784A", "#FFF8EC"),
            Tail = trout.Tail with { Colour = "#4A5A52", Edge = "#7A8C80", Spots = "#D6E0CE" },
        },
        trout with
        {
            Id = "taimen",
            Top = [.012f, .044f, .064f, .084f, .098f, .094f, .064f, .044f],
            Bottom = [.020f, .048f, .064f, .080f, .092f, .086f, .058f, .042f],
            Back = "#3E3A3A",
            Flank = "#9A8E8A",
            Belly = "#F2E6DE",
            Sheen = "#DCCCC4",
            Patterns =
            [
                new(Mark.Mottle, "#B84A3A", .35f, 10, .5f, .45f, 1, -.6f, .8f),
                new(Mark.Spots, "#141010", .95f, 24, .13f, .04f, .95f, -1, .1f),
            ],
            Fins = Fins(trout, "#B8382A", "#E8603E"),
            Paired = Paired(trout, "#A8483A", "#D87A5E"),
            Tail = trout.Tail with { Colour = "#C03A2A", Edge = "#F0603A", Spots = null },
            Mouth = .12f,
        },
    ];
}
