using Tarnhook.Design.Gear;
using static Tarnhook.Rules.Fight.FishMove;

namespace Tarnhook.Design.Fisheries;

/// <summary>Comes as a pack of its own, after the release.</summary>
static class HeronMarsh
{
    public static readonly FisheryDesign Design = new("marsh", "Heron Marsh", Level: 9)
    {
        Description =
            "Still arms of a river that has forgotten where it was going. Fog in the reeds, and something large under the lilies.",
        Wealth = 3.9,
        Lore = 2.6,
        Scene = "Reeds and willows in the first light, fog over dark water, a heron's stilt hut.",
        Light = "#6E9E7A",
        Rods =
        [
            new("bittern", "Bittern", "marsh", RodCharacter.Strong),
            new("kingfisher", "Kingfisher", "marsh", RodCharacter.Lucky),
        ],
        Species =
        [
            new("rudd", "Rudd", Rarity.Common, 0.25, 2.1, new("Brass Button", LureForm.Spoon))
            {
                About = "Looks up all day, because its breakfast falls from the sky.",
                Moves = [Turn],
                Haste = 1.1,
            },
            new("crucian", "Crucian carp", Rarity.Common, 0.4, 4.5, new("Duckweed", LureForm.Shad))
            {
                About = "Lives for months without air under the ice, and is in no hurry about it.",
                Moves = [Dive],
                Haste = 0.85,
            },
            new("gudgeon", "Gudgeon", Rarity.Common, 0.03, 0.22, new("Pea Gravel", LureForm.Fly))
            {
                About = "Small, round and always in company. It hums when it is annoyed.",
                Moves = [Run],
                Haste = 1.2,
            },
            new("ide", "Ide", Rarity.Rare, 1.1, 5.5, new("Evening Moth", LureForm.Popper))
            {
                About = "Patrols the edge of the lilies like a guard who suspects everybody.",
                Moves = [Run, Turn],
                Manner = Manner.Fading,
            },
            new("weatherfish", "Weatherfish", Rarity.Rare, 0.08, 0.3, new("Barometer", LureForm.Shad))
            {
                About = "Grows restless a day before the storm. Marsh people kept one in a jar by the door.",
                Moves = [Dive, Turn],
                Haste = 1.1,
                Manner = Manner.Shaking,
            },
            new("bowfin", "Bowfin", Rarity.Epic, 2.2, 9.8, new("Mud Lantern", LureForm.Crank))
            {
                About = "Breathes air when the water has none. It saw the dinosaurs go and did not mind.",
                Moves = [Dive, Run],
                Manner = Manner.Shaking,
            },
            new("tiger", "Tiger muskellunge", Rarity.Epic, 4, 23.2, new("Reed Shadow", LureForm.Minnow))
            {
                About = "Stands between two stems and is a third one, until something swims by.",
                Moves = [Run, Leap],
                Haste = 1.1,
                Manner = Manner.Fading,
            },
            new("snakehead", "Snakehead", Rarity.Mythical, 3, 18.6, new("Frog's Regret", LureForm.Popper))
            {
                About = "Guards its young by attacking whatever is there: ducks, paddles, anglers.",
                Moves = [Leap, Dive, Run],
                Haste = 1.05,
                Manner = Manner.Rising,
            },
            new("gar", "Alligator gar", Rarity.Legendary, 40, 148, new("First Light", LureForm.Minnow))
            {
                About = "Two rows of teeth and armour like a knight's. It floats up at dawn, sighs and is gone.",
                Moves = [Run, Dive, Leap],
                Haste = 0.8,
                Manner = Manner.Shaking,
            },
        ],
    };
}
