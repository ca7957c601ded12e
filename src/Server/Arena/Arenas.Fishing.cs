using Tarnhook.Protocol;
using Tarnhook.Rules.Fight;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;

namespace Tarnhook.Server.Arena;

// The sonar, casts and fights.
public sealed partial class Arenas
{
    public ArenaSonarUseReply Look(ArenaSonarUseRequest request)
    {
        var match = Find(request.arenaId);
        if (StatusOf(match) != Protocol.Arena.Status.ACTIVE)
            return new()
            {
                status =
                    StatusOf(match) == Protocol.Arena.Status.FINISHED
                        ? ArenaSonarUseReply.Status.ARENA_TIME_HAS_ENDED
                        : ArenaSonarUseReply.Status.ARENA_LOCKED,
            };
        var price = SpotOf(match!, request.fishingSpotId)
            .sonarUsePrice?.prices.Find(each => each.resource == request.resourceId);
        if (price == null || Player.Wallet[price.resource!] < price.price)
            return new() { status = ArenaSonarUseReply.Status.MISSING_SONAR_RESOURCE };
        var swimming = SwimmingAt(match!, request.fishingSpotId);
        RefusedException.Unless(swimming.Count > 0, "nothing swims there");
        Player.Wallet.Take(price.resource!, price.price);
        string[] before = [.. match!.Seen];
        match.Seen.Clear();
        // Each kind once: whoever pays wants to choose. Who looks on wants others than those before his eyes.
        for (int i = 0; i < GearOf(match).sonarFishCapacity && swimming.Count > 0; i++)
        {
            var others = swimming.FindAll(each => !before.Contains(each.fishId));
            var next = World.Dice.Pick(others.Count > 0 ? others : swimming, each => each.drawWeight)!;
            swimming.Remove(next);
            match.Seen.Add(next.fishId!);
        }
        var reply = new ArenaSonarUseReply { status = ArenaSonarUseReply.Status.SUCCESS };
        reply.fishChoices.AddRange(
            match.Seen.Select(
                (id, index) =>
                    new ArenaSonarFish
                    {
                        fishId = id,
                        instanceId = index + 1,
                        hpPercentage = HpOf(match, FishOf(match, id)) / (double)FishOf(match, id).hp,
                    }
            )
        );
        return reply;
    }

    public void StopLooking(string? design) => Find(design)?.Seen.Clear();

    public ArenaStartFishingReply Start(ArenaStartFishingRequest request)
    {
        var match = Find(request.arenaId);
        if (StatusOf(match) != Protocol.Arena.Status.ACTIVE)
            return new()
            {
                status =
                    StatusOf(match) == Protocol.Arena.Status.FINISHED
                        ? ArenaStartFishingReply.Status.ARENA_TIME_HAS_ENDED
                        : ArenaStartFishingReply.Status.ARENA_LOCKED,
            };
        // Of the last fight nobody has heard how it ended.
        BreakOff(match!);
        var price = SpotOf(match!, request.fishingSpotId).fishingPrice;
        if (price is { price: > 0 } && Player.Wallet[price.resource] < price.price)
            return new() { status = ArenaStartFishingReply.Status.MISSING_FISHING_RESOURCE };
        var fish = FishOf(match!, Bite(match!, request));
        match!.Seen.Clear();
        Pay(price);
        if (price is { price: > 0 })
            (match.Cast, match.CastIn) = (price.price, price.resource);
        return Begin(match, fish);
    }

    string Bite(Match match, ArenaStartFishingRequest request)
    {
        if (request.pickedFish is { } picked)
        {
            RefusedException.Unless(
                match.Seen.ElementAtOrDefault(picked.instanceId - 1) == picked.fishId,
                "the sonar has not shown that"
            );
            return picked.fishId!;
        }
        if (Forced != "" && SpotOf(match, request.fishingSpotId).availableFish.Exists(fish => fish.fishId == Forced))
        {
            var forced = Forced;
            Forced = "";
            return forced;
        }
        return World.Dice.Pick(SwimmingAt(match, request.fishingSpotId), each => each.drawWeight)?.fishId
            ?? throw new RefusedException("nothing swims there");
    }

    ArenaStartFishingReply Begin(Match match, ArenaFishProto fish)
    {
        int hp = HpOf(match, fish);
        if (hp < fish.hp)
            Leave(match, fish.fishId!, hp);
        var gear = GearAgainst(match, RarityOf(fish.fishId));
        Player.Fight.Begin(By, fish.fishId!, IsInstant ? 0 : FightLength.Seconds(hp, gear.castDmg, MostDamage(gear)));
        var reply = new ArenaStartFishingReply
        {
            status = ArenaStartFishingReply.Status.SUCCESS,
            fishId = fish.fishId,
            currentHp = hp,
            hpPercentage = hp / (double)fish.hp,
            dps = gear.dps,
            initialDmg = IsInstant ? hp : gear.castDmg,
            critStrikeDmg = gear.critStrikeDmg,
            minigameLengthMillis = (long)(gear.timeToCatchFish * 1000),
        };
        reply.aggressionPoints.AddRange(
            Soften(
                fish,
                Pull.Draw(
                    World,
                    new[]
                    {
                        fish.aggressionId,
                        ShoalsOf(match, fish).Find(shoal => IsHere(match, shoal))?.aggressionId,
                    }.FirstOrDefault(own => own is { Length: > 0 })
                        ?? SetupOf(match).defaultFishAggressionId,
                    new(.5f),
                    gear.timeToCatchFish
                )
            )
        );
        reply.critCharges.AddRange(
            gear.critCharges.Select(charge => new ArenaFishingCritCharge { critMultiplier = charge.dmgMultiplier })
        );
        return reply;
    }

