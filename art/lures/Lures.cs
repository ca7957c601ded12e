using Tarnhook.Tools.Art.Fish;

namespace Tarnhook.Tools.Art.Gear;

/// <summary>The lures, named for the species they were made for; the first of each water brings any of its fish.</summary>
static class Lures
{
    public static readonly LureSpec[] All =
    [
        // Larch Lake
        new("lake", LureForm.Minnow, "#2E6472", "#A8CCC8", "#FFF3E0") { Scales = 44, Gloss = 1f },
        new("roach", LureForm.Spoon, "#9FC2B4", "#3F8A34", "#9FC2B4") { Cut = SpoonCut.Fish, Mark = SpoonMark.Stripe },
        new("perch", LureForm.Crank, "#3E5A1E", "#A9BE3C", "#FFE9B0")
        {
            Scales = 34,
            Marks =
            [
                new(Mark.Bars, "#1E3012", .9f, 6, .6f, .24f, .96f, -1, .5f),
                new(Mark.Lines, "#FF5A24", .9f, 1, .5f, .12f, 1, .2f, .75f),
            ],
        },
        new("bream", LureForm.Spoon, "#C87A36", "#7A3E1A", "#C87A36")
        {
            Cut = SpoonCut.Round,
            Mark = SpoonMark.Hammered,
        },
        new("tench", LureForm.Shad, "#2E3A1C", "#7E7E30", "#E0B858")
        {
            Scales = 30,
            Marks = [new(Mark.Spots, "#F08A2A", .9f, 20, .14f, .2f, .95f, -.85f, .6f)],
        },
        new("eel", LureForm.Shad, "#14101E", "#3A2E5A", "#8A7AC2")
        {
            Marks = [new(Mark.Rings, "#9A86F0", .9f, 12, .2f, .22f, .95f, -.8f, .5f)],
        },
        new("zander", LureForm.Minnow, "#4A6A5E", "#D9E6C8", "#FFFFFF")
        {
            Gloss = 1f,
            Scales = 50,
            Marks = [new(Mark.Bars, "#5A7A50", .9f, 9, .3f, .24f, .96f, -1, .5f)],
        },
        new("carp", LureForm.Fly, "#E9C46A", "#FFF3D6", "#D9983A"),
        new("pike", LureForm.Popper, "#2E6A1E", "#7CC23A", "#F6F2C0")
        {
            Gloss = .3f,
            Feather = "#E9C24A",
            Marks = [new(Mark.Spots, "#1A3E14", .9f, 12, .34f, .2f, .95f, -.85f, .6f)],
        },
        new("catfish", LureForm.Minnow, "#0A1430", "#1F4AA8", "#4AE0E0")
        {
            Gloss = 1f,
            Scales = 40,
            Marks = [new(Mark.Spots, "#7CF7E0", .9f, 15, .2f, .2f, .95f, -.85f, .6f)],
        },
        // Coral Bay
        new("reef", LureForm.Minnow, "#12788E", "#5CE0D0", "#FFF6D8")
        {
            Gloss = .9f,
            Scales = 40,
            Marks = [new(Mark.Lines, "#FF9A4A", .9f, 1, .5f, .12f, 1, .2f, .75f)],
        },
        new("clownfish", LureForm.Fly, "#FF7F1E", "#FFFFFF", "#1A1416"),
        new("tang", LureForm.Shad, "#3A1E7E", "#9A62F2", "#E9D2FF")
        {
            Gloss = .9f,
            Scales = 30,
            Marks = [new(Mark.Spots, "#FFFFFF", .9f, 34, .13f, .2f, .95f, -.85f, .6f)],
        },
        new("angelfish", LureForm.Spoon, "#2A62D0", "#FFD02A", "#2A62D0")
        {
            Cut = SpoonCut.Drop,
            Mark = SpoonMark.Bars,
        },
        new("grouper", LureForm.Crank, "#8E1F1C", "#FF5A2A", "#FFC27A")
        {
            Gloss = .5f,
            Marks = [new(Mark.Spots, "#5CC4F0", .9f, 16, .2f, .2f, .95f, -.85f, .6f)],
        },
        new("stingray", LureForm.Shad, "#8E7A3E", "#D9BC6A", "#FFF3D0")
        {
            Marks = [new(Mark.Spots, "#1E6AC8", .9f, 12, .26f, .2f, .95f, -.85f, .6f)],
        },
        new("snapper", LureForm.Popper, "#C21E5A", "#FF7A9C", "#FFF3EA")
        {
            Feather = "#FFB0C4",
            Marks = [new(Mark.Rings, "#FFF3EA", .9f, 11, .26f, .22f, .95f, -.8f, .5f)],
        },
        new("barracuda", LureForm.Minnow, "#2A3C46", "#B9CED6", "#FFFFFF")
        {
            Gloss = 1f,
            Scales = 60,
            Marks = [new(Mark.Bars, "#1E2E38", .9f, 14, .35f, .24f, .96f, -1, .5f)],
        },
        new("trevally", LureForm.Popper, "#1E2E46", "#5A86B8", "#E6F2FA")
        {
            Feather = "#9AC2E8",
            Marks = [new(Mark.Waves, "#C2E2F6", .9f, 9, .2f, .22f, .96f, -1, .4f)],
        },
        new("wrasse", LureForm.Crank, "#0E5A5E", "#2FB09A", "#D9F6C8")
        {
            Scales = 22,
            Marks = [new(Mark.Waves, "#F09A4A", .9f, 8, .2f, .22f, .96f, -1, .4f)],
        },
        // Ember Fjord
        new("fjord", LureForm.Minnow, "#1A2A5E", "#5A7AC8", "#FFC8A0") { Gloss = 1f, Scales = 44 },
        new("herring", LureForm.Fly, "#4E9AD8", "#D6ECFA", "#4A6A8A"),
        new("mackerel", LureForm.Minnow, "#0F5A5E", "#9CC6C2", "#FBFBF6")
        {
            Gloss = 1f,
            Marks = [new(Mark.Waves, "#0A2230", .9f, 15, .28f, .22f, .96f, -1, .4f)],
        },
        new("haddock", LureForm.Spoon, "#BBA6D8", "#6A3E9E", "#BBA6D8") { Cut = SpoonCut.Leaf, Mark = SpoonMark.Dots },
        new("cod", LureForm.Spoon, "#F0AE3A", "#E0401A", "#F0AE3A") { Cut = SpoonCut.Drop, Mark = SpoonMark.Half },
        new("saithe", LureForm.Minnow, "#16272B", "#5E8A8E", "#F2F4EE")
        {
            Gloss = 1f,
            Marks = [new(Mark.Lines, "#F4F6EE", .9f, 1, .5f, .12f, 1, .2f, .75f)],
        },
        new("wolffish", LureForm.Crank, "#3A2A4A", "#B8502E", "#F0B07A")
        {
            Marks = [new(Mark.Bars, "#1E1428", .9f, 8, .5f, .24f, .96f, -1, .5f)],
        },
        new("salmon", LureForm.Fly, "#E8502A", "#FFB03C", "#7E2A1E"),
        new("halibut", LureForm.Shad, "#3E5E5A", "#8EBCB0", "#FFF6E0") { Gloss = .9f, Scales = 34 },
        new("greenlandshark", LureForm.Crank, "#14182A", "#3A4A78", "#FF9A5A")
        {
            Gloss = .9f,
            Marks = [new(Mark.Spots, "#FFD08A", .9f, 14, .2f, .2f, .95f, -.85f, .6f)],
        },
        // Amber River
        new("river", LureForm.Minnow, "#7A4E1E", "#E0A03A", "#FFF0C8") { Gloss = .8f, Scales = 44 },
        new("chub", LureForm.Crank, "#7E1222", "#E8384A", "#FFC2B0")
        {
            Gloss = .9f,
            Marks = [new(Mark.Spots, "#2A0A10", .9f, 9, .3f, .2f, .95f, -.85f, .6f)],
        },
        new("grayling", LureForm.Fly, "#8A5CC8", "#E86AA8", "#4A3A5E"),
        new("barbel", LureForm.Shad, "#6E6A5A", "#B0A88E", "#E9E0C8")
        {
            Marks = [new(Mark.Spots, "#4A4638", .9f, 24, .25f, .2f, .95f, -.85f, .6f)],
        },
        new("trout", LureForm.Fly, "#C8B06A", "#8E6A2E", "#E9D28A"),
        new("rainbow", LureForm.Spoon, "#F08AB4", "#2F86D8", "#F08AB4")
        {
            Cut = SpoonCut.Leaf,
            Mark = SpoonMark.Chevrons,
        },
        new("burbot", LureForm.Shad, "#5E1E1A", "#B04A3A", "#F0B09A")
        {
            Marks = [new(Mark.Rings, "#F0B09A", .9f, 14, .22f, .22f, .95f, -.8f, .5f)],
        },
        new("asp", LureForm.Minnow, "#3A5A78", "#D6E6F0", "#FFFFFF")
        {
            Gloss = 1f,
            Scales = 60,
            Marks = [new(Mark.Lines, "#F04A2A", .9f, 1, .5f, .12f, 1, .2f, .75f)],
        },
        new("huchen", LureForm.Minnow, "#7A3A12", "#F08A2A", "#FFE0A8")
        {
            Gloss = .9f,
            Marks = [new(Mark.Bars, "#4A1E0A", .9f, 10, .4f, .24f, .96f, -1, .5f)],
        },
        new("sturgeon", LureForm.Spoon, "#E8B63A", "#8E2A4A", "#E8B63A")
        {
            Cut = SpoonCut.Bar,
            Mark = SpoonMark.Diamonds,
        },
        // Macaw Bend
        new("jungle", LureForm.Crank, "#0E4A2E", "#3FA85A", "#F2E27A")
        {
            Scales = 30,
            Marks = [new(Mark.Spots, "#0A2E1E", .9f, 12, .3f, .2f, .95f, -.85f, .6f)],
        },
        new("piranha", LureForm.Spoon, "#8E9AA0", "#D8341A", "#8E9AA0")
        {
            Cut = SpoonCut.Spinner,
            Mark = SpoonMark.Bars,
        },
        new("oscar", LureForm.Crank, "#1E2A1C", "#E8662A", "#FFD08A")
        {
            Marks = [new(Mark.Rings, "#1E6AD8", .9f, 8, .26f, .22f, .95f, -.8f, .5f)],
        },
        new("arowana", LureForm.Popper, "#6A5A48", "#C8B48E", "#FFF6DE")
        {
            Feather = "#8E7A5E",
            Marks = [new(Mark.Lines, "#3A3026", .9f, 1, .5f, .12f, 1, .2f, .75f)],
        },
        new("peacockbass", LureForm.Popper, "#2E8A2E", "#FFD21E", "#FF5A2A")
        {
            Feather = "#2AA0E8",
            Marks = [new(Mark.Bars, "#142A12", .9f, 5, .5f, .24f, .96f, -1, .5f)],
        },
        new("payara", LureForm.Minnow, "#2A3A4E", "#C2D2E0", "#FF5A4A") { Gloss = 1f, Scales = 70 },
        new("tambaqui", LureForm.Crank, "#5A1E3A", "#B83A6A", "#FFB0A0") { Gloss = .95f },
        new("redtail", LureForm.Shad, "#221D1A", "#E0481E", "#FFE9C8")
        {
            Marks = [new(Mark.Spots, "#FFE9C8", .9f, 18, .16f, .2f, .95f, -.85f, .6f)],
        },
        new("piraiba", LureForm.Crank, "#3E3228", "#8E745A", "#D9C2A0")
        {
            Marks = [new(Mark.Waves, "#2A2018", .9f, 9, .3f, .22f, .96f, -1, .4f)],
        },
        new("arapaima", LureForm.Shad, "#2A3A34", "#E04A2A", "#FFC86A") { Gloss = .9f, Scales = 24 },
        // Marlin Bank
        new("ocean", LureForm.Minnow, "#0C2A6E", "#3A8AE0", "#F4FAFF")
        {
            Gloss = 1f,
            Scales = 44,
            Marks = [new(Mark.Lines, "#FFE04A", .9f, 1, .5f, .12f, 1, .2f, .75f)],
        },
        new("skipjack", LureForm.Fly, "#2A5AC8", "#F4F8FF", "#E84A3A"),
        new("mahi", LureForm.Popper, "#2E9A3A", "#C8F03A", "#FFF6A0")
        {
            Feather = "#3AB0F0",
            Marks = [new(Mark.Spots, "#1E6AC8", .9f, 18, .22f, .2f, .95f, -.85f, .6f)],
        },
        new("wahoo", LureForm.Minnow, "#1A1E2A", "#E9EEF2", "#FFFFFF")
        {
            Gloss = 1f,
            Marks = [new(Mark.Bars, "#1A1E2A", .9f, 11, .6f, .24f, .96f, -1, .5f)],
        },
        new("yellowfin", LureForm.Spoon, "#FFD23C", "#1E4A9E", "#FFD23C")
        {
            Cut = SpoonCut.Bent,
            Mark = SpoonMark.Half,
        },
        new("sailfish", LureForm.Fly, "#1E4AC8", "#8A5CF0", "#E9F2FF"),
        new("swordfish", LureForm.Shad, "#12103A", "#3A2E9E", "#5CF0E0")
        {
            Gloss = 1f,
            Marks = [new(Mark.Spots, "#5CF0E0", .9f, 16, .2f, .2f, .95f, -.85f, .6f)],
        },
        new("tuna", LureForm.Minnow, "#0A1E4A", "#2E6AE0", "#B9E6FF")
        {
            Gloss = 1f,
            Scales = 50,
            Marks = [new(Mark.Spots, "#FFFFFF", .9f, 22, .1f, .2f, .95f, -.85f, .6f)],
        },
        new("marlin", LureForm.Popper, "#2A1E7E", "#5C4AE0", "#F2D25A")
        {
            Feather = "#F2C23C",
            Marks = [new(Mark.Rings, "#F2D25A", .9f, 9, .24f, .22f, .95f, -.8f, .5f)],
        },
        new("shark", LureForm.Crank, "#5A6872", "#E9EEF0", "#FFFFFF")
        {
            Gloss = .9f,
            Marks = [new(Mark.Lines, "#E0301E", .9f, 1, .5f, .12f, 1, .2f, .75f)],
        },
        // White Tarn
        new("tarn", LureForm.Minnow, "#2A6A9E", "#A6D4EE", "#FFFFFF") { Gloss = 1f, Scales = 44 },
        new("smelt", LureForm.Fly, "#5AAEDC", "#F2784A", "#2F6FA0"),
        new("ruffe", LureForm.Spoon, "#A8965A", "#4E6A2A", "#A8965A") { Cut = SpoonCut.Spinner, Mark = SpoonMark.Dots },
        new("vendace", LureForm.Spoon, "#7FBCE0", "#1E5A9E", "#7FBCE0")
        {
            Cut = SpoonCut.Bent,
            Mark = SpoonMark.Stripe,
        },
        new("whitefish", LureForm.Shad, "#3E7C9E", "#A9D2E4", "#FFE9C8") { Gloss = .9f, Scales = 40 },
        new("char", LureForm.Minnow, "#2E4A5C", "#F0642E", "#FFC27A")
        {
            Gloss = .9f,
            Marks = [new(Mark.Spots, "#FFE3C4", .9f, 16, .16f, .2f, .95f, -.85f, .5f)],
        },
        new("lenok", LureForm.Crank, "#5E4632", "#D2A870", "#FFF0D8")
        {
            Marks = [new(Mark.Spots, "#2A3642", .9f, 14, .22f, .2f, .95f, -.85f, .6f)],
        },
        new("inconnu", LureForm.Popper, "#3A5A7E", "#A9D0EE", "#FFFFFF") { Gloss = 1f, Feather = "#FFE08A" },
        new("laketrout", LureForm.Minnow, "#1A2E5E", "#4A74B8", "#D6E6F8")
        {
            Gloss = 1f,
            Marks = [new(Mark.Spots, "#F0F6FF", .9f, 20, .16f, .2f, .95f, -.85f, .6f)],
        },
        new("taimen", LureForm.Crank, "#4A1420", "#C2304A", "#FFD9C2")
        {
            Gloss = .9f,
            Marks = [new(Mark.Bars, "#2A0A14", .9f, 8, .4f, .24f, .96f, -1, .5f)],
        },
        // Heron Marsh
        new("marsh", LureForm.Minnow, "#4E5A2A", "#C2B45A", "#FFF0C8") { Gloss = .9f, Scales = 42 },
        new("rudd", LureForm.Spoon, "#E0A83C", "#B8381E", "#E0A83C") { Cut = SpoonCut.Round, Mark = SpoonMark.Dots },
        new("crucian", LureForm.Shad, "#3E6A2A", "#A2C84E", "#F0F0C0") { Scales = 30 },
        new("gudgeon", LureForm.Fly, "#8E8468", "#E8E0C8", "#4A5A6A"),
        new("ide", LureForm.Popper, "#5A4A6A", "#C8A8C0", "#FFF0E0") { Gloss = .4f, Feather = "#F0D8A8" },
        new("weatherfish", LureForm.Shad, "#6A4A1E", "#E0B058", "#FFF0C4")
        {
            Marks = [new(Mark.Lines, "#2A1C10", .9f, 1, .5f, .12f, 1, -.2f, .3f)],
        },
        new("bowfin", LureForm.Crank, "#2A3A1E", "#7E9A3E", "#FFC24A")
        {
            Marks = [new(Mark.Spots, "#FFD86A", .9f, 14, .2f, .2f, .95f, -.85f, .6f)],
        },
        new("tiger", LureForm.Minnow, "#5A4E22", "#E8D084", "#FFF8E0")
        {
            Gloss = .9f,
            Marks = [new(Mark.Bars, "#2E2A14", .9f, 11, .4f, .24f, .96f, -1, .5f)],
        },
        new("snakehead", LureForm.Popper, "#1E5A2A", "#6ECB4A", "#F8F0B0")
        {
            Feather = "#E8542E",
            Marks = [new(Mark.Spots, "#0E2A14", .9f, 10, .3f, .2f, .95f, -.85f, .6f)],
        },
        new("gar", LureForm.Minnow, "#3A2A5E", "#F09A6A", "#FFE4B8") { Gloss = 1f, Scales = 46 },
        // For those that bite on nothing else
        new("koi", LureForm.Fly, "#FFFFFF", "#E8431C", "#1A1420"),
        new("coelacanth", LureForm.Spoon, "#7A5A2E", "#DDE9F6", "#7A5A2E")
        {
            Cut = SpoonCut.Bar,
            Mark = SpoonMark.Diamonds,
        },
        new("oarfish", LureForm.Minnow, "#8EA6BC", "#F4FAFF", "#FFFFFF")
        {
            Gloss = 1f,
            Feather = "#D2261C",
            Marks = [new(Mark.Waves, "#3E5A78", .7f, 14, .24f, .2f, .98f, -.9f, .6f)],
        },
        new("paddlefish", LureForm.Shad, "#3C4A52", "#9CB0B4", "#F0EEE6")
        {
            Gloss = .6f,
            Marks = [new(Mark.Spots, "#26323A", .8f, 30, .12f, .2f, .95f, -1, .2f)],
        },
        new("electriceel", LureForm.Crank, "#241A16", "#4A3628", "#E8722A")
        {
            Gloss = 1f,
            Marks = [new(Mark.Lines, "#8CF4FF", 1, 3, .22f, .14f, .97f, -.6f, .4f, Wobble: 1.4f)],
        },
        new("opah", LureForm.Spoon, "#D4606A", "#FFFFFF", "#D4606A") { Cut = SpoonCut.Round, Mark = SpoonMark.Dots },
    ];
}
