using static Tarnhook.Rules.Fight.FishMove;

namespace Tarnhook.Design.Fisheries;

static class MacawBend
{
    public static readonly FisheryDesign Design = new("jungle", "Macaw Bend", Level: 17)
    {
        Description = "Flooded forest, tea-coloured water, and teeth. The giants here come up to breathe.",
        Wealth = 7.5,
        Lore = 4.2,
        Scene = "Amazon backwater in misty morning light, flooded trees, lianas, giant lilies, macaws.",
        Light = "#599F86",
        RecordsMakeStrong = true,
        Species =
        [
            new("piranha", "Red-bellied piranha", Rarity.Common, 0.8, 3.9, new("Iron Spoon", LureForm.Spoon))
            {
                About = "Better than its reputation, as long as nobody splashes.",
                Moves = [Turn],
                Haste = 1.25,
                Manner = Manner.Shaking,
            },
            new("oscar", "Oscar", Rarity.Common, 0.6, 1.6, new("Peacock Eye", LureForm.Crank))
            {
                About = "Wears an eye on its tail, so that whoever bites, bites the wrong end.",
                Moves = [Dive],
                Haste = 1.1,
                Manner = Manner.Shaking,
            },
            new("arowana", "Silver arowana", Rarity.Common, 2, 5, new("Water Strider", LureForm.Popper))
            {
                About = "Leaps two metres for a beetle on a branch. Its young shelter in its mouth.",
                Moves = [Leap],
                Haste = 1.15,
            },
            new("peacockbass", "Speckled peacock bass", Rarity.Rare, 4, 13.2, new("Carnival Popper", LureForm.Popper))
            {
                About = "Takes a popper like an insult.",
                Moves = [Run, Leap],
                Haste = 1.1,
                Manner = Manner.Fading,
            },
            new("payara", "Payara", Rarity.Rare, 5, 17.8, new("Fang Minnow", LureForm.Minnow))
            {
                About = "Its two lower fangs are so long that the upper jaw has holes for them.",
                Moves = [Leap, Turn],
                Haste = 1.15,
                Manner = Manner.Shaking,
            },
            new("tambaqui", "Tambaqui", Rarity.Epic, 10, 32.4, new("Falling Fruit", LureForm.Crank))
            {
                About = "Waits in the flooded forest for fruit to fall. Seeds go far with it.",
                Moves = [Run, Dive],
                Manner = Manner.Rising,
            },
            new("redtail", "Redtail catfish", Rarity.Epic, 15, 56, new("Ember Tail", LureForm.Shad))
            {
                About = "Grunts when lifted, and looks surprised to be so heavy.",
                Moves = [Dive, Turn],
                Haste = 0.85,
                Manner = Manner.Rising,
            },
            new("piraiba", "Piraiba", Rarity.Mythical, 50, 155, new("Mud Drum", LureForm.Crank))
            {
                About = "Travels further up the river than any other fish, and does not like to be turned.",
                Moves = [Run, Dive, Dive],
                Haste = 0.75,
                Manner = Manner.Shaking,
            },
            new("arapaima", "Arapaima", Rarity.Legendary, 70, 154, new("River Lantern", LureForm.Shad))
            {
                About = "Rises every few minutes to breathe, with a sound like a cough in the dark.",
                Moves = [Leap, Dive, Leap],
                Haste = 0.85,
            },
        ],
        Mystery = new("electriceel", "Electric eel", Rarity.Legendary, 8, 20, new("Copper Wave", LureForm.Crank))
        {
            About = "Six hundred volts and short-sighted. Wear the rubber boots.",
            Moves = [Leap, Turn, Leap],
            Haste = 1.1,
        },
    };
}
