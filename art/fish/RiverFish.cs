namespace Tarnhook.Tools.Art.Fish;

/// <summary>The species of Amber River.</summary>
static class RiverFish
{
    public static readonly FishSpec[] All =
    [
        new("chub")
        {
            Top = [.014f, .050f, .076f, .104f, .118f, .108f, .072f, .050f],
            Bottom = [.024f, .058f, .080f, .102f, .116f, .104f, .068f, .048f],
            Back = "#3C4430",
            Flank = "#B2A876",
            Belly = "#F7F1DA",
            Sheen = "#F4EAB0",
            BackLine = -.5f,
            Gloss = .75f,
            Scales = 34,
            ScaleDepth = 1.2f,
            Fins =
            [
                new(true, .47f, .58f, .11f, [.75f, 1, .85f, .5f], .4f, "#565844", "#7E8064"),
                new(false, .73f, .83f, .09f, [.7f, 1, 1, .65f], .4f, "#B8502A", "#E07A4A"),
            ],
            Paired =
            [
                new(.25f, .66f, .12f, .055f, 28, "#B08E5A", "#D6B684"),
                new(.48f, .95f, .10f, .06f, 34, "#B8502A", "#E07A4A"),
            ],
            Tail = new(.18f, .135f, .135f, .34f, .2f, "#3E4236", "#666A54"),
            Gill = .24f,
            EyeU = .092f,
            EyeV = -.28f,
            Eye = .0165f,
            Iris = "#E2C870",
            Mouth = .075f,
            MouthTilt = .09f,
            MouthV = .05f,
        },
        new("grayling")
        {
            Top = [.006f, .034f, .062f, .098f, .118f, .106f, .064f, .040f],
            Bottom = [.016f, .044f, .064f, .090f, .106f, .096f, .058f, .038f],
            Back = "#48505A",
            Flank = "#A6AAB0",
            Belly = "#F6F3EC",
            Sheen = "#E6DDF6",
            Gloss = .8f,
            Scales = 62,
            ScaleDepth = .7f,
            Patterns =
            [
                new(Mark.Spots, "#1C2028", .85f, 26, .15f, .24f, .58f, -.8f, .15f),
                new(Mark.Lines, "#C88AA0", .35f, 6, .3f, .24f, .98f, -.8f, .7f, Wobble: .2f),
            ],
            Fins =
            [
                new(
                    true,
                    .30f,
                    .60f,
                    .20f,
                    [.72f, .92f, 1, 1, 1, .98f, .85f],
                    .42f,
                    "#5A4A72",
                    "#C2486A",
                    Rays: 20,
                    Spots: "#8E1E3E"
                ),
                new(true, .815f, .845f, .04f, [.8f, 1, .7f], 1.2f, "#5E5A6E", "#8E8AA0", Fleshy: true),
                new(false, .72f, .82f, .08f, [.7f, 1, .8f, .4f], .5f, "#8A7C8E", "#C2B4C4"),
            ],
            Paired =
            [
                new(.235f, .74f, .11f, .045f, 26, "#A69A8A", "#D6CCBA"),
                new(.48f, .95f, .10f, .055f, 32, "#9A6E86", "#D8A2B8"),
            ],
            Tail = new(.175f, .135f, .135f, .46f, .25f, "#5C566E", "#8E889E"),
            Gill = .195f,
            EyeU = .075f,
            EyeV = -.2f,
            Eye = .0175f,
            Iris = "#E2CF8A",
            Mouth = .042f,
            MouthTilt = .06f,
            MouthV = .2f,
        },
        new("barbel")
        {
            Top = [.012f, .036f, .062f, .096f, .112f, .098f, .064f, .046f],
            Bottom = [.012f, .030f, .044f, .062f, .074f, .070f, .050f, .040f],
            Back = "#5A4A24",
            Flank = "#B58E44",
            Belly = "#F6E9C4",
            Sheen = "#F7DC90",
            BackLine = -.4f,
            Gloss = .6f,
            Scales = 58,
            ScaleDepth = .6f,
            Patterns = [new(Mark.Mottle, "#4A3A1C", .3f, 34, .38f, .2f, 1, -1, .1f)],
            Fins =
            [
                new(true, .43f, .54f, .135f, [.75f, 1, .65f, .3f], .5f, "#6E5A34", "#A0824C"),
                new(false, .74f, .82f, .095f, [.7f, 1, .85f, .4f], .5f, "#C2662E", "#EE9458"),
            ],
            Paired =
            [
                new(.235f, .82f, .125f, .055f, 26, "#BE7036", "#E9A266"),
                new(.48f, .95f, .105f, .055f, 32, "#C2662E", "#EE9458"),
            ],
            Tail = new(.205f, .16f, .15f, .56f, .3f, "#8A5C30", "#CC8448"),
            Gill = .22f,
            EyeU = .095f,
            EyeV = -.42f,
            Eye = .0115f,
            Iris = "#D9B04A",
            Mouth = .048f,
            MouthTilt = .02f,
            MouthV = .72f,
            Barbels = [new(.022f, .8f, .035f, .045f), new(.06f, .9f, .045f, .05f)],
        },
        new("trout")
        {
            Top = [.008f, .046f, .074f, .104f, .124f, .116f, .076f, .050f],
            Bottom = [.020f, .052f, .074f, .098f, .116f, .108f, .070f, .048f],
            Back = "#54451F",
            Flank = "#B99638",
            Belly = "#F7E7B2",
            Sheen = "#F3D98A",
            Gloss = .5f,
            Scales = 90,
            ScaleDepth = .28f,
            Patterns =
            [
                new(Mark.Spots, "#F6E3A8", .8f, 15, .42f, .10f, .97f, -.95f, .38f),
                new(Mark.Spots, "#2A1D12", .95f, 15, .25f, .07f, .97f, -1, .38f),
                new(Mark.Spots, "#D93A1C", .95f, 9, .13f, .30f, .95f, -.25f, .30f),
            ],
            Fins =
            [
                new(true, .42f, .57f, .105f, [.75f, 1, .82f, .5f], .5f, "#8A7032", "#C4A257", Spots: "#2A1D12"),
                new(true, .815f, .845f, .045f, [.8f, 1, .7f], 1.2f, "#A2602A", "#E0572A", Fleshy: true),
                new(false, .74f, .85f, .09f, [.7f, 1, .8f, .4f], .5f, "#B08238", "#F2DDA2"),
            ],
            Paired =
            [
                new(.24f, .74f, .125f, .055f, 26, "#B98A3C", "#E6BE72"),
                new(.53f, .95f, .095f, .05f, 34, "#B98A3C", "#EFD9A0"),
            ],
            Tail = new(.15f, .115f, .115f, .12f, .1f, "#8E6A2C", "#CB9A4C", "#2A1D12"),
            Gill = .215f,
            EyeU = .078f,
            EyeV = -.25f,
            Eye = .0165f,
            Iris = "#D9A93F",
            Mouth = .095f,
            MouthTilt = .06f,
            MouthV = .12f,
        },
        new("rainbow")
        {
            Top = [.010f, .046f, .074f, .106f, .128f, .118f, .076f, .050f],
            Bottom = [.018f, .050f, .074f, .100f, .120f, .110f, .070f, .048f],
            Back = "#3D5440",
            Flank = "#B7C2B4",
            Belly = "#F6F3EA",
            Sheen = "#E7F2EE",
            Gloss = .8f,
            Scales = 96,
            ScaleDepth = .28f,
            Patterns =
            [
                new(Mark.Lines, "#E2527A", .75f, 1, .95f, .03f, .98f, -.34f, .26f, Wobble: .1f),
                new(Mark.Spots, "#1E2A22", .92f, 26, .25f, .05f, .99f, -1, .12f),
            ],
            Fins =
            [
                new(true, .42f, .57f, .105f, [.75f, 1, .82f, .5f], .5f, "#64775E", "#93A68C", Spots: "#1E2A22"),
                new(true, .815f, .845f, .042f, [.8f, 1, .7f], 1.2f, "#4E624C", "#7E927A", Fleshy: true),
                new(false, .74f, .85f, .09f, [.7f, 1, .8f, .4f], .5f, "#C6A79E", "#F2E2DA"),
            ],
            Paired =
            [
                new(.24f, .74f, .12f, .055f, 26, "#B09A92", "#E6D2C8"),
                new(.53f, .95f, .09f, .05f, 34, "#C6A79E", "#F2E2DA"),
            ],
            Tail = new(.155f, .118f, .118f, .24f, .1f, "#64775E", "#93A68C", "#1E2A22"),
            Gill = .215f,
            EyeU = .078f,
            EyeV = -.25f,
            Eye = .0165f,
            Iris = "#C9C08A",
            Mouth = .085f,
            MouthTilt = .06f,
            MouthV = .12f,
        },
        new("burbot")
        {
            Top = [.014f, .038f, .054f, .074f, .084f, .072f, .048f, .024f],
            Bottom = [.026f, .054f, .068f, .088f, .092f, .072f, .044f, .022f],
            Back = "#443820",
            Flank = "#92784A",
            Belly = "#EFE2BC",
            Sheen = "#D9C48A",
            BackLine = -.35f,
            BellyLine = .55f,
            Gloss = .35f,
            Scales = 0,
            Patterns =
            [
                new(Mark.Mottle, "#2A2012", .85f, 15, .46f, 0, 1, -1.1f, .62f, 1.2f),
                new(Mark.Mottle, "#E2C67E", .55f, 22, .36f, 0, 1, -1, .7f),
            ],
            Fins =
            [
                new(true, .35f, .43f, .052f, [.6f, 1, .85f, .4f], .4f, "#5C4A2A", "#8E7648"),
                new(
                    true,
                    .45f,
                    .975f,
                    .064f,
                    [.5f, .9f, 1, 1, 1, .95f, .75f],
                    .35f,
                    "#5C4A2A",
                    "#8E7648",
                    Rays: 42,
                    Spots: "#2A2012"
                ),
                new(false, .49f, .975f, .056f, [.5f, .9f, 1, 1, .95f, .75f], .35f, "#7A6338", "#B0945C", Rays: 36),
            ],
            Paired =
            [
                new(.235f, .45f, .105f, .065f, 20, "#6A5630", "#A08850"),
                new(.20f, .95f, .09f, .025f, 34, "#A08850", "#CDB682"),
            ],
            Tail = new(.10f, .055f, .055f, -.3f, .1f, "#54442A", "#8A7246"),
            Gill = .205f,
            EyeU = .07f,
            EyeV = -.45f,
            Eye = .0115f,
            Iris = "#C8AE6A",
            Mouth = .08f,
            MouthTilt = .05f,
            MouthV = .18f,
            Barbels = [new(.03f, .95f, .012f, .05f)],
        },
        new("asp")
        {
            Top = [.006f, .032f, .056f, .090f, .114f, .104f, .062f, .040f],
            Bottom = [.018f, .046f, .066f, .092f, .110f, .100f, .058f, .038f],
            Back = "#2E4450",
            Flank = "#B2C0C2",
            Belly = "#FBFBF7",
            Sheen = "#F0FAFA",
            BackLine = -.45f,
            Gloss = 1,
            Scales = 68,
            ScaleDepth = .45f,
            Fins =
            [
                new(true, .50f, .60f, .135f, [.8f, 1, .6f, .22f], .6f, "#3E5058", "#6A7C84"),
                new(false, .69f, .83f, .105f, [.75f, 1, .6f, .35f, .22f], .55f, "#A86A56", "#D89C86"),
            ],
            Paired =
            [
                new(.25f, .74f, .13f, .045f, 26, "#9C8E86", "#CCC0B8"),
                new(.475f, .95f, .105f, .05f, 34, "#A86A56", "#D89C86"),
            ],
            Tail = new(.215f, .165f, .175f, .66f, .4f, "#384A52", "#66787E"),
            Gill = .24f,
            EyeU = .092f,
            EyeV = -.2f,
            Eye = .0135f,
            Iris = "#E2D69A",
            Mouth = .098f,
            MouthTilt = .15f,
            MouthV = -.15f,
        },
        new("huchen")
        {
            Top = [.012f, .034f, .052f, .072f, .088f, .084f, .060f, .042f],
            Bottom = [.020f, .042f, .058f, .078f, .090f, .084f, .056f, .040f],
            Back = "#4E4230",
            Flank = "#B87E5C",
            Belly = "#F5E8D6",
            Sheen = "#F2C2A0",
            BackLine = -.42f,
            Gloss = .55f,
            Scales = 110,
            ScaleDepth = .2f,
            Patterns = [new(Mark.Spots, "#1E1710", .9f, 30, .17f, .04f, .98f, -1, .25f)],
            Fins =
            [
                new(true, .44f, .56f, .095f, [.75f, 1, .8f, .45f], .5f, "#6E5640", "#9C7C60"),
                new(true, .82f, .862f, .052f, [.8f, 1, .7f], 1.2f, "#7E5238", "#B8704A", Fleshy: true),
                new(false, .75f, .84f, .08f, [.7f, 1, .8f, .4f], .5f, "#A8603C", "#DC9468"),
            ],
            Paired =
            [
                new(.25f, .76f, .105f, .045f, 26, "#A8704C", "#D8A27C"),
                new(.55f, .95f, .08f, .045f, 32, "#A8603C", "#DC9468"),
            ],
            Tail = new(.15f, .12f, .12f, .32f, .15f, "#84543A", "#C07C54"),
            Gill = .235f,
            EyeU = .082f,
            EyeV = -.42f,
            Eye = .0115f,
            Iris = "#D8B860",
            Mouth = .118f,
            MouthTilt = .05f,
            MouthV = .1f,
            Teeth = true,
        },
        new("sturgeon")
        {
            Top = [.000f, .016f, .040f, .068f, .084f, .074f, .046f, .020f],
            Bottom = [.003f, .018f, .036f, .062f, .080f, .066f, .036f, .016f],
            Back = "#2E3A40",
            Flank = "#71807E",
            Belly = "#F6F0DE",
            Sheen = "#C9D8D2",
            BackLine = -.3f,
            BellyLine = .34f,
            Soft = .16f,
            Gloss = .45f,
            Scales = 0,
            Patterns = [new(Mark.Mottle, "#263036", .5f, 20, .4f, .02f, 1, -1, .1f, 1.4f)],
            Fins =
            [
                new(
                    true,
                    .215f,
                    .80f,
                    .030f,
                    [.7f, 1, 1, 1, 1, .9f, .6f],
                    .6f,
                    "#8E9A92",
                    "#F2ECD4",
                    Spiny: 2.2f,
                    Rays: 12
                ),
                new(true, .80f, .90f, .080f, [.6f, 1, .6f, .3f], .6f, "#4A585C", "#8C9A98"),
                new(false, .82f, .89f, .058f, [.6f, 1, .6f, .3f], .6f, "#7C8886", "#C2C8BC"),
            ],
            Paired =
            [
                new(.225f, .72f, .135f, .07f, 24, "#56656A", "#A9B4AE"),
                new(.68f, .95f, .065f, .045f, 30, "#8A9592", "#C9CEC0"),
            ],
            Tail = new(.18f, .165f, .075f, .62f, .5f, "#435156", "#7A8886"),
            Gill = .205f,
            EyeU = .105f,
            EyeV = -.26f,
            Eye = .0105f,
            Iris = "#E6C25A",
            Mouth = 0,
            Under = new(.088f, .122f, .74f, .012f),
            Armour =
            [
                new(.60f, .30f, .80f, 9, .025f, "#D0D0BC"),
                new(-.02f, .235f, .965f, 21, .030f, "#CFCDB6"),
                new(-.90f, .225f, .80f, 11, .042f, "#B4BCB0"),
            ],
            Barbels = [new(.052f, .9f, .020f, .040f), new(.062f, .9f, .022f, .042f), new(.072f, .9f, .024f, .040f)],
        },
    ];
}
