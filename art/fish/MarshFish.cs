/*
 * Builds nine fish specs by copying species that already exist in LakeFish and RiverFish and
 * overriding what differs. The base specs are looked up by Id into static fields, and each entry
 * of All then applies a with expression to one of them. Fins and Paired recolour a base fish's
 * fins, so that their shapes are reused instead of typed out again. Whatever an entry leaves unset
 * comes from its base, so an edit to a lake or river species can carry through to the fish built
 * here.
 */
namespace Tarnhook.Tools.Art.Fish;

/// <summary>The species of Heron Marsh.</summary>
static class MarshFish
{
    /// <summary>
    /// Single throws when no fish or more than one has the Id, so renaming or duplicating one of
    /// these species in its own list makes this class fail to initialise, and All can't then be
    /// read at all. Static initialisers run in textual order, so these fields must stay above All;
    /// placed below it, they would still hold their default values when the with expressions read
    /// them. LakeFish and RiverFish must not read this class while they initialise, or one side
    /// would see the other's list before it is set.
    /// </summary>
    static readonly FishSpec roach = LakeFish.All.Single(fish => fish.Id == "roach"),
        bream = LakeFish.All.Single(fish => fish.Id == "bream"),
        tench = LakeFish.All.Single(fish => fish.Id == "tench"),
        eel = LakeFish.All.Single(fish => fish.Id == "eel"),
        pike = LakeFish.All.Single(fish => fish.Id == "pike"),
        chub = RiverFish.All.Single(fish => fish.Id == "chub"),
        barbel = RiverFish.All.Single(fish => fish.Id == "barbel"),
        burbot = RiverFish.All.Single(fish => fish.Id == "burbot");

    /// <summary>
    /// Copies each fin of the given fish and replaces just its colour, edge and spots, so the
    /// number of fins, their order and their shapes stay those of the base. Spots is assigned even
    /// when the argument is left out: the null default clears any spots the base fin had.
    /// Fins(roach, "#C8321A", "#FF6A34") therefore gives unspotted fins, while the gudgeon passes
    /// "#4A4432" to have spotted ones. The spread fills a new array at once, so the base fish's own
    /// array is left as it was.
    /// </summary>
    static Fin[] Fins(FishSpec like, string colour, string edge, string? spots = null) =>
        [.. like.Fins.Select(fin => fin with { Colour = colour, Edge = edge, Spots = spots })];

    /// <summary>
    /// Does for the paired fins what Fins does for the others, but takes no spots, so whatever else
    /// a PairedFin holds is carried over from the base. The fish passed in need not be the one the
    /// entry is built from: the bowfin starts from burbot yet takes its paired fins from pike, and
    /// so gets pike's count and placing with its own two colours.
    /// </summary>
    static PairedFin[] Paired(FishSpec like, string colour, string edge) =>
        [.. like.Paired.Select(fin => fin with { Colour = colour, Edge = edge })];

