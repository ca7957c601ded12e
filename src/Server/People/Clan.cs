namespace Tarnhook.Server.People;

/// <summary>A clan of people from the crowd. Like them it follows from its number.</summary>
public sealed record Clan(int Id, string Name)
{
    static readonly string[] of = ["Reed", "Tarn", "Harbour", "Midnight", "Copper", "Gravel", "Northern", "Lantern"];
    static readonly string[] who = ["Herons", "Anglers", "Otters", "Casters", "Pikes"];

    /// <summary>How many belong to each; half of all people have none.</summary>
    public const int Size = 25;

    /// <summary>For two clans in three it does not matter where somebody is from.</summary>
    public const string International = "--";

    static readonly string[] countries = ["DE", "NL", "JP", "ES", "NO", "FR", "BR", "CA", "PL", "IT", "US", "GB"];

    public static readonly IReadOnlyList<Clan> All =
    [
        .. of.SelectMany(_ => who, (first, second) => $"{first} {second}")
            .Zip(Badges(), (name, badge) => (name, badge))
            .Select((each, index) => new Clan(index + 1, each.name) { Badge = each.badge }),
    ];

    /// <summary>No other has it; the design has them in this order, first all signs on their own cloth.</summary>
    public int Badge { get; init; }

    /// <summary>The sign of its second name, of its first, or another one.</summary>
    static int SignOf(int id) =>
        (id % 3) switch
        {
            1 => 1 + (id - 1) % who.Length,
            2 => 1 + who.Length + (id - 1) / who.Length,
            _ => 1 + who.Length + of.Length + id / 3 % OtherSigns,
        };

    const int OtherSigns = 7;

    /// <summary>Whoever finds his sign taken has it on other cloth, and if that is taken, too, the next one there.</summary>
    static IEnumerable<int> Badges()
    {
        int signs = who.Length + of.Length + OtherSigns;
        var taken = new HashSet<int>();
        for (int id = 1; id <= of.Length * who.Length; id++)
            yield return Enumerable
                .Range(signs + 1, signs)
                .Prepend(SignOf(id) + signs)
                .Prepend(SignOf(id))
                .First(taken.Add);
    }

    public string Country => Id % 3 == 0 ? countries[Id / 3 % countries.Length] : International;

    /// <summary>One in four has no room, the others for two to eight.</summary>
    public int Limit => Id % 4 == 0 ? Size : Size + 2 + Id * 3 % 7;

    /// <summary>The others take whoever comes.</summary>
    public bool IsByInvitation => Id % 3 == 1;

    /// <summary>The power score that it asks of whoever wants to come in: most ask for none.</summary>
    public long Needs =>
        (Id % 8) switch
        {
            5 => 5000,
            6 => 20_000,
            _ => 0,
        };

    /// <summary>The clan of somebody from the crowd.</summary>
    public static Clan? Of(int number) => number % Turn < All.Count ? All[number % Turn] : null;

    /// <summary>People come to the clans in turn, and as many again to none.</summary>
    const int Turn = 80;

    /// <summary>The numbers of its people from this one on, without end.</summary>
    internal IEnumerable<int> NumbersFrom(int first)
    {
        for (int number = first + (Id - 1 - first % Turn + Turn) % Turn; ; number += Turn)
            yield return number;
    }

    public static Clan? Find(long id) => id > 0 && id <= All.Count ? All[(int)id - 1] : null;
}
