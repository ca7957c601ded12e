using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Account;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;
using Tarnhook.Server.State;
using static Tarnhook.Protocol.TargetProto.TargetTypeEnumProto;

namespace Tarnhook.Server.BossHunt
{
    /// <summary>A hunt of some days: a path of points, a boss at the end of each stretch.</summary>
    public sealed partial class BossHunts : RunPart<BossHunts.Hunt>
    {
        public sealed class Hunt : RunState
        {
            /// <summary>What the design calls it.</summary>
            public string Design { get; set; } = "";

            /// <summary>Its variant, which stays as the player rises.</summary>
            public string Segment { get; set; } = "";
            public long Points { get; set; }

            /// <summary>By ranking, where one counts something else than points.</summary>
            public Dictionary<string, int> Scores { get; set; } = [];
            public bool IsIntroduced { get; set; }
            public bool IsSeen { get; set; }
            public bool HasPass { get; set; }

            /// <summary>Milestones whose own rewards were paid.</summary>
            public List<string> Paid { get; set; } = [];

            /// <summary>Those whose rewards of the pass were.</summary>
            public List<string> PaidByPass { get; set; } = [];
            public List<int> Rivals { get; set; } = [];

            /// <summary>How many of each pack for the clan.</summary>
            public Dictionary<string, int> PacksBought { get; set; } = [];
        }

        const string Name = "hunt";
        const string Source = "BossHunt";
        const int Anglers = 100;
        const int Step = 10;

        /// <summary>How many hunts the player has been in: they take turns.</summary>
        public int Begun { get; set; }

        public int SparePasses { get; set; }

        /// <summary>The variant of the next hunt that a client knows already: it asks only once.</summary>
        public string Announced { get; set; } = "";

        /// <summary>The one that has ended last: a fight that had begun still counts for it.</summary>
        public Hunt? Over { get; set; }

        protected override IEnumerable<Schedule> Schedules => Calendar.For(Player, Name);

        List<BossHuntProto> Designs => World.Content.Root.bossHuntTable;

        /// <summary>Whose turn it is next; none when the design has all of them off.</summary>
        BossHuntProto? Coming =>
            Designs.FindAll(design => design.enabled) is { Count: > 0 } on ? on[Begun % on.Count] : null;

        BossHuntProto DesignOf(Hunt hunt) => Designs.Find(each => each.id == hunt.Design) ?? Designs[0];

        protected override bool IsKnown(Hunt hunt) => Designs.Count > 0;

        public override void Mend()
        {
            base.Mend();
            Over = IfKnown(Over);
        }

        HuntPath PathOf(Hunt hunt) => new(World.Content, DesignOf(hunt), hunt.Segment);

        string SegmentOf(BossHuntProto design) =>
            (
                design.segments.Find(each => each.id == Announced)
                ?? design.segments.Find(each => Player.IsAmong(each.definition))
                ?? design.segments[0]
            ).id!;

        public Hunt? Now => Current(Name);

        Hunt Asked(string? id) =>
            Now is { } hunt && hunt.Run.Id == id ? hunt : throw new RefusedException($"no hunt \"{id}\" is on");

        /// <summary>The one that is on, or that was on when a fight began.</summary>
        Hunt? Find(string id)
        {
            var late = TimeSpan.FromMilliseconds(
                World.Content.Root.bossHuntSettings?.bossHuntMinigameDurationToleranceMillis ?? 0
            );
            return Now is { } hunt && hunt.Run.Id == id ? hunt
                : Over is { } over && over.Run.Id == id && World.Now < over.Run.End + late ? over
                : null;
        }

        protected override void Open(Hunt hunt)
        {
            var design = Coming ?? Designs[0];
            (hunt.Design, hunt.Segment, Announced) = (design.id!, SegmentOf(design), "");
            Begun++;
            hunt.Rivals = World.Crowd.Near(Player.Profile.Level, Anglers - 1, hunt.Run.Id);
            if (SparePasses == 0)
                return;
            SparePasses--;
            GivePass();
        }

