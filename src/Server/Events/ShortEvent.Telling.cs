using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.People;
using Tarnhook.Server.State;
using Tarnhook.Server.Wire;

namespace Tarnhook.Server.Events;

// What clients hear of it.
public abstract partial class ShortEvent
{
    /// <summary>Further ahead nobody plans.</summary>
    static readonly TimeSpan ahead = TimeSpan.FromDays(14);

    public override void Greet() => Player.Send(Describe(Player, [this]));

    /// <summary>Clients end by themselves only what has begun.</summary>
    void TellEnd(State state)
    {
        var info = Describe(Player, []);
        var over = Describe(state);
        over.status = SingleEventInfo.Status.FINISHED;
        info.infos.Add(over);
        Player.Send(info);
    }

    /// <summary>What is on, and what comes next.</summary>
    public static EventsInfo Describe(Player player) => Describe(player, player.ShortEvents);

    static EventsInfo Describe(Player player, IEnumerable<ShortEvent> events)
    {
        var now = player.World.Now;
        var next = player.ShortEvents.SelectMany(each => each.Changes).Where(moment => moment > now);
        var info = new EventsInfo
        {
            nextRefreshTime = Run.Seconds(next.DefaultIfEmpty(now.AddDays(1)).Min() - now) + 1,
        };
        foreach (var each in events)
            if (each.Now() is { } state)
                info.infos.Add(each.Describe(state));
            else if (each.Announced is { } run)
                info.infos.Add(each.Announce(run));
        return info;
    }

    IEnumerable<DateTimeOffset> Changes =>
        (
            Now() is { } state
                ? BasketOf(state).targetGroups.Select((_, group) => OpensAt(state, group)).Append(state.Run.End)
                : []
        ).Concat(Schedules.Select(each => World.Days.Next(each, World.Now).Start));

    /// <summary>Where the design shows it to players who are not far enough.</summary>
    (Schedule Next, int Level)? Peek =>
        Plan is { enabled: true, sneakPeekLevelDivision: { } peek }
        && Player.Profile.Level >= peek.displayedLevel
        && Player.IsAmong(peek.definition)
            ? Calendar.Ahead(Player, Name)
            : null;

    /// <summary>The next run, when none is on.</summary>
    Run? Announced =>
        Baskets.Count == 0
            ? null
            : (Peek is { } peek ? [peek.Next] : Schedules)
                .Select(each => World.Days.Next(each, World.Now))
                .Where(run => run.Start - World.Now < ahead)
                .OrderBy(run => run.Start)
                .Cast<Run?>()
                .FirstOrDefault();

    SingleEventInfo Announce(Run run) =>
        new()
        {
            id = run.Id,
            status = SingleEventInfo.Status.APPROACHING,
            basketId = BasketOn(run.Start).id!,
            timeToStart = Run.Seconds(run.Start - World.Now),
            timeToEnd = Run.Seconds(run.End - World.Now),
            hasBeenSeen = true,
            isSneakPeek = Peek != null,
            requiredLevel = Peek?.Level ?? 0,
        };

    protected virtual SingleEventInfo.Status StatusOf(State state) => SingleEventInfo.Status.ACTIVE;

    /// <summary>Adds what is special about a group of goals.</summary>
    protected virtual void Describe(State state, EventTargetsGroupProgress group) { }

    /// <summary>Which rewards of the bar are marked now, where it has too many for all of them.</summary>
    EventThresholdDisplayInfo? Marks(State state)
    {
        var settings = World.Content.Root.eventThresholdDisplaySettings.Find(each =>
            each.id == BasketOf(state).thresholdDisplaySettings
        );
        var shown = settings?.thresholdSettings.Find(each =>
            each.thresholdRange is not { } range || state.Reached >= range.min && state.Reached <= range.max
        );
        if (shown == null)
            return null;
        var info = new EventThresholdDisplayInfo();
        info.thresholds.AddRange(shown.visibleThresholds);
        return info;
    }

