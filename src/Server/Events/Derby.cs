using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Events
{
    /// <summary>A goal as it was drawn for one player. A new design leaves it as it is.</summary>
    public sealed class DrawnGoal
    {
        public string Id { get; set; } = "";

        /// <summary>The tab that it stands on, from 0 on; each opens a day after the one before.</summary>
        public int Day { get; set; }
        public string Kind { get; set; } = "";
        public string Title { get; set; } = "";
        public int Limit { get; set; }
        public int Points { get; set; }
        public string? Pays { get; set; }
        public Dictionary<string, string> Conditions { get; set; } = [];
        public int Done { get; set; }
        public bool IsPaid { get; set; }

        public bool CanClaim => Pays != null && Done >= Limit && !IsPaid;
    }

    /// <summary>Goals, points and rewards, and a place among fifty anglers.</summary>
    public sealed partial class Derby : RunPart<Derby.State>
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
        }

        const string Name = "derby";
        const string Source = "ShortEvent";
        const int Step = 5;

        protected override IEnumerable<Schedule> Schedules => Calendar.For(Player, Name);

        List<EventBasketProto> Baskets =>
            World.Content.Root.reventTable.Find(each => each.id == Name)?.@event?.baskets ?? [];

        EventBasketProto BasketOf(State state) => Baskets.Find(each => each.id == state.Basket) ?? Baskets[0];

        /// <summary>What is on; none for another event, or when there is none.</summary>
        State? Now(string? id = null) =>
            Runs.Keys.Select(Current).FirstOrDefault(state => state != null && (id == null || state.Run.Id == id));

        State Asked(string? id) => Now(id) ?? throw new RefusedException($"no event \"{id}\" is on");

        protected override void Open(State state)
        {
            var basket = Baskets[World.Days.Day(state.Run.Start) % Baskets.Count];
            state.Basket = basket.id!;
            state.Goals = new GoalDraw(Player, new SeededDice(Seeds.Of(state.Run.Id + Player.Profile.Number))).Draw(
                basket
            );
            state.Rivals = World.Crowd.Near(Player.Profile.Level, (int)basket.basketRanking!.topSize - 1, state.Run.Id);
            state.Rod = World.Content.Root.rodTable.FindLast(rod => rod.fishery == Player.Travels.LastOpened)?.id ?? "";
        }

        /// <summary>Also what was won and not taken: nobody loses anything by being away.</summary>
        protected override void Close(State state)
        {
            foreach (var goal in state.Goals.Where(goal => goal.CanClaim))
                Player.RewardBook.Grant(goal.Pays, Source);
            if (state.Points == 0)
                return;
            int place = PlaceOf(state);
            if (BasketOf(state).basketRanking!.rewards.Find(prize => place <= prize.rangeMax) is { } won)
                Player.RewardBook.Grant(won.reward, Source);
        }

        public override void Hear(Deed deed)
        {
            if (Now() is not { } state)
                return;
            int before = state.Points;
            foreach (var goal in state.Goals)
            {
                if (goal.Done >= goal.Limit || StartOf(state, goal.Day) > World.Now)
                    continue;
                int more = (int)Math.Min(GoalDraw.Judge(goal, World.Content)?.Count(deed) ?? 0, goal.Limit - goal.Done);
                goal.Done += more;
                state.Points += more * goal.Points;
            }
            if (state.Points > before)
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
            var bar = BasketOf(state).thresholds;
            for (; state.Reached < bar.Count && bar[state.Reached].goal <= state.Points; state.Reached++)
            {
                var reached = bar[state.Reached];
                message.thresholdAchievedEventIds.Add(
                    new() { eventId = state.Run.Id, achievedThreshold = reached.id! }
                );
                Player.RewardBook.Grant(Fill(reached.reward, state), Source);
                Player.Did(new(DeedKind.EventReached, reached.id!));
            }
            Player.Send(message);
            Greet();
        }

        IEnumerable<PackElementProto> Fill(IEnumerable<PackElementProto> reward, State state) =>
            reward.Select(element =>
                element.packElementType == PackElementTypeEnumProto.ROD_PE && state.Rod != ""
                    ? new()
                    {
                        packElementType = element.packElementType,
                        id = state.Rod,
                        amount = element.amount,
                    }
                    : element
            );

        public ClaimableReward Claim(string? eventId, string? goalId)
        {
            var goal = Asked(eventId).Goals.Find(each => each.Id == goalId);
            RefusedException.Unless(goal is { CanClaim: true }, $"nothing to claim for \"{goalId}\"");
            return Claim(goal!);
        }

        public IEnumerable<ClaimableReward> ClaimAll(string? eventId) =>
            [.. Asked(eventId).Goals.Where(goal => goal.CanClaim).Select(Claim)];

        ClaimableReward Claim(DrawnGoal goal)
        {
            goal.IsPaid = true;
            var reward =
                Player.RewardBook.Make(goal.Pays, Source) ?? throw new RefusedException($"no pack \"{goal.Pays}\"");
            Greet();
            return reward;
        }

        public void See(string? eventId) => Asked(eventId).IsSeen = true;

        /// <summary>A derby of one day has all its goals at once.</summary>
        DateTimeOffset StartOf(State state, int day) =>
            state.Run.Start.AddDays(day) is var start && start < state.Run.End ? start : state.Run.Start;

        IReadOnlyList<Standing> Rank(State state)
        {
            int keen = state.Goals.Sum(goal => goal.Limit * goal.Points);
            return World.Crowd.Rank(Player, state.Points, state.Rivals, rival => rival.PointsIn(state.Run, keen, Step));
        }

        int PlaceOf(State state) => Rank(state).First(each => each.IsPlayer).Place;

        [Command("Fills the first goal of the derby that is not done")]
        public void FillGoal()
        {
            if (Now() is not { } state || state.Goals.Find(goal => goal.Done < goal.Limit) is not { } next)
                return;
            state.Points += (next.Limit - next.Done) * next.Points;
            next.Done = next.Limit;
            Pay(state);
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Events.Derby Derby => Part<Events.Derby>();
    }
}
