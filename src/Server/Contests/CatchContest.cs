using System.Text.Json.Serialization;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Catches;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Duels;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Contests;

/// <summary>A species that counts, and the player's best one.</summary>
public sealed class CountedFish
{
    public string Id { get; set; } = "";

    /// <summary>How good the player's lure for it was when he joined. The others have one as good.</summary>
    public int Lure { get; set; }
    public int Points { get; set; }

    /// <summary>The place of its size among the size classes.</summary>
    public int Size { get; set; }

    /// <summary>Set when it was not like others of its kind.</summary>
    public string? Variant { get; set; }
}

/// <summary>
/// A contest in which only the best catches count: who has caught little can still win with one great fish. The others fish
/// by the rules that hold for the player, with lures as good as his, so whoever stands above him is luckier, steadier, or
/// has fished longer.
/// </summary>
public abstract class CatchContest : RunPart<CatchContest.State>
{
    public sealed class State : RunState
    {
        public List<CountedFish> Fish { get; set; } = [];
        public List<int> Rivals { get; set; } = [];

        /// <summary>Only fish in this colour count; none where each one does.</summary>
        public string? Colour { get; set; }

        /// <summary>How often such a one comes up: the others have as good a bait as the player.</summary>
        public float Coloured { get; set; } = 1;

        /// <summary>By how much each lure becomes better until the end, for who fishes an hour a day.</summary>
        public double Growth { get; set; }
        public bool IsSeen { get; set; }

        /// <summary>He follows it, and his own fish don't count.</summary>
        public bool IsViewer { get; set; }

        /// <summary>For which he takes part, where clans meet.</summary>
        public int Clan { get; set; }

        /// <summary>How many he has bought of what is sold for it.</summary>
        public int KitsBought { get; set; }

        /// <summary>As the player was last told; 0 before his first catch.</summary>
        public int Place { get; set; }
    }

    /// <summary>
    /// That the others land a day of those that count. There are always some of each kind: half of them try it once or
    /// twice, who gives it half an hour passes most, and one or two do nothing else all day.
    /// </summary>
    const double FewFish = 3,
        ManyFish = 500;

    /// <summary>In an hour, of whatever kind.</summary>
    const int FishAnHour = 100;

    /// <summary>What the calendar calls it.</summary>
    protected abstract string Name { get; }

    /// <summary>How many take part, with the player.</summary>
    protected abstract int Anglers { get; }

    /// <summary>What counts of the best catches of all species.</summary>
    protected abstract int Score(IEnumerable<int> best);

    protected abstract IEnumerable<FishProto> Draw(State state, SeededDice dice);

    /// <summary>The player's points or his place are others now.</summary>
    protected abstract void Tell(State state, bool hasRisen);

    protected override IEnumerable<Schedule> Schedules => Calendar.For(Player, Name);

    /// <summary>What is on; none for another one, or when there is none.</summary>
    protected virtual State? Now(string? id = null) =>
        Runs.Keys.Select(Current).FirstOrDefault(state => state != null && (id == null || state.Run.Id == id));

    /// <summary>A good one of these would help the player now.</summary>
    public bool Counts(string fish) => Now() is { IsViewer: false } state && state.Fish.Exists(each => each.Id == fish);

    protected override void Open(State state)
    {
        state.Fish =
        [
            .. Draw(state, new(Seeds.Of(state.Run.Id + Player.Profile.Number)))
                .Select(fish => new CountedFish { Id = fish.id!, Lure = LevelOfLure(fish) }),
        ];
        state.Growth =
            Balance.Stage.BetterLuresAnHour(Player.Profile.Level)
            * (state.Run.End - state.Run.Start).TotalDays
            / Math.Max(1, Player.LureBox.Lures.Count);
        state.Rivals = [.. DrawRivals(state)];
    }

    protected virtual IEnumerable<int> DrawRivals(State state) =>
        World.Crowd.Near(Player.Profile.Level, Anglers - 1, state.Run.Id);

    int LevelOfLure(FishProto fish) => Player.LureBox.Find(World.Content.LureOf(fish).id!)?.Level ?? 0;

    public override void Hear(Deed deed)
    {
        if (
            deed.Kind != DeedKind.FishCaught
            || Now() is not { IsViewer: false } state
            || state.Fish.Find(each => each.Id == deed.Id) is not { } fish
            || fish.Points >= deed.Points
            || state.Colour != null && !deed.With.Contains(state.Colour)
        )
            return;
        int before = PointsOf(state),
            placeBefore = PlaceOf(state);
        (fish.Points, fish.Size) = (deed.Points, deed.Stars - 1);
        fish.Variant = World.Content.Fish[fish.Id].fishVariants.Find(each => deed.With.Contains(each.id!))?.id;
        if (PointsOf(state) == before)
            return;
        state.Place = PlaceOf(state);
        // Others may have passed him since he was told last.
        Tell(state, hasRisen: placeBefore == 0 || state.Place < placeBefore);
    }