    SingleEventInfo Describe(State state)
    {
        var info = new SingleEventInfo
        {
            id = state.Run.Id,
            status = StatusOf(state),
            basketId = state.Basket,
            timeToEnd = Run.Seconds(state.Run.End - World.Now),
            progress = state.Points,
            myPlace = PlaceOf(state),
            hasBeenSeen = state.IsSeen,
            isVip = Plan!.vipTier != null,
            thresholdDisplayInfo = Marks(state),
        };
        if (state.Reached > 0)
            info.achievedThreshold = BarOf(BasketOf(state))[state.Reached - 1].id;
        foreach (var day in state.Goals.GroupBy(goal => goal.Day))
        {
            var start = OpensAt(state, day.Key);
            bool isOpen = start <= World.Now;
            var group = new EventTargetsGroupProgress
            {
                groupId = day.First().GroupId,
                active = isOpen,
                completed = DrawnGoal.AreDone(day),
                timeToEnd = info.timeToEnd,
            };
            // An open tab says nothing of its start: it would count as one that is still to come.
            if (!isOpen)
                group.timeToStart = Run.Seconds(start - World.Now);
            foreach (var goal in day)
            {
                var target = new EventTargetProgress { targetId = goal.Id };
                target.goalProgress.Add(
                    new()
                    {
                        goalId = goal.Id,
                        progress = goal.Done * goal.Points,
                        achievedNumber = goal.Done,
                        currentStreak = goal.Streak,
                        rewardClaimed = goal.IsPaid,
                    }
                );
                group.targetProgress.Add(target);
            }
            group.claimedGroupRewards.AddRange(state.PaidGroups);
            Describe(state, group);
            info.targetsGroupProgress.Add(group);
        }
        return info;
    }

    /// <summary>The event as this player has it, or without its goals before it begins; none when it is over.</summary>
    public EventDynamicModel? Design(string id)
    {
        var state = Now(id);
        if (state == null && Announced?.Id != id)
            return null;
        var basket = state == null ? BasketOn(Announced!.Value.Start) : BasketOf(state);
        var design = new EventDynamicModel
        {
            id = id,
            isFlashEvent = Plan!.isFlashEvent,
            hideTimers = Plan.hideTimers,
            difficulty = Plan.difficulty,
            priority = Plan.showPriority,
            standaloneShopId = Plan
                .standaloneShops.Find(each => each.basketId is null or "" || each.basketId == basket.id)
                ?.shopId,
            newInfoPopupId = basket.newInfoPopupId,
            phrasels = new()
            {
                titleId = basket.eventPhrasels!.eventTitleId,
                descriptionId = basket.eventPhrasels.eventDescriptionId,
                callToActionId = basket.eventPhrasels.callToActionPhraselId,
            },
            assetBundles = new()
            {
                icon = Tell(basket.eventAssetBundles?.icon),
                thumbnail = Tell(basket.eventAssetBundles?.thumbnail),
                background = Tell(basket.eventAssetBundles?.backgroundNew),
                backgroundColor = basket.eventAssetBundles?.backgroundColor,
                callToAction = Tell(basket.eventAssetBundles?.callToActionIcon),
            },
            ranking = new() { topSize = basket.basketRanking!.topSize, showRanking = basket.basketRanking.showRanking },
        };
        if (Plan.eventProgressNotificationEnabledSpecified)
            design.progressNotificationEnabled = Plan.eventProgressNotificationEnabled;
        if (Plan.arrowFishingAmountSpecified)
            design.arrowFishingAmount = Plan.arrowFishingAmount;
        if (Plan.enabledEventUpgrades.Count > 0)
        {
            design.eventUpgrades = new()
            {
                slotHeaderPhraselId = Plan.eventPhrasels?.eventUpgradesSlotHeaderPhrasel,
                slotTooltipPhraselId = Plan.eventPhrasels?.eventUpgradesSlotTooltipPhrasel,
            };
            design.eventUpgrades.upgradeIds.AddRange(Plan.enabledEventUpgrades);
        }
        design.offerpacks.AddRange(
            from offer in Plan.eventOfferpacks.SelectMany(each => each.offerpacks)
            select new EventOfferpackDynamicModel
            {
                id = offer.value,
                slotId = offer.eventTargetSlotId,
                embedded = offer.embeddingEnabled,
            }
        );
        design.thresholds.AddRange(BarOf(basket).Select(each => Tell(each, state?.Rod ?? "")));
        design.ranking.rewards.AddRange(basket.basketRanking.rewards.Select(Tell));
        foreach (var day in state?.Goals.GroupBy(goal => goal.GroupId) ?? [])
            Describe(design, state!, basket.targetGroups.Find(each => each.id == day.Key), day);
        return design;
    }

    static EventThresholdDynamicModel Tell(EventThresholdProto threshold, string rod)
    {
        var told = new EventThresholdDynamicModel
        {
            id = threshold.id,
            goal = threshold.goal,
            setId = threshold.setId,
            type = threshold.type,
        };
        told.rewards.AddRange(Fill(threshold.reward, rod).Select(Tell));
        return told;
    }

