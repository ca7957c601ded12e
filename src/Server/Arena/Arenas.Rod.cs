using Tarnhook.Protocol;
using Tarnhook.Server.Account;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;

namespace Tarnhook.Server.Arena;

/// <summary>The rod that the player has in an arena: nobody else has the same.</summary>
public sealed class TideRod
{
    public int Level { get; set; } = 1;

    /// <summary>Levels of the bonuses, by id.</summary>
    public Dictionary<string, int> Bonuses { get; set; } = [];

    /// <summary>Bonuses that the player may still choose: one waits from the beginning, and one comes with each level.</summary>
    public int Choices { get; set; } = 1;

    /// <summary>Those that lie before him, until he has chosen.</summary>
    public List<string> Drawn { get; set; } = [];
}

// The rod.
public sealed partial class Arenas
{
    const int BonusesToChoose = 3;

    ArenaGearProto RodOf(Match match) =>
        World.Content.Root.arenaGearTable.Find(each => each.id == DesignOf(match).gearId)!;

    List<ArenaGearLevelProto> LevelsOf(Match match) => RodOf(match).levels;

    /// <summary>From this level to the next; the first one may have a price of its own.</summary>
    SinglePriceModelProto? PriceOf(Match match, int level) =>
        (level == 1 ? RodOf(match).baseLevelUpgradePrice : null) ?? LevelsOf(match)[level - 1].upgradePrice;

    /// <summary>What the design has no price for is free.</summary>
    void Pay(SinglePriceModelProto? price)
    {
        if (price is { price: > 0 })
            Player.Wallet.Take(price.resource, price.price);
    }

    ArenaGearLevelProto GearOf(Match match) => LevelsOf(match)[match.Rod.Level - 1];

    ArenaGearBonusProto BonusOf(string? id) =>
        World.Content.Root.arenaGearBonusTable.Find(each => each.id == id)
        ?? throw new RefusedException($"no bonus \"{id}\"");

    static double ValueOf(ArenaGearBonusProto bonus, int level) => level > 0 ? bonus.levelBonuses[level - 1] : 0;

    /// <summary>With all bonuses that help against such a fish.</summary>
    ArenaGearLevelProto GearAgainst(Match match, string rarity)
    {
        var gear = GearOf(match);
        var grown = new ArenaGearLevelProto
        {
            castDmg = gear.castDmg,
            dps = (int)Math.Round(gear.dps * Times(ArenaGearBonusProto.GearBonusTypeProto.DPS)),
            critStrikeDmg = (int)
                Math.Round(gear.critStrikeDmg * Times(ArenaGearBonusProto.GearBonusTypeProto.CRIT_DMG)),
            timeToCatchFish = gear.timeToCatchFish * Times(ArenaGearBonusProto.GearBonusTypeProto.TIME_TO_CATCH),
        };
        grown.critCharges.AddRange(gear.critCharges);
        return grown;

        double Times(ArenaGearBonusProto.GearBonusTypeProto type) =>
            1
            + match
                .Rod.Bonuses.Select(each => (Bonus: BonusOf(each.Key), Level: each.Value))
                .Where(each => each.Bonus.type == type && each.Bonus.fishRarityId == rarity)
                .Sum(each => ValueOf(each.Bonus, each.Level));
    }

    public ArenaGear Upgrade(string? arena)
    {
        var match = Asked(arena);
        Pay(PriceOf(match, match.Rod.Level) ?? throw new RefusedException("it cannot grow any more"));
        match.Rod.Level++;
        match.Rod.Choices++;
        Player.Did(new(DeedKind.ArenaGearUpgraded, match.Design) { Level = match.Rod.Level });
        return DescribeRod(match);
    }

    /// <summary>The rod begins anew, and what its levels have cost comes back: else nobody would try another way.</summary>
    public ArenaGear Reset(string? arena)
    {
        var match = Asked(arena);
        RefusedException.Unless(match.Rod.Level > 1, "it has not grown yet");
        Pay(GearOf(match).resetPrice);
        // Nobody has earned that.
        foreach (var paid in Enumerable.Range(1, match.Rod.Level - 1).Select(level => PriceOf(match, level)))
            if (paid is { price: > 0 })
                Player.Wallet[paid.resource] += paid.price;
        match.Rod = new();
        return DescribeRod(match);
    }

    /// <summary>To ask again brings the same ones: they lie there until one is chosen.</summary>
    public ArenaDrawBonusReply DrawBonuses(string? arena)
    {
        var match = Asked(arena);
        RefusedException.Unless(match.Rod.Choices > 0, "no bonus waits");
        if (match.Rod.Drawn.Count == 0)
            Draw(match, BonusesToChoose);
        var reply = new ArenaDrawBonusReply();
        reply.drawnBonuses.AddRange(match.Rod.Drawn.Select(id => Change(match, id)));
        reply.possibleBonuses.AddRange(Possible(match).Select(each => Change(match, each.gearBonusId!)));
        return reply;
    }

    public ArenaRedrawBonusReply RedrawBonuses(string? arena, bool isMany)
    {
        var match = Asked(arena);
        RefusedException.Unless(match.Rod.Drawn.Count > 0, "none have been drawn");
        var gear = GearOf(match);
        RefusedException.Unless(!isMany || gear.bonusMultiRedrawPrice != null, "not so many at once");
        Pay(isMany ? gear.bonusMultiRedrawPrice : gear.bonusRedrawPrice);
        Draw(match, isMany ? gear.multiRedrawBonusAmount : BonusesToChoose);
        var reply = new ArenaRedrawBonusReply();
        reply.drawnBonuses.AddRange(match.Rod.Drawn.Select(id => Change(match, id)));
        return reply;
    }

