using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests.Clans;

public sealed class InvitationsTest : IDisposable
{
    const double Day = 24 * 3600;
    readonly PlayedServer played = new(typeof(InvitationsTest).Assembly);

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_player_without_a_clan_is_asked_by_some_and_follows_one()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        client.Command("Maker.Become", ("level", "30"));
        for (int day = 0; day < 6; day++, played.Clock.Advance(Day))
            client.Send(new GetClanInvitationsRequest());
        var waiting = client.Ask<GetClanInvitationsReply>(new GetClanInvitationsRequest()).invitations;
        Assert.Equal(3, waiting.Count);
        Assert.Equal(3, waiting.DistinctBy(each => each.clanId).Count());
        Assert.All(waiting, each => Assert.True(each.clanInfo!.members < each.clanInfo.membersLimit));
        Assert.Equal(
            3u,
            client.Heard.OfType<PlayerInfo>().Last(info => info.waitingInvitationCountSpecified).waitingInvitationCount
        );

        var left = Consider(waiting[0], false);
        Assert.Equal(2, left.invitations.Count);
        Assert.Equal(ConsiderInvitationReply.Status.ERROR_ALREADY_CONSIDERED, Consider(waiting[0], true).status);

        var joined = Consider(waiting[1], true);
        Assert.Equal(ConsiderInvitationReply.Status.OK, joined.status);
        Assert.Empty(joined.invitations);
        Assert.Equal(
            waiting[1].clanId,
            client.Ask<GetMyClanInfoReply>(new GetMyClanInfoRequest()).info!.overallInfo!.id
        );
        played.Clock.Advance(5 * Day);
        Assert.Empty(client.Ask<GetClanInvitationsReply>(new GetClanInvitationsRequest()).invitations);

        ConsiderInvitationReply Consider(ClanInvitationInfo invitation, bool isAccepted) =>
            client.Ask<ConsiderInvitationReply>(
                new ConsiderInvitationRequest
                {
                    invitingPlayerId = invitation.invitingPlayerId,
                    clanId = invitation.clanId,
                    accepted = isAccepted,
                }
            );
    }
}
