using static Tarnhook.Rules.Fight.FishMove;

namespace Tarnhook.Design.Fisheries;

static class CoralBay
{
    public static readonly FisheryDesign Design = new("reef", "Coral Bay", Level: 4)
    {
        Description =
            "Warm, clear water over a living reef. Small and colourful near the corals, fast and strong at the edge.",
        Wealth = 1.8,
        Lore = 1.5,
        Scene = "Tropical lagoon at noon, palms, white sand, corals under clear water.",
        Light = "#50A7F4",
        IsClear = true,
        Species =
        [
            new("clownfish", "Ocellaris clownfish", Rarity.Common, 0.015, 0.04, new("Anemone Fly", LureForm.Fly))
            {
                About = "Lives in an anemone that stings everyone else, and never goes far from home.",
                Moves = [Turn],
                Haste = 1.2,
            },
            new("tang", "Blue tang", Rarity.Common, 0.3, 0.6, new("Violet Shad", LureForm.Shad))
            {
                About = "Carries a blade at its tail and a bright yellow flag to say so.",
                Moves = [Run],
                Haste = 1.2,
                Manner = Manner.Fading,
            },
            new("angelfish", "Emperor angelfish", Rarity.Common, 0.6, 1.5, new("Emperor's Ring", LureForm.Spoon))
            {
                About = "Wears rings when young and stripes when grown. For years nobody knew it was one fish.",
                Moves = [Dive],
                Haste = 1.1,
                Manner = Manner.Fading,
            },
            new("grouper", "Coral grouper", Rarity.Rare, 0.9, 2.8, new("Ember Crank", LureForm.Crank))
            {
                About = "Keeps one cave, one territory and one opinion of visitors.",
                Moves = [Dive, Turn],
                Manner = Manner.Fading,
            },
            new("stingray", "Blue-spotted ray", Rarity.Rare, 2.5, 5, new("Sand Skipper", LureForm.Shad))
            {
                About = "Buries itself in the sand up to its eyes. Shuffle your feet.",
                Moves = [Dive, Leap],
                Haste = 0.75,
                Manner = Manner.Rising,
            },
            new("snapper", "Malabar snapper", Rarity.Epic, 3, 7.9, new("Coral Popper", LureForm.Popper))
            {
                About = "Good company at the edge of the reef, and strong enough to go back into it with your lure.",
                Moves = [Run, Dive],
                Manner = Manner.Shaking,
            },
            new("barracuda", "Great barracuda", Rarity.Epic, 7, 38.8, new("Silver Needle", LureForm.Minnow))
            {
                About = "All teeth and speed. Whatever glitters, it tries first and judges later.",
                Moves = [Leap, Run],
                Haste = 1.15,
                Manner = Manner.Fading,
            },
            new("trevally", "Giant trevally", Rarity.Mythical, 16, 72.8, new("Storm Popper", LureForm.Popper))
            {
                About = "Charges in packs at the drop-off and takes terns out of the air.",
                Moves = [Run, Run, Turn],
                Haste = 1.1,
                Manner = Manner.Rising,
            },
            new("wrasse", "Humphead wrasse", Rarity.Legendary, 25, 191, new("Reef Jewel", LureForm.Crank))
            {
                About = "Grows for decades, knows every diver, and changes from she to he when the reef needs it.",
                Moves = [Turn, Dive, Turn],
                Haste = 0.8,
            },
        ],
        Mystery = new("coelacanth", "Coelacanth", Rarity.Legendary, 45, 110, new("Time Keeper", LureForm.Spoon))
        {
            About = "Died out with the dinosaurs, said the books. It has not read them.",
            Moves = [Dive, Turn, Dive],
            Haste = 0.8,
        },
    };
}
