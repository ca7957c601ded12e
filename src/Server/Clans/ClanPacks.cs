using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Clans.League;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Clans
{
    /// <summary>
    /// Packs that the design gives to clans for some days: everybody brings something, and whoever has done so opens his when
    /// the time is over. Who forgets it gets it afterwards. A design has either these or the chest of the week.
    /// </summary>
    public sealed class ClanPacks : RunPart<ClanPacks.Pack>
    {
        public sealed class Pack : RunState
        {
            public int Clan { get; set; }

            /// <summary>What the player has brought.</summary>
            public long Own { get; set; }
            public bool IsOpened { get; set; }
        }

        const string Source = "ClanPack";

        /// <summary>Without the player a clan gets some way up: of its best each brings this share of the last level.</summary>
        const double Keen = 0.07;

        internal bool IsOn => World.Content.Root.clanSettings!.clanPackEnabled;

        IEnumerable<ClanPackProto> All => IsOn && Player.Membership.Clan > 0 ? World.Content.Root.clanPacks : [];

        protected override IEnumerable<Schedule> Schedules =>
            from pack in All
            let start = pack.activeStart.Moment
            let end = pack.expirationDate.Moment
            where start < end
            select new Schedule(pack.id!, start.Value, TimeSpan.FromDays(40_000), end.Value - start.Value);

        ClanPackProto? Design(string? id) => World.Content.Root.clanPacks.Find(pack => pack.id == id);

        static TimeSpan Lasts(ClanPackProto pack) => pack.activeEnd.Moment!.Value - pack.activeStart.Moment!.Value;

        /// <summary>The time in which something can be brought.</summary>
        static Run Active(ClanPackProto pack, Pack state) => state.Run with { End = state.Run.Start + Lasts(pack) };

        protected override void Open(Pack state) => state.Clan = Player.Membership.Clan;

        protected override void Close(Pack state)
        {
            if (Design(state.Run.Schedule) is { } pack && CanOpen(pack, state))
                Player.RewardBook.Grant(RewardOf(pack, state), Source);
        }

        public override void Hear(Deed deed)
        {
            foreach (var (id, state) in Runs)
            {
                if (
                    state.Clan != Player.Membership.Clan
                    || Design(id) is not { } pack
                    || !Active(pack, state).IsOn(World.Now)
                )
                    continue;
                long more = ClanGoal.Judge(pack, World.Content)?.Count(deed) ?? 0;
                if (more == 0)
                    continue;
                int before = LevelOf(pack, state);
                state.Own += more;
                if (LevelOf(pack, state) > before)
                    Player.Did(new(DeedKind.ClanPackReached, pack.id!));
                Greet();
            }
        }

        [Developers.Command("Brings so much for the packs that the clan fills now, or for one of them")]
        public void Bring(int amount = 10, string pack = "")
        {
            RefusedException.Unless(
                pack == "" ? Runs.Count > 0 : Runs.ContainsKey(pack),
                "the clan fills no such pack"
            );
            foreach (var (id, state) in Runs)
                if (pack == "" || pack == id)
                    state.Own = Math.Max(0, state.Own + amount);
            Greet();
        }

        IEnumerable<(int Number, double Amount)> Parts(ClanPackProto pack, Pack state)
        {
            if (Player.Membership.Current is not { } clan)
                return [];
            var active = Active(pack, state);
            double keen = pack.clanPackLevels[^1].requiredAmount * Keen;
            return Player
                .Membership.MatesIn(clan, active.End < World.Now ? active.End : null)
                .Select(mate => (mate.Who.Number, (double)mate.Who.PointsIn(active, keen)))
                .Append((Player.Profile.Number, state.Own));
        }

        /// <summary>The first is 0; a level is passed with its whole amount.</summary>
        int LevelOf(ClanPackProto pack, Pack state)
        {
            double all = Parts(pack, state).Sum(part => part.Amount);
            return Math.Min(
                pack.clanPackLevels.Count(level => level.requiredAmount <= all),
                pack.clanPackLevels.Count - 1
            );
        }

        bool CanOpen(ClanPackProto pack, Pack state) =>
            state is { IsOpened: false, Own: > 0 }
            && state.Clan == Player.Membership.Clan
            && (Active(pack, state).End <= World.Now || IsFull(pack, state))
            && LevelOf(pack, state) > 0;

        /// <summary>Nobody has to wait for more.</summary>
        bool IsFull(ClanPackProto pack, Pack state) =>
            Parts(pack, state).Sum(part => part.Amount) >= pack.clanPackLevels[^1].requiredAmount;

        IReadOnlyList<PackElementProto> RewardOf(ClanPackProto pack, Pack state) =>
            [
                new()
                {
                    packElementType = PackElementTypeEnumProto.BOOSTER_PE,
                    id = pack.clanPackLevels[LevelOf(pack, state)].boosterId,
                    amount = 1,
                },
            ];

        public OpenClanPackReply Open(string? id)
        {
            var state = Current(id ?? "");
            var status =
                Player.Membership.Clan == 0 ? OpenClanPackReply.ClanPackClaimStatus.ERROR_NOT_A_MEMBER
                : state is { IsOpened: true } ? OpenClanPackReply.ClanPackClaimStatus.ERROR_PACK_ALREADY_OPENED
                : state != null && state.Clan != Player.Membership.Clan
                    ? OpenClanPackReply.ClanPackClaimStatus.ERROR_PLAYER_LEFT_CLAN
                : OpenClanPackReply.ClanPackClaimStatus.ERROR_UNDEFINED;
            if (state == null || Design(id) is not { } pack || !CanOpen(pack, state))
                return new() { packId = id ?? "", status = status };
            var reward = Player.RewardBook.Make(RewardOf(pack, state), Source);
            state.IsOpened = true;
            return new()
            {
                packId = pack.id,
                status = OpenClanPackReply.ClanPackClaimStatus.OK,
                reward = reward,
            };
        }

        public override void Greet()
        {
            if (All.Any())
                Player.Send(Describe());
        }

        public ClanPacksRefreshedNotification Describe()
        {
            var all = new ClanPacksRefreshedNotification();
            foreach (var pack in All)
                if (Current(pack.id!) is { } state)
                    all.clanPacks.Add(Describe(pack, state));
                else if (Coming(pack) is { } wait)
                    all.clanPacks.Add(
                        new()
                        {
                            packId = pack.id,
                            status = ClanPackInfo.ClanPackStatus.APPROACHING,
                            timeToNext = Run.Seconds(wait),
                            timeToEnd = Run.Seconds(wait + Lasts(pack)),
                            canParticipate = true,
                        }
                    );
            return all;
        }

        /// <summary>Until one begins that is announced already.</summary>
        TimeSpan? Coming(ClanPackProto pack)
        {
            if (Schedules.FirstOrDefault(each => each.Id == pack.id) is not { } schedule)
                return null;
            var wait = World.Days.Next(schedule, World.Now).Start - World.Now;
            var ahead = pack.activeStart.Moment - pack.approachingDate.Moment;
            return wait <= ahead ? wait : null;
        }

        ClanPackInfo Describe(ClanPackProto pack, Pack state)
        {
            var active = Active(pack, state);
            bool isOn = active.IsOn(World.Now);
            var parts = Parts(pack, state).ToList();
            var info = new ClanPackInfo
            {
                packId = pack.id,
                currentAmount = parts.Sum(part => part.Amount),
                status = isOn ? ClanPackInfo.ClanPackStatus.ACTIVE : ClanPackInfo.ClanPackStatus.READY_TO_OPEN,
                timeToEnd = isOn ? Run.Seconds(active.End - World.Now) : 0,
                timeToNext = Run.Seconds((isOn ? active.End : state.Run.End) - World.Now),
                canParticipate = state.Clan == Player.Membership.Clan,
                currentLevel = LevelOf(pack, state),
                wasClaimed = state.IsOpened,
            };
            info.members.AddRange(
                parts
                    .Where(part => part.Amount > 0)
                    .Select(part => new ClanPackPlayerInfo { id = part.Number, contributionAmount = part.Amount })
            );
            return info;
        }
    }

    /// <summary>What clients ask about packs.</summary>
    public sealed class ClanPackHandler : Handler
    {
        public void Refresh(Player player, RefreshClanPacksNotification message) =>
            player.Send(player.Part<ClanPacks>().Describe());

        public OpenClanPackReply Open(Player player, OpenClanPackRequest request) =>
            player.Part<ClanPacks>().Open(request.packId);

        [ForDevelopers]
        public void Bring(Player player, DebugContributeToClanPackRequest request) =>
            player
                .Part<ClanPacks>()
                .Bring((int)Math.Clamp(request.amountToAdd, int.MinValue, int.MaxValue), request.packId ?? "?");

        [ForDevelopers]
        public void Bring(Player player, AddHooksToChest message) => player.ClanChest.Bring((int)message.amount);

        /// <summary>Also people whom the client has not met yet.</summary>
        public GetPlayerGeneralInfosReply Who(Player player, GetPlayerGeneralInfosRequest request)
        {
            var reply = new GetPlayerGeneralInfosReply();
            reply.infos.AddRange(
                request
                    .playerIds.Take(100)
                    .Select(number =>
                        number == player.Profile.Number
                            ? player.Profile.Describe()
                            : World.Crowd.Find(number)?.Describe()
                    )
                    .OfType<PlayerGeneralInfo>()
            );
            return reply;
        }
    }
}
