using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Events
{
    /// <summary>Goals that bring points, points that bring rewards along a bar, and a place among anglers.</summary>
    public abstract partial class ShortEvent : RunPart<ShortEvent.State>, IShelf
    {
        public sealed class State : RunState
        {
            public string Basket { get; set; } = "";
            public List<DrawnGoal> Goals { get; set; } = [];
            public int Points { get; set; }

            /// <summary>How many rewards of the bar have been paid.</summary>
            public int Reached { get; set; }
            public List<int> Rivals { get; set; } = [];
            public bool IsSeen { get; set; }

            /// <summary>For the rod among the rewards: one that was shown must not become another.</summary>
            public string Rod { get; set; } = "";

            /// <summary>The rewards of goals that belong together, as far as they are paid.</summary>
            public List<string> PaidGroups { get; set; } = [];

            /// <summary>Days that he has paid for, so that he need not wait for them.</summary>
            public List<string> Bought { get; set; } = [];

            /// <summary>When the player opened it himself; none for what opens by the calendar.</summary>
            public DateTimeOffset? Opened { get; set; }

            /// <summary>The goals that stand in slots now, where there are slots.</summary>
            public List<string> Active { get; set; } = [];

            /// <summary>Those that the player has seen there.</summary>
            public List<string> Known { get; set; } = [];

            /// <summary>When the next goal comes into an empty slot.</summary>
            public DateTimeOffset? Refill { get; set; }
        }

        /// <summary>The last one that has ended: who led there can still be looked at.</summary>
        public State? Over { get; set; }

        const string Source = "ShortEvent";
        protected const int Step = 5;

        /// <summary>What the calendar and the design call it.</summary>
        protected abstract string Name { get; }

        protected sealed override IEnumerable<Schedule> Schedules => IsForHim ? Calendar.For(Player, Name) : [];

        /// <summary>Some are only for guests of honour.</summary>
        bool IsForHim =>
            Plan is { enabled: true } plan && (plan.vipTier is not { } tiers || Player.Honours.IsIn(tiers));

        EventProto? Plan => World.Content.Root.reventTable.Find(each => each.id == Name)?.@event;
        List<EventBasketProto> Baskets => Plan?.baskets ?? [];

        /// <summary>Those for players like him take turns.</summary>
        EventBasketProto BasketOn(DateTimeOffset start)
        {
            var divisions = Plan!.basketLevelDivision;
            var his = Baskets.FindAll(basket =>
                divisions.Find(each => each.id == basket.id) is not { } division || Player.IsAmong(division.definition)
            );
            var some = his.Count > 0 ? his : Baskets;
            return some[World.Days.Day(start) % some.Count];
        }

        protected EventBasketProto BasketOf(State state) => Baskets.Find(each => each.id == state.Basket) ?? Baskets[0];

        protected override bool IsKnown(State state) => Baskets.Count > 0;

        public override void Mend()
        {
            base.Mend();
            Over = IfKnown(Over);
        }

        /// <summary>Several baskets can share one.</summary>
        List<EventThresholdProto> BarOf(EventBasketProto basket) =>
            World.Content.Root.eventThresholdsSetTable.Find(each => each.id == basket.thresholdsSetId)?.thresholds
            ?? basket.thresholds;

        /// <summary>What is on; none for another event, or when there is none.</summary>
        protected State? Now(string? id = null) =>
            Runs.Keys.Select(Current).FirstOrDefault(state => state != null && (id == null || state.Run.Id == id));

        internal bool Has(string? id) => (Now(id) ?? Ended(id)) != null;

        State? Ended(string? id) => Over?.Run.Id == id ? Over : null;

        /// <summary>Places for perks that are open as long as it is on.</summary>
        internal IEnumerable<string> LentPlaces => Now() is null ? [] : Plan?.enabledEventUpgrades ?? [];

        protected State Asked(string? id) => Now(id) ?? throw new RefusedException($"no event \"{id}\" is on");

        protected override void Open(State state)
        {
            var basket = BasketOn(state.Run.Start);
            state.Basket = basket.id!;
            state.Goals = new GoalDraw(Player, new SeededDice(Seeds.Of(state.Run.Id + Player.Profile.Number))).Draw(
                basket
            );
            state.Rivals = World.Crowd.Near(Player.Profile.Level, (int)basket.basketRanking!.topSize - 1, state.Run.Id);
            state.Rod = World.Content.Root.rodTable.FindLast(rod => rod.fishery == Player.Travels.LastOpened)?.id ?? "";
            // What was won while none was on.
            foreach (var (id, amount) in Player.Belongings.TakeAll(PackElementTypeEnumProto.EVENT_TAB_UNLOCK_PE))
                if (!OpenDay(id))
                    Player.Belongings.Add(PackElementTypeEnumProto.EVENT_TAB_UNLOCK_PE, id, amount);
        }

        /// <summary>Also what was won and not taken: nobody loses anything by being away.</summary>
        protected override void Close(State state)
        {
            Over = state;
            TellEnd(state);
            var basket = BasketOf(state);
            var told = DescribePrizes(basket);
            // It has the client forget what waits to be claimed.
            told.eventId = state.Run.Id;
            var unclaimed = state
                .Goals.Where(goal => goal.CanClaim)
                .Select(goal => goal.Pays)
                .Concat(GroupRewards(state).Where(each => CanClaim(state, each)).Select(each => each.rewardId))
                .SelectMany(pack => World.Content.Packs.Find(pack)?.packElements ?? [])
                .ToList();
            if (unclaimed.Count > 0)
                told.goalRewards = Player.RewardBook.Make(unclaimed, Source);
            int place = PlaceOf(state);
            if (place > 0)
            {
                Player.Did(
                    new(DeedKind.EventEnded, basket.id!)
                    {
                        In = Name,
                        Place = place,
                        Won = place == 1,
                    }
                );
                Player.ClanWall.Praise(ClanMembersAchievements.Type.EVENT_TOP, told.transactionId!, place);
            }
            var won = place > 0 ? basket.basketRanking!.rewards.Find(prize => place <= prize.rangeMax) : null;
            // Whoever came as far as a reward is told how it ended, also without a prize for his place.
            if (won != null || place > 0 && state.Reached > 0)
                told.rankingReward = new()
                {
                    place = place,
                    score = state.Points,
                    reward = won == null ? null : Player.RewardBook.Make(won.reward, Source),
                };
            // These were paid on the way.
            if (won == null)
                told.guaranteedReward.AddRange(
                    BarOf(basket)
                        .Take(state.Reached)
                        .Select(each => new GivenGuaranteedShortEventReward { score = each.goal })
                );
            if (told.goalRewards != null || told.rankingReward != null)
                Send(told);
        }

        GivenShortEventReward DescribePrizes(EventBasketProto basket) =>
            new()
            {
                isFlashEvent = Plan!.isFlashEvent,
                transactionId = basket.eventPhrasels!.eventTitleId,
                icon = Tell(basket.eventAssetBundles!.icon),
                background = Tell(basket.eventAssetBundles.backgroundNew),
            };

        void Send(GivenShortEventReward told)
        {
            var message = new ShortEventRewardsMessage();
            message.rewards.Add(told);
            Player.Send(message);
        }

        List<GoalGroupsRewardProto> GroupRewards(State state) =>
            [.. BasketOf(state).targetGroups.SelectMany(group => group.targetGroupRewards)];

        bool CanClaim(State state, GoalGroupsRewardProto reward) =>
            !state.PaidGroups.Contains(reward.id!) && JoinedIn(state, reward).All(goal => goal.IsDone);

        IEnumerable<DrawnGoal> JoinedIn(State state, GoalGroupsRewardProto reward)
        {
            var group = BasketOf(state).targetGroups.Find(each => each.targetGroupRewards.Contains(reward))!;
            return state.Goals.Where(goal => goal.Group == $"{group.id}.{reward.groupId}");
        }

        /// <summary>When the goals of a group can be done.</summary>
        protected virtual DateTimeOffset OpensAt(State state, int group) => state.Run.Start;

        /// <summary>It counts now.</summary>
        protected virtual bool IsOpen(State state, DrawnGoal goal) => OpensAt(state, goal.Day) <= World.Now;

        /// <summary>Does what time has brought since the player last did something.</summary>
        protected internal virtual void CatchUp() { }

        /// <summary>Goals are nearer than before.</summary>
        protected virtual void Advanced(State state) { }

        public override void Hear(Deed deed)
        {
            if (Now() is not { } state)
                return;
            CatchUp();
            bool isNearer = false;
            foreach (var goal in state.Goals.Where(goal => IsOpen(state, goal)))
                isNearer |= goal.Count(deed, World.Content);
            if (isNearer)
                Advance(state);
        }

        void Advance(State state)
        {
            Advanced(state);
            int points = Math.Max(state.Points, DrawnGoal.PointsOf(state.Goals));
            if (points == state.Points)
            {
                Greet();
                return;
            }
            state.Points = points;
            Pay(state);
        }

        void Pay(State state)
        {
            var message = new EventProgressMessage();
            message.progressEventIds.Add(
                new()
                {
                    eventId = state.Run.Id,
                    totalProgress = state.Points,
                    myPlace = PlaceOf(state),
                }
            );
            var basket = BasketOf(state);
            var bar = BarOf(basket);
            var told = DescribePrizes(basket);
            for (; state.Reached < bar.Count && bar[state.Reached].goal <= state.Points; state.Reached++)
            {
                var reached = bar[state.Reached];
                message.thresholdAchievedEventIds.Add(
                    new() { eventId = state.Run.Id, achievedThreshold = reached.id! }
                );
                told.guaranteedReward.Add(
                    new()
                    {
                        transactionId = "",
                        color = "",
                        icon = told.icon,
                        score = reached.goal,
                        reward = Player.RewardBook.Make(Fill(reached.reward, state.Rod), Source),
                        order = state.Reached,
                    }
                );
                Player.Did(new(DeedKind.EventReached, reached.id!) { In = Name, Won = reached == bar[^1] });
            }
            Player.Send(message);
            if (told.guaranteedReward.Count > 0)
                Send(told);
            Greet();
        }

        static IEnumerable<PackElementProto> Fill(IEnumerable<PackElementProto> reward, string rod) =>
            reward.Select(element =>
                element.packElementType == PackElementTypeEnumProto.ROD_PE && rod != ""
                    ? new()
                    {
                        packElementType = element.packElementType,
                        id = rod,
                        amount = element.amount,
                    }
                    : element
            );

        /// <summary>Clients count those that they were told, and not everybody has all of the design.</summary>
        static DrawnGoal? GoalAt(State state, string? group, long index) =>
            state.Goals.Where(goal => goal.GroupId == group).ElementAtOrDefault((int)index);

        /// <summary>None for a goal that the design has dropped.</summary>
        EventTargetProto? PlanOf(State state, DrawnGoal goal) =>
            BasketOf(state)
                .targetGroups.Find(group => group.id == goal.GroupId)
                ?.targets.Find(target => goal.Id == $"{goal.GroupId}.{target.index}");

        public void See(string? eventId) => Asked(eventId).IsSeen = true;

        /// <summary>The time in which others fish for the same places.</summary>
        protected virtual Run Contest(State state) => state.Run;

        IReadOnlyList<Standing> Rank(State state) =>
            World.Crowd.Rank(Player, state.Points, state.Rivals, PointsIn(state));

        /// <summary>
        /// What each of the others has: no more than the player himself could have. Each catch asks for it, so what is the same
        /// for all of them is found out before.
        /// </summary>
        protected virtual Func<Angler, int> PointsIn(State state)
        {
            int all = DrawnGoal.AllPointsOf(state.Goals);
            return rival => Math.Min(all, rival.PointsIn(Contest(state), all, Step));
        }

        /// <summary>0 for whoever has no points, and where nobody fishes for places.</summary>
        int PlaceOf(State state) =>
            state.Points == 0 || !BasketOf(state).basketRanking!.showRanking
                ? 0
                : Rank(state).First(each => each.IsPlayer).Place;

        /// <summary>For developers: does a goal once more, or to its end.</summary>
        internal void Advance(SetEventGoalProgressNotification notification)
        {
            var state = Asked(notification.eventId);
            if (GoalAt(state, notification.targetGroupId, notification.goalIndex) is not { IsDone: false } goal)
                return;
            goal.Done = notification.fillGoal && !goal.IsEndless ? goal.Limit : goal.Done + 1;
            Advance(state);
        }

        /// <summary>For makers. The rewards of the bar that it passes are paid; those that it falls back below stay paid.</summary>
        internal void Score(string? id, long points)
        {
            var state = Asked(id);
            state.Points = (int)Math.Clamp(points, 0, int.MaxValue);
            Pay(state);
        }

        internal string? Running => Now()?.Run.Id;

        [Command("Fills the first goal that is open and not done, or does a hundred times what has no end")]
        public void FillGoal()
        {
            if (Now() is not { } state)
                return;
            CatchUp();
            var next =
                state.Goals.Find(goal => IsAhead(goal) && IsOpen(state, goal))
                ?? state.Goals.Find(IsAhead)
                ?? state.Goals.Find(goal => goal.IsEndless);
            if (next == null)
                return;
            next.Done = next.IsEndless ? next.Done + 100 : next.Limit;
            Advance(state);

            static bool IsAhead(DrawnGoal goal) => !goal.IsDone && !goal.IsEndless;
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public IEnumerable<Events.ShortEvent> ShortEvents => [Part<Events.Derby>(), Part<Events.FlashEvent>()];

        /// <summary>The one with this id that is on.</summary>
        public Events.ShortEvent ShortEvent(string? id) =>
            ShortEvents.FirstOrDefault(each => each.Has(id)) ?? throw new RefusedException($"no event \"{id}\" is on");
    }
}
