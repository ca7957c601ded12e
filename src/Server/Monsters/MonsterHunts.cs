using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Account;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;
using Tarnhook.Server.State;
using Tarnhook.Server.Vanity;

namespace Tarnhook.Server.Monsters
{
    /// <summary>
    /// Two days on which monsters are hunted, in each water of theirs that the player has reached: stars, and a place among
    /// other hunters. Both begin anew each time.
    /// </summary>
    public sealed partial class MonsterHunts : RunPart<MonsterHunts.Hunt>
    {
        /// <summary>How it stands in one water.</summary>
        public sealed class Spot
        {
            public int Stars { get; set; }

            /// <summary>Steps of the stars that were paid.</summary>
            public List<string> Paid { get; set; } = [];
            public long Points { get; set; }

            /// <summary>The monster that has brought most, and what it has.</summary>
            public string? Best { get; set; }
            public int BestPoints { get; set; }
            public List<int> Rivals { get; set; } = [];
        }

        public sealed class Hunt : RunState
        {
            public Dictionary<string, Spot> Spots { get; set; } = [];
        }

        const string Name = "monsters";
        internal const string Source = "Monsters";
        const int Hunters = 50;

        /// <summary>A keen hunter goes out so often on a day.</summary>
        const int HuntsOfADay = 3;

        /// <summary>So long one can still look at a hunt that is over.</summary>
        static readonly TimeSpan shown = TimeSpan.FromDays(1);

        /// <summary>So long ahead the next one is announced.</summary>
        static readonly TimeSpan ahead = TimeSpan.FromDays(1);

        /// <summary>The one that has ended last.</summary>
        public Hunt? Over { get; set; }

        protected override IEnumerable<Schedule> Schedules => Calendar.For(Player, Name);

        public Hunt? Now => Current(Name);

        GameModelProto Design => World.Content.Root;

        /// <summary>Those of the player.</summary>
        internal IEnumerable<MonsterSpotProto> Haunts =>
            AreThere ? Design.monsterSpotTable.Where(spot => spot.enabled && Player.Travels.IsOpen(spot.id!)) : [];

        /// <summary>A design can do without any.</summary>
        internal bool AreThere => Design is { monsterSettings.enabled: true, monsterTable.Count: > 0 };

        internal MonsterSpotProto HauntOf(string? id) =>
            Haunts.FirstOrDefault(spot => spot.id == id) ?? throw new RefusedException($"no monsters in \"{id}\"");

        /// <summary>How it stands there in the hunt that is on.</summary>
        internal Spot Asked(string? id) =>
            Now is { } hunt ? SpotOf(hunt, HauntOf(id).id!) : throw new RefusedException("nobody hunts now");

        Spot SpotOf(Hunt hunt, string id)
        {
            if (hunt.Spots.TryGetValue(id, out var known))
                return known;
            return hunt.Spots[id] = new()
            {
                Rivals = World.Crowd.Near(Player.Profile.Level, Hunters - 1, $"{hunt.Run.Id}/{id}"),
            };
        }

        /// <summary>That which one sees now: also when it is over, or has not begun.</summary>
        Spot Seen(string id) => (Now ?? Over)?.Spots.GetValueOrDefault(id) ?? new();

        protected override void Open(Hunt hunt)
        {
            foreach (var haunt in Haunts)
                SpotOf(hunt, haunt.id!);
        }

        protected override void Close(Hunt hunt)
        {
            Over = hunt;
            var ends = new MonsterSpotsEndNotification();
            foreach (var (id, spot) in hunt.Spots.Where(each => each.Value.Points > 0))
            {
                if (Unpaid(id, spot) is { Count: > 0 } things)
                    Player.RewardBook.Grant(things, Source);
                // A new design may have no monsters there.
                if (
                    Design.monsterSpotTable.Find(each => each.id == id) is not { } haunt
                    || !Design.monsterTable.Exists(each => each.fisheryId == id)
                )
                    continue;
                var (ranking, place) = Rank(hunt, id, spot);
                var end = new MonsterSpotEndNotification
                {
                    fisheryId = id,
                    myPlace = place,
                    myScore = spot.Points,
                    myMonsterId = spot.Best,
                };
                end.ranking.AddRange(ranking);
                var prize = haunt
                    .rankingRewards.OrderBy(each => each.rangeMax)
                    .FirstOrDefault(each => place <= each.rangeMax);
                end.reward = Player.RewardBook.Make(prize?.rewardId, Source);
                ends.spots.Add(end);
            }
            if (ends.spots.Count > 0)
                Player.Send(ends);
        }

        /// <summary>A water that opens during a hunt has its monsters at once.</summary>
        public override void Hear(Deed deed)
        {
            CountForLocks(deed);
            if (deed.Kind == DeedKind.WaterOpened && Haunts.Any(haunt => haunt.id == deed.Id))
                Greet();
        }

        MonsterStarMeterProto? MeterOf(string water) =>
            Design.monsterStarMeterTable.Find(meter => meter.enabled && meter.fisheryId == water);

