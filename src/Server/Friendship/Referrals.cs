using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;
using Tarnhook.Server.State;
using Status = Tarnhook.Protocol.ReferralCodeClaimedNotification.OperationStatus;

namespace Tarnhook.Server.Friendship;

/// <summary>Who has brought the player here, and who comes because of him.</summary>
public sealed class Referrals : PlayerPart
{
    /// <summary>0 until the player has named somebody.</summary>
    public int InvitedBy { get; set; }

    /// <summary>What that brings has been taken.</summary>
    public bool IsPaid { get; set; }

    /// <summary>When somebody has read the note that the player has pinned up at the harbour.</summary>
    public DateTimeOffset? GuestComes { get; set; }
    public DateTimeOffset LastNote { get; set; }
    static readonly TimeSpan betweenNotes = TimeSpan.FromHours(20);

    /// <summary>
    /// What the player's code says. It follows from his account, since each machine counts its players from the same number.
    /// Nobody of the crowd has one so high.
    /// </summary>
    int Own => FirstOwn | (int)(Seeds.Of(Player.AuthId) % FirstOwn);
    const int FirstOwn = 1 << 24;

    public override DateTimeOffset? Due => GuestComes;

    public override void Beat()
    {
        GuestComes = null;
        // A beginner, of those who are no friends yet.
        var known = Player.Friends.Since;
        if (
            World
                .Crowd.Near(1, known.Count + 3, $"note/{World.Days.Day(World.Now)}")
                .Find(each => !known.ContainsKey(each))
            is not (> 0 and var guest)
        )
            return;
        Player.FriendPost.Greet(guest);
        Player.Friends.Add(guest);
        Player.Friends.TellAll();
        Player.Send(new InvitationAcceptedNotification());
    }

    /// <summary>An invitation that was shared hangs at the harbour as well, where somebody reads it.</summary>
    [Command("Pins the player's invitation up at the harbour")]
    public void PinUp()
    {
        if (GuestComes is not null || World.Now - LastNote < betweenNotes && LastNote <= World.Now)
            return;
        LastNote = World.Now;
        GuestComes = World.Now.AddSeconds(World.Dice.Between(120, 600));
    }

    /// <summary>
    /// The player names who has brought him: once, and not himself. Whoever has sent him a code mostly plays on a machine of
    /// his own; only who is here becomes a friend.
    /// </summary>
    public Status Claim(string? code)
    {
        if (InvitationCode.Read(code) is not { } number || number == Own)
            return Status.INVALID_CODE;
        if (InvitedBy > 0)
            return Status.FRIEND_ALREADY_ADDED;
        InvitedBy = number;
        if (World.Crowd.Find(number) is not null)
        {
            Player.Friends.Add(number);
            Player.Friends.TellAll();
        }
        return Status.FRIEND_ADDED_SUCCESSFULLY;
    }

    /// <summary>Whoever was gone before he had taken what that brings is reminded of it.</summary>
    public override void Greet()
    {
        if (InvitedBy > 0 && !IsPaid)
            Player.Send(
                new ReferralCodeClaimedNotification { success = true, status = Status.FRIEND_ADDED_SUCCESSFULLY }
            );
    }

    /// <returns>None when the design has none: then being friends is all.</returns>
    public ClaimableReward? TakeReward()
    {
        RefusedException.Unless(InvitedBy > 0 && !IsPaid, "nothing waits for who has not been invited");
        IsPaid = true;
        return Player.RewardBook.Make(World.Content.Root.viralitySettings?.reward, "Referral");
    }

    public override void Tell(PlayerInfo info)
    {
        info.viralityInfo = new() { referralCode = InvitationCode.Of(Own) };
        if (InvitedBy > 0)
            info.viralityInfo.invitingPlayerId = InvitedBy;
    }
}

/// <inheritdoc cref="Referrals"/>
sealed class ReferralHandler : Handler
{
    public ReferralCodeClaimedNotification Claim(Player player, ClaimReferralCodeNotification message)
    {
        var status = player.Part<Referrals>().Claim(message.referralCode);
        return new()
        {
            success = status == Status.FRIEND_ADDED_SUCCESSFULLY,
            status = status,
            referralCode = message.referralCode,
        };
    }

    public ClaimReferralCodeReply Pay(Player player, ClaimReferralCodeRequest request) =>
        new() { reward = player.Part<Referrals>().TakeReward() };

    public void PinUp(Player player, ViralInviteButtonClickedMessage message) => player.Part<Referrals>().PinUp();

    /// <summary>The client has heard that somebody has come.</summary>
    public void Refresh(Player player, RefreshViralityProgressNotification message) => player.Friends.TellAll();

    public void Refresh(Player player, ViralityRefreshFriendsProgressNotification message) => player.Friends.TellAll();

    /// <summary>It follows from the player's account: there is nothing to keep.</summary>
    public void Save(Player player, SaveReferralCodeNotifiation message) { }
}
