namespace Tarnhook.Design.Fisheries;

static class MarlinBank
{
    public static readonly FisheryDesign Design = new("ocean", "Marlin Bank", Level: 17)
    {
        Description =
            "Two hours from land the sea floor rises and everything that hunts gathers above it. Hold on to the rod.",
        Wealth = 12,
        Lore = 5.6,
        Scene = "Open ocean, long swell, towering clouds, birds over a bait ball, no land.",
        Species =
        [
            new("skipjack", "Skipjack tuna", Rarity.Common, 3, 20.5, new("Feather Jet", LureForm.Fly)),
            new("mahi", "Mahi-mahi", Rarity.Common, 8, 39.9, new("Lime Skipper", LureForm.Popper)),
            new("wahoo", "Wahoo", Rarity.Common, 12, 83.5, new("Zebra Torpedo", LureForm.Minnow)),
            new("yellowfin", "Yellowfin tuna", Rarity.Rare, 35, 193.7, new("Sunbar", LureForm.Spoon)),
            new("sailfish", "Sailfish", Rarity.Rare, 30, 100.2, new("Ribbon Skirt", LureForm.Fly)),
            new("swordfish", "Swordfish", Rarity.Epic, 70, 536, new("Midnight Glow", LureForm.Shad)),
            new("tuna", "Bluefin tuna", Rarity.Epic, 150, 678.6, new("Blue Comet", LureForm.Minnow)),
            new("marlin", "Blue marlin", Rarity.Mythical, 120, 624, new("Royal Popper", LureForm.Popper)),
            new("shark", "Great white shark", Rarity.Legendary, 600, 1208, new("White Bell", LureForm.Crank)),
        ],
    };
}
