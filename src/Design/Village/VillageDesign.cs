using Tarnhook.Protocol;

namespace Tarnhook.Design.Village;

/// <summary>A house, and what each of its levels asks for.</summary>
/// <param name="Goods">What it is built of; later levels take more kinds.</param>
/// <param name="From">The level of the main house that it needs to be begun.</param>
sealed record House(
    string Id,
    HouseTypeProto Type,
    string Name,
    string About,
    string Picture,
    int Levels,
    int From,
    params string[] Goods
)
{
    /// <summary>It comes on Friday and leaves on Monday morning; its own people work on it.</summary>
    public bool IsGuest { get; init; }

    /// <summary>A field of the library, whose third level its last two levels ask for.</summary>
    public string? Craft { get; init; }
}

/// <summary>Something that the workshop makes.</summary>
/// <param name="Level">Of the workshop.</param>
/// <param name="Gives">The kind, its id, and how many.</param>
/// <param name="Costs">Goods and how many of them.</param>
sealed record Product(
    string Id,
    string Category,
    string Name,
    string About,
    int Level,
    int Minutes,
    (PackElementTypeEnumProto Kind, string Id, int Amount) Gives,
    params (string Goods, int Amount)[] Costs
)
{
    /// <summary>It can be made only while the guest is there.</summary>
    public bool IsOfGuest { get; init; }
}

/// <summary>Something to find out in the library.</summary>
/// <param name="Step">What each level adds.</param>
/// <param name="Column">Of the tree, from 0.</param>
sealed record Field(
    string Id,
    ResearchFieldProto.TypeProto Type,
    string Name,
    string About,
    string Icon,
    int Column,
    int Levels,
    float Step,
    bool IsShare,
    string? Goods,
    params string[] Parents
);

/// <summary>The village as it is thought out: who lives there, what is made, what can be learned.</summary>
static class VillageDesign
{
    public const string Main = "harbour_house",
        Workshop = "workshop",
        Library = "library",
        Guest = "trading_ship";

    /// <summary>The guest's first days; it comes again each week.</summary>
    public const string Arrives = "2020-01-10 04:00:00",
        Leaves = "2020-01-13 04:00:00";

    /// <summary>Seconds that each level takes, from the first on: a moment, a break, an evening, a night.</summary>
    public static readonly int[] Times = [10, 60, 300, 1200, 3600, 10_800, 28_800, 57_600];

    /// <summary>Goods of each kind for each level. A farm of the level before needs some two hours for them.</summary>
    public static readonly int[] Goods = [20, 60, 180, 420, 900, 1800, 3600, 6500];

    /// <summary>Coins for each level; the last two are for those who look for a use for theirs.</summary>
    public static readonly int[] Coins = [0, 800, 1600, 3200, 6000, 12_000, 175_000, 350_000];

    public static readonly House[] Houses =
    [
        new(
            Main,
            HouseTypeProto.MAIN_HOUSE,
            "Boathouse",
            "The heart of the village. No other house grows beyond it.",
            "harbour-house",
            8,
            0,
            "timber",
            "rope",
            "iron"
        ),
        new("sawmill", HouseTypeProto.FARM, "Sawmill", "Cuts timber while you fish.", "sawmill", 8, 1, "timber", "iron")
        {
            Craft = "sharp_saws",
        },
        new(
            Workshop,
            HouseTypeProto.WORKSHOP,
            "Workshop",
            "Turns what the village brings in into helpers and baits.",
            "workshop",
            6,
            1,
            "timber",
            "rope",
            "iron"
        )
        {
            Craft = "nimble_hands",
        },
        new(
            "ropewalk",
            HouseTypeProto.FARM,
            "Ropewalk",
            "Twists rope while you fish.",
            "ropewalk",
            8,
            2,
            "timber",
            "rope"
        )
        {
            Craft = "strong_hemp",
        },
        new(
            "forge",
            HouseTypeProto.FARM,
            "Forge",
            "Brings iron out of the mountain.",
            "forge",
            8,
            3,
            "timber",
            "rope",
            "iron"
        ),
        new(
            Library,
            HouseTypeProto.LIBRARY,
            "Library",
            "An old lighthouse full of books. What is found out there helps the whole village.",
            "library",
            5,
            4,
            "timber",
            "rope",
            "iron"
        ),
        new(
            Guest,
            HouseTypeProto.FARM,
            "Trading ship",
            "Brings iron from far away, and spices for your baits. It is here from Friday to Sunday.",
            "trading-ship",
            8,
            3,
            "timber",
            "rope"
        )
        {
            IsGuest = true,
        },
    ];

    /// <summary>What each farm brings.</summary>
    public static readonly (string House, string Goods)[] Farms =
    [
        ("sawmill", "timber"),
        ("ropewalk", "rope"),
        ("forge", "iron"),
        (Guest, "iron"),
    ];

    const PackElementTypeEnumProto Bait = PackElementTypeEnumProto.BAIT_PE,
        Helper = PackElementTypeEnumProto.BUFF_PE,
        Pack = PackElementTypeEnumProto.BOOSTER_PE,
        Resource = PackElementTypeEnumProto.RESOURCE_PE;

    public static readonly (string Id, string Name, string Icon)[] Categories =
    [
        ("baits", "Baits", "bait"),
        ("helpers", "Helpers", "helper-arm"),
        ("boxes", "Boxes", "chest"),
    ];

