namespace Tarnhook.Server.People;

/// <summary>A clan of people from the crowd. Like them it follows from its number.</summary>
public sealed record Clan(int Id, string Name)
{
    static readonly string[] of = ["Reed", "Tarn", "Harbour", "Midnight", "Copper", "Gravel", "Northern", "Lantern"];
    static readonly string[] who = ["Herons", "Anglers", "Otters", "Casters", "Pikes"];

    public static readonly IReadOnlyList<Clan> All =
    [
        .. of.SelectMany(_ => who, (first, second) => $"{first} {second}")
            .Select((name, index) => new Clan(index + 1, name)),
    ];

    /// <summary>Half of the people have none.</summary>
    public static Clan? Of(int number) => number % 80 < All.Count ? All[number % 80] : null;
}
