using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;

namespace Tarnhook.Server.Clans;

// What clients hear of clans.
public sealed partial class Membership
{
    /// <summary>That the player's clan is said to have; 0 for its own.</summary>
    long pretendedPower;

    [Command("Says that the player's clan has so much power; 0 for what it has")]
    public void PretendPower(long power) => pretendedPower = power;

    /// <summary>What everybody sees of a clan without looking into it.</summary>
    internal ClanInfo Outline(Clan clan)
    {
        bool isIn = clan.Id == Clan;
        var own = isIn ? Own : null;
        var mates = MatesIn(clan);
        var info = new ClanInfo
        {
            id = clan.Id,
            name = clan.Name,
            badge = clan.Badge,
            members = mates.Count + (isIn ? 1 : 0),
            membersLimit = LimitOf(clan),
            description =
                own?.About
                ?? "@"
                    + Rules.Clans.ClanLines.Key(
                        Rules.Clans.ClanLines.About,
                        clan.Id % Rules.Clans.ClanLines.All[Rules.Clans.ClanLines.About].Length
                    ),
            type = own?.Type ?? (clan.IsByInvitation ? ClanType.INVITE : ClanType.OPEN),
            applicationSend = Asked.Contains(clan.Id),
            powerScore =
                isIn && pretendedPower > 0
                    ? pretendedPower
                    : mates.Sum(mate => PowerScore.Formula.Of(mate.Who, World.Content))
                        + (isIn ? Player.Strength.Score : 0),
            location = own?.Country ?? CountryOf(clan),
        };
        Player.ClanLeague.Describe(info);
        return info;
    }

    /// <summary>By its number in the design; 0 for a clan that does not mind.</summary>
    int CountryOf(Clan clan) =>
        World
            .Content.Root.countryTable.Find(each =>
                string.Equals(each.countryCode, clan.Country, StringComparison.OrdinalIgnoreCase)
            )
            ?.id
        ?? 0;

    /// <summary>A clan with all its people; who has given most cards this week stands first.</summary>
    internal DetailedClanInfo Detail(Clan clan)
    {
        var info = new DetailedClanInfo
        {
            overallInfo = Outline(clan),
            requiredPowerScore = clan.Id == Clan && Own is { } own ? own.Needed : clan.Needs,
        };
        var week = World.Days.Latest(Schedule.Weekly("cards"), World.Now);
        var all = MatesIn(clan)
            .Select(mate =>
                (Who: (Angler?)mate.Who, Info: mate.Who.Describe(), mate.Role, Cards: mate.Who.PointsIn(week, 40))
            )
            .ToList();
        if (clan.Id == Clan)
            all.Add((null, Player.Profile.Describe(), Role, GivenThisWeek));
        int today = World.Days.Day(World.Now);
        foreach (var (place, mate) in all.OrderByDescending(each => each.Cards).ThenBy(each => each.Role).Index())
        {
            info.members.Add(
                new()
                {
                    place = place + 1,
                    role = mate.Role,
                    donations = mate.Cards,
                    info = mate.Info,
                    isClanChampion = clan.Id == Clan && Player.ClanLeague.IsChampion(mate.Who?.Number ?? 0, today),
                }
            );
            info.membersLastActivityInfo.Add(Activity.Of(mate.Info, mate.Who, Player));
        }
        info.donationsByWeek = all.Sum(each => each.Cards);
        return info;
    }

    void TellChange()
    {
        if (Player.KnowsProfile && Current is { } clan)
            Player.Send(new ClanInfoChangedMessage { info = Detail(clan) });
    }

    internal ClanApplicationInfo Application(Angler who)
    {
        int before = World.Crowd.MembersOf(Of(Own!)).TakeWhile(each => each.Number != who.Number).Count();
        var waits = World.Now - Own!.Since.AddMinutes(MinutesTo(before + 1));
        return new()
        {
            id = who.Number,
            message = "",
            playerInfo = who.Describe(),
            lifeTime = (int)Math.Max(0, waits.TotalSeconds),
        };
    }

    public override void Tell(MyProfileReply profile) =>
        profile.clanNotificationInfo = new()
        {
            unreadWallMessageCount = Player.ClanWall.Unread,
            waitingApplicationCount = Applicants().Count,
        };

    /// <summary>Only who has founded a clan knows whom of the crowd it has found.</summary>
    internal PlayerGeneralInfo WithClan(PlayerGeneralInfo info)
    {
        if (Own is { } own && info.clanId == 0 && MatesIn(Of(own)).Any(mate => mate.Who.Number == info.playerId))
            Describe(info);
        return info;
    }

    public override void Describe(PlayerGeneralInfo info)
    {
        if (Current is { } clan)
            (info.clanId, info.clanName, info.clanBadge) = (clan.Id, clan.Name, clan.Badge);
    }
}
