using Tarnhook.Protocol;
using Tarnhook.Rules.Passes;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;
using Tarnhook.Server.Vanity;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Server.Passes
{
    /// <summary>One pass, as far as the player has come.</summary>
    public sealed class PassTrack
    {
        public int Energy { get; set; }

        /// <summary>What the prizes behind the last step have taken.</summary>
        public int Spent { get; set; }
        public List<string> Claimed { get; set; } = [];
        public bool IsGold { get; set; }

        /// <summary>Of missions for the gold pass: it comes with the pass.</summary>
        public int Owed { get; set; }

        /// <summary>The player has bought the gold pass, and nobody has thanked him yet.</summary>
        public bool IsThanksDue { get; set; }

        /// <summary>Stars that have been counted since there was room last.</summary>
        public int Filled { get; set; }
        public DateTimeOffset EmptyAt { get; set; }

        /// <summary>Nothing is left to take, and it has no end of its own: it is gone for good.</summary>
        public bool IsOver { get; set; }
    }

    /// <summary>
    /// The passes of a season: energy from missions or stars, and a reward at each step. What is reached and not taken
    /// comes at the end by itself.
    /// </summary>
    public sealed partial class SeasonPasses : RunPart<SeasonPasses.Season>
    {
        public sealed class Season : RunState
        {
            public Dictionary<string, PassTrack> Tracks { get; set; } = [];

            /// <summary>Those that last for the season; each begins in its week.</summary>
            public List<DrawnMission> Missions { get; set; } = [];
        }

        const string Name = "pass";
        const string Source = "BattlePass";

        /// <summary>Nothing is taken or bought in the last moments: the answer would come too late.</summary>
        static readonly TimeSpan tooLate = TimeSpan.FromSeconds(2);

        /// <summary>Passes that have explained themselves: once in a player's life is enough.</summary>
        public HashSet<string> Explained { get; set; } = [];

        /// <summary>Those that belong to no season.</summary>
        public Dictionary<string, PassTrack> Endless { get; set; } = [];

        /// <summary>A season that is on goes to its end, also when the design begins no more of them.</summary>
        protected override IEnumerable<Schedule> Schedules => Calendar.For(Player, Name);

        IEnumerable<BattlePassProto> Passes => World.Content.Root.battlePassTable.Where(pass => pass.enabled);

        Season? Now => Current(Name);

        /// <summary>
        /// It comes by itself, which a design says with a trigger that asks for nothing. Then it stays from season to season
        /// until all of it has been taken.
        /// </summary>
        static bool HasNoEnd(BattlePassProto pass) => pass.trigger is { conditions.Count: 0 };

        PassTrack? TrackOf(Season season, string pass) =>
            (Endless.GetValueOrDefault(pass) ?? season.Tracks.GetValueOrDefault(pass)) is { IsOver: false } track
                ? track
                : null;

        protected override void Open(Season season)
        {
            foreach (var pass in Passes)
            {
                if (HasNoEnd(pass))
                    Endless.TryAdd(pass.id!, new());
                else
                    season.Tracks[pass.id!] = Endless.Remove(pass.id!, out var track) ? track : new();
                season.Missions.AddRange(MissionDraw.For(Player, pass, pass.seasonMissions, season.Run));
            }
            // What was won while there was no season.
            foreach (var (id, amount) in Player.Belongings.TakeAll(BATTLE_PASS_ENERGY_PE))
                Add(season, id, amount);
            foreach (var (id, amount) in Player.Belongings.TakeAll(GOLD_PASS_PE))
                if (amount - (MakeGold(season, id) ? 1 : 0) is > 0 and var left)
                    Player.Belongings.Add(GOLD_PASS_PE, id, left);
            if (Player.Honours.Bonuses is { freeGoldPasses: true })
                MakeAllGold(season);
        }

        void MakeAllGold(Season season)
        {
            foreach (var pass in Passes.Where(pass => pass.premiumThresholds.Count > 0))
                MakeGold(season, pass.id!);
        }

        /// <summary>For guests of honour whose tier pays for them. They keep them for the season.</summary>
        internal void MakeAllGold()
        {
            if (Now is not { } season)
                return;
            MakeAllGold(season);
            Greet();
        }

        protected override void Close(Season season)
        {
            foreach (var pass in Passes)
                if (season.Tracks.TryGetValue(pass.id!, out var track))
                {
                    var left = Claimable(pass, track).SelectMany(RewardOf).Concat(TakePrizes(pass, track));
                    if (left.ToList() is { Count: > 0 } rewards)
                        Player.RewardBook.Grant(rewards, Source);
                }
        }

        static IEnumerable<BattlePassThresholdProto> Claimable(BattlePassProto pass, PassTrack track) =>
            pass
                .freeThresholds.Concat(track.IsGold ? pass.premiumThresholds : [])
                .Where(step => step.pointsRequired <= track.Energy && !track.Claimed.Contains(step.id!));

        IEnumerable<PackElementProto> RewardOf(BattlePassThresholdProto step) =>
            LookReward.Exchange(Player, step.rewards);

        static IEnumerable<PackElementProto> TakePrizes(BattlePassProto pass, PassTrack track)
        {
            int prizes = pass.PrizesFor(track.Energy, track.Spent);
            track.Spent += prizes * (pass.bonusReward?.pointsRequired ?? 0);
            return Enumerable.Repeat(pass.bonusReward?.rewards ?? [], prizes).SelectMany(each => each);
        }

        /// <exception cref="RefusedException">There is no such pass now, or hardly any longer.</exception>
        (BattlePassProto Pass, PassTrack Track) Asked(string? id)
        {
            if (
                Now is { } season
                && Passes.FirstOrDefault(pass => pass.id == id) is { } found
                && (HasNoEnd(found) || season.Run.End - World.Now > tooLate)
                && TrackOf(season, found.id!) is { } track
            )
                return (found, track);
            throw new RefusedException($"no pass \"{id}\"");
        }

        public override void Hear(Deed deed)
        {
            if (Now is not { } season)
                return;
            bool hasNews = deed.Kind == DeedKind.FishCaught && Count(season, deed.Stars, deed.Water);
            foreach (var mission in Missions(season))
            {
                int before = mission.Done;
                mission.Hear(deed, World.Content);
                if (mission.Done == before)
                    continue;
                Player.Send(
                    new BattlePassMissionProgressNotification
                    {
                        battlePassId = mission.Pass,
                        missionId = mission.Key,
                        progress = mission.Done,
                    }
                );
                hasNews |= Pay(season, mission);
            }
            if (hasNews)
                Greet();
        }

        /// <summary>All that are open: of this day, and of the season so far.</summary>
        IEnumerable<DrawnMission> Missions(Season season) =>
            season
                .Missions.Where(mission => mission.Start <= World.Now)
                .Concat(Player.PassMissions.Today?.Missions ?? [])
                .Concat(Player.PassMissions.Evening?.Missions ?? []);

        bool Pay(Season season, DrawnMission mission)
        {
            if (mission.Done < mission.Limit || mission.IsPaid)
                return false;
            mission.IsPaid = true;
            if (mission.IsGold && TrackOf(season, mission.Pass) is { IsGold: false } track)
                track.Owed += mission.Energy;
            else
                Add(season, mission.Pass, mission.Energy);
            return true;
        }

        /// <summary>Stars go into passes that count them, as far as there is room.</summary>
        bool Count(Season season, int stars, string? water)
        {
            bool isMore = false;
            foreach (var pass in Passes.Where(pass => pass.progression != null))
            {
                if (TrackOf(season, pass.id!) is not { } track)
                    continue;
                var rules = pass.progression!;
                int perStar =
                    rules.energy?.fisheries.Find(each => each.fisheryId == water)?.energyPerStar
                    ?? rules.energy?.defaultEnergyPerStar
                    ?? 1;
                int filled = Filled(track, rules);
                int more = rules.capacitySpecified
                    ? Math.Min(stars * perStar, rules.capacity - filled)
                    : stars * perStar;
                if (more <= 0)
                    continue;
                if (filled == 0)
                    track.EmptyAt = NextRoom(rules);
                track.Filled = filled + more;
                track.Energy += more;
                isMore = true;
            }
            return isMore;
        }

        /// <summary>For what is begun now: in the morning at the latest, when everything else begins anew.</summary>
        DateTimeOffset NextRoom(BattlePassProgressionProto rules)
        {
            var morning = World.Days.StartOf(World.Days.Day(World.Now) + 1);
            var whole = World.Now.AddSeconds(rules.capacityFillUpPeriodInSeconds);
            return whole < morning ? whole : morning;
        }

        /// <summary>A clock that was wrong must not keep it full for longer than a day usually does.</summary>
        int Filled(PassTrack track, BattlePassProgressionProto rules) =>
            track.EmptyAt > World.Now && track.EmptyAt <= NextRoom(rules) ? track.Filled : 0;

        void Add(Season season, string pass, int energy) => TrackOf(season, pass)?.Energy += energy;

        bool MakeGold(Season season, string pass)
        {
            if (TrackOf(season, pass) is not { IsGold: false } track)
                return false;
            (track.IsGold, track.IsThanksDue) = (true, true);
            track.Energy += track.Owed;
            track.Owed = 0;
            return true;
        }

        /// <summary>Of a pass without an end the client hears once more, and takes it away.</summary>
        void TellTaken(BattlePassProto pass, PassTrack track)
        {
            Greet();
            track.IsOver =
                HasNoEnd(pass)
                && pass.bonusReward == null
                && track.Energy >= pass.LastStep
                && !Claimable(pass, track).Any();
        }

        public ClaimableReward Claim(string? id, string? stepId)
        {
            var (pass, track) = Asked(id);
            var step =
                Claimable(pass, track).FirstOrDefault(each => each.id == stepId)
                ?? throw new RefusedException($"\"{stepId}\" is not there to be taken");
            // Whoever counts stars takes one step after the other.
            RefusedException.Unless(
                pass.progression == null
                    || step.pointsRequired == Claimable(pass, track).Min(each => each.pointsRequired),
                "an earlier one waits"
            );
            track.Claimed.Add(step.id!);
            TellTaken(pass, track);
            return Player.RewardBook.Make(RewardOf(step), Source);
        }

        public ClaimableReward ClaimPrizes(string? id)
        {
            var (pass, track) = Asked(id);
            var prizes = TakePrizes(pass, track).ToList();
            RefusedException.Unless(prizes.Count > 0, "no prize waits");
            Greet();
            return Player.RewardBook.Make(prizes, Source);
        }

        public ClaimableReward ClaimAll(string? id)
        {
            var (pass, track) = Asked(id);
            var steps = Claimable(pass, track).ToList();
            var prizes = TakePrizes(pass, track).ToList();
            RefusedException.Unless(steps.Count + prizes.Count > 0, "nothing waits");
            track.Claimed.AddRange(steps.Select(step => step.id!));
            TellTaken(pass, track);
            return Player.RewardBook.Make([.. steps.SelectMany(RewardOf), .. prizes], Source);
        }

        public void BuyEnergy(string? id, string? price)
        {
            var (pass, track) = Asked(id);
            RefusedException.Unless(
                pass.energyToBuyInGamePrice is { prices.Count: > 0 }
                    && (pass.bonusReward != null || track.Energy < pass.LastStep),
                "no energy is for sale"
            );
            Player.Wallet.Pay(pass.energyToBuyInGamePrice!.prices, price);
            track.Energy += pass.energyToBuyInGamePrice.count;
            Greet();
        }

        public void BuyGold(string? id, string? price)
        {
            var (pass, track) = Asked(id);
            var prices = pass.goldPassPrice.IsSet
                ? Player.Till.PriceInGame(pass.goldPassPrice, null)?.prices
                : pass.goldPassInGamePrice?.prices;
            RefusedException.Unless(prices is { Count: > 0 } && !track.IsGold, "no gold pass is for sale");
            Player.Wallet.Pay(prices!, price);
            MakeGold(Now!, pass.id!);
            Greet();
        }

        /// <summary>It is there for money, and the player has not got it yet.</summary>
        internal bool IsGoldSold(string? id, string? product) =>
            Passes.FirstOrDefault(pass => pass.id == id) is { goldPassPrice: { } price }
            && World.ProductOf(price) == product
            && Asked(id).Track is { IsGold: false };

        /// <summary>Of a reward. What this season has no use for waits for the next one.</summary>
        public void Give(PackElementTypeEnumProto kind, string id, int amount)
        {
            if (Now is not { } season)
                Player.Belongings.Add(kind, id, amount);
            else if (kind == BATTLE_PASS_ENERGY_PE)
                Add(season, id, amount);
            else if (!MakeGold(season, id))
                Player.Belongings.Add(kind, id, amount);
            Greet();
        }

        public void Explain(string? id) => Explained.Add(Asked(id).Pass.id!);

        public void Thank(string? id) => Asked(id).Track.IsThanksDue = false;

        public void Finish(string? id, string? mission)
        {
            var (pass, _) = Asked(id);
            if (Missions(Now!).FirstOrDefault(each => each.Pass == pass.id && each.Key == mission) is not { } found)
                return;
            found.Done = found.Limit;
            Pay(Now!, found);
            Greet();
        }

        [Command("Adds energy to a pass, or to the first one")]
        public void AddEnergy(int energy, string? pass = null)
        {
            var found =
                Passes.FirstOrDefault(each => pass == null || each.id == pass)
                ?? throw new RefusedException($"no pass \"{pass}\"");
            Give(BATTLE_PASS_ENERGY_PE, found.id!, energy);
        }
    }

    /// <summary>The missions of a day, and those of its evening; they are gone with it.</summary>
    public sealed class PassMissions : RunPart<PassMissions.Day>
    {
        public sealed class Day : RunState
        {
            public List<DrawnMission> Missions { get; set; } = [];
        }

        const string Name = "pass-missions",
            Hours = "pass-hours";

        protected override IEnumerable<Schedule> Schedules =>
            Calendar.IsOpen(Player, "pass") ? [Schedule.Daily(Name), Schedule.Daily(Hours, hour: 17, hours: 6)] : [];

        internal Day? Today => Current(Name);

        /// <summary>What is asked only for some hours; none before and after them.</summary>
        internal Day? Evening => Current(Hours);

        protected override void Open(Day day)
        {
            foreach (var pass in World.Content.Root.battlePassTable.Where(pass => pass.enabled))
                day.Missions.AddRange(
                    MissionDraw.For(
                        Player,
                        pass,
                        day.Run.Schedule == Hours ? pass.timedMissions : pass.dailyMissions,
                        day.Run,
                        day.Run.Schedule == Hours ? Today?.Missions.Where(each => each.Pass == pass.id) : null
                    )
                );
        }

        /// <summary>Those of the evening are gone before the day is.</summary>
        protected override void Close(Day day) => Greet();

        public override void Greet() => Player.SeasonPasses.Greet();
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Passes.SeasonPasses SeasonPasses => Part<Passes.SeasonPasses>();
        public Passes.PassMissions PassMissions => Part<Passes.PassMissions>();
    }
}
