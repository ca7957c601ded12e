using Tarnhook.Engine;
using Tarnhook.Features.Contests;
using Tarnhook.Features.Events;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Gear.Packs;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Events;

public sealed class PrizeTests
{
    /// <summary>A press on tokens says that events bring them. The event that he opened there closed with his prize.</summary>
    [Fact]
    public void Whoever_is_led_from_his_prize_to_an_event_stays_there()
    {
        using var played = new PlayedGame();
        var (windows, messages) = (played.Game.GameStateMachine, played.Game.MessagesManager);
        played.Game.FreeRewardManager.ClaimFreeBooster(prize =>
            messages.AddMessage(new ContestRewardMessage(AsynchronousMessageType.CHALLENGE_REWARD, prize))
        );
        played.Until(() => messages.HasMessage(AsynchronousMessageType.CHALLENGE_REWARD));
        messages.ShowMessages(null);
        played.Until(() => windows.CurrentState is RewardsWindowState { IsActive: true });
        played.UntilCalm();

        var info = new SingleEventInfo
        {
            id = "race",
            status = SingleEventInfo.Status.ACTIVE,
            timeToEnd = 3600,
        };
        windows.ChangeState<EventsWindowState, ShortEventModel>(
            new(new(new EventDynamicModel { id = "race", phrasels = new() }), info)
        );
        // With the pack that belongs to the prize.
        played.Until(() => windows.CurrentState is BoosterCardsState { IsActive: true });
        int frame = 0;
        played.Until(() =>
        {
            if (++frame % 30 == 0)
                played.Engine.Tap(KeyCode.Escape);
            return windows.CurrentState is not BoosterCardsState;
        });
        played.Engine.Run(200);
        Assert.IsType<EventsWindowState>(windows.CurrentState);
    }
}
