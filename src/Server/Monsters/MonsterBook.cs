using Tarnhook.Protocol;
using Tarnhook.Rules.Fight;
using Tarnhook.Server.Account;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Monsters;

/// <summary>What a player has of a monster.</summary>
public sealed class MonsterRecord
{
    public int Points { get; set; }
    public int Stars { get; set; }
}

/// <summary>A fight that was paid for.</summary>
public sealed class MonsterFight
{
    public string Water { get; set; } = "";
    public string Monster { get; set; } = "";
    public int Tickets { get; set; }

    /// <summary>What they are called in the wallet.</summary>
    public string Voucher { get; set; } = Wallet.Tickets;

    /// <summary>What they count towards that which comes back for them.</summary>
    public int Counted { get; set; }

    /// <summary>It has got away, and the player may pay for another try.</summary>
    public bool IsLost { get; set; }

    /// <summary>This is such a try.</summary>
    public bool IsRetried { get; set; }

    /// <summary>The one that was looked for by itself, outside of a hunt.</summary>
    public string? Alone { get; set; }

    internal string Bet => $"{Alone ?? Water}/{Tickets}";
}

/// <summary>Draws the monsters, judges the fights with them, and keeps what lasts longer than a hunt.</summary>
public sealed partial class MonsterBook : PlayerPart
{
    const string By = "monster";

    /// <summary>What the hook itself takes from it.</summary>
    const int FirstStrike = 30;

    /// <summary>By now the legend has come, whatever the dice say.</summary>
    const int LegendComesBy = 15;

    /// <summary>A client counts hit points in parts of them.</summary>
    const double Rounding = .5;

    public Dictionary<string, MonsterRecord> Caught { get; set; } = [];
    public List<string> Welcomed { get; set; } = [];
    public List<string> SeenSets { get; set; } = [];
    public List<string> PaidSets { get; set; } = [];

    /// <summary>Tickets by water: all that were bet, and how often something came back for them.</summary>
    public Dictionary<string, int> Bet { get; set; } = [];
    public Dictionary<string, int> PaidBack { get; set; } = [];
    public Dictionary<string, int> Hunts { get; set; } = [];
    public int LastBet { get; set; } = 1;
    public MonsterFight? Open { get; set; }

    /// <summary>
    /// By place and bet, monsters that were met and not fought to the end. Each comes again before any other: else whoever
    /// does not like the one that bites would close the game and draw anew for nothing.
    /// </summary>
    public Dictionary<string, string> Met { get; set; } = [];

    /// <summary>What makers have opened, asked for, and do not want to fight with.</summary>
    public List<string> Unlocked { get; set; } = [];
    public string Forced { get; set; } = "";
    public bool IsInstant { get; set; }

    GameModelProto Design => World.Content.Root;

    public override void Mend()
    {
        if (Open is { } fight && Find(fight.Monster) == null)
            Open = null;
    }

    /// <summary>The game was closed, or has died, in the middle of a fight.</summary>
    public override DateTimeOffset? Due =>
        !Player.KnowsProfile && Player.Session != null && Open is { IsLost: false } ? World.Now : null;

    public override void Beat() => BreakOff();

    /// <summary>A fight that is cut short, and not by its monster, has cost nothing and counts for nothing.</summary>
    void BreakOff()
    {
        if (Open is not { IsLost: false } fight)
            return;
        Open = null;
        Met[fight.Bet] = fight.Monster;
        Player.Wallet[fight.Voucher] += fight.Tickets;
        if (fight.Alone != null)
            return;
        Bet[fight.Water] -= fight.Counted + (fight.IsRetried ? CountedAgain(fight.Water) : 0);
        Hunts[fight.Water]--;
        if (
            fight.IsRetried
            && Design.monsterSpotTable.Find(each => each.id == fight.Water)?.retryFishingPrice is { } paid
        )
            Player.Wallet[paid.resource!] += paid.price;
    }