        protected override void Close(Hunt hunt)
        {
            Over = hunt;
            if (Unpaid(hunt) is { Count: > 0 } things)
                Player.RewardBook.Grant(things, Source);
            var rankings = PathOf(hunt).Rankings;
            foreach (var ranking in rankings)
            {
                int score = ScoreIn(hunt, ranking);
                if (score == 0)
                    continue;
                int place = Rank(hunt, ranking).First(each => each.IsPlayer).Place;
                var prize = ranking
                    .ranking.OrderBy(each => each.rangeMax)
                    .FirstOrDefault(each => place <= each.rangeMax);
                // Whoever took part is told how it ended, also without a prize.
                Player.Send(
                    new BossHuntRankingRewardNotification
                    {
                        message = rankings.Count > 1 ? ranking.tabId : null,
                        place = place,
                        score = score,
                        reward = Player.RewardBook.Make(prize?.rewardId, "BossHuntRanking"),
                    }
                );
            }
        }

        static int ScoreIn(Hunt hunt, BossHuntRankingProto ranking) =>
            ranking.target == null ? (int)hunt.Points : hunt.Scores.GetValueOrDefault(ranking.id!);

        /// <summary>Something was done in this hunt: rankings with a goal of their own count it.</summary>
        internal void Did(string id, Deed deed)
        {
            Player.Did(deed);
            if (Find(id) is not { } hunt)
                return;
            foreach (var ranking in PathOf(hunt).Rankings)
                if (
                    ranking.target is { } target
                    && (int?)Goal.Of(target, World.Content)?.Count(deed) is > 0 and var more
                )
                {
                    int before = ScoreIn(hunt, ranking);
                    hunt.Scores[ranking.id!] =
                        target.type == BOSS_HUNT_BOSS_CAUGHT_BEST_OF ? Math.Max(before, more) : before + more;
                }
        }

        public ClaimableReward? Introduce(string? id)
        {
            var hunt = Asked(id);
            RefusedException.Unless(!hunt.IsIntroduced, "he knows it already");
            hunt.IsIntroduced = true;
            Player.DailyTickets.Skip();
            var reward = Player.RewardBook.Make(PathOf(hunt).Segment.introduction?.rewardId, Source);
            Greet();
            return reward;
        }

        public void See(string? id)
        {
            Asked(id).IsSeen = true;
            Greet();
        }

        /// <summary>Sells the pass of the hunt that is on. What it adds at milestones that were reached before comes with the next ones.</summary>
        public void BuyPass(string? passId, string? priceId)
        {
            var hunt = Now ?? throw new RefusedException("no hunt is on");
            var pass = PassOf(hunt);
            RefusedException.Unless(
                pass != null && pass.id == passId && !hunt.HasPass,
                $"no pass \"{passId}\" for sale"
            );
            var price = Player.Till.PriceInGame(pass!.inAppPrice, pass.inGamePrice);
            RefusedException.Unless(price is { prices.Count: > 0 }, "that is not for sale");
            Player.Wallet.Pay(price, priceId);
            GivePass();
        }

        BossHuntBossPassProto? PassOf(Hunt hunt) =>
            World.Content.Root.bossHuntBossPassTable.Find(each => each.id == PathOf(hunt).Segment.bossPassId);

        /// <summary>Also for who has won it. One too many waits for the next hunt.</summary>
        [Command("Gives the pass of the hunt that is on")]
        public void GivePass()
        {
            if (Now is not { HasPass: false } hunt)
            {
                SparePasses++;
                return;
            }
            hunt.HasPass = true;
            if (PassOf(hunt) is { rewardsId: { } things })
                Player.RewardBook.Grant(things, Source);
            Greet();
        }

        /// <summary>All that was reached and not paid yet, in one reward: nobody wants a window for each.</summary>
        public void ClaimMilestones(string? id)
        {
            var hunt = Asked(id);
            if (Unpaid(hunt) is not { Count: > 0 } things)
                return;
            Player.Send(
                new BossHuntMilestoneRewardsNotification
                {
                    claimableRewards = { Player.RewardBook.Make(things, Source) },
                }
            );
        }

