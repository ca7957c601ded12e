/*
 * Checks how a player gets friends, by invitation code, by link, by a letter from the crowd or by
 * sharing his own code, and what is paid and written on the way. The constructor starts a server
 * and logs in one player, whose number the requests then use. Claim, Letters and Friends each ask
 * the server anew, so the tests compare its state before and after a step. Where time matters, the
 * server's clock is moved by hand.
 */
using Tarnhook.Protocol;
using Tarnhook.Server.Friendship;
using Status = Tarnhook.Protocol.ReferralCodeClaimedNotification.OperationStatus;

namespace Tarnhook.Server.Tests;

/// <summary>How players and the crowd find each other, and what they write.</summary>
public sealed class FriendshipTest : IDisposable
{
    readonly PlayedServer played = new();
    readonly BareClient client;
    readonly int number;

    public FriendshipTest()
    {
        client = played.Connect();
        number = int.Parse(client.LogIn("anna").playerInfo!.generalInfo!.id!);
    }

    public void Dispose()
    {
        client.Dispose();
        played.Dispose();
    }

    [Fact]
    public void Every_number_has_a_code_of_its_own_and_no_wrong_letter_leads_to_somebody_else()
    {
        int[] numbers = [1, 1001, 1002, 100_001, 165_432, 999_999];
        // Codes are made and read back. A code that cannot be read becomes -1, which is none of
        // the numbers, and so fails.
        Assert.Equal(numbers, numbers.Select(each => InvitationCode.Read(InvitationCode.Of(each)) ?? -1));
        string code = InvitationCode.Of(100_777);
        // Lower case, spaces around the code and a hyphen in its middle must not matter.
        Assert.Equal(100_777, InvitationCode.Read($" {code[..3].ToLowerInvariant()}-{code[3..]} "));
        // Puts each other sign in each place, 0 and 1 included. Every such slip must give null,
        // not the number of another player.
        for (int place = 0; place < code.Length; place++)
            foreach (char sign in "23456789ABCDEFGHJKLMNPQRSTUVWXYZ01")
                if (sign != code[place])
                    Assert.Null(InvitationCode.Read(code[..place] + sign + code[(place + 1)..]));
        // Nothing at all, a code cut short and one with a sign too many are refused without an
        // exception.
        Assert.All(["", null, "7Y4", code + "2"], wrong => Assert.Null(InvitationCode.Read(wrong)));
    }

    [Fact]
    public void Whoever_names_who_has_brought_him_is_paid_once()
    {
        // The player's own code does not count as that of somebody who has brought him.
        Assert.Equal(Status.INVALID_CODE, Claim(client.Last<MyProfileReply>().playerInfo!.viralityInfo!.referralCode));
        Assert.Equal(Status.INVALID_CODE, Claim("7Y4GF3"));
        // As long as no code has been accepted there is nothing to fetch.
        Assert.DoesNotContain(
            client.Send(new ClaimReferralCodeRequest()),
            each => each is ClaimReferralCodeReply { reward: not null }
        );

        // The first good code settles who has brought him, so a second is turned down though it is
        // good as well.
        Assert.Equal(Status.FRIEND_ADDED_SUCCESSFULLY, Claim(InvitationCode.Of(100_777)));
        Assert.Equal(Status.FRIEND_ALREADY_ADDED, Claim(InvitationCode.Of(100_778)));
        // Closed before he could be paid, the game hears of it again.
        client.Heard.Clear();
        // Heard was emptied, so the notification found below can only come from this login. It is
        // sent again because the reward has not been fetched yet.
        client.LogIn("anna");
        Assert.True(client.Last<ReferralCodeClaimedNotification>().success);
        Assert.NotNull(client.Ask<ClaimReferralCodeReply>(new ClaimReferralCodeRequest()).reward);
        Assert.DoesNotContain(
            client.Send(new ClaimReferralCodeRequest()),
            each => each is ClaimReferralCodeReply { reward: not null }
        );
        Assert.Equal(["100777"], Friends());
    }

    /// <summary>Each machine counts its players from the same number, and their codes followed from that once.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData("7Y4GF2")]
    public void A_code_from_another_machine_brings_the_present_and_no_stranger(string? code)
    {
        using var elsewhere = new PlayedServer();
        using var other = elsewhere.Connect();
        var friend = other.LogIn("bea").playerInfo!;
        // Both servers give their first player the same number, so bea's number is also this
        // player's own. Made friends by number alone, he would be his own friend; instead he gets
        // the present and his list stays empty.
        Assert.Equal($"{number}", friend.generalInfo!.id);
        Assert.Equal(Status.FRIEND_ADDED_SUCCESSFULLY, Claim(code ?? friend.viralityInfo!.referralCode));
        Assert.NotNull(client.Ask<ClaimReferralCodeReply>(new ClaimReferralCodeRequest()).reward);
        Assert.Empty(Friends());
    }

