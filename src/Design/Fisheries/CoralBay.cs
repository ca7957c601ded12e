namespace Tarnhook.Design.Fisheries;

static class CoralBay
{
    public static readonly FisheryDesign Design = new("reef", "Coral Bay", Level: 5)
    {
        Description =
            "Warm, clear water over a living reef. Small and colourful near the corals, fast and strong at the edge.",
        Wealth = 1.8,
        Lore = 1.5,
        Scene = "Tropical lagoon at noon, palms, white sand, corals under clear water.",
        Species =
        [
            new("clownfish", "Ocellaris clownfish", Rarity.Common, 0.015, 0.04, new("Anemone Fly", LureForm.Fly)),
            new("tang", "Blue tang", Rarity.Common, 0.3, 0.6, new("Violet Shad", LureForm.Shad)),
            new("angelfish", "Emperor angelfish", Rarity.Common, 0.6, 1.5, new("Emperor's Ring", LureForm.Spoon)),
            new("grouper", "Coral grouper", Rarity.Rare, 0.9, 2.8, new("Ember Crank", LureForm.Crank)),
            new("stingray", "Blue-spotted ray", Rarity.Rare, 2.5, 5, new("Sand Skipper", LureForm.Shad)),
            new("snapper", "Malabar snapper", Rarity.Epic, 3, 7.9, new("Coral Popper", LureForm.Popper)),
            new("barracuda", "Great barracuda", Rarity.Epic, 7, 38.8, new("Silver Needle", LureForm.Minnow)),
            new("trevally", "Giant trevally", Rarity.Mythical, 16, 72.8, new("Storm Popper", LureForm.Popper)),
            new("wrasse", "Humphead wrasse", Rarity.Legendary, 25, 191, new("Reef Crown", LureForm.Crank)),
        ],
    };
}
