namespace Tarnhook.Tools.Art.Fish;

/// <summary>The species of Ember Fjord.</summary>
static class FjordFish
{
    public static readonly FishSpec[] All =
    [
        new("herring")
        {
            Top = [.006f, .034f, .058f, .084f, .098f, .086f, .046f, .026f],
            Bottom = [.014f, .046f, .070f, .098f, .112f, .096f, .046f, .024f],
            Back = "#174566",
            Flank = "#B6CDD6",
            Belly = "#FBFCFA",
            Sheen = "#F4FDFF",
            BackLine = -.3f,
            BellyLine = .4f,
            Soft = .2f,
            Gloss = 1,
            Scales = 50,
            ScaleDepth = .5f,
            Fins =
            [
                new(true, .47f, .58f, .095f, [.75f, 1, .65f, .3f], .5f, "#4A6A7C", "#86A4B2"),
                new(false, .76f, .89f, .04f, [.8f, 1, .8f, .6f], .5f, "#A9BCC4", "#DCE8EC"),
            ],
            Paired =
            [
                new(.235f, .78f, .11f, .04f, 24, "#8AA2AE", "#C2D2DA"),
                new(.52f, .95f, .065f, .035f, 32, "#A9BCC4", "#DCE8EC"),
            ],
            Tail = new(.19f, .14f, .15f, .64f, .35f, "#3E5E70", "#7A98A8"),
            Gill = .215f,
            EyeU = .08f,
            EyeV = -.18f,
            Eye = .0205f,
            Iris = "#E6E4C4",
            Mouth = .055f,
            MouthTilt = .16f,
            MouthV = -.05f,
        },
        new("mackerel")
        {
            Top = [.006f, .034f, .056f, .080f, .092f, .080f, .038f, .014f],
            Bottom = [.008f, .036f, .058f, .080f, .092f, .080f, .036f, .014f],
            Back = "#0F5A5E",
            Flank = "#9CC6C2",
            Belly = "#FBFBF6",
            Sheen = "#EFFFFA",
            BackLine = -.12f,
            BellyLine = .3f,
            Soft = .16f,
            Gloss = 1f,
            Scales = 0,
            Patterns = [new(Mark.Waves, "#0A2230", .9f, 26, .32f, .12f, .98f, -1, -.08f, .5f, .55f)],
            Fins =
            [
                new(
                    true,
                    .31f,
                    .46f,
                    .085f,
                    [.8f, 1, .65f, .35f, .15f],
                    .4f,
                    "#3E6E70",
                    "#7AA3A2",
                    Spiny: .8f,
                    Rays: 10
                ),
                new(true, .60f, .70f, .06f, [.8f, 1, .5f, .25f], .6f, "#3E6E70", "#7AA3A2"),
                new(false, .62f, .71f, .055f, [.8f, 1, .5f, .25f], .6f, "#A8BDBA", "#DCE8E4"),
            ],
            Paired = [new(.255f, .0f, .09f, .04f, 8, "#2E5C60", "#6E9A9A")],
            Finlets = true,
            Tail = new(.15f, .125f, .125f, .66f, .6f, "#2C5A5E", "#5E8C8E"),
            Gill = .235f,
            EyeU = .085f,
            EyeV = -.1f,
            Eye = .0185f,
            Iris = "#E2E6C8",
            Mouth = .075f,
            MouthTilt = .08f,
            MouthV = .1f,
        },
        new("haddock")
        {
            Top = [.008f, .042f, .072f, .106f, .118f, .096f, .048f, .022f],
            Bottom = [.022f, .052f, .078f, .104f, .110f, .086f, .042f, .020f],
            Back = "#3E3A4C",
            Flank = "#A29EAC",
            Belly = "#FAF9F6",
            Sheen = "#EFEAF6",
            BackLine = -.35f,
            BellyLine = .35f,
            Gloss = .6f,
            Scales = 0,
            Patterns =
            [
                new(Mark.Lines, "#17151F", .9f, 1, .07f, .22f, .99f, -.5f, .3f, Wobble: .2f),
                new(Mark.Blotch, "#15131C", .88f, 1, .036f, .335f, 1, -.2f),
            ],
            Fins =
            [
                new(true, .27f, .40f, .165f, [.65f, 1, .45f, .16f], .55f, "#4C4858", "#787484"),
                new(true, .44f, .65f, .085f, [.8f, 1, .7f, .45f, .25f], .5f, "#4C4858", "#787484"),
                new(true, .68f, .87f, .07f, [.8f, 1, .7f, .45f, .25f], .5f, "#4C4858", "#787484"),
                new(false, .46f, .66f, .07f, [.8f, 1, .7f, .45f, .25f], .5f, "#8E8A98", "#BDB9C6"),
                new(false, .69f, .86f, .06f, [.8f, 1, .7f, .3f], .5f, "#8E8A98", "#BDB9C6"),
            ],
            Paired =
            [
                new(.255f, .30f, .12f, .05f, 14, "#6A6676", "#9A96A6"),
                new(.235f, .95f, .075f, .03f, 30, "#9A96A6", "#C8C4D0"),
            ],
            Tail = new(.14f, .11f, .11f, .26f, .2f, "#4C4858", "#787484"),
            Gill = .235f,
            EyeU = .08f,
            EyeV = -.3f,
            Eye = .0215f,
            Iris = "#D6CFC0",
            Mouth = .058f,
            MouthTilt = .04f,
            MouthV = .38f,
            Barbels = [new(.032f, .95f, .01f, .022f)],
        },
        new("cod")
        {
            Top = [.008f, .046f, .078f, .110f, .120f, .098f, .050f, .024f],
            Bottom = [.024f, .062f, .086f, .112f, .118f, .090f, .044f, .022f],
            Back = "#5E5530",
            Flank = "#A4925A",
            Belly = "#F4F0E0",
            Sheen = "#E9DEB0",
            Gloss = .35f,
            Scales = 0,
            Patterns =
            [
                new(Mark.Spots, "#4A3A1E", .6f, 25, .34f, .08f, .97f, -1, .22f),
                new(Mark.Lines, "#F3ECD0", .8f, 1, .10f, .24f, .98f, -.55f, .35f, Wobble: .25f),
            ],
            Fins =
            [
                new(true, .28f, .42f, .105f, [.7f, 1, .6f, .3f], .5f),
                new(true, .45f, .66f, .085f, [.7f, 1, .75f, .5f, .3f], .5f),
                new(true, .69f, .87f, .07f, [.7f, 1, .75f, .5f, .3f], .5f),
                new(false, .46f, .66f, .07f, [.7f, 1, .75f, .5f, .3f], .5f),
                new(false, .70f, .86f, .06f, [.7f, 1, .7f, .3f], .5f),
            ],
            Paired = [new(.255f, .30f, .11f, .055f, 14), new(.235f, .95f, .08f, .03f, 30)],
            Tail = new(.13f, .09f, .09f, .08f, .1f),
            Gill = .235f,
            EyeU = .08f,
            EyeV = -.35f,
            Eye = .0175f,
            Iris = "#D9C98A",
            Mouth = .075f,
            MouthTilt = .06f,
            MouthV = .2f,
            Barbels = [new(.035f, .95f, .02f, .045f)],
        },
        new("saithe")
        {
            Top = [.008f, .038f, .062f, .092f, .108f, .092f, .048f, .024f],
            Bottom = [.020f, .050f, .070f, .094f, .106f, .088f, .044f, .022f],
            Back = "#16272B",
            Flank = "#74898A",
            Belly = "#F2F4EE",
            Sheen = "#D6E6E4",
            BackLine = -.1f,
            BellyLine = .45f,
            Soft = .24f,
            Gloss = .8f,
            Scales = 0,
            Patterns = [new(Mark.Lines, "#F4F6EE", .95f, 1, .07f, .22f, .99f, -.5f, .35f, Wobble: .06f)],
            Fins =
            [
                new(true, .29f, .41f, .095f, [.7f, 1, .6f, .25f], .5f, "#22363A", "#48606A"),
                new(true, .44f, .65f, .08f, [.8f, 1, .7f, .45f, .25f], .5f, "#22363A", "#48606A"),
                new(true, .69f, .86f, .065f, [.8f, 1, .7f, .4f, .2f], .5f, "#22363A", "#48606A"),
                new(false, .44f, .65f, .07f, [.8f, 1, .7f, .45f, .25f], .5f, "#5E7478", "#93A8AA"),
                new(false, .69f, .85f, .06f, [.8f, 1, .7f, .3f], .5f, "#5E7478", "#93A8AA"),
            ],
            Paired =
            [
                new(.25f, .25f, .10f, .045f, 14, "#2E4448", "#5A7278"),
                new(.245f, .95f, .055f, .025f, 30, "#8AA0A2", "#BCCCCC"),
            ],
            Tail = new(.16f, .135f, .135f, .42f, .25f, "#1E3236", "#425A62"),
            Gill = .23f,
            EyeU = .08f,
            EyeV = -.25f,
            Eye = .0175f,
            Iris = "#D6D8B8",
            Mouth = .078f,
            MouthTilt = .1f,
            MouthV = -.02f,
        },
        new("wolffish")
        {
            Top = [.034f, .080f, .106f, .120f, .112f, .086f, .050f, .024f],
            Bottom = [.044f, .086f, .102f, .112f, .104f, .076f, .042f, .022f],
            Back = "#3B4A5A",
            Flank = "#6F8090",
            Belly = "#B3BCBE",
            Sheen = "#B9CAD8",
            BackLine = -.3f,
            Gloss = .35f,
            Scales = 0,
            Patterns =
            [
                new(Mark.Bars, "#1E2833", .75f, 11, .62f, .24f, .98f, -1.1f, .75f, Wobble: .6f),
                new(Mark.Mottle, "#26323E", .45f, 30, .42f, 0, .5f, -1, .7f),
            ],
            Fins =
            [
                new(
                    true,
                    .19f,
                    .975f,
                    .088f,
                    [.6f, .9f, 1, 1, 1, .95f, .85f, .7f],
                    .35f,
                    "#3A4A5A",
                    "#5E7082",
                    Rays: 52,
                    Spots: "#1E2833"
                ),
                new(false, .46f, .975f, .052f, [.6f, .95f, 1, 1, .95f, .8f], .35f, "#56687A", "#7E8E9C", Rays: 34),
            ],
            Paired = [new(.235f, .52f, .155f, .125f, 26, "#46586A", "#75879A")],
            Tail = new(.095f, .062f, .062f, -.25f, .1f, "#3A4A5A", "#5E7082"),
            Gill = .225f,
            EyeU = .075f,
            EyeV = -.5f,
            Eye = .0125f,
            Iris = "#C9C48A",
            Mouth = .105f,
            MouthTilt = .03f,
            MouthV = .12f,
            Teeth = true,
        },
        new("salmon")
        {
            Top = [.010f, .036f, .062f, .092f, .114f, .108f, .066f, .042f],
            Bottom = [.016f, .044f, .066f, .092f, .112f, .100f, .060f, .040f],
            Back = "#2E4A5C",
            Flank = "#A9BCC6",
            Belly = "#FBFCFA",
            Sheen = "#F2FAFF",
            BackLine = -.22f,
            Soft = .3f,
            Gloss = .9f,
            Scales = 84,
            ScaleDepth = .45f,
            Patterns = [new(Mark.Spots, "#14202A", .85f, 15, .17f, .10f, .95f, -1, -.08f)],
            Fins =
            [
                new(true, .43f, .57f, .10f, [.75f, 1, .8f, .45f], .5f, "#4C6474", "#7E97A6"),
                new(true, .82f, .848f, .038f, [.8f, 1, .7f], 1.2f, "#4C6474", "#7E97A6", Fleshy: true),
                new(false, .745f, .85f, .08f, [.7f, 1, .75f, .4f], .5f, "#9DB0BA", "#D5E0E6"),
            ],
            Paired =
            [
                new(.225f, .74f, .12f, .045f, 24, "#5A7282", "#8FA6B4"),
                new(.53f, .95f, .085f, .045f, 32, "#9DB0BA", "#D5E0E6"),
            ],
            Tail = new(.165f, .13f, .13f, .34f, .2f, "#465E6E", "#6F8898"),
            Gill = .195f,
            EyeU = .072f,
            EyeV = -.2f,
            Eye = .0135f,
            Iris = "#D8D6BE",
            Mouth = .085f,
            MouthTilt = .07f,
            MouthV = .1f,
        },
        new("halibut")
        {
            Top = [.006f, .058f, .100f, .158f, .206f, .188f, .086f, .034f],
            Bottom = [.026f, .066f, .104f, .156f, .200f, .184f, .084f, .034f],
            Back = "#4A4630",
            Flank = "#6C6444",
            Belly = "#57503A",
            Sheen = "#A89C72",
            Gloss = .3f,
            Scales = 130,
            ScaleDepth = .15f,
            Patterns =
            [
                new(Mark.Mottle, "#2C2A1C", .55f, 12, .42f, .05f, 1, -1.1f, 1.1f),
                new(Mark.Spots, "#C9BE92", .6f, 16, .22f, .15f, .97f, -1, 1),
                new(Mark.Lines, "#33301F", .7f, 1, .06f, .24f, 1, -.45f, .45f, Wobble: .15f),
            ],
            Fins =
            [
                new(
                    true,
                    .10f,
                    .93f,
                    .115f,
                    [.15f, .35f, .6f, 1, .75f, .45f, .2f],
                    .35f,
                    "#4A4630",
                    "#7C7250",
                    Rays: 56
                ),
                new(false, .24f, .93f, .115f, [.2f, .5f, 1, .75f, .45f, .2f], .35f, "#4A4630", "#7C7250", Rays: 48),
            ],
            Paired = [new(.25f, .12f, .10f, .045f, 10, "#565036", "#867C58")],
            Tail = new(.17f, .15f, .15f, .2f, .25f, "#403C28", "#6C6444"),
            Gill = .225f,
            EyeU = .105f,
            EyeV = -.06f,
            OtherEye = [.085f, -.62f],
            Eye = .0145f,
            Iris = "#D9B85A",
            Mouth = .082f,
            MouthTilt = .12f,
            MouthV = .35f,
            Teeth = true,
        },
        new("greenlandshark")
        {
            Top = [.030f, .066f, .088f, .110f, .116f, .098f, .056f, .030f],
            Bottom = [.014f, .050f, .076f, .104f, .112f, .092f, .048f, .024f],
            Back = "#34383A",
            Flank = "#5A5E5C",
            Belly = "#7C7A70",
            Sheen = "#97A09C",
            Gloss = .2f,
            Scales = 0,
            Patterns =
            [
                new(Mark.Mottle, "#23272A", .5f, 15, .45f, 0, 1, -1, .9f, 1.6f),
                new(Mark.Spots, "#A9AEA4", .35f, 32, .14f, .05f, .98f, -1, .8f),
            ],
            Fins =
            [
                new(true, .42f, .50f, .058f, [.4f, .9f, 1, .4f], .8f, "#3A3E40", "#555A5A", Fleshy: true),
                new(true, .73f, .79f, .048f, [.4f, .9f, 1, .4f], .8f, "#3A3E40", "#555A5A", Fleshy: true),
            ],
            Paired =
            [
                new(.30f, .70f, .145f, .085f, 42, "#3E4244", "#626664"),
                new(.66f, .95f, .075f, .05f, 34, "#4C5050", "#6E726E"),
            ],
            Tail = new(.19f, .195f, .135f, .42f, .3f, "#34383A", "#50555A", Rays: 1),
            Gill = .245f,
            GillSlits = 5,
            EyeU = .085f,
            EyeV = -.3f,
            Eye = .0085f,
            Iris = "#A6D6C8",
            Mouth = .085f,
            MouthTilt = .02f,
            MouthV = .6f,
        },
    ];
}
