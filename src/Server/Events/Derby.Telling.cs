/*
 * Builds what clients are told of the derby: Describe gives the player's progress, Design the
 * goals, thresholds and prizes, Ranking the table of places. Greet pushes the progress, and
 * EventHandler asks for design and ranking. They work from the player's State, which Now or Asked
 * finds, and from the basket that belongs to it. Progress and design reach the client separately
 * and are matched by id, so goal ids, threshold ids and GroupId have to agree in both.
 */
using Tarnhook.Protocol;
using Tarnhook.Rules.Time;

namespace Tarnhook.Server.Events;

// What clients hear of it.
public sealed partial class Derby
{
    static readonly AssetBundle icon = new() { bundleName = "icons", assetName = "trophy" };

    public override void Greet() => Player.Send(Describe());

    public EventsInfo Describe()
    {
        // The extra second keeps a client from coming back just before the change: if Run.Seconds
        // gives 90, it is told 91. The time is sent even when no derby is on and infos stays
        // empty.
        var info = new EventsInfo { nextRefreshTime = Run.Seconds(NextChange - World.Now) + 1 };
        if (Now() is { } state)
            info.infos.Add(Describe(state));
        return info;
    }

    /// <summary>
    /// Gathers the starts of both days, the end of the run and the next start in each schedule,
    /// drops what is not later than now, and takes the earliest. If the second day starts in 14
    /// hours and the run ends in 38, the answer is 14 hours, unless a schedule starts sooner. The
    /// default of one day is needed because Min throws on an empty sequence.
    /// </summary>
    DateTimeOffset NextChange =>
        (Now() is { } state ? Enumerable.Range(0, 2).Select(day => StartOf(state, day)).Append(state.Run.End) : [])
            .Concat(Schedules.Select(each => World.Days.Next(each, World.Now).Start))
            .Where(moment => moment > World.Now)
            .DefaultIfEmpty(World.Now.AddDays(1))
            .Min();

    SingleEventInfo Describe(State state)
    {
        var info = new SingleEventInfo
        {
            id = state.Run.Id,
            status = SingleEventInfo.Status.ACTIVE,
            basketId = state.Basket,
            timeToEnd = Run.Seconds(state.Run.End - World.Now),
            progress = state.Points,
            myPlace = PlaceOf(state),
            hasBeenSeen = state.IsSeen,
        };
        // Reached is a count, so the last threshold reached is one index lower: at 3 it is
        // thresholds[2]. At 0 there is none, and the field stays unset.
        if (state.Reached > 0)
            info.achievedThreshold = BasketOf(state).thresholds[state.Reached - 1].id;
        foreach (var day in state.Goals.GroupBy(goal => goal.Day))
        {
            var start = StartOf(state, day.Key);
            bool isOpen = start <= World.Now;
            // An endless goal has a negative Limit and so never holds completed back: with a limit
            // of -1, 0 done is already enough. The time to the end is that of the whole event, not
            // of the day.
            var group = new EventTargetsGroupProgress
            {
                groupId = GroupId(day.Key),
                active = isOpen,
                completed = day.All(goal => goal.Done >= goal.Limit),
                timeToEnd = info.timeToEnd,
            };
            // An open tab says nothing of its start: it would count as one that is still to come.
            if (!isOpen)
                group.timeToStart = Run.Seconds(start - World.Now);
            foreach (var goal in day)
            {
                var target = new EventTargetProgress { targetId = goal.Id };
                // The client gets points and times side by side: a goal of 20 points done 3 times
                // has a progress of 60 and an achievedNumber of 3.
                target.goalProgress.Add(
                    new()
                    {
                        goalId = goal.Id,
                        progress = goal.Done * goal.Points,
                        achievedNumber = goal.Done,
                        rewardClaimed = goal.IsPaid,
                    }
                );
                group.targetProgress.Add(target);
            }
            info.targetsGroupProgress.Add(group);
        }
        return info;
    }

