using static Tarnhook.Rules.Fight.FishMove;

namespace Tarnhook.Design.Fisheries;

/// <summary>Opens for a week in each month. It brings no experience, so nobody falls behind who misses it.</summary>
static class WhiteTarn
{
    public static readonly FisheryDesign Design = new("tarn", "White Tarn", Level: 12)
    {
        Description =
            "High up, where the snow stays until June. For a week in each month the ice opens, and with it a water that few have fished.",
        MetAt = 60,
        IsIce = true,
        Wealth = 3,
        Lore = 0,
        Scene = "Snow, a pale sun, floes on black water, a red hut.",
        Light = "#4B96F4",
        Species =
        [
            new("smelt", "European smelt", Rarity.Common, 0.04, 0.25, new("Frost Grain", LureForm.Fly))
            {
                About = "Smells of fresh cucumber. Nobody knows why, least of all the smelt.",
                Moves = [Turn],
                Haste = 1.15,
            },
            new("ruffe", "Ruffe", Rarity.Common, 0.05, 0.4, new("Pebble Tapper", LureForm.Spoon))
            {
                About = "All spines and opinions. It bites when nothing else does, and then it bites again.",
                Moves = [Dive],
                Haste = 1.1,
            },
            new("vendace", "Vendace", Rarity.Common, 0.12, 1, new("Silver Crumb", LureForm.Spoon))
            {
                About = "Thousands of them pass under the ice at night like a drift of coins.",
                Moves = [Leap],
                Haste = 1.15,
            },
            new("whitefish", "European whitefish", Rarity.Rare, 0.9, 10, new("Pale Drop", LureForm.Shad))
            {
                About = "Takes a lure as if it were hot soup. Strike softly.",
                Moves = [Run, Dive],
                Manner = Manner.Fading,
            },
            new("char", "Arctic char", Rarity.Rare, 1.6, 14.8, new("Ember Under Ice", LureForm.Minnow))
            {
                About = "No freshwater fish lives further north. In autumn its belly glows like a stove.",
                Moves = [Run, Turn],
                Haste = 1.05,
                Manner = Manner.Shaking,
            },
            new("lenok", "Lenok", Rarity.Epic, 1.4, 8, new("Hoarfrost", LureForm.Crank))
            {
                About = "A trout that has kept the old pattern: spots as round as buttons, and a small, polite mouth.",
                Moves = [Dive, Turn],
            },
            new("inconnu", "Inconnu", Rarity.Epic, 6, 28, new("Snow Lantern", LureForm.Popper))
            {
                About = "The name means “unknown”. The first who drew it had never seen a whitefish with such teeth.",
                Moves = [Leap, Run],
                Haste = 1.05,
                Manner = Manner.Rising,
            },
            new("laketrout", "Lake trout", Rarity.Mythical, 4.5, 32.7, new("Blue Hour", LureForm.Minnow))
            {
                About = "Grows a pound in a good year. The large ones are older than most anglers.",
                Moves = [Dive, Run, Dive],
                Haste = 0.85,
                Manner = Manner.Shaking,
            },
            new("taimen", "Siberian taimen", Rarity.Legendary, 12, 105, new("Midwinter", LureForm.Crank))
            {
                About =
                    "They say that once a herdsman lived from one for a whole winter, cutting off a piece through the ice.",
                Moves = [Run, Leap, Dive],
                Haste = 0.8,
                Manner = Manner.Rising,
            },
        ],
    };
}
