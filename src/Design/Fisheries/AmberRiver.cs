namespace Tarnhook.Design.Fisheries;

static class AmberRiver
{
    public static readonly FisheryDesign Design = new("river", "Amber River", Level: 11)
    {
        Description =
            "From a trout stream in the hills to a river as wide as a lake. Nobody has seen its oldest fish twice.",
        Wealth = 4.8,
        Lore = 3.1,
        Scene = "Wide river in autumn, gravel banks, golden woods, a mill, hills behind.",
        Species =
        [
            new("chub", "European chub", Rarity.Common, 0.9, 4.2, new("Cherry Beetle", LureForm.Crank)),
            new("grayling", "Grayling", Rarity.Common, 0.5, 2, new("Violet Midge", LureForm.Fly)),
            new("barbel", "Barbel", Rarity.Common, 2.5, 9.6, new("Gravel Roller", LureForm.Shad)),
            new("trout", "Brown trout", Rarity.Rare, 1, 20.1, new("Mayfly", LureForm.Fly)),
            new("rainbow", "Rainbow trout", Rarity.Rare, 1.4, 21.8, new("Rainbow Blade", LureForm.Spoon)),
            new("burbot", "Burbot", Rarity.Epic, 1.2, 11.4, new("Winter Worm", LureForm.Shad)),
            new("asp", "Asp", Rarity.Epic, 2.5, 9, new("Rapid Dart", LureForm.Minnow)),
            new("huchen", "Huchen", Rarity.Mythical, 9, 34.8, new("Amber Braid", LureForm.Minnow)),
            new("sturgeon", "Beluga sturgeon", Rarity.Legendary, 90, 1571, new("Tsar's Bell", LureForm.Spoon)),
        ],
    };
}
