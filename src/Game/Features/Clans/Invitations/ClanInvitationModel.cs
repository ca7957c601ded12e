using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Clans;

/// <summary>Clans that want the player. How many there are is known before the list has been asked for.</summary>
public sealed class ClanInvitationModel : SimpleAmountNotification
{
    /// <summary>None until the first answer.</summary>
    public IReadOnlyList<ClanSingleInvitationModel>? Invitations { get; private set; }

    internal void Update(IEnumerable<ClanSingleInvitationModel> invitations)
    {
        Invitations = [.. invitations];
        NotifyChanged();
    }
}

/// <summary>Somebody asks the player into his clan.</summary>
public sealed class ClanSingleInvitationModel(ClanInvitationInfo info, bool isPlayerInClan) : IModel
{
    public long ClanId => info.clanId;
    public int InvitingPlayerId => info.invitingPlayerId;

    /// <summary>Seconds since he has asked.</summary>
    public int LifeTime => info.lifeTime;
    public ClanModel ClanModel { get; } = new(info.clanInfo!);
    public PlayerProfileModel InvitingPlayerModel { get; } = new(info.invitingPlayerInfo!);

    /// <summary>As it was when the invitations were listed.</summary>
    public bool IsPlayerInClan => isPlayerInClan;

    /// <summary>The same words for everybody, in the player's own language.</summary>
    public string Message =>
        Phrasel
            .GetPhrasel("clanInvitationMessage")
            .Replace("{PLAYER}", InvitingPlayerModel.Name, StringComparison.Ordinal)
            .Replace("{CLAN}", ClanModel.Name, StringComparison.Ordinal);
}