    [Fact]
    public void A_link_makes_friends_of_who_has_sent_it_and_who_presses_it()
    {
        using var other = played.Connect();
        int bea = int.Parse(other.LogIn("bea").playerInfo!.generalInfo!.id!);
        // The one who sent the link is named as sender, and the one who presses it, this client,
        // as receiver.
        client.Ask<MakeFriendsReply>(
            new MakeFriendsRequest { SenderPlatformId = $"{bea}", ReceiverPlatformId = $"{number}" }
        );
        Assert.Equal([$"{bea}"], Friends());
        // Nobody can be made somebody's friend by a third one, nor by a number that nobody has.
        foreach (var (sender, receiver) in new[] { (bea, 100_777), (99_000, number), (number, number) })
            client.Send(new MakeFriendsRequest { SenderPlatformId = $"{sender}", ReceiverPlatformId = $"{receiver}" });
        // The third pair names the player twice, and he cannot befriend himself either.
        Assert.Equal([$"{bea}"], Friends());
    }

    [Fact]
    public void One_of_the_crowd_writes_first_and_friends_write_on()
    {
        // Twelve catches with a minute of play for each are enough for one letter, and must not
        // bring a second.
        for (int i = 0; i < 12; i++)
        {
            client.Send(new StartFishingRequest());
            played.Clock.Advance(60);
            client.Send(FirstHourTest.Success(1));
        }
        var first = Assert.Single(Letters());
        Assert.StartsWith("@friends.hello.", first.message, StringComparison.Ordinal);
        Assert.Empty(Friends());
        // A letter alone makes no friend. The player accepts by naming its writer as the sender.
        client.Ask<MakeFriendsReply>(
            new MakeFriendsRequest { SenderPlatformId = first.friendInfo!.id, ReceiverPlatformId = $"{number}" }
        );
        // The greeting has given way to another letter and does not stay beside it.
        Assert.NotEqual(first.message, Assert.Single(Letters()).message);
        played.Clock.Advance(120);
        Assert.Contains(Letters(), letter => letter.message.StartsWith("@friends.welcome.", StringComparison.Ordinal));
        // He is away for a week: one letter waits for him, not seven.
        int before = Letters().Count;
        // Five days go by without a request. The count may change by one at most, and may also
        // fall, as letters can disappear meanwhile.
        played.Clock.Advance(5 * 24 * 3600);
        var news = Letters();
        Assert.InRange(news.Count - before, -1, 1);
        Assert.Contains(
            news,
            letter =>
                letter.message.StartsWith("@friends.news.", StringComparison.Ordinal)
                || letter.message.StartsWith("@friends.beaten.", StringComparison.Ordinal)
        );
    }

    [Fact]
    public void Whoever_shares_his_code_finds_a_guest_once_a_day()
    {
        // Pressing twice brings one guest, who is there twenty minutes later. A third press on the
        // same day changes nothing, and one a day later brings the second.
        client.Send(new ViralInviteButtonClickedMessage());
        client.Send(new ViralInviteButtonClickedMessage());
        played.Clock.Advance(1200);
        Assert.Single(Friends());
        client.Send(new ViralInviteButtonClickedMessage());
        played.Clock.Advance(1200);
        Assert.Single(Friends());
        played.Clock.Advance(24 * 3600);
        client.Send(new ViralInviteButtonClickedMessage());
        played.Clock.Advance(1200);
        // Distinct makes sure that the second guest is somebody else and not the first one listed
        // again.
        Assert.Equal(2, Friends().Distinct().Count());
    }

    /// <summary>
    /// Looks only at what this one request brought and demands exactly one verdict, so an earlier
    /// one in Heard cannot be mistaken for it.
    /// </summary>
    Status Claim(string code) =>
        client
            .Send(new ClaimReferralCodeNotification { referralCode = code })
            .OfType<ReferralCodeClaimedNotification>()
            .Single()
            .status;

    List<FriendMessageInfo> Letters() => client.Ask<GetFriendsMessagesReply>(new GetFriendsMessagesRequest()).messages;

    /// <summary>
    /// Friends are read from the duel ranking, the list in which a player gets to see them.
    /// </summary>
    IEnumerable<string?> Friends() =>
        client
            .Ask<GetDuelFriendsRankingReply>(new GetDuelFriendsRankingRequest())
            .friends.Select(friend => friend.playerInfo!.id);
}