    /// <summary>The fight begins: with the monster that was left there, else with a new one.</summary>
    MonsterProto Meet(MonsterFight fight, Func<MonsterProto> draw)
    {
        var monster = (Met.Remove(fight.Bet, out var left) ? Find(left) : null) ?? draw();
        fight.Monster = monster.id!;
        Open = fight;
        return monster;
    }

    MonsterProto? Find(string? id) => Design.monsterTable.Find(monster => monster.id == id);

    internal string? TrophyOf(string monster) =>
        Design.vanityBoatMonsterTrophyTable.Find(trophy => trophy.monsterId == monster)?.id;

    /// <summary>Of the same water.</summary>
    internal int OthersCaught(MonsterProto monster) =>
        Player
            .MonsterHunts.MonstersOf(monster.fisheryId!)
            .Count(each => each != monster && Caught.ContainsKey(each.id!));

    public MonsterStartFishingReply Start(string? water, string? voucherId, int amount)
    {
        var haunt = Player.MonsterHunts.HauntOf(water);
        Player.MonsterHunts.Asked(water);
        BreakOff();
        var voucher = haunt.vouchers.Find(each => each.resourceId == voucherId);
        RefusedException.Unless(
            voucher != null && haunt.voucherBets.Exists(bet => bet.amount == amount),
            $"no bet of {amount} \"{voucherId}\""
        );
        Player.Wallet.Take(voucher!.resourceId!, amount);
        int counted = amount * voucher.cashbackPoints;
        Bet[water!] = Bet.GetValueOrDefault(water!) + counted;
        Hunts[water!] = Hunts.GetValueOrDefault(water!) + 1;
        LastBet = amount;
        Meet(
            new()
            {
                Water = water!,
                Tickets = amount,
                Voucher = voucher.resourceId!,
                Counted = counted,
            },
            () => Draw(haunt, voucher)
        );
        return Begin(haunt);
    }

    /// <summary>The same monster once more, for a price.</summary>
    public MonsterStartFishingReply Retry(string? water)
    {
        var haunt = Player.MonsterHunts.HauntOf(water);
        Player.MonsterHunts.Asked(water);
        RefusedException.Unless(Open is { IsLost: true, Alone: null } && Open.Water == water, "nothing has got away");
        Player.Wallet.Take(haunt.retryFishingPrice!.resource!, haunt.retryFishingPrice.price);
        Bet[water!] = Bet.GetValueOrDefault(water!) + CountedAgain(water!);
        (Open!.IsLost, Open.IsRetried) = (false, true);
        return Begin(haunt);
    }

    /// <summary>What goes after a monster that got away is a ticket like any other.</summary>
    int CountedAgain(string water)
    {
        var haunt = Design.monsterSpotTable.Find(each => each.id == water);
        var voucher = haunt?.vouchers.Find(each => each.resourceId == haunt.retryFishingPrice?.resource);
        return voucher == null ? 0 : (int)haunt!.retryFishingPrice!.price * voucher.cashbackPoints;
    }

    MonsterProto Draw(MonsterSpotProto haunt, MonsterFishingVoucherProto voucher)
    {
        var all = Player.MonsterHunts.MonstersOf(haunt.id!).ToList();
        if (all.Find(monster => monster.id == Forced) is { } forced)
            return forced;
        var free = all.FindAll(monster =>
            Unlocked.Contains(monster.id!)
            || Player.MonsterHunts.ComesFrom(monster) <= World.Now
                && monster.locks.TrueForAll(each => Player.MonsterHunts.DoneFor(monster, each) >= each.requiredPoints)
        );
        var legend = free.Find(monster => monster.locks.Count > 0 && !Caught.ContainsKey(monster.id!));
        if (legend != null && Hunts[haunt.id!] >= LegendComesBy)
            return legend;
        return World.Dice.Pick(
                free,
                monster =>
                    (monster.drawWeightSpecified ? monster.drawWeight : 1)
                    * (
                        voucher.monsterRarityDrawWeights.Find(each => each.rarityId == monster.rarityId)?.drawWeight
                        ?? 0
                    )
            ) ?? throw new RefusedException("nothing lives there");
    }

