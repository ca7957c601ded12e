using Tarnhook.Features.ChainOffers;
using Tarnhook.Features.Inbox;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Support;

namespace Tarnhook.Tests.Messages;

/// <summary>What waits for the main screen, and in which order it comes.</summary>
public sealed class MessageQueueTests
{
    readonly MessagesManager queue = new();

    List<AsynchronousMessage> TakeAll()
    {
        List<AsynchronousMessage> taken = [];
        while (queue.DequeueMessage(null) is { } next)
            taken.Add(next);
        return taken;
    }

    [Fact]
    public void Of_several_offers_of_a_kind_the_player_sees_only_the_last()
    {
        Func<AsynchronousMessage>[] kinds =
        [
            () => new PopupOfferMessage(null!),
            () => new ForceShowPopupOfferMessage(null!),
            () => new ForceShowPopupChainOfferMessage(null!),
        ];
        foreach (var create in kinds)
            queue.AddMessage(create());
        var last = Array.ConvertAll(kinds, create => create());
        foreach (var message in last)
            queue.AddMessage(message);
        Assert.Equal(last, TakeAll());
    }

    [Fact]
    public void Fish_come_together_questions_once_and_news_of_the_server_last()
    {
        queue.AddMessage(new MainscreenPopupMessage(new(new())));
        foreach (var fish in new[] { "pike", "perch" })
        {
            queue.AddMessage(new FishRewardMessage(null, fish));
            queue.AddMessage(new RateUsAsynchronousMessage());
        }
        var taken = TakeAll();
        Assert.Equal(
            [
                AsynchronousMessageType.FISH_REWARD,
                AsynchronousMessageType.RATE_US,
                AsynchronousMessageType.MAINSCREEN_POPUP,
            ],
            taken.Select(each => each.Type)
        );
        Assert.Equal(
            ["pike", "perch"],
            Assert
                .IsType<CombinedAsynchronousMessage>(taken[0])
                .Messages.Cast<FishRewardMessage>()
                .Select(each => each.FishId)
        );
    }
}