        /// <summary>Steps of the stars that were reached and never taken. Marks them as paid.</summary>
        List<PackElementProto> Unpaid(string water, Spot spot)
        {
            var things = new List<PackElementProto>();
            foreach (var step in MeterOf(water)?.thresholds ?? [])
                if (spot.Stars >= step.requiredStars && !spot.Paid.Contains(step.id!))
                {
                    spot.Paid.Add(step.id!);
                    things.AddRange(World.Content.Packs.Find(step.rewardId)?.packElements ?? []);
                }
            return things;
        }

        public ClaimableReward ClaimStars(string? water, string? id)
        {
            var spot =
                (Now ?? Over)?.Spots.GetValueOrDefault(water ?? "")
                ?? throw new RefusedException($"no hunt in \"{water}\"");
            var step = MeterOf(water!)?.thresholds.Find(each => each.id == id);
            RefusedException.Unless(
                step != null && spot.Stars >= step.requiredStars && !spot.Paid.Contains(id!),
                $"\"{id}\" is not reached, or it was paid"
            );
            spot.Paid.Add(id!);
            return Player.RewardBook.Make(step!.rewardId, Source) ?? throw new RefusedException("it brings nothing");
        }

        /// <summary>A monster was caught. What it has brought counts as often as tickets were bet.</summary>
        internal void Add(string water, string monster, int points, int stars)
        {
            var spot = Asked(water);
            spot.Stars += stars;
            spot.Points += points;
            if (points >= spot.BestPoints)
                (spot.Best, spot.BestPoints) = (monster, points);
        }

        public MonsterRankingReply Ranking(string? water)
        {
            var id = HauntOf(water).id!;
            if ((Now ?? Over) is not { } hunt)
                return new();
            var spot = SpotOf(hunt, id);
            var (ranking, place) = Rank(hunt, id, spot);
            var reply = new MonsterRankingReply
            {
                myPlace = place,
                myScore = spot.Points,
                myMonsterId = spot.Best,
                timeToEnd = hunt == Now ? Run.Seconds(hunt.Run.End - World.Now) : 0,
            };
            reply.ranking.AddRange(ranking);
            return reply;
        }

        /// <returns>The first of them, and the player's place; 0 for who has caught nothing.</returns>
        internal (IEnumerable<MonsterRankingEntry> Ranking, int Place) Rank(Hunt hunt, string water, Spot spot)
        {
            var monsters = Design.monsterTable.FindAll(each => each.fisheryId == water);
            // Three hunts a day, and half of the fight right above it.
            int keen = HuntsOfADay * 2 * monsters.Max(each => each.hp) / 10;
            int step = monsters.Min(each => each.hp) / 20;
            var all = World.Crowd.Rank(
                Player,
                (int)spot.Points,
                spot.Rivals,
                rival => rival.PointsIn(hunt.Run, keen, step)
            );
            var ranking = all.Where(each => each.Points > 0)
                .Take(Design.monsterSpotTable.Find(each => each.id == water)!.rankingTopSize)
                .Select(each => new MonsterRankingEntry
                {
                    place = each.Place,
                    points = each.Points,
                    monsterId = each.IsPlayer ? spot.Best : MonsterOf(each, hunt, monsters),
                    playerInfo = each.IsPlayer
                        ? new() { generalInfo = each.Who, vanityItemsPublicInfo = Player.Looks.DescribeCard() }
                        : new AnglerFace(World, World.Crowd.Find((int)each.Who.playerId)!).DescribeCard(),
                });
            return (ranking, spot.Points > 0 ? all.First(each => each.IsPlayer).Place : 0);
        }

        /// <summary>Who has more points has met rarer ones.</summary>
        static string MonsterOf(Standing hunter, Hunt hunt, List<MonsterProto> monsters)
        {
            var met = Math.Clamp(hunter.Points / 400, 1, monsters.Count);
            var dice = new Rules.SeededDice(Seeds.Of($"{hunt.Run.Id}/{hunter.Who.playerId}"));
            return monsters[Math.Max(dice.Below(met), dice.Below(met))].id!;
        }

        [Command("Monsters are hunted for two days from now on, with ten tickets")]
        public void Call()
        {
            var end = World.Now.AddDays(2);
            if (Now is { } hunt)
                hunt.Run = hunt.Run with { End = end };
            else
                Open(Runs[Name] = new() { Run = new(Name, World.Now, end) });
            Player.Wallet.Add(Wallet.Tickets, 10);
            Greet();
        }

        [Command("Adds stars in a water to the hunt for monsters that is on")]
        public void AddStars(string water, int stars)
        {
            var spot = Asked(water);
            spot.Stars = Math.Max(0, spot.Stars + stars);
        }

        [Command("Gives the prizes of the last hunt for monsters once more")]
        public void PayAgain() => Close(Over ?? throw new RefusedException("no hunt has ended yet"));

        [Command("Ends the hunt for monsters that is on")]
        public void End()
        {
            if (!Runs.Remove(Name, out var hunt))
                return;
            hunt.Run = hunt.Run with { End = World.Now };
            Settled[Name] = World.Now;
            Close(hunt);
            Greet();
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Monsters.MonsterHunts MonsterHunts => Part<Monsters.MonsterHunts>();
        public Monsters.MonsterBook MonsterBook => Part<Monsters.MonsterBook>();
    }
}