    /// <summary>
    /// A design may let it hang on the rod that the player has there. One that it doesn't name does what the first does.
    /// </summary>
    MonsterRarityDamageProto DamageIn(MonsterSpotProto haunt, MonsterProto monster)
    {
        var all = haunt.rarityRodDamages.FindAll(each => each.rarityId == monster.rarityId);
        if (all is [{ constDamages: { } only }])
            return only;
        var rod = Player.Travels.VisitedOf(haunt.id!) is { } visited
            ? Player.RodRack.RodFor(World.Content.Lures[visited.Lure])
            : null;
        var rarity = (rod == null ? null : Player.Chargers.RarityOf(rod))?.ToString() ?? "BASIC";
        var suits = all.Find(each => each.rodRarity == rarity) ?? all[0];
        if (suits.constDamages is { } always)
            return always;
        var level =
            suits.rodDamages.Where(each => each.rodLevel <= (rod?.Level ?? 1)).MaxBy(each => each.rodLevel)
            ?? suits.rodDamages[0];
        var damage = new MonsterRarityDamageProto { dps = level.dps, critStrikeDmg = level.critStrikeDmg };
        damage.critCharges.AddRange(level.critCharges);
        return damage;
    }

    MonsterStartFishingReply Begin(MonsterSpotProto haunt)
    {
        var monster = Find(Open!.Monster)!;
        var damage = DamageIn(haunt, monster);
        Begin(monster, damage, haunt.critChargeLoadDuration);
        var reply = new MonsterStartFishingReply
        {
            monsterId = monster.id,
            dps = damage.dps,
            initialDmg = IsInstant ? monster.hp : FirstStrike,
            critStrikeDmg = damage.critStrikeDmg,
        };
        reply.critCharges.AddRange(Charges(damage));
        return reply;
    }

    static IEnumerable<MonsterFishingCritCharge> Charges(MonsterRarityDamageProto damage) =>
        damage.critCharges.Select(each => new MonsterFishingCritCharge { critMultiplier = each.critMultiplier });

    void Begin(MonsterProto monster, MonsterRarityDamageProto damage, float gathers) =>
        Player.Fight.Begin(
            By,
            monster.id!,
            IsInstant
                ? 0
                : FightLength.Seconds(
                    StrengthOf(monster),
                    FirstStrike,
                    damage.dps + damage.critStrikeDmg * damage.critCharges[0].critMultiplier / gathers
                )
        );

    /// <summary>Which it has left when it bites.</summary>
    double StrengthOf(MonsterProto monster) =>
        monster.hp
        * Design.immersiveMinigameSettingsTable.Find(each => each.id == monster.minigameSettingsId)!.startingHpPercent
        / 100.0;

    public MonsterFinishFishingReply Finish(MonsterFinishFishingRequest request)
    {
        RefusedException.Unless(
            Open is { IsLost: false, Alone: null } && Open.Water == request.fisheryId,
            "there is no such fight"
        );
        var fight = Open!;
        var monster = Find(fight.Monster)!;
        bool isCaught = Player.Fight.End(
            By,
            monster.id!,
            !request.lineBreak && (IsInstant || request.dmgDealt >= StrengthOf(monster) - Rounding)
        );
        if (Player.MonsterHunts.Now is null)
        {
            // It would have counted a moment earlier.
            BreakOff();
            return new() { status = MonsterFinishFishingReply.Status.SPOT_HAS_ENDED };
        }
        if (!isCaught)
        {
            (fight.IsLost, fight.IsRetried) = (true, false);
            var price = Player.MonsterHunts.HauntOf(fight.Water).retryFishingPrice!;
            return new()
            {
                status = MonsterFinishFishingReply.Status.FISH_ESCAPED,
                retryPrice = new()
                {
                    id = price.id,
                    resource = new() { id = price.resource },
                    price = (int)price.price,
                },
            };
        }
        Open = null;
        return new()
        {
            status = MonsterFinishFishingReply.Status.SUCCESS,
            caughtMonster = Keep(fight, monster, ShareAbove(request)),
        };
    }

