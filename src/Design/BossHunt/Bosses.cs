namespace Tarnhook.Design.BossHunt;

/// <summary>How a boss fights, from one that forgives to one of which people tell.</summary>
public enum Temper
{
    Tame,
    Wild,
    Fierce,
    Legend,
}

/// <param name="Water">Where it lives, and where everybody can fight it.</param>
/// <param name="Rod">What it takes to hold it, in the hand of whoever comes.</param>
/// <param name="Lure">The species whose lure it takes.</param>
/// <param name="Least">Kilograms, as <paramref name="Most"/>.</param>
public sealed record BossDesign(
    string Id,
    string Name,
    string Water,
    Temper Temper,
    string Rod,
    string Lure,
    float Least,
    float Most
)
{
    /// <summary>What is said before it bites.</summary>
    public required string Entrance { get; init; }
    public required string Story { get; init; }
}

/// <summary>Three that are hunted together, and one that nobody believes in until he has seen it.</summary>
public sealed record HuntDesign(string Id, string Collection, string Story, string Intro, params BossDesign[] Bosses)
{
    public BossDesign Legend => Bosses[^1];
}

/// <summary>Who is hunted. The hunts take turns.</summary>
public static class Bosses
{
    public static readonly IReadOnlyList<HuntDesign> Hunts =
    [
        new(
            "cold",
            "The cold ones",
            "Three waters freeze in winter. What lives below the ice does not mind.",
            "Nets come up torn, and the ferryman rows faster than he used to.",
            new("mossback", "Old Mossback", "lake", Temper.Tame, "tarnrunner", "pike", 38, 74)
            {
                Entrance = "The lilies move, and there is no wind",
                Story =
                    "It has lain so long between the roots that reeds grow on its back. Count the lures in its lip: each one was somebody's best.",
            },
            new("ironplate", "Ironplate", "river", Temper.Wild, "copperline", "sturgeon", 160, 310)
            {
                Entrance = "Stones roll on the river bed",
                Story =
                    "Older than the mill, the bridge and the quarrel about the bridge. The smith says that his best hammer was bent on it.",
            },
            new("lanternjaw", "Lanternjaw", "fjord", Temper.Fierce, "nightheron", "wolffish", 90, 205)
            {
                Entrance = "A light comes up from the deep. It is not a light",
                Story =
                    "Boats follow its lamp on moonless nights, since it looks so much like home. Row the other way.",
            },
            new("frostfang", "Frostfang", "fjord", Temper.Legend, "frostbite", "greenlandshark", 240, 520)
            {
                Entrance = "The water goes white around the line",
                Story =
                    "Where it sleeps the fjord stays frozen until June. It wakes when somebody fishes through the ice, and it is never in a good mood.",
            }
        ),
        new(
            "warm",
            "The warm ones",
            "Where it never freezes nothing ever has to stop growing.",
            "Fishermen sleep on land again, and they have tied up their dogs.",
            new("redking", "The Red King", "jungle", Temper.Tame, "ironwood", "piranha", 22, 48)
            {
                Entrance = "All small fish have gone at once",
                Story = "Others of its kind hunt in hundreds. This one has eaten its hundreds and wears their crown.",
            },
            new("thornhide", "Thornhide", "jungle", Temper.Wild, "orchid", "redtail", 110, 240)
            {
                Entrance = "Something scratches along the hull",
                Story = "It came into the village in the great flood, looked around, and went out through the school.",
            },
            new("reefcrown", "Reefcrown", "reef", Temper.Fierce, "coralqueen", "grouper", 150, 330)
            {
                Entrance = "A piece of the reef opens its eyes",
                Story =
                    "Divers hold on to it when they are tired. It allows that until it is hungry, and corals do not blink.",
            },
            new("emberscale", "Emberscale", "jungle", Temper.Legend, "ironwood", "arapaima", 210, 460)
            {
                Entrance = "The river steams",
                Story =
                    "They say that it drank from the mountain on the night when the mountain burned. Bring a long spoon, and do not touch the line.",
            }
        ),
        new(
            "deep",
            "Those of the open sea",
            "Out there nobody has counted, and some of it counts us.",
            "The gulls stay ashore. The keeper of the lighthouse keeps the door locked.",
            new("stormbill", "Stormbill", "ocean", Temper.Tame, "albatross", "marlin", 280, 560)
            {
                Entrance = "Thunder, and not a cloud",
                Story = "It has sewn up two sails with its bill, one of them while somebody was still using it.",
            },
            new("palewidow", "The Pale Widow", "reef", Temper.Wild, "kelp", "barracuda", 45, 110)
            {
                Entrance = "An arm beckons from the cave. It has no hand",
                Story = "She lives alone in the largest hole of the reef. It used to be a row of houses.",
            },
            new("oldsaw", "Old Saw", "ocean", Temper.Fierce, "horizon", "shark", 680, 1450)
            {
                Entrance = "One fin, and no hurry",
                Story =
                    "Each scar is a boat that came home without its net, its rudder or its captain's opinions about sharks.",
            },
            new("nightwhale", "Nightwhale", "ocean", Temper.Legend, "albatross", "swordfish", 1900, 4200)
            {
                Entrance = "There are stars below the boat",
                Story =
                    "On calm nights the sky seems to go on under the water. Then a part of it turns over and looks at you.",
            }
        ),
    ];

    public static IEnumerable<BossDesign> All => Hunts.SelectMany(hunt => hunt.Bosses);
}
