using Tarnhook.Design.Fisheries;
using Tarnhook.Design.Gear;
using Tarnhook.Design.Progress;
using Tarnhook.Rules.Catches;
using Tarnhook.Rules.Progress;

namespace Tarnhook.Design.Bench;

/// <summary>A player for trying the tables: fishes, claims and upgrades like a person in no hurry.</summary>
public sealed class Player(int seed)
{
    /// <summary>A lure in the player's box; without species it is the water's own.</summary>
    sealed class Lure(FisheryDesign fishery, SpeciesDesign? species)
    {
        public readonly FisheryDesign Fishery = fishery;
        public readonly SpeciesDesign? Species = species;
        public int Step;
        public int Copies;
        public int BestSize = -1;

        public LureStep? Next => Step + 1 < LureLadder.Steps.Count ? LureLadder.Steps[Step + 1] : null;
        public int Price => LureLadder.Price(Fishery, Species?.Rarity, Next!);
        public int Experience => LureLadder.Experience(Fishery, Species?.Rarity, Next!);
        public bool Ready => Next is { } next && Copies > next.Copies;
    }

    readonly Random dice = new(seed);
    readonly List<Lure> lures = [];
    readonly Dictionary<FisheryDesign, int> starSteps = [];
    Experience experience = new(1, 0);

    public double Seconds { get; private set; }
    public int Coins { get; private set; } = Start.Coins;
    public int Pearls { get; private set; } = Start.Pearls;
    public int Level => experience.Level;
    public int Caught { get; private set; }
    public int Fisheries => lures.Count(l => l.Species is null);
    public List<double> Upgrades { get; } = [];
    public List<double> Openings { get; } = [];
    public List<double> LevelUps { get; } = [];
    public int Ready => lures.Count(l => l.Ready);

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
        foreach (var fishery in World.Fisheries.Where(f => f.Level <= Level && !starSteps.ContainsKey(f)))
        {
            starSteps[fishery] = 0;
            lures.Add(new(fishery, null) { Copies = 1 });
            lures.AddRange(fishery.Species.Select(s => new Lure(fishery, s)));
            Openings.Add(Seconds);
            Seconds += 10;
        }
    }

    void Fish()
    {
        // Mostly the newest water; now and then back to an old friend.
        var waters = starSteps.Keys.ToList();
        var water = waters.Count > 1 && dice.NextDouble() < 0.15 ? waters[dice.Next(waters.Count)] : waters[^1];
        var here = lures.Where(l => l.Fishery == water).ToList();
        var owned = here.Where(l => l.Species is not null && l.Copies > 0).ToList();
        var lure = owned.Count == 0 || dice.NextDouble() < 0.4 ? here[0] : owned[dice.Next(owned.Count)];
        var species = lure.Species ?? Draw(water);

        // Cast, wait, fight, look at the fish; the heavier ones pull longer.
        Seconds += 2 + 2 + 4 * dice.NextDouble() + 9 + 1.5 * (int)species.Rarity + 7;
        if (dice.NextDouble() < 0.1)
            return;
        Caught++;

        var step = LureLadder.Steps[lure.Step];
        var share = lure.Species is null ? LureLadder.ShareOfAnyFish(step) : LureLadder.Share(species, step);
        const float spread = (float)LureLadder.Deviation;
        const float least = (float)LureLadder.Least;
        var mean = FishWeight.ParameterFor((float)share, spread, least, 0);
        var weight = FishWeight.Draw(mean, spread, least, 0, Normal());
        var score = weight * (1 + (0.2 + 0.6 * dice.NextDouble()) * Catches.ComboPercent / 100);
        Coins += (int)(score * Catches.MostPoints(water, species.Rarity) * Catches.CoinsPerPoint);
        Claim(lures.First(l => l.Species == species), score);
    }

    SpeciesDesign Draw(FisheryDesign water)
    {
        var at = dice.NextDouble() * 100;
        var rarity = Enum.GetValues<Rarity>().First(r => (at -= Catches.Chance(r)) < 0 || r == Rarity.Legendary);
        var some = water.Species.Where(s => s.Rarity == rarity).ToList();
        return some[dice.Next(some.Count)];
    }

    void Claim(Lure lure, double score)
    {
        var size = Sizes.All.Count(s => s.From <= score) - 1;
        if (size <= lure.BestSize)
            return;
        for (var i = lure.BestSize + 1; i <= size; i++)
            lure.Copies += Sizes.All[i].Cards;
        lure.BestSize = size;
        Seconds += 5;

        var stars = lures.Where(l => l.Fishery == lure.Fishery && l.Species is not null).Sum(l => l.BestSize + 1);
        while (
            starSteps[lure.Fishery] < Stars.Steps.Count
            && Stars.Steps[starSteps[lure.Fishery]] is var step
            && step.Stars <= stars
        )
        {
            starSteps[lure.Fishery]++;
            Coins += (int)(step.Coins * lure.Fishery.Wealth);
            Pearls += step.Pearls;
            lures.First(l => l.Fishery == lure.Fishery).Copies += step.OwnLure;
            Seconds += 4;
        }
    }

    bool Upgrade()
    {
        var lure = lures.Where(l => l.Ready && l.Price <= Coins).MinBy(l => l.Price);
        if (lure is null)
            return false;
        Seconds += 9;
        Coins -= lure.Price;
        lure.Copies -= lure.Next!.Copies;
        var before = Level;
        experience = experience.Gain(lure.Experience, l => l <= Levels.Last ? Levels.Needed(l) : null);
        lure.Step++;
        Upgrades.Add(Seconds);
        for (var level = before + 1; level <= Level; level++)
            LevelUp(level);
        return true;
    }

    void LevelUp(int level)
    {
        LevelUps.Add(Seconds);
        Coins += Levels.Coins(level);
        Pearls += Levels.Pearls(level);
        var known = lures.Where(l => l.Fishery == starSteps.Keys.Last() && l.Copies > 0).ToList();
        for (var card = 0; card < Levels.Pack(level).Cards; card++)
            known[dice.Next(known.Count)].Copies++;
        Seconds += 8;
    }

    float Normal() =>
        (float)(Math.Sqrt(-2 * Math.Log(1 - dice.NextDouble())) * Math.Cos(2 * Math.PI * dice.NextDouble()));
}
