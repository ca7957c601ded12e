using System.Numerics;
using Tarnhook.Features.Rewards;
using Tarnhook.Gear.Packs;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Rewards;

/// <summary>Packs as they are opened: with presses, against the real server.</summary>
public sealed class PackTests : IDisposable
{
    static readonly Vector2 anywhere = new(960, 900);

    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_free_pack_gives_each_card_once_however_hastily_it_is_opened()
    {
        var cards = played.Player.Backpack.Lures.ToDictionary(lure => lure.Id, lure => lure.Amount);
        ClaimableRewardModel? reward = null;
        var ends = 0;
        played.Game.FreeRewardManager.ClaimFreeBooster(one =>
            played.Game.ClaimableRewardManager.ClaimReward(reward = one, false, () => ends++)
        );
        played.Game.FreeRewardManager.ClaimFreeBooster(null);

        played.Until(() => played.Game.GameStateMachine.CurrentState is RewardsWindowState { IsActive: true });
        played.UntilCalm();
        var claim = played.View<MainRewardsView>().rewardsInfoView.claimButton;
        played.Engine.Tap(claim);
        played.Engine.Tap(claim);

        played.Until(() => played.Game.GameStateMachine.CurrentState is BoosterCardsState { IsActive: true });
        var pack = played.View<BoosterCardsWindow>();
        played.Until(
            () =>
            {
                played.Engine.Tap(anywhere);
                return pack.summary.Node.Active;
            },
            seconds: 60
        );
        played.UntilCalm();
        Assert.Equal(0, ends);
        played.Engine.Run(60);
        played.Engine.Tap(pack.closeButton);
        played.Engine.Tap(pack.closeButton);
        played.Until(() => ends > 0);
        played.Until(() => played.Shore.IsActive);

        var gained = reward!.Boosters.Single().Lures;
        Assert.NotEmpty(gained);
        foreach (var lure in gained)
            cards[lure.Item.Id] += lure.Amount;
        Assert.Equal(cards, played.Player.Backpack.Lures.ToDictionary(lure => lure.Id, lure => lure.Amount));
        Assert.Equal((1, true), (ends, reward.FullClaimed));
        Assert.Empty(played.ServerLog);
    }
}
