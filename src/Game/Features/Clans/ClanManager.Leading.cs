using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Clans;

// What those who lead a clan do for it, and what clans do to win people.
public sealed partial class ClanManager
{
    /// <summary>With the place in which the server has named each.</summary>
    readonly List<(int Order, ClanModel Clan)> autoInvites = [];
    TimerTask? reportTimer;

    async Task RefreshBoardAndDoor(bool blockInput = true)
    {
        if (MyClanModel is not { } clan)
            return;
        clan.Board.Update(await Ask<ClanBoardReply>(new ClanBoardRequest(), blockInput));
        var door = await Ask<GetClanApplicationsReply>(new GetClanApplicationsRequest(), blockInput);
        if (door.status != GetClanApplicationsReply.Status.OK)
            return;
        Update(door.info);
        clan.Update(door.applications);
    }

    /// <summary>False when it was refused: what was written stays where it is.</summary>
    public async Task<bool> SendBoardMessage(string text)
    {
        var reply = await SendRequest<ClanBoardAddMessageReply>(new ClanBoardAddMessageRequest { msg = text });
        if (reply.success && MyClanModel?.Board.Draft.Trim() == text)
            MyClanModel.Board.Draft = "";
        if (reply.result == ClanBoardAddMessageReply.AddMessageResult.CENSORED)
            Game.ToastManager.ShowTextToast("messageCensored");
        await RefreshBoardAndDoor();
        Expect<ClanBoardAddMessageReply>(
            reply.success || reply.result == ClanBoardAddMessageReply.AddMessageResult.CENSORED
        );
        return reply.success;
    }

    public async Task DeleteBoardMessage(int id)
    {
        var reply = await SendRequest<ClanBoardDeleteMessageReply>(new ClanBoardDeleteMessageRequest { id = id });
        await RefreshBoardAndDoor();
        Expect<ClanBoardDeleteMessageReply>(reply.success);
    }

    public async Task ConsiderApplication(int id, bool accepted)
    {
        var reply = await SendRequest<ConsiderApplicationReply>(
            new ConsiderApplicationRequest { id = id, accepted = accepted }
        );
        if (reply.status != ConsiderApplicationReply.Status.OK)
        {
            // Somebody else may have let him in.
            await RefreshBoardAndDoor();
            if (reply.status == ConsiderApplicationReply.Status.ERROR_CLAN_FULL)
                Game.ToastManager.ShowTextToast("clan.applications.full");
            else if (reply.status == ConsiderApplicationReply.Status.ERROR_PLAYER_IN_ANOTHER_CLAN)
                Game.ToastManager.ShowTextToast("clan.applications.elsewhere");
            else
                Expect<ConsiderApplicationReply>(isDone: false);
            return;
        }
        Update(reply.info);
        MyClanModel?.OnApplicationsConsider(id, reply.applications);
    }

    /// <summary>Nobody can report again for a while.</summary>
    public void ReportChatMessage(ClanWallMessage post)
    {
        SendNotification(new ClanChatMessageHelpshiftReportRequest { messageOrderNo = post.Order });
        if (!Game.HelpshiftManager.OpenPageOfBanned())
            Game.ToastManager.ShowTextToast("clan.reported");
        float cooldown = LiveContent.ClanSettings.ReportClanChatCooldownSeconds;
        if (cooldown <= 0)
            return;
        Block(true);
        reportTimer ??= TimerTask.Create(() => Block(false), "ClanChatReportCooldown", this);
        reportTimer.Schedule(cooldown);

        void Block(bool isBlocked)
        {
            foreach (var said in WallModel.Messages)
                said.TryUpdateReportBlocked(isBlocked);
        }
    }

    public async Task LikeWallMessage(ClanLikeMessage post) =>
        await SendRequest<ClanWallEntryLikeReply>(
            new ClanWallEntryLikeRequest { entryNumber = post.Order },
            blockInput: false
        );

    public void OpenEdit()
    {
        if (MyClanModel is { } clan)
            Game.GameStateMachine.ChangeState<EditClanWindowState, CreateClanModel>(new(clan), ChangeStateFlag.Add);
    }

    public async Task EditClan(CreateClanModel clan)
    {
        var request = new EditClanRequest
        {
            badge = clan.Avatar.Id,
            location = clan.Country?.Id ?? 0,
            description = clan.Description.Trim(),
            type = (ClanType)clan.ClanType,
            requiredPowerScore = clan.RequiredPowerscore,
        };
        var reply = await SendRequest<EditClanReply>(request);
        Update(reply.info);
        Expect<EditClanReply>(reply.status == EditClanReply.Status.OK);
        await RefreshBoardAndDoor();
    }

    /// <summary>None when the player has chosen nothing.</summary>
    public Task<CountryContentModel?> OpenChooseCountryPopup(CountryContentModel? current) =>
        Game
            .GameStateMachine.ChangeState<ChooseCountryPopupState, ChooseCountryModel>(
                new(current),
                ChangeStateFlag.Add
            )
            .WaitForResult<CountryContentModel>();

    /// <inheritdoc cref="OpenChooseCountryPopup"/>
    public Task<ClanAvatarContentModel?> OpenChooseClanAvatarPopup() =>
        Game
            .GameStateMachine.ChangeState<ChooseClanAvatarPopupState, ClanWindowModel>(new(), ChangeStateFlag.Add)
            .WaitForResult<ClanAvatarContentModel>();

    public async Task<bool> CanInvitePlayerToClan(string playerId) =>
        LiveContent.Settings.ClansEnabled
        && (
            await AskUntilAnswered<CanInvitePlayerReply>(new CanInvitePlayerRequest { invitedPlayerId = playerId })
        ).status == ClanInviteStatus.OK;

    public async Task<bool> InvitePlayerToClan(string playerId)
    {
        var request = new InviteToClanRequest { invitedPlayerId = playerId, message = "" };
        if ((await SendRequest<InviteToClanReply>(request)).status != ClanInviteStatus.OK)
            return false;
        Game.ToastManager.ShowTextToast("clan.invited");
        return true;
    }

    void OnAutoInvite(ClanAutoInviteNotification notification)
    {
        foreach (var (order, info) in notification.clans.Index())
        {
            autoInvites.RemoveAll(invite => invite.Clan.Id == info.id);
            autoInvites.Add((order, new(info)));
        }
    }

    /// <summary>Each clan asks once, and nobody asks a player who has found one since.</summary>
    bool OpenAutoInvites()
    {
        if (autoInvites.Count == 0)
            return false;
        var clans = autoInvites.OrderBy(invite => invite.Order).Select(invite => invite.Clan).ToList();
        autoInvites.Clear();
        if (HasClan)
            return false;
        Game.GameStateMachine.ChangeState<ClanAutoInviteState, ClanAutoInviteModel>(new(clans), ChangeStateFlag.Add);
        return true;
    }

    public void ReportClanAutoInviteWindowClosed(IEnumerable<ClanModel> clans)
    {
        var notification = new ClanAutoInviteClosedNotification();
        notification.clanIds.AddRange(clans.Select(clan => clan.Id));
        SendNotification(notification);
    }
}