    /// <summary>It does not always pull with all its might: sometimes with a third of it, sometimes with two.</summary>
    IEnumerable<FishAggression> Soften(ArenaFishProto fish, IEnumerable<FishAggression> pulls)
    {
        var (small, medium) = (fish.smallAggressionChance, fish.mediumAggressionChance);
        float might = 1;
        foreach (var pull in pulls)
        {
            // The next one begins.
            if (pull.force == 0 && small + medium > 0)
                might =
                    World.Dice.Fraction() is var drawn && drawn < small ? 1 / 3f
                    : drawn < small + medium ? 2 / 3f
                    : 1;
            pull.force *= might;
            yield return pull;
        }
    }

    /// <summary>In a second, by whoever never leaves the best tension.</summary>
    double MostDamage(ArenaGearLevelProto gear) =>
        gear.dps
        + gear.critStrikeDmg
            * gear.critCharges.Select(charge => charge.dmgMultiplier).FirstOrDefault()
            / World.Content.Root.arenaGlobalSettings!.critChargeLoadDuration;

    public ArenaFinishFishingReply Finish(ArenaFinishFishingRequest request)
    {
        RefusedException.Unless(Player.Fight.Hooked is { By: By }, "no fight in the arena");
        string id = Player.Fight.Hooked!.Fish;
        double seconds = (World.Now - Player.Fight.Hooked.Since).TotalSeconds * World.Hurry;
        var match = Find(request.arenaId);
        if (StatusOf(match) != Protocol.Arena.Status.ACTIVE)
            return Break(match, id);
        // Who has missed the bite has seen no fight. The same fish comes again, so nobody chooses in this way.
        if (request is { dmgDealt: 0, lineBreak: false })
        {
            GiveBack(match!);
            Forced = id;
        }
        match!.Cast = 0;
        var fish = FishOf(match, id);
        // It has gained none during the fight.
        int hp = match.Left.GetValueOrDefault(id, fish.hp);
        double damage = IsInstant ? hp : Believe(request.dmgDealt, GearAgainst(match, RarityOf(id)), seconds);
        match.Damage += (long)Math.Min(damage, hp);
        bool isCaught = Player.Fight.End(By, id, !request.lineBreak && damage >= hp - Rounding);
        if (!isCaught)
        {
            Leave(match, id, Math.Max(1, hp - (int)damage));
            Player.Send(TellScores(match, fish));
            return new() { status = ArenaFinishFishingReply.Status.FISH_ESCAPED };
        }
        match.Left.Remove(id);
        match.Caught[id] = match.Caught.GetValueOrDefault(id) + 1;
        int points = fish.pointsMin + World.Dice.Below(fish.pointsMax - fish.pointsMin + 1);
        match.Points += points;
        Owe(match, RarityOf(id));
        Player.Did(
            new(DeedKind.ArenaFishCaught, id)
            {
                Points = points,
                Level = match.Rod.Level,
                With = [RarityOf(id)],
            }
        );
        Player.Send(TellScores(match, fish));
        return new()
        {
            status = ArenaFinishFishingReply.Status.SUCCESS,
            caughtFish = new()
            {
                fishId = id,
                totalAmount = fish.totalAmount,
                arenaPoints = points,
                stockedOut = IsGone(match, fish),
            },
            caughtFishCatch = Count(match, fish),
        };
    }

    /// <summary>Nobody can have done more than that in this time.</summary>
    double Believe(double damage, ArenaGearLevelProto gear, double seconds) =>
        double.IsFinite(damage)
            ? Math.Clamp(damage, 0, gear.castDmg + gear.critStrikeDmg + MostDamage(gear) * seconds)
            : 0;

    /// <summary>The arena has ended before the fight, and has given back what the cast has cost.</summary>
    ArenaFinishFishingReply Break(Match? match, string fish)
    {
        Player.Fight.End(By, fish, false);
        if (StatusOf(match) != Protocol.Arena.Status.FINISHED)
            return new() { status = ArenaFinishFishingReply.Status.ARENA_LOCKED };
        return new() { status = ArenaFinishFishingReply.Status.ARENA_TIME_HAS_ENDED };
    }

    /// <summary>Nobody lands what he has his money back for.</summary>
    internal void BreakOff(Match match)
    {
        GiveBack(match);
        if (Player.Fight.Hooked is { By: By } left)
            Player.Fight.End(By, left.Fish, false);
    }

    /// <summary>A fight that is cut short, and not by its fish, has cost nothing.</summary>
    internal void GiveBack(Match match)
    {
        if (match.Cast > 0)
            Player.Wallet[match.CastIn] += match.Cast;
        match.Cast = 0;
    }
}
