using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Clans;

// Who wants the player in his clan.
public sealed partial class ClanManager
{
    /// <summary>Always the same one; it changes.</summary>
    public ClanInvitationModel Invitations { get; } = new();

    /// <summary>Whether the player may send a link that leads into his clan.</summary>
    public async Task<bool> CanInviteByLink() =>
        (await AskUntilAnswered<CanInviteToClanReply>(new CanInviteToClanRequest())).status == ClanInviteStatus.OK;

    protected override void OnPlayerInfo(PlayerInfo playerInfo)
    {
        base.OnPlayerInfo(playerInfo);
        Invitations.Value = (int)playerInfo.waitingInvitationCount;
    }

    public async Task<ClanInvitationModel> GetClanInvitationsAsync()
    {
        Update((await SendRequest<GetClanInvitationsReply>(new GetClanInvitationsRequest())).invitations);
        return Invitations;
    }

    /// <summary>True when it was taken as the player wants; the list is as it stands then in any case.</summary>
    public async Task<bool> ConsiderClanInvitation(ClanSingleInvitationModel invitation, bool isAccepted)
    {
        if (!LiveContent.Settings.ClansEnabled)
            return false;
        var request = new ConsiderInvitationRequest
        {
            invitingPlayerId = invitation.InvitingPlayerId,
            clanId = invitation.ClanId,
            accepted = isAccepted,
        };
        var reply = await SendRequest<ConsiderInvitationReply>(request);
        Update(reply.invitations);
        if (reply.status == ConsiderInvitationReply.Status.OK)
            return true;
        // What he does not want may have gone by itself.
        if (isAccepted)
            TellRefusal(
                invitation.ClanModel.Name,
                reply.status == ConsiderInvitationReply.Status.ERROR_ALREADY_IN_CLAN
                    ? "errorAlreadyInClan"
                    : "invites.over"
            );
        return false;
    }

    void Update(IEnumerable<ClanInvitationInfo> invitations)
    {
        var isInClan = HasClan;
        Invitations.Update(invitations.Select(info => new ClanSingleInvitationModel(info, isInClan)));
    }
}
