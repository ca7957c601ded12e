using Tarnhook.Engine;
using Tarnhook.Features.Events;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;
using GroupType = Tarnhook.Protocol.EventTargetGroupGoalDynamicModel.EventTargetGroupGoalGroupTypeEnum;
using Slot = Tarnhook.Features.Events.WinStreakElement.SlotState;

namespace Tarnhook.Tests.Events;

/// <summary>How the goals of an event stand to each other, as their windows show it.</summary>
public sealed class EventGoalTests : IDisposable
{
    readonly PlayedGame played = new(change: design =>
        design.abOptions.Add(new() { id = "dynamicThresholdsEnabled", value = "true" })
    );

    public void Dispose() => played.Dispose();

    /// <summary>Names, not ids, and what nobody knows as it came.</summary>
    [Theory]
    [InlineData(EventConditionEnumProto.LURE_ID, "perch.lure", "{ec_lure}", "European perch")]
    [InlineData(EventConditionEnumProto.FISH_ID, "perch", "{ec_fish}", "European perch")]
    [InlineData(EventConditionEnumProto.FISH_ID, "knotback", "{ec_fish}", "Knotback")]
    [InlineData(EventConditionEnumProto.BUFF_ID, "sonar.buff", "{ec_buff}", "Sonar")]
    [InlineData(EventConditionEnumProto.BUFF_ID, "from tomorrow", "{ec_buff}", "from tomorrow")]
    [InlineData(EventConditionEnumProto.BINGO_ID, "heron", "{bingo_id}", "The heron's bingo")]
    [InlineData(EventConditionEnumProto.FISH_WEIGHT, "0.25", "{ec_perk_value}", "25%")]
    [InlineData(EventConditionEnumProto.BEST_PLACE, "3", "{ec_place} {br_place}", "3 3")]
    public void A_title_names_what_its_condition_asks_for(
        EventConditionEnumProto condition,
        string value,
        string title,
        string shown
    )
    {
        var text = new TextWithParameters(title, isRaw: true);
        EventHelper.GetConditionPhraselReplacement(text, condition, value);
        Assert.Equal(shown, text.Text);
    }

    [Fact]
    public void A_title_names_weights_in_the_units_that_the_player_has_chosen_last()
    {
        var heavy = Goal("heavy");
        heavy.titleId = "{ec_weight_bigger}";
        heavy.conditions.Add(new() { type = "WEIGHT_BIGGER", value = "10" });
        var goal = new ShortEventGoalContentModel(heavy);
        var preferences = played.Game.PlayerPreferencesManager;
        foreach (var (units, title) in ((string, string)[])[("imperial", "#22.05 lb"), ("metric_new", "#10 kg")])
        {
            preferences.Preferences.MeasuremementSystem = units;
            preferences.NotifyPlayerPreferenceUpdate(PlayerPreference.MEASUREMENT_SYSTEM, "", units);
            Assert.Equal(title, goal.Title);
        }
    }

    [Fact]
    public void A_goal_with_a_monster_that_nobody_knows_can_be_read_all_the_same()
    {
        var hunt = Goal("hunt");
        hunt.conditions.Add(new() { type = nameof(EventConditionEnumProto.MONSTER_ID), value = "from tomorrow" });
        var goal = Group(0, hunt).GetGoal("hunt")!;
        var note = EventGoalElement.Note.Make(SceneTree.Top);
        note.Setup(goal);
        Assert.Equal(goal.Description, note.title.Text);
    }

    /// <summary>The great prize at the end doesn't push the others together.</summary>
    [Theory]
    [InlineData("", "1234567890")]
    [InlineData("5679", "5678")]
    [InlineData("90", "90")]
    [InlineData("4", "4")]
    public void A_bar_with_some_of_the_rewards_leads_to_the_one_after_them(string shown, string marks)
    {
        var derby = new EventDynamicModel { id = "derby", phrasels = new() };
        foreach (var (i, id) in "1234567890".Index())
            derby.thresholds.Add(new() { id = $"{id}", goal = 10 * (i + 1) });
        var info = new SingleEventInfo { id = "derby", timeToEnd = 3600 };
        if (shown.Length > 0)
            (info.thresholdDisplayInfo = new()).thresholds.AddRange(shown.Select(id => $"{id}"));
        Assert.Equal(
            marks,
            string.Concat(new ShortEventModel(new(derby), info).ThresholdMarks.Select(each => each.Id))
        );
    }

