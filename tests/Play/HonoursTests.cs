using Tarnhook.Engine;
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

    /// <summary>As who goes from there to the shop, and comes back.</summary>
    [Fact]
    public void The_page_of_the_tiers_follows_what_is_spent_meanwhile()
    {
        using var played = new PlayedGame(new Trial(Level: 30));
        played.ReachMainScreen();
        var vip = played.Game.VipTiersManager;
        vip.OpenVipTiers(VipStatusType.Mainscreen);
        played.UntilOpen<ProfileWindowState>();
        played.Engine.Run(40);
        VipTierCardElement Card(VipTierModel? tier)
        {
            List<VipTierCardElement> cards = [];
            SceneTree.Top.All(cards);
            return cards.First(card => card.Model.Model == tier);
        }

        var (next, points) = (vip.Model.NextVipTier!, vip.Current.Points);
        played.Game.Command("Honours.Add", ("points", 1));
        played.Until(() => Card(next).progressText.Text.StartsWith($"{points + 1:N0} /", StringComparison.Ordinal));

        played.Game.Command("Honours.Add", ("points", next.MinPoints - next.Points));
        played.Until(() => vip.Current == next && next.HasRewardToClaim);
        played.Engine.Run(10);
        Assert.Equal("Current", Card(next).Model.State);
        Assert.True(Card(next).claimRewardButton.Node.ActiveInTree);
    }
}
