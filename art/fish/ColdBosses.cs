namespace Tarnhook.Tools.Art.Fish;

/// <summary>From lake, river and fjord.</summary>
static class ColdBosses
{
    public static readonly BossSpec[] All =
    [
        new("mossback")
        {
            Top = [.030f, .056f, .074f, .106f, .128f, .126f, .102f, .056f],
            Bottom = [.034f, .070f, .086f, .100f, .112f, .110f, .092f, .050f],
            Back = "#25351F",
            Flank = "#5C7038",
            Belly = "#D8CFA0",
            Sheen = "#B8C878",
            BackLine = -.35f,
            BellyLine = .6f,
            Gloss = .35f,
            Scales = 46,
            ScaleDepth = .9f,
            Patterns = [new(Mark.Spots, "#D9DC94", .8f, 24, .32f, .26f, .98f, -.7f, .70f, 2.1f)],
            Fins =
            [
                new(true, .75f, .93f, .17f, [.5f, .95f, 1, .7f, .8f, .4f], .7f, "#6E3F22", "#B4632A", .5f, 12),
                new(false, .77f, .92f, .14f, [.5f, 1, .8f, .9f, .4f], .7f, "#6E3F22", "#B4632A", .5f, 10),
            ],
            Paired =
            [
                new(.31f, .74f, .16f, .085f, 34, "#7A4A26", "#C07434"),
                new(.56f, .93f, .12f, .07f, 36, "#7A4A26", "#C07434"),
            ],
            Tail = new(.20f, .19f, .17f, .42f, .3f, "#5E3A20", "#B4632A"),
            Gill = .31f,
            EyeU = .135f,
            EyeV = -.58f,
            Eye = .0222f,
            Glow = "#FFC22E",
            Mouth = .175f,
            MouthTilt = .06f,
            MouthV = .05f,
            Gape = .62f,
            Bite = .042f,
            Scars = [new(.46f, -.1f, .16f, 62, 3), new(.20f, .15f, .07f, 100)],
            Growths =
            [
                new(Grown.Moss, .22f, .74f, .085f, 26, "#4E7A2C", "#77A23C", "#3A6428"),
                new(Grown.Barnacles, .30f, .68f, .011f, 9, "#C8C0A0", "#A8A488"),
            ],
            Hooks = [new(.085f, .74f, "#E0452A"), new(.145f, .62f, "#F0B429")],
        },
        new("ironplate")
        {
            Top = [.034f, .074f, .096f, .122f, .134f, .114f, .072f, .034f],
            Bottom = [.044f, .080f, .092f, .106f, .110f, .090f, .052f, .026f],
            Back = "#1E2A33",
            Flank = "#566A74",
            Belly = "#C9CEC8",
            Sheen = "#BFD4DC",
            BackLine = -.15f,
            BellyLine = .42f,
            Soft = .18f,
            Gloss = .75f,
            Scales = 0,
            Patterns = [new(Mark.Mottle, "#16202A", .6f, 22, .4f, .1f, 1, -1, .5f)],
            Fins =
            [
                new(true, .79f, .91f, .13f, [.6f, 1, .7f, .4f], .8f, "#33444E", "#7F97A2", .4f, 9),
                new(false, .81f, .90f, .10f, [.6f, 1, .7f, .4f], .8f, "#33444E", "#7F97A2"),
            ],
            Paired =
            [
                new(.26f, .78f, .19f, .08f, 24, "#3E525E", "#8AA2AC"),
                new(.66f, .95f, .10f, .055f, 30, "#3E525E", "#8AA2AC"),
            ],
            Tail = new(.22f, .24f, .11f, .62f, .6f, "#2C3C46", "#6E8894"),
            Gill = .235f,
            EyeU = .120f,
            EyeV = -.40f,
            Eye = .0190f,
            Glow = "#8FF2FF",
            Mouth = .155f,
            MouthTilt = .02f,
            MouthV = .16f,
            Gape = .52f,
            Bite = .040f,
            Barbels = [new(.085f, .80f, .06f, .095f), new(.110f, .82f, .06f, .100f), new(.135f, .84f, .06f, .085f)],
            Horns =
            [
                new(true, .13f, .060f, .05f, .9f, "#9FB2B8"),
                new(true, .21f, .085f, .06f, .8f, "#9FB2B8"),
                new(true, .30f, .100f, .065f, .8f, "#9FB2B8"),
                new(true, .40f, .100f, .065f, .8f, "#9FB2B8"),
                new(true, .50f, .090f, .06f, .8f, "#9FB2B8"),
                new(true, .60f, .075f, .055f, .8f, "#9FB2B8"),
                new(true, .69f, .055f, .05f, .8f, "#9FB2B8"),
            ],
            Armour =
            [
                new(-.12f, .27f, .96f, 13, .066f, "#8399A2"),
                new(.72f, .30f, .80f, 9, .046f, "#93A5AA"),
                new(-.70f, .02f, .20f, 3, .055f, "#7B919B"),
            ],
            Scars = [new(.19f, .1f, .10f, 70, 2, "#DCE6E8")],
        },
        new("lanternjaw")
        {
            Top = [.090f, .168f, .210f, .246f, .222f, .150f, .076f, .040f],
            Bottom = [.120f, .196f, .232f, .250f, .212f, .136f, .064f, .036f],
            Back = "#160F24",
            Flank = "#3B2C54",
            Belly = "#6B4A68",
            Sheen = "#A98CD8",
            BackLine = -.2f,
            BellyLine = .55f,
            Gloss = .3f,
            Scales = 0,
            Patterns =
            [
                new(Mark.Mottle, "#0C0816", .75f, 14, .45f, 0, 1, -1, 1),
                new(Mark.Spots, "#6FF0E0", .8f, 16, .10f, .30f, .98f, -.6f, .7f),
            ],
            Fins =
            [
                new(true, .60f, .90f, .13f, [.6f, 1, .75f, .9f, .5f], .7f, "#2A1C40", "#7A5AA8", 1, 9),
                new(false, .64f, .90f, .10f, [.6f, 1, .75f, .5f], .7f, "#2A1C40", "#7A5AA8", 1, 7),
            ],
            Paired = [new(.44f, .48f, .15f, .10f, 14, "#2A1C40", "#8464B4")],
            Tail = new(.20f, .16f, .16f, -.15f, .1f, "#2A1C40", "#8464B4"),
            Gill = .42f,
            EyeU = .165f,
            EyeV = -.60f,
            Eye = .0252f,
            Glow = "#7CFFE6",
            Mouth = .27f,
            MouthTilt = -.03f,
            MouthV = .02f,
            Gape = .66f,
            Bite = .098f,
            Horns =
            [
                new(true, .30f, .055f, .035f, .5f, "#8A6EB0"),
                new(true, .38f, .070f, .04f, .6f, "#8A6EB0"),
                new(true, .47f, .060f, .035f, .7f, "#8A6EB0"),
                new(false, .22f, .040f, .03f, .4f, "#8A6EB0"),
                new(false, .34f, .045f, .03f, .5f, "#8A6EB0"),
            ],
            Light = new(.20f, .30f, .20f, "#8CFFEA"),
            Scars = [new(.52f, .05f, .12f, 58, 2, "#B48CC8")],
        },
        new("frostfang")
        {
            Top = [.054f, .112f, .140f, .156f, .146f, .112f, .066f, .032f],
            Bottom = [.070f, .122f, .136f, .144f, .130f, .096f, .054f, .028f],
            Back = "#2C5C84",
            Flank = "#93C4DC",
            Belly = "#F2FBFF",
            Sheen = "#FFFFFF",
            BackLine = -.25f,
            BellyLine = .45f,
            Gloss = .95f,
            Scales = 0,
            Patterns =
            [
                new(Mark.Bars, "#245078", .7f, 9, .5f, .26f, .98f, -1.1f, .75f, Wobble: .7f),
                new(Mark.Mottle, "#E8FAFF", .5f, 18, .35f, 0, 1, -1, .7f),
            ],
            Fins =
            [
                new(true, .22f, .97f, .12f, [.6f, .9f, 1, .9f, 1, .9f, .85f, .6f], .55f, "#3E7CA8", "#C9F0FF", .9f, 20),
                new(false, .48f, .97f, .075f, [.6f, .95f, 1, .95f, .7f], .5f, "#5A96BC", "#D8F6FF", .8f, 14),
            ],
            Paired = [new(.28f, .5f, .20f, .16f, 26, "#4684AE", "#D0F2FF")],
            Tail = new(.14f, .10f, .10f, -.2f, .2f, "#3E7CA8", "#C9F0FF"),
            Gill = .275f,
            EyeU = .105f,
            EyeV = -.52f,
            Eye = .0234f,
            Glow = "#4FD8FF",
            Mouth = .18f,
            MouthTilt = .02f,
            MouthV = .05f,
            Gape = .56f,
            Bite = .066f,
            Growths = [new(Grown.Ice, .05f, .80f, .15f, 22, "#8AD4F2", "#B4E8FA", "#6CBCE4")],
            Scars = [new(.44f, .1f, .14f, 60, 3, "#F4FCFF")],
        },
    ];
}
