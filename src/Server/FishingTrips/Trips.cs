using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Rules.Trips;
using Tarnhook.Server.Account;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;
using Tarnhook.Server.Vanity;
using static Tarnhook.Protocol.ClanWallNotificationProto;
using static Tarnhook.Protocol.ClanWallNotificationProto.ClanWallNotificationIdEnumProto;

namespace Tarnhook.Server.FishingTrips
{
    /// <summary>
    /// Two days on a small sea. Tasks bar the way to its rewards: the boat begins them, fishing anywhere does them, and then
    /// it sails past.
    /// </summary>
    public sealed partial class Trips : RunPart<Trips.Trip>
    {
        public sealed class Trip : RunState
        {
            /// <summary>What the design calls it.</summary>
            public string Design { get; set; } = "";

            /// <summary>The field on which the boat lies.</summary>
            public int Field { get; set; }
            public int Points { get; set; }
            public bool IsSeen { get; set; }

            /// <summary>The main reward, as the player has been promised it.</summary>
            public string Prize { get; set; } = "";
            public bool HasPrize { get; set; }

            /// <summary>Those that have been begun.</summary>
            public Dictionary<string, Errand> Tasks { get; set; } = [];

            /// <summary>Rewards that he has fetched.</summary>
            public List<string> Taken { get; set; } = [];
        }

        /// <summary>A task that has been begun.</summary>
        public sealed class Errand
        {
            public int Done { get; set; }

            /// <summary>How often in a row, where that counts.</summary>
            public int Streak { get; set; }
            public bool IsDone { get; set; }

            /// <summary>The player has sailed there when it was done: now the field is free.</summary>
            public bool IsSeen { get; set; }
        }

        const string Name = "trip";
        const string Source = "FishingTrip";

        /// <summary>How many trips the player has been on: the maps take turns.</summary>
        public int Begun { get; set; }

        /// <summary>The one that has ended last: a client may still ask how it ended.</summary>
        public Trip? Over { get; set; }

        protected override IEnumerable<Schedule> Schedules => Calendar.For(Player, Name);

        List<FishingTripProto> Designs => World.Content.Root.fishingTripTable;

        FishingTripProto DesignOf(Trip trip) => Designs.Find(each => each.id == trip.Design) ?? Designs[0];

        protected override bool IsKnown(Trip trip) => Designs.Count > 0;

        public override void Mend()
        {
            base.Mend();
            Over = IfKnown(Over);
            // A prize that the design has dropped gives way to the one that it has now.
            foreach (var trip in Runs.Values.Where(trip => !World.Content.Packs.Has(trip.Prize)))
                trip.Prize = DesignOf(trip).mainRewardId ?? "";
        }

        public Trip? Now => Current(Name);

        Trip Asked(string? id) =>
            Now is { } trip && trip.Run.Id == id ? trip : throw new RefusedException($"no trip \"{id}\" is on");

        protected override void Open(Trip trip)
        {
            Prepare(trip);
            Begun++;
        }

        Trip Prepare(Trip trip)
        {
            var on = Designs.FindAll(each => each.enabled) is { Count: > 0 } some ? some : Designs;
            trip.Design = on[Begun % on.Count].id!;
            trip.Field = new TripMap(DesignOf(trip)).Start;
            trip.Prize = DesignOf(trip).mainRewardId ?? "";
            return trip;
        }

        /// <summary>Whoever has a look already gets something else in its place.</summary>
        List<PackElementProto> ThingsIn(string? pack) =>
            [.. LookReward.Exchange(Player, World.Content.Packs.Find(pack)?.packElements ?? [])];

        /// <summary>Grants what he has earned and not fetched: nobody loses anything by being away.</summary>
        protected override void Close(Trip trip)
        {
            Over = trip;
            var map = new TripMap(DesignOf(trip));
            var rewards = new List<PackElementProto>();
            if (trip.Points >= map.PointsForPrize && !trip.HasPrize)
            {
                rewards.AddRange(ThingsIn(trip.Prize));
                ShareGift(DesignOf(trip).clanWallMainRewardId, FISHING_TRIP_MAIN_REWARD_CLAIMED);
            }
            var within = map.Routes.Reach(
                trip.Field,
                field => map[field] is { } sea && (sea.targetId is not { Length: > 0 } id || IsDone(trip, id))
            );
            rewards.AddRange(
                from field in within
                let reward = map[field]?.rewardId
                where reward is { Length: > 0 } && !trip.Taken.Contains(reward)
                from thing in Take(trip, reward)
                select thing
            );
            if (rewards.Count > 0)
                Player.RewardBook.Grant(rewards, Source);
            // His map may be open.
            if (Player.KnowsProfile)
                Player.Send(new FishingTripInfoNotification { basicInfos = { Describe(trip) } });
        }

        static bool IsDone(Trip trip, string task) => trip.Tasks.GetValueOrDefault(task) is { IsDone: true };

