namespace Tarnhook.Tools.Art.Fish;

/// <summary>The species of Larch Lake.</summary>
static class LakeFish
{
    public static readonly FishSpec[] All =
    [
        new("roach")
        {
            Top = [.004f, .046f, .078f, .118f, .146f, .128f, .070f, .044f],
            Bottom = [.020f, .058f, .082f, .116f, .140f, .128f, .068f, .042f],
            Back = "#3A5052",
            Flank = "#B4BFB2",
            Belly = "#F8F7EC",
            Sheen = "#F2FBF4",
            BackLine = -.5f,
            Gloss = .9f,
            Scales = 42,
            ScaleDepth = .8f,
            Fins =
            [
                new(true, .47f, .60f, .125f, [.75f, 1, .7f, .35f], .5f, "#7A6A4E", "#B4835A"),
                new(false, .72f, .84f, .10f, [.7f, 1, .7f, .4f], .5f, "#C2401E", "#F0703A"),
            ],
            Paired =
            [
                new(.25f, .66f, .13f, .055f, 30, "#C28A4E", "#EDB67A"),
                new(.47f, .95f, .12f, .065f, 36, "#CC4420", "#F57C44"),
            ],
            Tail = new(.21f, .155f, .155f, .5f, .25f, "#8E6A48", "#C8784A"),
            Gill = .225f,
            EyeU = .085f,
            EyeV = -.18f,
            Eye = .021f,
            Iris = "#E0401E",
            Mouth = .032f,
            MouthTilt = .14f,
            MouthV = .12f,
        },
        new("perch")
        {
            Top = [.006f, .042f, .076f, .136f, .168f, .142f, .078f, .046f],
            Bottom = [.022f, .060f, .084f, .108f, .122f, .112f, .064f, .042f],
            Back = "#3C4A22",
            Flank = "#9AA23F",
            Belly = "#F3EBC4",
            Sheen = "#E8E49A",
            Gloss = .5f,
            Scales = 44,
            ScaleDepth = .6f,
            Patterns = [new(Mark.Bars, "#23301A", .82f, 7, .62f, .24f, .98f, -1, .58f, Wobble: .35f)],
            Fins =
            [
                new(
                    true,
                    .27f,
                    .57f,
                    .145f,
                    [.45f, .95f, 1, .9f, .72f, .5f, .28f],
                    .25f,
                    "#5F6A48",
                    "#8A9270",
                    Spiny: 1,
                    Rays: 13
                ),
                new(true, .60f, .78f, .095f, [.7f, 1, .85f, .6f, .4f], .45f, "#7A8246", "#A9AE6C"),
                new(false, .67f, .80f, .095f, [.6f, 1, .85f, .45f], .5f, "#D2401E", "#FF7A3A"),
            ],
            Paired =
            [
                new(.29f, .42f, .125f, .06f, 18, "#C69A3A", "#E9C465"),
                new(.33f, .95f, .115f, .06f, 34, "#D8431F", "#FF8040"),
            ],
            Tail = new(.17f, .13f, .13f, .35f, .15f, "#C24A22", "#FF7E40"),
            Gill = .26f,
            EyeU = .10f,
            EyeV = -.28f,
            Eye = .0185f,
            Iris = "#E5B93C",
            Mouth = .07f,
            MouthTilt = .1f,
            MouthV = .1f,
        },
        new("bream")
        {
            Top = [.004f, .050f, .096f, .176f, .236f, .176f, .084f, .048f],
            Bottom = [.020f, .062f, .096f, .146f, .188f, .180f, .082f, .044f],
            Back = "#4B4A34",
            Flank = "#A98F4E",
            Belly = "#EFE3BC",
            Sheen = "#FFF0B8",
            Gloss = .8f,
            Scales = 48,
            ScaleDepth = .7f,
            Fins =
            [
                new(true, .42f, .55f, .15f, [.7f, 1, .55f, .25f], .55f, "#4E4A3C", "#6E6854"),
                new(false, .56f, .86f, .12f, [.6f, 1, .65f, .42f, .32f, .26f], .45f, "#5C5442", "#7E745C", Rays: 24),
            ],
            Paired =
            [
                new(.25f, .62f, .15f, .06f, 32, "#7E6C44", "#A8935E"),
                new(.43f, .95f, .12f, .06f, 40, "#6E5E40", "#94805A"),
            ],
            Tail = new(.22f, .18f, .20f, .58f, .3f, "#524C3C", "#746A54"),
            Gill = .22f,
            EyeU = .075f,
            EyeV = -.2f,
            Eye = .018f,
            Iris = "#E2D6A0",
            Mouth = .03f,
            MouthTilt = .14f,
            MouthV = .2f,
        },
        new("tench")
        {
            Top = [.006f, .054f, .088f, .128f, .152f, .144f, .100f, .076f],
            Bottom = [.022f, .064f, .094f, .128f, .150f, .142f, .098f, .074f],
            Back = "#2C3A1C",
            Flank = "#72742C",
            Belly = "#DDB858",
            Sheen = "#D9CE72",
            BackLine = -.4f,
            BellyLine = .5f,
            Gloss = .5f,
            Scales = 96,
            ScaleDepth = .3f,
            Fins =
            [
                new(true, .45f, .59f, .125f, [.75f, 1, 1, .85f, .6f], .4f, "#34401E", "#5A6430"),
                new(false, .72f, .83f, .105f, [.7f, 1, 1, .7f], .4f, "#3A431F", "#626A34"),
            ],
            Paired =
            [
                new(.26f, .66f, .13f, .085f, 28, "#3E4822", "#6A7038"),
                new(.47f, .95f, .13f, .085f, 36, "#3E4822", "#6A7038"),
            ],
            Tail = new(.17f, .135f, .135f, .08f, .05f, "#34401E", "#5A6430"),
            Gill = .245f,
            EyeU = .09f,
            EyeV = -.3f,
            Eye = .0135f,
            Iris = "#E2501E",
            Mouth = .04f,
            MouthTilt = .12f,
            MouthV = .2f,
            Barbels = [new(.045f, .5f, .02f, .03f)],
        },
        new("eel")
        {
            Top = [.006f, .016f, .022f, .030f, .034f, .032f, .024f, .006f],
            Bottom = [.010f, .018f, .024f, .030f, .034f, .030f, .022f, .006f],
            Back = "#2F3622",
            Flank = "#6C6A34",
            Belly = "#EADF9C",
            Sheen = "#CFC77A",
            Gloss = .6f,
            Scales = 0,
            BellyLine = .35f,
            Fins =
            [
                new(true, .30f, 1f, .022f, [.2f, .8f, 1, 1, 1, 1, .9f], .5f, "#4E5030", "#7C7A44", Rays: 60),
                new(false, .42f, 1f, .020f, [.2f, .8f, 1, 1, 1, 1, .9f], .5f, "#8C8448", "#C7BC72", Rays: 54),
            ],
            Paired = [new(.135f, .25f, .04f, .026f, 20, "#5B5A34", "#8C894E")],
            Tail = new(.045f, .022f, .022f, -.5f, .1f, "#56562F", "#8C894E"),
            Curl = .075f,
            Gill = .125f,
            EyeU = .030f,
            EyeV = -.3f,
            Eye = .0062f,
            Iris = "#D9B24A",
            Mouth = .038f,
            MouthTilt = .05f,
            MouthV = .1f,
        },
        new("zander")
        {
            Top = [.008f, .032f, .054f, .090f, .112f, .104f, .066f, .040f],
            Bottom = [.016f, .042f, .060f, .078f, .090f, .088f, .058f, .036f],
            Back = "#4A5238",
            Flank = "#A5A677",
            Belly = "#F4F1DE",
            Sheen = "#EDEBC0",
            Gloss = .65f,
            Scales = 72,
            ScaleDepth = .45f,
            Patterns =
            [
                new(Mark.Bars, "#2E3524", .55f, 9, .6f, .24f, .98f, -1, .05f, Wobble: .6f),
                new(Mark.Mottle, "#2E3524", .3f, 30, .4f, .2f, 1, -1, .1f),
            ],
            Fins =
            [
                new(
                    true,
                    .29f,
                    .53f,
                    .115f,
                    [.6f, 1, .95f, .8f, .55f, .25f],
                    .2f,
                    "#767A58",
                    "#A6A884",
                    Spiny: 1,
                    Rays: 12,
                    Spots: "#2E3524"
                ),
                new(true, .56f, .78f, .10f, [.75f, 1, .85f, .6f, .4f], .45f, "#7C7F5C", "#AEB08C", Spots: "#2E3524"),
                new(false, .64f, .77f, .085f, [.6f, 1, .8f, .4f], .5f, "#B9B48C", "#E4DFC0"),
            ],
            Paired =
            [
                new(.275f, .45f, .11f, .05f, 20, "#A9A57C", "#D4D0A8"),
                new(.30f, .95f, .10f, .045f, 32, "#B9B48C", "#E4DFC0"),
            ],
            Tail = new(.17f, .125f, .125f, .38f, .15f, "#7C7F5C", "#A6A884", "#2E3524"),
            Gill = .25f,
            EyeU = .085f,
            EyeV = -.3f,
            Eye = .018f,
            Iris = "#C8D0B8",
            Mouth = .09f,
            MouthTilt = .08f,
            MouthV = .08f,
            Teeth = true,
        },
        new("carp")
        {
            Top = [.004f, .058f, .098f, .150f, .182f, .165f, .098f, .062f],
            Bottom = [.030f, .074f, .098f, .120f, .136f, .128f, .084f, .058f],
            Back = "#5A4420",
            Flank = "#B5822F",
            Belly = "#F0D58A",
            Sheen = "#FFE6A0",
            Gloss = .6f,
            Scales = 30,
            ScaleDepth = 1f,
            Fins =
            [
                new(
                    true,
                    .36f,
                    .76f,
                    .115f,
                    [.75f, 1, .78f, .62f, .55f, .5f, .42f],
                    .45f,
                    "#6B5226",
                    "#9A7A3E",
                    Rays: 20
                ),
                new(false, .76f, .87f, .105f, [.7f, 1, .7f, .35f], .5f, "#A4602A", "#D9833C"),
            ],
            Paired =
            [
                new(.27f, .78f, .13f, .07f, 30, "#B0702C", "#E09A4A"),
                new(.46f, .95f, .11f, .065f, 36, "#B0702C", "#E09A4A"),
            ],
            Tail = new(.21f, .165f, .165f, .48f, .25f, "#8E5F28", "#D98A3E"),
            Gill = .25f,
            EyeU = .105f,
            EyeV = -.22f,
            Eye = .0155f,
            Iris = "#D9A93F",
            Mouth = .035f,
            MouthTilt = .16f,
            MouthV = .25f,
            Barbels = [new(.035f, .55f, .05f, .05f), new(.02f, .4f, .03f, .03f)],
        },
        new("pike")
        {
            Top = [.008f, .020f, .034f, .064f, .086f, .090f, .082f, .040f],
            Bottom = [.016f, .032f, .046f, .062f, .074f, .078f, .074f, .036f],
            Back = "#3E4E2A",
            Flank = "#6F8240",
            Belly = "#E9E3BE",
            Sheen = "#C9CF7A",
            BackLine = -.5f,
            BellyLine = .62f,
            Gloss = .45f,
            Scales = 74,
            ScaleDepth = .45f,
            Patterns =
            [
                new(Mark.Spots, "#E9E4A6", .85f, 36, .30f, .20f, .98f, -.82f, .70f, 2.3f),
                new(Mark.Waves, "#E3DE9C", .5f, 18, .16f, .04f, .22f, -.4f, .6f, .8f, .6f),
            ],
            Fins =
            [
                new(true, .78f, .93f, .115f, [.55f, .95f, 1, .8f, .45f], .6f, "#8A5A32", "#C98A45", Spots: "#3A2A1C"),
                new(false, .79f, .92f, .095f, [.5f, 1, .95f, .5f], .65f, "#94602F", "#D3904A", Spots: "#3A2A1C"),
            ],
            Paired =
            [
                new(.27f, .74f, .11f, .055f, 32, "#A2713C", "#D8A25C"),
                new(.56f, .93f, .09f, .05f, 34, "#9A6A36", "#D59A52"),
            ],
            Tail = new(.17f, .115f, .115f, .42f, .2f, "#7E5A30", "#C98A45", "#33261A"),
            Gill = .275f,
            EyeU = .132f,
            EyeV = -.55f,
            Eye = .0125f,
            Iris = "#E8C542",
            Mouth = .118f,
            MouthTilt = .10f,
            MouthV = .10f,
            Teeth = true,
        },
        new("catfish")
        {
            Top = [.002f, .038f, .056f, .076f, .088f, .074f, .046f, .022f],
            Bottom = [.006f, .064f, .086f, .112f, .116f, .076f, .044f, .020f],
            Back = "#23261F",
            Flank = "#7C7A50",
            Belly = "#EEE4C2",
            Sheen = "#B9BE96",
            BackLine = -.4f,
            BellyLine = .5f,
            Gloss = .55f,
            Scales = 0,
            Patterns =
            [
                new(Mark.Mottle, "#20231A", .7f, 13, .50f, .16f, 1, -1, .5f, 1.5f),
                new(Mark.Mottle, "#A8A673", .5f, 22, .38f, .1f, 1, -.6f, .6f, 1.3f),
            ],
            Fins =
            [
                new(true, .29f, .335f, .066f, [.7f, 1, .8f, .5f], .6f, "#3E4030", "#7E7C5A"),
                new(false, .43f, .985f, .058f, [.5f, .9f, 1, 1, .95f, .85f, .6f], .35f, "#4E4E3A", "#8E8C66", Rays: 46),
            ],
            Paired =
            [
                new(.215f, .66f, .125f, .08f, 30, "#4A4A38", "#8A8862"),
                new(.40f, .95f, .07f, .045f, 32, "#4A4A38", "#8A8862"),
            ],
            Tail = new(.095f, .062f, .062f, -.25f, .1f, "#45452F", "#807E58"),
            Gill = .205f,
            EyeU = .098f,
            EyeV = -.56f,
            Eye = .0115f,
            Iris = "#E0C468",
            Mouth = .110f,
            MouthTilt = .09f,
            MouthV = .02f,
            Lips = .0048f,
            Barbels = [new(.080f, .84f, .10f, .070f), new(.110f, .88f, .10f, .055f), new(.088f, -.22f, .56f, .165f)],
        },
    ];
}
