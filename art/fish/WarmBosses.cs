namespace Tarnhook.Tools.Art.Fish;

/// <summary>From the reef and from the rivers of the forest.</summary>
static class WarmBosses
{
    public static readonly BossSpec[] All =
    [
        new("redking")
        {
            Top = [.040f, .140f, .196f, .244f, .262f, .214f, .104f, .050f],
            Bottom = [.094f, .172f, .214f, .244f, .250f, .198f, .092f, .046f],
            Back = "#3A0E14",
            Flank = "#B0261C",
            Belly = "#FF9A2E",
            Sheen = "#FFC08A",
            BackLine = -.3f,
            BellyLine = .38f,
            Soft = .3f,
            Gloss = .7f,
            Scales = 44,
            ScaleDepth = .8f,
            Patterns = [new(Mark.Bars, "#2A0A10", .6f, 6, .4f, .34f, .95f, -1.1f, .4f, Wobble: .6f)],
            Fins =
            [
                new(true, .44f, .70f, .17f, [.8f, 1, .75f, .6f, .35f], .6f, "#4A1016", "#FF7A28", .9f, 9),
                new(false, .60f, .90f, .13f, [.8f, 1, .65f, .5f, .3f], .55f, "#5A1418", "#FF7A28", .7f, 12),
            ],
            Paired =
            [
                new(.38f, .56f, .17f, .09f, 30, "#7A1A18", "#FF9A3C"),
                new(.52f, .95f, .10f, .06f, 36, "#7A1A18", "#FF9A3C"),
            ],
            Tail = new(.21f, .21f, .21f, .40f, .3f, "#4A1016", "#FF7A28"),
            Gill = .35f,
            EyeU = .165f,
            EyeV = -.30f,
            Eye = .0324f,
            Glow = "#FFE23C",
            Mouth = .175f,
            MouthTilt = .02f,
            MouthV = .22f,
            Gape = .42f,
            Bite = .064f,
            Horns =
            [
                new(true, .13f, .075f, .05f, .1f, "#FFC23C"),
                new(true, .19f, .110f, .055f, .2f, "#FFC23C"),
                new(true, .255f, .135f, .06f, .3f, "#FFC23C"),
                new(true, .325f, .110f, .055f, .45f, "#FFC23C"),
                new(true, .39f, .080f, .05f, .6f, "#FFC23C"),
            ],
            Scars = [new(.20f, -.2f, .15f, 105, 1, "#FFD0B0"), new(.58f, .0f, .13f, 60, 3, "#FFB08A")],
        },
        new("thornhide")
        {
            Top = [.042f, .088f, .112f, .136f, .138f, .110f, .070f, .042f],
            Bottom = [.058f, .098f, .112f, .126f, .126f, .098f, .060f, .038f],
            Back = "#2A2014",
            Flank = "#7A5C30",
            Belly = "#DCC48A",
            Sheen = "#F0D898",
            BackLine = -.1f,
            BellyLine = .5f,
            Gloss = .35f,
            Scales = 0,
            Patterns =
            [
                new(Mark.Waves, "#1C140C", .8f, 11, .34f, .2f, 1, -1, .6f, .8f, .8f),
                new(Mark.Spots, "#171009", .8f, 26, .2f, 0, .28f, -1, .4f),
            ],
            Fins =
            [
                new(true, .36f, .50f, .17f, [1, .9f, .6f, .3f], .7f, "#4A3420", "#C48A3C", .8f, 6),
                new(true, .70f, .83f, .075f, [.5f, .9f, 1, .7f], .8f, "#4A3420", "#C48A3C", Fleshy: true),
                new(false, .68f, .82f, .11f, [.7f, 1, .85f, .4f], .6f, "#5A3E24", "#D49A48"),
            ],
            Paired =
            [
                new(.30f, .72f, .20f, .09f, 24, "#4A3420", "#D49A48"),
                new(.54f, .95f, .11f, .07f, 34, "#4A3420", "#D49A48"),
            ],
            Tail = new(.21f, .19f, .19f, .34f, .3f, "#4A3420", "#C48A3C"),
            Gill = .29f,
            EyeU = .135f,
            EyeV = -.60f,
            Eye = .0198f,
            Glow = "#FF7A1E",
            Mouth = .165f,
            MouthTilt = .02f,
            MouthV = .14f,
            Gape = .44f,
            Bite = .032f,
            Barbels =
            [
                new(.03f, .2f, .34f, .17f),
                new(.060f, .92f, .16f, .13f),
                new(.090f, .94f, .14f, .11f),
                new(.115f, .95f, .12f, .09f),
            ],
            Horns =
            [
                new(true, .10f, .12f, .055f, .9f, "#E8D8A8"),
                new(true, .20f, .17f, .065f, 1.05f, "#E8D8A8"),
                new(true, .54f, .07f, .04f, .8f, "#E8D8A8"),
                new(true, .61f, .06f, .04f, .8f, "#E8D8A8"),
                new(true, .86f, .045f, .03f, .8f, "#E8D8A8"),
                new(false, .36f, .06f, .04f, .8f, "#E8D8A8"),
                new(false, .45f, .06f, .04f, .8f, "#E8D8A8"),
            ],
            Armour = [new(-.02f, .33f, .94f, 11, .056f, "#B08A4C")],
            Scars = [new(.21f, .05f, .10f, 70, 2, "#F0DCB4")],
        },
        new("reefcrown")
        {
            Top = [.040f, .112f, .150f, .196f, .212f, .180f, .108f, .070f],
            Bottom = [.084f, .146f, .170f, .190f, .192f, .164f, .098f, .066f],
            Back = "#10344A",
            Flank = "#1E86A0",
            Belly = "#9AE0D0",
            Sheen = "#B8FFF0",
            BackLine = -.3f,
            BellyLine = .5f,
            Gloss = .45f,
            Scales = 38,
            ScaleDepth = .7f,
            Patterns =
            [
                new(Mark.Rings, "#FF8A5A", .9f, 13, .34f, .30f, .99f, -.9f, .7f),
                new(Mark.Lines, "#0C2838", .6f, 3, .3f, 0, .3f, -.8f, .7f, Wobble: .6f),
            ],
            Fins =
            [
                new(true, .54f, .88f, .13f, [.7f, .95f, 1, .8f, .5f], .5f, "#12465E", "#4AD0C8", .7f, 12),
                new(false, .64f, .84f, .14f, [.6f, 1, 1, .6f], .5f, "#12465E", "#4AD0C8"),
            ],
            Paired =
            [
                new(.35f, .35f, .18f, .12f, 18, "#186078", "#5AE0D4"),
                new(.36f, .95f, .15f, .08f, 38, "#12465E", "#4AD0C8"),
            ],
            Tail = new(.20f, .17f, .17f, -.14f, .1f, "#12465E", "#4AD0C8", "#FF8A5A"),
            Gill = .32f,
            EyeU = .145f,
            EyeV = -.42f,
            Eye = .0312f,
            Glow = "#FFB23C",
            Mouth = .19f,
            MouthTilt = .04f,
            MouthV = .10f,
            Gape = .46f,
            Bite = .034f,
            Growths =
            [
                new(Grown.Coral, .15f, .56f, .20f, 11, "#FF6A7A", "#FFA83C", "#C86AE0"),
                new(Grown.Barnacles, .3f, .75f, .013f, 12, "#F4E0C8", "#E8C0B0"),
            ],
            Scars = [new(.24f, .05f, .12f, 80, 2, "#C8FFF4")],
        },
        new("emberscale")
        {
            Top = [.022f, .054f, .080f, .114f, .134f, .132f, .098f, .052f],
            Bottom = [.040f, .070f, .088f, .110f, .128f, .122f, .088f, .048f],
            Back = "#120C0C",
            Flank = "#2E1E1C",
            Belly = "#6A2A18",
            Sheen = "#FF9A5A",
            Gloss = .5f,
            Scales = 22,
            ScaleDepth = 1.2f,
            Patterns =
            [
                new(Mark.Mottle, "#FF5A14", .9f, 20, .42f, .40f, 1.02f, -.6f, 1, 1.4f),
                new(Mark.Mottle, "#FFC23C", .9f, 26, .26f, .52f, 1.02f, -.5f, 1, 1.4f),
            ],
            Fins =
            [
                new(true, .64f, .965f, .13f, [.5f, .95f, .8f, 1, .8f, .6f], .7f, "#7A1A0C", "#FFA028", 1, 13),
                new(false, .68f, .965f, .12f, [.5f, .95f, .8f, 1, .6f], .7f, "#7A1A0C", "#FFA028", 1, 11),
            ],
            Paired =
            [
                new(.27f, .70f, .15f, .08f, 26, "#5A1610", "#FF8A28"),
                new(.56f, .95f, .09f, .05f, 30, "#5A1610", "#FF8A28"),
            ],
            Tail = new(.15f, .14f, .14f, -.3f, .4f, "#8A2410", "#FFB83C"),
            Gill = .255f,
            EyeU = .105f,
            EyeV = -.38f,
            Eye = .0216f,
            Glow = "#FFD84A",
            Mouth = .145f,
            MouthTilt = -.04f,
            MouthV = .05f,
            Gape = .52f,
            Bite = .04f,
            Horns =
            [
                new(true, .18f, .07f, .045f, 1.1f, "#8A3A1E"),
                new(true, .25f, .10f, .05f, 1.1f, "#8A3A1E"),
                new(true, .33f, .09f, .05f, 1.1f, "#8A3A1E"),
                new(true, .42f, .07f, .045f, 1.1f, "#8A3A1E"),
            ],
            Veins =
            [
                new("#FF7A1E", .006f, .10f, .3f, .16f, .15f, .20f, .35f, .25f, .2f),
                new("#FF7A1E", .006f, .30f, -.5f, .36f, -.2f, .42f, -.35f, .50f, -.05f, .58f, -.25f),
                new("#FFA63C", .005f, .30f, .35f, .38f, .15f, .45f, .45f, .55f, .3f),
                new("#FF7A1E", .005f, .20f, -.75f, .27f, -.5f, .24f, -.2f),
            ],
        },
    ];
}