    [Fact]
    public void An_event_that_has_only_a_ranking_opens_too()
    {
        var race = new EventDynamicModel { id = "race", phrasels = new() };
        var info = new SingleEventInfo
        {
            id = "race",
            status = SingleEventInfo.Status.ACTIVE,
            timeToEnd = 3600,
        };
        played.Game.GameStateMachine.ChangeState<EventsWindowState, ShortEventModel>(new(new(race), info));
        played.Until(() => played.Game.GameStateMachine.CurrentState is EventsWindowState { IsActive: true });
        played.UntilCalm();
        var window = played.View<EventsWindowMainView>();
        Assert.NotEqual("", window.Below<EventRewardsView>()!.progress.Text);
        // Nobody has won all of nothing, and the design has not said a word about it.
        Assert.False(window.standing.next.Node.Active);
        Assert.Equal("", window.header.descriptionText.Text);
    }

    [Fact]
    public void An_event_without_days_has_its_ranking_once_it_is_on()
    {
        var race = new EventDynamicModel
        {
            id = "race",
            phrasels = new(),
            ranking = new() { showRanking = true },
        };
        var info = new SingleEventInfo
        {
            id = "race",
            status = SingleEventInfo.Status.APPROACHING,
            timeToStart = 60,
            timeToEnd = 3600,
        };
        var model = new ShortEventModel(new(race), info);
        played.Game.GameStateMachine.ChangeState<EventsWindowState, ShortEventModel>(model);
        played.Until(() => played.Game.GameStateMachine.CurrentState is EventsWindowState { IsActive: true });
        var panels = played.View<EventsWindowMainView>().panels;
        Assert.Equal(1, panels.Tabs.newestAdapter!.Count);
        (info.status, info.timeToStart) = (SingleEventInfo.Status.ACTIVE, 0);
        model.Update(info);
        Assert.Equal(2, panels.Tabs.newestAdapter!.Count);
    }

    [Fact]
    public void An_event_that_returns_with_other_goals_begins_anew_also_where_nobody_says_so_of_each()
    {
        var day = new EventTargetGroupDynamicModel { id = "day", targets = { Goal("perch"), Goal("pike") } };
        var info = new SingleEventInfo
        {
            id = "derby",
            basketId = "this week",
            status = SingleEventInfo.Status.ACTIVE,
            timeToEnd = 3600,
        };
        var model = new ShortEventModel(new(new() { id = "derby", targetGroups = { day } }), info);
        Tell("perch", 3);
        Tell("pike", 1);
        Assert.Equal([3, 1], Done());
        info.basketId = "next week";
        Tell("pike", 2);
        Assert.Equal([0, 2], Done());

        IEnumerable<int> Done() =>
            model.TargetGroups[0].Goals.OrderBy(goal => goal.Id).Select(goal => goal.Contributions);

        void Tell(string goal, int done)
        {
            info.targetsGroupProgress.Clear();
            info.targetsGroupProgress.Add(
                new()
                {
                    groupId = "day",
                    active = true,
                    targetProgress =
                    {
                        new() { targetId = goal, goalProgress = { new() { achievedNumber = done } } },
                    },
                }
            );
            model.Update(info);
        }
    }

    static EventTargetGroupGoalDynamicModel Goal(
        string id,
        GroupType joint = GroupType.NONE,
        string together = "joined"
    ) =>
        new()
        {
            id = id,
            goalType = "CATCH_FISH_GOAL",
            titleId = "derby.fish",
            points = 5,
            limit = 3,
            groupType = joint,
            groupId = joint == GroupType.NONE ? "" : together,
        };

    static ShortEventTargetGroupModel Group(int slots, params EventTargetGroupGoalDynamicModel[] goals)
    {
        var day = new EventTargetGroupDynamicModel { id = "day" };
        day.targets.AddRange(goals);
        day.targetGroupRewards.Add(
            new()
            {
                id = "together",
                groupId = "paid",
                rewardId = "derby.many.pair",
            }
        );
        if (slots > 0)
            day.activeTaskSlotsSettings = new() { slotsAmount = slots };
        var derby = new EventDynamicModel { id = "derby", phrasels = new() };
        derby.targetGroups.Add(day);
        var coins = new PackElementModel { id = "SOFT_CURRENCY", amount = 1 };
        derby.thresholds.Add(
            new()
            {
                id = "first",
                goal = 10,
                rewards = { coins },
            }
        );
        var info = new SingleEventInfo
        {
            id = "derby",
            status = SingleEventInfo.Status.ACTIVE,
            timeToEnd = 3600,
        };
        return new ShortEventModel(new(derby), info).TargetGroups[0];
    }

