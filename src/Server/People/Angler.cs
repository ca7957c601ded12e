using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;

namespace Tarnhook.Server.People;

/// <summary>
/// Somebody who plays too. He is not stored: all that is known of him follows from his number and the time, so he has the
/// same face everywhere and after every restart, and nothing that he has reached ever falls.
/// </summary>
public sealed partial class Angler
{
    readonly World world;

    /// <summary>A design can have several kinds of people.</summary>
    internal readonly BotVisualsProto looks;

    internal Angler(World world, int number)
    {
        (this.world, Number) = (world, number);
        var kinds = world.Content.Root.botVisualsTable;
        looks = kinds.Count > 0 ? kinds[number % kinds.Count] : new();
        var dice = Dice("hand");
        Pace = dice.Between(0.8f, 1.35f);
        Steadiness = dice.Between(0.62f, 0.92f);
        Combo = dice.Between(0.1f, 0.55f);
    }

    public int Number { get; }

    /// <summary>Of all who play at a time no two have the same.</summary>
    public string Name =>
        looks.possibleNames is { Count: > 0 } names
            ? names[(int)((long)Number * Stride % names.Count)]
            : $"Angler {Number}";

    /// <summary>Neighbours are no namesakes: it has no divisor in common with the number of names.</summary>
    const int Stride = 1_000_003;

    public string Country => AtHome ?? Pick(FirstNames.Countries(Name, looks.possibleNationalities), "country");

    /// <summary>A clan that is at home somewhere has most of its people from there, whatever they are called.</summary>
    string? AtHome =>
        Clan.Of(Number) is { Country: not Clan.International } clan && Dice("home").Chance(0.7f)
            ? looks.possibleNationalities.Find(each => each == clan.Country)
            : null;

    public string AvatarId => Pick(FirstNames.Faces(Name, looks.possibleAvatars), "face");
    public string AvatarFrameId => Pick(looks.possibleAvatarFrames, "frame");

    string Pick(List<string> from, string what) => from.Count > 0 ? from[Dice(what).Below(from.Count)] : "";

    public int Level => LevelOn(world, Number, world.Days.Day(world.Now));

    /// <summary>From the duels of his days: the strongest have the trophies of the last league.</summary>
    public int Trophies => (int)(Math.Pow(Level, 1.5) * (0.3 + 2.2 * Dice("duels").Fraction()));

    /// <summary>The time from one cast to the next, as a share of what others take.</summary>
    public float Pace { get; }

    /// <summary>How many of the fish on his hook he lands.</summary>
    public float Steadiness { get; }

    /// <summary>How well he keeps the line in the zone.</summary>
    public float Combo { get; }

    /// <summary>Most play some minutes a day, a few every evening.</summary>
    static double HoursADay(int number) => 0.05 + 1.2 * Math.Pow(Dice(number, "who").Fraction(), 3);

    /// <summary>That he has fished so far.</summary>
    internal double Hours => Crowd.DaysPlayed(Number, world.Days.Day(world.Now)) * HoursADay(Number);

    internal static int LevelOn(World world, int number, int day) =>
        Math.Min(Stage.LevelAfter(Crowd.DaysPlayed(number, day) * HoursADay(number)), world.Content.Levels.Count - 1);

    /// <summary>When he was here last: each has his own time of the day, and nobody is always there.</summary>
    public DateTimeOffset LastSeen
    {
        get
        {
            for (int day = world.Days.Day(world.Now); ; day--)
            {
                var (from, until) = Sitting(day);
                if (from <= world.Now)
                    return until < world.Now ? until : world.Now;
            }
        }
    }

    public bool IsHere => LastSeen == world.Now;

    /// <summary>How much of what he plays on this day is over, from 0 to 1.</summary>
    /// <param name="time">Only what he plays in it counts.</param>
    public double PartOf(int day, Run? time = null)
    {
        var (from, until) = Sitting(day);
        double before = time is { } some ? Share(some.Start) : 0;
        return Math.Max(0, Share(time?.End < world.Now ? time.Value.End : world.Now) - before);

        double Share(DateTimeOffset moment) => Math.Clamp((moment - from) / (until - from), 0, 1);
    }

    (DateTimeOffset From, DateTimeOffset Until) Sitting(int day)
    {
        // Some hours around his usual one, and none in the small hours.
        double hour = 3 + 14 * Dice("hours").Fraction() + 3 * Dice($"day {day}").Fraction();
        var from = world.Days.StartOf(day).AddHours(hour);
        return (from, from.AddHours(0.2 + HoursADay(Number)));
    }

    /// <summary>Dice that fall the same for him and this purpose whenever they are thrown.</summary>
    public SeededDice Dice(string purpose) => Dice(Number, purpose);

    static SeededDice Dice(int number, string purpose) => new(Seeds.Of($"{purpose}/{number}"));

    /// <summary>
    /// His points in a run in which a keen player of his stage reaches so many. They grow in sittings at his own time of
    /// the day, so there is always somebody who has gone ahead, and somebody who can still be caught up with.
    /// </summary>
    /// <param name="keen">Most people reach a small part of it, one in twenty all of it.</param>
    /// <param name="step">What one success brings.</param>
    public int PointsIn(Run run, double keen, int step = 1) => (int)(keen * EffortIn(run).Average() / step) * step;

    /// <summary>For each day of a run, what he has done so far of all that a keen player does on it.</summary>
    /// <param name="all">What he does of it until the evening. By itself most do little, and one in twenty all.</param>
    public IReadOnlyList<double> EffortIn(Run run, double? all = null)
    {
        const double Sitting = 0.15;
        var dice = Dice(run.Id);
        double own = 0.05 + 1.05 * Math.Pow(dice.Fraction(), 2),
            zeal = all ?? own,
            usual = 0.7 * dice.Fraction();
        // One of them has an hour less when clocks go forward.
        var days = new double[Math.Max(1, (int)(run.End - run.Start + TimeSpan.FromHours(1)).TotalDays)];
        for (int day = 0; day < days.Length; day++)
            days[day] =
                zeal
                * Math.Clamp(
                    (run.Share(world.Now) * days.Length - day - usual - Sitting * dice.Fraction()) / Sitting,
                    0,
                    1
                );
        return days;
    }

    public PlayerGeneralInfo Describe()
    {
        var info = new PlayerGeneralInfo
        {
            id = Number.ToString(),
            playerId = Number,
            name = Name,
            country = Country,
            avatarId = AvatarId,
            avatarFrameId = AvatarFrameId,
            leagueId = League,
            level = Level,
            throphies = Trophies,
            powerScore = PowerScore.Formula.Of(this, world.Content),
        };
        if (world.Crowd.HasBegun(Number) && Clan.Of(Number) is { } clan)
            (info.clanId, info.clanName, info.clanBadge) = (clan.Id, clan.Name, clan.Badge);
        return info;
    }

    string League => Duels.Leagues.Of(world.Content, Trophies).id ?? "";
}
