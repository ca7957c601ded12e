namespace Tarnhook.Tools.Art.Fish;

/// <summary>From where no ground can be seen.</summary>
static class SeaBosses
{
    public static readonly BossSpec[] All =
    [
        new("stormbill")
        {
            Top = [.014f, .062f, .096f, .132f, .138f, .106f, .052f, .018f],
            Bottom = [.018f, .058f, .084f, .110f, .116f, .092f, .044f, .018f],
            Back = "#0B1030",
            Flank = "#2C4A94",
            Belly = "#D4E0F4",
            Sheen = "#A8D0FF",
            BackLine = -.02f,
            BellyLine = .40f,
            Soft = .22f,
            Gloss = .95f,
            Scales = 0,
            Patterns = [new(Mark.Mottle, "#070A20", .6f, 16, .4f, .1f, 1, -1, .3f)],
            Fins =
            [
                new(
                    true,
                    .15f,
                    .80f,
                    .32f,
                    [.3f, .85f, 1, .7f, .85f, .55f, .6f, .35f, .25f],
                    .55f,
                    "#0E1A4A",
                    "#5A9AF0",
                    1,
                    15
                ),
                new(false, .62f, .76f, .14f, [.6f, 1, .5f, .2f], .8f, "#0E1A4A", "#4A84D8"),
            ],
            Paired =
            [
                new(.25f, .45f, .24f, .055f, 24, "#0E1A4A", "#4A84D8"),
                new(.29f, .95f, .17f, .018f, 22, "#0E1A4A", "#4A84D8"),
            ],
            Tail = new(.22f, .30f, .30f, .80f, 1f, "#0B1438", "#3E74C8"),
            Bill = .30f,
            Gill = .215f,
            EyeU = .088f,
            EyeV = -.14f,
            Eye = .0222f,
            Glow = "#9CE8FF",
            Mouth = .12f,
            MouthTilt = .06f,
            MouthV = .32f,
            Veins =
            [
                new("#8CE0FF", .0065f, .24f, -.45f, .32f, -.1f, .30f, -.25f, .42f, .1f, .40f, -.1f, .54f, .2f),
                new("#8CE0FF", .005f, .50f, -.6f, .58f, -.3f, .56f, -.45f, .68f, -.1f, .66f, -.3f, .82f, .05f),
                new("#C8F4FF", .004f, .32f, -.1f, .36f, .3f, .35f, .2f, .42f, .5f),
            ],
            Scars = [new(.17f, .2f, .08f, 70, 2, "#E4ECFF")],
        },
        new("palewidow")
        {
            Top = [.040f, .066f, .074f, .082f, .084f, .074f, .054f, .026f],
            Bottom = [.050f, .072f, .074f, .080f, .078f, .068f, .048f, .024f],
            Back = "#5A5E74",
            Flank = "#C8C8D8",
            Belly = "#FBF6F4",
            Sheen = "#FFFFFF",
            BackLine = -.4f,
            BellyLine = .5f,
            Gloss = .7f,
            Scales = 0,
            Patterns =
            [
                new(Mark.Mottle, "#3A3550", .85f, 13, .42f, .05f, 1, -1, .9f, .8f),
                new(Mark.Spots, "#7A1E3A", .9f, 22, .15f, .05f, 1, -1, .9f),
            ],
            Fins =
            [
                new(true, .17f, 1, .075f, [.5f, .9f, 1, 1, .9f, .7f], .5f, "#4A3E5A", "#C23A5E", .5f, 34),
                new(false, .44f, 1, .045f, [.5f, .9f, 1, .9f, .7f], .5f, "#4A3E5A", "#C23A5E", .5f, 24),
            ],
            Paired = [],
            Tail = new(.07f, .035f, .035f, -.4f, .6f, "#4A3E5A", "#C23A5E"),
            Gill = .21f,
            EyeU = .085f,
            EyeV = -.44f,
            Eye = .0174f,
            Glow = "#FF4A6A",
            Mouth = .155f,
            MouthTilt = .02f,
            MouthV = .0f,
            Gape = .78f,
            Bite = .045f,
            Curl = .085f,
            Scars = [new(.34f, .0f, .11f, 60, 2, "#8A4A5E")],
        },
        new("oldsaw")
        {
            Top = [.034f, .068f, .096f, .134f, .152f, .124f, .060f, .026f],
            Bottom = [.034f, .058f, .088f, .122f, .136f, .108f, .050f, .022f],
            Back = "#232B32",
            Flank = "#4A5760",
            Belly = "#DCDDD6",
            Sheen = "#A9BCC6",
            BackLine = -.1f,
            BellyLine = .30f,
            Soft = .08f,
            Gloss = .35f,
            Scales = 0,
            Patterns = [new(Mark.Mottle, "#171D22", .6f, 12, .38f, .05f, 1, -1, .25f)],
            Fins =
            [
                new(true, .36f, .52f, .175f, [1], .4f, "#2E3840", "#55646E", Fleshy: true),
                new(true, .79f, .835f, .040f, [1], .8f, "#2E3840", "#55646E", Fleshy: true),
                new(false, .80f, .845f, .040f, [1], .8f, "#4A5860", "#7A868E", Fleshy: true),
            ],
            Paired =
            [
                new(.335f, .52f, .29f, .15f, 46, "#39454D", "#66747D"),
                new(.67f, .95f, .10f, .06f, 36, "#66747D", "#98A4AA"),
            ],
            Tail = new(.23f, .27f, .20f, .66f, .7f, "#3C4850", "#56646E", Rays: 1),
            Gill = .265f,
            GillSlits = 5,
            EyeU = .115f,
            EyeV = -.42f,
            Eye = .0162f,
            Glow = "#FF3A2A",
            Mouth = 0,
            Under = new(.045f, .190f, .30f, .052f, .030f),
            Saw = new(.30f, .070f, 8, "#A9B6BE"),
            Scars =
            [
                new(.47f, -.25f, .22f, 58, 4, "#C8A8A0"),
                new(.17f, -.25f, .13f, 110, 1, "#E0C0B4"),
                new(.72f, -.1f, .10f, 70, 2, "#C8A8A0"),
            ],
            Growths = [new(Grown.Barnacles, .12f, .66f, .010f, 14, "#C8C4B4", "#A8A898")],
            Hooks = [new(.205f, .72f, "#F0B429")],
        },
        new("nightwhale")
        {
            Top = [.070f, .136f, .166f, .186f, .174f, .126f, .064f, .030f],
            Bottom = [.092f, .152f, .172f, .180f, .158f, .110f, .052f, .026f],
            Back = "#05061A",
            Flank = "#15184A",
            Belly = "#3C3A92",
            Sheen = "#8A8CFF",
            BackLine = -.1f,
            BellyLine = .5f,
            Gloss = .8f,
            Scales = 0,
            Patterns =
            [
                new(Mark.Spots, "#F4F0FF", 1, 26, .09f, .05f, .99f, -1, .8f),
                new(Mark.Mottle, "#5A4AD0", .65f, 7, .38f, .1f, .99f, -.8f, .6f, 1.6f),
                new(Mark.Spots, "#8CE8FF", 1, 15, .10f, .1f, .99f, -.8f, .7f),
            ],
            Fins =
            [
                new(true, .44f, .72f, .19f, [.4f, .9f, 1, .7f, .4f, .15f], .9f, "#0C0E34", "#7A6AF0", .5f, 12),
                new(false, .70f, .84f, .11f, [.6f, 1, .7f, .3f], .9f, "#0C0E34", "#7A6AF0"),
            ],
            Paired =
            [
                new(.34f, .62f, .32f, .13f, 32, "#0C0E34", "#8A7AFF"),
                new(.58f, .95f, .14f, .08f, 36, "#0C0E34", "#8A7AFF"),
            ],
            Tail = new(.25f, .30f, .30f, .55f, .8f, "#0C0E34", "#8A7AFF"),
            Gill = .32f,
            EyeU = .165f,
            EyeV = -.18f,
            Eye = .024f,
            Glow = "#C8A8FF",
            Mouth = .25f,
            MouthTilt = .03f,
            MouthV = .26f,
            Gape = .34f,
            Bite = .040f,
            Horns =
            [
                new(true, .08f, .09f, .05f, .7f, "#B8B0FF"),
                new(true, .15f, .14f, .055f, .8f, "#B8B0FF"),
                new(true, .23f, .17f, .06f, .9f, "#B8B0FF"),
                new(true, .32f, .13f, .055f, 1, "#B8B0FF"),
            ],
            Veins =
            [
                new("#9C8CFF", .005f, .30f, .5f, .42f, .35f, .55f, .42f, .70f, .2f, .88f, .1f),
                new("#8CE8FF", .004f, .34f, -.4f, .48f, -.3f, .62f, -.42f, .80f, -.25f),
            ],
        },
    ];
}
