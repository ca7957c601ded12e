using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Fight;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.People;
using Tarnhook.Server.State;
using Result = Tarnhook.Protocol.BossHuntFinishFishingRequest.BossHuntFishingResult;

namespace Tarnhook.Server.BossHunt;

/// <summary>A fight that was paid for.</summary>
public sealed class PaidFight
{
    public long Id { get; set; }
    public string Hunt { get; set; } = "";
    public string Section { get; set; } = "";
    public string Boss { get; set; } = "";
    public float Weight { get; set; }
    public string Resource { get; set; } = "";
    public int Tickets { get; set; }
    public float Times { get; set; }
    public float Damage { get; set; }
    public float Strike { get; set; }

    /// <summary>The player has never had it on his line.</summary>
    public bool IsFirst { get; set; }

    /// <summary>The line is in the water.</summary>
    public bool HasBegun { get; set; }

    /// <summary>The player has waited so long that he has his tickets again: the cast takes them once more.</summary>
    public bool IsReturned { get; set; }
    public DateTimeOffset Since { get; set; }
}

/// <summary>Draws the bosses, and judges the fights with them.</summary>
public sealed class BossFights : PlayerPart
{
    const string By = "boss";

    /// <summary>A client that has not cast by then hardly ever will.</summary>
    static readonly TimeSpan patience = TimeSpan.FromMinutes(2);

    /// <summary>Heavy ones are rarer.</summary>
    const double LeanTowardsLight = 1.4;

    /// <summary>Of what hurts it later: so it still has strength when it goes mad.</summary>
    public const float FirstHurt = .75f;

    public long LastId { get; set; }
    public PaidFight? Open { get; set; }

    /// <summary>
    /// Fights that have begun. Who rises next hangs on it alone: whoever goes back and comes again meets the same one.
    /// </summary>
    public int Casts { get; set; }

    /// <summary>Bosses that have been on the line. The next time they pull as they always do.</summary>
    public List<string> Met { get; set; } = [];

    public override void Mend()
    {
        if (Open is { } fight && BossOf(fight.Boss) == null)
            Open = null;
    }

    BossHuntBossProto? BossOf(string? id) => World.Content.Root.bossHuntBossTable.Find(boss => boss.id == id);

    /// <summary>Also when the game was closed, or has died, in the middle of a fight.</summary>
    public override DateTimeOffset? Due =>
        Open switch
        {
            { HasBegun: true } => !Player.KnowsProfile && Player.Session != null ? World.Now : null,
            { IsReturned: false } fight => fight.Since + patience,
            _ => null,
        };

    /// <summary>The tickets come back: the player has seen no fight for them, or no end of it.</summary>
    public override void Beat() => GiveBack();

    void GiveBack()
    {
        if (Open is not { IsReturned: false } fight)
            return;
        Player.Wallet[fight.Resource] += fight.Tickets;
        if (fight.HasBegun)
        {
            // The same boss comes again: nobody draws anew for nothing.
            Open = null;
            Casts--;
        }
        else
            // He can still cast.
            fight.IsReturned = true;
    }

    public BossHuntStartFightReply Start(string? hunt, string? betId)
    {
        GiveBack();
        var (state, section, bet) = Player.BossHunts.Choose(hunt, betId);
        Player.Wallet.Take(bet.resourceId!, bet.resourceCost);
        Player.BossHunts.Did(state.Run.Id, new(DeedKind.BossTicketsBet, state.Design, bet.resourceCost));
        var dice = new SeededDice(Seeds.Of($"{state.Run.Id} {section.id} {Casts} {Player.Profile.Number}"));
        var draw = Draw(dice, section, bet, Player.BossHunts.Missed(state));
        var boss = BossOf(draw.id) ?? throw new RefusedException($"no boss \"{draw.id}\"");
        var lure = Player.Travels.Lure;
        bool isFirst = !Met.Contains(boss.id!) && !Player.BossAlbum.Caught.ContainsKey(boss.id!);
        float hurt = isFirst ? FirstHurt : 1;
        double share = Math.Pow(dice.Fraction(), LeanTowardsLight);
        Open = new()
        {
            Id = ++LastId,
            Hunt = state.Run.Id,
            Section = section.id!,
            Boss = boss.id!,
            Weight = (float)(boss.minWeight + (boss.maxWeight - boss.minWeight) * share),
            Resource = bet.resourceId!,
            Tickets = (int)bet.resourceCost,
            Times = bet.scoreMultiplier,
            Damage = hurt * boss.regularDamage * (1 + Player.Bonus(Balance.Bonus.Damage, lure)),
            Strike = hurt * boss.strikeDamage * (1 + Player.Bonus(Balance.Bonus.Strike, lure)),
            IsFirst = isFirst,
            Since = World.Now,
        };
        var minigame = World.Content.Minigames.Find(boss.minigameId) ?? World.Content.Minigames[0];
        return new()
        {
            fightId = Open.Id,
            bossId = Open.Boss,
            weight = Open.Weight,
            hp = boss.hp,
            regularDamage = Open.Damage,
            strikeDamage = Open.Strike,
            entranceTextId = draw.entranceTextId,
            minigameId = boss.minigameId,
            movementSetId = PickMoves(dice, boss, isFirst),
            comboMeterConfigurationId = boss.comboMeterConfigurationId,
            maxLine = minigame.minigameLineMax * (1 + Player.Bonus(Balance.Bonus.Line, lure)),
            maxComboFraction = boss.maxComboFraction,
            maxComboBonus = boss.maxComboBonus,
        };
    }

