using System.Security.Cryptography;
using System.Text;
using Tarnhook.Protocol;

namespace Tarnhook.Rules.Content;

/// <summary>
/// The game's design as one file holds it, with the look-ups that rules need. Nothing changes it once it is loaded,
/// so any thread may read it.
/// </summary>
public sealed class GameContent
{
    readonly ILookup<string, LureProto> luresByFishery;
    readonly ILookup<string, FishProto> fishByFishery;
    readonly Lazy<HashSet<string>> missing;
    readonly Dictionary<string, FisheryProto> fisheryOfFish = [];
    readonly Dictionary<string, LureProto> lureOfFish = [];

    public GameContent(GameModelProto root, string hash = "")
    {
        Root = root;
        Hash = hash;
        ShareSteps(root);
        Fisheries = new("fisheryTable", [.. root.fisheryTable.OrderBy(f => f.order)], r => r.id);
        Fish = new("fishTable", root.fishTable, r => r.id);
        Lures = new("lureTable", root.lureTable, r => r.id);
        LureSteps = new("lureUpgradeTable", root.lureUpgradeTable, r => r.id);
        Rods = new("rodTable", root.rodTable, r => r.id);
        RodProperties = new("rodPropertyTable", root.rodPropertyTable, r => r.id);
        RodBaskets = new("rodPropertiesBasketTable", root.rodPropertiesBasketTable, r => r.id);
        Gears = new("extendedGearTable", root.extendedGearTable, r => r.id);
        Buffs = new("buffTable", root.buffTable, r => r.id);
        Baits = new("baitsTable", root.baitsTable, r => r.id);
        Packs = new("packTable", root.packTable, r => r.id);
        Boosters = new("boosterTable", root.boosterTable, r => r.id);
        BoosterParams = new("boosterParamsTable", root.boosterParamsTable, r => r.id);
        StarMeters = new("starMeterTable", root.starMeterTable, r => r.id);
        SizeRewards = new("starMeterSizeRewardsTable", root.starMeterSizeRewardsTable, r => r.id);
        Minigames = new("minigameTable", root.minigameTable, r => r.id);
        Pulls = new("fishAggressionTable", root.fishAggressionTable, r => r.id);
        ShopItems = new("shopItemTable", root.shopItemTable, r => r.id);
        Levels = [.. root.levelTable.OrderBy(l => l.order)];

        missing = new(() => [.. Offering.Features.Where(each => !root.Has(each))]);
        luresByFishery = root.lureTable.ToLookup(l => l.fisheryId);
        fishByFishery = (
            from fishery in root.fisheryTable
            from id in fishery.listOfFish
            let fish = Fish.Find(id)
            where fish is not null && !fish.isBoss && !IsMystery(fish.rank)
            select (fishery.id, fish)
        ).ToLookup(each => each.id, each => each.fish);
        foreach (var fishery in root.fisheryTable)
        foreach (var fish in fishery.listOfFish.Concat(fishery.bossesData.Select(boss => boss.bossId!)))
            fisheryOfFish[fish] = fishery;
        foreach (var lure in root.lureTable)
            lureOfFish[lure.fishId] = lure;
    }

    /// <summary>Lures can have one list of steps between them; from here on each has its own.</summary>
    static void ShareSteps(GameModelProto root)
    {
        foreach (var lure in root.lureTable)
            if (root.lureUpgradesConfigTable.Find(steps => steps.id == lure.lureUpgradesConfigId) is { } shared)
            {
                lure.listOfUpgrades.Clear();
                lure.listOfUpgrades.AddRange(shared.upgrades);
            }
    }

    /// <summary>Every record, for what has no look-up of its own. It is shared: do not change it.</summary>
    public GameModelProto Root { get; }

    /// <summary>MD5 of the file, by which client and server see that they hold the same.</summary>
    public string Hash { get; }

    /// <summary>In the order in which a player reaches them.</summary>
    public Table<FisheryProto> Fisheries { get; }
    public Table<FishProto> Fish { get; }
    public Table<LureProto> Lures { get; }
    public Table<LureUpgradeProto> LureSteps { get; }
    public Table<RodProto> Rods { get; }
    public Table<RodPropertyProto> RodProperties { get; }
    public Table<RodPropertiesBasketProto> RodBaskets { get; }
    public Table<ExtendedGearProto> Gears { get; }
    public Table<BuffProto> Buffs { get; }
    public Table<BaitProto> Baits { get; }

    /// <summary>Rewards: what each is made of.</summary>
    public Table<PackProto> Packs { get; }