        /// <summary>What a reward on the map brings the player now; his clan may have something of it, too.</summary>
        List<PackElementProto> Take(Trip trip, string id)
        {
            var reward = DesignOf(trip).rewards.Find(each => each.id == id);
            ShareGift(reward?.clanWallRewardId, FISHING_TRIP_REWARD_CLAIMED);
            return ThingsIn(reward?.packId);
        }

        void ShareGift(string? gift, ClanWallNotificationIdEnumProto about) =>
            Player.ClanWall.ShareGift(gift, about: about);

        /// <summary>The boat may sail there: what stood in its way has been done or fetched.</summary>
        static bool IsFree(Trip trip, FishingTripMapFieldProto? field) =>
            field != null
            && (field.targetId is not { Length: > 0 } task || trip.Tasks.GetValueOrDefault(task) is { IsSeen: true })
            && (field.rewardId is not { Length: > 0 } reward || trip.Taken.Contains(reward));

        /// <summary>On the last day at the latest: when a trip takes place the calendar decides, whatever date a task has.</summary>
        DateTimeOffset OpensAt(Trip trip, FishingTripTargetProto task)
        {
            if (task.unlockDate is null)
                return trip.Run.Start;
            int day = task.unlockDate.Moment is { } date
                ? World.Days.Day(new(date, TimeSpan.Zero))
                : trip.Run.Day + TripMap.DayOf(task);
            day = Math.Min(day, World.Days.Day(trip.Run.End) - 1);
            return day > trip.Run.Day ? World.Days.StartOf(day) : trip.Run.Start;
        }

        public override void Hear(Deed deed)
        {
            if (Now is not { } trip)
                return;
            foreach (var task in DesignOf(trip).targets)
                if (IsBegun(trip, task) && !IsDone(trip, task.id!) && Count(task, ErrandOf(trip, task.id!), deed))
                    if (IsDone(trip, task.id!))
                        Complete(trip, task.id!);
                    else
                        Player.Send(
                            new FishingTripTargetProgressNotification
                            {
                                fishingTripId = trip.Run.Id,
                                targetId = task.id,
                                progress = ErrandOf(trip, task.id!).Done,
                                streak = ErrandOf(trip, task.id!).Streak,
                            }
                        );
        }

        /// <summary>Some begin by themselves.</summary>
        bool IsBegun(Trip trip, FishingTripTargetProto task) =>
            trip.Tasks.ContainsKey(task.id!)
            || OpensAt(trip, task) <= World.Now
                && DesignOf(trip).map.Find(field => field.targetId == task.id) is { activateAutomatically: true };

        static Errand ErrandOf(Trip trip, string task) =>
            trip.Tasks.TryGetValue(task, out var errand) ? errand : trip.Tasks[task] = new();

        /// <summary>True when the deed has changed something.</summary>
        bool Count(FishingTripTargetProto task, Errand errand, Deed deed)
        {
            long more = Goal.Of(task.target!, World.Content)?.Count(deed) ?? 0;
            if (task.targetStreak is not { streak: > 0 and var needed })
            {
                errand.Done = (int)Math.Min(task.limit, errand.Done + more);
                errand.IsDone = errand.Done >= task.limit;
                return more > 0;
            }
            // The same without its conditions is a try: whoever fails or gives up begins anew.
            var tried = deed with
            {
                IsGivenUp = false,
            };
            if (more == 0 && Goal.Of(new() { type = task.target!.type }, World.Content)?.Count(tried) is null or 0)
                return false;
            int before = errand.Streak;
            errand.Streak = more > 0 ? before + 1 : 0;
            errand.IsDone = errand.Streak >= needed;
            return errand.Streak != before;
        }

        void Complete(Trip trip, string task)
        {
            var map = new TripMap(DesignOf(trip));
            ErrandOf(trip, task).IsDone = true;
            int points = map.Fields.First(field => field.Value.targetId == task).Value.pointsPerCompletion;
            trip.Points = Math.Min(map.PointsForPrize, trip.Points + points);
            var design = DesignOf(trip).targets.Find(each => each.id == task)!;
            ShareGift(design.clanWallRewardId, FISHING_TRIP_TARGET_COMPLETED);
            var byItself = design.autoClaimRewards.Except(trip.Taken).ToList();
            trip.Taken.AddRange(byItself);
            if (byItself.SelectMany(reward => Take(trip, reward)).ToList() is { Count: > 0 } things)
                Player.RewardBook.Grant(things, Source);
            Greet();
        }

        public void See(string? id)
        {
            Asked(id).IsSeen = true;
            Greet();
        }

        /// <summary>False when the boat can't get there, does not lie where the client has it, or the trip is over.</summary>
        public bool Sail(string? id, (int X, int Y) from, (int X, int Y) to)
        {
            if (Now is not { } trip || trip.Run.Id != id)
                return false;
            var map = new TripMap(DesignOf(trip));
            int start = map.IndexOf(from.X, from.Y),
                end = map.IndexOf(to.X, to.Y);
            bool IsOpen(int field) => IsFree(trip, map[field]);
            if (start != trip.Field || !IsOpen(end) || start != end && map.Routes.Find(start, end, IsOpen).Count == 0)
                return false;
            trip.Field = end;
            return true;
        }