    /// <summary>Those that are never drawn are for the first meeting.</summary>
    static string PickMoves(SeededDice dice, BossHuntBossProto boss, bool isFirst) =>
        isFirst && boss.movementSets.FindAll(set => set.weight == 0) is { Count: > 0 } first
            ? dice.Pick(first, _ => 1)!.id!
            : dice.Pick(boss.movementSets, set => set.weight)!.id!;

    /// <param name="missed">They come as often as the boss of this stretch.</param>
    static BossHuntBossDrawProto Draw(
        SeededDice dice,
        BossHuntSectionProto section,
        BossHuntBetProto bet,
        IReadOnlyList<string> missed
    ) =>
        dice.Pick(
            section.bosses,
            boss =>
                (missed.Contains(boss.id!) ? section.bosses.Max(each => each.weight) : boss.weight)
                + (bet.bosses.Find(each => each.id == boss.id)?.additionalWeight ?? 0)
        )!;

    PaidFight Asked(string? hunt, long id) =>
        Open is { } fight && (fight.Hunt, fight.Id) == (hunt, id)
            ? fight
            : throw new RefusedException($"no fight {id} in \"{hunt}\"");

    public void Cast(string? hunt, long id)
    {
        var fight = Asked(hunt, id);
        RefusedException.Unless(!fight.HasBegun, "it has begun before");
        if (fight.IsReturned)
        {
            RefusedException.Unless(Player.BossHunts.Now?.Run.Id == hunt, "the hunt is over");
            Player.Wallet.Take(fight.Resource, fight.Tickets);
            fight.IsReturned = false;
        }
        fight.HasBegun = true;
        Casts++;
        Player.Fight.Begin(By, fight.Boss, FightLength.Seconds(BossOf(fight.Boss)!.hp, fight.Strike, fight.Damage));
    }

    public BossHuntFinishFishingReply Finish(BossHuntFinishFishingRequest request)
    {
        var fight = Asked(request.bossHuntId, request.fightId);
        RefusedException.Unless(fight.HasBegun, "it has not begun");
        Open = null;
        bool isCaught = Player.Fight.End(By, fight.Boss, request.result == Result.SUCCESS);
        // Who has missed the bite has seen no fight: his tickets come back, and so does the boss.
        if (request.result == Result.FAILURE_FAILED_TO_HOOK_UP)
        {
            Player.Wallet[fight.Resource] += fight.Tickets;
            Casts--;
            return Judge(fight, isCaught, 0, uint.MaxValue);
        }
        // Who claims to have won too soon has taken nothing from it either.
        bool isHonest = isCaught || request.result != Result.SUCCESS;
        if (fight.IsFirst)
        {
            Met.Add(fight.Boss);
            // Hardly anybody lands one that he does not know yet.
            if (!isCaught && isHonest)
                Player.Wallet[fight.Resource] += fight.Tickets;
        }
        return Judge(fight, isCaught, request.comboBonusFraction, isHonest ? request.remainingHp : uint.MaxValue);
    }

    /// <summary>The end of any fight, as if this one had been fought.</summary>
    internal BossHuntFinishFishingReply Imagine(string? hunt, string? bossId, bool isCaught)
    {
        var boss = BossOf(bossId) ?? throw new RefusedException($"no boss \"{bossId}\"");
        var fight = Open ?? new() { Times = 1, Weight = boss.maxWeight };
        (fight.Hunt, fight.Boss, Open) = (hunt ?? "", boss.id!, null);
        return Judge(fight, isCaught, 1, 0);
    }

    BossHuntFinishFishingReply Judge(PaidFight fight, bool isCaught, float combo, uint left)
    {
        var boss = BossOf(fight.Boss)!;
        combo = float.IsFinite(combo) ? Math.Clamp(combo, 0, Math.Max(1, boss.maxComboFraction)) : 0;
        int score = BossScore.Of(World.Content.Root.bossHuntScoringTable[0], boss, fight.Weight, combo, isCaught, left);
        float speed = Player.BossHunts.SpeedOf(fight.Hunt);
        long points = (long)Math.Round(score * (double)fight.Times * speed);
        var reply = new BossHuntFinishFishingReply
        {
            bossHuntId = fight.Hunt,
            betMultiplier = fight.Times,
            bossPassMultiplier = speed,
            totalScore = (uint)score,
            progressionScore = (uint)points,
        };
        reply.medals.AddRange(
            BossScore
                .Medals(World.Content.Root.bossHuntBossMedalTable, boss, combo, isCaught)
                .Select(id => new BossHuntFinishFishingMedal { medalId = id })
        );
        if (isCaught)
        {
            reply.isNewBoss = Player.BossAlbum.Add(boss.id!, fight.Weight, score);
            if (Player.BossAlbum.CollectionOf(boss.id!) is { } collection)
                reply.collections = new()
                {
                    collectionId = collection.id,
                    entryId = boss.id,
                    isNew = reply.isNewBoss,
                };
            Player.BossHunts.Did(
                fight.Hunt,
                new(DeedKind.BossCaught, boss.id!)
                {
                    Points = (int)points,
                    Weight = fight.Weight,
                    With = [fight.Section],
                }
            );
        }
        Player.BossHunts.Add(fight.Hunt, points);
        return reply;
    }
}