    /// <summary>Packs of cards, and what is drawn when one is opened.</summary>
    public Table<BoosterProto> Boosters { get; }
    public Table<BoosterParamsProto> BoosterParams { get; }
    public Table<StarMeterProto> StarMeters { get; }
    public Table<StarMeterSizeRewardsProto> SizeRewards { get; }
    public Table<MinigameProto> Minigames { get; }

    /// <summary>How fish pull on the line, by the fish's <c>agressionId</c>.</summary>
    public Table<FishAggressionProto> Pulls { get; }
    public Table<ShopItemProto> ShopItems { get; }

    /// <summary>From level 1 on; the last row is one that nobody reaches.</summary>
    public IReadOnlyList<LevelProto> Levels { get; }

    public SettingsProto Settings => Root.settings!;

    /// <summary>What a new player begins with.</summary>
    public StartingPlayerProto Start => Root.startingPlayerTable.Find(s => s.id == Settings.startingPlayerValuesId)!;

    /// <summary>What has come after the release, and is played with.</summary>
    public IReadOnlyList<ContentPack> Added { get; private init; } = [];

    /// <summary>Names of packs that can't be used, and why.</summary>
    public IReadOnlyList<(string Name, string Why)> Refused { get; private init; } = [];

    /// <param name="packs">Where later packs lie. One that can't be used changes nothing.</param>
    public static GameContent Load(string path, params IEnumerable<string> packs)
    {
        var bytes = File.ReadAllBytes(path);
        var folders = ContentPack.FoldersIn(packs).ToList();
        if (folders.Count == 0)
            return Read(bytes);
        var root = ProtoMessage.Parse<GameModelProto>(bytes);
        List<ContentPack> taken = [];
        List<(string, string)> refused = [];
        foreach (var folder in folders)
            try
            {
                var pack = ContentPack.Read(folder);
                if (pack.AddTo(root))
                    taken.Add(pack);
            }
            catch (InvalidDataException e)
            {
                refused.Add((Path.GetFileName(folder), e.Message));
            }
        var hashes = string.Concat(taken.Select(pack => pack.Hash));
        return new(root, Convert.ToHexStringLower(MD5.HashData([.. bytes, .. Encoding.ASCII.GetBytes(hashes)])))
        {
            Added = taken,
            Refused = refused,
        };
    }

    public static GameContent Read(byte[] bytes) =>
        new(ProtoMessage.Parse<GameModelProto>(bytes), Convert.ToHexStringLower(MD5.HashData(bytes)));

    public FisheryProto FisheryOf(FishProto fish) => fisheryOfFish[fish.id];

    /// <summary>The species' own lure; a boss takes that of its water.</summary>
    public LureProto LureOf(FishProto fish) =>
        lureOfFish.GetValueOrDefault(fish.id) ?? Lures[FisheryOf(fish).defaultLure];

    /// <summary>True for what the design has and has on, by its names in <see cref="Offering"/>. Each cast asks for some of it.</summary>
    public bool Has(string feature) => !missing.Value.Contains(feature);

    /// <summary>The species that the lure brings; none for a fishery's own lure, which brings any.</summary>
    public FishProto? FishOf(LureProto lure) => Fish.Find(lure.fishId);

    /// <summary>
    /// Those that anybody can meet there: neither bosses nor those that bite on nothing but a mysterious lure are among them.
    /// </summary>
    public IEnumerable<FishProto> FishIn(FisheryProto fishery) => fishByFishery[fishery.id];

    /// <summary>Of a fish or a lure.</summary>
    public static bool IsMystery(string? rank) => rank == nameof(RarityEnumProto.MYSTERIOUS);

    public IEnumerable<LureProto> LuresIn(FisheryProto fishery) => luresByFishery[fishery.id];

    /// <summary>What a lure's level does and cost; level 0 is the lure as it is found. None past its last level.</summary>
    public LureUpgradeProto? StepOf(LureProto lure, int level) =>
        level >= 0 && level < lure.listOfUpgrades.Count ? LureSteps[lure.listOfUpgrades[level]] : null;

    /// <summary>The row of a level, or none past the last.</summary>
    public LevelProto? Level(int level) => level >= 1 && level <= Levels.Count ? Levels[level - 1] : null;

    /// <summary>Experience that leads from the level before to this one; none past the last level that can be reached.</summary>
    public int? ExperienceFor(int level) => level < Levels.Count ? Level(level)?.expNeeded : null;
}
