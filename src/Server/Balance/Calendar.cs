using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Time;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Balance;

/// <summary>
/// What is on, when and for whom: something new each day, never more at once than an evening has room for. Nobody else
/// reckons with dates.
/// </summary>
public static class Calendar
{
    /// <param name="Lock">Its level stands in the design; for what has no lock it stands here.</param>
    sealed record Feature(LockedFeatureType? Lock, int Level = 0, bool NeedsClan = false);

    static readonly Dictionary<string, Feature> features = new()
    {
        ["hunt"] = new(null, 14),
        ["flash"] = new(null, 10),
        ["trip"] = new(null, 20),
        ["derby"] = new(LockedFeatureType.SHORT_EVENTS),
        ["championship"] = new(LockedFeatureType.CHAMPIONSHIP),
        ["monsters"] = new(null, 18),
        ["arena"] = new(null, 22, NeedsClan: true),
        ["cup"] = new(null, 27, NeedsClan: true),
        ["wheel"] = new(null, 9),
        ["slots"] = new(null, 16),
        ["bonanza"] = new(null, 13),
        ["bingo"] = new(null, 20),
        ["royale"] = new(null, 18),
        ["survival"] = new(null, 15),
        ["happy-hours"] = new(LockedFeatureType.MULTIFISHING),
        ["little-shop"] = new(null, 21),
        ["challenge"] = new(LockedFeatureType.CHALLENGE),
        ["season"] = new(null, 12),
        ["duels"] = new(LockedFeatureType.PVP),
        ["pass"] = new(LockedFeatureType.FISHING_PASS),
        ["match"] = new(LockedFeatureType.CLAN, NeedsClan: true),
        ["league"] = new(LockedFeatureType.CLAN, NeedsClan: true),
        ["offer"] = new(LockedFeatureType.OFFER_PACK),
        ["chain"] = new(LockedFeatureType.OFFER_PACK),
    };

    /// <summary>All that it knows, by the names that <see cref="For"/> takes.</summary>
    public static IReadOnlyCollection<string> Features => features.Keys;

    /// <summary>
    /// What stands in one place of the main screen, from Monday to Sunday; the same on neighbouring days is one run.
    /// </summary>
    /// <param name="Instead">Comes for what is still closed to the player.</param>
    sealed record Place(string Instead, params string[] Week);

    static readonly Place[] places =
    [
        new("derby", "hunt", "hunt", "flash", "trip", "trip", "derby", "derby"),
        new("championship", "championship", "championship", "monsters", "monsters", "arena", "arena", "arena"),
        new("wheel", "wheel", "slots", "bonanza", "bingo", "wheel", "bonanza", "slots"),
        new("challenge", "royale", "survival", "happy-hours", "little-shop", "challenge", "challenge", "happy-hours"),
    ];

    const int DaysOfPass = 28,
        DaysOfDuels = 28;
    const int Friday = 4;

    /// <summary>From this day on each run that is to come is found, also when it comes once in a fortnight.</summary>
    const int DaysAhead = 21;

    /// <summary>From the first day of a run until the day after its last one.</summary>
    readonly record struct Span(int From, int Until);

    /// <summary>
    /// What the player can join of one feature: the run that is on and the next one. None while it is closed to him.
    /// </summary>
    /// <param name="feature">
    /// hunt, flash, trip, derby, championship, monsters, arena, cup, wheel, slots, bonanza, bingo, royale, survival,
    /// happy-hours, little-shop, challenge; pass, duels, match and league have no place and are always on, offer and chain take
    /// turns at weekends, and a season fills one week in four.
    /// </param>
    public static IEnumerable<Schedule> For(Player player, string feature)
    {
        if (!IsOpen(player, feature))
            return [];
        var days = player.World.Days;
        int today = days.Day(player.World.Now);
        return Spans(player, feature, today)
            .Where(span => span.Until > today)
            .OrderBy(span => span.From)
            .Take(2)
            .Select(span => days.Once(feature, span.From, span.Until - span.From));
    }

    /// <summary>
    /// True once the player can take part, on whichever days it is. What the design has not, or has off, is closed to
    /// everybody, and others take its days; who is in the middle of it can end it.
    /// </summary>
    public static bool IsOpen(Player player, string feature)
    {
        var (locked, level, needsClan) = features[feature];
        return (locked is { } type ? player.Has(type) : player.Profile.Level >= level)
            && (!needsClan || player.Membership.Clan > 0)
            && player.World.Content.Has(feature);
    }