    /// <summary>How often each has been done.</summary>
    static EventTargetsGroupProgress Progress(params (string Goal, int Done)[] goals)
    {
        var progress = new EventTargetsGroupProgress { groupId = "day", active = true };
        foreach (var (goal, done) in goals)
        {
            var target = new EventTargetProgress { targetId = goal };
            target.goalProgress.Add(
                new()
                {
                    goalId = goal,
                    achievedNumber = done,
                    progress = done * 5,
                }
            );
            progress.targetProgress.Add(target);
        }
        return progress;
    }

    static EventActiveTargetsDiff Slots(string last, string current)
    {
        var diff = new EventActiveTargetsDiff();
        diff.lastActiveTargetIds.AddRange(last.Select(each => $"{each}"));
        diff.currentActiveTargetIds.AddRange(current.Select(each => $"{each}"));
        return diff;
    }

    static string Ids(IEnumerable<ShortEventGoalModel> goals) => string.Concat(goals.Select(goal => goal.Id));

    [Fact]
    public void Of_two_that_stand_for_each_other_one_is_enough()
    {
        var group = Group(0, Goal("a", GroupType.ALTERNATIVE), Goal("b", GroupType.ALTERNATIVE), Goal("c"));
        group.Update(Progress(("a", 2), ("b", 3)));
        Assert.True(group.GetGoal("a")!.IsReplaced);
        Assert.True(group.GetGoal("b")!.IsBestCombinedGoal);
        Assert.True(group.GetGoal("a")!.IsOver);
        Assert.False(group.GetGoal("c")!.IsOver);
    }

    /// <summary>One catch can end both.</summary>
    [Theory]
    [InlineData(3, 2, "a")]
    [InlineData(3, 4, "b")]
    [InlineData(2, 2, "ab")]
    public void Of_two_that_stand_for_each_other_the_best_is_left(int first, int second, string left)
    {
        var group = Group(0, Goal("a", GroupType.ALTERNATIVE), Goal("b", GroupType.ALTERNATIVE));
        group.Update(Progress(("a", first), ("b", second)));
        Assert.Equal(left, Ids(group.Goals.Where(goal => !goal.IsOutdone)));
    }

    [Fact]
    public void Those_that_belong_together_are_listed_together_and_what_is_done_below_the_others()
    {
        var group = Group(
            0,
            Goal("a", GroupType.CONJUNCTIVE, "one"),
            Goal("b"),
            Goal("c", GroupType.CONJUNCTIVE, "other"),
            Goal("d", GroupType.CONJUNCTIVE, "one"),
            Goal("e")
        );
        Assert.Equal("beadc", Listed());
        Assert.Equal("bedac", Listed(("a", 3)));
        Assert.Equal("edacb", Listed(("b", 3)));

        string Listed(params (string, int)[] done)
        {
            group.Update(Progress(done));
            return Ids(group.Goals);
        }
    }

    /// <summary>A design may keep them for the day itself.</summary>
    [Theory]
    [InlineData(false, false, false)]
    [InlineData(true, false, true)]
    [InlineData(false, true, true)]
    public void The_goals_of_a_closed_day_are_seen_only_where_the_design_shows_them(
        bool isShown,
        bool isOpen,
        bool isSeen
    )
    {
        var day = new EventTargetGroupDynamicModel
        {
            id = "day",
            previewEnabled = isShown,
            targets = { Goal("a") },
        };
        var info = new SingleEventInfo
        {
            id = "derby",
            status = SingleEventInfo.Status.ACTIVE,
            timeToEnd = 3600,
        };
        info.targetsGroupProgress.Add(
            new()
            {
                groupId = "day",
                active = isOpen,
                timeToStart = isOpen ? 0 : 60,
            }
        );
        var derby = new ShortEventModel(
            new(
                new()
                {
                    id = "derby",
                    phrasels = new(),
                    targetGroups = { day },
                }
            ),
            info
        );
        Assert.Equal(isSeen, derby.TargetGroups[0].Goals[0].IsShown);
    }

