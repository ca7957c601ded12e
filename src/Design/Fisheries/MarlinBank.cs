using static Tarnhook.Rules.Fight.FishMove;

namespace Tarnhook.Design.Fisheries;

static class MarlinBank
{
    public static readonly FisheryDesign Design = new("ocean", "Marlin Bank", Level: 24)
    {
        Description =
            "Two hours from land the sea floor rises and everything that hunts gathers above it. Hold on to the rod.",
        Wealth = 12,
        Lore = 5.6,
        Scene = "Open ocean, long swell, towering clouds, birds over a bait ball, no land.",
        Light = "#388EF4",
        RecordsMakeStrong = true,
        Species =
        [
            new("skipjack", "Skipjack tuna", Rarity.Common, 3, 20.5, new("Feather Jet", LureForm.Fly))
            {
                About = "Striped below, restless above, and already somewhere else.",
                Moves = [Turn],
                Haste = 1.2,
            },
            new("mahi", "Mahi-mahi", Rarity.Common, 8, 39.9, new("Lime Skipper", LureForm.Popper))
            {
                About = "Lights up gold and green on the hook. It grows up in a year.",
                Moves = [Leap],
                Haste = 1.15,
            },
            new("wahoo", "Wahoo", Rarity.Common, 12, 83.5, new("Zebra Torpedo", LureForm.Minnow))
            {
                About = "The first run takes a hundred metres of line and most of your breath.",
                Moves = [Run],
                Haste = 1.25,
                Manner = Manner.Fading,
            },
            new("yellowfin", "Yellowfin tuna", Rarity.Rare, 35, 193.7, new("Sunbar", LureForm.Spoon))
            {
                About = "Hunts under dolphins. Watch the birds, then the bent rod.",
                Moves = [Dive, Run],
                Manner = Manner.Rising,
            },
            new("sailfish", "Sailfish", Rarity.Rare, 30, 100.2, new("Ribbon Skirt", LureForm.Fly))
            {
                About = "Herds its prey with a raised sail and is the quickest thing in the book.",
                Moves = [Leap, Run],
                Haste = 1.2,
                Manner = Manner.Shaking,
            },
            new("swordfish", "Swordfish", Rarity.Epic, 70, 536, new("Midnight Glow", LureForm.Shad))
            {
                About = "Hunts in the deep by day and warms its eyes to see there.",
                Moves = [Dive, Leap],
                Haste = 0.95,
                Manner = Manner.Shaking,
            },
            new("tuna", "Bluefin tuna", Rarity.Epic, 150, 678.6, new("Blue Comet", LureForm.Minnow))
            {
                About = "Warm-blooded, built like a torpedo, and able to cross an ocean in weeks.",
                Moves = [Run, Run, Dive],
                Manner = Manner.Rising,
            },
            new("marlin", "Blue marlin", Rarity.Mythical, 120, 624, new("Royal Popper", LureForm.Popper))
            {
                About = "Changes colour when it is excited. So will you.",
                Moves = [Run, Leap, Leap],
                Manner = Manner.Fading,
            },
            new("shark", "Great white shark", Rarity.Legendary, 600, 1208, new("White Bell", LureForm.Crank))
            {
                About = "Feels your heartbeat through the water. It is only curious.",
                Moves = [Turn, Run, Dive],
                Haste = 0.8,
            },
        ],
        Mystery = new("opah", "Moonfish", Rarity.Legendary, 45, 89, new("Full Moon", LureForm.Spoon))
        {
            About = "Round as the moon, and as warm as you are: no other fish has warm blood all through.",
            Moves = [Run, Dive, Leap],
            Manner = Manner.Shaking,
        },
    };
}