    /// <summary>
    /// When it is on next for those who are further, and the level that opens it: for a look ahead. None for what is open
    /// already, has no days or opens in another way.
    /// </summary>
    public static (Schedule Next, int Level)? Ahead(Player player, string feature)
    {
        var week = Array.Find(places, place => place.Week.Contains(feature))?.Week;
        if (
            week == null
            || features[feature] is not { Lock: null, Level: var level }
            || !player.World.Content.Has(feature)
            || IsOpen(player, feature)
        )
            return null;
        int from = player.World.Days.Day(player.World.Now) + 1;
        while (week[from % 7] != feature || week[(from + 6) % 7] == feature)
            from++;
        int until = from + 1;
        while (week[until % 7] == feature)
            until++;
        return (player.World.Days.Once(feature, from, until - from), level);
    }

    /// <summary>Weeks since the one in which the player began: 0 to 3, and again from 0 on.</summary>
    public static int Week(Player player) => WeekOf(player, player.World.Days.Day(player.World.Now));

    static int WeekOf(Player player, int day) => (Monday(day) - Monday(player.Profile.FirstDay)) / 7 & 3;

    static int Monday(int day) => day - day % 7;

    static IEnumerable<Span> Spans(Player player, string feature, int today)
    {
        int monday = Monday(today);
        switch (feature)
        {
            case "match":
                return [new(today, today + 1), new(today + 1, today + 2)];
            case "league":
                return [new(monday, monday + 7), new(monday + 7, monday + 14)];
            // For everybody at once: they fight for the same places.
            case "duels":
                int since = today - today % DaysOfDuels;
                return [new(since, since + DaysOfDuels), new(since + DaysOfDuels, since + 2 * DaysOfDuels)];
            case "pass":
                int start = monday - 7 * WeekOf(player, today);
                return [new(start, start + DaysOfPass), new(start + DaysOfPass, start + 2 * DaysOfPass)];
            case "offer" or "chain":
                return Enumerable
                    .Range(0, 3)
                    .Select(week => monday + 7 * week)
                    .Where(from => from / 7 % 2 == (feature == "chain" ? 0 : 1))
                    .Select(from => new Span(from + Friday, from + 7));
            // The last of four weeks.
            case "season":
                int first = monday + 7 * (3 - WeekOf(player, today));
                return [new(first, first + 7), new(first + DaysOfPass, first + DaysOfPass + 7)];
            case "cup":
                return Enumerable
                    .Range(0, 3)
                    .Select(week => monday + 7 * week)
                    .Where(from => HasCup(player, from))
                    .Select(from => new Span(from, from + 7));
        }
        var place = Array.Find(places, place => place.Week.Contains(feature))!;
        var usual = Usual(player, place, feature, monday).ToList();
        if (OpeningOf(player, feature) is { } opening && opening.Until > today)
        {
            // Whoever comes in the middle of a run stays to its end.
            if (usual.FindIndex(span => span.From < opening.Until && span.Until > opening.Until) is >= 0 and var joined)
                opening = opening with { Until = usual[joined].Until };
            return usual.Where(span => span.From >= opening.Until).Prepend(opening);
        }
        // What has just opened has the place to itself.
        int free = place
            .Week.Where(each => each != feature && IsOpen(player, each))
            .Select(each => OpeningOf(player, each)?.Until ?? 0)
            .DefaultIfEmpty()
            .Max();
        return free <= today
            ? usual
            : usual
                .Select(span => span with { From = Math.Max(span.From, free) })
                .Where(span => span.From < span.Until);
    }

    /// <summary>What a level opens is on at once, until the end of the next day.</summary>
    static Span? OpeningOf(Player player, string feature)
    {
        var (locked, level, _) = features[feature];
        int day = player.Profile.DayOf(locked is { } type ? Account.FeatureLocks.LevelOf(player.World, type) : level);
        return day < 0 ? null : new(day, day + 2);
    }

    static IEnumerable<Span> Usual(Player player, Place place, string feature, int monday)
    {
        for (int week = monday; week < monday + DaysAhead; week += 7)
        for (int from = 0, until; from < 7; from = until)
        {
            for (until = from + 1; until < 7 && place.Week[until] == place.Week[from]; until++) { }
            var planned = place.Week[from];
            // In weeks with a cup its ladder takes the place of the arena.
            if (planned == "arena" && HasCup(player, week))
                continue;
            if (InPlaceOf(player, planned, place, week) == feature)
                yield return new(week + from, week + until);
        }
    }

    /// <summary>Where a design has not even what comes for the others, one of them has all its days.</summary>
    static string? InPlaceOf(Player player, string planned, Place place, int week) =>
        IsOn(player, planned, week) ? planned
        : IsOn(player, place.Instead, week) ? place.Instead
        : Array.Find(place.Week, each => IsOn(player, each, week));

    static bool IsOn(Player player, string planned, int week) =>
        IsOpen(player, planned) && (planned != "arena" || WeekOf(player, week) % 2 == 0);

    static bool HasCup(Player player, int monday) => IsOpen(player, "cup") && WeekOf(player, monday) % 2 == 1;
}
