namespace Tarnhook.Design.Fisheries;

static class EmberFjord
{
    public static readonly FisheryDesign Design = new("fjord", "Ember Fjord", Level: 8)
    {
        Description =
            "Evening light on black cliffs. Cold, deep water that feeds everything from herring to a shark older than the village.",
        Wealth = 3,
        Lore = 2.2,
        Scene = "Norwegian fjord at dusk, cliffs, snow, a red boathouse, first stars.",
        Species =
        [
            new("herring", "Atlantic herring", Rarity.Common, 0.2, 1.1, new("Herring String", LureForm.Fly)),
            new("mackerel", "Atlantic mackerel", Rarity.Common, 0.5, 1.2, new("River Minnow", LureForm.Minnow)),
            new("haddock", "Haddock", Rarity.Common, 1.3, 6.8, new("Pearl Drop", LureForm.Spoon)),
            new("cod", "Atlantic cod", Rarity.Rare, 4, 47, new("Lantern Pilk", LureForm.Spoon)),
            new("saithe", "Saithe", Rarity.Rare, 3, 22.7, new("Tide Runner", LureForm.Minnow)),
            new("wolffish", "Atlantic wolffish", Rarity.Epic, 5, 23.6, new("Crab Claw", LureForm.Crank)),
            new("salmon", "Atlantic salmon", Rarity.Epic, 5.5, 35.9, new("Ember Fly", LureForm.Fly)),
            new("halibut", "Atlantic halibut", Rarity.Mythical, 30, 190, new("Cold Paddle", LureForm.Shad)),
            new("greenlandshark", "Greenland shark", Rarity.Legendary, 300, 775, new("Last Light", LureForm.Crank)),
        ],
    };
}
