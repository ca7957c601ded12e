namespace Tarnhook.Design.Monsters;

/// <summary>How strong a monster is, how fast it turns from one side to the other, and how often it comes.</summary>
/// <param name="Heals">Of all its strength, in a second in which nobody follows it.</param>
sealed record Might(string Id, int Hp, int Often, float Heals = .06f);

/// <param name="Id">Also that of its picture.</param>
sealed record Beast(string Id, string Name, Might Might, string About);

/// <summary>What lives in two of the waters and is no fish.</summary>
/// <param name="Set">The two that come first, together.</param>
sealed record Haunt(string Water, string Set, string FullSet, Beast[] Beasts);

static class Beasts
{
    static readonly Might common = new("COMMON", 1100, 50),
        rare = new("RARE", 1300, 30),
        epic = new("EPIC", 1500, 15),
        legendary = new("LEGENDARY", 1700, 5, .05f);

    public static readonly Might[] Mights = [common, rare, epic, legendary];

    public static readonly Haunt[] Haunts =
    [
        new(
            "jungle",
            "Garden party",
            "All of Macaw Bend",
            [
                new("knotback", "Knotback", common, "Carries its garden along. The gnome came with it."),
                new("vine-mother", "Vine Mother", rare, "Her children look out of the leaves. Don't wave back."),
                new("the-log", "The Log", epic, "The heron still thinks that it sits on a tree."),
                new("grandmother-gill", "Grandmother Gill", legendary, "Knits. Sees better than you hope."),
            ]
        ),
        new(
            "ocean",
            "Iron and lace",
            "All of Marlin Bank",
            [
                new("rustclaw", "Rustclaw", common, "Mends itself with what ships leave behind."),
                new("ink-countess", "The Ink Countess", rare, "Takes tea at four. It is not tea."),
                new("longneck", "Longneck", epic, "Nobody has asked yet whose life ring that was."),
                new("the-isle", "The Isle", legendary, "On some maps it is in three places."),
            ]
        ),
    ];
}
