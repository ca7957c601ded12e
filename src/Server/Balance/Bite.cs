using Tarnhook.Protocol;
using Tarnhook.Rules.Catches;
using Tarnhook.Rules.Fight;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Balance;

/// <summary>A fish on the hook, as the dice have it.</summary>
/// <param name="Share">Its weight as a share of the heaviest of its species.</param>
public sealed record Bite(FishProto Fish, float Share)
{
    /// <summary>The feature that sent it, by which it knows its fish when that is landed.</summary>
    public string? By { get; init; }

    /// <summary>The colours in which it comes; empty for its own, none while the bait may still decide.</summary>
    public string? Variant { get; init; }

    /// <summary>It has to be fought: no saved-up catch lands it.</summary>
    public bool MustBeFought { get; init; }

    /// <summary>How the client shows the fight.</summary>
    public StartFishingReply.MinigameMode Mode { get; init; } = StartFishingReply.MinigameMode.SOLO_FISHING;

    /// <summary>
    /// Much larger than what usually takes this lure. Its shadow tells of it, it holds out for long, and it gets away more
    /// often than any other.
    /// </summary>
    public bool IsGiant { get; init; }

    /// <summary>Its share before a charged rod let it outgrow itself; none where nothing did.</summary>
    public float? Usual { get; init; }

    /// <summary>Luck has sent it in place of a lighter one.</summary>
    public bool IsLucky { get; init; }

    /// <summary>How much heavier fish are for each level of a lure that it would have beyond its last.</summary>
    const float BeyondLast = 0.1f;

    /// <summary>What it has grown by at least when it has.</summary>
    const float Growth = 1.1f;

    /// <summary>Seconds after which a fish is tired: a common one lets the next cast follow soon.</summary>
    const float SecondsOfCommon = 7f;
    const float SecondsForRarity = 1.4f;

    /// <summary>
    /// Who answers the moves of a fish needs less time than it has strength for, so it has more to begin with; most of all a
    /// rare one, whose moves follow each other closely.
    /// </summary>
    const float ForAnswers = 1.32f,
        ForAnswersOfRare = 0.06f;

    /// <summary>One bite in so many is a giant.</summary>
    internal const int Giants = 20;

    /// <summary>Who has just learnt to steer meets none yet.</summary>
    const int FirstGiant = 8;
    internal const float GiantSize = 1.6f;

    /// <summary>Of a fish that holds out for so long; the giants have more and hold out longer.</summary>
    const float UsualHp = 100;
    const float FirstStrike = 10;

    /// <summary>
    /// How often another fish takes what was meant for one species, and as much more after each of that species: no cast
    /// is quite sure, and nobody lands the same fish ten times in a row.
    /// </summary>
    const float Visitor = 0.12f;

    /// <summary>A fish that weighs nothing worth telling would show as 0.</summary>
    public float Weight =>
        MathF.Max(0.001f, MathF.Round(Share * Fish.maxWeight, (int)Math.Clamp(Fish.weightRounding, 1, 4)));

    /// <summary>
    /// The lure decides: a species' own lure mostly brings that species, a water's own lure any, rare ones seldom. Buffs and
    /// the rod shift the odds, never beyond what the species can weigh.
    /// </summary>
    public static Bite Draw(Player player)
    {
        var world = player.World;
        var lure = player.Travels.Lure;
        var start = world.Content.Start.forcedFish;
        if (player.Profile.CaughtFish == 0 && world.Content.Fish.Find(start?.id) is { } first)
            return new(first, world.Dice.Between(start!.weight!.min, start.weight.max));
        if (player.WantedBite() is { } wanted)
            return wanted;
        if (player.ForcedFish.Next is { } forced)
            return forced;
        if (player.Travels.Here is { bossesData.Count: > 0 } water && player.WaterBosses.Rise(water) is { } boss)
            return boss;

        // Whatever it is, it comes as to the water's own lure: seldom, and no bigger for a lure made for others.
        var called = world.Content.FishOf(lure);
        if (IsVisited(player, lure, called))
            lure = world.Content.Lures[player.Travels.Here.defaultLure];
        var fish = world.Content.FishOf(lure) ?? AnyFish(player, player.Bonus(Bonus.RareFish, lure), except: called);
        var bite = Of(player, fish, lure);
        // He has been told that a better lure brings heavier fish: the first one that it brings does not contradict that.
        return fish.id == start?.id && player.Catches.Best(fish.id!) is { Ranking.Count: 1 } best
            ? bite with
            {
                Share = MathF.Max(
                    bite.Share,
                    FishWeight.Near(best.Weight / fish.maxWeight * world.Dice.Between(1.06f, 1.2f))
                ),
            }
            : bite;
    }

