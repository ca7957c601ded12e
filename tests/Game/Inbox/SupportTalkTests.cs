using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Inbox;

public sealed class SupportTalkTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_the_player_says_stands_there_once(bool isToldFirst)
    {
        var chat = played.Game.LiveChatManager;
        var accepted = chat.AcceptChatPolicy();
        played.Until(() => accepted.IsCompleted);
        var sent = chat.SendChatMessage(" Hello ");
        if (isToldFirst)
            played.Hear(
                new GetTolvaneChatReply
                {
                    messages =
                    {
                        new TolvaneChatMessageInfo { message = "Hello", fromPlayer = true },
                    },
                }
            );
        played.Until(() => sent.IsCompleted);
        Assert.Single(chat.LiveChatModel.AllMessages, message => message.Message == "Hello");
    }

    [Theory]
    [InlineData("survey.why", 1)]
    [InlineData("of next year", 0)]
    public void Only_a_question_that_can_be_shown_lies_in_the_post(string id, int questions)
    {
        played.Hear(new SurveyNotification { surveyId = id });
        Assert.Equal(questions, played.Game.InboxManager.Questions.Count());
    }
}
