using Tarnhook.Protocol;
using static Tarnhook.Protocol.TargetConditionProto;
using static Tarnhook.Protocol.TargetProto;

namespace Tarnhook.Design.Trips;

/// <summary>Something to do on a trip, wherever one fishes.</summary>
/// <param name="Text">One of <see cref="TripSeas.Texts"/>.</param>
sealed record TripTask(string Text, int Amount, TargetTypeEnumProto Type = TargetTypeEnumProto.FISH_CAUGHT)
{
    public (TargetConditionEnumProto Kind, string Value)? If { get; init; }

    /// <summary>The amount counts only without a miss.</summary>
    public bool InARow { get; init; }
    public string Icon { get; init; } = "fish";
    public string Way { get; init; } = "MAINSCREEN";

    /// <summary>To begin it; the player gets two a day.</summary>
    public int Tickets { get; init; }

    /// <summary>Of the trip, from 1 on.</summary>
    public int Day { get; init; } = 1;

    /// <summary>It opens the next bay.</summary>
    public bool IsMain { get; init; }

    /// <summary>It begins by itself, so that nobody fishes in vain before he knows of it.</summary>
    public bool IsBegun { get; init; }
    public int Points => IsMain ? 20 : 10;
}

/// <summary>A sea to sail on.</summary>
/// <param name="Map">
/// Rows of hexagons, each second one half a field further to the right. S is the boat, o water, a dot land; tasks are named
/// by 1 to 6, M and N, rewards by a to e.
/// </param>
/// <param name="Look">That only this sea has.</param>
sealed record TripSea(
    string Id,
    string Title,
    string About,
    string[] Map,
    Dictionary<char, TripTask> Tasks,
    string Look
)
{
    public required string Water { get; init; }

    /// <summary>Of the picture that all scenery comes from.</summary>
    public required string Seed { get; init; }

    /// <summary>What the land is made of, the islands in it, and what lies about.</summary>
    public required string[] Grounds { get; init; }
    public required string[] Islands { get; init; }
    public required string[] Flotsam { get; init; }
}

/// <summary>
/// The seas of the trips. On the first day one gets as far as the task that opens on the second; behind it lies a new half
/// of the sea. Nine minutes of fishing a day do what costs nothing, and that with two of the four others wins the main reward.
/// </summary>
static class TripSeas
{
    static readonly string[] bays =
    [
        " . . b o . . d o .",
        "  . . o 3 . o o 6 o",
        " S o . o o . o . e",
        "  o 1 o M 4 o c o N",
        " o . a . o . o o o",
        "  . . o 2 . 5 o o .",
        " . . o o . . o . .",
    ];

    /// <summary>The server fills in the amount.</summary>
    public static readonly Dictionary<string, string> Texts = new()
    {
        ["fish"] = "Catch {amount} fish",
        ["rare"] = "Catch {amount} rare fish or better",
        ["epic"] = "Catch {amount} epic fish or better",
        ["stars"] = "Catch {amount} fish with 3+ stars",
        ["bright"] = "Catch {amount} fish with 4+ stars",
        ["duel"] = "Fish a duel to the end",
        ["duels"] = "Fish {amount} duels to the end",
        ["wins"] = "Win {amount} duels in a row",
        ["packs"] = "Open {amount} packs",
    };

    public static readonly TripSea[] All =
    [
        new(
            "palms",
            "The Thousand Palms",
            "A chest behind the last buoy",
            bays,
            new()
            {
                ['1'] = new("fish", 4) { IsBegun = true },
                ['M'] = new("fish", 10) { IsMain = true },
                ['2'] = Duel("duel", 1) with { Tickets = 1 },
                ['3'] = Rare("rare", 3, "RARE,EPIC,MYTHICAL,LEGENDARY") with { Tickets = 1 },
                ['4'] = new("fish", 4) { Day = 2 },
                ['N'] = new("fish", 12) { IsMain = true },
                ['5'] = Rare("epic", 2, "EPIC,MYTHICAL,LEGENDARY") with { Tickets = 1 },
                ['6'] = Duel("wins", 2) with
                {
                    If = (TargetConditionEnumProto.DUEL_RESULTS, "WIN"),
                    InARow = true,
                    Tickets = 1,
                },
            },
            "frame-palms"
        )
        {
            Water = "reef",
            Seed = "4",
            Grounds = ["deep-1", "deep-2", "shallow-1", "shallow-2", "reef-1", "reef-2"],
            Islands = ["island-palms", "island-palms", "island-village", "island-volcano", "island-arch", "lighthouse"],
            Flotsam = ["wreck", "buoy", "jetty-shop", "whirlpool"],
        },
        new(
            "floes",
            "The Sea of Floes",
            "A chest behind the last buoy",
            // Seen from the other shore: of seven rows the odd ones stay odd.
            [.. bays.Reverse()],
            new()
            {
                ['1'] = new("fish", 4) { IsBegun = true },
                ['M'] = new("fish", 10) { IsMain = true },
                ['2'] = new("packs", 2, TargetTypeEnumProto.BOOSTER_OPENED)
                {
                    Icon = "chest",
                    Way = "PACKS",
                    Tickets = 1,
                },
                ['3'] = Starry("stars", 3, 3) with { Tickets = 1 },
                ['4'] = new("fish", 4) { Day = 2 },
                ['N'] = new("fish", 12) { IsMain = true },
                ['5'] = Starry("bright", 2, 4) with { Tickets = 1 },
                ['6'] = Duel("duels", 2) with { Tickets = 1 },
            },
            "frame-floes"
        )
        {
            Water = "fjord",
            Seed = "7",
            Grounds = ["deep-1", "deep-3", "ice-1", "ice-2", "ice-3", "shallow-1"],
            Islands = ["iceberg", "iceberg", "island-pines", "lighthouse-rock", "island-pines"],
            Flotsam = ["wreck-steamer", "iceberg", "buoy"],
        },
    ];

    static TripTask Duel(string text, int amount) =>
        new(text, amount, TargetTypeEnumProto.DUEL_FINISHED) { Icon = "duel", Way = "DUEL" };

    static TripTask Rare(string text, int amount, string rarities) =>
        new(text, amount) { If = (TargetConditionEnumProto.FISH_RARITIES, rarities) };

    static TripTask Starry(string text, int amount, int stars) =>
        new(text, amount) { If = (TargetConditionEnumProto.FISH_MIN_STARS, $"{stars}"), Icon = "star" };
}
