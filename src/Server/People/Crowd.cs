using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Time;
using Tarnhook.Server.State;

namespace Tarnhook.Server.People;

/// <summary>A place in a ranking.</summary>
/// <param name="Rival">None for the player himself.</param>
public sealed record Standing(int Place, int Points, Angler? Rival, Player Player)
{
    public bool IsPlayer => Rival == null;

    /// <summary>Put together when somebody looks at him: most only ask for a place.</summary>
    public PlayerGeneralInfo Who =>
        field ??= Rival is null ? Player.Profile.Describe() : Player.Membership.WithClan(Rival.Describe());
}

public static class Ranking
{
    /// <summary>Those of the player's country, with the places that they have there.</summary>
    public static IReadOnlyList<Standing> AtHome(this IReadOnlyList<Standing> all)
    {
        var country = all.First(each => each.IsPlayer).Who.country;
        return
        [
            .. all.Where(each => each.Who.country == country).Select((each, index) => each with { Place = index + 1 }),
        ];
    }
}

/// <summary>
/// Everybody whom a player meets in rankings, clans and matches. Each day some begin to play and others stop, so there are
/// beginners and old hands in whichever year somebody starts.
/// </summary>
public sealed class Crowd(World world)
{
    /// <summary>Real players have lower numbers.</summary>
    const int FirstNumber = 100_001;
    const int NewEachDay = 10;
    const int DaysOfPlay = 200;

    /// <summary>Nobody has played for less than one: who can be met has caught something.</summary>
    internal static int DaysPlayed(int number, int day) =>
        Math.Clamp(day - (number - FirstNumber) / NewEachDay, 1, DaysOfPlay);

    int Today => Math.Max(DaysOfPlay, world.Days.Day(world.Now));

    /// <summary>None for a number that nobody has.</summary>
    public Angler? Find(int number) =>
        number >= FirstNumber && number < FirstNumber + (Today + DaysAhead) * NewEachDay ? new(world, number) : null;

    /// <summary>Whoever begins so soon can be met already, as he will be after his first day.</summary>
    const int DaysAhead = 20;

    /// <inheritdoc cref="DaysAhead"/>
    public IEnumerable<int> Newcomers => Enumerable.Range(FirstNumber + Today * NewEachDay, DaysAhead * NewEachDay);

    /// <summary>His day has come, and his clan counts him among its people.</summary>
    internal bool HasBegun(int number) => number < FirstNumber + Today * NewEachDay;

    /// <summary>How many in a hundred of all who have played lately have fished at least so long.</summary>
    public int PercentWith(double hours)
    {
        int day = world.Days.Day(world.Now);
        if (asked.Day != day || asked.Hours == null)
            asked = (day, HoursOfSome());
        return asked.Hours.Count(each => each >= hours) * 100 / asked.Hours.Length;
    }

    // They grow only from day to day.
    (int Day, double[]? Hours) asked;

    double[] HoursOfSome()
    {
        const int Asked = 200;
        int first = FirstNumber + (Today - DaysOfPlay) * NewEachDay;
        return
        [
            .. Enumerable
                .Range(0, Asked)
                .Select(i => new Angler(world, first + i * DaysOfPlay * NewEachDay / Asked).Hours),
        ];
    }

    /// <summary>All whom this clan has now: they come and go as they begin and stop playing.</summary>
    /// <param name="day">Whom it had then.</param>
    public IEnumerable<Angler> MembersOf(Clan clan, int? day = null) =>
        clan.NumbersFrom(FirstNumber + (Math.Max(DaysOfPlay, day ?? Today) - DaysOfPlay) * NewEachDay)
            .Take(Clan.Size)
            .Select(number => new Angler(world, number));

    /// <summary>
    /// Numbers of people of about this level, the same for the same purpose. Keep them: as the player grows, or a day later,
    /// others would come.
    /// </summary>
    public List<int> Near(int level, int count, string purpose)
    {
        var dice = new SeededDice(Seeds.Of(purpose));
        return
        [
            .. Enumerable
                .Range(FirstNumber + (Today - DaysOfPlay) * NewEachDay, DaysOfPlay * NewEachDay)
                .OrderBy(number =>
                    Math.Abs(Math.Log((Angler.LevelOn(world, number, Today) + 3.0) / (level + 3)))
                    + 0.4 * dice.Fraction()
                )
                .Take(count),
        ];
    }

    /// <summary>Ranks the player among others. Of equal ones he stands first.</summary>
    public IReadOnlyList<Standing> Rank(Player player, int own, IEnumerable<int> others, Func<Angler, int> points) =>
        [
            .. others
                .Select(Find)
                .OfType<Angler>()
                .Select(other => (Points: points(other), Who: (Angler?)other))
                .Prepend((Points: own, Who: null))
                .OrderByDescending(each => each.Points)
                .Select((each, index) => new Standing(index + 1, each.Points, each.Who, player)),
        ];
}