        /// <summary>Marks them as paid.</summary>
        List<PackElementProto> Unpaid(Hunt hunt)
        {
            var things = new List<PackElementProto>();
            foreach (var reached in PathOf(hunt).Behind(hunt.Points))
            {
                Pay(hunt.Paid, reached.Milestone.freeRewardId);
                if (hunt.HasPass)
                    Pay(hunt.PaidByPass, reached.Milestone.bossPassRewardId);

                void Pay(List<string> paid, string? pack)
                {
                    if (World.Content.Packs.Find(pack) is not { } found || paid.Contains(reached.Key))
                        return;
                    paid.Add(reached.Key);
                    things.AddRange(found.packElements);
                }
            }
            return things;
        }

        /// <summary>The stretch in which the player fights now, and his bet there.</summary>
        internal (Hunt Hunt, BossHuntSectionProto Section, BossHuntBetProto Bet) Choose(string? id, string? betId)
        {
            var hunt = Asked(id);
            var section = PathOf(hunt).At(hunt.Points);
            return (
                hunt,
                section,
                section.bets.Find(each => each.id == betId) ?? throw new RefusedException($"no bet \"{betId}\"")
            );
        }

        /// <summary>Bosses that the player has never caught, though their stretch lies behind him: a high bet runs past them.</summary>
        internal IReadOnlyList<string> Missed(Hunt hunt) =>
            [
                .. PathOf(hunt)
                    .Sections.Where(section => section.milestones[^1].points <= hunt.Points)
                    .Select(section => section.featuredBossId!)
                    .Where(boss => !Player.BossAlbum.Caught.ContainsKey(boss)),
            ];

        /// <returns>By how much the pass multiplies points of this hunt.</returns>
        internal float SpeedOf(string id) =>
            Find(id) is { HasPass: true } hunt && PassOf(hunt) is { progressionSpeedModifier: > 0 } pass
                ? pass.progressionSpeedModifier
                : 1;

        /// <summary>Points of a fight. Those of a hunt that has ended meanwhile are settled at once.</summary>
        internal void Add(string id, long points)
        {
            if (points <= 0 || Find(id) is not { } hunt)
                return;
            var path = PathOf(hunt);
            var before = path.Behind(hunt.Points).Select(each => each.Key).ToHashSet();
            hunt.Points += points;
            Did(id, new(DeedKind.BossPointsWon, hunt.Design, points));
            foreach (var section in path.Sections)
                if (
                    path.Behind(hunt.Points)
                        .Any(each => each.Milestone == section.milestones[^1] && !before.Contains(each.Key))
                )
                    Did(id, new(DeedKind.BossSectionEnded, section.id!) { With = [hunt.Design] });
            if (hunt == Over && Unpaid(hunt) is { Count: > 0 } things)
                Player.RewardBook.Grant(things, Source);
            Greet();
        }

        IReadOnlyList<Standing> Rank(Hunt hunt, BossHuntRankingProto ranking)
        {
            // A keen hunter sees the end of the path.
            int end = (int)PathOf(hunt).Sections[^1].milestones[^1].points,
                usual = World.Content.Root.bossHuntBossTable.Min(boss => boss.maxPoints);
            var (keen, step) = ranking.target?.type switch
            {
                null or BOSS_HUNT_POINTS_COLLECTED => (end, Step),
                BOSS_HUNT_BOSS_CAUGHT_BEST_OF => (2 * usual, 1),
                // Of whatever else is counted each fight brings about one.
                _ => (end / usual, 1),
            };
            return World.Crowd.Rank(
                Player,
                ScoreIn(hunt, ranking),
                hunt.Rivals,
                rival => rival.PointsIn(hunt.Run, keen, step)
            );
        }

        [Command("Begins a hunt of two days, unless one is on")]
        public void Call()
        {
            if (Now is not null)
                return;
            var (turn, announced) = (Begun, Announced);
            Open(Runs[Name] = new() { Run = new(Name, World.Now, World.Now.AddDays(2)) });
            // The next one stays what clients know it to be.
            (Begun, Announced) = (turn, announced);
            Greet();
        }

        [Command("Gives points in the hunt that is on")]
        public void GivePoints(int points)
        {
            if (Now is { } hunt)
                Add(hunt.Run.Id, points);
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public BossHunt.BossHunts BossHunts => Part<BossHunt.BossHunts>();
        public BossHunt.BossFights BossFights => Part<BossHunt.BossFights>();
        public BossHunt.BossAlbum BossAlbum => Part<BossHunt.BossAlbum>();
    }
}
