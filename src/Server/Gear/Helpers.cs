using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gear;

/// <summary>What the player takes along and uses up: buffs, one for each fight, and baits, one for each catch.</summary>
public sealed class Helpers : PlayerPart
{
    public Dictionary<string, int> Buffs { get; set; } = [];
    public List<string> EquippedBuffs { get; set; } = [];
    public Dictionary<string, int> Baits { get; set; } = [];
    public List<string> EquippedBaits { get; set; } = [];

    /// <summary>A client that hears of no equipped baits takes them all off.</summary>
    public override bool IsAlwaysTold => true;

    public override void Begin()
    {
        foreach (var buff in World.Content.Start.buffs)
            AddBuff(buff.id!, buff.amount);
    }

    public void AddBuff(string id, int amount)
    {
        Buffs[id] = Buffs.GetValueOrDefault(id) + amount;
        Player.Did(new(DeedKind.BuffGained, id, amount));
    }

    [Command("Gives helpers")]
    public void Give(string buff, int amount) =>
        AddBuff(World.Content.Buffs.Find(buff)?.id ?? throw new RefusedException($"no buff \"{buff}\""), amount);

    public void AddBait(string id, int amount)
    {
        Baits[id] = Baits.GetValueOrDefault(id) + amount;
        Player.Did(new(DeedKind.BaitGained, id, amount));
    }

    [Command("Empties the box of baits")]
    public void EmptyBaits()
    {
        Baits.Clear();
        EquippedBaits.Clear();
    }

    List<string>? again;

    /// <summary>Those that come along. What was endless for some hours stays at home afterwards.</summary>
    public IEnumerable<string> BuffsAlong => again ?? EquippedBuffs.Where(IsThere);

    /// <summary>A fish bites once more: what has been used for it, perhaps as the last of its kind, helps again.</summary>
    internal T Again<T>(IEnumerable<string> with, Func<T> bite)
    {
        again = [.. with.Where(id => World.Content.Buffs.Find(id) is not null)];
        try
        {
            return bite();
        }
        finally
        {
            again = null;
        }
    }

    bool IsThere(string buff) =>
        (Buffs.GetValueOrDefault(buff) > 0 || Player.HappyHours.IsEndless(buff)) && HasUse(buff);

    /// <summary>Nobody needs a second hook for the last fish of a lure.</summary>
    bool HasUse(string buff) => !IsSecondHook(buff) || Player.LureBox.UsesLeft != 1;

    /// <summary>The effect of the equipped buff of this type; 0 without one.</summary>
    public float EffectOf(BuffTypeEnumProto type) =>
        BuffsAlong.Select(id => World.Content.Buffs.Find(id)).FirstOrDefault(buff => buff?.type == type)?.modifier ?? 0;

    /// <summary>Else it goes on for some hours.</summary>
    internal bool UsesUpSonar =>
        again is null
        && BuffsAlong.Any(id =>
            World.Content.Buffs.Find(id)?.type == BuffTypeEnumProto.SONAR && !Player.HappyHours.IsEndless(id)
        );

    /// <summary>Fish that were to come up beside the first one, by what was taken along.</summary>
    public float MoreFish(IEnumerable<string> along) =>
        along
            .Select(id => World.Content.Buffs.Find(id))
            .FirstOrDefault(buff => buff?.type == BuffTypeEnumProto.MULTI_HOOK)
            ?.modifier - 1
        ?? 0;

    public override float Bonus(Bonus what, LureProto lure) =>
        what switch
        {
            Balance.Bonus.RareFish => EffectOf(BuffTypeEnumProto.FISH_PROBABILITY),
            Balance.Bonus.Damage => EffectOf(BuffTypeEnumProto.DAMAGE),
            Balance.Bonus.Line => EffectOf(BuffTypeEnumProto.FISHING_LINE),
            _ => 0,
        };

