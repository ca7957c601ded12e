using Tarnhook.Protocol;
using Tarnhook.Rules.Clans;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Clans
{
    /// <summary>A clan that the player has founded.</summary>
    public sealed class OwnClan
    {
        public string Name { get; set; } = "";
        public int Badge { get; set; }
        public string About { get; set; } = "";
        public ClanType Type { get; set; } = ClanType.OPEN;
        public DateTimeOffset Since { get; set; }

        /// <summary>Those whom the player has made something else than they were, by their numbers.</summary>
        public Dictionary<int, ClanRole> Roles { get; set; } = [];
        public HashSet<int> Removed { get; set; } = [];

        /// <summary>Where nobody comes in by himself: those whom the player has let in.</summary>
        public HashSet<int> Admitted { get; set; } = [];

        /// <summary>People without a clan who have followed his invitation.</summary>
        public List<int> Guests { get; set; } = [];
        public HashSet<int> Invited { get; set; } = [];
        public int Country { get; set; }
        public long Needed { get; set; }

        /// <summary>So many have found it by themselves until now.</summary>
        public int Arrived { get; set; }

        internal bool IsOpen => Type == ClanType.OPEN;
    }

    /// <summary>Somebody of the crowd in a clan.</summary>
    public sealed record Mate(Angler Who, ClanRole Role);

    /// <summary>The clan that the player belongs to.</summary>
    public sealed partial class Membership : PlayerPart
    {
        const int FirstOwn = 41;

        /// <summary>Its number; 0 while he has none.</summary>
        public int Clan { get; set; }
        public DateTimeOffset Since { get; set; }

        /// <summary>Set while he leads a clan of his own.</summary>
        public OwnClan? Own { get; set; }

        /// <summary>Clans that think about whether to take him.</summary>
        public HashSet<int> Asked { get; set; } = [];

        /// <summary>Cards that he has given to this clan, and the week that they belong to.</summary>
        public int Given { get; set; }
        public int GivenIn { get; set; }

        int OwnSize => World.Content.Root.clanSettings!.clanSize;

        int Week => World.Days.Day(World.Now) / 7;

        public int GivenThisWeek => GivenIn == Week ? Given : 0;

        /// <summary>Whoever has founded a clan can hand it over, and leads it again when that one has gone.</summary>
        public ClanRole Role =>
            Own is not { } own ? ClanRole.MEMBER
            : own.Roles.ContainsValue(ClanRole.LEADER) && MatesIn(Of(own)).Any(mate => mate.Role == ClanRole.LEADER)
                ? ClanRole.CO_LEADER
            : ClanRole.LEADER;

        /// <summary>None while he has no clan.</summary>
        public Clan? Current => Own == null ? People.Clan.Find(Clan) : Of(Own);

        Clan Of(OwnClan own) => new(FirstOwn + Player.Profile.Number % 40, own.Name) { Badge = own.Badge };

        public Clan? Find(long id) => id > 0 && id == Clan ? Current : People.Clan.Find(id);

        public int LimitOf(Clan clan) => clan.Id >= FirstOwn ? OwnSize : clan.Limit;

        /// <summary>Those who found a clan wait a while for company: three come soon, the others within two days.</summary>
        /// <param name="at">Whom it had then; those of now for none.</param>
        public IReadOnlyList<Mate> MatesIn(Clan clan, DateTimeOffset? at = null)
        {
            var moment = at ?? World.Now;
            var people = World.Crowd.MembersOf(clan, World.Days.Day(moment)).ToList();
            if (clan.Id == Clan && Own is { } own)
            {
                double minutes = (moment - own.Since).TotalMinutes;
                return
                [
                    .. Coming(people, minutes)
                        .Where(who => own.Admitted.Contains(who.Number) || (own.IsOpen && Suits(own, who)))
                        .Concat(own.Guests.Select(World.Crowd.Find).OfType<Angler>())
                        .Where(who => !own.Removed.Contains(who.Number))
                        .Select(who => new Mate(who, own.Roles.GetValueOrDefault(who.Number, ClanRole.MEMBER))),
                ];
            }
            // One leads, and it is nearly always the same one, although people come and go.
            var leader = people.MinBy(who => who.Dice("leader").Fraction());
            return
            [
                .. people.Select(who => new Mate(
                    who,
                    who == leader
                        ? ClanRole.LEADER
                        : who.Dice("role").Fraction() switch
                        {
                            < 0.08 => ClanRole.CO_LEADER,
                            < 0.3 => ClanRole.ELDER,
                            _ => ClanRole.MEMBER,
                        }
                )),
            ];
        }

        /// <summary>Of somebody from the crowd in the player's clan.</summary>
        internal ClanRole RoleOf(int number) =>
            MatesIn(Current!).FirstOrDefault(mate => mate.Who.Number == number)?.Role ?? ClanRole.MEMBER;

        static IEnumerable<Angler> Coming(List<Angler> people, double minutes) =>
            people.Take((int)Math.Clamp(Math.Min(minutes / 3, 3 + Math.Max(0, minutes - 10) / 120), 0, people.Count));

        /// <summary>After how many minutes a clan is found by one more: the same as above, turned round.</summary>
        static double MinutesTo(int people) => people <= 3 ? people * 3 : 10 + (people - 3) * 120;

        bool Suits(OwnClan own, Angler who) =>
            own.Needed == 0 || PowerScore.Formula.Of(who, World.Content) >= own.Needed;

        public override DateTimeOffset? Due =>
            Own is { Arrived: < People.Clan.Size } own ? own.Since.AddMinutes(MinutesTo(own.Arrived + 1)) : null;

        /// <summary>Somebody has found the clan: he is in, or stands at the door.</summary>
        public override void Beat()
        {
            var own = Own!;
            var at = own.Since.AddMinutes(MinutesTo(++own.Arrived));
            if (World.Crowd.MembersOf(Of(own), World.Days.Day(at)).ElementAtOrDefault(own.Arrived - 1) is not { } who)
                return;
            if (own.Removed.Contains(who.Number) || own.Admitted.Contains(who.Number) || !Suits(own, who))
                return;
            // His guests may have taken the last places.
            if (own.IsOpen && MatesIn(Of(own)).Count >= OwnSize)
                own.Removed.Add(who.Number);
            else if (own.IsOpen)
            {
                Player.ClanWall.Announce(ClanAnnouncement.Type.PLAYER_ENTER, who.Number, who.Number, at: at);
                TellChange();
            }
            else if (Player.KnowsProfile)
                Player.Send(new ClanApplicationMessage { info = Application(who) });
        }

        /// <summary>Those who wait at the door of the player's clan.</summary>
        public IReadOnlyList<Angler> Applicants() =>
            Own is { IsOpen: false } own
                ?
                [
                    .. Coming([.. World.Crowd.MembersOf(Of(own))], (World.Now - own.Since).TotalMinutes)
                        .Where(who =>
                            !own.Admitted.Contains(who.Number) && !own.Removed.Contains(who.Number) && Suits(own, who)
                        ),
                ]
                : [];

        public void Consider(int number, bool isAccepted)
        {
            var own = Own ?? throw new RefusedException("only its leader can do that");
            RefusedException.Unless(Applicants().Any(who => who.Number == number), $"{number} does not wait");
            if (!isAccepted)
            {
                own.Removed.Add(number);
                return;
            }
            RefusedException.Unless(
                MatesIn(Of(own)).Count + 1 < OwnSize,
                "there is no room",
                new ConsiderApplicationReply { status = ConsiderApplicationReply.Status.ERROR_CLAN_FULL }
            );
            own.Admitted.Add(number);
            Player.ClanWall.Announce(ClanAnnouncement.Type.PLAYER_ADDED, 0, number);
        }

        /// <summary>Anybody: whoever is in a clan that has room.</summary>
        public ClanInviteStatus CanInvite() =>
            Find(Clan) is not { } mine ? ClanInviteStatus.ERROR_NOT_ENOUGH_PERMISSIONS
            : MatesIn(mine).Count + 1 >= LimitOf(mine) ? ClanInviteStatus.ERROR_CLAN_IS_FULL
            : ClanInviteStatus.OK;

        public ClanInviteStatus CanInvite(int number) =>
            Own is not { } own ? ClanInviteStatus.ERROR_NOT_ENOUGH_PERMISSIONS
            : World.Crowd.Find(number) == null ? ClanInviteStatus.ERROR_SAME_PLAYER
            : People.Clan.Of(number) != null || MatesIn(Of(own)).Any(mate => mate.Who.Number == number)
                ? ClanInviteStatus.ERROR_PLAYER_ALREADY_IN_CLAN
            : own.Invited.Contains(number) ? ClanInviteStatus.ERROR_REQUEST_ALREADY_SENT
            : MatesIn(Of(own)).Count + 1 >= OwnSize ? ClanInviteStatus.ERROR_CLAN_IS_FULL
            : ClanInviteStatus.OK;

        public ClanInviteStatus Invite(int number)
        {
            var status = CanInvite(number);
            if (status != ClanInviteStatus.OK)
                return status;
            Own!.Invited.Add(number);
            // Two in three follow.
            if (World.Crowd.Find(number)!.Dice("invited").Chance(0.67))
                Player.ClanLife.AwaitGuest(number);
            return status;
        }

        /// <summary>Somebody follows an invitation, if there is still room.</summary>
        internal void Welcome(int number)
        {
            if (Own is not { } own || own.Guests.Contains(number) || MatesIn(Of(own)).Count + 1 >= OwnSize)
                return;
            own.Guests.Add(number);
            Player.ClanWall.Announce(ClanAnnouncement.Type.PLAYER_ENTER, number, number);
            TellChange();
        }

        [Command("Makes the player a member of this clan: 1 to 40, or 0 for none")]
        public void Join(int clan = 1)
        {
            Leave();
            if (People.Clan.Find(clan) is { } found)
                Enter(found.Id);
        }

        void Enter(int clan)
        {
            (Clan, Since) = (clan, World.Now);
            Asked.Clear();
            Player.ClanWall.Clear();
            Player.ClanLife.Arrive();
            Player.ClanLeague.Enter();
            Player.ClanLeague.Greet();
            Player.ClanMatch.Enter();
            TellContests();
        }

        /// <summary>He is in at once, or they think about it for some minutes.</summary>
        public ApplyToClanReply.Status Apply(long id)
        {
            if (Clan > 0)
                return ApplyToClanReply.Status.ERROR_ALREADY_IN_CLAN;
            if (People.Clan.Find(id) is not { } clan)
                return ApplyToClanReply.Status.ERROR_CLAN_DOESNT_EXISTS;
            if (clan.Limit <= People.Clan.Size)
                return ApplyToClanReply.Status.ERROR_CLAN_FULL;
            if (Player.Strength.Score < clan.Needs)
                return ApplyToClanReply.Status.ERROR_NOT_ENOUGH_POWER_SCORE;
            if (!clan.IsByInvitation)
            {
                Enter(clan.Id);
                return ApplyToClanReply.Status.JOINED;
            }
            if (!Asked.Add(clan.Id))
                return ApplyToClanReply.Status.ERROR_REQUEST_ALREADY_SEND;
            Player.ClanLife.AwaitAnswer(clan.Id);
            return ApplyToClanReply.Status.OK;
        }

        /// <summary>They have thought about it.</summary>
        internal void Accept(int clan)
        {
            if (Clan > 0 || !Asked.Contains(clan))
                return;
            Enter(clan);
            Player.Send(new AddedToClanMessage { clanId = clan });
        }

        public void Found(CreateClanRequest request)
        {
            var rules = World.Content.Root.clanSettings!;
            string name = Words.Of(request.name);
            RefusedException.Unless(Clan == 0, "there is a clan already");
            RefusedException.Unless(
                name.Length >= rules.clanNameLength!.min && name.Length <= rules.clanNameLength.max,
                $"\"{name}\" is no name for a clan"
            );
            string about = Words.Of(request.description);
            Check(request.badge, about);
            Player.Wallet.Pay(rules.createPrice, request.priceId);
            Own = new()
            {
                Name = name,
                Badge = request.badge,
                About = about,
                Type = request.type,
                Country = request.location,
                Needed = request.requiredPowerScore,
                Since = World.Now,
            };
            Enter(Of(Own).Id);
        }

        public void Edit(EditClanRequest request)
        {
            var own = Own ?? throw new RefusedException("only its leader changes a clan");
            int badge = request.badgeSpecified ? request.badge : own.Badge;
            string about = request.descriptionSpecified ? request.description : own.About;
            Check(badge, about);
            (own.Badge, own.About) = (badge, about.Trim());
            if (request.locationSpecified)
                own.Country = request.location;
            // Who is in stays in.
            own.Admitted = [.. MatesIn(Of(own)).Select(mate => mate.Who.Number)];
            if (request.requiredPowerScoreSpecified)
                own.Needed = request.requiredPowerScore;
            if (request.typeSpecified)
                own.Type = request.type;
        }

        void Check(int badge, string about)
        {
            RefusedException.Unless(
                World.Content.Root.clanAvatarTable.Exists(each => each.id == badge),
                $"there is no sign {badge}"
            );
            RefusedException.Unless(
                about.Length <= World.Content.Root.clanSettings!.clanDescriptionLength!.max,
                "that says too much"
            );
        }

        public void Leave()
        {
            Player.ClanChest.Leave();
            (Clan, Own, Given) = (0, null, 0);
            Player.ClanWall.Clear();
            Player.ClanBoard.Clear();
            Player.ClanLife.Leave();
            Player.ClanLeague.Greet();
            TellContests();
        }

        /// <summary>Those in which clans meet are others now.</summary>
        void TellContests()
        {
            Player.Arenas.Greet();
            Player.Part<Contests.Challenge>().Greet();
            Player.Part<Contests.Cup>().Greet();
        }

        [Command("The player's clan does without him")]
        public void BeRemoved()
        {
            if (Clan == 0)
                return;
            Leave();
            Player.Send(new KickedOutFromClanMessage());
        }

        public void ChangeRole(int number, ClanRole role)
        {
            var (own, mate) = Led(number);
            RefusedException.Unless(role >= Role && role <= ClanRole.MEMBER, $"nobody can be made {role}");
            bool isHigher = role < mate.Role;
            own.Roles[number] = role;
            Player.ClanWall.Announce(
                isHigher ? ClanAnnouncement.Type.PLAYER_PROMOTED : ClanAnnouncement.Type.PLAYER_DEMOTED,
                0,
                number,
                role
            );
        }

        /// <summary>The founder stays beside the new leader.</summary>
        public DemoteLeaderReply.Status StepBack()
        {
            if (Clan == 0)
                return DemoteLeaderReply.Status.ERROR_NOT_A_MEMBER;
            if (Own is not { } own || Role != ClanRole.LEADER)
                return DemoteLeaderReply.Status.ERROR_NOT_ENOUGH_PERMISSIONS;
            if (MatesIn(Of(own)).MinBy(mate => mate.Role) is not { } next)
                return DemoteLeaderReply.Status.ERROR_ONLY_MEMBER;
            ChangeRole(next.Who.Number, ClanRole.LEADER);
            return DemoteLeaderReply.Status.OK;
        }

        public void Remove(int number)
        {
            var (own, _) = Led(number);
            own.Removed.Add(number);
            Player.ClanWall.Announce(ClanAnnouncement.Type.PLAYER_KICKED_OUT, 0, number);
        }

        (OwnClan Own, Mate Mate) Led(int number)
        {
            var own = Own ?? throw new RefusedException("only its leader can do that");
            var mate =
                MatesIn(Of(own)).FirstOrDefault(each => each.Who.Number == number)
                ?? throw new RefusedException($"{number} is not in the clan");
            RefusedException.Unless(Role < mate.Role, $"{number} does not stand below the player");
            return (own, mate);
        }

        [Command("Counts cards that the player has given to his clan")]
        public void CountGift(int cards = 1) => (Given, GivenIn) = (GivenThisWeek + cards, Week);
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Clans.Membership Membership => Part<Clans.Membership>();
        public Clans.ClanWall ClanWall => Part<Clans.ClanWall>();
        public Clans.ClanLife ClanLife => Part<Clans.ClanLife>();
        public Clans.ClanChest ClanChest => Part<Clans.ClanChest>();
        public Clans.League.ClanMatch ClanMatch => Part<Clans.League.ClanMatch>();
        public Clans.League.ClanLeague ClanLeague => Part<Clans.League.ClanLeague>();
    }
}
