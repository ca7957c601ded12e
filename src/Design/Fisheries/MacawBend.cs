namespace Tarnhook.Design.Fisheries;

static class MacawBend
{
    public static readonly FisheryDesign Design = new("jungle", "Macaw Bend", Level: 14)
    {
        Description = "Flooded forest, tea-coloured water, and teeth. The giants here come up to breathe.",
        Wealth = 7.5,
        Lore = 4.2,
        Scene = "Amazon backwater in misty morning light, flooded trees, lianas, giant lilies, macaws.",
        Species =
        [
            new("piranha", "Red-bellied piranha", Rarity.Common, 0.8, 3.9, new("Iron Spoon", LureForm.Spoon)),
            new("oscar", "Oscar", Rarity.Common, 0.6, 1.6, new("Peacock Eye", LureForm.Crank)),
            new("arowana", "Silver arowana", Rarity.Common, 2, 5, new("Water Strider", LureForm.Popper)),
            new("peacockbass", "Speckled peacock bass", Rarity.Rare, 4, 13.2, new("Carnival Popper", LureForm.Popper)),
            new("payara", "Payara", Rarity.Rare, 5, 17.8, new("Fang Minnow", LureForm.Minnow)),
            new("tambaqui", "Tambaqui", Rarity.Epic, 10, 32.4, new("Falling Fruit", LureForm.Crank)),
            new("redtail", "Redtail catfish", Rarity.Epic, 15, 56, new("Ember Tail", LureForm.Shad)),
            new("piraiba", "Piraiba", Rarity.Mythical, 50, 155, new("Mud Drum", LureForm.Crank)),
            new("arapaima", "Arapaima", Rarity.Legendary, 70, 154, new("River Lantern", LureForm.Shad)),
        ],
    };
}