    /// <summary>
    /// Each entry must set Id, or it would keep its base's and two species would share one. Arrays
    /// are replaced whole, never merged: the crucian's single Blotch displaces all of bream's
    /// patterns, while the rudd sets no Patterns and keeps roach's. Top and Bottom are overridden
    /// separately, so the ide has its own Top over chub's Bottom. A Tail made using with keeps what
    /// it doesn't name, including Spots, unlike Fins, which resets them. The crucian mixes two
    /// bases: its body comes from bream, its fins and tail from tench.
    /// </summary>
    public static readonly FishSpec[] All =
    [
        roach with
        {
            Id = "rudd",
            Top = [.004f, .050f, .090f, .140f, .170f, .146f, .076f, .044f],
            Bottom = [.018f, .062f, .094f, .134f, .160f, .142f, .072f, .042f],
            Back = "#5A4E26",
            Flank = "#E2B04A",
            Belly = "#FFF0C4",
            Sheen = "#FFE9A0",
            Gloss = 1,
            Scales = 36,
            Fins = Fins(roach, "#C8321A", "#FF6A34"),
            Paired = Paired(roach, "#D23A1C", "#FF7C44"),
            Tail = roach.Tail with { Colour = "#B8381E", Edge = "#F0703A" },
            Iris = "#F0B43C",
            MouthTilt = .3f,
            MouthV = -.05f,
        },
        bream with
        {
            Id = "crucian",
            Top = [.006f, .062f, .112f, .172f, .200f, .172f, .092f, .054f],
            Bottom = [.020f, .066f, .104f, .146f, .166f, .150f, .086f, .050f],
            Back = "#4E4420",
            Flank = "#B08E3A",
            Belly = "#F2DC9A",
            Sheen = "#F2D27A",
            Scales = 30,
            ScaleDepth = .9f,
            Patterns = [new(Mark.Blotch, "#241C10", .8f, 1, .09f, .86f, .9f, 0, .1f)],
            Fins = Fins(tench, "#6A5226", "#9C7A3A"),
            Paired = Paired(tench, "#8E5E2A", "#C28A4A"),
            Tail = tench.Tail with { Colour = "#6A5226", Edge = "#A07E40" },
        },
        barbel with
        {
            Id = "gudgeon",
            Back = "#5E5A40",
            Flank = "#B8B08A",
            Belly = "#F6F0DC",
            Sheen = "#E8EEF0",
            Scales = 34,
            Patterns = [new(Mark.Spots, "#2A3A52", .85f, 9, .42f, .18f, .95f, -.2f, .12f)],
            Fins = Fins(barbel, "#9A8E68", "#C8BE96", "#4A4432"),
            Paired = Paired(barbel, "#A89C74", "#D0C6A0"),
            Tail = barbel.Tail with { Colour = "#9A8E68", Edge = "#C8BE96", Spots = "#4A4432" },
            Eye = .022f,
        },
        chub with
        {
            Id = "ide",
            Top = [.010f, .050f, .082f, .118f, .136f, .122f, .074f, .048f],
            Back = "#33424A",
            Flank = "#C8C09A",
            Belly = "#FBF6E2",
            Sheen = "#FFF4D0",
            Gloss = .95f,
            Scales = 54,
            Fins = Fins(chub, "#8E4638", "#D0745C"),
            Paired = Paired(chub, "#C2503A", "#F08A68"),
            Tail = chub.Tail with { Colour = "#5E4A4A", Edge = "#A87868" },
            Iris = "#E8C85A",
        },
        eel with
        {
            Id = "weatherfish",
            Top = [.012f, .028f, .038f, .044f, .048f, .046f, .038f, .024f],
            Bottom = [.016f, .030f, .038f, .044f, .048f, .044f, .036f, .024f],
            Back = "#4E3A20",
            Flank = "#B88A42",
            Belly = "#F6DC9E",
            Sheen = "#FFE2A0",
            Patterns =
            [
                new(Mark.Lines, "#2A1C10", .95f, 1, .62f, .06f, 1, -.3f, .1f),
                new(Mark.Lines, "#2A1C10", .8f, 1, .4f, .06f, 1, .3f, .6f),
                new(Mark.Spots, "#3A2816", .8f, 40, .14f, .1f, 1, -1, -.3f),
            ],
            Fins =
            [
                new(true, .60f, .70f, .045f, [.7f, 1, .9f, .6f], .3f, "#8E6A34", "#C29A58", Spots: "#3A2816"),
                new(false, .74f, .82f, .040f, [.7f, 1, .9f, .5f], .3f, "#8E6A34", "#C29A58"),
            ],
            Paired = [new(.16f, .45f, .06f, .03f, 26, "#8E6A34", "#C29A58")],
            Tail = new(.085f, .042f, .042f, -.4f, .2f, "#8E6A34", "#C29A58", "#3A2816"),
            Eye = .008f,
        },
        burbot with
        {
            Id = "bowfin",
            Top = [.016f, .046f, .062f, .080f, .086f, .082f, .064f, .040f],
            Bottom = [.026f, .054f, .066f, .080f, .084f, .078f, .060f, .038f],
            Back = "#2A3320",
            Flank = "#76803E",
            Belly = "#E6E2B4",
            Sheen = "#C8CE80",
            Scales = 56,
            ScaleDepth = .8f,
            Patterns =
            [
                new(Mark.Mottle, "#1E2614", .7f, 18, .4f, .1f, 1, -1, .5f),
                new(Mark.Blotch, "#14140C", .95f, 1, .08f, .93f, .95f, -.4f, -.2f),
            ],
            Fins =
            [
                new(true, .34f, .94f, .062f, [.7f, 1, 1, 1, 1, .95f, .8f], .3f, "#3E5A2E", "#7CA24A", Rays: 46),
                new(false, .70f, .80f, .07f, [.6f, 1, .9f, .5f], .4f, "#3E7A4E", "#6ECB7E"),
            ],
            Paired = Paired(pike, "#3E7A4E", "#6ECB7E"),
            Tail = new(.12f, .08f, .08f, -.5f, .2f, "#3E5A2E", "#8EB45A", "#1E2614"),
            Teeth = true,
        },
        pike with
        {
            Id = "tiger",
            Back = "#4A4A2A",
            Flank = "#C2B878",
            Belly = "#F8F2D8",
            Sheen = "#F0EAB8",
            Gloss = .7f,
            Patterns =
            [
                new(Mark.Bars, "#33381E", .9f, 17, .46f, .24f, .98f, -1, .7f, Wobble: .6f),
                new(Mark.Spots, "#33381E", .7f, 40, .16f, .24f, .98f, -.6f, .6f),
            ],
            Fins = Fins(pike, "#A8502E", "#E08A52", "#3A2A1C"),
            Paired = Paired(pike, "#B4583A", "#E8945E"),
            Tail = pike.Tail with { Colour = "#A04A2A", Edge = "#E08A52" },
        },
        burbot with
        {
            Id = "snakehead",
            Top = [.010f, .034f, .056f, .074f, .080f, .076f, .060f, .036f],
            Bottom = [.022f, .050f, .064f, .076f, .080f, .074f, .056f, .034f],
            Back = "#1E2026",
            Flank = "#6A6E78",
            Belly = "#E6E4DC",
            Sheen = "#C2CCDC",
            Scales = 62,
            ScaleDepth = .7f,
            Patterns =
            [
                new(Mark.Bands, "#0E1016", .9f, 9, .46f, .22f, .98f, -1, .6f, Wobble: .9f),
                new(Mark.Spots, "#F0F2F8", .8f, 34, .08f, .2f, 1, -.8f, .5f),
            ],
            Fins =
            [
                new(true, .30f, .93f, .070f, [.6f, .9f, 1, 1, 1, 1, .85f], .4f, "#2A2E38", "#7E8698", Spots: "#0E1016"),
                new(false, .50f, .92f, .056f, [.6f, .9f, 1, 1, 1, .85f], .4f, "#2A2E38", "#7E8698", Spots: "#0E1016"),
            ],
            Paired = Paired(burbot, "#3A3E48", "#8E96A8"),
            Tail = new(.12f, .075f, .075f, -.45f, .2f, "#2A2E38", "#7E8698", "#0E1016"),
            Mouth = .12f,
            Iris = "#F0A02A",
            Teeth = true,
        },
        pike with
        {
            Id = "gar",
            Top = [.010f, .014f, .020f, .052f, .076f, .080f, .070f, .044f],
            Bottom = [.014f, .020f, .028f, .056f, .072f, .074f, .064f, .040f],
            Back = "#2E3426",
            Flank = "#7E8060",
            Belly = "#ECE4C8",
            Sheen = "#DCE0C0",
            Gloss = .8f,
            Scales = 40,
            ScaleDepth = 1.2f,
            Patterns = [new(Mark.Spots, "#1C2018", .8f, 16, .24f, .6f, 1, -1, .6f)],
            Fins = Fins(pike, "#5E4A34", "#9C8258", "#1C2018"),
            Paired = Paired(pike, "#6A543A", "#A88E62"),
            Tail = pike.Tail with { Fork = -.3f, Colour = "#5E4A34", Edge = "#9C8258" },
            Gill = .33f,
            EyeU = .215f,
            Mouth = .205f,
            MouthTilt = .02f,
            Iris = "#D8C88A",
        },
    ];
}