    /// <summary>One of a kind at a time: a second one of the same type takes the place of the first.</summary>
    public void EquipBuff(string? id)
    {
        var buff = World.Content.Buffs.Find(id);
        RefusedException.Unless(buff != null && IsThere(id!), $"no buff \"{id}\"");
        EquippedBuffs.RemoveAll(each => World.Content.Buffs.Find(each)?.type == buff!.type);
        EquippedBuffs.Add(id!);
    }

    public void EquipBait(string? id)
    {
        var bait = World.Content.Baits.Find(id);
        RefusedException.Unless(bait is { enabled: true } && Baits.GetValueOrDefault(id!) > 0, $"no bait \"{id}\"");
        EquippedBaits.RemoveAll(each =>
            World.Content.Baits.Find(each)?.targetRarity.Intersect(bait!.targetRarity).Any() != false
        );
        EquippedBaits.Add(id!);
    }

    /// <summary>Small baits into better ones.</summary>
    public BaitProto MergeBaits(string? id, int times)
    {
        var bait = World.Content.Baits.Find(id) ?? throw new RefusedException($"no bait \"{id}\"");
        int club =
            Player
                .Subscriptions.Benefits?.baitsUpgrades?.upgrades.FindLast(each => each.value == bait.level)
                ?.requiredAmountToUpgrade
            ?? bait.requiredAmountToUpgrade;
        long needed = (long)club * times;
        RefusedException.Unless(bait.requiredAmountToUpgrade > 0 && times > 0, "this bait does not get better");
        RefusedException.Unless(Baits.GetValueOrDefault(bait.id!) >= needed, "too few baits");
        var better =
            World.Content.Baits.FirstOrDefault(each =>
                each.level == bait.level + 1 && each.targetRarity.SequenceEqual(bait.targetRarity)
            ) ?? throw new RefusedException("there is no better bait");
        Use(Baits, EquippedBaits, bait.id!, (int)needed);
        return better;
    }

    /// <summary>So many of each of them are there; as many as anybody likes where none is used up.</summary>
    public int LeastAlong =>
        BuffsAlong
            .Where(id => !Player.HappyHours.IsEndless(id) && !IsSecondHook(id))
            .Select(id => Buffs.GetValueOrDefault(id))
            .DefaultIfEmpty(int.MaxValue)
            .Min();

    /// <summary>It brings one more fish, however many hooks there are.</summary>
    bool IsSecondHook(string buff) => World.Content.Buffs.Find(buff)?.type == BuffTypeEnumProto.MULTI_HOOK;

    /// <summary>A fight begins: every equipped buff is used, one for each hook.</summary>
    /// <param name="isSent">This fish was sure to come, so ground bait has done nothing.</param>
    public void UseBuffs(int times = 1, bool isSent = false)
    {
        EquippedBuffs.RemoveAll(id => !IsThere(id));
        foreach (var id in EquippedBuffs.ToList())
        {
            if (isSent && World.Content.Buffs.Find(id)?.type == BuffTypeEnumProto.FISH_PROBABILITY)
                continue;
            if (!Player.HappyHours.IsEndless(id))
                Use(Buffs, EquippedBuffs, id, IsSecondHook(id) ? 1 : times);
            Player.Did(new(DeedKind.BuffUsed, id));
        }
    }

    /// <summary>The bait beside this lure, as the game shows it: one that brings no colour of its fish stays in the box.</summary>
    public BaitProto? BaitFor(LureProto lure) =>
        World.Content.FishOf(lure) is { } fish
            ? EquippedBaits
                .Select(id => World.Content.Baits.Find(id))
                .FirstOrDefault(bait =>
                    bait?.targetRarity.Exists(each => each.ToString() == lure.rank) == true && Colours(bait, fish)
                )
            : null;

