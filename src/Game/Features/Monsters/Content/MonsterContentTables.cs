using Tarnhook.Features.Monsters;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

// Monsters, and the fights with them.
public static partial class LiveContent
{
    static readonly ContentRecord<MonsterSettingsProto, MonstersSettingsContentModel> monsterSettings = Record(
        200,
        "monsterSettings",
        c => c.monsterSettings,
        r => new MonstersSettingsContentModel(r)
    );

    static readonly ContentTable<string, MonsterSpotProto, MonsterSpotContentModel> monsterSpots = new(
        207,
        "monsterSpots",
        c => c.monsterSpotTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, MonsterProto, MonsterContentModel> monsters = new(
        208,
        "monsters",
        c => c.monsterTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, MonsterStarMeterProto, MonsterStarMeterContentModel> monstersStarMeters = new(
        209,
        "monstersStarMeters",
        c => c.monsterStarMeterTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, MonsterContractProto, MonsterSpotContractContentModel> monsterContracts = new(
        210,
        "monsterContracts",
        c => c.monsterContractTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<
        string,
        ImmersiveMinigameSettingsProto,
        ImmersiveMinigameSettingsContentModel
    > immersiveMinigameSettings = new(
        212,
        "immersiveMinigameSettings",
        c => c.immersiveMinigameSettingsTable,
        r => r.id,
        r => new(r)
    );

    static readonly LazyContentTable<
        string,
        StandaloneMinigameProto,
        StandaloneMinigameContentModel
    > standaloneMinigames = new(215, "standaloneMinigames", c => c.StandaloneMinigameTable, r => r.id, r => new(r));

    static readonly LazyContentTable<
        string,
        MonsterStandaloneMinigameProto,
        MonsterStandaloneMinigameContentModel
    > monsterStandaloneMinigames = new(
        216,
        "monsterStandaloneMinigames",
        c => c.MonsterStandaloneMinigameTable,
        r => r.id,
        r => new(r)
    );

    public static MonstersSettingsContentModel MonsterSettings => monsterSettings.Value;
    public static IReadOnlyCollection<MonsterContentModel> AllMonsters => monsters.All;
    public static IReadOnlyCollection<MonsterSpotContentModel> AllMonsterSpots => monsterSpots.All;

    public static MonsterSpotContentModel? GetMonsterSpot(string? id, bool allowNoExisting) =>
        monsterSpots.Get(id, canBeNull: allowNoExisting);

    public static MonsterSpotContentModel GetMonsterSpot(string? id) => monsterSpots.Get(id);

    public static MonsterContentModel? GetMonster(string? id, bool allowNoExisting) =>
        monsters.Get(id, canBeNull: allowNoExisting);

    public static MonsterContentModel GetMonster(string? id) => monsters.Get(id);

    public static MonsterStarMeterContentModel? GetMonstersStarMeter(string? id) =>
        monstersStarMeters.Get(id, canBeNull: true);

    public static MonsterSpotContractContentModel? GetMonsterContract(string? id) =>
        monsterContracts.Get(id, canBeNull: true);

    public static ImmersiveMinigameSettingsContentModel GetImmersiveMinigameSettings(string? id) =>
        immersiveMinigameSettings.Get(id);

    public static StandaloneMinigameContentModel GetStandaloneMinigameContentModel(string? id) =>
        standaloneMinigames.Get(id);

    public static MonsterStandaloneMinigameContentModel GetMonsterStandaloneMinigameContentModel(string? id) =>
        monsterStandaloneMinigames.Get(id);
}