    /// <summary>
    /// Days count from 0 but their ids from 1, so day 0 is "day1". Design also builds the
    /// translation key from it, "events.day1", so a change here needs matching texts. It is not
    /// DrawnGoal.GroupId, which is cut from the goal's own id.
    /// </summary>
    static string GroupId(int day) => $"day{day + 1}";

    /// <summary>The derby as this player has it: none when it is over.</summary>
    public EventDynamicModel? Design(string id)
    {
        // EventHandler.Designs passes over null and leaves the id out of its reply.
        if (Now(id) is not { } state)
            return null;
        var basket = BasketOf(state);
        // The basket of a derby must have both eventPhrasels and basketRanking: the "!" checks
        // nothing at run time.
        var design = new EventDynamicModel
        {
            id = id,
            phrasels = new()
            {
                titleId = basket.eventPhrasels!.eventTitleId,
                descriptionId = basket.eventPhrasels.eventDescriptionId,
            },
            assetBundles = new() { icon = icon, thumbnail = icon },
            ranking = new() { topSize = basket.basketRanking!.topSize, showRanking = basket.basketRanking.showRanking },
        };
        foreach (var threshold in basket.thresholds)
        {
            var told = new EventThresholdDynamicModel { id = threshold.id, goal = threshold.goal };
            // Threshold rewards go through Fill with this player's state before they are told,
            // while the ranking prizes below are told as they stand in the basket.
            told.rewards.AddRange(Fill(threshold.reward, state).Select(Tell));
            design.thresholds.Add(told);
        }
        foreach (var prize in basket.basketRanking.rewards)
        {
            var told = new EventRankingRewardDynamicModel { rangeMax = prize.rangeMax };
            told.rewards.AddRange(prize.reward.Select(Tell));
            design.ranking.rewards.Add(told);
        }
        foreach (var day in state.Goals.GroupBy(goal => goal.Day))
        {
            var group = new EventTargetGroupDynamicModel { id = GroupId(day.Key), previewEnabled = true };
            group.targets.AddRange(day.Select(Tell));
            design.targetGroups.Add(group);
            design.phrasels.targetGroups.Add(
                new()
                {
                    id = group.id,
                    value = new() { isSet = true, translationId = "events." + group.id },
                }
            );
        }
        return design;
    }

    static PackElementModel Tell(PackElementProto element) =>
        new()
        {
            id = element.id,
            packElementType = element.packElementType.ToString(),
            amount = element.amount,
        };

    /// <summary>
    /// Takes its values from the drawn goal and not from the basket, so a changed design does not
    /// alter what the player was already given. An endless goal keeps its negative limit here.
    /// </summary>
    static EventTargetGroupGoalDynamicModel Tell(DrawnGoal goal)
    {
        var told = new EventTargetGroupGoalDynamicModel
        {
            id = goal.Id,
            titleId = goal.Title,
            goalType = goal.Kind,
            goalRewardId = goal.Pays,
            points = goal.Points,
            limit = goal.Limit,
            showShortcut = true,
            shortcut = new() { type = GoalDraw.WayTo(goal) },
        };
        told.conditions.AddRange(
            goal.Conditions.Select(each => new EventTargetGroupGoalConditionDynamicModel
            {
                type = each.Key,
                value = each.Value,
            })
        );
        return told;
    }

    public GetEventRankingReply Ranking(string? id)
    {
        var state = Asked(id);
        // Ranked once, so that the player's own place and the list agree. First throws without an
        // entry for the player, so Rank has to include him.
        var all = Rank(state);
        var reply = new GetEventRankingReply
        {
            myScore = state.Points,
            myPlace = all.First(each => each.IsPlayer).Place,
        };
        reply.ranking.AddRange(
            all.Select(each => new EventRankingEntry
            {
                place = each.Place,
                points = each.Points,
                playerInfo = each.Who,
            })
        );
        return reply;
    }
}
