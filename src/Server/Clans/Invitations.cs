/*
 * Keeps the invitations into clans that wait for a player without one, and answers the client
 * about them. Due tells when Beat must run; Beat drops what is void, asks through Ask when it is
 * time, and sets Next. Come adds to the same Waiting list when a link was sent. InvitationHandler
 * passes the client's requests on to Describe and Consider, and a player who joins a clan loses
 * whatever still waits.
 */
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Clans;

/// <summary>Somebody wants the player in his clan.</summary>
public sealed class Invitation
{
    /// <summary>
    /// Only the host is kept, not his clan: it is looked up through Clan.Of each time, so the
    /// invitation follows him if he changes clans.
    /// </summary>
    public int By { get; set; }
    public DateTimeOffset At { get; set; }
}

/// <summary>Now and then somebody from his rankings asks a player without a clan to come to his.</summary>
public sealed class Invitations : PlayerPart
{
    static readonly TimeSpan first = TimeSpan.FromMinutes(40),
        every = TimeSpan.FromHours(30),
        lasts = TimeSpan.FromDays(7);
    /// <summary>
    /// Beat alone holds to this; Come and the command add without counting.
    /// </summary>
    const int Most = 3;

    public List<Invitation> Waiting { get; set; } = [];

    /// <summary>None until he could have had a clan for the first time.</summary>
    public DateTimeOffset? Next { get; set; }

    bool IsInClan => Player.Membership.Clan > 0;

    /// <summary>Whoever has found a clan is asked no more.</summary>
    public override DateTimeOffset? Due =>
        IsInClan
            ? Waiting.Count > 0
                ? World.Now
                : null
            : Player.Has(LockedFeatureType.CLAN)
                ? Planned(Next ?? World.Now, every)
                : null;

    public override void Beat()
    {
        // Strictly older than seven days goes. In a clan everything goes, which empties Waiting
        // and so makes Due null again.
        Waiting.RemoveAll(each => IsInClan || each.At + lasts < World.Now);
        if (IsInClan)
            return;
        // The first beat only starts the clock. Run at 12:00, it sets Next to 12:40; the beat at
        // 12:40 asks, and the following one comes 30 hours later. A full list skips the asking,
        // yet Next still moves on.
        if (Next != null && Waiting.Count < Most)
            Ask();
        Next = World.Now + (Next == null ? first : every);
    }

    [Command("Somebody asks the player into his clan")]
    public void Ask()
    {
        // Acquaintances come before the crowd, as the first fitting number wins. No second host of
        // a clan that already waits is taken.
        var host = Player
            .Part<Acquaintances>()
            .Met.Values.SelectMany(met => met)
            .Concat(World.Crowd.Near(Player.Profile.Level, 60, $"invitation/{World.Days.Day(World.Now)}"))
            .FirstOrDefault(number =>
                Clan.Of(number) is { } clan
                && clan.Limit > Clan.Size
                && World.Crowd.Find(number) != null
                && !Waiting.Exists(each => Clan.Of(each.By) == clan)
            );
        // FirstOrDefault gives 0 when nobody fits, and then nothing is added.
        if (host > 0)
            Waiting.Add(new() { By = host, At = World.Now });
    }

    /// <summary>A link that somebody has sent leads into his clan, too.</summary>
    internal void Come(int host, long clan)
    {
        // The clan in the link must still be the host's own, and may not wait already through
        // someone else.
        if (!IsInClan && Clan.Of(host)?.Id == clan && !Waiting.Exists(each => Clan.Of(each.By)?.Id == clan))
            Waiting.Add(new() { By = host, At = World.Now });
    }

    /// <summary>Not told, the client would take it for none.</summary>
    public override bool IsAlwaysTold => true;

    public override void Tell(PlayerInfo info) => info.waitingInvitationCount = (uint)Waiting.Count;

    /// <summary>
    /// Invitations whose host or clan is no longer found are left out here but stay in Waiting. The
    /// lifeTime counts up from the asking: after two hours it is 7200.
    /// </summary>
    public IEnumerable<ClanInvitationInfo> Describe() =>
        from each in Waiting
        let host = World.Crowd.Find(each.By)
        let clan = Clan.Of(each.By)
        where host != null && clan != null
        select new ClanInvitationInfo
        {
            invitingPlayerId = each.By,
            clanId = clan.Id,
            message = "",
            clanInfo = Player.Membership.Outline(clan),
            invitingPlayerInfo = host.Describe(),
            lifeTime = (int)(World.Now - each.At).TotalSeconds,
        };

    public ConsiderInvitationReply.Status Consider(int host, long clan, bool isAccepted)
    {
        // An invitation whose host has since changed clans is not found either, and is answered as
        // already considered.
        if (Waiting.Find(each => each.By == host && Clan.Of(host)?.Id == clan) is not { } invitation)
            return ConsiderInvitationReply.Status.ERROR_ALREADY_CONSIDERED;
        // Checked before the removal, so this error leaves the list as it was.
        if (isAccepted && IsInClan)
            return ConsiderInvitationReply.Status.ERROR_ALREADY_IN_CLAN;
        Waiting.Remove(invitation);
        if (isAccepted)
        {
            // Accepting one voids the others; declining removes just the one.
            Waiting.Clear();
            Player.Membership.Join((int)clan);
        }
        return ConsiderInvitationReply.Status.OK;
    }
}

/// <inheritdoc cref="Invitations"/>
sealed class InvitationHandler : Handler
{
    public GetClanInvitationsReply Show(Player player, GetClanInvitationsRequest request)
    {
        var reply = new GetClanInvitationsReply { status = GetClanInvitationsReply.Status.OK };
        reply.invitations.AddRange(player.Part<Invitations>().Describe());
        return reply;
    }

    public ConsiderInvitationReply Consider(Player player, ConsiderInvitationRequest request)
    {
        var invitations = player.Part<Invitations>();
        var reply = new ConsiderInvitationReply
        {
            status = invitations.Consider(request.invitingPlayerId, request.clanId, request.accepted),
        };
        // Read after Consider has run, so the client gets what is left, on errors as well.
        reply.invitations.AddRange(invitations.Describe());
        return reply;
    }
}
