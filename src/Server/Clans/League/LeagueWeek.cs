using Tarnhook.Rules;
using Tarnhook.Rules.Time;
using Tarnhook.Server.People;

namespace Tarnhook.Server.Clans.League;

/// <summary>
/// When clans meet: each day a round, from Monday to Friday those in which every place is played for, then semi-final and
/// final. It ends two hours before the next week begins, so that the results can be seen.
/// </summary>
static class LeagueWeek
{
    public const string Match = "match";

    public const int Regular = 5,
        Semifinal = 5,
        Final = 6,
        Rounds = 7;

    public static readonly TimeSpan ForResults = TimeSpan.FromHours(2);

    public static int RoundOf(int day) => day % Rounds;

    public static int Monday(int day) => day - RoundOf(day);

    public static Run On(Days days, int day) =>
        new(Match, days.StartOf(day), days.StartOf(day + 1) - (RoundOf(day) == Final ? ForResults : TimeSpan.Zero));
}

/// <summary>
/// What a clan wins in a round. It follows from its number and the time, and never reacts to the player: his day's work can
/// be reckoned with.
/// </summary>
static class ClanForm
{
    const double Weakest = 6400,
        Strongest = 14_400;

    /// <summary>They come in the evening or at noon, some together: so a match turns now and then.</summary>
    const int Sittings = 9;
    const double FirstHour = 3,
        LastHour = 19,
        Hours = 1.5;

    /// <summary>An average day. From clan to clan it grows in even ratios, in no order that their names would tell.</summary>
    public static double StrengthOf(int clan)
    {
        int count = Clan.All.Count;
        return Weakest * Math.Pow(Strongest / Weakest, clan * 7 % count / (count - 1.0));
    }

    public static int PointsOf(int clan, Run round, DateTimeOffset now)
    {
        var dice = new SeededDice(Seeds.Of($"{round.Id}/clan {clan}"));
        double all = StrengthOf(clan) * dice.Between(0.9f, 1.1f),
            done = 0;
        for (int i = 0; i < Sittings; i++)
        {
            double from = FirstHour + (LastHour - FirstHour) * dice.Fraction();
            done += Math.Clamp(((now - round.Start).TotalHours - from) / Hours, 0, 1);
        }
        return (int)(all * done / Sittings / 2) * 2;
    }
}
