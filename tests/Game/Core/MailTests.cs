using Tarnhook.Core.Sharing;

namespace Tarnhook.Tests.Core;

public sealed class MailTests
{
    static readonly Dictionary<string, string> logs = new() { ["run.log"] = new string('.', 3000) + "the end" };

    [Fact]
    public void What_the_player_writes_is_whole_and_the_last_of_the_log_follows()
    {
        var mail = KilnSharingManager.Compose("My lure is gone!", logs);
        Assert.StartsWith("My lure is gone!\n\n", mail);
        Assert.EndsWith("the end \n ", mail);
        Assert.Equal(2002, mail.Length);
    }

    [Fact]
    public void A_long_letter_leaves_no_room_for_the_log()
    {
        var letter = new string('a', 2500);
        Assert.Equal(letter + "\n\n", KilnSharingManager.Compose(letter, logs));
    }

    [Fact]
    public void Several_logs_follow_by_their_names() =>
        Assert.Equal(
            "Hello\n\n\n------ B ------- \n 2 \n ------ a ------- \n 1 \n ",
            KilnSharingManager.Compose("Hello", new Dictionary<string, string> { ["a"] = "1", ["B"] = "2" })
        );
}
