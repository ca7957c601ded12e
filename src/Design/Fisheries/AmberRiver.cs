using static Tarnhook.Rules.Fight.FishMove;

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
        Light = "#5E8E92",
        RecordsMakeStrong = true,
        Species =
        [
            new("chub", "European chub", Rarity.Common, 0.9, 4.2, new("Cherry Beetle", LureForm.Crank))
            {
                About = "Eats cherries, beetles, bread and frogs, and is offended by your shadow.",
                Moves = [Run],
                Manner = Manner.Fading,
            },
            new("grayling", "Grayling", Rarity.Common, 0.5, 2, new("Violet Midge", LureForm.Fly))
            {
                About = "Smells faintly of thyme and raises a sail for a fin.",
                Moves = [Leap],
                Haste = 1.15,
            },
            new("barbel", "Barbel", Rarity.Common, 2.5, 9.6, new("Gravel Roller", LureForm.Shad))
            {
                About = "Leans on the strongest current as if it were a wall.",
                Moves = [Dive],
                Haste = 0.8,
                Manner = Manner.Shaking,
            },
            new("trout", "Brown trout", Rarity.Rare, 1, 20.1, new("Mayfly", LureForm.Fly))
            {
                About = "Chooses the best stone in the stream and keeps it until a bigger trout comes.",
                Moves = [Leap, Run],
                Haste = 1.1,
            },
            new("rainbow", "Rainbow trout", Rarity.Rare, 1.4, 21.8, new("Rainbow Blade", LureForm.Spoon))
            {
                About = "Came from across an ocean and jumps as if it wanted to go back.",
                Moves = [Leap, Turn],
                Haste = 1.15,
                Manner = Manner.Fading,
            },
            new("burbot", "Burbot", Rarity.Epic, 1.2, 11.4, new("Winter Worm", LureForm.Shad))
            {
                About = "The only cod in the river. Bites best when your line freezes.",
                Moves = [Turn, Dive],
                Haste = 0.8,
                Manner = Manner.Rising,
            },
            new("asp", "Asp", Rarity.Epic, 2.5, 9, new("Rapid Dart", LureForm.Minnow))
            {
                About = "The loud splash at the end of the rapids, gone before you have cast.",
                Moves = [Run, Turn],
                Haste = 1.2,
                Manner = Manner.Fading,
            },
            new("huchen", "Huchen", Rarity.Mythical, 9, 34.8, new("Amber Braid", LureForm.Minnow))
            {
                About = "The hermit of the deep pools. A thousand casts, they say. Count them.",
                Moves = [Run, Run, Leap],
                Haste = 0.95,
                Manner = Manner.Shaking,
            },
            new("sturgeon", "Beluga sturgeon", Rarity.Legendary, 90, 1571, new("Tsar's Bell", LureForm.Spoon))
            {
                About = "Older than the river's name. It has no teeth, no scales and no hurry.",
                Moves = [Dive, Leap, Dive],
                Haste = 0.75,
                Manner = Manner.Rising,
            },
        ],
        Mystery = new("paddlefish", "Old paddlefish", Rarity.Legendary, 25, 75, new("Ferryman", LureForm.Shad))
        {
            About = "A ferryman drew it in 1912, and everybody laughed at the nose. The nose is right.",
            Moves = [Run, Turn, Run],
            Haste = 0.9,
            Manner = Manner.Fading,
        },
    };
}