    /// <summary>
    /// Whoever has just changed to a species' lure meets that species. What was to come in its place takes his next cast, so
    /// nobody keeps it away by changing to and fro.
    /// </summary>
    static bool IsVisited(Player player, LureProto lure, FishProto? called)
    {
        var catches = player.Catches;
        bool isNew = catches.LastLure != lure.id;
        catches.LastLure = lure.id!;
        if (called is null)
        {
            catches.SameAgain = 0;
            return false;
        }
        bool comes = player.World.Dice.Chance(Visitor * (1 + catches.SameAgain));
        catches.SameAgain = comes ? 0 : catches.SameAgain + 1;
        bool isLate = catches.IsVisitorLate;
        catches.IsVisitorLate = comes && (isNew || isLate);
        return isLate || comes && !isNew;
    }

    /// <summary>For a further hook: whatever the lure brings, but no giant.</summary>
    public static Bite Another(Player player)
    {
        var lure = player.Travels.Lure;
        var fish =
            player.World.Content.FishOf(lure) ?? AnyFish(player, player.Bonus(Bonus.RareFish, lure), except: null);
        var bite = Of(player, fish, lure);
        return bite.IsGiant ? bite with { IsGiant = false, Share = bite.Share / GiantSize } : bite;
    }

    /// <summary>A fish of this species, as heavy as the player's lure makes it.</summary>
    /// <param name="lure">None for the one that he fishes with.</param>
    public static Bite Of(Player player, FishProto fish, LureProto? lure = null)
    {
        var world = player.World;
        lure ??= player.Travels.Lure;
        var owned = player.LureBox.Owned(lure.id).Owned;
        int level = owned.Level + (int)player.Helpers.EffectOf(BuffTypeEnumProto.LURE_LEVEL);
        int last = lure.listOfUpgrades.Count - 1;
        var step = world.Content.StepOf(lure, Math.Min(level, last))!;
        float heavier = (1 + player.Bonus(Bonus.Weight, lure, fish)) * (1 + BeyondLast * Math.Max(0, level - last));
        float share = Share();
        bool isLucky = false;
        // The second throw counts when it is better.
        if (
            player.Helpers.EffectOf(BuffTypeEnumProto.GOOD_LUCK) > 0
            || world.Dice.Chance(player.Bonus(Bonus.Luck, lure, fish))
        )
        {
            float second = Share();
            isLucky = second > share;
            share = MathF.Max(share, second);
        }
        share *= heavier;
        bool isGiant = player.Profile.CaughtFish >= FirstGiant && world.Dice.Chance(1.0 / Giants);
        share *= isGiant ? GiantSize : 1;
        if (
            player.Chargers.On(player.RodRack.RodFor(lure)) is not { } charge
            || !world.Dice.Chance(player.Chargers.ShareOf(charge) * (1 + player.Bonus(Bonus.Dream, lure)))
        )
            return new(fish, FishWeight.Near(share)) { IsGiant = isGiant, IsLucky = isLucky };
        float dreamt = share * Growth;
        for (int i = 0; i < charge.dreamFishingSimulations; i++)
            dreamt = MathF.Max(dreamt, Share() * heavier);
        return new(fish, FishWeight.Near(dreamt))
        {
            IsGiant = isGiant,
            IsLucky = isLucky,
            Usual = FishWeight.Near(share),
        };

        float Share() =>
            FishWeight.Unbounded(
                step.meanWeight,
                step.weightStandardDeviation,
                world.Content.Settings.minFishWeight,
                world.Content.Settings.fishWeightAdded,
                world.Dice.Normal()
            );
    }

    static FishProto AnyFish(Player player, float bonus, FishProto? except) =>
        player.World.Dice.Pick(Odds(player, bonus, except), each => each.Chance).Fish
        ?? player.World.Content.FishIn(player.Travels.Here).First(fish => fish != except);

