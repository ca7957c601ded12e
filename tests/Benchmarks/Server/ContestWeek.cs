using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Server;
using Tarnhook.Server.Tests;

namespace Tarnhook.Benchmarks.Server;

/// <summary>
/// Players of several levels fish an hour a day for a week, half of it for whatever is on, and their places are printed.
/// Who does that should end among the first twenty and hardly ever win.
/// </summary>
static class ContestWeek
{
    const int Days = 7;
    static readonly int[] levels = [6, 15, 30, 60];

    /// <param name="Kind">The event, without its date.</param>
    /// <param name="Done">Goals, where there are some.</param>
    /// <param name="FirstReward">Minutes of play until then.</param>
    sealed record Result(int Level, string Kind, int Place, int Points, int Done, int Goals, double FirstReward);

    public static void Print(int players)
    {
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var results = (
            from player in Enumerable.Range(0, players * levels.Length).AsParallel().WithDegreeOfParallelism(4)
            from result in Play(content, levels[player % levels.Length], player)
            select result
        ).ToList();
        Console.WriteLine(
            "level  contest        places of each player            usual points   goals done  first reward, min"
        );
        foreach (
            var same in results
                .GroupBy(each => (each.Level, each.Kind))
                .OrderBy(each => each.Key.Level)
                .ThenBy(each => each.Key.Kind)
        )
            Console.WriteLine(
                $"{same.Key.Level, 5}  {same.Key.Kind, -13}  {string.Join(" ", same.Select(each => each.Place).Order()), -32} {same.Average(each => each.Points), 12:0} "
                    + (
                        same.First().Goals > 0
                            ? $"{same.Average(each => each.Done), 7:0.0} / {same.Average(each => each.Goals), -4:0.#} {First(same), 9:0.0}"
                            : ""
                    )
            );
    }

    /// <summary>None where nobody has won one on the way.</summary>
    static double? First(IEnumerable<Result> same) =>
        same.Select(each => each.FirstReward).Where(double.IsFinite).Cast<double?>().Average();

    static List<Result> Play(GameContent content, int level, int seed)
    {
        // A Monday's last hour: a day ends at four in the morning, and so can be judged when the evening is over.
        var clock = new HandClock(new(2030, 6, 4, 2, 50, 0, TimeSpan.Zero));
        using var server = new FreshServer(folder =>
            LocalServer.Start(folder, content, clock, new SeededDice((ulong)seed), obeysDevelopers: true)
        );
        var angler = new Angler(server.Client, clock, content, seed);
        angler.Become(level);
        var contests = new Contests(server.Client, content, new((ulong)seed));
        List<Result> results = [];
        for (int day = 1; day <= Days; day++)
        {
            while (angler.Seconds < day * 3600 - 40)
            {
                angler.Wants = contests.Choose();
                if (contests.WantsDuel)
                    angler.FightDuel();
                else
                    angler.PlayOnce();
                contests.Look(angler.Seconds);
            }
            results.AddRange(contests.Ending().Select(each => each with { Level = level }));
            server.Client.Heard.Clear();
            angler.PlayUntil(day * 3600);
        }
        return results;
    }

    /// <summary>What is on, as the player sees it in its windows.</summary>
    sealed class Contests(BareClient client, GameContent content, SeededDice dice)
    {
        const int Hour = 3600;

        readonly Dictionary<string, EventDynamicModel> designs = [];
        readonly Dictionary<string, double> begun = [],
            paid = [];
        List<SingleEventInfo> events = [];

        public bool WantsDuel { get; private set; }

        public void Look(double seconds)
        {
            events =
            [
                .. client
                    .Ask<GetEventReply>(new GetEventsRequest())
                    .info!.infos.Where(each => each.status == SingleEventInfo.Status.ACTIVE),
            ];
            foreach (var each in events)
            {
                begun.TryAdd(each.id!, seconds);
                if (each.achievedThreshold is { Length: > 0 })
                    paid.TryAdd(each.id!, seconds);
                if (!designs.ContainsKey(each.id!))
                {
                    var ask = new EventDynamicModelRequest();
                    ask.eventIds.Add(each.id!);
                    designs[each.id!] = client.Ask<EventDynamicModelReply>(ask).eventModels.Single();
                }
            }
        }