    /// <summary>Of the time in which it pulled, how much the rod was right above it.</summary>
    static double ShareAbove(MonsterFinishFishingRequest request)
    {
        double pulled =
            request.timeInTooLowMs + request.timeInNormalMs + request.timeInPerfectMs + (double)request.timeInTooHighMs;
        return pulled > 0 ? Math.Clamp(request.timeInPerfectMs / pulled, 0, 1) : 0;
    }

    MonsterPointsDistributionProto RulesOf(MonsterProto monster) =>
        Design.monsterPointsDistributionTable.Find(each => each.id == monster.pointsDistributionId)!;

    internal int MostStarsOf(MonsterProto monster) =>
        RulesOf(monster).pointsToStars.Select(each => each.stars).DefaultIfEmpty(1).Max();

    (int Points, int Stars) Judge(MonsterProto monster, double share)
    {
        var rules = RulesOf(monster);
        int points = rules.addend + (int)(rules.multiplier * share);
        return (
            points,
            rules.pointsToStars.Where(each => points >= each.pointsThreshold).Max(each => (int?)each.stars) ?? 1
        );
    }

    /// <returns>What the player had of it, and the trophy that the first one brings.</returns>
    (MonsterRecord? Before, string? Trophy) Keep(MonsterProto monster, int points, int stars)
    {
        var before = Caught.GetValueOrDefault(monster.id!);
        Caught[monster.id!] = new()
        {
            Points = Math.Max(points, before?.Points ?? 0),
            Stars = Math.Max(stars, before?.Stars ?? 0),
        };
        var trophy = before == null ? TrophyOf(monster.id!) : null;
        if (trophy != null)
            Player.Looks.Add(VanityItemType.BOAT_MONSTER_TROPHY, trophy);
        Player.Did(new(DeedKind.MonsterCaught, monster.id!) { Points = points, Water = monster.fisheryId });
        return (before, trophy);
    }

    MonsterCatch Keep(MonsterFight fight, MonsterProto monster, double share)
    {
        var (points, stars) = Judge(monster, share);
        points *= fight.Tickets;
        var (before, trophy) = Keep(monster, points, stars);
        Player.MonsterHunts.Add(fight.Water, monster.id!, points, stars * fight.Tickets);
        var spot = Player.MonsterHunts.Asked(fight.Water);
        return new()
        {
            monsterId = monster.id,
            points = points,
            stars = stars,
            starsProgress = Math.Max(0, stars - (before?.Stars ?? 0)),
            isFirstCatch = before == null,
            previousMonsterRecord = before?.Points ?? 0,
            isNewFisheryRecord = points > (before?.Points ?? 0),
            newMonsterTrophyId = trophy,
            rankingPlace = Player.MonsterHunts.Rank(Player.MonsterHunts.Now!, fight.Water, spot).Place,
            rankingProgress = (int)Math.Min(int.MaxValue, spot.Points),
        };
    }

    public ClaimableReward ClaimSet(string? id)
    {
        var set = Design.monsterContractTable.Find(each => each.enabled && each.id == id);
        RefusedException.Unless(
            set != null
                && !PaidSets.Contains(id!)
                && set.entries.TrueForAll(each => Caught.ContainsKey(each.monsterId!)),
            $"\"{id}\" is not complete, or it was paid"
        );
        PaidSets.Add(id!);
        if (set!.clanWallRewardId is { Length: > 0 } gift)
            Player.ClanWall.ShareGift(gift);
        return Player.RewardBook.Make(set.rewardId, MonsterHunts.Source)
            ?? throw new RefusedException("it brings nothing");
    }