    protected int PointsOf(State state) => Score(state.Fish.Select(fish => fish.Points));

    protected IReadOnlyList<Standing> Rank(State state) =>
        World.Crowd.Rank(Player, PointsOf(state), state.Rivals, rival => PointsOf(rival, state));

    /// <summary>0 for whoever has caught nothing.</summary>
    protected int PlaceOf(State state) => PointsOf(state) == 0 ? 0 : Rank(state).First(each => each.IsPlayer).Place;

    /// <summary>Others have passed him since he was told.</summary>
    internal void TellPlace()
    {
        if (Now() is not { Place: > 0 } state || PlaceOf(state) is var place && place == state.Place)
            return;
        state.Place = place;
        Tell(state, hasRisen: false);
    }

    internal bool HasPlace => Now() is { Place: > 0 };

    int PointsOf(Angler rival, State state)
    {
        double zeal = (state.Rivals.IndexOf(rival.Number) + .5) / state.Rivals.Count;
        double caught = rival.EffortIn(state.Run, FewFish + ManyFish * Math.Pow(zeal, 9)).Sum();
        return Score(state.Fish.Select(fish => BestOf(rival, fish, (int)(caught / state.Fish.Count), state)));
    }

    /// <summary>The best of so many; with more of them it never falls.</summary>
    int BestOf(Angler rival, CountedFish fish, int caught, State state)
    {
        var content = World.Content;
        if (content.Fish.Find(fish.Id) is not { } species)
            return 0;
        var dice = rival.Dice($"{state.Run.Id}/{fish.Id}");
        var lure = content.LureOf(species);
        double hands = dice.Fraction(),
            growth = state.Growth * state.Fish.Count / (FishAnHour * (state.Run.End - state.Run.Start).TotalDays);
        float colourful = species.fishVariants.Find(each => each.id == state.Colour)?.comboBonusFraction ?? 0;
        int best = 0;
        for (int i = 0; i < caught; i++)
        {
            if (state.Colour != null && !dice.Chance(state.Coloured))
                continue;
            int level = fish.Lure + (int)(growth * i + hands);
            var step = content.StepOf(lure, Math.Min(level, lure.listOfUpgrades.Count - 1))!;
            float share = FishWeight.Draw(
                step.meanWeight,
                step.weightStandardDeviation,
                content.Settings.minFishWeight,
                content.Settings.fishWeightAdded,
                dice.Normal()
            );
            bool isGiant = dice.Chance(1.0 / Balance.Bite.Giants);
            if (isGiant)
                share = MathF.Min(1, share * Balance.Bite.GiantSize);
            // Who fishes for a place looks after his combo.
            float combo = Math.Min(1, dice.Between(0, 2 * rival.Combo) + .15f);
            // The greatest ones get away from others, too.
            if (dice.Chance(isGiant ? rival.Steadiness * rival.Steadiness : rival.Steadiness))
                best = Math.Max(best, CatchScore.Of(content, species, share, combo + colourful).Total);
        }
        return best;
    }

    protected ExtendedGearSimpleInfo GearOf(State state, Standing each)
    {
        var fish = World.Content.Fish[state.Fish[0].Id];
        var water = World.Content.FisheryOf(fish);
        return each.IsPlayer
            ? Rival.DescribeGear(Player, water, World.Content.LureOf(fish))
            : Rival.DescribeGear(World, World.Crowd.Find(each.Who.playerId)!, water);
    }

    protected string SizeOf(CountedFish fish) => World.Content.Root.fishSizeCategoriesTable[fish.Size].id!;

    [Command("Lands a fish of each species that counts, or of the first ones; by itself one that nobody beats")]
    public void Shine(float share = 2, int species = int.MaxValue)
    {
        if (Now() is not { } state)
            return;
        foreach (var fish in state.Fish.Take(species).ToList())
            Hear(
                new(DeedKind.FishCaught, fish.Id)
                {
                    With = state.Colour is { } colour ? [colour] : [],
                    Points = (int)(share * World.Content.Fish[fish.Id].maxPoints),
                    Stars = 5,
                }
            );
    }
}

/// <summary>Tells the player every few minutes where he stands: the others fish on, also when he does not.</summary>
public sealed class ContestPlaces : PlayerPart
{
    static readonly TimeSpan pause = TimeSpan.FromMinutes(5);

    public DateTimeOffset Told { get; set; }

    IEnumerable<CatchContest> Contests => [Player.Part<Championship>(), .. Player.Challenges];

    [JsonIgnore]
    public override DateTimeOffset? Due =>
        !Contests.Any(contest => contest.HasPlace) ? null
        // A clock that was set back must not keep him waiting.
        : Told > World.Now ? World.Now
        : Told + pause;

    public override void Beat()
    {
        Told = World.Now;
        foreach (var contest in Contests)
            contest.TellPlace();
    }
}