    /// <summary>
    /// What bites on the water's own lure. Fish that are called come as much more often as is told, and the others leave room
    /// for them.
    /// </summary>
    /// <param name="bonus">For all that are not common.</param>
    internal static List<(FishProto Fish, float Chance)> Odds(Player player, float bonus, FishProto? except = null)
    {
        var here = player.Travels.Here;
        List<FishProto> all = [.. player.World.Content.FishIn(here).Where(fish => fish != except)];
        var odds = all.ConvertAll(fish =>
            (
                Fish: fish,
                Usual: here.probabilities.Where(each => $"{each.rarity}" == fish.rank).Sum(each => each.probability)
                    / all.Count(other => other.rank == fish.rank),
                Times: (RarityOf(fish) == 0 ? 1 : 1 + bonus) * (1 + player.Licences.CallOf(fish.id!, here.id!))
            )
        );
        float others = odds.Where(each => each.Times <= 1).Sum(each => each.Usual);
        float room = MathF.Max(0, others - odds.Sum(each => each.Usual * (MathF.Max(1, each.Times) - 1)));
        return odds.ConvertAll(each =>
            (each.Fish, each.Usual * (each.Times > 1 ? each.Times : room / MathF.Max(others, float.Epsilon)))
        );
    }

    /// <summary>From 0 for the common ones; nothing fights harder than a legend, and a boss as hard.</summary>
    internal static int RarityOf(FishProto fish) =>
        fish.isBoss ? (int)RarityEnumProto.LEGENDARY
        : Enum.TryParse<RarityEnumProto>(fish.rank, out var rank) ? Math.Min((int)rank, (int)RarityEnumProto.LEGENDARY)
        : 0;

    internal float Hp => Fish.hp * (IsGiant ? GiantFish.Strength : 1);

    /// <summary>How this fish fights against the player's gear.</summary>
    /// <param name="begun">The part of the combo with which its catch begins.</param>
    internal StartFishingFishInfo Describe(Player player, Fierceness fierceness, float begun)
    {
        var lure = player.Travels.Lure;
        int rarity = RarityOf(Fish);
        float strength = 1 + player.Bonus(Bonus.Damage, lure, Fish);
        float strike = 1 + player.Bonus(Bonus.Strike, lure, Fish);
        var info = new StartFishingFishInfo
        {
            id = Fish.id,
            weight = Weight,
            fishHP = Hp,
            damage =
                (UsualHp - FirstStrike)
                / (SecondsOfCommon + SecondsForRarity * rarity)
                / (ForAnswers + ForAnswersOfRare * rarity)
                / fierceness.Stamina
                * strength,
            firstStrikeDamage = FirstStrike * strike,
            sonarResultType = SonarResultType.NONE,
            maxComboFraction = 1 + begun,
            dreamFishing = DescribeDream(player, begun),
        };
        if (player.Licences.HelpsInMatch(lure.fisheryId!))
            info.isCompetitivePerkActive = true;
        if (player.Helpers.EffectOf(BuffTypeEnumProto.SONAR) > 0)
            DescribeForSonar(player, info, begun);
        return info;
    }

    StartDreamFishingFishInfo DescribeDream(Player player, float begun)
    {
        if (Usual is not { } usual)
            return new();
        var content = player.World.Content;
        return new()
        {
            triggered = true,
            bestMinPoints = CatchScore.Of(content, Fish, Share, begun).Total,
            bestMaxPoints = CatchScore.Of(content, Fish, Share, 1 + begun).Total,
            comparableWeight = (this with { Share = usual }).Weight,
            comparableMinPoints = CatchScore.Of(content, Fish, usual, begun).Total,
            comparableMaxPoints = CatchScore.Of(content, Fish, usual, 1 + begun).Total,
        };
    }

    void DescribeForSonar(Player player, StartFishingFishInfo info, float begun)
    {
        int best = player.Catches.Best(Fish.id!)?.Points ?? 0;
        info.useNewSonar = player.Helpers.UsesUpSonar;
        info.minPoints = CatchScore.Of(player.World.Content, Fish, Share, begun).Total;
        info.maxPoints = CatchScore.Of(player.World.Content, Fish, Share, 1 + begun).Total;
        info.sonarResultType =
            info.minPoints > best ? SonarResultType.BETTER
            : info.maxPoints > best ? SonarResultType.PARTIALLY_BETTER
            : SonarResultType.WORSE;
    }
}
