/*
 * Holds nine fish specs as plain data in one static array, each written from scratch with a
 * constructor name and an object initialiser. No code runs beyond building the array, and every
 * reader shares that one instance. Eight entries follow the same plan of body outline, colours,
 * fins, paired fins, tail and face, with optional parts left to the defaults of FishSpec. The
 * stingray departs from it by setting Ray and leaving out both kinds of fin. MarshFish takes its
 * bases from the lake and river lists, so edits here don't reach its species.
 */
namespace Tarnhook.Tools.Art.Fish;

/// <summary>The species of Coral Bay.</summary>
static class ReefFish
{
    /// <summary>
    /// The stingray's numbers don't follow the others' ranges, so don't copy them into another
    /// entry: its Gill is 9 where the rest lie between .22 and .275, its EyeV is positive where
    /// theirs is negative, its Mouth is 0, and its Top and Bottom are identical, reaching .455
    /// each. The snapper sets no Patterns and the barracuda gives no colours for its first fin and
    /// second paired fin, so all three fall back to defaults. The wrasse splits its patterns near
    /// its Gill of .27: the Waves have 0 and .26, the Bars .28 and .98, so move these together.
    /// </summary>
    public static readonly FishSpec[] All =
    [
        new("clownfish")
        {
            // Both outline lists need eight values, as in every entry. The two Bands further down
            // are a matched pair: they share the count 3 and the numbers .285 and .985, and differ
            // in colour and in .074 against .055, so a change to the shared numbers must be made
            // in both or the pale bands no longer line up with the dark ones. The grouper and the
            // stingray pair their Spots in the same way, the larger listed first: .30 then .17,
            // and .30 then .20. Most arguments are positional floats, so swapping two still
            // compiles; count places before editing.
            Top = [.010f, .072f, .120f, .166f, .190f, .172f, .104f, .074f],
            Bottom = [.026f, .080f, .122f, .160f, .180f, .160f, .098f, .070f],
            Back = "#E2570F",
            Flank = "#FF7F1E",
            Belly = "#FFB04A",
            Sheen = "#FFD08A",
            Gloss = .25f,
            Scales = 44,
            ScaleDepth = .35f,
            Patterns =
            [
                new(Mark.Bands, "#161214", 1, 3, .074f, .285f, .985f),
                new(Mark.Bands, "#FBFAF4", 1, 3, .055f, .285f, .985f),
            ],
            Fins =
            [
                new(true, .27f, .80f, .105f, [.5f, .8f, .8f, .55f, .85f, 1, .7f], .4f, "#FF7F1E", "#1A1416", Rays: 22),
                new(false, .60f, .80f, .11f, [.5f, 1, 1, .6f], .4f, "#FF7F1E", "#1A1416"),
            ],
            Paired =
            [
                new(.36f, .30f, .19f, .13f, 14, "#FF8A2A", "#1A1416"),
                new(.36f, .95f, .15f, .08f, 42, "#FF7F1E", "#1A1416"),
            ],
            Tail = new(.22f, .15f, .15f, -.18f, .1f, "#FF8A2A", "#1A1416"),
            Gill = .27f,
            EyeU = .125f,
            EyeV = -.25f,
            Eye = .026f,
            Iris = "#E8792A",
            Mouth = .045f,
            MouthTilt = .05f,
            MouthV = .15f,
        },
        new("tang")
        {
            Top = [.006f, .086f, .150f, .216f, .238f, .206f, .096f, .044f],
            Bottom = [.030f, .094f, .146f, .206f, .230f, .200f, .094f, .042f],
            Back = "#0F2FB4",
            Flank = "#1E56E6",
            Belly = "#3A86F2",
            Sheen = "#6CB6FF",
            Gloss = .35f,
            Scales = 0,
            Patterns =
            [
                new(Mark.Lines, "#0A1038", 1, 1, .60f, .20f, .92f, -1.0f, .10f, Wobble: .2f),
                new(Mark.Bands, "#FFD21E", 1, 1, .06f, 1.0f, 1.0f),
            ],
            Fins =
            [
                new(true, .22f, .90f, .075f, [.5f, .85f, 1, 1, 1, .85f, .5f], .35f, "#1230A8", "#0A1038", Rays: 26),
                new(false, .52f, .90f, .07f, [.5f, .9f, 1, .9f, .5f], .35f, "#1A48D0", "#0A1038", Rays: 18),
            ],
            Paired = [new(.30f, .10f, .14f, .075f, 10, "#1E56E6", "#FFD21E")],
            Tail = new(.21f, .18f, .18f, .22f, .2f, "#FFC81A", "#FFE25A"),
            Gill = .22f,
            EyeU = .115f,
            EyeV = -.28f,
            Eye = .02f,
            Iris = "#24386E",
            Mouth = .025f,
            MouthTilt = .06f,
            MouthV = .2f,
        },
        new("angelfish")
        {
            Top = [.006f, .080f, .146f, .226f, .268f, .252f, .140f, .060f],
            Bottom = [.024f, .084f, .142f, .214f, .258f, .244f, .134f, .056f],
            Back = "#14389A",
            Flank = "#1B50BE",
            Belly = "#2766CC",
            Sheen = "#7CC4FF",
            Gloss = .35f,
            Scales = 0,
            Patterns =
            [
                new(Mark.Lines, "#FFD02A", 1, 13, .42f, .24f, .97f, -1.1f, 1.1f, Wobble: .5f),
                new(Mark.Bands, "#0A1440", 1, 2, .042f, .125f, .285f),
                new(Mark.Bands, "#BFE4F4", .95f, 1, .045f, .015f, .015f),
            ],
            Fins =
            [
                new(true, .24f, .93f, .105f, [.3f, .5f, .6f, .7f, .85f, 1, .75f], .5f, "#16409E", "#5CB8F0", Rays: 26),
                new(false, .52f, .92f, .105f, [.4f, .6f, .75f, 1, .75f], .5f, "#0E2266", "#3E8ED8", Rays: 20),
            ],
            Paired =
            [
                new(.32f, .25f, .15f, .085f, 14, "#E9B82A", "#FFE27A"),
                new(.36f, .95f, .15f, .05f, 44, "#16409E", "#5CB8F0"),
            ],
            Tail = new(.19f, .135f, .135f, -.12f, .1f, "#F2B81A", "#FFE05A"),
            Gill = .25f,
            EyeU = .125f,
            EyeV = -.24f,
            Eye = .019f,
            Iris = "#3A2A14",
            Mouth = .028f,
            MouthTilt = .05f,
            MouthV = .2f,
        },
        new("grouper")
        {
            Top = [.006f, .052f, .088f, .136f, .166f, .146f, .090f, .062f],
            Bottom = [.034f, .084f, .108f, .134f, .148f, .136f, .084f, .058f],
            Back = "#8E1F1C",
            Flank = "#D8432C",
            Belly = "#F59A6A",
            Sheen = "#FF9C74",
            Gloss = .35f,
            Scales = 58,
            ScaleDepth = .4f,
            Patterns =
            [
                new(Mark.Spots, "#123E7A", .9f, 26, .30f, 0, .99f, -1, .8f),
                new(Mark.Spots, "#5CC4F0", 1, 26, .17f, 0, .99f, -1, .8f),
            ],
            Fins =
            [
                new(
                    true,
                    .27f,
                    .86f,
                    .10f,
                    [.6f, .85f, .8f, .72f, .95f, 1, .8f, .5f],
                    .35f,
                    "#A82C22",
                    "#D9583A",
                    Spiny: .5f,
                    Rays: 22,
                    Spots: "#5CC4F0"
                ),
                new(false, .66f, .82f, .10f, [.6f, 1, 1, .6f], .45f, "#A82C22", "#D9583A"),
            ],
            Paired =
            [
                new(.30f, .35f, .14f, .085f, 18, "#C23C26", "#F0784A"),
                new(.32f, .95f, .12f, .06f, 38, "#A82C22", "#D9583A"),
            ],
            Tail = new(.18f, .135f, .135f, -.14f, .1f, "#A82C22", "#D9583A", "#5CC4F0"),
            Gill = .275f,
            EyeU = .11f,
            EyeV = -.42f,
            Eye = .019f,
            Iris = "#F08A4A",
            Mouth = .105f,
            MouthTilt = .08f,
            MouthV = .1f,
        },
        new("stingray")
        {
            Ray = true,
            Top = [.0f, .17f, .27f, .375f, .455f, .40f, .20f, .045f],
            Bottom = [.0f, .17f, .27f, .375f, .455f, .40f, .20f, .045f],
            Back = "#8E7A3E",
            Flank = "#B79A52",
            Belly = "#D9C27C",
            Sheen = "#E9DCA0",
            BackLine = -.1f,
            BellyLine = .8f,
            Gloss = .2f,
            Scales = 0,
            Patterns =
            [
                new(Mark.Spots, "#153E86", .9f, 8, .30f, .02f, .98f),
                new(Mark.Spots, "#41B4F2", 1, 8, .20f, .02f, .98f),
            ],
            Tail = new(.95f, 0, 0, 0),
            Gill = 9,
            EyeU = .20f,
            EyeV = .085f,
            Eye = .022f,
            Iris = "#E9C94A",
            Mouth = 0,
        },
        new("snapper")
        {
            Top = [.004f, .060f, .104f, .156f, .178f, .150f, .080f, .050f],
            Bottom = [.030f, .068f, .086f, .108f, .122f, .112f, .066f, .046f],
            Back = "#A8281E",
            Flank = "#EE6A52",
            Belly = "#FFE0CC",
            Sheen = "#FFC8B0",
            Gloss = .6f,
            Scales = 46,
            ScaleDepth = .65f,
            Fins =
            [
                new(
                    true,
                    .28f,
                    .84f,
                    .105f,
                    [.5f, .9f, 1, .85f, .7f, .8f, .7f, .4f],
                    .3f,
                    "#C23A28",
                    "#F0705A",
                    Spiny: .7f,
                    Rays: 22
                ),
                new(false, .66f, .80f, .10f, [.6f, 1, .8f, .4f], .55f, "#D2503A", "#FF9074"),
            ],
            Paired =
            [
                new(.28f, .42f, .17f, .05f, 22, "#E0604A", "#FFA48C"),
                new(.32f, .95f, .12f, .05f, 34, "#D2503A", "#FF9074"),
            ],
            Tail = new(.20f, .155f, .155f, .40f, .3f, "#B83224", "#E85E48"),
            Gill = .255f,
            EyeU = .10f,
            EyeV = -.28f,
            Eye = .0215f,
            Iris = "#E0301E",
            Mouth = .07f,
            MouthTilt = .10f,
            MouthV = .2f,
        },
        new("barracuda")
        {
            Top = [.006f, .020f, .032f, .050f, .064f, .062f, .044f, .026f],
            Bottom = [.014f, .028f, .040f, .052f, .062f, .060f, .042f, .024f],
            Back = "#3F5560",
            Flank = "#A9BDC2",
            Belly = "#FAFBF8",
            Sheen = "#F2FCFF",
            Gloss = 1f,
            Scales = 80,
            ScaleDepth = .4f,
            Patterns =
            [
                new(Mark.Bars, "#23343E", .5f, 19, .45f, .22f, .98f, -1, -.1f),
                new(Mark.Spots, "#1A262E", .8f, 13, .17f, .55f, .97f, .1f, .7f),
            ],
            Fins =
            [
                new(true, .42f, .50f, .065f, [.8f, 1, .5f, .2f], .5f, Spiny: 1, Rays: 5),
                new(true, .69f, .79f, .085f, [.8f, 1, .55f, .3f], .6f, "#34464E", "#5A7078"),
                new(false, .69f, .78f, .08f, [.8f, 1, .55f, .3f], .6f, "#6E848C", "#A8BCC2"),
            ],
            Paired = [new(.255f, .25f, .085f, .035f, 16, "#5A7078", "#8FA6AE"), new(.38f, .95f, .06f, .03f, 30)],
            Tail = new(.17f, .135f, .135f, .5f, .35f, "#2C3C44", "#52666E"),
            Gill = .24f,
            EyeU = .115f,
            EyeV = -.4f,
            Eye = .0125f,
            Iris = "#E6E2B4",
            Mouth = .105f,
            MouthTilt = .09f,
            MouthV = .05f,
            Teeth = true,
        },
        new("trevally")
        {
            Top = [.004f, .078f, .126f, .168f, .178f, .136f, .056f, .020f],
            Bottom = [.032f, .062f, .086f, .118f, .140f, .118f, .050f, .018f],
            Back = "#3E4E58",
            Flank = "#AEBABE",
            Belly = "#F6F7F4",
            Sheen = "#EEF8FA",
            BackLine = -.42f,
            Gloss = 1,
            Scales = 110,
            ScaleDepth = .18f,
            Patterns =
            [
                new(Mark.Spots, "#1E2A30", .65f, 30, .12f, .25f, .95f, -.9f, .4f),
                new(Mark.Lines, "#5C6A70", .55f, 1, .14f, .52f, 1, -.35f, .25f, Wobble: .05f),
            ],
            Fins =
            [
                new(true, .33f, .46f, .07f, [.6f, 1, .8f, .45f], .4f, "#4A5A62", "#75868E", Spiny: .9f, Rays: 8),
                new(
                    true,
                    .50f,
                    .91f,
                    .16f,
                    [.75f, 1, .42f, .27f, .22f, .2f, .18f],
                    .7f,
                    "#46565E",
                    "#7A8A90",
                    Rays: 24
                ),
                new(false, .55f, .91f, .15f, [.75f, 1, .42f, .27f, .22f, .18f], .7f, "#6A7A80", "#A4B2B6", Rays: 22),
            ],
            Paired =
            [
                new(.28f, .28f, .27f, .05f, 22, "#4E5E66", "#8A9AA0"),
                new(.30f, .95f, .09f, .04f, 34, "#8A989E", "#C2CDD0"),
            ],
            Tail = new(.23f, .215f, .215f, .72f, .75f, "#3C4A52", "#6A7A82"),
            Gill = .26f,
            EyeU = .12f,
            EyeV = -.26f,
            Eye = .0195f,
            Iris = "#DCD8B4",
            Mouth = .085f,
            MouthTilt = .1f,
            MouthV = .2f,
        },
        new("wrasse")
        {
            Top = [.014f, .102f, .192f, .240f, .216f, .182f, .118f, .086f],
            Bottom = [.038f, .086f, .120f, .154f, .172f, .156f, .106f, .080f],
            Back = "#14605E",
            Flank = "#2FA08A",
            Belly = "#9AD6A0",
            Sheen = "#A6F2D0",
            Gloss = .45f,
            Scales = 25,
            ScaleDepth = 1.1f,
            Patterns =
            [
                new(Mark.Waves, "#F08A4A", .85f, 17, .2f, 0, .26f, -1, 1, .9f, .9f),
                new(Mark.Bars, "#0E4A56", .5f, 30, .32f, .28f, .98f, -1, .8f, Wobble: .3f),
            ],
            Fins =
            [
                new(true, .31f, .91f, .085f, [.5f, .75f, .8f, .8f, .9f, 1, .75f], .5f, "#1A6E72", "#5CC4A0", Rays: 26),
                new(false, .56f, .90f, .085f, [.5f, .8f, .9f, 1, .7f], .5f, "#1A6E72", "#5CC4A0", Rays: 18),
            ],
            Paired =
            [
                new(.30f, .30f, .15f, .095f, 16, "#2A8A80", "#8CE0B8"),
                new(.34f, .95f, .13f, .05f, 36, "#1A6E72", "#5CC4A0"),
            ],
            Tail = new(.17f, .155f, .155f, -.16f, .1f, "#1A6A70", "#6ACCA4"),
            Gill = .27f,
            EyeU = .135f,
            EyeV = -.12f,
            Eye = .0145f,
            Iris = "#F0A04A",
            Mouth = .078f,
            MouthTilt = .03f,
            MouthV = .12f,
        },
    ];
}
