using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Catches;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Progress;

namespace Tarnhook.Design.Bench;

/// <summary>A player for trying the content: fishes, claims and upgrades like a person in no hurry.</summary>
public sealed class Player
{
    /// <summary>A lure in the player's box; without fish it is the water's own.</summary>
    sealed class Lure(LureProto content, FisheryProto fishery, FishProto? fish)
    {
        public readonly LureProto Content = content;
        public readonly FisheryProto Fishery = fishery;
        public readonly FishProto? Fish = fish;
        public int Level;
        public int Copies;
        public int BestSize = -1;
    }

    readonly GameContent content;
    readonly SeededDice dice;
    readonly List<Lure> lures = [];
    readonly Dictionary<FisheryProto, int> stars = [];
    Experience experience = new(1, 0);

    public Player(GameContent content, int seed)
    {
        this.content = content;
        dice = new((ulong)seed);
        Coins = content.Start.wallet.Find(r => r.resource == "SOFT_CURRENCY")!.amount;
        Pearls = content.Start.wallet.Find(r => r.resource == "HARD_CURRENCY")!.amount;
    }

    public double Seconds { get; private set; }
    public int Coins { get; private set; }
    public int Pearls { get; private set; }
    public int Level => experience.Level;
    public int Caught { get; private set; }
    public int Fisheries => stars.Count;
    public List<double> Upgrades { get; } = [];
    public List<double> Openings { get; } = [];

    /// <summary>Lures with cards enough for the next step, whether or not there are coins for it.</summary>
    public int Ready => lures.Count(IsReady);

    public void Play(double until)
    {
        while (Seconds < until)
        {
            Open();
            Fish();
            while (Upgrade()) { }
        }
    }

    void Open()
    {
        foreach (var fishery in content.Fisheries.Where(f => f.minimalLevel!.level <= Level && !stars.ContainsKey(f)))
        {
            stars[fishery] = 0;
            foreach (var lure in content.LuresIn(fishery))
                lures.Add(new(lure, fishery, content.FishOf(lure)) { Copies = lure.id == fishery.defaultLure ? 1 : 0 });
            if (stars.Count > 1)
                Claim(content.Packs[fishery.unlockReward].packElements);
            Openings.Add(Seconds);
            Seconds += 10;
        }
    }

    void Fish()
    {
        // Mostly the newest water; now and then back to an old friend.
        var waters = stars.Keys.ToList();
        var water = waters.Count > 1 && dice.Chance(0.15) ? waters[dice.Below(waters.Count)] : waters[^1];
        var owned = lures.Where(l => l.Fishery == water && l.Copies > 0).ToList();
        var lure = dice.Chance(0.4) ? owned.Find(l => l.Fish is null)! : owned[dice.Below(owned.Count)];
        var fish = lure.Fish ?? Draw(water);

        // Cast, wait, fight, look at the fish; the rarer ones pull longer.
        var minigame = content.Minigames[0];
        var wait = dice.Between(minigame.timeToCatch!.min, minigame.timeToCatch.max);
        Seconds += 2 + wait + 9 + 1.5 * (int)Enum.Parse<RarityEnumProto>(fish.rank) + 7;
        if (dice.Chance(0.1))
            return;
        Caught++;

        var step = content.StepOf(lure.Content, lure.Level)!;
        var settings = content.Settings;
        var share = FishWeight.Draw(
            step.meanWeight,
            step.weightStandardDeviation,
            settings.minFishWeight,
            settings.fishWeightAdded,
            Normal()
        );
        var combo = 1 + dice.Between(0.2f, 0.8f) * settings.maxPercentBonusPoints / 100;
        Coins += (int)(share * combo * fish.maxPoints * fish.scPerPoint);
        var sizes = content.Root.fishSizeConfigTable[0].categories;
        ClaimSizes(lures.Find(l => l.Fish == fish)!, sizes.FindLastIndex(s => s.minNormalizedScore <= share * combo));
    }

    FishProto Draw(FisheryProto water)
    {
        var at = dice.Fraction() * water.probabilities.Sum(p => p.probability);
        var rarity = water.probabilities.First(p => (at -= p.probability) < 0).rarity;
        var some = content.FishIn(water).Where(f => f.rank == rarity.ToString()).ToList();
        return some[dice.Below(some.Count)];
    }

    /// <summary>Each new size of a species is a star and brings cards; stars in turn bring what the fishery gives for them.</summary>
    void ClaimSizes(Lure lure, int size)
    {
        if (size <= lure.BestSize)
            return;
        var before = stars[lure.Fishery];
        stars[lure.Fishery] += size - lure.BestSize;
        for (var i = lure.BestSize + 1; i <= size; i++)
            Claim([content.SizeRewards[lure.Fish!.id].rewards[i].packElement!]);
        lure.BestSize = size;
        Seconds += 5;

        var steps = content.StarMeters[lure.Fishery.starMeterId].thresholds;
        foreach (var step in steps.Where(s => s.starsRequired > before && s.starsRequired <= stars[lure.Fishery]))
        {
            Claim(step.packElements);
            Seconds += 4;
        }
    }

    bool Upgrade()
    {
        var lure = lures.Where(l => IsReady(l) && Price(l) <= Coins).MinBy(Price);
        if (lure is null)
            return false;
        Seconds += 9;
        var step = content.StepOf(lure.Content, lure.Level + 1)!;
        Coins -= Price(lure);
        lure.Copies -= step.fusionQuantity;
        lure.Level++;
        Upgrades.Add(Seconds);

        var before = Level;
        experience = experience.Gain(step.fuseExpReward, content.ExperienceFor);
        for (var level = before + 1; level <= Level; level++)
        {
            Claim(content.Packs[content.Level(level)!.rewardId].packElements);
            Seconds += 8;
        }
        return true;
    }

    bool IsReady(Lure lure) =>
        content.StepOf(lure.Content, lure.Level + 1) is { } next && lure.Copies > next.fusionQuantity;

    int Price(Lure lure) => content.StepOf(lure.Content, lure.Level + 1)!.fusionPrice!.prices[0].price;

    void Claim(IEnumerable<PackElementProto> reward)
    {
        foreach (var element in reward)
            switch (element.packElementType)
            {
                case PackElementTypeEnumProto.LURE_PE:
                    lures.Find(l => l.Content.id == element.id)!.Copies += element.amount;
                    break;
                case PackElementTypeEnumProto.BOOSTER_PE:
                    OpenPack(content.BoosterParams[content.Boosters[element.id].paramsPack!.defaultParamsId]);
                    break;
                case PackElementTypeEnumProto.RESOURCE_PE when element.id == "SOFT_CURRENCY":
                    Coins += element.amount;
                    break;
                case PackElementTypeEnumProto.RESOURCE_PE when element.id == "HARD_CURRENCY":
                    Pearls += element.amount;
                    break;
            }
    }

    /// <summary>Cards for lures that the player has seen, so that a pack is never wasted on the unknown.</summary>
    void OpenPack(BoosterParamsProto pack)
    {
        var known = lures.Where(l => l.Fishery == stars.Keys.Last() && l.Copies > 0).ToList();
        for (var card = 0; card < pack.lureGroups.Sum(g => g.amount); card++)
            known[dice.Below(known.Count)].Copies++;
    }

    float Normal() => (float)(Math.Sqrt(-2 * Math.Log(1 - dice.Fraction())) * Math.Cos(2 * Math.PI * dice.Fraction()));
}