        /// <summary>The fish that he goes for; none for the usual ones.</summary>
        public string? Choose()
        {
            WantsDuel = false;
            if (dice.Chance(0.5))
                return null;
            List<string> wanted = [];
            if (Championship() is { } championship)
                wanted.AddRange(championship.fish);
            if (Challenge() is { state: ChallengeStatusMessagePart.State.PARTICIPATION } challenge)
            {
                var about = client
                    .Heard.OfType<ChallengeContentNotification>()
                    .Last(each => each.id == challenge.challengeId);
                if (about.fish is { Length: > 0 })
                    wanted.Add(about.fish);
                else
                    wanted.AddRange(content.FishIn(content.Fisheries[about.fishery!]).Select(fish => fish.id!));
            }
            foreach (var (goal, _) in Open())
                switch (goal.goalType)
                {
                    case "PLAY_DUEL_GOAL" or "DUEL_WIN_STREAK_GOAL" when dice.Chance(0.1):
                        WantsDuel = true;
                        break;
                    case "CATCH_FISH_GOAL" when goal.conditions.Find(each => each.type == "FISH_ID") is { } species:
                        wanted.Add(species.value!);
                        break;
                    case "CATCH_FISH_GOAL" when goal.conditions.Find(each => each.type == "FISHERY") is { } water:
                        var there = content.FishIn(content.Fisheries[water.value!]).ToList();
                        wanted.Add(there[dice.Below(there.Count)].id!);
                        break;
                }
            return wanted.Count > 0 ? wanted[dice.Below(wanted.Count)] : null;
        }

        /// <summary>Goals that can be done now, with how often they have been done.</summary>
        IEnumerable<(EventTargetGroupGoalDynamicModel Goal, int Done)> Open() =>
            Goals(active: true).Where(each => each.Done < each.Goal.limit);

        IEnumerable<(EventTargetGroupGoalDynamicModel Goal, int Done)> Goals(bool active) =>
            from each in events
            from goal in GoalsOf(each, active)
            select goal;

        IEnumerable<(EventTargetGroupGoalDynamicModel Goal, int Done)> GoalsOf(SingleEventInfo each, bool active) =>
            from progress in each.targetsGroupProgress
            where progress.active || !active
            from goal in designs[each.id!].targetGroups.Find(day => day.id == progress.groupId)!.targets
            select (
                goal,
                progress
                    .targetProgress.Find(target => target.targetId == goal.id)
                    ?.goalProgress.FirstOrDefault()
                    ?.achievedNumber
                    ?? 0
            );

        ChampionshipRanking? Championship() =>
            client
                .Ask<ChampionshipRankingReply>(new ChampionshipRankingRequest())
                .rankings.Find(each => each.timeToEnd > 0);

        ChallengeStatusMessagePart? Challenge() =>
            client
                .Send(new ChallengeRefreshRequest())
                .OfType<ChallengeStatusMessage>()
                .SelectMany(each => each.challengeStatuses)
                .MinBy(each => each.state);

        /// <summary>Whatever is over within the hour.</summary>
        public IEnumerable<Result> Ending()
        {
            if (Championship() is { timeToEnd: < Hour } championship)
                yield return new(
                    0,
                    "championship",
                    championship.myPlace,
                    championship.score,
                    championship.myFish.Count,
                    championship.fish.Count,
                    double.NaN
                );
            if (
                Challenge() is
                { state: ChallengeStatusMessagePart.State.PARTICIPATION, timeToEnd: < Hour * 1000 } challenge
            )
                yield return new(0, "challenge", challenge.place, challenge.score, 0, 0, 0);
            foreach (var each in events.Where(each => each.timeToEnd < Hour))
            {
                var goals = GoalsOf(each, active: false).ToList();
                yield return new(
                    0,
                    each.id!.Split('@')[0],
                    each.myPlace,
                    each.progress,
                    goals.Count(goal => goal.Done >= goal.Goal.limit),
                    goals.Count,
                    (paid.GetValueOrDefault(each.id, double.NaN) - begun[each.id]) / 60
                );
            }
        }
    }
}