    public ArenaGearPickBonusReply ChooseBonus(string? arena, string? bonus)
    {
        var match = Asked(arena);
        RefusedException.Unless(match.Rod.Drawn.Contains(bonus!), $"no bonus \"{bonus}\" was drawn");
        match.Rod.Bonuses[bonus!] = match.Rod.Bonuses.GetValueOrDefault(bonus!) + 1;
        match.Rod.Drawn.Clear();
        match.Rod.Choices--;
        var reply = new ArenaGearPickBonusReply { nextBonusDrawAvailable = CanChoose(match) };
        reply.bonuses.AddRange(match.Rod.Bonuses.Keys.Select(id => DescribeBonus(match, id)));
        return reply;
    }

    /// <summary>A choice among nothing would stand in the way of the next level.</summary>
    bool CanChoose(Match match) => match.Rod.Choices > 0 && Possible(match).Count > 0;

    /// <summary>Those that can still grow.</summary>
    List<ArenaGearBonusDrawWeightProto> Possible(Match match) =>
        GearOf(match)
            .bonusesToDraw.FindAll(each =>
                match.Rod.Bonuses.GetValueOrDefault(each.gearBonusId!) < BonusOf(each.gearBonusId).levelBonuses.Count
            );

    void Draw(Match match, int count)
    {
        var left = Possible(match);
        match.Rod.Drawn.Clear();
        while (match.Rod.Drawn.Count < count && World.Dice.Pick(left, each => each.drawWeight) is { } next)
        {
            left.Remove(next);
            match.Rod.Drawn.Add(next.gearBonusId!);
        }
    }

    ArenaChangedBonus Change(Match match, string id)
    {
        int after = match.Rod.Bonuses.GetValueOrDefault(id) + 1;
        return new()
        {
            bonus = DescribeBonus(match, id),
            levelAfter = after,
            bonusValueAfter = ValueOf(BonusOf(id), after),
            isNew = after == 1,
        };
    }

    ArenaGearBonus DescribeBonus(Match match, string id)
    {
        var bonus = BonusOf(id);
        int level = match.Rod.Bonuses.GetValueOrDefault(id);
        return new()
        {
            id = id,
            rarityId = bonus.fishRarityId,
            currentLevel = level,
            maxLevel = bonus.levelBonuses.Count,
            bonusValue = ValueOf(bonus, level),
            type = (ArenaGearBonus.BonusType)bonus.type,
        };
    }

    ArenaGear DescribeRod(Match match)
    {
        var levels = LevelsOf(match);
        int level = match.Rod.Level;
        ArenaGearLevelProto now = levels[level - 1],
            next = levels[Math.Min(level, levels.Count - 1)],
            last = levels[^1];
        var design = RodOf(match);
        // It looks better with every second level, where the design has such pictures and names.
        var look = $"-{(level + 1) / 2}";
        var rod = new ArenaGear
        {
            currentLevel = level,
            maxLevel = levels.Count,
            rodAssetsId = World.Content.Root.rodAssetsTable.Exists(each => each.id == design.rodAssetsId + look)
                ? design.rodAssetsId + look
                : design.rodAssetsId,
            rodDetailsId = World.Content.Root.arenaRodDetailsTable.Exists(each => each.id == design.rodDetailsId + look)
                ? design.rodDetailsId + look
                : design.rodDetailsId,
            dps = now.dps,
            critDmg = now.critStrikeDmg,
            timeToCatchFish = now.timeToCatchFish,
            maxCritMultiplier = Multiplier(now),
            amountOfSonarFish = now.sonarFishCapacity,
            dpsIncreaseOnUpgrade = next.dps - now.dps,
            critDmgIncreaseOnUpgrade = next.critStrikeDmg - now.critStrikeDmg,
            timeToCatchFishIncreaseOnUpgrade = next.timeToCatchFish - now.timeToCatchFish,
            maxCritMultiplierIncreaseOnUpgrade = Multiplier(next) - Multiplier(now),
            amountOfSonarFishIncreaseOnUpgrade = next.sonarFishCapacity - now.sonarFishCapacity,
            maxDps = last.dps,
            maxCritDmg = last.critStrikeDmg,
            maxTimeToCatchFish = last.timeToCatchFish,
            maxCritMultiplierOnMaxLevel = Multiplier(last),
            maxAmountOfSonarFish = last.sonarFishCapacity,
            bonusDrawAvailable = CanChoose(match),
            hasNextLevel = level < levels.Count,
            resetPrice = Price((level == 1 ? design.baseResetPrice : null) ?? now.resetPrice),
            // A rod that cannot grow still has one, as clients read it.
            upgradePrice = Price(
                PriceOf(match, level) ?? levels.FindLast(step => step.upgradePrice is not null)?.upgradePrice
            ),
            bonusRedrawPrice = Price(now.bonusRedrawPrice),
            bonusMultiRedrawPrice = now.bonusMultiRedrawPrice is { } many ? Price(many) : null,
            // In the end there are not so many that can still grow.
            multiRedrawBonusAmount = Math.Min(now.multiRedrawBonusAmount, Possible(match).Count),
        };
        rod.bonuses.AddRange(match.Rod.Bonuses.Keys.Select(id => DescribeBonus(match, id)));
        return rod;

        static double Multiplier(ArenaGearLevelProto step) =>
            step.critCharges.Select(each => each.dmgMultiplier).DefaultIfEmpty().Max();

        static SinglePrice Price(SinglePriceModelProto? price) =>
            new()
            {
                id = price?.id ?? "",
                price = price?.price ?? 0,
                resource = new() { id = price?.resource ?? Wallet.Coins },
            };
    }
}