    bool Colours(BaitProto bait, FishProto fish) =>
        World
            .Content.Root.fishVariantsDrawingConfigurationsTable.Find(each =>
                each.id == bait.fishVariantDrawingConfigurationId
            )
            ?.drawingWeights.Exists(each => fish.fishVariants.Exists(variant => variant.id == each.variantId)) == true;

    /// <summary>How many of that there are.</summary>
    public int BaitsFor(LureProto lure) => BaitFor(lure) is { id: { } id } ? Baits.GetValueOrDefault(id) : 0;

    /// <summary>The next fish that can comes in these colours, whatever is on the hook.</summary>
    public string? NextVariant { get; set; }

    [Command("Lets the next fish come in gold, or with 2 in moonlight")]
    public void Dye(int colour = 1) => NextVariant = $"variant_{colour}";

    /// <summary>The colours in which this fish comes; none for its own.</summary>
    public string? DrawVariant(FishProto fish, LureProto lure)
    {
        if (NextVariant is { } next && fish.fishVariants.Exists(variant => variant.enabled && variant.id == next))
        {
            NextVariant = null;
            return next;
        }
        var bait = BaitFor(lure);
        var (more, colours) = Player.HappyHours.MoreColours(bait, lure);
        float usual = bait == null ? 0 : bait.fishVariantChance * (1 + Player.Bonus(Balance.Bonus.Bait, lure));
        if (usual + more <= 0 || !World.Dice.Chance(usual + more))
            return null;
        colours ??= bait?.fishVariantDrawingConfigurationId;
        var configurations = World.Content.Root.fishVariantsDrawingConfigurationsTable;
        var drawn = World.Dice.Pick(
            (
                colours == null ? configurations.FirstOrDefault() : configurations.Find(each => each.id == colours)
            )?.drawingWeights.FindAll(each =>
                fish.fishVariants.Exists(variant => variant.enabled && variant.id == each.variantId)
            )
                ?? [],
            each => each.weight
        );
        return drawn?.variantId;
    }

    /// <summary>
    /// The colour that the player's bait for this fish brings most readily, and how often. None for whoever has too little
    /// bait to count on even one.
    /// </summary>
    public (string Id, float Share)? SureColourOf(FishProto fish)
    {
        var rank = World.Content.LureOf(fish).rank;
        var colours =
            from bait in World.Content.Baits
            where bait.enabled && bait.targetRarity.Exists(each => each.ToString() == rank)
            let draws = World.Content.Root.fishVariantsDrawingConfigurationsTable.Find(each =>
                each.id == bait.fishVariantDrawingConfigurationId
            )
            where draws != null
            from drawn in draws.drawingWeights
            where fish.fishVariants.Exists(variant => variant.enabled && variant.id == drawn.variantId)
            let share = bait.fishVariantChance * drawn.weight / draws.drawingWeights.Sum(each => each.weight)
            where share * Baits.GetValueOrDefault(bait.id!) >= 1
            orderby share descending
            select (drawn.variantId!, share);
        return colours.Select(each => ((string, float)?)each).FirstOrDefault();
    }

    public void UseBait(BaitProto bait)
    {
        Use(Baits, EquippedBaits, bait.id!, 1);
        Player.Did(new(DeedKind.BaitUsed, bait.id));
    }

    static void Use(Dictionary<string, int> owned, List<string> equipped, string id, int amount)
    {
        owned[id] -= amount;
        if (owned[id] <= 0)
            equipped.Remove(id);
    }

    public override void Tell(PlayerInfo info)
    {
        info.backpack ??= new();
        foreach (var (id, amount) in Buffs)
            info.backpack.buffs.Add(
                new()
                {
                    id = id,
                    amount = (uint)amount,
                    equippable = HasUse(id),
                }
            );
        foreach (var (id, amount) in Baits)
            info.baits.Add(new() { id = id, amount = (uint)amount });
        info.equippedBaits.AddRange(EquippedBaits);
        info.equipment ??= new();
        info.equipment.buffs.AddRange(BuffsAlong);
    }
}