        /// <summary>The field of a request, if the boat lies beside it.</summary>
        FishingTripMapFieldProto Beside(Trip trip, int x, int y)
        {
            var map = new TripMap(DesignOf(trip));
            int field = map.IndexOf(x, y);
            RefusedException.Unless(map.Routes.AreNeighbours(trip.Field, field), $"{x}, {y} is not beside the boat");
            return map[field] ?? throw new RefusedException($"{x}, {y} is land");
        }

        /// <summary>Has the player begin a task. It may cost something.</summary>
        public void Begin(string? id, int x, int y)
        {
            var trip = Asked(id);
            var field = Beside(trip, x, y);
            var task = DesignOf(trip).targets.Find(each => each.id == field.targetId);
            RefusedException.Unless(task != null && !IsBegun(trip, task), "nothing to begin there");
            RefusedException.Unless(OpensAt(trip, task!) <= World.Now, "not yet");
            if (field.activationPriceId is { Length: > 0 } price)
                Player.Wallet.Pay(DesignOf(trip).targetPrices, price);
            trip.Tasks[task!.id!] = new();
            Greet();
        }

        /// <summary>He has sailed to tasks that are done, and from now on he can sail past them.</summary>
        public void Pass(string? id, IEnumerable<string> tasks)
        {
            var trip = Asked(id);
            foreach (var task in tasks)
                if (trip.Tasks.GetValueOrDefault(task) is { IsDone: true } errand)
                    errand.IsSeen = true;
                else
                    throw new RefusedException($"task \"{task}\" is not done");
            Greet();
        }

        public ClaimableReward? Fetch(string? id, int x, int y)
        {
            var trip = Asked(id);
            var reward = Beside(trip, x, y).rewardId;
            RefusedException.Unless(
                reward is { Length: > 0 } && !trip.Taken.Contains(reward),
                "nothing to fetch there"
            );
            trip.Taken.Add(reward!);
            Greet();
            return Take(trip, reward!) is { Count: > 0 } things ? Player.RewardBook.Make(things, Source) : null;
        }

        public ClaimableReward? FetchPrize(string? id)
        {
            var trip = Asked(id);
            RefusedException.Unless(
                !trip.HasPrize && trip.Points >= new TripMap(DesignOf(trip)).PointsForPrize,
                "the main reward is not his"
            );
            trip.HasPrize = true;
            ShareGift(DesignOf(trip).clanWallMainRewardId, FISHING_TRIP_MAIN_REWARD_CLAIMED);
            Greet();
            return Player.RewardBook.Make(ThingsIn(trip.Prize), Source, title: new("reward.trip", []));
        }

        [Command("Begins a trip of two days, unless one is on")]
        public void Call()
        {
            if (Now is not null)
                return;
            Open(Runs[Name] = new() { Run = new(Name, World.Now, World.Now.AddDays(2)) });
            Greet();
        }

        [Command("Does a task of the trip that is on; without a name all that have begun")]
        public void Do(string task = "")
        {
            var trip = Now ?? throw new RefusedException("no trip is on");
            foreach (var each in DesignOf(trip).targets)
                if ((task.Length == 0 || task == each.id) && IsBegun(trip, each) && !IsDone(trip, each.id!))
                    Complete(trip, each.id!);
        }

        internal void Do(string? id, string? task)
        {
            var trip = Asked(id);
            RefusedException.Unless(DesignOf(trip).targets.Exists(each => each.id == task), $"no task \"{task}\"");
            ErrandOf(trip, task!);
            Do(task!);
        }

        internal void BeginFree(string? id, int x, int y)
        {
            var trip = Asked(id);
            var map = new TripMap(DesignOf(trip));
            var task = map[map.IndexOf(x, y)]?.targetId;
            RefusedException.Unless(task is { Length: > 0 }, $"no task at {x}, {y}");
            ErrandOf(trip, task!);
            Greet();
        }

        internal void Put(string? id, int x, int y)
        {
            var trip = Asked(id);
            var map = new TripMap(DesignOf(trip));
            RefusedException.Unless(map[map.IndexOf(x, y)] != null, $"{x}, {y} is land");
            trip.Field = map.IndexOf(x, y);
        }

        /// <summary>Everything there is, at once.</summary>
        internal List<ClaimableReward> FinishAll(string? id)
        {
            var trip = Asked(id);
            var made = new List<ClaimableReward?>();
            foreach (var task in DesignOf(trip).targets)
            {
                if (!IsDone(trip, task.id!))
                    Do(id, task.id);
                trip.Tasks[task.id!].IsSeen = true;
            }
            foreach (var reward in DesignOf(trip).rewards.Where(each => !trip.Taken.Contains(each.id!)))
            {
                trip.Taken.Add(reward.id!);
                made.Add(Player.RewardBook.Make(reward.packId, Source));
            }
            if (!trip.HasPrize)
                made.Add(FetchPrize(id));
            Greet();
            return [.. made.OfType<ClaimableReward>()];
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public FishingTrips.Trips Trips => Part<FishingTrips.Trips>();
    }
}