    [Fact]
    public void A_day_says_why_it_is_closed_only_as_long_as_that_is_true()
    {
        var group = Group(0, Goal("a"));
        group.Context.Update(
            new SingleEventInfo
            {
                id = "derby",
                status = SingleEventInfo.Status.APPROACHING,
                timeToStart = 600,
                timeToEnd = 3600,
            }
        );
        Assert.InRange(group.TimeToStart.TimeToEnd, 590, 601);
        var progress = new EventTargetsGroupProgress { groupId = "day" };
        progress.blockReasons.Add(new() { tooltip = "first the other day", valueMissing = 3 });
        group.Update(progress);
        Assert.NotEqual("", group.BlockReasonTooltip);
        progress.timeToStart = 60;
        group.Update(progress);
        Assert.Equal("", group.BlockReasonTooltip);
        Assert.InRange(group.TimeToStart.TimeToEnd, 50, 61);
    }

    /// <summary>A great fish can be worth several of them.</summary>
    [Fact]
    public void Points_reach_every_reward_below_them_and_the_next_one_is_looked_at()
    {
        var derby = new EventDynamicModel { id = "derby", phrasels = new() };
        foreach (int goal in new[] { 10, 20, 30, 40 })
            derby.thresholds.Add(new() { id = $"{goal}", goal = goal });
        var model = new ShortEventModel(
            new(derby),
            new()
            {
                id = "derby",
                status = SingleEventInfo.Status.ACTIVE,
                timeToEnd = 3600,
                hasBeenSeen = true,
            }
        );
        model.CurrentThreshold = model.Thresholds[^1];
        Assert.Equal("40", model.GetInitialOrCurrentThreshold()!.Id);
        model.Update(new EventProgressAchieved { eventId = "derby", totalProgress = 25 });
        Assert.Equal(
            "10 20",
            string.Join(' ', model.Thresholds.Where(each => each.IsAchieved).Select(each => each.Id))
        );
        Assert.Equal("30", model.GetInitialOrCurrentThreshold()!.Id);
        // What was paid is not promised once more to who has fewer points now.
        model.Update(
            new SingleEventInfo
            {
                id = "derby",
                status = SingleEventInfo.Status.ACTIVE,
                timeToEnd = 3600,
                progress = 5,
                achievedThreshold = "20",
            }
        );
        Assert.Equal("30", model.NextThreshold!.Id);
    }

    [Fact]
    public void A_ranking_shows_its_prizes_and_says_nothing_of_people_before_it_has_come()
    {
        var race = new EventDynamicModel
        {
            id = "race",
            phrasels = new(),
            ranking = new() { showRanking = true, topSize = 10 },
        };
        race.ranking.rewards.Add(
            new()
            {
                rangeMax = 3,
                rewards =
                {
                    new() { id = "SOFT_CURRENCY", amount = 1 },
                },
            }
        );
        var info = new SingleEventInfo
        {
            id = "race",
            status = SingleEventInfo.Status.LOCKED,
            timeToEnd = 3600,
        };
        played.Game.GameStateMachine.ChangeState<EventsWindowState, ShortEventModel>(new(new(race), info));
        played.Until(() => played.Game.GameStateMachine.CurrentState is EventsWindowState { IsActive: true });
        var window = played.View<EventsWindowMainView>();
        window.panels.Selected.Value = "ranking";
        played.UntilCalm();
        var page = window.Below<RankingPage>()!;
        Assert.Equal(
            (false, 1, false),
            (page.Ranking.Empty.Node.Active, page.Prizes.ElementsCount, page.AllPrizes.Node.Active)
        );
    }

    [Fact]
    public void What_is_joined_is_over_only_with_the_last_of_it()
    {
        var group = Group(0, Goal("a", GroupType.CONJUNCTIVE), Goal("b", GroupType.CONJUNCTIVE), Goal("c"));
        group.Update(Progress(("a", 3), ("b", 2)));
        Assert.False(group.GetGoal("a")!.IsOver);
        Assert.Equal("cba", Ids(group.Goals));
        group.Update(Progress(("b", 3)));
        Assert.True(group.GetGoal("a")!.IsOver);
        Assert.Equal("cab", Ids(group.Goals));
    }

