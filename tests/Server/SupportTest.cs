using Tarnhook.Protocol;
using Tarnhook.Rules.People;

namespace Tarnhook.Server.Tests;

/// <summary>The keeper of the harbour, and what the player is asked.</summary>
public sealed class SupportTest : IDisposable
{
    readonly PlayedServer played = new(typeof(SupportTest).Assembly);
    readonly BareClient client;

    public SupportTest()
    {
        client = played.Connect();
        client.LogIn("anna");
        client.Command("Profile.Rise", ("levels", 12));
    }

    public void Dispose()
    {
        client.Dispose();
        played.Dispose();
    }

    [Theory]
    [InlineData("My rod is GONE!", SupportLines.Lost)]
    [InlineData("Mir fehlt eine Karte", SupportLines.Lost)]
    [InlineData("the game crashed twice", "broken")]
    [InlineData("Hi", "hello")]
    [InlineData("History of this lake?", SupportLines.Other)]
    [InlineData("Why does my line break", "line")]
    [InlineData("danke dir", "thanks")]
    [InlineData("ضاعت صنارتي", SupportLines.Lost)]
    [InlineData("كيف أطوّر الطُّعم؟", "cards")]
    [InlineData("", SupportLines.Other)]
    public void He_goes_by_the_words_of_a_question(string question, string about) =>
        Assert.Equal(about, SupportLines.AboutOf(question));

    [Fact]
    public void Whoever_has_lost_something_gets_a_gift_once_a_week()
    {
        Assert.True(Refuses("My lure is gone"));
        client.Ask<SetTolvaneChatPermissionReply>(
            new SetTolvaneChatPermissionRequest { permissionState = TolvaneChatPermissionState.ACCEPTED }
        );
        var (gifts, answer) = AskAbout("My lure is gone");
        Assert.Equal((1, "@support.lost.1"), (gifts, answer));
        (gifts, answer) = AskAbout("And my rod is missing, too");
        Assert.Equal((0, "@support.lostAgain.1"), (gifts, answer));
        played.Clock.Advance(8 * 24 * 3600);
        Assert.Equal(1, AskAbout("My coins are missing").Gifts);
        Assert.True(Refuses(" "));
        Assert.True(Refuses(new string('a', 500)));
    }

    [Fact]
    public void He_answers_all_lines_that_were_written_in_one_go()
    {
        client.Ask<SetTolvaneChatPermissionReply>(
            new SetTolvaneChatPermissionRequest { permissionState = TolvaneChatPermissionState.ACCEPTED }
        );
        client.Ask<SendTolvaneChatMessageReply>(new SendTolvaneChatMessageRequest { message = "My lure is gone" });
        Assert.Equal((1, "@support.lost.1"), AskAbout("since yesterday", pause: 0));
    }

    bool Refuses(string message)
    {
        played.Clock.Advance(5);
        client.Send(new SendTolvaneChatMessageRequest { message = message });
        return client.Refusal is not null;
    }

    (int Gifts, string Answer) AskAbout(string message, int pause = 5)
    {
        int before = Gifts();
        played.Clock.Advance(pause);
        client.Ask<SendTolvaneChatMessageReply>(new SendTolvaneChatMessageRequest { message = message });
        played.Clock.Advance(30);
        client.Send(new GetTolvaneChatPermissionRequest());
        return (Gifts() - before, client.Last<GetTolvaneChatReply>().messages[^1].message!);

        int Gifts() => client.Heard.Count(each => each is TolvaneGivenRewardMessage);
    }

    [Fact]
    public void A_question_waits_for_its_answer_and_pays_once()
    {
        client.Command("Questions.Ask");
        using var again = played.Connect();
        var asked = again.LogIn("anna");
        Assert.NotNull(asked);
        var answer = new SurveyAnswerNotification
        {
            surveyId = "survey.why",
            optionId = "calm",
            skipped = false,
        };
        Assert.Single(again.Send(answer).OfType<TolvaneGivenRewardMessage>());
        Assert.Empty(again.Send(answer).OfType<TolvaneGivenRewardMessage>());
    }

    [Fact]
    public void Stars_are_paid_only_when_they_were_asked_for()
    {
        var five = new RateUsRequest { fiveStars = true };
        Assert.DoesNotContain(client.Send(five), each => each is RateUsReply { reward: not null });
        client.Command("Ratings.Ask");
        Assert.Contains(client.Send(five), each => each is RateUsReply { reward: not null });
        Assert.DoesNotContain(client.Send(five), each => each is RateUsReply { reward: not null });
    }

    [Fact]
    public void The_keeper_answers_whoever_says_what_a_fifth_star_lacks()
    {
        client.Command("Ratings.Ask");
        client.Ask<RateUsReply>(new RateUsRequest { fiveStars = false, comment = "More lures, my line breaks" });
        played.Clock.Advance(30);
        client.Send(new GetTolvaneChatPermissionRequest());
        var talk = client.Last<GetTolvaneChatReply>().messages;
        Assert.Equal("More lures, my line breaks", talk[^2].message);
        Assert.StartsWith("@support.opinion.", talk[^1].message);
    }
}
