using static Tarnhook.Rules.Fight.FishMove;

namespace Tarnhook.Design.Fisheries;

static class EmberFjord
{
    public static readonly FisheryDesign Design = new("fjord", "Ember Fjord", Level: 7)
    {
        Description =
            "Evening light on black cliffs. Cold, deep water that feeds everything from herring to a shark older than the village.",
        Wealth = 3,
        Lore = 2.2,
        Scene = "Norwegian fjord at dusk, cliffs, snow, a red boathouse, first stars.",
        Light = "#507DF4",
        Species =
        [
            new("herring", "Atlantic herring", Rarity.Common, 0.2, 1.1, new("Herring String", LureForm.Fly))
            {
                About = "Never alone. Where one bites, ten thousand are thinking about it.",
                Moves = [Leap],
                Haste = 1.2,
            },
            new("mackerel", "Atlantic mackerel", Rarity.Common, 0.5, 1.2, new("River Minnow", LureForm.Minnow))
            {
                About = "Has no air bladder: if it stops swimming, it sinks. So it does not stop.",
                Moves = [Run],
                Haste = 1.25,
                Manner = Manner.Shaking,
            },
            new("haddock", "Haddock", Rarity.Common, 1.3, 6.8, new("Pearl Drop", LureForm.Spoon))
            {
                About = "The dark thumbprint on its side is how you tell it from a cod.",
                Moves = [Dive],
                Haste = 0.95,
                Manner = Manner.Rising,
            },
            new("cod", "Atlantic cod", Rarity.Rare, 4, 47, new("Lantern Pilk", LureForm.Spoon))
            {
                About = "It fed whole countries. The big ones still stand deep, under the smaller ones.",
                Moves = [Dive, Run],
                Haste = 0.85,
                Manner = Manner.Shaking,
            },
            new("saithe", "Saithe", Rarity.Rare, 3, 22.7, new("Tide Runner", LureForm.Minnow))
            {
                About = "Runs for the bottom three times. The third time decides.",
                Moves = [Dive, Leap],
                Haste = 1.1,
                Manner = Manner.Rising,
            },
            new("wolffish", "Atlantic wolffish", Rarity.Epic, 5, 23.6, new("Crab Claw", LureForm.Crank))
            {
                About = "Cracks sea urchins for breakfast. Keep your fingers in the boat.",
                Moves = [Turn, Dive],
                Haste = 0.9,
                Manner = Manner.Shaking,
            },
            new("salmon", "Atlantic salmon", Rarity.Epic, 5.5, 35.9, new("Ember Fly", LureForm.Fly))
            {
                About = "Finds the river of its birth by smell, and jumps everything that stands between.",
                Moves = [Leap, Run],
                Haste = 1.1,
                Manner = Manner.Fading,
            },
            new("halibut", "Atlantic halibut", Rarity.Mythical, 30, 190, new("Cold Paddle", LureForm.Shad))
            {
                About = "Starts life upright and ends it as a barn door with both eyes on one side.",
                Moves = [Dive, Run, Dive],
                Haste = 0.8,
                Manner = Manner.Rising,
            },
            new("greenlandshark", "Greenland shark", Rarity.Legendary, 300, 775, new("Last Light", LureForm.Crank))
            {
                About = "Swims slower than you walk, and may have done so for four hundred years.",
                Moves = [Run, Run, Dive],
                Haste = 0.7,
            },
        ],
        Mystery = new("oarfish", "King of herrings", Rarity.Legendary, 60, 272, new("Red Comet", LureForm.Minnow))
        {
            About =
                "Eleven metres of silver under a red crown. Whoever saw it used to write “sea serpent” into the log.",
            Moves = [Turn, Leap, Dive],
            Haste = 0.8,
            Manner = Manner.Rising,
        },
    };
}
