using System.Text.Json.Serialization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Clans;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Arena
{
    /// <summary>
    /// A weekend on which the player's clan meets another one in a water of its own. Whoever pays a cast fights what bites;
    /// what gets away keeps its wounds. The rod begins anew each time.
    /// </summary>
    public sealed partial class Arenas : RunPart<Arenas.Match>
    {
        public sealed class Match : RunState
        {
            /// <summary>The row of the design, and with it all prices.</summary>
            public string Design { get; set; } = "";

            /// <summary>The clan for which the player fishes: another one that he joins meanwhile has no part in it.</summary>
            public int Clan { get; set; }
            public int Against { get; set; }
            public int Points { get; set; }

            /// <summary>To all fish, landed or not.</summary>
            public long Damage { get; set; }

            /// <summary>By fish, as <see cref="Left"/>.</summary>
            public Dictionary<string, int> Caught { get; set; } = [];

            /// <summary>The strength of the next one, where it has been fought before.</summary>
            public Dictionary<string, int> Left { get; set; } = [];

            /// <summary>When it had that. It may gain strength until it is fought again.</summary>
            public Dictionary<string, DateTimeOffset> WoundedAt { get; set; } = [];

            /// <summary>How far the player is with what opens a locked fish, by lock and number.</summary>
            public Dictionary<string, int> Done { get; set; } = [];

            /// <summary>What the sonar has shown last; the first has the number 1.</summary>
            public List<string> Seen { get; set; } = [];

            /// <summary>What the cast has cost whose fish is still on the hook.</summary>
            public int Cast { get; set; }

            /// <summary>In what.</summary>
            public string CastIn { get; set; } = Account.Wallet.Coins;

            /// <summary>The day of the last catch.</summary>
            public int Day { get; set; } = -1;
            public TideRod Rod { get; set; } = new();
        }

        const string Name = "arena";
        const string By = "arena";

        /// <summary>A client counts hit points in parts of them.</summary>
        const double Rounding = 0.5;

        /// <summary>From each of these levels on an arena of its own is fished, as coins come faster.</summary>
        static readonly int[] levels = [22, 32, 43, 54];

        /// <summary>For developers who want to see what a client makes of it.</summary>
        public Protocol.Arena.Status? Pretended { get; set; }

        /// <summary>What bites next, as makers want it or because its bite was missed; and whether the first strike lands it.</summary>
        public string Forced { get; set; } = "";
        public bool IsInstant { get; set; }

        /// <summary>The one that has ended last: whoever still looks at it sees how.</summary>
        public Match? Over { get; set; }

        protected override bool CanWait => false;

        protected override IEnumerable<Schedule> Schedules => Calendar.For(Player, Name);

        [JsonIgnore]
        public Match? Now => Current(Name);

        public override void Mend()
        {
            base.Mend();
            Over = IfKnown(Over);
        }

        protected override bool IsKnown(Match match) =>
            World.Content.Root.arenaTable.Exists(each => each.id == match.Design);

        protected override void Open(Match match)
        {
            var all = World.Content.Root.arenaTable;
            var designs = all.FindAll(each => each.enabled) is { Count: > 0 } on ? on : all;
            int stage = Array.FindLastIndex(levels, level => level <= Player.Profile.Level);
            match.Design = designs[Math.Clamp(stage, 0, designs.Count - 1)].id!;
            match.Clan = Player.Membership.Clan;
            match.Against = Rivals.Against(match.Clan, match.Run);
            (Over, Forced) = (null, "");
        }

        /// <summary>What was landed is paid in any case; the prize is for those who are still with their clan.</summary>
        protected override void Close(Match match)
        {
            Over = match;
            GiveBack(match);
            PayCatches();
            if (match.Points == 0 || match.Clan != Player.Membership.Clan)
                return;
            int ours = PointsOf(match, match.Clan),
                theirs = PointsOf(match, match.Against);
            bool isWon = ours >= theirs;
            if (match.Points >= ArenaPrize.Points)
                Player.RewardBook.Grant(
                    isWon ? ArenaPrize.Won : ArenaPrize.Lost,
                    isWon ? "ArenaWon" : "ArenaLost",
                    new(isWon ? "reward.arenaWon" : "reward.arenaLost", new() { ["ours"] = ours, ["theirs"] = theirs })
                );
            Player.Did(
                new(DeedKind.ArenaEnded, match.Design)
                {
                    Points = match.Points,
                    Won = isWon,
                    Place = Rank(match).First(each => each.IsPlayer).Place,
                }
            );
        }

        [Command("Opens an arena for so many hours, after some that are gone; below 0 it is awaited as long")]
        public void Call(double hours = 1, double gone = 0)
        {
            if (Player.Membership.Clan == 0)
                Player.Membership.Join();
            Open(Runs[Name] = new() { Run = new(Name, World.Now.AddHours(-gone), World.Now.AddHours(hours)) });
            Greet();
        }

        [Command("All replies say this of the arena, whatever is true: ACTIVE, FINISHED, APPROACHING or NOT_AVAILABLE")]
        public void Pretend(Protocol.Arena.Status status)
        {
            Pretended = status == Protocol.Arena.Status.ACTIVE ? null : status;
            Greet();
        }

        [Command("Brings so many points in the arena, as fish do")]
        public void Score(int points = 100)
        {
            if (Now is not { } match)
                return;
            match.Points += Math.Max(0, points);
            Player.Send(TellScores(match));
        }

        [Command("This fish bites next in the arena")]
        public void Force(string fish) =>
            Forced = FishOf(Now ?? throw new RefusedException("no arena is on"), fish).fishId!;

        [Command("Lands each fish of the arena with the first strike, or no longer")]
        public void LandAtOnce(bool isOn = true) => IsInstant = isOn;

        [Command("Opens all fish of the arena")]
        public void Unlock()
        {
            if (Now is not { } match)
                return;
            foreach (var (key, goal, _) in GoalsOf(match))
                match.Done[key] = goal.requiredPoints;
            Player.Send(new ArenaFishLockUnlockedNotification());
        }

        /// <summary>The one that the client means: the one that is on, or the last one.</summary>
        Match? Find(string? design) => new[] { Now, Over }.FirstOrDefault(match => match?.Design == design);

        Protocol.Arena.Status StatusOf(Match? match) =>
            match == null || match.Clan != Player.Membership.Clan ? Protocol.Arena.Status.NOT_AVAILABLE
            : Pretended is { } status ? status
            : match != Now ? Protocol.Arena.Status.FINISHED
            : match.Run.Start > World.Now ? Protocol.Arena.Status.APPROACHING
            : Protocol.Arena.Status.ACTIVE;

        /// <summary>For whatever is asked for only while it is on.</summary>
        Match Asked(string? design) =>
            Find(design) is { } match && StatusOf(match) == Protocol.Arena.Status.ACTIVE
                ? match
                : throw new RefusedException($"no arena \"{design}\" is on");

        ArenaProto DesignOf(Match match) => World.Content.Root.arenaTable.Find(each => each.id == match.Design)!;

        ArenaFishSetupProto SetupOf(Match match) =>
            World.Content.Root.arenaFishSetupTable.Find(each => each.id == DesignOf(match).fishSetupId)!;

        ArenaFishingSpotProto SpotOf(Match match, string? id) =>
            DesignOf(match).fishingSpots.Find(each => each.id == id) ?? DesignOf(match).fishingSpots[0];

        ArenaFishProto FishOf(Match match, string? id) =>
            SetupOf(match).fishes.Find(each => each.fishId == id) ?? throw new RefusedException($"no fish \"{id}\"");

        string RarityOf(string? fish) => World.Content.Root.arenaFishModelTable.Find(each => each.id == fish)!.rarity!;

        int HpOf(Match match, ArenaFishProto fish) =>
            match.Left.TryGetValue(fish.fishId!, out int left)
                ? (int)
                    Math.Min(
                        fish.hp,
                        left
                            + fish.rejuvenateHpPerSecond
                                * (World.Now - match.WoundedAt.GetValueOrDefault(fish.fishId!)).TotalSeconds
                    )
                : fish.hp;

        void Leave(Match match, string fish, int hp) => (match.Left[fish], match.WoundedAt[fish]) = (hp, World.Now);

        /// <summary>Of the whole clan: there are only so many.</summary>
        int CaughtOf(Match match, ArenaFishProto fish) =>
            match.Caught.GetValueOrDefault(fish.fishId!)
            + Rivals.Caught(SetupOf(match), DesignOf(match).fishingSpots[0], fish, MatesPointsOf(match));

        bool IsGone(Match match, ArenaFishProto fish) =>
            fish.totalAmount >= 0 && CaughtOf(match, fish) >= fish.totalAmount
            || ShoalsOf(match, fish) is { Count: > 0 } shoals && !shoals.Exists(shoal => IsHere(match, shoal));

        /// <summary>Those in which it comes; whatever comes in none is always there.</summary>
        List<ArenaFishStockProto> ShoalsOf(Match match, ArenaFishProto fish) =>
            SetupOf(match).fishStocks.FindAll(shoal => shoal.fishIds.Contains(fish.fishId!));

        /// <summary>For some hours of the match, and perhaps only after others have been landed.</summary>
        bool IsHere(Match match, ArenaFishStockProto shoal) =>
            World.Now - match.Run.Start is var gone
            && gone >= shoal.startOffset.Duration
            && (shoal.endOffset is null || gone < shoal.endOffset.Duration)
            && shoal.requiredCatches.TrueForAll(each => CaughtOf(match, FishOf(match, each.fishId)) >= each.amount);

        /// <summary>What can bite there now.</summary>
        List<ArenaFishingSpotFishProto> SwimmingAt(Match match, string? spot) =>
            SpotOf(match, spot)
                .availableFish.FindAll(each =>
                    each.drawWeight > 0
                    && FishOf(match, each.fishId) is var fish
                    && !IsGone(match, fish)
                    && !IsLocked(match, fish)
                );
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Arena.Arenas Arenas => Part<Arena.Arenas>();
        public Arena.ArenaCrowd ArenaCrowd => Part<Arena.ArenaCrowd>();
    }
}