    /// <summary>Another server may leave the limit out.</summary>
    [Theory]
    [InlineData(-1, false)]
    [InlineData(0, false)]
    [InlineData(3, true)]
    public void Only_a_goal_with_a_limit_is_ever_done(int limit, bool isDone)
    {
        var goal = Goal("a");
        goal.limit = limit;
        var group = Group(0, goal);
        group.Update(Progress(("a", 3)));
        Assert.Equal(isDone, group.GetGoal("a")!.IsFinished);
    }

    /// <summary>The bar counts what the words beside it ask for; the event's next prize stands there if that is enough for it.</summary>
    [Theory]
    [InlineData(3, true)]
    [InlineData(2, false)]
    public void What_the_main_screen_asks_for_is_what_it_counts(int fish, bool isEnough)
    {
        var goal = Goal("a");
        goal.limit = fish;
        var derby = Group(0, goal).Context;
        derby.TargetGroups[0].Update(Progress(("a", 1)));
        var task = derby.Task!;
        Assert.Equal((1, fish, derby.NextGoal!.Description), (task.Points, task.Of, task.Task));
        Assert.Equal(isEnough, task.Prize is not null);
    }

    /// <summary>Else the main screen would go on telling of prizes that the server refuses.</summary>
    [Fact]
    public void When_an_event_is_over_nothing_in_it_waits_to_be_claimed()
    {
        var group = Group(0, Goal("a", GroupType.CONJUNCTIVE, "paid"), Goal("b", GroupType.CONJUNCTIVE, "paid"));
        group.Update(Progress(("a", 3), ("b", 3)));
        Assert.Equal(1, group.Context.GoalRewardsToClaim);
        group.Context.Update(new SingleEventInfo { id = "derby", status = SingleEventInfo.Status.FINISHED });
        Assert.Equal(0, group.Context.GoalRewardsToClaim);
    }

    [Fact]
    public void Slots_show_what_was_there_last_and_then_what_is_there_now()
    {
        var group = Group(3, [.. "abcde".Select(id => Goal($"{id}"))]);
        var slots = group.RefillableEventGoals!;
        var progress = Progress(("a", 3));
        progress.activeTargetsDiff = Slots(last: "abc", current: "bc");
        progress.timeToNextActiveTaskSlotsFreeRefill = 60;
        group.Update(progress);
        Assert.Equal("abc", Ids(slots.GetCurrentGoals(isReorder: false)));
        // The next one already stands in the empty slot, locked.
        Assert.Equal("bcd", Ids(slots.GetCurrentGoals(isReorder: true)));
        Assert.True(slots.HasAnyLockedSlot);
        Assert.True(slots.IsGoalLocked(group.GetGoal("d")!));
        Assert.False(slots.HasUnseenGoals);

        int told = 0;
        group.GetGoal("d")!.Register(() => told++);
        slots.Update(Slots(last: "bc", current: "bcd"));
        Assert.Equal(1, told);
        Assert.True(slots.HasUnseenGoals);
        Assert.True(slots.TryNotifySeen("d"));
        Assert.False(slots.TryNotifySeen("d"));
        Assert.False(slots.HasAnyLockedSlot);
        Assert.Equal("bcd", Ids(slots.GetCurrentGoals(isReorder: true)));

        // The same goals, drawn once more.
        foreach (var draw in (string[])["first", "second"])
            group.Context.Update(new SingleEventInfo { id = "derby", basketId = draw });
        slots.Update(Slots(last: "", current: "bcd"));
        Assert.True(slots.HasUnseenGoals);
    }

    [Fact]
    public void A_streak_fills_its_slots_one_by_one()
    {
        var streak = new WinStreakModel(3);
        Assert.False(streak.TrySetCurrentStreak(0));
        Assert.True(streak.TrySetCurrentStreak(2));
        Assert.Equal([Slot.Progress, Slot.Progress, Slot.Basic], WinStreakElement.SlotsOf(streak));
        streak.TrySetCurrentStreak(3);
        Assert.Equal([Slot.Done, Slot.Done, Slot.Done], WinStreakElement.SlotsOf(streak));
    }
}