    static EventRankingRewardDynamicModel Tell(EventRankingRewardProto prize)
    {
        var told = new EventRankingRewardDynamicModel { rangeMax = prize.rangeMax, color = prize.color };
        told.rewards.AddRange(prize.reward.Select(Tell));
        return told;
    }

    void Describe(
        EventDynamicModel design,
        State state,
        EventTargetsGroupProto? plan,
        IGrouping<string, DrawnGoal> goals
    )
    {
        var group = new EventTargetGroupDynamicModel
        {
            id = goals.Key,
            previewEnabled = plan?.previewLockedTab != false,
            isFlashEventEntranceRequirement = plan?.isFlashEventEntranceRequirement == true,
            payToUnlockBundleId = plan?.payToUnlockBundleId,
        };
        if (plan?.activeTaskSlotsSettings is { } slots)
            group.activeTaskSlotsSettings = new()
            {
                slotsAmount = slots.slotsAmount,
                singleSlotRefillPrice = Tell(slots.singleSlotRefillPrice!),
            };
        group.targets.AddRange(goals.Select(goal => Tell(goal, PlanOf(state, goal))));
        group.targetGroupRewards.AddRange(
            (plan?.targetGroupRewards ?? []).Select(each => new EventTargetGroupRewardsDynamicModel
            {
                id = each.id,
                groupId = $"{goals.Key}.{each.groupId}",
                rewardId = each.rewardId,
            })
        );
        design.targetGroups.Add(group);
        if (Plan!.targetGroupsAssets.Find(each => each.id == group.id) is { } picture)
            design.assetBundles!.targetGroups.Add(
                new()
                {
                    id = group.id,
                    tabIcon = new() { bundleName = picture.bundleName, assetName = picture.assetName },
                }
            );
        design.phrasels!.targetGroups.Add(new() { id = group.id, value = TitleOf(state, goals.Key) });
    }

    /// <summary>One that the design doesn't name is called by its id.</summary>
    ParametrizedTranslation TitleOf(State state, string group)
    {
        var title = new[] { BasketOf(state).eventPhrasels, Plan!.eventPhrasels }
            .SelectMany(each => each?.targetGroupsTitles ?? [])
            .FirstOrDefault(each => each.id == group);
        var told = new ParametrizedTranslation
        {
            isSet = true,
            translationId = title?.parametrizedValue?.translationId ?? title?.value ?? "events." + group,
        };
        told.parameters.AddRange(
            from each in title?.parametrizedValue?.parameters ?? []
            select new ParametrizedTranslationParameter { key = each.id!, value = each.value! }
        );
        return told;
    }

    static AssetBundle? Tell(AssetBundleEntryProto? asset) =>
        asset == null ? null : new() { bundleName = asset.bundleName, assetName = asset.assetName };

    static SinglePrice Tell(SinglePriceModelProto price) =>
        new()
        {
            id = price.id,
            price = price.price,
            resource = new() { id = price.resource },
        };

    static PackElementModel Tell(PackElementProto element) =>
        new()
        {
            id = element.id,
            packElementType = element.packElementType.ToString(),
            amount = element.amount,
            isGold = element.isGold,
        };

    EventTargetGroupGoalDynamicModel Tell(DrawnGoal goal, EventTargetProto? plan)
    {
        var told = new EventTargetGroupGoalDynamicModel
        {
            id = goal.Id,
            titleId = goal.Title,
            goalType = goal.Kind,
            goalRewardId = goal.Pays,
            points = goal.Points,
            limit = goal.Limit,
            showShortcut = plan?.showShortcut != false,
            shortcut = plan?.shortcut?.Tell() ?? GoalDraw.WayTo(goal, World.Content),
        };
        if (goal.Group != null)
            (told.groupId, told.groupType) = (
                goal.Group,
                goal.Joint == Joint.Either
                    ? EventTargetGroupGoalDynamicModel.EventTargetGroupGoalGroupTypeEnum.ALTERNATIVE
                    : EventTargetGroupGoalDynamicModel.EventTargetGroupGoalGroupTypeEnum.CONJUNCTIVE
            );
        if (plan?.skipPrice is { prices.Count: > 0 } skip)
        {
            told.skipPrice = new();
            told.skipPrice.prices.AddRange(skip.prices.Select(Tell));
        }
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
        var state = Ended(id) ?? Asked(id);
        var all = Rank(state);
        var reply = new GetEventRankingReply { myScore = state.Points, myPlace = PlaceOf(state) };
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
