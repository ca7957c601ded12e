using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;

namespace Tarnhook.Server.People;

/// <summary>
/// Somebody who plays too. He is not stored: all that is known of him follows from his number and the time, so he has the
/// same face everywhere and after every restart, and nothing that he has reached ever falls.
/// </summary>
public sealed class Angler
{
    readonly World world;
    readonly double hoursADay;

    internal Angler(World world, int number)
    {
        (this.world, Number) = (world, number);
        var dice = Dice("who");
        // Most play some minutes a day, a few every evening.
        hoursADay = 0.05 + 1.2 * Math.Pow(dice.Fraction(), 3);
        var looks = world.Content.Root.botVisualsTable.FirstOrDefault() ?? new();
        Name = Pick(looks.possibleNames, $"Angler {number}");
        Country = Pick(looks.possibleNationalities, "");
        AvatarId = Pick(looks.possibleAvatars, "");

        string Pick(List<string> from, string none) => from.Count > 0 ? from[dice.Below(from.Count)] : none;
    }

    public int Number { get; }
    public string Name { get; }
    public string Country { get; }
    public string AvatarId { get; }
    public int Level => LevelOn(world.Days.Day(world.Now));

    internal int LevelOn(int day) => Stage.LevelAfter(Crowd.DaysPlayed(Number, day) * hoursADay);

    /// <summary>Dice that fall the same for him and this purpose whenever they are thrown.</summary>
    public SeededDice Dice(string purpose) => new(Seeds.Of($"{purpose}/{Number}"));

    /// <summary>
    /// His points in a run in which a keen player of his stage reaches so many. They grow in sittings at his own time of
    /// the day, so there is always somebody who has gone ahead, and somebody who can still be caught up with.
    /// </summary>
    /// <param name="keen">Most people reach a small part of it, one in twenty all of it.</param>
    /// <param name="step">What one success brings.</param>
    public int PointsIn(Run run, double keen, int step = 1)
    {
        const double Sitting = 0.15;
        var dice = Dice(run.Id);
        double zeal = 0.05 + 1.05 * Math.Pow(dice.Fraction(), 2),
            usual = 0.7 * dice.Fraction(),
            fished = 0;
        int days = Math.Max(1, (int)(run.End - run.Start).TotalDays);
        for (int day = 0; day < days; day++)
            fished += Math.Clamp(
                (run.Share(world.Now) * days - day - usual - Sitting * dice.Fraction()) / Sitting,
                0,
                1
            );
        return (int)(keen * zeal * fished / days / step) * step;
    }

    /// <summary>
    /// How he fishes in a match, from its first to its last second. All is thrown at once, so a match that was interrupted
    /// goes on as it would have.
    /// </summary>
    /// <param name="usual">Points that a fish brings the player.</param>
    public IEnumerable<(double Second, int Points)> FishIn(string match, double seconds, int usual)
    {
        var dice = Dice(match);
        for (double second = dice.Between(15, 35); second < seconds; second += dice.Between(20, 45))
            yield return (second, dice.Chance(0.8) ? (int)(usual * dice.Between(0.5f, 1.4f)) : 0);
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
            leagueId = "",
            level = Level,
        };
        if (Clan.Of(Number) is { } clan)
            (info.clanId, info.clanName) = (clan.Id, clan.Name);
        return info;
    }
}
