using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Vip;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

public sealed class HonoursTests
{
    [Fact]
    public void Who_has_seen_his_new_tiers_is_back_on_the_main_screen_at_once()
    {
        using var played = new PlayedGame(new Trial(Level: 30));
        played.ReachMainScreen();
        var states = played.Game.GameStateMachine;
        played.Game.MessagesManager.AddMessage(
            new VipTierPromotion([.. played.Game.VipTiersManager.ExistingModels.Take(2)])
        );
        played.Game.MessagesManager.ShowMessagesOfTypes(AsynchronousMessageType.VIP_TIER_PROMOTION);
        foreach (var _ in new[] { 1, 2 })
        {
            played.UntilOpen<VipTierAchievedWindowState>();
            played.Engine.Run(60);
            states.RemoveLastState();
            played.Until(() => !states.IsChanging);
        }
        played.UntilOpen<ProfileWindowState>();
        Assert.False(states.HasState<MessageState>());
        states.RemoveLastState();
        played.UntilOpen<MainScreenWindowState>();
    }
}
