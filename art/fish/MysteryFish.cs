/*
 * Holds six fish specs written out in full, with no base species to copy from, as one static array
 * built when the class is first initialised. Each entry passes a name to the constructor and sets
 * the rest through an object initialiser, so a property that is left out keeps the default
 * FishSpec gives it. The entries don't refer to one another, so one can be changed without
 * touching the rest. Nothing in the data ties a fish to a water or a lure, so that pairing can't
 * be changed from here.
 */
namespace Tarnhook.Tools.Art.Fish;

/// <summary>One for each water, which bites on nothing but its own lure.</summary>
static class MysteryFish
{
    /// <summary>
    /// Several values move together. In every entry EyeU and Mouth are smaller than Gill, and the
    /// first number of each paired fin is larger than it: the oarfish has EyeU .036, Mouth .022,
    /// Gill .095 and paired fins at .105 and .115. When Gill moves, check the others. The four fish
    /// with Scales at 0 set no ScaleDepth. Some properties appear where the body plan calls for
    /// them: Curl on the oarfish and electric eel, Bill on the paddlefish alone, Barbels on the koi
    /// alone. Array order is kept, so readers see patterns and fins in the order written.
    /// </summary>
    public static readonly FishSpec[] All =
    [
        new("koi")
        {
            // Top and Bottom hold eight values each, here and in every other entry, so keep both
            // lists at that length when reshaping a fish. They are set independently, which lets
            // back and belly differ: the koi is largest at the fifth value, .168 above and .134
            // below, .302 together, against .618 for the opah and .088 for the oarfish at its
            // fourth. Inside a fin the bracketed list may have any of several lengths, but its
            // highest value is 1 in each case, so it gives proportions, and the number before it
            // can change without retyping the list.
            Top = [.004f, .054f, .092f, .140f, .168f, .152f, .092f, .058f],
            Bottom = [.028f, .070f, .094f, .118f, .134f, .124f, .080f, .054f],
            Back = "#F4E9DC",
            Flank = "#FFF9F0",
            Belly = "#FFFFFF",
            Sheen = "#FFF3D8",
            Gloss = .7f,
            Scales = 34,
            ScaleDepth = .6f,
            Patterns =
            [
                new(Mark.Mottle, "#E8431C", 1, 7, .52f, .0f, .98f, -1.1f, .25f, 1.5f),
                new(Mark.Spots, "#1A1420", .92f, 7, .30f, .28f, .98f, -1, .2f, 1.6f),
            ],
            Fins =
            [
                new(
                    true,
                    .36f,
                    .74f,
                    .13f,
                    [.75f, 1, .82f, .66f, .58f, .5f, .42f],
                    .5f,
                    "#F2D9C4",
                    "#FFFFFF",
                    Rays: 20,
                    Spots: "#E8431C"
                ),
                new(false, .76f, .87f, .125f, [.7f, 1, .8f, .4f], .6f, "#F2D9C4", "#FFFFFF"),
            ],
            Paired =
            [
                new(.27f, .72f, .17f, .09f, 28, "#F6E3D2", "#FFFFFF"),
                new(.46f, .95f, .14f, .075f, 36, "#F6E3D2", "#FFFFFF"),
            ],
            Tail = new(.27f, .20f, .20f, .46f, .25f, "#F2D9C4", "#FFFFFF", "#E8431C"),
            Gill = .25f,
            EyeU = .105f,
            EyeV = -.22f,
            Eye = .0155f,
            Iris = "#E9C46A",
            Mouth = .035f,
            MouthTilt = .16f,
            MouthV = .25f,
            Barbels = [new(.035f, .55f, .05f, .05f), new(.02f, .4f, .03f, .03f)],
        },
        new("coelacanth")
        {
            Top = [.010f, .052f, .084f, .116f, .132f, .124f, .104f, .076f],
            Bottom = [.030f, .072f, .094f, .118f, .130f, .118f, .092f, .070f],
            Back = "#16264E",
            Flank = "#2C4C8A",
            Belly = "#5A7CB4",
            Sheen = "#8CB4F0",
            Gloss = .35f,
            Scales = 28,
            ScaleDepth = 1.1f,
            Patterns = [new(Mark.Spots, "#DDE9F6", .88f, 17, .30f, .02f, 1, -.95f, .95f, 1.3f, .8f)],
            Fins =
            [
                new(true, .33f, .43f, .115f, [.7f, 1, .8f, .45f], .5f, "#1E3464", "#5478B8", Spiny: .6f, Rays: 8),
                new(true, .66f, .76f, .12f, [.5f, .9f, 1, .6f], .7f, "#1E3464", "#5478B8", Fleshy: true),
                new(false, .68f, .78f, .12f, [.5f, .9f, 1, .6f], .7f, "#1E3464", "#5478B8", Fleshy: true),
            ],
            Paired =
            [
                new(.28f, .42f, .17f, .075f, 34, "#1E3464", "#5478B8"),
                new(.50f, .95f, .13f, .065f, 44, "#1E3464", "#5478B8"),
            ],
            Tail = new(.20f, .125f, .125f, -.55f, .1f, "#1E3464", "#5478B8", "#DDE9F6", 26),
            Gill = .265f,
            EyeU = .085f,
            EyeV = -.28f,
            Eye = .0195f,
            Iris = "#9CF0D0",
            Mouth = .085f,
            MouthTilt = .02f,
            MouthV = .2f,
        },
        new("oarfish")
        {
            Top = [.018f, .036f, .042f, .044f, .042f, .036f, .026f, .008f],
            Bottom = [.020f, .036f, .042f, .044f, .042f, .036f, .026f, .008f],
            Back = "#8EA6BC",
            Flank = "#DCE8F0",
            Belly = "#F6FAFC",
            Sheen = "#FFFFFF",
            Gloss = 1,
            Scales = 0,
            Patterns =
            [
                new(Mark.Waves, "#3E5A78", .55f, 22, .24f, .10f, .99f, -.9f, .6f, .5f, .6f),
                new(Mark.Spots, "#28405E", .7f, 34, .12f, .10f, .97f, -.7f, .6f),
            ],
            Fins =
            [
                new(true, .035f, .085f, .20f, [.55f, 1, .9f, .5f], .7f, "#D2261C", "#FF7A5A", Spiny: 2.4f, Rays: 6),
                new(true, .07f, .99f, .036f, [1, .9f, .85f, .85f, .8f, .7f, .5f], .4f, "#D2261C", "#FF8A6A", Rays: 80),
            ],
            Paired =
            [
                new(.105f, .25f, .04f, .02f, 20, "#D2261C", "#FF8A6A"),
                new(.115f, .95f, .24f, .008f, 52, "#D2261C", "#FF8A6A"),
            ],
            Tail = new(.03f, .014f, .014f, -.3f, .1f, "#D2261C", "#FF8A6A"),
            Curl = .062f,
            Gill = .095f,
            EyeU = .036f,
            EyeV = -.12f,
            Eye = .0115f,
            Iris = "#F4F0DC",
            Mouth = .022f,
            MouthTilt = .5f,
            MouthV = .2f,
        },
        new("paddlefish")
        {
            Top = [.014f, .046f, .070f, .092f, .098f, .078f, .044f, .022f],
            Bottom = [.018f, .050f, .070f, .084f, .088f, .068f, .036f, .018f],
            Back = "#3C4A52",
            Flank = "#7C8C92",
            Belly = "#F0EEE6",
            Sheen = "#D6E4E8",
            BackLine = -.2f,
            BellyLine = .36f,
            Soft = .22f,
            Gloss = .45f,
            Scales = 0,
            Patterns = [new(Mark.Spots, "#26323A", .5f, 40, .13f, .02f, .95f, -1, .1f, 1.2f)],
            Fins =
            [
                new(true, .62f, .76f, .10f, [.6f, 1, .6f, .25f], .6f, "#4A5A62", "#8E9EA4"),
                new(false, .66f, .79f, .085f, [.6f, 1, .6f, .25f], .6f, "#5E6E76", "#A4B2B6"),
            ],
            Paired =
            [
                new(.33f, .80f, .11f, .05f, 30, "#5E6E76", "#A4B2B6"),
                new(.55f, .95f, .08f, .045f, 36, "#5E6E76", "#A4B2B6"),
            ],
            Tail = new(.19f, .18f, .12f, .66f, .5f, "#44545C", "#8292A0"),
            Bill = .36f,
            Gill = .315f,
            EyeU = .045f,
            EyeV = -.05f,
            Eye = .0085f,
            Iris = "#E6D8A0",
            Mouth = .16f,
            MouthTilt = .12f,
            MouthV = .5f,
        },
        new("electriceel")
        {
            Top = [.014f, .030f, .038f, .042f, .042f, .038f, .028f, .006f],
            Bottom = [.018f, .034f, .044f, .050f, .050f, .044f, .032f, .006f],
            Back = "#241A16",
            Flank = "#4A3628",
            Belly = "#E8722A",
            Sheen = "#C89A6A",
            BackLine = -.1f,
            BellyLine = .28f,
            Soft = .3f,
            Gloss = .75f,
            Scales = 0,
            Patterns =
            [
                new(Mark.Lines, "#8CF4FF", .85f, 1, .10f, .16f, .97f, -.15f, .2f, Wobble: 1.2f),
                new(Mark.Spots, "#BFFBFF", .8f, 26, .10f, .18f, .95f, -.5f, .1f),
            ],
            Fins = [new(false, .20f, 1f, .052f, [.4f, 1, 1, 1, 1, 1, .8f], .4f, "#3A2A22", "#8A5A3A", Rays: 70)],
            Paired = [new(.145f, .25f, .045f, .035f, 22, "#3A2A22", "#8A5A3A")],
            Tail = new(.03f, .02f, .02f, -.5f, .1f, "#3A2A22", "#8A5A3A"),
            Curl = .07f,
            Gill = .13f,
            EyeU = .034f,
            EyeV = -.35f,
            Eye = .0065f,
            Iris = "#9CF4FF",
            Mouth = .05f,
            MouthTilt = .06f,
            MouthV = .1f,
        },
        new("opah")
        {
            Top = [.014f, .100f, .172f, .262f, .312f, .262f, .118f, .040f],
            Bottom = [.020f, .092f, .160f, .250f, .306f, .262f, .114f, .036f],
            Back = "#27407E",
            Flank = "#D4606A",
            Belly = "#F4A48C",
            Sheen = "#FFD8E4",
            BackLine = -.55f,
            BellyLine = .5f,
            Soft = .5f,
            Gloss = .8f,
            Scales = 0,
            Patterns = [new(Mark.Spots, "#FFFFFF", .92f, 17, .26f, .10f, .96f, -1, 1)],
            Fins =
            [
                new(true, .30f, .92f, .14f, [.5f, 1, .5f, .3f, .24f, .24f, .3f], .7f, "#E0281C", "#FF7A4A", Rays: 40),
                new(false, .52f, .92f, .06f, [.6f, 1, .9f, .9f, .7f], .5f, "#E0281C", "#FF7A4A", Rays: 26),
            ],
            Paired =
            [
                new(.33f, .05f, .22f, .06f, 4, "#E0281C", "#FF7A4A"),
                new(.42f, .95f, .22f, .045f, 40, "#E0281C", "#FF7A4A"),
            ],
            Tail = new(.19f, .19f, .19f, .62f, .7f, "#E0281C", "#FF7A4A"),
            Gill = .26f,
            EyeU = .13f,
            EyeV = -.12f,
            Eye = .026f,
            Iris = "#FFC23C",
            Mouth = .045f,
            MouthTilt = .1f,
            MouthV = .12f,
        },
    ];
}