    public static readonly Product[] Products =
    [
        new(
            "ground_mix",
            "baits",
            "Bait",
            "Smoked over driftwood. Better baits are made of it.",
            1,
            2,
            (Resource, "plain_bait", 5),
            ("timber", 15)
        ),
        new("worm_tin", "baits", "Worms", "For common and rare fish", 1, 10, (Bait, "worm.1", 3), ("plain_bait", 5)),
        new(
            "shrimp_tin",
            "baits",
            "Shrimps",
            "For epic and mythical fish",
            2,
            20,
            (Bait, "shrimp.1", 3),
            ("plain_bait", 8),
            ("rope", 10)
        ),
        new(
            "squid_tin",
            "baits",
            "Moonlit squids",
            "For legendary fish",
            4,
            40,
            (Bait, "squid.1", 2),
            ("plain_bait", 12),
            ("iron", 10)
        ),
        new(
            "spiced_worm_tin",
            "baits",
            "Choice worms",
            "Spiced by the people of the trading ship",
            1,
            20,
            (Bait, "worm.2", 2),
            ("plain_bait", 12),
            ("timber", 30)
        )
        {
            IsOfGuest = true,
        },
        new(
            "spiced_shrimp_tin",
            "baits",
            "Choice shrimps",
            "Spiced by the people of the trading ship",
            1,
            40,
            (Bait, "shrimp.2", 2),
            ("plain_bait", 20),
            ("rope", 40)
        )
        {
            IsOfGuest = true,
        },
        new(
            "sonar_kit",
            "helpers",
            "Sonar",
            "Shows what is about to bite",
            1,
            30,
            (Helper, "sonar.buff", 1),
            ("timber", 60)
        ),
        new(
            "scent_kit",
            "helpers",
            "Scent",
            "The lure works as if it were three levels higher",
            2,
            30,
            (Helper, "lure.buff", 1),
            ("timber", 60),
            ("plain_bait", 5)
        ),
        new(
            "arm_kit",
            "helpers",
            "Strong arm",
            "Fish tire a quarter sooner",
            3,
            30,
            (Helper, "damage.buff", 1),
            ("rope", 60)
        ),
        new(
            "line_kit",
            "helpers",
            "Braided line",
            "The line bears a quarter more",
            3,
            30,
            (Helper, "line.buff", 1),
            ("rope", 80)
        ),
        new(
            "chance_kit",
            "helpers",
            "Ground bait",
            "Rare fish bite twice as often",
            5,
            30,
            (Helper, "chance.buff", 1),
            ("iron", 60),
            ("plain_bait", 10)
        ),
        new(
            "tackle_bag",
            "boxes",
            "Tackle bag",
            "A handful of cards for your lures",
            2,
            240,
            (Pack, "pack.small", 1),
            ("timber", 200),
            ("rope", 100)
        ),
        new(
            "tackle_chest",
            "boxes",
            "Sea chest",
            "Filled to the brim",
            6,
            480,
            (Pack, "pack.chest", 1),
            ("timber", 600),
            ("rope", 600),
            ("iron", 600)
        ),
    ];

    const ResearchFieldProto.TypeProto Make = ResearchFieldProto.TypeProto.RESOURCE_PRODUCTION_SPEED,
        Store = ResearchFieldProto.TypeProto.RESOURCE_STORAGE_CAP;

    public static readonly Field[] Fields =
    [
        new("sharp_saws", Make, "Sharp saws", "More timber from each log", "timber", 0, 5, .1f, true, "timber"),
        new(
            "deep_cellars",
            Store,
            "Deep cellars",
            "Sawmill, ropewalk and the like can store more",
            "chest",
            0,
            5,
            .15f,
            true,
            null
        ),
        new(
            "long_bench",
            ResearchFieldProto.TypeProto.WORKSHOP_QUEUE_SIZE,
            "A longer bench",
            "Room for more orders in the workshop",
            "hook",
            1,
            3,
            1,
            false,
            null,
            "sharp_saws"
        ),
        new(
            "old_plans",
            ResearchFieldProto.TypeProto.HOUSE_UPGRADE_SPEED,
            "Old plans",
            "Houses are ready sooner",
            "home",
            1,
            5,
            .1f,
            true,
            null,
            "deep_cellars"
        ),
        new(
            "strong_hemp",
            Make,
            "Strong hemp",
            "More rope from each field",
            "rope",
            1,
            5,
            .1f,
            true,
            "rope",
            "sharp_saws"
        ),
        new(
            "nimble_hands",
            ResearchFieldProto.TypeProto.WORKSHOP_CRAFTING_SPEED,
            "Nimble hands",
            "The workshop works faster",
            "gear",
            2,
            5,
            .1f,
            true,
            null,
            "long_bench"
        ),
        new(
            "second_crew",
            ResearchFieldProto.TypeProto.PARALLEL_HOUSE_UPGRADE,
            "A second crew",
            "Two houses can grow at once",
            "friends",
            2,
            1,
            1,
            false,
            null,
            "old_plans"
        ),
        new(
            "reading_lamp",
            ResearchFieldProto.TypeProto.FIELD_RESEARCH_SPEED,
            "A reading lamp",
            "You read faster",
            "eye",
            3,
            5,
            .1f,
            true,
            null,
            "nimble_hands"
        ),
        new(
            "second_desk",
            ResearchFieldProto.TypeProto.PARALLEL_FIELD_RESEARCH,
            "A second desk",
            "Two books at once",
            "album",
            3,
            1,
            1,
            false,
            null,
            "second_crew"
        ),
    ];

    /// <summary>Seconds for each level of a field, and the goods it takes.</summary>
    public static readonly int[] Study = [600, 3600, 14_400, 28_800, 57_600];
    public static readonly int[] StudyGoods = [150, 450, 1200, 2800, 6000];

    /// <summary>A pearl for three minutes; after the first hour five for each further one.</summary>
    public static int AtOnce(int seconds) =>
        (int)Math.Ceiling(Math.Min(seconds, 3600) / 180.0)
        + (int)Math.Ceiling(Math.Max(0, seconds - 3600) / 3600.0 * 5);
}
