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
        Species =
        [
            new("roach", "Roach", Rarity.Common, 0.25, 1.84, new("Reed Glint", LureForm.Spoon)),
            new("perch", "European perch", Rarity.Common, 0.4, 2.9, new("Perch Darter", LureForm.Crank)),
            new("bream", "Common bream", Rarity.Common, 1.6, 10.3, new("Bronze Leaf", LureForm.Spoon)),
            new("tench", "Tench", Rarity.Rare, 1.5, 6.9, new("Lily Crawler", LureForm.Shad)),
            new("eel", "European eel", Rarity.Rare, 0.6, 3.6, new("Night Ribbon", LureForm.Shad)),
            new("zander", "Zander", Rarity.Epic, 2.2, 11.5, new("Glass Eye", LureForm.Minnow)),
            new("carp", "Common carp", Rarity.Epic, 5, 34.4, new("Golden Crumb", LureForm.Fly)),
            new("pike", "Northern pike", Rarity.Mythical, 4.5, 25, new("Reed Hopper", LureForm.Popper)),
            new("catfish", "Wels catfish", Rarity.Legendary, 20, 135, new("Abyss Runner", LureForm.Minnow)),
        ],
    };
}