    public void SeeSet(string? id)
    {
        if (Design.monsterContractTable.Exists(each => each.id == id) && !SeenSets.Contains(id!))
            SeenSets.Add(id!);
    }

    /// <summary>Tickets that were bet bring something back, one step after the other. The last one may come for ever.</summary>
    public ClaimableReward ClaimCashback(string? water, string? id)
    {
        var haunt = Player.MonsterHunts.HauntOf(water);
        var steps = haunt.voucherCashbackThresholds;
        int paid = PaidBack.GetValueOrDefault(water!);
        bool isLeft = paid < steps.Count || haunt.loopLastCashbackThreshold;
        var step = isLeft ? steps.ElementAtOrDefault(Math.Min(paid, steps.Count - 1)) : null;
        RefusedException.Unless(
            step != null && step.id == id && Bet.GetValueOrDefault(water!) >= TicketsFor(paid + 1, steps),
            "there is nothing to take yet"
        );
        PaidBack[water!] = paid + 1;
        return Player.RewardBook.Make(step!.rewardId, MonsterHunts.Source)
            ?? throw new RefusedException("it brings nothing");
    }

    /// <summary>So many have to be bet until so much has come back.</summary>
    static int TicketsFor(int returns, List<MonsterVoucherCashbackThresholdProto> steps) =>
        steps.Take(returns).Sum(step => step.requiredPoints)
        + Math.Max(0, returns - steps.Count) * steps[^1].requiredPoints;

    internal MonsterVoucherCashbackStatus DescribeCashback(MonsterSpotProto haunt)
    {
        var steps = haunt.voucherCashbackThresholds;
        int paid = PaidBack.GetValueOrDefault(haunt.id!),
            once = Math.Max(0, haunt.loopLastCashbackThreshold ? steps.Count - 1 : steps.Count);
        var told = new MonsterVoucherCashbackStatus
        {
            currentProgress = Bet.GetValueOrDefault(haunt.id!),
            claimedLoopingThresholdCount = Math.Max(0, paid - once),
        };
        told.claimedThresholdIds.AddRange(steps.Take(Math.Min(paid, once)).Select(step => step.id!));
        return told;
    }

    /// <returns>The welcome, once; afterwards none.</returns>
    public ClaimableReward? See(string? water)
    {
        var haunt = Player.MonsterHunts.HauntOf(water);
        if (Welcomed.Contains(haunt.id!))
            return null;
        Welcomed.Add(haunt.id!);
        return Player.RewardBook.Make(haunt.welcomePopupSettings?.welcomeReward, MonsterHunts.Source);
    }

    [Command("Opens a monster that is locked, or all of a water, or all")]
    public void Unlock(string monster = "", string water = "") =>
        Unlocked = [
            .. Unlocked.Union(
                Design
                    .monsterTable.Where(each =>
                        (monster is "" || each.id == monster) && (water is "" || each.fisheryId == water)
                    )
                    .Select(each => each.id!)
            ),
        ];

    [Command("Only this monster bites where it lives; without a name any does")]
    public void Force(string monster = "")
    {
        RefusedException.Unless(monster is "" || Find(monster) != null, $"no monster \"{monster}\"");
        Forced = monster;
    }

    [Command("Lands each monster with the first strike, or no longer")]
    public void ToggleInstant() => IsInstant = !IsInstant;

    [Command("Counts tickets that were bet in a water, for what comes back of them")]
    public void CountTickets(string water, int tickets)
    {
        var id = Player.MonsterHunts.HauntOf(water).id!;
        Bet[id] = Math.Max(0, Bet.GetValueOrDefault(id) + tickets);
    }

    [Command("Puts a monster into the book, as if it had been caught")]
    public void Catch(string monster)
    {
        var found = Find(monster) ?? throw new RefusedException($"no monster \"{monster}\"");
        Keep(new() { Water = found.fisheryId!, Tickets = 1 }, found, .5);
    }
}
