using static Tarnhook.Rules.Fight.FishMove;

namespace Tarnhook.Design.Fisheries;

static class LarchLake
{
    public static readonly FisheryDesign Design = new("lake", "Larch Lake", Level: 1)
    {
        Description =
            "A still mountain lake between larches. Perch in the reeds, pike under the lilies, and something very old in the deep.",
        Wealth = 1,
        Lore = 1,
        Scene = "Mountain lake in the first sun, larches, reeds, a jetty.",
        Light = "#4BA7CF",
        Species =
        [
            new("roach", "Roach", Rarity.Common, 0.25, 1.84, new("Reed Glint", LureForm.Spoon))
            {
                About = "Many an angler's first fish: silver, red-eyed and quicker to bite than to think.",
                Moves = [Turn],
                Haste = 1.15,
                Manner = Manner.Shaking,
            },
            new("perch", "European perch", Rarity.Common, 0.4, 2.9, new("Perch Darter", LureForm.Crank))
            {
                About = "Hunts in gangs along the reeds. Mind the spines on its back.",
                // The first fish of all: what it asks for is the easiest to see, and to do.
                Moves = [Run],
                Haste = 0.85,
                Manner = Manner.Fading,
            },
            new("bream", "Common bream", Rarity.Common, 1.6, 10.3, new("Bronze Leaf", LureForm.Spoon))
            {
                About = "As flat as a tray and almost as eager to fight, until it turns its side to the current.",
                Moves = [Dive],
                Haste = 0.85,
                Manner = Manner.Fading,
            },
            new("tench", "Tench", Rarity.Rare, 1.5, 6.9, new("Lily Crawler", LureForm.Shad))
            {
                About = "Sends up strings of small bubbles from the mud. Patient people see them first.",
                Moves = [Leap, Run],
                Haste = 0.9,
            },
            new("eel", "European eel", Rarity.Rare, 0.6, 3.6, new("Night Ribbon", LureForm.Shad))
            {
                About = "Comes out at night, and one day leaves for a sea where nobody has ever followed.",
                Moves = [Turn, Dive],
                Manner = Manner.Shaking,
            },
            new("zander", "Zander", Rarity.Epic, 2.2, 11.5, new("Glass Eye", LureForm.Minnow))
            {
                About = "Its glassy eyes see best at dusk, when everything else sees worst.",
                Moves = [Dive, Turn, Turn],
                Manner = Manner.Shaking,
            },
            new("carp", "Common carp", Rarity.Epic, 5, 34.4, new("Golden Crumb", LureForm.Fly))
            {
                About = "Remembers hooks. The old ones have seen every trick in the box.",
                Moves = [Run, Dive],
                Haste = 0.9,
                Manner = Manner.Rising,
            },
            new("pike", "Northern pike", Rarity.Mythical, 4.5, 25, new("Reed Hopper", LureForm.Popper))
            {
                About = "Hangs between the lilies without moving a fin. Then it moves all of them.",
                Moves = [Run, Leap, Turn],
                Haste = 1.1,
                Manner = Manner.Fading,
            },
            new("catfish", "Wels catfish", Rarity.Legendary, 20, 135, new("Abyss Runner", LureForm.Minnow))
            {
                About = "Longer than the boat, say some. The boat was longer then, say others.",
                Moves = [Dive, Turn, Dive],
                Haste = 0.75,
                Manner = Manner.Rising,
            },
        ],
        Mystery = new("koi", "Lost koi", Rarity.Legendary, 6, 41, new("Paper Lantern", LureForm.Fly))
        {
            About =
                "Nobody keeps koi up here. This one keeps itself, and has done so for longer than the jetty has stood.",
            Moves = [Turn, Run, Turn],
            Haste = 1.1,
        },
    };
}
