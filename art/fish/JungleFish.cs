namespace Tarnhook.Tools.Art.Fish;

/// <summary>The species of Macaw Bend.</summary>
static class JungleFish
{
    public static readonly FishSpec[] All =
    [
        new("piranha")
        {
            Top = [.024f, .110f, .168f, .220f, .246f, .204f, .096f, .046f],
            Bottom = [.050f, .122f, .176f, .222f, .240f, .194f, .086f, .042f],
            Back = "#37474C",
            Flank = "#8A9C98",
            Belly = "#E0351A",
            Sheen = "#D2ECE4",
            BackLine = -.35f,
            BellyLine = .22f,
            Soft = .3f,
            Gloss = .7f,
            Scales = 70,
            ScaleDepth = .35f,
            Patterns =
            [
                new(Mark.Spots, "#DDF2E8", .65f, 34, .16f, .26f, .98f, -.8f, .4f),
                new(Mark.Spots, "#1C2A2E", .6f, 18, .2f, .3f, .95f, -.8f, .1f),
            ],
            Fins =
            [
                new(true, .48f, .65f, .125f, [.8f, 1, .75f, .45f], .5f, "#2E3C40", "#5A6A6C"),
                new(true, .80f, .84f, .04f, [.8f, 1, .7f], 1, "#2E3C40", "#5A6A6C", Fleshy: true),
                new(false, .62f, .90f, .095f, [.8f, 1, .65f, .45f, .3f], .45f, "#D23A1C", "#3A2420", Rays: 22),
            ],
            Paired =
            [
                new(.31f, .62f, .14f, .065f, 34, "#E0451E", "#FF8A50"),
                new(.48f, .95f, .07f, .045f, 36, "#D23A1C", "#FF7A44"),
            ],
            Tail = new(.18f, .165f, .165f, .34f, .2f, "#4A5654", "#1E2626"),
            Gill = .29f,
            EyeU = .135f,
            EyeV = -.22f,
            Eye = .0235f,
            Iris = "#F0A01E",
            Mouth = .088f,
            MouthTilt = .06f,
            MouthV = .22f,
            Teeth = true,
        },
        new("oscar")
        {
            Top = [.014f, .078f, .126f, .180f, .206f, .188f, .122f, .080f],
            Bottom = [.030f, .082f, .122f, .168f, .194f, .180f, .116f, .076f],
            Back = "#1E221C",
            Flank = "#3E4230",
            Belly = "#7C6A3A",
            Sheen = "#A6A06A",
            Gloss = .3f,
            Scales = 36,
            ScaleDepth = .6f,
            Patterns =
            [
                new(Mark.Mottle, "#F0661A", .95f, 13, .33f, .22f, .93f, -.75f, 1, 1.1f),
                new(Mark.Blotch, "#FF8A2A", 1, 1, .046f, .935f, 1, -.15f),
                new(Mark.Blotch, "#0E100E", 1, 1, .028f, .935f, 1, -.15f),
            ],
            Fins =
            [
                new(
                    true,
                    .25f,
                    .92f,
                    .115f,
                    [.45f, .6f, .62f, .65f, .8f, 1, .95f, .6f],
                    .5f,
                    "#23271E",
                    "#4E4A30",
                    Spiny: .25f,
                    Rays: 28
                ),
                new(false, .58f, .90f, .115f, [.45f, .7f, 1, .95f, .6f], .5f, "#23271E", "#4E4A30", Rays: 18),
            ],
            Paired =
            [
                new(.32f, .38f, .15f, .095f, 18, "#34382A", "#6A6440"),
                new(.34f, .95f, .14f, .06f, 42, "#23271E", "#4E4A30"),
            ],
            Tail = new(.20f, .15f, .15f, -.22f, .1f, "#23271E", "#544E34"),
            Gill = .275f,
            EyeU = .12f,
            EyeV = -.28f,
            Eye = .0215f,
            Iris = "#E0501E",
            Mouth = .072f,
            MouthTilt = .08f,
            MouthV = .1f,
        },
        new("arowana")
        {
            Top = [.004f, .018f, .028f, .038f, .048f, .052f, .044f, .024f],
            Bottom = [.004f, .060f, .104f, .126f, .120f, .104f, .066f, .028f],
            Back = "#4E6058",
            Flank = "#B4C2B2",
            Belly = "#F2EAD0",
            Sheen = "#F2F8EC",
            BackLine = -.75f,
            BellyLine = .7f,
            Gloss = .85f,
            Scales = 22,
            ScaleDepth = 1.15f,
            Patterns = [new(Mark.Lines, "#F09AA6", .4f, 4, .35f, .2f, .98f, -.7f, .8f, Wobble: .1f)],
            Fins =
            [
                new(true, .66f, .975f, .070f, [.5f, .9f, 1, .95f, .7f], .45f, "#8C8478", "#F0907C", Rays: 28),
                new(false, .52f, .975f, .092f, [.45f, .9f, 1, .95f, .85f, .6f], .45f, "#9C9284", "#F49C88", Rays: 36),
            ],
            Paired =
            [
                new(.225f, .80f, .22f, .060f, 24, "#B4B4A2", "#F6BCA8"),
                new(.46f, .95f, .09f, .026f, 34, "#B4B4A2", "#F6BCA8"),
            ],
            Tail = new(.095f, .068f, .068f, -.3f, .1f, "#8C8478", "#F0907C"),
            Gill = .215f,
            EyeU = .092f,
            EyeV = -.56f,
            Eye = .0165f,
            Iris = "#F2D070",
            Mouth = .092f,
            MouthTilt = .20f,
            MouthV = -.20f,
            Lips = .0055f,
            Barbels = [new(.008f, .9f, -.055f, -.012f), new(.004f, .7f, -.060f, -.024f)],
        },
        new("peacockbass")
        {
            Top = [.010f, .052f, .088f, .134f, .156f, .140f, .092f, .064f],
            Bottom = [.030f, .070f, .094f, .120f, .136f, .126f, .084f, .060f],
            Back = "#4C5420",
            Flank = "#C2A62E",
            Belly = "#F4E9BC",
            Sheen = "#F4E68A",
            BackLine = -.45f,
            BellyLine = .55f,
            Gloss = .5f,
            Scales = 62,
            ScaleDepth = .5f,
            Patterns =
            [
                new(Mark.Bands, "#23260F", .85f, 3, .040f, .36f, .80f, -1.1f, .45f),
                new(Mark.Spots, "#FFF7CE", .85f, 24, .19f, .22f, .96f, -.9f, .55f, 1.8f),
                new(Mark.Blotch, "#1A1A10", 1, 1, .030f, .95f, 1, -.25f),
            ],
            Fins =
            [
                new(
                    true,
                    .27f,
                    .56f,
                    .11f,
                    [.5f, .95f, 1, .85f, .65f, .45f],
                    .25f,
                    "#5A6A4A",
                    "#8A9A6A",
                    Spiny: .9f,
                    Rays: 13
                ),
                new(true, .57f, .84f, .115f, [.6f, .95f, 1, .85f, .6f], .5f, "#5A6E5E", "#8CA68A", Spots: "#E9F0C8"),
                new(false, .66f, .82f, .10f, [.55f, 1, 1, .65f], .5f, "#C2401E", "#F07A3E"),
            ],
            Paired =
            [
                new(.29f, .38f, .13f, .065f, 18, "#B8A040", "#E6D27C"),
                new(.31f, .95f, .12f, .055f, 38, "#C2401E", "#F07A3E"),
            ],
            Tail = new(.185f, .145f, .145f, -.08f, .1f, "#8A5A2A", "#E0602E", "#F4ECC0"),
            Gill = .265f,
            EyeU = .105f,
            EyeV = -.34f,
            Eye = .0195f,
            Iris = "#E0281A",
            Mouth = .105f,
            MouthTilt = .08f,
            MouthV = .0f,
        },
        new("payara")
        {
            Top = [.008f, .026f, .050f, .086f, .108f, .094f, .056f, .032f],
            Bottom = [.040f, .084f, .106f, .124f, .126f, .100f, .054f, .030f],
            Back = "#3C4E5E",
            Flank = "#B2BEC6",
            Belly = "#F8F9F8",
            Sheen = "#F0FAFF",
            BackLine = -.5f,
            Gloss = 1,
            Scales = 100,
            ScaleDepth = .25f,
            Patterns = [new(Mark.Blotch, "#1C242C", .85f, 1, .024f, .275f, 1, -.3f)],
            Fins =
            [
                new(true, .50f, .60f, .105f, [.8f, 1, .7f, .35f], .5f, "#5C6A74", "#93A2AC"),
                new(true, .84f, .87f, .03f, [.8f, 1, .7f], 1.2f, "#5C6A74", "#93A2AC", Fleshy: true),
                new(false, .66f, .92f, .085f, [.8f, 1, .7f, .55f, .4f], .45f, "#7E8C96", "#4A545E", Rays: 26),
            ],
            Paired =
            [
                new(.27f, .78f, .17f, .05f, 24, "#8A98A2", "#C2CED6"),
                new(.50f, .95f, .07f, .035f, 34, "#8A98A2", "#C2CED6"),
            ],
            Tail = new(.15f, .12f, .12f, .14f, .1f, "#4A5660", "#23292F"),
            Gill = .255f,
            EyeU = .10f,
            EyeV = -.3f,
            Eye = .0205f,
            Iris = "#DCD6AE",
            Mouth = .105f,
            MouthTilt = .28f,
            MouthV = -.35f,
            Teeth = true,
            Fang = .062f,
        },
        new("tambaqui")
        {
            Top = [.014f, .080f, .130f, .186f, .212f, .184f, .092f, .052f],
            Bottom = [.032f, .092f, .140f, .188f, .210f, .184f, .088f, .050f],
            Back = "#4E4C24",
            Flank = "#94883E",
            Belly = "#14160F",
            Sheen = "#DCCB7C",
            BackLine = -.5f,
            BellyLine = .14f,
            Soft = .26f,
            Gloss = .45f,
            Scales = 66,
            ScaleDepth = .5f,
            Fins =
            [
                new(true, .47f, .61f, .115f, [.8f, 1, .75f, .4f], .5f, "#2C2C1A", "#4E4C2E"),
                new(true, .80f, .85f, .045f, [.8f, 1, .8f], .9f, "#2C2C1A", "#4E4C2E", Fleshy: true),
                new(false, .68f, .85f, .10f, [.8f, 1, .8f, .5f], .45f, "#14160F", "#34342A"),
            ],
            Paired =
            [
                new(.28f, .62f, .14f, .065f, 32, "#1A1C14", "#3C3C2E"),
                new(.47f, .95f, .10f, .055f, 36, "#14160F", "#34342A"),
            ],
            Tail = new(.19f, .165f, .165f, .34f, .2f, "#181A12", "#3A3A2C"),
            Gill = .265f,
            EyeU = .11f,
            EyeV = -.16f,
            Eye = .0185f,
            Iris = "#C8A24A",
            Mouth = .058f,
            MouthTilt = .06f,
            MouthV = .1f,
        },
        new("redtail")
        {
            Top = [.022f, .054f, .078f, .100f, .106f, .086f, .052f, .032f],
            Bottom = [.032f, .062f, .080f, .096f, .100f, .078f, .046f, .030f],
            Back = "#221D1A",
            Flank = "#F0E4C0",
            Belly = "#D8CCA8",
            Sheen = "#FFF6DC",
            BackLine = -.02f,
            BellyLine = .8f,
            Soft = .14f,
            Gloss = .3f,
            Scales = 0,
            Patterns =
            [
                new(Mark.Spots, "#16120F", .9f, 36, .17f, 0, .30f, -1, .35f),
                new(Mark.Bands, "#2A2420", .9f, 2, .075f, .03f, .14f, -1.1f, .12f),
            ],
            Fins =
            [
                new(true, .34f, .44f, .12f, [.8f, 1, .7f, .35f], .55f, "#3A2A24", "#E8401A"),
                new(true, .70f, .81f, .055f, [.5f, .9f, 1, .7f], .8f, "#3A2A24", "#E8401A", Fleshy: true),
                new(false, .70f, .81f, .075f, [.7f, 1, .85f, .4f], .5f, "#B8341A", "#F0602E"),
            ],
            Paired =
            [
                new(.235f, .74f, .14f, .065f, 28, "#3A2A24", "#D8441E"),
                new(.53f, .95f, .08f, .05f, 34, "#8E3A22", "#E85A2E"),
            ],
            Tail = new(.17f, .135f, .135f, .26f, .2f, "#D2341A", "#FF6A34"),
            Gill = .235f,
            EyeU = .085f,
            EyeV = -.6f,
            Eye = .0095f,
            Iris = "#D8C08A",
            Mouth = .078f,
            MouthTilt = .02f,
            MouthV = .25f,
            Barbels = [new(.03f, .15f, .26f, .10f), new(.055f, .9f, .10f, .075f), new(.085f, .94f, .085f, .06f)],
        },
        new("piraiba")
        {
            Top = [.010f, .030f, .048f, .076f, .088f, .072f, .042f, .022f],
            Bottom = [.022f, .046f, .060f, .080f, .086f, .064f, .036f, .020f],
            Back = "#3E4E5C",
            Flank = "#8C9CA6",
            Belly = "#F6F5EF",
            Sheen = "#C8DAE2",
            BackLine = -.25f,
            BellyLine = .32f,
            Soft = .22f,
            Gloss = .4f,
            Scales = 0,
            Patterns = [new(Mark.Spots, "#2E3C48", .4f, 20, .15f, .2f, .95f, -1, -.1f)],
            Fins =
            [
                new(true, .31f, .41f, .13f, [.85f, 1, .55f, .2f], .6f, "#4A5A66", "#7A8A96"),
                new(true, .66f, .80f, .045f, [.5f, .95f, 1, .6f], .8f, "#4A5A66", "#6E7E8A", Fleshy: true),
                new(false, .69f, .79f, .075f, [.75f, 1, .7f, .3f], .5f, "#8A98A0", "#BECAD0"),
            ],
            Paired =
            [
                new(.22f, .76f, .145f, .05f, 26, "#5A6A76", "#92A2AC"),
                new(.52f, .95f, .075f, .045f, 34, "#8A98A0", "#BECAD0"),
            ],
            Tail = new(.22f, .18f, .165f, .7f, .5f, "#44545F", "#74848F"),
            Gill = .215f,
            EyeU = .085f,
            EyeV = -.6f,
            Eye = .0065f,
            Iris = "#C8C49A",
            Mouth = .062f,
            MouthTilt = .02f,
            MouthV = .3f,
            Barbels = [new(.03f, .1f, .34f, .09f), new(.05f, .9f, .07f, .05f), new(.075f, .94f, .06f, .045f)],
        },
        new("arapaima")
        {
            Top = [.006f, .022f, .036f, .062f, .082f, .086f, .062f, .032f],
            Bottom = [.018f, .036f, .050f, .070f, .086f, .084f, .056f, .030f],
            Back = "#2C3A34",
            Flank = "#6C7C66",
            Belly = "#D9D2BC",
            Sheen = "#B8CBB0",
            Gloss = .55f,
            Scales = 26,
            ScaleDepth = 1.1f,
            Patterns = [new(Mark.Mottle, "#C6261A", .9f, 24, .50f, .52f, 1.02f, -.55f, 1, 1.4f)],
            Fins =
            [
                new(true, .70f, .965f, .065f, [.5f, .95f, 1, .95f, .7f], .45f, "#3A2A26", "#7E2A20", Rays: 24),
                new(false, .73f, .965f, .06f, [.5f, .95f, 1, .95f, .7f], .45f, "#4A2A24", "#9A2C20", Rays: 22),
            ],
            Paired = [new(.23f, .70f, .10f, .045f, 26, "#4A5046", "#7C8270"), new(.60f, .95f, .05f, .03f, 30)],
            Tail = new(.075f, .062f, .062f, -.3f, .1f, "#6A241C", "#B23020"),
            Gill = .205f,
            EyeU = .065f,
            EyeV = -.3f,
            Eye = .0105f,
            Iris = "#D9A24A",
            Mouth = .05f,
            MouthTilt = -.06f,
            MouthV = .1f,
        },
    ];
}
